/*
 * Decides by the unlock table whether a player may use a feature, from his level and, where the
 * table names a force, from his campaign stars. The other checks build on hasOpened().
 */
#include "locks.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/common/rest.h"
#include "rules/player/qoFunctionUnlockTable.h"
#include "server/modes/campaign.h"
#include <map>

namespace server {

bool hasOpened(Player& player, EFuncType func) {
    auto& lock = qoFunctionUnlockTable[func];
    if (player.level() < lock.requireLevel) return false;
    // A requireForce of 0 asks for no campaign. Otherwise one star on the force's last level, in
    // the mode that the lock names, is enough.
    return !lock.requireForce || starsOf(player, qoForceSetTable.getLastLevelId(lock.requireForce), lock.forceMode()) > 0;
}

void requireOpen(Player& player, EFuncType func) {
    if (hasOpened(player, func)) return;
    // The level is named first if both conditions fail.
    refuse(player.level() < qoFunctionUnlockTable[func].requireLevel ? EErrorCode::NotEnoughLevel : EErrorCode::NotOpen);
}

bool mayDo(Player& player, std::string_view deed) {
    using F = EFuncType;
    static const std::map<std::string_view, int> places = {
        {"Arena", F::Arena},
        {"CrossServer", F::CrossServer},
        {"EliteLevel", F::EliteLevel},
        {"Maze", F::Maze},
        {"MineWar", F::MineWar},
        {"MineWarCross", F::CrossServerMineWar},
        {"NightmareLevel", F::NightmareLevel},
        {"Trial", F::Trial},
        {"WorldResGain", F::World},
        {"WorldTask", F::World}};
    auto place = places.find(deed);
    // A deed that isn't in the list is always allowed.
    return place == places.end() || hasOpened(player, place->second);
}

void requireAwake(Player& player, EFuncType func) {
    requireOpen(player, func);
    if (restsAt(func, serverTime(), serverZone())) refuse(Resting);
}

}
