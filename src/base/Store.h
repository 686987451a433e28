// Settings and flags that outlive the game: texts by key. A change is visible at once and on the disk by the end of the
// frame; a file cut in half is answered by the last good one.
//
//   qoGameCore::setConfigValue("lastServerId", 12);
#pragma once
#include "number.h"

namespace qoGameCore {
std::string getConfigValue(std::string_view key);  // "" for a key never set
void setConfigValue(std::string_view key, std::string_view value);
inline void setConfigValue(std::string_view key, double value) { setConfigValue(key, textOf(value)); }
void flush();       // at the end of each frame: writes what has changed
void saveConfig();  // now
void loadConfig();  // at the start; again in tests, which have a folder each
}
