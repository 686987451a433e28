// The war of all servers. Score from matches leads to a dan race, three wins of its five to the next grade, and the last grade to
// the ladder, on which the strongest people stand until players take their places. A season lasts eight weeks.
#include "cross.h"
#include "rules/common/keyed.h"
#include "rules/common/usable.h"
#include "rules/cross/qoCrossServerTables.h"
#include "rules/office/qoOfficeTable.h"
#include "rules/shop/qoVipTable.h"
#include "server/heroes/boxes.h"
#include "server/heroes/heroes.h"
#include "server/heroes/office.h"
#include "server/host/Arrival.h"
#include "server/host/Owed.h"
#include "server/host/Watch.h"
#include "server/host/areas.h"
#include "server/host/locks.h"
#include "server/legion/legionDispute.h"
#include "server/people/battles.h"
#include "server/people/duels.h"
#include "server/people/fights.h"
#include "server/people/others.h"
#include "server/social/mail.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>

// Two records carry the war's state: a shared one with calendar, ladder, history and claims on
// places, and a player's own "CrossServer" record with phase, grade, score and counts. war() and
// standingOf() bring them up to date before handing them out, so code that acts on them goes
// through these two. A ranked fight starts after mustBeIn has checked the phase, and its result
// closes the fight, moves score, bouts or ladder, and ends in finish(), which pays and shows the
// new standing. The time at which a fight began decides its season, so a late result still pays
// but moves nothing. Friendly fights stay outside all this.
static constexpr FightMode matchFight{"CrossMatch", EBattleType::CrossServerMatch};
static constexpr FightMode appointedFight{"CrossCombat", EBattleType::CrossServerCombat};
static constexpr FightMode danFight{"CrossDanRace", EBattleType::CrossServerDanRace};
static constexpr FightMode ladderFight{"CrossLadder", EBattleType::CrossServerLadder};
static constexpr FightMode friendlyFight{.name = "CrossCommon", .versus = true};

using Phase = ECrossServerFightType;
using Bout = ECrossServerDanRaceState;
// Time is counted in halves of 28 days because the first seasons lasted only one half. candidates
// is both the length of the offered list and the smallest group that drawRivals picks from.
static constexpr int day = 86400, halfSeason = 28 * day, seasonBreak = 2 * 3600, seasonsBefore = 3, leadersShown = 20, candidates = 4;

static Value setting(const char* key) { return keyed("config/crossServer/crossServerBase")[key]; }
// Buying beyond the end of the list goes on at its last price: with prices 10, 20, 50 the first
// costs 10 and the fourth still 50. The list needs at least one price.
static int priceAt(const Value& prices, int bought) { return prices[std::min(bought, prices.size() - 1)].num(); }
static const qoDanGradingRecord& lastGrade() { return lastRow(qoDanGradingTable, "config/crossServer/danGrading"); }
// Clamps to the grades that exist, 1 up to the last, so a level worked out from an office can be
// used as a table key.
static int gradeNear(int level) { return std::max(std::min(level, lastGrade().level), 1); }

// ---- Players as the lists show them

int server::homeServerOf(int player) {
    if (!isPerson(player)) return playerOf(player)->data["ServerId"].num();
    // People get their server from their id, so it stays the same wherever they are shown. One who
    // would fall on this server moves to the next, wrapping at the end: with ten areas and this
    // server the tenth, area 10 becomes 10 % 10 + 1 = 1.
    int area = 1 + player % areaCount;
    return area == currentServer() ? area % areaCount + 1 : area;
}

static Value summaryAcross(int id) {
    int area = homeServerOf(id);
    Value info = isPerson(id) ? strangerInfo(id) : tipsOf(id);
    if (isPerson(id)) info.set("LegionName", championOf(area));
    info.set("ServerId", area);
    info.set("ServerName", areaName(area));
    return info;
}

// own may lack fields, which then count as 0. The best offices are raised to the present one here,
// so the view is right even if the record has not been updated yet.
static Value careerOf(const Value& own, int office, int rank) {
    return {{"OfficeId", office},
            {"OfficeQuality", qoOfficeTable[office].quality},
            {"LadderRank", rank},
            {"Score", own["Score"].num()},
            {"DanGrading", own["DanGrading"].num()},
            {"BestOfficeId", std::max(own["BestOfficeId"].num(), office)},
            {"HistoryBestOfficeId", std::max(own["HistoryBestOfficeId"].num(), office)},
            {"FightCount", own["FightCount"].num()},
            {"FightWinCount", own["FightWinCount"].num()}};
}

static Value entryOf(int id, int office, int rank) {
    // People keep no record of fights, so theirs is worked out from office and id and comes out
    // the same at each look. Office 1005 and id 20 give 5 * 9 + 260 % 40 = 65 fights, of which 55
    // percent are won, rounded down to 35.
    int fights = office % 100 * 9 + id * 13 % 40;
    Value past = isPerson(id) ? Value{{"FightCount", fights}, {"FightWinCount", fights * (55 + id * 7 % 35) / 100}}
                              : playerOf(id)->data["CrossServer"];
    return {{"Rank", rank},
            {"PlayerBaseInfo", summaryAcross(id)},
            {"PlayerAchieveInfo", careerOf(past, office, rank)},
            {"PlayerHeroList", heroesOf(id)}};
}

// Sorts ascending by what order makes of the power, so a negated power puts the strongest first.
// Equal weights fall back to the lower id, which keeps the result repeatable.
static std::vector<int> peopleBy(const Function<double(double power)>& order) {
    std::vector<std::pair<double, int>> weighed;
    for (int id = firstPerson; id < firstPerson + people; id++) weighed.emplace_back(order(personInfo(id)["FV"].real()), id);
    std::ranges::stable_sort(weighed);
    std::vector<int> ids;
    for (auto [weight, id] : weighed) ids.push_back(id);
    return ids;
}

