// The world goes on by its calendar: whatever happens has its moment, whoever looks and whenever.
#include "rules/friends/qoFriendBossTable.h"
#include "rules/minewar/qoMineTables.h"
#include "rules/protocol/signature.h"
#include "server/host/Database.h"
#include "server/host/Guest.h"
#include "server/host/Watch.h"
#include "server/host/times.h"
#include "server/legion/legions.h"
#include "server/people/contests.h"
#include "server/people/people.h"
#include "server/social/friends.h"
#include "server/social/mail.h"
#include "server/versus/cross.h"
#include "support/server.h"
#include <algorithm>
#include <cmath>
#include <set>

using Type = ECommonAwardType;
using M = MSG_ID;

namespace {

// Moves the clock through a world of its own and checks what players find there afterwards. A test
// lets time pass with wait() or waitUntil(), speaks as a player through ask() or hear(), and
// compares the answers or the saved data with the moment at which a thing should have happened.
// Members are built in the order written: the clock before the world that lives by it, the player
// last. Then the constructor goes on to noon, from where the tests count their hours.
struct Calendar : testing::Test {
    Calendar() { waitUntil(12); }
    void wait(double seconds) { moveClock(int64_t(seconds * 1000)); }
    double hour() const { return std::fmod(serverTime() + serverZone(), Day) / Hour; }
    // Goes forward, never back: from 18 to 6 it is 6 - 18 + 24 = 12 hours. The outer fmod makes
    // the way from an hour to itself zero instead of a full day.
    void waitUntil(double time) { wait(std::fmod(time - hour() + 24, 24) * Hour); }

    // A copy of player's data, parsed from its JSON so that the two share nothing. The id is read
    // before the copy overwrites BaseInfo, and put back afterwards. Friends, letters, mines and
    // legion are bound to player himself and go. A second call for the same account copies anew
    // and undoes what that one has done since.
    Ref<Player> enter(int account) {  // with all that a seasoned player has
        auto one = world.enter(account, 1);
        if (one == player) return one;
        int id = one->id();
        for (auto [name, value] : Value::parse(player->data.json()).fields()) one->data.set(name, value);
        one->data["BaseInfo"].set("PlayerId", id);
        one->data["BaseInfo"].set("RoleName", "路人" + std::to_string(id));
        for (auto* own : {"Friends", "Mails", "MineWar", "Legion"}) one->data.remove(own);
        return one;
    }
    static Value hear(Player& one, M request, const Value& fields = Value::record()) {
        return Value::parse(one.hear(request, fields).at(0))["Msg"];
    }
    // A refusal is noted as a failure, but the test runs on with whatever RetData holds.
    static Value ask(Player& one, M request, const Value& fields = Value::record()) {
        Value answer = hear(one, request, fields);
        EXPECT_FALSE(answer["RetCode"]) << nameOf(request) << " " << answer.json();
        return answer["RetData"];
    }
    // The sign covers the fields, the id and the ticket, so it is set last; a field changed
    // afterwards would no longer match it.
    static Value finish(Player& one, M result, Value fields) {
        fields.set("Sign", fightResultReqSign(fields, one.id(), one.ticket));
        return ask(one, result, fields);
    }
    static Value letter(Player& one, std::string_view title) { return ask(one, M::WS_Mail_GetList_Req)["MailList"].find("Title", title); }

    Served::Clock clock;
    std::string home = Served::folder();
    World world{home + "world.db"};
    Ref<Player> player = world.enter(guest().account, 1);
};

}

// ---- Looks

static bool isNothing(const Value& value) {
    if (!value.isRecord() && !value.isList()) return !value.flag() && (!value.isText() || value.text().empty());
    for (auto [name, field] : value.fields())
        if (!isNothing(field)) return false;
    for (Value item : value)
        if (!isNothing(item)) return false;
    // Empty records and lists come here too, so a record that holds just an empty list is nothing
    // as a whole.
    return true;
}

