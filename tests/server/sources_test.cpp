// The books of the game: what is asked for against what is given, over the tables and the stand-in's own awards.
#include "base/files.h"
#include "rules/bag/qoItemTable.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/chat/chatRules.h"
#include "rules/city/qoBeStrongTables.h"
#include "rules/common/Cells.h"
#include "rules/common/constants.h"
#include "rules/common/keyed.h"
#include "rules/common/texts.h"
#include "rules/equip/qoEquipTables.h"
#include "rules/expedition/qoBgzTables.h"
#include "rules/gmactivity/tiers.h"
#include "rules/gods/godRules.h"
#include "rules/hero/bonds.h"
#include "rules/hero/fashion.h"
#include "rules/hero/growth.h"
#include "rules/hero/qoHeroTable.h"
#include "rules/legionwar/qoWarAwardTables.h"
#include "rules/maze/qoMazeEventTable.h"
#include "rules/player/currencies.h"
#include "rules/shop/exchanges.h"
#include "rules/shop/qoShopTable.h"
#include "rules/task/sevenLadders.h"
#include "rules/tavern/qoBarRewardTable.h"
#include "rules/tower/qoPataTables.h"
#include "rules/trial/qoHeroTrialTables.h"
#include "rules/worldmap/qoWorldTables.h"
#include "server/host/calendar.h"
#include "support/server.h"
#include <algorithm>
#include <filesystem>
#include <map>
#include <numeric>
#include <set>

namespace {

using Type = ECommonAwardType;
using Thing = std::pair<int, int>;  // an award's type and id
// In days; yearly amounts are this times what one day brings.
constexpr double Year = 365;

// Only types from Item to HeroFrag are told apart by id. Others get id 0, so that all amounts of
// one currency come together under a single key.
Thing thingOf(const Award& award) { return {award.type, award.type < Type::Item || award.type > Type::HeroFrag ? 0 : award.id}; }

// Hero fragments carry the hero's id and are named after him; other ids are looked up among the
// items. Type and id follow, since names alone may not tell a piece from its fragments.
std::string nameOf(Thing thing) {
    auto [type, id] = thing;
    std::string name = type == Type::Hero || type == Type::HeroFrag ? qoHeroTable[id].name : qoItemTable[id].name;
    return name + " [" + std::to_string(type) + ", " + std::to_string(id) + "]";
}

// Sums of things by type and id. add() counts an award as it stands, while give() also opens
// boxes, by calling draw() for their sets, which calls give() for each row. No box may therefore
// lead back to itself, or this would never end.
struct Amounts : std::map<Thing, double> {
    void add(const Award& award, double times = 1) { (*this)[thingOf(award)] += award.count * times; }
    void add(const std::vector<Award>& awards, double times = 1) {
        for (auto& award : awards) add(award, times);
    }
    // Asks without inserting, so that a thing never given counts as 0 and doesn't turn up in later
    // loops.
    double of(Thing thing) const { return contains(thing) ? at(thing) : 0; }

