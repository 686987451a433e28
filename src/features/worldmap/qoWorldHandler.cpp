/*
 * Keeps the state of the world map and answers questions about it. At its heart is worldInfo, a
 * record of lists whose entries are found by NodeId; nodes, windows and red points read it through
 * the lookups here. The answers in msg_World.cpp change it through the methods near the end, which
 * leave worldInfo alone while no map has come. onSecond counts the gathering pause down and
 * gathers the separate checks into worldhasNotify.
 */
#include "qoWorldHandler.h"
#include "base/lists.h"
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "features/city/qoFunHelper.h"
#include "features/shop/shop.h"
#include "features/tech/qoTechHandler.h"
#include "msg_World.h"
#include "rules/worldmap/qoWorldTables.h"
#include "worldmap.h"
#include <algorithm>

using Occupy = EWorldNodeOccupyType;
using Special = EWorldSpecialNode;

static double now() { return kTimeHandler->getServerTime(); }

void qoWorldHandler::onSecond() {
    fastgetResCoolTm = std::max(fastgetResCoolTm - 1, 0);
    worldhasNotify = !qoFunHelper::isBuildingLockNoTip(EBuildingType::World) &&
                     (hasNewNodeCanOpen() || hasNotiFyResNode() || hasNotiFyTaskNode() || hasNotiFyWorldBossNode());
    kRedPointHandler->refreshWorld();
}

// ---- Nodes

bool qoWorldHandler::isListed(const char* list, int node) const { return holds(worldInfo[list], node); }

int qoWorldHandler::getScoutingLevel() const { return kTechHandler->getStudyedTechLevel(SCOUTING_TECH); }

// 100 is also the answer when no node needs more: with needs of 3, 5 and 8, level 5 gives 8 and
// level 8 gives 100.
int qoWorldHandler::getNextOpenNeedTechlv() const {
    int level = getScoutingLevel(), next = 100;
    for (auto& node : qoWorldNodeTable)
        if (node.needTechLevel > level) next = std::min(next, node.needTechLevel);
    return next;
}

Value qoWorldHandler::getWorldNodeResInfoById(Occupy type, int node) const {
    return entry(type == Occupy::E_HOLD ? "HoldNodeList" : "ViewNodeList", node);
}

// The held list goes first, so a land found in both counts as held. 0 means that neither has it.
Occupy qoWorldHandler::getWorldResTypeByNodeId(int node) const {
    for (Occupy type : {Occupy::E_HOLD, Occupy::E_LOSE})
        if (getWorldNodeResInfoById(type, node)) return type;
    return 0;
}

qoWorldHandler::Store qoWorldHandler::getHoldAndFullSecondsByNodeId(int node) const {
    Value hold = getWorldNodeResInfoById(Occupy::E_HOLD, node);
    double output = hold["Output"].real(), most = qoWorldNodeTable[node].maxOut;
    // Keeps the division below from a zero output, and gives an empty store for a land that isn't
    // held.
    if (output <= 0) return {};
    // Output is per hour. With most 1200 and output 300 the store fills in 14400 seconds; if
    // FullTm is 3600 away, 10800 have passed and 900 is stored. Once FullTm is over, the clamp
    // holds at full and the amount is exactly most.
    double full = most / output * 3600, held = std::clamp(full - (hold["FullTm"].real() - now()), 0.0, full);
    return {held, full, held < full ? held / 3600 * output : most};
}

Value qoWorldHandler::getWorldNpcList(int node) const {
    Value guards = Value::list();
    for (auto& guard : qoWorldNodeTable.getWorldNpcList(node))
        guards.add({{"Index", guard.formationIndex}, {"TemplateId", guard.templateId}});
    return guards;
}

void qoWorldHandler::openWorldInfoRes(int node) {
    if (changeNodeId == node) changeNodeId = 0;
    if (Value hold = getWorldNodeResInfoById(Occupy::E_HOLD, node)) {
        // Only a full store is gathered here, while a tap on the map gathers any ripe one. A land
        // in neither list opens nothing.
        if (now() > hold["FullTm"].real()) WS_WorldRes_Gain_Req(node);
        else showWorldResWnd(node);
    } else if (getWorldNodeResInfoById(Occupy::E_LOSE, node)) showWorldResInfoWnd(node);
}

std::vector<int> qoWorldHandler::getWordTaskCanNotSelheroList() const {
    std::vector<int> away;
    for (Value task : worldInfo["TaskList"])
        for (Value team : task["TeamList"])
            for (Value hero : team["HeroList"]) away.push_back(hero.num());
    return away;
}

// Compares just the numbers: with 10 heroes and 10 of them in teams, nobody is free.
bool qoWorldHandler::hasHeroFight() const { return g_GameData["HeroList"].size() > int(getWordTaskCanNotSelheroList().size()); }

double qoWorldHandler::getWorldShopLessTimeByNodeId() const { return std::max(worldInfo["ShopInfo"]["EndTm"].real() - now(), 0.0); }

Special qoWorldHandler::getSpecialKind(int node) const {
    // The order decides when several kinds match. A shop whose time is up no longer counts, so the
    // node falls through to the others.
    if (worldInfo["ShopInfo"]["NodeId"].num() == node && getWorldShopLessTimeByNodeId() > 0) return Special::Shop;
    if (worldInfo["BgzInfo"]["NodeId"].num() == node) return Special::BgzClue;
    if (isListed("AwardBoxList", node)) return Special::AwardBox;
    if (getFaceDataById(node)) return Special::Face;
    return getWorldHorseInfoById(node) ? Special::HorseCar : 0;
}

