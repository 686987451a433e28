// Bosses that a player comes upon in the campaign, and that he and his friends wear down together. The world keeps each under its finder
// and its form, with the attacks that each player has used. Friends among the people find some too, and finish what he can't.
#include "friends.h"
#include "mail.h"
#include "rules/common/usable.h"
#include "rules/friends/qoFriendBossTable.h"
#include "rules/hero/qoHeroTable.h"
#include "server/heroes/boxes.h"
#include "server/heroes/heroes.h"
#include "server/host/Watch.h"
#include "server/host/locks.h"
#include "server/host/times.h"
#include "server/host/weights.h"
#include "server/people/battles.h"
#include "server/people/fights.h"
#include "server/people/others.h"
#include <algorithm>
#include <cmath>

static constexpr FightMode bossFight{.name = "FriendBoss", .seeded = false};

constexpr int attacks = 5, findChance = 40, strongChance = 200;  // the chances per mille: of a level won, of a boss found

// People find one for each of their friends, of his level.
static std::string keyOf(const Player& hunter, int finder, int degree) {
    return std::to_string(finder) + ":" + std::to_string(degree) + (isPerson(finder) ? ":" + std::to_string(hunter.id()) : "");
}
static Value bossOf(const Player& hunter, int finder, int degree) { return shared("FriendBosses")[keyOf(hunter, finder, degree)]; }
static const FriendBossForm& formOf(const Value& boss) { return qoFriendBossTable[boss["Level"].num()].form(boss["BossDegree"].num()); }
static double durationOf(const Value& boss) { return std::max(formOf(boss).time, 1); }  // the next one comes after it
static bool stays(const Value& boss) { return boss["EndTm"].real() > serverTime(); }
static bool lives(const Value& boss) { return stays(boss) && !boss["Killed"].flag(); }
static int highestLevel() { return lastRow(qoFriendBossTable, "config/friendBoss").level; }
static bool mayHunt(Player& player) { return hasOpened(player, EFuncType::FriendsBoss) && highestLevel() > 0; }

static bool isFought(const Value& boss) {  // by somebody whose result is still to come: no other takes its place until then
    for (auto [hunter, fights] : boss["Fights"].fields()) {
        Value fight = bossFight.pending(*playerOf(Value(hunter).num())), foe = fight["Boss"];
        bool isHis = foe["BossRoleId"] == boss["BossRoleId"] && foe["BossDegree"] == boss["BossDegree"] && foe["EndTm"] == boss["EndTm"];
        if (isHis && serverTime() < fight["Tm"].real() + LongestFight) return true;
    }
    return false;
}

static Value seenBy(const Player& player, const Value& boss) {
    Value finder = summaryOf(boss["BossRoleId"].num());
    Value entry = {
        {"BossTid", formOf(boss).templateId},
        {"FightCount", boss["Fights"][player.id()].num()},
        {"TotalFightCount", attacks},
        {"RoleName", finder["RoleName"]},
        {"RoleLevel", finder["Level"]},
        {"RoleHeadIcon", finder["HeadId"]},
        {"HeadBorderId", finder["HeadBorderId"]}};
    for (auto* field : {"BossRoleId", "BossDegree", "Level", "HpPercent", "EndTm", "Killed", "KillerId", "KillerName"})
        entry.set(field, boss[field]);
    return entry;
}

// ---- Finding them

static Value appear(const Player& player, int finder, int degree, int health) {
    int level = std::clamp(player.level(), 1, highestLevel());
    Value boss = {{"BossRoleId", finder},      {"BossDegree", degree}, {"Level", level}, {"HpPercent", health},
                  {"Fights", Value::record()}, {"Killed", 0},          {"KillerId", 0},  {"KillerName", ""}};
    boss.set("EndTm", serverTime() + durationOf(boss));
    shared("FriendBosses").set(keyOf(player, finder, degree), boss);
    return boss;
}

static void discover(Player& player) {
    int degree = luck(strongChance) ? 2 : 1;
    if (Value last = bossOf(player, player.id(), degree); lives(last) || isFought(last)) return;
    Value boss = appear(player, player.id(), degree, 100);
    std::vector<int> told = friendsOf(player);
    told.push_back(player.id());
    for (int id : told)
        if (auto one = playerOf(id); one && mayHunt(*one))
            one->push(MSG_ID::WS_FriendsBoss_GetBossInfo_Ack, {{"BossInfo", seenBy(*one, boss)}});
}

