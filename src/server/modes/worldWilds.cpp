// The blank points of the world map. Every half hour something may turn up on one that is empty; what it is, is drawn when the
// player looks, and it stays until he has dealt with it.
#include "expedition.h"
#include "rules/shop/qoVipTable.h"
#include "rules/worldmap/qoWorldTables.h"
#include "server/heroes/boxes.h"
#include "server/heroes/heroes.h"
#include "server/host/locks.h"
#include "server/people/battles.h"
#include "server/people/foes.h"
#include "server/people/people.h"
#include "worldmap.h"
#include <algorithm>

using Kind = EWorldSpecialNode;
using Game = EWorldFaceState;
// StirSeconds is the length of one slot in stirNumber. Holes is the upper end of the roll in
// tombHole, so a hole is 1 to 5.
static constexpr int StirSeconds = 1800, Holes = 5, FirstClueNode = 48;

static Value settings(std::string_view name) { return worldSettings("special")[name]; }

// Gathers six parts of two shapes: lists with several points, and BgzInfo and ShopInfo, which hold
// one NodeId each. isEmpty relies on that difference.
Value server::wildsOf(Player& player) {
    Value wilds = Value::record();
    for (auto* part : {"SpecialList", "HorseCarList", "FaceList", "BgzInfo", "ShopInfo", "AwardBoxList"})
        wilds.set(part, realmOf(player)[part]);
    return wilds;
}

bool server::hasMerchant(const Player& player) { return player.data["WorldInfo"]["ShopInfo"]["EndTm"].real() > serverTime(); }

// Callers go on to find or drop the node in the list they get, so one that isn't in it is refused
// here.
static Value listWith(Player& player, const char* name, const Value& ask) {
    Value list = realmOf(player)[name];
    if (!hasNode(list, ask["NodeId"].num())) refuse(EErrorCode::InvalidId);
    return list;
}

// A box is a pair of id and number of draws: 7 and 3 means three draws from box 7.
static std::vector<Award> unpack(const Value& boxes) {
    std::vector<Award> awards;
    for (Value box : boxes)
        for (int i = 0; i < box[1].num(); i++) draw(box[0].num(), awards);
    return awards;
}

// ---- Turning up

// The holes through which he has gone down himself are no secret that anybody could sell him.
static void noteFoundHoles(Player& player, Value clues) {
    // The list's size is also the next layer to fill in, counted from 0. With 2 holes known and 4
    // layers passed it adds layers 2 and 3. Clues that have gone stale have no BgzClue, and then
    // nothing is done.
    for (Value holes = clues["BgzClue"]; holes && holes.size() < tombLayersPassed(player);) holes.add(tombHole(player, holes.size()));
}

static bool isEmpty(const Value& wilds, int node) {
    for (auto [name, part] : wilds.fields())
        if (part.isList() ? hasNode(part, node) : part["NodeId"].num() == node) return false;
    return true;
}

static int foundToday(Player& player, int kind) { return player.today("WorldSpecials")[kind].num(); }

// No point calls him in vain: of the kinds that can always be met, today has more left than points wait already.
static bool hasMoreToday(Player& player) {
    int left = 0;
    // With 3 and 1 left of two such kinds and 4 points waiting, no more may turn up. A kind over
    // its limit counts as 0 and takes nothing from the others.
    for (Value row : settings("list"))
        if (!row["singlePoint"].flag()) left += std::max(row["dailyLimit"].num() - foundToday(player, row["type"].num()), 0);
    return left > realmOf(player)["SpecialList"].size();
}

// The tomb's tutorial leads there, so until the tomb opens the point stays empty, and then the clue is sure.
static bool isFirstClueDue(Player& player) { return hasOpened(player, EFuncType::Bgz) && !player.done("WorldClueFound"); }
bool server::mayTurnUp(Player& player, int node) {
    return hasMoreToday(player) && (node != FirstClueNode || hasOpened(player, EFuncType::Bgz));
}

