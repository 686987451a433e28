// The account window by taps, with the stand-in behind it: whoever has an account gets back into it.
#include "app/textMessage.h"
#include "base/files.h"
#include "client/core/events.h"
#include "client/login/loginWindows.h"
#include "client/ui/bubble.h"
#include "client/ui/named.h"
#include "engine/EditBox.h"
#include "engine/XkScrollbar.h"
#include "features/battle/view/qoCombatScene.h"
#include "rules/common/settings.h"
#include "rules/protocol/forms.h"
#include "server/host/accounts.h"
#include "support/road.h"
#include <filesystem>

// Works the account window as a player does and reads the result from its controls and from
// g_Login. The pages share one window called "Account" and the same names for their controls
// (field1, main, links/0/link), so a test has to wait with reaches() for the next title before it
// goes on; otherwise it may touch the page that it is about to leave.
struct Accounts : Road {
    // Looks in the window that is in front at this moment. The name must exist there, and a
    // control of another type makes the cast throw std::bad_cast.
    template <class T> static T& control(const char* name) { return dynamic_cast<T&>(*findNode(frontWindow(), name)); }
    // Sets the whole text at once. Tests that care what single keys do to a field use type() or
    // g_Stage->type() instead.
    void fill(const char* field, const std::string& text) {
        touch("Account", field);
        control<EditBox>(field).show(text);
    }
    // Without a second text field2 stays as it is, which suits the pages that ask for a phone or a
    // code alone. It doesn't wait for the answer.
    void submit(const std::string& first, const std::string& second = "") {
        fill("field1", first);
        if (!second.empty()) fill("field2", second);
        touch("Account", "main");
    }
    bool reaches(const char* title) {
        // The window's name is compared first, because control() would otherwise look for a title
        // in whichever window is in front.
        return play([&] { return frontWindow()->name == "Account" && control<Label>("title").text == title; });
    }
    // Goes from the page that asks for a phone to the one that asks for a new password. A failed
    // ASSERT leaves this helper alone; the test that called it runs on.
    void proveToOwn(const char* phone) {
        submit(phone);
        ASSERT_TRUE(reaches("短信验证"));
        submit(smsCode(phone));
        ASSERT_TRUE(reaches("设置密码"));
    }
    // After a login the notices lie over the Login window. They are closed first, and then
    // curserver tells that a server has been chosen, so that the Login window can be used.
    void arrive() {
        touch("ServerNotice", "close");
        ASSERT_TRUE(play([] { return bool(g_Login.curserver); }));
    }
    // Registers player1001 with the password taoyuan3, passes over the phone by link 0 and ends at
    // the Login window. Tests that start from here count on that name, that password and an
    // account without a phone.
    void visit() {  // keeps the name that is proposed
        touch("Account", "links/0/link");
        ASSERT_TRUE(reaches("快速注册"));
        submit("player1001", "taoyuan3");
        ASSERT_TRUE(reaches("绑定手机"));
        touch("Account", "links/0/link");
        arrive();
    }
    // Leaves two accounts behind: player1001, who has played on server 7, and guanyu, who has just
    // been made. It stops at the page for binding a phone, so the caller decides how guanyu goes
    // on.
    void registerAnother() {  // after he has played on server 7
        visit();
        g_Login.chooseServer(7);
        enter();
        WS_Login_Out_Req();
        touch("Login", "account");
        // The first tap leads from the panel of the present account to the login page, the second
        // from there to the registration.
        touch("Account", "links/0/link");
        touch("Account", "links/0/link");
        ASSERT_TRUE(reaches("快速注册"));
        submit("guanyu", "taoyuan3");
        ASSERT_TRUE(reaches("绑定手机"));
    }
};

TEST_F(Accounts, AVisitorGetsInByWhatThePanelOffers) {
    visit();
    touch("Login", "account");
    // Link 1 of the panel changes the password: the old one goes into field1, the new one into
    // field2. That ends the login, so the login page follows.
    touch("Account", "links/1/link");
    submit("taoyuan3", "changban");
    ASSERT_TRUE(reaches("账号登录"));
    // Kept now, since link 2 leads to a page on which field1 is hidden.
    std::string offered = control<EditBox>("field1").text;
    touch("Account", "links/2/link");  // and he has no phone by which to find it
    EXPECT_FALSE(control<EditBox>("field1").visible);
    touch("Account", "back");
    submit(offered, "changban");
    EXPECT_TRUE(play([] { return g_Login.tokenRefresh_ret == 0 && frontWindow()->name != "Account"; }));
}

TEST_F(Accounts, HisSettingsAreThereByWhicheverNameHeComes) {
    visit();
    enter();
    // Turned off under one name and read again under the other. Were settings filed by the name
    // that was typed, the shake would be on again.
    qoCombatScene::setShakeEnabled(false);
    WS_Login_Out_Req();
    touch("Login", "account");
    touch("Account", "links/0/link");
    ASSERT_TRUE(reaches("账号登录"));
    submit(control<EditBox>("field1").text, "taoyuan3");  // his number, which the panel offers
    arrive();
    enter();
    EXPECT_FALSE(qoCombatScene::isShakeEnabled());
}

