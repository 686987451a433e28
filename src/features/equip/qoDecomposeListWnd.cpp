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

// Keeps the crafts as a table of cards and lets each card open its window. refresh greys a card
// while its refusal gives a reason, and a tap asks the same refusal again, so both go by one rule.
// An empty string means that the craft is open.
struct Craft {
    const char* card;
    void (*show)();
    std::string (*refusal)() = [] { return std::string(); };  // why it can't be done now
};
// Rows without a third value keep the default refusal, which never refuses.
static const Craft crafts[] = {
    {"hero", showHeroDecompose},
    {"equip", showEquipDecompose},
    {"gem", showGemsDecompose},
    {"reset", showHeroReset, [] { return std::string(kGmActivityHandler->getGmActivityHeroReset() ? "" : "武将回炉活动暂未开放"); }},
    {"chuangong", showHeroChuangong,
     [] {
         int level = keyed("config/gameCommon")["chuangong"]["needLevel"].num();
         // Reaching the level is enough: with needLevel 40 a player of level 40 gets in.
         return g_Self->getLevel() >= level ? "" : fmt::format("武将传功{}级开放", level);
     }},
};

class qoDecomposeListWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override {
        for (auto& craft : crafts) ui->node(craft.card)->grey = craft.refusal().empty() ? AsAbove : Yes;
    }
private:
    std::optional<Layout> ui;
};
static Window<qoDecomposeListWnd> window("DecomposeList", DarkAll | Outside | Heavy, showDecomposeList);
void showDecomposeList() { window.show().refresh(); }

void qoDecomposeListWnd::init() {
    ui = load("xkbi/decompose_list.xkbi");
    for (auto& craft : crafts)
        ui->onTap(craft.card, [this, &craft] {
            // Asked at the tap, not taken from the grey, since level or activity may have changed
            // after the last refresh.
            if (std::string refusal = craft.refusal(); !refusal.empty()) return showBubble(refusal);
            hide();
            craft.show();
        });
}
