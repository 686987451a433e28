// What a feature is that the player can't use yet, and what opens it.
#include "city.h"
#include "client/ui/Window.h"
#include "client/ui/qoIconHelper.h"
#include "rules/player/qoFunctionUnlockTable.h"

class qoLockTipWnd : public qoBaseWnd {
public:
    void init() override;
    void present(EFuncType func);
private:
    Ref<Image> icon;
    Ref<Label> name, desc, condition;
};

static Window<qoLockTipWnd> window("LockTip", Outside, [] { showLockTipWnd(EFuncType::Trial); });
void showLockTipWnd(EFuncType func) { window.show().present(func); }

void qoLockTipWnd::init() {
    Layout ui = load("xkbi/locktip.xkbi");
    darken();
    icon = ui.image("icon");
    name = ui.label("name");
    desc = ui.label("desc");
    condition = ui.label("condition");
}

// Fills the labels that init has bound, so init must have run. A feature without a record ends the
// method after the icon, and the three texts are left untouched.
void qoLockTipWnd::present(EFuncType func) {
    icon->show(qoIconHelper::getLockIconPath(func));
    auto* record = qoFunctionUnlockTable.find(func);
    if (!record) return;
    name->show(record->name);
    desc->show(record->functionDesc);
    condition->show(record->unlockDesc);
}
