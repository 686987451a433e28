// What the client makes of what servers say, without any: errors, notices, lists, orders, and the circle that waits for them.
#include "base/Store.h"
#include "base/clock.h"
#include "base/digest.h"
#include "base/files.h"
#include "client/core/qoGameStateMachine.h"
#include "client/online/qoChannelUtil.h"
#include "client/online/qoGlobalUtil.h"
#include "client/online/qoHttpMsgHandler.h"
#include "client/online/qoLogin.h"
#include "client/ui/bubble.h"
#include "client/ui/named.h"
#include "features/worldmap/worldmap.h"
#include "rules/common/errors.h"
#include "rules/common/settings.h"
#include "rules/protocol/addresses.h"
#include "rules/protocol/forms.h"
#include "support/game.h"
#include "support/until.h"
#include <cstdlib>
#include <filesystem>

// Sets up login and a new HTTP handler on top of Game, with a server address that leads nowhere.
// The handler and the login state are global, so the destructor takes both back before the next
// test.
struct Answers : Game {
    Answers() {
        g_Login.init();
        g_HttpMsgHandler = std::make_unique<qoHttpMsgHandler>();
        findServers("nowhere");
    }
    ~Answers() override {
        g_HttpMsgHandler = nullptr;
        qoGlobalUtil::setLoginState(false);
    }
    void say(MSG_ID id, const Value& msg) { g_WsMsgHandler->receive(Value{{"Header", {{"MsgID", id}}}, {"Msg", msg}}.json()); }

    std::string home = writablePath();
};

static std::vector<int> refusals;
// Registered once for the whole program, so it hears the refusals of other tests too; a test that
// reads the list clears it first.
static Refused remembers([](int code) { refusals.push_back(code); });

TEST_F(Answers, ARefusalIsToldAndHelpOffered) {
    refusals.clear();
    // SyncId names a request that the client now sends on its own with an empty Msg. The second
    // refusal names one that is not followed, so one message stays in wire->sent, and a code
    // without a text is shown as its number.
    say(MSG_ID::ErrorCode_Ack, {{"RetCode", EErrorCode::NotEnoughGold}, {"SyncId", MSG_ID::WS_Arena_GetData_Req}});
    EXPECT_EQ(said(), "金币不足[3001]");
    EXPECT_EQ(frontWindow()->name, "MessageBox");
    EXPECT_EQ(sent(), R"({"Header":{"MsgID":)" + std::to_string(int(MSG_ID::WS_Arena_GetData_Req)) + R"(},"Msg":{}})");
    say(MSG_ID::ErrorCode_Ack, {{"RetCode", 99999}, {"SyncId", MSG_ID::WS_Bag_SaleItem_Req}});  // not one that the server may ask for
    EXPECT_EQ(said(), "99999[99999]");
    EXPECT_EQ(wire->sent.size(), 1u);
    EXPECT_EQ(refusals, (std::vector{3001, 99999}));
}

TEST_F(Answers, ATicketThatHasExpiredIsNotShownAgain) {
    g_Login.ticket = "yesterday's";
    say(MSG_ID::ErrorCode_Ack, {{"RetCode", 4027}});
    EXPECT_EQ(said(), "登录游戏校验失败，请重新尝试！[4027]");
    EXPECT_EQ(g_Login.ticket, "");
}

TEST_F(Answers, OverHttp) {
    g_GameStateMachine.setStateImmediate(GameState_Invalid);
    // An empty told means that nothing is shown: the answer is either taken or passed over. An
    // answer without Header is read as that of an older server and asks for an update.
    struct {
        const char* what;
        bool arrived;
        const char* answer;
        const char* told;
    } cases[] = {
        {"none", false, "", "服务器连接失败，稍后重试"},
        {"the failure of a proxy", true, "response failed", "服务器连接失败，稍后重试"},
        {"no JSON", true, "<html>", ""},
        {"an older server", true, "{\"Msg\":{}}", "请退出重启游戏，更新客户端"},
        {"an unknown message", true, R"({"Header":{"MsgID":999},"Msg":{}})", ""},
        {"a refusal", true, R"({"Header":{"MsgID":201},"Msg":{"RetCode":3001}})", "登录服务器返回错误:金币不足"},
        {"short names", true, R"({"A0":{"MsgID":207},"Msg":{"RoleList":[{"A0":1}]}})", ""},
    };
    for (auto& [what, arrived, answer, told] : cases) {
        SCOPED_TRACE(what);
        pass(5);
        g_HttpMsgHandler->handlerMsg(arrived, answer);
        EXPECT_EQ(said(), told);
    }
    // A0 is turned back into Header inside the entries too, not only at the top.
    EXPECT_EQ(g_Login.areaRoleInfo.json(), R"({"RoleList":[{"Header":1}]})");

    // a report's answer is no login
    g_HttpMsgHandler->handlerPostMsg(E_QO_REPORT, true, R"({"status":0,"data":{"token":"a","userid":"5"}})");
    EXPECT_FALSE(qoGlobalUtil::getLoginState());
    g_HttpMsgHandler->handlerPostMsg(E_QO_MSG_LOGIN, true, R"({"status":7,"message":"账号或密码错误"})");
    EXPECT_EQ(said(), "账号或密码错误");
    g_HttpMsgHandler->handlerPostMsg(E_QO_MSG_LOGIN, true, R"({"status":0,"data":{"token":"a","userid":"5","bind_phone":"138"}})");
    EXPECT_TRUE(qoGlobalUtil::getLoginState());
    EXPECT_EQ(g_Login.username, "138");
}

