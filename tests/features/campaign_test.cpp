// The campaign: how far a player has come, what the server makes of fights, sweeps and hunts, and the first levels by taps.
#include "client/online/Mishap.h"
#include "client/player/Gains.h"
#include "client/ui/named.h"
#include "features/bag/qoGetWayHandler.h"
#include "features/battle/qoCombatSystem.h"
#include "features/campaign/campaign.h"
#include "features/campaign/levelRules.h"
#include "features/campaign/qoTreaSureHandler.h"
#include "features/campaign/qoWarPathHandler.h"
#include "features/city/city.h"
#include "features/city/newFunctions.h"
#include "features/shop/shop.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/protocol/signature.h"
#include "server/modes/campaign.h"
#include "server/people/people.h"
#include "server/social/friends.h"
#include "support/played.h"
#include <algorithm>
#include <fmt/core.h>

using Mode = ELevelType;
// Both are item ids. The client tests put the map straight into BagItemList, while the server
// tests gain it or count it as ECommonAwardType::Item.
static constexpr int sweepTicket = 2030001, treasureMap = 2041601;

// ---- How far he has come

struct Progress : Game {
    // Level 12 is old enough for the third chapter, which is found open at 12 and closed at 4.
    Progress() { g_GameData.set("BaseInfo", {{"Level", 12}}); }
    // Writes a victory straight into the client's own data, with no server behind it. The chapter
    // comes from the level by whole division: 10003 / 10000 is 1 and 20009 / 10000 is 2. An entry
    // is added each time, so winning the same level twice would list it twice.
    void won(Mode mode, int level, int stars = 3) {
        Value detail = kWarPathHandler->getForceDetail(mode, level / 10000);
        // A chapter without a victory has no detail yet. Both lists must exist from the start, for
        // the next line adds to one of them and the star test adds to the other.
        if (!detail) detail = {{"LevelType", mode}, {"LevelList", Value::list()}, {"StarAwardList", Value::list()}};
        detail["LevelList"].add({{"LevelId", level}, {"StarCount", stars}, {"FightCount", 1}, {"RefreshCount", 0}});
        kWarPathHandler->updateForceDetail(level / 10000, detail);
    }
    int next(Mode mode) { return kWarPathHandler->levelModes[mode].curLevelId; }
    bool open(Mode mode, int force) { return kWarPathHandler->isVisibleForce(mode, force); }
};

// Follows one player through the unlocking rules. The steps build on each other: each expectation
// sees all the victories recorded above it, so their order matters.
TEST_F(Progress, LeadsFromLevelToLevelAndFromModeToMode) {
    // With nothing won, each mode already names its first level, and these differ: the elite
    // begins at 10003 and the nightmare at 10006.
    EXPECT_EQ((std::vector{next(Mode::Normal), next(Mode::Elite), next(Mode::Nightmare)}), (std::vector{10001, 10003, 10006}));
    EXPECT_TRUE(open(Mode::Normal, 1) && !open(Mode::Normal, 2) && !open(Mode::Elite, 1));
    for (int level = 10001; level <= 10005; level++) won(Mode::Normal, level);
    EXPECT_EQ(next(Mode::Normal), 10006);
    // One star is enough to go on. The first chapter ends with 10006, so the next level is 20001
    // and not 10007.
    won(Mode::Normal, 10006, 1);
    EXPECT_EQ(next(Mode::Normal), 20001);
    EXPECT_TRUE(open(Mode::Normal, 2) && !open(Mode::Elite, 1));  // the elite waits for the second chapter
    won(Mode::Normal, 20001);
    // The levels between 20001 and 20009 are left out on purpose: the record of 20009 by itself
    // opens the third chapter and the first elite one.
    won(Mode::Normal, 20009);
    EXPECT_TRUE(open(Mode::Elite, 1) && !open(Mode::Nightmare, 1) && open(Mode::Normal, 3));
    g_GameData.set("BaseInfo", {{"Level", 4}});
    EXPECT_FALSE(open(Mode::Normal, 3));  // reached, but he is too young
}

// Only some levels count towards a chapter's stars. Of the four won here 10001 and 10002 add
// nothing, so the count is 3 for 10003 and 1 for 10006, which makes 4. The maximum of 6 is three
// stars for each of these two.
TEST_F(Progress, CountsTheStarsOfGenerals) {
    for (int level : {10001, 10002, 10003}) won(Mode::Normal, level);
    won(Mode::Normal, 10006, 1);
    EXPECT_EQ(kWarPathHandler->getForceStarCount(Mode::Normal, 1), 4);
    EXPECT_EQ(kWarPathHandler->getForceStarMax(Mode::Normal, 1), 6);
    EXPECT_EQ(kWarPathHandler->getForceStarMax(Mode::Nightmare, 2), 3);
    EXPECT_TRUE(kWarPathHandler->hasAvailableAward());
    // The copy shares its list with the chapter's detail, so what is added to it below is seen by
    // the handler at once.
    Value taken = kWarPathHandler->getForceDetail(Mode::Normal, 1)["StarAwardList"];
    // Four stars have earned the chests for 2 and for 4. With the first taken the second still
    // waits; with both taken nothing does, as 6 stars are not reached.
    taken.add(2);
    EXPECT_TRUE(kWarPathHandler->hasAvailableForceAward(Mode::Normal, 1));
    taken.add(4);
    EXPECT_FALSE(kWarPathHandler->hasAvailableAward());
}

// A chapter is marked if its hunt is open and there is something to do: a chest stands ready
// (state 1), or a map is in the bag while a chest is still left to win.
TEST_F(Progress, MarksTreasuresThatWait) {
    // Replaces the whole TreasureInfo with one record for chapter 1 and asks for its mark, so no
    // chest state carries over from one call to the next. State 1 is a chest ready to open, 0 one
    // not yet earned and -1 one already taken.
    auto hunts = [](int one, int two, int three) {
        Value record = {{"ForceId", 1}, {"Box1State", one}, {"Box2State", two}, {"Box3State", three}, {"MagnifierCount", 7}};
        g_GameData.set("TreasureInfo", {{"RecordList", Value::list({record})}});
        return kTreaSureHandler->hasRedPoint(1);
    };
    EXPECT_FALSE(hunts(1, 0, 0));  // not found yet
    // Victory at 10003 is what opens the hunt of the first chapter; the same chest that counted
    // for nothing a line above now gives the mark.
    won(Mode::Normal, 10003);
    EXPECT_TRUE(hunts(1, 0, 0));
    EXPECT_FALSE(hunts(-1, 0, 0));
    // From here on he owns a map. That is worth a mark while chests remain, but not once all three
    // are taken.
    g_GameData.set("BagItemList", Value::list({Value{{"TemplateId", treasureMap}, {"Count", 1}}}));
    EXPECT_TRUE(hunts(-1, 0, 0));
    EXPECT_FALSE(hunts(-1, -1, -1));
}

