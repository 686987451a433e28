// The world map: opening its nodes, taking and gathering resources, and sending teams on tasks. Each player has a map of his own,
// kept as his client sees it. The people hold what he doesn't, and come for stores that he leaves full for a day.
#include "worldmap.h"
#include "rules/common/constants.h"
#include "rules/tech/qoTechTable.h"
#include "rules/worldmap/qoWorldTables.h"
#include "server/heroes/boxes.h"
#include "server/heroes/heroes.h"
#include "server/host/Watch.h"
#include "server/host/locks.h"
#include "server/host/times.h"
#include "server/host/weights.h"
#include "server/legion/legions.h"
#include "server/people/battles.h"
#include "server/people/fights.h"
#include "server/people/foes.h"
#include "server/people/people.h"
#include <algorithm>

// Keeps one record per player, WorldInfo, whose lists sort opened nodes by kind, and answers the
// client's requests against it. realmOf makes that record on first use; unlock then adds a node to
// the list for its type. A resource node moves from ViewNodeList to HoldNodeList when a fight is
// won (attack, attacked, occupy) and back again when a raid succeeds. A store is kept as the time
// at which it will be full, so gathering, raids and changes in output all work by moving FullTm.
// Task teams get their outcome and prize on departure and stay listed until they are fetched.
static constexpr FightMode mapFight{.name = "World", .versus = true};

using Type = ECommonAwardType;
using Site = qoWorldNodeRecord;
static constexpr int KeptNews = 30, GatherVip = 6;

// Lists hold either bare ids or records with a NodeId; both are read here, so the helpers below
// work on either kind, and on requests too.
static int idOf(const Value& entry) { return (entry.isRecord() ? entry["NodeId"] : entry).num(); }

// Also serves for lists of hero ids, as in isAway and depart, since a bare number is compared as
// it is.
bool server::hasNode(const Value& list, int node) {
    for (Value entry : list)
        if (idOf(entry) == node) return true;
    return false;
}

void server::dropNode(const Value& list, int node) {
    // Backwards, so that a removal doesn't shift entries still to be looked at.
    for (int i = list.size() - 1; i >= 0; i--)
        if (idOf(list[i]) == node) list.remove(i);
}

// The nearest of four by chance; where even he is far above or below that level, one of those who aren't.
static int personNear(int level) {
    constexpr int Near = 10;
    auto apart = [level](int person) { return std::abs(personLevel(person) - level); };
    // 0 means that nobody has been drawn yet, so the first roll is taken whatever its level.
    int best = 0;
    for (int tries = 0; tries < 4; tries++)
        if (int person = firstPerson + roll(0, people - 1); !best || apart(person) < apart(best)) best = person;
    std::vector<int> near;
    for (int person = firstPerson; person < firstPerson + people; person++)
        if (apart(person) <= Near) near.push_back(person);
    // For level 40, a best draw of level 52 is 12 apart, so someone of levels 30 to 50 takes his
    // place. The draw itself picks the index, and it stands if nobody is that near.
    return apart(best) <= Near || near.empty() ? best : near[size_t(best) % near.size()];
}

static int studied(Player& player, int tech) { return player.list("TechList").find("TechId", tech)["Level"].num(); }

// Finds the entry for the node a request names, in one list only: a node that is open but in
// another state is refused like an unknown one.
static Value entryOf(Player& player, const char* list, const Value& ask) {
    Value entry = realmOf(player)[list].find("NodeId", ask["NodeId"].num());
    if (!entry) refuse(EErrorCode::InvalidId);
    return entry;
}

static void report(Player& player, EWorldLogType type, int node, const Value& name = "") {
    Value news = player.list("WorldLog");
    news.add({{"LogType", type}, {"LogData", name}, {"NodeId", node}});
    // One is added at a time, so removing the oldest, at index 0, is enough to keep the limit.
    if (news.size() > KeptNews) news.remove(0);
}

// ---- Opening nodes

