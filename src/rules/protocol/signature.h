// What ties a battle to the server that ordered it: the server signs the record of a battle, the client the result. Both
// sides compute with these, and with the key of the deployment's settings.
//
//   if (fightReqAckSign(battle) != battle["Sign"].text()) return showBubble("战斗数据校验失败");
//   request.set("Sign", fightResultReqSign(request, playerId, ticket));     // after all other fields
#pragma once
#include "base/Value.h"

std::string fightReqAckSign(const Value& battle);  // "" without a record
std::string fightResultReqSign(const Value& request, const Value& playerId, std::string_view ticket);
