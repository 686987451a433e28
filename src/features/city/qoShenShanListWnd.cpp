// Two ways lead from one house into the mountains: up the tower, and down into the old tombs.
#include "city.h"
#include "client/ui/Window.h"
#include "client/ui/effects.h"
#include "features/expedition/qoYuanzhengHandler.h"
#include "features/gmactivity/qoGmActivityHandler.h"
#include "features/tower/qoPataHandler.h"
#include "qoFunHelper.h"
#include "rules/player/qoFunctionUnlockTable.h"

// The two entrances differ only in the feature, the red mark and the double-drop they ask for, so
// both keep their controls in a Way and are filled by the one show(). A further entrance needs a
// Way, its taps in init() and a line in refresh().
class qoShenShanListWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
private:
    struct Way {
        Ref<Button> button;
        Ref<Image> twice;
        Ref<Label> lock;
        Ref<Dot> notify;
    };
    void show(Way& way, EFuncType func, bool waits, EActDoubleDropType drop);
    Way pata, bgz;
};

static Window<qoShenShanListWnd> window("ShenShanList", Dark | Outside, showShenShanListWnd);
void showShenShanListWnd() { window.show().refresh(); }

void qoShenShanListWnd::init() {
    Layout ui = load("xkbi/shenShan.xkbi");
    pata = {ui.button("btnPata"), ui.image("doublePata"), ui.label("lockPata"), ui.get<Dot>("notifyPata")};
    bgz = {ui.button("btnBgz"), ui.image("doubleBgz"), ui.label("lockBgz"), ui.get<Dot>("notifyBgz")};
    // The list hides itself before the handler opens the next window. The lock is not asked here.
    pata.button->tap = [this] {
        hide();
        kPataHandler->openPata();
    };
    bgz.button->tap = [this] {
        hide();
        kYuanzhengHandler->openYuanzheng();
    };
}

void qoShenShanListWnd::refresh() {
    show(pata, EFuncType::Pata, hasTowerRed(), EActDoubleDropType::Pata);
    show(bgz, EFuncType::Bgz, hasExpeditionRed(), EActDoubleDropType::Bgz);
}

void qoShenShanListWnd::show(Way& way, EFuncType func, bool waits, EActDoubleDropType drop) {
    bool locked = qoFunHelper::isLockNoTip(func);
    // Both outcomes are written, so that a refresh after an unlock takes away the grey and the
    // text again. The mark and the double-drop sign below do not depend on the lock.
    way.button->grey = locked ? Yes : AsAbove;
    way.lock->show(locked ? qoFunctionUnlockTable[func].unlockDesc : "");
    way.notify->show(waits);
    way.twice->visible = kGmActivityHandler->getGmActivityDoubleDrop(drop);
}
