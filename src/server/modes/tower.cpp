// The tower. Each morning the climb begins at its foot again, and most of what he has climbed before can be swept.
// The climb of today is kept in the form of PataInfo; what lasts is his best layer, his score and what he has taken for it.
#include "rules/common/keyed.h"
#include "rules/player/qoFunctionUnlockTable.h"
#include "rules/tower/qoPataTables.h"
#include "server/heroes/heroes.h"
#include "server/host/Owed.h"
#include "server/host/Watch.h"
#include "server/host/calendar.h"
#include "server/host/locks.h"
#include "server/host/weights.h"
#include "server/offers/targets.h"
#include "server/people/battles.h"
#include "server/people/contests.h"
#include "server/people/fights.h"
#include "server/people/people.h"
#include "server/versus/rank.h"
#include <algorithm>
#include <cmath>

// Runs a daily climb through numbered layers that hold a fight, buffs for sale or prize cards. A
// request takes the stored climb from climbOf, checks it through climbing, beforeFight or stepOf,
// changes it in place and answers with a copy made by pataInfo. A fight spans two requests: start
// opens it and finish settles it. A sweep puts the climb into another mode, in which a step record
// leads from the fights' awards to buffs and then to cards, until sweepOn sets him down above the
// swept layers. A Value handed around refers to the stored record, so setting a field on it
// changes the climb itself.
static constexpr FightMode towerFight{"Tower"};

using Type = ECommonAwardType;
using Step = EPataSaoDangStateType;
static constexpr int foughtAgain = 5;                                  // the layers below his best that no sweep passes
// Ids run from 101 to 121: kind 0 has 101 to 103, kind 6 has 119 to 121.
static constexpr int firstBuff = 101, buffKinds = 7, buffLayers = 10;  // of the table of buffs: three strengths of each kind
static constexpr Award buffPrices[PataCards] = {{Type::Gold, 0, 5000}, {Type::Diamond, 0, 10}, {Type::Diamond, 0, 30}};

static int typeOf(int layer) { return qoPataLayerBaseTable[layer].layerType; }
static int bestLayer(const Player& player) { return player.data["Tower"]["BestLayer"].num(); }

// Players usually come as far as the guards are of their own level. In the end their power grows faster than that, and they get further.
static Score usualLayer(const Value& person) {
    constexpr int LastStretch = 104, Faster = 8;
    int level = person["Level"].num(), layer = 0;
    if (level < qoFunctionUnlockTable[EFuncType::Pata].requireLevel) return {};
    for (auto& match : qoPataMatchBossTable)
        if (match.level <= level) layer = std::max(layer, match.layer);
    // Level 110 adds 8 * (110 - 104) = 48 layers to what the table gives; up to level 104 nothing
    // is added. The tower's height caps the sum.
    return {std::min(layer + Faster * std::max(level - LastStretch, 0), qoPataLayerBaseTable.number())};
}

static Measure layers{ERankType::PataLevel, [](const Player& player) { return Score{bestLayer(player)}; }, usualLayer};
static Target firstPass{ETargetTaskType::Pata, [](Player& player, const qoTargetTaskRecord& target) {
                            // BestLayer is the highest layer he has reached, not passed, so a
                            // target of 20 is met once he stands on 21. Nobody can stand above the
                            // last layer, so there arriving is enough.
                            return target.param2 < bestLayer(player) || bestLayer(player) == qoPataLayerBaseTable.number();
                        }};

// ---- What waits on a layer

static int guardOf(int layer) { return personOfLevel(qoPataMatchBossTable[layer].level, layer * 17 + serverDay()); }

