// The game with the stand-in server behind it: what a tap asks for is answered in the next frame.
//
//   TEST_F(Played, ...) {
//       player->gain({ECommonAwardType::Diamond, 0, 50});            // before, or on the server's side
//       showWarPath(ELevelType::Normal);
//       tap("forces/0/open");
//       ASSERT_TRUE(until("WarForce"));
//   }
#pragma once
#include "base/Store.h"
#include "client/online/qoLogin.h"
#include "client/player/qoTimeHandler.h"
#include "features/lineup/qoFormation.h"
#include "game.h"
#include "server.h"

struct Played : Game {
    Played() {
        world.chance = 1;
        player->ticket = g_Login.ticket;
        login();
    }
    void login() {  // his client learns all of him
        g_GameData = Value::parse(player->hear(MSG_ID::WS_Login_Game_Req, Value::record()).at(0))["Msg"]["RetData"];
        kTimeHandler->setServerTime(g_GameData["GameEnvInfo"]["ServTime"].real());
        kFormation->updateServerFormation(g_GameData["Formation"], g_GameData["GodInfo"]);
    }
    void frame() {
        moveClock(33);
        for (; !late && answered < wire->sent.size(); answered++) {
            Value message = Value::parse(wire->sent[answered]);
            for (auto& frame : player->hear(MSG_ID(message["Header"]["MsgID"].num()), message["Msg"])) g_WsMsgHandler->receive(frame);
        }
        Game::pass(1 / 30.0);
    }
    bool until(const Function<bool()>& done, double seconds = 5) {
        for (int i = 0; i < seconds * 30 && !done(); i++) frame();
        return done();
    }
    bool until(std::string_view window, double seconds = 5) {
        return until([&] { return frontWindow() && frontWindow()->name == window && !frontWindow()->isFading(); }, seconds);
    }
    void pass(double seconds) {
        until([] { return false; }, seconds);
    }
    bool tap(std::string_view path) {
        pass(0.3);
        bool there = ::tap(path);
        pass(0.3);
        return there;
    }

    Served::Clock clock;
    World world;
    Ref<Player> player = world.enter(1001, 1);
    size_t answered = 0;
    bool late = false;  // as long as that holds, the server doesn't come to answer
};