TEST_F(Accounts, AKeyboardIsEnough) {
    touch("Account", "links/0/link");
    ASSERT_TRUE(reaches("快速注册"));
    // The proposed name stays untouched: the first Enter moves on to the password, the second
    // sends the form.
    control<EditBox>("field1").edit();
    g_Stage->key(KeyPress::Enter);
    g_Stage->type("taoyuan3");
    g_Stage->key(KeyPress::Enter);
    ASSERT_TRUE(reaches("绑定手机"));
    // The first step back passes over the phone and brings up the notices, the second closes them.
    goBack();
    ASSERT_TRUE(play([] { return frontWindow()->name == "ServerNotice"; }));
    pass(1);
    goBack();
    EXPECT_TRUE(play([] { return frontWindow()->name == "Login"; }));
}

TEST_F(Accounts, ANewPasswordOpensTheGame) {
    visit();
    touch("Login", "account");
    touch("Account", "links/1/link");
    submit("taoyuan3", "changban");
    ASSERT_TRUE(reaches("账号登录"));
    submit(control<EditBox>("field1").text, "changban");
    arrive();
    // Being logged in isn't enough here: the login made with the new password must also open the
    // game, which g_Self shows.
    touch("Login", "start");
    EXPECT_TRUE(play([] { return bool(g_Self); }));
}

TEST_F(Accounts, ANewPasswordAsksForANewLogin) {
    visit();
    touch("Login", "account");
    touch("Account", "links/1/link");
    submit("taoyuan3", "changban");
    ASSERT_TRUE(reaches("账号登录"));
    // He leaves the login page without logging in. The panel may then no longer name the account
    // whose password he changed.
    touch("Account", "close");
    touch("Login", "account");
    EXPECT_EQ(control<Label>("message").text, "尚未登录");
}

TEST_F(Accounts, ACodeIsShownUntilItHasBeenTypedOrNobodyNeedsIt) {
    // Either event takes the message away. It is first seen to outlast five seconds, so that its
    // going can't be put down to time.
    for (Event done : {Event_Account_CheckCode, Event_Account_Login}) {
        showTextMessage("【短信】验证码 123456");
        pass(5);
        EXPECT_TRUE(shownWindow("TextMessage"));
        sendEvent(done);
        pass(1);
        EXPECT_FALSE(shownWindow("TextMessage"));
    }
}

TEST_F(Accounts, ACodeCanBeReadUntilAnotherCanBeAskedFor) {
    touch("Account", "links/1/link");
    submit("13800000000");
    ASSERT_TRUE(reaches("短信验证"));
    showTextMessage("【短信】验证码 123456");
    // Half a second for the clock, the game and the stage alike; 500 and 0.5f have to be changed
    // together.
    auto step = [this] {
        moveClock(500);
        game::frame();
        stage.update(0.5f);
    };
    // The message must stand at each step at which the button is still disabled. The loop ends
    // when the button is enabled, or by the ASSERT if the message goes first.
    for (; !control<Button>("again").enabled; step()) ASSERT_TRUE(shownWindow("TextMessage"));

    showTextMessage("【短信】验证码 654321");
    // From the code back to the phone, from there to the login page, then out of the window. Six
    // steps, which are three seconds, later the message must be gone.
    for (auto* way : {"back", "back", "close"}) touch("Account", way);  // he doesn't want it any more
    for (int i = 0; i < 6; i++) step();
    EXPECT_FALSE(shownWindow("TextMessage"));
}

TEST_F(Accounts, TheRememberedOnesAreWrittenAlikeEachTime) {
    // The remembered accounts are written to their file before the window opens, so that the list
    // has a row to show.
    writeFile(writablePath() + "xxxac.txt", R"([{"account":"guanyu"}])");
    showAccount();
    touch("Account", "pull");
    TextStyle first = control<Button>("remembered/0/account").title->style;
    // Closes the list and opens it once more. A style that is adjusted at each opening, starting
    // from the last result, would differ by now.
    touch("Account", "pull");
    touch("Account", "pull");
    EXPECT_EQ(control<Button>("remembered/0/account").title->style, first);
    // The account is taken out again, so that it doesn't stay among the remembered ones.
    g_Login.delLocalAccount("guanyu");
}

TEST_F(Accounts, WhoTypesAnotherNameSeesWhereThePasswordGoes) {
    writeFile(writablePath() + "xxxac.txt", R"([{"account":"guanyu"}])");
    showAccount();
    touch("Account", "pull");
    ASSERT_TRUE(control<Node>("remembered").visible);
    control<EditBox>("field1").edit();
    // The list that was pulled down has to give way as soon as he types, so that the field for the
    // password can be seen.
    g_Stage->type("zhangfei");
    EXPECT_FALSE(control<Node>("remembered").visible);
    g_Login.delLocalAccount("guanyu");
}

