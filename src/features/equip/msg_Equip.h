// What the player asks of his smiths. A slot names a piece: where it is, whose, and its id.
#pragma once
#include "base/Value.h"
#include <vector>

Value equipSlot(int hero, const Value& equipId);  // hero 0: in the bag

void WS_Equip_Upgrade_Req(const Value& slot, int toLevel);
void WS_Equip_Cuilian_Req(const Value& slot, int item, int count);
void WS_Equip_Compose_Req(int equip);
void WS_Equip_OpenHole_Req(const Value& slot);
void WS_Equip_RefreshHole_Req(const Value& slot, const Value& equip);
void WS_Equip_GemSet_Req(const Value& slot, int hole, int gem);
void WS_Equip_GemRemove_Req(const Value& slot, int hole);
void WS_Equip_UpStar_Req(const Value& slot);
void WS_Equip_QualityUpgrade_Req(const Value& slot);

struct DecomposeEntry {  // what the smelter takes
    enum Kind { Piece, Fragment, HeroFragment, Gem };
    Value equip;  // as the player owns it
    Kind kind = Piece;
    int count = 1;
};
void WS_Equip_Decompose_Req(const std::vector<DecomposeEntry>& what);
void WS_Bag_GemCompose_Req(const std::vector<int>& gems);  // five, of any kinds
void WS_Bag_FastGemCompose_Req(int toLevel);

struct HeroFrags {
    int hero = 0, count = 0;
};
void WS_HeroFrag_Decompose_Req(const std::vector<HeroFrags>& what);
void WS_Hero_CalcReset_Req(int hero, int diamond);
void WS_Hero_ConfirmReset_Req(int hero, int diamond);
void WS_Hero_Chuangong_Req(int from, int to);
