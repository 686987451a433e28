/*
 * Finds, makes or repairs the file of a world and holds it open as a database. The constructor
 * takes the lock before it looks at any file of the save, and starts the keeper only once the
 * database is open. A new world and a salvaged one are both built in the draft and then moved to
 * the save's name. Faults on the way come out as a SaveTrouble, while a repair that worked is told
 * in setback.
 */
#include "SaveFile.h"
#include "Ledger.h"
#include "base/log.h"
#include "salvage.h"
#include "saveFormat.h"
#include "takeOver.h"
#include <filesystem>

namespace server {

namespace fs = std::filesystem;

static SaveTrouble cantOpen(const std::string& path, const std::string& why) {
    return {"the save " + path + " can't be opened (" + why + "); it was left as it is", "存档无法打开，文件未作改动：\n" + path};
}

SaveFile::SaveFile(std::string file) : path(std::move(file)) {
    if (path.empty()) {
        layOutSave(db.emplace(Database::InMemory));
        return;
    }
    own();
    try {
        // A save that is gone though a copy remains isn't begun anew: it goes on to open(), and
        // the fault there leads to mend().
        if (!fs::exists(path) && !hasCopy()) create();
        try {
            open();
        } catch (const Database::Fault& fault) {
            // The connection must be closed before mend() reads and renames the files under it.
            db.reset();
            if (fs::exists(path) && !fault.damage) throw;
            mend();
        }
    } catch (const Database::Fault& fault) {
        throw cantOpen(path, fault.what());
    } catch (const fs::filesystem_error& fault) {
        throw cantOpen(path, fault.code().message());
    }
    keeper.emplace(path, *db);
}

void SaveFile::own() {
    switch (lock.emplace(path + ".lock").state()) {
    case FileLock::Held: return;
    case FileLock::Taken:
        throw SaveTrouble("the save " + path + " is in use by another game or server; end that one first",
                          "游戏已经在运行，请先关闭另一个游戏或服务器。");
    case FileLock::Impossible: throw cantOpen(path, "its folder can't be written to");
    }
}

void SaveFile::open() {
    // SQLite would delete the log of an empty file, though it may be all that is left.
    if (fs::exists(path) && fs::file_size(path) == 0) throw Database::Fault("it is empty", true);
    db.emplace(path);
    // Until the check has passed, closing must not fold the log into a file that may be damaged;
    // salvage still needs both.
    db->foldLogAtClose(false);
    checkSave(*db);
    db->foldLogAtClose(true);
    db->run("PRAGMA journal_mode = WAL");
    db->run("PRAGMA synchronous = NORMAL");
    db->run("PRAGMA busy_timeout = 5000");  // in milliseconds, while the log is folded after a rush
    renewSave(*db);
}

// Whole or not at all, so that a file under the world's name is always one that has held a world.
void SaveFile::create() {
    // For "world.db" this is "world.json".
    std::string old = fs::path(path).replace_extension(".json"), text;
    Value earlier;
    if (fs::exists(old)) {
        if (!readFile(old, text)) throw cantOpen(old, "it may not be read");
        earlier = Value::parseLeniently(text);
        if (!earlier.isRecord()) throw cantOpen(old, "it is damaged");
        std::error_code notOurs;
        fs::permissions(old, fs::perms::group_all | fs::perms::others_all, fs::perm_options::remove, notOurs);  // it holds tokens
    }
    if (!writeFile(draft, "")) throw cantOpen(path, "its folder can't be written to");
    {
        Database made(draft);
        // A draft needs no care against a crash, as it counts for nothing until it is moved.
        made.run("PRAGMA journal_mode = OFF");
        made.run("PRAGMA synchronous = OFF");
        layOutSave(made);
        if (earlier) takeOver(earlier, made);
    }
    if (!moveDurably(draft, path)) throw cantOpen(path, "its folder can't be written to");
    if (earlier) echoInfo("took over " + old + ", which is kept but no longer read");
}

bool SaveFile::hasCopy() const {
    for (int age = 0; age < SaveKeeper::Copies; age++)
        if (fs::exists(SaveKeeper::copyOf(path, age))) return true;
    return false;
}

// The save keeps its name until the draft is complete, so a salvage that fails changes nothing.
void SaveFile::mend() {
    try {
        salvage(path, draft);
    } catch (...) {
        fs::remove(draft);
        throw;
    }
    std::string aside;
    // Takes the first number free for both file and log: if world.db.damaged-1 stands there, this
    // ends at world.db.damaged-2.
    for (int n = 1; aside.empty() || fs::exists(aside) || fs::exists(aside + "-wal"); n++) aside = path + ".damaged-" + std::to_string(n);
    bool missing = !fs::exists(path);
    // The old log must go too, or SQLite would find it beside the repaired file.
    for (auto* part : {"-wal", ""})
        if (fs::exists(path + part)) fs::rename(path + part, aside + part);
    if (!moveDurably(draft, path)) throw cantOpen(path, "its folder can't be written to");
    // A fault in this second opening isn't mended again; the constructor turns it into a
    // SaveTrouble.
    open();
    setback.emplace("the save " + path + (missing ? " is missing" : " is damaged and was kept as " + aside) +
                        "; what can't be read of it is as in the last good copy",
                    missing ? "存档丢失，已恢复到最近的备份。" : "存档损坏，无法读取的部分已恢复到最近的备份。\n原文件保留在：\n" + aside);
    echoError("warning: " + std::string(setback->what()));
}

}
