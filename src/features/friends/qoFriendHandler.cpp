/*
 * Holds what the server has told about friends, applications and bosses, and answers the windows'
 * questions from it. Message handlers bring data in through the update, pass and delete methods;
 * windows and red points read it back out. A window that needs data first raises a flag and sends
 * a request, and the answer lowers the flag and opens it. The full friend data has to arrive
 * before partial updates count, as those are dropped until then. Bosses are kept apart, told from
 * one another by finder and degree together.
 */
#include "qoFriendHandler.h"
#include "client/core/events.h"
#include "client/online/Mishap.h"
#include "client/online/qoChannelUtil.h"
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoSelf.h"
#include "features/city/qoFunHelper.h"
#include "features/city/qoLinkHelper.h"
#include "features/tips/tips.h"
#include "msg_Friends.h"
#include "rules/friends/friendRules.h"
#include "rules/friends/qoFriendBossTable.h"
#include <utility>

// Both friends and applicants keep their id under PlayerBaseInfo, so one search serves both lists.
// Callers must test for -1 before they use the place.
static int placeOf(const Value& list, Uid player) {
    for (int i = 0; i < list.size(); i++)
        if (list[i]["PlayerBaseInfo"]["PlayerId"].whole() == player) return i;
    return -1;
}

static void removeFrom(const Value& list, Uid player) {
    if (int place = placeOf(list, player); place >= 0) list.remove(place);
}

// ---- What the server tells

void qoFriendHandler::openFriend() {
    // With the data at hand the window opens at once. Otherwise the flag leaves it to
    // updateFriendinfo.
    if (frienddata) return showFriendWnd();
    bfriendinfoReq = true;
    WS_Friends_GetData_Req();
}

static Link way(
    "friend", [] { kFriendHandler->openFriend(); }, EFuncType::Friends);

void qoFriendHandler::updateFriendinfo(const Value& data) {
    frienddata = data;
    // A list that is missing from the answer becomes an empty one, so that later additions and
    // loops find a list.
    for (auto* list : {"FriendsList", "FriendsApplyList"})
        if (!frienddata[list].isList()) frienddata.set(list, Value::list());
    // Later answers only refresh the data, since the exchange has lowered the flag.
    if (std::exchange(bfriendinfoReq, false)) showFriendWnd();
}

void qoFriendHandler::updateFriendList(const Value& list) {
    if (frienddata && list.isList()) frienddata.set("FriendsList", list);
}

void qoFriendHandler::updateFriendsData(const Value& entry) {
    Value held = getFriendInfoById(entry["PlayerBaseInfo"]["PlayerId"].whole()), friends = Value::list();
    if (!held) return;
    // The list is built anew with the entry in the old one's place, so the order of friends stays.
    // An entry for a stranger has been dropped above.
    for (Value one : frienddata["FriendsList"]) friends.add(one == held ? entry : one);
    frienddata.set("FriendsList", friends);
}

void qoFriendHandler::updateFriendsBaseInfo(const Value& info) {
    if (frienddata && info) frienddata.set("FriendsBaseInfo", info);
}

void qoFriendHandler::delFriendsById(Uid player) { removeFrom(frienddata["FriendsList"], player); }
void qoFriendHandler::delFriendsApplyListById(Uid player) { removeFrom(frienddata["FriendsApplyList"], player); }

void qoFriendHandler::passFriendApply(const Value& entry) {
    Uid player = entry["PlayerBaseInfo"]["PlayerId"].whole();
    // Someone who is a friend already isn't listed twice. The application goes in either case,
    // even when the answer carries no usable entry.
    if (entry.isRecord() && !getFriendInfoById(player)) frienddata["FriendsList"].add(entry);
    delFriendsApplyListById(player);
}

void qoFriendHandler::clearFriendsApplyList() {
    if (frienddata) frienddata.set("FriendsApplyList", Value::list());
}

// ---- Questions

Value qoFriendHandler::getFriendInfoById(Uid player) const {
    int place = placeOf(frienddata["FriendsList"], player);
    return place < 0 ? Value() : frienddata["FriendsList"][place];
}