    // What is given, with all that is in it if it is a box
    void give(const Award& award, double times) {
        add(award, times);
        // Whatever isn't an item looks at row 0, so that a hero's id is not taken for that of an
        // item.
        auto& box = qoItemTable[award.type == Type::Item ? award.id : 0];
        // The box stays counted beside its contents. Two boxes with a part of 3 rounds make 6
        // draws from that set.
        for (auto& part : box.box) draw(part.itemId, times * award.count * part.roundNum, box.subType == EBoxType::Selectable);
    }
    void give(const std::vector<Award>& awards, double times) {
        for (auto& award : awards) give(award, times);
    }
    // Counts averages: with weights 1 and 3, eight draws give 2 and 6. If the player may choose,
    // each row counts in full, since any of them can be had, though not all at once.
    void draw(int set, double times, bool chosen = false) {
        double weights = 0;
        for (auto* row : qoItemBoxTable.getRecord(set)) weights += row->weight;
        for (auto* row : qoItemBoxTable.getRecord(set))
            give({row->awardType, row->templateId, row->count}, chosen ? times : times * row->weight / weights);
    }
};

// ---- What each place gives in a year to one who wants nothing else. They bear the names of their links.

using Places = std::map<std::string, Amounts>;
// Indexed by the shop's type, so the order has to follow those numbers.
constexpr const char* shopLinks[] = {"", "shop", "mysteryshop", "arenashop", "mazeshop", "purpleshop", "world_shop"};

void addCampaign(Places& places) {
    // Both arrays are indexed by the mode, and the first entry is a filler. Mode 2 is eliteLevel
    // with 3 runs a day.
    constexpr const char* links[] = {"", "normalLevel", "eliteLevel", "nightmareLevel"};
    constexpr double runsADay[] = {0, 20, 3, 1};
    // Every level is taken to be fought that often each day. An elite drop with a rate of 0.5
    // makes 365 * 3 * 0.5 = 547.5 a year.
    for (auto& level : qoForceSetTable)
        for (int mode = ELevelType::Normal; mode <= level.levelType; mode++)
            for (auto& drop : qoForceSetTable.getLevelAwardItems(level.id, mode))
                places[links[mode]].give(drop, Year * runsADay[mode] * drop.dropRate);
    // Not multiplied by the year: each chapter's hunt counts once, with as many draws as it takes
    // maps.
    for (auto& chapter : qoTreaSureTable)
        for (auto& sets : {chapter.randAward, chapter.randAward2}) places["forceTreasure"].draw(sets.at(0).type, chapter.box3Times);
}

void addShops(Places& places) {
    constexpr double Slots = 12;
    std::map<int, double> weights;
    // The weights of a shop have to be summed before a single offer's share can be told.
    for (auto& goods : qoShopTable) weights[goods.shoptype] += goods.weight;
    for (auto& goods : qoShopTable) {
        // The chance to be among the 12 offers, at most 1, times the refreshes of a day. Weight 5
        // of 200 gives 0.3, and with four refreshes 1.2 a day or 438 a year.
        double offered =
            std::min(Slots * goods.weight / weights[goods.shoptype], 1.0) * shopSettings(goods.shoptype)["dailyRefreshTime"].size();
        if (goods.isSale) places[shopLinks[goods.shoptype]].give({goods.awardType, goods.templateId, goods.count}, Year * offered);
    }
}

void addModes(Places& places) {
    // A trial open on 3 days a week with 2 attempts makes about 313 a year. These all go to the
    // highest difficulty, while each lower one is won just once.
    for (auto& degree : qoHeroTrialDegreeTable) {
        auto& trial = qoHeroTrialBaseTable[degree.trialId];
        double attempts = Year / 7 * double(trial.openWeekTime.size()) * trial.openTimesEveryDay;
        places["trial_" + std::to_string(trial.trialId)].give(
            degree.awardList, degree.difficultyId == ETrialLevel::MaxCount ? attempts : 1);
    }
    // One prize a day from each layer, with its pools equally likely. A prize of 30 percent in one
    // of two pools comes 365 * 0.3 / 2 = 54.75 times.
    for (auto& layer : qoPataTurnBrandAwardTable)
        for (auto& pool : layer.pools)
            for (auto& prize : pool) places["pata"].give(prize.award, Year * prize.percent / 100 / double(layer.pools.size()));
    // Each entry names a set to draw from and how many draws a day it brings.
    for (int layer = 1; layer <= BgzLayers; layer++)
        for (Value box : bgzLayer(layer)["boxAward"]) places["bgz"].draw(box[0].num(), Year * box[1].num());
    // Boxes without weight don't turn up and are left out. Each of the others is counted once in
    // ten days.
    for (auto& box : qoMazeEventTable.boxes())
        if (box.weight) places["maze"].give(box.awardList, Year / 10);
    for (auto& node : qoWorldNodeTable)
        if (node.maxOut) places["world"].give(node.hourly(), Year * 24);
    // Each task is counted once a day and pays one of its prizes, all equally likely.
    for (auto& task : qoWorldTaskTable)
        for (auto& prize : task.award) places["world"].give(prize, Year / double(task.award.size()));
    // Counts one of each row whatever its weight: enough to show that the place gives a thing, but
    // no measure of how much.
    for (auto& row : qoBarRewardTable) places["pub"].give({row.awardType, row.templateId, row.count}, 1);
    // The last row of each table, once a day.
    places["legion_war"].give(qoWarPlayerScoreAwardTable.end()[-1].failAwardList, Year);
    places["legion_war"].give(qoWarLegionScoreAwardTable.end()[-1].awardList, Year);
}

// Searches an answer of the server at any depth for records that look like an award, so that new
// offers are counted without being named here.
void addAwardsIn(const Value& record, Amounts& amounts) {
    if (record["Type"] && record["Id"] && record["Count"])
        amounts.give({record["Type"].num(), record["Id"].num(), record["Count"].num()}, 1);
    for (Value item : record.isList() ? record : Value()) addAwardsIn(item, amounts);
    for (auto [name, field] : record.fields())
        if (name != "TemplateList") addAwardsIn(field, amounts);  // the price of a barter
}

// Fills the books anew for each test: first what each place gives, then the sum over the places. A
// thing that no place mentions is missing from given and counts as 0.
struct Books : Served {
    Books() {
        addCampaign(places);
        addShops(places);
        addModes(places);
        // Comes before the two requests, so that their answers already show what the celebration
        // brings.
        celebrate(*player);
        for (MSG_ID offers : {MSG_ID::WS_Login_Game_Req, MSG_ID::WS_Login_GameComplete_Req}) addAwardsIn(ask(offers), places["offers"]);
        for (Value plan : keyed("config/activity/gmCalendar"))
            for (Value drop : plan["Drops"]) places["offers"].give({Type::Item, drop[0].num(), drop[1].num()}, 1);
        // The purple shop adds 0 to the sum, yet keeps its own entry in places, which other tests
        // look at.
        for (auto& [link, amounts] : places)
            for (auto [thing, count] : amounts) given[thing] += link == "purpleshop" ? 0 : count;  // its coin comes with money alone
    }
    Places places;
    Amounts given;
};

// ---- What one hero, one piece or one god weapon takes on the way to the top

Amounts priceOf(const qoHeroRecord& hero) {
    Amounts price;
    // The fragments for all stars up to the hero's highest, in one sum.
    price.add({Type::HeroFrag, hero.id, qoHeroTable.getHeroStarRate(hero.id, hero.startMax)});
    for (int quality = hero.quality; quality < hero.qualityMax; quality++)
        price.add(qoHeroQualityUpgradeTable.at(hero.qualityUpId, quality).item);
    for (int star = 1; hero.openAwaken && star <= hero.startMax; star++) price.add(qoHeroAwakeUpgradeTable.at(hero.awakeId, star).item);
    // upgradeNum grows from level to level, so exchange() leaves the step alone. With 100 and then
    // 250 points, at 10 points an item, the two levels take 10 and 15 items.
    for (int level = 0, learnt = 0; auto *row = qoHeroKnowledgeTable.find(hero.knowledgeId, level); level++)
        price.add(row->item, (row->upgradeNum - std::exchange(learnt, row->upgradeNum)) / row->speedIncrease);
    for (int stage = 1; stage < hero.tupo; stage++)
        price.add({Type::Item, qoItemTable.getHeroTupoItems()->id, qoHeroMainAttrUpgradeTable.at(hero.rarity, stage).cost});
    return price;
}

Amounts priceOf(const qoItemRecord& piece) {
    Amounts price;
    // Counts composing the piece from fragments and then each step of quality. A piece without an
    // upgrade id costs just the composing.
    price.add({Type::EquipFrag, piece.id, qoEquipQualityTable[piece.quality].composeFragNum});
    for (int quality = piece.quality; piece.qualityUpgradeId && quality < EItemQuality::MaxNum; quality++) {
        auto& step = qoEquipQualityUpgradeTable.at(piece.qualityUpgradeId, quality);
        price.add(step.item);
        price.add({Type::EquipFrag, piece.id, step.frag});
    }
    // None of the places above lists the furnace, so this would be reported as lacking.
    price.erase({Type::EquipSoul, 0});  // from the furnace
    return price;
}

// Each hero and each piece has a price of its own, and the year has to suffice for any one of
// them, not for all together. Keys, fashions, god weapons and stars of equipment share one last
// sum.
std::vector<Amounts> allPrices() {
    std::vector<Amounts> prices;
    for (auto& hero : qoHeroTable)
        if (hero.heroBookShow) prices.push_back(priceOf(hero));
    Amounts rest;
    for (auto& item : qoItemTable) {
        if (item.qualityUpgradeId) prices.push_back(priceOf(item));
        if (item.key) rest.add({Type::Item, item.key, 1});
    }
    for (auto& fashion : qoFashionTable) rest.add({Type::Item, fashion.itemTid, 1});
    // A step leads from one star or level to the next, so the highest has no price of its own.
    for (int star = 1; star < godRules::getGodMaxStar(); star++) rest.add(godRules::starPrice(star).stones);
    for (int level = 1; level < godRules::getGodMaxSkillLevel(); level++) rest.add(godRules::skillPrice(level).stones, godRules::FullBless);
    // A step that succeeds at a rate of 25 percent takes 100 / 25 = 4 tries on average.
    for (auto& step : qoEquipUpStarTable) rest.add(step.stones(), 100 / Value(step.rate).real());
    prices.push_back(rest);
    return prices;
}

}

