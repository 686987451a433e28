// The arena: one ladder of all people and players, on which a winner changes places with one who stood above him. A player
// joins at its foot when he first comes.
#include "base/utf8.h"
#include "rules/arena/qoArenaTables.h"
#include "rules/battle/qoCombat.h"
#include "rules/common/constants.h"
#include "rules/common/filter.h"
#include "rules/common/keyed.h"
#include "rules/player/qoFunctionUnlockTable.h"
#include "rules/shop/qoVipTable.h"
#include "server/heroes/heroes.h"
#include "server/host/Owed.h"
#include "server/host/Watch.h"
#include "server/host/locks.h"
#include "server/host/weights.h"
#include "server/people/battles.h"
#include "server/people/contests.h"
#include "server/people/duels.h"
#include "server/people/fights.h"
#include "server/people/others.h"
#include "server/social/mail.h"
#include "server/social/notices.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>

static constexpr FightMode arenaFight{"Arena", EBattleType::Arena};

using Type = ECommonAwardType;
static constexpr int leadersShown = 50;
static constexpr Award worshipAward{Type::Gold, 0, 10000};
// An empty one leaves a person without a signature. It may be shown several times, and it also
// ends the search in boastOf.
static constexpr const char* boasts[] = {
    "",
    "谁敢与我决一死战！",
    "要取我的位置，先问过我的长枪！",
    "",
    "承让承让，点到为止。",
    "此山是我开，想过先赢我。",
    "吾观尔等，如插标卖首耳！",
    "某在此恭候多时了。",
    "",
    "胜负乃兵家常事，请！",
    "休要小看了我帐下诸将！",
    "来得正好，试试我的新阵法。",
    "赢了我，请你喝酒。",
    "只守不攻，也能守到天明。",
    "",
    "天下英雄，谁是敌手？",
    "今日手热，奉陪到底！",
    "远来是客，让你三招。",
    "我家军师说，此战必胜。"};

static Value setting(const char* key) { return keyed("config/arenaBase")[key]; }

// ---- The ladder

static Value ladder() {  // {Id}, from the top
    // The ladder is made on first use, from the people alone; players come in by join. Power is
    // negated so that the ascending sort puts the strongest on top, and equal power goes by the
    // lower id.
    Value arena = shared("Arena");
    if (arena["Ladder"]) return arena["Ladder"];
    std::vector<std::pair<double, int>> strongest;
    for (int id = firstPerson; id < firstPerson + people; id++) strongest.emplace_back(-personInfo(id)["FV"].real(), id);
    std::ranges::stable_sort(strongest);
    arena.set("Ladder", Value::list());
    for (auto [power, id] : strongest) arena["Ladder"].add({{"Id", id}});
    return arena["Ladder"];
}

// Places count from 1 and list indexes from 0. The place must lie on the ladder.
static int idAt(int place) { return ladder()[place - 1]["Id"].num(); }

// Searches the list from the top without making it, so before the first call of ladder() nobody
// has a place. The result holds only until places change.
static int placeOf(int id) {  // 0: he has never come
    Value all = shared("Arena")["Ladder"];
    for (int i = 0; i < all.size(); i++)
        if (all[i]["Id"].num() == id) return i + 1;
    return 0;
}

// The first id is set aside because the next line overwrites it. With the same place twice nothing
// changes.
static void changePlaces(int one, int other) {
    int id = idAt(one);
    ladder()[one - 1].set("Id", idAt(other));
    ladder()[other - 1].set("Id", id);
}

// The beaten one changes places with the winner. Whoever else stands there by now has only won himself: he moves down by one, and so do
// those between.
static void winPlace(int from, int to, int beaten) {
    // If the beaten one has left place 5, a winner from 8 changes with 7, 6 and 5 in turn: he
    // stands on 5, and those who held 5, 6 and 7 are now on 6, 7 and 8. With from equal to to, as
    // after a defeat, nobody moves.
    if (idAt(to) == beaten) return changePlaces(from, to);
    for (; from > to; from--) changePlaces(from, from - 1);
}

