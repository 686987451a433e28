// Files that come with the game (below res/) and files that it keeps (in one folder of its own).
#pragma once
#include <string>
#include <string_view>

bool readFile(const std::string& path, std::string& content);       // false, and content untouched, when it can't be read
bool writeFile(const std::string& path, std::string_view content);  // whole or not at all, and for this user alone: some hold tokens
bool flushFile(const std::string& path);                            // what was written to it outlives a power cut
bool moveDurably(const std::string& from, const std::string& to);   // within a folder; after a power cut `to` is the old file or the new
std::string writablePath();                                         // ends in a slash; GAME_HOME, or else the user's data folder
std::string findAsset(std::string_view path);                       // "image/a.png" in res/ or res/ui/; "" when no such file exists

class FileLock {  // held by one at a time, until it goes or its process ends in any way
public:
    enum State { Held, Taken, Impossible };
    explicit FileLock(const std::string& path);  // doesn't wait
    ~FileLock();
    FileLock(const FileLock&) = delete;
    State state() const { return outcome; }
private:
    int file;
    State outcome = Impossible;
};
