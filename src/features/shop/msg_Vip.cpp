/*
 * Orders recharges and collects the gifts that go with them. An order goes out signed, its answer
 * is checked by isGenuine and handed to qoChannelUtil_Pay, and the credit arrives separately as
 * WS_Vip_SuccessOrder_Ack. Gifts share another path: the hero is revealed, the gains are booked,
 * then the stored VipInfo is renewed and an event sent. Where the hero is known only from the
 * offer, his id waits in kVipHandler->lastTemplateId between request and answer.
 */
#include "msg_Vip.h"
#include "base/digest.h"
#include "client/core/events.h"
#include "client/online/messages.h"
#include "client/online/qoChannelUtil.h"
#include "client/online/qoGlobalUtil.h"
#include "client/online/qoLogin.h"
#include "client/online/qoWsMsgHandler.h"
#include "client/player/Gains.h"
#include "client/ui/bubble.h"
#include "features/tavern/tavern.h"
#include "qoVipHandler.h"
#include "rules/common/enums.h"
#include "rules/common/settings.h"
#include "rules/shop/qoVipTable.h"

// ---- Orders

static std::string playerId() { return g_GameData["BaseInfo"]["PlayerId"].text(); }

// Sign is the digest of player and goods, for player 7 and goods 20001 that of "7:20001". Cfm is
// the digest of Sign, the order key and extra, in this order, so another extra changes Cfm but not
// Sign.
static void order(MSG_ID request, int goods, std::string_view extra) {
    std::string sign = getMd5(playerId() + ":" + std::to_string(goods)), key = settings()["keys"]["order"].text();
    send(request, {{"GoodsId", goods}, {"Extra", extra}, {"Sign", sign}, {"Cfm", getMd5(sign + key + std::string(extra))}});
}

static bool isGenuine(const Value& order) {
    std::string signedText = playerId();
    // The sequence is part of the signature: PlayerId, GameOrderId, GoodsId, Price and CCY, joined
    // by colons. Reordering the fields would make each order fail the check.
    for (auto* field : {"GameOrderId", "GoodsId", "Price", "CCY"}) signedText += ":" + order[field].text();
    if (getMd5(signedText) == order["Sign"].text()) return true;
    showBubble("签名错误");
    return false;
}

void buyOffer(int goods) {
    qoGlobalUtil::GameCallSDKFunction("appTrack", "gdt_pay_touch", qoVipShopTable.getGoodName(goods));
    // Both ways begin with an empty extra, as there is no receipt yet.
    if (qoChannelUtil::isQoPayChannel(g_Login.channel)) WS_Vip_QOCreateOrder_Req(goods, "");
    else qoChannelUtil_Pay::onPay(goods);
}

void WS_Vip_CreateOrder_Req(int goods, std::string_view extra) { order(MSG_ID::WS_Vip_CreateOrder_Req, goods, extra); }
static Ack created(MSG_ID::WS_Vip_CreateOrder_Ack, [](const Value& ack) {
    Value order = ack["RetData"];
    if (!isGenuine(order)) return;
    if (!qoChannelUtil::isIosPay())
        return qoChannelUtil_Pay::onPayOrderInfoReqByChanelType(order, qoVipShopTable.getGoodName(order["GoodsId"].num()));
    // Deleted before the next is asked for: sendNextOrderReq takes the first order kept, which
    // could otherwise be the one just answered. In this way the kept purchases go out one after
    // the other, each answer setting off the next request.
    qoChannelUtil_Pay::delIOSPayOrder(order["Extra"].text());
    qoChannelUtil_Pay::sendNextOrderReq();
});

void WS_Vip_QOCreateOrder_Req(int goods, std::string_view extra) { order(MSG_ID::WS_Vip_QOCreateOrder_Req, goods, extra); }
static Ack createdOwn(MSG_ID::WS_Vip_QOCreateOrder_Ack, [](const Value& ack) {
    // On a failed check isGenuine has already told the player, so the order just ends here.
    if (isGenuine(ack["RetData"])) qoChannelUtil_Pay::onQoOrderInfoReq(ack["RetData"]);
});

void tellRecharge() {
    showBubble("充值成功");
    tellMissed();
}

// The server has the client ask for this, once an order is paid. If that was while the line was down, the snapshot has brought all of it.
static Ack credited(MSG_ID::WS_Vip_SuccessOrder_Ack, [](const Value& ack) {
    if (g_WsMsgHandler->isCatchingUp()) tellRecharge();
    else showBubble("充值成功");
    g_GameData.set("VipInfo", ack["RetData"]["VipInfo"]);
    g_Self->updateBaseInfo(ack["RetData"]["BaseInfo"]);
    g_Self->kDataChange.update(ack);
    sendEvent(Event_Update_Diamond);
});

// ---- Gifts

static void given(const Value& ack, int hero = 0) {
    // A hero of 0 stands for a gift that names none. VipInfo is stored after the gains but before
    // the event, whose listeners may read it.
    revealThenGain(hero, ack);
    g_GameData.set("VipInfo", ack["RetData"]["VipInfo"]);
    sendEvent(Event_Update_Diamond);
}

void WS_Vip_VipGiftBuy_Req(int vipLevel) {
    // Noted before sending, because the answer's handler takes the hero from here and not from the
    // answer.
    kVipHandler->lastTemplateId = heroAmong(kVipHandler->getVipGiftDetailByLevel(vipLevel)["AwardList"]);
    send(MSG_ID::WS_Vip_VipGiftBuy_Req, {{"VipLevel", vipLevel}});
}
// Hands over the id and sets it back to 0 in one step, so that a later answer can't reveal the
// same hero again.
static Ack giftBought(MSG_ID::WS_Vip_VipGiftBuy_Ack, [](const Value& ack) { given(ack, std::exchange(kVipHandler->lastTemplateId, 0)); });

void WS_Vip_DailyLimitAward_Req(int goods) { send(MSG_ID::WS_Vip_DailyLimitAward_Req, {{"GoodsId", goods}}); }
static Ack smallGift(MSG_ID::WS_Vip_DailyLimitAward_Ack, [](const Value& ack) { given(ack); });

void WS_Vip_FirstCardAward_Req(FirstCard card) { send(MSG_ID::WS_Vip_FirstCardAward_Req, {{"CardType", card}}); }
static Ack cardGift(MSG_ID::WS_Vip_FirstCardAward_Ack, [](const Value& ack) {
    given(ack);
    sendEvent(Event_FirstCardAward_Ack);
});

void WS_ActivityAct_FirstRecharge_Req() {
    kVipHandler->lastTemplateId = g_GameData["VipInfo"]["FirstBuy"]["AwardList"].find("Type", ECommonAwardType::Hero)["Id"].num();
    send(MSG_ID::WS_ActivityAct_FirstRecharge_Req);
}
static Ack firstGift(MSG_ID::WS_ActivityAct_FirstRecharge_Ack, [](const Value& ack) {
    revealThenGain(std::exchange(kVipHandler->lastTemplateId, 0), ack);
    // Replaces FirstBuy alone; the rest of VipInfo stays as it was stored.
    g_GameData["VipInfo"].set("FirstBuy", ack["RetData"]["FirstBuy"]);
    sendEvent(Event_Activity_Ack);
});