TEST_F(Books, WhateverIsAskedForCanBeHadWithinAYear) {
    // Gathers names instead of failing at the first, so that one run shows everything that is
    // lacking.
    std::set<std::string> lacking;
    for (auto& price : allPrices())
        for (auto [thing, count] : price)
            if (given.of(thing) < count) lacking.insert(nameOf(thing));
    for (auto& piece : qoItemTable) {
        if (!piece.emboitementId) continue;
        // Whole pieces and fragments count together: 0.2 pieces and 45 fragments at 50 each make
        // 0.2 + 0.9 = 1.1, which is enough.
        double composed = given.of({Type::EquipFrag, piece.id}) / qoEquipQualityTable[piece.quality].composeFragNum;
        if (given.of({Type::Item, piece.id}) + composed < 1) lacking.insert(nameOf({Type::Item, piece.id}));
    }
    EXPECT_EQ(lacking, std::set<std::string>());
}

TEST_F(Books, EveryMaterialIsGivenSomewhereAndHasAUse) {
    std::set<int> asked, neverGiven, useless, soldOff;
    for (auto& price : allPrices())
        for (auto [thing, count] : price) asked.insert(thing.second);
    // Starts at the last row. One pass is enough as long as parts stand before what is made of
    // them, because a part marked here is still to be visited.
    for (auto* item = qoItemTable.end(); item-- != qoItemTable.begin();)  // the better ones first, which are made of the lesser
        if (asked.contains(item->id))
            for (auto& part : item->itemCompose) asked.insert(part.itemId);
    // The calendar is searched as text, so an item counts as wanted wherever its number stands in
    // it.
    std::string calendar = keyed("config/activity/gmCalendar").json();
    for (auto& item : qoItemTable) {
        using Kind = EMaterialType;
        // Items of these kinds are used for what they are, and no price in the tables names them.
        constexpr int usedByTheirKind[] = {
            Kind::Sweep,         Kind::GemOpenHole,  Kind::HeroExpPill, Kind::HeroXilian,    Kind::HeroReset, Kind::ChangeName,
            Kind::ScratchTicket, Kind::EquipCuilian, Kind::OnlySale,    Kind::HeroSkillBook, Kind::Magnifier, Kind::GodLevel};
        constexpr int ActivityToken = 26, Iron = 18;
        if (item.type != EItemType::Material) continue;
        if (item.subType == Iron && item.quality < EItemQuality::Blue) continue;  // for steps below those with which named pieces begin
        // A dessert without a value doesn't count as eaten and needs another use.
        bool eaten = item.subType == Kind::Dessert && item.virtualValue > 0;
        bool wanted = calendar.find(std::to_string(item.id)) != calendar.npos, traded = item.subType == ActivityToken && wanted;
        if (!given.of({Type::Item, item.id})) neverGiven.insert(item.id);
        if (!asked.contains(item.id) && !eaten && !traded && !std::ranges::count(usedByTheirKind, item.subType)) useless.insert(item.id);
        if (item.subType == Kind::OnlySale && (asked.contains(item.id) || wanted)) soldOff.insert(item.id);
    }
    EXPECT_EQ(neverGiven, std::set<int>());
    EXPECT_EQ(useless, std::set<int>());
    EXPECT_EQ(soldOff, std::set<int>());  // the shop offers to take these off him at its door
}

// The bag says of every dessert that heroes like it, and a player keeps what he reads is for studying.
TEST(Food, IsForWhatItSays) {
    // Both sets come from the tables that consume the items. The checks are equalities, so an item
    // that claims a use it lacks fails just like one that hides its use.
    std::set<int> liked, studied;
    for (auto& taste : qoHeroSatisfyTable) liked.insert(taste.dessertList.begin(), taste.dessertList.end());
    for (auto& lesson : qoHeroKnowledgeTable)
        for (auto& part : lesson.item) studied.insert(part.id);
    for (auto& item : qoItemTable) {
        if (item.type != EItemType::Material) continue;
        EXPECT_EQ(item.subType == EMaterialType::Dessert, liked.contains(item.id)) << item.name;
        EXPECT_EQ(item.description.find("学识") != std::string::npos, studied.contains(item.id)) << item.name;
    }
}