static void nameLegion(Value seen, int holder) {
    Legion legion = legionOf(holder);
    seen.set("LegionId", legion.id());
    seen.set("LegionName", legion.name());
}

static Morning legionsOfHolders([](Player& player) {  // they join and leave them
    // Entries keep the holder's name but not his id, so the id is searched for by name. Reading
    // player.data directly, not through realmOf, avoids making a map for someone who has none.
    for (Value seen : player.data["WorldInfo"]["ViewNodeList"])
        for (int id = firstPerson; id < firstPerson + people; id++)
            if (personName(id) == seen["PlayerName"].text()) nameLegion(seen, id);
});

namespace {
struct Holder {
    int person, level;
    double power = 0;  // that his guards are a match for; 0: what their level is worth
};
}

// Guards are stronger the further out they stand.
// Who comes instead of others is weaker, as far as he can be: he was asked for because they were too strong.
static Holder settlerOf(const Site& site, const Value& before) {
    // The division is between integers: needTechLevel 3 and npcId 250 give 6 + 15 + 2 * 2 = 25. A
    // last level of 0 means that there is nobody to replace.
    int usual = 6 + 5 * site.needTechLevel + site.npcId / 100 * 2, holder = personNear(usual), last = before["NpcLevel"].num();
    // Goes on to further people until the name differs, so that a change of opponent never brings
    // the same man back.
    for (int other = 0; before["PlayerName"].text() == personName(holder); other++)
        holder = personOfLevel(usual, other);  // he has paid for it
    // With usual 25 and last 26 the upper bound is 0, giving levels 23 to 25, all below 26. With
    // last 23 the bound is held at -2 and the level is 23 again: two below usual is the floor.
    return {holder, usual + roll(-2, last ? std::clamp(last - usual - 1, -2, 2) : 2)};
}

// Who has taken a place back from him is about as strong as he is, and who comes instead weaker, as far as he can be.
static Holder raiderOf(Player& player, const Value& before) {
    constexpr double Least = 0.6, Weakest = 0.8, Strongest = 1.15;
    double own = provenPower(player), power = own * std::lerp(Weakest, Strongest, roll(0, 100) / 100.0);
    // The cap is 90% of the last power, but this stops at 60% of the player's own. With own 1000,
    // a last power of 900 caps it at 810 and 650 at 600; a last of 500, already below that floor,
    // stays the cap.
    if (double last = before["Power"].real()) power = std::min(power, std::max(0.9 * last, std::min(last, Least * own)));
    int draw = roll(1, people);
    while (before["PlayerName"].text() == personName(personOfPower(power, draw))) draw++;
    // The level comes from the power with a fixed draw of 0, so the roll decides who comes but not
    // how high his guards are.
    return {personOfPower(power, draw), personLevel(personOfPower(power, 0)), power};
}

// Fills a new entry or replaces the opponent in an old one. The new holder must be chosen before
// anything is set, because settlerOf and raiderOf read the previous name, level and power from the
// same record.
static void seatOpponent(Player& player, Value seen) {
    constexpr int TutorialsFarm = 20;
    auto& site = qoWorldNodeTable[idOf(seen)];
    int beaten = player.own("WorldTaken")[site.id].num();  // the level of the guards whom he last drove out
    // The tutorial's farm gets an ordinary settler even after it has been taken, not one measured
    // against the player's power.
    bool wasHis = beaten && site.id != TutorialsFarm;
    Holder holder = wasHis ? raiderOf(player, seen) : settlerOf(site, seen);
    Value person = personInfo(holder.person), taunts = worldSettings("res")["tauntList"];
    for (auto* field : {"HeadId", "HeadBorderId"}) seen.set(field, person[field]);
    seen.set("PlayerName", person["RoleName"]);
    nameLegion(seen, holder.person);
    // Whoever holds a place once taken stands at least one level above the guards beaten there:
    // beaten 24 and a drawn level of 22 give 25. MAX_ROLE_LEVEL wins over that.
    seen.set("NpcLevel", std::min(std::max(holder.level, beaten + 1), MAX_ROLE_LEVEL));
    seen.set("Power", holder.power);
    seen.set("Taunt", taunts[roll(0, taunts.size() - 1)]);
}

