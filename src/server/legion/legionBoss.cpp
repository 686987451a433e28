// The legion's bosses: a chain that its members wear down together. They come back on Tuesday, Thursday and Saturday mornings:
// all of them on the first such day of a month, else only the hardest that has been fought since then.
#include "legionHall.h"
#include "rules/common/constants.h"
#include "server/heroes/boxes.h"
#include "server/host/locks.h"
#include "server/people/battles.h"
#include "server/people/fights.h"
#include "server/social/mail.h"
#include "server/social/notices.h"
#include <algorithm>
#include <chrono>
#include <cmath>
#include <fmt/core.h>

static constexpr FightMode bossFight{"LegionBoss"};

using State = ELegionBossState;
static constexpr double BossHealth = 720;  // times that of a hero, as the battle has it

// ---- The calendar

static std::chrono::sys_days dateOf(int day) { return std::chrono::sys_days(std::chrono::days(day)); }

static int resetDay(int from, int step) {  // that day itself, or the nearest before or after it
    for (int day = from;; day += step) {
        std::chrono::weekday name(dateOf(day));
        if (name == std::chrono::Tuesday || name == std::chrono::Thursday || name == std::chrono::Saturday) return day;
    }
}

static int seasonNow() {  // counts the months, each from its first reset
    std::chrono::year_month_day date(dateOf(resetDay(serverDay(), -1)));
    return int(date.year()) * 12 + int(unsigned(date.month()));
}

// ---- The chain

static int seasonOf(const Legion& legion) { return legion.data["BossSeason"] ? legion.data["BossSeason"].num() : seasonNow(); }

static void fall(Value boss, int season) {
    if (!boss["FirstKillTm"]) boss.set("FirstKillTm", serverTime());
    if (boss["KillSeason"].num() != season) boss.set("KilledBefore", boss["KillSeason"]);
    boss.set("KillSeason", season);
    for (int place = 1; place <= boss["Hurts"].size(); place++)
        if (int member = boss["Hurts"][place - 1]["Id"].num(); !isPerson(member))
            owe(member, "军团首领排名奖励",
                fmt::format("第{}关的首领已被击败，主公的伤害位列第{}名，请查收奖励。", boss["BossId"].num(), place),
                qoLegionBossAwardRankTable[place].rankAward);
}

static void revive(Value boss) {
    boss.set("LeftHp", 100);
    boss.set("Hurts", Value::list());
}

static Value chestsOf(Player& player);

static double endOfBlows(const Legion& legion, int boss = 0) {  // that players still strike at that one, or at any
    double end = 0;
    for (int member : legion.members()) {
        auto* player = isPerson(member) ? nullptr : World::here->glanceAt(member);
        Value blow = player ? player->data["OpenFights"][bossFight.name] : Value();
        if (blow["LegionId"].num() == legion.id() && (!boss || blow["BossId"].num() == boss))
            end = std::max(end, blow["Tm"].real() + LongestFight);
    }
    return end;
}

// When they come back next: not while anybody still strikes at them.
static double returnOf(const Legion& legion) {
    int day = resetDay(serverDay(), -1);
    return legion.data["BossReset"].num() >= day ? Never : std::max(startOfDay(day), endOfBlows(legion));
}

// People leave the newest one to players until he comes back. Then they finish him, and each has the place that his blows have won him.
static void finish(const Legion& legion, Value boss) {
    if (!boss["Hurts"].size() || !boss["LeftHp"].flag() || peopleOf(legion).empty()) return;
    boss.set("LeftHp", 0);
    fall(boss, seasonOf(legion));
}

