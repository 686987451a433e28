// Sockets and HTTP, both ends in one loop.
#include "base/Http.h"
#include "base/clock.h"
#include "support/until.h"
#include <algorithm>
#include <gtest/gtest.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

struct Ends : testing::Test {  // a server that keeps what it hears, and a client that does too
    std::vector<Ref<Socket>> visitors;
    std::string heard;
    // Port 0 lets the system choose a free port, which url reads back from the server. Plain HTTP
    // asks get "no"; WebSocket visitors come to the second function.
    HttpServer server{0, [](Ref<HttpAsk> ask) { ask->answer("no"); },
                      [this](Ref<Socket> visitor) {
                          visitor->onMessage = [this](std::string_view text) { heard += text; };
                          // The end goes into the same string as the texts, so one comparison
                          // shows both what arrived and that the goodbye came after it.
                          visitor->onClose = [this] { heard += "(gone)"; };
                          visitors.push_back(visitor);
                      }};
    std::string url(const char* scheme = "ws") { return std::string(scheme) + "://127.0.0.1:" + std::to_string(server.port()); }

    // Each event adds a word and a blank, so the order and number of all calls can be checked as
    // one string, such as "open error close ".
    std::string log;
    // Declared after log and server, so it is destroyed before them; its callbacks write to log.
    Socket line;
    void listen() {
        line.onOpen = [this] { log += "open "; };
        line.onClose = [this] { log += "close "; };
        line.onError = [this](std::string_view) { log += "error "; };
        // Cut to 20 bytes, so that a message of MaxFrame bytes doesn't flood the log.
        line.onMessage = [this](std::string_view text) { log.append(text.substr(0, 20)) += ' '; };
    }
    void open() {
        listen();
        line.connect(url());
        // Both ends are awaited because the client may be open before the server has handed over
        // its visitor, and the tests use visitors[0] straight after this.
        ASSERT_TRUE(until([this] { return line.state() == Socket::Open && !visitors.empty(); }));
    }
};

TEST_F(Ends, TalksBothWaysInOrder) {
    listen();
    // A send before connecting is refused and not kept for later: "lost" must be missing from
    // heard below.
    EXPECT_FALSE(line.send("lost"));
    EXPECT_EQ(line.state(), Socket::Closed);
    line.connect(url());
    EXPECT_EQ(line.state(), Socket::Connecting);
    ASSERT_TRUE(until([&] { return !visitors.empty() && line.state() == Socket::Open; }));
    // The empty text is sent like the others but adds nothing, so heard becomes "一23".
    for (const char* text : {"一", "2", "", "3"}) EXPECT_TRUE(line.send(text));
    // Exactly MaxFrame bytes must still pass; one byte more is a case in EveryEndIsTold.
    std::string big(Socket::MaxFrame, 'x');
    visitors[0]->send(big);
    visitors[0]->send("after");
    ASSERT_TRUE(until([&] { return heard == "一23" && log.ends_with("after "); }));
    EXPECT_EQ(log, "open " + big.substr(0, 20) + " after ");
    line.close();
    // A second close while the first is under way changes nothing: the log ends with a single
    // "close ".
    line.close();
    EXPECT_EQ(line.state(), Socket::Closing);
    ASSERT_TRUE(until([&] { return line.state() == Socket::Closed && heard.ends_with("(gone)"); }));
    EXPECT_TRUE(log.ends_with("after close "));
}

TEST_F(Ends, WhatWasSentBeforeTheGoodbyeArrives) {
    open();
    // 99 times "x" and then "last", all queued before close. Closing must wait until they are out.
    for (int i = 0; i < 100; i++) visitors[0]->send(i < 99 ? "x" : "last");
    visitors[0]->close();
    ASSERT_TRUE(until([&] { return log.ends_with("close "); }));
    EXPECT_TRUE(log.ends_with("x last close "));
}

TEST_F(Ends, AReplacedConnectionIsNeverHeardOfAgain) {
    open();
    visitors[0]->send("old");  // under way when the client turns to the next
    line.connect(url());
    ASSERT_TRUE(until([&] { return visitors.size() == 2 && line.state() == Socket::Open; }));
    visitors[1]->send("new");
    ASSERT_TRUE(until([&] { return log.ends_with("new ") && heard == "(gone)"; }));
    // Neither "old" nor a "close " for the first connection may show up, though the server did see
    // its first visitor go.
    EXPECT_EQ(log, "open open new ");
}

TEST_F(Ends, WhoIsCalledMayReplaceOrDropTheSocket) {
    auto other = make<Socket>();
    // Drops the last Ref to the socket from inside its own callback, so the socket has to outlast
    // the call it is making.
    other->onOpen = [&] { other = nullptr; };
    other->connect(url());
    ASSERT_TRUE(until([&] { return !other; }));
    int opened = 0;
    line.onOpen = [&] {
        // Connects again from inside onOpen. The first and second opening each start another, the
        // third doesn't, so opened stops at 3.
        if (++opened < 3) line.connect(url());
    };
    line.connect(url());
    ASSERT_TRUE(until([&] { return opened == 3; }));
}

