#include "SaveKeeper.h"
#include "base/files.h"
#include "base/log.h"
#include "saveFormat.h"
#include <chrono>
#include <filesystem>
#include <optional>
#include <unistd.h>
#include <utility>

namespace server {

namespace fs = std::filesystem;
using Seconds = std::chrono::duration<double>;

SaveKeeper::SaveKeeper(std::string file, Database& world) : path(std::move(file)), world(world) {
    world.countLog();
    flusher = std::jthread([this] { flush(); });
    try {
        copier = std::jthread([this] { makeCopies(); });
    } catch (...) {  // there is no memory for it, and the flusher would run on
        std::lock_guard lock(guard);
        ending = true;
        throw;
    }
}

SaveKeeper::~SaveKeeper() {
    constexpr Seconds patience(2), blink(0.05);
    std::unique_lock lock(guard);
    ending = true;
    news.notify_all();
    auto done = [this] { return !copying; };
    news.wait_for(lock, patience, done);
    while (!news.wait_for(lock, blink, done))
        if (working) working->interrupt();
}

bool SaveKeeper::pause(double seconds) {
    std::unique_lock lock(guard);
    return !news.wait_for(lock, Seconds(seconds), [this] { return ending; });
}

// ---- The log

// It is folded in the first quiet second, and written from its beginning again. So it stays small, and on a disk without room for more the
// game still finds room in it.
//
// Whoever writes while it is folded goes on writing at its end, so under a steady rush it is never quite done; then the writer waits for
// the little that is left. Without that the log would grow for as long as the rush lasts.
void SaveKeeper::flush() {
    constexpr int Grown = 250, FarGrown = 2000;  // pages of 4 KB
    std::optional<Database> folder;
    bool failed = false, folded = false;  // there may be a log of an earlier run
    while (pause(1)) {
        int pages = world.logged.exchange(0);
        if (!pages && folded) continue;
        folded = false;
        try {
            if (pages) changed = true;
            if (pages && !flushFile(path + "-wal")) throw Database::Fault("its log can't be written", false);
            if (!folder) folder.emplace(path).run("PRAGMA busy_timeout = 20");  // in milliseconds: the game may have to wait as long
            if (!pages || pages > Grown) {
                Value outcome = folder->run("PRAGMA wal_checkpoint(PASSIVE)")[0];
                folded = !pages && outcome[1] == outcome[2];  // all that stands in the log
            }
            if (pages > FarGrown) folder->run("PRAGMA wal_checkpoint(RESTART)");
            failed = false;
        } catch (const std::exception& fault) {
            if (!std::exchange(failed, true)) echoError("warning: the save isn't safe from a power cut: " + std::string(fault.what()));
        }
    }
}

// ---- Copies

std::string SaveKeeper::copyOf(const std::string& path, int age) { return path + ".copy" + (age ? "-" + std::to_string(age + 1) : ""); }

void SaveKeeper::makeCopies() {
    [[maybe_unused]] int niceness = nice(10);  // of this thread alone: the game comes first
    do {
        if (changed.exchange(false)) makeCopy();
    } while (pause(secondsBetweenCopies));
    std::lock_guard lock(guard);
    copying = false;
    news.notify_all();
}

void SaveKeeper::interruptibly(const std::string& file, const Function<void(Database& db)>& work) {
    struct Working {
        Working(SaveKeeper& keeper, const std::string& file) : db(file), keeper(keeper) { note(&db); }
        ~Working() { note(nullptr); }
        void note(Database* db) {
            std::lock_guard lock(keeper.guard);
            keeper.working = db;
        }
        Database db;
        SaveKeeper& keeper;
    } now(*this, file);
    work(now.db);
}

// Also for what the game writes meanwhile.
bool SaveKeeper::hasRoom() const { return fs::space(fs::absolute(path).parent_path()).available > 2 * fs::file_size(path); }

void SaveKeeper::makeCopy() {
    std::string draft = path + ".new", why = "there is no room";
    try {
        if (hasRoom() && writeFile(draft, "")) {
            interruptibly(path, [&](Database& source) { source.run("VACUUM INTO ?1", {draft}); });
            interruptibly(draft, checkSave);
            for (int age = Copies; --age > 0;)
                if (fs::exists(copyOf(path, age - 1))) moveDurably(copyOf(path, age - 1), copyOf(path, age));
            if (moveDurably(draft, copyOf(path, 0))) return;
        }
    } catch (const std::exception& fault) {  // the earlier copies stay
        why = fault.what();
    }
    std::error_code ignored;
    fs::remove(draft, ignored);
    std::lock_guard lock(guard);
    if (!ending) echoError("warning: no new copy of the save can be kept (" + why + ")");
}

}
