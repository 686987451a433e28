/*
 * Asks the server for a recharge order and checks the digest of its answer. The order then goes to
 * the channel's payment or, with iOS pay, its stored entry is deleted and the next one requested.
 */
#include "msg_Vip.h"
#include "core/settings.h"
#include "engine/digest.h"
#include "online/messages.h"
#include "online/qoChannelUtil.h"
#include "player/qoSelf.h"
#include "ui/bubble.h"

static std::string playerId() { return g_GameData["BaseInfo"]["PlayerId"].text(); }

void WS_Vip_CreateOrder_Req(int goods, std::string_view extra) {
    std::string sign = getMd5(playerId() + ":" + std::to_string(goods)), key = settings()["keys"]["order"].text();
    send(MSG_ID::WS_Vip_CreateOrder_Req, {{"GoodsId", goods}, {"Extra", extra}, {"Sign", sign}, {"Cfm", getMd5(sign + key + std::string(extra))}});
}

static Ack created{MSG_ID::WS_Vip_CreateOrder_Ack, [](const Value& ack) {
    Value order = ack["RetData"];
    std::string signedText = playerId();
    // The digest covers player id, GameOrderId, GoodsId, Price and Currency, joined by colons in
    // just this order; another order would fail the comparison.
    for (auto* field : {"GameOrderId", "GoodsId", "Price", "Currency"}) signedText += ":" + order[field].text();
    if (getMd5(signedText) != order["Sign"].text()) return showBubble("签名错误");
    if (!qoChannelUtil::isIosPay()) return qoChannelUtil_Pay::onPayOrderInfoReqByChanelType(order, "钻石");
    qoChannelUtil_Pay::delIOSPayOrder(order["Extra"].text());
    qoChannelUtil_Pay::sendNextOrderReq();
}};
