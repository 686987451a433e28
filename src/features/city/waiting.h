// What waits for the player, as houses and the herald ask it.
#pragma once
#include "client/player/qoRedPointHandler.h"

template <int type> bool red() { return kRedPointHandler->hasRedPoint(type); }
inline bool godWaits() { return red<ERedPointType::GodLevelUp>() || red<ERedPointType::GodStarUp>() || red<ERedPointType::GodSkillUp>(); }