static std::vector<Foe> guardsOf(int layer) {
    auto& match = qoPataMatchBossTable[layer];
    // A rate of 10 gives a strength of about 2.24, and three such factors multiply to about 11.
    double strength = std::pow(match.rate, 0.35);  // health, attack and defence multiply each other, so each gets about a third
    std::vector<Foe> foes;
    // The guard depends on the layer and the day alone, so guardInfo shows the same person whose
    // heroes are fought here.
    int guard = guardOf(layer);
    for (Value hero : personHeroes(guard)) {
        int cell = hero["Index"].num();
        // The heroes are the person's, but their level is that of the layer's row.
        foes.push_back({heroAt(guard, cell, match.level), match.level, cell, strength});
    }
    return foes;
}

// The power at which a player is a match for him: whoever comes so high has more than his power tells, such as a god weapon and a temple.
static double mightOf(const Foe& guard) {
    constexpr double MostUntold = 1.9;
    // A strength of 2 divides the worth by about 1.59. From about 2.62 on the divisor stays at
    // 1.9, and a strength below 1 leaves the worth as it is.
    return worthOf(guard) / std::clamp(std::pow(guard.strength, 2 / 3.0), 1.0, MostUntold);
}

static Value guardInfo(int layer) {
    Value info = personInfo(guardOf(layer)), heroes = Value::list();
    double power = 0;
    for (auto& foe : guardsOf(layer)) {
        power += mightOf(foe);
        heroes.add({{"Index", foe.cell}, {"TemplateId", foe.templateId}, {"AvatarId", 0}, {"AwakeLevel", 0}});
    }
    // Level and FV replace the person's own, so that he is shown as strong as he is on this layer.
    info.set("Level", qoPataMatchBossTable[layer].level);
    info.set("FV", std::floor(power));
    return {{"PlayerBaseInfo", info}, {"HeroList", heroes}};
}

// The first card may be one kind of hero's edge over another, which comes in one strength.
static int buffOf(int kind, int slot) {
    constexpr int firstEdge = 10001, edges = 3, edgeChance = 300;
    // The slot is also the strength: kind 2 in slot 1 gives 101 + 6 + 1 = 108. Only slot 0 can
    // hold an edge, 10001 to 10003.
    return slot == 0 && luck(edgeChance) ? firstEdge + roll(0, edges - 1) : firstBuff + 3 * kind + slot;
}

static Value drawOffers() {
    Value offers = Value::list();
    int kind = roll(0, buffKinds - 1);
    for (int slot = 0; slot < PataCards; slot++) {
        // Each step moves on by 1 to 3 kinds, so the third card lies 2 to 6 kinds after the first.
        // That is less than a full round of 7, and no kind is offered twice.
        kind = (kind + roll(1, 3)) % buffKinds;
        // buy finds an offer by its BuffId and sets State to 1 once it is sold.
        offers.add({{"SkillIndex", slot + 1},
                    {"BuffId", buffOf(kind, slot)},
                    {"State", 0},
                    {"Count", buffLayers},
                    {"CostItem", {{"Type", buffPrices[slot].type}, {"Count", buffPrices[slot].count}}}});
    }
    return offers;
}

static Value drawCards(int layer) {
    // This is a copy, since the pools are used up below and the table must stay whole.
    auto pools = qoPataTurnBrandAwardTable[layer].pools;
    std::vector<Award> prizes;
    // Each pool gives one prize at most. Both turn and unturned pick prizes by a number up to
    // PataCards - 1, so a row needs at least PataCards pools.
    while (prizes.size() < PataCards && !pools.empty()) {
        auto pool = takeAny(pools);
        auto prize = pool.begin();
        // Walks the percentages: with 50, 30 and 20, a roll of 65 passes the first, leaves 15 and
        // stops at the second. The last prize takes whatever remains if the sum falls short of
        // 100.
        for (int left = roll(1, 100); left > prize->percent && prize + 1 != pool.end(); ++prize) left -= prize->percent;
        prizes.push_back(prize->award);
    }
    return {{"Layer", layer}, {"BrandList", Value::list()}, {"AwardList", awardList(prizes)}};
}

