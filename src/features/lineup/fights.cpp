// What each mode's fight is like, for the line-up window that they all share.
#include "base/log.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/bubble.h"
#include "client/ui/keepUp.h"
#include "client/ui/qoIconHelper.h"
#include "embattle.h"
#include "features/arena/arena.h"
#include "features/arena/msg_Arena.h"
#include "features/campaign/campaign.h"
#include "features/campaign/msg_GameLevel.h"
#include "features/chat/chat.h"
#include "features/chat/msg_Chat.h"
#include "features/city/rest.h"
#include "features/expedition/expedition.h"
#include "features/expedition/msg_Bgz.h"
#include "features/friends/msg_Friends.h"
#include "features/friends/qoFriendHandler.h"
#include "features/legion/legion.h"
#include "features/legion/msg_Legion.h"
#include "features/tower/msg_Pata.h"
#include "features/tower/tower.h"
#include "features/trial/msg_HeroTrial.h"
#include "features/trial/qoHeroTrialHandler.h"
#include "features/worldmap/msg_World.h"
#include "features/worldmap/qoWorldHandler.h"
#include "features/worldmap/worldmap.h"
#include "lineup.h"
#include "qoFormation.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/common/constants.h"
#include "rules/common/errors.h"
#include "rules/hero/attributes.h"
#include "rules/legion/qoLegionTables.h"
#include "rules/trial/qoHeroTrialTables.h"

// The showEmbattle functions below hand these to the window as scene; the window loads the
// battlefield by that number and gives the same number to g_CombatSystem.
constexpr int AnyScene = 1, ArenaScene = 6, ExpeditionScene = 19;
constexpr int TrialSurvivalScene = 3, TrialMirrorScene = 7, TrialGoldScene = 10, TrialMeetingScene = 12, TrialKillScene = 16;

// ---- Who waits there

static std::vector<Standing> troopOf(const Value& heroList, bool ofPlayer) {
    // ofPlayer tells whose list this is: only a player's troop is held to MAX_FIGHT_CELL, while
    // guards and monsters may stand in as many cells as their list names.
    std::vector<Standing> troop;
    for (Value hero : heroList) {
        Standing one{hero["Index"].num(), hero["TemplateId"].num(), hero["AvatarId"].num(), hero["AwakeLevel"].num() > 0};
        // An entry with a cell outside 1 to BattleCells, or with a hero that the table doesn't
        // hold, is skipped before the limit is looked at, so it takes nobody's place.
        if (one.cell < 1 || one.cell > BattleCells || !qoHeroTable.find(one.hero)) continue;
        // Tested before the hero is added: the troop stays at MAX_FIGHT_CELL, and the warning
        // comes only once a further valid entry turns up, not when the last place is filled.
        if (ofPlayer && int(troop.size()) == MAX_FIGHT_CELL) {
            echoError("warning: more than five heroes in a line-up");
            break;
        }
        troop.push_back(one);
    }
    return troop;
}

static Value idOf(const Value& record) { return record["PlayerTipsInfo"]["PlayerId"]; }

// The record must hold PlayerTipsInfo and HeroList. The lambda captures the record by value, for
// the window calls it on every refresh, long after the caller's reference may have ended.
static Embattle against(const Value& record) {
    Value info = record["PlayerTipsInfo"];
    return {.enemy = info["RoleName"].text(),
            .face = qoIconHelper::getPlayerHeadIconPath(info["HeadId"].num()),
            .power = info["FV"].real(),
            .enemies = [record] { return troopOf(record["HeroList"], true); }};
}

// One hero in the given cell. Power stays 0, and so the window hides the number.
static Embattle againstBoss(int hero, int cell) {
    return {.enemy = qoHeroTable[hero].name, .face = qoIconHelper::getHeroIconPath(hero), .enemies = [hero, cell] {
                return std::vector<Standing>{{cell, hero}};
            }};
}

// Each hero counts with the fight value of his attributes at his level, times his own difficulty:
// a value of 1000 at difficulty 1.5 adds 1500. An empty troop gives 0.
static double powerOf(const std::vector<ForceHero>& troop) {
    double power = 0;
    for (auto& hero : troop) {
        auto& kind = qoHeroTable[hero.templateId];
        power += hero.difficult * fightValueOf(attributesOf(kind, gradeAt(kind, hero.level)));
    }
    return power;
}

// ---- The modes

