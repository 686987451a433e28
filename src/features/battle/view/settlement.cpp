#include "settlement.h"
#include "client/player/qoSelf.h"
#include "combatWindow.h"
#include "features/arena/arena.h"
#include "features/battle/qoCombatSystem.h"
#include "features/campaign/qoWarPathHandler.h"
#include "features/cross/cross.h"
#include "features/cross/msg_CrossServer.h"
#include "features/friends/qoFriendHandler.h"
#include "features/gmactivity/timeForce.h"
#include "features/legionwar/legionwar.h"
#include "features/lineup/lineup.h"
#include "features/maze/maze.h"
#include "features/minewar/minewar.h"
#include "features/tips/tips.h"
#include <map>

static std::map<int, HeroBefore> heroes;
static int levelStars = 0;

void rememberPlayer() {
    heroes.clear();
    for (Value hero : g_GameData["HeroList"])
        heroes[hero["HeroBaseInfo"]["TemplateId"].num()] = {
            hero["HeroBaseInfo"]["Level"].num(), hero["HeroBaseInfo"]["Exp"].num(), hero["HeroSubInfo"]["SkillPoint"].num()};
    const Value& ack = g_CombatSystem.ack;
    levelStars = kWarPathHandler->getLevelStar(ack["LevelType"].num(), ack["ForceId"].num(), ack["LevelId"].num());
}
HeroBefore heroBefore(int hero) { return heroes[hero]; }
int starsBefore() { return levelStars; }

void closeSettlement(qoBaseWnd& window) {
    window.hide();
    leaveCombat();
    g_GameData.remove("balanceData");
}

static CombatType typeFought() { return g_CombatSystem.mode ? g_CombatSystem.mode->type : COMBAT_TYPE_UNKNOWN; }

static void returnToOrigin() {
    switch (typeFought()) {
    case COMBAT_TYPE_CSMATCH:
    case COMBAT_TYPE_CSCOMBAT:
    case COMBAT_TYPE_CSDANRACE: return showCSWarHallWnd();
    case COMBAT_TYPE_CSCOMMONWOR: return showCSWorshipWnd();
    case COMBAT_TYPE_ARENACOMMONWOR: return showArenaWorshipWnd();
    case COMBAT_TYPE_CSLADDER:
    case COMBAT_TYPE_CSCOMMON:
        WS_CrossServer_GetData_Req();
        showCSLadderWnd();
        return;
    case COMBAT_TYPE_LEGIONBATTLE:
    case COMBAT_TYPE_LEGIONWARBOSS: return askLegionWarPoint();
    case COMBAT_TYPE_LEGIONDISPUTE: return showLegionDisputeWnd();
    case COMBAT_TYPE_FOFKING: return showForKingWnd();
    case COMBAT_TYPE_MINEWAR: return showMineCrossScene();
    case COMBAT_TYPE_MAZENPC:
    case COMBAT_TYPE_MAZEPLAY: return showMazeMainWnd();
    case COMBAT_TYPE_GMTIMEFORCE: return backToGmTimeForce();
    default: break;
    }
    if (g_CombatSystem.beganInLineUp) gotoPrevWnd();  // else its window has stayed open behind the battle
}

void abandonCombat() {
    leaveCombat();
    returnToOrigin();
}

void returnToMode(bool won) {
    returnToOrigin();
    if (typeFought() == COMBAT_TYPE_ARENARECORD) return;
    sendEvent(won ? Event_BalanceOver_Win : Event_BalanceOver_Lose);
    if (won && g_CombatSystem.beganInLineUp && kFriendHandler->haveNewBoss()) showFriendBossWnd(kFriendHandler->newBossInfo);
}

void Reveal::next(Node& part, float step, Function<void()> shown) {
    if (!part.visible) return;
    part.visible = false;
    clock.run().wait(at).then([part = &part, shown = std::move(shown)] {
        part->visible = true;
        part->stop();
        part->scale *= 1.18f;
        part->run().scaleTo(part->scale / 1.18f, 0.14f).ease(Out);
        if (shown) shown();
    });
    at += step;
}