TEST_F(Accounts, OnlyTheLastAccountIsKnownToHaveNoPhone) {
    visit();
    touch("Login", "account");
    touch("Account", "links/0/link");
    // The account he has is known to have no phone, but another name stands in the field now. So
    // link 2 must still ask for a number.
    fill("field1", "13800000000");
    touch("Account", "links/2/link");
    EXPECT_TRUE(control<EditBox>("field1").visible);
    // The refused name must not be taken for the account without a phone, in the second round
    // either. Each round ends on the page of link 2, from which the next one starts with "back".
    for (int tries = 0; tries < 2; tries++) {
        touch("Account", "back");
        submit("guanyu", "whatwasit");  // refused
        touch("Account", "links/2/link");
        EXPECT_TRUE(control<EditBox>("field1").visible);
        touch("Account", "back");
        touch("Account", "close");
        touch("Login", "start");  // so he plays with the one that he has
        arrive();
        touch("Login", "account");
        touch("Account", "links/0/link");
        touch("Account", "links/2/link");
    }
}

TEST_F(Accounts, ARegistrationWhoseAnswerWasLostIsSentAgain) {
    touch("Account", "links/0/link");
    ASSERT_TRUE(reaches("快速注册"));
    // The form is sent but no answer comes, and 15 seconds are longer than the client waits. The
    // second tap sends the same form, and must lead on even if the server already knows liubei.
    server->silent = true;
    submit("liubei", "taoyuan3");
    pass(15);
    server->silent = false;
    touch("Account", "main");
    EXPECT_TRUE(reaches("绑定手机"));

    const char* phone = "13800000000";
    // Passes over the phone, then goes by the login page to the registration with a phone, where
    // the same is tried with the password.
    touch("Account", "links/0/link");
    touch("ServerNotice", "close");
    touch("Login", "account");
    touch("Account", "links/0/link");
    touch("Account", "links/1/link");
    proveToOwn(phone);
    server->silent = true;
    submit("taoyuan3");
    pass(15);
    server->silent = false;
    // One tap has to be enough: neither the number, the code nor the password is entered again.
    touch("Account", "main");
    EXPECT_TRUE(play([&] { return g_Login.bind_phone == phone; }));
}

TEST_F(Accounts, ANameIsProposedUntilItHasBeenTaken) {
    touch("Account", "links/0/link");
    ASSERT_TRUE(reaches("快速注册"));
    std::string proposed = control<EditBox>("field1").text;
    touch("Account", "back");
    // The refused login leaves liubei in the field of the login page. That may neither use up the
    // proposed name nor turn up in the registration.
    submit("liubei", "taoyuan3");  // whom nobody knows
    touch("Account", "links/0/link");
    ASSERT_TRUE(reaches("快速注册"));
    EXPECT_EQ(control<EditBox>("field1").text, proposed);
}

TEST_F(Accounts, ARefusedPasswordIsTypedAnew) {
    visit();
    touch("Login", "account");
    touch("Account", "links/0/link");
    submit("player1001", "taoyuan2");
    ASSERT_TRUE(play([this] { return bubbled("账号或密码错误"); }));
    // Enter moves on to the password that was refused. What is typed there must replace it; added
    // to it, the field would hold taoyuan2taoyuan3.
    type("Account", "field1", "player1001");
    g_Stage->key(KeyPress::Enter);
    g_Stage->type("taoyuan3");
    g_Stage->key(KeyPress::Enter);
    EXPECT_TRUE(play(qoGlobalUtil::getLoginState));
}

TEST_F(Accounts, AnotherNameTakesThePlaceOfTheOneThatIsProposed) {
    touch("Account", "links/0/link");
    ASSERT_TRUE(reaches("快速注册"));
    type("Account", "field1", "guanyu");
    EXPECT_EQ(control<EditBox>("field1").text, "guanyu");
    touch("Account", "links/0/link");
    // One digit short on purpose: the 0 that is typed at the end of this test completes it.
    type("Account", "field1", "1380000000");
    touch("Account", "main");
    ASSERT_TRUE(reaches("短信验证"));
    // Each code takes the place of the one refused before it; otherwise the second round would
    // read 111111222222.
    for (const char* code : {"111111", "222222"}) {
        type("Account", "field1", code);
        EXPECT_EQ(control<EditBox>("field1").text, code);
        touch("Account", "main");
        ASSERT_TRUE(play([this] { return bubbled("验证码已失效，请重新获取"); }));
    }
    touch("Account", "back");
    type("Account", "field1", "0");  // a number is rather corrected
    EXPECT_EQ(control<EditBox>("field1").text, "13800000000");
}

TEST_F(Accounts, ANameThatIsProposedTooLateChangesNothing) {
    // The first question is answered after 12 seconds. At 11 he asks again and gets his name after
    // 0.1. The registration then takes 3 seconds, so the old answer falls into the time in which
    // he waits for it.
    server->late = 12;
    touch("Account", "links/0/link");
    pass(11);
    server->late = 0.1;
    touch("Account", "links/0/link");
    ASSERT_TRUE(reaches("快速注册"));
    server->late = 3;  // meanwhile the first one comes
    submit(control<EditBox>("field1").text, "taoyuan3");
    ASSERT_TRUE(reaches("绑定手机"));
    touch("Account", "links/0/link");
    arrive();
}

