/*
 * Counts hero fragments and tells what they can be spent on: composing a hero, raising his star or
 * feeding the temple. The counts come from the fragments roster, star and awakening from the
 * hero's own entry, joined by template id. getHeroComposeNeeds gives the price that progress,
 * sorting and the star check share. getHeroCanStarUp turns to the temple when the hero isn't owned
 * or has reached his last star.
 */
#include "qoHeroFragHandler.h"
#include "client/player/Roster.h"
#include "client/player/qoSelf.h"
#include "client/player/qoWealthHandler.h"
#include "features/bag/price.h"
#include "qoHeroHandler.h"
#include "rules/hero/growth.h"
#include "rules/hero/qoHeroTable.h"
#include "rules/temple/qoTempleTable.h"
#include <algorithm>
#include <tuple>

Handler<qoHeroFragHandler> kHeroFragHandler;
static Roster fragments{"HeroFrag", "HeroFragList", [](const Value& frag) { return frag["TemplateId"]; }, Event_Update_FragHero};

int qoHeroFragHandler::getHeroFragCount(int hero) const { return fragments.find(hero)["Count"].num(); }

qoHeroFragHandler::Needs qoHeroFragHandler::getHeroComposeNeeds(int id) const {
    auto* kind = qoHeroTable.find(id);
    int star = kind ? kind->star : 1;
    // For an owned hero this is the next star, held at his maximum: at 3 of 8 it gives 4, at 8 it
    // stays 8. One not owned keeps the table's star, or 1 if the table doesn't know him.
    if (Value hero = kHeroHandler->getHeroByTemplateId(id))
        star = std::max(std::min(hero["HeroBaseInfo"]["Star"].num() + 1, kind ? kind->startMax : 8), 1);
    return {star, int(qoHeroTable.getHeroStarUpNeedFrag(id, star))};
}

bool qoHeroFragHandler::hasAllStars(int id) const {
    return kHeroHandler->getHeroByTemplateId(id)["HeroBaseInfo"]["Star"].num() >= qoHeroTable[id].startMax;
}

std::string qoHeroFragHandler::getProgress(int id) const {
    std::string held = std::to_string(getHeroFragCount(id));
    return hasAllStars(id) ? held : held + "/" + std::to_string(getHeroComposeNeeds(id).needFrag);
}

std::vector<Value> qoHeroFragHandler::getSortedHeroFragsByType() const {
    auto shown = qoHeroTable.getNeedShowList();
    std::vector<Value> list;
    for (Value frag : fragments.list()) {
        int hero = frag["TemplateId"].num();
        if (kHeroHandler->hasHeroByTemplateId(hero)) continue;
        list.push_back(frag);
        // What stays in shown has no fragment entry, so the loop below can add it with a count of
        // 0 and no hero is listed by both loops.
        shown.erase(hero);
    }
    for (auto& [hero, type] : shown)
        if (!kHeroHandler->hasHeroByTemplateId(hero)) list.push_back({{"TemplateId", hero}, {"Count", 0}});

    auto rank = [this](const Value& frag) {
        int hero = frag["TemplateId"].num();
        // 10 of 20 gives 0.5 and goes before 20 of 80 with 0.25; quality, then star, break ties.
        // The lower bound of 1 avoids a division by zero.
        return std::tuple(
            frag["Count"].real() / std::max(getHeroComposeNeeds(hero).needFrag, 1), qoHeroTable[hero].quality, qoHeroTable[hero].star);
    };
    std::stable_sort(list.begin(), list.end(), [&](auto& a, auto& b) { return rank(a) > rank(b); });
    return list;
}

bool qoHeroFragHandler::getHeroCanStarUp(int id) const {
    Value info = kHeroHandler->getHeroByTemplateId(id)["HeroBaseInfo"];
    auto& kind = qoHeroTable[id];
    int star = info["Star"].num();
    if (!info || star >= kind.startMax) return kind.rarity >= ERarityType::S && getHeroCanTemple(kind.heroType);
    if (!kWealthHandler->hasEnoughMoney(ECommonAwardType::Soul, qoHeroStarUpgradeTable[star].gold)) return false;
    if (getHeroFragCount(id) < getHeroComposeNeeds(id).needFrag) return false;
    // An awakened hero also pays the items in the row of the star he is rising to.
    return info["AwakeLevel"].num() < 1 || canPay(qoHeroAwakeUpgradeTable.at(kind.awakeId, star + 1).item);
}

// Surplus fragments of the best heroes feed the room of their kind, if it can still rise.
bool qoHeroFragHandler::getHeroCanTemple(int type) const {
    if (!type)
        return getHeroCanTemple(ETempleRoomType::Force) || getHeroCanTemple(ETempleRoomType::Intelligence) ||
               getHeroCanTemple(ETempleRoomType::Tili);
    Value room = g_GameData["TempleInfo"].find("RoomType", type);
    int level = room["Level"].num();
    // The next level's row must exist, but the player level required is read from the row of the
    // present level.
    bool rises = room && qoTempleTable.find(level + 1) && qoTempleTable[level].requireLvl <= g_Self->getLevel();
    if (!rises || !kWealthHandler->hasEnoughMoney(ECommonAwardType::Soul, templeCost())) return false;
    for (Value hero : heroRoster.list()) {
        int id = hero["HeroBaseInfo"]["TemplateId"].num();
        auto& kind = qoHeroTable[id];
        if (hero["HeroBaseInfo"]["Star"].num() >= 8 && kind.rarity >= ERarityType::S && kind.heroType == type && getHeroFragCount(id) > 0)
            return true;
    }
    return false;
}