static Settle roam([](Player& player) {
    int won = player.done("NormalLevel") + player.done("EliteLevel") + player.done("NightmareLevel"),
        since = won - player.data["LevelsRoamed"].num();
    if (since <= 0) return;
    player.data.set("LevelsRoamed", won);
    if (mayHunt(player) && luck(findChance * std::min(since, 10))) discover(player);
});

namespace {
struct Find {
    int finder, degree;
    double when;
};
}

// His first three friends among the people always have one at bay; the next comes when its time is over.
static std::vector<Find> nextFinds(Player& player) {
    std::vector<Find> finds;
    if (!player.data["Friends"].size() || !mayHunt(player)) return finds;
    for (Value bond : player.data["Friends"]) {
        int finder = bond["Id"].num(), degree = finds.size() == 1 ? 2 : 1;
        if (!isPerson(finder) || finds.size() == 3) continue;
        Value last = glance("FriendBosses")[keyOf(player, finder, degree)];
        double when =
            !last            ? 0
            : stays(last)    ? last["EndTm"].real()
            : isFought(last) ? Never
                             : lastOf(last["EndTm"].real(), durationOf(last));
        finds.push_back({finder, degree, when});
    }
    return finds;
}

static Due peopleFind(
    [](Player& player) {
        double next = Never;
        for (auto& find : nextFinds(player)) next = std::min(next, find.when);
        return next;
    },
    [](Player& player) {
        for (auto& find : nextFinds(player))
            if (isNow(find.when)) appear(player, find.finder, find.degree, roll(30, 95));
    });

static Value offered(Player& player) {
    Value list = Value::list();
    if (!mayHunt(player)) return {{"BossInfo", {{"BossList", list}}}};
    std::vector<int> finders = friendsOf(player);
    finders.insert(finders.begin(), player.id());
    for (int finder : finders)
        for (int degree : {2, 1})
            if (lives(bossOf(player, finder, degree))) list.add(seenBy(player, bossOf(player, finder, degree)));
    return {{"BossInfo", {{"BossList", list}}}};
}

static Answer getInfo(MSG_ID::WS_FriendsBoss_GetInfo_Req, [](Player& player, const Value&) { return offered(player); });
static Value offeredToHunter(Player& player) { return mayHunt(player) ? offered(player) : Value(); }
static Watch watched({.fetch = MSG_ID::WS_FriendsBoss_GetInfo_Req, .view = offeredToHunter, .pace = Watch::FromArrival});

// ---- A fight

// He both lasts longer and strikes harder by it. Before level 35 a player's heroes are few and hardly equipped, so he is weaker too.
static double strengthOf(const FriendBossForm& form, int level) {
    constexpr double Grown = 35;
    return std::sqrt(form.difficult) * std::pow(std::min(level / Grown, 1.0), 1.5);
}

static void leaveToFriends(Player& player, const Value& boss) {  // they come when his own last fight must be over
    Value left = {{"NextTm", serverTime() + LongestFight}};
    for (auto* field : {"BossRoleId", "BossDegree", "EndTm"}) left.set(field, boss[field]);
    player.list("BossesLeft").add(left);
}

static Answer start(MSG_ID::WS_FriendsBoss_FightStart_Req, [](Player& player, const Value& ask) -> Value {
    constexpr int BossGone = 3863;
    int finder = ask["BossRoleId"].num();
    Value boss = bossOf(player, finder, ask["LevelIndex"].num());
    requireOpen(player, EFuncType::FriendsBoss);
    if (finder != player.id() && !std::ranges::count(friendsOf(player), finder)) refuse(EErrorCode::InvalidId);
    if (!lives(boss)) refuse(BossGone);
    if (boss["Fights"][player.id()].num() >= attacks) refuse(EErrorCode::NotEnoughCount);
    auto& form = formOf(boss);
    int level = boss["Level"].num();
    Value order = battle(player, {lineup(player)}, {wave({{form.templateId, level, form.index, strengthOf(form, level), true}})});
    grow(boss["Fights"], std::to_string(player.id()));
    if (boss["Fights"][player.id()].num() == attacks) leaveToFriends(player, boss);
    bossFight.open(player, order, {{"Boss", Value::parse(boss.json())}});
    return bossFight.tellAgain(player, {{"BattleInfo", order}});
});

