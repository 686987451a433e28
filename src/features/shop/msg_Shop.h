// What the player can ask of the shops, and of the emperor.
#pragma once
#include "rules/common/enums.h"

void WS_Shop_GetShopItems_Req();  // of all shops
void WS_Shop_Refresh_Req(EShopType shop);
void WS_Shop_Buy_Req(EShopType shop, int shopIndex);

void WS_ShopKing_GetDetail_Req();         // its answer opens the audience
void WS_ShopKing_GetAward_Req(int card);  // from 1
void WS_ShopKing_BuyCount_Req();
