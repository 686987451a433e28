/*
 * Reads and writes whole files, locks them, and finds the folders for the game's own data and for
 * its resources. New content is written beside the old and renamed over it, so a reader meets one
 * or the other, never a part. Writing alone doesn't wait for the disk; flushFile and moveDurably
 * do.
 */
#include "files.h"
#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <fcntl.h>
#include <filesystem>
#include <memory>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

namespace fs = std::filesystem;

bool readFile(const std::string& path, std::string& content) {
    std::unique_ptr<FILE, int (*)(FILE*)> file(std::fopen(path.c_str(), "rb"), std::fclose);
    if (!file) return false;
    // Gathered apart, so a failure halfway leaves the caller's content alone.
    std::string read;
    char part[1 << 16];
    while (size_t n = std::fread(part, 1, sizeof part, file.get())) read.append(part, n);
    if (std::ferror(file.get())) return false;  // a folder opens too
    content = std::move(read);
    return true;
}

// The rights count only when the file is created, and an existing one isn't emptied. That is why
// writeFile unlinks first.
static int openOwn(const std::string& path) { return open(path.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, S_IRUSR | S_IWUSR); }

bool writeFile(const std::string& path, std::string_view content) {
    std::string beside = path + ".new";
    unlink(beside.c_str());  // one that was left over may be open to others
    FILE* file = fdopen(openOwn(beside), "wb");
    if (!file) return false;
    bool whole = std::fwrite(content.data(), 1, content.size(), file) == content.size();
    // fclose stands first so that it runs even after a short write; it can fail itself, when the
    // last buffered bytes go out.
    whole = std::fclose(file) == 0 && whole;
    std::error_code fault;
    if (whole) fs::rename(beside, path, fault);
    if (whole && !fault) return true;
    fs::remove(beside, fault);
    return false;
}

bool flushFile(const std::string& path) {
    int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return false;
    bool done = fsync(file) == 0;
    close(file);
    return done;
}

bool moveDurably(const std::string& from, const std::string& to) {
    // Contents before name: otherwise the new name could outlive a power cut that its data didn't.
    if (!flushFile(from) || std::rename(from.c_str(), to.c_str()) != 0) return false;
    flushFile(fs::absolute(to).parent_path());  // not every file system can
    return true;
}

FileLock::FileLock(const std::string& path) : file(openOwn(path)) {
    if (file < 0) return;
    // The lock belongs to this opening of the file, so a second FileLock in the same process finds
    // it Taken too. Other errors leave Impossible.
    if (flock(file, LOCK_EX | LOCK_NB) == 0) outcome = Held;
    else if (errno == EWOULDBLOCK) outcome = Taken;
}

FileLock::~FileLock() {
    // Closing gives up the lock; the file itself stays.
    if (file >= 0) close(file);
}

static std::string variable(const char* name) {
    const char* value = std::getenv(name);
    return value ? value : "";
}

static std::string ownFolder() {
    if (std::string given = variable("GAME_HOME"); !given.empty()) return given;
    fs::path data = variable("XDG_DATA_HOME");
    if (data.empty()) data = fs::path(variable("HOME")) / ".local/share";
    return data / "three-kingdoms";
}

std::string writablePath() {
    std::string path = ownFolder();
    if (!path.ends_with('/')) path += '/';
    std::error_code fault;
    fs::create_directories(path, fault);  // whoever writes there is told when that failed
    return path;
}

static std::string resources() {
    if (std::string given = variable("GAME_RES"); !given.empty()) return given;
    std::error_code fault;
    return fs::is_directory("res/xkbi", fault) ? "res" : SOURCE_RES;  // it may be started in another project's folder
}

// Pictures of the interface may lie in ui/ or beside it, however they are asked for.
std::string findAsset(std::string_view path) {
    std::string top = resources() + "/", asked(path);
    // "ui/a.png" is looked for as such, then as "a.png"; "a.png" as such, then as "ui/a.png".
    for (auto& name : {asked, asked.starts_with("ui/") ? asked.substr(3) : "ui/" + asked}) {
        std::error_code fault;
        if (fs::is_regular_file(top + name, fault)) return top + name;
    }
    return "";
}
