// Friends. Each of two keeps his own side of their bond: {Id, Level, Friendly, Log, Gift}; what they do for each other in a day begins anew
// each morning. The people answer as good neighbours do: they agree at once, return a gift, and now and then ask by themselves.
#include "friends.h"
#include "rules/common/constants.h"
#include "rules/friends/friendRules.h"
#include "server/heroes/heroes.h"
#include "server/host/Watch.h"
#include "server/host/locks.h"
#include "server/host/weights.h"
#include "server/people/battles.h"
#include "server/people/duels.h"
#include "server/people/fights.h"
#include "server/people/others.h"
#include <algorithm>

static constexpr FightMode sparringFight{.name = "Sparring", .versus = true};

using namespace friendRules;
using Type = ECommonAwardType;

// A gift taken brings giftTili stamina. The other numbers are upper limits: of log entries kept
// for a bond, of waiting applicants, of names that a search returns, and of strangers recommended
// at a time.
constexpr int giftTili = 2, logLength = 10, mostApplicants = 30, mostFound = 20, recommendations = 8;
// These have to be compile-time constants, because NothingToGive and NothingToTake are passed to
// withOne and withAll as template arguments.
constexpr int FriendsFull = 3851, HisFriendsFull = 3853, AlreadyFriends = 3855, AlreadyApplied = 3857, NothingToGive = 3859,
              NothingToTake = 3861;

// ---- Bonds

static Value bondOf(Player& player, int other) { return player.list("Friends").find("Id", other); }

// What comes back is the stored record itself, so a caller's set or grow on it lasts for the day.
// It is kept apart from the bond: ending a friendship and renewing it on the same day gives no
// second gift or fresh actions.
static Value todayWith(Player& player, int other) {  // Gave, Took, Actions
    Value all = player.today("Friends");
    if (!all[other]) all.set(std::to_string(other), Value::record());
    return all[other];
}

// Turns the id in a request into one that surely has a bond, so callers can use bondOf on it
// without another check.
static int friendNamed(Player& player, const Value& ask) {
    if (!bondOf(player, ask["PlayerId"].num())) refuse(EErrorCode::InvalidId);
    return ask["PlayerId"].num();
}

// Stops at the first match, so the loop never goes on over a list whose places have just shifted.
// The result tells callers such as takeApplicant whether the id was there at all.
static bool drop(const Value& list, int id) {
    for (int i = 0; i < list.size(); i++)
        if (list[i]["Id"].num() == id) {
            list.remove(i);
            return true;
        }
    return false;
}

// Does it to both sides, where the other is played, and has his client ask anew.
static void onBothSides(Player& player, int other, const Function<void(Player& one, int his)>& change) {
    // Each call gets the id of the opposite side: the player sees other, and the other sees
    // player.id(). Only the other's client is told to ask anew. The player's own must learn of it
    // from the answer, or from a sync by the caller.
    change(player, other);
    if (auto he = playerOf(other)) {
        change(*he, player.id());
        he->sync(MSG_ID::WS_Friends_GetData_Req);
    }
}

// The ids are a copy, so a caller may change the bonds while it walks through them.
std::vector<int> server::friendsOf(Player& player) {
    std::vector<int> ids;
    for (Value bond : player.list("Friends")) ids.push_back(bond["Id"].num());
    return ids;
}

// Applications are dropped on both sides, so that two which crossed leave nothing behind. It tests
// neither for room nor for an existing bond and would add a second one, so callers have to check
// first.
void server::befriend(Player& player, int other) {
    onBothSides(player, other, [](Player& one, int his) {
        drop(one.list("Applicants"), his);
        one.list("Friends").add({{"Id", his}, {"Level", 0}, {"Friendly", 0}, {"Log", Value::list()}});
    });
}

// Friendly holds only the points towards the next level. If the first two levels needed 100 and
// 200, then 350 points on a new bond would leave 350 - 100 - 200 = 50 at level 2. The need is read
// before Level grows, so the old level's price is paid. A need of 0 or less ends the climb, and
// further points just pile up.
static void addGoodwill(Value bond, int points) {
    grow(bond, "Friendly", points);
    for (int need; (need = getFriendlyByLv(bond["Level"].num())) > 0 && bond["Friendly"].num() >= need; grow(bond, "Level"))
        grow(bond, "Friendly", -need);
}

