// Belonging to a legion, and running it.
#include "msg_Legion.h"
#include "client/core/events.h"
#include "client/online/Mishap.h"
#include "client/online/messages.h"
#include "client/player/qoSelf.h"
#include "client/ui/bubble.h"
#include "legion.h"
#include "qoLegionHandler.h"
#include <utility>

// Sends the requests for finding, joining, running and leaving a legion, and stores their answers.
// Each Ack ties a message id to a handler that writes into g_GameData, g_Self or kLegionHandler,
// and some of them then send an event or open a window. Membership passes through takeMembership,
// which stores LegionInfo before it asks hasLegion(). The flag quits on kLegionHandler links a
// request to quit with whichever answer first reports the end, so that leave() can tell quitting
// from being thrown out.
static bool takeMembership(const Value& ack) {  // whether he is in a legion
    g_GameData.set("LegionInfo", ack["RetData"]["LegionInfo"]);
    return g_Self->hasLegion();
}

// ---- Finding one

void WS_Legion_PageList_Req(int page) { send(MSG_ID::WS_Legion_PageList_Req, {{"Page", page}}); }
static Ack listed(MSG_ID::WS_Legion_PageList_Ack, [](const Value& ack) { kLegionHandler->updateLegionListInfo(ack["RetData"]); });

void WS_Legion_Search_Req(std::string_view name) { send(MSG_ID::WS_Legion_Search_Req, {{"LegionName", name}}); }
static Ack found(MSG_ID::WS_Legion_Search_Ack, [](const Value& ack) {
    if (ack["RetData"]["LegionList"].size()) kLegionHandler->LegionSearchAckData = ack["RetData"];
    else showBubble("没有查询到此军团");  // what was found before stays
});

// ---- Joining and leaving

static void join(const Value& ack) {
    // Creating, applying and joining quickly all end here. While the stored LegionInfo shows no
    // legion, the application is merely handed in and nothing else may be opened.
    if (!takeMembership(ack)) return showBubble("申请已提交");
    // Replaced whole, not merged as in takeDetail, so that no part of a former legion is carried
    // into the new one.
    kLegionHandler->legionDetail = ack["RetData"]["LegionDetail"];
    showJoinedLegion();
}

void WS_Legion_Create_Req(std::string_view name, int badge) {
    send(MSG_ID::WS_Legion_Create_Req, {{"LegionName", name}, {"IconId", badge}});
}
static Ack created(MSG_ID::WS_Legion_Create_Ack, [](const Value& ack) {
    // Goes before join, which may open the legion's windows; they then find the player's changed
    // data.
    g_Self->kDataChange.update(ack);
    join(ack);
});

void WS_Legion_Apply_Req(Uid legion) { send(MSG_ID::WS_Legion_Apply_Req, {{"LegionId", legion}}); }
void WS_Legion_JoinQuick_Req() { send(MSG_ID::WS_Legion_JoinQuick_Req); }
static Ack applied(MSG_ID::WS_Legion_Apply_Ack, join), joinedQuickly(MSG_ID::WS_Legion_JoinQuick_Ack, join);

void WS_Legion_ClearJoinCD_Req() { send(MSG_ID::WS_Legion_ClearJoinCD_Req); }
static Ack mayJoin(MSG_ID::WS_Legion_ClearJoinCD_Ack, [](const Value& ack) {
    g_Self->kDataChange.update(ack);
    // The result is not needed: the answer changes what is stored, but neither joins nor ends a
    // legion.
    takeMembership(ack);
});

static void leave() {
    // Read and cleared in one step, so that a later expulsion is not announced as a quit. With
    // quits true the player reads that he has left, and no event goes out; with false he reads
    // that he was thrown out, and Event_LegionTickOutAck follows.
    bool quits = std::exchange(kLegionHandler->quits, false);
    showBubble(quits ? "退出军团成功" : "你被踢出军团");
    kLegionHandler->leave();
    hideLegionWnds();
    if (!quits) sendEvent(Event_LegionTickOutAck);
}

void WS_Legion_Quit_Req() {
    // Raised before sending, because WS_Legion_GetSelfInfo_Ack may report the end before the
    // answer to the quit itself does.
    kLegionHandler->quits = true;
    send(MSG_ID::WS_Legion_Quit_Req);
}
static Ack quitted(MSG_ID::WS_Legion_Quit_Ack, [](const Value& ack) {
    takeMembership(ack);
    kLegionHandler->quits = true;  // whatever else has been refused meanwhile
    leave();
});