// Wipes what was left of the layer before: the fight is unfought again, the offers are new and no
// card is turned. BaseInfo must exist already; its buffs and day score stay.
static void arrive(Value climb, int layer) {
    climb["BaseInfo"].set("Layer", layer);
    climb.set("FightLayerInfo", {{"FightResultState", 0}});
    climb.set("BuffLayerInfo", {{"BuffBuyList", typeOf(layer) == EPataLayerType::Buff ? drawOffers() : Value::list()}});
    climb.set("AwardLayerInfo", {{"AwardLayerInfo", drawCards(layer)}});
}

// ---- His climb

static void climbHigher(Player& player, int layer) {
    // Today's climb mostly runs below his best, and then nothing changes. With a best of 40,
    // reaching 41 counts as one layer.
    int higher = layer - bestLayer(player);
    if (higher <= 0) return;
    player.did("TowerLayer", higher);
    player.own("Tower").set("BestLayer", layer);
}

static Value climbOf(Player& player) {
    Value climb = player.today("Tower");
    // BaseInfo marks a climb already laid out today; everything below happens once per climb.
    if (climb["BaseInfo"]) return climb;
    // He beat layer 30 last time and went no further: his best becomes 31. This has to come before
    // the sweep limit, which is reckoned from the best. A Done below his best changes nothing.
    if (int done = player.data["Tower"]["Done"].num()) climbHigher(player, std::min(done + 1, qoPataLayerBaseTable.number()));
    // A best of 40 allows sweeping up to 35; a best of 5 or less allows none. The limit then holds
    // for this climb, even if his best grows.
    int sweepsTo = std::max(bestLayer(player) - foughtAgain, 0);
    climb.set("BaseInfo",
              {{"Mode", EPataStateType::Normal}, {"DayScore", 0}, {"TodaySaoDangLayer", sweepsTo}, {"BuffList", Value::list()}});
    climb.set("SaoDangInfo", Value::record());
    arrive(climb, 1);
    return climb;
}

// Called for its effect alone: it lays out the new climb and credits the layer he finished last.
static Morning foot([](Player& player) { climbOf(player); });

static int layerOf(const Value& climb) { return climb["BaseInfo"]["Layer"].num(); }

static Value pataInfo(Player& player) {
    // Going through JSON makes a separate copy, so the lasting values and the guard added below
    // stay out of the stored climb.
    Value info = Value::parse(climbOf(player).json()), kept = player.data["Tower"];
    info["BaseInfo"].set("BestLayer", bestLayer(player));
    info["BaseInfo"].set("TotalScore", kept["TotalScore"].num());
    info.set("ScoreAwardInfo", {{"IndexList", kept["Taken"] ? kept["Taken"] : Value::list()}});
    if (typeOf(layerOf(info)) == EPataLayerType::Fight) info["FightLayerInfo"].set("PlayerInfo", guardInfo(layerOf(info)));
    return info;
}

static Value whole(Player& player) { return {{"PataInfo", pataInfo(player)}}; }
static Block block("PataInfo", pataInfo);
static Answer info(MSG_ID::WS_Pata_GetInfo_Req, [](Player& player, const Value&) { return whole(player); });
static Watch watched({.fetch = MSG_ID::WS_Pata_GetInfo_Req, .toldBy = {"WS_Pata_"}});

// A layerType of 0 accepts any layer. During a sweep this refuses, whatever the layer is.
static Value climbing(Player& player, int layerType = 0) {
    requireAwake(player, EFuncType::Pata);
    Value climb = climbOf(player);
    if (climb["BaseInfo"]["Mode"].num() != EPataStateType::Normal || (layerType && typeOf(layerOf(climb)) != layerType))
        refuse(EErrorCode::ConditionNotMet);
    return climb;
}

static Value beforeFight(Player& player) {
    Value climb = climbing(player, EPataLayerType::Fight);
    // A beaten guard can be neither fought nor swept again, so a layer's win is paid once per
    // climb.
    if (climb["FightLayerInfo"]["FightResultState"].flag()) refuse(EErrorCode::ConditionNotMet);
    return climb;
}

