/*
 * Turns a caught fault into a block of text and hands it to the log, to onFaultText if set, and to
 * a file where the platform has one. It is reached through onFault, which caught() calls.
 */
#include "faults.h"
#include "base/Store.h"
#include "base/files.h"
#include "base/log.h"
#include "base/platform.h"
#include "base/throws.h"
#include "base/trap.h"
#include <filesystem>
#include <fmt/core.h>
#include <fstream>

constexpr uintmax_t enough = 204800;  // bytes

std::string faultText(std::string_view message) {
    std::string line(40, '-');
    return fmt::format("{0}\nPLAT: {1}\nCUR VERSION: {2}\nLUA ERROR: {3}\n{4}\n{0}\n", line, getTargetPlatform(),
                       qoGameCore::getConfigValue("current-version-code"), message, callsOfLastThrow());
}

std::string faultFile(std::string_view platform) {
    if (platform == "android") return writablePath() + "gamedmp/luaLog.txt";
    if (platform == "ios") return writablePath() + "../Library/Caches/Breakpad/luaLog.txt";
    return "";
}

void keepFault(const std::string& file, std::string_view text) {
    std::error_code none;
    std::filesystem::create_directories(std::filesystem::path(file).parent_path(), none);
    uintmax_t size = std::filesystem::file_size(file, none);
    // An error here usually means that there is no file yet, so it is written too. The size is
    // checked before writing, so the last report may pass the limit.
    if (none || size <= enough) std::ofstream(file, std::ios::app | std::ios::binary) << text;
}

static void report(std::string_view, std::string_view message) {
    std::string text = faultText(message);
    echoInfo(text);
    if (onFaultText) onFaultText(text);
    if (std::string file = faultFile(getTargetPlatform()); !file.empty()) keepFault(file, text);
}
// The variable exists only for its initializer, which installs report() at program start.
static bool reporting = (onFault = report);