static int stirNumber() { return int(serverTime() / StirSeconds); }

void server::stirWilds(Player& player) {
    Value realm = realmOf(player), clock = player.own("WorldWilds"), wilds = wildsOf(player);
    // Slots gone by since the last visit. The first time Stirred is still 0, so the number is
    // huge, and the cap of 4 below takes care of it.
    int passed = stirNumber() - clock["Stirred"].num();
    clock.set("Stirred", stirNumber());
    // The odds rise by 250 for each slot missed, up to 1000 from the fourth on, so a long absence
    // counts as two hours. mayTurnUp is asked again for each point, because a point added just
    // before uses up some of what today has left.
    for (Value node : realm["NodeList"])
        if (qoWorldNodeTable[node.num()].nodeType == EWorldNodeType::NullNode && isEmpty(wilds, node.num()) &&
            mayTurnUp(player, node.num()) && luck(std::min(passed, 4) * 250))
            realm["SpecialList"].add(node);
}

static Due stir(
    [](Player& player) {
        bool isDue = player.data["WorldInfo"] && player.data["WorldWilds"]["Stirred"].num() < stirNumber();
        // Due since the beginning of the present slot; several missed slots make one visit, and
        // stirWilds counts them.
        return isDue ? double(stirNumber()) * StirSeconds : Never;
    },
    stirWilds);

static Due merchantLeaves(
    [](Player& player) {
        Value shop = player.data["WorldInfo"]["ShopInfo"];
        // A NodeId of 0 means that no merchant stands on the map, which is also what ends this
        // once he has left.
        return shop["NodeId"].flag() ? shop["EndTm"].real() : Never;
    },
    [](Player& player) { realmOf(player)["ShopInfo"].set("NodeId", 0); });

static Morning cluesGoStale([](Player& player) {
    // The record left behind has no Day and no BgzClue, so bribe refuses it and noteFoundHoles
    // passes it by.
    if (Value realm = player.data["WorldInfo"]; realm && realm["BgzInfo"]["Day"].num() != serverDay())
        realm.set("BgzInfo", {{"NodeId", 0}});
});

static Settle clues([](Player& player) {
    Value realm = player.data["WorldInfo"];
    if (!realm) return;
    noteFoundHoles(player, realm["BgzInfo"]);
    // Here the point comes without any luck, but only where the node is in his list and nothing
    // else stands on it.
    if (isFirstClueDue(player) && hasNode(realm["NodeList"], FirstClueNode) && isEmpty(wildsOf(player), FirstClueNode))
        realm["SpecialList"].add(FirstClueNode);
});

void server::placeSpecial(Player& player, int node, Kind kind) {
    Value realm = realmOf(player);
    // The point gives up its place in SpecialList first, so that it isn't both waiting and taken.
    dropNode(realm["SpecialList"], node);
    grow(player.today("WorldSpecials"), std::to_string(kind));
    switch (kind) {
    case Kind::HorseCar:
        // What the wagon carries is drawn now and kept with it, so robbing it pays just what the
        // player has been shown.
        return realm["HorseCarList"].add(
            {{"NodeId", node}, {"PlayerId", neighbourOf(player)}, {"AwardList", awardList(unpack(settings("horseCar")["itemBox"]))}});
    case Kind::Face: return realm["FaceList"].add({{"NodeId", node}, {"State", Game::Start}, {"Select", 0}});
    case Kind::AwardBox: return realm["AwardBoxList"].add(node);
    case Kind::BgzClue:
        if (realm["BgzInfo"]["Day"].num() == serverDay()) return realm["BgzInfo"].set("NodeId", node);  // it moves, with what he has bought
        return realm.set("BgzInfo", {{"NodeId", node}, {"BgzClue", Value::list()}, {"BribeCount", 0}, {"Day", serverDay()}});
    case Kind::Shop:
        return realm.set("ShopInfo", {{"NodeId", node}, {"EndTm", std::floor(serverTime()) + settings("worldShop")["expireSecond"].num()}});
    }
}