static Value seenNode(Player& player, int node) {
    // RefreshTm 0 means that the opponent may be changed at once. With no name, level or power in
    // the record, no earlier opponent limits the choice.
    Value seen = {{"NodeId", node}, {"RefreshTm", 0}};
    seatOpponent(player, seen);
    return seen;
}

// The god domains that he has opened share in his trade and stand by his teams.
static double blessing(Player& player, double Site::*share) {
    double all = 0;
    for (Value domain : player.data["WorldInfo"]["GodDomainList"]) all += qoWorldNodeTable[idOf(domain)].*share;
    return all;
}

static int strengthFor(Player& player, const Value& task) {
    // A need of 1000 with domains worth 0.1 comes to 900. The task may be given as an entry or as
    // a bare id, which unlock uses before the entry exists.
    return int(std::round(qoWorldTaskTable.ofNode(idOf(task)).needFightValue * (1 - blessing(player, &Site::decreaseFight))));
}

// Leaves TeamList and Sent alone, so teams on their way outlast the change of day and their
// numbers aren't given out again.
static void renewTask(Value task) {
    Value types = Value::list();
    for (int i = 0; i < TASK_TEAM_SIZE; i++) types.add(roll(EHeroType::Force, EHeroType::Tili));
    task.set("AttrList", types);
    task.set("DailyCount", 0);
    task.set("Day", serverDay());
}

// Enters the node in NodeList and in the list for its type, and returns the answer for the client.
// It checks and charges nothing: scout does that, while realmOf and explore open nodes free.
static Value unlock(Player& player, const Site& site) {
    Value realm = player.own("WorldInfo"), told = {{"NodeId", site.id}, {"NodeType", site.nodeType}, {"SpecialNode", 0}};
    auto enter = [&](const char* list, const char* field, const Value& entry) {
        realm[list].add(entry);
        told.set(field, entry);
    };
    realm["NodeList"].add(site.id);
    switch (site.nodeType) {
    case EWorldNodeType::ResNode: enter("ViewNodeList", "WorldViewNode", seenNode(player, site.id)); break;
    case EWorldNodeType::GodDomain: enter("GodDomainList", "WorldGodDomainNode", {{"NodeId", site.id}}); break;
    case EWorldNodeType::NullNode:
        if (mayTurnUp(player, site.id)) enter("SpecialList", "SpecialNode", site.id);
        break;
    case EWorldNodeType::TaskNode:
        enter("TaskList", "WorldTaskNode", {{"NodeId", site.id}, {"FV", strengthFor(player, site.id)}, {"TeamList", Value::list()}});
        renewTask(told["WorldTaskNode"]);
    }
    return told;
}

Value server::realmOf(Player& player) {
    if (Value realm = player.data["WorldInfo"]) return realm;
    requireOpen(player, EFuncType::World);
    Value realm = player.own("WorldInfo");
    // The lists must exist before the loop below, because unlock adds to them without making them.
    for (auto* list : {"NodeList", "ViewNodeList", "HoldNodeList", "TaskList", "GodDomainList", "SpecialList", "HorseCarList", "FaceList",
                       "AwardBoxList", "SettleList"})
        realm.set(list, Value::list());
    for (auto* record : {"BgzInfo", "ShopInfo"}) realm.set(record, {{"NodeId", 0}});
    // Sites that cost no food are open from the start.
    for (auto& site : qoWorldNodeTable)
        if (site.needFood == 0) unlock(player, site);
    stirWilds(player);
    return realm;
}

