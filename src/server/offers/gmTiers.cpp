// Activities that count what a player does and pay at its steps: recharging, spending, logging in, drawing, blowing the horn. And what
// they sell for money, and the fund.
#include "activeness.h"
#include "rules/gmactivity/tiers.h"
#include "server/heroes/heroes.h"
#include "server/host/Sale.h"
#include "server/host/calendar.h"
#include "server/people/people.h"
#include <algorithm>
#include <list>

using M = MSG_ID;

static bool isOfKind(const Activity& act, std::string_view kind) { return act.plan["Kind"].text() == kind; }
// Counts and the marks of claimed tiers both go through here, so in a daily plan they start anew
// together.
static Value tallyOf(const Activity& act) { return act.plan["Daily"].flag() ? act.today : act.kept; }

// ---- Counting

static bool passes(const Activity& act, int before, int now) {
    // True if growing from before to now reaches a tier. The lower bound is left out and the upper
    // included, so a tier is announced once: a need of 100 is passed going from 90 to 100, but not
    // from 100 to 110. Without a ladder, any growth is news.
    auto* ladder = tierKindOf(act.plan["Kind"].text());
    if (!ladder) return true;
    for (Value tier : act.record()[ladder->list])
        if (before < tier[ladder->need].num() && tier[ladder->need].num() <= now) return true;
    return false;
}

// A plan names the deed that it counts. His client is told when that brings him something.
static Settle count([](Player& player) {
    if (!player.data["Activities"]) return;
    // isFirst must be read before own is called on the same key. On a first run the totals so far
    // only become the starting point, so old deeds do not count towards an activity.
    bool isFirst = !player.data["DeedsCounted"], news = false;
    Value counted = player.own("DeedsCounted");
    for (auto* deed : {"SpendDiamond", "NormalBar", "HighBar", "ChatHorn"}) {
        int more = player.done(deed) - counted[deed].num();
        // The new total is noted before the skip below, or the first run would leave no starting
        // point.
        counted.set(deed, player.done(deed));
        if (more <= 0 || isFirst) continue;
        for (auto& act : running(player)) {
            if (act.plan["Deed"].text() != deed) continue;
            // Read before the count grows, because passes needs both ends of the step.
            int before = tallyOf(act)["Count"].num();
            grow(tallyOf(act), "Count", more);
            news |= passes(act, before, before + more);
        }
    }
    // The answer that brings a hero may be another activity's, which tells of itself alone.
    int heroes = player.data["HeroList"].size();
    // Any change in the number of heroes is told, whatever their rarity; whether a tier is reached
    // is worked out when the activity is shown.
    if (counted["Heroes"].num() != heroes) {
        counted.set("Heroes", heroes);
        news |= runs(player, "CollectHeroGift");
    }
    // Sent once after all deeds are counted, however many of them brought news.
    if (news) player.sync(M::WS_ActivityGm_GetData_Req);
});

static void countDay(Activity act) {
    // Counted belongs to the day, so callers may call this as often as they like and the day still
    // counts once.
    if (act.today["Counted"]) return;
    act.today.set("Counted", 1);
    grow(act.kept, "Count");
}

static void recharged(const Activity& act, int diamonds) {
    if (isOfKind(act, "RechargeSum") || isOfKind(act, "RechargeDailySum")) grow(tallyOf(act), "Count", diamonds);
    // Single payments are marked by their exact amount: 100 diamonds grow "Paid100", which
    // showTiers looks up by a tier's need. A payment of 150 therefore does not reach the tier for
    // 100.
    if (isOfKind(act, "RechargeSingle") || isOfKind(act, "RechargeDailySingle")) grow(tallyOf(act), "Paid" + std::to_string(diamonds));
    if (!isOfKind(act, "RechargeDaily")) return;
    grow(act.today, "Diamond", diamonds);
    // Payments of one day add up. With NeedDiamond at 60, two of 30 count the day at the second,
    // and a third changes nothing, as countDay has marked it.
    if (act.today["Diamond"].num() >= act.record()["NeedDiamond"].num()) countDay(act);
}

static int fundBuyers(const Activity& act) {  // others have bought it too, and one more does each day
    return act.plan["Buyers"].num() + daysPlayed() + shared("Fund")["Buyers"].num();
}

static int totalOf(Player& player, const Activity& act) {
    if (isOfKind(act, "FundWelfare")) return fundBuyers(act);
    // Asking for the total is itself what counts the day's login. Once the run is over no day is
    // added, though the total can still be read.
    if (isOfKind(act, "LoginDailySum") && player.moment() < act.end) countDay(act);
    if (!isOfKind(act, "CollectHeroGift")) return tallyOf(act)["Count"].num();
    int heroes = 0;
    // Heroes are counted afresh from his list at each call, so the total can fall again, while
    // tiers already claimed keep their marks.
    for (Value hero : player.list("HeroList")) heroes += kindOf(hero).rarity >= act.record()["Rarity"].num();
    return heroes;
}

// ---- Tiers

static std::string takenMark(const Value& step) { return "Taken" + step.text(); }

