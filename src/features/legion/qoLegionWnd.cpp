/*
 * Gives the legion's windows their common behaviour: closing when an officer's rights are gone, a
 * rule button, marks for a strip that goes on, and closing them all at once except those that
 * begin a fight.
 */
#include "qoLegionWnd.h"
#include "client/ui/Scene.h"
#include "client/ui/effects.h"
#include "features/tips/tips.h"

void qoLegionWnd::refresh() {
    // A subclass that overrides refresh() loses this check unless it calls this one.
    if (officersOnly && kLegionHandler->myOffice() == ELegionOffice::Member) hide();
}

void qoLegionWnd::ruleIs(int page) {
    ui->onTap("rule", [page] { showRuleWnd(page); });
}

void qoLegionWnd::hintAtMore(Scroll& strip) {
    auto left = ui->node("moreLeft"), right = ui->node("moreRight");
    breathe(*left);
    breathe(*right);
    strip.scrolled = [&strip, left, right] {
        // Up to 1 unit counts as the end: at an offset of 0.5 the left mark is already hidden.
        left->visible = strip.offset().x > 1;
        right->visible = strip.more(Scroll::Side) > 1;
    };
}

void hideLegionWnds() {
    if (!g_Scene) return;
    for (auto* window : g_Scene->shown())
        if (auto* own = dynamic_cast<qoLegionWnd*>(window); own && !own->beginsFight()) own->hide();
}
