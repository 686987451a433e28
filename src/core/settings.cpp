/*
 * Reads settings.json at the first call and hands out that same value from then on, even after a
 * failure.
 */
#include "settings.h"
#include "engine/files.h"
#include "engine/log.h"

const Value& settings() {
    static const Value all = [] {
        std::string json;
        readFile(findAsset("settings.json"), json);
        Value read = Value::parse(json);
        if (!read) echoError("warning: res/settings.json is missing or isn't JSON");
        return read;
    }();
    return all;
}