static double healthAfter(const Value& boss, double wound) {  // to the hundredth, so that nothing is left of what has been used up
    return std::max(std::round((boss["HpPercent"].real() - wound) * 100) / 100, 0.0);
}

// Its finder and all who have fought it get their share by mail.
static void fall(int killer, Value boss) {
    auto& form = formOf(boss);
    std::string name = summaryOf(killer)["RoleName"].text();
    auto news = [&](int reader) {
        return "首领" + qoHeroTable[form.templateId].name + "已被" + (reader == killer ? "主公" : name) + "击杀。\n";
    };
    boss.set("Killed", 1);
    boss.set("KillerId", killer);
    boss.set("KillerName", name);
    if (auto finder = playerOf(boss["BossRoleId"].num()))
        sendMail(*finder, "首领发现奖励", news(finder->id()) + "多亏主公探得它的踪迹，些许谢礼，请笑纳。", form.discoveryAward);
    for (auto [id, fights] : boss["Fights"].fields())
        sendMail(*playerOf(Value(id).num()), "首领参与奖励", news(Value(id).num()) + "主公同往讨伐，功不可没，这是您应得的一份。",
                 form.participationAward);
}

static Answer result(MSG_ID::WS_FriendsBoss_FightResult_Req, [](Player& player, const Value& ask) -> Value {
    Value foe = bossFight.close(player, ask)["Boss"], boss = bossOf(player, foe["BossRoleId"].num(), foe["BossDegree"].num());
    bool isGone = boss["EndTm"] != foe["EndTm"];  // and another has taken his place: the fight still pays, but hurts nobody
    if (isGone) {
        boss = foe;
        sendMail(player, "好友首领", "主公鏖战之时，首领已经离去，此战的伤害不再计入。");
    }
    player.did("FriendBoss");
    double wound = std::clamp(ask["HpPercent"].real(), 0.0, 100.0), left = healthAfter(boss, wound);
    bool kills = left <= 0 && !boss["Killed"].flag() && !isGone;
    std::vector<Award> awards;
    if (wound > 0) awards = formOf(boss).victoryAward;
    if (kills) awards.insert(awards.end(), formOf(boss).killAward.begin(), formOf(boss).killAward.end());
    player.gain(awards);
    boss.set("HpPercent", left);
    if (kills) fall(player.id(), boss);
    if (kills || isGone) player.push(MSG_ID::WS_FriendsBoss_GetInfo_Ack, offered(player));
    return {{"BossInfo", seenBy(player, boss)}, {"Result", int(kills)}, {"AwardList", awardList(summed(awards))}};
});

// ---- What he has left to his friends among the people: they strike every quarter of an hour, the harder the more they are

static bool friendsStrike(Player& player, const Value& left) {  // whether they will come again
    Value boss = bossOf(player, left["BossRoleId"].num(), left["BossDegree"].num());
    std::vector<int> friends = friendsOf(player);
    std::erase_if(friends, [](int id) { return !isPerson(id); });
    if (friends.empty() || !lives(boss) || boss["EndTm"] != left["EndTm"]) return false;
    if (isFought(boss)) return true;  // by another player
    boss.set("HpPercent", healthAfter(boss, double(friends.size()) * roll(5, 15) / 10));
    if (!boss["HpPercent"].flag()) fall(anyOf(friends), boss);
    return lives(boss);
}

static Due help(
    [](Player& player) {
        double next = Never;
        for (Value left : player.data["BossesLeft"]) next = std::min(next, left["NextTm"].real());
        return next;
    },
    [](Player& player) {
        Value all = player.list("BossesLeft");
        for (int i = all.size(); i-- > 0;)
            if (Value left = all[i]; isNow(left["NextTm"].real())) {
                left.set("NextTm", left["NextTm"].real() + LongestFight);
                if (!friendsStrike(player, left)) all.remove(i);
            }
    });
