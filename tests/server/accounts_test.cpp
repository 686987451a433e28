// The servers as their clients meet them: forms and requests over real sockets.
#include "base/files.h"
#include "rules/common/settings.h"
#include "rules/protocol/addresses.h"
#include "rules/protocol/forms.h"
#include "server/host/Page.h"
#include "server/host/Server.h"
#include "server/host/accounts.h"
#include "support/server.h"
#include "support/until.h"

// Runs the account pages, area queries and game socket of one real server inside the test process
// and checks what a client gets back. Requests go through fetch, which waits for the answer; post
// signs a form for it and area packs a message. Results feed the next step: userid and token buy a
// ticket, and the ticket logs in over the socket. Connected adds an account, its ticket and an
// open socket, while FromAfar calls pages directly, so that it can choose the sender's address.
// Within a test all steps share one database, so their order counts.
struct Online : testing::Test {
    // A form makes it a POST, none a GET. If no answer comes in time the check fails, but the test
    // goes on with an empty body, so later checks may fail as a consequence.
    std::string fetch(const std::string& path, const std::string* form = nullptr) {
        std::string url = "http://127.0.0.1:" + std::to_string(server.port()) + path, got;
        bool done = false;
        Http::Answer keep = [&](bool, std::string_view body) {
            got = body;
            done = true;
        };
        if (form) http.post(url, *form, keep);
        else http.get(url, keep);
        EXPECT_TRUE(until([&] { return done; }));
        http.forget();  // an answer that comes later would find nothing of this any more
        return got;
    }
    Value post(const std::string& path, const Value& fields) {
        std::string form = signedForm(fields, settings()["keys"]["appSecret"].text(), Encoded);
        return Value::parse(fetch(path, &form));
    }
    Value area(MSG_ID id, const Value& fields) { return Value::parse(fetch("/?data=" + frame(id, fields)))["Msg"]; }

    // home must stand before server: members are built in the order of their declaration, and the
    // path of the database is made from it. http comes last and so is gone before the server it
    // talks to.
    std::string home = Served::folder();
    Server server{home + "world.db"};
    Http http;
};