// ---- Seasons

static Value freshLadder(int season) {  // the strongest, among whom another one leads each time
    auto ids = peopleBy([](double power) { return -power; });
    // Turns only the first seven, by a step that differs from one season to the next. Season 4
    // gives 8 % 7 = 1, so the second strongest leads and the strongest drops to seventh; season 5
    // gives 3.
    std::rotate(ids.begin(), ids.begin() + season * 2 % 7, ids.begin() + 7);
    Value ladder = Value::list();
    // Rows whose rank has no person to fill it are left out. Elsewhere a place's position in the
    // list is taken as its rank less one, so the rows have to run from rank 1 without gaps.
    static const auto places = usableRows<qoLadderRecord>(qoLadderTable, "config/crossServer/ladder", [](auto& place) {
        return place.rank > 0 && place.rank <= people;
    });
    for (auto* place : places) ladder.add({{"Id", ids[size_t(place->rank - 1)]}});
    return ladder;
}

static Value entriesOf(const Value& ladder, int count) {
    Value list = Value::list();
    // Stops at the end of a short ladder. The office shown is that of the place, not one that the
    // holder carries with him.
    for (int rank = 1; rank <= std::min(count, ladder.size()); rank++)
        list.add(entryOf(ladder[rank - 1]["Id"].num(), qoLadderTable[rank].officeId, rank));
    return list;
}

static double epochOf(const Value& all) {  // a morning, so that no season ends while most people play
    return startOfDay(World::here->time().dayOf(all["Epoch"].whole()));
}

static Value calendar() {
    Value all = sharedByAll("CrossServer");
    // A new world is dated 93 days back, three half-length seasons and nine days. It therefore
    // opens in its fourth season, and war() fills the history with the three before it.
    if (!all["Epoch"]) all.set("Epoch", std::floor(serverTime()) - seasonsBefore * halfSeason - 9 * day);
    // Once all seasons were half as long. The one that ran when that changed still ends as it was announced.
    if (!all["ShortSeasons"]) all.set("ShortSeasons", int((serverTime() - epochOf(all)) / halfSeason) + 1);
    return all;
}

// For the date functions, which war() itself calls: they can't go through war() without calling
// each other endlessly. It falls back to calendar() only while the dates have not been set.
static Value known() {
    Value all = glanceByAll("CrossServer");
    return all["ShortSeasons"] ? all : calendar();
}

// it begins with the break before it
static int seasonAt(double time) {
    // A time before the epoch counts as its first half and so belongs to season 1.
    int halves = std::max(int((time - epochOf(known())) / halfSeason), 0);
    // Short seasons take one half and later ones two. With four short ones, halves 0 to 3 are
    // seasons 1 to 4, halves 4 and 5 are both season 5, and half 6 gives (6 + 4) / 2 + 1 = 6.
    return (halves + std::min(halves, known()["ShortSeasons"].num())) / 2 + 1;
}
static int season() { return seasonAt(serverTime()); }
static double endOf(int number) {
    // The reverse of seasonAt, and the two must be changed together. With four short seasons,
    // season 4 ends four halves after the epoch, season 5 after six and season 6 after eight;
    // number 0 gives the epoch itself.
    return epochOf(known()) + double(number + std::max(number - known()["ShortSeasons"].num(), 0)) * halfSeason;
}
static double seasonEnd() { return endOf(season()); }
// The break is taken from the new season: its number already counts, but mustBeIn lets nobody
// fight until these two hours are over.
static double seasonStart() { return endOf(season() - 1) + seasonBreak; }

static Value war() {  // of the season that it is
    Value all = calendar();
    if (!all["History"]) all.set("History", Value::list());
    // This must come before the change of season below. Seasons end at the start of a day, so on
    // the first morning the final ladder of the old season is copied here before a fresh one
    // replaces it.
    if (all["Yesterday"]["Day"].num() < serverDay()) {  // whatever asks first in the morning finds the ladder as the evening left it
        Value ids = Value::list();
        // Builds new records instead of keeping the ladder's own, because takePlace changes those
        // in place and yesterday's order has to stay as it was.
        for (Value place : all["Ladder"] ? all["Ladder"] : freshLadder(season())) ids.add({{"Id", place["Id"]}});
        all.set("Yesterday", {{"Day", serverDay()}, {"Ladder", ids}});
    }
    // Goes through each season missed, not just the latest, so the history has no holes if nothing
    // asked for a long time. A new world starts from Season 0 and finds no ladder to record on the
    // first round.
    for (int next = all["Season"].num() + 1; next <= season(); next++) {
        // Stores the finished entries of the first three, not their ids, so the history goes on
        // showing their offices and heroes as they were at that time.
        if (all["Ladder"]) all["History"].add({{"Id", next - 1}, {"Best", entriesOf(all["Ladder"], 3)}});
        all.set("Ladder", freshLadder(next));
        all.set("Season", next);
    }
    if (all["Worship"]["Day"].num() < serverDay()) all.set("Worship", {{"Day", serverDay()}, {"Count", roll(20, 90)}});
    return all;
}

static Due events(
    [](Player&) {
        // Reads without war(), since working out when something is due must not already do it.
        // With no season stored the answer is 0, a time long past, so war() is due at once.
        Value all = glanceByAll("CrossServer");
        if (!all["Season"]) return 0.0;
        // If today's copy has been made this is the next morning, otherwise the start of today,
        // which has passed. The end of the stored season is the other moment at which war() has
        // work.
        double morning = startOfDay(std::max(all["Yesterday"]["Day"].num() + 1, serverDay()));
        return std::min(morning, endOf(all["Season"].num()));
    },
    [](Player&) { war(); });

