#include "qoRedPointHandler.h"
#include "features/arena/qoArenaHandler.h"
#include "features/bag/qoBagItemHandler.h"
#include "features/campaign/qoWarPathHandler.h"
#include "features/chat/qoChatHandler.h"
#include "features/city/qoFunHelper.h"
#include "features/equip/qoBagEquipHandler.h"
#include "features/equip/qoEquipFragHandler.h"
#include "features/expedition/qoYuanzhengHandler.h"
#include "features/friends/qoFriendHandler.h"
#include "features/gods/qoGodHandler.h"
#include "features/hero/qoHeroHandler.h"
#include "features/hero/qoHeroSoulHallHandler.h"
#include "features/legion/qoLegionHandler.h"
#include "features/lineup/qoFormation.h"
#include "features/mail/qoMailHandler.h"
#include "features/shop/qoShopHandler.h"
#include "features/task/qoDailyHandler.h"
#include "features/task/qoTaskHandler.h"
#include "features/tavern/qoPubHandler.h"
#include "features/tech/qoTechHandler.h"
#include "features/tower/qoPataHandler.h"
#include "features/trial/qoHeroTrialHandler.h"
#include "features/worldmap/qoWorldHandler.h"
#include "qoSelf.h"
#include "rules/task/qoTargetTaskTable.h"
#include <algorithm>

Handler<qoRedPointHandler> kRedPointHandler;

static bool isOpen(EFuncType func) { return !qoFunHelper::isLockNoTip(func); }
static bool isBuildingOpen(EBuildingType building) { return !qoFunHelper::isBuildingLockNoTip(building); }

// ---- What opens each

static bool equip() {
    for (int tab = EEquipBagTab::Weapon; tab <= EEquipBagTab::Magic; tab++)
        if (kEquipFragHandler->hasFragNotify(tab) || kBagEquipHandler->getCanEnchant(tab) || kBagEquipHandler->getCanJueXing(tab))
            return true;
    return false;
}

static bool friends() {
    return isOpen(EFuncType::Friends) &&
           (kFriendHandler->hasFriendsApply() || kFriendHandler->hasFriendsTiliNotify() || kFriendHandler->hasFriendsJhNotify());
}

static bool heroTrial() {
    for (int trial = ETrialType::LimitRoundKill; trial <= ETrialType::MaxCount; trial++)
        if (kHeroTrialHandler->hasChallengeNotify(trial) && isBuildingOpen(EBuildingType::Trial)) return true;
    return kRedPointHandler->hasTargetTaskRed(ETargetTaskType::HeroTrial);
}

static bool formation() {
    int working = kFormation->getWorkingHeroCount();
    if (working < kHeroHandler->getHeroCount() && working < MAX_FIGHT_CELL) return true;
    return kFormation->hasEmptyParter() && !kHeroHandler->getNoUseHeros().empty();
}

bool qoRedPointHandler::hasTowerRed() const {
    if (!isOpen(EFuncType::Pata)) return false;
    int layer = g_GameData["PataInfo"]["BaseInfo"]["Layer"].num();
    return layer == 1 || kPataHandler->getLayerType(layer) == EPataLayerType::Award || kPataHandler->getJiFenNotify() ||
           hasTargetTaskRed(ETargetTaskType::Pata);
}

bool qoRedPointHandler::hasExpeditionRed() const {
    if (!isOpen(EFuncType::Bgz)) return false;
    Value info = g_GameData["BgzInfo"];
    int level = info["CurLevel"].num();
    return (level < 9 && (level == 1 || info["State"].num() == 1)) || kYuanzhengHandler->getJiFenNotify();
}

