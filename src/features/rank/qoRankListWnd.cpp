// The server's rankings, a tab each. In the first three the best three stand on a podium, and the list begins with the player himself.
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/Window.h"
#include "client/ui/qoTabWnd.h"
#include "client/ui/qoUIAnimation.h"
#include "features/arena/qoArenaHandler.h"
#include "features/legion/qoLegionHandler.h"
#include "msg_Player.h"
#include "msg_Rank.h"
#include "qoRankHandler.h"
#include "rank.h"
#include "rules/hero/qoAvatarTable.h"
#include "standings.h"
#include <fmt/core.h>
#include <optional>

namespace {

// rankedOf and ownRanked bring the different forms of entry into this one, so the podium and the
// rows needn't know the tab.
struct Ranked {  // an entry of a tab with a podium, whatever its form
    Value player, standing;
    std::string legion;
    Value hero;  // where heroes are ranked
    // Below 1 means unranked; showRankedRow marks it so and showPlayers leaves such entries of the
    // list out.
    int place() const { return standing["Rank"].num(); }
    // A hero's details are already in the entry and open at once, while a player's line-up has to
    // be asked for first.
    void open() const {
        if (hero) showRankTipSingleWnd(hero);
        else WS_Player_BaseFormation_Req(player["PlayerId"].whole());
    }
};

// Builds a new record, because the given one belongs to the ranking in the handler and mustn't
// take on display values. The changes are set last and so win over fields of the same name.
Value with(const Value& record, std::initializer_list<Value::Field> changes) {
    Value copy = Value::record();
    for (auto [key, value] : record.fields()) copy.set(key, value);
    for (auto& [key, value] : changes) copy.set(key, value);
    return copy;
}

// In the arena the entry is itself the player's card. For fight value the card's FV is replaced by
// the ranked value. For heroes the card keeps the owner's other fields but takes picture, level
// and value from the hero.
Ranked rankedOf(ERankTab tab, const Value& entry) {
    Value player = entry["PlayerBaseInfo"], info = entry["HeroDetail"]["HeroBaseInfo"];
    if (tab == ERankTab::Arena) return {entry, {{"Rank", entry["Rank"]}}, entry["LegionName"].text(), {}};
    if (tab == ERankTab::FV) return {with(player, {{"FV", entry["RankInfo"]["RankValue"]}}), entry["RankInfo"], "", {}};
    // The avatar goes before the template: AvatarId 0 with TemplateId 1001 gives 1001.
    int looks = info["AvatarId"].num() > 0 ? info["AvatarId"].num() : info["TemplateId"].num();
    Value card = with(player, {{"HeadId", looks}, {"Level", info["Level"]}, {"FV", entry["RankValue"]}});
    return {card, {{"Rank", entry["Rank"]}}, player["LegionName"].text(), entry["HeroDetail"]};
}

// Needed only for fight value and the arena, as the hero tab has no own row. The arena place comes
// from the snapshot if it has one, otherwise from the arena handler. The legion's name is read
// only for a member, so details left in the handler can't show for one who has none.
Ranked ownRanked(ERankTab tab) {
    if (tab == ERankTab::FV) return {ownPlayerCard(), kRankHandler->FVRankData["SelfRankInfo"], "", {}};
    Value arena = g_GameData["SelfArenaInfo"] ? g_GameData["SelfArenaInfo"]["ArenaBaseInfo"] : kArenaHandler->ArenaBaseInfo;
    bool member = g_Self->hasLegion();
    return {
        ownPlayerCard(), {{"Rank", arena["Rank"]}}, member ? kLegionHandler->legionDetail["LegionBaseInfo"]["LegionName"].text() : "", {}};
}

void showRankedRow(const Layout& row, const Ranked& ranked, bool own) {
    showPlayerCard(row, ranked.player);
    showStanding(row, ranked.standing);
    row.label("legion")->show(ranked.legion.empty() ? "" : "军团:" + ranked.legion);
    row.node("unranked")->visible = ranked.place() < 1;
    row.button("row")->selected = own;
    // Captured by copy, since the rows that showPlayers builds are gone when the tap comes.
    row.onTap("row", [ranked] { ranked.open(); });
}

// showPlayers hides all three stands beforehand, so this has to make its own visible again.
void showOnPodium(const Layout& top, const Ranked& ranked) {
    Value hero = ranked.hero["HeroBaseInfo"];
    top.root()->visible = true;
    showPlayerCard(top, ranked.player);
    showStanding(top, ranked.standing);
    top.label("grade")->show("Lv." + ranked.player["Level"].text());
    top.label("legion")->show(hero ? "" : ranked.legion);
    auto awake = top.get<qoUIAnimation>("awake");
    awake->visible = hero["AwakeLevel"].num() >= 1;
    // The animation plays only for an awakened hero and only if its skeleton could be set.
    if (awake->visible && awake->refreshBone(getAwakeJsonAtlasPath(hero["TemplateId"].num()))) awake->play("animation", true);
    top.onTap("touch", [ranked] { ranked.open(); });
}

// The expedition has its score as the ranked value and the layers as the extra one. The other tabs
// have level, chapter or layers first and the time of reaching it second.
void showScoreRow(const Layout& row, ERankTab tab, const Value& entry) {
    Value info = entry["RankInfo"];
    bool expedition = tab == ERankTab::Bgz;
    showPlayerCard(row, entry["PlayerBaseInfo"]);
    showStanding(row, info);
    row.label("caption1")->show(expedition ? "积分" : tab == ERankTab::Level ? "等级" : tab == ERankTab::GameLevel ? "章节" : "层数");
    row.label("caption2")->show(expedition ? "层数" : "达成时间");
    row.digits("value1")->show(rankValueText(rankTypeOf(tab), info["RankValue"]));
    row.label("value2")->show(expedition ? info["ExtraValue"].text() : timeReachedText(info["ExtraValue"]));
    row.onTap("row", [id = entry["PlayerBaseInfo"]["PlayerId"].whole()] { WS_Player_BaseFormation_Req(id); });
}

void showLegionRow(const Layout& row, const Value& legion) {
    showLegionCard(row, legion);
    showStanding(row, legion);
    row.label("members")->show(fmt::format("{}/{}", legion["MemberCount"].num(), legion["MaxMemberCount"].num()));
    row.digits("fv")->show(legion["FV"].real());
}

}

