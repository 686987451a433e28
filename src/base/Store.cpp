/*
 * Keeps settings as a map of texts, loaded at first use and written back by flush when something
 * has changed. Tabs, line breaks and backslashes are escaped, so those in the file are its own
 * marks. The last whole content is also held in memory and goes to a second file, ".old", ahead of
 * each new version; loading turns to that one when the main file lacks its end.
 */
#include "Store.h"
#include "files.h"
#include "log.h"
#include <map>

// The file has a line for each key, "key<tab>value", and ends with the word "end", by which a whole one is known.
static std::map<std::string, std::string, std::less<>> values;
static std::string good;  // what the last whole file held
static bool loaded = false, changed = false;

static std::string fileName() { return writablePath() + "settings.txt"; }

static void addEscaped(std::string& line, std::string_view text) {
    for (char c : text) {
        if (c == '\\') line += "\\\\";
        else if (c == '\t') line += "\\t";
        else if (c == '\n') line += "\\n";
        else line += c;
    }
}

static std::string unescaped(std::string_view line) {
    std::string text;
    for (size_t i = 0; i < line.size(); i++) {
        if (line[i] != '\\' || i + 1 == line.size()) text += line[i];
        else if (char c = line[++i]; c == 't') text += '\t';
        else text += c == 'n' ? '\n' : c;
    }
    return text;
}

// Adds to the map without clearing it, which loadConfig does first. The closing "end" has no tab
// and is passed over.
static bool load(const std::string& file) {
    std::string content;
    if (!readFile(file, content) || !content.ends_with("end\n")) return false;
    std::string_view rest = content;
    for (size_t end; (end = rest.find('\n')) != rest.npos; rest.remove_prefix(end + 1)) {
        std::string_view line = rest.substr(0, end);
        if (size_t tab = line.find('\t'); tab != line.npos) values[unescaped(line.substr(0, tab))] = unescaped(line.substr(tab + 1));
    }
    good = std::move(content);
    return true;
}

void qoGameCore::loadConfig() {
    values.clear();
    good.clear();
    loaded = true;
    changed = false;
    std::string file = fileName(), content;
    // A file that can't be read at all counts as a first start and gives no warning.
    if (load(file) || !readFile(file, content)) return;
    bool saved = load(file + ".old");
    // Marked as changed, so the next flush puts a whole file in place of the damaged one.
    changed = true;
    echoError("warning: the settings are damaged; " + std::string(saved ? "the ones before them hold" : "all start anew"));
}

void qoGameCore::saveConfig() {
    std::string content;
    for (auto& [key, value] : values) {
        addEscaped(content, key);
        content += '\t';
        addEscaped(content, value);
        content += '\n';
    }
    content += "end\n";
    changed = false;
    std::string file = fileName();
    // The old content must be in place before the main file is touched; if that fails, the main
    // file stays as it is.
    if (!good.empty() && !writeFile(file + ".old", good)) return echoError("warning: the settings can't be kept in " + file);
    if (!writeFile(file, content)) return echoError("warning: the settings can't be written to " + file);
    good = std::move(content);
}

void qoGameCore::flush() {
    if (changed) saveConfig();
}

std::string qoGameCore::getConfigValue(std::string_view key) {
    if (!loaded) loadConfig();
    auto at = values.find(key);
    return at == values.end() ? "" : at->second;
}

void qoGameCore::setConfigValue(std::string_view key, std::string_view value) {
    if (!loaded) loadConfig();
    auto [at, added] = values.try_emplace(std::string(key));
    // A new key counts as a change even when its value is empty.
    if (!added && at->second == value) return;
    at->second = value;
    changed = true;
}
