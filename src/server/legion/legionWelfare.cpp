// A legion's welfare: what each member may take once a day, by his office.
#include "legionHall.h"

using Tech = ELegionTechType;

static Answer welfare(MSG_ID::WS_LegionGame_Welfare_Req, [](Player& player, const Value&) -> Value {
    Legion legion = homeOf(player, Tech::LegionWelfare);
    if (player.today("Legion")["Welfare"].flag()) refuse(EErrorCode::AwardAlreadyGain);
    player.today("Legion").set("Welfare", 1);
    player.gain(qoLegionDailyAwardTable[legion.level()].of(legion.officeOf(player.id())));
    player.did("LegionWelfare");
    return {{"LegionInfo", player.show("LegionInfo")}};
});
