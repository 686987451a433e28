// The ways of growing, and how far his best hero or piece has come on each.
#include "Life.h"
#include "rules/bag/qoItemTable.h"
#include "rules/equip/qoEquipTables.h"
#include "rules/gods/godRules.h"
#include "rules/hero/bonds.h"
#include "rules/hero/fashion.h"
#include "rules/hero/souls.h"
#include "rules/office/qoOfficeTable.h"
#include "rules/tech/qoTechTable.h"
#include "rules/temple/qoTempleTable.h"
#include <algorithm>

namespace life {

using Measure = Function<int(const Value& entry)>;

// Starts at zero, so an empty list gives 0 and no measure can pull the result below it.
static int bestOf(const Value& list, const Measure& measure) {
    int best = 0;
    for (Value entry : list) best = std::max(best, measure(entry));
    return best;
}

static int sumOf(const Value& list, const Measure& measure) {
    int sum = 0;
    for (Value entry : list) sum += measure(entry);
    return sum;
}

// The measure keeps the pointer and not the text, so the name must outlive it. String literals do.
static Measure field(const char* name) {
    return [name](const Value& entry) { return entry[name].num(); };
}

static int fatesFulfilled(const Value& hero) {
    return sumOf(hero["FateEquipList"], [&](const Value& chosen) {
        // The record is a pointer, null when there is none, and is tested before use. The && makes
        // each slot count 1 or 0, however often the condition names the piece.
        auto* fate = qoFateTable.getRecord(chosen["FateId"].num());
        Value worn = hero["EquipList"].find("EEquipType", chosen["EquipType"])["Equip"];
        return fate && std::ranges::count(fate->fateCondition, worn["TemplateId"].num());
    });
}

static int suitPieces(const Value& hero, int quality) {
    // The measure keeps a tally per suit and returns the new count each time, so the highest value
    // seen is the size of the largest suit. Suits 7, 7, 3, 7 give 1, 2, 1, 3 and so 3. It relies
    // on bestOf visiting every slot exactly once.
    std::map<int, int> pieces;
    return bestOf(hero["EquipList"], [&](const Value& slot) {
        auto& item = qoItemTable[slot["Equip"]["TemplateId"].num()];
        return item.emboitementId && item.quality >= quality ? ++pieces[item.emboitementId] : 0;
    });
}

// A series is counted over all heroes together, since its fashions may belong to different ones.
// The fullest series counts, not the sum of them.
static int fullestSeries(const Value& heroes) {
    int fullest = 0;
    for (auto& series : qoHeroFationHallTable) {
        auto belongs = [&](const Value& fashion) { return int(std::ranges::count(series.fationList, fashion.num())); };
        fullest = std::max(fullest, sumOf(heroes, [&](const Value& hero) { return sumOf(hero["FashionList"], belongs); }));
    }
    return fullest;
}

namespace {
// A way has begun when reached is at least first and is complete when it is at least last. The
// name also forms the diary text by which its days are found again.
struct Way {
    const char* name;
    int reached, first, last;
};
}

static std::vector<Way> waysOf(const Value& known) {
    constexpr int PartnerSlots = 3, FateSlots = 2, Four = 4, TopQuality = 50, TopStage = 100, TopKnowledge = 30;
    Value heroes = known["HeroList"], god = known["GodInfo"];
    auto hero = [&](const char* name) { return bestOf(heroes, [&](const Value& one) { return baseOf(one)[name].num(); }); };
    // Looks only at pieces worn by a hero, through all slots of all heroes. Those lying in the bag
    // do not count.
    auto piece = [&](const Measure& measure) {
        return bestOf(heroes, [&](const Value& one) {
            return bestOf(one["EquipList"], [&](const Value& slot) { return measure(slot["Equip"]); });
        });
    };
    // Pieces that cannot be raised count as 0, or their inborn quality would pass for growth.
    auto raised = [](const Value& one) { return qoItemTable[one["TemplateId"].num()].qualityUpgradeId ? one["Quality"].num() : 0; };
    auto gem = [](const Value& one) {
        return bestOf(one["GemList"], [](const Value& hole) { return qoItemTable[hole["TemplateId"].num()].subType; });
    };
    auto skill = [](const Value& one) { return bestOf(one["SkillList"], field("Level")); };
    auto stage = [](const Value& one) { return one["WashInfo"]["Level"].num(); };
    auto partners = [](const Value& one) { return sumOf(one["PartnerInfo"]["PartnerList"], [](const Value& id) { return id.flag(); }); };
    // Stars count only for awakened heroes, so an unawakened one with many stars adds nothing.
    auto awakeStars = [](const Value& one) { return baseOf(one)["AwakeLevel"].flag() ? baseOf(one)["Star"].num() : 0; };
    auto souls = [](const Value& hall) {
        return bestOf(hall["HeroSoulList"], [](const Value& place) { return place["SoulList"].size(); });
    };
    // Four is given only when four pieces of one suit have at least Pink quality. Everything else
    // is capped at 3: four lesser pieces give 3, two give 2.
    auto suit = [](const Value& one) {
        return suitPieces(one, EItemQuality::Pink) == Four ? Four : std::min(suitPieces(one, 0), Four - 1);
    };
    // Each row holds name, value reached, first step and last step. What starts at level 1 has 2
    // as its first step, so that merely owning it is no progress; what starts at nothing has 1.
    return {
        {"hero level", hero("Level"), 2, MAX_ROLE_LEVEL},
        {"hero quality", hero("Quality"), 2, TopQuality},
        {"hero stars", hero("Star"), 2, MAX_HERO_STAR},
        {"skills", bestOf(heroes, skill), 2, MAX_ROLE_LEVEL},
        {"training", bestOf(heroes, stage), 2, TopStage},
        {"fates", bestOf(heroes, fatesFulfilled), 1, FateSlots},
        {"partners", bestOf(heroes, partners), 1, PartnerSlots},
        {"knowledge", hero("KnowledgeLevel"), 1, TopKnowledge},
        {"awakening", bestOf(heroes, awakeStars), 1, MAX_HERO_STAR},
        {"fashion", fullestSeries(heroes), 1, Four},
        {"souls", bestOf(known["HeroSoulHallInfo"]["HeroSoulHallList"], souls), 1, int(qoHeroSoulTable.end() - qoHeroSoulTable.begin())},
        {"piece level", piece(field("Level")), 2, MAX_ROLE_LEVEL},
        {"piece quality", piece(raised), EItemQuality::Purple, EItemQuality::MaxNum},
        {"piece stars", piece(field("Star")), 1, int(qoEquipUpStarTable.end() - qoEquipUpStarTable.begin()) - 1},
        {"gems", piece(gem), 1, EGemType::MaxNum},
        {"tempering", piece(field("CLevel")), 1, MAX_ROLE_LEVEL},
        {"suits", bestOf(heroes, suit), 2, Four},  // the last step is a whole suit of the best quality
        {"god level", god["Level"].num(), 2, godRules::getGodMaxLevel(MAX_ROLE_LEVEL)},
        {"god stars", god["Star"].num(), 2, godRules::getGodMaxStar()},
        {"god skills", bestOf(god["SkillList"], field("Level")), 2, godRules::getGodMaxSkillLevel()},
        {"technology", bestOf(known["TechList"], field("Level")), 1, MAX_ROLE_LEVEL},
        {"temple", bestOf(known["TempleInfo"], field("Level")), 1, qoTempleTable.maxLevel()},
        {"office", known["OfficeBaseInfo"]["OfficeId"].num(), qoOfficeTable.begin()[1].officeId, qoOfficeTable.end()[-1].officeId},
    };
}

// The two tests are independent, so a way that leaps to its top between two calls gets both notes.
void noteGrowth(Life& life) {
    for (auto& way : waysOf(life.line.known)) {
        if (way.reached >= way.first) life.note(std::string(way.name) + ": first step");
        if (way.reached >= way.last) life.note(std::string(way.name) + ": last step");
    }
}

std::vector<Progress> progressOf(const Life& life) {
    std::vector<Progress> all;
    for (auto& way : waysOf(life.line.known)) {
        std::string name = way.name;
        // The days are looked up by the very texts noteGrowth writes, so a change to either
        // wording must be made in both places. A day of 0 is printed as a dash by the final table.
        all.push_back({name, life.firstDay(name + ": first step"), life.firstDay(name + ": last step"), way.reached, way.last});
    }
    return all;
}

}
