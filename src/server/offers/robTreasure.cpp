// The treasure raid, which here always runs, a week at a time. Draws and boxes count anew each morning; luck stays until it has
// brought something rare.
#include "server/heroes/heroes.h"
#include "server/host/Owed.h"
#include "server/host/calendar.h"

using Type = ECommonAwardType;
// Claimed is both the mark stored for an opened box and the State sent to the client.
static constexpr int ActId = 5234, OnceCost = 60, FiveCost = 270, VipLimit = 4, MaxLucky = 200, Claimed = 2;

// Weights are relative to each other, and rare decides how luck acts on them. A lamp's position
// plus one is the Index in the answer to a draw, so the order here is the order the client sees.
static constexpr struct Lamp {
    Award award;
    int weight;
    bool rare = false;
} lamps[] = {{{Type::Hero, 3008, 1}, 2, true}, {{Type::Gold, -1, 50000}, 120},         {{Type::Item, 2040301, 5}, 100},
             {{Type::Item, 2040501, 10}, 90},  {{Type::Item, 3050401, 1}, 10, true},   {{Type::Food, -1, 30000}, 120},
             {{Type::Item, 2041501, 10}, 100}, {{Type::HeroFrag, 2011, 10}, 12, true}, {{Type::Item, 2040401, 20}, 100},
             {{Type::Item, 2042101, 2}, 80},   {{Type::Item, 2041701, 5}, 80},         {{Type::Item, 3050006, 1}, 6, true},
             {{Type::Item, 2030001, 20}, 100}, {{Type::Item, 3030201, 2}, 80}};

static constexpr struct Chest {
    int draws;
    Award awards[2];
} chests[] = {{10, {{Type::Gold, -1, 100000}, {Type::Item, 2040301, 10}}},
              {30, {{Type::Item, 2040501, 30}, {Type::Item, 3040301, 1}}},
              {60, {{Type::Item, 2042201, 10}, {Type::Item, 3040600, 3}}},
              {100, {{Type::Item, 3052401, 8}, {Type::Item, 3050401, 1}}},
              {150, {{Type::Item, 3050006, 1}, {Type::Item, 3060501, 1}}}};

static Owed unopened("限时夺宝", [](Player& player) {
    Value today = player.today("RobTreasure");
    std::vector<Award> left;
    // Boxes are keyed from 1 in today's record, as chest writes them, so the index runs beside the
    // loop.
    for (int index = 1; auto& [draws, awards] : chests) {
        if (today["Draws"].num() >= draws && !today[index]) left.insert(left.end(), std::begin(awards), std::end(awards));
        index++;
    }
    return left;
});

static Value raidOf(Player& player) {
    Value today = player.today("RobTreasure"), items = Value::list(), boxes = Value::list();
    for (auto& lamp : lamps) items.add({{"Item", awardList({lamp.award})[0]}, {"Rare", int(lamp.rare)}});
    for (auto& [draws, awards] : chests) {
        // Taken before the box is added, so the first one gets 1, the key under which its mark is
        // stored.
        int index = boxes.size() + 1;
        boxes.add({{"Index", index}, {"NeedTm", draws}, {"State", today[index].num()}, {"AwardList", awardList({awards[0], awards[1]})}});
    }
    // Rounds down to a multiple of seven: on day 17 the week began on day 14 and ends as day 21
    // starts.
    int week = serverDay() / 7 * 7;
    Value info = baseInfoOf({{"Title", "限时夺宝"}, {"Content", "花费钻石夺宝，幸运值满时必得珍品。夺宝次数还能开启宝箱。"}},
                            startOfDay(week), startOfDay(week + 7));
    return Value::list({Value{
        {"ActId", ActId},
        {"OnceCost", OnceCost},
        {"FiveCost", FiveCost},
        {"VipLimit", VipLimit},
        {"MaxLucky", MaxLucky},
        {"LuckyValue", player.data["RobLuck"].num()},
        {"TotalTimes", today["Draws"].num()},
        {"ItemList", items},
        {"BoxsState", boxes},
        {"GmBaseInfo", info}}});
}
static Block raid("ActivityGm.RobTreasure", raidOf);

// Luck makes rare lamps up to twice as likely; when it is full, only they are left.
static int drawLamp(int luck) {
    // One pass draws by weight: each lamp replaces the choice so far with a chance of its weight
    // out of the total up to it, which leaves every lamp its fair share in the end.
    int drawn = 0, total = 0;
    for (int i = 0; i < int(std::size(lamps)); i++) {
        // Scaling by MaxLucky keeps the sums whole. At luck 100 a rare weight of 2 becomes 600 and
        // a common 120 becomes 24000; at 200 the rare one is 800 and the common ones 0.
        int weight = lamps[i].weight * (lamps[i].rare ? MaxLucky + luck : luck < MaxLucky ? MaxLucky : 0);
        total += weight;
        // The weight is tested first so that a lamp worth 0 cannot be drawn.
        if (weight > 0 && roll(1, total) <= weight) drawn = i;
    }
    return drawn;
}

static Answer rob(MSG_ID::WS_ActivityGm_RobTreasure_Req, [](Player& player, const Value& ask) -> Value {
    int kind = ask["Type"].num(), count = kind == ERobTreasureType::Five ? 5 : 1;
    if (ask["ActId"].num() != ActId || (kind != ERobTreasureType::Single && kind != ERobTreasureType::Five)) refuse(EErrorCode::InvalidId);
    if (player.vip() < VipLimit) refuse(EErrorCode::NotEnoughVipLevel);
    player.pay({Type::Diamond, 0, count == 1 ? OnceCost : FiveCost});
    Value drawn = Value::list();
    for (int i = 0; i < count; i++) {
        // Luck is read anew for each draw, so a rare lamp in the middle of five resets it for
        // those that follow.
        int luck = player.data["RobLuck"].num(), lamp = drawLamp(luck);
        // From 0, a hundred draws without a rare lamp bring luck to 200. The next draw must then
        // be rare and sets it back, so it does not climb past MaxLucky.
        player.data.set("RobLuck", lamps[lamp].rare ? 0 : luck + 2);
        player.gain(lamps[lamp].award);
        drawn.add({{"Index", lamp + 1}, {"Item", awardList({lamps[lamp].award})[0]}});
    }
    // Counted before raidOf builds the answer, which then shows the new total towards the boxes.
    grow(player.today("RobTreasure"), "Draws", count);
    return {{"RobTreasure", raidOf(player)}, {"ItemList", drawn}};
});

static Answer chest(MSG_ID::WS_ActivityGm_GetRobTreasureBox_Req, [](Player& player, const Value& ask) -> Value {
    int index = ask["Index"].num();
    Value today = player.today("RobTreasure");
    // The index is checked before it is used on chests, which counts from 0 while the client
    // counts from 1.
    if (ask["ActId"].num() != ActId || index < 1 || index > int(std::size(chests))) refuse(EErrorCode::InvalidId);
    if (today[index]) refuse(EErrorCode::AwardAlreadyGain);
    if (today["Draws"].num() < chests[index - 1].draws) refuse(EErrorCode::ConditionNotMet);
    // Marked under today's record, so the same box can be opened again on another day.
    today.set(std::to_string(index), Claimed);
    for (auto& award : chests[index - 1].awards) player.gain(award);
    return {{"RobTreasure", raidOf(player)}};
});