TEST_F(Online, FromAnAccountIntoTheGame) {
    Value made = post("/user/register", {{"account", "liubei"}, {"password", "taoyuan3"}, {"account_type", 1}})["data"];
    EXPECT_EQ(made["bind_name"].text(), "liubei");
    Value login = post("/user/login", {{"account", "liubei"}, {"password", "taoyuan3"}})["data"];
    std::string id = login["userid"].text();
    Value ticket = Value::parse(fetch("/index.php?ChannelId=60001&Token=" + id + ";" + login["token"].text()))["Msg"];
    EXPECT_EQ(ticket["Account"].text(), "liubei");

    Value list = area(MSG_ID::AS_AreaListEncrypt_Req, {{"AccountId", ticket["AccountId"]}});
    // SortId counts from 1 without gaps: index 0 must carry 1, index 4 must carry 5.
    for (int i = 0; i < list["ServerList"].size(); i++) EXPECT_EQ(list["ServerList"][i]["SortId"].num(), i + 1);
    Value first = list["ServerList"][0];
    std::string key = settings()["keys"]["address"].text();
    // Host and port have different keys: the account's id stands before the shared key for the
    // host and after it for the port.
    std::string url = "ws://" + decryptString(first["WSIP"].text(), id + key) + ":" + decryptString(first["WSPort"].text(), key + id);
    EXPECT_EQ(url, "ws://127.0.0.1:" + std::to_string(server.port()));

    Socket line;
    std::vector<Value> heard;
    line.onMessage = [&](std::string_view text) { heard.push_back(Value::parse(text)); };
    line.connect(url);
    ASSERT_TRUE(until([&] { return line.state() == Socket::Open; }));
    // heard is emptied before sending, so that its first entry belongs to this request and not to
    // an earlier one. A missing answer fails the check and gives an empty Value; ASSERT can't be
    // used in a lambda that returns something.
    auto ask = [&](MSG_ID id, const Value& fields) {
        heard.clear();
        line.send(frame(id, fields));
        EXPECT_TRUE(until([&] { return !heard.empty(); }));
        return heard.empty() ? Value() : heard[0]["Msg"];
    };
    EXPECT_EQ(ask(MSG_ID::WS_Common_HeartBeat_Req, {})["RetCode"].num(), EErrorCode::NotLoginGame);
    EXPECT_EQ(ask(MSG_ID::WS_Login_Game_Req, {{"ServerId", 1}, {"AccountId", id}, {"Ticket", "guessed"}})["RetCode"].num(),
              EErrorCode::NotLoginGame);
    Value entry{{"ServerId", 1}, {"AccountId", id}, {"Ticket", ticket["Ticket"]}};
    Value snapshot = ask(MSG_ID::WS_Login_Game_Req, entry)["RetData"];
    // These blocks must be there from the first login, before the player has a name: as records
    // here, as lists in the next loop.
    for (auto* block : {"GameEnvInfo", "BaseInfo", "Wealth", "CapacityInfo", "ExchangeInfo", "Formation", "GodInfo", "LegionInfo", "CDInfo",
                        "VipInfo", "OfficeBaseInfo", "PataInfo", "BgzInfo", "HeroSoulHallInfo"})
        EXPECT_TRUE(snapshot[block].isRecord()) << block;
    for (auto* block :
         {"BagItemList", "BagEquipList", "EquipFragList", "HeroFragList", "HeroList", "TechList", "ForceSection", "TargetTask"})
        EXPECT_TRUE(snapshot[block].isList()) << block;

    EXPECT_EQ(ask(MSG_ID::WS_Common_SetFirst_Req, {{"AvatarId", 10002}, {"RoleName", "刘玄德"}})["RetData"]["BaseInfo"]["RoleName"].text(),
              "刘玄德");
    EXPECT_EQ(area(MSG_ID::AS_RoleInfo_Req, {{"AccountId", id}}).json(), R"({"RoleList":[{"Level":1,"ServerId":1}]})");

    heard.clear();  // he comes back on another device
    Socket second;
    // Set before connect, so that the opening can't be missed. second has no message handler, so
    // whatever lands in heard now came over the first line, unasked.
    second.onOpen = [&] { second.send(frame(MSG_ID::WS_Login_Game_Req, entry)); };
    second.connect(url);
    ASSERT_TRUE(until([&] { return !heard.empty(); }));
    EXPECT_EQ(heard[0]["Msg"]["RetCode"].num(), EErrorCode::UserKicked);
    EXPECT_EQ(ask(MSG_ID::WS_Common_HeartBeat_Req, {})["RetCode"].num(), EErrorCode::UserKicked);
}

