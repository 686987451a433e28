// What a hero could do right now: where one of these is true, the interface shows a red point.
#include "base/log.h"
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoSelf.h"
#include "client/player/qoWealthHandler.h"
#include "features/bag/price.h"
#include "features/bag/qoBagItemHandler.h"
#include "features/city/qoFunHelper.h"
#include "features/equip/qoBagEquipHandler.h"
#include "qoHeroFragHandler.h"
#include "qoHeroHandler.h"
#include "rules/equip/qoEquipTables.h"
#include "rules/hero/growth.h"
#include "rules/hero/heroEntry.h"
#include "rules/hero/qoHeroSkillTable.h"
#include "rules/hero/qoHeroTable.h"
#include "rules/task/qoTargetTaskTable.h"
#include <algorithm>

static int levelOf(const Value& hero) { return baseInfoOf(hero)["Level"].num(); }
static bool hasGold(int amount) { return kWealthHandler->hasEnoughMoney(ECommonAwardType::Gold, amount); }
static bool hasStones(int type, int count) { return kBagItemHandler->getItemCount(EItemType::Material, type) >= count; }

bool qoHeroHandler::getHeroCanParners(const Value& hero) const {
    return getHeroCanParner(hero, 1) || getHeroCanParner(hero, 2) || getHeroCanParner(hero, 3);
}

// One skill that can rise is enough. Its level must still be below the hero's own, so at hero
// level 20 a skill of level 20 is passed over however many points are left. A skill that the table
// doesn't know is skipped.
bool qoHeroHandler::getHeroCanskillUp(const Value& hero) const {
    int points = hero["HeroSubInfo"]["SkillPoint"].num();
    for (Value skill : hero["SkillList"]) {
        auto* kind = qoHeroSkillTable.find(skill["SkillId"].num());
        int level = skill["Level"].num();
        if (kind && level < levelOf(hero) && qoHeroSkillUpgradeTable.getHeroSkillLevelUpNeed(kind->upgradeId, level) <= points) return true;
    }
    return false;
}

bool qoHeroHandler::getHeroCanJuxingUp(const Value& hero) const {
    auto* step = qoHeroQualityUpgradeTable.find(qoHeroTable[heroIdOf(hero)].qualityUpId, baseInfoOf(hero)["Quality"].num());
    // No row for his present quality, or a row without an item, counts as no step to take. The row
    // is tested first because the other conditions read from it.
    return step && !step->item.empty() && step->heroLvl <= levelOf(hero) && canPay(step->item) && hasGold(step->gold);
}

bool qoHeroHandler::getHeroCanKnowledge(const Value& hero) const {
    if (qoFunHelper::isLockNoTip(EFuncType::Knowledge)) return false;
    int id = qoHeroTable[heroIdOf(hero)].knowledgeId;
    auto* level = qoHeroKnowledgeTable.find(id, baseInfoOf(hero)["KnowledgeLevel"].num());
    // The limit is compared with his refining level in WashInfo, not with his own level: with a
    // limit of 3, refining level 2 fails and 3 passes.
    if (!level || qoHeroKnowledgeTable.getNeedMainLvLimit(id, level->knowledgeLv) > hero["WashInfo"]["Level"].num()) return false;
    return baseInfoOf(hero)["KnowledgeExp"].num() < qoHeroKnowledgeTable.getMaxExpById(id) && canPay(level->item) && hasGold(level->gold);
}

// Refining comes before breaking through: while one attribute has room, only the refining stones
// count, and the stones for a breakthrough are asked about once no attribute has room.
bool qoHeroHandler::getHeroCanXiLian(const Value& hero) const {
    if (qoFunHelper::isLockNoTip(EFuncType::HeroRefresh)) return false;
    auto& kind = qoHeroTable[heroIdOf(hero)];
    Value refined = hero["WashInfo"];
    if (refined["Level"].num() >= kind.tupo) return false;
    // Awakening moves him to other rows of the table: rarity 3 with awake level 1 reads the rows
    // of 4.
    auto* stage = qoHeroMainAttrUpgradeTable.getRecord(kind.rarity + baseInfoOf(hero)["AwakeLevel"].num(), refined["Level"].num());
    if (!stage) return false;
    // The attribute whose number matches his hero type may go twice as high: with a max of 100 it
    // has room up to 200, the others up to 100. The first one with room decides, so too few stones
    // give false without trying the breakthrough below.
    for (Value attr : refined["MAttr"])
        if (attr[2].num() < stage->max * (attr[0].num() == kind.heroType ? 2 : 1))
            return hasStones(EMaterialType::HeroXilian, stage->itemCost);
    return levelOf(hero) >= stage->unlockLvl && hasStones(EMaterialType::HeroTupo, stage->cost);
}