// Without what is made when it is first asked for, and tells nothing yet.
static Value solid(const Value& value) {
    Value copy = value.isList() ? Value::list() : value.isRecord() ? Value::record() : value;
    // Fields that hold nothing are left out, so a record that has merely gained an empty list
    // looks as it did before.
    for (auto [name, field] : value.fields())
        if (!isNothing(field)) copy.set(name, solid(field));
    // List items stay even when empty, for their place tells something: a list that grows by one
    // empty record has changed.
    if (value.isList())
        for (Value item : value) copy.add(solid(item));
    return copy;
}

static std::string difference(const std::string& before, const std::string& now) {
    // Starts up to 60 characters before the first mismatch and shows 110 of each text: for a
    // mismatch at 200, characters 140 to 249.
    size_t at = size_t(std::ranges::mismatch(before, now).in1 - before.begin()), from = at > 60 ? at - 60 : 0;
    return before.substr(std::min(from, before.size()), 110) + "  ->  " + now.substr(std::min(from, now.size()), 110);
}

TEST_F(Calendar, ALookChangesNothing) {
    Database db(home + "world.db");
    auto rows = [&] {
        std::map<std::string, std::string> all;
        for (Value row : db.run("SELECT 'player ' || id, data FROM players UNION ALL "
                                "SELECT 'block ' || server || ' ' || name, data FROM blocks WHERE name != 'Time'"))
            all[row[0].text()] = row[1].text();
        return all;
    };
    for (M request : {M::WS_Login_Game_Req, M::WS_Login_GameComplete_Req}) ask(*player, request);
    std::set<std::string> seen;
    for (double hours : {3.1, 11.3, 0.3, 26.0, 700.0}) {
        wait(hours * Hour);
        // What the waiting has made due is settled first, in its own transaction; otherwise the
        // first look would be blamed for it.
        transact([&] {
            playerOf(player->id())->catchUp();
            for (auto* settle = Settle::first; settle; settle = settle->next) settle->run(*player);
        });
        auto before = rows();
        for (auto* watch = Watch::first; watch; watch = watch->next) {
            // A watch looks in one of three ways, tried in this order: a view of its own, a named
            // block, or the answer to a request.
            auto& terms = watch->terms;
            transact([&] {
                refusal([&] {
                    auto one = playerOf(player->id());
                    if (terms.view) terms.view(*one);
                    else if (terms.block) one->show(terms.block);
                    else Answer::all().at(terms.fetch)(*one, Value::record());
                });
            });
            for (auto& [name, data] : rows()) {
                if (data == before[name]) continue;
                // The exchange moves the baseline on, so a change is blamed on the look that made
                // it and not on those after it.
                std::string then = solid(Value::parse(std::exchange(before[name], data))).json(), now = solid(Value::parse(data)).json();
                std::string what = std::string(terms.fetch != M{} ? nameOf(terms.fetch) : terms.block) + " changes " + name;
                if (then != now && seen.insert(what).second) ADD_FAILURE() << what << ": " << difference(then, now);
            }
        }
    }
}

// ---- Each thing has its moment

static std::vector<double> alarms;
// Alarm holds two times, the early one and the late one. This is declared first though it is due
// second, so the order found by the test must come from the times and not from the declarations.
// Without an Alarm both are Never, which keeps them out of the other tests.
static Due late([](Player& player) { return player.data["Alarm"] ? player.data["Alarm"][1].real() : Never; },
                [](Player& player) {
                    alarms.push_back(serverTime());
                    player.data.remove("Alarm");
                });
static Due early([](Player& player) { return player.data["Alarm"][0].flag() ? player.data["Alarm"][0].real() : Never; },
                 [](Player& player) {
                     alarms.push_back(serverTime());
                     player.data.set("Alarm", Value::list({0, player.data["Alarm"][1]}));
                 });

TEST_F(Calendar, WhatIsDueHappensInOrderAtItsOwnTime) {
    alarms.clear();
    double now = serverTime();
    player->data.set("Alarm", Value::list({now + 100, now + 200}));
    ask(*player, M::WS_Common_HeartBeat_Req);
    EXPECT_TRUE(alarms.empty());
    wait(500);
    ask(*player, M::WS_Common_HeartBeat_Req);
    // One request after 500 seconds makes both happen, each with serverTime() at its own moment;
    // afterwards the clock stands at now + 500 again.
    EXPECT_EQ(alarms, (std::vector{now + 100, now + 200}));
    EXPECT_EQ(serverTime(), now + 500);
}

