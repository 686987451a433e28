// What other features may open here.
#pragma once
#include "core/enums.h"

void showMain();
bool isOnlyMainVisible();                            // the player looks at his city, and nothing stands before it
void showMainExpTipWnd();
void showShenShanListWnd();                          // tower or expedition
void showLockTipWnd(EFuncType func);
void showBeStrongWnd();
void hideBeStrongWnd();
void refreshCSRedState();                            // the mark on the building of all servers
