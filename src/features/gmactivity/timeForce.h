// The windows of the boss of a limited time: his lobby, the choice of a team, and the settlement of a fight.
#pragma once
#include "base/Value.h"
#include <array>

using TimeForceTeam = std::array<Value, 2>;  // the PlayerBaseInfo of who goes second and third; none for an empty place
void showGmTimeForceTeamWnd(const Value& boss);
void marchOnBoss(const TimeForceTeam& team);  // in the lobby; the fight begins when they arrive
void showGmTimeForceBalanceWnd();
void backToGmTimeForce();  // the lobby of the boss that was fought last, while he is still there