TEST_F(Calendar, ADinnerThatNobodyHasSeenOpensAtSeven) {
    ask(*player, M::WS_Common_HeartBeat_Req);
    waitUntil(18);
    // This leads from 18:00 to noon of the next day. Seven has passed without a request, so the
    // log must carry 19:00 and not the hour of asking.
    wait(18 * Hour);
    Value newest = ask(*player, M::WS_LegionGame_GetDinnerLog_Req)["LogList"][0];  // its people sit down at once
    EXPECT_EQ(std::fmod(newest["Tm"].real() + serverZone(), Day), 19 * Hour);
}

TEST_F(Calendar, ASeasonOfAllServersEndsWhenFewPlay) {  // not at the hour at which the world began, which may be his own
    Value season = ask(*player, M::WS_CrossServer_GetData_Req)["CrossServerBaseInfo"]["BaseStateInfo"];
    EXPECT_EQ(std::fmod(season["EndTm"].real() + serverZone(), Day), 5 * Hour);
}

TEST_F(Calendar, TheSeasonOfAnEarlierWorldEndsAsAnnouncedAndTheNextOnesLastEightWeeks) {
    constexpr double Week = 7 * Day, Break = 2 * Hour;
    auto season = [&] { return ask(*player, M::WS_CrossServer_GetData_Req)["CrossServerBaseInfo"]["BaseStateInfo"]; };
    // Six seasons of four weeks make 24, so 27 weeks after the Epoch the seventh has one left.
    sharedByAll("CrossServer").set("Epoch", startOfDay(serverDay()) - 27 * Week);  // the seventh runs for another week
    sharedByAll("CrossServer").remove("ShortSeasons");
    double end = startOfDay(serverDay()) + Week;
    // Four weeks are for the season under way, eight for the two that follow. A season starts two
    // hours after the end of the one before.
    for (int weeks : {4, 8, 8}) {
        EXPECT_EQ(season()["EndTm"].real(), end);
        EXPECT_EQ(season()["StartTm"].real(), end - weeks * Week + Break);
        // An hour past the end falls into the two hours' break, where the next season must already
        // be announced.
        wait(end - serverTime() + Hour);
        end += 8 * Week;
    }
    // Seven seasons of four weeks and two of eight have ended by now.
    EXPECT_EQ(ask(*player, M::WS_CrossServer_GetData_Req)["CrossServerRankInfo"]["HistoryIdList"].size(), 9);
}

TEST_F(Calendar, ALetterWaitsForWhoStaysAwayAndThenThirtyDays) {
    auto other = enter(1002);
    auto load = [&] {
        for (M request : {M::WS_Login_Game_Req, M::WS_Login_GameComplete_Req}) ask(*other, request);
    };
    for (int absence = 0; absence < 2; absence++) {  // the second time he has seen it, and left its gift where it was
        if (!absence) sendMail(*other, "远方来信", "见字如面。", {{Type::Diamond, 0, 7}});
        for (int days = 0; days < 90; days += 15) {
            wait(15 * Day);
            ask(*player, M::WS_Common_HeartBeat_Req);
        }
        load();
        Value found = letter(*other, "远方来信");
        ASSERT_TRUE(found);
        // The thirty days count from the return, while SenderTm keeps the day of sending: 90 days
        // ago in the first round, 180 in the second.
        EXPECT_EQ(found["ExpireTm"].real(), serverTime() + 30 * Day);
        EXPECT_LT(found["SenderTm"].real(), serverTime() - 80 * Day);
    }
    // The login on day 29 must not begin another thirty days: on day 31 the letter is gone.
    wait(29 * Day);
    load();
    EXPECT_TRUE(letter(*other, "远方来信"));
    wait(2 * Day);
    EXPECT_FALSE(letter(*other, "远方来信"));
}