static int idAt(int rank) { return war()["Ladder"][rank - 1]["Id"].num(); }

static int rankIn(const Value& ladder, int id) {
    for (int i = 0; i < ladder.size(); i++)
        if (ladder[i]["Id"].num() == id) return i + 1;
    // 0 means not on the ladder. Callers use it as false, and entryOf is given the same 0 for
    // rivals who hold no place.
    return 0;
}

static int rankOf(int id) { return rankIn(war()["Ladder"], id); }
static Value yesterday() { return war()["Yesterday"]["Ladder"]; }  // by which leaders are worshipped

static Value baseInfo(Player& player) {
    int state = serverTime() < seasonStart() ? ECrossServerState::Unopen : ECrossServerState::Open;
    return {{"BaseStateInfo", {{"State", state}, {"StartTm", seasonStart()}, {"EndTm", seasonEnd()}}},
            {"Worship", player.doneToday("CrossWorship")}};
}
static Block block("CrossServerBaseInfo", baseInfo);

// ---- A player's own standing

static void beginSeason(Player& player, int level) {
    // Replaces the whole record, so whatever is not listed here, such as fights, bouts, offers and
    // this season's best office, starts again from nothing. A handle on the old record taken
    // earlier no longer reaches the player's data.
    auto& grade = qoDanGradingTable[gradeNear(level)];
    // Read before the record is replaced, because this is the one value that outlives a season.
    // The office held now counts too, so its first award is not paid a second time.
    int best = std::max(player.data["CrossServer"]["HistoryBestOfficeId"].num(), officeOf(player).officeId);
    player.data.set(
        "CrossServer",
        {{"Season", seasonAt(player.moment())},
         {"FightType", &grade == &lastGrade() ? Phase::LadderRace : Phase::Match},
         {"DanGrading", grade.level},
         {"Score", grade.score},
         {"HistoryBestOfficeId", best},
         {"MatchNum", setting("match")["dailyInitNum"]}});
    player.own("Office").set("OfficeId", grade.officeId);
}

static std::vector<Award> take(Player& player, int office) {  // what it pays who has never held it
    Value own = player.data["CrossServer"];
    // Has to be decided before the loop below raises the best office to this one. The awards are
    // only returned: the caller pays them, by mail at a season's end and directly in appoint.
    bool first = office > own["HistoryBestOfficeId"].num();
    player.own("Office").set("OfficeId", office);
    for (auto* best : {"BestOfficeId", "HistoryBestOfficeId"}) own.set(best, std::max(own[best].num(), office));
    return first ? qoOfficeTable[office].bestAward : std::vector<Award>();
}

static void endSeason(Player& player) {
    Value own = player.data["CrossServer"];
    std::vector<Award> awards;
    // A race that was won but not confirmed still counts: he takes the office of the next grade
    // first, so the season pays by that one. The next grade exists, since finishForScore opens a
    // race only where there is one.
    if (own["FightType"].num() == Phase::DanRaceSuccess) awards = take(player, qoDanGradingTable[own["DanGrading"].num() + 1].officeId);
    // Refers to the table row of the old office. It stays valid after beginSeason changes the
    // player's office, which is how the mail can name both the old and the new one.
    auto& office = officeOf(player);
    awards.insert(awards.end(), office.award.begin(), office.award.end());
    beginSeason(player, office.initDanGrading);
    // own is still last season's record here, though the player already has a new one. Who fought
    // no fight in that season gets neither mail nor awards.
    if (own["FightCount"].num() > 0)
        sendMail(player, "王者之路赛季奖励",
                 fmt::format("上一赛季已经结束，主公官至{}，请查收赛季奖励。\n新赛季重置官职【{}】。", office.name, officeOf(player).name),
                 summed(awards));
}

static void recoverMatches(Value own) {
    int most = setting("match")["dailyInitNum"].num();
    double pause = setting("match")["recoverCD"].real() * 60;
    // Steps on from the time that was due, not from now, so time away counts in full. With a pause
    // of 30 minutes and a match due 70 minutes ago, three come back and the next follows in 20
    // minutes.
    while (own["MatchNum"].num() < most && own["MatchRecoverTm"].real() <= serverTime()) {
        grow(own, "MatchNum");
        own.set("MatchRecoverTm", own["MatchRecoverTm"].real() + pause);
    }
    // 0 means that the clock stands still. The next match that is spent starts it again.
    if (own["MatchNum"].num() >= most) own.set("MatchRecoverTm", 0);
}

static Value standingOf(Player& player) {
    // The first grade follows from the office he holds, 1004 giving grade 4, and beginSeason
    // clamps it. As a change of season swaps the record, take it from here anew instead of keeping
    // one across requests.
    if (!player.data["CrossServer"]) beginSeason(player, officeOf(player).officeId - 1000);
    else if (player.data["CrossServer"]["Season"].num() != seasonAt(player.moment())) endSeason(player);
    recoverMatches(player.data["CrossServer"]);
    return player.data["CrossServer"];
}

static Due ownEvents(
    [](Player& player) {
        // Looks at the raw data because standingOf would carry out the very change whose time is
        // asked. A missing record is due at once, an old season since its end, and a full stock of
        // matches has nothing to wait for.
        Value own = player.data["CrossServer"];
        if (!own) return 0.0;
        int current = seasonAt(player.moment());
        if (own["Season"].num() != current) return endOf(current - 1);
        return own["MatchNum"].num() < setting("match")["dailyInitNum"].num() ? own["MatchRecoverTm"].real() : Never;
    },
    [](Player& player) { standingOf(player); });

