#include "locks.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/player/qoFunctionUnlockTable.h"
#include "server/modes/campaign.h"
#include "times.h"

namespace server {

bool hasOpened(Player& player, EFuncType func) {
    auto& lock = qoFunctionUnlockTable[func];
    if (player.level() < lock.requireLevel) return false;
    return !lock.requireForce || starsOf(player, qoForceSetTable.getLastLevelId(lock.requireForce), lock.forceMode()) > 0;
}

void requireOpen(Player& player, EFuncType func) {
    if (hasOpened(player, func)) return;
    refuse(player.level() < qoFunctionUnlockTable[func].requireLevel ? EErrorCode::NotEnoughLevel : EErrorCode::NotOpen);
}

void requireOpeningHours(const Value& settings) {
    int hour = int((int64_t(serverTime()) + serverZone()) % Day / Hour);
    if (hour >= settings["closeStartHour"].num() && hour < settings["closeEndHour"].num()) refuse(EErrorCode::NotOpen);
}

}