TEST_F(Ends, EveryEndIsTold) {
    struct {
        const char* how;
        // Plain function pointers can't capture, so each case gets the fixture as e. told is the
        // whole log: a proper close gives no error, while a failure gives one error and then one
        // close.
        void (*end)(Ends&);
        const char* told;
    } cases[] = {
        {"the server closes", [](Ends& e) { e.visitors[0]->close(); }, "open close "},
        {"the line breaks", [](Ends& e) { e.visitors[0]->breakOff(); }, "open error close "},
        {"in the middle of a message", [](Ends& e) { e.visitors[0]->breakOff("{\"Head"); }, "open error close "},
        {"and more is said meanwhile",
         [](Ends& e) {
             e.visitors[0]->breakOff("{\"Head");
             // Said after the line broke, so it must not reach the log, where it would stand as
             // "{} ".
             e.visitors[0]->send("{}");
         },
         "open error close "},
        {"a frame is too long", [](Ends& e) { e.visitors[0]->send(std::string(Socket::MaxFrame + 1, 'x')); }, "open error close "},
        {"a visitor's is", [](Ends& e) { e.line.send(std::string(Socket::MaxFromVisitor + 1, 'x')); }, "open error close "},
        {"a frame isn't UTF-8", [](Ends& e) { e.visitors[0]->send("\xff\xfe"); }, "open error close "},
    };
    for (auto& [how, end, told] : cases) {
        SCOPED_TRACE(how);
        log.clear();
        // The same client socket serves all cases. With the old visitors gone, open waits for the
        // new one, and visitors[0] is the end that belongs to this case.
        visitors.clear();
        open();
        end(*this);
        EXPECT_TRUE(until([&] { return log.ends_with("close "); }));
        EXPECT_EQ(log, told);
        EXPECT_EQ(line.state(), Socket::Closed);
    }
}