// Each case sets up one level of chapter 1 and compares the titles of the usable buttons and the
// tip with what is written in the table.
TEST_F(Progress, OffersWhatALevelAllows) {
    // the buttons that can be tapped
    struct Case {
        // The level, its stars and his VIP level; then whether the second chapter is passed, the
        // mode, and how many of today's entries are used. In the expected buttons each title is
        // followed by a space, the last one too.
        int level, stars, vip;
        bool chapters;
        Mode mode;
        int fights;
        const char *buttons, *tip;
    };
    // The rows change little from one to the next, so that each shows one rule. 10002 has three
    // stars and still no sweep. The elite has three entries a day: with one used the batch button
    // offers the 2 that are left, with three used only the reset remains.
    for (auto& [level, stars, vip, chapters, mode, fights, buttons, tip] :
         {Case{10002, 3, 5, true, Mode::Normal, 1, "挑战 ", ""},
          {10003, 2, 5, true, Mode::Normal, 1, "挑战 ", "【无人阵亡即获三星，三星后可扫荡】"},
          {10003, 3, 1, true, Mode::Normal, 1, "挑战 扫荡 扫荡10次 ", ""},
          {10003, 3, 0, true, Mode::Normal, 1, "挑战 扫荡 ", "【达到Vip1解锁十连扫荡】"},
          {10003, 3, 1, false, Mode::Normal, 1, "挑战 扫荡 ", "【通过第二章解锁扫荡10次】"},
          {10003, 3, 0, false, Mode::Normal, 1, "挑战 ", "【玩家通过第二章且达到Vip1解锁十连扫荡】"},
          {10003, 3, 3, true, Mode::Elite, 1, "挑战 扫荡 扫荡2次 ", ""},
          {10003, 3, 3, true, Mode::Elite, 3, "重置 ", ""},
          {10006, 3, 3, true, Mode::Nightmare, 0, "挑战 ", ""}}) {
        // The victories of the case before must go, or a case without the second chapter would
        // still find 20009 won.
        g_GameData.set("ForceSection", Value::list());
        g_GameData.set("BaseInfo", {{"Level", 12}, {"VipLevel", vip}});
        if (chapters) won(Mode::Normal, 20009);
        // Overwrites what the client knows of chapter 1 with a single level. This comes after the
        // victory at 20009, which belongs to chapter 2 and is not touched by it.
        kWarPathHandler->updateForceDetail(
            1,
            {{"LevelType", mode},
             {"LevelList", Value::list({Value{{"LevelId", level}, {"StarCount", stars}, {"FightCount", fights}, {"RefreshCount", 0}}})}});
        showLevelDialog(mode, 1, level);
        // Gathers the titles in the fixed order of the list below, skipping buttons that are
        // hidden or disabled, so one string tells both which buttons there are and that there are
        // no others.
        std::string seen;
        for (auto* name : {"btnAttack", "btnSweep", "btnBatchSweep", "btnReset"})
            if (auto& button = see<Button>(name); button.visible && button.enabled) seen += button.title->text + " ";
        EXPECT_EQ(seen, buttons) << level << " vip " << vip << " " << chapters << " " << int(mode);
        // A hidden tip counts as no tip, whatever text it may still hold.
        EXPECT_EQ(see<Label>("tip").visible ? see<Label>("tip").text : "", tip);
    }
}

// The nightmare has one entry a day. When it is used the sweep button stays in its place and only
// turns grey.
TEST_F(Progress, ANightmareIsSweptWhileItCanBeEntered) {
    g_GameData.set("VipInfo", {{"MonthCard", {{"DailyAward", 1}}}, {"QuarterCard", {{"DailyAward", 2}}}});
    for (int level : {10006, 20009}) won(Mode::Elite, level);
    for (int level : {10006, 40009}) won(Mode::Nightmare, level);
    // This shares its data with the client's record, so setting FightCount in the loop changes
    // what the window reads when it is shown again.
    Value today = kWarPathHandler->getLevelInfo(Mode::Nightmare, 1, 10006);
    for (auto [fights, grey] : {std::pair{0, Node::AsAbove}, {1, Node::Yes}}) {
        today.set("FightCount", fights);
        showWarForce(Mode::Nightmare, 1);
        EXPECT_TRUE(see<Node>("btnSweep").visible);
        EXPECT_EQ(see<Node>("btnSweep").grey, grey) << fights;
    }
}

// Tries both sides of the border: exactly as much stamina as the entry costs, which is enough, and
// one less, which is not.
TEST_F(Progress, StaminaThatHeLacksIsWrittenInRed) {
    for (int level : {10006, 20009}) won(Mode::Elite, level);
    Color enough;
    // The order counts: the pass with enough stamina comes first and keeps its colour for the
    // second to compare with.
    for (int lacks : {0, 1}) {
        g_GameData.set("Wealth", {{"Tili", getNeedTili({Mode::Normal, 1, 10003}) - lacks}});
        showLevelDialog(Mode::Normal, 1, 10003);
        // In the level's dialog the digits are pictures, so red is another strip. The nightmare's
        // window writes the stamina as text, and there the colour itself is compared.
        EXPECT_EQ(see<Digits>("tili").strip == "font/rank_num_red.png", lacks == 1);
        hideLevelDialog();

        g_GameData.set("Wealth", {{"Tili", getNeedTili({Mode::Nightmare, 1, 10006}) - lacks}});
        showWarForce(Mode::Nightmare, 1);
        Color seen = see<Label>("team/tili").style.color;
        if (!lacks) enough = seen;
        else EXPECT_NE(seen.g, enough.g);
    }
}

// ---- The server

struct Conquest : Served {
    Conquest() {  // one who can fight everybody there
        player->gain({ECommonAwardType::Hero, 1001, 1});
        // The layout has twelve places, and 0 is an empty one.
        player->own("Formation").set("Layout", Value::list({1001, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0}));
        ask(MSG_ID::WS_Common_HeartBeat_Req);
    }
    // The fields by which a request names a level. The chapter is derived from the level, so the
    // two can't disagree: 40009 gives chapter 4.
    static Value at(int level, int mode = Mode::Normal) { return {{"ForceId", level / 10000}, {"LevelId", level}, {"LevelType", mode}}; }
    static Value with(Value fields, std::string_view name, const Value& value) {
        fields.set(name, value);
        return fields;
    }
    // Makes the report a client would send after a battle, with as many stars as the test wishes.
    // The level, the mode and the seed are taken from the server's answer to the start, so the
    // report belongs to that very battle.
    Value resultOf(const Value& start, int stars) {
        Value result = at(start["LevelId"].num(), start["LevelType"].num());
        result.set("Result", stars);
        result.set("RandomSeed", start["BattleInfo"]["RandomSeed"]);
        result.set("Energy", 0);
        result.set("TeamList", Value::list());
        // The signature comes last because it is made from the fields set above. A test that
        // changes one of them afterwards holds a report the server must refuse.
        result.set("Sign", fightResultReqSign(result, player->id(), player->ticket));
        return result;
    }
    // Enters a level and reports it at once, without fighting. The server must let him in, so the
    // levels before it have to be won first. With 0 stars it is a defeat.
    Value win(int level, int stars = 3, int mode = Mode::Normal) {
        return ask(MSG_ID::WS_GameLevel_FightResult_Req, resultOf(ask(MSG_ID::WS_GameLevel_FightStart_Req, at(level, mode)), stars));
    }
    int tili() { return player->count({ECommonAwardType::Tili}); }
};

// Fights the first two levels with nobody using the great skills, and measures how long the first
// hero stands with full MP. A player needs that time to find the button.
TEST_F(Conquest, TheFirstStagesLastLongEnoughToTryAGreatSkill) {
    player->gain({ECommonAwardType::Hero, 4009, 1});
    player->own("Formation").set("Layout", Value::list({4018, 4009, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0}));
    for (int level : {10001, 10002}) {
        // With autoCombat off the full MP are not spent, so the steps counted below add up to the
        // time in which a tap could have used them.
        qoCombat battle(
            {.record = ask(MSG_ID::WS_GameLevel_FightStart_Req, at(level))["BattleInfo"], .type = COMBAT_TYPE_LEVEL, .autoCombat = false});
        Time ready = 0;  // since his MP were full
        for (; !battle.isOver(); battle.step()) ready += battle.getHeros(ForceType::Left)[0]->curMp >= 100 ? Step : 0;
        EXPECT_GT(double(ready) / Second, 6) << level;
        // The battle is won with three stars even though no great skill was used.
        EXPECT_EQ(battle.result.result, EBattleResult::Win3) << level;
        // Enters the level anew and reports that entry, not the battle above. This opens 10002 for
        // the second round of the loop.
        win(level);
    }
}

