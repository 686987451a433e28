// What the shops offer, as the server told it last, and whether they have been renewed since.
#pragma once
#include "base/Value.h"
#include "client/player/Handler.h"
#include "rules/common/enums.h"
#include <map>

class qoShopHandler {
public:
    void updateShopList(const Value& allShopInfo);
    void updateShopDetail(const Value& shopInfo);
    Value getShopData(EShopType shop) const { return AllShopList.find("ShopType", shop.number); }
    Value getShopListByType(EShopType shop) const { return getShopData(shop)["ItemList"]; }
    void forget(EShopType shop) { shopLastRefreshTime.erase(shop); }  // the server may have other goods there by now
    void forgetAll() { shopLastRefreshTime.clear(); }
    bool isOpen(EShopType shop) const;  // the merchant on the world map goes on his way
    bool needRefreshShop(EShopType shop) const;
    double getNextRefreshTime(EShopType shop) const;           // seconds from now
    int gethaveShopItem(ECommonAwardType type, int id) const;  // how many the player has
    bool hasPurpleShopGift() const;

    bool firstPurpleShop = false;  // he has looked into it since the login
private:
    Value AllShopList = Value::list();
    std::map<int, double> shopLastRefreshTime;  // when each was fetched
};
inline Handler<qoShopHandler> kShopHandler;
