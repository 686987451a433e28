/*
 * Holds players, accounts and shared blocks as records in memory over an SQLite database. glance()
 * loads a row, and touch() also notes its text as it was before the transaction changes it. At the
 * end transact() writes the touched rows that differ from what is stored, or puts them all back if
 * something was thrown. So a record has to be touched before it is changed, and inside a
 * transaction. Commits that wrote something are numbered, which lets isAsSeen() tell whether rows
 * have changed since.
 */
#include "Ledger.h"
#include <algorithm>
#include <utility>

namespace server {

static constexpr std::string_view Empty = "{}";

// By table. ?1 is the number of a key, ?2 its name, ?3 the data.
static constexpr struct {
    // The table of a key is the index here, so the order of the entries must match its values.
    // spoilt finds rows whose data isn't JSON.
    const char *read, *write, *spoilt;
} statements[] = {
    {"SELECT data FROM players WHERE id = ?1", "UPDATE players SET data = ?3 WHERE id = ?1",
     "SELECT 1 FROM players WHERE NOT json_valid(data)"},
    {"SELECT data FROM accounts WHERE id = ?1", "UPDATE accounts SET data = ?3 WHERE id = ?1",
     "SELECT 1 FROM accounts WHERE NOT json_valid(data)"},
    {"SELECT data FROM blocks WHERE server = ?1 AND name = ?2",
     "INSERT INTO blocks VALUES (?1, ?2, ?3) ON CONFLICT DO UPDATE SET data = ?3", "SELECT 1 FROM blocks WHERE NOT json_valid(data)"},
};

void Ledger::layOut(Database& db) {
    db.run("CREATE TABLE players (id INTEGER PRIMARY KEY, account INTEGER NOT NULL, server INTEGER NOT NULL, data TEXT NOT NULL, "
           "UNIQUE (server, account))");
    db.run("CREATE TABLE accounts (id INTEGER PRIMARY KEY, data TEXT NOT NULL)");
    // accountNamed() has to use the same expressions, letter for letter, for these two indexes to
    // serve it.
    db.run("CREATE INDEX accounts_by_name ON accounts (data ->> 'Name')");
    db.run("CREATE INDEX accounts_by_phone ON accounts (data ->> 'Phone')");
    db.run("CREATE TABLE blocks (server INTEGER NOT NULL, name TEXT NOT NULL, data TEXT NOT NULL, UNIQUE (server, name))");
}

void Ledger::layOutTraits(Database& db) { db.run("CREATE TABLE traits (player INTEGER PRIMARY KEY, data TEXT NOT NULL)"); }

bool Ledger::areWhole(Database& db) {
    for (auto& table : statements)
        if (db.one(table.spoilt)) return false;
    return true;
}

// ---- Handing out

Value Ledger::glance(const Key& key) {
    if (auto known = rows.find(key); known != rows.end()) return known->second.data;
    Value found = db.one(statements[key.table].read, {key.number, key.name});
    // A missing player or account gives an empty Value, while a missing block gives an empty
    // record that can be filled.
    if (!found && key.table != Blocks) return {};
    std::string stored = found ? found.text() : std::string(Empty);
    Value data = Value::parseLeniently(stored);
    if (!data.isRecord()) throw Database::Fault("a row can't be read", true);
    // Outside a transaction an account is read anew each time and not remembered.
    if (key.table == Accounts && !open) return data;
    rows[key] = {data, std::move(stored)};
    if (key.table == Players) traits.erase(key.number);
    return data;
}

Value Ledger::touch(const Key& key) {
    Value data = glance(key);
    // Only the first touch in a transaction notes the text: a later one would take a half-changed
    // record for the state to go back to.
    if (data && open && !open->touched.contains(key)) open->touched[key] = data.json();
    return data;
}

void Ledger::touchAll() {
    for (auto& [key, row] : rows) touch(key);
}

Value Ledger::add(const Key& key) {
    // value() throws if no transaction is open. The key is noted so that rollBack() can drop the
    // record from memory, as the database drops the row.
    open.value().added.push_back(key);
    return touch(key);
}

Value Ledger::addPlayer(int id, int account, int server) {
    db.run("INSERT INTO players VALUES (?1, ?2, ?3, ?4)", {id, account, server, Empty});
    return add({Players, id});
}

Value Ledger::addAccount(int id) {
    db.run("INSERT INTO accounts VALUES (?1, ?2)", {id, Empty});
    return add({Accounts, id});
}

// ---- Finding

int Ledger::lastPlayer() { return db.one("SELECT max(id) FROM players").num(); }
int Ledger::lastAccount() { return db.one("SELECT max(id) FROM accounts").num(); }
int Ledger::roleOf(int account, int server) {
    return db.one("SELECT id FROM players WHERE server = ?1 AND account = ?2", {server, account}).num();
}

int Ledger::accountNamed(const std::string& nameOrPhone) {
    // An empty text would match an account whose Name or Phone is kept as an empty text.
    if (nameOrPhone.empty()) return 0;
    return db.one("SELECT id FROM accounts WHERE data ->> 'Name' = ?1 OR data ->> 'Phone' = ?1", {nameOrPhone}).num();
}

int Ledger::serverOf(int player) { return db.one("SELECT server FROM players WHERE id = ?1", {player}).num(); }

static std::vector<int> numbers(const Value& rows) {
    std::vector<int> all;
    for (Value row : rows) all.push_back(row[0].num());
    return all;
}

std::vector<int> Ledger::playersOn(int server) { return numbers(db.run("SELECT id FROM players WHERE server = ?1 ORDER BY id", {server})); }
std::vector<int> Ledger::servers() { return numbers(db.run("SELECT DISTINCT server FROM players ORDER BY server")); }

// ---- Traits

static void writeTraits(Database& db, int player, const std::string& json) {
    db.run("INSERT OR REPLACE INTO traits VALUES (?1, ?2)", {player, json});
}

// The row of player 0 holds the names that the traits were made for. If they differ now, all
// traits are thrown away, and then each player without a row gets a new one.
void Ledger::keepTraits(const std::string& names, Sketch ofPlayer) {
    constexpr int Names = 0;  // in place of a player
    sketch = std::move(ofPlayer);
    transact([&] {
        if (db.one("SELECT data FROM traits WHERE player = ?1", {Names}).text() != names) {
            db.run("DELETE FROM traits");
            writeTraits(db, Names, names);
        }
        // Reads the data directly and not through glance(), which would keep every player in
        // memory.
        for (Value row : db.run("SELECT id FROM players WHERE id NOT IN (SELECT player FROM traits)"))
            writeTraits(db, row[0].num(), sketch(Value::parseLeniently(db.one(statements[Players].read, {row[0]}).text())).json());
    });
}

Value Ledger::traitsOf(int player) {
    auto known = traits.find(player);
    if (known != traits.end()) return known->second;
    Value found = db.one("SELECT data FROM traits WHERE player = ?1", {player});
    return found ? traits[player] = Value::parseLeniently(found.text()) : Value();
}

// ---- Transactions

void Ledger::transact(const Function<void()>& run) {
    // A nested call joins the outer transaction. If its exception is caught inside that one, what
    // it has changed so far stays and is committed with the rest.
    if (open) return run();
    db.run("BEGIN IMMEDIATE");  // or whoever reads first would be refused while the log is folded, instead of waiting
    open.emplace();
    try {
        run();
        commit();
    } catch (...) {
        rollBack();
        end();
        throw;
    }
    // The transaction is closed before the calls run, so they may begin one of their own. What
    // they throw no longer undoes the commit.
    Transaction done = end();
    sight = {{}, commits};
    for (auto& [key, before] : done.touched) sight.rows.push_back(key);
    for (auto& call : done.calls) call();
}

// With a sight of commit 7, a row last written by commit 7 is as seen and one written by commit 8
// isn't. A negative commit stands for having seen nothing.
bool Ledger::isAsSeen(const Sight& then) const {
    auto isOld = [&](const Key& key) {
        auto row = rows.find(key);
        return row == rows.end() || row->second.commit <= then.commit;
    };
    return then.commit >= 0 && std::ranges::all_of(then.rows, isOld);
}

void Ledger::afterCommit(Function<void()> call) {
    if (open) open->calls.push_back(std::move(call));
    else call();
}

// Memory takes over the new texts only after COMMIT has succeeded. If a write fails before that,
// stored still tells what the database holds.
void Ledger::commit() {
    struct Written {
        Row& row;
        std::string json, traits;
    };
    std::vector<Written> written;
    for (auto& [key, before] : open->touched) {
        Row& row = rows.at(key);
        std::string json = row.data.json(), traits;
        if (json == row.stored) continue;
        write(key, row.data, json);
        if (key.table == Players && sketch) traits = sketch(row.data).json();
        // The traits of a row are empty after loading, so a player's first changed commit writes
        // them and later ones only if they differ. Without a sketch, and for other tables, both
        // sides are empty and nothing is written.
        if (traits != row.traits) writeTraits(db, key.number, traits);
        written.push_back({row, std::move(json), std::move(traits)});
    }
    db.run("COMMIT");
    if (!written.empty()) commits++;
    for (auto& [row, json, traits] : written) {
        row.commit = commits;
        row.stored = std::move(json);
        row.traits = std::move(traits);
    }
}

void Ledger::write(const Key& key, const Value& data, const std::string& json) {
    // A row above the bound may still be saved as long as it doesn't grow beyond its stored
    // length.
    bool grewTooLong = json.size() > Longest && json.size() > rows.at(key).stored.size();  // one that was taken over may be longer
    if (grewTooLong || data.depth() > Value::DeepestRead) throw Database::Fault("a row has outgrown its bounds", false);
    // An empty block needs no row, since glance() makes an empty record for a missing one.
    if (key.table == Blocks && json == Empty) db.run("DELETE FROM blocks WHERE server = ?1 AND name = ?2", {key.number, key.name});
    else db.run(statements[key.table].write, {key.number, key.name, json});
}

// In place, since a player holds his record for as long as he is there.
static void restore(Value record, const std::string& json) {
    if (record.json() == json) return;
    record.clear();
    for (auto [name, value] : Value::parseLeniently(json).fields()) record.set(name, value);
}

void Ledger::rollBack() {
    db.rollBack();
    // Restoring comes first: added rows are among the touched ones, and rows.at() would throw if
    // they had been erased already.
    for (auto& [key, before] : open->touched) restore(rows.at(key).data, before);
    for (auto& key : open->added) rows.erase(key);
}

// Blocks that hold nothing are forgotten, so asking for ever new names takes no memory; and accounts, which anybody can make.
Ledger::Transaction Ledger::end() {
    Transaction ended = std::move(*open);
    open.reset();
    // After rollBack() a new player or account is already gone from rows, so rows.at() is asked
    // for blocks alone.
    for (auto& [key, before] : ended.touched)
        if (key.table == Accounts || (key.table == Blocks && !rows.at(key).data.size() && rows.at(key).stored == Empty)) rows.erase(key);
    return ended;
}

}
