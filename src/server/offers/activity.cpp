// The regular activities that simply give: for coming, eating, growing and being a VIP. Those of chance and wit are in fortune.cpp and summon.cpp.
#include "activeness.h"
#include "rules/activity/tables.h"
#include "rules/bag/qoItemTable.h"
#include "rules/common/constants.h"
#include "server/heroes/heroes.h"
#include "server/host/Owed.h"
#include "server/host/Sale.h"
#include "server/host/Watch.h"
#include "server/host/calendar.h"
#include "server/host/times.h"
#include <algorithm>
#include <chrono>

using Type = ECommonAwardType;

static Value awardEntry(const Award& award) { return awardList({award})[0]; }

// Marks a gift in the record that remembers it, unless it was taken before.
static void takeOnce(Value taken, int gift, EErrorCode again = EErrorCode::ActAwardAlreadyGain) {
    // The callers rely on refuse not returning, so a gift that follows this call can't be given
    // twice. The record comes in by value, yet the mark has to stay with the player: copies of a
    // Value share their contents.
    if (taken[gift]) refuse(again);
    taken.set(std::to_string(gift), 1);
}

static Answer everything(MSG_ID::WS_ActivityAct_GetData_Req, [](Player& player, const Value&) { return player.show("ActivityAct"); });
static Watch watched(
    {.fetch = MSG_ID::WS_ActivityAct_GetData_Req, .toldBy = {"WS_ActivityAct_", "WS_Login_GameComplete"}, .pace = Watch::FromArrival});

// ---- The sign-in: a sheet a month, with a hero of its own

namespace {
// The sheet of the current month. Building one also brings the player's record up to date, so
// whoever needs the count must go through it and not read the record directly.
struct SignSheet {
    explicit SignSheet(Player& player) {
        using namespace std::chrono;
        year_month_day today{sys_days(days(serverDay()))};
        // Months are numbered across years, so that the same month a year later is a new one:
        // March 2024 is 2024 * 12 + 3 = 24291.
        month = int(today.year()) * 12 + int(unsigned(today.month()));
        length = int(unsigned((today.year() / today.month() / last).day()));
        // Today counts as well: on the 30th of a month of 31 days it is 2.
        daysLeft = length - int(unsigned(today.day())) + 1;
        // A new month replaces the whole record, and with it goes the count, which then reads as
        // 0. This must come before own is fetched, or own would hold last month's record.
        if (player.own("SignSheet")["Month"].num() != month) player.data.set("SignSheet", {{"Month", month}});
        own = player.own("SignSheet");
    }
    int hero() const {
        constexpr int heroes[] = {3007, 1009, 2007, 3004, 1005, 2006};
        // Twelve times the year divides by six, so only the month of the year decides: March and
        // September both give 3, hero 3004, and June gives 0, hero 3007.
        return heroes[month % int(std::size(heroes))];
    }
    Award award(int day) const {
        constexpr Award common[] = {
            {Type::Gold, 0, 30000}, {Type::Diamond, 0, 50}, {Type::Item, 2040301, 5}, {Type::WishTicket, 0, 2}, {Type::Item, 2040501, 10},
            {Type::BarMoney, 0, 1}, {Type::Food, 0, 30000}, {Type::VoteTicket, 0, 2}, {Type::Item, 3030201, 2}, {Type::DollsMoney, 0, 3}};
        // Has to be asked before the sevens, as 28 is one of them too. Days 7, 14 and 21 then give
        // fragments, and the others go round the ten common awards: day 8 gives the eighth, day 11
        // the first again.
        if (day == 28) return {Type::Hero, hero(), 1};
        return day % 7 ? common[(day - 1) % int(std::size(common))] : Award{Type::HeroFrag, hero(), 5};
    }
    // Every third day from the second on: day 2 asks for VIP 1, day 5 for VIP 2, day 29 for VIP
    // 10. Day 28 isn't among them, so the whole hero is never doubled.
    static int doubledFrom(int day) { return day % 3 == 2 ? day / 3 + 1 : 0; }  // a VIP level; 0: never

    // Shares its contents with the stored record, so that growing the count here is kept.
    Value own;
    int month, length, daysLeft;
};
}