// In the bag they can only be sold: whoever gets one outside its activity has to read that he should keep it.
TEST(Tokens, SayThatAnActivityTakesThem) {
    constexpr int ActivityToken = 26;
    for (auto& item : qoItemTable)
        if (item.type == EItemType::Material && (item.subType == ActivityToken || item.subType == EMaterialType::ScratchTicket))
            EXPECT_NE(item.description.find("活动"), std::string::npos) << item.name;
}

TEST(Horns, CostNoMoreInTheShopThanInTheChat) {
    for (auto& goods : qoShopTable) {
        if (goods.awardType != Type::Horn || goods.moneyType != Type::Diamond) continue;
        // Multiplied out so that packs can be compared: ten horns may cost at most ten times the
        // price in the chat.
        EXPECT_LE(goods.price, goods.count * HORN_PRICE);
    }
}

// ---- What things are worth in diamonds: the least that a shop asks for them

struct Prices : std::map<Thing, double> {
    // The order matters, since later prices rest on earlier ones: diamonds, then the exchanges,
    // which price gold, then goods sold for either, then the coins by what they buy, and last the
    // prices by kind.
    Prices() {
        note({Type::Diamond, 0, 1}, 1);
        // If 20 diamonds buy 10000 of something, one of it is worth 0.002.
        for (auto& offer : exchanges()) note(offer.gives, offer.setting()["diamond"][0].real() / offer.setting()["exchange"].real());
        auto& refining = qoHeroMainAttrUpgradeTable.at(1, 1);  // by pills, or by diamonds for some points more
        // What a pill saves in diamonds, by the least points of both ways. If 10 diamonds bring 5
        // points and 2 pills bring 4, a point costs 2 and a pill is worth 2 * 4 / 2 = 4.
        note({Type::Item, qoItemTable.getHeroXilianItems()->id, 1},
             double(refining.diamondCost) / refining.diamondRange.at(0) * refining.itemRange.at(0) / refining.itemCost);
        for (auto& goods : qoShopTable) {
            // Goods for any other money give 0 here and are skipped, as that money has no price
            // yet.
            double money = goods.moneyType == Type::Diamond ? 1 : goods.moneyType == Type::Gold ? at({Type::Gold, 0}) : 0;
            if (money) note({goods.awardType, goods.templateId, goods.count}, money * goods.price / goods.count);
            auto& box = qoItemTable[goods.awardType == Type::Item ? goods.templateId : 0];
            // Whoever may choose gets any content for the price of the box. A box for 300 with 10
            // fragments among its choices prices each fragment at 30.
            if (money && box.type == EItemType::Box && box.subType == EBoxType::Selectable)
                for (auto* choice : qoItemBoxTable.getRecord(box.box.at(0).itemId))
                    note({choice->awardType, choice->templateId, choice->count}, money * goods.price / goods.count / choice->count);
        }
        for (Value plan : keyed("config/activity/gmCalendar"))
            for (Value goods : plan["Record"]["GoodsList"]) {  // at half their price
                Award award = planned(goods["AwardList"]).at(0);
                note(award, 2 * goods["SalePrice"].real() / award.count);
            }
        for (int coin : {Type::Soul, Type::EquipSoul, Type::Arena, Type::Bgz, Type::Legion, Type::MazeMoney}) {  // by what they buy best
            // A coin is worth the best that it buys among things already priced: 2 things of 30
            // diamonds for 100 coins make 0.6. If it buys none of those, it stays at 0.
            double best = 0;
            for (auto& goods : qoShopTable)
                if (Thing thing{goods.awardType, goods.templateId}; goods.moneyType == coin && contains(thing))
                    best = std::max(best, at(thing) * goods.count / goods.price);
            emplace(Thing{coin, 0}, best);
        }
        // Comes last, when no more prices are added. What a priced box may hold gets the price of
        // the whole box as a bound for its kind.
        for (auto [thing, price] : *this) {
            noteKind(thing, price);
            if (thing.first != Type::Item || qoItemTable[thing.second].box.empty()) continue;
            for (auto* part : qoItemBoxTable.getRecord(qoItemTable[thing.second].box.at(0).itemId))
                noteKind({part->awardType, part->templateId}, price / part->count);
        }
    }
    void note(const Award& award, double price) {
        auto [known, isNew] = emplace(thingOf(award), price);
        // Keeps the lower of the two prices when the thing was known already.
        known->second = std::min(known->second, price);
    }
    double of(const std::vector<Award>& awards) const {
        double sum = 0;
        for (auto& award : awards) sum += award.count * each(thingOf(award));
        return sum;
    }
    // With weights 1 and 3 and worths of 40 and 20 the average is 25 and the best 40. The set must
    // have rows with weight, for the average divides by their sum.
    double ofDraw(int set, bool chosen = false) const {  // on average, or of the best
        double sum = 0, weights = 0, best = 0;
        for (auto* row : qoItemBoxTable.getRecord(set)) {
            double worth = of({{row->awardType, row->templateId, row->count}});
            sum += worth * row->weight;
            weights += row->weight;
            best = std::max(best, worth);
        }
        return chosen ? best : sum / weights;
    }
    // What no shop sells is worth what others of its kind and quality are, and a whole hero or piece its fragments; a box, what is in it.
    double each(Thing thing) const {
        // The surest source comes first: a price of its own, then a hero's fragments, the contents
        // of a box, the kind, and for a piece its fragments. of() and ofDraw() call back into
        // this, so boxes within boxes are valued too.
        auto [type, id] = thing;
        if (contains(thing)) return at(thing);
        // A hero is worth as many fragments as the stars with which he comes.
        if (type == Type::Hero) return each({Type::HeroFrag, id}) * qoHeroTable.getHeroStarRate(id, qoHeroTable[id].star);
        auto& box = qoItemTable[type == Type::Item ? id : 0];
        if (!box.box.empty())
            return std::accumulate(box.box.begin(), box.box.end(), 0.0, [&](double sum, auto& part) {
                return sum + part.roundNum * ofDraw(part.itemId, box.subType == EBoxType::Selectable);
            });
        if (kinds.contains(kindOf(thing))) return kinds.at(kindOf(thing));
        if (type == Type::Item && qoItemTable.isEquip(id))
            return each({Type::EquipFrag, id}) * qoEquipQualityTable[qoItemTable[id].quality].composeFragNum;
        // Reached only if every way has failed. The thing counts for nothing, but its kind is
        // remembered so that a test can compare the list.
        unvalued.emplace(kindOf(thing), nameOf(thing));
        return 0;
    }
    using Kind = std::tuple<int, int, int, int>;
    mutable std::map<Kind, std::string> unvalued;  // what has been asked for in vain, with an example
private:
    // Fragments are alike if the rarity of the hero or the quality of the piece is the same. Other
    // things must share the item's type, subtype and quality.
    static Kind kindOf(Thing thing) {
        auto [type, id] = thing;
        if (type == Type::HeroFrag) return {type, 0, 0, qoHeroTable[id].rarity};
        if (type == Type::EquipFrag) return {type, 0, 0, qoItemTable[id].quality};
        return {type, qoItemTable[id].type, qoItemTable[id].subType, qoItemTable[id].quality};
    }
    // The cheapest of a kind sets the price for all of it, so an unsold thing is rather valued too
    // low than too high.
    void noteKind(Thing thing, double price) {
        auto [known, isNew] = kinds.emplace(kindOf(thing), price);
        known->second = std::min(known->second, price);
    }
    std::map<Kind, double> kinds;
};