TEST_F(Online, WhatTheAccountServerAccepts) {
    // Fetched ahead of the table because two rows use it: the registration spends it, and the
    // reset that follows must be refused. The wrong code tried before them doesn't use it up.
    std::string phone = "13800000000", code = smsCode(phone);
    Value named = post("/user/register", {{"account", "liubei"}, {"password", "taoyuan3"}, {"account_type", 1}})["data"];
    Value visitor = post("/user/fast_reg1", {{"appid", "100007"}})["data"];
    // The rows run from top to bottom against one database, so moving one changes what it meets.
    // liubei with another password is refused, while the last row repeats the first registration
    // exactly and passes, as from a client that lost the answer. The visitor must set his password
    // through fast_reg2 before he can log in by number. An empty complaint means success, and the
    // loop derives the expected status from it: 0 if empty, otherwise 1.
    struct {
        const char *what, *path;
        Value form;
        const char* complaint;
    } cases[] = {
        {"a name in use", "/user/register", {{"account", "liubei"}, {"password", "other123"}, {"account_type", 1}}, "账号已被使用"},
        {"a name in use, asked for", "/user/check_account", {{"account", "liubei"}}, "账号已被使用"},
        {"a number that is no phone", "/user/check_account", {{"account", "12345"}, {"account_type", 3}}, "手机号不正确"},
        {"a short password", "/user/register", {{"account", "guanyu"}, {"password", "12345"}, {"account_type", 1}}, "密码需要6-20位"},
        {"a name with signs",
         "/user/register",
         {{"account", "guan yu"}, {"password", "123456"}, {"account_type", 1}},
         "账号需要4-20位字母和数字"},
        {"which left nothing behind", "/user/check_account", {{"account", "guanyu"}}, ""},
        {"a wrong password", "/user/login", {{"account", "liubei"}, {"password", "taoyuan4"}}, "账号或密码错误"},
        {"nobody", "/user/login", {{"account", ""}, {"password", ""}}, "账号或密码错误"},
        {"a wrong code",
         "/user/register",
         {{"account", phone}, {"password", "123456"}, {"account_type", 3}, {"check_code", "1"}},
         "验证码错误"},
        {"a phone with its code",
         "/user/register",
         {{"account", phone}, {"password", "123456"}, {"account_type", 3}, {"check_code", code}},
         ""},
        {"a code that is spent",
         "/user/reset_pass",
         {{"account", phone}, {"password", "654321"}, {"account_type", 3}, {"check_code", code}},
         "验证码已失效，请重新获取"},
        {"a number for a name",
         "/user/register",
         {{"account", "1002"}, {"password", "123456"}, {"account_type", 1}},
         "账号需要4-20位字母和数字"},
        {"another's token", "/auth1/refresh_token", {{"userid", visitor["userid"]}, {"token", ""}}, "登录已过期，请重新登录"},
        {"a visitor's way to a new password",
         "/user/visitor_bind",
         {{"userid", named["userid"]}, {"token", named["token"]}, {"account", "liubei"}, {"password", "123456"}, {"account_type", 1}},
         "账号已经升级"},
        {"a visitor's first password",
         "/user/fast_reg2",
         {{"userid", visitor["userid"]}, {"account", visitor["fast_name"]}, {"password", "123456"}},
         ""},
        {"once more, since the answer was lost",
         "/user/fast_reg2",
         {{"userid", visitor["userid"]}, {"account", visitor["fast_name"]}, {"password", "123456"}},
         ""},
        {"once more, with another password",
         "/user/fast_reg2",
         {{"userid", visitor["userid"]}, {"account", visitor["fast_name"]}, {"password", "654321"}},
         "该账号已注册，请用首次填写的密码登录"},
        {"a visitor by his number", "/user/login", {{"account", visitor["userid"]}, {"password", "123456"}}, ""},
        {"a token, once", "/auth1/refresh_token", {{"userid", named["userid"]}, {"token", named["token"]}}, ""},
        {"and again, since the answer was lost", "/auth1/refresh_token", {{"userid", named["userid"]}, {"token", named["token"]}}, ""},
        {"never a second password",
         "/user/fast_reg2",
         {{"userid", visitor["userid"]}, {"account", "other"}, {"password", "abcdef"}},
         "账号已被使用"},
        {"a name once more, since the answer was lost",
         "/user/register",
         {{"account", "liubei"}, {"password", "taoyuan3"}, {"account_type", 1}},
         ""},
    };
    for (auto& [what, path, form, complaint] : cases) {
        SCOPED_TRACE(what);
        Value answer = post(path, form);
        EXPECT_EQ(answer["message"].text(), complaint);
        EXPECT_EQ(answer["status"].num(), *complaint ? 1 : 0);
    }
    // Account and password are right here, so only the signature can be the cause of the refusal.
    std::string forged = signedForm({{"account", "liubei"}, {"password", "taoyuan3"}}, "guessed", Encoded);
    EXPECT_EQ(Value::parse(fetch("/user/login", &forged))["message"].text(), "签名错误");
    std::string kept;
    ASSERT_TRUE(readFile(home + "world.db-wal", kept));
    // The name must be found first: it shows that the registration was written to this log,
    // without which the search for secrets would prove nothing. An empty token would fail as well,
    // since find gives 0 for it.
    EXPECT_NE(kept.find("liubei"), kept.npos);
    for (auto& secret : {std::string("taoyuan3"), named["token"].text()}) EXPECT_EQ(kept.find(secret), kept.npos);
}

