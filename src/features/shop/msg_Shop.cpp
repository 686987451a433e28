/*
 * Sends the requests of the shops and of the emperor and passes the answers on when they arrive
 * later. Shop answers end in kShopHandler; those of the emperor open his window or go into
 * g_GameData and g_Self, followed by an event. Refresh and purchase share restock, since both
 * answers carry gains together with the renewed shop.
 */
#include "msg_Shop.h"
#include "client/core/events.h"
#include "client/online/Mishap.h"
#include "client/online/messages.h"
#include "client/player/qoSelf.h"
#include "features/tavern/tavern.h"
#include "qoShopHandler.h"
#include "shop.h"

void WS_Shop_GetShopItems_Req() { send(MSG_ID::WS_Shop_GetShopItems_Req); }
static Ack listed(MSG_ID::WS_Shop_GetShopItems_Ack, [](const Value& ack) { kShopHandler->updateShopList(ack["RetData"]["AllShopInfo"]); });

static void restock(const Value& ack) {
    int joins = ack["RetData"]["DataChange"]["Hero"]["New"][0]["HeroBaseInfo"]["TemplateId"].num();
    revealThenGain(joins, ack);  // first: the shelves show what he can afford now
    kShopHandler->updateShopDetail(ack["RetData"]["ShopInfo"]);
}

static Mishap lost([](Mishap::Kind kind) {
    // Without fetch times needRefreshShop is true for every shop until its data is stored again.
    if (kind == Mishap::NewLine) kShopHandler->forgetAll();
});

void WS_Shop_Refresh_Req(EShopType shop) {
    // Forgotten before sending: until the answer is in, the shop counts as stale, and the confirm
    // window fetches the lists instead of buying by an old ShopIndex.
    kShopHandler->forget(shop);
    send(MSG_ID::WS_Shop_Refresh_Req, {{"ShopType", shop.number}});
}
static Ack renewed(MSG_ID::WS_Shop_Refresh_Ack, restock);

void WS_Shop_Buy_Req(EShopType shop, int shopIndex) {
    send(MSG_ID::WS_Shop_Buy_Req, {{"ShopType", shop.number}, {"ShopItemIndex", shopIndex}});
}
static Ack bought(MSG_ID::WS_Shop_Buy_Ack, [](const Value& ack) {
    restock(ack);
    sendEvent(Event_ShopItemBuySuccess);
});

// ---- The audience with the emperor

void WS_ShopKing_GetDetail_Req() { send(MSG_ID::WS_ShopKing_GetDetail_Req); }
static Ack audience(MSG_ID::WS_ShopKing_GetDetail_Ack, [](const Value& ack) { showShopKingWnd(ack["RetData"]["ShopKingInfo"]); });

static void granted(const Value& ack, Event event) {
    // Both stores are filled before the event, so that its listeners read the new state.
    g_GameData.set("ShopKingInfo", ack["RetData"]["ShopKingInfo"]);
    g_Self->kDataChange.update(ack);
    sendEvent(event);
}

void WS_ShopKing_GetAward_Req(int card) { send(MSG_ID::WS_ShopKing_GetAward_Req, {{"ShopIndex", card}}); }
static Ack turned(MSG_ID::WS_ShopKing_GetAward_Ack, [](const Value& ack) {
    // Has to precede granted, which sends the event.
    g_GameData.set("ShopKingGetAwardAckData", ack["RetData"]);
    granted(ack, Event_ShopKing_GetAward_Ack);
});

void WS_ShopKing_BuyCount_Req() { send(MSG_ID::WS_ShopKing_BuyCount_Req); }
static Ack oneMore(MSG_ID::WS_ShopKing_BuyCount_Ack, [](const Value& ack) { granted(ack, Event_ShopKing_BuyCount_Ack); });