// May be called any number of times: only the first adds him and sets his best rank. DefendedDay
// starts as today, so nobody comes for his place on the day he joins.
static int join(Player& player) {
    requireOpen(player, EFuncType::Arena);
    if (!placeOf(player.id())) ladder().add({{"Id", player.id()}});
    int place = placeOf(player.id());
    if (!player.own("SelfArenaInfo")["BestRank"]) player.data.set("SelfArenaInfo", {{"BestRank", place}, {"DefendedDay", serverDay()}});
    return place;
}

int server::bestArenaRank(const Player& player) { return player.data["SelfArenaInfo"]["BestRank"].num(); }

// The counts lie beside Day, with ids as keys. On a new day the whole record is replaced, which
// drops yesterday's counts without a separate clean-up.
static Value likesToday() {
    Value arena = shared("Arena");
    if (arena["Likes"]["Day"].num() != serverDay()) arena.set("Likes", {{"Day", serverDay()}});
    return arena["Likes"];
}

// Nothing is stored: the number follows from arrival times and levels and is counted anew at each
// call.
static int peopleWhoWorshipped() {  // the first, today: whoever has come and may do so
    int count = 0;
    for (int id = firstPerson; id < firstPerson + people; id++)
        count += comesAt(id) <= serverTime() && personLevel(id) >= qoFunctionUnlockTable[EFuncType::CrossServerRank].requireLevel;
    return count;
}

// Likes given by players stay with the one who got them, but those of the people go to whoever is
// first now. With 3 stored and 120 people the first shows 123.
static Value standing(int place) {
    Value tips = tipsOf(idAt(place));
    tips.set("Rank", place);
    tips.set("LikeCount", likesToday()[idAt(place)].num() + (place == 1 ? peopleWhoWorshipped() : 0));
    return tips;
}

static Answer leaders(MSG_ID::WS_Rank_Arena_Req, [](Player&, const Value&) -> Value {
    Value list = Value::list();
    for (int place = 1; place <= std::min(ladder().size(), leadersShown); place++) list.add(standing(place));
    return {{"RankList", list}};
});

static void defendPlace(Player& player);

// Before the first payday this is 0, a moment long past. Later it is the start of the day after
// the last one paid, but no further back than the limit: last paid on day 100 and now day 200
// gives day 171.
static double nextPayday(Player&) {
    constexpr int mostDays = 30;  // are paid for after a time in which nobody has come
    int last = glance("ArenaPaid")["Day"].num();
    return last ? startOfDay(std::max(last, serverDay() - mostDays) + 1) : 0;
}

// Each morning pays all players for their places, whether they are there or not.
static Due dailyAwards(nextPayday, [](Player&) {
    // The first run only notes the day, as nobody has held a place for a day yet; isFirst must
    // therefore be read before Day is set. Places held by people find no player and some places
    // may have no row, and neither brings a letter.
    Value paid = shared("ArenaPaid"), holders = shared("Arena")["Ladder"];
    bool isFirst = !paid["Day"];
    paid.set("Day", serverDay());
    for (int place = 1; place <= holders.size() && !isFirst; place++) {
        auto holder = playerOf(holders[place - 1]["Id"].num());
        if (auto* row = qoArenaDailyAwardTable.getRecord(place); holder && row)
            sendMail(*holder, "竞技场每日奖励", fmt::format("主公在竞技场位列第{}名，请查收当日的排名奖励。", place),
                     {{Type::Diamond, 0, row->diamond}, {Type::Arena, 0, row->rankMoney}});
    }
});

static Due nightlyChallenge(
    [](Player& player) {
        // The awards must have been paid today before anyone may come for his place, or he would
        // be paid for the place to which he has just fallen. Whoever has no best rank hasn't
        // joined and is left alone.
        Value own = player.data["SelfArenaInfo"];
        if (!own["BestRank"] || own["DefendedDay"].num() >= serverDay()) return Never;
        bool isPaid = glance("ArenaPaid")["Day"].num() == serverDay();  // for the place that he has held until then
        return isPaid ? startOfDay(serverDay()) : Never;
    },
    [](Player& player) {
        // Noted even if nobody turns up to fight him, since otherwise this would stay due all day.
        player.data["SelfArenaInfo"].set("DefendedDay", serverDay());
        defendPlace(player);
    });

// ---- What he is told

static int challengesLeft(Player& player) { return setting("dailyCombatNum").num() - player.today("Arena")["Challenges"].num(); }

