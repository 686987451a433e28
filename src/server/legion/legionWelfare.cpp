// A legion's welfare: what each member may take once a day, by his office.
#include "legionHall.h"
#include "server/host/Owed.h"

using Tech = ELegionTechType;

// The table row is picked by the legion's level and the award by the player's office, both as they
// stand when he asks.
static const std::vector<Award>& welfareOf(Player& player) {
    Legion legion = legionOf(player.id());
    return qoLegionDailyAwardTable[legion.level()].of(legion.officeOf(player.id()));
}

// It reads the same Welfare flag that the request below sets, so the award is no longer owed once
// it has been taken.
static Owed untaken("军团福利", [](Player& player) {
    bool waits = mayEnter(player, Tech::LegionWelfare) && !player.today("Legion")["Welfare"].flag();
    return waits ? welfareOf(player) : std::vector<Award>();
});

static Answer welfare(MSG_ID::WS_LegionGame_Welfare_Req, [](Player& player, const Value&) -> Value {
    homeOf(player, Tech::LegionWelfare);
    if (player.today("Legion")["Welfare"].flag()) refuse(EErrorCode::AwardAlreadyGain);
    player.today("Legion").set("Welfare", 1);
    player.gain(welfareOf(player));
    player.did("LegionWelfare");
    return {{"LegionInfo", player.show("LegionInfo")}};
});