// He may go on. Should he stop for the night instead, he has passed that layer all the same.
static void finishLayer(Player& player, int layer) { player.own("Tower").set("Done", layer); }

static void reach(Player& player, int layer) {
    climbHigher(player, layer);
    arrive(climbOf(player), layer);
}

static Answer next(MSG_ID::WS_Pata_NextLayer_Req, [](Player& player, const Value& ask) -> Value {
    Value climb = climbing(player), held = Value::list();
    int layer = layerOf(climb);
    // A fight must be won and at least one card turned, but a buff layer may be left without
    // buying.
    bool done = typeOf(layer) == EPataLayerType::Fight
                    ? climb["FightLayerInfo"]["FightResultState"].flag()
                    : typeOf(layer) == EPataLayerType::Buff || climb["AwardLayerInfo"]["AwardLayerInfo"]["BrandList"].size() > 0;
    // The client names the layer it wants to leave, so the same request sent twice doesn't carry
    // him up two layers.
    if (!done || ask["Layer"].num() != layer || layer >= qoPataLayerBaseTable.number()) refuse(EErrorCode::ConditionNotMet);
    for (Value buff : climb["BaseInfo"]["BuffList"]) {
        // Buffs wear off only on leaving a fight layer: one bought with a count of 10 serves ten
        // of them. Sweeping takes nothing off the count.
        if (typeOf(layer) == EPataLayerType::Fight) grow(buff, "Count", -1);
        if (buff["Count"].num() > 0) held.add(buff);
    }
    climb["BaseInfo"].set("BuffList", held);
    reach(player, layer + 1);
    return whole(player);
});

// ---- Fights

static std::vector<Award> win(Player& player, int layer, int stars) {
    int score = int(qoPataMatchBossTable[layer].baseScore * pataScoreRate(stars));
    grow(climbOf(player)["BaseInfo"], "DayScore", score);
    grow(player.own("Tower"), "TotalScore", score);
    // Layer 30 gives 4000 gold and 2000 food before any doubling.
    std::vector<Award> awards{{Type::Gold, 0, 1000 + 100 * layer}, {Type::Food, 0, 500 + 50 * layer}};
    // Comes before the gain, so that the awards paid and those shown to him are the same list.
    doubleDrop(player, EActDoubleDropType::Pata, awards);
    player.gain(awards);
    return awards;
}

static Answer start(MSG_ID::WS_Pata_FightStart_Req, [](Player& player, const Value& ask) -> Value {
    Value climb = beforeFight(player), own = lineup(player);
    int layer = layerOf(climb);
    if (ask["Layer"].num() != layer) refuse(EErrorCode::InvalidId);
    for (Value buff : climb["BaseInfo"]["BuffList"]) own["BuffList"].add(buff["BuffId"]);
    Value order = battle(player, {own}, {wave(guardsOf(layer))}, guardInfo(layer)["PlayerBaseInfo"]);
    // The layer is kept with the fight, and finish pays for that one, not for wherever he stands
    // by then.
    towerFight.open(player, order, {{"Layer", layer}});
    return {{"BattleInfo", order}};
});

static Answer finish(MSG_ID::WS_Pata_FightResult_Req, [](Player& player, const Value& ask) -> Value {
    Value fight = towerFight.close(player, ask), climb = climbOf(player);
    int layer = fight["Layer"].num(), stars = fight["Stars"].num();
    // no morning or sweep has come between
    bool stillThere = layerOf(climb) == layer && climb["BaseInfo"]["Mode"].num() == EPataStateType::Normal;
    std::vector<Award> awards;
    // A win that comes too late pays nothing. After a defeat FightResultState stays 0, so he can
    // start the same fight again.
    if (stars > 0 && stillThere) {
        awards = win(player, layer, stars);
        climb["FightLayerInfo"].set("FightResultState", 1);
        finishLayer(player, layer);
    } else if (stars > 0) tellItCameLate(player, "定军山");
    player.did("Pata");
    Value answer = pataInfo(player);
    answer.set("Result", stars);
    answer.set("GodInfo", player.show("GodInfo"));
    answer.set("AwardList", awardList(awards));
    return answer;
});

