#include "qoLegionWnd.h"
#include "client/ui/Scene.h"
#include "client/ui/effects.h"
#include "features/tips/tips.h"

void qoLegionWnd::arrange(const char* file, std::vector<Subject> shown) {
    ui = load(file);
    if (!shown.empty()) keepUp(*this, std::move(shown), [this] { refresh(); });
}

void qoLegionWnd::follow(Function<bool()> isPerforming) {
    auto detail = [] { return kLegionHandler->legionDetail; };
    keepUp(
        *this, {detail, "LegionInfo", "BaseInfo", gameDay}, [this] { refresh(); }, std::move(isPerforming));
}

void qoLegionWnd::forOfficers() {
    auto isMember = [] { return kLegionHandler->myOffice() == ELegionOffice::Member; };
    keepUp(*this, {isMember}, [this, isMember] {
        if (isMember()) hide();
    });
}

void qoLegionWnd::ruleIs(int page) {
    ui->onTap("rule", [page] { showRuleWnd(page); });
}

void qoLegionWnd::hintAtMore(Scroll& strip) {
    auto left = ui->node("moreLeft"), right = ui->node("moreRight");
    breathe(*left);
    breathe(*right);
    strip.scrolled = [&strip, left, right] {
        left->visible = strip.offset().x > 1;
        right->visible = strip.more(Scroll::Side) > 1;
    };
}

void hideLegionWnds() {
    if (!g_Scene) return;
    for (auto* window : g_Scene->shown())
        if (auto* own = dynamic_cast<qoLegionWnd*>(window); own && !own->beginsFight()) own->hide();
}
