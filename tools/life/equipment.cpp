// What his heroes wear. The smith's dearer work goes into the lead's weapon first.
#include "Life.h"
#include "rules/bag/qoItemTable.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/equip/qoEquipTables.h"
#include "rules/hero/bonds.h"
#include "rules/hero/qoHeroTable.h"
#include <algorithm>

namespace life {

// Looks the hero up anew at each call, so after a request call it again rather than keep the old
// value. An empty slot gives a value that tests false.
static Value wornBy(Life& life, int hero, int slot) { return life.line.hero(hero)["EquipList"].find("EEquipType", slot)["Equip"]; }
static Value naming(const Value& piece) { return {{"SrcSlot", {{"EquipId", piece["EquipId"]}}}}; }

static Value naming(const Value& piece, std::initializer_list<Value::Field> more) {
    Value fields(more);
    fields.set("SrcSlot", naming(piece)["SrcSlot"]);
    return fields;
}

// Zero means that the hero has no named piece for the slot, and callers must not take it for an
// item's id.
static int fatedPiece(int hero, int slot) {
    auto fates = qoFateTable.getHeroFateRecord(hero, slot);
    return fates.empty() ? 0 : fates[0]->fateCondition.at(0);
}

// ---- Choosing

// His own named piece is best; of the others the better quality, and of one quality the first suit.
static int meritOf(int hero, const qoItemRecord& item) {
    constexpr int Fated = 1000, SuitsOfAQuality = 10;
    // Without the test of item.id a record with id 0 would match a hero who has no named piece,
    // and score 1000.
    if (item.id && item.id == fatedPiece(hero, item.subType)) return Fated;
    if (item.qualityUpgradeId || !std::ranges::count(item.heroTypeList, qoHeroTable[hero].heroType)) return 0;
    // Quality 4 gives 40, and a suit whose number ends in 3 adds 7, so 47; one ending in 1 makes
    // 49, still below quality 5 at 50.
    return item.quality * SuitsOfAQuality + (item.emboitementId ? SuitsOfAQuality - item.emboitementId % SuitsOfAQuality : 0);
}

// Must be strictly better, so that equal pieces aren't swapped to and fro. An empty slot counts 0,
// which a piece with merit beats.
static bool isBetter(Life& life, int hero, const qoItemRecord& item) {
    Value worn = wornBy(life, hero, item.subType);
    return meritOf(hero, item) > (worn ? meritOf(hero, qoItemTable[worn["TemplateId"].num()]) : 0);
}

static bool isOfUse(Life& life, const qoItemRecord& item) {
    return std::ranges::any_of(life.team, [&](int hero) { return isBetter(life, hero, item); });
}

static Award fragmentsFor(const qoItemRecord& item) { return {Type::EquipFrag, item.id, qoEquipQualityTable[item.quality].composeFragNum}; }

static void compose(Life& life) {
    // The ids are gathered first, so that no request goes out while the list is being walked.
    std::vector<int> whole;
    for (Value held : life.line.known["EquipFragList"]) {
        auto& item = qoItemTable[held["TemplateId"].num()];
        if (held["Count"].num() >= fragmentsFor(item).count && isOfUse(life, item)) whole.push_back(item.id);
    }
    for (int id : whole) life.line.ask(MSG_ID::WS_Equip_Compose_Req, {{"TemplateId", id}});
}

static void wear(Life& life, int hero, int slot) {
    Value best;
    auto merit = [&](const Value& piece) { return meritOf(hero, qoItemTable[piece["TemplateId"].num()]); };
    for (Value piece : life.line.known["BagEquipList"])
        if (auto& item = qoItemTable[piece["TemplateId"].num()]; item.subType == slot && merit(piece) > merit(best)) best = piece;
    if (!best || !isBetter(life, hero, qoItemTable[best["TemplateId"].num()])) return;
    life.line.ask(MSG_ID::WS_Hero_WearEquip_Req, {{"SrcSlot", {{"SlotType", EEquipSlotType::Bag}, {"EquipId", best["EquipId"]}}},
                                                  {"DstSlot", {{"SlotType", EEquipSlotType::Hero}, {"HeroTid", hero}}}});
}

static void meltTheRest(Life& life) {
    constexpr int Heap = 10;
    Value pieces = Value::list(), fragments = Value::list();
    for (Value piece : life.line.known["BagEquipList"])
        if (!isOfUse(life, qoItemTable[piece["TemplateId"].num()])) pieces.add(piece["EquipId"]);
    for (Value held : life.line.known["EquipFragList"]) {
        auto& item = qoItemTable[held["TemplateId"].num()];
        // Fragments of a named piece are kept even when it is already worn, because raiseQuality
        // pays with them.
        bool fated = std::ranges::any_of(life.team, [&](int hero) { return fatedPiece(hero, item.subType) == item.id; });
        if (!fated && !isOfUse(life, item)) fragments.add(Value::list({item.id, held["Count"]}));
    }
    // Counts pieces and kinds of fragment, not single fragments: 6 pieces and 4 kinds make a heap.
    if (pieces.size() + fragments.size() >= Heap)
        life.line.ask(MSG_ID::WS_Equip_Decompose_Req, {{"EquipList", pieces}, {"FragList", fragments}});
}

// The lead's named pieces, and for each slot the best of what drops where he has been.
static void wishForPieces(Life& life) {
    // A named piece scores highest with the lead and so takes its slot from the others. The wish
    // is dropped if nobody in the team would gain by the piece. The team must not be empty.
    std::map<int, const qoItemRecord*> best;
    int lead = life.team[0];
    for (auto& [stage, stars] : life.stars)
        for (auto& drop : qoForceSetTable.getLevelAwardItems(stage.first, stage.second))
            if (auto& item = qoItemTable[drop.id]; drop.type == Type::EquipFrag && meritOf(lead, item))
                if (auto*& known = best[item.subType]; !known || meritOf(lead, item) > meritOf(lead, *known)) known = &item;
    for (auto [slot, item] : best)
        if (isOfUse(life, *item)) life.wish(fragmentsFor(*item));
}

// ---- The smith

static void raiseLevels(Life& life, int hero) {
    constexpr int GoldWorthAskingWith = 20'000;
    bool behind = false;
    for (Value slot : life.line.hero(hero)["EquipList"]) behind |= slot["Equip"]["Level"].num() < life.line.level();
    if (behind && !life.wishes({Type::Gold}) && life.line.count({Type::Gold}) >= GoldWorthAskingWith)
        life.line.ask(MSG_ID::WS_Hero_FastUpgradeEquip_Req, {{"TemplateId", hero}});
}

static void raiseQuality(Life& life, const Value& piece) {
    auto& item = qoItemTable[piece["TemplateId"].num()];
    if (!item.qualityUpgradeId || piece["Quality"].num() >= EItemQuality::MaxNum) return;
    auto& step = qoEquipQualityUpgradeTable.at(item.qualityUpgradeId, piece["Quality"].num());
    // A copy, since the piece's own fragments are added to the price and the table must stay as it
    // is.
    auto prices = step.item;
    prices.push_back({Type::EquipFrag, item.id, step.frag});
    if (life.has(prices)) life.line.ask(MSG_ID::WS_Equip_QualityUpgrade_Req, naming(piece));
}

// These two answer whether the piece has come as far as it can, so that the next one has its turn.
static bool raiseStars(Life& life, int hero, int slot) {
    // The piece is read again each time round because its star has risen. At star 4 the row for 5
    // must exist, but the stones are those of row 4. False means that stones are lacking or the
    // request was refused, and growEquipment then raises no more stars in this call.
    for (;;) {
        Value piece = wornBy(life, hero, slot);
        int star = piece["Star"].num();
        if (piece["Quality"].num() < EItemQuality::Purple || !qoEquipUpStarTable.find(star + 1)) return true;
        if (!life.has({qoEquipUpStarTable[star].stones()}) || !life.line.ask(MSG_ID::WS_Equip_UpStar_Req, naming(piece))) return false;
    }
}

static bool temper(Life& life, int hero, int slot) {
    constexpr int Handful = 10;
    for (auto* stone : qoItemTable.getEquipLevelUpItems()) {
        Value piece = wornBy(life, hero, slot);
        int count = life.line.count({Type::Item, stone->id});
        if (piece["Quality"].num() < EItemQuality::Purple || piece["CLevel"].num() >= piece["Level"].num()) return true;
        if (count >= Handful) life.line.ask(MSG_ID::WS_Equip_Cuilian_Req, naming(piece, {{"ItemTid", stone->id}, {"Count", count}}));
    }
    // Reached also when the last kind of stone finished the piece; the next call then finds it
    // done and goes on.
    return false;
}

// ---- Gems

static std::vector<int> gemsInBag(const Line& line, int level) {
    // One entry for each gem, not each kind: 3 of one and 2 of another make five entries, enough
    // to compose.
    std::vector<int> gems;
    for (Value held : line.known["BagItemList"])
        if (auto& item = qoItemTable[held["TemplateId"].num()]; item.type == EItemType::Gem && item.subType == level)
            gems.insert(gems.end(), size_t(held["Count"].num()), item.id);
    return gems;
}

static void composeGems(Line& line) {
    constexpr size_t Five = 5;
    // Goes upwards and reads the bag anew at each level, so that what comes out of one can go into
    // the next. Of 12 gems the last five go, then five more, and 2 stay.
    for (int level = EGemType::Level1; level < EGemType::MaxNum; level++)
        for (auto gems = gemsInBag(line, level); gems.size() >= Five; gems.resize(gems.size() - Five)) {
            Value five = Value::list();
            for (size_t i = 1; i <= Five; i++) five.add(gems[gems.size() - i]);
            line.ask(MSG_ID::WS_Bag_GemCompose_Req, {{"ItemList", five}});
        }
}

// Whether the piece has all its holes, so that the next one has its turn.
static bool drill(Life& life, int hero, int slot) {
    constexpr int Drill = 2041501;
    Value piece = wornBy(life, hero, slot);
    auto* next = qoEquipHoleTable.find(piece["GemList"].size() + 1);
    // A piece that may not be drilled yet counts as done too, so it doesn't hold up the others.
    if (!next || piece["Quality"].num() < EItemQuality::Blue || piece["Level"].num() < next->lvl) return true;
    if (life.has({{Type::Item, Drill, next->cost}})) life.line.ask(MSG_ID::WS_Equip_OpenHole_Req, naming(piece));
    // False also after a hole was asked for, so adorn sends at most one such request a call.
    return false;
}

static void setGems(Life& life, int hero, int slot) {
    for (int index = 1; Value hole : wornBy(life, hero, slot)["GemList"]) {
        int best = 0;
        // Starts one level above the gem in the hole, so that an equal one doesn't take its place.
        // A later match replaces an earlier one, which leaves the highest level.
        for (int level = qoItemTable[hole["TemplateId"].num()].subType + 1; level <= EGemType::MaxNum; level++)
            for (int gem : gemsInBag(life.line, level))
                if (qoItemTable[gem].gemShape == hole["GemShape"].num()) best = gem;
        if (best) life.line.ask(MSG_ID::WS_Equip_GemSet_Req, naming(wornBy(life, hero, slot), {{"Index", index}, {"GemTid", best}}));
        index++;
    }
}

static void adorn(Life& life) {
    composeGems(life.line);
    bool drills = true;
    for (int slot = EEquipType::Weapon; slot <= EEquipType::Magic; slot++)
        for (int hero : life.team) {
            // Once a piece still has drilling to do the rest wait, but gems are set in all of
            // them.
            drills = drills && drill(life, hero, slot);
            setGems(life, hero, slot);
        }
    if (!gemsInBag(life.line, EGemType::MaxNum).empty())  // no hole fits it
        life.line.ask(MSG_ID::WS_Equip_RefreshHole_Req, naming(wornBy(life, life.team[0], EEquipType::Weapon)));
}

// What is composed can be worn at once. Wishes and melting compare with what is worn, so both come
// after wear; otherwise a piece about to be put on could be melted. Levels, stars and tempering
// follow, on the pieces that stay.
void growEquipment(Life& life) {
    compose(life);
    for (int hero : life.team) {
        for (int slot = EEquipType::Weapon; slot <= EEquipType::Magic; slot++) wear(life, hero, slot);
        for (Value worn : life.line.hero(hero)["EquipList"]) raiseQuality(life, worn["Equip"]);
    }
    wishForPieces(life);
    if (life.isOpen(EFuncType::Smelt)) meltTheRest(life);
    for (int hero : life.team) raiseLevels(life, hero);
    bool stars = life.isOpen(EFuncType::EquipUpStar), tempers = life.isOpen(EFuncType::Cuilian);
    // Slots outside, heroes inside: the lead's weapon, then the weapons of the others, then the
    // next slot. The first piece that isn't finished keeps the rest waiting.
    for (int slot = EEquipType::Weapon; slot <= EEquipType::Magic; slot++)
        for (int hero : life.team) {
            stars = stars && raiseStars(life, hero, slot);
            tempers = tempers && temper(life, hero, slot);
        }
    if (life.unhurried && life.isOpen(EFuncType::GemSet)) adorn(life);
}

}