// Follows one battle from the order to the payment: the server signs what it orders, refuses a
// report that was altered, pays an honest one, and answers a repeated one without paying again.
TEST_F(Conquest, OrdersBattlesAndPaysThemOnce) {
    EXPECT_EQ(refused(MSG_ID::WS_GameLevel_FightStart_Req, at(10002)), EErrorCode::ConditionNotMet);
    Value start = ask(MSG_ID::WS_GameLevel_FightStart_Req, at(10001));
    // An empty string means that the client's own check finds nothing against the battle. The next
    // line makes sure that both sides compute the same signature for it.
    EXPECT_EQ(qoCombat::refuse(start["BattleInfo"]), "");
    EXPECT_EQ(fightReqAckSign(start["BattleInfo"]), start["BattleInfo"]["Sign"].text());
    // The stamina is gone as soon as the battle has been ordered, before any result is known.
    EXPECT_EQ(tili(), 149);

    Value result = resultOf(start, 2), forged = resultOf(start, 2);
    // The report was signed with two stars and is raised to three afterwards, so its signature no
    // longer fits. The refusal leaves the battle open, and the honest report is still paid below.
    forged.set("Result", 3);
    EXPECT_EQ(refused(MSG_ID::WS_GameLevel_FightResult_Req, forged), EErrorCode::ConditionNotMet);
    int gold = player->count({ECommonAwardType::Gold});
    Value paid = ask(MSG_ID::WS_GameLevel_FightResult_Req, result);
    EXPECT_EQ(paid["ForceDetail"]["LevelList"][0]["StarCount"].num(), 2);
    EXPECT_EQ(paid["BaseInfo"]["Level"].num(), 2);
    EXPECT_EQ(ask(MSG_ID::WS_GameLevel_FightResult_Req, result).json(), paid.json());  // the first answer was lost on its way
    // Measured after the report was sent twice: 500 once, not 1000.
    EXPECT_EQ(player->count({ECommonAwardType::Gold}), gold + 500);
    // The second player is built from nothing but the saved data, so the answer already given has
    // to be part of it. Were it kept in memory only, a report repeated after a restart would fail.
    auto restarted = make<Player>(Value::parse(player->data.json()));  // the server has gone and come back
    EXPECT_EQ(restarted->hear(MSG_ID::WS_GameLevel_FightResult_Req, result), frames);
    // The same battle with another field is no repetition of the paid report, so it gets a refusal
    // and not the stored answer.
    result.set("Energy", 50);
    EXPECT_EQ(refused(MSG_ID::WS_GameLevel_FightResult_Req, result), EErrorCode::ConditionNotMet);

    win(10002, 0);  // lost: nothing but the stamina for entering
    // A defeat opens nothing: 10002 still counts as not won, and 10003 stays closed.
    EXPECT_EQ(refused(MSG_ID::WS_GameLevel_FightStart_Req, at(10003)), EErrorCode::ConditionNotMet);
    EXPECT_EQ(player->count({ECommonAwardType::Gold}), gold + 500);
}

// The chapter's detail that comes with a defeat must equal the one in the full data, field for
// field, or the client would hold another picture of the chapter after a defeat than after a fresh
// login.
TEST_F(Conquest, ADefeatTellsOfAChapterAsTheSnapshotDoes) {
    Value lost = ask(MSG_ID::WS_GameLevel_FightResult_Req, resultOf(ask(MSG_ID::WS_GameLevel_FightStart_Req, at(10001)), 0));
    EXPECT_EQ(lost["ForceDetail"].json(), ask(MSG_ID::WS_GameLevel_GetData_Req)["ForceSection"][0]["ForceList"][0].json());
}

TEST_F(Conquest, ALostNightmareCountsForTheTaskThatAsksForOne) {
    for (int mode : {Mode::Normal, Mode::Elite}) conquer(*player, 50006, mode);
    // Asks the server anew at each call, so the number is the one a client would be told at that
    // moment.
    auto count = [this] {
        return ask(MSG_ID::WS_DailyTask_GetData_Req)["DailyTask"]["TaskList"].find("TaskType", 11)["CompleteCount"].num();
    };
    conquer(*player, 20009, Mode::Nightmare);
    player->data["BaseInfo"].set("Level", 25);
    // Makes sure that the conquests above left the task alone; otherwise the 1 below would prove
    // nothing.
    ASSERT_EQ(count(), 0);
    win(10006, 0, Mode::Nightmare);
    EXPECT_EQ(count(), 1);
}

// With whom a new player has, and without a thing learnt or worn.
TEST_F(Conquest, FriendsJoinANightmareAndRestAfterIt) {
    for (int mode : {Mode::Normal, Mode::Elite}) conquer(*player, 50006, mode);
    conquer(*player, 20009, Mode::Nightmare);
    // The four ids follow each other. The first three are befriended and the fourth is not, which
    // makes him the stranger.
    int first = firstPerson, second = first + 1, third = first + 2, stranger = first + 3;
    for (int id : {first, second, third}) befriend(*player, id);
    auto team = [](int level, const Value& ids) { return with(at(level, Mode::Nightmare), "TeamList", ids); };
    // Three teams that must be refused: one with a stranger, one with the same friend twice, and
    // one with three friends, for two are the most who may join.
    for (Value ids : {Value::list({stranger}), Value::list({first, first}), Value::list({first, second, third})})
        EXPECT_EQ(refused(MSG_ID::WS_GameLevel_FightStart_Req, team(10006, ids)), EErrorCode::ConditionNotMet) << ids.json();

    Value start = ask(MSG_ID::WS_GameLevel_FightStart_Req, team(10006, Value::list({first, second})));
    // He himself and two friends make three formations.
    EXPECT_EQ(start["BattleInfo"]["SelfFormation"].size(), 3);
    EXPECT_EQ(ask(MSG_ID::WS_GameLevel_FightResult_Req, resultOf(start, 3))["TeamHire"]["HireList"].json(),
              Value::list({first, second}).json());
    // The second friend has fought today and is refused at another level too, so the rest belongs
    // to the friend and not to the level. A day later the same request is granted.
    EXPECT_EQ(refused(MSG_ID::WS_GameLevel_FightStart_Req, team(20009, Value::list({second}))), EErrorCode::ConditionNotMet);
    moveClock(86'400'000);
    EXPECT_TRUE(ask(MSG_ID::WS_GameLevel_FightStart_Req, team(20009, Value::list({second})))["BattleInfo"]);
}

// Plays the whole first chapter with two heroes and no taps. Each battle is really fought here,
// and one star is enough.
TEST_F(Conquest, BeginnersWinTheFirstChapter) {
    player->gain({ECommonAwardType::Hero, 2008, 1});
    player->own("Formation").set("Layout", Value::list({0, 4018, 0, 0, 2008, 0, 0, 0, 0, 0, 0, 0}));
    // The levels have to come in rising order, as the server opens each only after the one before
    // it.
    for (auto* level : qoForceSetTable.getForceLevelRecordList(1)) {
        Value start = ask(MSG_ID::WS_GameLevel_FightStart_Req, at(level->id));
        qoCombat battle({.record = start["BattleInfo"], .type = COMBAT_TYPE_LEVEL, .level = Mode::Normal});
        while (!battle.isOver()) battle.step();
        EXPECT_GE(battle.result.result, EBattleResult::Win1) << level->name;
        // Reports three stars whatever the battle brought, so that the next level is open and a
        // weak result at one level doesn't spoil the test of the others.
        ask(MSG_ID::WS_GameLevel_FightResult_Req, resultOf(start, 3));
    }
}