// The whole month is listed, with the VIP level that doubles a day or 0. The count tells the page
// how far down the list he is.
static Value dailySign(Player& player) {
    SignSheet sheet(player);
    Value days = Value::list();
    for (int day = 1; day <= sheet.length; day++)
        days.add({{"Day", day}, {"AwardItem", awardEntry(sheet.award(day))}, {"Vip", sheet.doubledFrom(day)}});
    return {{"SignToday", player.doneToday("DailySign")},
            {"SignCount", sheet.own["Count"].num()},
            {"LeftDays", sheet.daysLeft},
            {"HeroTid", sheet.hero()},
            {"SignAward", days}};
}
// Building the sheet is all that is needed, since its constructor starts the new month.
static Morning newSheet([](Player& player) { SignSheet sheet(player); });
static Block signBlock("ActivityAct.DailySign", dailySign);

static Answer signIn(MSG_ID::WS_ActivityAct_DailySign_Req, [](Player& player, const Value&) -> Value {
    if (player.doneToday("DailySign")) refuse(EErrorCode::ActDailySignAlreadyGain);
    SignSheet sheet(player);
    // The award goes by how often he has signed this month and not by the date: who first comes on
    // the 10th gets that of day 1. The count grows first, because the days of the sheet start at
    // 1.
    grow(sheet.own, "Count");
    int day = sheet.own["Count"].num(), vip = sheet.doubledFrom(day);
    Award award = sheet.award(day);
    // Zero has to be left out, or each player would reach it and get double on days that have no
    // doubling. On day 5 a VIP 2 gets 20 of the item in place of 10.
    if (vip && player.vip() >= vip) award.count *= 2;
    player.gain(award);
    player.did("DailySign");
    return {{"DailySign", dailySign(player)}};
});

// ---- Meals

static constexpr struct { int start, end; } mealHours[] = {{12, 14}, {18, 20}, {21, 23}};
static constexpr int Meals = int(std::size(mealHours)), MealTili = 60, LateMealPrice = 20;

// Seconds since the server's midnight, turned into hours with a fraction: half past twelve is
// 45000 / 3600 = 12.5.
static double hourOfDay() { return double(int64_t(serverTime() + serverZone()) % Day) / 3600; }

static Value meals(Player& player) {
    // The size of the list before each addition is the number of the meal being added, so it
    // serves as the index into the day's record.
    Value list = Value::list();
    for (auto [start, end] : mealHours)
        list.add(
            {{"StartHour", start}, {"EndHour", end}, {"State", player.today("Meals")[list.size()].num()}, {"AddedCost", LateMealPrice}});
    return list;
}
static Block mealBlock("ActivityAct.Tili", meals);

// Both ways to a meal end here and share one mark, so a meal that was eaten on time can't be
// bought later the same day.
static Value eat(Player& player, int meal) {
    takeOnce(player.today("Meals"), meal);
    player.gain({Type::Tili, 0, MealTili});
    return {{"Tili", meals(player)}};
}

static Answer onTime(MSG_ID::WS_ActivityAct_Tili_Req, [](Player& player, const Value&) -> Value {
    // The hours don't overlap, so one meal at most fits. Both ends belong to it: at 14:00 sharp
    // lunch still counts, at 14:30 no meal does and the request is refused.
    for (int meal = 0; meal < Meals; meal++)
        if (mealHours[meal].start <= hourOfDay() && hourOfDay() <= mealHours[meal].end) return eat(player, meal);
    refuse(EErrorCode::ActAwardConditionNotMet);
});

static Answer late(MSG_ID::WS_ActivityAct_TiliAdded_Req, [](Player& player, const Value& ask) -> Value {
    int index = ask["Index"].num();
    // The client counts meals from 1, the table from 0.
    if (index < 1 || index > Meals) refuse(EErrorCode::InvalidId);
    // A missed meal can be had from its end until the day's record changes: lunch is refused at
    // 13:00 and costs diamonds at 15:00. One that hasn't begun yet is refused as well.
    if (hourOfDay() < mealHours[index - 1].end) refuse(EErrorCode::ActAwardConditionNotMet);
    player.pay({Type::Diamond, 0, LateMealPrice});
    return eat(player, index - 1);
});

// ---- The level race

