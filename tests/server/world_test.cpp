// A request is all or nothing, and each game server is a world of its own.
#include "server/host/times.h"
#include "server/legion/legions.h"
#include "server/versus/cross.h"
#include "support/server.h"
#include <climits>

using Type = ECommonAwardType;

// Puts players of several servers into one World and checks what they may see of each other, and
// that a refused request leaves no trace. settle gives a player a name, a level and a hero; arrive
// does so for a newcomer and then collects the frames pushed to him. Several tests put a handler
// of their own in the place of WS_Arena_Like_Req, to do in one request whatever they want to see
// undone, refused or kept. That table is shared by the whole process, so the fixture copies it at
// the start and the destructor puts it back.
struct Neighbours : Served {
    Neighbours() { settle(*player, "刘玄德"); }
    ~Neighbours() override { Answer::all() = answers; }

    // Gives the whole Msg, so that the caller can look at RetCode as well as at RetData.
    static Value asks(Player& one, MSG_ID request, const Value& fields = Value::record()) {
        return Value::parse(one.hear(request, fields).at(0))["Msg"];
    }
    static void settle(Player& one, const char* name) {
        // The naming must come before the level is raised, since a player of level 60 is refused
        // it with ConditionNotMet, as NamesAndHeadsHaveTheirRules shows.
        EXPECT_EQ(asks(one, MSG_ID::WS_Common_SetFirst_Req, {{"AvatarId", 10002}, {"RoleName", name}})["RetCode"].num(), 0);
        one.data["BaseInfo"].set("Level", 60);
        one.data["BaseInfo"].set("VipLevel", 10);
        one.gain({Type::Hero, 1001, 1});
        asks(one, MSG_ID::WS_Login_Game_Req);
    }
    Ref<Player> arrive(int account, int server, const char* name, std::string& heard) {
        auto one = world.enter(account, server);
        settle(*one, name);
        // Set only after settle, so heard begins empty. The string is held by reference and must
        // live as long as frames may come.
        one->line = [&heard](const std::string& frame) { heard += frame; };
        return one;
    }
    // Filled before the constructor's body and before any test can replace a handler.
    std::map<MSG_ID, Answer::Run> answers = Answer::all();
};

TEST_F(Neighbours, ARefusalLeavesNothingOfOthersEither) {
    Answer::all()[MSG_ID::WS_Arena_Like_Req] = [](Player&, const Value& ask) -> Value {
        auto other = playerOf(ask["PlayerId"].num());
        other->gain({Type::Bgz, 0, 5});
        other->push(MSG_ID::WS_Scroll_Ntf, {{"Text", "号外"}});
        shared("Board")["Lines"].add("new");
        sharedByAll("Fresh").set("Count", 1);
        World::here->enter(1003, 1);
        // The refusal comes last, when another player, both shared records, a push and a new
        // player are already touched; an earlier one would leave nothing to undo.
        if (ask["Refuse"]) refuse(EErrorCode::NotOpen);
        return {};
    };
    std::string heard;
    auto other = arrive(1002, 1, "曹孟德", heard);
    shared("Board").set("Lines", Value::list({"old"}));
    std::string before = other->data.json();

    EXPECT_EQ(refused(MSG_ID::WS_Arena_Like_Req, {{"PlayerId", other->id()}, {"Refuse", 1}}), EErrorCode::NotOpen);
    EXPECT_EQ(other->data.json(), before);
    EXPECT_EQ(shared("Board").json(), R"({"Lines":["old"]})");
    EXPECT_EQ(sharedByAll("Fresh").size(), 0);
    // The newcomer 1003 would get the id right after the other's. The accepted request below
    // proves it, for there the same id finds a player with his first gold.
    EXPECT_FALSE(playerOf(other->id() + 1));
    // The push was made before the refusal, so it must be held back until the request has
    // succeeded.
    EXPECT_EQ(heard, "");

    ask(MSG_ID::WS_Arena_Like_Req, {{"PlayerId", other->id()}});
    EXPECT_EQ(other->count({Type::Bgz}), 5);
    EXPECT_EQ(shared("Board")["Lines"].size(), 2);
    EXPECT_EQ(playerOf(other->id() + 1)->count({Type::Gold}), 50000);
    EXPECT_NE(heard.find("号外"), heard.npos);
}

