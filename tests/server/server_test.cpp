/*
 * Puts requests to a served player and compares the answers, the frames and his record with what
 * the rules promise. Some tests swap handlers of their own into the global table of answers, to
 * see what the server does around any handler: telling changes, undoing refused requests and
 * paying a repeated fight once. The rest use the real handlers for stamina, levels, awards, names
 * and notices. Time passes only by moveClock(), so waits of hours or days cost nothing. What a
 * player gains directly is told in his next answer, which is why many tests make a harmless
 * request just to collect it.
 */
#include "rules/common/constants.h"
#include "server/host/Guest.h"
#include "server/people/contests.h"
#include "server/people/people.h"
#include "support/server.h"
#include <algorithm>
#include <set>

struct Feature : Served {  // of the tests' own
    Feature() {
        Answer::all()[MSG_ID::WS_Arena_FightResult_Req] = [](Player& player, const Value& ask) -> Value {
            player.gain({{ECommonAwardType::Bgz, 0, 100}, {ECommonAwardType::Item, 2041601, 2}});
            player.today("Arena").set("Fights", player.today("Arena")["Fights"].num() + 1);
            player.did("ArenaFight");
            return {{"Result", ask["Result"]}};
        };
        // Takes the price first and refuses afterwards, so that a refusal has something to undo.
        Answer::all()[MSG_ID::WS_Arena_Reset_Req] = [](Player& player, const Value&) -> Value {
            player.pay({{ECommonAwardType::Bgz, 0, 60}, {ECommonAwardType::Item, 2041601, 1}});
            if (player.own("Arena")["Closed"].flag()) refuse(EErrorCode::NotOpen);
            return {};
        };
        // Gains first and then throws an ordinary exception, which is no refusal by the rules.
        Answer::all()[MSG_ID::WS_Arena_Like_Req] = [](Player& player, const Value&) -> Value {
            player.gain({ECommonAwardType::Bgz, 0, 1000});
            throw std::runtime_error("a fault of the feature");
        };
        Answer::all().erase(MSG_ID::WS_Arena_GetData_Req);
    }
    // The table is shared by the whole process, so the handlers of other tests have to be put
    // back.
    ~Feature() override { Answer::all() = before; }
    // This initialiser runs before the constructor's body and therefore still sees the table
    // without the changes made there.
    std::map<MSG_ID, Answer::Run> before = Answer::all();
};

TEST_F(Feature, GainsAndPricesAreToldByThemselves) {
    Value data = ask(MSG_ID::WS_Arena_FightResult_Req, {{"Result", 3}});
    EXPECT_EQ(data["Result"].num(), 3);
    EXPECT_EQ(data["Wealth"]["Bgz"].num(), 100);
    EXPECT_EQ(data["DataChange"].json(),
              R"({"BagEquip":{},"BagItem":{"New":[{"Count":2,"TemplateId":2041601}]},"EquipFrag":{},"Hero":{},"HeroFrag":{}})");

    // He pays 60 of his 100 and one of his two items. What is left of the item is told as an
    // update.
    data = ask(MSG_ID::WS_Arena_Reset_Req);
    EXPECT_EQ(data["Wealth"]["Bgz"].num(), 40);
    EXPECT_EQ(data["DataChange"]["BagItem"].json(), R"({"Update":[{"Count":1,"TemplateId":2041601}]})");

    // 40 + 20 is exactly the price again. The last item goes with it, so its id is told as
    // deleted, and 60 + 60 have been spent in all.
    player->gain({ECommonAwardType::Bgz, 0, 20});
    EXPECT_EQ(ask(MSG_ID::WS_Arena_Reset_Req)["DataChange"]["BagItem"].json(), R"({"Del":[2041601]})");
    EXPECT_EQ(player->done("SpendBgz"), 120);
}