static Value levelsTaken(Player& player) {
    // Goes by the table, so the levels come in its order.
    Value levels = Value::list();
    for (auto& row : qoActCrazyUpgradeTable)
        if (player.own("LevelRace")[row.level]) levels.add(row.level);
    return levels;
}
static Block raceBlock("ActivityAct.CrazyUpgrade", levelsTaken);

// His place among the first hundred who came, or 0. Fewer of the server's people have got to the higher levels.
static int placeAt(int level) {
    Value arrived = shared("LevelRace");
    // Counts him before the place is read, so the first to come is 1. The count is shared by the
    // players and kept for each level apart.
    grow(arrived, std::to_string(level));
    // The higher the level, the more places are left: at level 30 the first player is 61st and the
    // fortieth 100th, and whoever follows gets 0. From level 90 on all hundred places are open.
    int place = std::max(90 - level, 0) + arrived[level].num();
    return place <= 100 ? place : 0;
}

static Answer race(MSG_ID::WS_ActivityAct_CrazyUpgrade_Req, [](Player& player, const Value& ask) -> Value {
    auto* gift = qoActCrazyUpgradeTable.find(ask["Level"].num());
    if (!gift) refuse(EErrorCode::InvalidId);
    if (player.level() < gift->level) refuse(EErrorCode::ActAwardConditionNotMet);
    // The mark comes before the gift and before the place, so a second request neither pays nor
    // uses up a place.
    takeOnce(player.own("LevelRace"), gift->level);
    player.gain(gift->AwardList);
    // Three outcomes go to the client: -1 where the level has no race, 0 for having come too late,
    // otherwise his place. Only a place brings the gift a second time.
    int rank = gift->rank100 ? placeAt(gift->level) : -1;
    if (rank > 0) player.gain(gift->AwardList);
    return {{"CrazyUpgrade", levelsTaken(player)}, {"Rank", rank}};
});

// ---- For VIPs

static Value withVipLevel(Player& player, Value answer) {
    // Meant for after a gain: the VIP experience in the gift may have raised his level, so the
    // answer carries both records as they are now.
    answer.set("VipInfo", player.show("VipInfo"));
    answer.set("BaseInfo", player.data["BaseInfo"]);
    return answer;
}

// Goes by gifts taken and not by the calendar, so a missed day skips nothing. Today's is left out,
// which keeps the day the same before and after taking it: with seven taken, the last of them
// today, it is still 7, and tomorrow 7 % 7 + 1 = 1.
static int vipDay(Player& player) { return (player.done("LoginVip") - player.doneToday("LoginVip")) % 7 + 1; }
static Value loginVip(Player& player) { return {{"Day", vipDay(player)}, {"State", player.doneToday("LoginVip")}}; }
static Block loginVipBlock("ActivityAct.LoginVip", loginVip);

static std::vector<Award> vipGift(Player& player) {
    // A copy, so that adding the VIP experience doesn't alter the table.
    auto gift = qoActLoginVipTable[vipDay(player)].AwardList;
    gift.push_back({Type::VipExp, 0, qoActLoginVipTable.getDiamondByDay(vipDay(player))});
    return gift;
}
// Goes by the activeness that his page shows. The gift owed below also counts tasks that are done
// and not reported, so it can be due where this still says no.
static bool deservesVipGift(Player& player) { return player.show("DailyTask")["ActiveCount"].num() >= VIP_GIFT_ACTIVENESS; }

static Owed vipGiftLeft("人人VIP", [](Player& player) {
    if (player.doneToday("LoginVip") || activenessReached(player) < VIP_GIFT_ACTIVENESS) return std::vector<Award>();
    auto gift = vipGift(player);
    // Marks the gift as if he had taken it himself, so the cycle of seven moves on to the next
    // one.
    player.did("LoginVip");
    return gift;
});

static Answer vipLogin(MSG_ID::WS_ActivityAct_LoginVip_Req, [](Player& player, const Value&) -> Value {
    if (player.doneToday("LoginVip")) refuse(EErrorCode::ActAwardAlreadyGain);
    if (!deservesVipGift(player)) refuse(EErrorCode::ActAwardGainNeedActiveCount100);
    player.gain(vipGift(player));
    player.did("LoginVip");
    return withVipLevel(player, {{"LoginVip", loginVip(player)}});
});

