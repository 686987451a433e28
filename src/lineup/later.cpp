// Windows that aren't built yet: whoever builds one deletes its line.
#include "lineup.h"
#include "battle/qoCombatSystem.h"
#include "campaign/campaign.h"
#include "campaign/msg_GameLevel.h"
#include "campaign/qoForceTables.h"
#include "ui/bubble.h"

void showTeamForce() { notOpenYet(); }
