/*
 * Draws the tabs of the king road window: level awards, weekly tasks, the score shop and the
 * ranks. Each page reads the records held by kKingRoadHandler, joins them with the rule tables and
 * hands a drawing function to the layout's rows. Taps check season, level or score here first and
 * then send a request or open another window; the server's records are not changed here. The level
 * columns are filled apart from the rest of their page, so fillKingRoadLevels has to run again
 * when the level, a claim or the pass changes.
 */
#include "panels.h"
#include "client/ui/bubble.h"
#include "client/ui/offer.h"
#include "client/ui/qoIconHelper.h"
#include "features/bag/bag.h"
#include "features/city/qoLinkHelper.h"
#include "features/items/ItemStrip.h"
#include "features/rank/standings.h"
#include "kingroad.h"
#include "msg_KingRoad.h"
#include "qoKingRoadHandler.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>

// ---- Levels: a column each, with one award for all and up to two for who has the pass

namespace {
// Plain shows an award without any mark, as the milestone preview does. Locked greys it, while
// Ready and Taken each light a mark of their own.
enum class Prize { Plain, Locked, Ready, Taken };
}

// place numbers the cell within the column from 1, index the entry in awards from 0. An index past
// the end hides the cell and both marks, so a row with a single high award leaves place 3 blank.
static void showPrize(const Layout& column, int place, const std::vector<Award>& awards, size_t index, Prize state) {
    bool there = index < awards.size();
    auto cell = column.get<qoItem>(fmt::format("award{}", place));
    cell->visible = there;
    if (there) cell->refreshAward(awards[index]);
    cell->grey = state == Prize::Locked ? Node::Yes : Node::AsAbove;
    column.node(fmt::format("ready{}", place))->visible = there && state == Prize::Ready;
    column.node(fmt::format("got{}", place))->visible = there && state == Prize::Taken;
}

static void showColumn(const Layout& column, const qoKingRoadLevelRecord& row, Prize normal, Prize king) {
    column.label("level")->show(fmt::format("{}级", row.level));
    showPrize(column, 1, row.awardLow, 0, normal);
    showPrize(column, 2, row.awardHigh, 0, king);
    showPrize(column, 3, row.awardHigh, 1, king);
    bool pass = kKingRoadHandler->hasPass();
    // The request carries the level but no track, so both buttons of a column send the same one.
    auto claim = [level = row.level] {
        if (level > kKingRoadHandler->getKingLevel()) showBubble("请主公先提升您的霸业等级!");
        else WS_KingRoad_GetLevelAward_Req(level);
    };
    auto canTap = [](Prize state) { return state == Prize::Locked || state == Prize::Ready; };
    column.node("btnNormal")->visible = !row.awardLow.empty() && canTap(normal);
    // Without the pass this button stays whatever the state, since a tap then leads to the window
    // that activates it. With the pass it goes once the award is taken.
    column.node("btnKing")->visible = !pass || canTap(king);
    column.onTap("btnNormal", claim);
    // pass is the value from when the column was drawn, so a column not filled again after
    // activation would still open the activation window.
    column.onTap("btnKing", [pass, claim] {
        if (pass) claim();
        else showKingRoadActiveWnd();
    });
}

static void showLevel(const Layout& column, int index) {
    auto& row = qoKingRoadLevelTable.begin()[index];
    // Claims are kept as one level number per track. With king level 15 and NormalAwardLv 10,
    // level 16 is Locked, 12 is Ready and 10 is Taken.
    auto stateOf = [&](const char* track) {
        if (row.level > kKingRoadHandler->getKingLevel()) return Prize::Locked;
        return row.level > kKingRoadHandler->KingRoadAwardInfo[track].num() ? Prize::Ready : Prize::Taken;
    };
    showColumn(column, row, stateOf("NormalAwardLv"), kKingRoadHandler->hasPass() ? stateOf("KingAwardLv") : Prize::Locked);
    column.node("current")->visible = row.level == kKingRoadHandler->getKingLevel();
}

// Redraws what surrounds the columns but not the columns themselves. The level is clamped to the
// table, so the label can't show more levels than there are.
void showKingRoadLevels(const Layout& ui) {
    if (!kKingRoadHandler->KingRoadAwardInfo) return;
    int level = std::clamp(kKingRoadHandler->getKingLevel(), 0, qoKingRoadLevelTable.maxLevel());
    ui.label("lbUpDesc")->show(fmt::format("当前可领取：{}/{}", kKingRoadHandler->levelsWaiting(), level));
    ui.node("btnActive")->visible = !kKingRoadHandler->hasPass();
    ui.node("activated")->visible = kKingRoadHandler->hasPass();
    showKingRoadMilestone(ui);
}

void fillKingRoadLevels(const Layout& ui) {
    // showLevel uses its index as a row position, so the table must hold at least maxLevel() rows.
    if (kKingRoadHandler->KingRoadAwardInfo) ui.rows("levels")->fill(qoKingRoadLevelTable.maxLevel(), showLevel);
}

