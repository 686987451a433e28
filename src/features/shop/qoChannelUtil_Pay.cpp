/*
 * Links orders with the payment of the channel. An answered order becomes either a text for the
 * SDK or the address of a page to open, while purchases in the app store are kept in a file until
 * they are answered. Such a purchase is saved first and sent second, and the handler of the answer
 * in msg_Vip.cpp deletes it and asks for the next. What was paid can thus outlast a restart before
 * the answer.
 */
#include "base/files.h"
#include "base/log.h"
#include "base/number.h"
#include "base/platform.h"
#include "client/online/qoChannelUtil.h"
#include "client/online/qoGlobalUtil.h"
#include "client/online/qoLogin.h"
#include "client/player/qoSelf.h"
#include "msg_Vip.h"
#include "rules/common/settings.h"
#include "rules/common/texts.h"
#include "rules/protocol/forms.h"

void qoChannelUtil_Pay::onPay(int goods) { WS_Vip_CreateOrder_Req(goods, ""); }

// The channel decides which fields the text holds and in what sequence, each closed by a
// semicolon. The first form carries the price times 100, so 6 becomes 600; the second carries it
// as it came. For other channels the text stays empty and is sent all the same.
void qoChannelUtil_Pay::onPayOrderInfoReqByChanelType(const Value& order, std::string_view goodsName) {
    std::string name(goodsName), text;
    auto field = [&](const char* name) { return order[name].text() + ";"; };
    if (qoChannelUtil::isQOChannel(g_Login.channel))
        text = textOf(order["Price"].real() * 100) + ";" + name + ";" + field("Extra") + field("GameOrderId");
    else if (g_Login.channel == qoChannelUtil::halvorn())
        text = field("Price") + field("GoodsId") + name + ";" + name + ";" + field("GameOrderId");
    qoGlobalUtil::payOrderInfoSend(text);
}

// Gives an empty text if the settings hold no page; otherwise the signed fields follow the
// question mark. The price goes in times 100 here too.
std::string qoChannelUtil_Pay::orderPageOf(const Value& order) {
    std::string page = settings()["links"]["order"].text();
    Value fields{{"goods", order["GoodsId"]}, {"price", order["Price"].real() * 100}, {"order", order["GameOrderId"]}};
    return page.empty() ? "" : page + "?" + signedForm(fields, settings()["keys"]["pay"].text(), Encoded);
}

void qoChannelUtil_Pay::onQoOrderInfoReq(const Value& order) {
    if (qoChannelUtil::isQoPayChannel(g_Login.channel)) qoGlobalUtil::GameCallSDKFunction("openurl", orderPageOf(order));
}

// ---- Purchases in the app store, kept until the game server has taken them up

static constexpr struct {
    // The number that the order request carries as GoodsId; storePurchased finds it by the
    // product.
    int goods;
    std::string_view product;
} products[] = {
    {20001, "com.vexa.kx01"}, {30001, "com.vexa.kx02"}, {16480, "com.vexa.kx03"}, {13280, "com.vexa.kx04"},
    {11980, "com.vexa.kx05"}, {10680, "com.vexa.kx06"}, {10300, "com.vexa.kx07"}, {10060, "com.vexa.kx08"},
    {40001, "com.vexa.kx09"}, {40002, "com.vexa.kx10"}, {40003, "com.vexa.kx11"},
};

// The player's id in the name keeps the purchases of several accounts on one device apart.
static std::string ordersFile() {
    return writablePath() + std::to_string(g_GameData["BaseInfo"]["PlayerId"].whole()) + "_iospayorders.txt";
}
// Puts the parts together in the sequence in which storePurchased splits them.
static std::string receiptOf(const Value& order) {
    return order["product_id"].text() + ";" + order["transaction_id"].text() + ";" + order["order_desc"].text();
}

Value qoChannelUtil_Pay::getIOSPayOrderList() {
    std::string text;
    readFile(ordersFile(), text);
    Value list = Value::parse(text);
    // Whatever doesn't parse to a list, such as the text of a missing file, counts as no orders.
    return list.isList() ? list : Value::list();
}

static void saveOrders(const Value& list) {
    if (!writeFile(ordersFile(), list.json())) echoError("warning: orders can't be kept in " + ordersFile());
}

void qoChannelUtil_Pay::storePurchased(std::string_view, std::string_view receipt) {
    auto parts = Split(receipt, ";");
    // Product, transaction and description are all needed to build the receipt again.
    if (parts.size() < 3) return;
    Value order{{"product_id", parts[0]}, {"transaction_id", parts[1]}, {"order_desc", parts[2]}}, list = getIOSPayOrderList();
    for (auto& [goods, product] : products)
        if (product == parts[0]) order.set("goodId", goods);
    list.add(order);
    // Saved before the request goes out, so that the purchase isn't lost if the line or the game
    // breaks off before the answer.
    saveOrders(list);
    if (order["goodId"] && g_Self) WS_Vip_CreateOrder_Req(order["goodId"].num(), receiptOf(order));  // else when he next looks at the shop
}

void qoChannelUtil_Pay::sendNextOrderReq() {
    Value first = getIOSPayOrderList()[0];
    // Sends a single order; with an empty list the chain of requests ends here.
    if (getTargetPlatform() == "ios" && first) WS_Vip_CreateOrder_Req(first["goodId"].num(), receiptOf(first));
}

void qoChannelUtil_Pay::delIOSPayOrder(std::string_view transaction) {
    Value list = getIOSPayOrderList();
    for (int i = 0; i < list.size(); i++) {
        if (list[i]["transaction_id"].text() != transaction) continue;
        list.remove(i);
        // One call removes one entry at most, and after the removal the index no longer fits the
        // list.
        break;
    }
    saveOrders(list);
}
