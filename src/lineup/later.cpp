// Windows that aren't built yet: whoever builds one deletes its line.
#include "lineup.h"
#include "battle/qoCombatSystem.h"
#include "campaign/campaign.h"
#include "campaign/msg_GameLevel.h"
#include "campaign/qoForceTables.h"
#include "ui/bubble.h"

void showFormationWnd(bool) { notOpenYet(); }
void showFormationTip(int) { notOpenYet(); }
void hideFormationTip() {}
void showTeamForce() { notOpenYet(); }
void showEmbattleAndRefreshItems() { notOpenYet(); }
void showEmbattleLevel(ELevelType level, int force, int levelId) {               // until there is a window: at once, as the heroes stand
    g_CombatSystem.combatSceneId = qoForceSetTable.getSceneId(levelId);
    g_CombatSystem.combatTalkId = levelId;
    WS_GameLevel_FightStart_Req(force, levelId, level);
}
void showEmbattleArena(const Value&) { notOpenYet(); }
void showEmbattleChat(const Value&) { notOpenYet(); }
void showEmbattleFriend(const Value&) { notOpenYet(); }
void showEmbattleFriendBoss(const Value&) { notOpenYet(); }
void showEmbattleLegionBoss(const Value&) { notOpenYet(); }
void showEmbattleLegionMem(const Value&) { notOpenYet(); }
void showEmbattlePata(const Value&, int) { notOpenYet(); }
void showEmbattleYuanzheng(const Value&, int) { notOpenYet(); }
void showEmbattleTrial(ETrialType, ETrialLevel) { notOpenYet(); }
void showEmbattleWorldRes(int) { notOpenYet(); }
void showEmbattleMineWar(const Value&) { notOpenYet(); }
void showEmbattleServerMineWar(const Value&) { notOpenYet(); }
void showEmbattleWorldHorse(int, const Value&) { notOpenYet(); }
void showEmbattleWorldBoss(int, const Value&) { notOpenYet(); }
void showEmbattleLegionWarNpc(int, int) { notOpenYet(); }
void gotoPrevWnd() {
    if (g_CombatSystem.mode && g_CombatSystem.mode->type == COMBAT_TYPE_LEVEL) backToWarForce(g_CombatSystem.ack["LevelType"].num(), g_CombatSystem.ack["ForceId"].num());
}
