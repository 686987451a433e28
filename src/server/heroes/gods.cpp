// The god weapon. Its level, star and the levels of its skills are the player's: they go over to whichever weapon he takes.
#include "base/lists.h"
#include "heroes.h"
#include "rules/bag/qoItemTable.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/gods/godRules.h"
#include "rules/gods/qoGodTables.h"
#include "server/host/Watch.h"
#include "server/modes/campaign.h"
#include <algorithm>
#include <cmath>

using namespace godRules;

static bool isOpen(const Value& info, int god) { return holds(info["GodList"], god); }

// What follows from his campaign, and from the weapon, its level and its star.
static void complete(Player& player, Value info) {
    // Opens each weapon that has no condition, or whose last campaign level in the named set has
    // stars. Those he has already are skipped, so none is listed twice.
    for (auto& god : qoGodBaseTable) {
        if (isOpen(info, god.id) || (god.open && !starsOf(player, qoForceSetTable.getLastLevelId(god.open)))) continue;
        info["GodList"].add(god.id);
    }
    // A player without a weapon gets the first open one. This has to follow the loop above, which
    // fills the list.
    if (!info["GodId"].num()) {
        info.set("GodId", info["GodList"][0]);
        info.set("Level", 1);
        info.set("Exp", 0);
        info.set("Star", 1);
    }
    Value skills = Value::list();
    for (int skill : qoGodBaseTable[info["GodId"].num()].skills) {
        int slot = skills.size() + 1;
        // The old entry is taken by slot, not by skill id. That is how level and bless pass to the
        // matching skill of another weapon.
        Value had = info["SkillList"][slot - 1];
        // The star decides how many slots are open. With star 2, slots 1 and 2 have at least level
        // 1, and the third stays at 0, which the skill upgrade refuses.
        skills.add({{"Index", slot},
                    {"SkillId", skill},
                    {"Level", slot <= info["Star"].num() ? std::max(had["Level"].num(), 1) : 0},
                    {"Bless", had["Bless"].num()}});
    }
    info.set("SkillList", skills);
    info.set("Power", std::ceil(getGodPower(info["Level"].num(), info["Star"].num())));
}

static Value godOf(Player& player) {
    Value info = player.own("GodInfo");
    // The list must exist before complete adds to it. Every call completes the record again, so
    // handlers only change the basic fields and let told bring skills and power into line.
    if (!info["GodList"]) info.set("GodList", Value::list());
    complete(player, info);
    return info;
}
static Block block("GodInfo", godOf);
static Watch watched({.block = "GodInfo", .toldBy = {"WS_God_"}});

static Value told(Player& player) { return {{"GodInfo", godOf(player)}}; }

static Answer change(MSG_ID::WS_God_Change_Req, [](Player& player, const Value& ask) {
    Value info = godOf(player);
    if (!isOpen(info, ask["GodId"].num())) refuse(EErrorCode::InvalidId);
    info.set("GodId", ask["GodId"].num());
    return told(player);
});

// ---- Levels

static double totalExp(const Value& info) { return getCurLevelAllExp(info["Level"].num()) + info["Exp"].real(); }

static Value growing(Player& player) {
    Value info = godOf(player);
    if (info["Level"].num() >= getGodMaxLevel(player.level())) refuse(EErrorCode::MaxLevel);
    return info;
}

// Takes no more of them than its highest level needs. One that is just full is left at once, or the last stone would seem lost.
static int feed(Player& player, Value info, const qoItemRecord& stone, int count) {
    int most = getGodMaxLevel(player.level());
    // Nothing is paid in this case, so fastUpgrade can offer every kind of stone in turn and the
    // ones not needed are left alone.
    if (info["Level"].num() >= most || !count) return 0;
    // Rounded up, since part of a stone can't be used: 950 missing at 100 a stone takes 10.
    double needed = std::ceil((getCurLevelAllExp(most) - totalExp(info)) / stone.virtualValue);
    count = std::min(count, std::max(int(needed), 1));
    player.pay({ECommonAwardType::Item, stone.id, count});
    double total = totalExp(info) + double(count) * stone.virtualValue;
    int level = getLevelByexp(total + 1, most);
    info.set("Level", level);
    // Experience beyond what the level can hold is cut off, which matters at the highest level,
    // where a surplus can't carry over.
    info.set("Exp", std::min(total - getCurLevelAllExp(level), double(getCurLevelMaxExp(level))));
    return count;
}

static Answer upgrade(MSG_ID::WS_God_Upgrade_Req, [](Player& player, const Value& ask) {
    Value info = growing(player);
    auto* stone = qoItemTable.find(ask["ItemTid"].num());
    // An id without a record is no member of the list either, so it is refused before the pointer
    // is used.
    if (!std::ranges::count(qoItemTable.getGodLevelUpItems(), stone) || ask["Count"].num() < 1) refuse(EErrorCode::InvalidId);
    // Reports the stones really used, which may be fewer than he asked to spend.
    player.did("GodUpgrade", feed(player, info, *stone, ask["Count"].num()));
    return told(player);
});

static Answer fastUpgrade(MSG_ID::WS_God_FastUpgrade_Req, [](Player& player, const Value&) {
    Value info = growing(player);
    int fed = 0;
    for (auto* stone : qoItemTable.getGodLevelUpItems())
        fed += feed(player, info, *stone, player.count({ECommonAwardType::Item, stone->id}));
    if (!fed) refuse(EErrorCode::NotEnoughItem);
    player.did("GodUpgrade", fed);
    return told(player);
});

// ---- Stars and skills

static void pay(Player& player, const Price& price) { player.pay(std::vector{price.stones, price.gold}); }

static Answer star(MSG_ID::WS_God_UpgradeStar_Req, [](Player& player, const Value&) {
    Value info = godOf(player);
    if (info["Star"].num() >= getGodMaxStar()) refuse(EErrorCode::MaxLevel);
    // Priced by the present star, so it comes before the growth. told then opens the slot that
    // belongs to the new star.
    pay(player, starPrice(info["Star"].num()));
    grow(info, "Star");
    player.did("GodStarUp");
    return told(player);
});

static Answer skill(MSG_ID::WS_God_UpgradeSkill_Req, [](Player& player, const Value& ask) {
    Value info = godOf(player), entry = info["SkillList"].find("Index", ask["Index"].num());
    int level = entry["Level"].num();
    // Level 0 means that the star hasn't opened this slot yet. An index without an entry ends here
    // too.
    if (level < 1) refuse(EErrorCode::InvalidId);
    if (level >= getGodMaxSkillLevel()) refuse(EErrorCode::MaxLevel);
    if (info["Level"].num() < getSkillUpNeedLv(level + 1)) refuse(EErrorCode::NotEnoughLevel);
    pay(player, skillPrice(level));
    auto& step = qoGodSkillUpgradeTable[level];
    // Full bless succeeds without a roll. Otherwise the rate is turned into thousandths, rounded
    // so that a product just below a whole number isn't cut down.
    bool succeeds = entry["Bless"].num() >= FullBless || luck(int(std::lround(step.successrate * 1000)));
    grow(entry, "Level", succeeds);
    // Each failure adds the step's bless up to FullBless, so a long run of failures ends in a sure
    // success, which starts the count again.
    entry.set("Bless", succeeds ? 0 : std::min(entry["Bless"].num() + step.bless, FullBless));
    player.did("GodSkillUp");
    Value answer = told(player);
    answer.set("UpgradeState", int(succeeds));
    return answer;
});
