// The real client, the real server and sockets between them.
#pragma once
#include "app/connection.h"
#include "app/game.h"
#include "base/Store.h"
#include "base/clock.h"
#include "client/core/qoGameStateMachine.h"
#include "client/online/msg_Login.h"
#include "client/online/online.h"
#include "client/online/qoGlobalUtil.h"
#include "client/online/qoHttpMsgHandler.h"
#include "client/online/qoLogin.h"
#include "client/player/qoSelf.h"
#include "client/ui/Scene.h"
#include "engine/Stage.h"
#include "rules/protocol/addresses.h"
#include "server.h"
#include "server/host/Server.h"
#include "until.h"

struct Road : testing::Test {
    Road() {
        holdClock(1'700'000'000'000);
        start();
    }
    ~Road() override {
        stop();
        releaseClock();
    }
    void start() {                                            // the client
        qoGlobalUtil::sendSmsCode = [](std::string_view) {};  // a test asks the server for the code
        goOnline("http://127.0.0.1:" + std::to_string(server->port()));
        g_GameStateMachine.setStateImmediate(GameState_Login);
    }
    // Leaves the server and its database alone, so stop() and then start() bring the client back
    // to the same server.
    void stop() {
        g_GameStateMachine.setStateImmediate(GameState_Invalid);
        goOffline();
        qoGameCore::flush();
    }
    // Runs at most 30 frames for a second asked, so 150 by default. The last return asks once
    // more, so that what the final frame brought still counts.
    bool play(const Function<bool()>& done, double seconds = 5) {  // until that has happened, in as much of the game's own time
        for (int frame = 0; frame < seconds * 30; frame++) {
            if (done()) return true;
            moveClock(33);
            pollNetwork(0.001);
            game::frame();
            stage.update(0.033f);
        }
        return done();
    }
    void pass(double seconds) {
        play([] { return false; }, seconds);
    }
    bool bubbled(std::string_view text) {
        auto* bubble = overlay().shown().empty() ? nullptr : overlay().shown().back();
        auto label = bubble ? findNode(bubble, "text") : nullptr;
        return label && dynamic_cast<Label&>(*label).text == text;
    }

    // Waits up to 15 seconds of game time, asking for the front window anew in each frame, since
    // it may change meanwhile. The throw keeps the tap from landing on another window.
    void touch(const char* window, const char* control) {  // by a finger, as soon as it can be
        bool there = play(
            [&] {
                auto* front = frontWindow();
                return front && front->name == window && !front->isFading() && !stage.locked() && findNode(front, control);
            },
            15);
        if (!there)
            throw std::runtime_error(
                std::string(window) + " never showed " + control + ", but there is " + (frontWindow() ? frontWindow()->name : "nothing"));
        ::tap(control);
        pass(0.2);
    }
    void type(const char* window, const char* control, const char* text) {
        touch(window, control);
        stage.type(text);
    }

    // A failed ASSERT leaves only this function, not the test that called it.
    void enroll(const char* name) {
        g_HttpMsgHandler->sendPostMsg(registerPost_url, {{"account", name}, {"password", "taoyuan3"}, {"account_type", 1}}, E_QO_MSG_REG);
        ASSERT_TRUE(play([] { return !qoGlobalUtil::getUserId().empty(); }));
        g_Login.account = name;
        g_Login.pwd = "taoyuan3";
        g_Login.login();
    }
    void enter() {
        // onLoginGame() comes only after the server choice, the notice and the ticket are there.
        ASSERT_TRUE(play([] { return g_Login.curserver && g_Login.noticeData && !g_Login.ticket.empty(); }));
        g_Login.onLoginGame();
        ASSERT_TRUE(play([] { return bool(g_Self); }));
        hideLoadingWnd();
        WS_Login_GameComplete_Req();
        ASSERT_TRUE(play([] { return bool(g_GameData["ActivityAct"]); }));
    }

    // Stands before server, whose database path is made from it.
    std::string home = Served::folder();
    std::unique_ptr<server::Server> server = std::make_unique<server::Server>(home + "standIn.db");
    Stage stage;
};