// Gives him the office of his place or his grade.
static Value appoint(Player& player) {
    Value own = standingOf(player);
    // A place on the ladder goes before the grade. Both must be up to date by now, so callers
    // change ladder or grade first and appoint afterwards.
    int rank = rankOf(player.id()), office = rank ? qoLadderTable[rank].officeId : qoDanGradingTable[own["DanGrading"].num()].officeId;
    std::vector<Award> awards = take(player, office);
    player.gain(awards);
    return {{"NewOfficeId", office}, {"NewLadderRank", rank}, {"BestOffice", int(!awards.empty())}, {"BestAwardList", awardList(awards)}};
}

static Value countsOf(Player& player) {
    Value own = standingOf(player), today = player.today("CrossServer"), bouts = Value::list();
    // Fills the list up to its full length, so bouts not yet fought show as None.
    for (int i = 0; i < DAN_RACE_FIGHTS; i++) bouts.add(own["DanRace"][i] ? own["DanRace"][i] : Value(Bout::None));
    int bought = today["Bought"].num(), resets = today["Resets"].num(), climbs = setting("ladderRace")["dailyInitNum"].num();
    // Mind the directions: CombatNum counts the challenges used and grows towards its maximum,
    // while LadderNum counts the climbs left. A LadderBuyCost of 0 means that his VIP level allows
    // no further reset, and the reset request refuses on it.
    return {
        {"FightType", own["FightType"]},
        {"DanRaceList", bouts},
        {"MatchNum", own["MatchNum"]},
        {"MatchMaxNum", setting("match")["dailyInitNum"]},
        {"MatchRecoverTm", own["MatchRecoverTm"].real()},
        {"CombatNum", today["Combats"].num()},
        {"CombatMaxNum", setting("combat")["dailyInitNum"].num() + bought},
        {"CombatBuyNum", bought},
        {"CombatBuyCost", priceAt(setting("combat")["buyNumCost"], bought)},
        {"LadderNum", climbs - today["Climbs"].num()},
        {"LadderMaxNum", climbs},
        {"LadderResetNum", resets},
        {"LadderFightTm", own["LadderFightTm"].real()},
        {"LadderBuyCost", resets < qoVipTable[player.vip()].csLadderResetNum ? priceAt(setting("ladderRace")["resetCost"], resets) : 0}};
}

static Value selfDetail(Player& player) {
    Value counts = countsOf(player);
    return {{"SelfBaseInfo", counts}, {"SelfAchieveInfo", careerOf(standingOf(player), officeOf(player).officeId, rankOf(player.id()))}};
}

// Call this last: it shows standing and office as they are at that moment, so changes made
// afterwards would be missing from the answer.
static Value withStanding(Player& player, Value answer) {
    answer.set("CrossServerSelfDetail", selfDetail(player));
    for (auto* name : {"OfficeBaseInfo", "CrossServerBaseInfo"}) answer.set(name, player.show(name));
    return answer;
}

// ---- What he is told

static Value ladderList() { return {{"LadderList", entriesOf(war()["Ladder"], LADDER_PLACES)}}; }

static Value rankInfo() {
    Value seasons = Value::list();
    for (Value past : war()["History"]) seasons.add(past["Id"]);
    // Leaders come from yesterday's ladder, while ladderList shows the present one, so the two may
    // differ during the day.
    return {{"RankList", entriesOf(yesterday(), leadersShown)}, {"WorshipCount", war()["Worship"]["Count"]}, {"HistoryIdList", seasons}};
}

static Answer data(MSG_ID::WS_CrossServer_GetData_Req, [](Player& player, const Value&) {
    return withStanding(player, {{"CrossServerRankInfo", rankInfo()}, {"CrossServerLadderList", ladderList()}});
});
static Watch watchedSeason({.fetch = MSG_ID::WS_CrossServer_GetData_Req, .block = "CrossServerBaseInfo", .pace = Watch::FromArrival});
static Watch watchedStanding(
    {.fetch = MSG_ID::WS_CrossServer_GetData_Req, .view = selfDetail, .toldBy = {"WS_CrossServer_"}, .pace = Watch::FromArrival});
static Watch watchedLadder(
    {.fetch = MSG_ID::WS_CrossServer_GetData_Req,
     .view =
         [](Player&) {
             // Takes in both ladders because the data answer shows both, the present one as the
             // list and yesterday's as the leaders.
             return Value::list({war()["Ladder"], yesterday()});
         },
     .pace = Watch::FromArrival});

static void forfeitBout(Player& player);

// he enters the hall, so he is in no fight
static Answer detail(MSG_ID::WS_CrossServer_GetSelfDetail_Req, [](Player& player, const Value&) {
    forfeitBout(player);
    return selfDetail(player);
});
static Answer ladder(MSG_ID::WS_CrossServer_GetLadderList_Req, [](Player&, const Value&) { return ladderList(); });
static Answer leaders(MSG_ID::WS_CrossServer_GetRankInfo_Req, [](Player&, const Value&) { return rankInfo(); });

static Answer history(MSG_ID::WS_CrossServer_HistoryRankInfo_Req, [](Player&, const Value& ask) -> Value {
    Value past = war()["History"].find("Id", ask["HistoryId"].num());
    if (!past) refuse(EErrorCode::InvalidId);
    return {{"HistoryRankList", past["Best"]}};
});

static Answer logs(MSG_ID::WS_CrossServer_GetLogData_Req, [](Player& player, const Value& ask) -> Value {
    // Each type other than Ladder gets the dan race log, which also holds the results of matches
    // and appointed challenges.
    return {{"LogList", player.list(ask["LogType"].num() == ECrossServerLogType::Ladder ? "LadderLog" : "DanRaceLog")}};
});

