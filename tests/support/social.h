// A game in which the player is not alone: a second player lives in his world, whose requests the test makes.
#pragma once
#include "engine/EditBox.h"
#include "features/chat/Broadcast.h"
#include "fought.h"

// Puts two players into one world: frames for player go straight to the client's handler, and
// those for other are parsed and kept in heard. Both are raised to the same level with the same
// heroes before login() is called. A test speaks for either through asks() and refusalOf().
struct Sociable : Fighting {
    Sociable() {
        raise(*player, "刘玄德");
        raise(*other, "曹孟德");
        player->line = [](const std::string& frame) { g_WsMsgHandler->receive(frame); };
        other->line = [this](const std::string& frame) { heard.push_back(Value::parse(frame)); };
        login();
        kTimeHandler->setServerTime(serverTime());
    }
    // The broadcast is global and would otherwise reach into the next test.
    ~Sociable() override { g_Broadcast.clear(); }

    static void raise(Player& one, const char* name) {
        Value base = one.data["BaseInfo"];
        base.set("RoleName", name);
        base.set("Level", 30);
        base.set("VipLevel", 6);
        base.set("HeadId", 1001);
        one.gain({{ECommonAwardType::Hero, 1002, 1}, {ECommonAwardType::Hero, 1001, 1}});
        one.own("Wealth").set("Horn", 0);
        // Twelve places counted from 0: 1002 stands at 1 and 1001 at 4, both gained above.
        one.own("Formation").set("Layout", Value::list({0, 1002, 0, 0, 1001, 0, 0, 0, 0, 0, 0, 0}));
        one.hear(MSG_ID::WS_Common_HeartBeat_Req, Value::record());
    }
    void arrive() {  // his client has loaded
        // hear() returns its answers instead of sending them through line, so they are handed on
        // here.
        for (auto& frame : player->hear(MSG_ID::WS_Login_GameComplete_Req, Value::record())) g_WsMsgHandler->receive(frame);
        pass(0.2);
    }
    static Value asks(Player& one, MSG_ID request, const Value& fields = Value::record()) {
        // Takes only the first frame of the answer; at() throws when there is none.
        return Value::parse(one.hear(request, fields).at(0))["Msg"];
    }
    static int refusalOf(Player& one, MSG_ID request, const Value& fields = Value::record()) {
        return asks(one, request, fields)["RetCode"].num();
    }
    void type(std::string_view box, std::string_view text) { see<EditBox>(box).show(text); }

    Ref<Player> other = world.enter(1002, 1);
    std::vector<Value> heard;  // by the other, unasked
};