TEST_F(Accounts, AnUpgradedVisitorIsRememberedByHisNewName) {
    visit();
    touch("Login", "account");
    // Two taps on main lead from the panel to the form on which a visitor gives himself a name and
    // a password.
    touch("Account", "main");
    touch("Account", "main");
    submit("guanyu", "changban");
    ASSERT_TRUE(play([] { return g_Login.bind_name == "guanyu"; }));
    // The restart makes the list come from what was saved. One entry must be left: guanyu in place
    // of player1001, not beside him.
    stop();
    start();
    arrive();
    Value remembered = g_Login.getLocalAccount();
    EXPECT_EQ(remembered.size(), 1);
    EXPECT_EQ(remembered[0]["account"].text(), "guanyu");
}

TEST_F(Accounts, AMistypedPhoneIsCorrectedNotTypedAnew) {
    const char* phone = "13800000000";
    touch("Account", "links/1/link");
    submit(phone);
    ASSERT_TRUE(reaches("短信验证"));
    touch("Account", "back");
    EXPECT_EQ(control<EditBox>("field1").text, phone);
    touch("Account", "main");
    ASSERT_TRUE(reaches("短信验证"));
    submit(smsCode(phone));
    ASSERT_TRUE(reaches("设置密码"));
    // From the password the way back leads past the code, which has been used, straight to the
    // phone.
    touch("Account", "back");
    EXPECT_EQ(control<EditBox>("field1").text, phone);
    touch("Account", "back");
    touch("Account", "links/1/link");  // perhaps another one
    EXPECT_EQ(control<EditBox>("field1").text, "");
}

TEST_F(Accounts, WhereNobodySendsCodesNoRoadLeadsToThem) {
    // An empty function tells that codes can't be sent. The window is opened again afterwards, so
    // that its pages are set up with that known.
    qoGlobalUtil::sendSmsCode = {};
    showAccount();
    for (auto* road : {"links/1/link", "links/2/link"}) {
        touch("Account", road);
        EXPECT_TRUE(bubbled("当前版本暂不支持短信验证"));
        EXPECT_TRUE(reaches("账号登录"));
    }
    touch("Account", "links/0/link");
    ASSERT_TRUE(reaches("快速注册"));
    submit("guanyu", "taoyuan3");
    ASSERT_TRUE(reaches("绑定手机"));
    // Binding is barred, but link 0 still has to let him pass without a phone.
    EXPECT_EQ(control<Button>("main").grey, Node::Yes);
    touch("Account", "links/0/link");
    arrive();
    touch("Login", "account");
    EXPECT_EQ(control<Button>("main").grey, Node::Yes);  // a name could only be given a phone
}

TEST_F(Accounts, APasswordWithBlanksCanBeEnteredAgain) {
    // Blanks before, within and after the password. If only one of the two forms trimmed them, the
    // login below would be refused.
    const char *phone = "13800000000", *password = " abc def ";
    touch("Account", "links/1/link");
    submit(phone);
    ASSERT_TRUE(reaches("短信验证"));
    submit(smsCode(phone));
    ASSERT_TRUE(reaches("设置密码"));
    submit(password);
    arrive();
    touch("Login", "account");
    touch("Account", "links/0/link");
    submit(phone, password);
    EXPECT_TRUE(play(qoGlobalUtil::getLoginState));
}

TEST_F(Accounts, AnAccountWithAPhoneHasNothingLeftToUpgrade) {
    // Leaves the panel open, and the taps on "Account" after each call depend on that.
    auto isOffered = [&] {
        touch("Login", "account");
        return control<Button>("main").grey != Node::Yes;
    };
    visit();
    EXPECT_TRUE(isOffered());
    const char* phone = "13800000000";
    touch("Account", "links/0/link");
    touch("Account", "links/1/link");
    proveToOwn(phone);
    submit("taoyuan3");
    arrive();
    EXPECT_FALSE(isOffered());
    // A grey button still takes the tap and answers with the reason.
    touch("Account", "main");
    EXPECT_TRUE(bubbled("主公您已完成手机帐号绑定:13800000000"));
}

TEST_F(Accounts, TheRegistrationKeepsWhatWasTyped) {
    touch("Account", "links/0/link");
    ASSERT_TRUE(reaches("快速注册"));
    fill("field2", "taoyuan3");
    // On to the registration by phone and back again. The page now comes back under another title,
    // but with both texts, the proposed name included.
    touch("Account", "links/0/link");
    touch("Account", "back");
    ASSERT_TRUE(reaches("注册账号"));
    EXPECT_EQ(control<EditBox>("field1").text, "player1001");
    EXPECT_EQ(control<EditBox>("field2").text, "taoyuan3");
}

TEST_F(Accounts, TheListOfServersIsEmptyUntilItComes) {
    visit();
    touch("Login", "server");
    ASSERT_TRUE(play([] { return control<Rows>("servers").count() > 0; }));
    touch("ServerList", "last");
    // The list was filled a moment ago. With no answer coming, rows or a last server shown now
    // could only be left over from that first opening.
    server->silent = true;
    touch("Login", "server");
    EXPECT_EQ(control<Rows>("servers").count() + control<Rows>("groups").count(), 0);
    EXPECT_FALSE(control<Button>("last").visible);
}

