// The world boss. All players share one a day, and the people wear him down as the hours pass: on two days in three he falls before
// the end. So that he can be met at any time, this server has hours of its own, which it tells the client.
#include "rules/shop/qoVipTable.h"
#include "rules/worldmap/bossRules.h"
#include "server/heroes/heroes.h"
#include "server/host/Owed.h"
#include "server/host/Watch.h"
#include "server/host/locks.h"
#include "server/host/times.h"
#include "server/people/battles.h"
#include "server/people/fights.h"
#include "server/people/people.h"
#include "server/social/mail.h"
#include <algorithm>
#include <cmath>

// Runs one shared boss a day, whose health falls by the clock and by the players' blows, and pays
// those who hurt him. Hunt works out health, death and ranking from the time and the day's shared
// record, so nothing has to tick. Each player's fights, purchases and claim are in his own
// "WorldBoss" record, which standingOf renews when the day has changed. A fight goes through start
// and then result, which adds the blow with wound. Once the hunt is over, awards can be claimed
// after a delay, unused purchases are mailed back, and midnight mails what nobody claimed and
// drops the day.
static constexpr FightMode bossFight{"WorldBoss"};

using Type = ECommonAwardType;
using State = EWorldBossAwardState;
// AwardDelay is in seconds after the hunt's end. Crowd is how many of the people stand in the
// ranking beside the players.
static constexpr int AwardDelay = 600, Crowd = 30;

// The server reckons with these hours, and stateOf sends the same settings to the client, so the
// two agree on when he can be met.
static BossSchedule hours() {
    static const Value own = Value::parse(R"({"weekday":[1,2,3,4,5,6,7],"showStartTime":{"time":"00:00:00"},"startTime":{"time":"00:30:00"},
                                              "endTime":{"time":"23:00:00"},"showEndTime":{"time":"23:59:59"}})");
    return {own, serverZone()};
}

// Days are counted in the server's own zone. With a zone of 28800 seconds the day changes 8 hours
// before it does in UTC, and midnightOf turns a day's number back into that moment.
static int today() { return int((serverTime() + serverZone()) / Day); }
static double midnightOf(int day) { return double(day) * Day - serverZone(); }

// ---- One day's hunt

namespace {
struct Hunter {
    int id;
    double hurt;
};

// A view of one day, made anew for each use. Until wound is called, kept is what glance shows,
// which has no entries before the first blow.
struct Hunt {
    explicit Hunt(int day) : day(day), kept(glance("WorldBoss")[day]) {}
    double at(int timeOfDay) const { return midnightOf(day) + timeOfDay; }
    // Goes 96, 101, 106 in turn. At 96 the people alone leave him 4 percent, so he outlives the
    // day unless players strike him. At 106 they need 100 / 106 of the 22.5 hours and bring him
    // down at about 21:43.
    double crowdShare() const { return 96 + day % 3 * 5; }  // of his health, by the end
    double progress() const;                                // of the day's fighting, 0 to 1
    // In percent. On a day of 101, halfway through and with a Share of 10, he has 100 - 50.5 - 10
    // = 39.5 left.
    double health() const { return std::max(100 - crowdShare() * progress() - kept["Share"].real(), 0.0); }
    double falls() const;  // by the people, if nobody else strikes him
    // A recorded death goes before the reckoned one; 0 means that he lives.
    double died() const { return kept["DeadTm"].flag() ? kept["DeadTm"].real() : serverTime() >= falls() ? falls() : 0; }
    double over() const { return kept["DeadTm"].flag() ? kept["DeadTm"].real() : std::min(falls(), at(hours().end)); }
    // The start belongs to the hunt and the end doesn't. Without a boss in the settings it never
    // opens.
    bool isOpen() const { return boss() && serverTime() >= at(hours().start) && serverTime() < over(); }
    int boss() const;
    void wound(int player, double hurt, double share);
    std::vector<Hunter> ranking() const;
    int rankOf(int player) const;  // 0: he hasn't hurt him

    int day;
    Value kept;  // Share and Hurt of those who really play, and DeadTm; none before the first blow
};
}

