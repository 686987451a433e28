// The king road. All of it begins anew with each season; what was earned and not taken comes by letter at its end.
// Levels beyond the last award are score for its shop, and the ranks are paid by letter when the next season begins.
#include "expedition.h"
#include "rules/common/usable.h"
#include "rules/kingroad/qoKingRoadTables.h"
#include "server/heroes/heroes.h"
#include "server/host/Owed.h"
#include "server/host/Trait.h"
#include "server/host/Watch.h"
#include "server/host/locks.h"
#include "server/host/times.h"
#include "server/host/weights.h"
#include "server/people/others.h"
#include "server/social/mail.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>
#include <iterator>

using Type = ECommonAwardType;

// ---- Seasons and ranks

static KingRoadSeason seasonAt(double time) {  // the one that had begun last
    // The season found for a time may start later than that time. Then it is looked up again for a
    // day earlier, which leads to the one before.
    KingRoadSeason month = kingRoadSeasonIn(time, serverZone());
    return time >= month.start ? month : kingRoadSeasonIn(time - Day, serverZone());
}
// Two clocks are in use: this one follows the server's time and serves the shared ranks, while
// seasonOf follows the player's own moment and decides about his road.
static KingRoadSeason season() { return seasonAt(serverTime()); }
static KingRoadSeason seasonOf(Player& player) { return seasonAt(player.moment()); }

// Earlier saves may name a start that is off by an hour, from before the world kept its zone.
static bool isOf(const Value& road, double start) { return std::abs(road["Start"].real() - start) < Day; }

// Everybody starts at level 1, and the rest of a level doesn't count. If a level took 100 Exp, 250
// Exp would be level 3 with 50 towards the next.
static int levelOf(const Value& road) { return 1 + road["Exp"].num() / kingRoadLevelExp(); }

namespace {
// The id may be a player's or that of one of the world's own people; both kinds stand in one list.
struct Walker {
    int id, level;
};
}

// Of his road others see the start and the Exp. With no Exp the result is empty, which keeps him
// out of the ranks.
static Trait roads("KingRoad", [](const Player& player) -> Value {
    Value road = player.data["KingRoad"];
    return road["Exp"].flag() ? Value{{"Start", road["Start"]}, {"Exp", road["Exp"]}} : Value();
});

static constexpr int Ranked = 20;

static std::vector<Walker> ranksOf(double start) {
    // The share of the road that the world's people have walked: 0.5 after 12 days, and from the
    // 24th day on it stays at 1, so their final levels no longer move.
    double walked = std::min((serverTime() - start) / (24 * Day), 1.0);
    std::vector<Walker> all;
    for (int player : allPlayers())
        if (Value road = roads.of(player); road && isOf(road, start)) all.push_back({player, levelOf(road)});
    // The id alone sets how far a person gets: the remainder lies from 0 to 84, so the goal lies
    // from 10 to 94. For id 5 it is 185 % 85 = 15, a goal of 25; halfway through that is 12.5, cut
    // to 12, so level 13.
    for (int id = firstPerson; id < firstPerson + people; id++)
        if (personInfo(id)["Level"].num() >= kingRoadBase("levelLimit").num()) all.push_back({id, 1 + int(walked * (10 + id * 37 % 85))});
    // Players were added first, and a stable sort keeps them ahead of the world's people at equal
    // level.
    std::ranges::stable_sort(all, [](auto& a, auto& b) { return a.level > b.level; });
    // Without the minimum a short list would be filled up with walkers of id 0.
    all.resize(std::min(all.size(), size_t(Ranked)));
    return all;
}