// ---- Buffs, cards and the score

static Value buy(Player& player, const Value& offers, const Value& ask) {
    Value offer = offers.find("BuffId", ask["BuffId"].num());
    if (!offer) refuse(EErrorCode::InvalidId);
    if (offer["State"].flag()) refuse(EErrorCode::AwardAlreadyGain);
    player.pay({offer["CostItem"]["Type"].num(), 0, offer["CostItem"]["Count"].num()});
    offer.set("State", 1);
    Value held = climbOf(player)["BaseInfo"]["BuffList"];
    // Buying a buff he still holds lengthens it: 4 left and 10 bought make 14.
    if (Value same = held.find("BuffId", offer["BuffId"])) grow(same, "Count", buffLayers);
    else held.add({{"BuffId", offer["BuffId"]}, {"Count", buffLayers}});
    return pataInfo(player);
}

// The prizes lie in an order that nobody knows: a card gives one of those that are left.
static Value turn(Player& player, const Value& cards, int card) {
    Value turned = cards["BrandList"];
    if (card < 1 || card > PataCards) refuse(EErrorCode::InvalidId);
    if (turned.find("Index", card)) refuse(EErrorCode::AwardAlreadyGain);
    // The price depends on how many cards are turned already, so it must be asked before this one
    // is added.
    player.pay({Type::Diamond, 0, pataCardPrice(cards["Layer"].num(), turned.size())});
    auto prizes = awardsOf(cards["AwardList"]);
    // If the rolled prize is gone, the next free one is taken: with 0 and 1 given out, a roll of 0
    // ends at 2. One is always free, since each card turns once and there are as many prizes as
    // cards.
    int prize = roll(0, PataCards - 1);
    while (turned.find("Prize", prize)) prize = (prize + 1) % PataCards;
    player.gain(prizes.at(prize));
    player.did("PataBox");
    // Index is the card he touched, Prize the place in AwardList. Both are kept, as the checks
    // above look for each separately.
    turned.add({{"Index", card}, {"Prize", prize}, {"AwardList", awardList({prizes[prize]})}});
    return pataInfo(player);
}

static Answer buyBuff(MSG_ID::WS_Pata_BuyBuff_Req, [](Player& player, const Value& ask) {
    return buy(player, climbing(player, EPataLayerType::Buff)["BuffLayerInfo"]["BuffBuyList"], ask);
});
static Answer turnCard(MSG_ID::WS_Pata_GetAward_Req, [](Player& player, const Value& ask) {
    Value climb = climbing(player, EPataLayerType::Award);
    // An award layer counts as finished from here on, so if he stops now his best still rises to
    // the next layer with the next climb.
    finishLayer(player, layerOf(climb));
    return turn(player, climb["AwardLayerInfo"]["AwardLayerInfo"], ask["BrandIndex"].num());
});

static Answer scoreAward(MSG_ID::WS_Pata_GetScoreAward_Req, [](Player& player, const Value& ask) -> Value {
    Value kept = player.own("Tower");
    auto* row = qoPataScoreAwardTable.find(ask["AwardScore"].num());
    if (!row) refuse(EErrorCode::InvalidId);
    // Measured against the lasting total, not the score of the day.
    if (row->score > kept["TotalScore"].num()) refuse(EErrorCode::ConditionNotMet);
    if (kept["Taken"].find("Score", row->score)) refuse(EErrorCode::AwardAlreadyGain);
    if (!kept["Taken"]) kept.set("Taken", Value::list());
    kept["Taken"].add({{"Score", row->score}});
    player.gain(row->awardList);
    return pataInfo(player);
});