static std::vector<Award> privilegesOf(int vip) {
    static constexpr struct {
        int box, count;
    } boxes[] = {{3030600, 3}, {3023021, 3}, {3030201, 3}, {3040301, 3}, {3023031, 3}, {3040600, 3}, {3052401, 7}, {3050600, 2},
                 {3062434, 3}, {3050401, 2}, {3050600, 4}, {3050006, 1}, {3050401, 4}, {3062411, 1}, {3050006, 2}, {3062496, 3}};
    // The level must be at least 1, for 0 would reach before the table; both callers see to that.
    // A level past the last row gets the last row: VIP 20 gets what VIP 16 does.
    auto [box, count] = boxes[std::min(size_t(vip), std::size(boxes)) - 1];
    std::vector<Award> gift{{Type::Item, box, count}};
    // A box that needs a key comes with as many keys as there are boxes.
    if (int key = qoItemTable[box].key) gift.push_back({Type::Item, key, count});
    return gift;
}

static Value privileges(Player& player) {
    Value states = Value::list(), gifts = Value::list();
    for (int vip = 1; vip <= MAX_VIPLEVEL; vip++) {
        // The states are his own, while the gifts are the same for each player, so the two go to
        // the client as separate lists.
        states.add({{"Vip", vip}, {"State", player.own("Privileges")[vip].num()}});
        gifts.add({{"Vip", vip}, {"AwardList", awardList(privilegesOf(vip))}});
    }
    return {{"StateList", states}, {"ItemList", gifts}};
}
static Block privilegeBlock("ActivityAct.VipAward", privileges);

static Answer privilege(MSG_ID::WS_ActivityAct_GetVipDailyAward_Req, [](Player& player, const Value& ask) -> Value {
    int vip = ask["Vip"].num();
    // The gifts go in order. The record has one entry for each level taken, so with two taken he
    // may ask for the third at most, and takeOnce turns down the first two.
    if (vip < 1 || vip > player.vip() || vip > player.own("Privileges").size() + 1) refuse(EErrorCode::ActVipDailyAwardCantGet);
    takeOnce(player.own("Privileges"), vip, EErrorCode::ActVipDailyAwardHasGet);
    player.gain(privilegesOf(vip));
    return {{"VipAward", privileges(player)}};
});

// ---- The signia card, which a server-run activity sells. Each VIP level adds as many diamonds as its second award holds.

static std::vector<Award> signiaWage(Player& player) {
    // A VIP 5 gets 80 + 20 * 5 = 180 diamonds, and the 20 of the second award besides.
    constexpr int PerLevel = 20;
    return {{Type::Diamond, 0, 80 + PerLevel * player.vip()}, {Type::Diamond, 0, PerLevel}, {Type::BarMoney, 0, 1}};
}

static Value signiaCard(Player& player) {
    // The state is 0 without a card, 1 while today's wage waits and 2 once it is taken. The
    // request for the wage goes by this same state.
    int days = signiaDaysLeft(player);
    return {{"LeftDay", days ? days + 1 : 0},  // his page shows one less
            {"State", days ? 1 + player.doneToday("SigniaCard") : 0},
            {"VipIndex", 2},
            {"AwardList", awardList(signiaWage(player))}};
}
static Block signiaBlock("ActivityAct.SigniaCard", signiaCard);
static Answer signiaInfo(MSG_ID::WS_ActivityAct_GetSigniaCard_Req, [](Player& player, const Value&) { return signiaCard(player); });

static Owed signiaWages("至尊卡", [](Player& player) {  // also of the days that pass without him
    auto wage = signiaWage(player);
    // The days since he was last here, but no more than the card still covers, less one if he took
    // that day's wage. Last here on day 100 and now on 103, with ten days left, he is owed three,
    // or two if he had taken the first.
    int days = std::min(signiaDaysLeft(player), serverDay() - player.day()) - bool(player.doneToday("SigniaCard"));
    // The difference can be -1 when the card has run out and the wage was taken, hence the floor.
    // With nothing due the awards stay in the list with a count of 0.
    for (auto& award : wage) award.count *= std::max(days, 0);
    return wage;
});

