// The books of the game: what is asked for against what is given, over the tables and the stand-in's own awards.
#include "rules/bag/qoItemTable.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/chat/chatRules.h"
#include "rules/city/qoBeStrongTables.h"
#include "rules/common/Cells.h"
#include "rules/common/keyed.h"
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
#include <map>
#include <set>

namespace {

using Type = ECommonAwardType;
using Thing = std::pair<int, int>;  // an award's type and id
constexpr double Year = 365;

Thing thingOf(const Award& award) { return {award.type, award.type < Type::Item || award.type > Type::HeroFrag ? 0 : award.id}; }

std::string nameOf(Thing thing) {
    auto [type, id] = thing;
    std::string name = type == Type::Hero || type == Type::HeroFrag ? qoHeroTable[id].name : qoItemTable[id].name;
    return name + " [" + std::to_string(type) + ", " + std::to_string(id) + "]";
}

struct Amounts : std::map<Thing, double> {
    void add(const Award& award, double times = 1) { (*this)[thingOf(award)] += award.count * times; }
    void add(const std::vector<Award>& awards, double times = 1) {
        for (auto& award : awards) add(award, times);
    }
    double of(Thing thing) const { return contains(thing) ? at(thing) : 0; }

    // What is given, with all that is in it if it is a box
    void give(const Award& award, double times) {
        add(award, times);
        auto& box = qoItemTable[award.type == Type::Item ? award.id : 0];
        for (auto& part : box.box) draw(part.itemId, times * award.count * part.roundNum, box.subType == EBoxType::Selectable);
    }
    void give(const std::vector<Award>& awards, double times) {
        for (auto& award : awards) give(award, times);
    }
    void draw(int set, double times, bool chosen = false) {
        double weights = 0;
        for (auto* row : qoItemBoxTable.getRecord(set)) weights += row->weight;
        for (auto* row : qoItemBoxTable.getRecord(set))
            give({row->awardType, row->templateId, row->count}, chosen ? times : times * row->weight / weights);
    }
};

// ---- What each place gives in a year to one who wants nothing else. They bear the names of their links.

using Places = std::map<std::string, Amounts>;
constexpr const char* shopLinks[] = {"", "shop", "mysteryshop", "arenashop", "mazeshop", "purpleshop", "world_shop"};

void addCampaign(Places& places) {
    constexpr const char* links[] = {"", "normalLevel", "eliteLevel", "nightmareLevel"};
    constexpr double runsADay[] = {0, 20, 3, 1};
    for (auto& level : qoForceSetTable)
        for (int mode = ELevelType::Normal; mode <= level.levelType; mode++)
            for (auto& drop : qoForceSetTable.getLevelAwardItems(level.id, mode))
                places[links[mode]].give(drop, Year * runsADay[mode] * drop.dropRate);
    for (auto& chapter : qoTreaSureTable)
        for (auto& sets : {chapter.randAward, chapter.randAward2}) places["forceTreasure"].draw(sets.at(0).type, chapter.box3Times);
}

void addShops(Places& places) {
    constexpr double Slots = 12;
    std::map<int, double> weights;
    for (auto& goods : qoShopTable) weights[goods.shoptype] += goods.weight;
    for (auto& goods : qoShopTable) {
        double offered =
            std::min(Slots * goods.weight / weights[goods.shoptype], 1.0) * shopSettings(goods.shoptype)["dailyRefreshTime"].size();
        if (goods.isSale) places[shopLinks[goods.shoptype]].give({goods.awardType, goods.templateId, goods.count}, Year * offered);
    }
}

void addModes(Places& places) {
    for (auto& degree : qoHeroTrialDegreeTable) {
        auto& trial = qoHeroTrialBaseTable[degree.trialId];
        double attempts = Year / 7 * double(trial.openWeekTime.size()) * trial.openTimesEveryDay;
        places["trial_" + std::to_string(trial.trialId)].give(
            degree.awardList, degree.difficultyId == ETrialLevel::MaxCount ? attempts : 1);
    }
    for (auto& layer : qoPataTurnBrandAwardTable)
        for (auto& pool : layer.pools)
            for (auto& prize : pool) places["pata"].give(prize.award, Year * prize.percent / 100 / double(layer.pools.size()));
    for (int layer = 1; layer <= BgzLayers; layer++)
        for (Value box : bgzLayer(layer)["boxAward"]) places["bgz"].draw(box[0].num(), Year * box[1].num());
    for (auto& box : qoMazeEventTable.boxes())
        if (box.weight) places["maze"].give(box.awardList, Year / 10);
    for (auto& node : qoWorldNodeTable)
        if (node.maxOut) places["world"].give(node.hourly(), Year * 24);
    for (auto& task : qoWorldTaskTable)
        for (auto& prize : task.award) places["world"].give(prize, Year / double(task.award.size()));
    for (auto& row : qoBarRewardTable) places["pub"].give({row.awardType, row.templateId, row.count}, 1);
    places["legion_war"].give(qoWarPlayerScoreAwardTable.end()[-1].failAwardList, Year);
    places["legion_war"].give(qoWarLegionScoreAwardTable.end()[-1].awardList, Year);
}

void addAwardsIn(const Value& record, Amounts& amounts) {
    if (record["Type"] && record["Id"] && record["Count"])
        amounts.give({record["Type"].num(), record["Id"].num(), record["Count"].num()}, 1);
    for (Value item : record.isList() ? record : Value()) addAwardsIn(item, amounts);
    for (auto [name, field] : record.fields())
        if (name != "TemplateList") addAwardsIn(field, amounts);  // the price of a barter
}

struct Books : Served {
    Books() {
        addCampaign(places);
        addShops(places);
        addModes(places);
        celebrate(*player);
        for (MSG_ID offers : {MSG_ID::WS_Login_Game_Req, MSG_ID::WS_Login_GameComplete_Req}) addAwardsIn(ask(offers), places["offers"]);
        for (Value plan : keyed("config/activity/gmCalendar"))
            for (Value drop : plan["Drops"]) places["offers"].give({Type::Item, drop[0].num(), drop[1].num()}, 1);
        for (auto& [link, amounts] : places)
            for (auto [thing, count] : amounts) given[thing] += link == "purpleshop" ? 0 : count;  // its coin comes with money alone
    }
    Places places;
    Amounts given;
};

// ---- What one hero, one piece or one god weapon takes on the way to the top

Amounts priceOf(const qoHeroRecord& hero) {
    Amounts price;
    price.add({Type::HeroFrag, hero.id, qoHeroTable.getHeroStarRate(hero.id, hero.startMax)});
    for (int quality = hero.quality; quality < hero.qualityMax; quality++)
        price.add(qoHeroQualityUpgradeTable.at(hero.qualityUpId, quality).item);
    for (int star = 1; hero.openAwaken && star <= hero.startMax; star++) price.add(qoHeroAwakeUpgradeTable.at(hero.awakeId, star).item);
    for (int level = 0, learnt = 0; auto *row = qoHeroKnowledgeTable.find(hero.knowledgeId, level); level++)
        price.add(row->item, (row->upgradeNum - std::exchange(learnt, row->upgradeNum)) / row->speedIncrease);
    for (int stage = 1; stage < hero.tupo; stage++)
        price.add({Type::Item, qoItemTable.getHeroTupoItems()->id, qoHeroMainAttrUpgradeTable.at(hero.rarity, stage).cost});
    return price;
}

Amounts priceOf(const qoItemRecord& piece) {
    Amounts price;
    price.add({Type::EquipFrag, piece.id, qoEquipQualityTable[piece.quality].composeFragNum});
    for (int quality = piece.quality; piece.qualityUpgradeId && quality < EItemQuality::MaxNum; quality++) {
        auto& step = qoEquipQualityUpgradeTable.at(piece.qualityUpgradeId, quality);
        price.add(step.item);
        price.add({Type::EquipFrag, piece.id, step.frag});
    }
    price.erase({Type::EquipSoul, 0});  // from the furnace
    return price;
}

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
    for (int star = 1; star < godRules::getGodMaxStar(); star++) rest.add(godRules::starPrice(star).stones);
    for (int level = 1; level < godRules::getGodMaxSkillLevel(); level++) rest.add(godRules::skillPrice(level).stones, godRules::FullBless);
    for (auto& step : qoEquipUpStarTable) rest.add(step.stones(), 100 / Value(step.rate).real());
    prices.push_back(rest);
    return prices;
}

}