TEST_F(Feature, ARefusalLeavesEverythingAsItWas) {
    ask(MSG_ID::WS_Arena_FightResult_Req);
    player->own("Arena").set("Closed", true);
    std::string before = player->data["Wealth"].json() + player->data["BagItemList"].json();
    EXPECT_EQ(refused(MSG_ID::WS_Arena_Reset_Req), EErrorCode::NotOpen);  // after he has paid
    // The 1000 gained before the exception may not stay, and the client hears a plain error code.
    EXPECT_EQ(refused(MSG_ID::WS_Arena_Like_Req), EErrorCode::ConditionNotMet);
    player->gain({ECommonAwardType::Bgz, 0, -100});
    EXPECT_EQ(refused(MSG_ID::WS_Arena_GetData_Req), EErrorCode::NotOpen);  // unknown to the server
    EXPECT_EQ(player->data["Wealth"].json() + player->data["BagItemList"].json(), before);
    EXPECT_TRUE(player->own("Arena")["Closed"].flag());
}

// A repeated request with the same seed gets the first frame again and no second payment, even
// after a save in between. With seed 8 it counts as another fight, and 100 becomes 200.
TEST_F(Feature, TheSameFightIsPaidOnce) {
    Value won = {{"Result", 3}, {"RandomSeed", 7}};
    ask(MSG_ID::WS_Arena_FightResult_Req, won);
    std::string first = frames[0];
    world.save();
    ask(MSG_ID::WS_Arena_FightResult_Req, won);
    EXPECT_EQ(frames[0], first);
    EXPECT_EQ(player->count({ECommonAwardType::Bgz}), 100);
    ask(MSG_ID::WS_Arena_FightResult_Req, {{"Result", 3}, {"RandomSeed", 8}});
    EXPECT_EQ(player->count({ECommonAwardType::Bgz}), 200);
}

TEST_F(Feature, AMorningLaterTheDayIsNew) {
    int day = serverDay();
    ask(MSG_ID::WS_Arena_FightResult_Req);
    // Goes hour by hour, so that the day's counts are checked up to its last hour. The limit of 25
    // ends the loop if the day never changes.
    for (int hours = 0; serverDay() == day && hours < 25; hours++) {
        EXPECT_EQ(player->today("Arena")["Fights"].num(), 1);
        EXPECT_EQ(player->doneToday("ArenaFight"), 1);
        moveClock(3600 * 1000);
    }
    // In the server's zone the new day has to begin at five in the morning. The lifetime count of
    // done() goes on across it, while today's starts from 0.
    EXPECT_EQ((int(serverTime()) + serverZone()) / 3600 % 24, 5);
    EXPECT_EQ(player->today("Arena")["Fights"].num(), 0);
    EXPECT_EQ(player->doneToday("ArenaFight"), 0);
    EXPECT_EQ(player->done("ArenaFight"), 1);
}