// ---- A sweep: its fights at once, then its buff layers, then its award layers. He stands on his layer until it is over.

static int sweptAbove(const Value& climb, int layerType, int layer) {  // 0: no more of that kind
    // The search starts above the given layer and includes the limit, so passing in the last
    // result yields the next one.
    while (++layer <= climb["BaseInfo"]["TodaySaoDangLayer"].num())
        if (typeOf(layer) == layerType) return layer;
    return 0;
}

// Replaces the whole step, and with it any offers not bought. When no buff layer is left it
// returns false and the step stays as it was.
static bool offerBuffs(Value climb, int above) {
    int layer = sweptAbove(climb, EPataLayerType::Buff, above);
    if (layer)
        climb.set("SaoDangInfo",
                  {{"SaoDangInfo", {{"Index", Step::Buff}, {"BuffLayerInfo", {{"Layer", layer}, {"BuyList", drawOffers()}}}}}});
    return layer > 0;
}

// Overwrites the cards on show, so nextCards first makes sure that one of them was turned.
static bool offerCards(Value climb, int above) {
    int layer = sweptAbove(climb, EPataLayerType::Award, above);
    if (layer) climb.set("SaoDangInfo", {{"SaoDangInfo", {{"Index", Step::Brand}, {"TurnBrandInfo", drawCards(layer)}}}});
    return layer > 0;
}

// Refuses when no sweep is under way, or when it is at another step than the wanted one; 0 accepts
// any step.
static Value stepOf(Player& player, int wanted = 0) {
    Value step = climbOf(player)["SaoDangInfo"]["SaoDangInfo"];
    if (!step || (wanted && step["Index"].num() != wanted)) refuse(EErrorCode::ConditionNotMet);
    return step;
}

static Answer sweep(MSG_ID::WS_Pata_StartSaoDang_Req, [](Player& player, const Value&) -> Value {
    Value climb = beforeFight(player), runs = Value::list();
    if (climb["BaseInfo"]["TodaySaoDangLayer"].num() <= layerOf(climb)) refuse(EErrorCode::ConditionNotMet);
    // beforeFight has made sure that his own layer is a fight, so the run starts there and goes on
    // through the fight layers up to the limit. Each is paid as a Win3.
    for (int layer = layerOf(climb); layer; layer = sweptAbove(climb, EPataLayerType::Fight, layer))
        runs.add({{"Layer", layer}, {"AwardList", awardList(win(player, layer, EBattleResult::Win3))}});
    player.did("Pata", runs.size());
    // From here climbing refuses, so he can't go on, fight or buy on his layer while the sweep
    // lasts.
    climb["BaseInfo"].set("Mode", EPataStateType::SaoDang);
    climb.set("SaoDangInfo", {{"SaoDangInfo", {{"Index", Step::GetAward}, {"AwardList", runs}}}});
    return whole(player);
});

static void requireTurned(const Value& cards) {
    if (!cards["BrandList"].size()) refuse(EErrorCode::ConditionNotMet);
}

static Answer sweepOn(MSG_ID::WS_Pata_SaoDangNext_Req, [](Player& player, const Value&) -> Value {
    Value climb = climbOf(player), left = stepOf(player);
    int step = left["Index"].num();
    if (step == Step::Brand) requireTurned(left["TurnBrandInfo"]);
    // After the awards come buffs, or cards if no buff layer was swept; after buffs come cards,
    // however many buff layers remain. With nothing to offer, or once at the cards, the sweep ends
    // below.
    if ((step == Step::GetAward && offerBuffs(climb, layerOf(climb))) || (step != Step::Brand && offerCards(climb, layerOf(climb))))
        return whole(player);
    climb["BaseInfo"].set("Mode", EPataStateType::Normal);
    climb.set("SaoDangInfo", Value::record());
    // With a best of 40 he swept up to 35 and now stands on 36.
    reach(player, climb["BaseInfo"]["TodaySaoDangLayer"].num() + 1);
    return whole(player);
});

