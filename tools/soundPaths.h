// Every sound that tables and code name, found by reading them.
#pragma once
#include "base/files.h"
#include <filesystem>
#include <set>
#include <string>

// Reads each regular file below the folder of the tables and below src, and collects what begins
// with "audio/" and ends in ".mp3". The set drops repeats and sorts the paths; files that cannot
// be read are passed over.
inline std::set<std::string> soundPaths() {
    namespace fs = std::filesystem;
    fs::path tables = fs::path(findAsset("config/avatarsound.tsv")).parent_path(), root = tables.parent_path().parent_path();
    std::set<std::string> found;
    for (auto& folder : {tables, root / "src"})
        for (auto& entry : fs::recursive_directory_iterator(folder)) {
            std::string text;
            if (!entry.is_regular_file() || !readFile(entry.path().string(), text)) continue;
            for (size_t at = text.find("audio/"); at != text.npos; at = text.find("audio/", at + 1)) {
                // A quote, bracket, comma or white space ends a path; without any, it runs to the
                // end of the text.
                size_t end = text.find_first_of("\"],\t\r\n ", at);
                std::string path = text.substr(at, end - at);
                if (path.ends_with(".mp3")) found.insert(path);
            }
        }
    return found;
}
