// What the player asks of his heroes. The answers change the snapshot and celebrate.
#pragma once
#include "base/Value.h"
#include "engine/Call.h"
#include "rules/common/enums.h"
#include <string_view>

void WS_SyncData_HeroList_Req();
void WS_HeroFrag_Compose_Req(int hero, const Call& closed = {});  // closed: after he has been shown
void WS_Hero_Upgrade_Req(int hero, int item, int count);
void WS_Hero_FastUpgrade_Req(int hero);
void WS_Hero_UpgradeSatisfy_Req(int dessert, int hero, EUpSatisfyActType type);
void WS_Hero_UpgradeQuality_Req(int hero);
void WS_Hero_UpgradeStar_Req(int hero);
void WS_Hero_UpgradeSkill_Req(int hero, int slot, int toLevel);
void WS_Hero_Xilian_Req(int hero, int type, int count = 0);  // refining: 1 pays with stones, 2 with diamonds
void WS_Hero_Tupo_Req(int hero);
void WS_Hero_Cast_Req(int hero, int index);
void WS_Hero_ExchangeFate_Req(int hero, int from, int to);
void WS_Hero_PutOnPartner_Req(int index, int hero, int partner);
void WS_Hero_PutDownPartner_Req(int index, int hero);
void WS_Hero_AwakeUpgrade_Req(int hero);
void WS_Hero_FashionSelect_Req(int hero, int fashion);
void WS_Hero_Knowledge_Req(int hero, int type);  // 1: once, 2: as often as possible

void WS_Hero_WearEquip_Req(const Value& from, const Value& to);  // slots of equipment
void WS_Hero_SwapEquip_Req(int from, int to);
void WS_Hero_FastUpgradeEquip_Req(int hero);

void WS_HeroComment_AddComment_Req(int hero, std::string_view content);
void WS_HeroComment_Thumb_Req(int hero, const Value& comment);
void WS_HeroComment_PullComment_Req(int hero);

void WS_Temple_Upgrade_Req(int room, const Value& fragments);  // pairs of hero and count
void WS_HeroSoul_Buy_Req(int hall, int position, int soul);
void WS_HeroSoul_GetInfo_Req();
