/*
 * Keeps a player's open fights in his OpenFights, one under each mode's name. open stores what the
 * result will be checked against, close checks it, takes the fight out and adds Stars and, for
 * listed modes, the Record. An answer saved by tellAgain is pushed when a lost line comes back,
 * until the client loads anew, another fight opens or this one is closed.
 */
#include "fights.h"
#include "duels.h"
#include "rules/common/enums.h"
#include "rules/protocol/signature.h"
#include "server/host/Arrival.h"
#include <algorithm>

namespace server {

static constexpr int FullEnergy = 100;

// The signature covers every field but itself, together with the player's id and ticket, so those
// have to be the same when client and server work it out.
static bool signedBy(const Player& player, const Value& result) {
    Value plain = Value::record();
    for (auto [name, value] : result.fields())
        if (name != "Sign") plain.set(name, value);
    return result["Sign"].text() == fightResultReqSign(plain, player.id(), player.ticket);
}

void FightMode::open(Player& player, const Value& order, Value kept) const {
    kept.set("RandomSeed", order["RandomSeed"]);
    kept.set("Tm", serverTime());
    if (listedAs) {
        kept.set("Opponent", order["EnemyBaseInfo"][0]["PlayerId"].num());
        // Going through text makes a copy of its own, so later changes to the order don't reach
        // the record.
        kept.set("BattleInfo", Value::parse(order.json()));
    }
    for (auto [other, fight] : player.own("OpenFights").fields()) fight.remove("Told");  // whoever goes on to the next has heard of them
    // An open fight of the same mode is replaced, and its result can no longer be given in.
    player.own("OpenFights").set(name, kept);
    player.entersFight();
}

Value FightMode::close(Player& player, const Value& result) const {
    Value fight = pending(player);
    int stars = result["Result"].num();
    // Both refusals stand before drop: a wrong result leaves the fight open for the right one.
    if (!fight || (seeded && fight["RandomSeed"] != result["RandomSeed"]) || !signedBy(player, result)) refuse(EErrorCode::ConditionNotMet);
    if (stars < EBattleResult::Fail || stars > EBattleResult::Win3) refuse(EErrorCode::InvalidId);
    // From here the same result can't be taken twice; fight still holds what was kept.
    drop(player);
    fight.set("Stars", stars);
    // Clamped to 0 to FullEnergy, so a told 130 is kept as 100.
    if (Value energy = result["Energy"]; energy && !versus) player.own("GodInfo").set("Energy", std::clamp(energy.num(), 0, FullEnergy));
    // recordDuel reads the Stars set above.
    if (listedAs) fight.set("Record", recordDuel(player, fight, result["ResultInfo"], listedAs));
    return fight;
}

Value FightMode::tellAgain(Player& player, const Value& answer) const {
    pending(player).set("Told", {{"Message", player.answering()}, {"Answer", Value::parse(answer.json())}});
    return answer;
}

static Arrival anew([](Player& player) {  // a client that has just loaded waits for no fight
    for (auto [name, fight] : player.data["OpenFights"].fields()) fight.remove("Told");
});

static Comeback unheard([](Player& player) {
    // Told stays where it is, so a second lost line brings the answer again.
    for (auto [name, fight] : player.data["OpenFights"].fields())
        if (Value told = fight["Told"]) player.push(MSG_ID(told["Message"].whole()), told["Answer"]);
});

Value FightMode::pending(Player& player) const { return player.data["OpenFights"][name]; }
void FightMode::drop(Player& player) const { player.own("OpenFights").remove(name); }

}