// The actor is stored as an id, so the same entry can go into both sides' logs. The value is the
// goodwill earned, or for sparring 1 for a win and 0 for a defeat.
static void addToLog(Value bond, int actor, int kind, int value, double time) {
    keepNewest(bond, "Log", {{"PlayerId", actor}, {"ActionType", kind}, {"ActionTm", stampOf(time)}, {"ActionValue", value}}, logLength);
}

// Took is tested first, so each friend yields one gift a day at most. A player's gift is a mark on
// the bond and waits over midnight. One from the people is worked out, not stored: it is there if
// he gave to them today, or on three days of four. With id plus day at 1004 the remainder by 4 is
// 0 and nothing comes unasked; at 1005 something does.
static int giftFrom(Player& player, int other) {
    Value today = todayWith(player, other);
    if (today["Took"].flag()) return EGiftState::Taken;
    bool given = isPerson(other) ? today["Gave"].flag() || (other + player.day()) % 4 : bondOf(player, other)["Gift"].flag();
    return given ? EGiftState::Waits : EGiftState::None;
}

static Value detailOf(Player& player, int other) {
    Value bond = bondOf(player, other), today = todayWith(player, other);
    return {{"PlayerBaseInfo", summaryOf(other)},
            {"ActionList", bond["Log"]},
            {"FriendsBaseData",
             {{"Level", bond["Level"]},
              {"Friendly", bond["Friendly"]},
              {"ActionCount", today["Actions"].num()},
              {"GiveTili", today["Gave"].num()},
              {"GetTili", giftFrom(player, other)}}}};
}

static Value allDetails(Player& player) {
    Value list = Value::list();
    for (int other : friendsOf(player)) list.add(detailOf(player, other));
    return list;
}

static Value countersOf(Player& player) {
    return {{"TiliCount", player.doneToday("FriendGiveTili")}, {"DelCount", player.doneToday("FriendDelete")}};
}

// ---- Applications

static bool isFull(Player& player) { return player.list("Friends").size() >= mostFriends(player.vip()); }
static bool isStranger(Player& player, int other) { return other != player.id() && !bondOf(player, other); }

// New ones go to the end, so place 0 holds the earliest added: the 31st applicant pushes that one
// out. It doesn't look for duplicates; both callers do so beforehand.
static void addApplicant(Player& player, int applicant, double time) {
    Value list = player.list("Applicants");
    list.add({{"Id", applicant}, {"Tm", time}});
    if (list.size() > mostApplicants) list.remove(0);
}

// One of the people a day, as long as he has few friends.
static void beNoticed(Player& player) {
    // This record also holds todayWith's entries, whose keys are numeric ids, so the name Noticed
    // can't clash with them.
    Value today = player.today("Friends");
    if (today["Noticed"] || !hasOpened(player, EFuncType::Friends) || player.list("Friends").size() >= 10) return;
    // The start differs by player and moves on by 7 each day. If nobody is online, the search goes
    // once round all the people and ends at the person it started from.
    int turn = player.id() + serverDay() * 7;
    for (int tries = 0; tries < people && !summaryOf(firstPerson + turn % people)["Online"].num(); tries++) turn++;  // he is there now
    int person = firstPerson + turn % people;
    // Set even if the person turns out to be a friend or an applicant already: then the day simply
    // passes without an application.
    today.set("Noticed", 1);
    if (isStranger(player, person) && !player.list("Applicants").find("Id", person)) addApplicant(player, person, serverTime());
}

static Settle neighbour(beNoticed);

static Value circleOf(Player& player) {
    Value applicants = Value::list();
    for (Value one : player.list("Applicants"))
        applicants.add({{"PlayerBaseInfo", summaryOf(one["Id"].num())}, {"ApplyTm", stampOf(one["Tm"].real())}});
    return {{"FriendsList", allDetails(player)}, {"FriendsApplyList", applicants}, {"FriendsBaseInfo", countersOf(player)}};
}
static Answer getData(MSG_ID::WS_Friends_GetData_Req, [](Player& player, const Value&) { return circleOf(player); });
static Value circleIfOpen(Player& player) { return player.level() >= OPEN_FRIENDS_LEVEL ? circleOf(player) : Value(); }
static Watch
    watched({.fetch = MSG_ID::WS_Friends_GetData_Req, .view = circleIfOpen, .toldBy = {"WS_Friends_"}, .pace = Watch::FromArrival});

