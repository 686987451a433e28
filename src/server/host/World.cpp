/*
 * Binds features to the one World through free functions that go by World::here, so none of them
 * may run before a World is made. Reads and changes pass through its ledger, and transact() puts a
 * group of changes and the world's clock into one transaction. Players are wrapped around their
 * records once and kept in a map, which also tells who is online. The current game server and a
 * held time are plain statics, which OnServer and AtMoment set and put back as they go out of
 * scope.
 */
#include "World.h"
#include "Answer.h"
#include "Ledger.h"
#include "SaveFile.h"
#include "Strangers.h"
#include "Trait.h"
#include "areas.h"
#include "base/clock.h"
#include "base/log.h"
#include "rules/common/constants.h"
#include <algorithm>
#include <set>
#include <utility>

namespace server {

World* World::here = nullptr;

static const Ledger::Key clockRow{Ledger::Blocks, Ledger::AllServers, "Time"};

static int lastDayIn(Ledger& ledger) {  // on which anybody has played
    int last = 0;
    for (int server = 1; server <= areaCount; server++)
        last = std::max(last, ledger.glance({Ledger::Blocks, server, "People"})["Day"].num());
    return last;
}

static std::string namesOfTraits() {
    std::set<std::string> names;  // builds link them in different orders
    for (auto* trait = Trait::first; trait; trait = trait->next) names.insert(trait->name);
    std::string all;
    for (auto& name : names) all += name + " ";
    return all;
}

// A trait that reads as none is left out, so Trait::of() gives none for it too.
static Value traitsOf(const Value& data) {
    const Player player(data);
    Value all = Value::record();
    for (auto* trait = Trait::first; trait; trait = trait->next)
        if (Value value = trait->read(player)) all.set(trait->name, value);
    return all;
}

Value Trait::of(int id) const {
    World& world = *World::here;
    // Kept traits are passed over for a record that the ledger holds, which is read itself. The
    // record is also read when no traits are kept for the id.
    Value kept = world.ledger().holds({Ledger::Players, id}) ? Value() : world.ledger().traitsOf(id);
    if (kept) return kept[name];
    auto* player = world.glanceAt(id);
    return player ? read(*player) : Value();
}

// The fields are made in the order of their declaration, and it matters: the ledger needs the open
// file, and the clock is read from the ledger. A world without a clock row starts from the last
// day on which anybody played.
World::World(const std::string& path)
    : chance(uint64_t(deviceTime())), strangers(std::make_unique<Strangers>()), file(std::make_unique<SaveFile>(path)),
      kept(std::make_unique<Ledger>(file->database())), clock(kept->glance(clockRow), lastDayIn(*kept)) {
    // Must come before the attempt, since transact() finds the ledger through it.
    here = this;
    attempt([&] { kept->keepTraits(namesOfTraits(), traitsOf); });
}

World::~World() {
    here = this;
    // save() goes through World::here, so that is cleared only afterwards. A refusal ends here as
    // a code that nobody reads, and doesn't leave the destructor.
    refusal([this] { save(); });
    here = nullptr;
}

const SaveTrouble* World::setback() const { return file->setback ? &*file->setback : nullptr; }

void World::save() {
    transact([this] { kept->touchAll(); });
}

void transact(const Function<void()>& change) {
    try {
        World::here->ledger().transact([&] {
            // The clock goes into the same transaction as the change, so a saved world never comes
            // back with a time from before its last deeds by more than keepIn() tolerates.
            World::here->time().keepIn(World::here->ledger().touch(clockRow));
            change();
        });
    } catch (const Database::Fault& fault) {
        echoError("warning: a change was refused, since it can't be saved: " + std::string(fault.what()));
        refuse(EErrorCode::NotSaved);
    }
}

EErrorCode attempt(const Function<void()>& change) {
    return refusal([&] { transact(change); });
}

void afterCommit(Function<void()> call) { World::here->ledger().afterCommit(std::move(call)); }

// ---- Game servers and their blocks

static int current = 1;

int currentServer() { return current; }
// The former server is kept in the object, so these can be nested, and each puts back what it
// found. AtMoment works the same way.
OnServer::OnServer(int server) : before(std::exchange(current, server)) {}
OnServer::~OnServer() { current = before; }

Value sharedOn(int server, std::string_view name) { return World::here->ledger().touch({Ledger::Blocks, server, std::string(name)}); }
Value shared(std::string_view name) { return sharedOn(current, name); }
Value sharedByAll(std::string_view name) { return sharedOn(Ledger::AllServers, name); }

static Value glanceOn(int server, std::string_view name) {
    return World::here->ledger().glance({Ledger::Blocks, server, std::string(name)});
}
Value glance(std::string_view name) { return glanceOn(current, name); }
Value glanceByAll(std::string_view name) { return glanceOn(Ledger::AllServers, name); }

// ---- Players

Ref<Player> World::playerFor(int id, const Value& data) {
    // Without a record nothing is entered in the map, so asking for ids that are nobody's doesn't
    // fill it.
    if (!data) return nullptr;
    Ref<Player>& known = players[id];
    if (!known || known->data != data) known = make<Player>(data);  // the id of one who was taken back is given again
    return known;
}

Ref<Player> World::player(int id) {
    Value data = kept->touch({Ledger::Players, id});
    // An empty record is filled here, at the first touch. begin() calls player() again for the
    // Start hooks, but has set the first fields by then, so it isn't entered a second time.
    if (data && !data.size()) begin(id);
    return playerFor(id, data);
}

const Player* World::glanceAt(int id) { return playerFor(id, kept->glance({Ledger::Players, id})).get(); }

bool World::isOnline(int id) const {
    auto known = players.find(id);
    return known != players.end() && known->second && known->second->line;
}

std::vector<Ref<Player>> World::online(int server) const {
    std::vector<Ref<Player>> all;
    for (auto& [id, player] : players)
        if (isOnline(id) && player->server() == server) all.push_back(player);
    return all;
}

// Of whom nothing is kept yet, or nothing could be read any more.
void World::begin(int id) {
    transact([&] {
        Value data = kept->touch({Ledger::Players, id});
        // The hooks below may ask for shared(), which has to mean the new player's own server and
        // not the one that happens to be current.
        OnServer there(kept->serverOf(id));
        data.set("BaseInfo",
                 {{"PlayerId", id}, {"RoleName", ""}, {"Level", 1}, {"Exp", 0}, {"VipLevel", 0}, {"HeadBorderInfo", Value::list()}});
        data.set("CreateTime", serverTime());
        data.set("ServerId", currentServer());
        for (auto* start = Start::first; start; start = start->next) start->give(*player(id));
    });
}

Ref<Player> World::enter(int account, int server) {
    int id = kept->roleOf(account, server);
    if (id) return player(id);
    // The first player gets ROBOT_MAX_NUM + 1, and later ones follow the highest id.
    id = std::max(kept->lastPlayer(), ROBOT_MAX_NUM) + 1;
    // Role and record are written together: if a Start hook refuses, the role is gone as well.
    transact([&] {
        kept->addPlayer(id, account, server);
        begin(id);
    });
    return player(id);
}

Ref<Player> playerOf(int id) { return World::here->player(id); }

int serverOf(int id) {
    int server = World::here->ledger().serverOf(id);
    return server ? server : current;
}

// An id that nobody plays counts as being on the current server, but playerOf() then gives none
// for it.
Ref<Player> neighbourOf(int id) { return serverOf(id) == current ? playerOf(id) : nullptr; }

std::vector<int> serversPlayed() { return World::here->ledger().servers(); }
std::vector<int> playersHere() { return World::here->ledger().playersOn(current); }
std::vector<Ref<Player>> playersOnline() { return World::here->online(current); }
bool isOnline(int id) { return World::here->isOnline(id); }

// ---- Time and chance

static double held = 0;  // by an AtMoment; 0: the present

AtMoment::AtMoment(double time) : before(std::exchange(held, time)) {}
AtMoment::~AtMoment() { held = before; }

// Since 0 means the present, AtMoment(0) holds nothing.
double serverTime() { return held ? held : double(World::here->time().now()); }
int serverZone() { return World::here->time().zone; }
double startOfDay(int day) { return World::here->time().startOfDay(day); }
int serverDay() { return World::here->time().dayOf(int64_t(serverTime())); }

// Each call moves chance on by a fixed step and mixes the result, so the same starting value gives
// the same row of rolls. The width is counted in 64 bits, where high - low can't overflow. For
// roll(1, 1000) the remainder is 0 to 999; for roll(5, 3) the width is 1, so it is 5.
int roll(int low, int high) {  // the low one where the high one is less
    uint64_t n = World::here->chance += 0x9E3779B97F4A7C15;
    n = (n ^ n >> 30) * 0xBF58476D1CE4E5B9;
    n = (n ^ n >> 27) * 0x94D049BB133111EB;
    uint64_t choice = uint64_t(std::max<int64_t>(int64_t(high) - low, 0)) + 1;
    return int(low + int64_t((n ^ n >> 31) % choice));
}

// 250 is true for the rolls 1 to 250, a quarter of them; 0 is never true and 1000 always.
bool luck(int perMille) { return roll(1, 1000) <= perMille; }

}