TEST_F(Calendar, LettersThatSayTheSameWaitAsOne) {
    auto other = enter(1002);
    for (int day = 0; day < 365; day++) sendMail(*other, "每日奖励", "请查收。", {{Type::Diamond, 0, 2}, {Type::Gold, 0, 1}});
    // The same title with another text makes another letter, so these two stay apart.
    for (auto* text : {"位列第三名。", "位列第五名。"}) sendMail(*other, "争霸奖励", text, {{Type::Diamond, 0, 1}});
    std::map<std::string, int> letters;
    Value all = ask(*other, M::WS_Mail_GetList_Req)["MailList"], daily = all.find("Title", "每日奖励");
    for (Value mail : all) letters[mail["Title"].text()]++;
    EXPECT_EQ(letters["每日奖励"], 1);
    EXPECT_EQ(letters["争霸奖励"], 2);
    EXPECT_EQ(daily["AwardList"].find("Type", Type::Diamond)["Count"].num(), 365 * 2);
    EXPECT_EQ(daily["Content"].text(), "请查收。\n同类的信共365封，奖励已合在一处。");
}

TEST_F(Calendar, VotesArePaidBackToWhoIsThere) {
    while (ask(*player, M::WS_ActivityAct_GetHeroSummonInfo_Req)["SummonInfo"]["State"].num() != 0) wait(Day);
    Value info = ask(*player, M::WS_ActivityAct_GetHeroSummonInfo_Req)["SummonInfo"];
    ask(*player, M::WS_ActivityAct_HeroSummonVote_Req,
        {{"TemplateId", info["VoteRecord"][0]["TemplateId"]}, {"VoteType", HeroSummonVoteType::Single}});
    // Two seconds after the vote closes, keepInStep() alone has to bring the letter. It is read
    // from the data, so that no request for the mail can have caused it.
    wait(info["VoteEtime"].real() - serverTime() + 2);
    player->keepInStep();
    EXPECT_TRUE(player->data["Mails"].find("Title", "神将降临"));
}

// ---- What somebody fights for stays until his result has come

struct BossHunt : Calendar {
    BossHunt() {
        befriend(*player, finder->id());
        befriend(*third, finder->id());
    }
    // Repeats the finder's campaign progress up to 200 times, since a single try needn't bring a
    // boss, and returns an empty Value if none came. The finder acts at least once in a call, even
    // while an earlier boss of his still stands.
    Value findBoss() {  // by him, on his campaign
        for (int tries = 0; tries < 200; tries++) {
            finder->did("NormalLevel", 10);
            ask(*finder, M::WS_Common_HeartBeat_Req);
            for (Value boss : ask(*player, M::WS_FriendsBoss_GetInfo_Req)["BossInfo"]["BossList"])
                if (boss["BossRoleId"].num() == finder->id()) return boss;
        }
        return {};
    }
    static Value nameOf(const Value& boss) { return {{"BossRoleId", boss["BossRoleId"]}, {"LevelIndex", boss["BossDegree"]}}; }
    static Value strike(Player& one, const Value& boss, double share) {
        return finish(one, M::WS_FriendsBoss_FightResult_Req,
                      {{"HpPercent", share}, {"HurtHp", 1000}, {"BossRoleId", boss["BossRoleId"]}, {"LevelIndex", boss["BossDegree"]}});
    }
    Ref<Player> finder = enter(1002), third = enter(1003);
};

