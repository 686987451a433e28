// Activities that give something for something: tokens, words, things of the bag, diamonds, or the points that drawing for a hero brings.
#include "base/number.h"
#include "server/heroes/boxes.h"
#include "server/heroes/heroes.h"
#include "server/host/calendar.h"
#include <algorithm>

using M = MSG_ID;
using Type = ECommonAwardType;

// The key goes by the place of the offer in its list, so changing the order while an activity runs
// would give one offer the count of another.
static std::string markOf(const Value& offer) { return "Times" + offer["Index"].text(); }

// Completes each offer in place: its number from 1, its limit, with 0 for none, and how often the
// player has had it. Deal finds and checks offers by these fields, so each kind of activity here
// numbers its list when it is shown.
static void number(const Activity& act, const Value& offers) {
    int index = 0;
    for (Value offer : offers) {
        offer.set("Index", ++index);
        offer.set("LimitNum", offer["LimitNum"].num());
        offer.set("ExchangeNum", act.kept[markOf(offer)].num());
    }
}

namespace {
// The constructor refuses what can't be had, so a Deal that exists is valid. The caller then works
// out the price for one, and close takes it, gives the awards, notes the number and makes the
// answer.
struct Deal {  // an offer that is asked for so many times, and is still to be had
    Deal(Player& player, std::string_view kind, const char* list, const Value& ask);
    Value close(const std::vector<Award>& costs, const char* awards = "AwardList");

    Player& player;
    std::string_view kind;
    // Has to stand before offer: members are set up in this order, and the offer is looked up in
    // the record of this activity.
    Activity act;
    Value offer;
    int times;
};
}

Deal::Deal(Player& player, std::string_view kind, const char* list, const Value& ask)
    : player(player), kind(kind), act(asked(player, kind, ask)), offer(recordOf(player, act)[list].find("Index", ask["Index"])),
      times(ask["Count"] ? ask["Count"].num() : 1) {
    constexpr int MostAtOnce = 999'999;  // as many as a client offers where only his stock sets a limit
    if (!offer || times < 1 || times > MostAtOnce) refuse(EErrorCode::InvalidId);
    // With a limit of 5 and 3 already had, asking for 2 passes and asking for 3 is refused.
    if (offer["LimitNum"].flag() && offer["ExchangeNum"].num() + times > offer["LimitNum"].num()) refuse(EErrorCode::NotEnoughCount);
}

Value Deal::close(const std::vector<Award>& costs, const char* awards) {
    // Multiplied as doubles, because a price times up to 999,999 can pass the range of an int
    // before toInt brings it back: 20,000 of them make nearly 20 billion.
    for (auto& cost : costs) payFresh(player, {cost.type, cost.id, toInt(double(cost.count) * times)});
    for (auto& award : awardsOf(offer[awards])) player.gain({award.type, award.id, toInt(double(award.count) * times)});
    // Noted before the answer is made, so that it shows the new count.
    grow(act.kept, markOf(offer), times);
    return told(player, kind);
}

// ---- Tokens, and the chests that gathering them opens

enum BoxState { Closed = -1, Waits, Opened };

// What is left of the last fair counts too, as it does where the page adds up what he holds and what he has spent.
static int gatheredBy(Player& player, const Activity& act, const Value& record) {
    double hoard = countFresh(player, record["TemplateId"].num());
    for (Value offer : record["ExchangeList"]) hoard += offer["ExchangeNum"].real() * offer["CostNum"].real();
    // Who holds 30 and made two exchanges at 10 has gathered 50, even if only 45 are noted as
    // dropped. The larger of the two counts, so spending tokens doesn't close a chest again.
    return std::max(act.kept["Dropped"].num(), toInt(hoard));
}

static Showing tokens{
    "ItemExchange",
    [](Player& player, const Activity& act, Value record) {
        // Must come first, since gatheredBy reads the ExchangeNum that is set here.
        number(act, record["ExchangeList"]);
        int gathered = gatheredBy(player, act, record), index = 0;
        record["ThemeInfo"].set("Count", gathered);
        for (Value box : record["ThemeInfo"]["BoxList"])
            box.set("State", act.kept["Box" + std::to_string(++index)] ? Opened : gathered >= box["Count"].num() ? Waits : Closed);
    },
    [](Player& player, const Activity& act) {
        // Chests that he reached and didn't open are what he is still owed; opened and closed ones
        // add nothing.
        std::vector<Award> left;
        for (Value box : recordOf(player, act)["ThemeInfo"]["BoxList"])
            if (box["State"].num() == Waits)
                for (auto& award : awardsOf(box["AwardList"])) left.push_back(award);
        return left;
    }};

static Answer exchange(M::WS_ActivityGm_ItemExchange_Req, [](Player& player, const Value& ask) {
    Deal deal(player, "ItemExchange", "ExchangeList", ask);
    // The costs are for one exchange, as close multiplies them by the number asked for.
    return deal.close({{Type::Item, deal.act.record()["TemplateId"].num(), deal.offer["CostNum"].num()},
                       {Type::Diamond, 0, deal.offer["CostDiamond"].num()}});
});