static Value chainOf(Legion legion) {
    Value bosses = legion.data["Bosses"];
    if (serverTime() < returnOf(legion)) return bosses;
    bool allReturn = legion.data["BossSeason"].num() != seasonNow();
    int hardest = allReturn ? 0 : legion.data["HardestBoss"].num();  // also when he stands whole since his last return
    for (auto& row : qoLegionBossTable) {
        if (!bosses.find("BossId", row.id)) bosses.add({{"BossId", row.id}});
        Value boss = bosses.find("BossId", row.id);
        finish(legion, boss);
        if (allReturn) revive(boss);
        if (boss["Hurts"].size()) hardest = std::max(hardest, row.id);
    }
    if (hardest) revive(bosses.find("BossId", hardest));
    legion.data.set("HardestBoss", hardest);
    legion.data.set("BossReset", resetDay(serverDay(), -1));
    legion.data.set("BossSeason", seasonNow());
    for (int member : legion.members())
        if (auto player = allReturn && !isPerson(member) ? playerOf(member) : nullptr) chestsOf(*player);
    return bosses;
}
static LegionDue reset(returnOf, [](const Legion& legion) { chainOf(legion); });

static State stateOf(const Legion& legion, int id) {
    Value bosses = chainOf(legion), boss = bosses.find("BossId", id);
    if (!boss || id > limitOf(legion, ELegionTechType::LegionBoss)) return State::Locked;
    if (!boss["LeftHp"].flag()) return State::Pass;
    return bosses.find("BossId", id - 1)["LeftHp"].flag() ? State::PreLevelNotPass : State::Fighting;
}

static void sendChests(const Player& player, std::string_view text) {  // of the bosses that fell in his last season here
    std::vector<Award> left;
    Value chests = player.data["Legion"]["Chests"];
    int last = chests["Season"].num();
    for (Value boss : legionOf(player.id()).data["Bosses"])
        if (int id = boss["BossId"].num();
            (boss["KillSeason"].num() == last || boss["KilledBefore"].num() == last) && !holds(chests["Opened"], id))
            left.insert(left.end(), qoLegionBossTable[id].passAward.begin(), qoLegionBossTable[id].passAward.end());
    if (!left.empty()) owe(player.id(), "军团首领未领奖励", text, summed(left));
}

static bool hasNewSeason(const Player& player) {
    int last = player.data["Legion"]["Chests"]["Season"].num();
    return last < seasonNow() && last < seasonOf(glanceAtLegionOf(player));
}

static Value chestsOf(Player& player) {  // that he has opened this season, in whichever legion
    Value own = player.own("Legion");
    if (hasNewSeason(player)) {
        if (own["Chests"]) sendChests(player, "新的赛季已经开始。主公上一赛季尚未开启的宝箱，在此奉上。");
        own.set("Chests", {{"Season", seasonOf(glanceAtLegionOf(player))}, {"Opened", Value::list()}});
    }
    return own["Chests"]["Opened"];
}

void server::leaveBosses(Player& player) {
    Value opened = chestsOf(player);
    sendChests(player, "主公在原军团尚未开启的宝箱，在此奉上。");
    Legion legion = legionOf(player.id());
    for (Value boss : legion.data["Bosses"])
        if (boss["KillSeason"].num() == seasonOf(legion) && !holds(opened, boss["BossId"].num())) opened.add(boss["BossId"]);
}

static Due newSeason(
    [](Player& player) { return player.data["Legion"]["Chests"] && hasNewSeason(player) ? startOfDay(resetDay(serverDay(), -1)) : Never; },
    [](Player& player) { chestsOf(player); });

static Value hurtEntry(const Value& hurt) { return {{"PlayerInfo", summaryOf(hurt["Id"].num())}, {"HurtHp", hurt["HurtHp"]}}; }

static Value entryOf(Player& player, const Legion& legion, int id) {
    Value boss = chainOf(legion).find("BossId", id);
    int chest = holds(chestsOf(player), id) ? 2 : boss["KillSeason"].num() == seasonOf(legion);
    Value entry = {
        {"BossId", id},
        {"State", stateOf(legion, id)},
        {"AwardState", chest},
        {"LeftHp", boss["LeftHp"]},
        {"FirstKillTm", boss["FirstKillTm"].real()}};
    if (Value best = boss["Hurts"][0]) entry.set("BestHurtInfo", hurtEntry(best));
    return entry;
}

Value server::bossesOf(Player& player, const Legion& legion) {
    Value list = Value::list();
    for (auto& row : qoLegionBossTable) list.add(entryOf(player, legion, row.id));
    return list;
}

