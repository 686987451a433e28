/*
 * Sends the player into the game and out again. The login takes its fields from g_Login, all but
 * PROTO_VERSION, so they have to be filled first.
 */
#include "msg_Login.h"
#include "messages.h"
#include "qoLogin.h"
#include "rules/common/constants.h"

void WS_Login_Game_Req() {
    send(MSG_ID::WS_Login_Game_Req,
         {{"ServerId", g_Login.selectServerId},
          {"ChannelId", g_Login.kx_channel},
          {"AccountId", g_Login.accountId},
          {"Account", g_Login.account},
          {"IMEI", g_Login.device_uuid},
          {"Version", PROTO_VERSION},
          {"Platform", g_Login.platform},
          {"Ticket", g_Login.ticket}});
}
// Quietly, so that no waiting circle blocks the player's touches.
void WS_Login_GameComplete_Req() { send(MSG_ID::WS_Login_GameComplete_Req, {}, Quietly); }
void WS_Login_Out_Req() { send(MSG_ID::WS_Login_Out_Req); }
void WS_Common_GetGameEnv_Req() { send(MSG_ID::WS_Common_GetGameEnv_Req, {}, Quietly); }