static void showTiers(Player& player, const Activity& act, Value record) {
    // The lookup is not checked for null: this function may be registered only for kinds found in
    // tierKinds, as Ladder does.
    const TierKind& ladder = *tierKindOf(act.plan["Kind"].text());
    int total = totalOf(player, act);
    // A ladder with an empty total name has no running sum; its tiers are judged by single
    // payments instead.
    if (*ladder.total) record.set(ladder.total, total);
    if (isOfKind(act, "RechargeDaily")) record.set("Diamond", act.today["Diamond"].num());
    for (Value tier : record[ladder.list]) {
        Value need = tier[ladder.need];
        bool reached = *ladder.total ? total >= need.num() : tallyOf(act)["Paid" + need.text()].flag();
        // The claimed mark goes before the sum, which stays above the need after the claim.
        tier.set("State", tallyOf(act)[takenMark(need)] ? ETierState::Claimed : reached ? ETierState::Waits : ETierState::NotReached);
    }
}

// A tier's state is worked out only while the record is shown, so this goes through recordOf and
// then picks those that wait.
static std::vector<Award> tiersLeft(Player& player, const Activity& act) {
    return waitingIn(recordOf(player, act)[tierKindOf(act.plan["Kind"].text())->list]);
}

static Value claim(Player& player, const Value& ask) {
    // One handler serves all ladders and tells them apart by the message it is answering. The
    // search finds a kind because claim is registered with messages from tierKinds alone.
    const TierKind& ladder = *std::ranges::find(tierKinds, player.answering(), [](auto& kind) { return answerTo(kind.claim); });
    Activity act = asked(player, ladder.kind, ask);
    // Tiers are named by their need and marked by it too, so within a ladder no two may have the
    // same need.
    Value tier = recordOf(player, act)[ladder.list].find(ladder.need, ask[ladder.need]);
    if (!tier) refuse(EErrorCode::InvalidId);
    if (tier["State"].num() != ETierState::Waits)
        refuse(tier["State"].flag() ? EErrorCode::ActAwardAlreadyGain : EErrorCode::ActAwardConditionNotMet);
    // Set before the reply is built, so that the tier is shown there as claimed.
    tallyOf(act).set(takenMark(tier[ladder.need]), 1);
    player.gain(awardsOf(tier["AwardList"]));
    return told(player, ladder.kind);
}

// Ties together the two registrations that each kind of tier needs: how it is shown and how a
// claim on it is answered.
struct Ladder {
    explicit Ladder(const TierKind& kind) : showing(kind.kind, showTiers, tiersLeft), answer(kind.claim, claim) {}
    Showing showing;
    Answer answer;
};
// A list builds each Ladder in place and does not move it afterwards, so every Showing and Answer
// keeps its address for the program's life.
static std::list<Ladder> ladders(std::begin(tierKinds), std::end(tierKinds));

// ---- Single gifts

static bool isActive(Player& player) { return player.show("DailyTask")["ActiveCount"].num() >= FullActiveness; }
static Showing active{"DailyActive", [](Player&, const Activity& act, Value record) { record.set("State", act.today["Taken"].num()); },
                      [](Player& player, const Activity& act) {
                          // What is left to pay out is the gift only if he earned it and has not
                          // taken it; otherwise the list is empty.
                          return !act.today["Taken"] && activenessReached(player) >= FullActiveness
                                     ? planned(act.record()["AwardList"])
                                     : std::vector<Award>();
                      }};
static Answer takeActive(M::WS_ActivityGm_DailyActive_Req, [](Player& player, const Value& ask) {
    Activity act = asked(player, "DailyActive", ask);
    if (act.today["Taken"]) refuse(EErrorCode::ActAwardAlreadyGain);
    if (!isActive(player)) refuse(EErrorCode::ActAwardGainNeedActiveCount100);
    act.today.set("Taken", 1);
    player.gain(planned(act.record()["AwardList"]));
    return told(player, "DailyActive");
});

// Counting goes on past the limit, so the cap is applied on reading.
static int hornGifts(const Activity& act) { return std::min(act.kept["Count"].num(), act.record()["Limit"].num()); }
static Showing horn{
    "ChatHornGift",
    [](Player&, const Activity& act, Value record) {
        record.set("TotalCount", hornGifts(act));
        record.set("AwardCount", act.kept["Taken"].num());
    },
    [](Player&, const Activity& act) {
        auto gift = planned(act.record()["AwardList"]);
        // Turns one gift into all that are still open: with Limit 5, Count 7 and Taken 2, each
        // award is multiplied by 3. When everything is taken the counts become 0.
        for (auto& award : gift) award.count *= hornGifts(act) - act.kept["Taken"].num();
        return gift;
    }};
static Answer takeHorn(M::WS_ActivityGm_GetChatHornGift_Req, [](Player& player, const Value& ask) {
    Activity act = asked(player, "ChatHornGift", ask);
    // The client sends how many gifts it believes were taken. A request sent twice carries the old
    // number the second time and is refused, where it would otherwise take another gift.
    if (ask["Count"].num() != act.kept["Taken"].num()) refuse(EErrorCode::ActAwardAlreadyGain);
    if (act.kept["Taken"].num() >= hornGifts(act)) refuse(EErrorCode::ActAwardConditionNotMet);
    grow(act.kept, "Taken");
    player.gain(planned(act.record()["AwardList"]));
    return told(player, "ChatHornGift");
});

