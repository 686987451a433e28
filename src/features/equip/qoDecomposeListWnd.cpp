// What the smithy offers: five cards, each of which leads to a window.
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "equip.h"
#include "features/gmactivity/qoGmActivityHandler.h"
#include "features/hero/hero.h"
#include "rules/common/keyed.h"
#include <fmt/core.h>
#include <optional>

class qoDecomposeListWnd : public qoBaseWnd {
public:
    void init() override { ui = load("xkbi/decompose_list.xkbi"); }
    void refresh() override;
private:
    void offer(const char* card, void (*show)(), const std::string& refusal = "");
    std::optional<Layout> ui;
};
static Window<qoDecomposeListWnd> window("DecomposeList", DarkAll | Outside | Heavy, showDecomposeList);
void showDecomposeList() { window.show().refresh(); }

void qoDecomposeListWnd::refresh() {
    int level = keyed("config/gameCommon")["chuangong"]["needLevel"].num();
    offer("hero", showHeroDecompose);
    offer("equip", showEquipDecompose);
    offer("gem", showGemsDecompose);
    offer("reset", showHeroReset, kGmActivityHandler->getGmActivityHeroReset() ? "" : "武将回炉活动暂未开放");
    offer("chuangong", showHeroChuangong, g_Self->getLevel() >= level ? "" : fmt::format("武将传功{}级开放", level));
}

void qoDecomposeListWnd::offer(const char* card, void (*show)(), const std::string& refusal) {
    ui->node(card)->grey = refusal.empty() ? AsAbove : Yes;
    ui->onTap(card, [this, show, refusal] {
        if (!refusal.empty()) return showBubble(refusal);
        hide();
        show();
    });
}
