// What the windows of results ask of the tavern behind them.
#pragma once
#include "rules/common/enums.h"

class Layout;

bool drawInPub(EBarDrawType kind);  // false when it refuses, or isn't open
void backToPub();                   // a result has been seen: its buttons come back

void showDrawPrice(const Layout& ui, EBarDrawType kind);  // in the controls "coin" and "cost"
EBarDrawType offerAgain(const Layout& ui);  // after the draw that is shown: titles "btnAgain", shows the price, and says which draw that is
