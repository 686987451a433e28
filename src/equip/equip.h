// What other features may open here.
#pragma once
#include "core/enums.h"
#include "engine/Call.h"
#include "engine/Value.h"

// These are free functions over plain values, so a caller needs no window class to open one.
void showEquipSelectWnd(int hero, EEquipType type);
// The defaults stand in this declaration and not in the definition, since C++ allows them just
// once. A call with the piece alone passes hero 0 and the Upgrade tab.
void showEquipDetailWnd(const Value& equip, int hero = 0, EEquipForgeTab tab = EEquipForgeTab::Upgrade);     // hero 0: in the bag
void showEquipTipsWnd(const Value& equip, int hero, EEquipType type);
void showEquipResolveWnd(const Value& equips);       // one or a list
void showFragComposeWnd(const Value& frag, ELinkType type);

// hero and hole are both plain ints, so the compiler won't notice a caller that swaps them.
void showEquipGemTip(const Value& gemSlot, int hero, const Value& equip, int hole);
void showGemsSelect(const Value& gemSlot, int hero, const Value& equip, int hole);
void showXilianYesWnd(bool refine, const Value& equip, int hero, int hole);              // or open the hole
void showEquipXilianYesNoWnd(const Call& yes);
void showEquipCuilianSelect(const Value& selected, int start = 0);

void showDecomposeList();
void showEquipDecompose();
void showEquipDecomposeSelect(const Value& selected, int start = 0);
void showEquipDecomposeSet();
void showGemsDecompose();
void showGemsDecomposeSelect(const Value& selected, int start = 0);
void showGemsDecomposeSet();
void showDecomposeCountSelcetWnd(const Value& entry, const Picked& picked);