// By weight, among the kinds that today still has. But the clue, which he is told to seek under the lanterns, lies under the last of them
// if under no other.
static Kind drawKind(Player& player, int node) {
    if (node == FirstClueNode && isFirstClueDue(player)) return Kind::BgzClue;
    // True if the point being opened is the only one still waiting.
    bool isLast = realmOf(player)["SpecialList"].size() == 1;
    Kind drawn = 0;
    int total = 0;
    for (Value row : settings("list")) {
        int kind = row["type"].num();
        if (kind == Kind::BgzClue && !hasOpened(player, EFuncType::Bgz)) continue;
        // A kind with a single place is left out while it stands somewhere on the map.
        bool present = row["singlePoint"].flag() && realmOf(player)[kind == Kind::Shop ? "ShopInfo" : "BgzInfo"]["NodeId"].num();
        if (present || foundToday(player, kind) >= row["dailyLimit"].num()) continue;
        if (kind == Kind::BgzClue && isLast) return kind;
        total += row["weight"].num();
        // One pass is enough to draw by weight. With weights 30, 10 and 60 the first is taken at
        // once, the second replaces it in 10 of 40 cases and the third in 60 of 100, which leaves
        // the first with 1 * 0.75 * 0.4 = 30 percent. If nothing qualifies, drawn stays 0.
        if (roll(1, total) <= row["weight"].num()) drawn = kind;
    }
    return drawn;
}

static Answer look(MSG_ID::WS_WorldSpe_Open_Req, [](Player& player, const Value& ask) -> Value {
    int node = ask["NodeId"].num();
    listWith(player, "SpecialList", ask);
    Kind kind = drawKind(player, node);
    // Refused before anything has changed, so the point goes on waiting.
    if (kind == 0) refuse(EErrorCode::NotEnoughCount);
    // From here on isFirstClueDue is false, and this point draws like any other.
    if (kind == Kind::BgzClue && node == FirstClueNode) player.did("WorldClueFound");
    placeSpecial(player, node, kind);
    player.did("WorldSpecial");
    Value told = wildsOf(player);
    told.set("NodeId", node);
    told.set("SpecialType", kind);
    return told;
});

// ---- The box and the gambler

static Answer box(MSG_ID::WS_WorldSpe_AwardBox_Req, [](Player& player, const Value& ask) -> Value {
    Value boxes = listWith(player, "AwardBoxList", ask);
    dropNode(boxes, ask["NodeId"].num());
    player.gain(unpack(settings("awardBox")["itemBox"]));
    return {{"AwardBoxList", boxes}};
});

static bool isDecided(const Value& game) { return game["State"].num() == Game::Win || game["State"].num() == Game::Fail; }

static Answer play(MSG_ID::WS_WorldSpe_FaceStart_Req, [](Player& player, const Value& ask) -> Value {
    Value games = listWith(player, "FaceList", ask), game = games.find("NodeId", ask["NodeId"].num());
    int hand = ask["Face"].num();
    // A drawn game stays at Going and may be played again; a decided one has to be ended with
    // payOut.
    if (isDecided(game) || hand < EFaceResultType::Quan || hand > EFaceResultType::Jian) refuse(EErrorCode::ConditionNotMet);
    int his = roll(EFaceResultType::Quan, EFaceResultType::Jian);
    game.set("Select", hand);
    // The hand that beats 1 is 2, that beats 2 is 3 and that beats 3 is 1, which needs the hands
    // to be numbered 1 to 3.
    game.set("State", his == hand ? Game::Going : his == hand % 3 + 1 ? Game::Fail : Game::Win);
    return {{"FaceList", games}};
});