static Answer worship(MSG_ID::WS_CrossServer_Worship_Req, [](Player& player, const Value& ask) -> Value {
    requireOpen(player, EFuncType::CrossServerRank);
    // Only the first of yesterday's ladder can be worshipped, so a change at the top during the
    // day does not turn the request down.
    if (ask["PlayerId"].num() != yesterday()[0]["Id"].num()) refuse(EErrorCode::InvalidId);
    if (player.doneToday("CrossWorship")) refuse(EErrorCode::AwardAlreadyGain);
    player.gain(awardsIn(setting("worshipAwardList")));
    player.did("CrossWorship");
    grow(war()["Worship"], "Count");
    return {{"CrossServerBaseInfo", baseInfo(player)}};
});

// ---- What all fights share

static Value mustBeIn(Player& player, Phase phase) {
    requireOpen(player, EFuncType::CrossServer);
    // Closed during the break, and also if the last grade has level 0, as drawRivals divides by
    // that level.
    if (serverTime() < seasonStart() || !lastGrade().level) refuse(EErrorCode::NotOpen);
    Value own = standingOf(player);
    if (own["FightType"].num() != phase) refuse(EErrorCode::ConditionNotMet);
    return own;
}

// What is passed as kept stays with the fight until its result: the office shown for a drawn
// rival, or the rank that a climb is for.
static Value duel(Player& player, const FightMode& mode, int opponent, const Value& kept = Value::record()) {
    return openDuel(
        player, mode, opponent, kept, {lineup(player, Presence::Away), troopOf(opponent, Presence::Away), summaryAcross(opponent)});
}

static Value begin(Player& player, const FightMode& mode, Value opponent, const Value& kept = Value::record()) {
    opponent.set("BattleInfo", duel(player, mode, opponent["PlayerBaseInfo"]["PlayerId"].num(), kept));
    return opponent;
}

static bool isWon(const Value& fight) { return fight["Stars"].num() > 0; }

// Its result still brings the fight's awards, but counts for nothing in a season that has begun since.
static bool isOfPastSeason(Player& player, const Value& fight) {
    // Compares the season in which the fight began with the player's present one. standingOf moves
    // him into the new season first if need be.
    return seasonAt(fight["Tm"].real()) != standingOf(player)["Season"].num();
}

static Value finish(Player& player, const Value& fight, Value answer) {
    auto awards = awardsIn(setting("fightAwardList"));
    player.gain(awards);
    player.did("CrossServer");
    // Awards are paid either way, but the counts belong to the season. Score, bouts and ladder
    // must be settled before this call, since the answer built at the end shows them.
    if (!isOfPastSeason(player, fight)) {
        grow(standingOf(player), "FightCount");
        grow(standingOf(player), "FightWinCount", isWon(fight));
    }
    answer.set("Result", fight["Stars"]);
    answer.set("AwardList", awardList(awards));
    answer.set("ResultInfo", fight["Record"]);
    return withStanding(player, answer);
}

static std::string nameOf(int id) {
    Value info = summaryAcross(id);
    return fmt::format("[color=0x2B5F86]S{}-{}[/color]", info["ServerId"].num(), info["RoleName"].text());
}

static std::string outcomeText(int opponent, bool won) {
    return "挑战" + nameOf(opponent) + (won ? "，[color=0x2F7D5B]大获全胜[/color]" : "，[color=0xC8402C]铩羽而归[/color]");
}

// ---- Matches and appointed challenges

// The higher his grade, the stronger they are: soon they are no beginners, and the strongest quarter of the people fights on the ladder
// alone. Each holds the office that he has everywhere, as far as it is near the player's.
static Value drawRivals(Player& player, int count) {
    // The cube root makes rivals grow fast at first and slowly later. With 400 people and 8
    // grades, grade 1 aims at 0.5 * 300 = place 150 from the weakest, and grade 8 at place 300,
    // below the strongest quarter.
    int grade = standingOf(player)["DanGrading"].num(), place = int(std::cbrt(double(grade) / lastGrade().level) * people * 3 / 4);
    // The higher the office's lvlRevise, the wider the choice: 8 gives 4 + 16 = 20 people. It
    // stays at four or more because that many different rivals may be asked for.
    int nearest = std::clamp(candidates + 2 * qoOfficeTable[qoDanGradingTable[grade].officeId].lvlRevise, candidates, people);
    auto ids = peopleBy([](double power) { return power; });
    // Centres the group on the place and pushes it back inside at both ends. Place 150 with 20
    // people starts at 140.
    auto first = ids.begin() + std::clamp(place - nearest / 2, 0, people - nearest);
    Value rivals = Value::list();
    for (int i = 0; i < count; i++) {
        // Each one drawn is swapped to the front and the next draw starts behind him, so nobody
        // comes up twice. count must not exceed nearest.
        std::swap(first[i], first[roll(i, nearest - 1)]);
        int held = personInfo(first[i])["OfficeId"].num() - 1000;
        // The office shown stays within two grades of the player's: one who holds grade 9 meets a
        // player of grade 4 as grade 6.
        rivals.add(entryOf(first[i], qoDanGradingTable[gradeNear(std::clamp(held, grade - 2, grade + 2))].officeId, 0));
    }
    return rivals;
}

