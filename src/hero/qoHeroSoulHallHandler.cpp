/*
 * Tells whether the player can light a soul now. hasHeroSoulHall goes through the halls and stops
 * at the first place for which hasHeroSoul agrees, so one hit is enough and a full search happens
 * only when there is none.
 */
#include "qoHeroSoulHallHandler.h"
#include "core/enums.h"
#include "player/qoSelf.h"
#include "player/qoWealthHandler.h"
#include "qoHeroHandler.h"
#include "souls.h"
#include <algorithm>

Handler<qoHeroSoulHallHandler> kHeroSoulHallHandler;

bool qoHeroSoulHallHandler::hasHeroSoul(int hall, int position, int quality) const {
    auto souls = qoHeroSoulTable.getRecord(quality);
    // The empty check has to come first, since souls[0] is read right after it.
    if (souls.empty() || souls[0]->openLevel > g_Self->getLevel() || !kHeroHandler->hasHeroByTemplateId(qoHeroSoulHallTable.getHeroID(hall, position))) return false;
    // Only the soul of grade 1 counts: once its id is in the lit list the answer is false, even if
    // higher grades are still dark.
    auto first = std::ranges::find(souls, 1, &qoHeroSoulRecord::grade);
    if (first == souls.end()) return false;
    Value lit = g_GameData["HeroSoulHallInfo"]["HeroSoulHallList"].find("HallId", hall)["HeroSoulList"].find("Position", position)["SoulList"];
    return !lit.find("HeroSoulId", (*first)->id) && kWealthHandler->hasEnoughMoney(ECommonAwardType::Gold, (*first)->price.count);
}

bool qoHeroSoulHallHandler::hasHeroSoulHall() const {
    // Positions and qualities count from 1, as the tables expect.
    for (auto& hall : qoHeroSoulHallTable)
        for (int position = 1; position <= 5; position++)
            for (int quality = 1; quality <= 5; quality++)
                if (hall.openLevel <= g_Self->getLevel() && hasHeroSoul(hall.id, position, quality)) return true;
    return false;
}
