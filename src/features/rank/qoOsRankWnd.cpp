// The contest of a new server: a ranking for each category, what its places earn, and how long it still runs.
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/Window.h"
#include "features/items/ItemStrip.h"
#include "features/items/rareAwards.h"
#include "features/tips/tips.h"
#include "msg_Player.h"
#include "msg_Rank.h"
#include "qoRankHandler.h"
#include "rank.h"
#include "rules/bag/qoItemTable.h"
#include "rules/common/constants.h"
#include "rules/common/texts.h"
#include "rules/protocol/addresses.h"
#include "rules/rank/qoRankTables.h"
#include "standings.h"
#include <algorithm>
#include <chrono>
#include <fmt/core.h>
#include <optional>

namespace {

// The title goes on the tab; value and extra head the two columns whose contents the row functions
// choose by the same type.
struct Category {
    int type;
    const char *title, *value, *extra;
};
constexpr Category categories[] = {
    {ERankType::FV, "个人战力", "总战力", "VIP等级"},           {ERankType::Legion, "军团战力", "军团总战力", "军团成员"},
    {ERankType::Level, "个人等级", "等级", "达成时间"},         {ERankType::PataLevel, "定军山", "层数", "达成时间"},
    {ERankType::GameLevel, "副本进度", "推图章节", "达成时间"}, {ERankType::Consume, "个人消费", "钻石消耗", "达成时间"},
    {ERankType::Recharge, "个人充值", "钻石充值", "达成时间"}};

// A type missing from the table keeps its number and gets empty texts, so its ranking can still be
// asked for and looked up.
Category categoryOf(const Value& tab) {
    int type = tab["RankType"].num();
    auto known = std::ranges::find(categories, type, &Category::type);
    return known == std::end(categories) ? Category{type, "", "", ""} : *known;
}

bool isSettled(const Value& record) { return record["State"].num() == 1; }
double timeLeft(const Value& tab) { return tab["EndTm"].real() - kTimeHandler->getServerTime(); }

// Empty once settled or past the end. Below a day the time is held between 62 and 86399 seconds
// before formatting: 30 seconds are shown as 62, so the last minute doesn't read as nothing left.
// From a full day on the longer form is used.
std::string countdownOf(const Value& tab) {
    double left = timeLeft(tab);
    if (isSettled(tab) || left < 0) return "";
    return left < 86400 ? SprintfHHMM(std::clamp(left, 62.0, 86399.0)) : getPassTime2(left);
}

// Among items only boxes of purple quality or better count, and of the other kinds only hero
// fragments. The type is tested first because the id is looked up in the item table only for
// items.
bool isPrecious(const Award& award) {
    if (award.type != ECommonAwardType::Item) return award.type == ECommonAwardType::HeroFrag;
    return qoItemTable[award.id].type == EItemType::Box && qoItemTable[award.id].quality >= EItemQuality::Purple;
}

// After settlement only the rank is passed on, which drops the rest of the standing from the
// display. Places beyond lastPaid get an empty award list instead of a table lookup, and filling
// the strip with it leaves no cells.
void showPlaceAndAwards(const Layout& row, ERankType type, const Value& standing, bool settled) {
    int rank = standing["Rank"].num();
    showStanding(row, settled ? Value{{"Rank", rank}} : standing);
    row.node("unlisted")->visible = rank > OpenSerTable::lastPaid;
    auto awards = rank > OpenSerTable::lastPaid ? std::vector<Award>() : qoOpenSerTable.getAwardByRank(rank, type);
    row.get<ItemStrip>("awards")->show(int(awards.size()), [&](qoItem& cell, int i) {
        cell.refreshAward(awards[i]);
        setGlow(cell, isPrecious(awards[i]));
    });
}

void showLegionRow(const Layout& row, const Value& legion) {
    row.node("player")->visible = false;
    row.node("legion")->visible = true;
    showLegionCard(row, legion);
    // Settled is always passed as true here, so a legion's row shows its bare rank even while the
    // contest runs.
    showPlaceAndAwards(row, ERankType::Legion, legion, true);
    row.digits("value")->show(legion["FV"].real());
    row.label("extra")->show(fmt::format("{}/{}", legion["MemberCount"].num(), legion["MaxMemberCount"].num()));
}

// Without a standing the row is marked as unranked and the score part is hidden, so its two texts
// needn't be set. The extra value is plain text for fight value and a time for the other
// categories.
void showPlayerRow(const Layout& row, ERankType type, const Value& player, const Value& standing, bool settled) {
    showPlayerCard(row, player);
    showPlaceAndAwards(row, type, standing, settled);
    row.node("unranked")->visible = !standing;
    row.node("score")->visible = bool(standing);
    if (!standing) return;
    row.digits("value")->show(rankValueText(type, standing["RankValue"]));
    row.label("extra")->show(type == ERankType::FV ? standing["ExtraValue"].text() : timeReachedText(standing["ExtraValue"]));
}

}

class qoOsRankWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
    void selectTab(int index);
    void onSecond() override;
private:
    void askForRanking() const;
    void showTabs();
    void showRanking();
    std::optional<Layout> ui;
    // Copies of the schedule's entries that are offered here. Since some may be left out, currTab
    // counts in this list and not in RankActList.
    std::vector<Value> tabs;
    int currTab = 0;
};

// Day and hour as the server's clock has them, wherever the device is.
static std::string serverDateText(const Value& timestamp) {
    using namespace std::chrono;
    // The zone offset is added before the time is cut to whole days, so the date changes at the
    // server's midnight. With an offset of 28800, 20:00 UTC on the 1st becomes 04:00 on the 2nd.
    year_month_day date(floor<days>(sys_seconds(seconds(int64_t(timestamp.real()) + kTimeHandler->getTimeZoneDelt()))));
    return fmt::format("{:02}月{:02}日 {}", unsigned(date.month()), unsigned(date.day()), timeOfDayText(timestamp));
}