static Value finishForScore(Player& player, const FightMode& mode, const Value& ask) {
    Value fight = mode.close(player, ask), own = standingOf(player);
    // own is already the new season's record, so an old result must leave its score and phase
    // alone.
    if (isOfPastSeason(player, fight)) {
        tellItCameLate(player, "王者之路");
        return finish(player, fight, {{"Score", 0}});
    }
    int level = own["DanGrading"].num(), before = own["Score"].num();
    // A defeat can't take the score below what his grade starts with. With a floor of 100, a loss
    // of 10 from 105 ends at 100, and log and answer tell the real change of -5.
    int after = std::max(before + setting("score")[isWon(fight) ? "matchWin" : "matchFail"].num(), qoDanGradingTable[level].score);
    own.set("Score", after);
    auto* next = qoDanGradingTable.find(level + 1);
    // The phase is checked because a match and an appointed challenge may be open together. When
    // the first result has opened the race, the second still adds score but must not set a race
    // that is under way or decided back to its start.
    if (next && after >= next->score && own["FightType"].num() == Phase::Match) own.set("FightType", Phase::DanRace);
    writeLog(player.data, "DanRaceLog", fmt::format("{}，积分{:+}", outcomeText(fight["Opponent"].num(), isWon(fight)), after - before));
    return finish(player, fight, {{"Score", after - before}});
}

// A client that has no answer yet asks again while it searches, and gets the same fight. So does one whose line was lost meanwhile,
// however long that took.
static bool isAskedAgain(const Value& fight) {
    constexpr int SearchSeconds = 15;
    return fight && (fight["LineLost"].flag() || serverTime() - fight["Tm"].real() <= SearchSeconds);
}

static Comeback searchesAgain([](Player& player) {
    for (auto* mode : {&matchFight, &danFight})
        if (Value fight = mode->pending(player)) fight.set("LineLost", 1);
});
static Arrival hasLeft([](Player& player) {  // a client that has just loaded is in no fight
    // The mark has to go first, because forfeitBout spares a bout that carries it. After a fresh
    // load there is no search left to resume, so the bout is lost.
    if (Value bout = danFight.pending(player)) bout.remove("LineLost");
    // An open match is dropped without a defeat, but the match that was spent on it does not come
    // back.
    if (matchFight.pending(player)) matchFight.drop(player);
    forfeitBout(player);
});

static Value openDrawn(Player& player, const FightMode& mode) {
    Value rival = drawRivals(player, 1)[0];
    // The office is kept with the fight because it was drawn to fit the grade, so asking again
    // shows the same rival with the same office.
    duel(player, mode, rival["PlayerBaseInfo"]["PlayerId"].num(), {{"Office", rival["PlayerAchieveInfo"]["OfficeId"]}});
    return mode.pending(player);
}

static Value rivalIn(Value fight) {
    if (fight["LineLost"].flag()) {  // it begins only now
        fight.remove("LineLost");
        // The time is set anew because it decides both how long the search may be repeated and
        // which season the fight belongs to.
        fight.set("Tm", serverTime());
    }
    Value answer = entryOf(fight["Opponent"].num(), fight["Office"].num(), 0);
    answer.set("BattleInfo", fight["BattleInfo"]);
    return answer;
}

static Answer match(MSG_ID::WS_CrossServer_MatchFightStart_Req, [](Player& player, const Value&) {
    Value own = mustBeIn(player, Phase::Match);
    // Comes before the count is checked, so asking again costs nothing and works even when the
    // last match was spent on this very fight.
    if (Value open = matchFight.pending(player); isAskedAgain(open)) return rivalIn(open);
    if (own["MatchNum"].num() <= 0) refuse(EErrorCode::NotEnoughCount);
    grow(own, "MatchNum", -1);
    // Started only if it stands still. Setting it at each match would push back a recovery that is
    // already running.
    if (!own["MatchRecoverTm"].flag()) own.set("MatchRecoverTm", serverTime() + setting("match")["recoverCD"].real() * 60);
    return rivalIn(openDrawn(player, matchFight));
});
static Answer matchOver(MSG_ID::WS_CrossServer_MatchFightResult_Req, [](Player& player, const Value& ask) {
    return finishForScore(player, matchFight, ask);
});

static Answer offer(MSG_ID::WS_CrossServer_CombatPlayerList_Req, [](Player& player, const Value&) -> Value {
    Value own = mustBeIn(player, Phase::Match), rivals = drawRivals(player, candidates);
    // A new list replaces the old one. Ids are stored with the offices shown, so the challenge can
    // check that the rival was offered and show him unchanged.
    own.set("Offered", Value::record());
    for (Value rival : rivals) own["Offered"].set(rival["PlayerBaseInfo"]["PlayerId"].text(), rival["PlayerAchieveInfo"]["OfficeId"]);
    return {{"PlayerList", rivals}};
});

static Answer combat(MSG_ID::WS_CrossServer_CombatFightStart_Req, [](Player& player, const Value& ask) {
    Value own = mustBeIn(player, Phase::Match), office = own["Offered"][ask["PlayerId"].num()], counts = countsOf(player);
    if (!office) refuse(EErrorCode::InvalidId);
    if (counts["CombatNum"].num() >= counts["CombatMaxNum"].num()) refuse(EErrorCode::NotEnoughCount);
    grow(player.today("CrossServer"), "Combats");
    // One list serves for one challenge; for the next he must ask for a new list.
    own.remove("Offered");
    return appointedFight.tellAgain(player, begin(player, appointedFight, entryOf(ask["PlayerId"].num(), office.num(), 0)));
});
static Answer combatOver(MSG_ID::WS_CrossServer_CombatFightResult_Req, [](Player& player, const Value& ask) {
    return finishForScore(player, appointedFight, ask);
});

static Answer buy(MSG_ID::WS_CrossServer_CombatBuy_Req, [](Player& player, const Value&) -> Value {
    mustBeIn(player, Phase::Match);
    // Limit and price are taken before Bought grows, so he pays the price of this purchase and not
    // of the one after it.
    Value counts = countsOf(player);
    if (counts["CombatBuyNum"].num() >= qoVipTable[player.vip()].csCombatBuyNum) refuse(EErrorCode::NotEnoughCount);
    player.pay({ECommonAwardType::Diamond, 0, counts["CombatBuyCost"].num()});
    grow(player.today("CrossServer"), "Bought");
    return {{"SelfBaseInfo", countsOf(player)}};
});

