// A hero who can be drawn for a limited time; draws bring points, which buy awards. And the two windows of the city that leaf through
// such heroes, and through the gifts of a limited time.
#include "GmPage.h"
#include "base/clock.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/player/qoWealthHandler.h"
#include "client/ui/Scene.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/qoIconHelper.h"
#include "client/ui/qoUIAnimation.h"
#include "features/city/qoLinkHelper.h"
#include "features/hero/hero.h"
#include "features/hero/qoHeroFragHandler.h"
#include "features/hero/qoHeroHandler.h"
#include "features/items/needs.h"
#include "features/items/rareAwards.h"
#include "gmactivity.h"
#include "msg_ActivityGm.h"
#include "rules/common/texts.h"
#include "rules/hero/qoHeroTable.h"
#include <algorithm>
#include <fmt/core.h>

namespace {

class TimeHeroPage : public GmPage {
public:
    explicit TimeHeroPage(const GmTab& tab);
private:
    void show() override;
    void second() override;
    void showOffer(const Layout& row, const Value& offer);
    void onBuy();
    void onPreview();
    int hero() const { return act["TemplateId"].num(); }
    // Without a FreeTm a draw is never free. Otherwise it is free from that moment on: with 1000,
    // not yet at server time 999, but at 1000.
    bool isFree() const { return act["FreeTm"] && act["FreeTm"].real() <= kTimeHandler->getServerTime(); }
    bool wasFree = false;     // when it was last shown
    int64_t pricedSince = 0;  // since then it costs what was free before
};
PageKind<TimeHeroPage> timeHeroPage{"LimitTimeHero"};

TimeHeroPage::TimeHeroPage(const GmTab& tab) : GmPage("xkbi/gmactivity_timehero.xkbi", tab) {
    ui.onTap("draw", [this] { onBuy(); });
    ui.onTap("preview", [this] { onPreview(); });
}

void TimeHeroPage::show() {
    Page::showBanner({festiveScene("night", "invitation", hero()), title(), (alone ? "活动时间:" : "") + activityTime(act),
                      (alone ? "活动内容:" : "") + content()});
    auto figure = ui.get<qoUIAnimation>("hero");
    // Standing alone, the page shows the hero as a card; among the tabs it shows the moving figure
    // with its pedestal and the preview button.
    figure->visible = ui.node("pedestal")->visible = ui.node("preview")->visible = !alone;
    if (alone) ui.image("card")->show(qoIconHelper::getHeroCardIconPath(hero()));
    else if (figure->refreshHeroTemplateId(hero())) figure->play("idle", true);
    ui.label("name")->show(qoHeroTable[hero()].name);
    // For a hero he already owns the need is 0 and the label shows only the count, 12 instead of
    // 12/30.
    int need = kHeroHandler->hasHeroByTemplateId(hero()) ? 0 : kHeroFragHandler->getHeroComposeNeeds(hero()).needFrag;
    ui.label("frags")->show(fmt::format("碎片 {}{}", kHeroFragHandler->getHeroFragCount(hero()), need > 0 ? fmt::format("/{}", need) : ""));
    showMoney(*ui.digits("cost"), {ECommonAwardType::Diamond, 0, act["SingleCost"].num()});
    ui.digits("totalScore")->show(act["TotalScore"].num());
    ui.digits("leftScore")->show(act["LeftScore"].num());
    ui.rows("offers")->fill(act["ScoreList"], [this](const Layout& row, const Value& offer) { showOffer(row, offer); });
    // Fills in the labels that depend on the time, so they are right at once and not only at the
    // next tick.
    second();
}

void TimeHeroPage::second() {
    // exchange hands back the old value and stores the new one, so the second test sees the
    // present. Both hold just once, when free turns into paid, and that moment is kept for onBuy.
    if (std::exchange(wasFree, isFree()) && !wasFree) pricedSince = millisecondNow();
    double left = act["FreeTm"].real() - kTimeHandler->getServerTime();
    ui.label("free")->show(isFree() ? "免费抽取" : (alone ? "距离免费抽取时间:" : "下次免费:") + SprintfHHMMSSNo24(left));
    ui.node("nextFree")->visible = bool(act["FreeTm"]);
    ui.node("price")->visible = !isFree();
    if (!alone) ui.button("draw")->titled(isFree() ? "免费抽取" : "钻石购买");
}

void TimeHeroPage::showOffer(const Layout& row, const Value& offer) {
    int score = offer["Score"].num(), index = offer["Index"].num();
    row.label("score")->show(fmt::format("{}积分", score));
    // A LimitNum of 0 means there is no limit.
    row.label("limit")->show(offer["LimitNum"].flag() ? fmt::format("剩余 {}/{}", timesLeft(offer), offer["LimitNum"].num()) : "不限次数");
    showShining(row, awardsOf(offer["AwardList"]));
    row.root()->grey = timesLeft(offer) ? AsAbove : Yes;
    // A used-up offer can't be tapped at all. One he lacks the points for is only greyed below, so
    // that a tap can still tell him why.
    row.button("exchange")->enabled = timesLeft(offer) > 0;
    bool earned = score <= act["LeftScore"].num();
    row.button("exchange")->grey = earned ? AsAbove : Yes;
    if (earned) row.button("exchange")->show("ui/image/common/btn140x80_green.png");
    // Keeps the score and index of this offer but reads LeftScore at the tap, since the points may
    // have changed after the row was drawn.
    row.onTap("exchange", [this, score, index] {
        if (score > act["LeftScore"].num()) return showBubble("积分不足呦～");
        WS_ActivityGm_LimitTimeScore_Req(actId(), index);
    });
}

void TimeHeroPage::onBuy() {
    constexpr int Surprise = 1500;  // milliseconds: who has just drawn for nothing doesn't expect to pay
    // If the price came back at 10000, a tap at 11400 is swallowed without a word and one at 11500
    // goes through. A free draw is never held back by this.
    if (!isRunningOrTip(act) || (!isFree() && millisecondNow() - pricedSince < Surprise)) return;
    if (!isFree() && !kWealthHandler->hasEnoughMoney(ECommonAwardType::Diamond, act["SingleCost"].num())) return showBubble("钻石不足");
    WS_ActivityGm_LimitTimeHero_Req(actId());
}

void TimeHeroPage::onPreview() {
    auto* record = qoHeroTable.find(hero());
    // Taken before the preview opens, for afterwards the top window might be the preview itself,
    // and that one must not give way.
    qoBaseWnd* window = g_Scene->top();
    if (!record || !window) return;
    showHeroPreview(record->country, record->id);
    window->giveWay();
}

// ---- One activity of a kind at a time

class LeafingWnd : public qoBaseWnd {
public:
    // Only a view of the name is kept, so the caller has to pass text that outlives the window, as
    // the literals below do.
    explicit LeafingWnd(std::string_view kind) : kind(kind) {}
    void init() override;
    void refresh() override;
    void present(int index = 0);  // from 1; without one: where he has left it
    void onSecond() override {
        if (page) page->onSecond();
    }
private:
    void leaf(int by);

