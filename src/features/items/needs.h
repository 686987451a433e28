// What something costs, in green digits while the player can pay it and in red ones while he can't. They stand on a slip,
// and shrink where it is too short for them.
//
//   showNeed(*ui.digits("stones"), {ECommonAwardType::Item, stone, 5});          // "12/5"; of money only the amount
#pragma once
#include "engine/Controls.h"
#include "rules/common/records.h"

bool isMoney(const Award& part);  // neither an item nor fragments
void showNeed(Digits& digits, const Award& need);
void showNeed(Digits& digits, int held, int needed);
void showMoney(Digits& digits, const Award& price, const char* usual = "white");  // in red only while he can't pay it

bool hasDiamonds(int price);  // tells him when he hasn't
bool hasFood(int price);
