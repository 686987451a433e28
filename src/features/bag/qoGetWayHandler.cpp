/*
 * Finds the sources of an item, marks those the player can use now and sorts them to the front.
 * getWays asks getPassedValue about every way and stores the answer in the list it returns;
 * campaign levels are judged by isPassed, shops and other features by the locks in qoFunHelper.
 * openGetWay only picks a window: the list of sources for an item without a recipe, the composing
 * one for the rest.
 */
#include "qoGetWayHandler.h"
#include "bag.h"
#include "features/campaign/qoWarPathHandler.h"
#include "features/city/qoFunHelper.h"
#include "rules/bag/qoItemTable.h"
#include <algorithm>
#include <tuple>

Handler<qoGetWayHandler> kGetWayHandler;

std::vector<ItemWay> qoGetWayHandler::getWays(int item) const {
    // A copy, so the marks set below stay out of the shared table.
    auto ways = allItemWays().of(item);
    for (auto& way : ways) way.passedValue = getPassedValue(way);
    std::ranges::stable_sort(ways, {}, [](const ItemWay& way) {
        // False sorts before true, hence the negation: a usable way of type 5 comes before a
        // locked one of type 2.
        return std::tuple(!way.passedValue, way.wayType, way.forceId, way.levelId, way.levelType);
    });
    return ways;
}

static bool isPassed(const ItemWay& way) {
    // levelType is an index into levelModes below, so the range has to be checked first.
    if (way.levelType < ELevelType::Normal || way.levelType > ELevelType::Nightmare) return false;
    auto& mode = kWarPathHandler->levelModes[way.levelType];
    if (way.forceId > mode.curForceId || way.levelId > mode.curLevelId || !kWarPathHandler->isVisibleForce(way.levelType, way.forceId))
        return false;
    if (way.levelType == ELevelType::Normal) return true;
    return !qoFunHelper::isLockNoTip(way.levelType == ELevelType::Elite ? EFuncType::EliteLevel : EFuncType::NightmareLevel);
}

bool qoGetWayHandler::getPassedValue(const ItemWay& way) const {
    switch (way.wayType) {
    case EItemGetWayType::GetWay_ForceAward: return isPassed(way);
    case EItemGetWayType::GetWay_ShopNormal:
    case EItemGetWayType::GetWay_ShopShenMi:
    case EItemGetWayType::GetWay_ShopHonor:
    case EItemGetWayType::GetWay_MazeShop: return !qoFunHelper::isBuildingLockNoTip(EBuildingType::Shop);
    case EItemGetWayType::GetWay_Trial: return !qoFunHelper::isBuildingLockNoTip(EBuildingType::Trial);
    case EItemGetWayType::GetWay_Yuanzheng:
    case EItemGetWayType::GetWay_YuanzhengJiFen: return !qoFunHelper::isLockNoTip(EFuncType::Bgz);
    case EItemGetWayType::GetWay_Pata:
    case EItemGetWayType::GetWay_PataJiFen:
    case EItemGetWayType::GetWay_PataDiaoluo: return !qoFunHelper::isLockNoTip(EFuncType::Pata);
    case EItemGetWayType::GetWay_WorldNode:
    case EItemGetWayType::GetWay_WorldTask: return !qoFunHelper::isBuildingLockNoTip(EBuildingType::World);
    }
    // Kinds without a case above count as usable.
    return true;
}

void qoGetWayHandler::openGetWay(int item, const Award& wanted) const {
    auto* record = qoItemTable.find(item);
    if (!record) return;
    if (record->itemCompose.empty()) showGetWayWnd(item, wanted);
    else showComposeWnd(item, wanted.count);
}
