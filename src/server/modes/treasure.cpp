// Treasure hunts in the chapters of the campaign.
#include "campaign.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/common/constants.h"
#include "rules/hero/qoHeroTable.h"
#include "server/heroes/boxes.h"
#include "server/host/Watch.h"
#include <algorithm>

// Spends treasure maps for drawn awards and hands out the three boxes that a chapter's count of
// hunts opens. A request first passes treasureOf, which checks the chapter and its stars. Then
// hunt or the box handler changes the chapter's record under "Hunts", and found gains the awards
// and answers with the state as it stands after the change. That record is made with zeros when it
// is first asked for, and what is set on the returned value is meant to land in the player's data.
// So the record has to be changed before found is called.
static Value huntsOf(Player& player, int force) {  // Count, and the boxes that he has taken
    Value all = player.own("Hunts");
    if (!all[force]) all.set(std::to_string(force), {{"Count", 0}, {"Taken", Value::list({0, 0, 0})}});
    return all[force];
}

// Gives -1 for a box already taken, 1 for one that may be opened and 0 for one still out of reach.
// With box1Times at 10, a Count of 9 gives 0 and a Count of 10 gives 1.
static int boxState(Player& player, const qoTreaSureRecord& treasure, int box) {
    int need = box == 1 ? treasure.box1Times : box == 2 ? treasure.box2Times : treasure.box3Times;
    Value hunts = huntsOf(player, treasure.chapterId);
    return hunts["Taken"][box - 1].num() ? -1 : hunts["Count"].num() >= need;
}

static Value info(Player& player) {
    Value records = Value::list();
    for (auto& treasure : qoTreaSureTable)
        records.add({{"ForceId", treasure.chapterId},
                     {"Box1State", boxState(player, treasure, 1)},
                     {"Box2State", boxState(player, treasure, 2)},
                     {"Box3State", boxState(player, treasure, 3)},
                     {"MagnifierCount", huntsOf(player, treasure.chapterId)["Count"]}});
    return {{"RecordList", records}};
}
static Block block("TreasureInfo", info);
static Answer told(MSG_ID::WS_Treasure_GetInfo_Req, [](Player& player, const Value&) -> Value { return {{"TreasureInfo", info(player)}}; });
static Watch watched({.fetch = MSG_ID::WS_Treasure_GetInfo_Req, .toldBy = {"WS_Treasure_"}});

static const qoTreaSureRecord& treasureOf(Player& player, const Value& ask) {
    auto* treasure = qoTreaSureTable.find(ask["ForceId"].num());
    // The lines below use the record straight away, so they count on refuse not coming back.
    if (!treasure) refuse(EErrorCode::InvalidId);
    if (!starsOf(player, treasure->levelId)) refuse(EErrorCode::ConditionNotMet);
    return *treasure;
}

static Value found(Player& player, const std::vector<Award>& awards) {
    player.gain(awards);
    return {{"TreasureInfo", info(player)}, {"AwardList", awardList(awards)}};
}

// What the tutorial goes on with: a third hero in fragments, and the tallies for a first rise in quality.
static std::vector<Award> firstFind() {
    constexpr int ladyGan = 2008, tally = 2020601;
    int fragments = int(qoHeroTable.getHeroStarUpNeedFrag(ladyGan, qoHeroTable[ladyGan].star));
    return {{ECommonAwardType::HeroFrag, ladyGan, fragments}, {ECommonAwardType::Item, tally, 2}};
}

static Value hunt(Player& player, const qoTreaSureRecord& treasure, int count, const std::vector<Award>& sets) {
    player.pay({ECommonAwardType::Item, TreasureMap, count});
    Value hunts = huntsOf(player, treasure.chapterId);
    // Count has to be read before it is raised below, or the first find would never come. A first
    // request for ten hunts in chapter 1 gets it once, ahead of its ordinary draws.
    std::vector<Award> awards = treasure.chapterId == 1 && !hunts["Count"].num() ? firstFind() : std::vector<Award>();
    hunts.set("Count", hunts["Count"].num() + count);
    player.did("Treasure", count);
    // A set with 2 rounds is drawn from 20 times in a request for 10 hunts.
    for (int i = 0; i < count; i++)
        for (auto& [set, rounds, unused, quality] : sets)
            for (int round = 0; round < rounds; round++) draw(set, awards);
    return found(player, awards);
}

static Answer one(MSG_ID::WS_Treasure_Start_Req, [](Player& player, const Value& ask) {
    auto& treasure = treasureOf(player, ask);
    return hunt(player, treasure, 1, treasure.randAward);
});
static Answer many(MSG_ID::WS_Treasure_TenStart_Req, [](Player& player, const Value& ask) {
    auto& treasure = treasureOf(player, ask);
    int count = ask["Count"].num();
    // Any number from 1 to 1000 will do, not just ten; it also bounds the draws that hunt makes.
    if (count < 1 || count > 1000) refuse(EErrorCode::InvalidId);
    if (player.vip() < TREASURE_TEN_VIP_LIMIT) refuse(EErrorCode::NotEnoughVipLevel);
    return hunt(player, treasure, count, treasure.randAward);
});
static Answer fast(MSG_ID::WS_Treasure_FastStart_Req, [](Player& player, const Value& ask) {
    auto& treasure = treasureOf(player, ask);
    if (player.vip() < TREASURE_FAST_VIP_LIMIT) refuse(EErrorCode::NotEnoughVipLevel);
    // Goes no further than the third box needs. With box3Times 50, a Count of 42 and 30 maps it
    // makes 8 hunts; past the third box the difference is 0 or less and is refused below.
    int count = std::min(
        treasure.box3Times - huntsOf(player, treasure.chapterId)["Count"].num(), player.count({ECommonAwardType::Item, TreasureMap}));
    if (count < 1) refuse(EErrorCode::ConditionNotMet);
    return hunt(player, treasure, count, treasure.randAward2);
});

static Answer box(MSG_ID::WS_Treasure_GetBoxAward_Req, [](Player& player, const Value& ask) {
    auto& treasure = treasureOf(player, ask);
    int box = ask["BoxIndex"].num();
    if (box < 1 || box > 3) refuse(EErrorCode::InvalidId);
    if (boxState(player, treasure, box) < 0) refuse(EErrorCode::AwardAlreadyGain);
    if (!boxState(player, treasure, box)) refuse(EErrorCode::ConditionNotMet);
    // The list is built anew with this box marked: taking box 2 turns 1, 0, 0 into 1, 1, 0.
    Value taken = Value::list();
    for (int i = 1; i <= 3; i++) taken.add(i == box ? 1 : huntsOf(player, treasure.chapterId)["Taken"][i - 1].num());
    huntsOf(player, treasure.chapterId).set("Taken", taken);
    return found(player, box == 1 ? treasure.box1Award : box == 2 ? treasure.box2Award : treasure.box3Award);
});
