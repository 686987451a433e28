// Windows that aren't built yet: whoever builds one deletes its line.
#include "hero.h"
#include "ui/bubble.h"

void showHeroListWnd() { notOpenYet(); }
void createHeroListWnd() {}
void showHeroDetailWnd(const Value&, const Value&, EHeroTabType, EHeroDetailTab) { notOpenYet(); }
void showHeroDetailAddExpWnd(const Value&) { notOpenYet(); }
void showHeroDetailSatisfyWnd(const Value&) { notOpenYet(); }
void showEquipFateListWnd(const Value&, EFateType) { notOpenYet(); }
void showHeroAwakeWnd(const Value&) { notOpenYet(); }
void showHeroExtraAttrWnd(const Value&) { notOpenYet(); }
void showHeroSwapWnd(const Value&, const Value&) { notOpenYet(); }
void showHeroSelectSwapEquip(const Value&) { notOpenYet(); }
void showHeroSelectPartner(int, int) { notOpenYet(); }
void showHeroSelect(const Picked&) { notOpenYet(); }
void showHeroSelectChuangong(const Picked&, const std::vector<int>&) { notOpenYet(); }
void showHeroFashionWnd(int, int) { notOpenYet(); }
void showHeroFashionChangeWnd(const Value&, int, int, bool) { notOpenYet(); }
void showHeroFasionHallWnd() { notOpenYet(); }
void showHeroFasionDetailWnd(int) { notOpenYet(); }
void showHeroFasionTipWnd(int) { notOpenYet(); }
void showHeroPreview(ECountryType, int) { notOpenYet(); }
void showHeroCommentWnd() { notOpenYet(); }
void showHeroHandbookWnd() { notOpenYet(); }
void showHandBoolListWnd() { notOpenYet(); }
void showHeroSoulHall() { notOpenYet(); }
void showHeroSoulView(int, int) { notOpenYet(); }
void showHeroSoulList(int, int) { notOpenYet(); }
void showHeroSoulDetail(int, int, const Value&) { notOpenYet(); }
void showHeroSoulRank() { notOpenYet(); }
void showHeroDecompose() { notOpenYet(); }
void showHeroDecomposeHeroSelect(const std::vector<int>&) { notOpenYet(); }
void showHeroReset() { notOpenYet(); }
void showHeroChuangong() { notOpenYet(); }
