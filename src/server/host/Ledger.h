// The rows of the world: one for each player, account and shared block, a JSON text in the database and a Value here. Those who
// change them don't say so. A transaction notes how each row was when it was first handed out, and at its end writes those that
// differ, or puts them back.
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
    static bool areWhole(Database& db);
    explicit Ledger(Database& db) : db(db) {}

    Value touch(const Key& key);   // none for an id that is nobody's; every block is there, and kept once it holds something
    Value glance(const Key& key);  // only to be read

    // Empty ones, within a transaction.
    Value addPlayer(int id, int account, int server);
    Value addAccount(int id);

    // As of the last commit, with those just added.
    int lastPlayer();
    int lastAccount();
    int roleOf(int account, int server);
    int accountNamed(const std::string& nameOrPhone);
    std::vector<int> playersOn(int server);

    void transact(const Function<void()>& run);  // throws what was thrown, or a Database::Fault; within another it is a part of that
    void afterCommit(Function<void()> call);
    void touchAll();  // that were ever handed out
private:
    struct Row {
        Value data;
        std::string stored;  // as the database has it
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
    std::optional<Transaction> open;
};

}
