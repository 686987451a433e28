// What an answer leaves for the page that plays it out. The gains of a spin or a draw are held back until the player has seen them won.
#pragma once
#include "client/player/Handler.h"
#include "client/player/qoSelf.h"
#include <utility>

struct qoActivityHandler {
    int wishTurntableSoltType = 1;  // the Index of the slot that the last spin has won,
    Value wishData;                 // and its answer
    int HitDiamond = 0;             // what the lucky cat gave,
    Value luckData;                 // and its answer
    Value RecordList;               // what it gave to others: {RoleName, Diamond}
    int lastTemplateId = 0;         // the hero in the sign-in award that was asked for
};
inline Handler<qoActivityHandler> kActivityHandler;

inline Value activityOf(const char* name) { return g_GameData["ActivityAct"][name]; }  // none while it doesn't run for him

// An answer tells all that he owns, so one that was held back must be taken in before he can ask for anything else.
inline void takeHeldGains(Value& held) {
    if (held) g_Self->kDataChange.update(std::exchange(held, {}));
}