static Ack self(MSG_ID::WS_Legion_GetSelfInfo_Ack, [](const Value& ack) {
    // Must be read before takeMembership overwrites LegionInfo. Without it, a player who was in no
    // legion before would be told by this answer that he has been thrown out. A detail still held
    // counts as having belonged, too.
    bool belonged = g_Self->hasLegion() || kLegionHandler->legionDetail;
    if (takeMembership(ack)) endLegionSearch();
    else if (belonged) leave();
});

// It may have ended while the line was down. Then its windows go at once, before they ask for what only members are told.
static Mishap endedUnheard([](Mishap::Kind) {
    // A detail without a membership is the sign of an end that was not heard of. leave() comes
    // before the flag is cleared, so a quit whose answer was lost is still announced as a quit.
    // The clearing below serves the other case: a quit that failed must not colour a later
    // expulsion.
    if (!g_Self->hasLegion() && kLegionHandler->legionDetail) leave();
    kLegionHandler->quits = false;
});

// ---- What a member sees

// It may come without the games: what is known of them stays. The answer is left as it is, for it may bring more than the detail.
static void takeDetail(const Value& detail) {
    Value all = Value::record();
    // The order decides: the new detail comes second and overrides the old one part by part. From
    // {A: 1, B: 2} and {A: 3} comes {A: 3, B: 2}. A part that tests false is skipped, so it cannot
    // wipe out what is known.
    for (auto& told : {kLegionHandler->legionDetail, detail})
        for (auto [part, value] : told.fields())
            if (value) all.set(part, value);
    kLegionHandler->legionDetail = all;
}

void WS_Legion_GetData_Req() { send(MSG_ID::WS_Legion_GetData_Req); }
static Ack detail(MSG_ID::WS_Legion_GetData_Ack, [](const Value& ack) {
    if (!ack["RetData"].isRecord()) return;  // the scene would ask again without end
    takeDetail(ack["RetData"]);
    // Runs after the detail is stored, since the waiting step needs it. Emptying onceKnown before
    // the call makes it run once and lets it set a new step without losing it.
    if (auto go = std::exchange(kLegionHandler->onceKnown, {})) go();
});

// Also takes the answer to a kick. The managers go to the legion's detail and the whole answer
// becomes the member list; the event comes last, so that its listeners find both renewed.
static void takeMembers(const Value& ack) {
    kLegionHandler->updateLegionPart("ManagerInfo", ack["RetData"]["ManagerInfo"]);
    kLegionHandler->legionMemberDetail = ack["RetData"];
    sendEvent(Event_LegionMemberDetailAck);
}

void WS_Legion_GetMembers_Req() { send(MSG_ID::WS_Legion_GetMembers_Req); }
static Ack members(MSG_ID::WS_Legion_GetMembers_Ack, takeMembers);

void WS_Legion_GetLog_Req() { send(MSG_ID::WS_Legion_GetLog_Req); }
static Ack history(MSG_ID::WS_Legion_GetLog_Ack, [](const Value& ack) { kLegionHandler->LegionGetLogAckData = ack["RetData"]; });

void WS_Legion_Donate_Req(ELegionTechType tech, ECommonAwardType money) {
    send(MSG_ID::WS_Legion_Donate_Req, {{"LegionTechId", tech}, {"Type", money}});
}
// A donation touches three things: what the player owns, his own standing in the legion, and the
// legion's detail. The detail is merged, so parts missing from this answer stay.
static Ack donated(MSG_ID::WS_Legion_Donate_Ack, [](const Value& ack) {
    g_Self->kDataChange.update(ack);
    takeMembership(ack);
    takeDetail(ack["RetData"]["LegionDetail"]);
});

// ---- Applicants and offices

static void takeApplicants(const Value& ack) { kLegionHandler->LegionGetApplyAckData = ack["RetData"]; }

void WS_Legion_GetApply_Req() { send(MSG_ID::WS_Legion_GetApply_Req); }
static Ack applicants(MSG_ID::WS_Legion_GetApply_Ack, takeApplicants);

