// The strip on which notices slide through: the server's, and those that the client makes itself. The most urgent comes first.
//
//   g_Broadcast.refresh({{"Priority", 1}, {"Repeat", 1}, {"Tm", kTimeHandler->getServerTime()}, {"Content", "[color=0xFFB51E]关羽[/color]加入了军团"}});
#pragma once
#include "base/Value.h"
#include <vector>

class qoBroadcast {
public:
    void refresh(const Value& notice);  // ignored while the player has no name
    void clear();
    void setBroadCastVisible(bool visible);  // pictures that are shared don't show it
    int waiting() const { return int(notices.size()); }
    void next(double early = 2);  // the first that is due within so many seconds, when none is moving
private:
    struct Notice {
        int priority = 0;
        double due = 0;
        std::string text;
    };
    std::vector<Notice> notices;
};
inline qoBroadcast g_Broadcast;