TEST_F(Neighbours, WhatCouldNotBeReadAgainIsRefused) {
    Answer::all()[MSG_ID::WS_Arena_Like_Req] = [](Player& player, const Value& ask) -> Value {
        player.data.set("Kept", ask["Kept"]);
        return {};
    };
    Value deep = 1;
    // Wraps 1 in DeepestRead lists; kept in the player's data it lies one level deeper still. The
    // other bad value is simply long, 5 << 20 or 5,242,880 letters.
    for (int i = 0; i < Value::DeepestRead; i++) deep = Value::list({deep});
    for (const Value& bad : {deep, Value(std::string(5 << 20, 'a'))}) {
        EXPECT_EQ(refused(MSG_ID::WS_Arena_Like_Req, {{"Kept", bad}}), EErrorCode::NotSaved);
        EXPECT_FALSE(player->data["Kept"]);
    }
}

TEST_F(Neighbours, OnlyThoseOfOneServerMeet) {
    std::string near, far;
    auto neighbour = arrive(1002, 1, "曹孟德", near), stranger = arrive(1001, 20, "孙仲谋", far);
    auto names = [](const Value& answer, const char* name) { return answer.json().find(name) != std::string::npos; };
    // The order counts: the player enters the arena before his neighbour, who comes right behind
    // him, while the stranger starts the ranks of server 20 afresh and stands where the player
    // does.
    for (auto& one : {player, neighbour, stranger}) asks(*one, MSG_ID::WS_Arena_GetData_Req);
    auto rankOf = [](Player& one) { return one.show("SelfArenaInfo")["ArenaBaseInfo"]["Rank"].num(); };
    EXPECT_EQ(rankOf(*neighbour), rankOf(*player) + 1);
    EXPECT_EQ(rankOf(*stranger), rankOf(*player));

    for (auto& [request, fields] : {std::pair<MSG_ID, Value>{MSG_ID::WS_Rank_Comm_Req, {{"RankType", ERankType::Level}}},
                                    {MSG_ID::WS_Friends_Search_Req, {{"RoleName", "刘玄德"}}}}) {
        EXPECT_TRUE(names(asks(*neighbour, request, fields), "刘玄德")) << nameOf(request);
        EXPECT_FALSE(names(asks(*stranger, request, fields), "刘玄德")) << nameOf(request);
    }
    ask(MSG_ID::WS_Chat_Send_Req, {{"ChatType", EChatType::EWorld}, {"ChatMsg", "谁敢一战"}});
    EXPECT_NE(near.find("谁敢一战"), near.npos);
    EXPECT_EQ(refused(MSG_ID::WS_Friends_Apply_Req, {{"PlayerId", stranger->id()}}), EErrorCode::InvalidId);
    EXPECT_EQ(refused(MSG_ID::WS_Chat_Send_Req, {{"ChatType", EChatType::EPrivate}, {"ChatMsg", "久仰"}, {"TargetId", stranger->id()}}),
              EErrorCode::InvalidId);
    EXPECT_EQ(far, "");

    leadBestLegion(*player);  // those who meet him across servers see his own legion
    // From here to the end of the test the calls are made as on server 20. The player's own legion
    // is still found by his id, but the first in the list there is led by somebody else.
    OnServer there(20);
    EXPECT_EQ(legionOf(player->id()).leader(), player->id());
    EXPECT_NE(legions().front().leader(), player->id());
}