// Pairs compare by the first number, then the second, and the level is negated so that the higher
// comes first. Friends with count and level (1, 5), (0, 2) and (0, 4) give (1, -5), (0, -2) and
// (0, -4), and so come out as (0, 4), (0, 2), (1, 5).
Value qoFriendHandler::getFriendJhList() const {
    auto order = [](const Value& entry) {
        return std::pair(entry["FriendsBaseData"]["ActionCount"].real(), -entry["FriendsBaseData"]["Level"].real());
    };
    frienddata["FriendsList"].sort([&](const Value& a, const Value& b) { return order(a) < order(b); });
    return frienddata["FriendsList"];
}

bool qoFriendHandler::isTiliSpent() const { return frienddata["FriendsBaseInfo"]["TiliCount"].num() >= friendRules::tiliMax(); }

static bool anyBond(const Value& friends, bool (*fits)(const Value& bond)) {
    for (Value entry : friends)
        if (fits(entry["FriendsBaseData"])) return true;
    return false;
}
bool qoFriendHandler::canGiveTili() const {
    // Once the day's giving is spent, a friend who has had nothing yet no longer counts.
    return !isTiliSpent() && anyBond(frienddata["FriendsList"], [](const Value& bond) { return bond["GiveTili"].num() == 0; });
}
bool qoFriendHandler::canTakeTili() const {
    return anyBond(frienddata["FriendsList"], [](const Value& bond) { return bond["GetTili"].num() == EGiftState::Waits; });
}

bool qoFriendHandler::isFull() const { return frienddata["FriendsList"].size() >= friendRules::mostFriends(g_Self->getVipLevel()); }
// Applications don't count while the list is full.
bool qoFriendHandler::hasFriendsApply() const { return frienddata["FriendsApplyList"].size() > 0 && !isFull(); }

bool qoFriendHandler::hasFriendsTiliNotify() const {
    if (isTiliSpent()) return false;
    // With 100 stamina of a capacity of 100, gifts that wait raise no notice, but a friend to give
    // to still does.
    bool room = g_GameData["Wealth"]["Tili"].num() < g_GameData["CapacityInfo"]["Tili"].num();
    return canGiveTili() || (room && canTakeTili());
}

bool qoFriendHandler::hasFriendsJhNotify() const {
    for (Value entry : frienddata["FriendsList"])
        if (entry["FriendsBaseData"]["ActionCount"].num() <= 0) return !firstInJhUI;
    return false;
}

bool qoFriendHandler::haveNewBoss() {
    if (!haveNewFriendBoss || newBossInfo["BossRoleId"].whole() != g_Self->getPlayerId()) return false;
    // Lowered before the lookup, so a boss that is gone by now isn't asked after again. A boss
    // found by somebody else returned above and left the flag up.
    haveNewFriendBoss = false;
    newBossInfo = bossNow(newBossInfo);
    if (!newBossInfo) return false;  // friends have slain it meanwhile
    showFriendBossWnd(newBossInfo);
    return true;
}

static bool isSame(const Value& one, const Value& other) {
    return one["BossRoleId"].whole() == other["BossRoleId"].whole() && one["BossDegree"].num() == other["BossDegree"].num();
}

Value qoFriendHandler::bossNow(const Value& boss) const {
    Value now;
    for (Value one : bossList)
        if (isSame(one, boss)) now = one;  // a new one is announced at the end
    return now;
}

void qoFriendHandler::updateBoss(const Value& boss) {
    Value list = Value::list();
    // A boss that isn't in the list is not added to it, but curBossInfo takes it all the same.
    for (Value one : bossList) list.add(isSame(one, boss) ? boss : one);
    bossList = list;
    curBossInfo = boss;
}

// The window that was to open with an answer doesn't open with a later one, over whatever he does then.
static Mishap unanswered([](Mishap::Kind) { kFriendHandler->bfriendinfoReq = kFriendHandler->openFriendBoss = false; });

static RedPoint friendsWait(ERedPointType::Friend, [] {
    return !qoFunHelper::isLockNoTip(EFuncType::Friends) &&
           (kFriendHandler->hasFriendsApply() || kFriendHandler->hasFriendsTiliNotify() || kFriendHandler->hasFriendsJhNotify());
});

static Hooked forReports(qoChannelUtil_Report::friendsList, [] { return kFriendHandler->frienddata["FriendsList"]; });
