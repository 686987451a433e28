// The world map: he opens it, takes and empties its stores, and looks into its wilds.
#include "Life.h"
#include "base/clock.h"
#include "rules/worldmap/qoWorldTables.h"

namespace life {

// One visit to the world map runs from here: roamWorld asks for the realm once and hands that
// reply to the steps below, which unlock sites, take and empty stores, send a team and search the
// wilds. They act through line.ask, and fights go through line.fight with the reply of the start
// request. Only the search of the wilds replaces its picture with newer replies; the other steps
// work from the first one.
static bool lists(const Value& ids, int node) {
    for (Value id : ids)
        if (id.num() == node) return true;
    return false;
}

// A site needs the scouting tech, enough food and no entry in NodeList. Food is counted anew for
// each site.
static void scout(Line& line, const Value& realm) {
    int reach = line.known["TechList"].find("TechId", SCOUTING_TECH)["Level"].num();
    for (auto& site : qoWorldNodeTable)
        if (site.needTechLevel <= reach && site.needFood <= line.count({Type::Food}) && !lists(realm["NodeList"], site.id))
            line.ask(MSG_ID::WS_World_Unlock_Req, {{"NodeId", site.id}});
}

static void holdStores(Line& line, const Value& realm) {
    constexpr int Daring = 5;  // in levels
    for (Value seen : realm["ViewNodeList"]) {
        Value node = {{"NodeId", seen["NodeId"]}};
        // At level 30 he takes on guards up to level 35 and passes by those from 36.
        if (seen["NpcLevel"].num() <= line.level() + Daring)
            line.fight(line.ask(MSG_ID::WS_WorldRes_FightStart_Req, node), {.type = COMBAT_TYPE_OCCUPY_PLAYER},
                       MSG_ID::WS_WorldRes_FightResult_Req, node);
    }
    // If the request for everything at once gets an answer, the work is done. Otherwise each held
    // store is asked for by itself, once its FullTm has passed.
    if (line.ask(MSG_ID::WS_WorldRes_GainAll_Req)) return;
    for (Value held : realm["HoldNodeList"])
        if (held["FullTm"].real() <= double(deviceTime())) line.ask(MSG_ID::WS_WorldRes_Gain_Req, {{"NodeId", held["NodeId"]}});
}

static void sendTeam(Life& life, const Value& task) {
    Value node = task["NodeId"], heroes = Value::list();
    // What the earlier teams brought is collected before a new team starts on the same node.
    for (Value team : task["TeamList"]) life.line.ask(MSG_ID::WS_WorldTask_Gain_Req, {{"NodeId", node}, {"Index", team["Index"]}});
    for (int hero : life.team)
        if (heroes.size() < TASK_TEAM_SIZE) heroes.add(hero);
    life.line.ask(MSG_ID::WS_WorldTask_Start_Req, {{"NodeId", node}, {"HeroList", heroes}, {"Count", 0}});
}

// Until he has found the old man who knows the tomb.
static void searchWilds(Line& line, const Value& realm) {
    constexpr int MostLooks = 6, CluesWorthTheirFood = 4;
    Value wilds = realm;
    for (int looks = 0; Value node : realm["SpecialList"]) {
        // The count rises only while NodeId is unset, so at most six nodes are opened. The loop
        // walks realm's list because wilds is replaced on the way; an empty reply leaves the last
        // good one in place.
        if (wilds["BgzInfo"]["NodeId"].flag() || ++looks > MostLooks) break;
        if (Value found = line.ask(MSG_ID::WS_WorldSpe_Open_Req, {{"NodeId", node}})) wilds = found;
    }
    for (Value box : wilds["AwardBoxList"]) line.ask(MSG_ID::WS_WorldSpe_AwardBox_Req, {{"NodeId", box}});
    for (Value wagon : wilds["HorseCarList"]) {
        Value node = {{"NodeId", wagon["NodeId"]}};
        line.fight(line.ask(MSG_ID::WS_WorldSpe_HCFightStart_Req, node), {.type = COMBAT_TYPE_RANDROB},
                   MSG_ID::WS_WorldSpe_HCFightResult_Req, node);
    }
    for (Value game : wilds["FaceList"]) {
        line.ask(MSG_ID::WS_WorldSpe_FaceStart_Req, {{"NodeId", game["NodeId"]}, {"Face", EFaceResultType::Quan}});
        line.ask(MSG_ID::WS_WorldSpe_FaceEnd_Req, {{"NodeId", game["NodeId"]}});
    }
    Value clues = wilds["BgzInfo"];
    // Counting starts from the bribes already paid: with BribeCount at 3 one more is bought, with
    // 4 none. The first empty reply ends it.
    for (int bought = clues["BribeCount"].num(); clues["NodeId"].flag() && bought < CluesWorthTheirFood; bought++)
        if (!line.ask(MSG_ID::WS_WorldSpe_BgzBribe_Req, {{"NodeId", clues["NodeId"]}})) break;
}

void roamWorld(Life& life) {
    if (!life.isOpen(EFuncType::World)) return;
    Value realm = life.line.ask(MSG_ID::WS_World_GetInfo_Req)["WorldInfo"];
    scout(life.line, realm);
    holdStores(life.line, realm);
    sendTeam(life, realm["TaskList"][0]);
    searchWilds(life.line, realm);
}

}