void showEmbattleLevel(ELevelType mode, int force, int level) {
    // A reference into the table, not a copy. The enemies lambda below keeps it for as long as the
    // window holds the fight, so the table must not move or drop this list meanwhile.
    auto& troop = qoForceSetTable.getLevelHeroList(level, mode);
    int loginLevel = qoForceTable[force].loginLevel, face = 0;
    // The first hero lends his face until a boss comes along, and a later boss replaces an earlier
    // one: with 11, 12 as a boss and 13, the face is 12's. 0 means that none has been taken yet.
    for (auto& hero : troop)
        if (!face || hero.boss) face = hero.templateId;
    // Helpers picked for an earlier fight must not be sent along with this one. This comes before
    // embattle, which already draws their heads.
    kHired->players.clear();
    // The fight lambda reads kHired when the button is tapped, not here, so it sends whoever has
    // been picked while the window was open. Only Nightmare lets the player pick.
    embattle(
        {.enemy = qoForceSetTable.getRecordName(level),
         .face = qoIconHelper::getHeroIconPath(face),
         .power = powerOf(troop),
         .enemies =
             [&troop] {
                 std::vector<Standing> heroes;
                 for (auto& hero : troop) heroes.push_back({hero.formationIndex, hero.templateId});
                 return heroes;
             },
         .scene = qoForceSetTable.getSceneId(level),
         .talk = level,
         .team = mode == ELevelType::Nightmare,
         .refusal = g_Self->getLevel() < loginLevel ? "玩家" + std::to_string(loginLevel) + "级才能进入该关卡" : "",
         .fight = [=] { WS_GameLevel_FightStart_Req(force, level, mode, kHired->ids()); },
         .leave = [=] { backToWarForce(mode, force); }});
}

// Other players' line-ups can be fought here, so knowledge counts. The id is taken out of the
// record now, since the request needs nothing else of it.
void showEmbattleArena(const Value& opponent) {
    Embattle fight = against(opponent);
    fight.scene = ArenaScene;
    fight.knowledge = true;
    fight.fight = [id = idOf(opponent).num()] { WS_Arena_FightStart_Req(id); };
    fight.leave = showArenaWnd;
    embattle(fight);
}

// What friendly fights share: they differ only in the request that starts them and in the window
// to return to. Both are plain function pointers, so a lambda passed here can't capture anything.
static void spar(const Value& player, void (*request)(Uid player), void (*leave)()) {
    Embattle fight = against(player);
    fight.knowledge = true;
    fight.fight = [request, id = idOf(player).num()] { request(id); };
    fight.leave = leave;
    embattle(fight);
}
void showEmbattleFriend(const Value& player) {
    spar(player, WS_Friends_FightStart_Req, [] { kFriendHandler->openFriend(); });
}
void showEmbattleLegionMem(const Value& player) { spar(player, WS_Friends_FightStart_Req, showLegionSceneWnd); }
void showEmbattleChat(const Value& player) {
    spar(
        player, [](Uid id) { WS_Common_FightStart_Req(id); }, showChat);
}

// The guard's data lies under PlayerBaseInfo, while against reads PlayerTipsInfo; hence a new
// record with the same contents under the expected name.
void showEmbattlePata(const Value& guard, int) {
    Embattle fight = against({{"PlayerTipsInfo", guard["PlayerBaseInfo"]}, {"HeroList", guard["HeroList"]}});
    fight.fight = WS_Pata_FightStart_Req;
    fight.leave = showPataWnd;
    embattle(fight);
}

void showEmbattleYuanzheng(const Value& guard, int index) {
    Embattle fight = against(guard);
    fight.scene = ExpeditionScene;
    // Rest is asked about at the tap, not at the opening, since it may begin while the player
    // arranges his heroes. When tellRest returns true, no request goes out.
    fight.fight = [index] {
        if (!tellRest(EFuncType::Bgz)) WS_Bgz_FightStart_Req(index);
    };
    fight.leave = showYuanZhengWnd;
    embattle(fight);
}