Value server::bossFightsOf(Player& player) {
    Value bought = Value::list();
    for (Value id : player.data["Legion"]["Halos"]) bought.add({{"BuffId", id}});
    int most = legionSettings()["legionBoss"]["dailyFightNum"].num();
    return {{"FightCount", legionBossesRest(serverDay()) ? most : player.today("Legion")["BossFights"].num()},
            {"FightMax", most},
            {"BuffList", bought},
            {"ResetTm", startOfDay(resetDay(serverDay() + 1, 1))}};
}

// ---- Blows

static bool wound(const Legion& legion, Value boss, int member, double perCent, double damage) {  // whether he falls
    Value hurts = boss["Hurts"];
    if (!hurts.find("Id", member)) hurts.add({{"Id", member}});
    Value hurt = hurts.find("Id", member);
    hurt.set("HurtHp", hurt["HurtHp"].real() + std::round(damage));
    hurts.sort([](const Value& a, const Value& b) { return a["HurtHp"].real() > b["HurtHp"].real(); });
    boss.set("LeftHp", std::max(std::round((boss["LeftHp"].real() - perCent) * 1000), 0.0) / 1000);
    if (boss["LeftHp"].flag()) return false;
    fall(boss, seasonOf(legion));
    return true;
}

static void proclaim(const Legion& legion, int victor, int boss) {
    announce(legion, namedInNews(victor) + "斩落了军团首领" + qoHeroTable[qoLegionBossTable[boss].teampId].name + "，众将速去领赏！");
}

// His difficulty is shared out among health, attack and defence, which multiply each other. His level brings its square root by itself.
static Value waveOf(const qoLegionBossRecord& row) {
    return wave({{row.teampId, row.level, row.formationIndex, std::cbrt(std::sqrt(row.difficult)), row.isboss}});
}
static double healthOf(const qoLegionBossRecord& row) {
    return waveOf(row)["HeroList"][0]["HeroAttr"][EAttrType::HP - 1][2].real() * BossHealth;
}

// People make short work of the bosses that their legion has outgrown, each by his might, and leave to players the last open one and whom they
// strike at. Only the hardest that falls is news, for they all fall in one moment.
void server::fightBosses(const Legion& legion, int rounds) {
    if (!hasOpened(legion, ELegionTechType::LegionBoss)) return;
    int last = limitOf(legion, ELegionTechType::LegionBoss), victor = 0, fallen = 0;
    std::vector<int> hunters = peopleOf(legion);
    auto might = [](int person) { return summaryOf(person)["FV"].real(); };
    double average = 0;
    for (int person : hunters) average += might(person) / double(hunters.size());
    for (size_t turn = 0; turn < hunters.size() * size_t(rounds); turn++) {
        int person = hunters[turn % hunters.size()];
        auto* row = std::ranges::find_if(qoLegionBossTable, [&](auto& one) { return stateOf(legion, one.id) == State::Fighting; });
        if (row == qoLegionBossTable.end()) break;
        Value boss = chainOf(legion).find("BossId", row->id);
        double left = boss["LeftHp"].real(), blow = roll(3000, 12000) / 1000.0 / std::sqrt(row->id) * last / row->id,
               perCent = std::min(blow * might(person) / average, left);
        bool isPlayersPrey = row->id == last || serverTime() < endOfBlows(legion, row->id);
        if (isPlayersPrey && left - perCent < 30) break;
        if (!wound(legion, boss, person, perCent, healthOf(*row) * perCent / 100)) continue;
        victor = person;
        fallen = row->id;
    }
    if (fallen) proclaim(legion, victor, fallen);
}

// ---- Answers

static Legion hunters(Player& player) { return homeOf(player, ELegionTechType::LegionBoss); }

static Answer info(MSG_ID::WS_LegionBoss_GetInfo_Req, [](Player& player, const Value&) -> Value {
    return {{"BossInfoList", bossesOf(player, homeOf(player))}};
});

static Answer ranking(MSG_ID::WS_LegionBoss_GetHurtRank_Req, [](Player& player, const Value& ask) -> Value {
    Value list = Value::list();
    for (Value hurt : chainOf(hunters(player)).find("BossId", ask["BossId"].num())["Hurts"]) list.add(hurtEntry(hurt));
    return {{"RankList", list}};
});

