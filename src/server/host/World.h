// What the server knows beside a single player: the world that all share, its clock and its chance.
#pragma once
#include "Player.h"
#include <map>
#include <memory>

namespace server {

Value shared(std::string_view name);  // a feature's record for all players, made when first asked and kept
Ref<Player> playerOf(int id);         // another player, there or not; none for an id that is nobody's

double serverTime();  // seconds since 1970
int serverZone();     // seconds that the server's local time is ahead of it
int serverDay();      // counts the mornings at five: what is daily begins anew with each

int roll(int low, int high);  // both included
bool luck(int perMille);

// The file behind it. There is one world at a time; features never need this class.
class World {
public:
    explicit World(std::string file);
    ~World();
    World(const World&) = delete;
    void touched();  // it will be written before the next frame
    void save();
    Ref<Player> enter(int account, int server);  // who plays that account there, made when he is new
    Ref<Player> player(int id);

    Value data;
    uint64_t chance;
    static World* here;
private:
    std::string file;
    std::map<int, Ref<Player>> players;
    std::shared_ptr<int> unsaved;
};

}
