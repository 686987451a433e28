#include "saveFormat.h"
#include "Ledger.h"

namespace server {

static constexpr int Format = 2;  // 1: without traits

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
    if (format < 1 || db.one("PRAGMA integrity_check").text() != "ok" || !Ledger::areWhole(db))
        throw Database::Fault("it is damaged", true);
}

void renewSave(Database& db) {
    if (db.one("PRAGMA user_version").num() == Format) return;
    db.run("BEGIN");
    Ledger::layOutTraits(db);
    setFormat(db);
    db.run("COMMIT");
}

}
