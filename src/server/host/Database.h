// A connection to an SQLite database, with just what the world needs of it. Whatever fails throws a Database::Fault.
//
//   Database db("world.db");
//   db.run("UPDATE players SET data = ?2 WHERE id = ?1", {id, json});
//   for (Value row : db.run("SELECT id FROM players WHERE server = ?1", {3})) ids.push_back(row[0].num());
//
// One process may have several connections to a file, each for one thread; another process has none meanwhile.
#pragma once
#include "base/Value.h"
#include <atomic>
#include <map>
#include <memory>
#include <stdexcept>
#include <string>

struct sqlite3;
struct sqlite3_stmt;

namespace server {

class Database {
public:
    struct Fault : std::runtime_error {
        Fault(const std::string& what, bool damage) : runtime_error(what), damage(damage) {}
        bool damage;  // the file isn't what SQLite wrote, as opposed to one that can't be reached or can't grow
    };

    static constexpr const char* InMemory = ":memory:";
    explicit Database(const std::string& file);  // which exists

    // One statement, prepared once. It takes whole numbers and texts, and answers a list of rows, each a list of its columns.
    Value run(std::string_view sql, std::initializer_list<Value> arguments = {});
    Value one(std::string_view sql, std::initializer_list<Value> arguments = {}) { return run(sql, arguments)[0][0]; }
    bool read(std::string_view sql, Value rows);  // adds those that it gets before a fault, and tells whether there was none

    void rollBack() noexcept;
    void foldLogAtClose(bool fold);  // whether closing may write the log into the file
    void countLog();                 // instead of folding it now and then, which may take long
    void interrupt();                // from another thread: what runs there fails
    std::atomic<int> logged = 0;     // pages in the log at the last commit
private:
    void step(std::string_view sql, std::initializer_list<Value> arguments, Value& rows);
    [[noreturn]] void fail() const;
    sqlite3_stmt* prepared(std::string_view sql);

    struct Close {
        void operator()(sqlite3* connection) const;
        void operator()(sqlite3_stmt* statement) const;
    };
    std::unique_ptr<sqlite3, Close> connection;
    std::map<std::string, std::unique_ptr<sqlite3_stmt, Close>, std::less<>> statements;
};

}