TEST_F(Ends, WhoDoesNotReadIsCutOff) {
    open();
    // 100 texts of 100,000 bytes make 10,000,000 bytes, all sent before the client gets a turn to
    // read. The server has to give up such a visitor and not store without end.
    for (int i = 0; i < 100; i++) visitors[0]->send(std::string(100'000, 'a'));
    EXPECT_TRUE(until([&] { return heard == "(gone)"; }));
}

TEST_F(Ends, AConnectionThatFailsIsTold) {
    listen();
    // A port where nobody listens, missing hosts, a wrong scheme, a port above 65535 and a line
    // break in the host all end alike. The exact comparison also rules out a second error or
    // close.
    for (const char* url : {"ws://127.0.0.1:1", "ws://", "nonsense", "ftp://127.0.0.1:80", "ws://127.0.0.1:99999", "ws://\n:80"}) {
        SCOPED_TRACE(url);
        log.clear();
        line.connect(url);
        EXPECT_TRUE(until([&] { return log == "error close "; }));
    }
    HttpServer plain(0, [](Ref<HttpAsk> ask) { ask->answer("no"); });  // speaks, but no WebSocket
    log.clear();
    line.connect("ws://127.0.0.1:" + std::to_string(plain.port()));
    EXPECT_TRUE(until([&] { return log == "error close "; }));
}

// ---- HTTP

struct Asked : testing::Test {
    // Holding the Ref keeps a request open until the test answers it; clearing the list drops it
    // unanswered, which the client is told as a failure.
    std::vector<Ref<HttpAsk>> asks;
    HttpServer server{0, [this](Ref<HttpAsk> ask) { asks.push_back(ask); }};
    std::string url = "http://127.0.0.1:" + std::to_string(server.port());
    std::string answers;
    Http::Answer keep(std::string name) {
        // Writes "first=one " for an answer that arrived and "nobody! " for one that didn't. An
        // answer with status 500 still counts as arrived.
        return [this, name](bool arrived, std::string_view body) { answers += name + (arrived ? "=" : "!") + std::string(body) + " "; };
    }
};

TEST_F(Asked, EachAnswerBelongsToItsOwnRequest) {
    Http http;
    http.get(url + "/first", keep("first"));
    http.post(url + "/second", "a=1&b=%E5%88%98+x", keep("second"));
    http.get(url, keep("third"));
    ASSERT_TRUE(until([&] { return asks.size() == 3; }));
    // Requests may arrive in any order, so they are looked up by path. The result of find is used
    // unchecked, which is why all three must have arrived before.
    auto asked = [&](std::string_view path) { return *std::ranges::find(asks, path, [](auto& ask) { return ask->path; }); };
    // In a form, %E5%88%98 stands for the three bytes of 刘 and + for a blank.
    EXPECT_EQ(asked("/second")->field("b"), "刘 x");
    asked("/second")->answer("two");
    ASSERT_TRUE(until([&] { return answers == "second=two "; }));
    asked("/first")->answer("one");
    // A request takes one answer; the second must leave no trace in answers.
    asked("/first")->answer("twice");
    asked("/")->answer("broken", 500);
    // All three answers together have 11 + 10 + 13 = 34 characters and two have 24 at most, so
    // more than 30 means that all are there. The last two may come in either order.
    ASSERT_TRUE(until([&] { return answers.size() > 30; }));
    EXPECT_TRUE(answers == "second=two first=one third=broken " || answers == "second=two third=broken first=one ") << answers;
}

TEST_F(Asked, EachSenderIsKnownByHisOwnAddress) {
    // Listening on "::" can take IPv4 callers too, whose address an IPv6 socket gives as
    // ::ffff:127.0.0.1. sender must still be the plain IPv4 form.
    HttpServer forBoth{0, [this](Ref<HttpAsk> ask) { asks.push_back(ask); }, {}, "::"};
    Http http;
    for (int port : {server.port(), forBoth.port()}) {
        if (!port) continue;  // this machine has no IPv6
        http.get("http://127.0.0.1:" + std::to_string(port), keep(""));
        ASSERT_TRUE(until([&] { return !asks.empty(); }));
        EXPECT_EQ(asks.back()->sender, "127.0.0.1");
        asks.clear();
    }
}

TEST_F(Asked, TextsArriveAsTheyWereWritten) {
    Http http;
    // The texts go into the address as they are, so get has to encode them: a bare + would be read
    // as a blank, # would end the query, and %41 would turn into A.
    for (std::string text : {R"({"Header":{"MsgID":216},"Msg":{"Account":"刘 备"}})", "a+b/c==;50%41 #x", "\\\"\n\x01^`|<>"}) {
        asks.clear();
        http.get(url + "/?data=" + text, keep("x"));
        ASSERT_TRUE(until([&] { return !asks.empty(); }));
        EXPECT_EQ(asks[0]->path, "/");
        EXPECT_EQ(asks[0]->field("data"), text);
    }
}

TEST_F(Asked, EveryRequestEndsOnce) {
    Http http;
    http.get("http://127.0.0.1:1/", keep("nobody"));
    http.get("nonsense", keep("nonsense"));
    http.get(url + "/dropped", keep("dropped"));
    EXPECT_EQ(answers, "");  // never before the caller has gone on
    ASSERT_TRUE(until([&] { return asks.size() == 1; }));
    // Drops the request unanswered, which must end it for the client as well.
    asks.clear();
    // "nobody! ", "nonsense! " and "dropped! " have 8 + 10 + 9 = 27 characters, so this waits for
    // all three.
    ASSERT_TRUE(until([&] { return answers.size() >= 27; }));
    for (const char* name : {"nobody! ", "nonsense! ", "dropped! "}) EXPECT_NE(answers.find(name), answers.npos);

    answers.clear();
    holdClock(1'000'000);
    http.get(url, keep("late"));
    ASSERT_TRUE(until([&] { return asks.size() == 1; }));
    // The held clock brackets the time limit without real waiting: nothing at 29 seconds, given up
    // at 31.
    moveClock(29'000);
    pollNetwork();
    EXPECT_EQ(answers, "");
    moveClock(2'000);
    pollNetwork();
    EXPECT_EQ(answers, "late! ");
    // The request has already ended as failed, so this answer must not call back a second time.
    asks[0]->answer("too late");
    wait(0.05);
    EXPECT_EQ(answers, "late! ");
    releaseClock();
}

TEST_F(Asked, WhoSaysNothingIsSentAway) {
    holdClock(1'000'000);
    sockaddr_in address{AF_INET, htons(uint16_t(server.port())), {htonl(INADDR_LOOPBACK)}};
    int caller = socket(AF_INET, SOCK_STREAM, 0);
    EXPECT_EQ(connect(caller, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
    // Each try moves the clock on by a second, so the server's patience runs out quickly. recv
    // gives 0 once the other end has closed, and -1 while there is merely nothing to read.
    EXPECT_TRUE(until([&] {
        moveClock(1000);
        char nothing;
        return recv(caller, &nothing, 1, MSG_DONTWAIT) == 0;
    }));
    close(caller);
    releaseClock();
}

TEST_F(Asked, WhoHasGoneIsNotCalled) {
    {
        // The inner block destroys http while its request is still open; an answer after that must
        // not reach the callback.
        Http http;
        http.get(url, keep("gone"));
        ASSERT_TRUE(until([&] { return asks.size() == 1; }));
    }
    asks[0]->answer("hello?");
    wait(0.05);
    EXPECT_EQ(answers, "");
}

TEST(Network, TimersRunInOrderAndMaySetOthers) {
    std::string log;
    holdClock(1'000'000);
    // Set in the wrong order on purpose: the one due first runs first.
    later(2, [&] { log += "2"; });
    later(1, [&] {
        log += "1";
        // Due at once, but set while timers are running, so it waits for the next poll: the log is
        // "12" and then "120".
        later(0, [&] { log += "0"; });
    });
    pollNetwork();
    EXPECT_EQ(log, "");
    moveClock(2'000);
    pollNetwork();
    EXPECT_EQ(log, "12");
    pollNetwork();
    EXPECT_EQ(log, "120");
    releaseClock();
}