// The first who sets out on the next road leaves the ranks as they are, for all who come later, be it after years. What somebody has
// reported since moves him up.
static int finalRank(Player& player, const Value& road) {
    // Going a day on before the lookup corrects a saved start that is an hour early: that moment
    // would still belong to the season before, a day later it doesn't. The key below then is the
    // same for everybody.
    double start = seasonAt(road["Start"].real() + Day).start;
    Value ended = shared("KingRoadRanks/" + std::to_string(int64_t(start)));
    // Written once for each season. Later calls find the list and don't work out the ranks again,
    // when levels may already belong to another road.
    if (!ended["Walkers"]) {
        ended.set("Walkers", Value::list());
        for (auto [id, level] : ranksOf(start)) ended["Walkers"].add({{"Id", id}, {"Level", level}});
    }
    Value walkers = ended["Walkers"];
    if (road["Exp"].flag()) {
        // He may have fallen short of the list when it was kept, so he is added before his level
        // is set. If he is there already, just the level changes, and he can't stand in it twice.
        if (!walkers.find("Id", player.id())) walkers.add({{"Id", player.id()}});
        walkers.find("Id", player.id()).set("Level", levelOf(road));
        walkers.sort([](const Value& a, const Value& b) { return a["Level"].num() > b["Level"].num(); });
        // At most one walker was added above, so taking out one is enough to come back to 20. That
        // may be the player himself, who then has no rank.
        if (walkers.size() > Ranked) walkers.remove(Ranked);
    }
    for (int rank = 1; rank <= walkers.size(); rank++)
        if (walkers[rank - 1]["Id"].num() == player.id()) return rank;
    // Not among the ranked; payRank sends nothing for 0.
    return 0;
}

static void payRank(Player& player, const Value& road) {
    int rank = finalRank(player, road);
    if (!rank) return;
    sendMail(player, "霸王之业排行奖励", fmt::format("主公在上一期霸王之业中名列第{}，特此奉上奖励。", rank),
             qoKingRoadRankTable.getAwardByRank(rank));
}

static void closeRoad(Player& player, Value road);

// Most requests come through here, so the change of season happens at the first one after it,
// whichever that is. The returned value refers to the saved road: what callers set on it stays.
static Value roadOf(Player& player) {
    if (player.level() < kingRoadBase("levelLimit").num()) refuse(EErrorCode::NotEnoughLevel);
    Value last = player.data["KingRoad"];
    // A road of the present season is given back even when it is closed, so it can still be looked
    // at between its end and the next start.
    if (last && isOf(last, seasonOf(player).start)) return last;
    if (last) {
        closeRoad(player, last);  // once more: he may have paid for the pass since
        // The rank comes after the closing, which may still report finished tasks and so raise the
        // Exp it is measured by.
        payRank(player, last);
    }
    // The old road is replaced as a whole. Week, Spent, Closed and the marks of both tracks are
    // gone with it, and so begin from nothing.
    player.data.set("KingRoad", {{"Start", seasonOf(player).start}, {"Exp", 0}, {"Exchanged", Value::record()}});
    return player.data["KingRoad"];
}

static Value openRoad(Player& player) {
    // Buying levels and the tasks need a season that is running. Claiming and the score shop go to
    // roadOf directly and so still work after its end.
    if (!seasonOf(player).runsAt(player.moment())) refuse(EErrorCode::NotOpen);
    return roadOf(player);
}

static Answer ranks(MSG_ID::WS_KingRoad_GetRankList_Req, [](Player&, const Value&) -> Value {
    Value list = Value::list();
    // Worked out afresh at each request, unlike the kept list that finalRank pays by.
    for (auto [id, level] : ranksOf(season().start))
        list.add({{"Rank", list.size() + 1}, {"KingRoadLevel", level}, {"Serverid", currentServer()}, {"PlayerBaseInfo", summaryOf(id)}});
    return {{"RankList", list}};
});

// ---- The week's tasks: each counts the deeds since it was drawn

static const std::vector<const char*>& deedsOf(const qoKingRoadWeekTaskRecord& task) {
    // The place in this list is the targetType, so a new kind goes at the end. Where there are
    // several names their counts are added up: type 2 counts levels of all three grades.
    static const std::vector<const char*> deeds[] = {
        // by targetType; the first is for what a table doesn't tell
        {},
        {"Recharge"},
        {"NormalLevel", "EliteLevel", "NightmareLevel"},
        {"PataBox"},
        {"BgzBox"},
        {"Trial"},
        {"LegionDonateExp"},
        {"LegionRolling"},
        {"WorldTask"},
        {"FriendAction"},
        {"WorldBoss"},
        {"CrossServer"},
        {"Maze"},
        {"MineWar"}};
    // The list has 14 places, so types 1 to 13 are known. Others get the empty first one, and
    // weekTasks() then drops the task.
    return deeds[task.targetType > 0 && task.targetType < int(std::size(deeds)) ? task.targetType : 0];
}

