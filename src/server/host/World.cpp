#include "World.h"
#include "Answer.h"
#include "base/clock.h"
#include "base/files.h"
#include "base/log.h"
#include "base/network.h"
#include "base/number.h"
#include "rules/common/constants.h"

namespace server {

World* World::here = nullptr;

World::World(std::string path) : chance(uint64_t(deviceTime())), file(std::move(path)) {
    std::string text;
    bool known = readFile(file, text);
    data = Value::parse(text);
    if (known && !data.isRecord()) {  // never written over: somebody may mend it
        writeFile(file + ".broken", text);
        echoError("warning: the world in " + file + " can't be read and begins anew");
    }
    if (!data.isRecord()) data = Value::record();
    here = this;
}

World::~World() {
    save();
    here = nullptr;
}

void World::save() {
    unsaved = nullptr;
    if (!writeFile(file, data.json())) echoError("warning: the world can't be kept in " + file);
}

void World::touched() {
    if (unsaved) return;
    unsaved = std::make_shared<int>();
    later(0, [this, alive = std::weak_ptr(unsaved)] {
        if (!alive.expired()) save();
    });
}

// ---- Players

static constexpr int FirstPlayer = ROBOT_MAX_NUM + 1;

Ref<Player> World::player(int id) {
    if (auto known = players.find(id); known != players.end()) return known->second;
    Value kept = data["Players"][id];
    return kept ? players[id] = make<Player>(kept) : nullptr;
}

Ref<Player> World::enter(int account, int server) {
    std::string role = std::to_string(server) + ":" + std::to_string(account);
    Value roles = shared("Roles");
    if (roles[role]) return player(roles[role].num());
    int id = FirstPlayer + roles.size();
    roles.set(role, id);
    shared("Players").set(
        std::to_string(id),
        {{"BaseInfo", {{"PlayerId", id}, {"RoleName", ""}, {"Level", 1}, {"Exp", 0}, {"VipLevel", 0}, {"HeadBorderInfo", Value::list()}}},
         {"CapacityInfo", {{"Tili", TILI_MAX_LIMIT}, {"Bag", 200}}},
         {"CreateTime", serverTime()},
         {"ServerId", server}});
    auto made = player(id);
    for (auto* start = Start::first; start; start = start->next) start->give(*made);
    return made;
}

Ref<Player> playerOf(int id) { return World::here->player(id); }

Value shared(std::string_view name) {
    Value& world = World::here->data;
    if (!world[name]) world.set(name, Value::record());
    return world[name];
}

// ---- Time and chance

double serverTime() { return double(deviceTime()); }
int serverZone() { return deviceZone(); }
int serverDay() { return int((deviceTime() + serverZone() - DAILY_REFRESH_TIME * 3600) / 86400); }

int roll(int low, int high) {
    uint64_t n = World::here->chance += 0x9E3779B97F4A7C15;
    n = (n ^ n >> 30) * 0xBF58476D1CE4E5B9;
    n = (n ^ n >> 27) * 0x94D049BB133111EB;
    return low + int((n ^ n >> 31) % uint64_t(high - low + 1));
}

bool luck(int perMille) { return roll(1, 1000) <= perMille; }

}
