/*
 * Stores the phone's reminders as config values, one group for each numbered slot, under keys such
 * as pushmsg_time_3. The client's own slots run from 1 to E_MAX and are written through
 * saveMessage(), which refuses others; the servers' messages take the slot given by their Id. The
 * constructor fills in missing switches and then stores the servers' messages. Storing a client
 * reminder writes state but leaves set_state, the player's own switch, as it was.
 */
#include "qoPushCenter.h"
#include "base/Store.h"
#include "base/log.h"
#include "client/online/qoLogin.h"
#include "qoSelf.h"
#include "qoTimeHandler.h"
#include "rules/common/texts.h"

using qoGameCore::getConfigValue, qoGameCore::setConfigValue;

Handler<qoPushCenter> kPushCenter;

static bool isOurs(int slot) { return slot >= 1 && slot <= EPushType::E_MAX; }  // those above are the servers'
static std::string key(const char* what, int slot) { return std::string("pushmsg_") + what + "_" + std::to_string(slot); }

const char* qoPushCenter::textOf(int slot) {
    return slot == EPushType::E_PUB_FREE ? "酒馆又有免费啦,快来看看抽卡又能获得哪些角色!" : "领体力时间到啦!最爱的体力正在发放,先到先得!";
}

qoPushCenter::qoPushCenter() {
    // Only a switch with no stored value is turned on; a choice made in an earlier session stays.
    for (int slot = 1; slot <= EPushType::E_MAX; slot++)
        if (getConfigValue(key("set_state", slot)).empty()) setSettingPushOn(slot);
    initServerPush();
}

static void store(int slot, bool on, std::string_view time, std::string_view content, std::string_view voice, bool repeat) {
    setConfigValue(key("state", slot), on);
    setConfigValue(key("time", slot), time);
    setConfigValue(key("content", slot), content);
    setConfigValue(key("voice", slot), voice);
    setConfigValue(key("repeatpush", slot), repeat);
}

void qoPushCenter::initServerPush() {
    for (Value message : g_Login.sPushList) {
        double at = message["PushTm"].real();
        // Only hours and minutes are stored, without a date. A message 30 hours ahead would go off
        // a day early, so it is stored switched off.
        bool soon = at - kTimeHandler->getServerTime() < 24 * 3600;
        int slot = message["Id"].num();
        store(slot, message["State"].num() == 1 && soon, SprintfHHMM(at + kTimeHandler->getTimeZoneDelt()), message["Content"].text(), "",
              false);
        // Written directly, because turn() ignores slots above E_MAX.
        setConfigValue(key("set_state", slot), 1);
    }
    // The pointer stays null unless something has set it. With four server messages the phone is
    // told E_MAX + 4.
    if (initPushType) initPushType(EPushType::E_MAX + g_Login.sPushList.size());
}

void qoPushCenter::pushFixMessage() {
    int slot = EPushType::E_TILI_GET1;
    // The meals fill the slots from E_TILI_GET1 in the order of the list, and any beyond
    // E_TILI_GET3 are left out. A StartHour of 12 becomes 12:00.
    for (Value meal : g_GameData["ActivityAct"]["Tili"]) {
        pushRepeatMessage(slot, std::to_string(meal["StartHour"].num()) + ":00", textOf(slot));
        if (++slot > EPushType::E_TILI_GET3) return;
    }
}

void qoPushCenter::saveMessage(int slot, std::string_view time, std::string_view content, std::string_view voice, bool repeat) {
    if (!isOurs(slot)) return echoError("warning: invalid push message type");
    store(slot, true, time, content, voice, repeat);
}

void qoPushCenter::pushOnceMessage(int slot, std::string_view time, std::string_view content, std::string_view voice) {
    if (!isSilentTime()) saveMessage(slot, time, content, voice, false);
}

void qoPushCenter::pushRepeatMessage(int slot, std::string_view time, std::string_view content, std::string_view voice) {
    if (!isSilentTime()) saveMessage(slot, time, content, voice, true);
}

// Goes past the check for silent time, so a reminder can be cleared at night too.
void qoPushCenter::clearMessage(int slot) { saveMessage(slot, "", "", "", false); }
void qoPushCenter::clearAllMessages() {
    for (int slot = 1; slot <= EPushType::E_MAX; slot++) clearMessage(slot);
}

static void turn(const char* what, int slot, bool on) {
    if (isOurs(slot)) setConfigValue(key(what, slot), on);
}
void qoPushCenter::setPushOn(int slot) { turn("state", slot, true); }
void qoPushCenter::setPushOff(int slot) { turn("state", slot, false); }
void qoPushCenter::setSettingPushOn(int slot) { turn("set_state", slot, true); }
void qoPushCenter::setSettingPushOff(int slot) { turn("set_state", slot, false); }

bool qoPushCenter::isSilentTime() const {
    std::string now = kTimeHandler->getTimeOfDay();
    // The span crosses midnight, hence the "or": 23:10:00 passes the first test, 06:30:00 the
    // second, 07:00:01 neither. Comparing as text works only while each part has two digits.
    return now >= "21:00:00" || now <= "07:00:00";
}