void WS_LegionManage_ApplyPass_Req(Uid player) { send(MSG_ID::WS_LegionManage_ApplyPass_Req, {{"PlayerId", player}}); }
static Ack passed(MSG_ID::WS_LegionManage_ApplyPass_Ack, [](const Value& ack) {
    // One answer serves twice: the same RetData is kept as the member list and, by takeApplicants,
    // as the list of applicants.
    kLegionHandler->legionMemberDetail = ack["RetData"];
    takeApplicants(ack);
});

void WS_LegionManage_ApplyRefuse_Req(Uid player) { send(MSG_ID::WS_LegionManage_ApplyRefuse_Req, {{"PlayerId", player}}); }
static Ack refused(MSG_ID::WS_LegionManage_ApplyRefuse_Ack, [](const Value& ack) {
    kLegionHandler->updateLegionApplyData(ack["RetData"].whole());
});

void WS_LegionManage_Kick_Req(Uid player) { send(MSG_ID::WS_LegionManage_Kick_Req, {{"PlayerId", player}}); }
static Ack kicked(MSG_ID::WS_LegionManage_Kick_Ack, takeMembers);

void WS_LegionManage_OfficeSet_Req(Uid player, ELegionOffice office) {
    send(MSG_ID::WS_LegionManage_OfficeSet_Req, {{"PlayerId", player}, {"Office", office}});
}
// Only the managers come with this answer. The member list stays as it was, but the event is sent
// all the same, as the offices have changed.
static Ack appointed(MSG_ID::WS_LegionManage_OfficeSet_Ack, [](const Value& ack) {
    kLegionHandler->updateLegionPart("ManagerInfo", ack["RetData"]["ManagerInfo"]);
    sendEvent(Event_LegionMemberDetailAck);
});

// ---- What others see of it

static void takeBaseInfo(const Value& info) {
    // Does nothing unless a detail is held. Otherwise a late answer would make a detail of base
    // info alone, and the checks above would take that for a legion the player belongs to.
    if (Value detail = kLegionHandler->legionDetail; detail.isRecord()) detail.set("LegionBaseInfo", info);
}

void WS_LegionManage_Signature_Req(std::string_view text) { send(MSG_ID::WS_LegionManage_Signature_Req, {{"Signature", text}}); }
static Ack announced(MSG_ID::WS_LegionManage_Signature_Ack, [](const Value& ack) { takeBaseInfo(ack["RetData"]); });

void WS_LegionManage_JoinSet_Req(int lowestLevel, bool confirm) {
    // confirm travels as a number, 1 or 0.
    send(MSG_ID::WS_LegionManage_JoinSet_Req, {{"LimitLvl", lowestLevel}, {"Confirm", int(confirm)}});
}
static Ack limited(MSG_ID::WS_LegionManage_JoinSet_Ack, [](const Value& ack) {
    showBubble("修改成功");
    // Here RetData is the base info itself; in the answers that takePaidChange handles it lies one
    // level deeper, under LegionBaseInfo.
    takeBaseInfo(ack["RetData"]);
    sendEvent(Event_LegionLimitSetAck);
});

static void takePaidChange(const Value& ack) {
    g_Self->kDataChange.update(ack);
    takeBaseInfo(ack["RetData"]["LegionBaseInfo"]);
}

void WS_Legion_NameChange_Req(std::string_view name) { send(MSG_ID::WS_Legion_NameChange_Req, {{"LegionName", name}}); }
// The new name is in the detail before the event goes out, so windows redrawn by it show that
// name.
static Ack renamed(MSG_ID::WS_Legion_NameChange_Ack, [](const Value& ack) {
    takePaidChange(ack);
    showBubble("修改成功");
    sendEvent(Event_LegionMemberDetailAck);
});

void WS_Legion_ClearNameChangeCD_Req() { send(MSG_ID::WS_Legion_ClearNameChangeCD_Req); }
static Ack mayRename(MSG_ID::WS_Legion_ClearNameChangeCD_Ack, [](const Value& ack) {
    takePaidChange(ack);
    showBubble("重置成功");
});

void WS_Legion_IconChange_Req(int badge) { send(MSG_ID::WS_Legion_IconChange_Req, {{"IconId", badge}}); }
static Ack badged(MSG_ID::WS_Legion_IconChange_Ack, [](const Value& ack) { takePaidChange(ack); });
