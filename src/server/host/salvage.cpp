/*
 * Builds a usable save at a second path from a damaged database and its copies. The first copy
 * that passes checkSave, by rising age, is the base, or else an empty save is laid out. It is
 * brought to the present format, and then whatever the damaged file still yields is laid over it
 * in one transaction. Data that can be read replaces the copy's, and where it can't, the copy's
 * stays.
 */
#include "salvage.h"
#include "SaveKeeper.h"
#include "base/files.h"
#include "heroNumbers.h"
#include "rules/common/constants.h"
#include "saveFormat.h"
#include <algorithm>
#include <filesystem>
#include <set>
#include <utility>

namespace server {

namespace fs = std::filesystem;

static bool isWhole(const std::string& file) {
    try {
        Database db(file);
        checkSave(db);
        return true;
    } catch (const Database::Fault&) {
        return false;
    }
}

// The check is made on the new file, as that is the one to be used. If it fails, the file stays
// there until the next attempt writes over it.
static bool takeCopy(const std::string& from, const std::string& to) {
    return fs::exists(from) && fs::copy_file(from, to, fs::copy_options::overwrite_existing) && isWhole(to);
}

// ---- What is left of the damaged one

namespace {
// Reads the damaged file in small pieces. A Fault in a single lookup becomes an empty Value, so
// that one bad page costs one record and not the whole salvage.
struct Wreck {
    explicit Wreck(const std::string& file) : db(file) {
        db.foldLogAtClose(false);
        db.run("PRAGMA writable_schema = ON");  // else nothing is read of a file that was cut off
        int format = text("PRAGMA user_version", {}).num();
        // The target already has the present format, so hero numbers from an earlier one must be
        // translated on the way. A format of 0 doesn't count as earlier, and such data is taken as
        // it stands.
        isEarlier = format && format < TrueHeroNumbers;
    }
    // A walk ends where a page is damaged, so there is one from either end, of the table and of its index.
    bool list(const std::string& columns, const std::string& table, const std::string& order, std::initializer_list<const char*> sources,
              Value rows) {
        bool complete = false;
        for (auto* source : sources)
            for (auto* way : {"", " DESC"})
                complete = complete || db.read("SELECT " + columns + " FROM " + table + source + " ORDER BY " + order + way, rows);
        return complete;
    }
    Value text(std::string_view sql, std::initializer_list<Value> key) {
        try {
            return db.one(sql, key);
        } catch (const Database::Fault&) {
            return {};
        }
    }
    Value data(std::string_view sql, std::initializer_list<Value> key) {
        Value found = text(sql, key);
        return found && isEarlier ? Value(withTrueHeroes(Value::parseLeniently(found.text())).json()) : found;
    }
    std::string block(const std::string& name) const { return isEarlier ? withTrueHero(name) : name; }
    Database db;
    bool isEarlier;
};
}

static bool takePlayers(Wreck& wreck, Database& whole) {
    Value rows = Value::list();
    // Only the short columns are listed. Each text is fetched by id afterwards, so a damaged one
    // doesn't end the walk.
    bool complete = wreck.list("id, account, server", "players", "id", {"", " INDEXED BY sqlite_autoindex_players_1"}, rows);
    for (Value row : rows) {
        // A player whom the copy lacks gets an empty record first. The update follows only if his
        // data can be read and is valid JSON, so otherwise the copy's data or the empty record
        // remains.
        whole.run("INSERT OR IGNORE INTO players VALUES (?1, ?2, ?3, '{}')", {row[0], row[1], row[2]});
        if (Value data = wreck.data("SELECT data FROM players WHERE id = ?1 AND json_valid(data)", {row[0]}))
            whole.run("UPDATE players SET data = ?2 WHERE id = ?1", {row[0], data});
    }
    return complete;
}

static void takeAccounts(Wreck& wreck, Database& whole) {
    Value rows = Value::list();
    // Whether the list is complete isn't asked: an account that can't be read stays as the copy
    // has it, and without a copy it is left out.
    wreck.list("id", "accounts", "id", {""}, rows);
    for (Value row : rows)
        if (Value data = wreck.text("SELECT data FROM accounts WHERE id = ?1 AND json_valid(data)", {row[0]}))
            whole.run("INSERT OR REPLACE INTO accounts VALUES (?1, ?2)", {row[0], data});
}

static void takeBlocks(Wreck& wreck, Database& whole) {
    Value rows = Value::list();
    std::set<std::pair<int, std::string>> there;
    bool complete = wreck.list("server, name", "blocks", "server, name", {" INDEXED BY sqlite_autoindex_blocks_1", " NOT INDEXED"}, rows);
    for (Value row : rows) {
        std::string name = wreck.block(row[1].text());
        // Noted before the data is read, and under the translated name, so that a block whose text
        // is lost isn't taken for an emptied one below.
        there.emplace(row[0].num(), name);
        if (Value data = wreck.data("SELECT data FROM blocks WHERE server = ?1 AND name = ?2 AND json_valid(data)", {row[0], row[1]}))
            whole.run("INSERT OR REPLACE INTO blocks VALUES (?1, ?2, ?3)", {row[0], name, data});
    }
    // After a broken walk a missing name proves nothing, and deleting by it would throw away good
    // blocks of the copy.
    if (!complete) return;
    for (Value row : whole.run("SELECT server, name FROM blocks"))  // those that have been emptied since the copy
        if (!there.contains({row[0].num(), row[1].text()}))
            whole.run("DELETE FROM blocks WHERE server = ?1 AND name = ?2", {row[0], row[1]});
}

// Ids are given out one after the other.
static void fillGaps(Wreck& wreck, Database& whole) {
    int last = std::max(whole.one("SELECT max(id) FROM players").num(), wreck.text("SELECT max(player) FROM traits", {}).num());
    // The negative id stands in for the unknown account, so that no two of these records share
    // one: player 5003 gets account -5003 on server 1.
    for (int id = ROBOT_MAX_NUM + 1; id <= last; id++) whole.run("INSERT OR IGNORE INTO players VALUES (?1, -?1, 1, '{}')", {id});
}

static void takeWreck(const std::string& file, Database& whole) {
    Wreck wreck(file);
    whole.run("BEGIN");
    bool complete = takePlayers(wreck, whole);
    takeAccounts(wreck, whole);
    takeBlocks(wreck, whole);
    if (!complete) fillGaps(wreck, whole);
    // Traits taken over with the copy belong to its records, many of which may have just been
    // replaced.
    whole.run("DELETE FROM traits");
    whole.run("COMMIT");
}

// ---- All together

void salvage(const std::string& damaged, const std::string& to) {
    // An older file may have been put back beside the log of a later one, which doesn't belong to it.
    if (fs::exists(damaged + "-wal") && takeCopy(damaged, to)) return;
    bool hasCopy = false;
    for (int age = 0; !hasCopy && age < SaveKeeper::Copies; age++) hasCopy = takeCopy(SaveKeeper::copyOf(damaged, age), to);
    // The empty file also clears away what a failed copy left behind, so that the layout starts
    // from nothing.
    if (!hasCopy && !writeFile(to, "")) throw Database::Fault("there is no room beside it", false);
    Database whole(to);
    if (hasCopy) renewSave(whole);
    else layOutSave(whole);
    try {
        if (fs::exists(damaged) && fs::file_size(damaged)) takeWreck(damaged, whole);  // the log of an empty one would be deleted
    } catch (const Database::Fault& fault) {
        whole.rollBack();
        // A Fault without damage has another cause and is passed on. With damage, the rollback
        // leaves just the copy or the empty layout, and the last check below decides whether that
        // is enough.
        if (!fault.damage) throw;
    }
    if (!hasCopy && !whole.one("SELECT max(id) FROM players")) throw Database::Fault("neither it nor a copy of it can be read", true);
}

}