// A bond takes a place on both sides, so both need room, and each side has its own refusal. The
// people have no player behind them, so for them only the player's own limit counts.
static void checkRoom(Player& player, int other) {
    if (isFull(player)) refuse(FriendsFull);
    if (auto he = playerOf(other); he && isFull(*he)) refuse(HisFriendsFull);
}

static Answer applyFor(MSG_ID::WS_Friends_Apply_Req, [](Player& player, const Value& ask) -> Value {
    int other = ask["PlayerId"].num();
    auto he = neighbourOf(other);
    if (other == player.id() || !(he || isPerson(other))) refuse(EErrorCode::InvalidId);
    requireOpen(player, EFuncType::Friends);
    if (bondOf(player, other)) refuse(AlreadyFriends);
    checkRoom(player, other);
    // Where the other has applied already, applying amounts to agreeing, so this must come before
    // the test for a repeated application. The player's own client needs the sync because the
    // answer is empty.
    if (!he || player.list("Applicants").find("Id", other)) {  // both want it
        befriend(player, other);
        player.sync(MSG_ID::WS_Friends_GetData_Req);
        return {};
    }
    if (he->list("Applicants").find("Id", player.id())) refuse(AlreadyApplied);
    addApplicant(*he, player.id(), serverTime());
    he->sync(MSG_ID::WS_Friends_GetData_Req);
    return {};
});

// Removing the entry is also the check: an id that isn't among the applicants is refused, so
// nobody can be agreed to who never asked.
static int takeApplicant(Player& player, const Value& ask) {
    if (!drop(player.list("Applicants"), ask["PlayerId"].num())) refuse(EErrorCode::InvalidId);
    return ask["PlayerId"].num();
}

static Answer agree(MSG_ID::WS_Friends_ApplyPass_Req, [](Player& player, const Value& ask) -> Value {
    int other = takeApplicant(player, ask);
    checkRoom(player, other);
    befriend(player, other);
    return {{"FriendsDetail", detailOf(player, other)}};
});

// Its answer is a bare id, so nothing else may have to be told with it.
static Answer decline(MSG_ID::WS_Friends_ApplyRefuse_Req, [](Player& player, const Value& ask) -> Value {
    return takeApplicant(player, ask);
});

static Answer declineAll(MSG_ID::WS_Friends_ApplyRefuseAll_Req, [](Player& player, const Value&) -> Value {
    player.data.remove("Applicants");
    return {};
});

// Level, goodwill, log and a waiting gift go with the bond on both sides; a later friendship
// starts from level 0.
static Answer part(MSG_ID::WS_Friends_Delete_Req, [](Player& player, const Value& ask) -> Value {
    int other = friendNamed(player, ask);
    if (player.doneToday("FriendDelete") >= DeletionsADay) refuse(EErrorCode::NotEnoughCount);
    player.did("FriendDelete");
    onBothSides(player, other, [](Player& one, int his) { drop(one.list("Friends"), his); });
    return {{"PlayerId", other}, {"FriendsBaseInfo", countersOf(player)}};
});

// ---- Finding somebody

static std::vector<int> everybody() {
    std::vector<int> ids = allPlayers();
    for (int i = 0; i < people; i++) ids.push_back(firstPerson + i);
    return ids;
}

// The name may stand anywhere in the other's name. For "Anna", "Anna" has a rest of 0 and
// "Annabel" one of 3, so the exact name leads. An empty wish must be ruled out, since it would be
// found in every name.
static Answer search(MSG_ID::WS_Friends_Search_Req, [](Player& player, const Value& ask) -> Value {
    std::string wanted = ask["RoleName"].text();
    std::vector<std::pair<size_t, int>> found;  // by the rest of the name: who bears just this one comes first
    for (int id : everybody()) {
        std::string name = isPerson(id) ? personName(id) : roleNameOf(id);
        if (id != player.id() && !wanted.empty() && name.find(wanted) != name.npos) found.emplace_back(name.size() - wanted.size(), id);
    }
    // Being stable, the sort leaves players before people where the rest is equal, as everybody
    // lists them. The limit is applied only afterwards, so it cuts off the poorest matches.
    std::ranges::stable_sort(found, {}, &std::pair<size_t, int>::first);
    Value list = Value::list();
    for (auto [rest, id] : found)
        if (list.size() < mostFound) list.add(summaryOf(id));
    return {{"SearchList", list}};
});