// Works for someone who has never joined too: his rank is 0. CombatCount tells the challenges
// made, not those left.
static Value ownInfo(Player& player) {
    Value own = player.data["SelfArenaInfo"], today = player.today("Arena");
    Value base = {{"Rank", placeOf(player.id())},
                  {"BestRank", own["BestRank"].num()},
                  {"Signature", own["Signature"].text()},
                  {"LikeState", today["Liked"].num()}};
    Value combat = {{"CombatCount", today["Challenges"].num()},
                    {"MaxCombatCount", setting("dailyCombatNum").num()},
                    {"ResetCount", today["Resets"].num()}};
    return {{"ArenaBaseInfo", base}, {"ArenaCombatInfo", combat}};
}
static Block block("SelfArenaInfo", ownInfo);

// The next above him, three more of those not far above and one below; at either end of the ladder, whoever is nearest. He climbs
// from the first to the others: beginners are sent to that one.
static std::vector<int> drawPlaces(int own) {
    std::vector<int> places;
    // Fills places up to a total of until, not by that many more, so a later call makes good what
    // an earlier one couldn't find. His own place, those drawn already and any beyond the ends of
    // the ladder are left out.
    auto draw = [&](int from, int to, size_t until) {
        std::vector<int> free;
        for (int place = std::max(from, 1); place <= std::min(to, ladder().size()); place++)
            if (place != own && !std::ranges::count(places, place)) free.push_back(place);
        while (places.size() < until && !free.empty()) places.push_back(takeAny(free));
    };
    // From place 100 the reach is 20: he gets 99, three from 80 to 98 and one from 101 to 106. The
    // first of the ladder finds nobody above, so the third call gives him five from 2 to 7. The
    // last finds nobody below, and the fourth call adds one more from above.
    int reach = std::max(own / 5, 6);
    draw(own - 1, own, 1);
    draw(own - reach, own, 4);
    draw(own, own + 6, 5);
    draw(own - reach, own, 5);
    // Those above come first, the nearest leading: from 100, place 99 counts 1 and 80 counts 20.
    // Adding the ladder's size puts whoever is below behind them all.
    std::ranges::sort(places, {}, [own](int place) { return place < own ? own - place : ladder().size() + place; });
    return places;
}

// Starts from the person's id, so he says the same each time unless another in the list has taken
// it; then the next boast is tried.
static std::string boastOf(int person, const Value& others) {  // no two of those whom he sees say the same
    size_t turn = size_t(person);
    auto boast = [&] { return std::string(boasts[turn % std::size(boasts)]); };
    while (!boast().empty() && others.find("Signature", boast())) turn++;
    return boast();
}

static Value withOpponents(Player& player) {
    constexpr int offersKept = 50;  // he may stand in the line-up against one of an earlier draw
    Value info = ownInfo(player), list = Value::list(), own = player.own("SelfArenaInfo");
    // Whoever on the ladder isn't one of the people is a player, and he shows what he has written
    // himself. What is drawn here is noted in Offered, the only source from which opponentOf
    // accepts a challenge; fifty entries hold ten full draws.
    for (int place : drawPlaces(placeOf(player.id()))) {
        int id = idAt(place);
        std::string boast = isPerson(id) ? boastOf(id, list) : playerOf(id)->data["SelfArenaInfo"]["Signature"].text();
        list.add({{"PlayerFormationInfo", {{"PlayerTipsInfo", standing(place)}, {"HeroList", heroesOf(id)}}}, {"Signature", boast}});
        keepNewest(own, "Offered", {{"Id", id}, {"Place", place}}, offersKept);
    }
    info.set("PlayerList", list);
    return info;
}

static Answer data(MSG_ID::WS_Arena_GetData_Req, [](Player& player, const Value&) -> Value {
    if (!refusal([&] { join(player); })) return withOpponents(player);
    Value info = ownInfo(player);  // too young to fight, he may still look at the leaders
    info.set("PlayerList", Value::list());
    return info;
});
// Only his standing is watched, not the opponents: drawing them is random and writes to Offered.
static Value standingOf(Player& player) { return placeOf(player.id()) ? ownInfo(player) : Value(); }
static Watch watchedStanding({.fetch = MSG_ID::WS_Arena_GetData_Req, .view = standingOf, .toldBy = {"WS_Arena_"}});

// ---- Challenges

