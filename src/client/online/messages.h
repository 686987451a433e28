// Requests to the game server and what its answers do.
//
//   send(MSG_ID::WS_Arena_FightStart_Req, {{"Rank", 96}});
//   static Ack got(MSG_ID::WS_Arena_GetData_Ack, [](const Value& ack) { g_GameData.set("SelfArenaInfo", ack["RetData"]); });
#pragma once
#include "base/Value.h"
#include "rules/protocol/MSG_ID.h"

enum Asking {
    Openly,   // under the waiting circle: nothing can be touched until the answer comes
    Quietly,  // the player sees nothing of it
    AtACost,  // nor here, but he pays for it: a second one has to wait for the answer, and the tap says so
};
void send(MSG_ID id, const Value& fields = {}, Asking how = Openly);

enum AckTime { InGame, AnyTime };  // only while a player is in the game, or at the login too

class Ack {
public:
    Ack(MSG_ID id, void (*run)(const Value& ack), AckTime when = InGame);
    Ack(MSG_ID id, MSG_ID request, void (*run)(const Value& ack)) : Ack(id, run) { this->request = request; }  // of another name
    Ack(const Ack&) = delete;
private:
    friend class qoWsMsgHandler;
    static Ack* first;
    MSG_ID id, request{};
    void (*run)(const Value& ack);
    AckTime when;
    Ack* next;
};

// What waits for an answer that may be refused, and must be let go: told of each error code, after the player has read it.
class Refused {
public:
    explicit Refused(void (*run)(int code)) : run(run), next(first) { first = this; }
    Refused(const Refused&) = delete;
    static void tell(int code);
private:
    static inline constinit Refused* first = nullptr;
    void (*run)(int code);
    Refused* next;
};