static Answer halos(MSG_ID::WS_LegionBoss_BuyBuff_Req, [](Player& player, const Value& ask) -> Value {
    hunters(player);
    Value bought = player.own("Legion")["Halos"];
    for (Value id : ask["BuffId"]) {
        Value offer = legionSettings()["legionBoss"]["BuffBuy"].find("buffId", id.num());
        if (!offer || holds(bought, id.num())) refuse(EErrorCode::InvalidId);
        player.pay({ECommonAwardType::Diamond, 0, offer["costDiamond"].num()});
        bought.add(id.num());
        player.own("Legion").set("Halos", bought);
    }
    return {{"BaseInfo", bossFightsOf(player)}};
});

static Answer start(MSG_ID::WS_LegionBoss_StartFight_Req, [](Player& player, const Value& ask) -> Value {
    Legion legion = hunters(player);
    int id = ask["BossId"].num();
    Value counts = bossFightsOf(player), own = player.own("Legion"), troop = lineup(player);
    if (legionBossesRest(serverDay())) refuse(LegionBossesRest);
    if (stateOf(legion, id) != State::Fighting) refuse(LegionError::BossClosed);
    if (counts["FightCount"].num() >= counts["FightMax"].num()) refuse(EErrorCode::NotEnoughCount);
    for (Value halo : own["Halos"]) troop["BuffList"].add(halo);
    Value order = battle(player, {troop}, {waveOf(qoLegionBossTable[id])});
    own.remove("Halos");
    bossFight.open(player, order, {{"BossId", id}, {"LegionId", legion.id()}});
    grow(player.today("Legion"), "BossFights");
    player.sync(MSG_ID::WS_Legion_GetSelfInfo_Req);  // the fight is spent, also if he runs away from it
    return bossFight.tellAgain(player, {{"BossId", id}, {"BattleInfo", order}});
});

// It counts for the legion for which he set out, also when that has thrown him out meanwhile.
static Answer result(MSG_ID::WS_LegionBoss_FightResult_Req, [](Player& player, const Value& ask) -> Value {
    Value blow = bossFight.pending(player);
    Legion legion = legionById(blow["LegionId"].num()), home = legionOf(player.id());
    auto& row = qoLegionBossTable[blow["BossId"].num()];
    bool stands = legion && stateOf(legion, row.id) == State::Fighting;  // unless another has felled him meanwhile
    Value boss = stands ? chainOf(legion).find("BossId", row.id) : Value();
    bossFight.close(player, ask);  // not before: it may be what the others wait for to come back
    if (!boss) sendMail(player, "军团首领", "主公鏖战之时，首领已被同袍击败，此战的伤害不再计入排行。");
    else if (wound(legion, boss, player.id(), std::clamp(ask["HpPercent"].real(), 0.0, 100.0),
                   std::clamp(ask["HurtHp"].real(), 0.0, healthOf(row))))
        proclaim(legion, player.id(), row.id);
    player.gain(row.combatAward);
    player.did("LegionBoss");
    if (legion) tellMembers(legion, MSG_ID::WS_LegionBoss_GetInfo_Req, player.id());
    Value answer = {{"AwardList", awardList(row.combatAward)}, {"BaseInfo", bossFightsOf(player)}};
    if (home) answer.set("BossInfoList", bossesOf(player, home));
    return answer;
});

static Answer chest(MSG_ID::WS_LegionBoss_GetAward_Req, [](Player& player, const Value& ask) -> Value {
    Legion legion = hunters(player);
    int id = ask["BossId"].num();
    if (holds(chestsOf(player), id)) refuse(EErrorCode::AwardAlreadyGain);
    if (chainOf(legion).find("BossId", id)["KillSeason"].num() != seasonOf(legion)) refuse(EErrorCode::ConditionNotMet);
    chestsOf(player).add(id);
    player.gain(qoLegionBossTable[id].passAward);
    return {{"BossInfo", entryOf(player, legion, id)}, {"BaseInfo", bossFightsOf(player)}};
});