TEST_F(BossHunt, AFriendsBossStaysForAFightUntilItsResult) {
    Value theirs;
    for (Value boss : ask(*player, M::WS_FriendsBoss_GetInfo_Req)["BossInfo"]["BossList"])
        if (boss["BossRoleId"].num() >= firstPerson) theirs = boss;
    Value found = findBoss();
    ASSERT_TRUE(theirs && found);
    for (Value boss : {theirs, found}) {  // each leaves during the fight
        wait(boss["EndTm"].real() - serverTime() - 30);
        // Waiting for the first boss may have outlasted this one, so a fresh one is sought and its
        // own end awaited.
        if (boss["BossRoleId"] == found["BossRoleId"]) boss = found = findBoss();
        wait(boss["EndTm"].real() - serverTime() - 30);
        ask(*player, M::WS_FriendsBoss_FightStart_Req, nameOf(boss));
        // Begun 30 seconds before the end, the fight is reported 60 seconds after it. EndTm must
        // come back unchanged: the boss is kept for this fight, not given more time.
        wait(90);
        player->keepInStep();
        Value result = strike(*player, boss, 1);
        EXPECT_GT(result["AwardList"].size(), 0);
        EXPECT_EQ(result["BossInfo"]["EndTm"], boss["EndTm"]);
    }

    found = findBoss();
    ask(*player, M::WS_FriendsBoss_FightStart_Req, nameOf(found));
    ask(*third, M::WS_FriendsBoss_FightStart_Req, nameOf(found));
    EXPECT_EQ(strike(*third, found, 100)["Result"].num(), 1);
    // Requests name a boss by finder and degree alone, so a new one of the same degree would be
    // taken for the fallen one that player is still fighting.
    findBoss();  // the next one mustn't be of the same form
    EXPECT_GT(strike(*player, found, 1)["AwardList"].size(), 0);
    EXPECT_TRUE(findBoss());
}

TEST_F(Calendar, WhatTheWorldBossHasNotWaitedForIsPaidBack) {
    // He enters before anything is bought, since enter() would copy player's purchases too.
    auto other = enter(1002);
    int before = player->count({Type::Diamond});
    for (M buy : {M::WS_WorldBoss_Inspire_Req, M::WS_WorldBoss_BuyFightTimes_Req, M::WS_WorldBoss_BuyFightTimes_Req}) ask(*player, buy);
    EXPECT_EQ(player->count({Type::Diamond}), before - 150);
    ask(*other, M::WS_WorldBoss_GetInfo_Req);
    for (auto [field, value] : {std::pair("FightCount", 0.0), {"FightCntCD", serverTime() + Hour}})
        other->data["WorldBoss"].set(field, value);
    for (M buy : {M::WS_WorldBoss_Inspire_Req, M::WS_WorldBoss_BuyFightTimes_Req}) ask(*other, buy);
    Value order = ask(*other, M::WS_WorldBoss_StartFight_Req)["BattleInfo"];
    finish(*other, M::WS_WorldBoss_FightResult_Req,
           {{"HpPercent", 100}, {"HurtHp", 1e9}, {"RandomSeed", order["RandomSeed"]}, {"FightCount", 0}});
    EXPECT_EQ(hear(*player, M::WS_WorldBoss_StartFight_Req)["RetCode"].num(), EErrorCode::NotOpen);
    EXPECT_EQ(letter(*player, "世界首领费用返还")["AwardList"][0]["Count"].num(), 150);
    EXPECT_FALSE(letter(*other, "世界首领费用返还"));
    // The repayment also takes the 150 out of what player counts as spent, while the other, who
    // fought, keeps his 100.
    EXPECT_EQ(player->done("SpendDiamond"), 0);
    EXPECT_EQ(other->done("SpendDiamond"), 100);

    for (int days = 0; days < 60; days += 15) {  // and the hunter's own reward waits for him, however long he is away
        wait(15 * Day);
        ask(*player, M::WS_WorldBoss_GetInfo_Req);
    }
    EXPECT_TRUE(letter(*other, "世界首领奖励"));
}