// ---- Ladders of prizes: those for ranks and scores in the tables, and all that the server shows to a player

struct Ladders : std::map<std::string, std::map<double, std::vector<Award>>> {  // by how far one has to get
    // Finds the ladders by their form: every table beside or below the hero table whose first
    // column is rank, score or star. New tables of that kind are checked without being named here.
    void addTables() {
        namespace fs = std::filesystem;
        for (auto& file : fs::recursive_directory_iterator(fs::path(findAsset("config/hero.tsv")).parent_path())) {
            std::string text;
            if (file.path().extension() != ".tsv" || !readFile(file.path(), text)) continue;
            auto lines = Split(text, "\n");
            // The second line holds the names of the columns; the rows begin with the third.
            auto names = Split(lines.at(1), "\t");
            if (names[0] != "rank" && names[0] != "score" && names[0] != "star") continue;
            for (size_t column = 1; column < names.size(); column++) {
                std::string last;
                for (size_t line = 2; line < lines.size(); line++) {
                    auto cells = Split(lines[line], "\t");
                    // Skips short rows, cells that are no list of awards, and a prize equal to the
                    // one above it. exchange() comes last, so only cells with awards are
                    // remembered.
                    if (cells.size() <= column || !cells[column].starts_with("[[") || std::exchange(last, cells[column]) == cells[column])
                        continue;  // many places in a row may win the same
                    Cells row({cells[0], cells[column]});
                    int goal = 0;
                    // Ranks are negated so that the better comes later in the sorted map: 1, 2 and
                    // 10 stand as -10, -2, -1.
                    row >> goal >> (*this)[file.path().stem().string() + "." + names[column]][names[0] == "rank" ? -goal : goal];
                }
            }
        }
    }
    // Walks through a whole answer. Each list becomes a ladder named after its path, so steps are
    // compared only with others of the same list.
    void addAllIn(const Value& told, const std::string& name) {
        // The first of these fields that a step has tells how far one must get. Where a smaller
        // number is better the factor is -1.
        constexpr std::pair<const char*, int> goals[] = {
            {"Count", 1},  {"Day", 1},   {"Diamond", 1}, {"Level", 1},   {"FV", 1},    {"Star", 1},  {"Vip", 1},
            {"NeedTm", 1}, {"Score", 1}, {"Active", 1},  {"CostNum", 1}, {"Rank", -1}, {"Prize", -1}};
        int place = 0;
        for (Value step : told.isList() ? told : Value()) {
            auto goal = std::ranges::find_if(goals, [&](auto& goal) { return bool(step[goal.first]); });
            auto prize = awardsOf(step["AwardList"]);
            // Goods for sale are no prizes, and a step with a hero may outdo those after it, so
            // neither belongs to the ladder.
            bool isSold = step["SaleDiamond"].flag(), hasHero = std::ranges::count(prize, Type::Hero, &Award::type);  // he may come early
            if (prize.empty() || isSold || hasHero) continue;
            if (goal != std::end(goals)) (*this)[name][goal->second * step[goal->first].real()] = prize;
            else if (name.ends_with("BoxList")) (*this)[name][place++] = prize;
        }
        for (int i = 0; i < told.size() && told.isList(); i++) addAllIn(told[i], name + "." + std::to_string(i));
        for (auto [field, part] : told.fields()) addAllIn(part, name + "." + std::string(field));
    }
};

TEST_F(Books, WhoeverGetsFurtherGetsMore) {
    Ladders ladders;
    ladders.addTables();
    for (MSG_ID offers : {MSG_ID::WS_Login_Game_Req, MSG_ID::WS_Login_GameComplete_Req}) ladders.addAllIn(ask(offers), "");
    for (auto& task : qoWorldTaskTable) ladders["worldTask"][task.needFightValue] = task.awardPreview;
    Prices prices;
    for (auto& [name, steps] : ladders) {
        // Starts at 0, so even the first step has to be worth something.
        double last = 0;
        for (auto& [goal, prize] : steps) {
            double worth = prices.of(prize);
            EXPECT_GT(worth, last) << name << ", " << goal << ": " << awardList(prize).json();
            last = worth;
        }
    }
    // Must match exactly: a kind that newly lacks a price fails here instead of silently weighing
    // nothing in the ladders.
    std::set<std::string> unvalued;
    for (auto& [kind, name] : prices.unvalued) unvalued.insert(name);
    // Of these kinds no shop sells any: here they count for nothing.
    EXPECT_EQ(unvalued, (std::set<std::string>{"一级物攻宝石 [21, 5020111]", "中品神兵石 [21, 2032101]", "刮刮券 [21, 2041101]",
                                               "天下无双·吕布 [21, 6540012]", "武器图谱·蓝 [21, 2031801]", "百炼剑 [22, 1040101]"}));
}