double Hunt::falls() const {
    // The part of the fighting time that the people need for what the players leave them. With a
    // Share of 10 on a day of 96 it is 90 / 96 = 0.9375, which ends at about 21:35; without a
    // Share it is above 1 and he doesn't fall.
    double part = (100 - kept["Share"].real()) / crowdShare();
    return part > 1 ? Never : std::floor(std::lerp(at(hours().start), at(hours().end), part));
}

double Hunt::progress() const {
    // Stands still from the end of the hunt, which freezes both the health and the crowd's damage,
    // and so the ranking that awards are paid by. It leans on over and falls, so neither of those
    // may use progress or health.
    return std::clamp((std::min(serverTime(), over()) - at(hours().start)) / (hours().end - hours().start), 0.0, 1.0);
}

int Hunt::boss() const {
    Value all = bossSettings()["bossList"]["boss"];
    // The bosses take turns by day: with three in the list, day 7 gets the one at index 1. An
    // empty list gives 0, which isOpen takes for closed.
    return all.size() ? all[day % all.size()].num() : 0;
}

void Hunt::wound(int player, double hurt, double share) {
    // Both are read before Share grows. A larger Share moves falls to an earlier time, so a death
    // that the people brought about has to be fixed at the time it had before this blow.
    double dead = died(), left = health();
    Value days = shared("WorldBoss");
    if (!days[day]) days.set(std::to_string(day), {{"Share", 0}, {"Hurt", Value::record()}, {"DeadTm", 0}});
    // From here on kept is the shared record, so that what is set below stays after this object
    // has gone.
    kept = days[day];
    kept["Hurt"].set(std::to_string(player), kept["Hurt"][player].real() + hurt);
    kept.set("Share", kept["Share"].real() + share);
    // The blow kills if he was alive and it takes at least what was left. A blow that lands after
    // his death still counts as damage but doesn't move the time.
    kept.set("DeadTm", !dead && share >= left ? std::floor(serverTime()) : dead);
}

std::vector<Hunter> Hunt::ranking() const {
    constexpr double HurtPerPower = 120;  // in a whole day
    std::vector<Hunter> all;
    for (auto [id, hurt] : kept["Hurt"].fields()) all.push_back({Value(id).num(), hurt.real()});
    for (int i = 0; i < Crowd; i++) {
        // The window of people moves on by one each day and wraps round at the end.
        int person = firstPerson + (day + i) % people;
        // A strength of 5000 makes 5000 * 120 * 0.5 = 300000 halfway through the day.
        all.push_back({person, std::floor(personInfo(person)["FV"].real() * HurtPerPower * progress())});
    }
    std::erase_if(all, [](auto& hunter) { return hunter.hurt <= 0; });
    // The sort is stable and the players were put in first, so at equal damage a player stands
    // before one of the crowd.
    std::ranges::stable_sort(all, std::greater(), &Hunter::hurt);
    return all;
}

int Hunt::rankOf(int player) const {
    if (kept["Hurt"][player].real() <= 0) return 0;
    auto all = ranking();
    // The search can't miss, because ranking keeps whoever has damage above 0 and the line above
    // has sent the others away.
    return int(std::ranges::find(all, player, &Hunter::id) - all.begin()) + 1;
}

static std::vector<Award> awardsFor(const Hunt& hunt, int player) {
    int rank = hunt.rankOf(player);
    std::vector<Award> awards = getRankAward(rank);
    // The award for the kill goes to everybody who hurt him, not just to the one who struck last.
    if (rank && hunt.died())
        for (auto& award : bossAward("killBossAward")) awards.push_back(award);
    return awards;
}

// ---- A player's part in it

// His inspiration lasts for the day's boss. Once he has fought with it, it isn't paid back.
enum Inspiration { Fresh = 1, Proven };

static int mostFights() { return bossSettings()["fightCount"].num(); }