TEST_F(Calendar, TheRichestMinesAreHeldByTheStrongestAndSoonTakenAgain) {
    // Counts the places in mines that yield at least 20 Tili, and tells whether even their weakest
    // holder ranks above the lowest third of the people. The request brings the mines up to the
    // present hour first.
    auto heldByTheStrong = [&] {
        ask(*player, M::WS_MineWar_GetData_Req);
        int weakest = people, held = 0;
        for (auto& point : qoMinenodeTable)
            for (Value slot : sharedByAll("MineWar")[1]["Points"][point.id - 1]["Slots"]) {
                if (point.resOut.type != Type::Tili || point.resOut.count < 20) continue;
                held++;
                weakest = std::min(weakest, seniorityOf(slot["Id"].num()));
            }
        return std::pair(held, weakest > people / 3);
    };
    const std::pair all(5 * MINE_SLOTS, true);
    waitUntil(6);
    EXPECT_EQ(heldByTheStrong(), all);
    int news = 0;
    for (Value line : sharedByAll("MineWar")[1]["Log"]) news += line["LogTm"].real() > startOfDay(serverDay()) - Hour;
    EXPECT_LT(news, 10);  // of 30 lines: players read what has befallen them
    constexpr int Capital = 13;
    sharedByAll("MineWar")[1]["Points"][Capital - 1]["Slots"].remove(0);
    wait(Hour / 4);
    EXPECT_EQ(heldByTheStrong(), all);
}

struct Miners : Calendar {
    static constexpr int Capital = 13;
    Miners() {
        takePlaces();
        // A line that swallows what is sent lets player count as connected while he fights;
        // emptying it later stands for closing the game.
        player->line = [](const std::string&) {};
    }
    void takePlaces() {  // one of the people, whom raiders may drive out by and by, among players, who stay where they are
        for (auto& one : {player, other}) ask(*one, M::WS_MineWar_GetData_Req);
        Value capital = sharedByAll("MineWar")[1]["Points"][Capital - 1], slots = capital["Slots"];
        capital.remove("BreakRepairTm");
        slots.clear();
        for (int id : {firstPerson, enter(1003)->id(), enter(1004)->id(), enter(1005)->id()}) slots.add({{"Id", id}});
    }
    // Index counts from 1, so this is the first slot, where takePlaces() puts the one of the
    // people.
    const Value first{{"PointId", Capital}, {"PlayerId", firstPerson}, {"Index", 1}};
    int pointAfterWinning(Player& one, const Value& started) {
        Value result = finish(
            one, M::WS_MineWar_FightResult_Req, {{"RandomSeed", started["BattleInfo"]["RandomSeed"]}, {"Result", 3}, {"PointId", Capital}});
        return result["MineWarData"]["MineWarBaseInfo"]["OccupyPointId"].num();
    }
    Ref<Player> other = enter(1002);
};

TEST_F(Miners, AWonChallengeBringsThePlaceAlsoInTheMorning) {
    // 4.95 is 4:57, so six minutes later it is 5:03, and five o'clock lies between the start and
    // the result.
    waitUntil(4.95);
    // Raiders have had 17 hours since noon to change the places, so they are set anew right before
    // the fight.
    takePlaces();
    Value started = ask(*player, M::WS_MineWar_FightStart_Req, first);
    wait(6 * 60);
    player->keepInStep();
    EXPECT_EQ(pointAfterWinning(*player, started), Capital);
}

TEST_F(Miners, NobodyTakesThePlaceThatAnotherIsWinning) {
    Value started = ask(*player, M::WS_MineWar_FightStart_Req, first);
    // With the line open the place must still be his after six minutes, the very time that frees
    // it below once the line is closed.
    wait(6 * 60);
    EXPECT_EQ(hear(*other, M::WS_MineWar_FightStart_Req, first)["RetCode"].num(), EErrorCode::MineWarPointDataChanged);
    EXPECT_EQ(pointAfterWinning(*player, started), Capital);
}

TEST_F(Miners, WhoeverClosesTheGameInAFightSoonGivesThePlaceFree) {
    for (bool comesBack : {false, true}) {
        ask(*player, M::WS_MineWar_FightStart_Req, first);
        player->line = {};
        // If he stays away, six minutes must free the place. If he comes back, his login after one
        // minute must do it.
        wait(comesBack ? 60 : 6 * 60);
        if (comesBack) ask(*player, M::WS_Login_GameComplete_Req);
        EXPECT_FALSE(hear(*other, M::WS_MineWar_FightStart_Req, first)["RetCode"]) << comesBack;
        // The other has just begun a fight here himself, so he logs in anew to leave the place
        // free for the next round.
        ask(*other, M::WS_Login_GameComplete_Req);
        wait(Hour);
    }
}
