// The souls that a position of a hall takes, a tab for each quality. And the players whose halls shine brightest.
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/effects.h"
#include "client/ui/qoIconHelper.h"
#include "client/ui/qoTabWnd.h"
#include "features/bag/price.h"
#include "features/hero/hero.h"
#include "features/hero/msg_Hero.h"
#include "features/hero/qoHeroHandler.h"
#include "features/hero/qoHeroSoulHallHandler.h"
#include "features/items/needs.h"
#include "features/rank/msg_Rank.h"
#include "features/rank/qoRankHandler.h"
#include "features/rank/standings.h"
#include "heroDisplay.h"
#include "rules/bag/qoItemTable.h"
#include "rules/hero/souls.h"
#include <algorithm>
#include <fmt/core.h>

namespace {

// Takes the level from the first record of the quality, so that one speaks for the whole tab. If
// it asks for level 40, a player of level 35 gets 40 and one of level 40 gets 0. A quality without
// records also gives 0, so 0 alone doesn't prove that there is something to show.
int lockOf(int quality) {  // the level that the player lacks for it, else 0
    auto souls = qoHeroSoulTable.getRecord(quality);
    return !souls.empty() && souls.front()->openLevel > g_Self->getLevel() ? souls.front()->openLevel : 0;
}

class qoHeroSoulListWnd : public qoTabWnd {
public:
    void init() override;
    void refresh() override;
    void present(int hallId, int place);
private:
    bool bopen(int quality) override;
    void doSelectTab() override { refresh(); }
    void showSoul(const Layout& row, const qoHeroSoulRecord& soul);
    void onBuy(const qoHeroSoulRecord& soul) const;
    // Worked out anew at each call, so it follows hall and position and can't go stale when
    // present changes them.
    int hero() const { return qoHeroSoulHallTable.getHeroID(hall, position); }

    std::optional<Layout> ui;
    // Both stay 0 until the first present; bopen reads a hall of 0 as nothing having been
    // presented yet.
    int hall = 0, position = 0;
};

Window<qoHeroSoulListWnd> list("HeroSoulList", FullScreen | Heavy);

void qoHeroSoulListWnd::init() {
    ui = load("xkbi/heroSoulList.xkbi");
    initTab(*ui);
}

// Expects ui to be loaded by init. The two numbers are stored before anything is drawn, because
// hero() and refresh read them from the fields.
void qoHeroSoulListWnd::present(int hallId, int place) {
    hall = hallId;
    position = place;
    ui->image("card")->show(qoIconHelper::getHeroCardIconPath(hero()));
    ui->label("hero")->show(qoHeroTable[hero()].name);
    refresh();
}

// Until a hall has been presented, or for a quality that isn't locked, the answer is just whether
// the quality has records. Afterwards a locked one is refused with a bubble. Without the test of
// hall, a locked quality asked about before the first present would raise that bubble too.
bool qoHeroSoulListWnd::bopen(int quality) {
    if (!hall || !lockOf(quality)) return !qoHeroSoulTable.getRecord(quality).empty();
    showBubble("等级不足");
    return false;
}

// Brings the marks of all the tabs up to date, then fills the list for the current tab alone. It
// also runs on each change of tab, through doSelectTab.
void qoHeroSoulListWnd::refresh() {
    for (int quality = 1; quality <= SoulQualities; quality++) {
        tab(quality)->grey = lockOf(quality) ? Yes : AsAbove;
        // An empty text clears the note of a quality that has been unlocked since the last
        // refresh.
        ui->label(fmt::format("lock{}", quality))->show(lockOf(quality) ? fmt::format("({}级开放)", lockOf(quality)) : "");
        ui->get<Dot>(fmt::format("notify{}", quality))->show(kHeroSoulHallHandler->hasHeroSoul(hall, position, quality));
    }
    auto souls = qoHeroSoulTable.getRecord(currTab);
    ui->rows("souls")->fill(int(souls.size()), [&](const Layout& row, int i) { showSoul(row, *souls[i]); });
}

void qoHeroSoulListWnd::showSoul(const Layout& row, const qoHeroSoulRecord& soul) {
    // Bought means that the SoulList of this position has an entry with the soul's id. It decides
    // the background of the row and which of offer and inUse is seen, never both.
    bool bought = bool(kHeroSoulHallHandler->getPositionData(hall, position)["SoulList"].find("HeroSoulId", soul.id));
    row.image("ground")->show(bought ? "ui/image/common/cell_sel.png" : "ui/image/common/cell.png");
    row.image("tier")->show(fmt::format("ui/image/herosoulhall/herosoul_dengjie0{}.png", soul.quality));
    row.get<Stars>("grade")->show(soul.grade, soul.grade);
    row.label("name")->show(soul.gradeDesc + soul.qualityDesc);
    // The position alone decides which attribute is raised; the amount depends on the soul as
    // well.
    row.label("description")->show(fmt::format("{} +{}", getItemPropStr(soulAttrOf(position)), HeroSoulTable::getAddition(soul, position)));
    row.image("money")->show(qoIconHelper::getCurrencyIconPath(soul.price.type).icon);
    showMoney(*row.digits("price"), soul.price);
    row.node("offer")->visible = !bought;
    row.node("inUse")->visible = bought;
    row.node("btnBuy")->grey = kHeroHandler->hasHeroByTemplateId(hero()) ? AsAbove : Yes;
    // The tap keeps a reference to the record itself, not to the local list of pointers in
    // refresh, so the record must live as long as the row can be tapped.
    row.onTap("btnBuy", [this, &soul] { onBuy(soul); });
}

// The hero is checked before the money, so a player who lacks both is told about the hero. A
// failed check ends in a bubble and sends nothing. The row isn't changed here: it shows the
// purchase once refresh finds the soul in the hall's data.
void qoHeroSoulListWnd::onBuy(const qoHeroSoulRecord& soul) const {
    if (!kHeroHandler->hasHeroByTemplateId(hero())) return showBubble("需要拥有该武将");
    if (!canPay({soul.price})) return showBubble("资源不足");
    WS_HeroSoul_Buy_Req(hall, position, soul.id);
}

// ---- The ranking

class qoHeroSoulRankWnd : public qoBaseWnd {
public:
    void init() override { ranks = load("xkbi/heroSoulrank.xkbi").rows("ranks"); }
    void refreshDetail();
private:
    Ref<Rows> ranks;
};

Window<qoHeroSoulRankWnd> ranking("HeroSoulRank", Dark | Heavy);

// Draws what the handler holds at this moment and asks for nothing itself. The rank is the place
// in RankList plus one, so the entries must already be in order: the first gets 1.
void qoHeroSoulRankWnd::refreshDetail() {
    // Of a longer list the rest is left out: 130 entries fill 100 rows, 40 fill 40.
    constexpr int MostRanks = 100;
    Value entries = kRankHandler->HeroSoulRankData["RankList"];
    ranks->fill(std::min(entries.size(), MostRanks), [&](const Layout& row, int i) {
        showStanding(row, {{"Rank", i + 1}});
        showPlayerCard(row, entries[i]["PlayerBaseInfo"]);
        row.digits("value")->show(entries[i]["RankInfo"]["RankValue"].num());
    });
    // The list would otherwise keep the place to which it was scrolled before.
    ranks->scrollTo({});
}

}

void showHeroSoulList(int hall, int position) { list.show().present(hall, position); }
void showHeroSoulRank() { ranking.show().refreshDetail(); }