static Answer scout(MSG_ID::WS_World_Unlock_Req, [](Player& player, const Value& ask) -> Value {
    auto* site = qoWorldNodeTable.find(ask["NodeId"].num());
    // Everything that can be refused is checked before the food is paid, and a node that is
    // already open can't be paid for twice.
    if (!site || hasNode(realmOf(player)["NodeList"], site->id)) refuse(EErrorCode::InvalidId);
    if (studied(player, SCOUTING_TECH) < site->needTechLevel) refuse(EErrorCode::ConditionNotMet);
    player.pay({Type::Food, 0, site->needFood});
    player.did("WorldUnlock");
    Value told = unlock(player, *site);
    if (site->nodeType == EWorldNodeType::GodDomain) player.sync(MSG_ID::WS_World_GetInfo_Req);  // what it blesses has changed too
    return told;
});

// ---- Stores

// An hour's output, to the hundredth: a mine yields few pieces, and each level of its technology but a part of one more.
static double outputOf(Player& player, const Site& site) {
    // The shares of technology and domains add up: 10 an hour with 0.05 and 0.02 gives 10.7. The
    // rounding is the same each time, so blessed can compare a stored Output with a new one
    // directly.
    double share = qoTechTable[site.resTechId].attr1.at(studied(player, site.resTechId)) + blessing(player, &Site::addRatio);
    return std::round(site.hourly().count * (1 + share) * 100) / 100;
}

// Writes an amount as the time when the store will be full. With maxOut 100, an amount of 40 and
// an output of 20, that is 60 / 20 = 3 hours from now. The output must be above 0, as it divides.
static void setStore(Player& player, Value hold, double amount) {
    auto& site = qoWorldNodeTable[idOf(hold)];
    double output = outputOf(player, site);
    hold.set("Output", output);
    hold.set("FullTm", std::round(serverTime() + (site.maxOut - amount) * Hour / output));
}

static double stored(const Value& hold) {
    double most = qoWorldNodeTable[idOf(hold)].maxOut;
    // The reverse of setStore: 3 hours before full at 20 an hour leaves 100 - 60 = 40. Once FullTm
    // has passed, the clamp holds the amount at maxOut.
    return std::clamp(most - (hold["FullTm"].real() - serverTime()) / Hour * hold["Output"].real(), 0.0, most);
}

// Whole pieces leave the store; the one that is being made stays.
static Award emptyStore(Player& player, const Value& hold) {
    auto& site = qoWorldNodeTable[idOf(hold)];
    double amount = stored(hold);
    Award whole{site.hourly().type, site.hourly().id, int(amount)};
    // From 12.4 pieces 12 leave and 0.4 stays. With no whole piece FullTm isn't touched, so asking
    // again and again can't shift it by rounding. Taking from a full store also puts off the
    // raiders, who count from FullTm.
    if (whole.count > 0) setStore(player, hold, amount - whole.count);
    return whole;
}

// Moves a node from seen to held, with an empty store. The entry must be read before it is
// dropped, since its level goes into WorldTaken, where seatOpponent looks for it if the node is
// lost.
static Value occupy(Player& player, int node) {
    Value realm = realmOf(player), hold = {{"NodeId", node}}, seen = realm["ViewNodeList"].find("NodeId", node);
    player.own("WorldTaken").set(std::to_string(node), seen["NpcLevel"]);
    dropNode(realm["ViewNodeList"], node);
    setStore(player, hold, 0);
    realm["HoldNodeList"].add(hold);
    return hold;
}

// Half of the raids are beaten off. From a node that falls, the store is saved.
static void raid(Player& player, Value hold) {
    Value realm = realmOf(player), raider = seenNode(player, idOf(hold));
    bool falls = luck(500);
    report(player, falls ? EWorldLogType::ResNodeOccupy : EWorldLogType::ResNodeAttacked, idOf(hold), raider["PlayerName"]);
    // Sets the start of fullness to now: after a raid that fails, the next is a day away, and if
    // the node falls, the store still counts as full and is saved whole.
    hold.set("FullTm", std::floor(serverTime()));
    if (!falls) return;
    std::vector<Award> saved = awardsOf(realm["SettleList"]);
    saved.push_back(emptyStore(player, hold));
    // Merged with what earlier losses left there; it waits until the client asks to settle.
    realm.set("SettleList", awardList(summed(saved)));
    dropNode(realm["HoldNodeList"], idOf(hold));
    realm["ViewNodeList"].add(raider);
    // Kept until the client next fetches the map, when info pushes it once and removes it.
    player.data.set("LostNode", idOf(hold));
}

