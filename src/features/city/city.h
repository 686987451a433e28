// What other features may open here.
#pragma once
#include "engine/Node.h"
#include "engine/Texture.h"
#include "rules/common/enums.h"
#include <vector>

void showMain();
std::vector<Ref<Texture>> mainPictures();    // all that it shows, to be drawn ahead
Ref<Node> showBuilding(EBuildingType type);  // scrolls the city there, and gives the house: the tutorial points at it
bool isOnlyMainVisible();                    // the player looks at his city, and nothing stands before it
void showMainExpTipWnd();
void showShenShanListWnd();  // tower or expedition
void showLockTipWnd(EFuncType func);
void showBeStrongWnd();
void hideBeStrongWnd();
void refreshCSRedState();  // the mark on the building of all servers
