// All about a piece that somebody owns, on a card as high as what there is to say.
#include "equip.h"
#include "pieces.h"
#include "player/qoFunHelper.h"
#include "ui/Window.h"
#include "ui/effects.h"
#include <algorithm>
#include <optional>

// refreshEquip fills the layout first and then calls fit, because the card's height follows from
// how long the sheet came out. Both dereference ui, so init must have run before them.
class qoEquipTipsWnd : public qoBaseWnd {
public:
    void init() override { ui = load("xkbi/equipTip.xkbi"); }
    void refreshEquip(const Value& equip, int hero);
private:
    void fit();
    std::optional<Layout> ui;
};
static Window<qoEquipTipsWnd> window{"EquipTips", Outside, [] { showEquipTipsWnd(samplePiece(), 0, EEquipType::Weapon); }};
// With an empty equip the window isn't opened at all.
void showEquipTipsWnd(const Value& equip, int hero, EEquipType) { if (equip) window.show().refreshEquip(equip, hero); }

void qoEquipTipsWnd::refreshEquip(const Value& equip, int hero) {
    describePiece(*ui, equip, hero);
    auto stars = ui->get<Stars>("stars");
    stars->visible = equip["Quality"].num() >= EItemQuality::Purple && !qoFunHelper::isLockNoTip(EFuncType::EquipUpStar);
    stars->showHalves(equip["Star"].num());
    fit();
}

// The parts are stacked along y: the rim, the view, the head. A sheet 620 high is cut to a view of
// 500 and scrolls inside it; the view's middle is then at 40 + 250 = 290. With a head of 100, the
// head's middle is at 590 and the card is 640 high.
void qoEquipTipsWnd::fit() {
    constexpr float Rim = 40, Tallest = 500;
    auto view = ui->get<Scroll>("sheetView");
    auto head = ui->node("head");
    view->height = std::min(view->content->height, Tallest);
    view->y = Rim + view->height / 2;
    view->scrollTo({});
    head->y = Rim + view->height + head->height / 2;
    float tall = Rim + view->height + head->height;
    ui->root()->height = ui->node("card")->height = tall;
    ui->node("card")->y = tall / 2;
    // The ground's own y is taken off twice, once for each end: with y 10 and a card of 640 it
    // becomes 620 high.
    ui->node("ground")->height = tall - 2 * ui->node("ground")->y;
}
