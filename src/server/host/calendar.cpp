/*
 * Works out from the calendar's plans which activities run for a player at this moment, and keeps
 * what he has done in each. Nearly everything goes through running(): it finds each plan's period,
 * closes the run that went before, and hands out an Activity whose kept and today records are the
 * player's own, so that writing to them is saving. The Showing registered for a plan's kind adds
 * the player's side to what clients see, and names the awards he has left untaken. Nothing runs
 * until the player has an "Activities" record.
 */
#include "calendar.h"
#include "rules/common/constants.h"
#include "rules/common/keyed.h"
#include "rules/gmactivity/tiers.h"
#include "server/heroes/heroes.h"
#include "server/host/Owed.h"
#include "server/host/Watch.h"
#include <algorithm>
#include <chrono>
#include <fmt/core.h>
#include <optional>

namespace server {

static const Value& calendar() { return keyed("config/activity/gmCalendar"); }

Value planSelling(int goods) {
    for (Value plan : calendar())
        if (plan["Record"]["GoodsId"].num() == goods) return plan;
    return {};
}

// ---- When they run

namespace {
struct Period {
    int number;
    double start, end;
};
}

static double morningOf(std::chrono::sys_days day) { return startOfDay(int(day.time_since_epoch().count())); }

// Gives the run that a plan is in now, or nothing between two runs. The spans of a plan have to
// stand in order of time, since the first that isn't over decides.
static std::optional<Period> periodOf(const Value& plan, const Player& player) {
    using namespace std::chrono;
    // A plan without days has one run, number 0, that never ends.
    if (!plan["Days"]) return Period{0, 0, 0};
    bool early = player.data["Celebrates"].flag();  // the next one has begun as soon as the last was over
    double now = player.moment();
    year_month_day today{sys_days(days(player.day()))};
    double lastEnd = 0;
    // Last month is looked at for the end of its last run, which is where an early one starts.
    // Next month is needed when all the spans of this month are over.
    for (int shift = -1; shift <= 1; shift++) {
        year_month month = today.year() / today.month() + months(shift);
        // Numbers the runs so that each month has five of its own: June 2025 starts at (25 * 12 +
        // 6) * 5 = 1530 and July at 1535. A sixth span in a month would take the number of the
        // next month's first. The largest, 6004, still fits the four digits that running() leaves
        // for it.
        int number = (int(month.year()) % 100 * 12 + int(unsigned(month.month()))) * 5;
        for (Value span : plan["Days"]) {
            // A span that ends on the 31st ends with the last day of a shorter month. The final
            // day belongs to the run, which is over on the morning after it.
            sys_days first = month / span[0].num(), final = std::min(sys_days(month / span[1].num()), sys_days(month / last));
            Period period{number++, morningOf(first), morningOf(final + days(1))};
            if (period.end <= now) lastEnd = period.end;
            else if (early && plan["Kind"].text() != "Notice") {
                period.start = lastEnd;
                return period;
            } else return period.start <= now ? std::optional(period) : std::nullopt;
        }
    }
    return {};
}

// Gives the record under that id, made when it is first asked for. What is returned is the one
// inside all, so the caller's changes stay there.
static Value within(Value all, int id) {
    if (!all[id]) all.set(std::to_string(id), Value::record());
    return all[id];
}

static bool isDaily(const Value& plan) { return plan["Daily"].flag(); }

// Null for a kind that has registered no Showing, which every caller has to allow for.
static const Showing* showingOf(const Value& plan) {
    for (auto* showing = Showing::first; showing; showing = showing->next)
        if (showing->kind == plan["Kind"].text()) return showing;
    return nullptr;
}

static std::vector<Award> leftIn(Player& player, const Activity& act) {
    auto* showing = showingOf(act.plan);
    return showing && showing->leaves ? showing->leaves(player, act) : std::vector<Award>();
}

// What is kept of a plan's last run goes when that is over.
static void closeOld(Player& player, const Value& plan, int runningId) {
    // An id of 0, which running() passes when the plan has no period now, matches no run that was
    // kept, so an ended run is closed even if no other follows.
    Value all = player.own("Activities"), kept = all[plan["Id"].num()];
    if (!kept || kept["ActId"].num() == runningId) return;
    // The plan's period has moved on by now, so the run is rebuilt from the id and times that
    // running() stored with it. Its record for today is empty.
    Activity over{plan, kept["ActId"].num(), kept["Start"].real(), kept["End"].real(), kept, Value::record()};
    // The kind's own close comes before its untaken awards are gathered, so they reflect whatever
    // it has changed. The record goes last, as both still read it.
    if (auto* showing = showingOf(plan); showing && showing->close) showing->close(player, over);
    if (!isDaily(plan))
        sendOwed(player, plan["Title"].text() + "未领奖励", "活动已经结束。主公尚未领取的奖励，在此奉上。", leftIn(player, over));
    all.remove(plan["Id"].text());
}

static Owed daily("限时活动", [](Player& player) {
    std::vector<Award> all;
    for (auto& act : running(player)) {
        if (!isDaily(act.plan)) continue;
        auto left = leftIn(player, act);
        all.insert(all.end(), left.begin(), left.end());
    }
    return all;
});

std::vector<Activity> running(Player& player, std::string_view kind) {
    std::vector<Activity> all;
    // The record is made when the ActivityGm block is first shown, so until then this returns
    // nothing and starts no run.
    if (!player.data["Activities"]) return all;
    for (Value plan : calendar()) {
        if (!kind.empty() && plan["Kind"].text() != kind) continue;
        auto period = periodOf(plan, player);
        // The plan's id stands before the run's number: plan 12 in run 1530 is 121530, and each
        // run of a plan has another id.
        int id = period ? plan["Id"].num() * 10000 + period->number : 0;
        // This has to come before the lines that store the new ActId and times in the same record,
        // or the old run could no longer be told from the new one and its untaken awards would be
        // lost.
        closeOld(player, plan, id);
        if (!period) continue;
        Value kept = within(player.own("Activities"), plan["Id"].num());
        kept.set("ActId", id);
        kept.set("Start", period->start);
        kept.set("End", period->end);
        // The record for today lies under the run's id and not the plan's, so a run that starts on
        // the day when another ended doesn't take over its counts.
        all.push_back({plan, id, period->start, period->end, kept, within(player.today("Activities"), id)});
    }
    return all;
}

static Morning changes([](Player& player) {  // they begin and end with one, and some draw something for each day
    for (auto& act : running(player)) recordOf(player, act);
});

bool runs(Player& player, std::string_view kind) { return !running(player, kind).empty(); }

static bool isSingle(std::string_view kind) { return kind.starts_with("Fund"); }

// Kinds that begin with "Fund" are taken to have a single run, and the ActId in the request isn't
// looked at. For the others the id of an earlier run is refused.
Activity asked(Player& player, std::string_view kind, const Value& ask) {
    for (auto& act : running(player, kind))
        if (isSingle(kind) || act.id == ask["ActId"].num()) return act;
    refuse(EErrorCode::ActOpenTimeInvalid);
}

// ---- As clients see them

static Value dateOf(double time) {
    using namespace std::chrono;
    if (!time) return 0;
    // The zone is added first, so that plain division gives the local day and hour: 1700000000 in
    // a zone of 28800 seconds becomes "2023-11-15 06:13:00". The seconds are always written as 00.
    int64_t local = int64_t(time) + serverZone();
    year_month_day date{sys_days(days(local / 86400))};
    return fmt::format("{}-{:02}-{:02} {:02}:{:02}:00", int(date.year()), unsigned(date.month()), unsigned(date.day()), local / 3600 % 24,
                       local / 60 % 60);
}

Value baseInfoOf(const Value& plan, double start, double end) {
    return {{"Title", plan["Title"]}, {"Content", plan["Content"]}, {"ShowStartTm", start}, {"ShowEndTm", end}, {"ActStartTm", start},
            {"ActEndTm", end},        {"ActStart", dateOf(start)},  {"ActEnd", dateOf(end)}};
}

std::vector<Award> planned(const Value& awards) {
    std::vector<Award> all;
    for (Value award : awards) all.push_back({award[0].num(), award[1].num(), award[2].num()});
    return all;
}

std::vector<Award> waitingIn(const Value& steps) {
    std::vector<Award> all;
    for (Value step : steps)
        if (step["State"].num() == ETierState::Waits)
            for (auto& award : awardsOf(step["AwardList"])) all.push_back(award);
    return all;
}

// A copy, with its lists of awards spelled out.
static Value spelled(const Value& part) {
    // A list whose first item is a list is read as awards of type, id and count, so a plan's
    // Record can't hold lists of lists for anything else.
    if (part.isList() && part[0].isList()) return awardList(planned(part));
    Value copy = part.isList() ? Value::list() : part.isRecord() ? Value::record() : part;
    if (part.isList())
        for (Value item : part) copy.add(spelled(item));
    else
        for (auto [name, value] : part.fields()) copy.set(name, spelled(value));
    return copy;
}

Value recordOf(Player& player, const Activity& act) {
    // The copy is what lets the lines below and the Showing write into the record, as the plan is
    // shared by all players.
    Value info = baseInfoOf(act.plan, act.start, act.end), record = spelled(act.record());
    // Notices consist of their base info alone, without an ActId or anything of the player's.
    if (act.plan["Kind"].text() == "Notice") return info;
    record.set("ActId", act.id);
    record.set("GmBaseInfo", info);
    if (auto* showing = showingOf(act.plan)) showing->add(player, act, record);
    return record;
}

static Value recordsOf(Player& player, std::string_view kind) {
    Value all = Value::record();
    for (auto& act : running(player, kind)) {
        std::string name = act.plan["Kind"].text();
        // Clients get a single record for a Fund kind and a list of records for the others.
        if (!all[name]) all.set(name, isSingle(name) ? recordOf(player, act) : Value::list());
        if (!isSingle(name)) all[name].add(recordOf(player, act));
    }
    return all;
}

Value told(Player& player, std::string_view kind) {
    Value records = recordsOf(player, kind)[kind];
    return {{kind, records ? records : Value::list()}};
}

static Block activities("ActivityGm", [](Player& player) {
    player.own("Activities");
    return recordsOf(player, {});
});
static Answer getData(MSG_ID::WS_ActivityGm_GetData_Req, [](Player& player, const Value&) { return player.show("ActivityGm"); });
static Watch watched({.fetch = MSG_ID::WS_ActivityGm_GetData_Req,
                      .toldBy = {"WS_ActivityGm_", "WS_Login_GameComplete"},
                      .clocks = {"Subject"},
                      .pace = Watch::FromArrival});

// ---- What they bring

int drawFrom(const Value& pool) {
    int whole = 0, place = 0;
    for (Value prize : pool) whole += prize[3].num();
    if (whole <= 0) refuse(EErrorCode::NotOpen);
    // Walks along the weights until the roll is used up. With weights 50, 30 and 20, a roll of 50
    // stops at place 0, 60 leaves 10 and stops at place 1, and 100 reaches place 2. The check
    // above also keeps this from running past an empty pool.
    for (int left = roll(1, whole); (left -= pool[place][3].num()) > 0;) place++;
    return place;
}

void doubleDrop(Player& player, EActDoubleDropType mode, std::vector<Award>& spoils) {
    // Several runs of the same mode still double only once.
    if (std::ranges::none_of(running(player, "DoubleDrop"), [&](auto& act) { return act.record()["Type"].num() == mode; })) return;
    for (auto& award : spoils) award.count *= 2;
}

void addDrops(Player& player, std::vector<Award>& spoils) {
    for (auto& act : running(player))
        for (Value drop : act.plan["Drops"]) {  // an item, how many, and its chance per mille
            if (!luck(drop[2].num())) continue;
            spoils.push_back({ECommonAwardType::Item, drop[0].num(), drop[1].num()});
            // What has dropped is counted in the run's record, which closeOld removes with the
            // run.
            grow(act.kept, "Dropped", drop[1].num());
        }
}

// Reads the calendar itself and not running(), so asking opens or closes no run of the player's.
double dropsUntil(Player& player, int item) {
    for (Value plan : calendar())
        for (Value drop : plan["Drops"])
            if (auto period = drop[0].num() == item ? periodOf(plan, player) : std::nullopt) return period->end;
    return 0;
}

void celebrate(Player& player) {
    // Both lines have to come before running(): the flag makes periodOf let the next run begin
    // early, and without the record nothing would run.
    player.data.set("Celebrates", true);
    player.own("Activities");
    for (Activity act : running(player)) {
        for (auto [name, value] : act.plan["Sample"].fields()) act.kept.set(name, value);
        // The factor grows with the place in the list: the first drop comes 3 * 4 = 12 times over,
        // the second 16 and the third 20 times.
        int count = 3;
        for (Value drop : act.plan["Drops"]) player.gain({ECommonAwardType::Item, drop[0].num(), drop[1].num() * (count++ % 7) * 4});
    }
}

}