static Answer payOut(MSG_ID::WS_WorldSpe_FaceEnd_Req, [](Player& player, const Value& ask) -> Value {
    Value games = listWith(player, "FaceList", ask), game = games.find("NodeId", ask["NodeId"].num());
    if (!isDecided(game)) refuse(EErrorCode::ConditionNotMet);
    if (game["State"].num() == Game::Win) player.gain({ECommonAwardType::Gold, 0, settings("faceWorld")["gold"].num()});
    // The gambler leaves after a loss too, just without paying.
    dropNode(games, ask["NodeId"].num());
    return {{"FaceList", games}};
});

// ---- Clues, from the first layer down that he hasn't passed

int server::tombHole(Player& player, int layer) {
    // Rolled the first time a layer is asked for and then kept for the day, so later questions get
    // the same hole.
    Value tomb = player.today("TombHoles");
    if (!tomb[layer]) tomb.set(std::to_string(layer), roll(1, Holes));
    return tomb[layer].num();
}

static Answer bribe(MSG_ID::WS_WorldSpe_BgzBribe_Req, [](Player& player, const Value& ask) -> Value {
    requireAwake(player, EFuncType::Bgz);  // a clue that he couldn't follow before the morning would be stale by then
    if (isTombOver(player)) refuse(EErrorCode::NotEnoughCount);
    Value clues = realmOf(player)["BgzInfo"];
    int bought = clues["BribeCount"].num();
    if (clues["Day"].num() != serverDay() || clues["NodeId"].num() != ask["NodeId"].num()) refuse(EErrorCode::InvalidId);
    // Has to come before the holes are counted. Otherwise he would pay for a layer that he has
    // already passed.
    noteFoundHoles(player, clues);
    Value holes = clues["BgzClue"];
    if (bought >= qoVipTable[player.vip()].bgzBribery || holes.size() >= TOMB_LAYERS) refuse(EErrorCode::NotEnoughCount);
    // The price is picked by how many bribes he has paid before, so BribeCount grows after it.
    player.pay({ECommonAwardType::Food, 0, settings("bgzAnswer")["foodCost"][bought].num()});
    holes.add(tombHole(player, holes.size()));
    grow(clues, "BribeCount");
    return {{"BgzInfo", clues}};
});

// ---- The wagon, which is gone after one fight, however it ends

static Answer letGo(MSG_ID::WS_WorldSpe_HCGiveUp_Req, [](Player& player, const Value& ask) -> Value {
    Value wagons = listWith(player, "HorseCarList", ask);
    dropNode(wagons, ask["NodeId"].num());
    return {{"HorseCarList", wagons}};
});

static Answer rob(MSG_ID::WS_WorldSpe_HCFightStart_Req, [](Player& player, const Value& ask) -> Value {
    int node = ask["NodeId"].num(), owner = listWith(player, "HorseCarList", ask).find("NodeId", node)["PlayerId"].num();
    Value range = settings("horseCar")["difficult"];
    // With a range of 0.8 to 1.2, a roll of 25 gives 0.8 + 0.4 * 0.25 = 0.9.
    double strength = std::lerp(range[0].real(), range[1].real(), roll(0, 100) / 100.0);
    return {{"BattleInfo", worldFight(player, node, personTroop(owner, strength), personInfo(owner))}};
});

static Answer robbed(MSG_ID::WS_WorldSpe_HCFightResult_Req, [](Player& player, const Value& ask) -> Value {
    Value wagons = realmOf(player)["HorseCarList"];
    int stars = worldFightResult(player, ask, wagons), node = ask["NodeId"].num();
    // Read before the wagon is dropped, since its awards are kept in the entry that goes. A defeat
    // gives an empty list.
    Value spoils = stars ? wagons.find("NodeId", node)["AwardList"] : Value::list();
    dropNode(wagons, node);
    player.gain(awardsOf(spoils));
    if (stars) player.did("WorldHorseCar");
    return {{"Result", stars}, {"GodInfo", player.show("GodInfo")}, {"HorseCarList", wagons}, {"AwardList", spoils}};
});