TEST_F(Answers, TextsMayComeInGbk) {
    // GBK bytes for 密码错误. In the server list below they stand beside a name in UTF-8, so the
    // encoding has to be settled text by text and not once for the answer.
    std::string gbk = "\xC3\xDC\xC2\xEB\xB4\xED\xCE\xF3";
    g_HttpMsgHandler->handlerPostMsg(E_QO_MSG_LOGIN, true, R"({"status":1,"message":")" + gbk + R"("})");
    EXPECT_EQ(said(), "密码错误");
    g_HttpMsgHandler->handlerMsg(true, R"({"Header":{"MsgID":)" + Value(MSG_ID::AS_AreaListEncrypt_Ack).text() +
                                           R"(},"Msg":{"ServerList":[{"ServerName":"官渡"},{"ServerName":")" + gbk + R"("}]}})");
    EXPECT_EQ(g_Login.areaInfo.json(), R"({"ServerList":[{"ServerName":"官渡"},{"ServerName":"密码错误"}]})");
}

TEST_F(Answers, ThePublishersChannelNamesItsUserToo) {
    Ref<HttpAsk> asked;
    // Port 0 lets the system choose a free one, and login.port() tells which. The request really
    // travels over the loopback, hence the wait below.
    HttpServer login(0, [&](Ref<HttpAsk> ask) { asked = ask; });
    findServers("http://127.0.0.1:" + std::to_string(login.port()));
    // The channel number is not passed separately: 77 has to be read out of the Base64 token.
    std::string token = toBase64(R"({"channel_id":77})");
    g_Login.channel = qoChannelUtil::halvorn();
    qoGlobalUtil::setLoginUserData(token, "u42");
    qoChannelUtil_Login::onLoginReqByChanelType();
    ASSERT_TRUE(until([&] { return bool(asked); }));
    EXPECT_EQ(asked->form, "ChannelId=77&Token=u42;" + token);
}

TEST_F(Answers, TheStartButtonSaysWhatIsMissing) {
    std::string key = settings()["keys"]["address"].text();
    // The account number goes before the key for the address and after it for the port, and it
    // must equal g_Login.accountId, 1001.
    auto server = [&](int state, const std::string& port) {
        return Value{
            {"ServerId", 3}, {"SortId", 3}, {"ServerStatus", state}, {"WSIP", encryptString("127.0.0.1", "1001" + key)}, {"WSPort", port}};
    };
    g_Login.accountId = 1001;
    g_Login.ticket = "ticket";
    qoGlobalUtil::setLoginState(true);
    g_Login.onLoginGame();
    EXPECT_EQ(said(), "请选择区服");
    // The first port decrypts to something that is not a number, the second was never encrypted,
    // and the third is good but belongs to a server in state 0.
    struct {
        int state;
        std::string port;
        const char* told;
    } cases[] = {{2, encryptString("port", key + "1001"), "服务器地址错误，请稍后重试"},
                 {2, "?", "服务器地址错误，请稍后重试"},
                 {0, encryptString("9101", key + "1001"), "服务器维护中"}};
    for (auto& [state, port, told] : cases) {
        g_Login.areaInfo = {{"DefaultSid", 3}, {"ServerList", Value::list({server(state, port)})}};
        g_Login.onSelectServer();
        g_Login.onLoginGame();
        EXPECT_EQ(said(), told);
    }
    // Comes from the third case: the address was taken although the server is closed.
    EXPECT_EQ(g_WsMsgHandler->wsUrl, "ws://127.0.0.1:9101");
    EXPECT_EQ(g_Login.lastServerId, 3);  // the recommended one, for want of a choice
}

