// Keeps a client's red points true: when what waits for the player changes, his client asks for the list by itself.
//
//   markTold(player, "MainTask", waiting);           // wherever the list is sent
//   tellNews(player, "MainTask", waiting, MSG_ID::WS_MainTask_GetData_Req);      // in a Settle
#pragma once
#include "Answer.h"

namespace server {

inline void markTold(Player& player, const char* list, const std::string& waiting) { player.own("Told").set(list, waiting); }

inline void tellNews(Player& player, const char* list, const std::string& waiting, MSG_ID ask) {
    Value told = player.own("Told")[list];
    if (!told || told.text() == waiting) return;
    markTold(player, list, waiting);
    player.sync(ask);
}

}