// Raiders come for what has been full for a day, and for every day after that.
static double raidedAt(const Value& hold) { return lastOf(hold["FullTm"].real() + Day, Day); }

static Due raids(
    [](Player& player) {
        double next = Never;
        for (Value hold : player.data["WorldInfo"]["HoldNodeList"]) next = std::min(next, raidedAt(hold));
        return next;
    },
    [](Player& player) {
        Value holds = realmOf(player)["HoldNodeList"];
        // Backwards, because raid drops a node that falls from this very list.
        for (int i = holds.size() - 1; i >= 0; i--)
            if (isNow(raidedAt(holds[i]))) raid(player, holds[i]);
    });

static Morning newTasks([](Player& player) {
    // Only tasks of another day are renewed, so one that depart has already renewed today keeps
    // its count.
    for (Value task : player.data["WorldInfo"]["TaskList"])
        if (task["Day"].num() != serverDay()) renewTask(task);
});

static Settle blessed([](Player& player) {  // by what he has studied and opened
    Value realm = player.data["WorldInfo"];
    for (Value hold : realm["HoldNodeList"])
        if (hold["Output"].real() != outputOf(player, qoWorldNodeTable[idOf(hold)]) && serverTime() < hold["FullTm"].real())
            setStore(player, hold, stored(hold));
    for (Value task : realm["TaskList"]) task.set("FV", strengthFor(player, task));
});

static Answer info(MSG_ID::WS_World_GetInfo_Req, [](Player& player, const Value&) -> Value {
    if (Value lost = player.data["LostNode"]) {
        player.push(MSG_ID::WS_WorldRes_Change_Ack, lost);
        player.data.remove("LostNode");
    }
    return {{"WorldInfo", realmOf(player)}};
});
// Whoever has a map gets it at once, so that the city can tell him of full stores.
static Value realmOnceSeen(Player& player) { return player.data["WorldInfo"]; }
static Watch watched({.fetch = MSG_ID::WS_World_GetInfo_Req,
                      .view = realmOnceSeen,
                      .toldBy = {"WS_World_", "WS_WorldRes_", "WS_WorldSpe_", "WS_WorldTask_"},
                      .pace = Watch::FromArrival});

// The client asks this whenever the map is shown again.
static Answer specials(MSG_ID::WS_WorldSpe_GetInfo_Req, [](Player& player, const Value&) { return wildsOf(player); });

static Answer news(MSG_ID::WS_World_GetLog_Req, [](Player& player, const Value&) -> Value {
    Value all = Value::list(), raids = player.list("WorldLog");
    // Finished teams aren't written to the log but found anew at each request, so they show until
    // they are fetched. They come first, then the raids from newest to oldest.
    for (Value task : realmOf(player)["TaskList"])
        for (Value team : task["TeamList"])
            if (team["EndTm"].real() <= serverTime())
                all.add({{"LogType", EWorldLogType::TaskComplete}, {"LogData", ""}, {"NodeId", idOf(task)}});
    for (int i = raids.size() - 1; i >= 0; i--) all.add(raids[i]);
    return {{"LogList", all}};
});

static Value resourcesOf(Player& player) {
    return {{"ViewNodeList", realmOf(player)["ViewNodeList"]}, {"HoldNodeList", realmOf(player)["HoldNodeList"]}};
}
static Answer resources(MSG_ID::WS_WorldRes_GetInfo_Req, [](Player& player, const Value&) { return resourcesOf(player); });

