/*
 * Loads the activity tables and lists the wish turntable's prizes as sources of items.
 */
#include "tables.h"
#include "rules/bag/ItemSource.h"
#include "rules/common/Cells.h"
#include "rules/common/keyed.h"

ActLoginVipTable qoActLoginVipTable("config/activity/actLoginVip", [](Cells& c, qoActLoginVipRecord& r) { c >> r.day >> r.AwardList; });

// Counts only the first diamond award of the day; 0 if there is none.
int ActLoginVipTable::getDiamondByDay(int day) const {
    for (auto& award : (*this)[day].AwardList)
        if (award.type == ECommonAwardType::Diamond) return award.count;
    return 0;
}

Table<qoActCrazyUpgradeRecord> qoActCrazyUpgradeTable("config/activity/actCrazyUpgrade", [](Cells& c, qoActCrazyUpgradeRecord& r) {
    c >> r.level >> r.AwardList >> r.rank100;
});

Table<qoActCrazyAnswerLibsRecord>
    qoActCrazyAnswerLibsTable("config/activity/actCrazyAnswerLibs", [](Cells& c, qoActCrazyAnswerLibsRecord& r) {
        c >> r.index >> r.libId >> r.content;
        // The four answers stand between the question and the index of the right one, so they must
        // be read here.
        for (auto& answer : r.answersItem) c >> answer;
        c >> r.answerIndex;
    });

// Runs when the item index is built, not at startup. An item in several libraries is still listed
// once, since add keeps one entry for each kind of source.
static ItemSource wishes([](ItemWays& ways) {
    for (Value library : keyed("config/actWishTurntable")["randSlot"])
        for (Value award : library["itemList"])
            ways.add(EItemGetWayType::GetWay_WishTurn, award["awardId"].num(), award["awardType"].num());
});
