/*
 * Keeps each activity's page tied to the handler's current record and makes pages by kind. A
 * refresh looks the activity up again, marks it seen and lets the derived page fill itself. When
 * the lookup fails, the page turns grey and a cover on top answers taps with a bubble. Kinds enter
 * their makers in one shared map, from which makePage picks by the tab's kind.
 */
#include "GmPage.h"
#include "client/ui/bubble.h"
#include "rules/common/texts.h"
#include "rules/gmactivity/tiers.h"
#include <map>

GmPage::GmPage(const std::string& layout, const GmTab& tab)
    : Page(layout), kind(tab.kind), act(tab.act), cover(make<Button>("", width, height)) {
    cover->anchor = {};
    cover->zoom = 1;
    cover->tap = [] { showBubble("活动已结束"); };
    cover->visible = false;
    add(cover, 1);
}

bool GmPage::findAgain() {
    if (!act["ActId"] && !kind.starts_with("Fund")) return true;  // it only announces something
    Value fresh = kGmActivityHandler->getInfoByActId(kind, actId());
    // On a failed lookup the old record stays, so the page still has something to show.
    if (fresh) act = fresh;
    cover->visible = !fresh;
    grey = fresh ? AsAbove : Yes;
    return bool(fresh);
}

void GmPage::refresh() {
    // An ended activity is still filled once, from the record its tab came with.
    if (!findAgain() && filled) return;
    filled = true;
    kGmActivityHandler->markSeen({kind, act});
    show();
}

void GmPage::showBanner(const std::string& picture) { Page::showBanner({picture, title(), activityTime(act), content()}); }

std::string activityTime(const Value& act) {
    std::string start = gmBaseInfo(act)["ActStart"].text(), end = gmBaseInfo(act)["ActEnd"].text();
    auto isDate = [](const std::string& text) { return text.size() > 1; };
    if (!isDate(start) && !isDate(end)) return "永久";
    return SprintfMMDDCh(start) + SprintfHHCh(start) + " - " + SprintfMMDDCh(end) + SprintfHHCh(end);
}

bool isRunningOrTip(const Value& act) {
    if (kGmActivityHandler->isRunning(act)) return true;
    showBubble("活动不在有效时间内!");
    return false;
}

// Any state but the first two is a claimed one.
void showClaim(const Layout& row, int state, Function<void()> claim) {
    row.node("claim")->visible = state == ETierState::Waits;
    row.onTap("claim", std::move(claim));
    row.node("stamp")->visible = state != ETierState::Waits;
    row.image("stamp")->show(state == ETierState::NotReached ? "image/activity/activity_wdc.png" : "image/activity/activity_ylq.png");
}

// Being local to a function, the map exists before the first static PageKind writes to it,
// whichever source file is initialised first.
static std::map<std::string_view, MakePage>& pageKinds() {
    static std::map<std::string_view, MakePage> all;
    return all;
}
void addPageKind(std::string_view kind, MakePage make) { pageKinds()[kind] = make; }
// A kind that was never added makes at() throw.
Ref<GmPage> makePage(const GmTab& tab) { return pageKinds().at(tab.kind)(tab); }