static Value standingOf(Player& player) {
    Value own = player.data["WorldBoss"];
    // The new record has no Inspired, Paid or Claimed, so yesterday's purchases and claim don't
    // carry over.
    if (own["Day"].num() < today())
        player.data.set("WorldBoss", own = {{"Day", today()}, {"FightCount", mostFights()}, {"FightCntCD", 0}, {"BuyCount", 0}});
    return own;
}

// The clock runs only while fights are below the most that grow back. With a most of 5, going from
// 3 to 4 sets it to nextAt, and going from 4 to 5 stops it with 0.
static void addFight(Value own, double nextAt) {
    grow(own, "FightCount");
    own.set("FightCntCD", own["FightCount"].num() < mostFights() ? nextAt : 0);
}
static double restedAt() { return std::floor(serverTime()) + bossSettings()["fightCountCD"].num(); }

static Due rested(  // a fight that he has used grows back within an hour
    [](Player& player) {
        Value own = player.data["WorldBoss"];
        return own && own["FightCount"].num() < mostFights() ? own["FightCntCD"].real() : Never;
    },
    [](Player& player) { addFight(player.data["WorldBoss"], restedAt()); });

// Start enters the same sum in SpendDiamond with a plus when the fight is begun, which makes up
// for the minus here.
static void payAhead(Player& player, int diamonds) {  // counts as spent once he has fought for it
    player.pay({Type::Diamond, 0, diamonds});
    player.did("SpendDiamond", -diamonds);
}

// What he has paid for fights that he hasn't fought yet, the latest last: those that he had for nothing go first.
static void payForFight(Player& player, Value own, int diamonds) {
    payAhead(player, diamonds);
    if (!own["Paid"]) own.set("Paid", Value::list());
    own["Paid"].add(diamonds);
}

// The boss may fall while he stands in the line-up.
static Due unused(
    [](Player& player) {
        Value own = player.data["WorldBoss"];
        // Asks for the hunt of the day in his record, not for today's, so purchases from a day
        // that has passed still come due.
        return own["Inspired"].num() == Fresh || own["Paid"].size() ? Hunt(own["Day"].num()).over() : Never;
    },
    [](Player& player) {
        Value own = player.data["WorldBoss"];
        int diamonds = own["Inspired"].num() == Fresh ? bossSettings()["InspireCostDiamond"].num() : 0;
        for (Value price : own["Paid"]) diamonds += price.num();
        // Without their removal this would stay due and the same diamonds would be sent again.
        for (auto* bought : {"Inspired", "Paid"}) own.remove(bought);
        sendMail(player, "世界首领费用返还", "世界首领已经离去。主公尚未用上的鼓舞与挑战次数，所费钻石如数奉还。",
                 {{Type::Diamond, 0, diamonds}});
    });

// What hunters haven't claimed by midnight comes with a letter, whether they are there or not.
static void payUnclaimed(const Hunt& hunt) {
    for (auto [id, hurt] : hunt.kept["Hurt"].fields()) {
        auto hunter = playerOf(Value(id).num());
        Value own = hunter->data["WorldBoss"];
        // Passes over a hunter who has claimed, or whose record has already been renewed for
        // another day.
        if (own["Day"].num() != hunt.day || own["Claimed"]) continue;
        if (auto awards = awardsFor(hunt, hunter->id()); !awards.empty())
            sendMail(*hunter, "世界首领奖励", "主公讨伐世界首领有功，尚未领取的奖励在此奉上。", awards);
    }
}

static Due midnight(
    [](Player& player) {
        double next = player.data["WorldBoss"]["Day"].num() < today() ? midnightOf(today()) : Never;
        // A kept day falls due at its own end, even for a player whose own record needs nothing.
        for (auto [day, hunt] : glance("WorldBoss").fields()) next = std::min(next, midnightOf(Value(day).num() + 1));
        return next;
    },
    [](Player& player) {
        Value days = shared("WorldBoss");
        // The first player to get here pays for all hunters. Removing the day keeps the next one
        // from sending the letters again.
        if (std::string last = std::to_string(today() - 1); days[last]) {
            payUnclaimed(Hunt(today() - 1));
            days.remove(last);
        }
        // Comes last, because payUnclaimed reads yesterday's record of this player too, and this
        // replaces it.
        standingOf(player);
    });