static Answer openBox(M::WS_ActivityGm_GetThemeBox_Req, [](Player& player, const Value& ask) {
    Activity act = asked(player, "ItemExchange", ask);
    int index = ask["Index"].num();
    // Chests are numbered from 1, so anything lower becomes an empty box and is refused like a
    // number that isn't there.
    Value box = index < 1 ? Value() : recordOf(player, act)["ThemeInfo"]["BoxList"][index - 1];
    if (!box) refuse(EErrorCode::InvalidId);
    if (box["State"].num() != Waits)
        refuse(box["State"].num() == Opened ? EErrorCode::ActAwardAlreadyGain : EErrorCode::ActAwardConditionNotMet);
    // The same key that the showing reads, so the chest counts as opened from here on.
    act.kept.set("Box" + std::to_string(index), 1);
    player.gain(awardsOf(box["AwardList"]));
    return told(player, "ItemExchange");
});

// ---- Words, things and diamonds

static Showing words{"JiZiYouLi", [](Player&, const Activity& act, Value record) { number(act, record["ExchangeList"]); }};
static Answer handIn(M::WS_ActivityGm_JiZiGet_Req, [](Player& player, const Value& ask) {
    Deal deal(player, "JiZiYouLi", "ExchangeList", ask);
    std::vector<Award> costs;
    // One of each word for each time; a word that is listed twice is paid twice.
    for (Value word : deal.offer["TemplateList"]) costs.push_back({Type::Item, word.num(), 1});
    return deal.close(costs);
});

static Showing trades{"MutualExchange", [](Player&, const Activity& act, Value record) { number(act, record["MutualExchangeDetail"]); }};
static Answer trade(M::WS_ActivityGm_MutualExchange_Req, [](Player& player, const Value& ask) {
    Deal deal(player, "MutualExchange", "MutualExchangeDetail", ask);
    // In this activity TemplateList is what he hands in and ExchangeList what he gets, so close is
    // told to take its awards from there.
    return deal.close(awardsOf(deal.offer["TemplateList"]), "ExchangeList");
});

static Showing shop{"LimitTimeShop", [](Player&, const Activity& act, Value record) { number(act, record["GoodsList"]); }};
static Answer buy(M::WS_ActivityGm_LimitTimeShop_Req, [](Player& player, const Value& ask) {
    Deal deal(player, "LimitTimeShop", "GoodsList", ask);
    return deal.close({{Type::Diamond, 0, deal.offer["SalePrice"].num()}});
});

// ---- A hero of a limited time

static int pointsLeft(const Activity& act) { return act.kept["Score"].num() - act.kept["Spent"].num(); }

// The points that are left at the end buy the dearest offers that they can.
static std::vector<Award> worthOfPoints(Player& player, const Activity& act) {
    int points = pointsLeft(act);
    std::vector<Award> bought;
    Value offers = recordOf(player, act)["ScoreList"];
    // Dearest first, each as often as it fits: 250 points with offers at 100 and 30 buy two of the
    // first and one of the second, and the last 20 are lost.
    offers.sort([](const Value& a, const Value& b) { return a["Score"].num() > b["Score"].num(); });
    for (Value offer : offers) {
        // An offer without a price is bought no times, which also avoids dividing by zero. Where
        // there is a limit, what he had before counts against it.
        int price = offer["Score"].num(), left = offer["LimitNum"].num() - offer["ExchangeNum"].num(),
            times = price > 0 ? points / price : 0;
        if (offer["LimitNum"].flag()) times = std::min(times, left);
        points -= times * price;
        for (auto& award : awardsOf(offer["AwardList"])) bought.push_back({award.type, award.id, award.count * times});
    }
    return bought;
}

static Showing hero{
    "LimitTimeHero",
    [](Player&, const Activity& act, Value record) {
        number(act, record["ScoreList"]);
        record.set("FreeTm", act.kept["FreeTm"].real());
        record.set("TotalScore", act.kept["Score"].num());
        record.set("LeftScore", pointsLeft(act));
    },
    worthOfPoints};

static Answer draw(M::WS_ActivityGm_LimitTimeHero_Req, [](Player& player, const Value& ask) {
    constexpr int Points = 10, FreeEvery = 86400;
    Activity act = asked(player, "LimitTimeHero", ask);
    // With no time noted yet it reads as 0, so the first draw is free. The next free one comes a
    // full day after this one and not at midnight.
    if (act.kept["FreeTm"].real() <= serverTime()) act.kept.set("FreeTm", serverTime() + FreeEvery);
    else player.pay({Type::Diamond, 0, act.record()["SingleCost"].num()});
    // The number drawn is a place in the pool, so the list of awards must be made from the same
    // pool in the same order.
    Award award = planned(act.plan["Pool"])[size_t(drawFrom(act.plan["Pool"]))];
    player.gain(award);
    grow(act.kept, "Score", Points);
    Value answer = told(player, "LimitTimeHero");
    answer.set("AwardList", awardList({award}));
    return answer;
});

static Answer spend(M::WS_ActivityGm_LimitTimeScore_Req, [](Player& player, const Value& ask) {
    Deal deal(player, "LimitTimeHero", "ScoreList", ask);
    int points = deal.offer["Score"].num() * deal.times;
    if (pointsLeft(deal.act) < points) refuse(EErrorCode::ActAwardConditionNotMet);
    // Noted before close, whose answer then shows the points that are left.
    grow(deal.act.kept, "Spent", points);
    // Points aren't a thing that can be paid like an item, so there are no costs to hand over;
    // close gives the awards and counts the purchase.
    return deal.close({});
});
