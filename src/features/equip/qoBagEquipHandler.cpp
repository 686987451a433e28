/*
 * Answers questions about the player's equipment: what lies in the bag and in which order, what a
 * piece is worth, how its attributes read, and whether a gem, a hole, a better quality or
 * tempering is within reach. Lists come from the bag's roster through one filter and sort; only
 * the lookup by id also searches the heroes. The tests for a whole tab run the tests for one piece
 * over such a list, and the red point asks them tab by tab. Nothing here changes a piece or sends
 * a request.
 */
#include "qoBagEquipHandler.h"
#include "base/number.h"
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoSelf.h"
#include "features/bag/price.h"
#include "features/bag/qoBagItemHandler.h"
#include "features/city/qoFunHelper.h"
#include "features/hero/qoHeroHandler.h"
#include "pieces.h"
#include "qoEquipFragHandler.h"
#include "rules/equip/holes.h"
#include "rules/equip/qoEquipTables.h"
#include <algorithm>
#include <tuple>

Handler<qoBagEquipHandler> kBagEquipHandler;
static Roster equipment{"BagEquip", "BagEquipList", [](const Value& equip) { return equip["EquipId"]; }, Event_Update_BagEquip};

bool isThisType(const qoItemRecord& item, EEquipTab tab) {
    if (item.type != EItemType::Equip) return false;
    // Whatever is neither weapon nor armor belongs to Taozhuang, so a new subtype would land there
    // without further change.
    int own = item.subType == EEquipType::Weapon ? EEquipTab::Wuqi
              : item.subType == EEquipType::Armor
                  ? EEquipTab::Mapi
                  : EEquipTab::Taozhuang;
    return tab == EEquipTab::All || tab == own;
}

// Equal ones come by their power, and the same pieces together.
template <class Test> static std::vector<Value> bestOf(Test test) {
    std::vector<Value> pieces;
    for (Value equip : equipment.list())
        if (test(itemOf(equip))) pieces.push_back(equip);
    // The fields are compared in turn, greatest first: quality 4 at level 1 stands before quality
    // 3 at level 60. Pieces equal in all four keep their order in the bag.
    std::ranges::stable_sort(pieces, std::greater(), [](auto& piece) {
        return std::tuple(piece["Quality"].num(), piece["Level"].num(), piece["FV"].num(), piece["TemplateId"].num());
    });
    return pieces;
}
std::vector<Value> qoBagEquipHandler::getEquipFromHeroBagBySubType(EEquipTab tab) const {
    return bestOf([&](auto& item) { return isThisType(item, tab); });
}
std::vector<Value> qoBagEquipHandler::getBagEquipByPos(EEquipType slot, EHeroType wearer) const {
    return bestOf([&](auto& item) {
        return item.type == EItemType::Equip && item.subType == slot && std::ranges::count(item.heroTypeList, int(wearer));
    });
}

std::vector<qoBagEquipHandler::Cell> qoBagEquipHandler::getEquipList(EEquipTab tab) const {
    std::vector<Cell> ready, others;
    // A fragment with a count of 0 is never ready, even if isComplete accepts it. The rest wait in
    // a second list, because the pieces have to come between the two groups.
    for (Value& frag : kEquipFragHandler->getFragListByType(tab))
        (frag["Count"].num() > 0 && kEquipFragHandler->isComplete(frag) ? ready : others).push_back({frag, true});
    for (Value& equip : getEquipFromHeroBagBySubType(tab)) ready.push_back({equip});
    ready.insert(ready.end(), others.begin(), others.end());
    return ready;
}

Value qoBagEquipHandler::getItemFromHeroBagByItemId(const Value& id) const {
    if (Value equip = equipment.find(id)) return equip;
    // What a hero wears isn't in the bag's list, so each hero's entries are searched as well. Ids
    // are compared as text, whatever form they are stored in.
    for (Value hero : heroRoster.list())
        for (Value worn : hero["EquipList"])
            if (worn["Equip"]["EquipId"].text() == id.text()) return worn["Equip"];
    // An unknown id gives an empty value, which callers can test.
    return {};
}

// ---- What it is worth, and how that reads

int qoBagEquipHandler::getFvBagEquip(int id) const {
    auto& item = qoItemTable[id];
    // A gem carries its worth in its record; anything else that isn't equipment is worth 0.
    if (item.type != EItemType::Equip) return item.type == EItemType::Gem ? item.fv : 0;
    auto* grade = qoEquipQualityUpgradeTable.find(item.qualityUpgradeId, item.quality);
    // Only fixed attributes count; percentages add nothing to the sum.
    auto worth = [](const std::vector<ItemAttr>& attrs) {
        double sum = 0;
        for (auto& attr : attrs)
            if (attr.addition == EAttrAdditionType::Fixed) sum += qoFvAttrTable[attr.type].value * attr.value;
        return sum;
    };
    // The grade's factor raises the main attributes alone: 200 at a phase of 1.5 with 30 from the
    // others makes 330. Without a grade the factor is 1, and the cast drops any fraction.
    return int(worth(item.mainAttrList) * (grade ? grade->attrPhase : 1) + worth(item.subAttrList));
}

