#include "contests.h"
#include "battles.h"
#include "others.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/player/qoFunctionUnlockTable.h"
#include "server/legion/legions.h"
#include "server/modes/campaign.h"

namespace server {

void openFight(Player& player, const char* mode, const Value& order, Value kept) {
    kept.set("RandomSeed", order["RandomSeed"]);
    player.own("OpenFights").set(mode, kept);
}

Value closeFight(Player& player, const char* mode, const Value& result) {
    Value kept = player.own("OpenFights")[mode];
    int stars = result["Result"].num();
    if (!kept || kept["RandomSeed"] != result["RandomSeed"] || !signedBy(player, result)) refuse(EErrorCode::ConditionNotMet);
    if (stars < EBattleResult::Fail || stars > EBattleResult::Win3) refuse(EErrorCode::InvalidId);
    player.own("OpenFights").remove(mode);
    kept.set("Stars", stars);
    return kept;
}

void requireOpen(Player& player, EFuncType func) {
    auto& lock = qoFunctionUnlockTable[func];
    if (player.level() < lock.requireLevel) refuse(EErrorCode::NotEnoughLevel);
    if (lock.requireForce > 0 && !starsOf(player, qoForceSetTable.getLastLevelId(lock.requireForce))) refuse(EErrorCode::NotOpen);
}

Value heroesOf(int id) {
    if (isPerson(id)) return personHeroes(id);
    Value heroes = Value::list();
    refusal([&] {
        for (Value hero : troopOf(id)["HeroList"]) heroes.add(hero["HeroBaseInfo"]);
    });  // his line-up may be empty
    return heroes;
}

Value tipsOf(int id) {
    Value tips = summaryOf(id);
    if (Legion legion = legionOf(id)) tips.set("LegionName", legion.name());
    return tips;
}

}

static Answer seen(MSG_ID::WS_Player_BaseFormation_Req, [](Player&, const Value& ask) -> Value {
    int id = ask["PlayerId"].num();
    return {{"PlayerBaseInfo", summaryOf(id)}, {"HeroList", heroesOf(id)}};
});
