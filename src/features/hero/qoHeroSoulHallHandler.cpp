/*
 * Decides whether the soul hall deserves a red point. The question narrows from any hall to one
 * hall, a position and a quality, and the first yes ends it; target tasks that are met but
 * unclaimed are a second source. What is lit is read from HeroSoulHallInfo in g_GameData, and
 * nothing here changes it.
 */
#include "qoHeroSoulHallHandler.h"
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoSelf.h"
#include "client/player/qoWealthHandler.h"
#include "qoHeroHandler.h"
#include "rules/common/enums.h"
#include "rules/hero/souls.h"
#include "rules/task/qoTargetTaskTable.h"
#include <algorithm>

Handler<qoHeroSoulHallHandler> kHeroSoulHallHandler;

Value qoHeroSoulHallHandler::getHallData(int hall) const { return g_GameData["HeroSoulHallInfo"]["HeroSoulHallList"].find("HallId", hall); }

bool qoHeroSoulHallHandler::hasHeroSoul(int hall, int position, int quality) const {
    auto souls = qoHeroSoulTable.getRecord(quality);
    if (souls.empty() || souls[0]->openLevel > g_Self->getLevel() ||
        !kHeroHandler->hasHeroByTemplateId(qoHeroSoulHallTable.getHeroID(hall, position)))
        return false;
    // Only the soul of grade 1 matters: once it is in SoulList, this quality gives false, whatever
    // the other grades are.
    auto first = std::ranges::find(souls, 1, &qoHeroSoulRecord::grade);
    if (first == souls.end()) return false;
    Value lit = getPositionData(hall, position)["SoulList"];
    return !lit.find("HeroSoulId", (*first)->id) && kWealthHandler->hasEnoughMoney(ECommonAwardType::Gold, (*first)->price.count);
}

bool qoHeroSoulHallHandler::hasHeroSoul(int hall, int position) const {
    for (int quality = 1; quality <= SoulQualities; quality++)
        if (hasHeroSoul(hall, position, quality)) return true;
    return false;
}

bool qoHeroSoulHallHandler::hasHeroSoul(int hall) const {
    // The narrower overloads don't check the hall's own level, so it has to be done here before
    // they are asked.
    if (qoHeroSoulHallTable[hall].openLevel > g_Self->getLevel()) return false;
    for (int position = 1; position <= SoulPositions; position++)
        if (hasHeroSoul(hall, position)) return true;
    return false;
}

bool qoHeroSoulHallHandler::hasHeroSoulHall() const {
    return std::ranges::any_of(qoHeroSoulHallTable, [this](auto& hall) { return hasHeroSoul(hall.id); });
}

static RedPoint soulsToPlace(ERedPointType::HeroSoulHall, [] {
    return kHeroSoulHallHandler->hasHeroSoulHall() || kRedPointHandler->hasTargetTaskRed(ETargetTaskType::HeroSoulHall);
});

static bool hasSoulTarget(const TargetQuery& of, const Value& hall) {
    for (auto& task : qoTargetTaskTable) {
        if (task.type != of.type || task.param2 != hall["HallId"].num()) continue;
        // The first task out of reach ends the search, which relies on a hall's tasks being listed
        // by rising param3: with 4 entries in HeroSoulList and tasks for 2, 4 and 6, the first two
        // claimed, it stops at 6.
        if (task.param3 > hall["HeroSoulList"].size()) return false;
        if (!of.isClaimed(task.id)) return true;
    }
    return false;
}

static TargetRedPoint soulTargets(ETargetTaskType::HeroSoulHall, [](const TargetQuery& of) {
    for (Value hall : g_GameData["HeroSoulHallInfo"]["HeroSoulHallList"])
        if (hasSoulTarget(of, hall)) return true;
    return false;
});