static Award gather(Player& player, const Value& hold) {
    Award output = emptyStore(player, hold);
    player.gain(output);
    if (output.count > 0) player.did("WorldResGain");
    return output;
}

static Answer gain(MSG_ID::WS_WorldRes_Gain_Req, [](Player& player, const Value& ask) -> Value {
    Value hold = entryOf(player, "HoldNodeList", ask);
    // Refusing after the call loses nothing: with no whole piece, emptyStore has left the store as
    // it was.
    if (gather(player, hold).count == 0) refuse(EErrorCode::ConditionNotMet);
    return {{"WorldHoldNode", hold}};
});

static Answer gainAll(MSG_ID::WS_WorldRes_GainAll_Req, [](Player& player, const Value&) -> Value {
    if (player.vip() < GatherVip) refuse(EErrorCode::NotEnoughVipLevel);
    std::vector<Award> outputs;
    // Empty stores add awards of 0 and, unlike in gain, don't cause a refusal.
    for (Value hold : realmOf(player)["HoldNodeList"]) outputs.push_back(gather(player, hold));
    Value told = resourcesOf(player);
    told.set("AwardList", awardList(summed(outputs)));
    return told;
});

static Answer settle(MSG_ID::WS_WorldRes_Settle_Req, [](Player& player, const Value&) -> Value {
    player.gain(awardsOf(realmOf(player)["SettleList"]));
    realmOf(player).set("SettleList", Value::list());
    return {{"SettleList", Value::list()}};
});

// ---- Fights for resources

static bool isCooling(const Value& seen) { return seen["RefreshTm"].real() + worldSettings("res")["refreshCD"].real() - serverTime() >= 2; }

static Answer change(MSG_ID::WS_WorldRes_Refresh_Req, [](Player& player, const Value& ask) -> Value {
    Value seen = entryOf(player, "ViewNodeList", ask);
    if (isCooling(seen)) refuse(EErrorCode::ConditionNotMet);
    seatOpponent(player, seen);
    seen.set("RefreshTm", std::floor(serverTime()));
    return {{"WorldViewNode", seen}};
});

static Answer hurry(MSG_ID::WS_WorldRes_ClearCD_Req, [](Player& player, const Value& ask) -> Value {
    Value seen = entryOf(player, "ViewNodeList", ask);
    // Once the wait has run out, nothing is charged.
    if (isCooling(seen)) player.pay({Type::Diamond, 0, worldSettings("res")["clearCDCost"].num()});
    seen.set("RefreshTm", 0);
    return {{"WorldViewNode", seen}};
});

Value server::worldFight(Player& player, int node, const Value& foes, const Value& enemy) {
    Value order = battle(player, {lineup(player)}, {foes}, enemy);
    mapFight.open(player, order, {{"NodeId", node}});
    return order;
}

// The node must be the one stored when the fight was opened and must still be in the given list,
// so a result can't be used for another node or for one that has since changed hands.
int server::worldFightResult(Player& player, const Value& result, const Value& where) {
    Value fight = mapFight.close(player, result);
    if (idOf(fight) != idOf(result) || !hasNode(where, idOf(fight))) refuse(EErrorCode::ConditionNotMet);
    return fight["Stars"].num();
}

static std::vector<Foe> guardsOf(const Value& seen) {
    constexpr double Untrained = 0.7, Handicap = 1.3;  // they have no equipment, god weapon or temple
    std::vector<Foe> guards;
    double worth = 0, power = seen["Power"].real();
    for (auto& guard : qoWorldNodeTable.getWorldNpcList(idOf(seen))) {
        guards.push_back({guard.templateId, seen["NpcLevel"].num(), guard.formationIndex, 1, guard.boss == 1});
        worth += worthOf(guards.back());
    }
    // The total worth must be known first, hence the second loop; all guards then get the same
    // strength. A power of 5000 against a worth of 4000 passes 1.3 * 5000 / 4000 = 1.625. Settlers
    // have power 0 and take the fixed value.
    for (auto& guard : guards) guard.strength = power ? strengthFor(Handicap * power / worth) : Untrained;
    return guards;
}