TEST_F(Books, WhateverIsAskedForCanBeHadWithinAYear) {
    std::set<std::string> lacking;
    for (auto& price : allPrices())
        for (auto [thing, count] : price)
            if (given.of(thing) < count) lacking.insert(nameOf(thing));
    for (auto& piece : qoItemTable) {
        if (!piece.emboitementId) continue;
        double composed = given.of({Type::EquipFrag, piece.id}) / qoEquipQualityTable[piece.quality].composeFragNum;
        if (given.of({Type::Item, piece.id}) + composed < 1) lacking.insert(nameOf({Type::Item, piece.id}));
    }
    EXPECT_EQ(lacking, std::set<std::string>());
}

TEST_F(Books, EveryMaterialIsGivenSomewhereAndHasAUse) {
    std::set<int> asked, neverGiven, useless, soldOff;
    for (auto& price : allPrices())
        for (auto [thing, count] : price) asked.insert(thing.second);
    for (auto* item = qoItemTable.end(); item-- != qoItemTable.begin();)  // the better ones first, which are made of the lesser
        if (asked.contains(item->id))
            for (auto& part : item->itemCompose) asked.insert(part.itemId);
    std::string calendar = keyed("config/activity/gmCalendar").json();
    for (auto& item : qoItemTable) {
        using Kind = EMaterialType;
        constexpr int usedByTheirKind[] = {
            Kind::Sweep,         Kind::GemOpenHole,  Kind::HeroExpPill, Kind::HeroXilian,    Kind::HeroReset, Kind::ChangeName,
            Kind::ScratchTicket, Kind::EquipCuilian, Kind::OnlySale,    Kind::HeroSkillBook, Kind::Magnifier, Kind::GodLevel};
        constexpr int ActivityToken = 26, Iron = 18;
        if (item.type != EItemType::Material) continue;
        if (item.subType == Iron && item.quality < EItemQuality::Blue) continue;  // for steps below those with which named pieces begin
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
        EXPECT_LE(goods.price, goods.count * HORN_PRICE);
    }
}