static State awardState(Player& player, const Hunt& hunt) {
    // 0 means that there is nothing to claim: he hasn't hurt the boss, or the hunt still goes on.
    if (hunt.kept["Hurt"][player.id()].real() <= 0 || hunt.isOpen()) return 0;
    if (standingOf(player)["Claimed"]) return State::HasDone;
    // A boss who falls at 21:43:35 can be claimed for from 21:53:35.
    return serverTime() < hunt.over() + AwardDelay ? State::InCD : hunt.died() ? State::DeadAndPartInAward : State::OnlyPartInAward;
}

static Value stateOf(Player& player) {
    Hunt hunt(today());
    Value own = standingOf(player);
    Value self = {
        {"Rank", hunt.rankOf(player.id())}, {"HurtHp", hunt.kept["Hurt"][player.id()].real()}, {"AwardState", awardState(player, hunt)}};
    for (auto* field : {"FightCount", "FightCntCD", "BuyCount"}) self.set(field, own[field]);
    Value boss = {{"BossId", hunt.boss()},
                  {"HpPercent", hunt.died() ? 0 : std::ceil(hunt.health() * 100) / 100},
                  {"DeadTm", hunt.died()},
                  {"AwardTm", AwardDelay},
                  {"Schedule", hours().settings}};
    return {{"BossInfo", boss}, {"SelfInfo", self}, {"BuffList", own["Inspired"] ? bossSettings()["buffList"] : Value::list()}};
}

static Value hunting(Player& player) {  // his standing, while he may fight
    requireOpen(player, EFuncType::WorldBoss);
    if (!Hunt(today()).isOpen()) refuse(EErrorCode::NotOpen);
    return standingOf(player);
}

static Answer info(MSG_ID::WS_WorldBoss_GetInfo_Req, [](Player& player, const Value&) { return stateOf(player); });
static Value stateForHunter(Player& player) {
    requireOpen(player, EFuncType::WorldBoss);
    return stateOf(player);
}
// HpPercent and Rank move with the people's progress, without any request from the player.
static Watch watched({.fetch = MSG_ID::WS_WorldBoss_GetInfo_Req,
                      .view = stateForHunter,
                      .toldBy = {"WS_WorldBoss_"},
                      .clocks = {"HpPercent", "Rank"},
                      .pace = Watch::FromArrival});

static Answer inspire(MSG_ID::WS_WorldBoss_Inspire_Req, [](Player& player, const Value&) -> Value {
    Value own = hunting(player);
    // Asking again costs nothing and just tells the state.
    if (!own["Inspired"]) {
        payAhead(player, bossSettings()["InspireCostDiamond"].num());
        own.set("Inspired", Fresh);
    }
    return stateOf(player);
});

static Answer buy(MSG_ID::WS_WorldBoss_BuyFightTimes_Req, [](Player& player, const Value&) -> Value {
    Value own = hunting(player);
    if (own["BuyCount"].num() >= qoVipTable[player.vip()].worldBoss) refuse(EErrorCode::NotEnoughCount);
    // The price goes by the purchases made before this one, so it is taken before BuyCount grows.
    payForFight(player, own, bossFightPrice(own["BuyCount"].num()));
    grow(own, "BuyCount");
    // A bought fight leaves the running clock as it is, and may lift the count above what grows
    // back.
    addFight(own, own["FightCntCD"].real());
    return stateOf(player);
});

static Answer hurry(MSG_ID::WS_WorldBoss_ClearCD_Req, [](Player& player, const Value&) -> Value {
    Value own = hunting(player);
    if (!own["FightCntCD"].flag()) refuse(EErrorCode::ConditionNotMet);
    payForFight(player, own, bossSettings()["clearCDCostDiamond"].num());
    // The wait that was paid off gives its fight now, and the next one starts a full wait from
    // this moment.
    addFight(own, restedAt());
    return stateOf(player);
});

