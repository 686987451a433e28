// What the people have to say: of themselves, and to whoever speaks. It fits the hour, whoever says it, and what has happened.
#pragma once
#include "server/legion/legions.h"
#include <string>
#include <vector>

namespace server {

struct Remark {
    int speaker = 0;  // 0: nobody has anything to say
    std::string text;
};

// The next in its turn, which moves on: all else is said before anything comes again. Whoever stands first among the talkers says it, if it
// is for him to say.
Remark worldTalk(int& turn, const std::vector<int>& talkers);
Remark legionTalk(int& turn, const std::vector<int>& talkers, const Legion& legion);

std::string replyAt(int turn);
bool isReply(std::string_view text);

}
