#include "report.h"
#include "client/online/messages.h"
#include "client/online/qoLogin.h"
#include "client/online/qoWsMsgHandler.h"
#include "client/player/qoSelf.h"
#include "qoCombatSystem.h"
#include "rules/battle/qoCombat.h"
#include "rules/protocol/signature.h"

void reportFight(MSG_ID request, const qoCombat& battle, Value fields) {
    fields.set("Result", battle.result.result);
    fields.set("RandomSeed", battle.start.record["RandomSeed"]);
    fields.set("Energy", battle.getCombatPlayer(battle.getMyForceType()).legend.getEnergy());
    sendSigned(request, fields);
}

bool isToldAgain(const Value& start) {
    return !g_WsMsgHandler->wasAsked && g_CombatSystem.begun.contains(start["BattleInfo"]["RandomSeed"].whole());
}

void sendSigned(MSG_ID request, Value fields) {
    fields.set("Sign", fightResultReqSign(fields, g_Self->getPlayerId(), g_Login.ticket));
    send(request, fields, g_CombatSystem.isRepeated() ? Quietly : Openly);
}