TEST_F(Conquest, ABossWhoHealsHimselfDoesntHoldBeginnersUpForLong) {
    constexpr int Fights = 20, healer = 20003;
    for (int hero : {4009, 2008}) player->gain({ECommonAwardType::Hero, hero, 1});
    player->own("Formation").set("Layout", Value::list({0, 4018, 0, 4009, 2008, 0, 0, 0, 0, 0, 0, 0}));
    // The eight levels before the healer's, in order; without them the server wouldn't order his
    // battle.
    for (int level : {10001, 10002, 10003, 10004, 10005, 10006, 20001, 20002}) win(level);
    // The battle is ordered once and fought twenty times. Only the seed changes between the
    // fights, so the two sides are the same and just the luck differs.
    Value record = ask(MSG_ID::WS_GameLevel_FightStart_Req, at(healer))["BattleInfo"];
    int rounds = 0;
    for (int seed = 1; seed <= Fights; seed++) {
        record.set("RandomSeed", seed);
        qoCombat battle({.record = record, .type = COMBAT_TYPE_LEVEL, .level = Mode::Normal});
        while (!battle.isOver()) battle.step();
        EXPECT_GE(battle.result.result, EBattleResult::Win1) << seed;
        rounds += battle.round.getAccumRound();
    }
    // It is the average that is limited: all twenty fights together must stay below 200 rounds,
    // though a single one may take more than ten.
    EXPECT_LT(rounds, 10 * Fights);
}

// First the normal mode, where ten sweeps at once need VIP 1, then the elite, where three entries
// a day are the limit until a reset.
TEST_F(Conquest, SweepsWhatIsMasteredAsOftenAsTheDayAllows) {
    conquer(*player, 40009, Mode::Normal);
    auto sweep = [&](int level, int mode, int count) { return with(at(level, mode), "Count", count); };
    // ten at once is for VIPs
    EXPECT_EQ(refused(MSG_ID::WS_GameLevel_SaoDang_Req, sweep(10003, Mode::Normal, 10)), EErrorCode::ConditionNotMet);
    player->data["BaseInfo"].set("VipLevel", 1);
    Value swept = ask(MSG_ID::WS_GameLevel_SaoDang_Req, sweep(10003, Mode::Normal, 10));
    EXPECT_EQ(swept["LevelAwardList"].size(), 10);
    // Ten tickets are left after ten sweeps; together with the ten awards above this shows that
    // each sweep was counted.
    EXPECT_EQ(player->count({ECommonAwardType::Item, sweepTicket}), 10);

    player->gain({{ECommonAwardType::Tili, 0, 500}, {ECommonAwardType::Diamond, 0, 1000}});
    // One fight and the two sweeps after it use up the three entries: 1 + 2 = 3. One sweep more is
    // refused.
    win(10003, 3, Mode::Elite);
    ask(MSG_ID::WS_GameLevel_SaoDang_Req, sweep(10003, Mode::Elite, 2));
    EXPECT_EQ(refused(MSG_ID::WS_GameLevel_SaoDang_Req, sweep(10003, Mode::Elite, 1)), EErrorCode::NotEnoughCount);
    int diamonds = player->count({ECommonAwardType::Diamond});
    EXPECT_EQ(ask(MSG_ID::WS_GameLevel_Reset_Req, at(10003, Mode::Elite))["ForceDetail"]["LevelList"][0]["FightCount"].num(), 0);
    EXPECT_EQ(player->count({ECommonAwardType::Diamond}), diamonds - 20);
    // The reset has given back all three entries, and they go at once. At VIP 1 there is no second
    // reset on the same day.
    ask(MSG_ID::WS_GameLevel_SaoDang_Req, sweep(10003, Mode::Elite, 3));
    EXPECT_EQ(refused(MSG_ID::WS_GameLevel_Reset_Req, at(10003, Mode::Elite)), EErrorCode::NotEnoughCount);
    moveClock(24 * 3600 * 1000);
    // The new day clears the count without a reset. In the list of chapter 1 the normal mode
    // stands at 0 and the elite at 1.
    EXPECT_EQ(ask(MSG_ID::WS_GameLevel_GetData_Req)["ForceSection"][0]["ForceList"][1]["LevelList"][0]["FightCount"].num(), 0);
}

// Stars pay for the chests of a chapter and hunts for those of its treasure. Both stay closed
// until 10003 is won.
TEST_F(Conquest, OpensChestsAndFindsTreasures) {
    Value chest = {{"ForceId", 1}, {"LevelType", Mode::Normal}, {"StarCount", 2}}, hunt = {{"ForceId", 1}, {"LevelType", Mode::Normal}},
          box = with(hunt, "BoxIndex", 1);
    EXPECT_EQ(refused(MSG_ID::WS_GameLevel_StarAward_Req, chest), EErrorCode::ConditionNotMet);
    EXPECT_EQ(refused(MSG_ID::WS_Treasure_Start_Req, hunt), EErrorCode::ConditionNotMet);
    conquer(*player, 10003, Mode::Normal);
    ask(MSG_ID::WS_GameLevel_StarAward_Req, chest);
    EXPECT_EQ(refused(MSG_ID::WS_GameLevel_StarAward_Req, chest), EErrorCode::AwardAlreadyGain);
    EXPECT_EQ(player->count({ECommonAwardType::Item, treasureMap}), 5);
    // With the five maps from the chest he now has ten: five for the single hunts below and five
    // for the fast one.
    player->gain({ECommonAwardType::Item, treasureMap, 5});
    // The first box needs five hunts. It is asked for before each of them and refused each time,
    // the last time with four hunts done; after the loop it opens.
    for (int i = 1; i <= 5; i++) {
        EXPECT_EQ(refused(MSG_ID::WS_Treasure_GetBoxAward_Req, box), EErrorCode::ConditionNotMet) << i;
        EXPECT_EQ(ask(MSG_ID::WS_Treasure_Start_Req, hunt)["AwardList"].size(), i == 1 ? 3 : 1);  // the first find holds more
    }
    EXPECT_EQ(ask(MSG_ID::WS_Treasure_GetBoxAward_Req, box)["TreasureInfo"]["RecordList"][0]["Box1State"].num(), -1);
    EXPECT_EQ(refused(MSG_ID::WS_Treasure_GetBoxAward_Req, box), EErrorCode::AwardAlreadyGain);
    player->data["BaseInfo"].set("VipLevel", 3);
    // as far as his maps go
    EXPECT_EQ(ask(MSG_ID::WS_Treasure_FastStart_Req, hunt)["TreasureInfo"]["RecordList"][0]["MagnifierCount"].num(), 10);
}

// ---- By taps

TEST_F(Played, SaysBeforeAHuntFromWhenItIsOpen) {
    player->gain({ECommonAwardType::Item, treasureMap, 1});
    login();
    showTreasureWnd(1, Mode::Normal);
    EXPECT_EQ(see<Label>("goTip").text, "通关首次交锋后开启");
    // A tap on the closed hunt only tells the reason; it is the same sentence that stands beside
    // the button.
    tap("btnGo");
    EXPECT_EQ(said(), "通关首次交锋后开启");
    conquer(*player, 10003, Mode::Normal);
    // The conquest happened on the server alone. The client learns of it by logging in again.
    login();
    showTreasureWnd(1, Mode::Normal);
    EXPECT_EQ(see<Label>("goTip").text, "");
    int maps = player->count({ECommonAwardType::Item, treasureMap});
    tap("btnGo");
    pass(1.5);
    // The map is spent while he is still running, before the find is shown.
    EXPECT_EQ(player->count({ECommonAwardType::Item, treasureMap}), maps - 1);
    ASSERT_TRUE(until([&] { return see<Node>("awards").visible; }));
    goBack();  // past what he has found, not out of the hunt
    EXPECT_FALSE(see<Node>("awards").visible);
}