TEST(Activities, GiveNoLessForManyWordsThanForFewAtATime) {
    struct Deal {
        double worth;
        std::set<int> words;
    };
    Prices prices;
    std::vector<Deal> deals;
    for (Value plan : keyed("config/activity/gmCalendar"))
        for (Value deal : plan["Kind"].text() == "JiZiYouLi" ? plan["Record"]["ExchangeList"] : Value()) {
            // The reference into the vector is used up before the next deal is added, which might
            // move the elements.
            auto& words = deals.emplace_back(Deal{prices.of(planned(deal["AwardList"])), {}}).words;
            for (Value word : deal["TemplateList"]) words.insert(word.num());
        }
    // The dearest come first, so that the parts taken below are the best ones that still fit.
    std::ranges::sort(deals, std::greater(), &Deal::worth);
    for (auto& whole : deals) {
        // Spends the words of the whole deal on others and adds up what they bring. If four words
        // can go as two pairs worth 30 and 20, the deal for all four must be worth at least 50.
        double inParts = 0;
        auto left = whole.words;
        for (auto& part : deals) {
            // A deal of the same size is passed over, which also leaves out the deal itself.
            if (part.words.size() == whole.words.size() || !std::ranges::includes(left, part.words)) continue;
            inParts += part.worth;
            // A word given away once can't pay for a second part.
            for (int word : part.words) left.erase(word);
        }
        EXPECT_GE(whole.worth, inParts) << whole.words.size();
    }
    EXPECT_FALSE(deals.empty());
}

// ---- What is drawn for diamonds

static double costOf(EExchangeType ticket) { return exchangeOf(ticket)->setting()["diamond"][0].real(); }

TEST(Tickets, AreWorthTheirPriceInTheTavernWhereTenAreDrawn) {
    Prices prices;
    // The average worth of one draw from a pool, at the highest VIP level.
    auto worthOf = [&](EBarAwardPoolType pool) {
        double worth = 0, weights = 0;
        for (auto* row : qoBarRewardTable.getPool(pool, MAX_VIPLEVEL)) {
            worth += row->weight * prices.of({{row->awardType, row->templateId, row->count}});
            weights += row->weight;
        }
        return worth / weights;
    };
    // Of ten draws nine come from the common pool and one from the better one, and together they
    // must repay ten tickets.
    EXPECT_GE(9 * worthOf(EBarAwardPoolType::High) + worthOf(EBarAwardPoolType::HighTen), 10 * costOf(EExchangeType::BarMoney));
}

TEST(Activities, LetNobodyDrawForMoreThanThePrizesAreWorth) {
    constexpr int PointsADraw = 10;  // for which some offer more
    Prices prices;
    int drawn = 0;
    for (Value plan : keyed("config/activity/gmCalendar")) {
        double worth = 0, weights = 0;
        for (Value prize : plan["Pool"]) {
            // The fourth field of a prize is its weight, and the average is taken over the sum of
            // these.
            worth += prize[3].real() * prices.of(planned(Value::list({prize})));
            weights += prize[3].real();
        }
        // Plans without a pool have nothing to draw. drawn makes sure that not every plan was
        // passed over in this way.
        if (!weights) continue;
        Value record = plan["Record"];
        double points = prices.of(planned(record["ScoreList"].find("Score", PointsADraw)["AwardList"]));
        EXPECT_GE(worth / weights + points, record["SingleCost"].real() + record["OnceCost"].real()) << plan["Title"].text();
        drawn++;
    }
    EXPECT_GT(drawn, 0);
}

// Takes stock of currencies, items and hero fragments. Whole heroes and pieces of equipment are
// not in it, so a draw that brings them must turn them into something that is.
static Amounts heldBy(const Player& player) {
    Amounts all;
    for (auto& money : currencies()) all.add({money.type, 0, player.count({money.type})});
    for (auto [list, type] : {std::pair("BagItemList", Type::Item), {"HeroFragList", Type::HeroFrag}})
        for (Value entry : player.data[list]) all.add({type, entry["TemplateId"].num(), entry["Count"].num()});
    return all;
}

// Their chances stand in no table, so somebody who has all heroes draws until luck has evened out.
TEST_F(Books, RaidsAndSummonsAreWorthTheirDiamonds) {
    constexpr int Draws = 5000;
    Prices prices;
    // No shop prices this ticket, so it gets what the exchange asks for it.
    prices[{Type::VoteTicket, 0}] = costOf(EExchangeType::VoteTicket);
    player->data["BaseInfo"].set("VipLevel", MAX_VIPLEVEL);
    // Owning every hero, he gets fragments for each that he draws, and heldBy() can count those.
    for (auto& hero : qoHeroTable)
        if (hero.heroBookShow) player->gain({Type::Hero, hero.id, 1});
    for (int money : {Type::Diamond, Type::VoteTicket}) player->gain({money, 0, 1'000'000});

    // Calls the handler itself instead of asking the server, then compares what he holds before
    // and after. Whatever grew less was paid and whatever grew was won, both in diamonds for a
    // single draw.
    auto draw = [&](MSG_ID request, const Value& fields) {
        Amounts before = heldBy(*player);
        for (int i = 0; i < Draws; i++) Answer::all().at(request)(*player, fields);
        double paid = 0, won = 0;
        // Goes over what he holds afterwards. Currencies are listed even at 0, so money that has
        // run out is still seen as paid.
        for (auto [thing, count] : heldBy(*player)) {
            double change = (count - before.of(thing)) * prices.each(thing);
            (change < 0 ? paid : won) += std::abs(change) / Draws;
        }
        EXPECT_GT(paid, 0);
        EXPECT_GE(won, paid) << nameOf(request);
    };
    Value raid = player->show("ActivityGm")["RobTreasure"][0];
    draw(MSG_ID::WS_ActivityGm_RobTreasure_Req, {{"ActId", raid["ActId"]}, {"Type", ERobTreasureType::Single}});
    // Asked anew each time, because moving the clock changes what the activity shows; the loop
    // below goes on by days until a summon is open.
    auto summon = [&] { return player->show("ActivityAct")["SummonInfo"]; };
    while (!summon()["State"].flag()) moveClock(86'400'000);
    draw(MSG_ID::WS_ActivityAct_HeroSummonDraw_Req, {{"TemplateId", summon()["TemplateId"]}, {"DrawType", HeroSummonDrawType::Single}});
}

