// A game without a screen and without a server: the test is the finger and the server.
//
//   TEST_F(Game, ...) {
//       showMailWnd();
//       tap("btnGetAll");                            // at its place on the stage, so what covers it is found out
//       EXPECT_NE(sent(MSG_ID::WS_Mail_GetAllAward_Req), "");
//       answer(MSG_ID::WS_Mail_GetAllAward_Ack, {{"MailList", Value::list()}});       // its RetData
//       EXPECT_EQ(text("count"), "0/0");
//   }
//
// As on the real screen, nothing can be touched from a request to its answer.
#pragma once
#include "base/clock.h"
#include "client/online/qoHttpMsgHandler.h"
#include "client/online/qoWsMsgHandler.h"
#include "client/player/qoSelf.h"
#include "engine/Stage.h"
#include "sight.h"
#include <algorithm>
#include <cmath>
#include <gtest/gtest.h>

struct Game : testing::Test, Sight {
    struct Wire : Line {
        void write(const std::string& frame) override { sent.push_back(frame); }
        std::vector<std::string> sent;
    };

    Game() {
        holdClock(1'700'000'000'000);  // a morning, whenever the test runs; moveClock() lets time pass
        auto line = std::make_unique<Wire>();
        wire = line.get();
        g_WsMsgHandler = std::make_unique<qoWsMsgHandler>(std::move(line));
        g_HttpMsgHandler = std::make_unique<qoHttpMsgHandler>();
        g_GameData = Value::record();
        g_Self = std::make_unique<qoSelf>();
        g_Scene = make<Scene>();
        Layout::missing = 0;
    }
    ~Game() override {
        endScene();
        g_Self = nullptr;
        g_HttpMsgHandler = nullptr;
        g_WsMsgHandler = nullptr;
        releaseClock();
        EXPECT_EQ(Layout::missing, 0);
    }

    void pass(double seconds) {  // as on a phone: 30 frames of the game a second, 60 of the stage
        for (int i = 0; i < seconds * 30; i++) {
            g_WsMsgHandler->update();
            g_Scene->frame(1 / 30.0);
            overlay().frame(1 / 30.0);
            stage.update(1 / 60.f);
            stage.update(1 / 60.f);
        }
    }
    bool tap(std::string_view path) {
        pass(0.3);  // what opens or closes has done so
        bool there = ::tap(path);
        pass(0.3);
        return there;
    }
    static Box onStage(const Node& node) {
        Point one = node.toWorld({0, 0}), other = node.toWorld({node.width, node.height});
        return {std::min(one.x, other.x), std::min(one.y, other.y), std::abs(other.x - one.x), std::abs(other.y - one.y)};
    }
    std::string sent() const { return wire->sent.empty() ? "" : wire->sent.back(); }
    std::string sent(MSG_ID id) const {  // the last request of that kind, whatever has followed it
        for (auto frame = wire->sent.rbegin(); frame != wire->sent.rend(); ++frame)
            if (Value::parse(*frame)["Header"]["MsgID"].num() == int(id)) return *frame;
        return "";
    }
    void answer(MSG_ID id, const Value& data) {
        g_WsMsgHandler->receive(Value{{"Header", {{"MsgID", id}}}, {"Msg", {{"RetData", data}}}}.json());
    }
    void answerNothing() { g_WsMsgHandler->wsConnect(); }  // on a new line nobody waits for what was asked on the old one

    Stage stage;
    Wire* wire;
};