TEST_F(Accounts, AmongManyServersHisOwnGroupIsInSight) {
    visit();
    touch("Login", "server");
    // Waits for the server's own list, which makes two groups. Otherwise its answer could arrive
    // later and overwrite the long list that is set below.
    ASSERT_TRUE(play([] { return control<Rows>("groups").count() == 2; }));
    Value all = Value::list();
    for (int n = 1; n <= 123; n++) all.add({{"ServerId", n}, {"SortId", n}, {"ServerName", "桃园结义"}, {"ServerStatus", 2}});
    g_Login.areaInfo.set("ServerList", all);
    // Set before the event, because the event makes the open window show the list and the last
    // server anew.
    qoGameCore::setConfigValue("lastServerId", 33);
    sendEvent(Event_Refresh_ServerList);
    pass(0.5);
    Rows& groups = control<Rows>("groups");
    auto tab = groups[9].button("tab");
    EXPECT_TRUE(tab->selected);
    // World y grows downwards, so this says that the tab doesn't lie above the upper edge of the
    // list, where it would have been scrolled out of sight.
    EXPECT_GE(tab->toWorld({0, 0}).y, groups.toWorld({0, 0}).y);
}

TEST_F(Accounts, BarsTellThatThereAreMoreNoticesAndServers) {
    // A lambda can't call itself by name, so it is handed in as self. It counts the visible bars
    // in the whole tree; a node's own flag is looked at, not that of its parents.
    auto bars = [](auto& self, const Node& node) -> int {
        int count = dynamic_cast<const XkScrollbar*>(&node) && node.visible;
        for (auto& child : node.children()) count += self(self, *child);
        return count;
    };
    Value notices = Value::list(), all = Value::list();
    // Twelve titles are too many for the list and 99 line breaks too many for the sheet, hence two
    // bars below.
    for (int n = 1; n <= 12; n++) notices.add({{"SortId", n}, {"SubTitle", "更新"}, {"Content", std::string(99, '\n')}});
    for (int n = 1; n <= 123; n++) all.add({{"ServerId", n}, {"SortId", n}, {"ServerName", "桃园结义"}, {"ServerStatus", 2}});
    visit();
    touch("Login", "notice");
    ASSERT_TRUE(play([] { return frontWindow()->name == "ServerNotice"; }));
    EXPECT_EQ(bars(bars, *frontWindow()), 0);
    g_Login.noticeData = notices;
    showServerNotice();
    pass(0.5);
    EXPECT_EQ(bars(bars, *frontWindow()), 2);
    touch("ServerNotice", "close");
    touch("Login", "server");
    ASSERT_TRUE(play([] { return control<Rows>("groups").count() == 2; }));
    EXPECT_EQ(bars(bars, *frontWindow()), 0);
    g_Login.areaInfo.set("ServerList", all);
    sendEvent(Event_Refresh_ServerList);
    pass(0.5);
    EXPECT_EQ(bars(bars, *frontWindow()), 1);
}

TEST_F(Accounts, ALongServersNameEndsBeforeHisLevelThere) {
    visit();
    touch("Login", "server");
    ASSERT_TRUE(play([] { return control<Rows>("servers").count() > 0; }));
    // Server 20 stands in the first row. Nine characters for its name and a level of three digits
    // leave as little room as possible between the two.
    g_Login.areaInfo["ServerList"].find("ServerId", 20).set("ServerName", "诸葛亮七擒孟获于此");
    g_Login.areaRoleInfo = {{"RoleList", Value::list({{{"ServerId", 20}, {"Level", 110}}})}};
    noteNews();
    pass(0.1);
    Node &name = control<Label>("servers/0/name"), &level = control<Label>("servers/0/role");
    EXPECT_LT(name.toWorld({name.width, 0}).x, level.toWorld({0, 0}).x);
}

TEST_F(Accounts, TheChosenServersLongNameStandsBetweenItsNumberAndTheWayToOthers) {
    visit();
    // A number of three digits on one side and the way to other servers on the other press the
    // long name from both sides.
    g_Login.curserver.set("SortId", 120);
    g_Login.curserver.set("ServerName", "电信双线诸葛亮七擒孟获于此");
    noteNews();
    pass(0.1);
    Node &number = control<Label>("serverIndex"), &name = control<Label>("serverName"), &others = control<Label>("others");
    EXPECT_LT(number.toWorld({number.width, 0}).x, name.toWorld({0, 0}).x);
    EXPECT_LT(name.toWorld({name.width, 0}).x, others.toWorld({0, 0}).x);
}

TEST_F(Accounts, TheVersionIsShownFromTheStart) {
    stop();
    // Set while the game is stopped, so that the version must be there as soon as the window first
    // appears.
    qoGameCore::setConfigValue("current-version-code", "2.7");
    start();
    // Login is asked for by its name, because at the start it need not be the window in front.
    EXPECT_EQ(dynamic_cast<Label&>(*findNode(shownWindow("Login"), "version")).text, "版本号：2.7");
}

TEST_F(Accounts, ARegistrationThatHasSucceededLeavesItsFormEmpty) {
    visit();
    touch("Login", "account");
    // By the login page to the registration, where the password typed in visit() must not be
    // waiting.
    touch("Account", "links/0/link");
    touch("Account", "links/0/link");
    ASSERT_TRUE(reaches("快速注册"));
    EXPECT_EQ(control<EditBox>("field2").text, "");
}

