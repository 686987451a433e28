/*
 * Runs SQL on one SQLite connection and turns the answer into rows of Values. run() and read()
 * both go through step(), which takes the statement from a cache of prepared ones, binds the
 * arguments, gathers the rows and resets the statement. An SQLite error becomes a Fault in fail(),
 * which read() turns into false. The class declares its statements after the connection, so they
 * are finalized first when it is destroyed, as sqlite3_close() needs.
 */
#include "Database.h"
#include <sqlite3.h>

namespace server {

void Database::Close::operator()(sqlite3* connection) const { sqlite3_close(connection); }
void Database::Close::operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }

Database::Database(const std::string& file) {
    sqlite3* opened = nullptr;
    // The index of the log then needs no file mapped into memory, which a full disk turns into a crash.
    int result = sqlite3_open_v2(file.c_str(), &opened, SQLITE_OPEN_READWRITE | SQLITE_OPEN_NOMUTEX, "unix-excl");
    // A failed open usually hands back a connection too. It is kept before the result is looked
    // at, so that fail() can read the error from it and it is closed in the end.
    connection.reset(opened);
    if (result != SQLITE_OK) fail();
    // SQLite opens a write-protected file for reading without calling that an error.
    if (sqlite3_db_readonly(opened, "main")) throw Fault("it may only be read", false);
}

void Database::fail() const {
    int code = sqlite3_errcode(connection.get());
    throw Fault(sqlite3_errmsg(connection.get()), code == SQLITE_CORRUPT || code == SQLITE_NOTADB);
}

// The text of the SQL is the key and stays in the cache, so changing values belong in the
// arguments.
sqlite3_stmt* Database::prepared(std::string_view sql) {
    if (auto known = statements.find(sql); known != statements.end()) return known->second.get();
    sqlite3_stmt* made = nullptr;
    if (sqlite3_prepare_v2(connection.get(), sql.data(), int(sql.size()), &made, nullptr) != SQLITE_OK) fail();
    statements[std::string(sql)].reset(made);
    return made;
}

static int bind(sqlite3_stmt* statement, int place, const Value& argument) {
    if (!argument.isText()) return sqlite3_bind_int64(statement, place, argument.whole());
    std::string text = argument.text();
    // SQLITE_TRANSIENT makes SQLite copy the text, which is gone when this returns.
    return sqlite3_bind_text(statement, place, text.data(), int(text.size()), SQLITE_TRANSIENT);
}

static Value column(sqlite3_stmt* statement, int place) {
    int type = sqlite3_column_type(statement, place);
    if (type == SQLITE_NULL) return {};
    if (type == SQLITE_INTEGER) return sqlite3_column_int64(statement, place);
    auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, place));
    return std::string_view(text, size_t(sqlite3_column_bytes(statement, place)));
}

void Database::step(std::string_view sql, std::initializer_list<Value> arguments, Value& rows) {
    // Resets the statement on a throw as well, or the cached one would stay in the middle of its
    // rows.
    std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_reset)> running(prepared(sql), sqlite3_reset);
    sqlite3_stmt* statement = running.get();
    // Arguments beyond the parameters of the statement are passed over: Ledger::glance() gives a
    // number and a name even where the SQL knows only ?1.
    for (int place = 1; auto& argument : arguments)
        if (place <= sqlite3_bind_parameter_count(statement) && bind(statement, place++, argument) != SQLITE_OK) fail();
    int result;
    while ((result = sqlite3_step(statement)) == SQLITE_ROW) {
        Value row = Value::list();
        for (int place = 0; place < sqlite3_column_count(statement); place++) row.add(column(statement, place));
        rows.add(row);
    }
    if (result != SQLITE_DONE) fail();
}

Value Database::run(std::string_view sql, std::initializer_list<Value> arguments) {
    Value rows = Value::list();
    step(sql, arguments, rows);
    return rows;
}

bool Database::read(std::string_view sql, Value rows) {
    try {
        step(sql, {}, rows);
        return true;
    } catch (const Fault&) {
        return false;
    }
}

// After some faults SQLite has ended the transaction by itself.
void Database::rollBack() noexcept {
    if (!sqlite3_get_autocommit(connection.get())) sqlite3_exec(connection.get(), "ROLLBACK", nullptr, nullptr, nullptr);
}

void Database::foldLogAtClose(bool fold) { sqlite3_db_config(connection.get(), SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, int(!fold), nullptr); }

// SQLite's automatic checkpoint is itself such a hook, so setting this one replaces it.
void Database::countLog() {
    auto count = [](void* db, sqlite3*, const char*, int pages) {
        static_cast<Database*>(db)->logged = pages;
        return SQLITE_OK;
    };
    sqlite3_wal_hook(connection.get(), count, this);
}

void Database::interrupt() { sqlite3_interrupt(connection.get()); }

}