static Answer recommend(MSG_ID::WS_Friends_Recommend_Req, [](Player& player, const Value&) -> Value {
    std::vector<int> left = everybody();  // rather those who are there: they walk through his city
    std::erase_if(left, [&](int id) { return !isStranger(player, id); });
    std::vector<int> here = left;
    std::erase_if(here, [](int id) { return !summaryOf(id)["Online"].flag(); });
    // The draw is narrowed to those online only if they can fill the whole list. With 7 of them it
    // is made from all strangers instead, so that the list doesn't come out short.
    if (here.size() >= recommendations) left = here;
    Value chosen = Value::list();
    while (!left.empty() && chosen.size() < recommendations) chosen.add(summaryOf(takeAny(left)));
    return {{"RecommendList", chosen}};
});

// ---- Stamina: a gift costs the giver nothing, so a day's gifts are limited. Whatever has been given can be taken.

static bool give(Player& player, int other) {
    // Two limits apply: one gift a day to each friend, and tiliMax gifts in all. False means that
    // nothing has been changed.
    Value today = todayWith(player, other);
    if (today["Gave"].flag() || player.doneToday("FriendGiveTili") >= tiliMax()) return false;
    today.set("Gave", 1);
    player.did("FriendGiveTili");
    if (auto he = playerOf(other)) {
        // A mark, not a count: gifts of several days that he hasn't taken are still one gift.
        bondOf(*he, player.id()).set("Gift", 1);  // until he takes it, on whichever day
        he->sync(MSG_ID::WS_Friends_GetData_Req);
    }
    return true;
}

static bool take(Player& player, int other) {
    if (giftFrom(player, other) != EGiftState::Waits) return false;
    // Both marks are needed. Took bars a second gift today, and without removing Gift the same one
    // could be taken again tomorrow.
    todayWith(player, other).set("Took", 1);
    bondOf(player, other).remove("Gift");
    player.did("FriendGetTili");
    player.gain({Type::Tili, 0, giftTili});
    return true;
}

// The deed is a template argument, so each pairing becomes a plain function that fits into the
// table of answers below.
template <bool (*deed)(Player&, int), int nothing> static Value withOne(Player& player, const Value& ask) {
    int other = friendNamed(player, ask);
    if (!deed(player, other)) refuse(nothing);
    return {{"FriendsDetail", detailOf(player, other)}, {"FriendsBaseInfo", countersOf(player)}};
}

// Friends for whom the deed fails are passed over, and it refuses only if none succeeded. With 3
// gifts left for the day and 5 friends not yet served, the first 3 in the list get theirs.
template <bool (*deed)(Player&, int), int nothing> static Value withAll(Player& player, const Value&) {
    int done = 0;
    for (int other : friendsOf(player)) done += deed(player, other);
    if (!done) refuse(nothing);
    return {{"FriendsList", allDetails(player)}, {"FriendsBaseInfo", countersOf(player)}};
}

static Answer gifts[] = {
    {MSG_ID::WS_Friends_GiveTili_Req, withOne<give, NothingToGive>},
    {MSG_ID::WS_Friends_GiveTiliAll_Req, withAll<give, NothingToGive>},
    {MSG_ID::WS_Friends_GetTili_Req, withOne<take, NothingToTake>},
    {MSG_ID::WS_Friends_GetTiliAll_Req, withAll<take, NothingToTake>}};

static Answer interact(MSG_ID::WS_Friends_Action_Req, [](Player& player, const Value& ask) -> Value {
    int other = friendNamed(player, ask), kind = ask["ActionType"].num();
    if (kind < 1 || kind > Interactions) refuse(EErrorCode::InvalidId);
    // The limit holds for each friend separately. All refusals here come before the payment, so a
    // refused action costs nothing.
    if (todayWith(player, other)["Actions"].num() >= actionLimit()) refuse(EErrorCode::NotEnoughCount);
    Value offer = getActionInfo(kind);
    // A MoneyType of 0 makes the action free; 2 is paid in diamonds and any other in gold.
    if (int money = offer["MoneyType"].num()) player.pay({money == 2 ? Type::Diamond : Type::Gold, 0, offer["MoneyCount"].num()});
    grow(todayWith(player, other), "Actions");
    player.did("FriendAction");
    onBothSides(player, other, [&](Player& one, int his) {
        addGoodwill(bondOf(one, his), offer["friendly"].num());
        addToLog(bondOf(one, his), player.id(), kind, offer["friendly"].num(), serverTime());
    });
    return {{"FriendsDetail", detailOf(player, other)}};
});

