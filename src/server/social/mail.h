// Letters: how a mode tells a player something, or pays him, whether he is there or not.
//
//   sendMail(player, "竞技场每日奖励", "主公今日位列第3名，请查收奖励。", {{ECommonAwardType::Diamond, 0, 200}});
//
// "\n" parts the text's paragraphs. A letter is kept for thirty days from when he next comes, and what waits in it also while he
// stays away; the awards are his when he takes them.
#pragma once
#include "server/host/Answer.h"

namespace server {

void sendMail(Player& to, std::string_view title, std::string_view text, const std::vector<Award>& awards = {},
              std::string_view sender = "系统");

// What is settled while a request may still be refused would be taken back with it, so such letters wait in the world until their player is heard of.
void owe(int player, std::string_view title, std::string_view text, const std::vector<Award>& awards);
void payDues(Player& player);

}
