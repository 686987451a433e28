/*
 * Replaces parts of the player's snapshot g_GameData and leads the registered handlers through
 * their common life. The constructor begins the clock and the push centre, onAfterEnterGame and
 * update pass their calls on to the handlers, and the destructor makes them forget. Base and
 * capacity info are stored before their events go out, so a listener already reads the new values.
 */
#include "qoSelf.h"
#include "Handler.h"
#include "base/Store.h"
#include "client/core/events.h"
#include "qoPushCenter.h"
#include "qoRedPointHandler.h"
#include "qoTimeHandler.h"
#include "rules/common/constants.h"
#include "rules/common/texts.h"

std::unique_ptr<qoSelf> g_Self;
// Constant-initialized, so the head of the list is null before the constructor of a global in any
// file runs, whatever order the files are initialized in.
constinit AnyHandler* AnyHandler::first = nullptr;

void AnyHandler::forgetAll() {
    for (auto* handler = first; handler; handler = handler->next) handler->forget();
}

void AnyHandler::enterGameAll() {
    for (auto* handler = first; handler; handler = handler->next) handler->enterGame();
}

void AnyHandler::updateAll(double seconds, bool secondOver) {
    for (auto* handler = first; handler; handler = handler->next) handler->update(seconds, secondOver);
}

// The fight value is read from g_GameData at this moment, so the snapshot has to be filled before
// the player is made.
qoSelf::qoSelf() : initFightPower(getFightValue()) {
    kTimeHandler.begin();
    kPushCenter.begin();
}

qoSelf::~qoSelf() { AnyHandler::forgetAll(); }

static void refreshEveryDay() {
    std::string today = SprintfYYYYMMDD(int64_t(kTimeHandler->getServerTime()));
    // The date is the server's calendar date, so the counters return to 0 at the first entry after
    // its midnight. With no date stored yet the texts differ too, and the counters start at 0.
    if (qoGameCore::getConfigValue("currTime") != today)
        for (auto* counter : {"DiamondSingleTime", "DiamondTenTime"}) qoGameCore::setConfigValue(counter, 0);
    qoGameCore::setConfigValue("currTime", today);
}

void qoSelf::onAfterEnterGame() {
    AnyHandler::enterGameAll();
    kRedPointHandler->refreshAll();
    refreshEveryDay();
}

void qoSelf::update(double seconds) {
    second += seconds;
    bool secondOver = second >= 1;
    // The excess is dropped: 0.98 + 0.05 gives 1.03 and then 0. A long stall therefore counts as
    // one second over, not as several.
    if (secondOver) second = 0;
    AnyHandler::updateAll(seconds, secondOver);
}

void qoSelf::updateBaseInfo(const Value& info) {
    if (!info.isRecord()) return;
    // Read before the snapshot is replaced: the getters look into g_GameData each time, and
    // afterwards the old levels would be gone.
    int level = getLevel(), vipLevel = getVipLevel();
    g_GameData.set("BaseInfo", info);
    sendEvent(Event_Update_BaseInfo);
    if (getLevel() > level) kRedPointHandler->refreshTech();
    if (getVipLevel() > vipLevel && !g_IOSTSCheck) presentVipLevel();
}

void qoSelf::updateCapacityInfo(const Value& info) {
    if (!info.isRecord()) return;
    g_GameData.set("CapacityInfo", info);
    sendEvent(Event_Update_CapacityInfo);
}

void qoSelf::updateGameEnvInfo(const Value& info) {
    g_GameData.set("GameEnvInfo", info);
    kTimeHandler->setServerTime(info["ServTime"].real());
}

bool qoSelf::isHeadBorderLocker(int border) const {
    for (Value own : g_GameData["BaseInfo"]["HeadBorderInfo"])
        if (own.num() == border) return true;
    // Border 0 may be worn without being in the list.
    return border == 0;
}
