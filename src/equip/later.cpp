// Windows that aren't built yet: whoever builds one deletes its line.
#include "equip.h"
#include "ui/bubble.h"

// The parameter types must stay exactly those declared in equip.h: with another list a stub would
// be a separate overload, and callers of the declared function would fail to link. The parameters
// have no names because nothing reads them.
void showEquipSelectWnd(int, EEquipType) { notOpenYet(); }
void showEquipDetailWnd(const Value&, int, EEquipForgeTab) { notOpenYet(); }
void showEquipTipsWnd(const Value&, int, EEquipType) { notOpenYet(); }
void showEquipResolveWnd(const Value&) { notOpenYet(); }
void showFragComposeWnd(const Value&, ELinkType) { notOpenYet(); }
void showEquipGemTip(const Value&, int, const Value&, int) { notOpenYet(); }
void showGemsSelect(const Value&, int, const Value&, int) { notOpenYet(); }
void showXilianYesWnd(bool, const Value&, int, int) { notOpenYet(); }
// The callback is never called here, so whatever a caller hangs on yes doesn't happen.
void showEquipXilianYesNoWnd(const Call&) { notOpenYet(); }
void showEquipCuilianSelect(const Value&, int) { notOpenYet(); }
void showDecomposeList() { notOpenYet(); }
void showEquipDecompose() { notOpenYet(); }
void showEquipDecomposeSelect(const Value&, int) { notOpenYet(); }
void showEquipDecomposeSet() { notOpenYet(); }
void showGemsDecompose() { notOpenYet(); }
void showGemsDecomposeSelect(const Value&, int) { notOpenYet(); }
void showGemsDecomposeSet() { notOpenYet(); }
// picked goes unused as well, so a caller hears nothing back through it.
void showDecomposeCountSelcetWnd(const Value&, const Picked&) { notOpenYet(); }
