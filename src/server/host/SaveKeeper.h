// What a save needs while its world runs, in threads of its own so that no answer waits for a disk. Every second the log is flushed, and
// folded into the file when it has grown. At the start and every hour a copy is made; once it has been checked, it is kept beside the last.
#pragma once
#include "Database.h"
#include <condition_variable>
#include <mutex>
#include <thread>

namespace server {

class SaveKeeper {
public:
    SaveKeeper(std::string path, Database& world);
    ~SaveKeeper();                                                // lets a copy that is nearly done be finished
    static std::string copyOf(const std::string& path, int age);  // 0: the last one
    static constexpr int Copies = 2;
    static inline std::atomic<double> secondsBetweenCopies = 3600;
private:
    bool pause(double seconds);  // false when the world ends
    void flush();
    void makeCopies();
    void makeCopy();
    bool hasRoom() const;
    void interruptibly(const std::string& file, const Function<void(Database& db)>& work);

    const std::string path;
    Database& world;
    std::atomic<bool> changed = true;  // since the last copy
    std::mutex guard;                  // of what follows
    std::condition_variable news;
    bool ending = false, copying = true;
    Database* working = nullptr;
    std::jthread flusher, copier;
};

}