static Answer signia(MSG_ID::WS_ActivityAct_SigniaCard_Req, [](Player& player, const Value&) -> Value {
    if (int state = signiaCard(player)["State"].num(); state != 1)
        refuse(state ? EErrorCode::ActAwardAlreadyGain : EErrorCode::ActInvalidSigniaCard);
    player.gain(signiaWage(player));
    player.did("SigniaCard");
    return {{"SigniaCard", signiaCard(player)}};
});

// ---- For staying a while, each day

static const struct {
    int minutes;
    std::vector<Award> awards;
} stays[] = {
    {1, {{Type::Gold, 0, 10000}, {Type::Item, 2030301, 3}}},
    {5, {{Type::Food, 0, 15000}, {Type::Item, 2030001, 5}}},
    {10, {{Type::Diamond, 0, 20}, {Type::Gold, 0, 20000}, {Type::DollsMoney, 0, 1}}},
    {20, {{Type::Tili, 0, 30}, {Type::WishTicket, 0, 1}, {Type::Item, 2040501, 5}}},
    {30, {{Type::Diamond, 0, 50}, {Type::VoteTicket, 0, 1}, {Type::BarCard, 0, 2}}},
};

static Value onlineAward(Player& player) {
    Value today = player.today("Online");
    // An empty answer means that the day's awards are all taken. The request below tells by it
    // that there is nothing to wait for.
    if (today["Taken"].num() >= int(std::size(stays))) return {};
    // Looking starts the clock if it isn't running, which is why the morning call does nothing but
    // look.
    if (!today["Since"]) today.set("Since", int64_t(serverTime()));
    auto& next = stays[today["Taken"].num()];
    return {{"NextTm", today["Since"].real() + 60 * next.minutes}, {"AwardList", awardList(next.awards)}};
}
static Morning comes([](Player& player) { onlineAward(player); });
static Block onlineBlock("ActivityAct.OnlineAward", onlineAward);

static Answer stayed(MSG_ID::WS_ActivityAct_OnlineAward_Req, [](Player& player, const Value&) -> Value {
    Value next = onlineAward(player), today = player.today("Online");
    if (!next) refuse(EErrorCode::ActOnlineAwardGainComplete);
    if (serverTime() < next["NextTm"].real()) refuse(EErrorCode::ActAwardConditionNotMet);
    player.gain(awardsOf(next["AwardList"]));
    grow(today, "Taken");
    // Without this the next wait would count from the old start, and part of it would already be
    // over. The look in the answer sets the new start.
    today.remove("Since");
    return {{"OnlineAward", onlineAward(player)}};
});

// ---- For a new role

static const struct {
    int day;
    std::vector<Award> awards;
} anniversaries[] = {
    {15, {{Type::HeroFrag, 3008, 20}, {Type::Diamond, 0, 500}, {Type::Item, 3040600, 3}, {Type::Gold, 0, 300000}}},
    {30, {{Type::HeroFrag, 3008, 40}, {Type::Diamond, 0, 1000}, {Type::Item, 3050006, 1}, {Type::BarMoney, 0, 10}}},
};

static Value createDays(Player& player) {
    // The times count from the moment the role was made and not from midnight.
    auto at = [&](int day) { return int64_t(player.data["CreateTime"].real()) + day * Day; };
    Value days = Value::list();
    for (auto& [day, awards] : anniversaries)
        days.add({{"Day", day}, {"AwardList", awardList(awards)}, {"State", player.own("CreateDays")[day] ? 2 : 0}, {"LeftTm", at(day)}});
    // The offer closes 45 days after the role was made, and from then on the client gets 0 in
    // place of a time.
    return {{"ActLeftTm", serverTime() < double(at(45)) ? at(45) : 0}, {"DayList", days}};
}
static Block createDayBlock("ActivityAct.CreateDayAward", createDays);
static Owed unclaimed("满月礼", [](Player& player) {
    std::vector<Award> left;
    // Pays at the one change of day that passes the end: it must lie after the start of his last
    // day and no later than the start of today. If it falls at noon of day 50 and he was last here
    // on 48, he is paid on 51. On later days his last day starts after the end, so nothing is paid
    // again.
    if (double end = player.data["CreateTime"].real() + 45 * Day; end > startOfDay(serverDay()) || end <= startOfDay(player.day()))
        return left;
    for (auto& [day, awards] : anniversaries)
        if (!player.own("CreateDays")[day]) left.insert(left.end(), awards.begin(), awards.end());
    return left;
});