static Answer attack(MSG_ID::WS_WorldRes_FightStart_Req, [](Player& player, const Value& ask) -> Value {
    Value seen = entryOf(player, "ViewNodeList", ask);
    int node = idOf(seen);
    // Paid at the start, so a lost fight costs food as well.
    player.pay({Type::Food, 0, qoWorldNodeTable[node].fightneedFood});
    auto guards = guardsOf(seen);
    double power = seen["Power"].real();
    // A settler has no power of his own to show, so the worth of his guards is added up instead.
    if (!power)
        for (auto& guard : guards) power += worthOf(guard);
    Value holder = {
        {"PlayerId", 0},
        {"RoleName", seen["PlayerName"]},
        {"Level", seen["NpcLevel"]},
        {"HeadId", seen["HeadId"]},
        {"HeadBorderId", seen["HeadBorderId"]},
        {"FV", int(power)}};
    return {{"NodeId", node}, {"BattleInfo", worldFight(player, node, wave(guards), holder)}};
});

// The winner finds an hour's output.
static Answer attacked(MSG_ID::WS_WorldRes_FightResult_Req, [](Player& player, const Value& ask) -> Value {
    int stars = worldFightResult(player, ask, realmOf(player)["ViewNodeList"]), node = idOf(ask);
    Value told = {{"NodeId", node}, {"Result", stars}, {"GodInfo", player.show("GodInfo")}, {"AwardList", Value::list()}};
    player.did(stars ? "WorldResOccupy" : "WorldResLost");
    // After a defeat the entry stays as it is, with the same opponent.
    if (!stars) return told;
    // The plain hourly count, without the shares of technology and domains. The store itself
    // starts empty in occupy.
    Award spoils = qoWorldNodeTable[node].hourly();
    player.gain(spoils);
    told.set("AwardList", awardList({spoils}));
    told.set("WorldHoldNode", occupy(player, node));
    return told;
});

static Answer taunt(MSG_ID::WS_WorldRes_Taunt_Req, [](Player& player, const Value& ask) -> Value {
    if (ask["Content"].text().size() > MAX_SIGNATURE_LEN) refuse(EErrorCode::ConditionNotMet);
    entryOf(player, "HoldNodeList", ask).set("Taunt", ask["Content"].text());
    return Value::record();
});

// ---- Tasks

static bool isAway(Player& player, int hero) {
    for (Value task : realmOf(player)["TaskList"])
        for (Value team : task["TeamList"])
            if (hasNode(team["HeroList"], hero)) return true;
    return false;
}

static Award drawPrize(const qoWorldTaskRecord& row) {
    std::vector<const WorldTaskPrize*> prizes;
    for (auto& prize : row.award) prizes.push_back(&prize);
    return drawByWeight(prizes);
}

// How it will end is settled when it sets out.
static Value sendTeam(Value task, const Value& heroes, int rate) {
    auto& row = qoWorldTaskTable.ofNode(idOf(task));
    // DailyCount starts again each day but Sent doesn't, so Index, taken from Sent after it has
    // grown, tells apart teams of different days.
    grow(task, "DailyCount");
    grow(task, "Sent");
    Value team = {{"Index", task["Sent"]},
                  {"HeroList", heroes},
                  {"EndTm", std::floor(serverTime()) + row.needTm * 60},
                  {"Rate", rate},
                  {"Result", int(luck(rate * 10))}};
    team.set("AwardList", awardList({drawPrize(row)}));
    task["TeamList"].add(team);
    return team;
}

