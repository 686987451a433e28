/*
 * Decides whether a feature is still closed to the player and, if asked, opens the window about
 * it. isLock() looks up the feature's record and tests it with isClosed(); a building is first
 * turned into its feature by lockOfBuilding(). A feature without a record and a building without a
 * feature count as open.
 */
#include "qoFunHelper.h"
#include "city.h"
#include "client/player/qoSelf.h"
#include "features/campaign/qoWarPathHandler.h"
#include "rules/hero/qoHeroTable.h"
#include "rules/player/qoFunctionUnlockTable.h"

static bool hasTempleHero() {
    for (Value entry : g_GameData["HeroList"]) {
        Value hero = entry["HeroBaseInfo"];
        // One hero must meet both conditions; eight stars on one and the rarity on another don't
        // count.
        if (hero["Star"].num() >= 8 && qoHeroTable[hero["TemplateId"].num()].rarity >= ERarityType::S) return true;
    }
    return false;
}

static bool isClosed(const qoFunctionUnlockRecord& func) {
    // For this feature the hero alone decides, and the record's level and battle aren't looked at.
    if (func.id == EFuncType::Temple) return !hasTempleHero();
    // Zero asks for no battle. Passing it isn't enough by itself: the level is still tested below.
    if (func.requireForce > 0 && !kWarPathHandler->isBossLevelPass(func.forceMode(), func.requireForce)) return true;
    return g_GameData["BaseInfo"]["Level"].num() < func.requireLevel;
}

bool qoFunHelper::isLock(EFuncType type, bool withTip) {
    auto* func = qoFunctionUnlockTable.find(type);
    if (!func || !isClosed(*func)) return false;
    if (withTip) showLockTipWnd(type);
    return true;
}

EFuncType qoFunHelper::lockOfBuilding(EBuildingType building) {
    switch (building) {
    case EBuildingType::Smithy: return EFuncType::Smelt;
    case EBuildingType::Tech: return EFuncType::Tech;
    case EBuildingType::Arena: return EFuncType::Arena;
    case EBuildingType::Trial: return EFuncType::Trial;
    case EBuildingType::Legion: return EFuncType::Legion;
    case EBuildingType::World: return EFuncType::World;
    case EBuildingType::Shop: return EFuncType::Shop;
    case EBuildingType::Rank: return EFuncType::Rank;
    case EBuildingType::Kuafu: return EFuncType::Maze;
    case EBuildingType::Worship: return EFuncType::CrossServerRank;
    case EBuildingType::Home: return EFuncType::Temple;
    }
    return 0;
}

bool qoFunHelper::isBuildingLockCheckPopTip(EBuildingType building, bool withTip) {
    EFuncType lock = lockOfBuilding(building);
    return lock && isLock(lock, withTip);
}