static bool isWaiting(int type) {
    switch (type) {
    case ERedPointType::Hero: return kHeroHandler->getAllHeroNotify();
    case ERedPointType::Bag: return kBagItemHandler->hasBox() || kBagItemHandler->hasFashion();
    case ERedPointType::Equip: return equip();
    case ERedPointType::Friend: return friends();
    case ERedPointType::Legion: return kLegionHandler->hasNotify;
    case ERedPointType::Mail: return kMailHandler->hasAward();
    case ERedPointType::Task: return kTaskHandler->hasFinishTask() || kDailyHandler->hasFinishDaily();
    case ERedPointType::Chat: return kChatHandler->notifyChat && isOpen(EFuncType::Chat);
    case ERedPointType::Arena: return kArenaHandler->hasArenaCanFight() && isBuildingOpen(EBuildingType::Arena);
    case ERedPointType::Tech: return kTechHandler->hasTechCanUpgrade() && isBuildingOpen(EBuildingType::Tech);
    case ERedPointType::HeroTrial: return heroTrial();
    case ERedPointType::World: return kWorldHandler->worldhasNotify;
    case ERedPointType::GameLevel: return kWarPathHandler->hasAvailableAward();
    case ERedPointType::Pub: return kPubHandler->isCanFreeBarDraw();
    case ERedPointType::Formation: return formation();
    case ERedPointType::GodLevelUp: return kGodHandler->isGodCanLevelUp();
    case ERedPointType::GodStarUp: return kGodHandler->isGodCanStarUp();
    case ERedPointType::GodSkillUp: return kGodHandler->haveGodSkillCanUp();
    case ERedPointType::Bgz: return kRedPointHandler->hasTowerRed() || kRedPointHandler->hasExpeditionRed();
    case ERedPointType::HeroSoulHall:
        return kHeroSoulHallHandler->hasHeroSoulHall() || kRedPointHandler->hasTargetTaskRed(ETargetTaskType::HeroSoulHall);
    case ERedPointType::Wawaji: return g_GameData["Wealth"]["DollsMoney"].num() > 0 || kHeroTrialHandler->DollsInfo["DollsCount"].num() > 0;
    case ERedPointType::Shop: return kShopHandler->hasPurpleShopGift();
    }
    return false;
}

void qoRedPointHandler::refresh(ERedPointType type) { setStateValue(type, isWaiting(type) ? REDPOINT_STATE_OPEN : REDPOINT_STATE_CLOSE); }

void qoRedPointHandler::refreshAll() {
    for (int type = 1; type <= ERedPointType::E_MAX; type++) refresh(type);
}

void qoRedPointHandler::refreshGod() {
    for (int type : {ERedPointType::GodLevelUp, ERedPointType::GodStarUp, ERedPointType::GodSkillUp}) refresh(type);
}

void qoRedPointHandler::onSecond() {
    refreshGod();
    refreshPub();
    refreshFriend();
}

// ---- Targets

static bool isClaimed(const Value& got, int task) {
    for (Value id : got)
        if (id.num() == task) return true;
    return false;
}

static bool hasSoulTarget(const Value& got, const Value& hall) {
    for (auto& task : qoTargetTaskTable) {
        if (task.type != ETargetTaskType::HeroSoulHall || task.param2 != hall["HallId"].num()) continue;
        if (task.param3 > hall["HeroSoulList"].size()) return false;
        if (!isClaimed(got, task.id)) return true;
    }
    return false;
}

static int passedTrials() {  // the difficulty that all trials have been passed at
    int least = ETrialLevel::MaxCount;
    for (int trial = ETrialType::LimitRoundKill; trial <= ETrialType::MaxCount; trial++)
        least = std::min(least, kHeroTrialHandler->getTrialCurrDiff(trial));
    return least;
}

bool qoRedPointHandler::hasTargetTaskRed(ETargetTaskType type, int p1, int p2) const {
    Value got = g_GameData["TargetTask"].find("TaskType", type)["GetList"];
    switch (type) {
    case ETargetTaskType::Pata: {
        int best = g_GameData["PataInfo"]["BaseInfo"]["BestLayer"].num();
        return (best == 150 ? best : best - 1) > got.size();  // the last layer has none behind it
    }
    case ETargetTaskType::HeroTrial: return got.size() < passedTrials();
    case ETargetTaskType::HeroSoulHall:
        for (Value hall : g_GameData["HeroSoulHallInfo"]["HeroSoulHallList"])
            if (hasSoulTarget(got, hall)) return true;
        return false;
    case ETargetTaskType::HeroHandBook:
        return std::ranges::any_of(qoTargetTaskTable, [&](auto& task) {
            return task.type == type && task.param1 == p1 && task.param2 <= kHeroHandler->getHasCountryNum(p1) && !isClaimed(got, task.id);
        });
    case ETargetTaskType::GameLevelNormal:
    case ETargetTaskType::GameLevelElite:
    case ETargetTaskType::GameLevelHard:
        for (auto& task : qoTargetTaskTable)
            if (task.type == type && task.param1 == p1 && task.param2 == p2)
                return !isClaimed(got, task.id) && kWarPathHandler->getForceDetail(int(type), p2)["Passed"].num() != 0;
    }
    return false;
}
