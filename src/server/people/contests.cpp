/*
 * Shows a player, or one of the people, to somebody else. The list of his heroes and his summary
 * are built by id, and the answer at the end joins both for the id asked about.
 */
#include "contests.h"
#include "battles.h"
#include "others.h"
#include "server/legion/legions.h"

namespace server {

Value heroesOf(int id) {
    if (isPerson(id)) return personHeroes(id);
    Value heroes = Value::list();
    refusal([&] {  // his line-up may be empty
        for (Value hero : troopOf(id)["HeroList"]) heroes.add(hero["HeroBaseInfo"]);
    });
    return heroes;
}

Value tipsOf(int id) {
    Value tips = summaryOf(id);
    // Without a legion the field stays unset.
    if (Legion legion = legionOf(id)) tips.set("LegionName", legion.name());
    return tips;
}

}

static Answer seen(MSG_ID::WS_Player_BaseFormation_Req, [](Player&, const Value& ask) -> Value {
    int id = ask["PlayerId"].num();
    return {{"PlayerBaseInfo", summaryOf(id)}, {"HeroList", heroesOf(id)}};
});