// Each task left here has at least one deed, which drawTask relies on when it looks at the first.
// The rows are sifted once and kept.
static const std::vector<const qoKingRoadWeekTaskRecord*>& weekTasks() {
    static const auto all = usableRows<qoKingRoadWeekTaskRecord>(
        qoKingRoadWeekTaskTable, "config/kingRoad/kingRoadWeekTask", [](auto& task) { return task.weight > 0 && !deedsOf(task).empty(); });
    return all;
}

static int deedsFor(Player& player, const qoKingRoadWeekTaskRecord& task) {
    int count = 0;
    for (auto* deed : deedsOf(task)) count += player.done(deed);
    return count;
}

static const qoKingRoadWeekTaskRecord& taskOf(const Value& slot) { return qoKingRoadWeekTaskTable[slot["TaskId"].num()]; }
static int progressOf(Player& player, const Value& slot) {
    // With 17 deeds now, 12 at the draw and a goal of 10 it gives 5. As it stops at the goal,
    // being equal to targetNum means that the task is fulfilled.
    return std::clamp(deedsFor(player, taskOf(slot)) - slot["Before"].num(), 0, taskOf(slot).targetNum);
}

static bool drawTask(Player& player, Value slot) {  // another than it had, where there is a choice; false: there is none for it
    // This is a copy, so the erasing below leaves the shared list whole.
    auto tasks = weekTasks();
    // A task belongs to one slot by its grid. Whether the player may do it is judged by its first
    // deed alone.
    std::erase_if(tasks, [&](auto* task) { return task->grid != slot["Index"].num() || !mayDo(player, deedsOf(*task).front()); });
    if (tasks.empty()) return false;
    // Rows are compared by address. If just one is left it stays and is drawn again.
    if (tasks.size() > 1) std::erase(tasks, &taskOf(slot));
    auto& task = drawByWeight(tasks);
    slot.set("TaskId", task.taskId);
    // The count as it stands now becomes the zero line, so deeds done before the draw don't help.
    // It must be that of the new task, not of the one replaced.
    slot.set("Before", deedsFor(player, task));
    return true;
}

// What he has done and not reported before the week or the season ends counts all the same.
static void reportTasks(Player& player, Value road) {
    Value week = road["Week"];
    for (Value slot : week["Slots"]) {
        // Asked anew for each slot, since Done grows in this loop: with one task left for the week
        // and two fulfilled, the first slot is paid and the second is not.
        if (week["Done"].num() >= kingRoadBase("weekTaskNumMax").num()) return;
        if (progressOf(player, slot) < taskOf(slot).targetNum) continue;
        grow(road, "Exp", taskOf(slot).expAward);
        grow(week, "Done");
        // Moving the zero line keeps a second report from paying again. The whole surplus goes
        // with it: 25 deeds for a goal of 10 pay once.
        slot.set("Before", deedsFor(player, taskOf(slot)));
    }
}

// Whole division: days 4 to 10 are week 1, and day 11 begins week 2. The calendar turns it round
// with week * 7 - 3, which gives 4 and 11, so both have to change together.
static int weekAt(const Player& player) { return (player.day() + 3) / 7; }  // from Monday morning

static Value weekOf(Player& player) {
    Value road = roadOf(player);
    int number = weekAt(player);
    // A closed road keeps its last week, so a look at it after the end draws no new tasks.
    if (road["Week"] && (road["Closed"] || road["Week"]["Number"].num() == number)) return road["Week"];
    // Before the slots are replaced, as their tasks and zero lines are lost afterwards.
    reportTasks(player, road);
    Value slots = Value::list();
    // A slot for which nothing can be drawn is left out. The list may then have gaps, and a slot
    // must be sought by its Index and not by its place.
    for (int index = 1; index <= KingRoadTaskSlots; index++)
        if (Value slot{{"Index", index}}; drawTask(player, slot)) slots.add(slot);
    // Done starts at 0 again, so the limit on tasks holds for a week and not for the season.
    road.set("Week", {{"Number", number}, {"Done", 0}, {"Slots", slots}});
    return road["Week"];
}