// ---- The dan race

static void countBout(Player& player, bool won, const std::string& story) {
    Value own = standingOf(player), bouts = own["DanRace"];
    int outcome = won ? Bout::Win : Bout::Fail, alike = 0;
    bouts.add(outcome);
    // The first bout finds no list in the record, so it has to be stored and not just added to.
    own.set("DanRace", bouts);
    for (Value bout : bouts) alike += bout.num() == outcome;
    // More than half of the bouts decides the race at once. Win, Fail, Win, Win makes three alike,
    // and 3 > 5 / 2 = 2, so the fifth is not fought: the phase has changed and the start of a bout
    // is refused.
    if (alike > DAN_RACE_FIGHTS / 2) own.set("FightType", won ? Phase::DanRaceSuccess : Phase::DanRaceFail);
    writeLog(player.data, "DanRaceLog", fmt::format("晋级赛第{}场，{}", bouts.size(), story));
}

// A bout that he has walked away from is lost, unless its season is over.
static void forfeitBout(Player& player) {
    Value fight = danFight.pending(player);
    if (!fight || fight["LineLost"].flag()) return;  // perhaps he has never heard of it
    // Dropped before the season is looked at, so a bout of an old season disappears as well,
    // without counting.
    danFight.drop(player);
    if (isOfPastSeason(player, fight)) return;
    // The bout never reaches finish(), so the fight is counted here, as one that was not won.
    grow(standingOf(player), "FightCount");
    countBout(player, false, "挑战" + nameOf(fight["Opponent"].num()) + "，[color=0xC8402C]中途离场，判负[/color]");
}

static Answer race(MSG_ID::WS_CrossServer_DanRaceFightStart_Req, [](Player& player, const Value& ask) {
    if (ask["SeqId"].num() != mustBeIn(player, Phase::DanRace)["DanRace"].size() + 1) refuse(EErrorCode::InvalidId);
    if (!isAskedAgain(danFight.pending(player))) {
        forfeitBout(player);
        // Checked again because the forfeit just before may have been the defeat that decides the
        // race. Then no further bout may open.
        mustBeIn(player, Phase::DanRace);
        openDrawn(player, danFight);
    }
    Value answer = rivalIn(danFight.pending(player));
    // Counted anew, since a forfeit has used up a number: who asked for bout 2 and had walked away
    // from it gets bout 3.
    answer.set("SeqId", standingOf(player)["DanRace"].size() + 1);
    return answer;
});

static Answer raceOver(MSG_ID::WS_CrossServer_DanRaceFightResult_Req, [](Player& player, const Value& ask) {
    Value fight = danFight.close(player, ask);
    if (isOfPastSeason(player, fight)) tellItCameLate(player, "王者之路");
    else countBout(player, isWon(fight), outcomeText(fight["Opponent"].num(), isWon(fight)));
    // A bout brings no score of its own. Confirming the race does, by one amount for success and
    // another for failure.
    return finish(player, fight, {{"Score", 0}});
});

static Answer confirm(MSG_ID::WS_CrossServer_DanRaceConfirm_Req, [](Player& player, const Value&) {
    bool risen = standingOf(player)["FightType"].num() == Phase::DanRaceSuccess;
    // In any phase but the two decided ones this asks for DanRaceFail and so refuses. Once
    // confirmed the phase moves on, which keeps a second request from raising him again.
    Value own = mustBeIn(player, risen ? Phase::DanRaceSuccess : Phase::DanRaceFail);
    int score = setting("score")[risen ? "danGradingWin" : "danGradingFail"].num();
    grow(own, "Score", score);
    // Adds 1 or 0. It must come before the phase is chosen and before appoint, as both go by the
    // new grade.
    grow(own, "DanGrading", risen);
    own.remove("DanRace");
    own.set("FightType", own["DanGrading"].num() == lastGrade().level ? Phase::LadderRace : Phase::Match);
    Value answer = appoint(player);
    answer.set("Score", score);
    writeLog(player.data, "DanRaceLog",
             risen ? "晋级成功，官至[color=0x9C2B1F]" + officeOf(player).name + "[/color]" : fmt::format("晋级失败，积分{}", score));
    return withStanding(player, answer);
});

// ---- The ladder

// A place is fought for by one at a time, until the result comes or the fight must have ended. Its holder may go on climbing.
static void contest(Player& challenger, int rank) {
    constexpr int PlaceContested = 3773, longestFight = 5 * 60;
    std::string key = std::to_string(challenger.id());
    if (!war()["Challenges"]) war().set("Challenges", Value::record());
    // Removed before the search, so his own old claim can't block him and he holds one at most.
    war()["Challenges"].remove(key);  // one that he has walked away from
    for (auto [other, fight] : war()["Challenges"].fields())
        if (fight["Rank"].num() == rank && serverTime() < fight["Tm"].real() + longestFight) refuse(PlaceContested);
    war()["Challenges"].set(key, {{"Rank", rank}, {"Tm", serverTime()}});
}

static Answer climb(MSG_ID::WS_CrossServer_LadderFightStart_Req, [](Player& player, const Value& ask) {
    Value own = mustBeIn(player, Phase::LadderRace);
    int rank = ask["PlayerRank"].num();
    // The id must still match the rank, so one who looks at an old list does not fight somebody
    // else than he chose. The reach is checked first, and the ladder is read only for a rank that
    // passes.
    if (!isWithinReach(rankOf(player.id()), rank) || idAt(rank) != ask["PlayerId"].num()) refuse(EErrorCode::InvalidId);
    if (countsOf(player)["LadderNum"].num() <= 0) refuse(EErrorCode::NotEnoughCount);
    if (own["LadderFightTm"].real() > serverTime()) refuse(EErrorCode::ConditionNotMet);
    // May refuse, so it stands before the climb is counted and the waiting time begins.
    contest(player, rank);
    grow(player.today("CrossServer"), "Climbs");
    own.set("LadderFightTm", serverTime() + setting("ladderRace")["fightCD"].real() * 60);
    Value rival = entryOf(idAt(rank), qoLadderTable[rank].officeId, rank);
    return ladderFight.tellAgain(player, begin(player, ladderFight, rival, {{"Rank", rank}}));
});