TEST(Activities, GiveNoLessInATradeThanTheyTake) {
    Prices prices;
    for (Value plan : keyed("config/activity/gmCalendar"))
        for (Value trade : plan["Record"]["MutualExchangeDetail"])
            EXPECT_GE(prices.of(planned(trade["ExchangeList"])), prices.of(planned(trade["TemplateList"]))) << trade.json();
}

TEST_F(Books, APackAtHalfPriceIsWorthMoreThanThat) {
    Prices prices;
    Value packs = ask(MSG_ID::WS_ActivityOs_GetData_Req)[sevenLadder(ESevenType::Half).block];
    EXPECT_GT(packs.size(), 0);
    // The goods must be worth more than the price asked, or the pack would be no bargain at all.
    for (Value pack : packs) EXPECT_GT(prices.of(awardsOf(pack["AwardList"])), pack["SaleDiamond"].real()) << pack.json();
}

// Only the first six chapters ask for fewer.
TEST(TreasureHunts, BringForEachMapWhatTheyBringInTheFirstChapter) {
    constexpr int MostMaps = 60, Map = 2041601;
    Prices prices;
    // The three boxes of a hunt shared out over its maps: boxes worth 600 together bring 10 for
    // each of 60 maps.
    auto boxes = [&](const qoTreaSureRecord& hunt) {
        return (prices.of(hunt.box1Award) + prices.of(hunt.box2Award) + prices.of(hunt.box3Award)) / hunt.box3Times;
    };
    auto& first = *qoTreaSureTable.begin();
    for (auto& hunt : qoTreaSureTable)
        if (hunt.box3Times == MostMaps) EXPECT_GE(boxes(hunt), boxes(first)) << hunt.treasureName;

    double found = prices.ofDraw(first.randAward.at(0).type);
    // A map is repaid by its share of the boxes and by what is found with it.
    EXPECT_LE(prices.at({Type::Item, Map}), boxes(first) + found);
    EXPECT_DOUBLE_EQ(prices.ofDraw(first.randAward2.at(0).type), found);  // who may not hunt fast yet needn't wait for it
}

TEST(Lanterns, HideMoreWhereOneHasToFightForIt) {
    Prices prices;
    // Values one average draw from the first set that the place names.
    auto worth = [&](const char* find) { return prices.ofDraw(worldSettings("special")[find]["itemBox"][0][0].num()); };
    EXPECT_GT(worth("horseCar"), 2 * worth("awardBox"));  // he loses some of the fights, and each takes minutes
}

// Compares goods of the same shop, money and kind by their price for one.
TEST(Shops, AskLessForTheLesserThing) {
    auto kindOf = [](const qoShopRecord& goods) {
        auto& item = qoItemTable[goods.awardType == Type::Item ? goods.templateId : 0];
        return std::tuple(goods.shoptype, goods.moneyType, item.type, item.subType);
    };
    for (auto& lesser : qoShopTable) {
        if (qoItemTable[lesser.templateId].type != EItemType::Material) continue;
        // Multiplied crosswise to compare without dividing: 3 for 10 against 1 for 5 is 10 * 1 < 5
        // * 3, so the first is cheaper.
        for (auto& better : qoShopTable)
            if (kindOf(lesser) == kindOf(better) &&
                qoItemTable[lesser.templateId].virtualValue < qoItemTable[better.templateId].virtualValue)
                EXPECT_LT(lesser.price * better.count, better.price * lesser.count) << nameOf({lesser.awardType, lesser.templateId});
    }
}

TEST(Shops, SellNoGemsToWhomTheyAskLessForBetterOnes) {
    constexpr int fourthGrade = 3050401, fifthGrade = 3060501;
    Prices prices;
    prices[{Type::PurpleDiamond, 0}] = 1;  // at least: with each of them come ten others
    // Turns the price for one into diamonds, since the two grades may be sold for different money.
    auto each = [&](const qoShopRecord& goods) { return goods.price * prices.of({{goods.moneyType, 0, 1}}) / goods.count; };
    for (auto& lesser : qoShopTable)
        for (auto& better : qoShopTable)
            if (lesser.templateId == fourthGrade && better.templateId == fifthGrade && better.moneyType == Type::Gold &&
                lesser.clearLevel >= better.comeOutLevel)
                EXPECT_LT(each(lesser), each(better)) << lesser.index;
}

// He who has bought them by twos sees the box of fifty in the next shop.
TEST(Shops, AskNoMoreForAHerosFragmentsThanOtherShopsDo) {
    Prices prices;
    std::map<int, double> dearest;
    for (auto& goods : qoShopTable) {
        if (goods.awardType != Type::HeroFrag || goods.moneyType != Type::Diamond || goods.viplvl) continue;
        Thing thing{goods.awardType, goods.templateId};
        // The noted price is the least anywhere, so no shop may ask more than the cheapest does.
        // Offers for VIP levels are left out.
        EXPECT_LE(goods.price, goods.count * prices.at(thing)) << nameOf(thing);
        // The highest price of one fragment by rarity, since the dearest A hero must still cost
        // less than the dearest S hero.
        double& most = dearest[qoHeroTable[goods.templateId].rarity];
        most = std::max(most, double(goods.price) / goods.count);
    }
    EXPECT_LT(dearest.at(ERarityType::A), dearest.at(ERarityType::S));
}