TEST_F(Served, StaminaGrowsBack) {
    player->data["BaseInfo"].set("Level", 51);
    ask(MSG_ID::WS_Common_HeartBeat_Req);
    player->own("Wealth").set("Tili", 148);
    ask(MSG_ID::WS_Common_HeartBeat_Req);
    // After 299 seconds there is nothing yet, after 301 there is one point. An hour more would
    // bring twelve, but at this level it stops at 150.
    moveClock(299'000);
    EXPECT_EQ(ask(MSG_ID::WS_Common_HeartBeat_Req)["Wealth"]["Tili"].num(), 148);
    moveClock(2'000);
    EXPECT_EQ(ask(MSG_ID::WS_Common_HeartBeat_Req)["Wealth"]["Tili"].num(), 149);
    moveClock(3600'000);
    EXPECT_EQ(ask(MSG_ID::WS_Common_HeartBeat_Req)["Wealth"]["Tili"].num(), 150);
}

// Two of the same hero make one hero and fragments, while two of the same piece make two pieces
// with ids of their own.
TEST_F(Served, HeroesAndEquipmentComeWithAllThatClientsRead) {
    player->gain({ECommonAwardType::Hero, 1001, 2});
    player->gain({ECommonAwardType::Item, 1010101, 2});
    Value changes = ask(MSG_ID::WS_Common_SetSex_Req)["DataChange"];
    Value hero = changes["Hero"]["New"][0], equip = changes["BagEquip"]["New"][0];
    EXPECT_EQ(hero["HeroAttr"].size(), EAttrType::MaxNum);
    EXPECT_GT(hero["HeroBaseInfo"]["FV"].num(), 0);
    EXPECT_EQ(changes["HeroFrag"]["New"][0]["TemplateId"].num(), 1001);  // the second one
    EXPECT_GT(equip["FV"].num(), 0);
    EXPECT_NE(equip["EquipId"].num(), changes["BagEquip"]["New"][1]["EquipId"].num());

    player->hero(1001)["HeroBaseInfo"].set("Level", 30);  // whoever sets one thing gets all that follows from it
    Value grown = ask(MSG_ID::WS_Common_SetSex_Req)["DataChange"]["Hero"]["Update"];
    ASSERT_EQ(grown.size(), 1);
    EXPECT_GT(grown[0]["HeroBaseInfo"]["FV"].num(), hero["HeroBaseInfo"]["FV"].num());
}

TEST_F(Feature, WhatHeOwnsIsToldInTheNextAnswerWhateverItIsAbout) {
    Answer::all()[MSG_ID::WS_Arena_GetData_Req] = [](Player&, const Value&) -> Value {  // another's, under the names of his own
        return {{"HeroList", Value::list({{{"HeroBaseInfo", {{"TemplateId", 2002}}}}})}, {"BaseInfo", {{"Level", 70}}}};
    };
    player->gain({ECommonAwardType::Hero, 1001, 1});
    // Tells the hero as new beforehand, so that the changes in the loop come as updates.
    ask(MSG_ID::WS_Common_SetSex_Req);
    int level = 10;
    // The levels 11, 12 and 13 have to arrive in answers about other things, even where the answer
    // itself brings a HeroList and BaseInfo of somebody else.
    for (MSG_ID request : {MSG_ID::WS_Mail_GetList_Req, MSG_ID::WS_Common_HeartBeat_Req, MSG_ID::WS_Arena_GetData_Req}) {
        player->gain({ECommonAwardType::Diamond, 0, 50});
        player->hero(1001)["HeroBaseInfo"].set("Level", ++level);
        Value answer = ask(request);
        EXPECT_EQ(answer["Wealth"]["Diamond"].num(), player->count({ECommonAwardType::Diamond})) << nameOf(request);
        EXPECT_EQ(answer["DataChange"]["Hero"]["Update"][0]["HeroBaseInfo"]["Level"].num(), level) << nameOf(request);
    }
}

TEST_F(Served, ANewLevelIsTold) {
    player->gain({ECommonAwardType::RoleExp, 0, 25});
    ask(MSG_ID::WS_Common_HeartBeat_Req);
    // Each notice has to come exactly once among the frames of that one request.
    for (MSG_ID fetch : {MSG_ID::WS_SyncData_UpgradeInfo_Req, MSG_ID::WS_MainTask_GetData_Req})  // it has achieved a task
        EXPECT_EQ(std::ranges::count(frames, frame(MSG_ID::WS_SyncData_Ntf, {{"SyncId", fetch}})), 1) << nameOf(fetch);
    EXPECT_EQ(ask(MSG_ID::WS_SyncData_UpgradeInfo_Req)["BaseInfo"]["Level"].num(), 3);
    EXPECT_EQ(frames.size(), 1u);
    // Here the level rises between the notice and the question, and the answer has to go by the
    // new level.
    player->gain({ECommonAwardType::RoleExp, 0, 1000});  // and the next just before he asks
    EXPECT_EQ(ask(MSG_ID::WS_SyncData_UpgradeInfo_Req)["CapacityInfo"]["Tili"].num(), TILI_BASE_VALUE + player->level() - 1);
}

TEST_F(Served, EachAwardIsPaidOnce) {
    using M = MSG_ID;
    player = world.enter(guest().account, 1);
    auto beActive = [&] { player->today("Activeness").set("Active", 100); };
    // Each row names a request, its fields and, where needed, a step that makes the award fall
    // due. Without such a step the award is there from the start.
    const struct {
        M claim;
        Value fields;
        Function<void()> fallDue;
    } awards[] = {
        {M::WS_Arena_Like_Req, {{"PlayerId", player->id()}}, [&] { enterArena(*player, 1); }},
        {M::WS_LegionGame_Welfare_Req},
        {M::WS_ShopKing_GetAward_Req, {{"ShopIndex", 1}}},
        {M::WS_TargetTask_Award_Req, {{"TaskId", 100001}}},
        {M::WS_ActivityAct_LoginVip_Req, {}, beActive},
        {M::WS_ActivityGm_DailyActive_Req, {{"ActId", ask(M::WS_ActivityGm_GetData_Req)["DailyActive"][0]["ActId"]}}, beActive},
        {M::WS_ActivityGm_FundAward_Req, {{"Level", 10}}, [&] { ask(M::WS_ActivityGm_FundBuy_Req); }},
        {M::WS_ActivityGm_GetRobTreasureBox_Req, {{"ActId", 5234}, {"Index", 1}}, [&] { player->today("RobTreasure").set("Draws", 10); }},
    };
    auto wealth = [&] { return player->data["Wealth"].json() + player->data["BagItemList"].json() + player->data["HeroFragList"].json(); };
    for (auto& [claim, fields, fallDue] : awards) {
        SCOPED_TRACE(nameOf(claim));
        if (fallDue) fallDue();
        // Taken after fallDue, as that may cost something itself, such as buying the fund.
        std::string before = wealth();
        ask(claim, fields);
        std::string paid = wealth();
        EXPECT_NE(paid, before);
        EXPECT_GT(refused(claim, fields), 0);
        // A new login may not open the award again.
        ask(M::WS_Login_Game_Req);
        EXPECT_GT(refused(claim, fields), 0);
        EXPECT_EQ(wealth(), paid);
    }
}

TEST_F(Served, NamesAreTakenOnce) {
    auto other = world.enter(1002, 1);
    other->hear(MSG_ID::WS_Common_SetFirst_Req, {{"AvatarId", 10001}, {"RoleName", "貂蝉"}});
    EXPECT_EQ(refused(MSG_ID::WS_Common_SetFirst_Req, {{"AvatarId", 10002}, {"RoleName", "貂蝉"}}), EErrorCode::NameUsed);
    EXPECT_EQ(errorText(refused(MSG_ID::WS_Common_SetFirst_Req, {{"AvatarId", 10002}, {"RoleName", "九个汉字的名字太长"}})),
              "名称长度不符合规定！");
    ask(MSG_ID::WS_Common_SetFirst_Req, {{"AvatarId", 10002}, {"RoleName", "吕布"}});
    // The first change of name after the choice is free. The next has to wait 48 hours and then
    // takes an item, which is why the two refusals carry different codes.
    EXPECT_EQ(ask(MSG_ID::WS_Common_SetRoleName_Req, {{"RoleName", "吕奉先"}})["BaseInfo"]["RoleName"].text(), "吕奉先");
    EXPECT_EQ(refused(MSG_ID::WS_Common_SetRoleName_Req, {{"RoleName", "奉先"}}), EErrorCode::ConditionNotMet);  // for two days
    moveClock(48 * 3600'000);
    EXPECT_EQ(refused(MSG_ID::WS_Common_SetRoleName_Req, {{"RoleName", "奉先"}}), EErrorCode::NotEnoughItem);
    player->gain({ECommonAwardType::Item, 2041001, 1});
    ask(MSG_ID::WS_Common_SetRoleName_Req, {{"RoleName", "奉先"}});
    EXPECT_EQ(player->count({ECommonAwardType::Item, 2041001}), 0);
}

TEST_F(Served, NobodyIsCalledLikeARival) {
    std::set<std::string> names;
    // If two of them shared a name, the set would be smaller than their number.
    for (int id = firstPerson; id < firstPerson + people; id++) names.insert(personInfo(id)["RoleName"].text());
    EXPECT_EQ(int(names.size()), people);
    EXPECT_EQ(refused(MSG_ID::WS_Common_SetFirst_Req, {{"AvatarId", 10002}, {"RoleName", *names.begin()}}), EErrorCode::NameUsed);
}

TEST_F(Served, NoticesComeAtOnceOrAfterTheAnswer) {
    std::string heard;
    // Without a line the notice is dropped and not kept for later, so heard below holds the second
    // one alone.
    player->push(MSG_ID::WS_Scroll_Ntf, {{"Text", "lost"}});  // he isn't there
    player->line = [&](const std::string& frame) { heard += frame; };
    player->push(MSG_ID::WS_Scroll_Ntf, {{"Text", "号外"}});
    EXPECT_EQ(heard, frame(MSG_ID::WS_Scroll_Ntf, {{"RetData", {{"Text", "号外"}}}}));
}
