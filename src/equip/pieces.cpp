/*
 * Fills the card for a piece of equipment, either from a real piece or from an item template
 * alone. Both ways fill the cell and the sheet first and then call finish, which reads the sheet's
 * darkness and height and so must come last. The texts for names and bonuses and a sample piece
 * come from here too.
 */
#include "pieces.h"
#include "core/colors.h"
#include "engine/number.h"
#include "player/qoSelf.h"
#include "qoBagEquipHandler.h"
#include "qoEquipSubDetail.h"
#include "ui/qoItem.h"

const qoItemRecord& itemOfEntry(const Value& entry) { return qoItemTable[entry["TemplateId"].num()]; }

std::string equipName(const Value& equip) {
    int tempered = equip["CLevel"].num();
    return itemOfEntry(equip).name + (tempered ? "+" + std::to_string(tempered) : "");
}

// A fixed addition is shown as it stands, any other as a share of one: 0.5 becomes +50%.
std::string bonusText(int addition, double value) { return addition == EAttrAdditionType::Fixed ? "+" + textOf(value) : "+" + textOf(value * 100) + "%"; }

static void finish(const Layout& ui, const std::string& name, int quality, int power) {
    auto sheet = ui.get<qoEquipSubDetail>("sheet");
    ui.get<qoItem>("cell")->setNeedTip(false);
    ui.label("name")->show(name);
    ui.label("name")->color(sheet->dark ? qoColor::getItemColor(quality) : qoColor::getPaperColor(quality));
    ui.digits("power")->show(power);
    auto view = ui.get<Scroll>("sheetView");
    // The content takes the sheet's new height. The sheet is placed by its middle, so half the
    // width and half the height make it fill the content from edge to edge.
    view->content->resize(view->width, sheet->height);
    sheet->put(view->width / 2, sheet->height / 2);
    view->scrollTo({});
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

Value samplePiece() {
    Value finest = {{"TemplateId", 1031063}, {"Level", 1}, {"Quality", EItemQuality::Blue}};
    // A piece must have a strictly higher CLevel to win, so among equals the earlier one stays.
    // With an empty bag the blue piece above is returned.
    for (Value equip : g_GameData["BagEquipList"])
        if (equip["CLevel"].num() > finest["CLevel"].num()) finest = equip;
    return finest;
}