static Answer createDayInfo(MSG_ID::WS_ActivityAct_GetCreateDayAward_Req, [](Player& player, const Value&) { return createDays(player); });

static Answer createDay(MSG_ID::WS_ActivityAct_CreateDayAward_Req, [](Player& player, const Value& ask) -> Value {
    Value all = createDays(player), gift = all["DayList"].find("Day", ask["Day"].num());
    if (!all["ActLeftTm"].flag()) refuse(EErrorCode::ActOpenTimeInvalid);
    // LeftTm is the moment the gift opens, so an earlier request is refused, as is a day that
    // isn't in the list.
    if (!gift || serverTime() < gift["LeftTm"].real()) refuse(EErrorCode::ActCreateDayInvalidDay);
    takeOnce(player.own("CreateDays"), gift["Day"].num(), EErrorCode::ActCreateDayInvalidState);
    player.gain(awardsOf(gift["AwardList"]));
    return {{"CreateDayAward", createDays(player)}};
});

// The pack is offered for a week from when he first comes, and sold once.
static constexpr int BeginnerGoods = 25001;

static Value beginnerPack(Player& player) {
    Value own = player.own("BeginnerPack");
    // The first look fixes the end, and later looks leave it alone. The morning call makes that
    // look, so the week runs even if he never opens the page.
    if (!own["End"]) own.set("End", int64_t(serverTime()) + 7 * Day);
    bool offered = !own["Bought"] && serverTime() < own["End"].real();
    // Goods 0 tells the client, and checkPack too, that the pack isn't to be had.
    return {{"GoodsId", offered ? BeginnerGoods : 0},
            {"EmdTm", own["End"]},
            {"IndexId", 1},
            {"AwardList", awardList(qoVipShopTable[BeginnerGoods].awardList)}};
}
static Morning firstDay([](Player& player) { beginnerPack(player); });
static Block beginnerBlock("ActivityAct.Beginner", beginnerPack);

static void checkPack(Player& player, const jxVipShopRecord& goods, double ordered) {
    if (goods.id != BeginnerGoods) return;
    // Once there is an order the end of the week no longer matters, only that the pack isn't
    // bought yet. Without one the pack must still be on offer.
    bool isForSale = ordered ? !player.own("BeginnerPack")["Bought"] : beginnerPack(player)["GoodsId"].flag();
    if (!isForSale) refuse(EErrorCode::ActOpenTimeInvalid);
}

static void deliverPack(Player& player, const jxVipShopRecord& goods) {
    if (goods.id != BeginnerGoods) return;
    // Set before the sync, so that what is sent to the client no longer offers the pack.
    player.own("BeginnerPack").set("Bought", 1);
    player.gain(goods.awardList);
    player.sync(MSG_ID::WS_ActivityAct_GetData_Req);
}
static Sale packSale{checkPack, deliverPack};

// Who recharged in the closed test gets twice its diamonds.
static Value rebate(Player& player) {
    int recharged = player.data["TestRecharge"].num();
    if (recharged <= 0) return {};
    // For a recharge of 100 that is 200 diamonds, 100 VIP experience and one item.
    return {{"AwardList", awardList({{Type::Item, 3040275, 1}})}, {"VipExp", recharged}, {"Diamond", 2 * recharged}};
}
static Block rebateBlock("ActivityAct.RebateAward", rebate);

static Answer repay(MSG_ID::WS_ActivityAct_RebateAward_Req, [](Player& player, const Value&) -> Value {
    Value due = rebate(player);
    if (!due) refuse(EErrorCode::ActRebateAwardInvalid);
    player.gain(awardsOf(due["AwardList"]));
    player.gain({{Type::VipExp, 0, due["VipExp"].num()}, {Type::Diamond, 0, due["Diamond"].num()}});
    // The recharge is itself the mark: with it gone rebate finds nothing, so a second request is
    // refused.
    player.data.remove("TestRecharge");
    return withVipLevel(player, Value::record());
});
