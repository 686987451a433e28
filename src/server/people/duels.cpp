/*
 * Starts a duel between two line-ups and later writes it down for either side. openDuel has the
 * battle worked out and hands the order to the mode, which keeps it; when a listed fight is
 * closed, recordDuel makes the summary from what was kept and from the client's tally. The short
 * lists, of records as of log lines, all go through keepNewest.
 */
#include "duels.h"
#include "battles.h"
#include "others.h"
#include <algorithm>
#include <fmt/core.h>

namespace server {

Value openDuel(Player& player, const FightMode& mode, int opponent, Value kept, const Troops& troops) {
    // Only what the caller left empty in troops is looked up.
    Value own = troops.own ? troops.own : lineup(player), other = troops.other ? troops.other : troopOf(opponent);
    Value order = battle(player, {own}, {other}, troops.opponent ? troops.opponent : summaryOf(opponent));
    mode.open(player, order, kept);
    return order;
}

// The chance in thousandths is own squared over the sum of both squares: 200 against 100 gives
// 40000000 / 50001, cut to 799. The 1 keeps two worthless line-ups from dividing zero by zero.
bool outweighs(double own, double other) { return luck(int(1000 * own * own / (own * own + other * other + 1))); }

// A client tells of each hero [template, damage, cures, blows taken, best, kills, dead].
static Value deedsOf(const Value& troop, const Value& told) {
    // The list follows the troop's order, not the client's. A hero of whom nothing was told is
    // left out, and one told of twice counts by his first entry.
    Value list = Value::list();
    for (Value hero : troop["HeroList"])
        for (Value deeds : told) {
            if (deeds[0].num() != hero["HeroBaseInfo"]["TemplateId"].num()) continue;
            list.add({{"HeroBaseInfo", hero["HeroBaseInfo"]},
                      {"Damage", deeds[1].real()},
                      {"Cure", deeds[2].real()},
                      {"Behit", deeds[3].real()},
                      {"IsBest", deeds[4].num()},
                      {"IsDead", deeds[6].num()}});
            break;
        }
    return list;
}

// Needs the kept BattleInfo, Opponent, Tm and Stars, so Stars must be set before.
Value recordDuel(Player& player, const Value& fight, const Value& told, EBattleType type) {
    Value order = fight["BattleInfo"];
    // The order is written from the side of the one who began. If this player was the opponent,
    // the other is taken from SelfBaseInfo, the result turns round (0 stars become 1, any others
    // 0) and the two tallies change places.
    bool attacked = player.id() == fight["Opponent"].num();
    Value other = attacked ? summaryOf(order["SelfBaseInfo"][0]["PlayerId"].num()) : order["EnemyBaseInfo"][0];
    int result = attacked ? int(fight["Stars"].num() == 0) : fight["Stars"].num();
    Value sides[] = {deedsOf(order["SelfFormation"][0], told[0]), deedsOf(order["EnemyFormation"][0], told[1])};
    Value summary = {
        {"UUID", fmt::format("duel-{}-{}", player.id(), order["RandomSeed"].num())},
        {"BattleType", type},
        {"RecordTm", fight["Tm"]},
        {"Result", result},
        {"SelfBaseInfo", summaryOf(player.id())},
        {"EnemyBaseInfo", other},
        {"SelfResultList", sides[attacked]},
        {"EnemyResultList", sides[!attacked]}};
    keepNewest(player.data, "BattleRecords", summary);
    return summary;
}

// The entry goes in front and at most most - 1 old ones follow. With 10, old[0] to old[8] stay and
// old[9] is handed back, so that the caller can clear up after it.
Value keepNewest(Value holder, const char* list, const Value& entry, int most) {
    Value old = holder[list], kept = Value::list({entry});
    for (int i = 0; i < std::min(old.size(), most - 1); i++) kept.add(old[i]);
    holder.set(list, kept);
    return old[most - 1];
}

void writeLog(const Value& holder, const char* list, const std::string& text, double time) {
    keepNewest(holder, list, {{"LogTm", time}, {"Log", text}}, 30);
}

std::vector<Award> awardsIn(const Value& triples) {
    std::vector<Award> awards;
    for (Value award : triples) awards.push_back({award[0].num(), award[1].num(), award[2].num()});
    return awards;
}

}