TEST_F(Accounts, ALongNameEndsBeforeTheButtonBesideIt) {
    // Compares world coordinates, since text and button may hang from different parents.
    auto endsBefore = [](Node& name, const char* button) {
        return name.toWorld({name.width, 0}).x < control<Button>(button).toWorld({0, 0}).x;
    };
    touch("Account", "links/0/link");
    ASSERT_TRUE(reaches("快速注册"));
    // W is among the widest letters, so twenty of them make a name far wider than ordinary ones of
    // that length.
    submit(std::string(20, 'W'), "taoyuan3");
    ASSERT_TRUE(reaches("绑定手机"));
    touch("Account", "links/0/link");
    arrive();
    touch("Login", "account");
    touch("Account", "links/0/link");
    touch("Account", "pull");
    EXPECT_TRUE(endsBefore(*control<Button>("remembered/0/account").title, "remembered/0/delete"));
    // After a restart the remembered account logs in by itself, and meanwhile the Login window
    // shows its name beside the button for changing it.
    stop();
    start();
    pass(1);
    EXPECT_TRUE(endsBefore(control<Label>("loginName"), "changeAccount"));
}

TEST_F(Accounts, ANoticeWithLongTitlesCoversNothing) {
    // The long Title goes into the heading beside the close button, the SubTitle onto the tab
    // beside its badge.
    g_Login.noticeData = Value::list(
        {{{"SortId", 1}, {"Title", "关于近期服务器合并以及合并后补偿发放的重要公告"}, {"SubTitle", "合服以及补偿说明"}, {"Status", 1}}});
    showServerNotice();
    pass(0.5);
    auto endsBefore = [](Node& text, const char* next) { return text.toWorld({text.width, 0}).x <= control<Node>(next).toWorld({0, 0}).x; };
    EXPECT_TRUE(endsBefore(control<Label>("title"), "close"));
    EXPECT_TRUE(endsBefore(*control<Button>("notices/0/tab").title, "notices/0/badge"));
}

TEST_F(Accounts, TheMessageOfALoginCoversNoWordOfTheNoticesThatFollowIt) {
    // The message comes first and the notices open under it. The pauses are short, so that it is
    // still there when the two are compared.
    showBubble("登录成功");
    pass(0.3);
    showServerNotice();
    pass(0.3);
    ASSERT_TRUE(bubbled("登录成功"));
    auto ground = findNode(overlay().shown().back(), "ground");
    EXPECT_LE(ground->toWorld({0, ground->height}).y, control<Node>("scroll").toWorld({}).y);
}

TEST_F(Accounts, AServerWithoutNoticesShowsNoBlankSheet) {
    // Nothing at all, and a notice that has a title but no text. The remark that there is nothing
    // belongs to the first case alone.
    for (const Value& notices : {Value::list(), Value::list({{{"SortId", 1}, {"Title", "开服公告"}}})}) {
        g_Login.noticeData = notices;
        showServerNotice();
        EXPECT_EQ(control<Label>("none").visible, notices.size() == 0);
    }
}

TEST_F(Accounts, WhoSwitchesHisAccountIsNotLoggedInByItself) {
    visit();
    stop();
    start();
    ASSERT_TRUE(g_Login.isLoggingIn());
    // Tapped while the automatic login is still under way. Five seconds give its answer time to
    // come, and it must not log him in any more.
    touch("Login", "changeAccount");
    pass(5);
    EXPECT_FALSE(qoGlobalUtil::getLoginState());
    EXPECT_EQ(frontWindow()->name, "Account");
}

TEST_F(Accounts, WhatNeedsALoginIsOfferedAfterIt) {
    visit();
    stop();
    start();
    // He is still being logged in at this point, so the ways that need a login have to be hidden.
    // arrive() then waits until it is done.
    pass(1);
    for (const char* way : {"account", "notice"}) EXPECT_FALSE(control<Button>(way).visible) << way;
    arrive();
    for (const char* way : {"account", "notice"}) EXPECT_TRUE(control<Button>(way).visible) << way;
}

TEST_F(Accounts, ANameThatWasRefusedIsNobodysAccount) {
    // A refused name must not become the current account, neither in the message nor for the
    // change of a password.
    submit("nobody99", "taoyuan3");
    touch("Account", "close");
    touch("Login", "account");
    EXPECT_EQ(control<Label>("message").text, "尚未登录");
    EXPECT_EQ(control<Button>("links/1/link").grey, Node::Yes);
    touch("Account", "links/1/link");  // whose password?
    EXPECT_TRUE(bubbled("请登录后再修改密码"));
    // Back to the login page, because visit() starts with the link that leads from there to the
    // registration.
    touch("Account", "links/0/link");
    visit();
    touch("Login", "account");
    EXPECT_EQ(control<Label>("message").text, "当前账号\nplayer1001");
}