// The series stops by itself when the wanted number is reached. In the middle of it the line
// breaks and one request is lost, and the series must go on without sweeping more than needed.
TEST_F(Played, SweepsByItselfUntilThereIsEnough) {
    constexpr int pill = 2020301;
    conquer(*player, 20009, Mode::Normal);
    player->data["BaseInfo"].set("VipLevel", 7);
    player->data["BaseInfo"].set("Level", 60);  // a few sweeps don't make him rise
    login();
    auto pills = [&] { return player->count({ECommonAwardType::Item, pill}); };
    int before = pills();
    // The last argument is what he seeks: five pills more than he has now.
    showLevelDialog(Mode::Normal, 1, 10003, {ECommonAwardType::Item, pill, before + 5});
    tap("btnSweep");
    ASSERT_TRUE(until("LevelSweep"));
    ASSERT_TRUE(until([&] { return see<Button>("btnOne").shown(); }));
    // Answers are held back while the series begins, so that its first request is still under way
    // when the line breaks.
    late = true;
    tap("btnAuto");
    EXPECT_EQ(see<Button>("btnAuto").title->text, "停止扫荡");
    answered = wire->sent.size();  // the line breaks on the way
    late = false;
    answerNothing();
    // Tells the client that it has a new line. Nothing is tapped after this: what follows has to
    // come from the series itself.
    Mishap::tell(Mishap::NewLine);
    ASSERT_TRUE(until([&] { return see<Button>("btnOne").shown(); }));
    EXPECT_EQ(see<Label>("owned").text, fmt::format("{}/{}", pills(), before + 5));
    EXPECT_GE(pills(), before + 5);
    // Three sweeps bring 2 + 2 + 2 = 6 pills, the first number to reach 5. A fourth would mean
    // that the lost request was made good twice.
    EXPECT_LE(player->done("NormalLevel"), 3);  // each brings two
}

TEST_F(Played, ASeriesOfSweepsGoesOnWithTheStaminaThatWasBoughtForIt) {
    auto tili = [&] { return player->count({ECommonAwardType::Tili}); };
    conquer(*player, 20009, Mode::Normal);
    player->data["BaseInfo"].set("VipLevel", 7);
    player->data["BaseInfo"].set("Level", 60);
    player->gain({ECommonAwardType::Diamond, 0, 1000});
    // Leaves him the stamina for exactly two sweeps: the one he taps and the first of the series.
    player->pay({ECommonAwardType::Tili, 0, tili() - 2 * getNeedTili({Mode::Normal, 1, 10003})});
    login();
    // So many are sought that the series can only end for want of something else.
    showLevelDialog(Mode::Normal, 1, 10003, {ECommonAwardType::Item, 2020301, 9999});
    tap("btnSweep");
    ASSERT_TRUE(until("LevelSweep"));
    ASSERT_TRUE(until([&] { return see<Button>("btnOne").shown(); }));
    tap("btnAuto");
    ASSERT_TRUE(until("GoldenTouch"));
    // Leaves the shop without buying. The series then has to wait quietly: no further sweep and no
    // second question.
    goBack();
    pass(2);
    EXPECT_EQ(frontWindow()->name, "LevelSweep");  // it doesn't ask again
    EXPECT_EQ(player->done("NormalLevel"), 2);
    showGoldenTouch(EExchangeType::Tili);
    pass(0.5);
    tap("btnUse");
    goBack();
    // Once the stamina is bought the series goes on without another tap on its button. More than
    // three means that it made at least two further sweeps.
    EXPECT_TRUE(until([&] { return player->done("NormalLevel") > 3; }));
}

// The lines of ten sweeps appear one after another. Tapping the list brings up the rest at once,
// and taps beyond that must neither close the window nor begin new sweeps.
TEST_F(Played, ATapShowsTheRestOfASweepAtOnceAndBeginsNoOther) {
    conquer(*player, 20009, Mode::Normal);
    player->data["BaseInfo"].set("VipLevel", 1);
    player->gain({{ECommonAwardType::Item, sweepTicket, 30}, {ECommonAwardType::Tili, 0, 500}});
    login();
    showLevelDialog(Mode::Normal, 1, 10003);
    tap("btnBatchSweep");
    ASSERT_TRUE(until("LevelSweep"));
    EXPECT_FALSE(see<Node>("close").visible);
    Rows& lines = see<Rows>("lines");
    // Five taps, one frame apart, are meant to be more than needed, as an impatient player would
    // do it.
    for (int i = 0; i < 5; i++) {
        stage.tap(lines.toWorld({lines.width / 2, lines.height / 2}));
        frame();
    }
    EXPECT_TRUE(see<Node>("close").visible && see<Node>("btnTen").visible);
    for (int i = 0; i < lines.count(); i++) EXPECT_TRUE(lines[i].root()->visible && lines[i].node("title")->visible) << i;
    // Time enough for a sweep begun by mistake to show itself; the count below must still be ten.
    pass(1);
    EXPECT_EQ(frontWindow()->name, "LevelSweep");
    EXPECT_EQ(player->done("NormalLevel"), 10);
}

// Comes to the same kind of level twice by the list of ways to get a thing: once for fragments of
// a sword and once for pills. The automatic series is offered for the pills only.
TEST_F(Played, NoSeriesOfSweepsWaitsForFragmentsWhereTheWholePieceDrops) {
    constexpr int GreenSword = 1020101;
    conquer(*player, 20009, Mode::Normal);
    player->data["BaseInfo"].set("VipLevel", 7);
    login();
    for (bool whole : {true, false}) {
        int sought = whole ? GreenSword : 2020301;
        kGetWayHandler->openGetWay(sought, {whole ? ECommonAwardType::EquipFrag : ECommonAwardType::Item, sought, 900});
        auto ways = kGetWayHandler->getWays(sought);
        // The place in the list of the first way that leads to a level's drops. The row's name
        // needs it, and the row is scrolled into view before it is tapped.
        auto level = std::ranges::find(ways, int(EItemGetWayType::GetWay_ForceAward), &ItemWay::wayType) - ways.begin();
        see<Rows>("ways").showRow(int(level));
        tap(fmt::format("ways/{}/go", level));
        ASSERT_TRUE(until("Level"));
        tap("btnSweep");
        ASSERT_TRUE(until("LevelSweep"));
        // The two flags must be opposite: no series where the whole piece is sought, and one for
        // the pill.
        EXPECT_NE(see<Node>("auto").visible, whole);
        while (frontWindow()) frontWindow()->hide(false);
    }
}

