#include "qoTimeLabel.h"
#include "base/clock.h"
#include "engine/Layout.h"
#include "rules/common/texts.h"

static double now() { return double(millisecondNow()) / 1000; }

double qoTimeLabel::left() const { return end < 0 ? 0 : std::max(0.0, end - now()); }

// Whoever starts it again with each refresh may find the time over a moment before the label does, which has yet to tell. What ended while
// the label couldn't be seen is no news.
void qoTimeLabel::start(double seconds) {
    constexpr double Early = 0.5, Late = 2;
    if (seconds <= 0 && end >= 0 && left() < Early && now() - end < Late) {
        end = now();
        return;
    }
    if (seconds <= 0) return clear();
    end = now() + seconds;
    shown = -1;
    write();
}

void qoTimeLabel::clear() { setSpecialString(normalTip); }

void qoTimeLabel::setSpecialString(std::string_view text) {
    end = -1;
    show(text);
}

void qoTimeLabel::write() {
    int seconds = int(std::lround(left()));
    if (seconds == shown) return;
    shown = seconds;
    bool hours = form == Auto && seconds > 60;
    show(before + (form == HHMMSS ? SprintfHHMMSS(seconds) : hours ? SprintfHHMM(seconds) : SprintfMMSS(seconds)) + after);
}

void qoTimeLabel::tick(float) {
    if (end < 0) return;
    if (left() > 0) return write();
    clear();
    if (over) over();
}

static Kind<qoTimeLabel> countdown("countdown", [](qoTimeLabel& l, const Element& e) {
    l.restyle(e.text());
    l.before = e["before"];
    l.after = e["after"];
    l.normalTip = e["text"];
    l.form = e["form"] == "ms" ? qoTimeLabel::MMSS : e["form"] == "auto" ? qoTimeLabel::Auto : qoTimeLabel::HHMMSS;
    l.show(l.normalTip);
});
