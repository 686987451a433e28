/*
 * Loads the mine war's points and buffs, reckons what a point has yielded, and decides whether a
 * server may be raided. raidBar() builds on isRaidTime(), which takes its hours from the settings
 * that mineSetting() reads.
 */
#include "qoMineTables.h"
#include "rules/common/Cells.h"
#include "rules/common/keyed.h"
#include <algorithm>

Table<qoMinenodeRecord> qoMinenodeTable("config/crossServer/mineNode", [](Cells& c, qoMinenodeRecord& r) {
    c >> r.id >> r.name;
    Cells(itemsOf(c.next())) >> r.x >> r.y;
    Cells(itemsOf(c.next())) >> r.resOut;
    c >> r.maxOut >> r.awardList >> r.icon >> r.sceneId >> r.desc;
});

Table<qoMinebuffRecord> qoMinebuffTable("config/crossServer/mineBuff", [](Cells& c, qoMinebuffRecord& r) {
    c >> r.id >> r.name >> r.actCondition >> r.actValue >> r.buffAttrType >> r.buffAddition;
});

// At 60 an hour, 1800 seconds give 30; a negative time gives 0.
double qoMinenodeRecord::grownIn(double seconds) const { return std::clamp<double>(seconds * resOut.count / 3600, 0, maxOut); }

Value mineSetting(const char* key) { return keyed("config/crossServer/mineBase")[key]; }

// Times are compared as texts, so hours need their leading zero: "09:30:00" comes before
// "10:00:00". Both ends belong to the raid time.
bool isRaidTime(std::string_view timeOfDay) {
    for (Value hours : mineSetting("openTime"))
        if (timeOfDay >= hours["beginTime"].text() && timeOfDay <= hours["endTime"].text()) return true;
    return false;
}

// The first bar that applies is the one reported, so the hours come before the target's state and
// this before the player's own point.
RaidBar raidBar(std::string_view timeOfDay, EServerMineState target, int ownPoint, bool isRuined) {
    if (!isRaidTime(timeOfDay)) return RaidBar::Hours;
    if (target == EServerMineState::Idle && !isRuined) return RaidBar::Barren;
    if (target == EServerMineState::Protect) return RaidBar::Protected;
    return ownPoint ? RaidBar::None : RaidBar::Homeless;
}
