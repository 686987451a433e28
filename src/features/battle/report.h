// Tells the server how a battle has ended: the mode's own fields, and what every result has (Result, RandomSeed, Energy, Sign).
//
//   reportFight(MSG_ID::WS_Pata_FightResult_Req, battle, {{"Layer", layer}});
#pragma once
#include "base/Value.h"
#include "rules/protocol/MSG_ID.h"

class qoCombat;

void reportFight(MSG_ID request, const qoCombat& battle, Value fields);
bool isToldAgain(const Value& start);           // after a lost line, an answer that has begun its fight already
void sendSigned(MSG_ID request, Value fields);  // a result that has other fields: they and their Sign