TEST_F(Answers, FiveAccountsAreRemembered) {
    // After f the list is f e d c b, a having dropped out as the sixth. The second b moves to the
    // front instead of standing twice: b f e d c.
    for (const char* name : {"a", "b", "c", "d", "e", "f", "b"}) {
        g_Login.account = name;
        g_Login.accepted(E_QO_MSG_LOGIN, {{"token", "t"}, {"userid", 1}, {"bind_name", name}});
    }
    g_Login.account = "visitor";
    // A visitor has no bind_name and is not remembered.
    g_Login.accepted(E_QO_MSG_LOGIN, {{"token", "t"}, {"userid", 2}, {"bind_name", ""}});
    auto names = [] {
        std::string all;
        for (Value known : g_Login.getLocalAccount()) all += known["account"].text();
        return all;
    };
    EXPECT_EQ(names(), "bfedc");
    g_Login.delLocalAccount("e");
    EXPECT_EQ(names(), "bfdc");
    writeFile(writablePath() + "xxxac.txt", "{}");
    EXPECT_EQ(names(), "");
}

TEST_F(Answers, StorePurchasesWaitUntilTheServerHasThem) {
    g_GameData = {{"BaseInfo", {{"PlayerId", 42}}}};
    std::string paid;
    // Catches the order instead of paying. It refers to the local paid, so it has to be reset at
    // the end of the test.
    qoGlobalUtil::pay = [&](std::string_view order) { paid = order; };
    qoChannelUtil_Pay::storePurchased("", "com.vexa.kx02;t1;first");
    EXPECT_NE(sent().find(R"("Extra":"com.vexa.kx02;t1;first","GoodsId":30001)"), std::string::npos);
    qoChannelUtil_Pay::storePurchased("", "unknown;t2;second");  // kept, though nobody knows what it is
    qoChannelUtil_Pay::storePurchased("", "nonsense");
    // The unknown product is kept without being sent, and "nonsense", which lacks the three parts,
    // is neither kept nor sent.
    EXPECT_EQ(wire->sent.size(), 1u);
    EXPECT_EQ(qoChannelUtil_Pay::getIOSPayOrderList().size(), 2);
    qoChannelUtil_Pay::delIOSPayOrder("t1");
    qoChannelUtil_Pay::delIOSPayOrder("t1");
    EXPECT_EQ(qoChannelUtil_Pay::getIOSPayOrderList()[0]["transaction_id"].text(), "t2");

    qoChannelUtil_Pay::onPayOrderInfoReqByChanelType({{"Price", 6}, {"GameOrderId", "g1"}, {"GoodsId", 30001}, {"Extra", "x"}}, "月卡");
    // The price goes out in hundredths: 6 becomes 600.
    EXPECT_EQ(paid, "600;月卡;x;g1;");
    qoGlobalUtil::pay = {};
}

TEST_F(Answers, AWaitEndsWithItsOwnAnswerOnly) {
    using M = MSG_ID;
    // Each row sends asked, then feeds told. Notices, heartbeats and answers to something else
    // must leave the stage locked; a refusal counts as the answer to one request; and the same
    // request sent twice needs two answers.
    const struct {
        std::vector<M> asked, told;  // told: the last one ends it
    } cases[] = {
        {{M::WS_Tech_Upgrade_Req}, {M::WS_Scroll_Ntf, M::WS_Common_HeartBeat_Ack, M::WS_Tech_Upgrade_Ack}},
        {{M::WS_Tech_Upgrade_Req, M::WS_Mail_Read_Req}, {M::ErrorCode_Ack, M::WS_Mail_Read_Ack}},
        {{M::WS_Tech_Upgrade_Req, M::WS_Mail_Read_Req}, {M::WS_Mail_Read_Ack, M::ErrorCode_Ack}},
        {{M::WS_Maze_UseTool_Req}, {M::WS_Maze_EmptyEvent_Ack, M::WS_Maze_TanluTool_Ack}},
        {{M::WS_Arena_FightResult_Req, M::WS_Arena_FightResult_Req}, {M::WS_Arena_FightResult_Ack, M::WS_Arena_FightResult_Ack}},
    };
    for (auto& [asked, told] : cases) {
        for (M request : asked) send(request);
        for (M answer : told) {
            EXPECT_TRUE(stage.locked()) << nameOf(answer);
            say(answer, Value::record());
        }
        EXPECT_FALSE(stage.locked()) << nameOf(told.back());
    }
}

TEST_F(Answers, WhatCostsIsNotAskedForTwice) {
    auto sweep = [](int count) { send(MSG_ID::WS_GameLevel_SaoDang_Req, {{"Count", count}}, AtACost); };
    sweep(1);
    // Dropped, not queued: after the refusal ends the first sweep, it takes a new call to send the
    // second message.
    sweep(10);
    EXPECT_EQ(wire->sent.size(), 1u);
    EXPECT_EQ(said(), "请稍候，服务器正在处理");
    say(MSG_ID::ErrorCode_Ack, {{"RetCode", EErrorCode::NotEnoughTili}});
    sweep(10);
    EXPECT_EQ(wire->sent.size(), 2u);
}

