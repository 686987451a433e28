// What the player can ask of the server for his bag.
#pragma once
#include "base/Value.h"
#include <utility>
#include <vector>

void WS_Bag_SaleItem_Req(const std::vector<std::pair<int, int>>& items);  // item and count
void WS_Bag_SaleLimit_Req();                                              // all whose time is over
void WS_Bag_OpenBox_Req(int box, int count);
void WS_Bag_SelectableBoxPreView_Req(const Value& bagItem);
void WS_Bag_SelectableBoxOpen_Req(int box, int count, int index);  // index: of the choice, from 1
void WS_Bag_ItemCompose_Req(int item, int count);
void WS_Bag_FashionActivate_Req(int item);
void WS_Equip_ConfirmResolve_Req(Uid equipId);
