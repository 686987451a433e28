/*
 * Sends the requests about the god weapon and takes in their answers. Each answer goes through
 * store, which updates the player's data first and then hands the new GodInfo to kGodHandler.
 * Feeding also keeps the level from before the request, to compare it with the one that comes
 * back.
 */
#include "msg_God.h"
#include "client/core/events.h"
#include "client/online/messages.h"
#include "client/player/qoSelf.h"
#include "client/ui/bubble.h"
#include "client/ui/ui.h"
#include "qoGodHandler.h"
#include "rules/common/constants.h"

static void store(const Value& ack) {
    g_Self->kDataChange.update(ack);
    kGodHandler->updateGodInfo(ack["RetData"]["GodInfo"]);
}

void WS_God_Change_Req(int god) { send(MSG_ID::WS_God_Change_Req, {{"GodId", god}}); }
static Ack changed(MSG_ID::WS_God_Change_Ack, [](const Value& ack) {
    kGodHandler->bgodChange = true;
    store(ack);
    sendEvent(Event_Update_Formation);
});

static void feed(MSG_ID request, const Value& fields = {}) {
    // Noted before sending, as the answer only tells the new level: 5 to 6 plays the effect, 5 to
    // 5 doesn't.
    kGodHandler->godLevelPreReqLevelUp = g_GameData["GodInfo"]["Level"].num();
    send(request, fields);
}
void WS_God_Upgrade_Req(int stone, int count) { feed(MSG_ID::WS_God_Upgrade_Req, {{"ItemTid", stone}, {"Count", count}}); }
void WS_God_FastUpgrade_Req() { feed(MSG_ID::WS_God_FastUpgrade_Req); }

static void onFed(const Value& ack) {
    if (ack["RetData"]["GodInfo"]["Level"].num() > kGodHandler->godLevelPreReqLevelUp) showEffectUIPlayWnd(UI_EFFECT_SHENGJI_SUC);
    store(ack);
}
static Ack fed(MSG_ID::WS_God_Upgrade_Ack, onFed), fedAll(MSG_ID::WS_God_FastUpgrade_Ack, onFed);

void WS_God_UpgradeStar_Req() { send(MSG_ID::WS_God_UpgradeStar_Req); }
static Ack starRaised(MSG_ID::WS_God_UpgradeStar_Ack, [](const Value& ack) {
    showEffectUIPlayWnd(UI_EFFECT_JINJIE_SUC);
    store(ack);
});

void WS_God_UpgradeSkill_Req(int slot) { send(MSG_ID::WS_God_UpgradeSkill_Req, {{"Index", slot}}); }
static Ack skillTried(MSG_ID::WS_God_UpgradeSkill_Ack, [](const Value& ack) {
    // A failed try is answered too, and its data is stored just like that of a success.
    if (ack["RetData"]["UpgradeState"].num() == 0) showBubble("技能升级失败");
    else showEffectUIPlayWnd(UI_EFFECT_SHENGJI_SUC);
    store(ack);
});
