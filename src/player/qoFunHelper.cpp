/*
 * Tells whether a feature of the game is still locked for this player. isLock finds the feature's
 * unlock row and lets isClosed judge it by heroes, campaign progress and level; buildings are
 * first translated into features.
 */
#include "qoFunHelper.h"
#include "campaign/qoWarPathHandler.h"
#include "city/city.h"
#include "hero/qoHeroTable.h"
#include "qoFunctionUnlockTable.h"
#include "qoSelf.h"

// One hero has to meet both conditions: eight stars on one and rarity S on another don't count.
static bool hasTempleHero() {
    for (Value entry : g_GameData["HeroList"]) {
        Value hero = entry["HeroBaseInfo"];
        if (hero["Star"].num() >= 8 && qoHeroTable[hero["TemplateId"].num()].rarity >= ERarityType::S) return true;
    }
    return false;
}

static bool isClosed(const qoFunctionUnlockRecord& func) {
    // Returns at once, so the row's force and level are not looked at for the temple.
    if (func.id == EFuncType::Temple) return !hasTempleHero();
    ELevelType mode = func.id == EFuncType::NightmareLevel ? ELevelType::Elite : ELevelType::Normal;
    // A requireForce of 0 skips the campaign. Otherwise both conditions must hold: with force 5
    // and level 20, a player of level 30 who hasn't beaten the boss of 5 is locked out, and so is
    // one of level 19 who has.
    if (func.requireForce > 0 && !kWarPathHandler->isBossLevelPass(mode, func.requireForce)) return true;
    return g_GameData["BaseInfo"]["Level"].num() < func.requireLevel;
}

bool qoFunHelper::isLock(EFuncType type, bool withTip) {
    auto* func = qoFunctionUnlockTable.find(type);
    // A feature without a row counts as open. The tip appears only for a locked one, even if
    // withTip is set.
    if (!func || !isClosed(*func)) return false;
    if (withTip) showLockTipWnd(type);
    return true;
}

bool qoFunHelper::isBuildingLockCheckPopTip(EBuildingType building, bool withTip) {
    switch (building) {
    case EBuildingType::Smithy: return isLock(EFuncType::Smelt, withTip);
    case EBuildingType::Tech: return isLock(EFuncType::Tech, withTip);
    case EBuildingType::Arena: return isLock(EFuncType::Arena, withTip);
    case EBuildingType::Trial: return isLock(EFuncType::Trial, withTip);
    case EBuildingType::Legion: return isLock(EFuncType::Legion, withTip);
    case EBuildingType::World: return isLock(EFuncType::World, withTip);
    case EBuildingType::Shop: return isLock(EFuncType::Shop, withTip);
    case EBuildingType::Rank: return isLock(EFuncType::Rank, withTip);
    case EBuildingType::Kuafu: return isLock(EFuncType::Maze, withTip);
    case EBuildingType::Worship: return isLock(EFuncType::CrossServerRank, withTip);
    case EBuildingType::Home: return isLock(EFuncType::Temple, withTip);
    }
    // Buildings not listed above are never locked.
    return false;
}
