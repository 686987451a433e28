// Treasure hunts: a chapter hides something once one of its levels is won. A map pays for each hunt, and boxes wait for those who
// have hunted often.
#pragma once
#include "base/Value.h"
#include "client/player/Gains.h"
#include "client/player/Handler.h"
#include "rules/common/enums.h"
#include "rules/common/records.h"

class qoTreaSureHandler {
public:
    struct Hunt {  // hunts in a chapter; of each box 0: too few, 1: waits, -1: taken
        int count = 0, boxes[3] = {};
    };
    Hunt getTreaSureInfoById(int force) const;  // none yet: zeros
    bool isOpen(int force) const;               // there is something, and the player can get there
    bool hasRedPoint(int force) const;
    int maps() const;  // the player has

    Value treaSurewardList;  // what the last hunt or box brought
    Ref<Gains> found;        // by the hunt, until its window takes it to show it
};
extern Handler<qoTreaSureHandler> kTreaSureHandler;

void WS_Treasure_Start_Req(int force, ELevelType level);
void WS_Treasure_TenStart_Req(int force, ELevelType level, int count);
void WS_Treasure_FastStart_Req(int force, ELevelType level);             // as many as the last box asks for
void WS_Treasure_GetBoxAward_Req(int force, ELevelType level, int box);  // 1 to 3