    const std::string_view kind;
    // Counted from 1. It tells where to begin when a page is made; afterwards refresh sets it to
    // the place of the page shown.
    int current = 1;
    // The page is recognised by this key and not by its position, which shifts when other
    // activities come or go.
    std::string shownKey;
    Ref<GmPage> page;
    Ref<Node> sheet, arrows, nothing;
};

void LeafingWnd::init() {
    Layout ui = load("xkbi/gm_leafing.xkbi");
    sheet = ui.node("page");
    arrows = ui.node("arrows");
    nothing = ui.node("nothing");
    ui.onTap("left", [this] { leaf(-1); });
    ui.onTap("right", [this] { leaf(1); });
}

// Dropping the old page is what makes refresh build a new one; with a page in hand it would only
// update it.
void LeafingWnd::present(int index) {
    if (index) current = index;
    page = nullptr;
    sheet->clear();
    refresh();
}

void LeafingWnd::leaf(int by) {
    int count = gmRecords(kind).size();
    // Leafs round in a circle: of 3, a step right from 3 gives (2 + 1 + 3) % 3 + 1 = 1, and a step
    // left from 1 gives (0 - 1 + 3) % 3 + 1 = 3. Adding count keeps the remainder from going
    // negative.
    if (count) present((current - 1 + by + count) % count + 1);
    else hide();
}

// The page stays open while others come and go, and closes with its own activity: the next one under his finger would be paid for.
void LeafingWnd::refresh() {
    Value all = gmRecords(kind);
    if (!page && all.size()) {
        // The remembered place may lie beyond a list that has become shorter, or be 0 after an
        // empty one: 5 of 3 opens the third, 0 the first.
        GmTab tab{kind, all[std::clamp(current, 1, all.size()) - 1]};
        shownKey = tab.key();
        page = makePage(tab);
        // Must be set before the refresh at the end, as the page chooses its layout and texts by
        // it.
        page->alone = true;
        sheet->add(page);
    }
    int place = 0;
    for (int i = 0; i < all.size(); i++)
        if (GmTab{kind, all[i]}.key() == shownKey) place = i + 1;
    if (page && !place) return hide();
    // Follows the page when the list shifts: if the first of three ends while the third is shown,
    // current becomes 2 and leafing goes on from there.
    current = place;
    arrows->visible = all.size() != 1;
    nothing->visible = !page;
    if (page) page->refresh();
}

struct qoGmTimeHeroWnd : LeafingWnd {
    qoGmTimeHeroWnd() : LeafingWnd("LimitTimeHero") {}
};
struct qoGmTimeGiftWnd : LeafingWnd {
    qoGmTimeGiftWnd() : LeafingWnd("LimitTimeGift") {}
};

class qoTimeHeroListWnd : public qoBaseWnd {
public:
    void init() override { ui = load("xkbi/timehero.xkbi"); }
    void refresh() override;
private:
    std::optional<Layout> ui;
};

// The layout has four fixed places. Each card is shown or hidden before the row is laid out, and a
// place without an activity is skipped before anything is read into its controls.
void qoTimeHeroListWnd::refresh() {
    std::vector<Ref<Node>> cards;
    for (int i = 1; i <= 4; i++) {
        Value act = gmRecords("LimitTimeHero")[i - 1];
        std::string name = fmt::format("hero{}", i);
        int hero = act["TemplateId"].num();
        cards.push_back(ui->node(name));
        cards.back()->visible = bool(act);
        if (!act) continue;
        ui->image(name + "/card")->show(qoIconHelper::getHeroCardIconPath(hero));
        ui->label(name + "/name")->show(qoHeroTable[hero].name);
        ui->get<Dot>(name + "/dot")->show(kGmActivityHandler->hasGift({"LimitTimeHero", act}));
        // Hands on the place counted from 1, as present expects it; 0 would mean the place where
        // he left off.
        ui->onTap(name, [this, i] {
            hide();
            showGmTimeHeroWnd(i);
        });
    }
    layRow(cards, ui->root()->width / 2, 24);
}

Window<qoGmTimeHeroWnd> heroes("GmTimeHero", Dark);
Window<qoGmTimeGiftWnd> gifts("GmTimeGift", Dark, showGmTimeGiftWnd);
Window<qoTimeHeroListWnd> picker("TimeHeroList", Dark | Outside, showTimeHeroListWnd);

}

// The window is shown first, since present works on the nodes that init has set.
void showGmTimeHeroWnd(int index) { heroes.show().present(index); }
void showGmTimeGiftWnd() { gifts.show().present(); }
void showTimeHeroListWnd() { picker.show().refresh(); }

// Asks whether there is such an activity before opening the list, so he gets a message instead of
// an empty window.
static Link way("timehero", [] {
    if (g_GameData["ActivityGm"]["LimitTimeHero"].size()) showTimeHeroListWnd();
    else showBubble("不在玩法开启时间内");
});
