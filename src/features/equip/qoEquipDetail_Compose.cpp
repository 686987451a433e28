// The forge's last page: a weapon or a horse rises in quality, for its own fragments and up to three more things.
#include "base/number.h"
#include "client/ui/bubble.h"
#include "features/bag/price.h"
#include "features/items/needs.h"
#include "features/items/qoItem.h"
#include "forge.h"
#include "msg_Equip.h"
#include "rules/bag/qoItemTable.h"
#include "rules/common/colors.h"
#include "rules/equip/qoEquipTables.h"

// Shows what it takes to raise a piece by one quality and sends the request for it. show looks up
// the step for the present quality and builds price from it; showMaterial and onCompose work from
// that price, so it must be filled before either runs. Without a step the page turns to its top
// view and draws no materials.
constexpr size_t Materials = 4;

class qoEquipDetail_Compose : public ForgePage {
public:
    qoEquipDetail_Compose() : ForgePage("xkbi/equipDetail_compose.xkbi") {
        ui.onTap("compose", [this] { onCompose(); });
    }
private:
    void show(const qoItemRecord& item) override;
    void showMaterial(size_t index);
    void onCompose();
    std::vector<Award> price;
};
Ref<ForgePage> createEquipDetail_Compose() { return make<qoEquipDetail_Compose>(); }

void qoEquipDetail_Compose::show(const qoItemRecord& item) {
    int quality = equip["Quality"].num();
    // At the highest quality the table isn't asked at all; the null step then means the same as a
    // row that isn't found.
    auto* step = quality < EItemQuality::MaxNum ? qoEquipQualityUpgradeTable.find(item.qualityUpgradeId, quality) : nullptr;
    ui.node("further")->visible = step;
    ui.node("top")->visible = !step;
    if (!step) return;
    price = {{ECommonAwardType::EquipFrag, item.id, step->frag}};
    // The piece's own fragments take the first of the four cells, which leaves room for three
    // parts.
    for (auto& part : step->item)
        if (price.size() < Materials) price.push_back(part);
    // All four cells are drawn, so those that this piece doesn't need lose what the last one left
    // in them.
    for (size_t i = 0; i < Materials; i++) showMaterial(i);
    // A piece of quality 3 shows the factors of 3 and 4 side by side.
    for (auto [name, grade] : {std::pair("now", quality), {"next", quality + 1}}) {
        auto cell = ui.get<qoItem>(name);
        cell->refreshAward({ECommonAwardType::Item, item.id}, {.name = true});
        cell->setNeedTip(false);
        // Comes after refreshAward, so that the grade's frame has the last word.
        cell->show(qoColor::getEquipFrameTex(grade));
        cell->name->show("主属性×" + textOf(qoEquipQualityUpgradeTable.at(item.qualityUpgradeId, grade).attrPhase));
    }
    ui.node("ready")->visible = canPay(price);
    ui.node("compose")->grey = canPay(price) ? AsAbove : Yes;
}

void qoEquipDetail_Compose::showMaterial(size_t index) {
    std::string suffix = std::to_string(index + 1);
    auto cell = ui.get<qoItem>("material" + suffix);
    ui.node("counted" + suffix)->visible = index < price.size();
    if (index >= price.size()) {
        cell->refreshOther("image/icon/item/nohaveitem.png");
        return cell->show(qoColor::getEquipFrameTex(EItemQuality::White));
    }
    const Award& part = price[index];
    cell->refreshAward(part, {.count = false});
    ui.label("name" + suffix)->show(part.type == ECommonAwardType::EquipFrag ? "装备碎片" : cell->name->text);
    if (part.id) cell->setShowGetWay(part.id, part);  // a currency keeps its tip, which tells where it comes from
    if (part.type == ECommonAwardType::Item) cell->setItemCanCompose(part.id);
    showNeed(*ui.digits("count" + suffix), ownedOf(part.type, part.id), part.count);
}

void qoEquipDetail_Compose::onCompose() {
    // The grey is just a look, so the price is tested again before the request goes out.
    if (!canPay(price)) return showBubble("材料不足");
    WS_Equip_QualityUpgrade_Req(slot());
}
