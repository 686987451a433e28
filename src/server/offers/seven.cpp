// The seven days, which begin for each player when he is new. What he reaches in them counts; it can be taken for a week more. His
// logins count in that week too, so that the hero of the seventh isn't lost to whoever has missed a day.
#include "rules/common/Cells.h"
#include "rules/common/constants.h"
#include "rules/common/usable.h"
#include "rules/task/sevenLadders.h"
#include "rules/task/taskState.h"
#include "server/host/Owed.h"
#include "server/host/Watch.h"
#include "server/modes/campaign.h"
#include "server/people/contests.h"
#include <algorithm>

namespace {
// One row of the table. showDiamond is only shown, saleDiamond is what the award costs, and vip is
// the lowest level that may take it.
struct Step {
    int type = 0, goal = 0;
    std::vector<Award> award;
    int showDiamond = 0, saleDiamond = 0, vip = 0;
};
}
// The fields are read in the order of the columns, so the two must change together.
static ListTable<Step> steps("config/sevenDays", [](Cells& c, Step& r) {
    c >> r.type >> r.goal >> r.award >> r.showDiamond >> r.saleDiamond >> r.vip;
});

// The filter runs once, on the first call. ladderOf reads award[0] without asking, so a row
// without an award must never get past here.
static const std::vector<const Step*>& usableSteps() {
    static const auto all = usableRows<Step>(steps, "config/sevenDays", [](auto& step) {
        return step.type >= ESevenType::Sign && step.type <= ESevenType::Star && !step.award.empty();
    });
    return all;
}

static constexpr int Days = 7;

static Start begins([](Player& player) { player.own("Seven").set("FirstDay", serverDay()); });

// The first day is 1, not 0. With FirstDay 100, day 106 gives 7 and still runs, day 107 gives 8
// and doesn't; day 113 gives 14 and is the last on which isThere holds.
static int dayOf(Player& player) { return player.day() - player.own("Seven")["FirstDay"].num() + 1; }
static bool isRunning(Player& player) { return dayOf(player) <= Days; }
static bool isThere(Player& player) { return dayOf(player) <= 2 * Days; }

// Where he stands on each ladder, by ESevenType: his best, which stays as it is once the days are over, but for his logins.
static Value standing(Player& player) {
    // Written out and parsed again to get a copy of its own: what is set below must not reach the
    // stored record. Only climbed stores the result.
    Value best = Value::parse(player.own("SevenStanding").json());
    best.set(std::to_string(ESevenType::Half), std::min(dayOf(player), Days));  // the packs come whether he does or not
    // Raises a ladder and never lowers it, so a value that falls later keeps its best.
    auto reach = [&](int ladder, int value) { best.set(std::to_string(ladder), std::max(best[ladder].num(), value)); };
    // Today's login is added here until climbed has stored it and set Seen. With 3 stored, each
    // call of the day gives 4; afterwards 4 is stored and Seen keeps it from becoming 5.
    if (isThere(player) && !player.today("Seven")["Seen"]) reach(ESevenType::Sign, std::min(best[ESevenType::Sign].num() + 1, Days));
    if (!isRunning(player)) return best;
    reach(ESevenType::Charge, player.done("Recharge"));
    reach(ESevenType::Power, player.data["Formation"]["FV"].num());
    reach(ESevenType::Level, player.level());
    reach(ESevenType::Pata, player.done("TowerLayer"));
    best.set(std::to_string(ESevenType::Star), allStars(player));  // older worlds counted more
    // A smaller rank is the better one, so reach, which keeps the greater value, won't do here. At
    // 0 the stored value stays.
    if (int rank = bestArenaRank(player)) best.set(std::to_string(ESevenType::Arena), rank);
    return best;
}

// Rows are marked as taken by type and goal, such as "2:500", and not by their place in the table.
// Two rows with the same pair would share one mark, and a changed goal loses its old one.
static std::string keyOf(const Step& step) { return std::to_string(step.type) + ":" + std::to_string(step.goal); }

// Taken goes before all else. The arena ladder is turned round: rank 5 reaches goal 10, rank 11
// doesn't, and 0 means that there is no rank yet. On the others the value must be at least the
// goal.
static int stateOf(Player& player, const Value& standing, const Step& step) {
    int value = standing[step.type].num();
    if (player.own("SevenTaken")[keyOf(step)]) return Task_Taken;
    return (step.type == ESevenType::Arena ? value > 0 && value <= step.goal : value >= step.goal) ? Task_Waiting : Task_Going;
}

// The login ladder comes as a record with its count, its hero and the list; the others come as the
// bare list. The login record is filled for whichever type is asked, but returned for Sign alone.
static Value ladderOf(Player& player, ESevenType type) {
    Value list = Value::list(), now = standing(player), login{{"LoginCount", now[type].num()}};
    for (auto* each : usableSteps()) {
        auto& step = *each;
        if (step.type != type) continue;
        // The goal stands under the ladder's own key, the same by which take looks it up in what
        // the player asks.
        Value row{{sevenLadder(type).key, step.goal}, {"State", stateOf(player, now, step)}, {"AwardList", awardList(step.award)}};
        if (type == ESevenType::Half) {
            row.set("ShowDiamond", step.showDiamond);
            row.set("SaleDiamond", step.saleDiamond);
            row.set("Vip", step.vip);
        }
        // If several rows begin with a hero, the last one in the table is shown.
        if (step.award[0].type == ECommonAwardType::Hero) {
            login.set("HeroTid", step.award[0].id);
            login.set("HeroDay", step.goal);
        }
        list.add(row);
    }
    login.set("LoginAwardList", list);
    return type == ESevenType::Sign ? login : list;
}

