// Windows that aren't built yet: whoever builds one deletes its line.
#include "hero.h"
#include "ui/bubble.h"

// The parameters have no names because nothing here reads them, so a caller gets the same result
// whatever it passes. Their types still have to match what callers were compiled with, or the call
// finds no definition when the program is linked.
void showHeroExtraAttrWnd(const Value&) { notOpenYet(); }
void showHeroFashionWnd(int, int) { notOpenYet(); }
void showHeroFashionChangeWnd(const Value&, int, int, bool) { notOpenYet(); }
void showHeroFasionHallWnd() { notOpenYet(); }
void showHeroFasionDetailWnd(int) { notOpenYet(); }
void showHeroFasionTipWnd(int) { notOpenYet(); }
void showHeroCommentWnd() { notOpenYet(); }
void showHeroSoulHall() { notOpenYet(); }
void showHeroSoulView(int, int) { notOpenYet(); }
void showHeroSoulList(int, int) { notOpenYet(); }
void showHeroSoulDetail(int, int, const Value&) { notOpenYet(); }
void showHeroSoulRank() { notOpenYet(); }
void showHeroDecompose() { notOpenYet(); }
// The list is only borrowed and never read, so the caller's selection stays as it was.
void showHeroDecomposeHeroSelect(const std::vector<int>&) { notOpenYet(); }
void showHeroReset() { notOpenYet(); }
void showHeroChuangong() { notOpenYet(); }
