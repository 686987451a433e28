// The boss of a limited time. Each player has his own, who keeps his wounds until he falls and his chest is taken. Up to two friends or
// members of the legion go along, each once a day.
#include "base/lists.h"
#include "server/heroes/heroes.h"
#include "server/host/Owed.h"
#include "server/host/calendar.h"
#include "server/legion/legions.h"
#include "server/people/battles.h"
#include "server/people/fights.h"
#include "server/people/foes.h"
#include "server/people/others.h"
#include "server/social/friends.h"
#include <algorithm>
#include <cmath>

// Runs one boss per player whose wounds add up over many fights. The wounds, as a percentage, and
// the number of past kills lie in act.kept, while the day's fights, purchases and hired mates lie
// in act.today. A start request checks both records, builds the boss, counts the fight and opens
// it; the result request closes it and adds the new wound. At zero health further starts are
// refused until the chest is taken, which clears the wounds and makes the next boss tougher.
static constexpr FightMode bossFight{"TimedBoss"};

using M = MSG_ID;
static constexpr const char* Kind = "LimitTimeForce";

static double healthOf(const Activity& act) { return std::round((100 - act.kept["Wounds"].real()) * 100) / 100; }
static int fightsAllowed(const Activity& act) { return act.record()["FightLimit"].num() + act.today["Bought"].num(); }
static int fightsLeft(const Activity& act) { return fightsAllowed(act) - act.today["Fights"].num(); }
// Takes the purchases made before this one, so the price climbs by one BuyDiamond each time: at 20
// it asks 20, then 40, then 60.
static int priceOf(const Activity& act, int bought) { return act.record()["BuyDiamond"].num() * (1 + bought); }

static Showing boss{
    Kind,
    [](Player&, const Activity& act, Value record) {
        record.set("LeftHpPercent", healthOf(act));
        record.set("FightLimit", fightsAllowed(act));
        record.set("LeftCount", fightsLeft(act));
        record.set("BuyCount", act.today["Bought"].num());
        record.set("BuyDiamond", priceOf(act, act.today["Bought"].num()));
        // Nothing is stored before the day's first hire, so an empty list takes its place and the
        // client gets a list either way.
        record.set("FriendHire", act.today["Hired"] ? act.today["Hired"] : Value::list());
    },
    [](Player&, const Activity& act) {  // the chest of one who has fallen
        return healthOf(act) > 0 ? std::vector<Award>() : planned(act.record()["AwardList"]);
    }};

static bool mayJoin(Player& player, int mate) {
    // Asked first, because he would pass the legion test below as a member of his own legion.
    if (mate == player.id()) return false;
    if (std::ranges::count(friendsOf(player), mate)) return true;
    Legion own = legionOf(player.id());
    return own && legionOf(mate).id() == own.id();
}

static Value hire(Player& player, Activity act, int mate) {
    Value hired = act.today["Hired"];
    if (!mayJoin(player, mate)) refuse(EErrorCode::InvalidId);
    // Catches a mate named twice in one TeamList as well, since the first hire is stored before
    // the second is checked.
    if (holds(hired, mate)) refuse(EErrorCode::ConditionNotMet);
    hired.add(mate);
    act.today.set("Hired", hired);
    return troopOf(mate);
}

// He is a match for the strongest line-up that comes, and soon strikes each of them down: so all get their turn, and their wounds add
// up. He is tougher each time that he rises again.
static Value bossFor(Player& player, const Activity& act, const Value& mates) {
    auto& kind = qoHeroTable[act.record()["BossId"].num()];
    // The measure is five times the fight value of this kind at the player's level. With a usual
    // of 50000 and a best line-up of 80000 the boss gets strength 1.6; one of 5000 would give 0.1
    // and is lifted to 0.2.
    double power = provenPower(player), usual = 5.0 * fightValueOf(attributesOf(kind, gradeAt(kind, player.level())));
    for (Value mate : mates) power = std::max(power, summaryOf(mate.num())["FV"].real());
    Value foes = wave({{kind.id, player.level(), 5, std::max(power / std::max(usual, 1.0), 0.2), true}}), he = foes["HeroList"][0];
    for (int attack : {EAttrType::PhysicAttack, EAttrType::MagicAttack}) scale(he, attack, attack, act.plan["Attack"].real());
    // Each kill adds a fifth of the planned health, not compounded: after three kills the factor
    // is 1.6.
    scale(he, EAttrType::HP, EAttrType::HP, act.plan["Health"].real() * (1 + 0.2 * act.kept["Kills"].num()));
    return foes;
}

