/*
 * Sends the changes that a player makes to his own profile and takes in the answers. Each request
 * function packs its fields under a message id, and a static Ack handles the answer when it
 * arrives. All the handlers end up in changed(), which stores the new BaseInfo; those for the
 * first setup and for renaming give the answer to kDataChange before that.
 */
#include "msg_Common.h"
#include "client/core/events.h"
#include "client/online/messages.h"
#include "client/online/qoChannelUtil.h"
#include "client/ui/bubble.h"
#include "qoSelf.h"

static void changed(const Value& ack) { g_Self->updateBaseInfo(ack["RetData"]["BaseInfo"]); }

void WS_Common_SetFirst_Req(int avatar, std::string_view name) {
    send(MSG_ID::WS_Common_SetFirst_Req, {{"AvatarId", avatar}, {"RoleName", name}});
}
static Ack created(MSG_ID::WS_Common_SetFirst_Ack, [](const Value& ack) {
    g_Self->kDataChange.update(ack);
    changed(ack);
    // Sent after changed(), so that whoever hears it finds the new BaseInfo in place.
    sendEvent(Event_FirstRoleInfoSet_Ack);
    qoChannelUtil_Report::submitRoleInfoByChannel(ESubRoleInfoType::E_CREATE);
});

void WS_Common_SetRoleName_Req(std::string_view name) { send(MSG_ID::WS_Common_SetRoleName_Req, {{"RoleName", name}}); }
static Ack renamed(MSG_ID::WS_Common_SetRoleName_Ack, [](const Value& ack) {
    g_Self->kDataChange.update(ack);
    changed(ack);
    // Renaming brings CDInfo as well, which replaces the stored one whole.
    g_GameData.set("CDInfo", ack["RetData"]["CDInfo"]);
});

void WS_Common_SetHeadId_Req(int head) { send(MSG_ID::WS_Common_SetHeadId_Req, {{"HeadId", head}}); }
void WS_Common_SetHeadBorderId_Req(int border) { send(MSG_ID::WS_Common_SetHeadBorderId_Req, {{"HeadBorderId", border}}); }
// No value goes along; the client learns the result from BaseInfo in the answer.
void WS_Common_SetSex_Req() { send(MSG_ID::WS_Common_SetSex_Req); }
void WS_Common_SetSignature_Req(std::string_view text) { send(MSG_ID::WS_Common_SetSignature_Req, {{"Signature", text}}); }
static Ack headed(MSG_ID::WS_Common_SetHeadId_Ack, changed), bordered(MSG_ID::WS_Common_SetHeadBorderId_Ack, changed),
    sexed(MSG_ID::WS_Common_SetSex_Ack, changed), signedAnew(MSG_ID::WS_Common_SetSignature_Ack, changed);

void WS_Common_ActHeadBorderId_Req(int border) { send(MSG_ID::WS_Common_ActHeadBorderId_Req, {{"HeadBorderId", border}}); }
static Ack unlocked(MSG_ID::WS_Common_ActHeadBorderId_Ack, [](const Value& ack) {
    changed(ack);
    showBubble("激活成功");
});
