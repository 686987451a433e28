// What other features may open here.
#pragma once
#include "base/Value.h"
#include "engine/Call.h"
#include "rules/common/enums.h"

void showEquipSelectWnd(int hero, EEquipType type);
void showEquipDetailWnd(const Value& equip, int hero = 0, EEquipForgeTab tab = EEquipForgeTab::Upgrade);  // hero 0: in the bag
void showEquipTipsWnd(const Value& equip, int hero, EEquipType type);
void showEquipResolveWnd(const Value& equip);
void showFragComposeWnd(const Value& frag, ELinkType type);

void showDecomposeList();
void showEquipDecompose();
void showGemsDecompose();