static int opponentOf(Player& player, const Value& ask) {
    // Joining comes first, so that the callers can count on a place and a best rank. The id comes
    // from the request and must be among those offered to him.
    join(player);
    if (!player.own("SelfArenaInfo")["Offered"].find("Id", ask["PlayerId"].num())) refuse(EErrorCode::InvalidId);
    if (challengesLeft(player) <= 0) refuse(EErrorCode::NotEnoughCount);
    return ask["PlayerId"].num();
}

static void spendChallenge(Player& player) {
    grow(player.today("Arena"), "Challenges");
    player.did("Arena");
}

static std::vector<Award> fightAwards(bool won) { return awardsIn(setting(won ? "winAwardList" : "failAwardList")); }

static Answer start(MSG_ID::WS_Arena_FightStart_Req, [](Player& player, const Value& ask) -> Value {
    int opponent = opponentOf(player, ask), place = placeOf(opponent);
    // Only a fall is refused. One offered on 40 who now stands on 43 can't be fought, while one
    // who has risen to 37 can, and then 37 is at stake, since the present place goes into the
    // fight.
    Value shown = player.data["SelfArenaInfo"]["Offered"].find("Id", opponent)["Place"];
    if (shown && place > shown.num()) refuse(EErrorCode::InvalidId);  // another has beaten him since, and stands there now
    Value order = openDuel(player, arenaFight, opponent, {{"Place", place}});
    // Counted when the fight begins, so one that is never finished has cost a challenge too.
    spendChallenge(player);
    Value info = ownInfo(player);
    info.set("BattleInfo", order);
    return arenaFight.tellAgain(player, info);
});

static Value replayOf(const std::string& uuid) { return sharedByAll("ArenaFights/" + uuid); }

// Keeps a fight for its replay, by the summary of one of its two sides.
static void remember(Player& player, const Value& fight, const Value& summary, int climbed, const std::vector<Award>& awards) {
    // His record holds a short line for the list, with the result cut down to won or lost; the
    // replay under the same UUID holds the battle and the full result. climbed is negative for
    // whoever has lost places.
    Value order = fight["BattleInfo"];
    std::string uuid = summary["UUID"].text();
    int result = summary["Result"].num(), other = summary["EnemyBaseInfo"]["PlayerId"].num();
    Value record = {
        {"UUID", uuid},
        {"Result", int(result > 0)},
        {"ChangeRank", climbed},
        {"PlayerBaseInfo", summaryOf(other)},
        {"RecordTm", fight["Tm"]}};
    // keepNewest hands back the record that it has pushed out, and its replay goes with it;
    // otherwise replays that no list names would pile up.
    replayOf(keepNewest(player.data, "ArenaRecords", record)["UUID"].text()).clear();
    Value replay = replayOf(uuid);
    replay.set("BattleInfo", order);
    replay.set("Report", summary);
    replay.set("Result", result);
    replay.set("AwardList", awardList(awards));
}

static Answer finish(MSG_ID::WS_Arena_FightResult_Req, [](Player& player, const Value& ask) -> Value {
    Value fight = arenaFight.close(player, ask), own = player.own("SelfArenaInfo");
    bool won = fight["Stars"].num() > 0;
    // He wins the place for which he has fought, whoever holds it by now; a fight of an older save doesn't name it.
    int opponent = fight["Opponent"].num(), before = placeOf(player.id()), held = placeOf(opponent);
    // A smaller number is the better place, and min keeps a victory from moving him down: from 20,
    // a fight for 12 brings him to 12, but if he has reached 10 in the meantime he stays there.
    int after = won ? std::min(before, fight["Place"] ? fight["Place"].num() : held) : before;
    winPlace(before, after, opponent);
    auto awards = fightAwards(won);
    int best = own["BestRank"].num(), record = std::max(best - after, 0);
    // Paid only for places better than his best so far: with a best of 30, reaching 22 gives a
    // record of 8 and a new best of 22, while 35 gives 0 and leaves it. Part of a diamond counts
    // as a whole one.
    if (record) awards.push_back({Type::Diamond, 0, int(std::ceil(qoArenaBestRankAwardTable.getBestRankAward(best, after)))});
    own.set("BestRank", best - record);
    player.gain(awards);
    // A first who wins again is no news, hence the look at the place before.
    if (after == 1 && before > 1) announce(namedInNews(player.id()) + "击败" + namedInNews(opponent) + "，登上了竞技场榜首！");
    // held was read before the places changed, so a defender pushed from 12 to 20 gets -8. For one
    // of the people no player is found, and nothing is kept.
    if (auto defender = playerOf(opponent))
        remember(*defender, fight, recordDuel(*defender, fight, ask["ResultInfo"], EBattleType::Arena), held - placeOf(opponent), {});
    remember(player, fight, fight["Record"], before - after, awards);
    return {{"Result", fight["Stars"]},
            {"IsBestRank", record},
            {"AwardList", awardList(awards)},
            {"ArenaInfo", withOpponents(player)},
            {"ResultInfo", fight["Record"]}};
});

