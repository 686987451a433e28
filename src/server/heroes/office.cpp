// The office at court pays once a day.
#include "office.h"
#include "rules/common/usable.h"
#include "server/host/Owed.h"
#include "server/host/Watch.h"
#include "server/host/locks.h"

// Looks up the player's office, with the table's first row for whoever has none that it knows, and
// lets the display, the list of what is owed and the salary request share today's "OfficeAward"
// mark, so that a salary already taken is neither owed nor paid again.
const qoOfficeRecord& server::officeOf(const Player& player) {
    auto* held = qoOfficeTable.find(player.data["Office"]["OfficeId"].num());
    return held ? *held : neededRow(qoOfficeTable, "config/office", qoOfficeTable.begin());
}

static Value officeInfo(Player& player) {
    auto& office = officeOf(player);
    return {{"OfficeId", office.officeId}, {"OfficeQuality", office.quality}, {"AwardState", player.doneToday("OfficeAward") ? 1 : 0}};
}

static Block block("OfficeBaseInfo", officeInfo);
static Watch
    watched({.fetch = MSG_ID::WS_SyncData_GameInfo_Req, .block = "OfficeBaseInfo", .toldBy = {"WS_Office_", "WS_CrossServer_GetData"}});

static Owed unpaid("俸禄", [](Player& player) {
    requireOpen(player, EFuncType::CrossServer);
    return player.doneToday("OfficeAward") ? std::vector<Award>() : officeOf(player).dailyAward;
});

static Answer salary(MSG_ID::WS_Office_GetAward_Req, [](Player& player, const Value&) -> Value {
    requireOpen(player, EFuncType::CrossServer);
    if (player.doneToday("OfficeAward")) refuse(EErrorCode::AwardAlreadyGain);
    player.gain(officeOf(player).dailyAward);
    // Must come before the reply, whose AwardState is read from this mark.
    player.did("OfficeAward");
    return {{"OfficeBaseInfo", officeInfo(player)}};
});