// ---- What he is told

static bool hasPass(Player& player) {  // for the season on whose road he stands
    // The time kept for the goods is held against the road's start, so a pass from an earlier
    // season doesn't count. The saved road is read directly: roadOf would close an old road, and
    // closing asks this question itself.
    return player.data["Bought"][kingRoadBase("goodsId").num()].real() >= player.data["KingRoad"]["Start"].real();
}

// The score is not saved but worked out from the level and what was spent. If awards ended at
// level 50 and a level gave 10, then level 53 with 20 spent would leave 10.
static int scoreOf(const Value& road) {
    return std::max(levelOf(road) - qoKingRoadLevelTable.maxLevel(), 0) * kingRoadBase("score").num() - road["Spent"].num();
}

static Value whole(Player& player) {
    // weekOf comes before anything is read from the road, since a change of week may report tasks
    // and raise the Exp shown below.
    Value road = roadOf(player), week = weekOf(player), tiers = Value::list(), tasks = Value::list(), exchanges = Value::list();
    for (Value tier : kingRoadBase("buyLevel")) {
        // Tiers are numbered from 1, and the day's purchases are kept under that same number.
        int index = tiers.size() + 1;
        tiers.add({{"Index", index},
                   {"AddLevel", tier["level"]},
                   {"LimitNum", tier["limit"]},
                   {"Price", tier["price"]},
                   {"BuyCount", player.today("KingLevels")[index].num()}});
    }
    for (Value slot : week["Slots"])
        tasks.add({{"Index", slot["Index"]}, {"TaskId", slot["TaskId"]}, {"CompleteCount", progressOf(player, slot)}});
    for (auto& row : qoKingRoadWeekScoreTable) exchanges.add({{"Index", row.grid}, {"ExchangeCount", road["Exchanged"][row.grid].num()}});
    return {
        {"KingRoadAwardInfo",
         {{"KingLevel", levelOf(road)},
          {"KingExp", road["Exp"].num() % kingRoadLevelExp()},
          {"KingState", int(hasPass(player))},
          {"NormalAwardLv", road["NormalAwardLv"].num()},
          {"KingAwardLv", road["KingAwardLv"].num()},
          {"HeroId", kingRoadBase("heroId")},
          {"GoodsId", kingRoadBase("goodsId")},
          {"BuyLevelList", tiers}}},
        {"KingRoadWeekTaskInfo",
         {{"TaskCompleteCount", week["Done"]},
          {"TaskTotalCount", kingRoadBase("weekTaskNumMax")},
          {"TaskRefreshPrice", kingRoadBase("weekTaskRefreshPrice")},
          {"WeekTaskList", tasks}}},
        {"KingRoadExchangeInfo", {{"LeftScore", scoreOf(road)}, {"ExchangeList", exchanges}}}};
}

static Answer info(MSG_ID::WS_KingRoad_GetBaseInfo_Req, [](Player& player, const Value&) { return whole(player); });
static Watch watched({.fetch = MSG_ID::WS_KingRoad_GetBaseInfo_Req, .toldBy = {"WS_KingRoad_"}, .pace = Watch::FromArrival});

// ---- Levels

void server::walkKingRoad(Player& player, int levels) { grow(roadOf(player), "Exp", levels * kingRoadLevelExp()); }

// All that he hasn't taken up to that level, on both tracks. It counts as taken from now on.
static std::vector<Award> takeAwards(Player& player, Value road, int level) {
    std::vector<Award> owed;
    auto take = [&](const char* track, std::vector<Award> qoKingRoadLevelRecord::*awards) {
        // Goes on after the last level taken: with the mark at 3 and a level of 5 it pays 4 and 5.
        // If the mark is already there, nothing is added.
        for (int next = road[track].num() + 1; next <= level; next++) {
            auto& more = qoKingRoadLevelTable[next].*awards;
            owed.insert(owed.end(), more.begin(), more.end());
            road.set(track, next);
        }
    };
    take("NormalAwardLv", &qoKingRoadLevelRecord::awardLow);
    // The pass has a mark of its own, which stands still without it. Who buys it at level 5 thus
    // gets its awards from level 1 on, though he took the others long ago.
    if (hasPass(player)) take("KingAwardLv", &qoKingRoadLevelRecord::awardHigh);
    return owed;
}

