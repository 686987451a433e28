/*
 * Sends the two requests to raise a technology and takes in the server's answers, showing an
 * effect after a raise but not after a plain list.
 */
#include "msg_Tech.h"
#include "client/online/messages.h"
#include "client/player/qoSelf.h"
#include "client/ui/ui.h"
#include "features/worldmap/qoWorldHandler.h"
#include "qoTechHandler.h"
#include "rules/common/constants.h"

static void study(MSG_ID request, int tech) {
    constexpr int Scouting = 3001;  // opens more of the world's map
    // Set before sending, so the mark is there when the answer comes.
    if (tech == Scouting) kWorldHandler->needRefreshOpenDlg = true;
    send(request, {{"TechId", tech}});
}

void WS_Tech_Upgrade_Req(int tech) { study(MSG_ID::WS_Tech_Upgrade_Req, tech); }
void WS_Tech_FastUpgrade_Req(int tech) { study(MSG_ID::WS_Tech_FastUpgrade_Req, tech); }

static void take(const Value& ack) {
    // The answer's changes come first: updateTechList refreshes the red dot, which is judged by
    // the player's level and food.
    g_Self->kDataChange.update(ack);
    kTechHandler->updateTechList(ack["RetData"]["TechList"]);
}

static void celebrate(const Value& ack) {
    take(ack);
    showEffectUIPlayWnd(UI_EFFECT_SHENGJI_SUC);
}

static Ack told(MSG_ID::WS_Tech_GetData_Ack, take);
static Ack raised(MSG_ID::WS_Tech_Upgrade_Ack, celebrate);
static Ack leapt(MSG_ID::WS_Tech_FastUpgrade_Ack, celebrate);