static Answer start(M::WS_ActivityGm_ForceFightStart_Req, [](Player& player, const Value& ask) -> Value {
    Activity act = asked(player, Kind, ask);
    if (healthOf(act) <= 0 || ask["TeamList"].size() > 2) refuse(EErrorCode::ConditionNotMet);
    if (fightsLeft(act) <= 0) refuse(EErrorCode::ActForceFightCountLimit);
    std::vector<Value> own{lineup(player)};
    Value team = Value::list();
    for (Value mate : ask["TeamList"]) {
        own.push_back(hire(player, act, mate.num()));
        team.add(mate.num());
    }
    Value order = battle(player, own, {bossFor(player, act, team)});
    // Counted at the start, so a fight whose result never arrives is used up too.
    grow(act.today, "Fights");
    // The spoils are stored with the open fight, because the result may come when the activity can
    // no longer be asked for them.
    bossFight.open(player, order, {{"ActId", act.id}, {"Spoils", act.plan["Spoils"]}});
    return bossFight.tellAgain(player, {{"ActId", act.id}, {"TeamList", team}, {"BattleInfo", order}});
});

// A fight that outlasts the activity still pays, but hurts nobody.
static Answer result(M::WS_ActivityGm_ForceFightResult_Req, [](Player& player, const Value& ask) {
    Value fight = bossFight.close(player, ask);
    double wound = std::clamp(ask["HpPercent"].real(), 0.0, 100.0);
    auto awards = wound > 0 ? planned(fight["Spoils"]) : std::vector<Award>();
    player.gain(awards);
    bool counts = false, falls = false;
    for (auto& act : running(player, Kind)) {
        if (act.id != fight["ActId"].num()) continue;
        // Capped at 100, so health stops at 0: wounds of 70 and a new 45 make 100, and Result
        // becomes 1.
        act.kept.set("Wounds", std::min(act.kept["Wounds"].real() + wound, 100.0));
        counts = true;
        falls = healthOf(act) <= 0;
    }
    if (!counts) tellItCameLate(player, "限时征讨");
    Value answer = told(player, Kind);
    answer.set("ActId", fight["ActId"]);
    answer.set("Result", int(falls));
    answer.set("HurtHp", ask["HurtHp"].real());
    answer.set("AwardList", awardList(awards));
    return answer;
});

static Answer buyFight(M::WS_ActivityGm_ForceBuyFight_Req, [](Player& player, const Value& ask) {
    Activity act = asked(player, Kind, ask);
    if (act.today["Bought"].num() >= act.record()["BuyLimit"].num()) refuse(EErrorCode::NotEnoughCount);
    player.pay({ECommonAwardType::Diamond, 0, priceOf(act, act.today["Bought"].num())});
    // Raised after paying, since the price is reckoned from the earlier purchases.
    grow(act.today, "Bought");
    return told(player, Kind);
});

static Unused fights("限时征讨", [](Player& player) {
    int price = 0;
    for (auto& act : running(player, Kind))
        price += paidInVain(act.today["Bought"].num(), fightsLeft(act), [&](int before) { return priceOf(act, before); });
    return price;
});

static Answer takeChest(M::WS_ActivityGm_ForceGetAward_Req, [](Player& player, const Value& ask) {
    Activity act = asked(player, Kind, ask);
    if (healthOf(act) > 0) refuse(EErrorCode::ActAwardConditionNotMet);
    // Without wounds he is back at full health, so a second request for the same chest is refused
    // above.
    act.kept.remove("Wounds");
    grow(act.kept, "Kills");
    player.gain(planned(act.record()["AwardList"]));
    return told(player, Kind);
});