// Places the reached level third from the left: at level 20 in a long table, before is 17, so
// column 18 comes first. Near the end it stops where the last six columns fill the view.
void scrollToKingRoadLevel(const Layout& ui) {
    constexpr int InSight = 6;
    Rows& levels = *ui.rows("levels");
    int level = kKingRoadHandler->getKingLevel(), last = levels.count() - InSight;
    int before = level >= last ? last : level - 3;  // the columns left of those in sight
    if (before >= InSight) levels.scrollTo({levels.step * float(before), 0});
}

void showKingRoadMilestone(const Layout& ui) {
    Rows& levels = *ui.rows("levels");
    // A column that is partly scrolled off counts as passed. The lower bound covers a negative
    // offset.
    int passed = std::max(int(std::ceil(levels.offset().x / levels.step)), 0);
    // Integer division picks the tenth level and moves on halfway: passed 0 to 4 gives 10, 5 to 14
    // gives 20, 15 gives 30.
    auto* row = qoKingRoadLevelTable.find((passed + 5) / 10 * 10 + 10);
    // Beyond the last tenth level there is no row, and the milestone drawn before stays.
    if (!row || !kKingRoadHandler->KingRoadAwardInfo) return;
    ui.rows("milestone")->fill(1, [row](const Layout& column, int) { showColumn(column, *row, Prize::Plain, Prize::Plain); });
}

// ---- The week's tasks

bool tellSeasonOver() {
    bool over = kKingRoadHandler->isSeasonOver();
    if (over) showBubble("本期霸王之业已经结束，请等待下一期");
    return over;
}

// A task id that the table doesn't know counts as not done.
static bool isDone(const Value& entry) {
    auto* task = qoKingRoadWeekTaskTable.find(entry["TaskId"].num());
    return task && entry["CompleteCount"].num() >= task->targetNum;
}

// Runs through the reasons to refuse before asking for payment. A finished task is refused because
// replacing it would cost the player the award he has yet to take.
static void redraw(const Value& entry, Node* owner) {
    int slot = entry["Index"].num();
    if (tellSeasonOver()) return;
    if (isDone(entry)) return showBubble("任务已完成，请先领取奖励");
    if (isOnlyKingRoadTask(entry["TaskId"].num())) return showBubble("此处没有其他任务可以更换");
    // Passed as a function, so the price comes from the task record at the time the text is built.
    auto question = [] {
        return fmt::format("是否花费{}钻石进行一次任务刷新?", kKingRoadHandler->KingRoadWeekTaskInfo["TaskRefreshPrice"].num());
    };
    // The season is checked again on the answer because it may end while the question is open.
    // Only the slot number is captured, which is all that the request needs.
    askToPay(question, {owner, [slot] {
                            if (!tellSeasonOver()) WS_KingRoad_RefreshTask_Req(slot);
                        }});
}

namespace {
struct Target {
    const char *link, *icon;
};
}
// The order is the mapping: targetType 1 is the first entry, and an entry put in the middle would
// shift the link and icon of those after it.
static constexpr Target targets[] = {  // by targetType, from 1
    {"vip", "coinbag"},
    {"normalLevel", "twinsword"},
    {"pata", "flag"},
    {"bgz", "chest"},
    {"trial", "helmet"},
    {"legion_donate", "seal"},
    {"legion_luckcat", "dice_pair"},
    {"world_task", "treasuremap"},
    {"friend", "wine"},
    {"world_boss", "drum"},
    {"kuafuzhan", "crown"},
    {"maze", "lantern"},
    {"minecross", "horse"}};

static void showTask(const Layout& card, int index) {
    // Slots count from 1 in the record and rows from 0. A slot without a known task hides the
    // card's body and ends the drawing early.
    Value week = kKingRoadHandler->KingRoadWeekTaskInfo, entry = week["WeekTaskList"].find("Index", index + 1);
    auto* task = qoKingRoadWeekTaskTable.find(entry["TaskId"].num());
    bool over = kKingRoadHandler->isWeekDone();
    card.node("limit")->visible = over;
    card.node("btnRefresh")->visible = entry && !over;
    card.onTap("btnRefresh", [entry, owner = card.root().get()] { redraw(entry, owner); });
    card.node("task")->visible = task;
    if (!task) return;
    bool closed = kKingRoadHandler->isSeasonOver();
    // AsAbove is set explicitly so that a card drawn again doesn't keep the grey of its former
    // task.
    card.node("btnRefresh")->grey = closed || isDone(entry) || isOnlyKingRoadTask(task->taskId) ? Node::Yes : Node::AsAbove;
    card.node("btnAward")->grey = closed ? Node::Yes : Node::AsAbove;
    // A type outside the list gets a general icon and a null link, which the code below must test
    // before using.
    bool known = task->targetType >= 1 && task->targetType <= int(std::size(targets));
    Target target = known ? targets[task->targetType - 1] : Target{nullptr, "edict"};
    int done = entry["CompleteCount"].num();
    card.label("name")->show(task->name);
    card.image("icon")->show(fmt::format("image/icon/item/{}.png", target.icon));
    card.get<Stars>("stars")->show(task->star, task->star);
    card.label("desc")->show(task->desc + fmt::format("({}/{})", done, task->targetNum));
    // The cast keeps the fraction: 3 of 4 gives 0.75, where integer division would give 0.
    card.bar("bar")->show(double(done) / task->targetNum);
    card.digits("exp")->show(task->expAward);
    card.node("btnGo")->visible = !over && !isDone(entry);
    card.node("btnAward")->visible = !over && isDone(entry);
    bool barred = target.link && isLinkClosed(target.link);
    card.node("btnGo")->grey = barred || closed ? Node::Yes : Node::AsAbove;
    // A barred link is still followed, but the window stays open. A task without a link just
    // closes the window.
    card.onTap("btnGo", [target, barred] {
        if (tellSeasonOver()) return;
        if (target.link) execLink(target.link);
        if (!barred) hideKingRoadWnd();
    });
    card.onTap("btnAward", [index] {
        if (!tellSeasonOver()) WS_KingRoad_GetTaskAward_Req(index + 1);
    });
}

