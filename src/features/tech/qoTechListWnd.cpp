// Offers the academy and the hall of souls side by side.
#include "client/player/qoRedPointHandler.h"
#include "client/ui/Window.h"
#include "client/ui/effects.h"
#include "features/city/qoFunHelper.h"
#include "features/hero/hero.h"
#include "features/hero/qoHeroSoulHallHandler.h"
#include "tech.h"
#include <optional>

// Both cards go through offer, which ties together the dot, the lock and the way to open the
// feature.
class qoTechListWnd : public qoBaseWnd {
public:
    void init() override { ui = load("xkbi/techList.xkbi"); }
    void refresh() override;
private:
    void offer(const std::string& card, EFuncType func, void (*show)(), bool waits);
    std::optional<Layout> ui;
};
static Window<qoTechListWnd> window("TechList", DarkAll | Outside, showTechListWnd);
void showTechListWnd() { window.show().refresh(); }

void qoTechListWnd::refresh() {
    offer(
        "tech", EFuncType::Tech, [] { showTechWnd(ETechTab::Hero); }, kRedPointHandler->hasRedPoint(ERedPointType::Tech));
    // Either reason alone lights the dot: something waiting in the hall itself, or a target task
    // for it.
    offer("herosoul", EFuncType::HeroSoul, showHeroSoulHall,
          kHeroSoulHallHandler->hasHeroSoulHall() || kRedPointHandler->hasTargetTaskRed(ETargetTaskType::HeroSoulHall));
}

// The card's name has to match the layout, which needs a dot_ and a btn_ node for it.
void qoTechListWnd::offer(const std::string& card, EFuncType func, void (*show)(), bool waits) {
    ui->get<Dot>("dot_" + card)->show(waits);
    ui->node("btn_" + card)->grey = qoFunHelper::isLockNoTip(func) ? Yes : AsAbove;
    ui->onTap("btn_" + card, [this, func, show] {
        // A locked card is greyed but still takes the tap, so that this check can tell why. The
        // lock is asked about anew here, as it may have opened since the refresh.
        if (qoFunHelper::isLockAndTip(func)) return;
        hide();
        show();
    });
}