TEST_F(Accounts, HelpIsGreyWhereThereIsNone) {
    // Changing pages changes the settings that the window reads, so the old entry is kept and put
    // back at the end.
    Value pages = settings()["links"], own = pages["help"];
    visit();
    for (auto* page : {"https://localhost/help", ""}) {
        pages.set("help", page);
        showAcCenter();
        EXPECT_EQ(control<Button>("links/2/link").grey == Node::Yes, !*page);
    }
    touch("Account", "links/2/link");
    EXPECT_TRUE(bubbled("功能暂未开放"));
    pages.set("help", own);
}

TEST_F(Accounts, AServerIsRecommendedUntilOneHasBeenEntered) {
    visit();
    // Logging in once more doesn't count as having played: the server is still a recommended one.
    // The title changes after enter().
    touch("Login", "account");
    touch("Account", "links/0/link");
    submit("player1001", "taoyuan3");
    arrive();
    touch("Login", "server");
    ASSERT_TRUE(play([] { return control<Rows>("servers").count() > 0; }));
    EXPECT_EQ(control<Label>("lastTitle").text, "推荐登录");
    touch("ServerList", "last");
    enter();
    WS_Login_Out_Req();
    touch("Login", "server");
    ASSERT_TRUE(play([] { return control<Rows>("servers").count() > 0; }));
    EXPECT_EQ(control<Label>("lastTitle").text, "最近登录");
}

TEST_F(Accounts, EachFindsTheServerOnWhichHePlays) {
    // Needs the Login window in front. The accounts here share one password, so the name is
    // enough.
    auto change = [&](const char* name) {
        touch("Login", "account");
        touch("Account", "links/0/link");
        submit(name, "taoyuan3");
    };
    registerAnother();
    touch("Account", "links/0/link");
    arrive();
    // guanyu must not take over server 7 from the account that played before him on the same
    // device.
    EXPECT_EQ(g_Login.selectServerId, 20);  // the recommended one
    change("player1001");
    arrive();
    EXPECT_EQ(g_Login.selectServerId, 7);
}

TEST_F(Accounts, AnotherDeviceLeadsHimWhereHePlays) {
    visit();
    g_Login.chooseServer(7);
    enter();
    stop();
    // Without the settings and their old copy this is a device that knows nothing. The game is
    // stopped first and the settings are loaded again after, so that 7 can only come from the
    // server.
    for (auto* file : {"settings.txt", "settings.txt.old"}) std::filesystem::remove(writablePath() + file);
    qoGameCore::loadConfig();
    start();
    submit("player1001", "taoyuan3");
    arrive();
    EXPECT_EQ(g_Login.selectServerId, 7);
}

TEST_F(Accounts, ALoginThatBreaksOffMixesNoServersUp) {
    registerAnother();
    g_Login.login();
    // The user id of guanyu is already saved while the ticket is still to come. Stopping just here
    // must not join his id to the server of player1001.
    ASSERT_TRUE(play([] { return qoGameCore::getConfigValue("userid") == "1002"; }));
    stop();  // he has no ticket yet
    start();
    arrive();
    EXPECT_EQ(g_Login.selectServerId, 20);
    touch("Login", "account");
    touch("Account", "links/0/link");
    submit("player1001", "taoyuan3");
    arrive();
    EXPECT_EQ(g_Login.selectServerId, 7);
}

TEST_F(Accounts, MaintenanceEndsWhileHeWaits) {
    visit();
    // Only the client's copy is set to maintenance. The first tap is refused because of it; the
    // second gets in only if the copy has been renewed meanwhile.
    g_Login.areaInfo["ServerList"].find("ServerId", g_Login.selectServerId).set("ServerStatus", 0);
    touch("Login", "start");
    EXPECT_TRUE(bubbled("服务器维护中"));
    touch("Login", "start");
    EXPECT_TRUE(play([] { return bool(g_Self); }));
}

TEST_F(Accounts, AListOfServersThatIsLostLeavesTheLastOne) {
    visit();
    server->silent = true;
    touch("Login", "server");
    // Longer than the client waits for an answer. The chosen server must still have its name
    // afterwards.
    pass(11);
    EXPECT_EQ(g_Login.getCurServer()["ServerName"].text(), "七擒孟获");
}

TEST_F(Accounts, NothingThatOpensWhileTheGameLoadsStaysBehindIt) {
    visit();
    touch("Login", "start");
    ASSERT_TRUE(play([] { return bool(shownWindow("Loading")); }));
    // Hands over the notices as if their answer had just arrived, then asks for the window
    // directly. Neither may show it over the loading, nor leave it for afterwards.
    g_HttpMsgHandler->handlerMsg(true, frame(MSG_ID::AS_NoticeList_Ack, g_Login.noticeData));
    EXPECT_FALSE(shownWindow("ServerNotice"));  // it could hardly be read
    showServerNotice();
    ASSERT_TRUE(play([] { return !shownWindow("Loading"); }, 15));
    EXPECT_FALSE(shownWindow("ServerNotice"));
}

// ---- Answers that come when the player has begun something else