static Value event(Player& player) {
    if (!isThere(player)) return Value::record();
    // The day less dayOf plus 1 is FirstDay again. On day 103 with FirstDay 100 that is 103 - 4 +
    // 1 = 100, and 7 more gives the start of day 107. In the week for taking, this lies in the
    // past, hence the 0 below.
    double end = startOfDay(player.day() - dayOf(player) + 1 + Days);
    Value now = standing(player);
    Value all{{"OsBaseInfo",
               {{"LeftTm", std::max(end - serverTime(), 0.0)},
                {"ArenaRank", now[ESevenType::Arena].num()},
                {"FV", now[ESevenType::Power].num()},
                {"Recharge", now[ESevenType::Charge].num()}}}};
    // Counts through the types, so the values from Sign to Star must follow each other without a
    // gap.
    for (int type = ESevenType::Sign; type <= ESevenType::Star; type++) all.set(sevenLadder(type).block, ladderOf(player, type));
    return all;
}
static Block seven("ActivityOs", event);
static Answer askAll(MSG_ID::WS_ActivityOs_GetData_Req, [](Player& player, const Value&) { return event(player); });
static Watch watched({.fetch = MSG_ID::WS_ActivityOs_GetData_Req,
                      .toldBy = {"WS_ActivityOs_", "WS_Login_GameComplete"},
                      .clocks = {"LeftTm"},
                      .pace = Watch::FromArrival});

static Settle climbed([](Player& player) {
    if (!isThere(player)) return;  // once the week after them is over too, it stays as it was
    // The standing must be stored before Seen is set, since standing adds today's login only while
    // Seen is missing. The other way round, the login would be lost.
    player.data.set("SevenStanding", standing(player));
    player.today("Seven").set("Seen", 1);
});

// Never as long as he can still take things himself, and again once Closed is set, so that the
// closing is done once. With FirstDay 100 it is due from the start of day 114.
static double endOf(Player& player) {
    bool isOver = !isThere(player) && !player.data["SevenTaken"]["Closed"];
    return isOver ? startOfDay(player.data["Seven"]["FirstDay"].num() + 2 * Days) : Never;
}

// Pays what could have been taken free of charge. The Half ladder is left out because its packs
// cost diamonds, and a row above his VIP level stays unpaid, as it would in take. Closed can't
// clash with a row's mark, since those hold a colon.
static Due closing(endOf, [](Player& player) {
    Value taken = player.own("SevenTaken");
    std::vector<Award> left;
    for (auto* step : usableSteps())
        if (step->type != ESevenType::Half && stateOf(player, standing(player), *step) == Task_Waiting && player.vip() >= step->vip)
            left.insert(left.end(), step->award.begin(), step->award.end());
    taken.set("Closed", 1);
    sendOwed(player, "七日活动未领奖励", "七日活动已经结束。主公尚未领取的奖励，在此奉上。", left);
});

// All refusals that are made here stand before the payment, so a refused claim changes nothing.
// The price is asked on every ladder: a row is free only where its saleDiamond is 0.
static Value take(Player& player, ESevenType type, const Value& ask) {
    auto& ladder = sevenLadder(type);
    auto& all = usableSteps();
    auto found = std::ranges::find_if(all, [&](auto* row) { return row->type == type && row->goal == ask[ladder.key].num(); });
    if (found == all.end()) refuse(EErrorCode::InvalidId);
    auto* step = *found;
    if (!isThere(player)) refuse(EErrorCode::ActOpenTimeInvalid);
    int state = stateOf(player, standing(player), *step);
    if (state != Task_Waiting) refuse(state == Task_Taken ? EErrorCode::ActAwardAlreadyGain : EErrorCode::ActAwardConditionNotMet);
    if (player.vip() < step->vip) refuse(EErrorCode::NotEnoughVipLevel);
    player.pay({ECommonAwardType::Diamond, 0, step->saleDiamond});
    player.gain(step->award);
    player.own("SevenTaken").set(keyOf(*step), 1);
    // The ladder is built after the mark is set, so the row comes back as taken.
    return {{ladder.block, ladderOf(player, type)}};
}

// The ladder is a template argument, so the handler knows it without capturing anything. A new
// ladder needs its own entry in claims below, or nobody can take from it.
template <int Ladder> static Answer claim() {
    return {sevenLadder(Ladder).claim, [](Player& player, const Value& ask) { return take(player, Ladder, ask); }};
}

static Answer claims[] = {claim<ESevenType::Sign>(),  claim<ESevenType::Charge>(), claim<ESevenType::Half>(), claim<ESevenType::Power>(),
                          claim<ESevenType::Arena>(), claim<ESevenType::Level>(),  claim<ESevenType::Pata>(), claim<ESevenType::Star>()};
