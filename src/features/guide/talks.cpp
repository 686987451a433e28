// The two windows that tell the story: talks between two sides, and titles on a dark ground.
#include "base/log.h"
#include "client/ui/Speakers.h"
#include "client/ui/Window.h"
#include "engine/Rich.h"
#include "guide.h"
#include "rules/common/keyed.h"
#include <fmt/format.h>

namespace {

// Walks through the lines of one story and calls back after the last. Subclasses just draw a line;
// a touch and the back key both go through onBack.
class Teller : public qoBaseWnd {
public:
    void tell(const Value& lines, const Call& over) {
        talkData = lines;
        talkOverCallback = over;
        curStep = 0;
        // Needs at least one line, which the tell function below checks before it shows a window.
        showLine(lines[0]);
    }
    bool onBack() override;
private:
    virtual void showLine(const Value& line) = 0;
    Value talkData;
    int curStep = 0;
    Call talkOverCallback;
};

bool Teller::onBack() {
    // With two lines, the first touch raises curStep to 1 and shows the second line; the next
    // raises it to 2, finds none and ends the story.
    if (Value line = talkData[++curStep]) {
        showLine(line);
        return true;
    }
    hide();
    // The call is taken out before it runs, because it may start another story in this same
    // window. Clearing it afterwards would wipe the new story's callback.
    std::exchange(talkOverCallback, {})();
    return true;
}

class qoGuideTalkWnd : public Teller {
public:
    void init() override {
        Layout ui = load("xkbi/combat_talk.xkbi");
        speakers = Speakers(ui);
        layerBlack = ui.node("veil");
        ui.onTap("btnTouch", [this] { onBack(); });
    }
    Ref<Node> layerBlack;
private:
    void showLine(const Value& line) override { speakers.show(line); }
    Speakers speakers;
};

class qoGuideTitleWnd : public Teller {
public:
    void init() override {
        Layout ui = load("xkbi/guide_title.xkbi");
        lbSubtitle = ui.label("lbSubtitle");
        ui.onTap("btnTouch", [this] { onBack(); });
    }
private:
    void showLine(const Value& line) override {
        lbSubtitle->show(plainText(line["desc"].text()));
        // A quick touch can come during the former line's fade, which must end before alpha is set
        // back to 0.
        lbSubtitle->stop();
        lbSubtitle->alpha = 0;
        lbSubtitle->run().fadeTo(1, 0.4f);
    }
    Ref<Label> lbSubtitle;
};

Window<qoGuideTalkWnd> talkWindow("GuideTalk", 0);
Window<qoGuideTitleWnd> titleWindow("GuideTitle", FullScreen);

// Whoever waits for a story that is missing must not wait for ever.
template <class Wnd> void tell(Window<Wnd>& window, const std::string& kind, int id, const Call& over) {
    // An unknown id and an empty list of lines are treated alike: no window opens, a warning is
    // logged, and the callback runs at once.
    if (Value lines = keyed("config/guide" + kind).find("id", id)["talk"]; lines.size()) return window.show().tell(lines, over);
    echoError(fmt::format("warning: invalid guide {}Id: {}", kind, id));
    over();
}

}

void showGuideTalkWnd(int talk, const Call& over, bool dark) {
    // Set for every talk, as the window is reused and would otherwise keep the veil of the talk
    // before.
    talkWindow.get().layerBlack->visible = dark;
    tell(talkWindow, "talk", talk, over);
}
void showGuideTitleWnd(int title, const Call& over) { tell(titleWindow, "title", title, over); }
