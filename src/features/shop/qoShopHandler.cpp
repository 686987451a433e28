/*
 * Keeps the shops as last received, each with the server time at which it was stored, and judges
 * by that time whether a shop has been renewed since. A full list or the detail of one shop renews
 * the stored data and sends Event_Update_Shop. Forgetting a shop erases only its time, so its
 * goods stay readable while it counts as stale. The counts of what the player owns are gathered
 * afresh at each call.
 */
#include "qoShopHandler.h"
#include "base/log.h"
#include "client/core/events.h"
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoTimeHandler.h"
#include "features/bag/price.h"
#include "features/city/qoFunHelper.h"
#include "features/equip/qoBagEquipHandler.h"
#include "features/hero/qoHeroHandler.h"
#include "features/worldmap/qoWorldHandler.h"
#include "rules/bag/qoItemTable.h"
#include "rules/shop/qoShopTable.h"
#include <algorithm>

void qoShopHandler::updateShopList(const Value& allShopInfo) {
    if (!allShopInfo.isRecord()) return echoError("warning: invalid allShopInfo");
    if (allShopInfo["AllShopList"].isList()) AllShopList = allShopInfo["AllShopList"];
    for (Value shop : AllShopList) shopLastRefreshTime[shop["ShopType"].num()] = kTimeHandler->getServerTime();
    sendEvent(Event_Update_Shop);
}

void qoShopHandler::updateShopDetail(const Value& shopInfo) {
    if (!shopInfo.isRecord()) return echoError("warning: invalid shopInfo");
    for (int i = 0; i < AllShopList.size(); i++) {
        if (AllShopList[i]["ShopType"].num() != shopInfo["ShopType"].num()) continue;
        // Taken out and added anew, so its place in the list isn't kept; lookups go by ShopType.
        // The return is needed as well, since the index no longer fits after the removal. A shop
        // that isn't in the list is passed over.
        AllShopList.remove(i);
        AllShopList.add(shopInfo);
        shopLastRefreshTime[shopInfo["ShopType"].num()] = kTimeHandler->getServerTime();
        return sendEvent(Event_Update_Shop);
    }
}

bool qoShopHandler::isOpen(EShopType shop) const { return shop != EShopType::World || kWorldHandler->getWorldShopLessTimeByNodeId() > 0; }

static Renewals renewalsOf(EShopType shop) { return shopRenewals(shop, kTimeHandler->getServerTime(), kTimeHandler->getTimeZoneDelt()); }

bool qoShopHandler::needRefreshShop(EShopType shop) const {
    auto fetched = shopLastRefreshTime.find(shop);
    // Stale if never fetched or fetched before the last renewal: fetched at 1000 with a renewal at
    // 1200 is stale, fetched at exactly 1200 is not.
    return fetched == shopLastRefreshTime.end() || fetched->second < renewalsOf(shop).last;
}

double qoShopHandler::getNextRefreshTime(EShopType shop) const { return renewalsOf(shop).next - kTimeHandler->getServerTime(); }

// Of equipment and fashions also what his heroes wear.
static int ownedItems(int id) {
    auto isSame = [id](const Value& piece) { return piece["TemplateId"].num() == id; };
    auto& item = qoItemTable[id];
    int owned = ownedOf(ECommonAwardType::Item, id);
    if (item.type == EItemType::Fashion) owned += int(kHeroHandler->getExitFasionList({item.virtualValue}).size());
    // Fashions have been added by now; what follows is for equipment only.
    if (item.type != EItemType::Equip) return owned;
    owned += int(std::ranges::count_if(kBagEquipHandler->getEquipFromHeroBagBySubType(EEquipTab::All), isSame));
    for (Value hero : heroRoster.list())
        for (Value worn : hero["EquipList"]) owned += isSame(worn["Equip"]);
    return owned;
}

int qoShopHandler::gethaveShopItem(ECommonAwardType type, int id) const {
    if (type == ECommonAwardType::Item) return ownedItems(id);
    // Heroes count as 1 or 0, converted from the bool; other types give their amount.
    return type == ECommonAwardType::Hero ? kHeroHandler->hasHeroByTemplateId(id) : ownedOf(type, id);
}

bool qoShopHandler::hasPurpleShopGift() const {
    // All three must hold, so the red point goes out as soon as he has looked in, even if he keeps
    // his PurpleDiamond.
    return !firstPurpleShop && !qoFunHelper::isLockNoTip(EFuncType::Shop) && ownedOf(ECommonAwardType::PurpleDiamond, 0) > 0;
}

static RedPoint purpleGift(ERedPointType::Shop, [] { return kShopHandler->hasPurpleShopGift(); });
