// What ties a battle to the server that ordered it: the server signs the record of a battle, the client the result. Both
// sides compute with these. The key is the deployment's secret of 32 hexadecimal digits.
//
//   if (fightReqAckSign(battle, key) != battle["Sign"].text()) refuse;
//   request.set("Sign", fightResultReqSign(request, player, ticket, key));  // after all other fields
#pragma once
#include "engine/Value.h"

std::string fightReqAckSign(const Value& battle, std::string_view key);      // "" without a record
std::string fightResultReqSign(const Value& request, const Value& playerId, std::string_view ticket, std::string_view key);