// ---- The fund

static Showing fund{"Fund", [](Player&, const Activity& act, Value record) {
                        record.set("BuyState", act.kept["Bought"].num());
                        for (Value step : record["IncomeList"]) step.set("State", act.kept[takenMark(step["Level"])].num());
                    }};

static Answer buyFund(M::WS_ActivityGm_FundBuy_Req, [](Player& player, const Value& ask) {
    Activity act = asked(player, "Fund", ask);
    if (act.kept["Bought"]) refuse(EErrorCode::NotEnoughCount);
    if (player.vip() < act.record()["NeedVip"].num()) refuse(EErrorCode::NotEnoughVipLevel);
    player.pay({ECommonAwardType::Diamond, 0, act.record()["DiamondCost"].num()});
    act.kept.set("Bought", 1);
    // This count is shared by all players and feeds fundBuyers, so each purchase moves everyone's
    // FundWelfare ladder forward.
    grow(shared("Fund"), "Buyers");
    Value both = told(player, "Fund");
    // Buying changes the welfare total as well, so the answer carries both activities.
    both.set("FundWelfare", told(player, "FundWelfare")["FundWelfare"]);
    return both;
});

static Answer takeIncome(M::WS_ActivityGm_FundAward_Req, [](Player& player, const Value& ask) {
    Activity act = asked(player, "Fund", ask);
    Value step = act.record()["IncomeList"].find("Level", ask["Level"]);
    if (!step) refuse(EErrorCode::InvalidId);
    // A step needs both the purchase and the level, but it stays open for later, as nothing is
    // marked on refusal.
    if (!act.kept["Bought"] || player.level() < step["Level"].num()) refuse(EErrorCode::ActAwardConditionNotMet);
    if (act.kept[takenMark(step["Level"])]) refuse(EErrorCode::ActAwardAlreadyGain);
    act.kept.set(takenMark(step["Level"]), 1);
    player.gain({ECommonAwardType::Diamond, 0, step["Diamond"].num()});
    return told(player, "Fund");
});

// ---- For money

static Showing gift{"LimitTimeGift", [](Player&, const Activity& act, Value record) { record.set("BuyNum", act.kept["Bought"].num()); }};

// The card outlasts the run in which it was bought, or ends before it; it is for sale whenever he has none.
static constexpr int SigniaDays = 30;
// The day of purchase counts as the first: bought on day 10, the card has 30 days left that day, 1
// on day 39 and none on day 40.
int server::signiaDaysLeft(Player& player) { return std::max(player.data["SigniaCardDay"].num() + SigniaDays - player.day(), 0); }
static Showing card{
    "SigniaCard", [](Player& player, const Activity&, Value record) { record.set("State", int(signiaDaysLeft(player) > 0)); }};

static bool sells(const Activity& act, const jxVipShopRecord& goods) { return act.record()["GoodsId"].num() == goods.id; }

static bool isCard(const jxVipShopRecord& goods) { return planSelling(goods.id)["Kind"].text() == "SigniaCard"; }

static void checkOrder(Player& player, const jxVipShopRecord& goods, double ordered) {
    // Goods that no plan sells are not this check's concern and pass.
    if (!planSelling(goods.id)) return;
    if (isCard(goods) && signiaDaysLeft(player) > 0) refuse(EErrorCode::NotEnoughCount);
    for (auto& act : running(player)) {
        if (!sells(act, goods)) continue;
        int most = act.record()["MaxNum"].num();
        // A MaxNum of 0 sets no limit.
        if (most && act.kept["Bought"].num() >= most) refuse(EErrorCode::NotEnoughCount);
        return;
    }
    // With 2 ordered and 1 bought, the outstanding one still goes through after the run; with 2
    // bought, nothing is owed and the order is refused.
    bool isOwed = ordered > player.data["Bought"][goods.id].real();  // after its end, one of those that he has ordered
    if (!isOwed) refuse(EErrorCode::ActOpenTimeInvalid);
}

// What is paid for is his, even if its activity has ended since.
static void credit(Player& player, const jxVipShopRecord& goods) {
    if (!player.data["Activities"]) return;
    // The award comes from the plan that sells the goods, not from a running activity, which may
    // be over by now.
    player.gain(planned(planSelling(goods.id)["Record"]["AwardList"]));
    if (isCard(goods)) {
        player.data.set("SigniaCardDay", player.day());
        player.sync(M::WS_ActivityAct_GetData_Req);
    }
    for (auto& act : running(player)) {
        if (sells(act, goods)) grow(act.kept, "Bought");
        // Every running activity hears of the payment, whichever goods were bought, since any
        // purchase also counts as a recharge.
        recharged(act, goods.exp);
    }
    player.sync(M::WS_ActivityGm_GetData_Req);
}
static Sale sale{checkOrder, credit};
