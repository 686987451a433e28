/*
 * Each call of keepUp() hangs a node in the window that holds what to read, what to call and a
 * digest of what was last read. goOnKeepingUp() visits these nodes, and one whose digest has
 * changed calls its refresh. A count of messages, shared by all windows, spares them the reading
 * and digesting while nothing has come in. beginKeepingUp() only takes the digests anew, without a
 * refresh, so that what the window shows on opening isn't taken for a change.
 */
#include "keepUp.h"
#include "base/digest.h"
#include "base/trap.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "qoBaseWnd.h"
#include "rules/common/constants.h"
#include <cmath>
#include <utility>

static int news = 0;
void noteNews() { news++; }

Subject::Subject(const char* block) : read([block] { return g_GameData[block]; }) {}

int gameDay() {
    // Setting the local clock back by the refresh hour makes the day change at that hour instead
    // of at midnight.
    double sinceFirstMorning = kTimeHandler->getServerTime() + kTimeHandler->getTimeZoneDelt() - DAILY_REFRESH_TIME * 3600;
    return int(std::floor(sinceFirstMorning / 86400));
}

namespace {

struct Upkeep : Node {  // a part of its window
    std::vector<Subject> subjects;
    Function<void()> refresh;
    Function<bool()> isPerforming;
    size_t shown = 0;
    int known = 0;
    bool late = false;  // something may have changed that the window doesn't show yet

    size_t look() const {
        Value all = Value::list();
        for (auto& subject : subjects) all.add(subject.read());
        return digestOf(all, [](std::string_view field) { return field == "LeftTm" || field == "LastTm"; });
    }
    void goOn(bool isSecondOver) {
        // `late` outlasts the call, so a change that comes during a show is looked at once
        // isPerforming() says no. When a second is over the count isn't compared, and news of that
        // moment leads to one more look in the next call.
        late |= isSecondOver || std::exchange(known, news) != news;
        if (!late || (isPerforming && isPerforming())) return;
        late = false;
        if (size_t now = look(); std::exchange(shown, now) != now) refresh();
    }
};

template <class Act> void eachOf(qoBaseWnd& window, Act act) {
    // The Ref holds the part while it is worked on, even if its refresh takes it out of the
    // window.
    for (size_t i = 0; i < window.children().size(); i++)  // which may change meanwhile
        if (Ref<Node> part = window.children()[i]; auto* upkeep = dynamic_cast<Upkeep*>(part.get())) act(*upkeep);
}

}

void keepUp(qoBaseWnd& window, std::vector<Subject> subjects, Function<void()> refresh, Function<bool()> isPerforming) {
    auto upkeep = make<Upkeep>();
    upkeep->subjects = std::move(subjects);
    upkeep->refresh = std::move(refresh);
    upkeep->isPerforming = std::move(isPerforming);
    upkeep->shown = upkeep->look();
    window.add(upkeep);
}

void beginKeepingUp(qoBaseWnd& window) {
    eachOf(window, [](Upkeep& upkeep) { upkeep.shown = upkeep.look(); });
}

void goOnKeepingUp(qoBaseWnd& window, bool isSecondOver) {
    if (window.covered) return;
    eachOf(window, [&](Upkeep& upkeep) { trap(window.name, [&] { upkeep.goOn(isSecondOver); }); });
}