std::vector<std::string> qoBagEquipHandler::getBagEquipMainList(const Value& equip) const {
    Value info = equip["AttrInfo"];
    double resonance = info["Addition"].real();
    std::vector<std::string> lines;
    for (const char* list : {"MAttr", "SAttr"})
        for (Value attr : info[list]) {
            // An entry holds type, kind of addition and value, in that order.
            std::string line = std::string(getItemPropStr(attr[0].num())) + ": " + roundedUp(attr[2].real());
            // The value gets its sign without a factor of 100, so it has to arrive as a percentage
            // already: 5 reads "5%".
            if (attr[1].num() != EAttrAdditionType::Fixed) line += "%";
            // Resonance is noted on main attributes only, told by the M of the list's name. It is
            // a fraction: 0.1 reads 10%.
            if (resonance && list[0] == 'M') line += "(宝石共鸣+基础属性" + textOf(resonance * 100) + "%)";
            lines.push_back(line);
        }
    return lines;
}

std::string qoBagEquipHandler::getBagEquipMain(const Value& equip) const {
    double stars = 1 + qoEquipUpStarTable[equip["Star"].num()].addAttrRate, resonance = equip["AttrInfo"]["Addition"].real();
    int level = equip["Level"].num();
    std::string text;
    for (auto& attr : itemOf(equip).mainAttrList) {
        bool fixed = attr.addition == EAttrAdditionType::Fixed;
        auto shown = [&](double value) { return roundedUp(fixed ? value : value * 100) + (fixed ? "" : "%"); };
        // Growth counts from the second level, so level 1 has the bare value. With value 100,
        // growth 10, level 5 and a star rate of 0.2 this is (100 + 40) * 1.2 = 168.
        text += " " + std::string(getItemPropStr(attr.type)) + ":" + shown((attr.value + attr.grow * (level - 1)) * stars);
        if (resonance) text += "+" + shown(resonance * (attr.value + attr.grow * level));
    }
    return text;
}

// ---- Holes and gems

int qoBagEquipHandler::isAddition(const Value& holes) const { return resonantPairs(holes); }

// A gem's subType is its level. The result is the highest level owned in this shape, or 0 if there
// is none.
static int bestGem(int shape) {
    int level = 0;
    for (Value owned : g_GameData["BagItemList"])
        if (auto& gem = qoItemTable[owned["TemplateId"].num()]; gem.type == EItemType::Gem && gem.gemShape == shape)
            level = std::max(level, gem.subType);
    return level;
}

bool qoBagEquipHandler::getEquipCanEnchant(const Value& equip) const {
    if (!equip || qoFunHelper::isLockNoTip(EFuncType::GemSet)) return false;
    // Only a higher level of the hole's own shape counts: with a gem of level 3 set, one of level
    // 4 in the bag says yes, another of level 3 doesn't.
    for (Value hole : equip["GemList"])
        if (bestGem(hole["GemShape"].num()) > qoItemTable[hole["TemplateId"].num()].subType) return true;
    // Stands after the search for gems, so a piece below Blue can still take a better gem but is
    // never offered a new hole.
    if (equip["Quality"].num() < EItemQuality::Blue) return false;
    int stones = kBagItemHandler->getItemCount(EItemType::Material, EMaterialType::GemOpenHole);
    // Begins with the first hole that isn't in the list yet: with two there, at 3. A hole counts
    // when both the stones and the piece's level suffice.
    for (int index = equip["GemList"].size() + 1; index <= Holes; index++)
        if (auto& hole = qoEquipHoleTable[index]; hole.cost <= stones && hole.lvl <= equip["Level"].num()) return true;
    return false;
}

// ---- Quality and tempering

bool qoBagEquipHandler::getEquipCanJueXing(const Value& equip) const {
    int quality = equip["Quality"].num(), id = equip["TemplateId"].num(), route = itemOf(equip).qualityUpgradeId;
    if (!equip || quality >= EItemQuality::Black) return false;
    // No step is found for a route of 0, or where the table has none for this quality; the next
    // line checks that before reading its costs.
    auto* step = route ? qoEquipQualityUpgradeTable.find(route, quality) : nullptr;
    // The item must be affordable and there must be enough fragments of this very template.
    return step && canPay(step->item) && kEquipFragHandler->getEquipFragCount(id) >= step->frag;
}

bool qoBagEquipHandler::getEquipCanCuilian(const Value& equip) const {
    // Tempering can't pass the piece's level: at level 20 a CLevel of 19 may still rise, 20 may
    // not.
    if (equip["Quality"].num() < EItemQuality::Purple || equip["CLevel"].num() >= equip["Level"].num()) return false;
    return !qoFunHelper::isLockNoTip(EFuncType::Cuilian) &&
           kBagItemHandler->getItemCount(EItemType::Material, EMaterialType::EquipCuilian) > 0;
}

// Looks only at pieces in the bag, as the list behind it leaves out what heroes wear.
bool qoBagEquipHandler::getCanEnchant(EEquipTab tab) const {
    return std::ranges::any_of(getEquipFromHeroBagBySubType(tab), [this](auto& equip) { return getEquipCanEnchant(equip); });
}
bool qoBagEquipHandler::getCanJueXing(EEquipTab tab) const {
    return std::ranges::any_of(getEquipFromHeroBagBySubType(tab), [this](auto& equip) { return getEquipCanJueXing(equip); });
}

// Lights up at the first tab with a fragment notice, a gem or hole to be had, or a quality within
// reach. Possible tempering doesn't light it. The loop counts from Weapon through Magic, so the
// tabs between them must stay consecutive.
static RedPoint piecesToForge(ERedPointType::Equip, [] {
    for (int tab = EEquipBagTab::Weapon; tab <= EEquipBagTab::Magic; tab++)
        if (kEquipFragHandler->hasFragNotify(tab) || kBagEquipHandler->getCanEnchant(tab) || kBagEquipHandler->getCanJueXing(tab))
            return true;
    return false;
});
