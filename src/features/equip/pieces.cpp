/*
 * Puts a piece of equipment into words and fills the controls that describe it. A piece the player
 * owns and a bare template fill the cell and the sheet from different sources, then share one last
 * step for name, colour, power and scrolling. The card builds on the description of a piece and
 * afterwards fits its own height to the sheet. The layout must hold controls of the expected names
 * and types.
 */
#include "pieces.h"
#include "base/number.h"
#include "client/player/qoSelf.h"
#include "client/ui/quality.h"
#include "engine/Stage.h"
#include "features/city/qoFunHelper.h"
#include "features/items/qoItem.h"
#include "qoBagEquipHandler.h"
#include "qoEquipSubDetail.h"
#include <algorithm>
#include <cmath>
#include <utility>

std::string equipName(const Value& equip) {
    int tempered = equip["CLevel"].num();
    return itemOf(equip).name + (tempered ? "+" + std::to_string(tempered) : "");
}

// The small amount taken off first absorbs floating-point noise: 0.07 * 100 comes out slightly
// above 7 and still reads 7, while 10.2 reads 11.
std::string roundedUp(double value) { return textOf(std::ceil(value - 1e-6)); }

std::string bonusText(int addition, double value) {
    // Whatever isn't Fixed is held as a fraction, hence the factor of 100.
    return addition == EAttrAdditionType::Fixed ? "+" + textOf(value) : "+" + textOf(value * 100) + "%";
}

std::string attrText(int type, int addition, double value) { return getItemPropStr(type) + bonusText(addition, value); }

static void finish(const Layout& ui, const std::string& name, int quality, int power) {
    ui.get<qoItem>("cell")->setNeedTip(false);
    ui.label("name")->show(name);
    colorByQuality(*ui.label("name"), quality);
    ui.digits("power")->show(power);
    // Comes after the callers have refreshed the sheet, since its content has to be there to be
    // placed in the view.
    ui.get<qoEquipSubDetail>("sheet")->fill(*ui.get<Scroll>("sheetView"));
}

void describePiece(const Layout& ui, const Value& equip, int hero) {
    ui.get<qoItem>("cell")->refreshEquip(equip);
    ui.get<qoEquipSubDetail>("sheet")->refreshDetail(equip, hero);
    finish(ui, equipName(equip), equip["Quality"].num(), equip["FV"].num());
}

void describeTemplate(const Layout& ui, int item) {
    ui.get<qoItem>("cell")->refreshAward({ECommonAwardType::Item, item});
    ui.get<qoEquipSubDetail>("sheet")->refreshFragDetail(item);
    finish(ui, qoItemTable[item].name, qoItemTable[item].quality, kBagEquipHandler->getFvBagEquip(item));
}

void describeOnCard(const Layout& ui, const Value& equip, int hero) {
    constexpr float Margin = 12;
    auto view = ui.get<Scroll>("sheetView");
    auto head = ui.node("head");
    // The view gets the greatest height the screen allows before the sheet is filled into it. With
    // a stage of 960, the view at 100 and a head of 80, that is 960 - 24 - 100 - 80 = 756. The old
    // height is kept for the comparison below.
    float most = Stage::Height - 2 * Margin - view->y - head->height, before = std::exchange(view->height, most);
    describePiece(ui, equip, hero);
    auto stars = ui.get<Stars>("stars");
    stars->visible = equip["Quality"].num() >= EItemQuality::Purple && !qoFunHelper::isLockNoTip(EFuncType::EquipUpStar);
    stars->showHalves(equip["Star"].num());

    // A sheet of 400 shrinks the view to 400; one of 900 leaves it at 756 and scrolls.
    view->height = std::min(view->content->height, most);
    if (view->height == before) view->settle();
    else view->scrollTo({});
    // The order matters: the head needs the view's final height, and the ground needs the head's
    // place. A view at 100 with height 400 puts a head of 80 at 500 and makes the card 580 high.
    head->y = view->y + view->height;
    ui.root()->height = ui.node("ground")->height = head->y + head->height;
}
