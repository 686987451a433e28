// News that scrolls over the screens of those who are there, and stays in their chat.
//
//   announce(namedInNews(player.id()) + "登上了竞技场榜首！");
#pragma once
#include "server/legion/legions.h"
#include <string>

namespace server {

void announce(const std::string& text);                        // to all, in the system's channel
void announce(const Legion& legion, const std::string& text);  // to its members, in theirs
std::string namedInNews(int id);                               // a player or a person

}
