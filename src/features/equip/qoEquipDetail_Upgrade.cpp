// The forge's first page: a piece rises by one level or by ten, for gold, and never beyond the player.
#include "client/player/qoSelf.h"
#include "client/ui/bubble.h"
#include "features/bag/price.h"
#include "features/items/needs.h"
#include "forge.h"
#include "msg_Equip.h"
#include "pieces.h"
#include "rules/bag/qoItemTable.h"
#include "rules/equip/qoEquipTables.h"
#include "rules/player/qoPlayerUpgradeTable.h"
#include <algorithm>

class qoEquipDetail_Upgrade : public ForgePage {
public:
    qoEquipDetail_Upgrade();
private:
    void show(const qoItemRecord& item) override;
    void showMainAttr(const qoItemRecord& item);
    int level() const { return std::clamp(equip["Level"].num(), 0, qoPlayerUpgradeTable.maxLevel()); }
    // The player's level cuts the step short: a piece at 35 with a player at 40 reaches 40 with a
    // step of ten and 36 with a step of one.
    int reach(int steps) const { return std::min(level() + steps, g_Self->getLevel()); }
    // The price covers the whole way from the present level to `target`, not just the last level.
    Award costTo(int target) const { return {ECommonAwardType::Gold, 0, equipUpgradeCost(equip["TemplateId"].num(), level(), target)}; }
    void upgrade(int steps);
};
Ref<ForgePage> createEquipDetail_Upgrade() { return make<qoEquipDetail_Upgrade>(); }

constexpr int Leap = 10;

qoEquipDetail_Upgrade::qoEquipDetail_Upgrade() : ForgePage("xkbi/equipDetail_upgrade.xkbi") {
    ui.onTap("upgrade", [this] { upgrade(1); });
    ui.onTap("upgradeSuper", [this] { upgrade(Leap); });
}

void qoEquipDetail_Upgrade::show(const qoItemRecord& item) {
    bool top = level() >= qoPlayerUpgradeTable.maxLevel();
    ui.node("further")->visible = !top;
    ui.node("top")->visible = top;
    ui.digits("level")->show(level());
    ui.digits("nextLevel")->show(level() + 1);
    showMainAttr(item);
    showNeed(*ui.digits("price"), costTo(level() + 1));
    // Priced for the levels that can really be gained, so near the player's level this may be
    // fewer than ten.
    showNeed(*ui.digits("priceSuper"), costTo(reach(Leap)));
    for (auto* button : {"upgrade", "upgradeSuper"}) ui.node(button)->grey = level() < g_Self->getLevel() ? AsAbove : Yes;
}

void qoEquipDetail_Upgrade::showMainAttr(const qoItemRecord& item) {
    if (item.mainAttrList.empty()) return;
    Value info = equip["AttrInfo"];
    auto& attr = item.mainAttrList.front();
    double phase = qoEquipQualityUpgradeTable.at(item.qualityUpgradeId, equip["Quality"].num()).attrPhase;
    // The forecast for one level more. The base value belongs to level 1, so the growth is
    // multiplied by the present level. With value 100, growth 10, level 5, phase 2, a bonus of 0.2
    // and stars worth 0.1, it is 150 * 2 * 1.3 = 390. The gem and star bonuses are added together
    // before they multiply.
    double next =
        (attr.value + attr.grow * level()) * (phase * (1 + info["Addition"].real() + qoEquipUpStarTable[equip["Star"].num()].addAttrRate));
    bool fixed = attr.addition == EAttrAdditionType::Fixed;
    const char* percent = fixed ? "" : ";";  // as digits write it
    ui.label("attr")->show(getItemPropStr(attr.type));
    ui.digits("value")->show(roundedUp(info["MAttr"][0][2].real()) + percent);
    ui.digits("nextValue")->show(roundedUp(fixed ? next : next * 100) + percent);
}

// The level is tested first, so that reach() below lies above the present level. Gold is then
// checked for the same target that is sent; the request carries the level to reach, not the number
// of steps.
void qoEquipDetail_Upgrade::upgrade(int steps) {
    if (level() >= g_Self->getLevel()) return showBubble("不能超过玩家的等级");
    if (!canPay({costTo(reach(steps))})) return showBubble("金币不足");
    WS_Equip_Upgrade_Req(slot(), reach(steps));
}