// ---- What things are worth in diamonds: the least that a shop asks for them

struct Prices : std::map<Thing, double> {
    Prices() {
        note({Type::Diamond, 0, 1}, 1);
        for (auto& offer : exchanges()) note(offer.gives, offer.setting()["diamond"][0].real() / offer.setting()["exchange"].real());
        auto& refining = qoHeroMainAttrUpgradeTable.at(1, 1);  // by pills, or by diamonds for some points more
        note({Type::Item, qoItemTable.getHeroXilianItems()->id, 1},
             double(refining.diamondCost) / refining.diamondRange.at(0) * refining.itemRange.at(0) / refining.itemCost);
        for (auto& goods : qoShopTable) {
            double money = goods.moneyType == Type::Diamond ? 1 : goods.moneyType == Type::Gold ? at({Type::Gold, 0}) : 0;
            if (money) note({goods.awardType, goods.templateId, goods.count}, money * goods.price / goods.count);
            auto& box = qoItemTable[goods.awardType == Type::Item ? goods.templateId : 0];
            if (money && box.type == EItemType::Box && box.subType == EBoxType::Selectable)
                for (auto* choice : qoItemBoxTable.getRecord(box.box.at(0).itemId))
                    note({choice->awardType, choice->templateId, choice->count}, money * goods.price / goods.count / choice->count);
        }
        for (Value plan : keyed("config/activity/gmCalendar"))
            for (Value goods : plan["Record"]["GoodsList"]) {  // at half their price
                Award award = planned(goods["AwardList"]).at(0);
                note(award, 2 * goods["SalePrice"].real() / award.count);
            }
        double& jade = (*this)[{Type::Soul, 0}];  // by what it buys best
        for (auto& goods : qoShopTable)
            if (Thing thing{goods.awardType, goods.templateId}; goods.moneyType == Type::Soul && contains(thing))
                jade = std::max(jade, at(thing) * goods.count / goods.price);
    }
    void note(const Award& award, double price) {
        auto [known, isNew] = emplace(thingOf(award), price);
        known->second = std::min(known->second, price);
    }
    double of(const std::vector<Award>& awards) const {  // of a box that nobody sells: what is in it
        double sum = 0;
        for (auto& award : awards) {
            Amounts things;
            if (contains(thingOf(award))) things.add(award);
            else things.give(award, 1);
            for (auto [thing, count] : things) sum += contains(thing) ? count * at(thing) : 0;
        }
        return sum;
    }
};

TEST(Activities, GiveNoLessForAFurtherStep) {
    Prices prices;
    for (Value plan : keyed("config/activity/gmCalendar")) {
        auto* ladder = tierKindOf(plan["Kind"].text());
        if (ladder && ladder->kind == "LoginDailySum") continue;  // it has its hero in the middle
        double last = 0;
        for (Value step : plan["Record"][ladder ? ladder->list : "BoxsState"]) {
            double worth = prices.of(planned(step["AwardList"]));
            EXPECT_GE(worth, last) << plan["Title"].text() << ": " << step.json();
            last = worth;
        }
    }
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
    for (Value pack : packs) EXPECT_GT(prices.of(awardsOf(pack["AwardList"])), pack["SaleDiamond"].real()) << pack.json();
}

