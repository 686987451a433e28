#include "qoLegionWnd.h"
#include "client/ui/Scene.h"
#include "client/ui/effects.h"
#include "client/ui/keepUp.h"
#include "features/tips/tips.h"

void qoLegionWnd::arrange(const char* file, std::initializer_list<Event> changes) {
    ui = load(file);
    for (Event change : changes)
        on(change, [this] {
            if (isShow()) refresh();
        });
}

void qoLegionWnd::follow(Function<bool()> isPerforming) {
    auto detail = [] { return kLegionHandler->legionDetail; };
    keepUp(
        *this, {detail, "LegionInfo", "BaseInfo", gameDay}, [this] { refresh(); }, std::move(isPerforming));
}

void qoLegionWnd::goOnRemoval() {
    on(Event_LegionTickOutAck, [this] { hide(); });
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
        if (dynamic_cast<qoLegionWnd*>(window)) window->hide();
}
