// A hero starts again, for a reset stone, and all that was spent on him comes back.
#include "client/online/messages.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "features/bag/qoBagItemHandler.h"
#include "features/city/qoLinkHelper.h"
#include "features/equip/msg_Equip.h"
#include "features/hero/hero.h"
#include "features/hero/qoHeroHandler.h"
#include "features/items/needs.h"
#include "features/items/qoItem.h"
#include "features/tips/tips.h"
#include "heroDisplay.h"
#include "rules/bag/qoItemTable.h"
#include "rules/common/constants.h"
#include "rules/hero/growth.h"
#include <algorithm>

namespace {

// Choosing a hero leads to a request for a preview of what he returns, and the answer fills the
// rows. Confirming sends a second request, and the success event empties the window for the next
// hero. The chosen hero is held in one field, which refresh() renews and clears once he is below
// LevelToReset. Everything on the stand and the buttons follows from that field and from the
// number of stones.
constexpr int ExtraDiamonds = 0;  // would buy a higher rate of return, but all comes back anyway

int stones() { return kBagItemHandler->getItemCount(EItemType::Material, EMaterialType::HeroReset); }
bool hasStone() { return stones() > 0; }

class qoHeroResetWnd : public qoBaseWnd {
public:
    void init() override;
    void present();
    void refresh() override;
    void refreshResetItems(const std::vector<Award>& awards);
    void askReturns() const {  // unless he has started again already, by an answer that was lost
        if (hero.again().level >= LevelToReset) WS_Hero_CalcReset_Req(hero.id, ExtraDiamonds);
    }
private:
    void heroSelectBack(const OwnHero& chosen);
    void onReset() const;

    std::optional<Layout> ui;
    // Empty while nobody is chosen, which is what refresh() tests to disable the button and clear
    // the returns.
    OwnHero hero;
};

Window<qoHeroResetWnd> window("HeroReset", FullScreen | Heavy, showHeroReset);

Ack previewed(MSG_ID::WS_Hero_CalcReset_Ack, [](const Value& ack) {
    Value awards = ack["RetData"]["AwardList"];
    // The answer may come after the window has closed, and it is then dropped. One without a list
    // leaves the rows alone.
    if (auto* shown = window.shown(); shown && awards.isList()) shown->refreshResetItems(awardsOf(awards));
});

void qoHeroResetWnd::init() {
    ui = load("xkbi/hero_reset.xkbi");
    ui->rows("returns")->empty = ui->node("none");
    ui->onTap("btnHero", [this] {
        showHeroSelect({this, [this](int id) { heroSelectBack(OwnHero(kHeroHandler->getHeroByTemplateId(id))); }});
    });
    ui->onTap("btnReset", [this] { onReset(); });
    ui->onTap("btnRule", [] { showRuleWnd(RuleType_HeroReset); });
    on(Event_HeroResetSuccess, [this] { present(); });
    askAnew([this] { return hero.again().entry; }, [this] { askReturns(); });
}

void qoHeroResetWnd::refresh() {
    hero = hero.again();
    // Follows the renewal above, so the level tested is the present one. A hero who has just been
    // reset drops out here.
    if (hero.level < LevelToReset) hero = {};
    showOnStand(*ui, hero);
    // A missing hero disables the button, while a missing stone only greys it. In the latter case
    // a tap still reaches onReset(), which says what is lacking.
    ui->button("btnReset")->enabled = bool(hero);
    ui->node("btnReset")->grey = hasStone() ? AsAbove : Yes;
    showNeed(*ui->digits("price"), stones(), 1);
    // With a hero chosen the rows are left for the answer to fill.
    if (!hero) refreshResetItems({});
}

void qoHeroResetWnd::present() {
    hero = {};
    refresh();
}

void qoHeroResetWnd::heroSelectBack(const OwnHero& chosen) {
    // Stored before the next call, because the functions registered in init() read this field.
    hero = chosen;
    keepTrue(true);
}

void qoHeroResetWnd::refreshResetItems(const std::vector<Award>& awards) {
    constexpr int MostReturns = 200;
    // A longer list is cut: 250 awards would fill 200 cells.
    ui->rows("returns")->fill(std::min(int(awards.size()), MostReturns), [&](const Layout& cell, int i) {
        // The type is tested first, so that an id is looked up in the item table only when it
        // belongs to an item. Equipment is shown without a count.
        bool equip = awards[i].type == ECommonAwardType::Item && qoItemTable[awards[i].id].type == EItemType::Equip;
        cell.get<qoItem>("award")->refreshAward(awards[i], {.count = !equip});
    });
}

void qoHeroResetWnd::onReset() const {
    // Without a stone no request is sent. The hero isn't tested here, since refresh() enables the
    // button only when there is one.
    if (!hasStone()) return showBubble("回炉石不足");
    WS_Hero_ConfirmReset_Req(hero.id, ExtraDiamonds);
}

}

void showHeroReset() { window.show().present(); }

static Link way("huilu", showHeroReset);