static Answer claim(MSG_ID::WS_KingRoad_GetLevelAward_Req, [](Player& player, const Value& ask) {
    Value road = roadOf(player);
    int level = ask["Level"].num();
    // The level must be in the table as well as reached, because takeAwards reads a row for each
    // level up to it, and levels beyond the last have none.
    if (!qoKingRoadLevelTable.find(level) || level > levelOf(road)) refuse(EErrorCode::ConditionNotMet);
    auto awards = takeAwards(player, road, level);
    if (awards.empty()) refuse(EErrorCode::AwardAlreadyGain);
    player.gain(awards);
    return whole(player);
});

static int countOf(const Value& ask) {
    constexpr int Most = 9999;
    int count = ask["Count"].num();
    // The count is multiplied into prices and awards. A negative one would turn a payment round,
    // and the upper bound keeps the products small.
    if (count < 1 || count > Most) refuse(EErrorCode::InvalidId);
    return count;
}

static Answer buy(MSG_ID::WS_KingRoad_BuyLevel_Req, [](Player& player, const Value& ask) {
    // Called first because it may put a new road in place and pay out the old one, before levels
    // are added.
    openRoad(player);
    int index = std::max(ask["Index"].num(), 0), count = countOf(ask);
    Value tier = kingRoadBase("buyLevel")[index - 1], bought = player.today("KingLevels");
    if (!tier) refuse(EErrorCode::InvalidId);
    // A limit of 0 means none. It holds for one day, as the count is kept among today's: with 8 of
    // 10 bought, 3 more are refused as a whole, not cut down to 2.
    if (tier["limit"].flag() && bought[index].num() + count > tier["limit"].num()) refuse(EErrorCode::NotEnoughCount);
    player.pay({Type::PurpleDiamond, 0, count * tier["price"].num()});
    grow(bought, std::to_string(index), count);
    // A tier may bring several levels at once: 2 of a tier of 5 make 10 levels, added as Exp, so
    // the progress within the present level is kept.
    walkKingRoad(player, count * tier["level"].num());
    return whole(player);
});

// ---- Tasks

static Value openSlot(Player& player, const Value& ask) {
    openRoad(player);
    Value week = weekOf(player), slot = week["Slots"].find("Index", ask["Index"].num());
    if (!slot) refuse(EErrorCode::InvalidId);
    // When the week's number is reached the slots are shut for redrawing too, not just for awards.
    if (week["Done"].num() >= kingRoadBase("weekTaskNumMax").num()) refuse(EErrorCode::NotEnoughCount);
    return slot;
}

static Answer finish(MSG_ID::WS_KingRoad_GetTaskAward_Req, [](Player& player, const Value& ask) {
    Value slot = openSlot(player, ask);
    if (progressOf(player, slot) < taskOf(slot).targetNum) refuse(EErrorCode::ConditionNotMet);
    // The award is read while the slot still names the finished task; the draw below puts another
    // in its place.
    grow(roadOf(player), "Exp", taskOf(slot).expAward);
    grow(weekOf(player), "Done");
    if (!drawTask(player, slot)) refuse(EErrorCode::NotOpen);
    return whole(player);
});

static Answer redraw(MSG_ID::WS_KingRoad_RefreshTask_Req, [](Player& player, const Value& ask) {
    Value slot = openSlot(player, ask);
    if (isOnlyKingRoadTask(slot["TaskId"].num())) refuse(EErrorCode::ConditionNotMet);            // nobody pays for the same task again
    if (progressOf(player, slot) >= taskOf(slot).targetNum) refuse(EErrorCode::ConditionNotMet);  // it waits for its award
    drawTask(player, slot);
    player.pay({Type::Diamond, 0, kingRoadBase("weekTaskRefreshPrice").num()});
    return whole(player);
});

// ---- The score shop

