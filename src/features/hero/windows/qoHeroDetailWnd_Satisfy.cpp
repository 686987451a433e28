// The desserts that a hero likes: a tap feeds him one.
#include "HeroWnd.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "features/bag/qoBagItemHandler.h"
#include "features/hero/hero.h"
#include "features/hero/msg_Hero.h"
#include "features/items/qoItem.h"
#include "rules/bag/qoItemTable.h"
#include "rules/hero/bonds.h"
#include <algorithm>
#include <fmt/core.h>

namespace {

// Lists the desserts for the hero's heroType and asks to feed him one of them, or the plain ones
// in one go. fill() draws a row for each dessert, and a tap on it calls feed(), while btnFast
// calls feedAll(). Both look into the bag at the moment of the tap and answer with a bubble
// instead of a request when there is nothing to give.
class qoHeroDetailWnd_Satisfy : public HeroWnd {
public:
    void init() override;
private:
    void fill() override;
    void feed(int dessert);
    void feedAll();

    std::optional<Layout> ui;
};

Window<qoHeroDetailWnd_Satisfy> window("HeroSatisfy", Dark | Outside);

// One dessert in the bag is enough, and an empty list gives false.
bool hasAny(const std::vector<int>& desserts) {
    return std::ranges::any_of(desserts, [](int dessert) { return kBagItemHandler->getItemCountByTemplateId(dessert) > 0; });
}

void qoHeroDetailWnd_Satisfy::init() {
    ui = load("xkbi/heroSatisfy.xkbi");
    ui->onTap("btnFast", [this] { feedAll(); });
}

void qoHeroDetailWnd_Satisfy::fill() {
    ui->get<qoItem>("head")->refreshHero(hero.info);
    ui->digits("satisfy")->show(hero.info["Satisfy"].num());
    auto& desserts = qoHeroSatisfyTable[hero.record().heroType].dessertList;
    ui->rows("desserts")->fill(int(desserts.size()), [&](const Layout& row, int i) {
        showFood(row, qoItemTable[desserts[i]], fmt::format("+{}", qoItemTable[desserts[i]].virtualValue));
        // The id is copied into the handler, since the row's tap comes long after this loop and
        // its index are gone.
        row.onTap("btnFrame", [this, dessert = desserts[i]] { feed(dessert); });
    });
    // Grey follows the plain desserts alone, the same test that feedAll() makes, so it can be grey
    // while a row still has a dessert to give.
    ui->node("btnFast")->grey = hasAny(plainDesserts(hero.record().heroType)) ? AsAbove : Yes;
}

void qoHeroDetailWnd_Satisfy::feedAll() {
    int taste = hero.record().heroType;
    // The fast request names no single dessert and carries 0 in its place.
    if (hasAny(plainDesserts(taste))) return WS_Hero_UpgradeSatisfy_Req(0, hero.id, EUpSatisfyActType::Fast);
    // Reached only without plain desserts. If the full list still has one in the bag, the player
    // is told to give it singly; otherwise there is nothing to his taste.
    showBubble(hasAny(qoHeroSatisfyTable[taste].dessertList) ? "剩下的点心可用于研习学识，请逐个赠送" : "没有合口味的美食");
}

void qoHeroDetailWnd_Satisfy::feed(int dessert) {
    // The count is read again here, because the bag may have changed since the row was drawn.
    if (kBagItemHandler->getItemCountByTemplateId(dessert) <= 0) return showBubble("已用完");
    WS_Hero_UpgradeSatisfy_Req(dessert, hero.id, EUpSatisfyActType::Normal);
}

}

void showHeroDetailSatisfyWnd(const Value& hero) { window.show().present(OwnHero(hero)); }