void showKingRoadTasks(const Layout& ui) {
    Value week = kKingRoadHandler->KingRoadWeekTaskInfo;
    if (!week) return;
    ui.label("lbUpDesc")->show(fmt::format("本周任务数：{}/{}", week["TaskCompleteCount"].num(), week["TaskTotalCount"].num()));
    ui.rows("tasks")->fill(KingRoadTaskSlots, showTask);
}

// ---- The score shop

static void onExchange(const qoKingRoadWeekScoreRecord& row) {
    if (!kKingRoadHandler->getExchangesLeft(row.grid)) return showBubble("兑换次数已超过上限，无法兑换");
    auto most = [grid = row.grid] { return kKingRoadHandler->getExchangesNow(grid); };
    if (!most()) return showBubble("积分不足");
    auto& award = row.award.front();
    showItemBatchWnd(
        EBatchType::E_KINGROAD, {{"Index", row.grid}}, most, 0, {{"Type", award.type}, {"Id", award.id}, {"Count", award.count}});
}

static void showExchange(const Layout& card, int index) {
    auto& row = qoKingRoadWeekScoreTable.begin()[index];
    // The code below takes the first award, so a row without one is left undrawn.
    if (row.award.empty()) return;
    bool open = kKingRoadHandler->getKingLevel() >= row.unlockLv, reminded = kKingRoadHandler->isReminded(row.grid);
    card.label("name")->show(qoIconHelper::getAwardIconPath(row.award.front().type, row.award.front().id).name);
    card.get<qoItem>("award")->refreshAward(row.award.front());
    // A numLimit of 0 means no limit, and the count is left blank rather than showing the huge
    // number that stands for it.
    card.label("count")->show(row.numLimit ? fmt::format("可兑换：{}/{}", kKingRoadHandler->getExchangesLeft(row.grid), row.numLimit) : "");
    card.label("lock")->show(fmt::format("【帝王】{}级开启", row.unlockLv));
    card.node("locked")->visible = !open;
    card.button("btnExchange")->visible = open;
    card.button("btnExchange")->titled(fmt::format("{}积分", row.score));
    card.button("btnExchange")->grey = kKingRoadHandler->getExchangesNow(row.grid) ? Node::AsAbove : Node::Yes;
    card.get<Dot>("notify")->show(kKingRoadHandler->hasKingRoadExchangeGiftByIndex(row.grid));
    card.node("tick")->visible = reminded;
    card.onTap("btnExchange", [&row] { onExchange(row); });
    // Flips the setting as it was drawn. The refresh draws the card anew with the new value, and
    // also the tab's red point that depends on it.
    card.onTap("btnRemind", [&row, reminded] {
        kKingRoadHandler->setReminded(row.grid, !reminded);
        refreshKingRoadWnd();
    });
}

void showKingRoadExchanges(const Layout& ui) {
    Value info = kKingRoadHandler->KingRoadExchangeInfo;
    if (!info) return;
    ui.label("lbScore")->show(fmt::format("可用积分：{}", info["LeftScore"].num()));
    ui.label("lbScoreLevel")->show(fmt::format("Lv.{}", kKingRoadHandler->getKingLevel()));
    ui.rows("exchanges")->fill(int(qoKingRoadWeekScoreTable.end() - qoKingRoadWeekScoreTable.begin()), showExchange);
}

// ---- Ranks

void showKingRoadRanks(const Layout& ui) {
    constexpr int MostRanks = 100;
    auto show = [](const Layout& row, const Value& entry) {
        showStanding(row, entry);
        showPlayerCard(row, entry["PlayerBaseInfo"]);
        // The remainder drops the higher digits of the server number: 20017 is shown as S17.
        row.label("name")->show(fmt::format("S{}-{}", entry["Serverid"].num() % 10000, entry["PlayerBaseInfo"]["RoleName"].text()));
        row.digits("kingLevel")->show(entry["KingRoadLevel"].num());
        // The awards come from the rule table by rank; the entry itself isn't asked for them.
        row.get<ItemStrip>("awards")->showAwards(qoKingRoadRankTable.getAwardByRank(entry["Rank"].num()));
    };
    ui.rows("ranks")->fill(kKingRoadHandler->KingRoadRankList, show, MostRanks);
}