// Each night the strongest of the people just below him, if stronger than he, comes for his place.
static void defendPlace(Player& player) {
    constexpr int Reach = 6;
    int place = placeOf(player.id()), from = 0;
    double strongest = player.data["Formation"]["FV"].real();
    // The bar starts at his own power and rises with each stronger one found, so a person of equal
    // power doesn't come. Players within reach count as 0 and are passed over.
    for (int below = place + 1; below <= std::min(place + Reach, ladder().size()); below++)
        if (double power = isPerson(idAt(below)) ? personInfo(idAt(below))["FV"].real() : 0; power > strongest) {
            strongest = power;
            from = below;
        }
    if (!from) return;
    // The person attacks, so his troop is on the first side and the result is told from there:
    // Fail means that the player has held his place.
    Value order = battle(player, {troopOf(idAt(from))}, {lineup(player)}, summaryOf(player.id()));
    order.set("SelfBaseInfo", Value::list({summaryOf(idAt(from))}));
    qoCombat duel({.record = order, .type = COMBAT_TYPE_ARENA, .playerId = idAt(from)});
    while (!duel.isOver()) duel.step();
    int after = duel.result.result == EBattleResult::Fail ? place : from;
    // After a failed attack both places are the same and nothing moves. If one from 13 beats him
    // on 10, the two change, and his record says -3.
    changePlaces(place, after);
    Value fight = {
        {"Opponent", player.id()}, {"Tm", serverTime()}, {"Stars", duel.result.result}, {"BattleInfo", Value::parse(order.json())}};
    remember(player, fight, recordDuel(player, fight, duel.result.resultInfo(), EBattleType::Arena), place - after, {});
}

static Answer records(MSG_ID::WS_Arena_RecordList_Req, [](Player& player, const Value&) -> Value {
    return {{"RecordList", player.list("ArenaRecords")}};
});
static Value recordsOf(Player& player) { return player.data["ArenaRecords"]; }
static Watch watchedRecords({.fetch = MSG_ID::WS_Arena_RecordList_Req, .view = recordsOf});

static Answer replay(MSG_ID::WS_Common_BattleRecord_Req, [](Player& player, const Value& ask) -> Value {
    // The UUID comes from the request and leads to storage shared by all, so it must first be
    // found among his own records.
    if (!player.list("ArenaRecords").find("UUID", ask["UUID"].text())) refuse(EErrorCode::InvalidId);
    Value kept = replayOf(ask["UUID"].text());
    return {{"BattleInfo", kept["BattleInfo"]}, {"Result", kept["Result"]}, {"AwardList", kept["AwardList"]}};
});

Value server::arenaReport(Player& player, const std::string& uuid) {
    return player.data["ArenaRecords"].find("UUID", uuid) ? replayOf(uuid)["Report"] : Value();
}

// ---- Without a fight

static Answer sweep(MSG_ID::WS_Arena_SaoDang_Req, [](Player& player, const Value& ask) -> Value {
    int opponent = opponentOf(player, ask);
    // Only someone below him can be swept, as the ladder stays as it is. All challenges left go at
    // once, each with the award for a victory; opponentOf has made sure that there is at least
    // one.
    if (placeOf(opponent) < placeOf(player.id())) refuse(EErrorCode::ConditionNotMet);
    Value runs = Value::list();
    while (challengesLeft(player) > 0) {
        spendChallenge(player);
        player.gain(fightAwards(true));
        runs.add(awardList(fightAwards(true)));
    }
    return {{"SelfArenaInfo", ownInfo(player)}, {"AwardList", runs}};
});

