// What other features may open here.
#pragma once
#include "base/Value.h"
#include "engine/Call.h"
#include "rules/common/enums.h"
#include <vector>

void showHeroListWnd();
void createHeroListWnd();  // ahead of its first use
// Its arrows step through the list. Without a tab it opens on the one that was open last.
void showHeroDetailWnd(const Value& hero, const Value& heroList = {}, EHeroTabType section = EHeroTabType::Battle, EHeroDetailTab tab = 0);
int heroInDetail();  // whom it shows; 0 while it is hidden
void showHeroDetailAddExpWnd(const Value& hero);
void showHeroDetailSatisfyWnd(const Value& hero);
void showEquipFateListWnd(const Value& hero, EFateType fate);
void showHeroAwakeWnd(const Value& hero);
void showHeroExtraAttrWnd(const Value& hero);
void showHeroSwapWnd(const Value& other, const Value& current);

// picks a hero: to swap equipment with, as a partner for a slot, for whoever asks, to give or take experience
void showHeroSelectSwapEquip(const Value& hero);
void showHeroSelectPartner(int slot, int hero);
void showHeroSelect(const Picked& picked);
void showHeroSelectChuangong(const Picked& picked, const std::vector<int>& except);

void showHeroFashionWnd(int hero, int fashion = 0);  // without a fashion: on the look that he wears
void showHeroFashionChangeWnd(const Value& heroBaseInfo, int oldFashion, int newFashion, bool reopen);
void showHeroFasionHallWnd();
void showHeroPreview(ECountryType country, int hero = 0);
void showHeroCommentWnd();
void showHeroHandbookWnd();
void showHandBoolListWnd();
bool hasHandbookAward();  // for a kingdom whose heroes he has gathered
void showHeroSoulHall();
void showHeroSoulView(int hall);
void showHeroSoulList(int hall, int position);
void showHeroSoulRank();
void showHeroDecompose();
void showDecomposeHeroCountSelcetWnd(const Value& entry, const Picked& picked);
const char* dutyBadgeOf(int hero);  // the picture that says where he serves; empty for an idle one
void showHeroReset();
void showHeroChuangong();
struct qoHeroFationHallRecord;
void showHeroFasionDetailWnd(const qoHeroFationHallRecord& series);
void showHeroFasionTipWnd(int fashion);
void showHeroSoulDetail(int hall, int position);
