/*
 * Keeps the player's choices and the marks of what he has seen as texts in the config store, each
 * under its own key. A switch is on when its text is "1", and an empty text means that nothing was
 * chosen, for which the caller of isOn names the answer. A red-point mark holds the activity id or
 * the date last seen, so the point returns once that differs. Nothing is cached here: each getter
 * reads the store again.
 */
#include "qoSetHandler.h"
#include "base/Store.h"
#include "client/online/qoLogin.h"
#include "qoTimeHandler.h"
#include "rules/common/texts.h"

using qoGameCore::getConfigValue, qoGameCore::setConfigValue;

Handler<qoSetHandler> kSetHandler;

static bool isOn(const char* key, bool unset) {
    std::string value = getConfigValue(key);
    // Once something is stored the default no longer counts, and any text other than "1" means
    // off.
    return value.empty() ? unset : value == "1";
}

// ---- Smelting

namespace {
struct Preset {
    const char* key;
    bool unset;
};
}
// The one place that ties a quality to its key and its default, used by getter and setter alike.
// Until the player chooses, green and blue are picked and purple, golden and red are not.
static Preset presetOf(int quality) {
    switch (quality) {
    case EItemQuality::Green: return {"decompose_set_green", true};
    case EItemQuality::Blue: return {"decompose_set_blue", true};
    case EItemQuality::Purple: return {"decompose_set_purple", false};
    case EItemQuality::Golden: return {"decompose_set_golden", false};
    case EItemQuality::Red: return {"decompose_set_red", false};
    }
    // The key is null here: for such a quality the getter answers false and the setter stores
    // nothing.
    return {};
}

bool qoSetHandler::getDecomposeQuality(EItemQuality quality) const {
    auto [key, unset] = presetOf(quality);
    // The key is tested first, so that a null one never reaches the store.
    return key && isOn(key, unset);
}

void qoSetHandler::setDecomposeQuality(EItemQuality quality, bool on) {
    if (auto* key = presetOf(quality).key) setConfigValue(key, on);
}

int qoSetHandler::getGemLevel() const { return toInt(numberOf(getConfigValue("gemset_notify"))); }
void qoSetHandler::setGemLevel(int level) { setConfigValue("gemset_notify", level); }

// ---- Questions

bool qoSetHandler::getChoukaNotifyState() const { return isOn("chouka_notify", true); }
void qoSetHandler::setChoukaNotifyState(bool on) { setConfigValue("chouka_notify", on); }
bool qoSetHandler::getXilianNotifyState() const { return isOn("xilian_notify", true); }
void qoSetHandler::setXilianNotifyState(bool on) { setConfigValue("xilian_notify", on); }
bool qoSetHandler::getDecomposeNotifyState() const { return isOn("decompose_notify", true); }
void qoSetHandler::setDecomposeNotifyState(bool on) { setConfigValue("decompose_notify", on); }

// ---- What has been seen, by server

static std::string gmKey(int type) {
    static constexpr struct {
        int type;
        const char* name;
    } seen[] = {
        {EGmActivityType::LimitTimeShop, "LimitTimeShop"},
        {EGmActivityType::RechargeDaily, "RechargeDaily"},
        {EGmActivityType::RechargeDailySum, "RechargeDailySum"},
        {EGmActivityType::RechargeDailySingle, "RechargeDailySingle"},
        {EGmActivityType::RechargeSingle, "RechargeSingle"},
        {EGmActivityType::RechargeSum, "RechargeSum"},
        {EGmActivityType::ConsumSum, "ConsumSum"},
        {EGmActivityType::ConsumDailySum, "ConsumDailySum"},
    };
    // The server's id ends the key, so each server has its own mark: RechargeSum on server "12"
    // gives "gmFirstRed_RechargeSum12".
    for (auto& activity : seen)
        if (activity.type == type) return std::string("gmFirstRed_") + activity.name + getConfigValue("lastServerId");
    // A type outside the table has no mark. Both callers test for the empty key, so its point
    // never shows and nothing is written.
    return "";
}

bool qoSetHandler::getGmFirstRedType(EGmActivityType type, Uid actId) const {
    std::string key = gmKey(type);
    // One id is kept for each type and server. When an activity of the same type comes with
    // another id, the texts differ and the point shows again.
    return !key.empty() && getConfigValue(key) != std::to_string(actId);
}

void qoSetHandler::setGmFirstRedType(EGmActivityType type, Uid actId) {
    if (std::string key = gmKey(type); !key.empty()) setConfigValue(key, actId);
}

static std::string csKey(int type) {
    static constexpr const char* names[] = {"", "csFirstRed_Maze", "csFirstRed_Minecross", "csFirstRed_Crossserver"};
    // The range is tested before the index is used; the empty name at 0 only lets the types start
    // at 1. Account and server are both in the key: type 2 for account "abc" on server "7" gives
    // "abc_csFirstRed_Minecross7".
    return type < 1 || type > 3 ? "" : g_Login.account + "_" + names[type] + getConfigValue("lastServerId");
}
// The getter compares with the same text that the setter stores, so both must go through this
// function. The day is the server's, not the device's.
static std::string today() { return SprintfMMDD(int64_t(kTimeHandler->getServerTime())); }

bool qoSetHandler::getCSFirstRedType(ECSType type) const {
    std::string key = csKey(type);
    return !key.empty() && getConfigValue(key) != today();
}

void qoSetHandler::setCSFirstRedType(ECSType type) {
    if (std::string key = csKey(type); !key.empty()) setConfigValue(key, today());
}
