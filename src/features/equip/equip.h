// What other features may open here.
#pragma once
#include "rules/common/enums.h"
#include "engine/Call.h"
#include "base/Value.h"

void showEquipSelectWnd(int hero, EEquipType type);
void showEquipDetailWnd(const Value& equip, int hero = 0, EEquipForgeTab tab = EEquipForgeTab::Upgrade);     // hero 0: in the bag
void showEquipTipsWnd(const Value& equip, int hero, EEquipType type);
void showEquipResolveWnd(const Value& equip);
void showFragComposeWnd(const Value& frag, ELinkType type);

void showDecomposeList();
void showEquipDecompose();
void showGemsDecompose();