TEST_F(Online, GuessingLeadsNowhere) {
    Served::Clock clock;
    std::string phone = "13800000000";
    Value form{{"account", phone}, {"password", "taoyuan3"}, {"account_type", 3}, {"check_code", smsCode(phone)}};
    // Each call changes one field of the shared form and leaves it so for the next calls. That is
    // why the resets below send the password of the last login until it is set by hand.
    auto complaint = [&](const char* path, const char* field, const Value& value) {
        form.set(field, value);
        return post(path, form)["message"].text();
    };
    EXPECT_EQ(complaint("/user/register", "password", "taoyuan3"), "");
    // Five failures get the usual answer, then even the right password is refused until a minute,
    // 60'000 milliseconds, has passed.
    for (int i = 0; i < 5; i++) EXPECT_EQ(complaint("/user/login", "password", "guessed"), "账号或密码错误");
    EXPECT_EQ(complaint("/user/login", "password", "taoyuan3"), "尝试次数过多，请一分钟后再试");
    moveClock(60'000);
    EXPECT_EQ(complaint("/user/login", "password", "taoyuan3"), "");

    std::string code = smsCode(phone);
    // The numbers 0 to 4 serve as wrong codes. After the fifth the right code is refused too, and
    // a new code rather than a wait opens the way again.
    for (int i = 0; i < 5; i++) EXPECT_EQ(complaint("/user/reset_pass", "check_code", i), "验证码错误");
    EXPECT_EQ(complaint("/user/reset_pass", "check_code", code), "验证码已失效，请重新获取");
    form.set("password", "changban");
    EXPECT_EQ(complaint("/user/reset_pass", "check_code", smsCode(phone)), "");
    EXPECT_EQ(complaint("/user/login", "password", "changban"), "");
}

// Clock is the first base, so it stands before Online starts the server and outlives it. The
// members register the account and fetch its ticket before the constructor's body opens the line,
// on which nobody has logged in when a test begins.
struct Connected : Served::Clock, Online {
    Connected() {
        line.onMessage = [this](std::string_view text) { heard.push_back(Value::parse(text)["Msg"]); };
        line.connect("ws://127.0.0.1:" + std::to_string(server.port()));
        EXPECT_TRUE(until([this] { return line.state() == Socket::Open; }));
    }
    Value ticket() {
        return Value::parse(fetch("/index.php?Token=" + made["userid"].text() + ";" + made["token"].text()))["Msg"]["Ticket"];
    }
    // Gives the RetCode of the first message after sending: 0 if the request was taken, -1 if
    // nothing came in time. A notice that the server pushes meanwhile would be taken for the
    // answer.
    int refusalOf(MSG_ID id, const Value& fields) {
        heard.clear();
        line.send(frame(id, fields));
        EXPECT_TRUE(until([this] { return !heard.empty(); }));
        return heard.empty() ? -1 : heard[0]["RetCode"].num();
    }
    int enter(int area) {
        return refusalOf(MSG_ID::WS_Login_Game_Req, {{"ServerId", area}, {"AccountId", made["userid"]}, {"Ticket", held}});
    }

    // held is fetched with the userid and token in made, so this order must stay.
    Value made = post("/user/register", {{"account", "liubei"}, {"password", "taoyuan3"}, {"account_type", 1}})["data"], held = ticket();
    Socket line;
    std::vector<Value> heard;
};

TEST_F(Connected, ANewPasswordEndsEverySession) {
    ASSERT_EQ(enter(1), 0);
    // Cleared before the request, because the notice may arrive while post still waits for its own
    // answer.
    heard.clear();
    post("/user/edit_pass", {{"userid", made["userid"]}, {"token", made["token"]}, {"old_pass", "taoyuan3"}, {"new_pass", "changban"}});
    ASSERT_TRUE(until([this] { return !heard.empty(); }));
    EXPECT_EQ(heard[0]["RetCode"].num(), EErrorCode::UserKicked);
    // Ticket and token both end with the old password: the first no longer logs in, the second no
    // longer buys a ticket.
    EXPECT_EQ(enter(1), EErrorCode::NotLoginGame);
    EXPECT_FALSE(ticket());
}

TEST_F(Connected, OnlyOpenServersAndSoundRequestsAreTaken) {
    for (int area : {8, 0, -5, 999999}) EXPECT_EQ(enter(area), EErrorCode::ServerClosed) << area;
    // None of the four refused entries may leave a role behind.
    EXPECT_EQ(area(MSG_ID::AS_RoleInfo_Req, {{"AccountId", made["userid"]}})["RoleList"].size(), 0);
    Value longLogin{{"ServerId", 20}, {"AccountId", made["userid"]}, {"Ticket", held}, {"Extra", std::string(5000, 'a')}};
    EXPECT_EQ(refusalOf(MSG_ID::WS_Login_Game_Req, longLogin), EErrorCode::NotLoginGame);  // nobody reads it
    ASSERT_EQ(enter(20), 0);
    // The loop wraps 1 into twenty lists, one inside the other; the second bad value is long
    // instead of deep. Each is refused by itself, and the line stays usable for the next request.
    Value deep = 1;
    for (int i = 0; i < 20; i++) deep = Value::list({deep});
    for (const Value& bad : {deep, Value(std::string(100'000, 'a'))})
        EXPECT_EQ(refusalOf(MSG_ID::WS_Common_HeartBeat_Req, {{"Extra", bad}}), EErrorCode::BadRequest);
    // The same minute closes a line without a login, as the next test shows, but not this one.
    moveClock(60'000);
    EXPECT_EQ(refusalOf(MSG_ID::WS_Common_HeartBeat_Req, {}), 0);
}

TEST_F(Connected, WhoNeverLogsInIsSentAway) {
    moveClock(60'000);
    EXPECT_TRUE(until([this] { return line.state() == Socket::Closed; }));
}

TEST_F(Connected, ARealNameIsGivenOnce) {
    auto give = [this](const char* code, const Value& name) {
        return area(MSG_ID::AS_AccountRealName_Req, {{"AccountId", made["userid"]}, {"IdCode", code}, {"RealName", name}})["RetCode"].num();
    };
    const char *adult = "110101199003070011", *child = "110101201703070011";
    EXPECT_EQ(give(adult, Value::list({Value::list({"刘备"})})), EErrorCode::AccountRealNameCheckFail);
    EXPECT_EQ(give(adult, std::string(500, 'a')), EErrorCode::AccountRealNameCheckFail);
    // The same name and code sent again count as a repeat and succeed; only a different person is
    // refused afterwards.
    for (int sent = 0; sent < 2; sent++) EXPECT_EQ(give(adult, "刘备"), 0);
    EXPECT_EQ(give(child, "刘禅"), EErrorCode::AccountRealNameCheckFail);
    // The age follows from the birth date in the code, its seventh to fourteenth digit. 33 fits
    // the adult, so the refused child has changed nothing.
    EXPECT_EQ(area(MSG_ID::AS_AccountRealNameState_Req, {{"AccountId", made["userid"]}})["Age"].num(), 33);
}

TEST_F(Online, MisbehavesWhenTold) {
    server.late = 0.05;
    fetch("/user/login");
    server.silent = true;
    bool answered = false;
    // Asked directly, since fetch would fail the test without an answer. The wait is twice the
    // delay set above, so an answer that was merely late would have arrived.
    http.get("http://127.0.0.1:" + std::to_string(server.port()) + "/", [&](bool, std::string_view) { answered = true; });
    wait(0.1);
    EXPECT_FALSE(answered);
}

struct FromAfar : Served {
    struct Asked : HttpAsk {
        void answer(std::string_view, int) override {}
    };
    // Static, so that lambdas without a capture can call it. The page is sought by its path along
    // the list from Page::first, and that search has no other end: path must name an existing
    // page. The result is empty on success.
    static std::string complaint(const std::string& from, const char* path, const Value& fields) {
        Asked ask;
        ask.sender = from;
        ask.form = signedForm(fields, settings()["keys"]["appSecret"].text(), Encoded);
        Page* page = Page::first;
        while (page->path != std::string_view(path)) page = page->next;
        return Value::parse(page->answer(ask))["message"].text();
    }
};

TEST_F(FromAfar, MakeAccountsOnlyUpToTheirOwnLimit) {
    auto visit = [](const char* from) { return complaint(from, "/user/fast_reg1", Value::record()); };
    // The first refusal ends the loop, so 1000 means that the 1001st account was refused. The
    // bound of 5000 keeps the loop finite if no refusal comes.
    int made = 0;
    while (visit("192.0.2.1").empty() && made < 5000) made++;
    EXPECT_EQ(made, 1000);
    EXPECT_EQ(visit("192.0.2.1"), "当前网络注册的账号过多，请稍后再试");
    EXPECT_EQ(visit("192.0.2.2"), "");
    moveClock(60'000);
    EXPECT_EQ(visit("192.0.2.1"), "");
}

TEST_F(FromAfar, WhoGuessKeepNoOwnerOut) {
    const char *home = "192.0.2.1", *wrong = "账号或密码错误", *tooOften = "尝试次数过多，请一分钟后再试";
    auto login = [](const std::string& from, const char* password) {
        return complaint(from, "/user/login", {{"account", "liubei"}, {"password", password}});
    };
    EXPECT_EQ(complaint(home, "/user/register", {{"account", "liubei"}, {"password", "taoyuan3"}, {"account_type", 1}}), "");
    for (int i = 0; i < 5; i++) EXPECT_EQ(login("198.51.100.0", "guessed"), wrong);
    EXPECT_EQ(login("198.51.100.0", "guessed"), tooOften);
    EXPECT_EQ(login("203.0.113.1", "taoyuan3"), "");  // he is on a journey
    // With the five failures before, these 45 make fifty on one account, though each new address
    // fails only once. From then on an unknown address is refused even with the right password,
    // while the two from which the owner registered or logged in still get through.
    for (int i = 1; i <= 45; i++) EXPECT_EQ(login("198.51.100." + std::to_string(i), "guessed"), wrong);
    EXPECT_EQ(login("198.51.100.99", "taoyuan3"), tooOften);  // many guess together
    for (auto* own : {home, "203.0.113.1"}) EXPECT_EQ(login(own, "taoyuan3"), "");
}

TEST(Addresses, AreEncipheredForEachAccount) {
    std::string key = "0123456789abcdef0123456789abcdef";
    // A fixed result, because a round trip alone would not notice a cipher that changed in both
    // directions at once.
    EXPECT_EQ(encryptString("9101", key + "1001"), "MTI3LjEyMC4xMDMuMTc2LjEyOC4xMTkuMTE2LjEwOQ==");
    for (std::string address : {"", "9101", "127.0.0.1", "a-very-long-host-name.play.example.org"})
        EXPECT_EQ(decryptString(encryptString(address, key), key), address);
    for (const char* nonsense : {"", "?", "MTI3", "Li4u", "OTk5OTk5OTk5OTk5OTk5OTk5OQ=="}) decryptString(nonsense, key);  // no crash
}
