// Files that come with the game (below res/) and files that it keeps (in one folder of its own).
#pragma once
#include <string>
#include <string_view>

bool readFile(const std::string& path, std::string& content);       // false, and content untouched, when it can't be read
bool writeFile(const std::string& path, std::string_view content);  // whole or not at all: written beside the old file, then renamed
std::string writablePath();                                         // ends in a slash; GAME_HOME, or else the user's data folder
std::string findAsset(std::string_view path);                       // "image/a.png" in res/ or res/ui/; "" when no such file exists