TEST(Shops, AskLessForTheLesserHero) {
    auto isFragment = [](const qoShopRecord& goods) { return goods.awardType == Type::HeroFrag && !goods.viplvl; };
    // Each pair is met in both orders, and the comparison of rarities picks the one in which
    // lesser is the lesser hero.
    for (auto& lesser : qoShopTable)
        for (auto& better : qoShopTable)
            if (isFragment(lesser) && isFragment(better) && lesser.shoptype == better.shoptype && lesser.moneyType == better.moneyType &&
                qoHeroTable[lesser.templateId].rarity < qoHeroTable[better.templateId].rarity)
                EXPECT_LT(lesser.price * better.count, better.price * lesser.count)
                    << nameOf({Type::HeroFrag, lesser.templateId}) << " and " << nameOf({Type::HeroFrag, better.templateId});
}

// Not for jade, which is made of fragments.
TEST(Shops, GiveFragmentsThatAreWorthTheirCoins) {
    constexpr int coins[] = {Type::Arena, Type::Legion, Type::MazeMoney};
    constexpr double share = 0.25;  // of what the coin buys best
    Prices prices;
    for (int coin : coins) {
        std::map<const qoShopRecord*, double> worth;
        double best = 0;
        // The best value has to be known before any offer can be measured against it, hence the
        // two loops. If the best gives 0.8 diamonds for a coin, fragments must give more than 0.2.
        for (auto& goods : qoShopTable)
            if (Thing thing{goods.awardType, goods.templateId}; goods.moneyType == coin && prices.contains(thing))
                best = std::max(best, worth[&goods] = prices.at(thing) * goods.count / goods.price);
        for (auto [goods, value] : worth)
            if (goods->awardType == Type::HeroFrag) EXPECT_GT(value, best * share) << nameOf({Type::HeroFrag, goods->templateId});
    }
}

// A further one can be bought. The day's first costs least.
TEST(TheEmperorsCards, AreOnAverageWorthWhatTheyCost) {
    struct Card {
        int id = 0;
        std::vector<Award> award;
        int weight = 0;
    };
    // Read once and kept, with the columns in the order in which they are taken here.
    static ListTable<Card> cards("config/legionDispute/shopKing", [](Cells& c, Card& r) { c >> r.id >> r.award >> r.weight; });
    Prices prices;
    double worth = 0, weights = 0;
    for (auto& card : cards) {
        worth += card.weight * prices.of(card.award);
        weights += card.weight;
    }
    // Compared with the first price of the list, so the later ones may well cost more than a card
    // is worth.
    EXPECT_GE(worth / weights, keyed("config/legionDispute/shopKingBase")["buyDiamond"][0].real());
}

// With each of them come ten others.
TEST(Shops, TakeNoMorePurpleDiamondsThanOthers) {
    Prices prices;
    for (auto& goods : qoShopTable) {
        Thing thing{goods.awardType, goods.templateId};
        int count = goods.count;
        if (goods.awardType == Type::Hero) {  // others sell only his fragments
            thing.first = Type::HeroFrag;
            // A hero counts as the fragments for the stars he comes with, which makes him
            // comparable with shops that sell only those.
            count *= qoHeroTable.getHeroStarRate(goods.templateId, qoHeroTable[goods.templateId].star);
        }
        // Counts a purple diamond as one diamond. Things without a price elsewhere can't be
        // compared and are passed over.
        if (goods.moneyType == Type::PurpleDiamond && prices.contains(thing))
            EXPECT_LE(goods.price, count * prices.at(thing)) << nameOf(thing);
    }
}

// The window of sources calls the purple shop the normal one, and names the same places for a whole thing and for its fragments.
TEST_F(Books, WhatThePurpleShopSellsTheNormalOneHasToo) {
    for (auto& goods : qoShopTable) {
        // Rows without a template are passed over, as they name no thing by id.
        if (goods.shoptype != EShopType::Purple || !goods.templateId) continue;
        // Heroes and whole pieces are looked up by their fragments, since that is how the normal
        // shop sells them.
        int type = goods.awardType == Type::Hero ? Type::HeroFrag
                   : qoItemTable.isEquip(goods.templateId)
                       ? Type::EquipFrag
                       : goods.awardType;
        EXPECT_GT(places["shop"].of({type, goods.templateId}), 0) << nameOf({type, goods.templateId});
    }
}

TEST_F(Books, AdviceLeadsToWhereTheThingIsGiven) {
    auto isMaterial = [](Thing thing, int kind) {
        return qoItemTable[thing.second].type == EItemType::Material && qoItemTable[thing.second].subType == kind;
    };
    // Maps the title of an advice to a test for the things it promises. Titles that aren't listed
    // here are not checked.
    const std::map<std::string, Function<bool(Thing)>> wants = {
        {"我要装备", [](Thing thing) { return thing.first == Type::EquipFrag || qoItemTable.isEquip(thing.second); }},
        {"我要武将", [](Thing thing) { return thing.first == Type::HeroFrag; }},
        {"我要经验", [&](Thing thing) { return isMaterial(thing, EMaterialType::HeroExpPill); }},
        {"我要神兵石", [&](Thing thing) { return isMaterial(thing, EMaterialType::GodLevel); }},
        {"我要宝石", [](Thing thing) { return qoItemTable[thing.second].type == EItemType::Gem; }}};
    int followed = 0;
    for (auto& advice : qoBeResourceTable) {
        // A link that is no place in the books is passed over too, and followed shows that at
        // least one advice was checked.
        if (!wants.contains(advice.typeName) || !places.contains(advice.inkUrl)) continue;
        auto isWanted = [&](auto& entry) { return wants.at(advice.typeName)(entry.first); };
        // One fitting thing is enough; the place may give others besides.
        EXPECT_TRUE(std::ranges::any_of(places[advice.inkUrl], isWanted)) << advice.typeName << ": " << advice.name;
        followed++;
    }
    EXPECT_GT(followed, 0);
}
