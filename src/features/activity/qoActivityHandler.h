// What an answer leaves for the page that plays it out. The gains of a spin or a draw are shown when the player has seen them won.
#pragma once
#include "client/player/Gains.h"
#include "client/player/Handler.h"
#include "client/player/qoSelf.h"

struct qoActivityHandler {
    int wishTurntableSoltType = 1;  // the Index of the slot that the last spin has won
    int HitDiamond = 0;             // what the lucky cat gave
    Ref<Gains> won;                 // by either, until the page takes it: nobody watches what is left here
    Value RecordList;               // what the cat gave to others: {RoleName, Diamond}
    int lastTemplateId = 0;         // the hero in the sign-in award that was asked for
};
inline Handler<qoActivityHandler> kActivityHandler;

inline Value activityOf(const char* name) { return g_GameData["ActivityAct"][name]; }  // none while it doesn't run for him
