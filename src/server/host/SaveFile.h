// The files of a world, and the care that they get at each start; SaveKeeper.h has what they get while it runs. Beside world.db stand:
//
//   world.db-wal          its write-ahead log, while it is open and after a crash
//   world.db.lock         held by the one process that owns it
//   world.db.copy         as it was at the last start or full hour of play, and world.db.copy-2 the one before
//   world.db.damaged-1    one that couldn't be read whole, as it was found; never written over
//   world.json            the save of earlier versions: taken over when there is no world.db yet, and left as it is
#pragma once
#include "Database.h"
#include "SaveKeeper.h"
#include "SaveTrouble.h"
#include "base/files.h"
#include <optional>

namespace server {

class SaveFile {
public:
    explicit SaveFile(std::string path);  // "": in memory. Throws a SaveTrouble, and has then written over nothing.
    Database& database() { return *db; }
    std::optional<SaveTrouble> setback;  // something was lost
private:
    void own();
    void open();
    void create();
    void mend();
    bool hasCopy() const;

    const std::string path, draft = path + ".new";
    std::optional<FileLock> lock;
    std::optional<Database> db;
    std::optional<SaveKeeper> keeper;
};

}
