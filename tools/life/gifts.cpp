// What is given for coming and for doing: letters, tasks, the first week, and the activities of the month.
#include "Life.h"
#include "base/lists.h"
#include "rules/gmactivity/tiers.h"
#include "rules/task/sevenLadders.h"
#include "rules/task/taskState.h"
#include <algorithm>

namespace life {

// Tasks go before boxes on purpose. Each completion answers with the whole daily block, which
// replaces the one read first, so the boxes below are judged by the points he has after his last
// task and not by those he came with.
static void takeTasks(Line& line) {
    Value daily = line.ask(MSG_ID::WS_DailyTask_GetData_Req)["DailyTask"];
    for (Value task : daily["TaskList"])
        if (task["State"].num() == Task_Waiting)
            daily = line.ask(MSG_ID::WS_DailyTask_Complete_Req, {{"TaskType", task["TaskType"]}})["DailyTask"];
    // These boxes are known by the activeness they ask for, so that number goes back as the key.
    // The week's boxes below have the same shape but need a request of their own.
    for (Value box : daily["AwardList"])
        if (box["State"].num() == Task_Waiting) line.ask(MSG_ID::WS_DailyTask_Award_Req, {{"Active", box["Active"]}});
    for (Value box : daily["WeekTaskInfo"]["AwardList"])
        if (box["State"].num() == Task_Waiting) line.ask(MSG_ID::WS_DailyTask_WeekAward_Req, {{"Active", box["Active"]}});
    Value chains = line.ask(MSG_ID::WS_MainTask_GetData_Req)["MainTask"];
    // Every award answers with the chains as they now stand, and the search starts again from that
    // answer. So a follow-up step that is already fulfilled is taken in the same visit, and the
    // loop ends when no entry waits.
    while (Value task = chains.find("State", Task_Waiting))
        chains = line.ask(MSG_ID::WS_MainTask_Award_Req, {{"TaskId", task["TaskId"]}})["MainTask"];
    // The guide book is read from what the line already knows, without asking for it first.
    for (Value page : line.known["GuideBook"])
        if (page["State"].num() == Task_Waiting) line.ask(MSG_ID::WS_GuideBook_Award_Req, {{"FuncType", page["FuncType"]}});
}

// Nothing is asked when the known data holds no such activities. Otherwise one answer serves all
// the ladders of the table, each naming its block, its claim message and its key field.
static void takeFirstWeek(Line& line) {
    if (!line.known["ActivityOs"].size()) return;
    Value week = line.ask(MSG_ID::WS_ActivityOs_GetData_Req);
    for (auto& ladder : sevenLadders) {
        // Some blocks are the list of steps themselves, others wrap it in LoginAwardList. Both end
        // up as one list here.
        Value steps = week[ladder.block].isList() ? week[ladder.block] : week[ladder.block]["LoginAwardList"];
        // Steps with a SaleDiamond are passed over even when they wait, as they would cost
        // diamonds. The key is read from the step and sent back under the same name.
        for (Value step : steps)
            if (step["State"].num() == Task_Waiting && !step["SaleDiamond"]) line.ask(ladder.claim, {{ladder.key, step[ladder.key]}});
    }
}

static void takeWages(Line& line) {
    constexpr int Waits = 1;
    Value vip = line.known["VipInfo"];
    if (vip["FirstBuy"]["State"].num() == Waits) line.ask(MSG_ID::WS_ActivityAct_FirstRecharge_Req);
    if (vip["MonthCard"]["DailyAward"].num() == Waits)
        line.ask(MSG_ID::WS_ActivityAct_VipCardAward_Req, {{"GoodsType", EVipGoodsType::Month}});
    if (vip["QuarterCard"]["DailyAward"].num() == Waits)
        line.ask(MSG_ID::WS_ActivityAct_VipCardAward_Req, {{"GoodsType", EVipGoodsType::Quarter}});
    if (vip["TwoCard"]["DailyAward"].num() == Waits) line.ask(MSG_ID::WS_ActivityAct_TwoCardAward_Req);
    // State is read the other way round here: unset means still to be had. All tiers up to his own
    // are asked for, not just the highest: at vip 3 the tiers 1, 2 and 3 each get a request.
    for (Value gift : line.known["ActivityAct"]["VipAward"]["StateList"])
        if (!gift["State"].flag() && gift["Vip"].num() <= line.vip())
            line.ask(MSG_ID::WS_ActivityAct_GetVipDailyAward_Req, {{"Vip", gift["Vip"]}});
}

// Tasks, first week and wages come before the letters, so a letter that one of them brings is
// already in the list read below.
void takeGifts(Life& life) {
    Line& line = life.line;
    takeTasks(line);
    takeFirstWeek(line);
    takeWages(line);
    for (Value mail : line.ask(MSG_ID::WS_Mail_GetList_Req)["MailList"])
        if (mail["AwardList"].size() && line.ask(MSG_ID::WS_Mail_GetAward_Req, {{"MailId", mail["MailId"]}}, mail["Title"].text()))
            life.months.counted("letters: " + mail["Title"].text());
    Value read = Value::list();
    // The list is asked for again after the awards, and all that stands in it goes into one
    // deletion. Deleting must therefore stay behind the taking of awards.
    for (Value mail : line.ask(MSG_ID::WS_Mail_GetList_Req)["MailList"]) read.add(mail["MailId"]);
    if (read.size()) line.ask(MSG_ID::WS_Mail_Delete_Req, {{"DelList", read}});
}

// ---- The activities of the month

static Value with(const Value& act, std::initializer_list<Value::Field> more = {}) {
    // The extra fields are laid down first and ActId is then set from the activity itself, so
    // callers pass only what is special to their request.
    Value fields(more);
    fields.set("ActId", act["ActId"]);
    return fields;
}

// Gives the ids of at most two friends, the highest FV first, leaving out those in the tired list.
// With friends of 900, 700 and 500 and the first one tired, the other two are chosen. The list may
// come back short or empty.
static Value strongestFriends(Line& line, const Value& tired) {
    constexpr int Most = 2;
    Value friends = line.ask(MSG_ID::WS_Friends_GetData_Req)["FriendsList"], chosen = Value::list();
    friends.sort([](const Value& a, const Value& b) { return a["PlayerBaseInfo"]["FV"].real() > b["PlayerBaseInfo"]["FV"].real(); });
    for (Value one : friends)
        if (Value id = one["PlayerBaseInfo"]["PlayerId"]; chosen.size() < Most && !holds(tired, id.num())) chosen.add(id);
    return chosen;
}

// The boss is passed by value because each round replaces it with his newest entry, first from the
// settlement of the fight, then from the answer to the chest. Count, hired friends and remaining
// health are thus current when the loop tests again.
static void fightTimedBoss(Life& life, Value boss) {
    Line& line = life.line;
    while (boss["LeftCount"].flag()) {
        Value friends = strongestFriends(line, boss["FriendHire"]);
        Value started = line.ask(MSG_ID::WS_ActivityGm_ForceFightStart_Req, with(boss, {{"TeamList", friends}}));
        if (!started) return;
        // The health left over from earlier fights goes into the battle, so the damage of several
        // attempts adds up.
        line.fight(started, {.type = COMBAT_TYPE_GMTIMEFORCE, .bossHpPercent = boss["LeftHpPercent"].real()},
                   MSG_ID::WS_ActivityGm_ForceFightResult_Req, with(boss));
        // His own lineup counts as one, so more than one means that a friend came in. With two
        // friends the next question needs three lineups. Neither is asked when he had no friend to
        // bring.
        if (friends.size()) life.months.asked("timed boss: a friend entered", line.lineups > 1);
        if (friends.size()) life.months.asked("timed boss: all friends entered", line.lineups > friends.size());
        boss = line.settlement["LimitTimeForce"].find("ActId", boss["ActId"]);
        life.months.asked("timed boss: his chest after a fight", !boss["LeftHpPercent"].flag());
        // While the boss still has health there is no chest to open, and the next attempt follows
        // if one is left.
        if (boss["LeftHpPercent"].flag()) continue;
        life.note("timed boss: " + boss["BossTitle"].text());
        boss = line.ask(MSG_ID::WS_ActivityGm_ForceGetAward_Req, with(boss))["LimitTimeForce"].find("ActId", boss["ActId"]);
    }
}

static void takeTiers(Line& line, const Value& running) {
    // A kind may hold a list of activities or a single one. The single one is wrapped in a list so
    // that the same loops serve both. The table gives the name of the field that identifies a
    // tier, which is read and sent back.
    for (auto& ladder : tierKinds)
        for (Value act : running[ladder.kind].isList() ? running[ladder.kind] : Value::list({running[ladder.kind]}))
            for (Value tier : act[ladder.list])
                if (tier["State"].num() == ETierState::Waits) line.ask(ladder.claim, with(act, {{ladder.need, tier[ladder.need]}}));
}

static void barter(Line& line, const Value& running) {
    for (Value act : running["ItemExchange"]) {
        // Offers that cost diamonds are never taken. The others are repeated while the stock
        // covers the price, and the stock is counted again before each trade: with 12 items and a
        // price of 5 he trades twice and stops at 2. A refusal ends the loop as well.
        for (Value offer : act["ExchangeList"])
            while (!offer["CostDiamond"].flag() && line.count({Type::Item, act["TemplateId"].num()}) >= offer["CostNum"].num() &&
                   line.ask(MSG_ID::WS_ActivityGm_ItemExchange_Req, with(act, {{"Index", offer["Index"]}}))) {}
        // The request wants the place of the box counted from one, so the index moves on for every
        // box, including those not asked for.
        for (int index = 1; Value box : act["ThemeInfo"]["BoxList"]) {
            if (box["State"].num() == 0) line.ask(MSG_ID::WS_ActivityGm_GetThemeBox_Req, with(act, {{"Index", index}}));
            index++;
        }
    }
    // No stock is checked for these offers: he repeats the request until it is refused.
    for (Value act : running["JiZiYouLi"])
        for (Value offer : act["ExchangeList"])
            while (line.ask(MSG_ID::WS_ActivityGm_JiZiGet_Req, with(act, {{"Index", offer["Index"]}}))) {}
    // The number of entries is at the same time the index of the last one counted from one: with
    // four entries he asks for the fourth.
    for (Value act : running["MutualExchange"])
        line.ask(MSG_ID::WS_ActivityGm_MutualExchange_Req, with(act, {{"Index", act["MutualExchangeDetail"].size()}}));
}

static void tryHisLuck(Line& line, const Value& running) {
    constexpr int Cards = 10;
    for (Value act : running["LimitTimeHero"])
        if (!act["FreeTm"].flag()) line.ask(MSG_ID::WS_ActivityGm_LimitTimeHero_Req, with(act));
    for (Value act : running["ScratchCard"]) {
        // The sheet starts as the activity he was given and is replaced by each accepted answer. A
        // refused card leaves it alone, so the prizes below are read from the latest state known.
        Value sheet = act;
        for (int card = 1; card <= Cards; card++)
            if (Value told = line.ask(MSG_ID::WS_ActivityGm_ScratchCard_Req, with(act, {{"Index", card}}))) sheet = told["ScratchCard"][0];
        for (Value prize : sheet["ScratchPrize"])
            if (prize["State"].num() == ETierState::Waits)
                line.ask(MSG_ID::WS_ActivityGm_ScratchGetAward_Req, with(act, {{"Index", prize["Index"]}}));
    }
}

static void walkKingRoad(Line& line) {
    Value road = line.ask(MSG_ID::WS_KingRoad_GetBaseInfo_Req);
    for (Value task : road["KingRoadWeekTaskInfo"]["WeekTaskList"])
        if (task["CompleteCount"].flag()) line.ask(MSG_ID::WS_KingRoad_GetTaskAward_Req, {{"Index", task["Index"]}});
    // One request names the level he has reached: with level 8 and awards taken up to 5 he sends
    // 8. Both numbers come from the answer read before the task awards above.
    if (Value own = road["KingRoadAwardInfo"]; own["KingLevel"].num() > own["NormalAwardLv"].num())
        line.ask(MSG_ID::WS_KingRoad_GetLevelAward_Req, {{"Level", own["KingLevel"]}});
}

void joinActivities(Life& life) {
    Line& line = life.line;
    takeTasks(line);  // some gifts ask for the day's activeness
    // These three are simply tried each time, and a refusal changes nothing for what follows.
    for (MSG_ID gift : {MSG_ID::WS_ActivityAct_DailySign_Req, MSG_ID::WS_ActivityAct_LoginVip_Req, MSG_ID::WS_ActivityAct_OnlineAward_Req})
        line.ask(gift);
    Value running = line.ask(MSG_ID::WS_ActivityGm_GetData_Req);
    for (Value act : running["DailyActive"]) line.ask(MSG_ID::WS_ActivityGm_DailyActive_Req, with(act));
    // The bosses are fought on the first answer, and everything below works on the second.
    // Activities that need fresh states belong after that second request.
    for (Value boss : running["LimitTimeForce"]) fightTimedBoss(life, boss);
    running = line.ask(MSG_ID::WS_ActivityGm_GetData_Req);  // his fights may have lasted into another day
    takeTiers(line, running);
    barter(line, running);
    tryHisLuck(line, running);
    playGames(life, running);
    walkKingRoad(line);
}

}
