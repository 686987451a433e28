// A legion's dinner. The tables are laid at five in the afternoon; it opens at seven, or earlier by an officer, and ends at five in the morning.
#include "legionHall.h"
#include "server/host/locks.h"
#include <algorithm>

using Type = ECommonAwardType;
using Tech = ELegionTechType;

// Serves stamina from one store per legion and evening. Everything hangs on the dinner's number,
// which changes at five in the afternoon: a legion whose stored number differs hasn't opened yet,
// and a player whose stored number differs hasn't eaten. Nothing has to be reset between evenings.
// An officer's request or the timer opens the dinner through the same function, and each meal then
// draws on the store.
enum DinnerState { Laid, Open, Ended };
static constexpr int LaidAt = 17 * Hour, OpensAfter = 2 * Hour, EndsAfter = 12 * Hour, DoubleShare = 2;

// Local time, shifted so that a day begins when the tables are laid. At four in the morning of day
// 101 it gives 100 days and 11 hours, so the night still belongs to dinner 100.
static int64_t dinnerClock() { return int64_t(serverTime()) + serverZone() - LaidAt; }
static int dinnerNumber() { return int(dinnerClock() / Day); }

static void serve(const Legion& legion, int guest, int stamina, int kind) {
    // Takes no more than is there: a share of 60 from a store of 50 leaves 0.
    grow(legion.data["Dinner"], "LeftTili", -std::min(stamina, legion.data["Dinner"]["LeftTili"].num()));
    record(legion, "DinnerLog", {{"Type", ELegionLogType::JoinDinner}, {"RoleName", memberName(guest)}, {"Value", kind}});
}

static void openDinner(Legion legion, int host) {  // 0: by itself
    legion.data.set("Dinner", {{"Number", dinnerNumber()}, {"LeftTili", limitOf(legion, Tech::DinnerOpen)}});
    if (host) {
        record(legion, "DinnerLog", {{"Type", ELegionLogType::Dinner}, {"RoleName", memberName(host)}});
        recordOf(legion, host, ELegionLogType::Dinner);
    }
    // The store is checked before each serving, so the last person served may take it below half.
    for (int person : peopleOf(legion))  // they leave half of it for players
        if (legion.data["Dinner"]["LeftTili"].num() > limitOf(legion, Tech::DinnerOpen) / 2 && luck(600))
            serve(legion, person, limitOf(legion, Tech::DinnerGain), 0);
}

static LegionDue opening(
    [](const Legion& legion) {
        bool waits = legion.data["Dinner"]["Number"].num() != dinnerNumber() && hasOpened(legion, Tech::DinnerOpen);
        // Reverses dinnerClock: number 100 gives seven in the evening of local day 100, in server
        // time.
        return waits ? double(dinnerNumber()) * Day + LaidAt + OpensAfter - serverZone() : Never;
    },
    [](const Legion& legion) { openDinner(legion, isPerson(legion.leader()) ? legion.leader() : 0); });

static DinnerState dinnerState(const Legion& legion) {
    if (legion.data["Dinner"]["Number"].num() != dinnerNumber()) return Laid;
    return dinnerClock() % Day < EndsAfter ? Open : Ended;
}

static bool hasDined(Player& player) { return player.own("Legion")["Dined"].num() == dinnerNumber(); }

bool server::isDinnerOpen(const Legion& legion) {  // also where nobody has played so far, and it hasn't opened by itself
    int64_t since = dinnerClock() % Day;
    // At six, since is one hour, so only a dinner already opened counts; from seven on the hour is
    // enough.
    return since < EndsAfter && (since >= OpensAfter || dinnerState(legion) == Open);
}

Value server::dinnerOf(Player& player, const Legion& legion) {
    DinnerState state = dinnerState(legion);
    return {{"OpenState", state},
            {"SelfState", int(hasDined(player))},
            {"LeftTili", legion.data["Dinner"]["LeftTili"].num()},
            {"DiamondCost", legionSettings()["dinner"]["diamondGainCost"]}};
}

static Answer seeDinner(MSG_ID::WS_LegionGame_GetDinner_Req, [](Player& player, const Value&) -> Value {
    return {{"LegionDinner", dinnerOf(player, homeOf(player))}};
});
static Answer dinnerLog(MSG_ID::WS_LegionGame_GetDinnerLog_Req, [](Player& player, const Value&) -> Value {
    return {{"LogList", homeOf(player).data["DinnerLog"]}};
});

static Answer host(MSG_ID::WS_LegionGame_DinnerOpen_Req, [](Player& player, const Value&) -> Value {
    Legion legion = managedBy(player);
    if (!hasOpened(legion, Tech::DinnerOpen) || dinnerState(legion) != Laid) refuse(EErrorCode::ConditionNotMet);
    openDinner(legion, player.id());
    tellMembers(legion, MSG_ID::WS_LegionGame_GetDinner_Req, player.id());
    return {{"LegionDinner", dinnerOf(player, legion)}};
});

static Answer dine(MSG_ID::WS_LegionGame_DinnerGain_Req, [](Player& player, const Value& ask) -> Value {
    Legion legion = homeOf(player, Tech::DinnerGain);
    DinnerState state = dinnerState(legion);
    bool twice = ask["Type"].num() == DoubleShare;
    // A late guest still gets a single meal, but can't buy the double one.
    if (state == Laid || (state == Ended && twice)) refuse(LegionError::NoDinner);
    if (hasDined(player)) refuse(EErrorCode::AwardAlreadyGain);
    if (state == Open && !legion.data["Dinner"]["LeftTili"].flag()) refuse(LegionError::DinnerEaten);
    if (twice) player.pay({Type::Diamond, 0, legionSettings()["dinner"]["diamondGainCost"].num()});
    int share = limitOf(legion, Tech::DinnerGain);
    // With a share of 60: 120 for double, 60 for single, 48 once it has ended. The guest gets this
    // in full even if the store holds less.
    player.gain({Type::Tili, 0, state == Ended ? share * 4 / 5 : twice ? 2 * share : share});
    player.own("Legion").set("Dined", dinnerNumber());
    player.did("LegionDinner");
    serve(legion, player.id(), twice ? 2 * share : share, twice ? DoubleShare : 0);
    return {{"LegionDinner", dinnerOf(player, legion)}};
});
