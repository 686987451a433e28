/*
 * Lays out, checks and upgrades a save by the format number that SQLite keeps as user_version. An
 * upgrade runs in one transaction and writes the number last, so old contents and old number stay
 * together if it breaks off. checkSave lets earlier formats pass, so a checked save may still need
 * renewSave before it is used.
 */
#include "saveFormat.h"
#include "Ledger.h"
#include "heroNumbers.h"

namespace server {

static constexpr int Traits = 2, Format = TrueHeroNumbers;

static void setFormat(Database& db) { db.run("PRAGMA user_version = " + std::to_string(Format)); }

void layOutSave(Database& db) {
    Ledger::layOut(db);
    Ledger::layOutTraits(db);
    setFormat(db);
}

// SQLite takes an empty file for a new database, and its own check doesn't look into texts, where a cut shows as zeros.
void checkSave(Database& db) {
    int format = db.one("PRAGMA user_version").num();
    if (format > Format) throw Database::Fault("a later version of the game wrote it", false);
    // A database that nobody has laid out has user_version 0 and is refused here, although SQLite
    // finds nothing wrong with it.
    if (format < 1 || db.one("PRAGMA integrity_check").text() != "ok" || !Ledger::areWhole(db))
        throw Database::Fault("it is damaged", true);
}

static void correctHeroes(Database& db) {
    for (std::string table : {"players", "blocks"})
        for (Value row : db.run("SELECT rowid FROM " + table)) {
            Value data = Value::parseLeniently(db.one("SELECT data FROM " + table + " WHERE rowid = ?1", {row[0]}).text());
            db.run("UPDATE " + table + " SET data = ?2 WHERE rowid = ?1", {row[0], withTrueHeroes(data).json()});
        }
    Value renamed = Value::list();
    for (Value row : db.run("SELECT rowid, name FROM blocks"))
        if (std::string name = withTrueHero(row[1].text()); name != row[1].text()) renamed.add(Value::list({row[0], name}));
    for (Value row : renamed) db.run("UPDATE blocks SET name = rowid WHERE rowid = ?1", {row[0]});  // no two may share a name meanwhile
    for (Value row : renamed) db.run("UPDATE blocks SET name = ?2 WHERE rowid = ?1", {row[0], row[1]});
    db.run("DELETE FROM traits");
}

void renewSave(Database& db) {
    int format = db.one("PRAGMA user_version").num();
    if (format == Format) return;
    db.run("BEGIN");
    // A step runs for numbers below its own, so a save of format 1 goes through both. The order
    // counts, because correctHeroes empties the traits table, which has to exist by then.
    if (format < Traits) Ledger::layOutTraits(db);
    if (format < TrueHeroNumbers) correctHeroes(db);
    setFormat(db);
    db.run("COMMIT");
}

}