TEST_F(Neighbours, AMineLostUnderAStrangersEyesIsPaidAtHome) {
    constexpr int Abroad = 2, Farm = 1;
    std::string heard;
    auto holder = arrive(1002, Abroad, "孙仲谋", heard);
    transact([&] { settleAtMine(*playerOf(holder->id()), Farm, serverTime()); });
    auto holds = [&] {
        return ask(MSG_ID::WS_MineWar_CrossServerPointData_Req, {{"ServerId", Abroad}, {"PointId", Farm}}).json().find("孙仲谋") !=
               std::string::npos;
    };
    ASSERT_TRUE(holds());
    // Each look is a request from server 1, and the holder himself asks nothing meanwhile, so the
    // mine must be lost through the stranger's looks. The bound of 200 looks, 800 hours, keeps a
    // mine that is never lost from looping for ever.
    for (int looks = 0; looks < 200 && holds(); looks++) moveClock(4 * Hour * 1000LL);
    ASSERT_FALSE(holds());

    asks(*holder, MSG_ID::WS_Common_HeartBeat_Req);
    Value letter = asks(*holder, MSG_ID::WS_Mail_GetList_Req)["RetData"]["MailList"].find("Title", "据点失守");
    EXPECT_EQ(letter["AwardList"].size(), 1);
}

TEST_F(Neighbours, ANewServerBeginsItsOwnContest) {
    auto settled = [](Player& one) {
        int count = 0;
        Value answer = Value::parse(one.hear(MSG_ID::WS_ActivityOpenSer_GetData_Req, Value::record()).at(0));
        for (Value category : answer["Msg"]["RetData"]["ActivityOp"]["RankActList"]) count += category["State"].num();
        return count;
    };
    EXPECT_EQ(settled(*player), 0);
    moveClock(4 * 86400'000LL);
    EXPECT_GT(settled(*player), 0);
    // Server 20 is entered only after the four days, so its contest must count from then and not
    // from the age of the world.
    EXPECT_EQ(settled(*world.enter(1001, 20)), 0);
}

TEST_F(Neighbours, ChangesNeverStickToAKeptRecord) {
    Answer::all()[MSG_ID::WS_Arena_Like_Req] = [](Player& player, const Value&) {
        player.gain({Type::Gold, 0, 1});
        // Hands out the kept record itself as the answer. The gold makes the server add Wealth to
        // that answer, and none of it may end up in Board.
        return shared("Board");
    };
    EXPECT_TRUE(ask(MSG_ID::WS_Arena_Like_Req)["Wealth"]);
    EXPECT_EQ(shared("Board").size(), 0);

    player->gain({Type::Gold, 0, 1});
    EXPECT_EQ(ask(MSG_ID::WS_ForKing_WinResult_Req).size(), 0);  // nobody has won yet
}

TEST_F(Served, MoneyAndCountersStopAtTheirEnd) {
    // Two gains make 4,000,000,000, more than an int holds, so the purse stops at 2,147,483,647,
    // and paying leaves 147,483,647. The second round is needed for the counter: one payment of
    // 2,000,000,000 still fits, two do not.
    for (int round = 0; round < 2; round++) {
        player->gain({{Type::Gold, 0, 2'000'000'000}, {Type::Gold, 0, 2'000'000'000}});
        EXPECT_EQ(player->count({Type::Gold}), INT_MAX);
        player->pay({Type::Gold, 0, 2'000'000'000});
    }
    EXPECT_EQ(player->done("SpendGold"), INT_MAX);
}

TEST_F(Neighbours, NamesAndHeadsHaveTheirRules) {
    EXPECT_EQ(refused(MSG_ID::WS_Common_SetFirst_Req, {{"AvatarId", 10001}, {"RoleName", "刘皇叔"}}), EErrorCode::ConditionNotMet);
    player->data["BaseInfo"].set("Level", 1);
    // At level 1 the request is accepted again, but a player who has a name keeps it.
    EXPECT_EQ(ask(MSG_ID::WS_Common_SetFirst_Req, {{"AvatarId", 10001}, {"RoleName", "刘皇叔"}})["BaseInfo"]["RoleName"].text(), "刘玄德");
    // 1001 is the hero that settle gave him; 2001 was never given, and a negative id must be
    // refused like any other that is not his.
    for (auto [head, his] : {std::pair(1001, true), {10001, true}, {2001, false}, {-77, false}})
        EXPECT_EQ(refused(MSG_ID::WS_Common_SetHeadId_Req, {{"HeadId", head}}) == 0, his) << head;
    EXPECT_EQ(refused(MSG_ID::WS_Common_ProcessTracking_Req, {{"ProcessId", std::string(5000, 'a')}}), EErrorCode::BadRequest);
}