static Answer reset(MSG_ID::WS_Arena_Reset_Req, [](Player& player, const Value&) -> Value {
    Value today = player.today("Arena");
    if (challengesLeft(player) > 0) refuse(EErrorCode::ConditionNotMet);
    if (today["Resets"].num() >= qoVipTable[player.vip()].arenaResetNum) refuse(EErrorCode::NotEnoughCount);
    // The price depends on the resets made so far, so he pays before the count grows. The
    // challenges then start again from 0.
    player.pay({Type::Diamond, 0, arenaResetPrice(today["Resets"].num())});
    grow(today, "Resets");
    today.set("Challenges", 0);
    return ownInfo(player);
});

// After a reset Challenges stays 0 until the next fight or sweep, so 0 on a day with a reset shows
// that it hasn't been used.
static Unused resets("竞技场重置", [](Player& player) {
    Value today = player.today("Arena");
    return paidInVain(today["Resets"].num(), !today["Challenges"].flag(), arenaResetPrice);
});

static Answer declare(MSG_ID::WS_Arena_Signature_Req, [](Player& player, const Value& ask) -> Value {
    join(player);
    // Filtered before it is measured, so that the limit applies to the text that is stored.
    std::string text = repValidText(ask["Content"].text());
    if (signCount(text) > 2 * MAX_CHAT_LEN) refuse(EErrorCode::ConditionNotMet);  // masks may have made it longer
    player.own("SelfArenaInfo").set("Signature", text);
    return ownInfo(player);
});

static Answer like(MSG_ID::WS_Arena_Like_Req, [](Player& player, const Value& ask) -> Value {
    join(player);
    // If another has taken the top since he last looked, his like is refused instead of going to
    // someone he didn't mean.
    if (ask["PlayerId"].num() != idAt(1)) refuse(EErrorCode::InvalidId);
    if (player.today("Arena")["Liked"].flag()) refuse(EErrorCode::NotEnoughCount);
    player.today("Arena").set("Liked", 1);
    player.gain(worshipAward);
    player.did("ArenaLike");
    grow(likesToday(), std::to_string(idAt(1)));
    return {{"SelfArenaInfo", ownInfo(player)}};
});

// Whoever held the place goes to where the player stood. The place is cut to the length of the
// ladder, but must be at least 1. His best rank is overwritten, even if it was better.
void server::enterArena(Player& player, int place) {
    int foot = join(player);
    place = std::min(place, ladder().size());
    changePlaces(foot, place);
    player.own("SelfArenaInfo").set("BestRank", place);
}

void server::inventArenaPast(Player& player) {
    // below counts from his own place, so -4 is someone above him. He must therefore stand on 5 or
    // lower, with at least nine places beneath him.
    constexpr struct { int below, stars, climbed; } fights[] = {{9, 3, 7}, {-4, 0, 0}, {6, 2, 3}, {5, 3, 0}, {2, 1, 2}};
    // Each fight comes 5.7 hours after the one before, oldest first: the first was 24.3 hours ago
    // and the fifth 1.5.
    double time = serverTime() - 30 * 3600;
    for (auto [below, stars, climbed] : fights) {
        int opponent = idAt(placeOf(player.id()) + below);
        Value order = battle(player, {lineup(player)}, {troopOf(opponent)}, summaryOf(opponent)), told = Value::list();
        for (bool own : {true, false}) {
            Value side = Value::list();
            // The last value is true for the heroes of the losing side: with 3 stars those of the
            // opponent, with 0 his own. The one before the two at the end is true for the first
            // hero of a side.
            for (Value hero : order[own ? "SelfFormation" : "EnemyFormation"][0]["HeroList"])
                side.add(Value::list(
                    {infoOf(hero)["TemplateId"], roll(20000, 90000), 0, roll(10000, 60000), side.size() == 0, 0, own != (stars > 0)}));
            told.add(side);
        }
        time += 5.7 * 3600;
        Value fight = {{"Opponent", opponent}, {"Tm", time}, {"Stars", stars}, {"BattleInfo", Value::parse(order.json())}};
        // Only the record tells of places climbed; the ladder itself isn't touched, and no awards
        // are given.
        remember(player, fight, recordDuel(player, fight, told, EBattleType::Arena), climbed, fightAwards(stars > 0));
    }
}
