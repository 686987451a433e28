/*
 * Parses settings.json on the first call and keeps the result; a file that can't be used is warned
 * of once.
 */
#include "settings.h"
#include "base/files.h"
#include "base/log.h"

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
