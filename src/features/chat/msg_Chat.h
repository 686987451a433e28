// Lines, horns, reports, and the fight against somebody met in the chat.
//
//   if (kChatHandler->isCdEnd(EChatType::EWorld)) sayInChat(EChatType::EWorld, "天下英雄");
#pragma once
#include "base/Value.h"
#include "engine/Call.h"
#include "rules/common/enums.h"
#include <string>

// Each is sent, and shown once the server has taken it. What he has typed is masked.
void sayInChat(EChatType channel, std::string_view text, Uid target = 0, const Call& taken = {});
void blowHorn(std::string_view text);
void recruitInChat(const std::string& legion);

void WS_Chat_SendReq(const Value& line);
void WS_Chat_TipOff_Req(const Value& line);
void WS_Common_BuyHorn_Req(int count);
void WS_Common_FightStart_Req(Uid player, bool arena = false);  // arena: from its hall of fame, to which the fight returns