// Each day one of his friends among the people does him a kindness, when he comes. After an absence only the last one does.
static std::vector<int> friendlyPeople(const Player& player) {
    std::vector<int> all;
    for (Value bond : player.data["Friends"])
        if (isPerson(bond["Id"].num())) all.push_back(bond["Id"].num());
    return all;
}

// The first function tells when the next kindness is due, the second does it and plans the
// following one. Kindness holds who comes and when.
static Due kindness(
    [](Player& player) {
        if (friendlyPeople(player).empty()) return Never;
        Value next = player.data["Kindness"];
        // Without a plan it is due at once. That first run finds no bond to reward and only makes
        // the plan.
        return next ? lastOf(next["Tm"].real(), 86400) : 0;
    },
    [](Player& player) {
        // The bond may have ended since the plan was made; then the kindness is left out, but the
        // next is still planned.
        if (Value bond = bondOf(player, player.data["Kindness"]["Id"].num())) {
            // The kinds 1 to 3 take turns: day 10 gives 1 + 10 % 3 = 2. It costs no money and
            // doesn't count towards the day's actions.
            int kind = 1 + serverDay() % 3, points = getActionInfo(kind)["friendly"].num();
            addGoodwill(bond, points);
            addToLog(bond, bond["Id"].num(), kind, points, serverTime());
        }
        auto friends = friendlyPeople(player);
        // The friends take turns by day: on day 10 with 4 of them, place 2 is next. The division
        // needs at least one, which the Never above ensures.
        int next = friends[size_t(serverDay()) % friends.size()];
        player.data.set("Kindness", {{"Id", next}, {"Tm", comesAt(next, serverDay() + 1)}});
    });

// ---- Sparring: with anybody, for nothing. Between friends it goes into their log.

static Value startSparring(Player& player, const Value& ask) {
    int other = ask["PlayerId"].num();
    if (other == player.id()) refuse(EErrorCode::InvalidId);
    Value order = battle(player, {lineup(player)}, {troopOf(other)}, summaryOf(other));
    sparringFight.open(player, order, {{"PlayerId", other}});
    return {{"BattleInfo", order}};
}

static Value endSparring(Player& player, const Value& ask) {
    // The opponent comes from what was stored when the fight was opened, not from this request.
    Value fight = sparringFight.close(player, ask);
    int other = fight["PlayerId"].num(), stars = fight["Stars"].num();
    player.did("FriendFight");
    // Tested at the end of the fight, so a friendship that ended meanwhile gets no entry.
    if (bondOf(player, other)) {
        onBothSides(player, other, [&](Player& one, int his) {
            addToLog(bondOf(one, his), player.id(), Sparring, stars > 0, serverTime());
        });
        player.sync(MSG_ID::WS_Friends_GetData_Req);
    }
    return {{"Result", stars}, {"AwardList", Value::list()}};
}

// Both pairs of messages share the same functions, and so the same FightMode.
static Answer sparring[] = {
    {MSG_ID::WS_Friends_FightStart_Req, startSparring},
    {MSG_ID::WS_Friends_FightResult_Req, endSparring},
    {MSG_ID::WS_Common_FightStart_Req, startSparring},
    {MSG_ID::WS_Common_FightResult_Req, endSparring}};

// ---- For tools

void server::gatherFriends(Player& player) {
    for (int i = 0; i < 8; i++) {
        int person = firstPerson + i * 3;
        befriend(player, person);
        Value bond = bondOf(player, person);
        // Falls off quickly to give bonds of different levels: 1900, 950, 380, 190 and so on down
        // to 38 points.
        addGoodwill(bond, 1900 / (1 + i * i));
        addToLog(bond, person, Sparring, i % 2, serverTime() - 3 * 86400);
        // Even turns log kinds 5 and 2, odd ones 4 and 3. The higher kind comes first because it
        // lies further back, 5 * 6 = 30 hours against 12, so the log runs from old to new.
        for (int kind : {5 - i % 2, 2 + i % 2})
            addToLog(bond, kind % 2 ? person : player.id(), kind, getActionInfo(kind)["friendly"].num(), serverTime() - kind * 6 * 3600);
    }
    for (int i = 0; i < 3; i++) addApplicant(player, firstPerson + 40 + i, serverTime() - 1500 - i * 9000);
}
