/*
 * Sends the requests about friends and puts the answers into kFriendHandler. A request changes no
 * list itself: the handler of its Ack does so once the server has answered, so the lists hold what
 * the server confirmed. Answers that also change the player's own data go through kDataChange
 * before the friends are updated. Giving and taking share one handler each for a single friend and
 * for all of them.
 */
#include "msg_Friends.h"
#include "client/core/events.h"
#include "client/online/messages.h"
#include "client/player/qoSelf.h"
#include "client/ui/bubble.h"
#include "qoFriendHandler.h"

void WS_Friends_GetData_Req() { send(MSG_ID::WS_Friends_GetData_Req); }
static Ack got(MSG_ID::WS_Friends_GetData_Ack, [](const Value& ack) {
    // An answer without a record leaves the known friends alone, but the event goes out either
    // way.
    if (ack["RetData"].isRecord()) kFriendHandler->updateFriendinfo(ack["RetData"]);
    sendEvent(Event_TeamForce);
});

// ---- Finding and losing them

void WS_Friends_Apply_Req(Uid player) {
    // Someone who is a friend already is turned down here, and no request is sent.
    if (kFriendHandler->getFriendInfoById(player)) return showBubble("已经是好友");
    send(MSG_ID::WS_Friends_Apply_Req, {{"PlayerId", player}});
}
// This confirms only that the request went through; the friend list is not touched.
static Ack applied(MSG_ID::WS_Friends_Apply_Ack, [](const Value&) { showBubble("申请成功"); });

void WS_Friends_ApplyPass_Req(Uid player) { send(MSG_ID::WS_Friends_ApplyPass_Req, {{"PlayerId", player}}); }
static Ack passed(MSG_ID::WS_Friends_ApplyPass_Ack, [](const Value& ack) {
    kFriendHandler->passFriendApply(ack["RetData"]["FriendsDetail"]);
});

void WS_Friends_ApplyRefuse_Req(Uid player) { send(MSG_ID::WS_Friends_ApplyRefuse_Req, {{"PlayerId", player}}); }
static Ack refused(MSG_ID::WS_Friends_ApplyRefuse_Ack, [](const Value& ack) {
    // Here RetData is the player's id itself, whereas the answer to a deletion is a record with a
    // PlayerId in it.
    kFriendHandler->delFriendsApplyListById(ack["RetData"].whole());
});

void WS_Friends_ApplyRefuseAll_Req() { send(MSG_ID::WS_Friends_ApplyRefuseAll_Req); }
// The answer names nobody, so the whole list of applicants is emptied.
static Ack allRefused(MSG_ID::WS_Friends_ApplyRefuseAll_Ack, [](const Value&) { kFriendHandler->clearFriendsApplyList(); });

void WS_Friends_Delete_Req(Uid player) { send(MSG_ID::WS_Friends_Delete_Req, {{"PlayerId", player}}); }
static Ack deleted(MSG_ID::WS_Friends_Delete_Ack, [](const Value& ack) {
    // The base info brings the new DelCount, by which the friend's card decides whether another
    // deletion is allowed today.
    kFriendHandler->updateFriendsBaseInfo(ack["RetData"]["FriendsBaseInfo"]);
    kFriendHandler->delFriendsById(ack["RetData"]["PlayerId"].whole());
});

void WS_Friends_Search_Req(std::string_view name) { send(MSG_ID::WS_Friends_Search_Req, {{"RoleName", name}}); }
static Ack found(MSG_ID::WS_Friends_Search_Ack, [](const Value& ack) {
    // An empty result is stored as well, so that the one from the search before doesn't stay.
    kFriendHandler->FriendsSearchAckData = ack["RetData"];
    if (!ack["RetData"]["SearchList"].size()) showBubble("没有此玩家");
});

void WS_Friends_Recommend_Req() { send(MSG_ID::WS_Friends_Recommend_Req, {}, Quietly); }
static Ack recommended(MSG_ID::WS_Friends_Recommend_Ack, [](const Value& ack) {
    kFriendHandler->FriendsRecommendAckData = ack["RetData"];
});

// ---- Interactions and gifts

void WS_Friends_Action_Req(Uid player, int actionType) {
    send(MSG_ID::WS_Friends_Action_Req, {{"PlayerId", player}, {"ActionType", actionType}});
}
static Ack acted(MSG_ID::WS_Friends_Action_Ack, [](const Value& ack) {
    // kDataChange gets the whole answer and not just its RetData.
    g_Self->kDataChange.update(ack);
    kFriendHandler->updateFriendsData(ack["RetData"]["FriendsDetail"]);
    showFriendBubble(ack["RetData"]["FriendsDetail"]);
});

// The answer brings one friend, or all of them.
static void updateFriends(const Value& data) {
    // All three parts are passed on, whether the answer brought them or not, so these methods of
    // the handler have to put up with an empty value.
    kFriendHandler->updateFriendsBaseInfo(data["FriendsBaseInfo"]);
    kFriendHandler->updateFriendsData(data["FriendsDetail"]);
    kFriendHandler->updateFriendList(data["FriendsList"]);
}

// Unlike onTaken, this passes nothing to kDataChange and updates only the friends' side.
static void onGiven(const Value& ack) {
    showBubble("赠送成功");
    updateFriends(ack["RetData"]);
}
void WS_Friends_GiveTili_Req(Uid player) { send(MSG_ID::WS_Friends_GiveTili_Req, {{"PlayerId", player}}); }
void WS_Friends_GiveTiliAll_Req() { send(MSG_ID::WS_Friends_GiveTiliAll_Req); }
static Ack given(MSG_ID::WS_Friends_GiveTili_Ack, onGiven), allGiven(MSG_ID::WS_Friends_GiveTiliAll_Ack, onGiven);

// Taking a gift adds to the player's own data too, so the answer goes to kDataChange as well as to
// the friends.
static void onTaken(const Value& ack) {
    showBubble("领取成功");
    g_Self->kDataChange.update(ack);
    updateFriends(ack["RetData"]);
}
void WS_Friends_GetTili_Req(Uid player) { send(MSG_ID::WS_Friends_GetTili_Req, {{"PlayerId", player}}); }
void WS_Friends_GetTiliAll_Req() { send(MSG_ID::WS_Friends_GetTiliAll_Req); }
static Ack taken(MSG_ID::WS_Friends_GetTili_Ack, onTaken), allTaken(MSG_ID::WS_Friends_GetTiliAll_Ack, onTaken);
