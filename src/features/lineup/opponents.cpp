/*
 * Turns server records into the Embattle that the window shows. against reads name, pictures and
 * power at once but builds the troop only when asked; sparring adds the request and the way back
 * to it, and againstBoss needs no record at all.
 */
#include "base/log.h"
#include "client/ui/qoIconHelper.h"
#include "embattle.h"
#include "qoFormation.h"
#include "rules/common/constants.h"
#include "rules/hero/qoHeroTable.h"

std::vector<Standing> troopOf(const Value& heroList) {
    std::vector<Standing> troop;
    for (Value hero : heroList) {
        Standing one{hero["Index"].num(), hero["TemplateId"].num(), hero["AvatarId"].num(), hero["AwakeLevel"].num() > 0};
        // Entries with an impossible cell or an unknown hero are left out here, before against
        // counts them.
        if (one.cell >= 1 && one.cell <= BattleCells && qoHeroTable.find(one.hero)) troop.push_back(one);
    }
    return troop;
}

Embattle against(const Value& player) {
    Value info = player["PlayerTipsInfo"];
    return {.enemy = info["RoleName"].text(),
            .face = qoIconHelper::getPlayerHeadIconPath(info["HeadId"].num()),
            .border = info["HeadBorderId"].num(),
            .power = info["FV"].real(),
            .enemies = [player] {
                auto troop = troopOf(player["HeroList"]);
                // Of seven valid heroes the first MAX_FIGHT_CELL in the server's order stay. Bare
                // troopOf has no such limit.
                if (troop.size() > MAX_FIGHT_CELL) {
                    echoError("warning: more than five heroes in a line-up");
                    troop.resize(MAX_FIGHT_CELL);
                }
                return troop;
            }};
}

Embattle sparring(const Value& player, void (*request)(Uid player), void (*leave)()) {
    Embattle fight = against(player);
    fight.knowledge = true;
    // The id is taken out now; request is called with it only when the player taps to fight.
    fight.fight = [request, id = player["PlayerTipsInfo"]["PlayerId"].whole()] { request(id); };
    fight.leave = leave;
    return fight;
}

Embattle againstBoss(int hero, int cell) {
    return {.enemy = qoHeroTable[hero].name, .face = qoIconHelper::getHeroIconPath(hero), .enemies = [hero, cell] {
                return std::vector<Standing>{{cell, hero}};
            }};
}
