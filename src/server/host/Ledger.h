// The rows of the world: one for each player, account and shared block, a JSON text in the database and a Value here. Those who
// change them don't say so. A transaction notes how each row was when it was first handed out, and at its end writes those that
// differ, or puts them back. Beside each player's row stands a small one with his traits (Trait.h).
#pragma once
#include "Database.h"
#include <compare>
#include <map>
#include <optional>
#include <vector>

namespace server {

class Ledger {
public:
    enum Table { Players, Accounts, Blocks };
    struct Key {
        Table table;
        int number;          // an id, or the game server of a block
        std::string name{};  // of a block
        auto operator<=>(const Key&) const = default;
    };
    static constexpr int AllServers = 0;
    static constexpr size_t Longest = 4 << 20;  // bytes of a row: a hundred times a seasoned player

    static void layOut(Database& db);
    static void layOutTraits(Database& db);
    static bool areWhole(Database& db);
    explicit Ledger(Database& db) : db(db) {}

    Value touch(const Key& key);   // none for an id that is nobody's; every block is there, and kept once it holds something
    Value glance(const Key& key);  // only to be read
    bool holds(const Key& key) const { return rows.contains(key); }  // it has been handed out

    using Sketch = Function<Value(const Value& player)>;
    void keepTraits(const std::string& names, Sketch sketch);  // from now on, and of everybody who has none of these names yet
    Value traitsOf(int player);                                // as of the last commit

    // Empty ones, within a transaction.
    Value addPlayer(int id, int account, int server);
    Value addAccount(int id);

    // As of the last commit, with those just added.
    int lastPlayer();
    int lastAccount();
    int roleOf(int account, int server);
    int accountNamed(const std::string& nameOrPhone);
    int serverOf(int player);
    std::vector<int> playersOn(int server);
    std::vector<int> servers();  // on which there are any

    void transact(const Function<void()>& run);  // throws what was thrown, or a Database::Fault; within another it is a part of that
    void afterCommit(Function<void()> call);
    void touchAll();  // that were ever handed out

    struct Sight {  // what a transaction has touched
        std::vector<Key> rows;
        int64_t commit = -1;
    };
    const Sight& lastSight() const { return sight; }
    bool isAsSeen(const Sight& then) const;  // nobody has changed any of it since
private:
    struct Row {
        Value data;
        std::string stored;  // as the database has it
        std::string traits{};
        int64_t commit = 0;  // that wrote it last
    };
    struct Transaction {
        std::map<Key, std::string> touched;  // and how each was
        std::vector<Key> added;
        std::vector<Function<void()>> calls;
    };
    Value add(const Key& key);
    void commit();
    void write(const Key& key, const Value& data, const std::string& json);
    void rollBack();
    Transaction end();

    Database& db;
    std::map<Key, Row> rows;
    std::map<int, Value> traits;  // of players whose own rows nobody has asked for
    Sketch sketch;
    int64_t commits = 0;
    Sight sight;
    std::optional<Transaction> open;
};

}
