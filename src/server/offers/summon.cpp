// The hero summon. From Monday to Thursday all vote, the server's people too; then the elected hero can be drawn, and votes are paid back by letter.
#include "rules/common/constants.h"
#include "server/heroes/heroes.h"
#include "server/social/mail.h"
#include <algorithm>

using Type = ECommonAwardType;
static constexpr int Candidates = 4, VoteDays = 3, VoteVip = 2, FragmentsAVote = 4;

// Weeks run from Monday. Day 4, a Monday, gives 7 / 7 = 1, and so do the days up to 10; day 11
// gives 2. morningOf turns this round: week 1, day 0 is 7 - 3 = day 4, and day 3 is Thursday, day
// 7, when the voting ends.
static int thisWeek() { return (serverDay() + 3) / 7; }  // the first of all days was a Thursday
static double morningOf(int week, int day) { return startOfDay(week * 7 - 3 + day); }
static bool isVoting(int week) { return serverTime() < morningOf(week, VoteDays); }

// Four neighbours in a ring of 11, moved on by 4 each week: week 1 takes places 4 to 7, week 2
// takes 8, 9, 10 and 0. They always differ. Any change to the list also changes past weeks, and
// with them votes that are not yet paid back.
static int candidate(int week, int place) {
    constexpr int heroes[] = {2002, 1003, 3008, 4001, 2009, 1004, 3003, 4003, 2014, 1001, 3006};
    return heroes[(week * Candidates + place) % int(std::size(heroes))];
}

// Returns the week's own record, made when it is first asked for, so what vote adds to it counts
// for everybody.
static Value ballots(int week) {  // of the players, by hero
    Value all = shared("HeroSummon");
    if (!all[week]) all.set(std::to_string(week), Value::record());
    return all[week];
}

// The people vote hour by hour, for some more eagerly. By 18, no two heroes of a week come out alike.
static int votesFor(int week, int hero) {
    // The hours stop at the end of the voting. After that nothing here moves any more, and elected
    // gives the same hero whenever it is asked.
    int hours = int((std::min(serverTime(), morningOf(week, VoteDays)) - morningOf(week, 0)) / 3600);
    // From 2.0 to 3.7 votes an hour. For hero 2009 in week 1 the remainder is 6, so 72 full hours
    // bring 72 * 26 / 10 = 187, and the players' votes come on top.
    return hours * (20 + (hero * 7 + week) % 18) / 10 + ballots(week)[hero].num();
}

// On a tie the earlier place wins. The result is final only when the voting is over; before that
// it is whoever leads.
static int elected(int week) {
    int best = candidate(week, 0);
    for (int place = 1; place < Candidates; place++)
        if (votesFor(week, candidate(week, place)) > votesFor(week, best)) best = candidate(week, place);
    return best;
}

static void payBackVotes(Player& player) {
    Value own = player.data["HeroSummon"];
    int week = own["Week"].num();
    // Starts below zero, because the loop adds up all four candidates, the elected one too. With 3
    // votes for him and 5 and 2 for others, -3 + 10 leaves 7 tickets, and the 3 become 12
    // fragments.
    int hero = elected(week), lost = -own[hero].num();
    for (int place = 0; place < Candidates; place++) lost += own[candidate(week, place)].num();
    std::vector<Award> awards{{Type::HeroFrag, hero, own[hero].num() * FragmentsAVote}, {Type::VoteTicket, 0, lost}};
    std::erase_if(awards, [](const Award& award) { return award.count == 0; });
    // Without the record, settled has nothing more to wait for, so the votes are paid back only
    // once.
    player.data.remove("HeroSummon");
    sendMail(player, "神将降临",
             "本期降临的神将是" + qoHeroTable[hero].name + "。\n对他的供奉已化为神将碎片，其余供奉以云虚符返还，请主公查收。", awards);
}
// Goes by the week in which he voted and not by the present one, so somebody who returns weeks
// later still gets the right hero.
static Due
    settled([](Player& player) { return player.data["HeroSummon"] ? morningOf(player.data["HeroSummon"]["Week"].num(), VoteDays) : Never; },
            payBackVotes);

static Value summonInfo(Player& player) {
    int week = thisWeek(), total = 0;
    Value list = Value::list(), own = player.data["HeroSummon"];
    for (int place = 0; place < Candidates; place++) {
        int hero = candidate(week, place);
        total += votesFor(week, hero);
        // His own votes show only if they are of this week; an older record may still be waiting
        // for its settlement.
        list.add({{"TemplateId", hero}, {"TotalCount", votesFor(week, hero)}, {"Count", own["Week"].num() == week ? own[hero].num() : 0}});
    }
    return {{"State", isVoting(week) ? 0 : 1},
            {"TemplateId", isVoting(week) ? 0 : elected(week)},
            {"VoteCost", 1},
            {"DrawCost", 1},
            {"TotalCount", total},
            {"VoteRecord", list},
            {"VoteEtime", morningOf(week, VoteDays)},
            {"DrawEtime", morningOf(week, 7)}};
}
static Block summonBlock("ActivityAct.SummonInfo", summonInfo);

static Answer info(MSG_ID::WS_ActivityAct_GetHeroSummonInfo_Req, [](Player& player, const Value&) -> Value {
    return {{"SummonInfo", summonInfo(player)}};
});

// Votes and draws cost the same tickets, one for each.
static int payTickets(Player& player, bool ten) {
    int tickets = ten ? 10 : 1;
    player.pay({Type::VoteTicket, 0, tickets});
    return tickets;
}

static Answer vote(MSG_ID::WS_ActivityAct_HeroSummonVote_Req, [](Player& player, const Value& ask) -> Value {
    int week = thisWeek(), hero = ask["TemplateId"].num();
    if (!isVoting(week)) refuse(EErrorCode::ActHeroSummonInvalidVoteTm);
    if (!summonInfo(player)["VoteRecord"].find("TemplateId", hero)) refuse(EErrorCode::ActHeroSummonInvalidTid);
    if (player.vip() < VoteVip) refuse(EErrorCode::NotEnoughVipLevel);
    int votes = payTickets(player, ask["VoteType"].num() == HeroSummonVoteType::Ten);
    // The record holds one week only. Votes of an earlier one must have been settled and removed
    // by now, or they would be counted with the new ones.
    player.own("HeroSummon").set("Week", week);
    // Each vote is written twice: in his own record, from which it is paid back, and in the
    // ballots, which decide the election.
    for (Value record : {player.own("HeroSummon"), ballots(week)}) grow(record, std::to_string(hero), votes);
    return {{"SummonInfo", summonInfo(player)}};
});

static Answer draw(MSG_ID::WS_ActivityAct_HeroSummonDraw_Req, [](Player& player, const Value& ask) -> Value {
    int week = thisWeek(), hero = ask["TemplateId"].num();
    if (isVoting(week)) refuse(EErrorCode::ActHeroSummonInvalidDrawTm);
    if (hero != elected(week)) refuse(EErrorCode::ActHeroSummonInvalidTid);
    // Paid once, before the first draw. Each ticket is then drawn for itself and brings either 4
    // or 8 fragments of the hero or 200 Soul.
    for (int left = payTickets(player, ask["DrawType"].num() == HeroSummonDrawType::Ten); left > 0; left--)
        player.gain(luck(600) ? Award{Type::HeroFrag, hero, luck(150) ? 8 : 4} : Award{Type::Soul, 0, 200});
    return {{"SummonInfo", summonInfo(player)}};
});
