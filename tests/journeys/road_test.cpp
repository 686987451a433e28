// The whole road with the real client, the real server and sockets between them; the test does what the windows' buttons do.
#include "base/files.h"
#include "base/log.h"
#include "client/online/msg_Sync.h"
#include "client/online/qoWsMsgHandler.h"
#include "client/player/msg_Common.h"
#include "features/battle/qoCombatSystem.h"
#include "features/battle/view/combatWindow.h"
#include "features/campaign/campaign.h"
#include "features/campaign/msg_GameLevel.h"
#include "features/campaign/qoWarPathHandler.h"
#include "features/lineup/qoFormation.h"
#include "features/shop/msg_Vip.h"
#include "features/shop/shop.h"
#include "rules/common/settings.h"
#include "server/heroes/heroes.h"
#include "server/modes/campaign.h"
#include "server/people/others.h"
#include "support/road.h"

// Follows one player through three entries: the first, still without a name, one after a logout,
// and one after stop() and start(). Reports is unchanged by the second entry and gains a key with
// the third.
TEST_F(Road, FromTheFirstStartToTheLogout) {
    enroll("liubei");
    enter();
    EXPECT_EQ(g_Self->getName(), "");
    WS_Common_SetFirst_Req(10002, "刘玄德");
    WS_Common_ProcessTracking_Req(EProcessTracking::FirstRoleNameEnd);
    ASSERT_TRUE(play([] { return g_Self->getName() == "刘玄德"; }));

    int asked = 0;
    // The old handler is kept and called by the new one, or the server would no longer hear this
    // line.
    auto counted = server->lines()[0]->onMessage;
    server->lines()[0]->onMessage = [&](std::string_view text) {
        asked += text.find(std::to_string(int(MSG_ID::WS_Common_HeartBeat_Req))) != text.npos;
        counted(text);
    };
    // 110 seconds bring no heartbeat and ten more bring exactly one, so it falls due after about
    // two minutes.
    moveClock(110'000);
    pass(4);
    EXPECT_EQ(asked, 0);
    moveClock(10'000);
    pass(4);
    EXPECT_EQ(asked, 1);

    WS_Login_Out_Req();
    ASSERT_TRUE(play([] { return g_GameStateMachine.getCurrStateId() == GameState_Login; }));
    EXPECT_FALSE(g_Self);
    EXPECT_TRUE(g_Login.curserver);  // still logged in: the start button is enough
    enter();
    EXPECT_EQ(g_Self->getName(), "刘玄德");

    EXPECT_EQ(server::sharedByAll("Reports").json(), R"({"1":1,"3":1})");
    stop();
    start();  // the next day: by itself, with the token of the last login
    EXPECT_TRUE(g_Login.isLoggingIn());
    enter();
    EXPECT_EQ(g_Self->getName(), "刘玄德");
    EXPECT_EQ(server::sharedByAll("Reports").json(), R"({"1":1,"2":1,"3":1})");
    EXPECT_EQ(g_Login.getLocalAccount().size(), 1);
}

// touch() and type() name a window and a control in it. The path links/0/link is whatever link
// comes first at that moment, so the same touch registers, passes over the phone and later
// switches the account.
TEST_F(Road, ByTouchesAlone) {
    touch("Account", "links/0/link");  // a quick registration, with the name that is proposed
    type("Account", "field2", "taoyuan3");
    touch("Account", "main");
    touch("Account", "links/0/link");  // no phone
    touch("ServerNotice", "close");
    touch("Login", "start");
    for (int line = 0; line < 3; line++) touch("GuideTitle", "btnTouch");
    ASSERT_TRUE(play([] { return frontWindow() && frontWindow()->name == "Combat"; }));
    leaveCombat();  // the first battle has a test of its own: the story goes on without it
    for (int line = 0; line < 3; line++) touch("GuideTitle", "btnTouch");
    touch("RoleCreate", "woman");
    EXPECT_FLOAT_EQ(findNode(frontWindow(), "marker")->y, findNode(frontWindow(), "woman")->y);
    touch("RoleCreate", "create");
    touch("MessageBox", "right");
    ASSERT_TRUE(play([] { return frontWindow()->name == "ShowNewRole"; }));
    pass(2);  // his entrance
    stage.tap({60, 60});
    ASSERT_TRUE(play([] { return frontWindow()->name == "GuideXianzi"; }));
    EXPECT_EQ(g_Self->getAvatarId(), 10001);

    server->kick(g_Self->getPlayerId());  // and in again, with an account of his own
    touch("Login", "account");
    touch("Account", "links/0/link");  // switches the account
    type("Account", "field1", "x");
    type("Account", "field2", "taoyuan3");
    touch("Account", "main");
    EXPECT_TRUE(play([this] { return bubbled("账号或密码错误"); }));
}

// The capture begins before the login, where ticket and password are used. The login request must
// be found in the log, or the absence of the secrets would prove nothing.
TEST_F(Road, SecretsStayOutOfTheLog) {
    v_PutoutLog = true;
    testing::internal::CaptureStderr();
    enroll("liubei");
    enter();
    std::string log = testing::internal::GetCapturedStderr();
    v_PutoutLog = false;
    EXPECT_NE(log.find("WS_Login_Game_Req"), log.npos);
    for (const std::string& secret : {std::string("taoyuan3"), g_Login.ticket, qoGlobalUtil::getUserToken(),
                                      settings()["keys"]["appSecret"].text(), settings()["keys"]["address"].text()}) {
        // An empty text is found at position 0 of any log, so an empty secret would be reported as
        // a leak.
        ASSERT_FALSE(secret.empty());
        EXPECT_EQ(log.find(secret), log.npos);
    }
}

// Counts the loading pictures in the tree from this node down, hidden ones included. The
// comparison gives 1 or 0 for the node itself.
static int ringsIn(const Node& node) {
    auto* image = dynamic_cast<const Image*>(&node);
    int rings = image && image->path == "image/common/loading.png";
    for (auto& child : node.children()) rings += ringsIn(*child);
    return rings;
}

// Two outages follow each other: the line breaks in the middle of a message, then the whole server
// goes and returns with the same port and database. Both times the wait window must stay in front
// with a single ring and go away by itself, and the player must still be in the game.
TEST_F(Road, ALostConnectionComesBack) {
    enroll("liubei");
    enter();
    g_GameData.set("battleRecordList", "the client's own");
    server->lines()[0]->breakOff("{\"Header\":{\"Ms");
    ASSERT_TRUE(play([] { return frontWindow() && frontWindow()->name == "WsConnectWait"; }));
    EXPECT_EQ(server->lines().size(), 0u);
    pass(2);
    EXPECT_EQ(server->lines().size(), 0u);  // the first try comes after three seconds
    EXPECT_EQ(ringsIn(*stage.root), 1);
    showRoleCreateWnd();  // as a battle's end does by itself
    EXPECT_EQ(frontWindow()->name, "WsConnectWait");
    ASSERT_TRUE(play([] { return !frontWindow() || frontWindow()->name != "WsConnectWait"; }));
    hideRoleCreateWnd();
    EXPECT_EQ(g_GameData["battleRecordList"].text(), "the client's own");
    WS_SyncData_UpgradeInfo_Req();  // and he is known again
    // The old value is removed so that its return can only come from an answer. The test counts on
    // none being handled before play() runs.
    g_GameData.remove("CapacityInfo");
    EXPECT_TRUE(play([] { return bool(g_GameData["CapacityInfo"]); }));

    int port = server->port();  // the whole server goes, and comes back
    server = nullptr;
    pass(20);
    EXPECT_EQ(frontWindow()->name, "WsConnectWait");
    EXPECT_EQ(ringsIn(*stage.root), 1);
    server = std::make_unique<server::Server>(home + "standIn.db", std::vector{port});
    ASSERT_TRUE(play([] { return !frontWindow() || frontWindow()->name != "WsConnectWait"; }, 10));
    EXPECT_EQ(g_GameStateMachine.getCurrStateId(), GameState_Scene);
}

// A wrong ticket makes the payment fail while the player stays in the game. The diamonds are
// counted before both tries, so exactly 600 more at the end means that the failed one gave
// nothing.
TEST_F(Road, APurchaseIsPaidToAServerElsewhere) {
    enroll("liubei");
    enter();
    int diamonds = g_GameData["Wealth"]["Diamond"].num();
    std::string ticket = std::exchange(g_Login.ticket, "somebody else's");
    buyOffer(10300);
    touch("MessageBox", "right");
    ASSERT_TRUE(play([this] { return bubbled("支付失败，请稍后再试"); }));
    g_Login.ticket = ticket;
    buyOffer(10300);
    touch("MessageBox", "right");
    ASSERT_TRUE(play([&] { return g_GameData["Wealth"]["Diamond"].num() == diamonds + 600; }));
    EXPECT_TRUE(std::ranges::any_of(g_Self->kDataChange.awardList, [](auto& gain) {
        return gain.type == ECommonAwardType::Diamond && gain.count == 600;
    }));
}

// The server carries out the request but doesn't answer, so the client has to learn afterwards
// that the name is already his.
TEST_F(Road, ANameWhoseAnswerWasLostIsHis) {
    enroll("liubei");
    enter();
    showRoleCreateWnd();
    server->silentTo = MSG_ID::WS_Common_SetFirst_Req;
    touch("RoleCreate", "create");
    touch("MessageBox", "right");
    EXPECT_TRUE(play([] { return frontWindow()->name == "ShowNewRole"; }, 20));  // on a new line
}

TEST_F(Road, WhoIsKickedIsBackAtTheLogin) {
    enroll("liubei");
    enter();
    server->kick(g_Self->getPlayerId());
    ASSERT_TRUE(play([] { return !g_Self; }));
    EXPECT_TRUE(bubbled("你已被踢线！[4031]"));
    ASSERT_TRUE(play([] { return bool(g_Login.areaInfo); }));
    // The answer is handed straight to the handler once g_Self is gone. It must be dropped, or the
    // 5 would stand in the data of a player who has left.
    g_WsMsgHandler->receive(frame(MSG_ID::WS_Common_HeartBeat_Ack, {{"RetData", {{"Wealth", {{"Gold", 5}}}}}}));  // comes too late
    EXPECT_NE(g_GameData["Wealth"]["Gold"].num(), 5);
}

TEST_F(Road, WhoIsNotLetInAgainIsBackAtTheLogin) {
    enroll("liubei");
    enter();
    // The way back in uses the selected server, so changing it before the break turns the
    // reconnection into a refusal.
    g_Login.selectServerId = 8;  // closed while he was away
    server->lines()[0]->breakOff();
    ASSERT_TRUE(play([] { return !g_Self; }));
    EXPECT_EQ(frontWindow()->name, "Login");
    EXPECT_TRUE(bubbled("服务登录关闭中，请稍后重新尝试！[4050]"));
}

TEST_F(Road, WhoIsKickedGetsBackInByTheStartButton) {
    enroll("liubei");
    enter();
    g_Login.ticket = "one that another login has replaced";
    server->kick(g_Self->getPlayerId());
    ASSERT_TRUE(play([] { return !g_Self; }));
    // The loop ends early if one tap was enough. A notice that covers the login window is put away
    // first, since the start button lies beneath it.
    for (int tap = 0; tap < 2 && !g_Self; tap++) {  // the first logs his account in again
        pass(1);
        if (frontWindow()->name == "ServerNotice") frontWindow()->onBack();
        touch("Login", "start");
        pass(5);
    }
    EXPECT_TRUE(g_Self);
}

TEST_F(Road, WhoLeavesOnABrokenLineIsStillLoggedIn) {
    enroll("guanyu");
    enter();
    server->lines()[0]->breakOff("{");
    pass(0.1);
    // The line is already broken and no new one is up yet, so the logout can't be delivered at
    // once. He must still get out within 20 seconds, and his ticket must remain.
    WS_Login_Out_Req();
    ASSERT_TRUE(play([] { return !g_Self; }, 20));
    pass(1);
    EXPECT_FALSE(g_Login.ticket.empty());
}

TEST_F(Road, AnIdleClientIsToldWithinSeconds) {
    enroll("liubei");
    enter();
    pass(1);
    // The change is made on the server without a request from the client. Three seconds are far
    // less than the two minutes before a heartbeat, so the news can't wait for one.
    transact([] { playerOf(g_Self->getPlayerId())->did("DailySign"); });
    EXPECT_TRUE(play([] { return g_GameData["ActivityAct"]["DailySign"]["SignToday"].flag(); }, 3));
}

TEST_F(Road, WhoeverHasJustGoneWasSeenJustNow) {
    enroll("liubei");
    enter();
    int id = int(g_Self->getPlayerId());
    // Three hours pass between entering and leaving, so a LastTm written at the entry would be
    // 10800 seconds old instead of less than 60. LastTm includes the zone's offset, which is taken
    // off before comparing.
    moveClock(3 * 3600'000);
    server->lines()[0]->breakOff("{");
    EXPECT_TRUE(play([id] { return !isOnline(id); }));
    EXPECT_LT(serverTime() - summaryOf(id)["LastTm"].real() - serverZone(), 60);
}

// Each text goes from the server to the client, and a proper request follows it. CapacityInfo is
// removed in between, so its return shows that the client still works after the nonsense.
TEST_F(Road, NonsenseDoesNoHarm) {
    enroll("liubei");
    enter();
    auto line = server->lines()[0];
    for (const char* nonsense :
         {"", "nonsense", "[1,2]", "{}", "{\"Header\":{\"MsgID\":", R"({"Header":{"MsgID":"x"}})", R"({"Header":{"MsgID":65537},"Msg":{}})",
          R"({"Header":{"MsgID":303},"Msg":5})", R"({"Header":{"MsgID":301},"Msg":{"RetData":[{"BaseInfo":1}]}})"}) {
        SCOPED_TRACE(nonsense);
        line->send(nonsense);
        g_GameData.remove("CapacityInfo");
        WS_SyncData_UpgradeInfo_Req();
        EXPECT_TRUE(play([] { return bool(g_GameData["CapacityInfo"]); }));
    }
}

TEST_F(Road, ASlowServerHoldsTheFingersAndNoLonger) {
    enroll("liubei");
    enter();
    pass(0.3);  // his mail has come
    server->late = 3;
    WS_Common_SetSex_Req();
    pass(2);
    EXPECT_TRUE(stage.locked());
    // Read after two of the three seconds, so this is still the old value. The first request
    // changes it and the second has to change it back: carried out twice, or not at all, it would
    // leave the other value.
    int sex = g_GameData["BaseInfo"]["Sex"].num();
    ASSERT_TRUE(play([&] { return g_GameData["BaseInfo"]["Sex"].num() != sex; }));
    EXPECT_FALSE(stage.locked());
    server->silent = true;
    WS_Common_SetSex_Req();
    pass(9);
    EXPECT_TRUE(stage.locked());
    ASSERT_TRUE(play([&] { return bubbled("服务器连接失败"); }));
    server->silent = false;  // and on a new line he goes on
    EXPECT_TRUE(play([&] { return !stage.locked() && g_GameData["BaseInfo"]["Sex"].num() == sex; }, 35));
}

TEST_F(Road, AServerThatHangsUpAtTheLoginLeavesThePlayerThere) {
    enroll("liubei");
    // The login is started here without enter(), so that the test can catch the new line and close
    // it before an answer. It has to wait for the server, the notice and the ticket itself.
    ASSERT_TRUE(play([] { return g_Login.curserver && g_Login.noticeData && !g_Login.ticket.empty(); }));
    server->silent = true;
    g_Login.onLoginGame();
    ASSERT_TRUE(play([&] { return !server->lines().empty(); }));
    server->lines()[0]->close();
    ASSERT_TRUE(play([&] { return !stage.locked(); }, 15));
    EXPECT_EQ(g_GameStateMachine.getCurrStateId(), GameState_Login);
    server->silent = false;
    enter();  // and he may try again
}

// ---- The server goes while the player fights or sweeps

struct Outage : Road {
    // The changes go straight into the server's data, behind the client's back. The outage at the
    // end makes the client fetch them, and they have to outlast the old server in standIn.db.
    Outage() {
        enroll("liubei");
        enter();
        WS_Common_SetFirst_Req(10002, "刘玄德");
        pass(0.5);
        own()->data["BaseInfo"].set("Level", 60);
        Value hero = infoOf(own()->hero(firstHero));
        hero.set("Level", 110);
        hero.set("Quality", 50);
        hero.set("Star", 8);
        conquer(*own(), 40003, ELevelType::Normal);
        close();
        reopen();
    }
    // Looked up afresh at each call, because reopen() builds a new server with a new world. A Ref
    // kept across it would belong to the old one.
    Ref<Player> own() { return server->world.player(g_Self->getPlayerId()); }
    static bool shows(std::string_view window) { return frontWindow() && frontWindow()->name == window; }
    void close() {
        server = nullptr;
        ASSERT_TRUE(play([] { return shows("WsConnectWait"); }));
    }
    void reopen() {
        server = std::make_unique<server::Server>(home + "standIn.db", std::vector{port});
        // A ticket on the new server's player shows that the client has found its way back by
        // itself.
        ASSERT_TRUE(play([&] { return !own()->ticket.empty(); }, 15));
        pass(0.5);
    }
    void beginFight() {
        showEmbattleLevel(ELevelType::Normal, 4, 40003);
        touch("Embattle", "btnFight");
        ASSERT_TRUE(play([] { return g_CombatSystem.isFighting(); }));
    }
    // Steps the battle to its end without letting time pass in between. The 0.2 seconds afterwards
    // let the result go out.
    void endFight() {
        while (!g_CombatSystem.battle->isOver()) g_CombatSystem.battle->step();
        pass(0.2);
    }
    bool settles(double seconds) {
        return play([] { return shows("BalanceWin"); }, seconds);
    }
    // The sizes of the bags are compared as well as the counts, or an item missing at the client
    // would go unnoticed.
    void expectPaid(int fights) {  // and the client holds what the server holds
        EXPECT_EQ(own()->done("NormalLevel"), fights);
        EXPECT_EQ(g_GameData["Wealth"]["Gold"].num(), own()->count({ECommonAwardType::Gold}));
        EXPECT_EQ(g_GameData["BagItemList"].size(), own()->list("BagItemList").size());
        for (Value item : g_GameData["BagItemList"])
            EXPECT_EQ(item["Count"].num(), own()->count({ECommonAwardType::Item, item["TemplateId"].num()}));
    }
    // Set before the constructor's body runs, which already takes the server away in close(). Road
    // must therefore have started it in its own constructor.
    const int port = server->port();
};

// In the first round the server is back before the fight ends, and the new one gets the result. In
// the second it takes the result, says nothing and goes. In the third it is gone before the end,
// and the client must hold on to the result until it returns. The total must read 1, 2 and 3: one
// payment for each fight.
TEST_F(Outage, AFightIsPaidOnceWheneverTheServerGoes) {
    enum Moment { InTheFight, PaidButUnanswered, AtTheResult };
    int fights = 0;
    for (Moment moment : {InTheFight, PaidButUnanswered, AtTheResult}) {
        SCOPED_TRACE(moment);
        if (moment == PaidButUnanswered) {  // what he wins is new to him: it must not be added twice
            own()->data.set("BagItemList", Value::list());
            close();
            reopen();
        }
        beginFight();
        if (moment != PaidButUnanswered) close();
        if (moment == InTheFight) reopen();
        else if (server) server->silent = true;
        endFight();
        if (moment == PaidButUnanswered) close();
        if (moment != InTheFight) {
            pass(8);
            reopen();
        }
        ASSERT_TRUE(settles(3));  // without waiting for another try, also after results that were lost
        EXPECT_GT(g_CombatSystem.awardList.size(), 1);
        expectPaid(++fights);
        pass(3);
        while (frontWindow()->name.starts_with("Show")) {  // a new level is celebrated, even if its answer was lost
            frontWindow()->onBack();
            pass(2);
        }
        touch("BalanceWin", "btnReturn");
    }
}

// Without his stars 40003 is the level he stands before. Afterwards it is 40004, although the
// result was never answered: giving up ends the fight at the client and leaves what the server has
// booked.
TEST_F(Outage, WhoGivesUpIsBackOnTheMapAndKeepsWhatWasPaid) {
    own()->own("LevelStars").remove("1:40003");
    close();
    reopen();
    ASSERT_EQ(kWarPathHandler->levelModes[ELevelType::Normal].curLevelId, 40003);
    beginFight();
    server->silentTo = MSG_ID::WS_GameLevel_FightResult_Req;
    g_CombatSystem.combatTalkId = 0;
    while (!g_CombatSystem.battle->isOver()) {
        // Unlike endFight(), this lifts the pause before each step, in case one sets in on the
        // way.
        g_CombatSystem.pause(false);
        g_CombatSystem.battle->step();
    }
    if (shows("ShowNewBoss")) frontWindow()->hide();
    ASSERT_TRUE(play(
        [] {
            if (shows("ShowLevelUp")) frontWindow()->hide();  // a new line has told him of it
            return shows("MessageBox");
        },
        60));
    touch("MessageBox", "right");
    EXPECT_TRUE(play([] { return shows("WarForce"); }));
    EXPECT_FALSE(g_CombatSystem.isFighting());
    close();
    reopen();
    expectPaid(1);
    EXPECT_EQ(kWarPathHandler->levelModes[ELevelType::Normal].curLevelId, 40004);
}

// The first sweep reaches the silent server within the 0.3 seconds and is paid. The second finds
// no server and must not be made up for later. The exchanged line-up is lost in the same way, so
// place 2 must show firstHero again.
TEST_F(Outage, ASweepIsPaidWhenItHasArrived) {
    server->silent = true;
    WS_GameLevel_SaoDang_Req(1, 10003, ELevelType::Normal, 1);
    pass(0.3);
    close();
    WS_GameLevel_SaoDang_Req(1, 10003, ELevelType::Normal, 1);  // these two never arrive
    kFormation->exchange(2, 9);
    kFormation->save();
    reopen();
    expectPaid(1);
    EXPECT_EQ(kFormation->at(2), firstHero);
}
