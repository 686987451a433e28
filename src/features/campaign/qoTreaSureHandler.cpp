/*
 * Answers questions about the hunts from g_GameData and sends the hunt requests. The getters read
 * the stored data anew on each call and keep nothing. The replies to a hunt or an opened box
 * replace the stored TreasureInfo as a whole, put the awards into treaSurewardList and send an
 * event last, so listeners already see the new state. A hunt also leaves its reply in found, for a
 * window to pick up.
 */
#include "qoTreaSureHandler.h"
#include "client/core/events.h"
#include "client/online/messages.h"
#include "client/player/qoSelf.h"
#include "qoWarPathHandler.h"
#include "rules/bag/qoItemTable.h"
#include "rules/campaign/qoForceTables.h"
#include <algorithm>

Handler<qoTreaSureHandler> kTreaSureHandler;

qoTreaSureHandler::Hunt qoTreaSureHandler::getTreaSureInfoById(int force) const {
    Value info = g_GameData["TreasureInfo"]["RecordList"].find("ForceId", force);
    // A state outside the range is pulled in: 5 becomes 1, -3 becomes -1.
    auto state = [&](const char* box) { return std::clamp(info[box].num(), -1, 1); };
    return {std::max(info["MagnifierCount"].num(), 0), {state("Box1State"), state("Box2State"), state("Box3State")}};
}

bool qoTreaSureHandler::isOpen(int force) const {
    auto* treasure = qoTreaSureTable.find(force);
    return treasure && kWarPathHandler->blevelPassed(force, treasure->levelId);
}

int qoTreaSureHandler::maps() const { return qoItemTable.getMagnifierInfo(g_GameData["BagItemList"])["Count"].num(); }

// With maps: while there is a box to hunt for. Without: when one waits.
bool qoTreaSureHandler::hasRedPoint(int force) const {
    if (!isOpen(force) || !g_GameData["TreasureInfo"]["RecordList"].find("ForceId", force)) return false;
    bool hunts = maps() > 0;
    // For boxes -1, -1, 0 one map is enough for the point, and without maps there is none, because
    // nothing waits.
    return std::ranges::any_of(getTreaSureInfoById(force).boxes, [&](int box) { return hunts ? box != -1 : box == 1; });
}

// ---- Messages

static Value where(int force, ELevelType level) { return {{"ForceId", force}, {"LevelType", level}}; }
static Value with(Value fields, const char* name, int number) {
    fields.set(name, number);
    return fields;
}

void WS_Treasure_Start_Req(int force, ELevelType level) { send(MSG_ID::WS_Treasure_Start_Req, where(force, level)); }
void WS_Treasure_TenStart_Req(int force, ELevelType level, int count) {
    send(MSG_ID::WS_Treasure_TenStart_Req, with(where(force, level), "Count", count));
}
void WS_Treasure_FastStart_Req(int force, ELevelType level) { send(MSG_ID::WS_Treasure_FastStart_Req, where(force, level)); }
void WS_Treasure_GetBoxAward_Req(int force, ELevelType level, int box) {
    send(MSG_ID::WS_Treasure_GetBoxAward_Req, with(where(force, level), "BoxIndex", box));
}

static void take(const Value& data) {
    g_GameData.set("TreasureInfo", data["TreasureInfo"]);
    kTreaSureHandler->treaSurewardList = data["AwardList"];
}
static void hunted(const Value& ack) {
    kTreaSureHandler->found = hold(ack);
    take(ack["RetData"]);
    sendEvent(Event_TreaSure_Ack);
}
static Ack one(MSG_ID::WS_Treasure_Start_Ack, hunted), many(MSG_ID::WS_Treasure_TenStart_Ack, hunted),
    fast(MSG_ID::WS_Treasure_FastStart_Ack, hunted);
static Ack box(MSG_ID::WS_Treasure_GetBoxAward_Ack, [](const Value& ack) {
    // The reply goes on to kDataChange at once, whereas hunted() holds its own back for the
    // window's show.
    g_Self->kDataChange.update(ack);
    take(ack["RetData"]);
    sendEvent(Event_TreaSureGetBoxAward_Ack);
});
// Replaces the state quietly: no event is sent and the last awards stay.
static Ack info(MSG_ID::WS_Treasure_GetInfo_Ack, [](const Value& ack) { g_GameData.set("TreasureInfo", ack["RetData"]["TreasureInfo"]); });