static Window<qoOsRankWnd> window("OsRank", FullScreen, showOsRankWnd);
void showOsRankWnd() {
    if (!window.shown()) window.show().selectTab(0);  // or a category has been settled: he stays where he is
}
void hideOsRankWnd() { window.hide(); }

void qoOsRankWnd::init() {
    ui.emplace(load("xkbi/osrank.xkbi"));
    ui->onTap("btnRule", [] { showRuleWnd(RuleType_OsRank); });
    askAnew([] { return g_GameData["ActivityOp"]["RankActList"]; }, [this] { askForRanking(); });  // it has been settled
}

// The tabs are rebuilt from the snapshot each time, without recharge on two of the platforms and
// with no more than the table has categories.
void qoOsRankWnd::refresh() {
    bool withRecharge = g_playformType != EPlatformType::Android1 && g_playformType != EPlatformType::Android2;
    tabs.clear();
    for (Value tab : g_GameData["ActivityOp"]["RankActList"])
        if (tabs.size() < std::size(categories) && (withRecharge || tab["RankType"].num() != ERankType::Recharge)) tabs.push_back(tab);
    // The new list can be shorter than the last. This has to come before the two calls below,
    // which use currTab as an index.
    if (currTab >= int(tabs.size())) currTab = 0;
    showTabs();
    showRanking();
}

// What is held is drawn at once, and the server is asked only if that is older than the handler's
// limit. Refreshing first also puts an index beyond the tabs back to 0 before it is used here.
void qoOsRankWnd::selectTab(int index) {
    currTab = index;
    refresh();
    ui->rows("list")->scrollTo({});
    if (!tabs.empty() && !kOsRankHandler->lastOsRefreshTm.isFresh(categoryOf(tabs[currTab]).type)) askForRanking();
}

void qoOsRankWnd::askForRanking() const {
    if (!tabs.empty()) WS_ActivityOpenSer_GetRank_Req(categoryOf(tabs[currTab]).type);
}

void qoOsRankWnd::showTabs() {
    ui->rows("tabs")->fill(int(tabs.size()), [this](const Layout& cell, int i) {
        cell.button("tab")->selected = i == currTab;
        cell.label("title")->show(categoryOf(tabs[i]).title);
        for (auto* line : {"title", "left", "settled"})
            if (i == currTab) cell.label(line)->color(cell.label("title")->style.edge);  // ink on the open one's paper
        cell.label("left")->show(countdownOf(tabs[i]));
        cell.node("settled")->visible = isSettled(tabs[i]);
        // A tap on the open tab does nothing, so it neither scrolls the list back nor asks again.
        cell.onTap("tab", [this, i] {
            if (i != currTab) selectTab(i);
        });
    });
}

// A tab past its end but not yet settled makes this ask for the schedule until the server reports
// the settlement. The answer then comes through showOsRankWnd, or hides the window if the whole
// contest is over.
void qoOsRankWnd::onSecond() {
    if (std::ranges::any_of(tabs, [](const Value& tab) { return !isSettled(tab) && timeLeft(tab) < 0; })) WS_ActivityOpenSer_GetData_Req();
}

// Two records say whether the category is settled: the schedule's tab rules the countdown and
// headings, the ranking's own answer rules the rows. They can differ until a new ranking has
// arrived, so the two tests aren't interchangeable.
void qoOsRankWnd::showRanking() {
    Value tab = tabs.empty() ? Value() : tabs[currTab];
    Category category = categoryOf(tab);
    std::string left = countdownOf(tab);
    Value data = kOsRankHandler->getOsRankData(category.type), list = data["RankList"];
    bool legions = category.type == ERankType::Legion, settled = isSettled(data);
    ui->node("ranking")->visible = list.size() > 0;
    ui->node("none")->visible = tabs.empty() || (list && !list.size());  // what nobody has answered yet may hold anybody
    ui->label("countdown")->show(left.empty() ? "" : "结算倒计时：" + left);
    ui->label("settles")->show("排名结算时间：" + serverDateText(tab["EndTm"]));
    ui->label("updated")->show(isSettled(tab) ? "" : lastUpdateText(data));
    ui->node("changeHeading")->visible = !legions && !isSettled(tab);
    ui->label("nameHeading")->show(legions ? "军团" : "玩家");
    ui->label("valueHeading")->show(category.value);
    ui->label("extraHeading")->show(category.extra);

    // Either 0 or 1, and it shifts the entries: with 20 in the list there are 21 rows, row 0 is
    // the player's own and row 1 is list[0]. Legions, settled rankings and empty lists have no own
    // row.
    int ownRows = !legions && !settled && list.size() > 0;
    ui->rows("list")->fill(list.size() + ownRows, [&](const Layout& row, int i) {
        row.button("row")->selected = i < ownRows;
        if (i < ownRows) return showPlayerRow(row, category.type, ownPlayerCard(), data["SelfRankInfo"], false);
        Value entry = list[i - ownRows];
        if (legions) return showLegionRow(row, entry);
        showPlayerRow(row, category.type, entry["PlayerBaseInfo"], entry["RankInfo"], settled);
        // Reached only by other players' rows, as the own row and the legions return earlier. The
        // id is copied because the entry is gone when the tap comes.
        row.onTap("row", [id = entry["PlayerBaseInfo"]["PlayerId"].whole()] { WS_Player_BaseFormation_Req(id); });
    });
}
