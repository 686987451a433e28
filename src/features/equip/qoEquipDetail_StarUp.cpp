// The forge's page of stars: each attempt may bring half a star, and each failure more luck.
#include "client/ui/bubble.h"
#include "client/ui/effects.h"
#include "features/bag/price.h"
#include "features/bag/qoGetWayHandler.h"
#include "features/items/needs.h"
#include "forge.h"
#include "msg_Equip.h"
#include "pieces.h"
#include "rules/common/enums.h"
#include "rules/equip/qoEquipTables.h"
#include <algorithm>

// Counted in half stars, so 20 stands for ten whole ones and a value of 7 is drawn as three and a
// half.
constexpr int TopStar = 20;

class qoEquipDetail_StarUp : public ForgePage {
public:
    qoEquipDetail_StarUp() : ForgePage("xkbi/equipDetail_starup.xkbi") {
        ui.onTap("starUp", [this] { onStarUp(); });
    }
private:
    void show(const qoItemRecord& item) override;
    // The clamp keeps the row looked up for the present star between 0 and TopStar, whatever the
    // piece's data holds.
    int star() const { return std::clamp(equip["Star"].num(), 0, TopStar); }
    void onStarUp();
};
Ref<ForgePage> createEquipDetail_StarUp() { return make<qoEquipDetail_StarUp>(); }

void qoEquipDetail_StarUp::show(const qoItemRecord&) {
    // The row of the present star holds both the bonus already gained and the chance, luck and
    // price of the next attempt.
    auto& step = qoEquipUpStarTable[star()];
    ui.get<Stars>("rating")->showHalves(star());
    ui.label("bonus")->show(bonusText(EAttrAdditionType::Percent, step.addAttrRate));
    ui.node("further")->visible = star() < TopStar;
    ui.node("top")->visible = star() == TopStar;
    ui.label("nextBonus")->show(bonusText(EAttrAdditionType::Percent, qoEquipUpStarTable[star() + 1].addAttrRate));
    ui.label("rate")->show(step.rate + "%");
    int luck = equip["SLucky"].num();
    ui.digits("luck")->show(std::to_string(luck) + "/" + std::to_string(step.luckyValue));
    ui.bar("luckBar")->show(gaugeOf(luck, step.luckyValue));
    showNeed(*ui.digits("stones"), step.stones());
    showNeed(*ui.digits("gold"), step.fee());
}

// Stones are checked before gold: a lack of stones opens the ways to get them, a lack of gold only
// shows a bubble. The request names just the slot, and nothing on the page changes here.
void qoEquipDetail_StarUp::onStarUp() {
    auto& step = qoEquipUpStarTable[star()];
    if (!canPay({step.stones()})) return kGetWayHandler->openGetWay(step.stones().id);
    if (!canPay({step.fee()})) return showBubble("金币不足");
    WS_Equip_UpStar_Req(slot());
}