TEST_F(Books, AFurtherStepOfTheSevenDaysIsWorthMore) {
    Prices prices;
    Value days = ask(MSG_ID::WS_ActivityOs_GetData_Req);
    for (int ladder :
         {ESevenType::Charge, ESevenType::Power, ESevenType::Arena, ESevenType::Pata, ESevenType::Star}) {  // no heroes among them
        double last = 0;
        for (Value step : days[sevenLadder(ladder).block]) {
            double worth = prices.of(awardsOf(step["AwardList"]));
            EXPECT_GT(worth, last) << step.json();
            last = worth;
        }
        EXPECT_GT(last, 0);
    }
}

TEST(WorldTasks, GiveMoreTheMoreStrengthTheyAskFor) {
    Prices prices;
    std::map<int, double> worth;
    for (auto& task : qoWorldTaskTable) worth[task.needFightValue] = prices.of(task.awardPreview);
    EXPECT_TRUE(std::ranges::is_sorted(worth, {}, [](auto& task) { return task.second; }));
}

// Only the first six chapters ask for fewer.
TEST(TreasureHunts, BringForEachMapWhatTheyBringInTheFirstChapter) {
    constexpr int MostMaps = 60, Map = 2041601;
    Prices prices;
    auto boxes = [&](const qoTreaSureRecord& hunt) {
        return (prices.of(hunt.box1Award) + prices.of(hunt.box2Award) + prices.of(hunt.box3Award)) / hunt.box3Times;
    };
    auto& first = *qoTreaSureTable.begin();
    for (auto& hunt : qoTreaSureTable)
        if (hunt.box3Times == MostMaps) EXPECT_GE(boxes(hunt), boxes(first)) << hunt.treasureName;

    Amounts found;
    found.draw(first.randAward.at(0).type, 1);
    double worth = boxes(first);
    for (auto [thing, count] : found) worth += count * prices.at(thing);
    EXPECT_LE(prices.at({Type::Item, Map}), worth);
}

TEST(Shops, AskLessForTheLesserThing) {
    auto kindOf = [](const qoShopRecord& goods) {
        auto& item = qoItemTable[goods.awardType == Type::Item ? goods.templateId : 0];
        return std::tuple(goods.shoptype, goods.moneyType, item.type, item.subType);
    };
    for (auto& lesser : qoShopTable) {
        if (qoItemTable[lesser.templateId].type != EItemType::Material) continue;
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
        EXPECT_LE(goods.price, goods.count * prices.at(thing)) << nameOf(thing);
        double& most = dearest[qoHeroTable[goods.templateId].rarity];
        most = std::max(most, double(goods.price) / goods.count);
    }
    EXPECT_LT(dearest.at(ERarityType::A), dearest.at(ERarityType::S));
}

TEST(Shops, AskLessForTheLesserHero) {
    auto isFragment = [](const qoShopRecord& goods) { return goods.awardType == Type::HeroFrag && !goods.viplvl; };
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
    static ListTable<Card> cards("config/legionDispute/shopKing", [](Cells& c, Card& r) { c >> r.id >> r.award >> r.weight; });
    Prices prices;
    double worth = 0, weights = 0;
    for (auto& card : cards) {
        worth += card.weight * prices.of(card.award);
        weights += card.weight;
    }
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
            count *= qoHeroTable.getHeroStarRate(goods.templateId, qoHeroTable[goods.templateId].star);
        }
        if (goods.moneyType == Type::PurpleDiamond && prices.contains(thing))
            EXPECT_LE(goods.price, count * prices.at(thing)) << nameOf(thing);
    }
}

// The window of sources calls the purple shop the normal one, and names the same places for a whole thing and for its fragments.
TEST_F(Books, WhatThePurpleShopSellsTheNormalOneHasToo) {
    for (auto& goods : qoShopTable) {
        if (goods.shoptype != EShopType::Purple || !goods.templateId) continue;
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
    const std::map<std::string, Function<bool(Thing)>> wants = {
        {"我要装备", [](Thing thing) { return thing.first == Type::EquipFrag || qoItemTable.isEquip(thing.second); }},
        {"我要武将", [](Thing thing) { return thing.first == Type::HeroFrag; }},
        {"我要经验", [&](Thing thing) { return isMaterial(thing, EMaterialType::HeroExpPill); }},
        {"我要神兵石", [&](Thing thing) { return isMaterial(thing, EMaterialType::GodLevel); }},
        {"我要宝石", [](Thing thing) { return qoItemTable[thing.second].type == EItemType::Gem; }}};
    int followed = 0;
    for (auto& advice : qoBeResourceTable) {
        if (!wants.contains(advice.typeName) || !places.contains(advice.inkUrl)) continue;
        auto isWanted = [&](auto& entry) { return wants.at(advice.typeName)(entry.first); };
        EXPECT_TRUE(std::ranges::any_of(places[advice.inkUrl], isWanted)) << advice.typeName << ": " << advice.name;
        followed++;
    }
    EXPECT_GT(followed, 0);
}