TEST_F(Played, ASeriesOfSweepsEndsWithItsWindow) {
    conquer(*player, 20009, Mode::Normal);
    player->data["BaseInfo"].set("VipLevel", 7);
    player->data["BaseInfo"].set("Level", 60);
    // Leaves three tickets: one for the sweep he taps and two for the series, which then stops for
    // want of a fourth.
    player->pay({ECommonAwardType::Item, sweepTicket, player->count({ECommonAwardType::Item, sweepTicket}) - 3});
    login();
    auto sweep = [&] {
        showLevelDialog(Mode::Normal, 1, 10003, {ECommonAwardType::Item, 2020301, 900});
        tap("btnSweep");
        ASSERT_TRUE(until("LevelSweep"));
    };
    sweep();
    ASSERT_TRUE(until([&] { return see<Button>("close").visible; }));
    tap("btnAuto");
    ASSERT_TRUE(until("GoldenTouch"));  // no ticket is left
    frontWindow()->hide();
    ASSERT_TRUE(until("LevelSweep"));
    // The window is closed while its series still waits for tickets. That has to end the series
    // for good.
    tap("close");

    // With new tickets a forgotten series could go on. Only the one sweep tapped now may be added:
    // 3 + 1 = 4.
    player->gain({ECommonAwardType::Item, sweepTicket, 5});
    login();
    sweep();
    ASSERT_TRUE(until([&] { return see<Button>("close").visible; }));
    EXPECT_TRUE(see<Button>("btnOne").visible);
    pass(3);
    EXPECT_EQ(player->done("NormalLevel"), 4);
}

TEST_F(Played, ASeriesOfSweepsWaitsForACelebration) {
    conquer(*player, 20009, Mode::Normal);
    player->data["BaseInfo"].set("VipLevel", 7);
    player->data["BaseInfo"].set("Level", 12);
    player->data["BaseInfo"].set("Exp", 35);  // of 50: the second sweep raises him
    // From 35 to 50 he lacks 15, and two sweeps are needed for it, so one brings at least 8 and
    // less than 15.
    login();
    kNewFunctions->tellLevel();
    showLevelDialog(Mode::Normal, 1, 10003, {ECommonAwardType::Item, 2020301, 900});
    tap("btnSweep");
    ASSERT_TRUE(until("LevelSweep"));
    ASSERT_TRUE(until([&] { return see<Button>("btnOne").shown(); }));
    tap("btnAuto");
    ASSERT_TRUE(until("ShowLevelUp"));
    int swept = player->done("NormalLevel");
    // While the celebration is in front nothing may be swept; hiding it is all that the series
    // needs to go on.
    pass(3);
    EXPECT_EQ(frontWindow()->name, "ShowLevelUp");
    EXPECT_EQ(player->done("NormalLevel"), swept);
    frontWindow()->hide();
    EXPECT_TRUE(until([&] { return player->done("NormalLevel") > swept + 1; }));
}

TEST_F(Played, ADoubleClickOpensALevelAndLeavesItOpen) {
    conquer(*player, 10006, Mode::Normal);
    login();
    showWarForce(Mode::Normal, 1);
    pass(1);
    Node& general = see<Button>("stage3/btnGeneralStage");
    // A point beside the dialog, where a tap closes it. The second tap of a double click may fall
    // there.
    constexpr Point beside{60, 360};
    stage.tap(general.toWorld({general.width / 2, general.height / 2}));
    // The second tap comes 0.2 seconds after the first, too soon to be meant for the dialog, and
    // is ignored. The same tap half a second later closes it.
    pass(0.2);
    stage.tap(beside);
    pass(0.5);
    ASSERT_EQ(frontWindow()->name, "Level");
    stage.tap(beside);
    pass(0.5);
    EXPECT_EQ(frontWindow()->name, "WarForce");
}

// Before the fight his heroes' equipment has led him to the level that drops it.
TEST_F(Played, FromALineUpHeFindsBackToTheListOfChapters) {
    conquer(*player, 20009, Mode::Normal);
    login();
    showWarForce(Mode::Normal, 1);
    showLevelDialog(Mode::Normal, 1, 10003);
    tap("btnAttack");
    ASSERT_TRUE(until("Embattle"));
    tap("btnFormation");
    ASSERT_TRUE(until("Formation"));
    // Opens another chapter on top of the line-up, the way a piece of equipment leads to the level
    // that drops it.
    showWarForce(Mode::Normal, 2, EForceEnterWay::FragWay);
    // Each name is the window expected after one more close: from chapter 2 back to the formation,
    // to the line-up, to chapter 1 where he began, and at last to the list.
    for (const char* next : {"Formation", "Embattle", "WarForce", "WarPath"}) {
        pass(0.5);
        tap("close");
        ASSERT_TRUE(until(next)) << next;
    }
}

// Shows the map once for each normal level up to 60009, with that level as the next one to fight,
// and measures what its general says against everything else that can be seen there.
TEST_F(Played, WhatALevelSaysCoversNothingOnItsMap) {
    conquer(*player, 60009, Mode::Normal);
    login();
    // Only the client is told this level, so that his age keeps no chapter closed.
    g_GameData["BaseInfo"].set("Level", 60);
    for (auto& level : qoForceSetTable) {
        if (level.id > 60009) continue;
        kWarPathHandler->levelModes[Mode::Normal].curLevelId = level.id;
        showWarForce(Mode::Normal, level.id / 10000);
        pass(0.3);  // it has sprung up
        // The rest of the division is the number of the stage: 10003 has stage3 on the map of
        // chapter 1.
        auto& words = see<Node>(fmt::format("stage{}/talk", level.id % 10000));
        ASSERT_TRUE(words.shown()) << level.id;
        for (auto& place : see<Node>("map").children()) {
            // Nobody else may speak at the same time. The words themselves are found again at
            // their own place and are left out of the comparison.
            if (auto other = findNode(place, "talk"); other && other != &words) EXPECT_FALSE(other->shown()) << place->name;
            // The level's own buttons and name are measured too, so the words may not cover the
            // place they belong to either.
            for (auto* part : {"btnSoliderStage", "btnGeneralStage", "name", "btn"})
                if (auto other = findNode(place, part); other && other->shown())
                    EXPECT_FALSE(onStage(words).meets(onStage(*other))) << level.id << " covers " << place->name << "/" << part;
        }
    }
}

TEST_F(Played, WhoLearnsFasterStillSeesHisMoney) {
    login();
    g_GameData["BaseInfo"].set("Level", 30);
    g_GameData.set("ExpAdditionInfo", {{"AddRate", 0.5}, {"OpenLevel", 20}, {"NormalLevel", 55}, {"TopNum", 10}});
    stage.cut = Stage::cutOn(1920, 1080);
    // The plus turns each lambda into a plain function pointer, so that both have one type and can
    // stand in the same list.
    for (auto show : {+[] { showWarPath(Mode::Normal); }, +[] { showWarForce(Mode::Normal, 1); }}) {
        show();
        pass(1.5);
        auto& bonus = see<Button>("bonus");
        EXPECT_TRUE(bonus.visible);
        for (int i = 1; i <= 4; i++)
            EXPECT_FALSE(onStage(bonus).meets(onStage(see<Button>("money" + std::to_string(i))))) << frontWindow()->name << i;
        // Pressed and not tapped, because the explanation is wanted while the finger is down. It
        // is the last child added to the button.
        stage.press(0, bonus.toWorld({20, 20}));
        pass(0.1);
        auto& told = *bonus.children().back();
        // The right edge of the explanation must lie within the part of the stage that this screen
        // shows.
        EXPECT_LE(told.toWorld({told.width, 0}).x, stage.seen().x + stage.seen().width);
        stage.lift(0, {});
    }
}