class qoRankListWnd : public qoTabWnd {
public:
    void init() override;
    void refresh() override;
private:
    void doSelectTab() override;
    void ask() const;
    void showPlayers(const Value& list);
    std::optional<Layout> ui;
    std::vector<Layout> topItems;
};

static Window<qoRankListWnd> window("RankList", FullScreen, [] { showRankListWnd(ERankTab::FV); });
void showRankListWnd(ERankTab tab) { window.show().selectTab(tab); }
bool isRankListShown() { return window.shown(); }

void qoRankListWnd::init() {
    ui.emplace(load("xkbi/rank.xkbi"));
    // The stands are kept in order of place, so that place 1 is topItems[0]; showPlayers counts on
    // it.
    for (int place = 1; place <= 3; place++)
        ui->node(fmt::format("top{}", place))->add(topItems.emplace_back("xkbi/tb_ranktop.xkbi").root());
    askAnew(gameDay, [this] { ask(); });
    initTab(*ui);
}

// Does nothing while the window is hidden. Otherwise the held ranking is drawn and the lists are
// scrolled back first, and a request goes out only if the data is no longer fresh.
void qoRankListWnd::doSelectTab() {
    if (!isShow()) return;
    refresh();
    for (auto* list : {"players", "scores", "legions"}) ui->rows(list)->scrollTo({});
    if (!kRankHandler->lastRefreshTime.isFresh(currTab)) ask();
}

// The three tabs named here have requests of their own, for which rankTypeOf would give 0 or no
// match. The rest share the common one.
void qoRankListWnd::ask() const {
    if (currTab == ERankTab::Arena) WS_Rank_Arena_Req();
    else if (currTab == ERankTab::HeroBestFV) WS_Rank_Hero_Req();
    else if (currTab == ERankTab::Legion) WS_Rank_Legion_Req();
    else WS_Rank_Comm_Req(rankTypeOf(currTab));
}

void qoRankListWnd::refresh() {
    Value data = kRankHandler->getRankData(currTab), list = data["RankList"];
    // This relies on the order of ERankTab: the tabs with a podium must come up to HeroBestFV and
    // all others after it.
    bool podium = currTab <= ERankTab::HeroBestFV, legions = currTab == ERankTab::Legion;
    ui->node("podium")->visible = podium;
    ui->node("scores")->visible = !podium && !legions;
    ui->node("legions")->visible = legions;
    ui->node("none")->visible = list && !list.size();  // what nobody has answered yet may hold anybody
    ui->label("updated")->show(currTab == ERankTab::Arena ? "实时更新排行榜" : lastUpdateText(data));
    if (podium) showPlayers(list);
    else if (legions) ui->rows("legions")->fill(list, showLegionRow);
    else ui->rows("scores")->fill(list, [this](const Layout& row, const Value& entry) { showScoreRow(row, currTab, entry); });
}

// With places 1, 2, 4 and 5 in the list, the first two go on the podium, the third stand stays
// hidden, and the rows are the player himself, 4 and 5. The own row waits until an answer is
// there.
void qoRankListWnd::showPlayers(const Value& list) {
    bool withOwn = list && currTab != ERankTab::HeroBestFV;
    std::vector<Ranked> rows;
    if (withOwn) rows.push_back(ownRanked(currTab));
    // Needed before the loop, as a shorter list would otherwise leave somebody from the last tab
    // on a stand.
    for (auto& top : topItems) top.root()->visible = false;
    for (Value entry : list) {
        Ranked ranked = rankedOf(currTab, entry);
        if (ranked.place() > 3) rows.push_back(ranked);
        else if (ranked.place() >= 1) showOnPodium(topItems[ranked.place() - 1], ranked);
    }
    // Only row 0 can be the player's own, and on the hero tab not even that, so withOwn is tested
    // as well.
    ui->rows("players")->fill(int(rows.size()), [&](const Layout& row, int i) { showRankedRow(row, rows[i], withOwn && i == 0); });
}
