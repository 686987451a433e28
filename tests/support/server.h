// A server without a line: a player in a world of his own, and what he is answered.
//
//   TEST_F(Served, ...) {
//       player->gain({ECommonAwardType::Diamond, 0, 50});
//       EXPECT_EQ(ask(MSG_ID::WS_Arena_Reset_Req)["Rank"].num(), 5);          // the answer's RetData
//       EXPECT_EQ(refused(MSG_ID::WS_Arena_Reset_Req), EErrorCode::NotEnoughDiamond);
//   }
#pragma once
#include "base/clock.h"
#include "server/host/Answer.h"
#include <filesystem>
#include <gtest/gtest.h>

struct Served : testing::Test {
    struct Clock {  // stands still: moveClock() lets time pass
        Clock() { holdClock(1'700'000'000'000); }
        ~Clock() { releaseClock(); }
    } clock;
    Served() {
        world.chance = 1;
        ask(MSG_ID::WS_Login_Game_Req);
    }
    Value send(MSG_ID id, const Value& fields = Value::record()) {
        frames = player->hear(id, fields);
        return Value::parse(frames.at(0));
    }
    Value ask(MSG_ID id, const Value& fields = Value::record()) {
        Value answer = send(id, fields);
        EXPECT_EQ(answer["Header"]["MsgID"].whole(), int64_t(answerTo(id))) << frames.at(0);
        return answer["Msg"]["RetData"];
    }
    int refused(MSG_ID id, const Value& fields = Value::record()) { return send(id, fields)["Msg"]["RetCode"].num(); }

    static std::string folder() {
        std::string made = testing::TempDir() + "served." + std::to_string(getpid()) + "/";
        std::filesystem::remove_all(made);
        std::filesystem::create_directories(made);
        return made;
    }
    std::string home = folder();
    World world;
    Ref<Player> player = world.enter(1001, 1);
    std::vector<std::string> frames;  // all that the last request brought, notices too
};