struct Late : Accounts {
    // Registers both accounts at the server over a connection of its own. The game's login takes
    // no part, so neither is logged in when a test begins.
    Late() {
        for (const char* name : {"liubei", "guanyu"}) {
            bool made = false;
            Value fields{{"account", name}, {"password", "taoyuan3"}, {"account_type", 1}};
            people.post(registerPost_url, signedForm(fields, settings()["keys"]["appSecret"].text(), Encoded),
                        [&](bool arrived, std::string_view) { made = arrived; });
            // The callback writes to made, which lives for one round, so the answer is awaited
            // before the round ends.
            play([&] { return made; });
            people.forget();
        }
    }
    // The answer isn't lost, only late: it comes 25 seconds after the question, about 14 after
    // this returns. That is why the tests then pass 20 seconds before they look. Whatever is asked
    // later is answered at once.
    void askInVain(const Function<void()>& ask) {  // he reads that there is no connection
        server->late = 25;
        ask();
        pass(11);
        server->late = 0;
    }
    void logIn(const char* name) { submit(name, "taoyuan3"); }
    // The name alone proves nothing, as it can be set before the login is through; the ticket
    // comes at its end.
    bool isLoggedIn(const char* name) {
        return play([&] { return !g_Login.ticket.empty() && g_Login.account == name; });
    }
    void switchAccount() {
        touch("Login", "account");
        touch("Account", "links/0/link");
        ASSERT_TRUE(reaches("账号登录"));
    }
    Http people;
};

TEST_F(Late, TheAccountOfTheLastAttemptIsHis) {
    askInVain([&] { logIn("liubei"); });
    // Typing another name gives up the attempt, so its late answer must not log him in. Then the
    // same answer comes after guanyu has logged in, and must not replace him.
    type("Account", "field1", "guanyu");
    pass(20);
    ASSERT_FALSE(qoGlobalUtil::getLoginState());
    askInVain([&] { logIn("liubei"); });
    logIn("guanyu");
    ASSERT_TRUE(isLoggedIn("guanyu"));
    pass(20);
    EXPECT_TRUE(isLoggedIn("guanyu"));

    stop();
    start();
    // There is nothing to tap, as the restart logs guanyu in by itself. The four seconds let it
    // send its question while the server is slow.
    askInVain([&] { pass(4); });  // by itself
    switchAccount();
    logIn("liubei");
    ASSERT_TRUE(isLoggedIn("liubei"));
    std::string id = qoGlobalUtil::getUserId();
    pass(20);
    EXPECT_EQ(qoGlobalUtil::getUserId(), id);

    touch("ServerNotice", "close");
    switchAccount();
    touch("Account", "links/0/link");
    ASSERT_TRUE(reaches("快速注册"));
    // A registration answered too late must not take over the login either. The user id is
    // compared, as it shows whose login is in force.
    askInVain([&] { submit("zhangfei", "taoyuan3"); });
    touch("Account", "back");
    logIn("liubei");
    ASSERT_TRUE(isLoggedIn("liubei"));
    pass(20);
    EXPECT_EQ(qoGlobalUtil::getUserId(), id);
}

TEST_F(Late, ATicketDoesNotReplaceTheNextOne) {
    g_Login.account = "liubei";
    g_Login.pwd = "taoyuan3";
    g_Login.login();
    ASSERT_TRUE(play(qoGlobalUtil::getLoginState));
    // Nothing needs to be asked: the ticket is fetched after the login without a tap, and so falls
    // into the slow time.
    askInVain([] {});         // the ticket
    touch("Login", "start");  // logs him in again
    ASSERT_TRUE(play([] { return !g_Login.ticket.empty(); }));
    std::string ticket = g_Login.ticket;
    pass(20);
    EXPECT_EQ(g_Login.ticket, ticket);
}

TEST_F(Late, APageStaysWhereHeHasGone) {
    touch("Account", "links/1/link");
    askInVain([&] { submit("13800000000"); });
    // He leaves before the answer that would lead on to the code. When it comes, the registration
    // must stay in front.
    touch("Account", "back");
    touch("Account", "links/0/link");
    ASSERT_TRUE(reaches("快速注册"));
    pass(20);
    EXPECT_TRUE(reaches("快速注册"));
}

TEST_F(Late, AGameOpensOnlyForWhoStillWaits) {
    logIn("liubei");
    arrive();
    askInVain([&] { touch("Login", "start"); });
    // Opening the list of servers ends the waiting, so the late answer may not open the game.
    // Below, changing the account has to do the same.
    touch("Login", "server");
    pass(20);
    ASSERT_FALSE(g_Self);
    touch("ServerList", "servers/3/server");

    askInVain([&] { touch("Login", "start"); });
    switchAccount();
    logIn("guanyu");
    ASSERT_TRUE(isLoggedIn("guanyu"));
    pass(20);
    ASSERT_FALSE(g_Self);

    touch("ServerNotice", "close");
    askInVain([&] { touch("Login", "start"); });
    // This time he does nothing else, so the late answer is welcome. About 14 seconds are left
    // until it comes, hence the limit of 20.
    ASSERT_TRUE(play([] { return bool(g_Self); }, 20));
    // He must stand on the server that is chosen now, not on one from a question that he gave up.
    EXPECT_EQ(server->world.player(int(g_Self->getPlayerId()))->server(), g_Login.selectServerId);
}