static Answer exchange(MSG_ID::WS_KingRoad_Exchange_Req, [](Player& player, const Value& ask) {
    Value road = roadOf(player);
    auto* row = qoKingRoadWeekScoreTable.find(ask["Index"].num());
    int count = countOf(ask);
    if (!row) refuse(EErrorCode::InvalidId);
    if (levelOf(road) < row->unlockLv) refuse(EErrorCode::NotEnoughLevel);
    // A numLimit of 0 means none. Otherwise it holds for the whole season, since Exchanged begins
    // empty with each road.
    if (row->numLimit && road["Exchanged"][row->grid].num() + count > row->numLimit) refuse(EErrorCode::NotEnoughCount);
    if (scoreOf(road) < count * row->score) refuse(EErrorCode::NotEnoughMoney);
    // Raising Spent is the payment, as scoreOf subtracts it.
    grow(road, "Spent", count * row->score);
    grow(road["Exchanged"], std::to_string(row->grid), count);
    for (auto& award : row->award) player.gain({award.type, award.id, award.count * count});
    return whole(player);
});

// ---- The calendar

// His score buys the goods that have no limit.
static void closeRoad(Player& player, Value road) {
    // On the second call, from roadOf, the tasks are not reported again: deeds done after the end
    // would otherwise count for the old season.
    if (!road["Closed"]) reportTasks(player, road);
    // This stops weekOf from drawing and the calendar from closing once more. It does not stop the
    // awards below, whose marks keep them from being paid twice.
    road.set("Closed", true);
    // With the pass he goes on even without Exp, since level 1 is reached from the start and has
    // its awards.
    if (!road["Exp"].flag() && !hasPass(player)) return;  // he never set out
    // Cut at the last level of the table; those above it have no row and are paid as score in the
    // loop below.
    auto owed = takeAwards(player, road, std::min(levelOf(road), qoKingRoadLevelTable.maxLevel()));
    for (auto& row : qoKingRoadWeekScoreTable) {
        // Goods with a limit are not bought for him, and a price of 0 would divide by zero.
        if (row.numLimit || row.score <= 0) continue;
        // The score is asked anew for each row, after what the rows before have spent. With 250
        // and a price of 100 he gets 2, and the next row has 50 to work with.
        int count = scoreOf(road) / row.score;
        grow(road, "Spent", count * row.score);
        for (auto& award : row.award) owed.push_back({award.type, award.id, award.count * count});
    }
    sendOwed(player, "霸王之业未领奖励", "本期霸王之业已经结束。主公尚未领取的奖励与剩余积分所兑之物，在此奉上。", owed);
}

// The same day's shift as in finalRank, so that a start saved an hour early still gives the end of
// its own season.
static double endOf(const Value& road) { return seasonAt(road["Start"].real() + Day).end; }

// The week's tasks are drawn before the first of his deeds, whether he has looked at them or not.
static Due calendar(
    [](Player& player) {
        // The saved road is read as it is. Going through roadOf here would already close or
        // replace it, while this function just tells when something is due.
        Value road = player.data["KingRoad"];
        // An unclosed road whose end has passed goes before all else, even before the level is
        // asked, so that its awards are sent before a new road is begun.
        if (road && !road["Closed"] && player.moment() >= endOf(road)) return endOf(road);
        if (player.level() < kingRoadBase("levelLimit").num()) return Never;
        // The first day of the present week, found by turning weekAt round: in week 2 it is day
        // 11.
        double season = seasonOf(player).start, week = startOfDay(weekAt(player) * 7 - 3);
        // This start has already passed, so the step is due at once; it then opens the new road
        // and draws its first tasks.
        if (!road || !isOf(road, season)) return season;
        // A road without a week counts as a change too, as does any other week number. After the
        // closing nothing is due until the next season starts.
        return !road["Closed"] && road["Week"]["Number"].num() != weekAt(player) ? week : Never;
    },
    [](Player& player) {
        // One step for each call: an ended road is just closed here. The new road follows from
        // weekOf, when the first function finds the next season begun.
        Value road = player.data["KingRoad"];
        if (road && !road["Closed"] && player.moment() >= endOf(road)) closeRoad(player, road);
        else weekOf(player);
    });