static Answer sweptBuff(MSG_ID::WS_Pata_SaoDangBuyBuff_Req, [](Player& player, const Value& ask) {
    requireAwake(player, EFuncType::Pata);  // a buff bought at night would be gone before the next fight
    // climbing would refuse in the middle of a sweep, so the step is checked instead.
    return buy(player, stepOf(player, Step::Buff)["BuffLayerInfo"]["BuyList"], ask);
});
static Answer nextBuffs(MSG_ID::WS_Pata_SaoDangBuyBuffNext_Req, [](Player& player, const Value&) -> Value {
    int layer = stepOf(player, Step::Buff)["BuffLayerInfo"]["Layer"].num();
    // On the last buff layer this refuses and the offers stay; sweepOn leads on from there.
    if (!offerBuffs(climbOf(player), layer)) refuse(EErrorCode::ConditionNotMet);
    return pataInfo(player);
});

static Answer sweptCard(MSG_ID::WS_Pata_SaoDangTurnBrand_Req, [](Player& player, const Value& ask) -> Value {
    Value cards = stepOf(player, Step::Brand)["TurnBrandInfo"];
    // A request meant for the previous layer's cards must not turn one of these.
    if (ask["Layer"].num() != cards["Layer"].num()) refuse(EErrorCode::InvalidId);
    return turn(player, cards, ask["Index"].num());
});
static Answer nextCards(MSG_ID::WS_Pata_SaoDangTurnBrandNext_Req, [](Player& player, const Value&) -> Value {
    Value cards = stepOf(player, Step::Brand)["TurnBrandInfo"];
    requireTurned(cards);
    if (!offerCards(climbOf(player), cards["Layer"].num())) refuse(EErrorCode::ConditionNotMet);
    return whole(player);
});

// The first card of a layer is free. Of a sweep he is owed one for each layer at whose cards he hasn't been.
static Owed unturned("定军山", [](Player& player) {
    std::vector<Award> left;
    Value climb = climbOf(player), step = climb["SaoDangInfo"]["SaoDangInfo"];
    auto turnFirst = [&](const Value& cards) {
        // Picks one prize of a layer where no card was turned; where one was, nothing is owed.
        if (!cards["BrandList"].size()) left.push_back(awardsOf(cards["AwardList"]).at(size_t(roll(0, PataCards - 1))));
    };
    if (climb["BaseInfo"]["Mode"].num() == EPataStateType::Normal) {
        if (typeOf(layerOf(climb)) == EPataLayerType::Award) turnFirst(climb["AwardLayerInfo"]["AwardLayerInfo"]);
        return left;
    }
    // If the sweep hasn't come to the cards yet, each award layer from his own up to the limit is
    // owed.
    int layer = layerOf(climb);
    // The cards on show count as they were drawn, and the search goes on above them. The layers
    // before had a card turned, or nextCards wouldn't have let him pass.
    if (step["Index"].num() == Step::Brand) {
        turnFirst(step["TurnBrandInfo"]);
        layer = step["TurnBrandInfo"]["Layer"].num();
    }
    while ((layer = sweptAbove(climb, EPataLayerType::Award, layer))) turnFirst(drawCards(layer));
    return left;
});

void server::climbTower(Player& player, int layer) {
    // Reckoned before the record is replaced, while the old best is still known.
    player.did("TowerLayer", layer - bestLayer(player));
    // The new record has no Done and no Taken, so no finished layer is credited later and the
    // score awards count as not taken.
    player.data.set("Tower", {{"BestLayer", layer}, {"TotalScore", layer * 70}});
    // Without BaseInfo the next climbOf starts at layer 1 again, with a sweep limit that follows
    // from the new best.
    player.today("Tower").remove("BaseInfo");
}