TEST_F(Answers, ASecondFingerAsksForNothing) {
    for (int place : {1, 2}) {
        auto button = make<Button>();
        button->resize(100, 100);
        button->x = float(place) * 100;
        button->tap = [] { send(MSG_ID::WS_Shop_Buy_Req); };
        stage.root->add(button);
    }
    // Both fingers are down before either lifts, so both buttons are pressed when the first tap
    // sends its request.
    for (int finger : {1, 2}) stage.press(finger, {float(finger) * 100, 0});
    for (int finger : {1, 2}) stage.lift(finger, {float(finger) * 100, 0});
    EXPECT_EQ(wire->sent.size(), 1u);
}

TEST_F(Answers, TheCircleLeavesAMessageToBeRead) {
    showBubble("服务器连接失败");
    qoNetTipConnecting circle;
    circle.show();
    pass(0.5);
    constexpr float Across = 96;
    Box ring{(Stage::Width - Across) / 2, (Stage::Height - Across) / 2, Across, Across};
    EXPECT_FALSE(onStage(*findNode(shownWindow("Bubble"), "ground")).meets(ring));
}

TEST_F(Answers, AnAnswerThatComesAtOnceShowsNoCircle) {
    qoNetTipConnecting circle;
    auto isSeen = [&] { return stage.root->children().back()->visible; };
    // wait(0) puts show() inside stage.update(), after the frame has begun. isShow() holds at
    // once, but three frames of 1/30 s leave the circle unseen; another 0.1 s brings it out.
    stage.root->run().wait(0).then([&] { circle.show(); });  // in the midst of a frame, as the end of a fight asks
    for (int frame = 0; frame < 3; frame++) {
        stage.update(1 / 30.f);
        ASSERT_TRUE(circle.isShow());
        EXPECT_FALSE(isSeen()) << frame;
    }
    stage.update(0.1f);
    EXPECT_TRUE(isSeen());
}

TEST_F(Answers, AMessageThatComesWithAWindowLiesWhereItWouldOnceThatStands) {
    std::vector<float> heights;
    // First the message comes a second after the window, then in the same moment. Both heights
    // must agree, so the second may not be measured against a window still on its way in.
    for (double later : {1., 0.}) {
        qoNetTipConnecting circle;
        circle.show();
        showWorldFastGetResWnd(Value::list({{{"Type", 1}, {"Id", 0}, {"Count", 1}}}));
        if (later > 0) pass(later);
        showBubble("服务器连接失败");
        pass(0.5);
        heights.push_back(findNode(shownWindow("Bubble"), "ground")->y);
        for (auto* window : {"Bubble", "WorldFastGetRes"}) shownWindow(window)->hide(false);
    }
    EXPECT_EQ(heights[0], heights[1]);  // above the title
}

TEST_F(Answers, TheCircleGivesUpAfterTenSeconds) {
    qoNetTipConnecting circle;
    holdClock(1'000'000);
    // Each show() starts the ten seconds anew: the last is at 8 s, so 12 + 5.9 = 17.9 s is 9.9 s
    // on and still waits, while 18.1 s is 10.1 s on and gives up.
    for (int i = 0; i < 3; i++) {
        circle.show();
        EXPECT_TRUE(stage.locked());
        moveClock(4'000);
        circle.update();
    }
    moveClock(5'900);
    circle.update();
    EXPECT_TRUE(circle.isShow());
    moveClock(200);
    circle.update();
    EXPECT_FALSE(stage.locked());
    EXPECT_EQ(said(), "服务器连接失败");
    pass(3);
    circle.show();
    circle.answered();
    moveClock(20'000);
    circle.update();
    EXPECT_FALSE(stage.locked());
    EXPECT_EQ(said(), "");
}

TEST(Forms, AreSignedInTheOrderOfTheirNames) {
    EXPECT_EQ(signedForm({}, "secret", Encoded), "&sign=194abd1fc0590d6958dbb19d7954c4e2");
    // device comes before device_uuid, whose name it begins. A blank becomes %20 and not +, a plus
    // becomes %2B, and 刘 its three UTF-8 bytes.
    std::string form = signedForm({{"os", "Win32"}, {"device_uuid", 3}, {"device", "a b+c刘"}}, "secret", Encoded);
    EXPECT_EQ(form.substr(0, form.find("&sign")), "device=a%20b%2Bc%E5%88%98&device_uuid=3&os=Win32");
    EXPECT_TRUE(isSigned(form, "secret"));
    EXPECT_FALSE(isSigned(form, "other"));
    EXPECT_EQ(signedForm({{"device", "a&b#"}}, "secret", Plain).substr(0, 11), "device=a&b#");
}
