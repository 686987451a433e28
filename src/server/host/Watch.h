// What a player's client holds of a feature, and how it fetches that again. The server looks at it every few seconds and tells the
// client when it has changed, whether by the clock, the morning, another feature or another player; after a lost line it tells of all.
//
//   static Watch standing({.fetch = MSG_ID::WS_Arena_GetData_Req, .view = ownInfo, .toldBy = {"WS_Arena_"}});
//   static Watch counts({.block = "ExchangeInfo", .toldBy = {"WS_Common_DiamondExchange"}});
//
// A view that is none, or refuses, says that there is nothing to fetch.
#pragma once
#include "Answer.h"

namespace server {

struct Watch : Listed<Watch> {
    enum Pace {
        Always,
        Promptly,     // also after each request: for red points that any deed may light
        FromArrival,  // it is no part of the first snapshot: his client is told when it has loaded
    };
    struct Terms {
        // His client sends it on a notice, or, if it knows no such notice, is pushed the answer. Without one the block is pushed.
        // WS_SyncData_GameInfo_Req brings only the blocks that its answer lists (login.cpp).
        MSG_ID fetch{};
        const char* block = nullptr;
        Value (*view)(Player& player) = nullptr;  // without one: the block, or else the answer to the fetch
        // How the names of the requests begin whose answers bring the client what they have changed of it. A refusal of one of them
        // has it fetched again.
        std::vector<std::string_view> toldBy = {};
        std::vector<std::string_view> clocks = {};  // fields that run by themselves
        Pace pace = Always;
    };
    explicit Watch(Terms terms) : terms(std::move(terms)) {}
    const Terms terms;
};

}
