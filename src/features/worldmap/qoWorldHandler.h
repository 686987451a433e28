// What the player has on the world map, as the server last told it, and whether something waits for him there.
//
//   if (Value held = kWorldHandler->getWorldNodeResInfoById(EWorldNodeOccupyType::E_HOLD, 20)) ...
//
// Every question has an answer before the map has been fetched: none, 0 or false.
#pragma once
#include "base/Value.h"
#include "client/player/Handler.h"
#include "rules/common/enums.h"
#include "rules/worldmap/bossRules.h"

struct qoWorldHandler {
    void onSecond();

    // Nodes
    int getScoutingLevel() const;
    bool isNodeOpenById(int node) const { return isListed("NodeList", node); }
    int getNextOpenNeedTechlv() const;  // 100 when no higher level opens anything
    Value getWorldNodeResInfoById(EWorldNodeOccupyType type, int node) const;
    EWorldNodeOccupyType getWorldResTypeByNodeId(int node) const;  // 0: he doesn't see it
    // seconds of output in it, those that fill it, and what they have made
    struct Store {
        double held = 0, full = 0, amount = 0;
    };
    Store getHoldAndFullSecondsByNodeId(int node) const;
    Value getWorldNpcList(int node) const;  // who guards it: {Index, TemplateId}
    void openWorldInfoRes(int node);        // gains what a node holds, or shows who has taken it

    Value getWorldTaskInfoById(int node) const { return entry("TaskList", node); }
    std::vector<int> getWordTaskCanNotSelheroList() const;  // heroes who are away
    bool hasHeroFight() const;                              // somebody is still at home

    Value getFaceDataById(int node) const { return entry("FaceList", node); }
    Value getWorldHorseInfoById(int node) const { return entry("HorseCarList", node); }
    double getWorldShopLessTimeByNodeId() const;  // seconds until the merchant leaves
    bool isUnopenedSpecial(int node) const { return isListed("SpecialList", node); }
    EWorldSpecialNode getSpecialKind(int node) const;          // 0: nothing that he knows
    void openSpecial(EWorldSpecialNode kind, int node) const;  // its window

    // The boss
    BossSchedule bossSchedule() const;  // the server's own where it names one, else that of the settings
    bool isWorldBossDead() const { return worldBossInfo["DeadTm"].real() != 0; }
    bool isWorldBossAwardable() const;

    // Red points
    bool hasNewNodeCanOpen() const;
    bool hasNotiFyResNode() const;
    bool hasNotiFyTaskNode() const;
    bool hasNotiFyTaskNodeById(int node) const;
    bool hasNotiFyWorldBossNode() const;

    // What answers change. None of them makes a map where there is none.
    void updateUnlockInfo(const Value& unlocked);
    void replace(const Value& from, std::initializer_list<const char*> fields);   // also with nothing, where it has none
    void updateResourceLists(const Value& from);                                  // only those that it has
    void updateEntry(const char* list, const Value& entry, bool append = false);  // in the place of its node's
    void delNodeFromViewNodeList(int node);

    Value worldInfo, worldLogList;
    Value worldBossInfo, worldBossSelfInfo, worldBossBuffList;
    double worldbossHit = 0;  // of his last fight
    bool worldhasNotify = false;
    bool needRefreshOpenDlg = false;             // scouting has risen since he last saw the map
    int changeNodeId = 0;                        // somebody new sits there; until he has tapped it
    int unlockedNodeId = 0;                      // the last one
    int combatSeceneId = 1, fightResNodeId = 0;  // where the next fight takes place
    int fastgetResCoolTm = 0;                    // seconds until he may gather all again
private:
    Value entry(const char* list, int node) const { return worldInfo[list].find("NodeId", node); }
    bool isListed(const char* list, int node) const;
};
inline Handler<qoWorldHandler> kWorldHandler;
