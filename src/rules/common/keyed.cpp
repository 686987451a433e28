/*
 * Parses a settings file when it is first asked for and keeps the outcome, even a failed one, so
 * the warning comes once; map entries don't move, so returned references stay valid.
 */
#include "keyed.h"
#include "base/files.h"
#include "base/log.h"
#include <map>

const Value& keyed(const std::string& file) {
    static std::map<std::string, Value> files;
    auto [at, fresh] = files.try_emplace(file);
    std::string text;
    if (fresh && (!readFile(findAsset(file + ".json"), text) || !(at->second = Value::parse(text))))
        echoError("warning: no settings " + file);
    return at->second;
}