TEST_F(Played, WhoLearnsFasterStillSeesWhereToFightNext) {
    conquer(*player, 20009, Mode::Normal);
    login();
    g_GameData["BaseInfo"].set("Level", 30);
    g_GameData.set("ExpAdditionInfo", {{"AddRate", 0.5}, {"OpenLevel", 20}, {"NormalLevel", 55}, {"TopNum", 10}});
    for (float cut : {Stage::cutOn(1480, 720), Stage::cutOn(1920, 1080)})
        for (int level : {10001, 10003, 10005, 10006, 20004, 20006, 20009}) {
            // The cut is set before the window is shown, so that the window is laid out for this
            // screen.
            stage.cut = cut;
            kWarPathHandler->levelModes[Mode::Normal].curLevelId = level;
            showWarForce(Mode::Normal, level / 10000);
            pass(3);  // he has had his say
            auto& arrow = see<Node>(fmt::format("stage{}/arrow", level % 10000));
            ASSERT_TRUE(arrow.shown()) << level;
            // The arrow moves, so it is measured ten times within a second and not just once.
            for (int i = 0; i < 10; i++, pass(0.1)) EXPECT_FALSE(onStage(arrow).meets(onStage(see<Button>("bonus")))) << level;
        }
}

TEST_F(Played, HuntsForTreasure) {
    conquer(*player, 10003, Mode::Normal);
    player->gain({ECommonAwardType::Item, treasureMap, 1});
    login();
    showWarForce(Mode::Normal, 1);
    pass(2);
    tap("treasure/btn");
    tap("btnGo");
    ASSERT_TRUE(until("Treasure"));
    tap("btnGo");
    EXPECT_FALSE(see<Button>("btnGo").enabled);
    // The count rises before the find is shown. Between the two the button must stay disabled.
    ASSERT_TRUE(until([&] { return see<Digits>("done").text == "1"; }));
    EXPECT_FALSE(see<Button>("btnGo").enabled);  // until he has seen what it brought
    ASSERT_TRUE(until([&] { return see<Pad>("awards").visible; }));
    EXPECT_EQ(see<Digits>("done").text, "1");
    EXPECT_EQ(see<Digits>("maps").text, "0");
    // His only map is spent, so the button is grey.
    EXPECT_EQ(see<Button>("btnGo").grey, Node::Yes);

    tap("closeAwards");
    g_GameData.set("BagItemList", Value::list({Value{{"TemplateId", treasureMap}, {"Count", 1}}}));  // so he thinks
    tap("btnGo");
    pass(1);
    EXPECT_TRUE(see<Button>("btnGo").enabled);  // the server knows better, and he stops running
    EXPECT_EQ(player->done("Treasure"), 1);
}

// Leaves each test in the middle of a fast hunt: fifteen hunts are counted, but what they brought
// isn't shown yet, and the diamonds in it are still held back. Forty maps leave enough to go on
// afterwards.
struct Hunting : Played {
    Hunting() {
        conquer(*player, 10003, Mode::Normal);
        player->gain({ECommonAwardType::Item, treasureMap, 40});
        player->data["BaseInfo"].set("VipLevel", 3);
        login();
        showTreasureWnd(1, Mode::Normal);
        tap("btnFast");
        tap("right");
        // EXPECT and not ASSERT, because ASSERT returns from its function and can't be used in a
        // constructor.
        EXPECT_TRUE(until([&] { return see<Digits>("done").text == "15"; }));
        EXPECT_GT(unseen(ECommonAwardType::Diamond), 0);
    }
};

TEST_F(Hunting, CountsDiamondsOnceTheirChestIsOpen) {
    ASSERT_TRUE(until([&] { return see<Pad>("awards").visible; }));
    EXPECT_EQ(unseen(ECommonAwardType::Diamond), 0);
}

TEST_F(Hunting, GoesOnWithOneTapThoughTheLastFindIsStillShown) {
    ASSERT_TRUE(until([&] { return see<Pad>("awards").visible; }));
    // One tap both puts the find away and begins the next hunt: 15 becomes 16.
    tap("btnGo");
    EXPECT_FALSE(see<Pad>("awards").visible);
    EXPECT_TRUE(until([&] { return see<Digits>("done").text == "16"; }));
}

TEST_F(Hunting, OpensAChestOnceThoughTheLastFindIsStillShown) {
    ASSERT_TRUE(until([&] { return see<Pad>("awards").visible; }));
    // Fifteen hunts are more than the five the first box needs, so it shines.
    ASSERT_TRUE(see<Node>("box1/light").visible);
    tap("box1/btn");
    pass(1.1);
    EXPECT_FALSE(see<Node>("box1/light").visible);
    tap("box1/btn");
    // The second tap on the opened box is silent: no refusal comes back, as one would if the box
    // had been asked for twice.
    EXPECT_EQ(said(), "");
}

TEST_F(Hunting, CountsAndTellsWhatWhoeverLeavesHasFound) {
    bool counted = false;
    // Looks at the moment the purse is told to change, not afterwards: the diamonds must be
    // released before the event goes out, or whoever listens would still leave them out.
    Ear purse{Event_Update_Wealth, [&] { counted = unseen(ECommonAwardType::Diamond) == 0; }};
    hideWindow("Treasure");
    EXPECT_TRUE(counted);
    EXPECT_TRUE(std::ranges::count(g_Self->kDataChange.awardList, ECommonAwardType::Diamond, &Award::type));
}

TEST_F(Played, AFindIsShownWhateverIsRefusedMeanwhile) {
    conquer(*player, 10003, Mode::Normal);
    player->gain({ECommonAwardType::Item, treasureMap, 1});
    login();
    showTreasureWnd(1, Mode::Normal);
    tap("btnGo");
    ASSERT_TRUE(until([&] { return see<Digits>("done").text == "1"; }));
    // A refusal that has nothing to do with the hunt arrives between the count and the show. It
    // may not swallow the find.
    g_WsMsgHandler->receive(Value{{"Header", {{"MsgID", MSG_ID::ErrorCode_Ack}}}, {"Msg", {{"RetCode", EErrorCode::NotOpen}}}}.json());
    EXPECT_TRUE(until([&] { return see<Pad>("awards").visible; }));
}

TEST_F(Played, AResetIsOfferedOnlyUntilTheMorning) {
    conquer(*player, 50006, Mode::Normal);
    conquer(*player, 10006, Mode::Elite);
    player->data["BaseInfo"].set("VipLevel", 3);
    // The key is the mode and the level, so 2:10003 is the elite of that level, with its three
    // entries used up today.
    player->today("Levels").set("2:10003", {{"Fights", 3}});
    login();
    showLevelDialog(Mode::Elite, 1, 10003);
    tap("btnReset");
    ASSERT_EQ(frontWindow()->name, "MessageBox");
    // Midnight passes while the question about the reset is still open. After the new login the
    // question must be gone and the three entries be there again.
    moveClock(86'400'000);
    login();
    pass(1.5);
    EXPECT_EQ(frontWindow()->name, "Level");
    EXPECT_EQ(see<Label>("entries").text, "今日可挑战次数:3/3");
}

TEST_F(Played, HowALevelIsMasteredStandsBesideItsEntries) {
    conquer(*player, 50006, Mode::Normal);
    conquer(*player, 10006, Mode::Elite);
    // Two stars instead of three, so that the tip on how to master the level is shown along with
    // the entries.
    player->own("LevelStars").set("2:10006", 2);
    login();
    showLevelDialog(Mode::Elite, 1, 10006);
    auto &entries = see<Label>("entries"), &tip = see<Label>("tip");
    EXPECT_TRUE(entries.visible && tip.visible);
    EXPECT_FALSE(onStage(entries).meets(onStage(tip)));
}