// The place that was fought for is the winner's, whoever has come to hold it meanwhile. One who came from below the ladder pushes the
// other off it.
static void takePlace(Player& winner, int to) {
    int from = rankOf(winner.id()), loser = idAt(to);
    // Nothing to do if he has meanwhile come to stand there or higher. Going on would move him
    // down.
    if (!to || (from && from <= to)) return;
    war()["Ladder"][to - 1].set("Id", winner.id());
    // From 12 to 5, the former fifth goes to 12. With from 0 there is no place to give him, so he
    // drops out of the list and its length stays the same.
    if (from) war()["Ladder"][from - 1].set("Id", loser);
    if (auto other = playerOf(loser)) {
        // Runs after both places are written, because appoint reads the ladder. A holder who fell
        // off it gets the office of his grade back. People who are no players need none of this.
        appoint(*other);
        writeLog(other->data, "LadderLog", fmt::format("{}夺走了您的第{}名", nameOf(winner.id()), to));
        other->sync(MSG_ID::WS_CrossServer_GetData_Req);
    }
}

static Answer climbed(MSG_ID::WS_CrossServer_LadderFightResult_Req, [](Player& player, const Value& ask) {
    Value fight = ladderFight.close(player, ask);
    // Frees the place whatever the outcome, also for a fight of an old season.
    war()["Challenges"].remove(std::to_string(player.id()));
    if (seasonAt(fight["Tm"].real()) != season()) {  // that ladder has been paid and stays as it was
        tellItCameLate(player, "王者之路");
        return finish(player, fight, Value::record());
    }
    if (isWon(fight)) takePlace(player, fight["Rank"].num());
    writeLog(player.data, "LadderLog",
             outcomeText(fight["Opponent"].num(), isWon(fight)) + (isWon(fight) ? fmt::format("，位列第{}名", rankOf(player.id())) : ""));
    // appoint runs after a defeat too, as he may have lost his own place to another during the
    // fight.
    return finish(player, fight, appoint(player));
});

static Answer reset(MSG_ID::WS_CrossServer_LadderNumReset_Req, [](Player& player, const Value&) -> Value {
    mustBeIn(player, Phase::LadderRace);
    Value today = player.today("CrossServer");
    int price = countsOf(player)["LadderBuyCost"].num();
    // Without a climb today there is nothing to give back, so he can't pay for a reset that
    // changes nothing.
    if (!today["Climbs"].flag()) refuse(EErrorCode::ConditionNotMet);
    if (!price) refuse(EErrorCode::NotEnoughCount);
    player.pay({ECommonAwardType::Diamond, 0, price});
    grow(today, "Resets");
    today.set("Climbs", 0);
    return {{"SelfBaseInfo", countsOf(player)}};
});

static Unused challenges("王者之路", [](Player& player) {
    Value today = player.today("CrossServer"), combat = setting("combat"), climb = setting("ladderRace");
    // With 5 a day, 2 bought and 6 fought, 5 + 2 - 6 = 1 challenge is left.
    int bought = today["Bought"].num(), combats = combat["dailyInitNum"].num() + bought - today["Combats"].num();
    return paidInVain(bought, combats, [&](int before) { return priceAt(combat["buyNumCost"], before); }) +
           paidInVain(today["Resets"].num(), !today["Climbs"].flag(), [&](int before) { return priceAt(climb["resetCost"], before); });
});

// ---- Friendly fights, with whoever stands on the ladder

static Answer spar(MSG_ID::WS_CrossServer_CommonFightStart_Req, [](Player& player, const Value& ask) -> Value {
    int id = ask["PlayerId"].num();
    // Yesterday's ladder is accepted too, because the leaders list shows people who may have lost
    // their place since.
    if (id == player.id() || !(rankOf(id) || rankIn(yesterday(), id))) refuse(EErrorCode::InvalidId);
    return {{"PlayerId", id}, {"ServerId", summaryAcross(id)["ServerId"]}, {"BattleInfo", duel(player, friendlyFight, id)}};
});
static Answer sparred(MSG_ID::WS_CrossServer_CommonFightResult_Req, [](Player& player, const Value& ask) -> Value {
    // Bypasses finish(), so a friendly fight pays nothing and touches neither counts nor score.
    return {{"Result", friendlyFight.close(player, ask)["Stars"]}, {"AwardList", Value::list()}};
});

// Enters matches as if they had been fought, without rivals being drawn or matches spent. The
// score is added directly, without the floor and the step to the dan race in finishForScore, so
// the phase stays as it is.
void server::serveInWar(Player& player, int matches) {
    Value own = standingOf(player);
    for (int i = 0; i < matches; i++) {
        // The second of every three is lost: win, defeat, win, and so on.
        bool won = i % 3 != 1;
        int score = setting("score")[won ? "matchWin" : "matchFail"].num();
        grow(own, "Score", score);
        grow(own, "FightCount");
        grow(own, "FightWinCount", won);
        writeLog(player.data, "DanRaceLog", fmt::format("{}，积分{:+}", outcomeText(firstPerson + i * 17 % people, won), score),
                 serverTime() - (matches - i) * 4700);
    }
}