void qoWorldHandler::openSpecial(Special kind, int node) const {
    switch (kind) {
    case Special::HorseCar: return showWorldRobInfoWnd(node);
    case Special::Face: return showWorldGameWnd(node);
    case Special::AwardBox: return showWorldBoxWnd(node);
    case Special::BgzClue: return showWorldYuanZheng();
    case Special::Shop: return showShopWorldWnd();
    }
}

// ---- The boss

BossSchedule qoWorldHandler::bossSchedule() const {
    // A schedule that came with the boss goes before the general settings, which serve until then.
    Value own = worldBossInfo["Schedule"];
    return {own.isRecord() ? own : bossSettings(), kTimeHandler->getTimeZoneDelt()};
}

bool qoWorldHandler::isWorldBossAwardable() const {
    int state = worldBossSelfInfo["AwardState"].num();
    return state == EWorldBossAwardState::DeadAndPartInAward || state == EWorldBossAwardState::OnlyPartInAward;
}

// ---- Red points

bool qoWorldHandler::hasNewNodeCanOpen() const {
    auto canOpen = [this](auto& node) { return node.needTechLevel <= getScoutingLevel() && !isNodeOpenById(node.id); };
    return needRefreshOpenDlg && std::ranges::any_of(qoWorldNodeTable, canOpen);
}

bool qoWorldHandler::hasNotiFyResNode() const {
    for (Value hold : worldInfo["HoldNodeList"])
        if (hold["FullTm"].real() <= now()) return true;
    return changeNodeId != 0;
}

bool qoWorldHandler::hasNotiFyTaskNode() const {
    for (Value task : worldInfo["TaskList"])
        if (hasNotiFyTaskNodeById(task["NodeId"].num())) return true;
    return false;
}

bool qoWorldHandler::hasNotiFyTaskNodeById(int node) const {
    Value task = getWorldTaskInfoById(node);
    auto& row = qoWorldTaskTable.ofNode(node);
    if (!task || !row.id) return false;
    for (Value team : task["TeamList"])
        if (team["EndTm"].real() <= now()) return true;
    // A team could still be sent: with maxTeamCnt 3 and DailyCount 2 there is a dot if a hero is
    // free, and none if all are away.
    return task["DailyCount"].num() < row.maxTeamCnt && hasHeroFight();
}

bool qoWorldHandler::hasNotiFyWorldBossNode() const {
    // An award waits outside the hours too, so it is checked before the fights left and the
    // schedule.
    if (isWorldBossAwardable()) return true;
    if (worldBossSelfInfo["FightCount"].num() <= 0 || !worldBossInfo.isRecord() || isWorldBossDead()) return false;
    BossSchedule hours = bossSchedule();
    int time = hours.timeOfDay(now());
    return hours.isBossDay(now()) && time > hours.start && time < hours.end;
}

// ---- What answers change

static void append(Value record, const char* field, const Value& item) {
    if (!record.isRecord() || !item) return;
    // A list may be absent before its first entry, so it is made here.
    if (!record[field].isList()) record.set(field, Value::list());
    record[field].add(item);
}

void qoWorldHandler::updateUnlockInfo(const Value& unlocked) {
    unlockedNodeId = unlocked["NodeId"].num();
    append(worldInfo, "NodeList", unlockedNodeId);
    switch (unlocked["NodeType"].num()) {
    case EWorldNodeType::ResNode: return append(worldInfo, "ViewNodeList", unlocked["WorldViewNode"]);
    case EWorldNodeType::TaskNode: return append(worldInfo, "TaskList", unlocked["WorldTaskNode"]);
    case EWorldNodeType::GodDomain: return append(worldInfo, "GodDomainList", unlocked["WorldGodDomainNode"]);
    case EWorldNodeType::NullNode:
        // A place of this type can be unlocked with nothing on it, and then SpecialList stays as
        // it is.
        if (unlocked["SpecialNode"].num()) append(worldInfo, "SpecialList", unlocked["SpecialNode"]);
    }
}

void qoWorldHandler::replace(const Value& from, std::initializer_list<const char*> fields) {
    if (!worldInfo.isRecord()) return;
    for (auto* field : fields) worldInfo.set(field, from[field]);
}

// Checks for a list first, because replace would write an absent one over the old.
void qoWorldHandler::updateResourceLists(const Value& from) {
    for (auto* list : {"ViewNodeList", "HoldNodeList"})
        if (from[list].isList()) replace(from, {list});
}

void qoWorldHandler::updateEntry(const char* list, const Value& changed, bool add) {
    if (!changed.isRecord()) return;
    Value old = entry(list, changed["NodeId"].num()), entries = Value::list();
    if (!old) {
        if (add) append(worldInfo, list, changed);
        return;
    }
    // The list is built anew with the changed entry in the old one's place, so the order stays.
    for (Value one : worldInfo[list]) entries.add(one == old ? changed : one);
    worldInfo.set(list, entries);
}

void qoWorldHandler::delNodeFromViewNodeList(int node) {
    Value seen = worldInfo["ViewNodeList"];
    // Returns right after the removal, since the entries behind it have moved up.
    for (int i = 0; i < seen.size(); i++)
        if (seen[i]["NodeId"].num() == node) return seen.remove(i);
}

// Reads the flag instead of running the checks again, so a change shows after the next onSecond.
static RedPoint worldCalls(ERedPointType::World, [] { return kWorldHandler->worldhasNotify; });