TEST_F(Played, ThousandsOfWhatHeSeeksStandBesideTheButtons) {
    constexpr int pill = 2020301;
    conquer(*player, 20009, Mode::Normal);
    player->data["BaseInfo"].set("VipLevel", 7);
    player->gain({ECommonAwardType::Item, pill, 10000});
    login();
    // With more than ten thousand owned and a thousand wanted the text is long, and it must still
    // end before the button.
    showLevelDialog(Mode::Normal, 1, 10003, {ECommonAwardType::Item, pill, 1000});
    tap("btnSweep");
    ASSERT_TRUE(until("LevelSweep"));
    EXPECT_FALSE(onStage(see<Label>("owned")).meets(onStage(see<Button>("btnChange")))) << see<Label>("owned").text;
}

TEST_F(Played, AModeWithTwofoldSpoilsIsMarked) {
    double now = kTimeHandler->getServerTime();
    // The hours lie around the present moment. They are given for the normal mode alone, so the
    // second mode must stay unmarked.
    Value hours = {{"ActStartTm", now - 60}, {"ActEndTm", now + 3600}};
    g_GameData.set("ActivityGm", {{"DoubleDrop", Value::list({Value{{"Type", EActDoubleDropType::ForceNormal}, {"GmBaseInfo", hours}}})}});
    showWarPath(Mode::Normal);
    EXPECT_TRUE(see<Image>("mode1/double").visible);
    // An image can be visible and still have no picture, so its path is checked as well.
    EXPECT_NE(see<Image>("mode1/double").path, "");
    EXPECT_FALSE(see<Image>("mode2/double").visible);
}

TEST_F(Played, NoArrowPromisesABeginnerMoreThanTheSixChaptersInView) {
    login();
    showWarPath(Mode::Normal);
    ASSERT_EQ(see<Rows>("forces").count(), 6);
    EXPECT_FALSE(see<Image>("right").visible);
    EXPECT_FALSE(see<Node>("later").visible);
}

TEST_F(Played, AChapterThatCallsOutOfSightIsPointedAt) {
    player->data["BaseInfo"].set("Level", 60);
    conquer(*player, 120006, Mode::Normal);  // and has left the chests of all chapters
    login();
    showWarPath(Mode::Normal);
    auto& forces = see<Rows>("forces");
    // The list opens far to the right, at his newest chapters, while chests wait to the left of
    // what is in view.
    ASSERT_TRUE(see<Node>("earlier").visible);
    while (see<Node>("earlier").visible) {
        float before = forces.offset().x;
        tap("earlier");
        pass(0.3);
        // Each tap has to move the list to the left. ASSERT is needed here: if nothing moved, the
        // loop would not end.
        ASSERT_LT(forces.offset().x, before);
    }
    EXPECT_EQ(forces.offset().x, 0);
    EXPECT_TRUE(see<Node>("later").visible);
}

TEST_F(Played, AChapterForWhichAFeatureWaitsCanBeFoundInTheList) {
    showWarPath(Mode::Normal);
    for (int func : {EFuncType::EliteLevel, EFuncType::NightmareLevel, EFuncType::Trial}) {
        auto& row = qoFunctionUnlockTable[func];
        std::string number = fmt::format("第{}章", row.requireForce);
        EXPECT_TRUE(row.unlockDesc.ends_with(number)) << row.unlockDesc;
        // Rows are counted from 0 and chapters from 1, so a chapter stands in the row one below
        // its number.
        EXPECT_TRUE(see<Label>(fmt::format("forces/{}/part", row.requireForce - 1)).text.starts_with(number));
    }
}

TEST_F(Played, AChapterThatOnlyHisLevelKeepsFromHimSaysSo) {
    player->data["BaseInfo"].set("Level", 58);
    conquer(*player, 200009, Mode::Normal);
    login();
    showWarPath(Mode::Normal);
    // He has passed chapter 20. Row 21 is chapter 22, which lacks the chapter before it; row 20 is
    // chapter 21, which lacks only his level, 58 against 60.
    tap("forces/21/open");
    EXPECT_EQ(said(), "前置章节通关后解锁");
    tap("forces/20/open");
    EXPECT_EQ(said(), "角色等级60级开启" + qoForceTable.getRecordName(21));
}

TEST_F(Played, FromAnOldChapterHeComesBackToItInTheList) {
    player->data["BaseInfo"].set("Level", 58);
    conquer(*player, 200009, Mode::Normal);
    login();
    showWarForce(Mode::Normal, 5);
    tap("close");
    ASSERT_TRUE(until("WarPath"));
    auto& chapter = see<Button>("forces/4/open");
    // Chapter 5 is row 4, far from the newest one he has reached. The middle of its button must
    // lie in the visible part of the list.
    EXPECT_TRUE(see<Rows>("forces").has(chapter.toWorld({chapter.width / 2, chapter.height / 2})));
}

// Plays the first three levels as a new player would, from the main screen to the first chest,
// with the battles really fought and each step done by a tap.
TEST_F(Played, TheFirstLevels) {
    player->gain({{ECommonAwardType::Hero, 1002, 1}, {ECommonAwardType::Hero, 1001, 1}});
    player->own("Formation").set("Layout", Value::list({0, 1002, 0, 0, 1001, 0, 0, 0, 0, 0, 0, 0}));
    player->hear(MSG_ID::WS_Common_HeartBeat_Req, Value::record());
    login();
    showMain();
    pass(1);
    tap("menuFight");
    ASSERT_TRUE(until("WarPath"));
    tap("forces/1/open");
    EXPECT_EQ(frontWindow()->name, "WarPath");  // not yet
    tap("forces/0/open");
    ASSERT_TRUE(until("WarForce"));
    // The second stage is still closed, and a tap on it must leave the map as it is.
    tap("stage2/btnSoliderStage");
    EXPECT_EQ(frontWindow()->name, "WarForce");
    tap("stage1/btnSoliderStage");
    for (int level = 10001; level <= 10003; level++) {
        ASSERT_TRUE(until("Level"));
        EXPECT_EQ(see<Label>("name").text, qoForceSetTable[level].name);
        tap("btnAttack");
        ASSERT_TRUE(until("Embattle"));
        tap("btnFight");
        ASSERT_TRUE(until([] { return g_CombatSystem.isFighting(); }));
        // Waits a second at a time for the victory and looks for a defeat in between, so that a
        // lost battle ends the loop and fails at the check below. Talks in the battle are tapped
        // away, and the great skills are used whenever their cards are shown.
        while (!until("BalanceWin", 1) && frontWindow()->name != "BalanceLose") {
            if (frontWindow()->name == "CombatTalk") tap("btnTouch");
            for (auto* card : {"hero1/btnFrame", "hero2/btnFrame"})  // their great skills
                if (auto node = findNode(frontWindow(), card); node && node->shown()) tap(card);
        }
        ASSERT_EQ(frontWindow()->name, "BalanceWin") << level;
        pass(2);
        ASSERT_TRUE(until([&] {  // the player has risen, and is told so first
            if (frontWindow()->name == "ShowLevelUp") tap("finish");
            auto next = findNode(frontWindow(), "btnNext");
            return next && next->shown();
        }));
        // After the third level he goes back to the map instead. For the others the next level's
        // dialog opens, which the loop waits for at its top.
        if (level < 10003) tap("btnNext");
    }
    tap("btnReturn");
    ASSERT_TRUE(until("WarForce"));
    // Three levels are won, but only 10003 counts for stars: 3 of 6, enough for the chest that
    // asks for two.
    EXPECT_EQ(see<Digits>("starCount").text, "3/6");
    tap("chest1");
    ASSERT_TRUE(until("ForceAward"));
    tap("btnGet");
    pass(1);
    EXPECT_EQ(player->count({ECommonAwardType::Item, treasureMap}), 5);
    EXPECT_TRUE(kWarPathHandler->isGetForceAward(Mode::Normal, 1, 2));
}