static Answer start(MSG_ID::WS_WorldBoss_StartFight_Req, [](Player& player, const Value&) -> Value {
    Value own = hunting(player), troop = lineup(player);
    if (own["FightCount"].num() <= 0) refuse(EErrorCode::NotEnoughCount);
    if (own["Inspired"]) {
        for (Value buff : bossSettings()["buffList"]) troop["BuffList"].add(buff["id"]);
        // Paid for with diamonds just once: the first fight books them as spent and marks them
        // Proven. Later fights of the day still get the buffs.
        if (own["Inspired"].num() == Fresh) player.did("SpendDiamond", bossSettings()["InspireCostDiamond"].num());
        own.set("Inspired", Proven);
    }
    Value order = battle(player, {troop}, {wave({{.templateId = Hunt(today()).boss(), .level = player.level(), .cell = 5, .boss = true}})});
    grow(own, "FightCount", -1);
    // A clock that runs already isn't put back. With a most of 5, going from 7 bought fights to 6
    // starts none.
    if (!own["FightCntCD"].flag() && own["FightCount"].num() < mostFights()) own.set("FightCntCD", restedAt());
    // With 3 fights of which 2 are paid, the first fight leaves 2 and books nothing. The second
    // leaves 1, so the oldest price is booked as spent and can't be refunded any more.
    if (own["Paid"].size() > own["FightCount"].num()) {
        player.did("SpendDiamond", own["Paid"][0].num());
        own["Paid"].remove(0);
    }
    bossFight.open(player, order, {{"Day", today()}});
    return bossFight.tellAgain(player, {{"BattleInfo", order}, {"SelfInfo", stateOf(player)["SelfInfo"]}});
});

// A fight that began in time counts, however late it ends. One that outlasts the day still pays, but hurts nobody.
static Answer result(MSG_ID::WS_WorldBoss_FightResult_Req, [](Player& player, const Value& ask) -> Value {
    bool isOfToday = bossFight.close(player, ask)["Day"].num() == today();
    player.gain(bossAward("partakeAward"));
    player.did("WorldBoss");
    // Damage and percentage come with the request and are held within bounds, so that a negative
    // number can't heal him and one blow takes no more than his whole health.
    if (!isOfToday) tellItCameLate(player, "世界首领");
    else Hunt(today()).wound(player.id(), std::clamp(ask["HurtHp"].real(), 0.0, 1e12), std::clamp(ask["HpPercent"].real(), 0.0, 100.0));
    Value told = stateOf(player);
    told.set("AwardList", awardList(bossAward("partakeAward")));
    return told;
});

static Answer ranks(MSG_ID::WS_WorldBoss_DamageRank_Req, [](Player& player, const Value&) -> Value {
    Hunt hunt(today());
    Value list = Value::list();
    for (auto [id, hurt] : hunt.ranking()) {
        // The ranking mixes players with the people. An id without a player gets its face and name
        // from personInfo.
        Ref<Player> real = playerOf(id);
        Value all = real ? real->data["BaseInfo"] : personInfo(id), shown = Value::record();
        for (auto* field : {"HeadId", "HeadBorderId", "RoleName", "Level", "VipLevel"}) shown.set(field, all[field]);
        list.add({{"HurtHp", hurt}, {"PlayerInfo", shown}});
    }
    return {{"SelfRank", hunt.rankOf(player.id())}, {"SelfHurtHp", hunt.kept["Hurt"][player.id()].real()}, {"RankList", list}};
});

static Answer claim(MSG_ID::WS_WorldBoss_GetAward_Req, [](Player& player, const Value&) -> Value {
    Hunt hunt(today());
    State state = awardState(player, hunt);
    if (state == State::HasDone) refuse(EErrorCode::AwardAlreadyGain);
    if (state != State::OnlyPartInAward && state != State::DeadAndPartInAward) refuse(EErrorCode::ConditionNotMet);
    // Marked as claimed before the gain; awardState and payUnclaimed both go by this mark.
    standingOf(player).set("Claimed", 1);
    player.gain(awardsFor(hunt, player.id()));
    return stateOf(player);
});
