// What the server knows beside a single player: the world that all share, its clock and its chance.
//
// A request is one transaction. What shared() and playerOf() hand out during it may be changed freely: at its end it is written, or,
// if the request is refused, put back as it was. So ask for it anew in each request, and keep no Value of it for a later one.
#pragma once
#include "Player.h"
#include "WorldTime.h"
#include <map>
#include <memory>
#include <vector>

namespace server {

// A feature's record, empty when first asked. It is compared whole after each request that asks for it, so give each of many large
// things a name of its own: "ArenaFights/" + id.
Value shared(std::string_view name);                // for the players of the game server on which the request is made
Value sharedOn(int server, std::string_view name);  // or of that one
Value sharedByAll(std::string_view name);           // across game servers
Value glance(std::string_view name);                // at what shared() gives, only to be read, and so much cheaper
Value glanceByAll(std::string_view name);
int currentServer();
int serverOf(int player);          // the current one for an id that nobody plays
std::vector<int> serversPlayed();  // on which anybody has a role

Ref<Player> playerOf(int id);              // another player, there or not; none for an id that is nobody's
Ref<Player> neighbourOf(int id);           // the same, and none for one of another game server
std::vector<int> playersHere();            // the ids of all on this game server. Trait.h tells how to ask something of so many.
std::vector<Ref<Player>> playersOnline();  // those of them whose clients are there
bool isOnline(int player);

// For what changes the world outside a request. Whatever is thrown takes everything back and flies on; a change that can't be written
// is refused with NotSaved. Within a request it is a part of that.
void transact(const Function<void()>& change);
EErrorCode attempt(const Function<void()>& change);  // the same, but it answers the refusal, or 0
void afterCommit(Function<void()> call);             // never, if it is refused; at once outside a transaction

class OnServer {  // while it lives, that game server is the current one
public:
    explicit OnServer(int server);
    ~OnServer();
    OnServer(const OnServer&) = delete;
private:
    int before;
};

double serverTime();  // the world's own (WorldTime.h): seconds since 1970, never less than before, but for a Due
int serverZone();     // seconds that the server's local time is ahead of it, always the same
int serverDay();      // counts the mornings at five: what is daily begins anew with each
double startOfDay(int day);

class AtMoment {  // while it lives, that is the server's time
public:
    explicit AtMoment(double time);
    ~AtMoment();
    AtMoment(const AtMoment&) = delete;
private:
    double before;
};

int roll(int low, int high);  // both included; the low one where the high one is less
bool luck(int perMille);

class Ledger;
class SaveFile;
struct SaveTrouble;
struct Strangers;

// The database behind it. There is one world at a time; features never need this class.
class World {
public:
    explicit World(const std::string& file = "");  // in memory without one. Throws a SaveTrouble.
    ~World();
    World(const World&) = delete;
    const SaveTrouble* setback() const;          // when it had to go back to an earlier copy
    void save();                                 // what tests and tools have changed outside any transaction
    Ref<Player> enter(int account, int server);  // who plays that account there, made when he is new
    Ref<Player> player(int id);
    const Player* glanceAt(int id);
    bool isOnline(int id) const;
    std::vector<Ref<Player>> online(int server) const;
    Ledger& ledger() { return *kept; }
    WorldTime& time() { return clock; }

    uint64_t chance;
    const std::unique_ptr<Strangers> strangers;
    Function<void(int account)> onNewPassword;  // whoever came by the old one is out
    static World* here;
private:
    Ref<Player> playerFor(int id, const Value& data);
    void begin(int id);

    std::unique_ptr<SaveFile> file;
    std::unique_ptr<Ledger> kept;
    WorldTime clock;
    std::map<int, Ref<Player>> players;
};

}