static Answer depart(MSG_ID::WS_WorldTask_Start_Req, [](Player& player, const Value& ask) -> Value {
    Value task = entryOf(player, "TaskList", ask), team = Value::list();
    auto& row = qoWorldTaskTable.ofNode(idOf(task));
    int steps = ask["Count"].num(), size = ask["HeroList"].size();
    if (steps < 0 || steps > worldSettings("task")["addRateCost"].size() || size < 1 || size > TASK_TEAM_SIZE)
        refuse(EErrorCode::InvalidId);
    std::vector<Value> heroes;
    for (int i = 0; i < size; i++) {
        int id = ask["HeroList"][i].num();
        // The second test catches the same hero named twice in one request.
        if (isAway(player, id) || hasNode(team, id)) refuse(EErrorCode::ConditionNotMet);
        heroes.push_back(infoOf(player.hero(id)));
        team.add(id);
    }
    TaskChance chance(task, heroes, steps);
    // A request may come before the morning's renewal; without this, yesterday's teams would count
    // against today's limit.
    if (task["Day"].num() != serverDay()) renewTask(task);
    if (task["DailyCount"].num() >= row.maxTeamCnt) refuse(EErrorCode::NotEnoughCount);
    player.pay({{Type::Food, 0, row.needFood}, {Type::Diamond, 0, chance.price}});
    player.did("WorldTask");
    sendTeam(task, team, chance.rate);
    return {{"WorldTaskNode", task}};
});

static Answer comeBack(MSG_ID::WS_WorldTask_Gain_Req, [](Player& player, const Value& ask) -> Value {
    Value task = entryOf(player, "TaskList", ask), teams = task["TeamList"];
    for (int i = 0; i < teams.size(); i++) {
        // Teams are found by Index, not by position, which shifts when an earlier one is fetched.
        if (teams[i]["Index"].num() != ask["Index"].num()) continue;
        if (teams[i]["EndTm"].real() > serverTime()) refuse(EErrorCode::ConditionNotMet);
        if (teams[i]["Result"].num() == 1) player.gain(awardsOf(teams[i]["AwardList"]));
        // The team goes whether it succeeded or not, which frees its heroes and keeps the prize
        // from being paid twice.
        teams.remove(i);
        return {{"WorldTaskNode", task}};
    }
    refuse(EErrorCode::InvalidId);
});

// ---- A seasoned player

void server::explore(Player& player) {
    Value realm = realmOf(player), task = realm["TaskList"][0];
    // With scouting at 8 this is 5, so sites needing up to level 4 are opened.
    int reached = studied(player, SCOUTING_TECH) - 3;  // the rest waits for him
    for (auto& site : qoWorldNodeTable)
        if (site.needTechLevel < reached && !hasNode(realm["NodeList"], site.id)) unlock(player, site);
    auto isOpen = [&](int node) { return hasNode(realm["NodeList"], node); };
    for (auto [node, filled] : {std::pair(20, 0.04), {22, 0.6}, {23, 1.0}, {25, 0.3}, {26, 0.5}})
        if (isOpen(node)) setStore(player, occupy(player, node), filled * qoWorldNodeTable[node].maxOut);
    report(player, EWorldLogType::ResNodeOccupy, 21, realm["ViewNodeList"].find("NodeId", 21)["PlayerName"]);
    report(player, EWorldLogType::ResNodeAttacked, 22, personInfo(firstPerson)["RoleName"]);
    // A rate of 100 always succeeds, and an EndTm in the past makes this team ready to fetch; the
    // next is still on its way.
    sendTeam(task, Value::list({3001, 3014}), 100).set("EndTm", std::floor(serverTime()) - 60);
    sendTeam(task, Value::list({4001, 4009, 4008}), 80).set("EndTm", std::floor(serverTime()) + 500);
    using Kind = EWorldSpecialNode;
    for (auto [node, kind] : {std::pair(45, Kind::AwardBox), {46, Kind::Face}, {47, Kind::HorseCar}, {48, Kind::BgzClue}, {49, Kind::Shop}})
        if (isOpen(node)) placeSpecial(player, node, kind);
}