// ---- What he wears

bool qoHeroHandler::equipCanUpgrade(const Value& worn) const {
    auto* item = qoItemTable.find(worn["Equip"]["TemplateId"].num());
    int level = worn["Equip"]["Level"].num();
    // An unknown item costs 0, which the next line takes as no upgrade. The clamp keeps the column
    // within 0 to 8, so a quality of 9 pays the price of column 8.
    int cost = item ? qoEquipUpgradeTable[level].costValue[std::clamp(getEquipUpgradeQuality(*item), 0, 8)] : 0;
    // The cap is the player's level, not that of the hero who wears it.
    return cost && level < g_Self->getLevel() && hasGold(cost);
}

bool qoHeroHandler::hasBestEquipCanChange(const Value& hero, EEquipType slot) const {
    Value worn = hero["EquipList"].find("EEquipType", slot);
    auto others = kBagEquipHandler->getBagEquipByPos(slot, qoHeroTable.getHeroType(heroIdOf(hero)));
    // Only the first spare item is compared, so the order in which getBagEquipByPos returns them
    // matters. An equal quality gives false, and so does a bare slot, which getHeroEquipNotify
    // handles itself.
    return worn && !others.empty() && others[0]["Quality"].num() > worn["Equip"]["Quality"].num();
}

bool qoHeroHandler::getHeroEquipNotify(const Value& hero) const {
    if (!qoHeroTable.find(heroIdOf(hero))) {
        echo("error hero template id: " + std::to_string(heroIdOf(hero)));
        return false;
    }
    for (int slot = EEquipType::Weapon; slot <= EEquipType::Magic; slot++) {
        Value worn = hero["EquipList"].find("EEquipType", slot), equip = worn["Equip"];
        if (!worn && !kBagEquipHandler->getBagEquipByPos(slot, qoHeroTable.getHeroType(heroIdOf(hero))).empty()) return true;
        if (worn && (equipCanUpgrade(worn) || hasBestEquipCanChange(hero, slot))) return true;
        if (kBagEquipHandler->getEquipCanEnchant(equip) || kBagEquipHandler->getEquipCanJueXing(equip) ||
            kBagEquipHandler->getEquipCanCuilian(equip))
            return true;
    }
    return false;
}

// ---- All together

bool qoHeroHandler::getHeroNotify(const Value& hero) const {
    return kHeroFragHandler->getHeroCanStarUp(heroIdOf(hero)) || getHeroCanParners(hero) || getHeroCanskillUp(hero) ||
           getHeroCanJuxingUp(hero) || getHeroCanKnowledge(hero) || getHeroCanXiLian(hero) || getHeroEquipNotify(hero);
}
static bool some(const std::vector<Value>& heroes) {
    return std::ranges::any_of(heroes, [](auto& hero) { return kHeroHandler->getHeroNotify(hero); });
}
bool qoHeroHandler::getBattleHeroNotify() const { return some(getWorkHeros()); }
bool qoHeroHandler::getEntourageHeroNotify() const { return some(getEntourageHeros()); }
bool qoHeroHandler::getUnObtainHeroNotify() const {
    // The list runs from the nearest to the farthest, so where the needs are above 0 a yes comes
    // from its first entry: 20 fragments of 20 pass, 19 don't.
    return std::ranges::any_of(kHeroFragHandler->getSortedHeroFragsByType(), [](auto& frag) {
        return frag["Count"].num() >= kHeroFragHandler->getHeroComposeNeeds(frag["TemplateId"].num()).needFrag;
    });
}
bool qoHeroHandler::getAllHeroNotify() const { return getBattleHeroNotify() || getEntourageHeroNotify() || getUnObtainHeroNotify(); }

// The lambda reads kHeroHandler when it is called, not when it is created; C++ leaves open in
// which order statics of different source files are built.
static RedPoint heroesToRaise(ERedPointType::Hero, [] { return kHeroHandler->getAllHeroNotify(); });

static TargetRedPoint handbookTargets(ETargetTaskType::HeroHandBook, [](const TargetQuery& of) {
    // param1 is the country and param2 how many of its heroes are needed: a task for 5 turns true
    // with the fifth hero and stops counting once claimed.
    return std::ranges::any_of(qoTargetTaskTable, [&](auto& task) {
        return task.type == of.type && task.param1 == of.p1 && task.param2 <= kHeroHandler->getHasCountryNum(of.p1) &&
               !of.isClaimed(task.id);
    });
});