void showEmbattleTrial(ETrialType trial, ETrialLevel level) {
    // Indexed by the trial's number, with entry 0 for a number outside 1 to MaxCount: trial 1 gets
    // TrialKillScene, trial 0 AnyScene. A new trial needs its own entry here, or raising MaxCount
    // would read past the end.
    static constexpr int scenes[] = {AnyScene, TrialKillScene, TrialSurvivalScene, TrialMirrorScene, TrialMeetingScene, TrialGoldScene};
    // In this trial the player meets himself: the face is his own, and the window copies his
    // standing heroes instead of calling enemies, so the monster list isn't drawn.
    bool mirror = trial == ETrialType::ImageFight;
    Value monsters = kHeroTrialHandler->getMonsterList(trial, level);
    std::string face = mirror ? qoIconHelper::getPlayerHeadIconPath(g_GameData["BaseInfo"]["HeadId"].num())
                              : qoIconHelper::getHeroIconPath(monsters[0]["TemplateId"].num());
    embattle({.enemy = qoHeroTrialBaseTable[trial].name,
              .face = face,
              .enemies = [monsters] { return troopOf(monsters, false); },
              .mirror = mirror,
              .scene = scenes[trial >= 1 && trial <= ETrialType::MaxCount ? int(trial) : 0],
              .fight =
                  [=] {
                      // A limit of 0 means that the trial is closed today.
                      if (kHeroTrialHandler->getLeftTrialNumByType(trial).limit) WS_Trial_FightStart_Req(trial, level);
                      else showBubble("今日不开放");  // the day has turned since he came
                  }});
}

void showEmbattleWorldRes(int node) {
    // Fetched once, at the opening: the face is the first guard's, and the lambda shows the same
    // list at each refresh.
    Value guards = kWorldHandler->getWorldNpcList(node);
    embattle({.enemy = "守军",
              .face = qoIconHelper::getHeroIconPath(guards[0]["TemplateId"].num()),
              .enemies = [guards] { return troopOf(guards, false); },
              .scene = kWorldHandler->combatSeceneId,
              .fight = [node] { WS_WorldRes_FightStart_Req(node); },
              .leave = showWorld});
}

// Being fixed, this window has no close button and ignores the way back. leave is set all the
// same, for gotoPrevWnd calls it whatever fixed says.
void showEmbattleWorldHorse(int node, const Value& invader) {
    Embattle fight = against(invader);
    fight.scene = kWorldHandler->combatSeceneId;
    fight.knowledge = true;
    fight.fixed = true;
    fight.fight = [node] { WS_WorldSpe_HCFightStart_Req(node); };
    fight.leave = showWorld;
    embattle(fight);
}

void showEmbattleFriendBoss(const Value& boss) {
    Embattle fight = againstBoss(boss["BossTid"].num(), 6);
    // The boss is looked up again at the tap, since others may have killed him meanwhile. No
    // entry, or Killed at 1, ends in a bubble; otherwise the fresh entry is stored in curBossInfo
    // before the request leaves.
    fight.fight = [boss] {
        Value now = kFriendHandler->bossNow(boss);
        if (!now || now["Killed"].num() == 1) return showBubble("首领已被击杀或已经离开");
        kFriendHandler->curBossInfo = now;
        WS_FriendsBoss_FightStart_Req(boss["BossRoleId"].whole(), boss["BossDegree"].num());
    };
    embattle(fight);
}

void showEmbattleLegionBoss(const Value& boss) {
    // Two numbers are in play: the table turns BossId into the hero who is drawn, while the
    // request further down carries BossId itself.
    Embattle fight = againstBoss(qoLegionBossTable[boss["BossId"].num()].teampId, 5);
    fight.fight = [id = boss["BossId"].num()] {
        if (legionBossesRest(gameDay())) showBubble(errorText(LegionBossesRest));
        else WS_LegionBoss_StartFight_Req(id);
    };
    fight.leave = showLegionBoss;
    // Makes the window close when Event_LegionTickOutAck comes, and stay closed if the player
    // returns from his formation without a legion.
    fight.forLegion = true;
    embattle(fight);
}

void showEmbattleWorldBoss(int boss, const Value& buffList) {
    Embattle fight = againstBoss(boss, 5);
    // One entry in the list is enough; the window only marks that there is strength bought, not
    // how much.
    fight.inspired = buffList.size() > 0;
    fight.fight = [] {
        // The phase is worked out from the server's time at the tap, so a window left open past
        // the end sends no request.
        BossPhase now = kWorldHandler->bossSchedule().phase(kTimeHandler->getServerTime(), kWorldHandler->worldBossInfo);
        if (now == BossPhase::Open) WS_WorldBoss_StartFight_Req();
        else showBubble("首领已被击杀或已经离开");  // while he lingered
    };
    fight.leave = showWorldBoss;
    embattle(fight);
}
