// The forge's page of holes and gems. The five holes stand in a ring; neighbours of one shape make the piece stronger, and when both
// hold a gem the link between them shines.
#include "base/number.h"
#include "client/player/qoSetHandler.h"
#include "client/ui/bubble.h"
#include "client/ui/effects.h"
#include "client/ui/qoIconHelper.h"
#include "client/ui/quality.h"
#include "client/ui/ui.h"
#include "features/bag/qoBagItemHandler.h"
#include "features/items/needs.h"
#include "features/tips/tips.h"
#include "forge.h"
#include "pieces.h"
#include "qoBagEquipHandler.h"
#include "rules/equip/holes.h"
#include "rules/equip/qoEquipTables.h"
#include <algorithm>
#include <cmath>

// Holes are numbered from 1, and GemList has entries just for the opened ones, so its size tells
// how many are open and which comes next. show() walks the ring and draws each hole as open or
// sealed; a tap runs through the same conditions in btnGemOpt.
class qoEquipDetail_Enchant : public ForgePage {
public:
    qoEquipDetail_Enchant();
private:
    void present() override { ui.button("btnXilian")->enabled = true; }
    void show(const qoItemRecord& item) override;
    void showOpen(const Layout& cell, int index) const;
    void showSealed(const Layout& cell, int index) const;
    void showBonus() const;
    GemHole hole(int index) const { return {equip["EquipId"], hero, index}; }
    // Turns the hole's number into a list position, which starts at 0. linked() also asks for
    // holes that are not open yet and counts on their entries reading as having no gem.
    Value entry(int index) const { return equip["GemList"][index - 1]; }
    int opened() const { return std::min(equip["GemList"].size(), Holes); }
    bool linked(int index) const;  // with the next one
    void btnGemOpt(int index) const;
    void onXiLian();

    std::vector<Layout> holeItem;
    std::vector<Ref<Image>> links;
};
Ref<ForgePage> createEquipDetail_Enchant() { return make<qoEquipDetail_Enchant>(); }

std::string gemFramePath(int shape) { return "image/icon/gemstone/gemstone_frame0" + std::to_string(shape) + ".png"; }

qoEquipDetail_Enchant::qoEquipDetail_Enchant() : ForgePage("xkbi/equipDetail_enchant.xkbi") {
    for (int index = 1; index <= Holes; index++) {
        const Layout& cell = holeItem.emplace_back("xkbi/tb_equip_gem.xkbi");
        ui.node("hole" + std::to_string(index))->add(cell.root());
        // The handler captures the number and not `cell`, because that reference into `holeItem`
        // may dangle once the vector grows in a later round.
        cell.onTap("frame", [this, index] { btnGemOpt(index); });
        links.push_back(ui.image("link" + std::to_string(index)));
    }
    ui.onTap("rule", showRuleEquipWuXingWnd);
    ui.onTap("btnXilian", [this] { onXiLian(); });
}

// The remainder closes the ring: hole 2 looks at 3, and hole 5 gives 5 % 5 + 1 = 1. Both holes
// must hold a gem; equal shapes alone do not light the link.
bool qoEquipDetail_Enchant::linked(int index) const {
    Value one = entry(index), next = entry(index % Holes + 1);
    return one["TemplateId"].flag() && next["TemplateId"].flag() && one["GemShape"].num() == next["GemShape"].num();
}

void qoEquipDetail_Enchant::show(const qoItemRecord&) {
    bool any = false;
    for (int index = 1; index <= Holes; index++) {
        const Layout& cell = holeItem[index - 1];
        // Both parts are hidden first because each of the two drawing methods sets only one of
        // them. A hole that has just been opened would otherwise keep its "unlock" label.
        for (auto* part : {"light", "unlock"}) cell.node(part)->visible = false;
        if (index <= opened()) showOpen(cell, index);
        else showSealed(cell, index);
        links[index - 1]->visible = linked(index);
        any = any || linked(index);
    }
    ui.node("glow")->visible = any;
    showBonus();
    showNeed(*ui.digits("drills"), kBagItemHandler->getItemCount(EItemType::Material, EMaterialType::GemOpenHole), XilianCost);
    ui.node("btnXilian")->grey = hasDrills(XilianCost) ? AsAbove : Yes;
    ui.node("roll")->visible = opened() > 0;
    ui.node("noHole")->visible = opened() == 0;
}

void qoEquipDetail_Enchant::showOpen(const Layout& cell, int index) const {
    Value entry = this->entry(index);
    int shape = entry["GemShape"].num(), gem = entry["TemplateId"].num();
    std::vector<Value> fitting = kBagItemHandler->getGemsAtType(shape);
    cell.button("frame")->show(gemFramePath(shape));
    cell.button("frame")->grey = AsAbove;
    cell.image("icon")->show(gem ? qoIconHelper::getItemIconPath(gem) : "image/decompose/decompose_plus4.png");
    cell.image("icon")->scale = gem ? 1 : 0.55f;
    cell.image("light")->show("image/equip/equip_gemactivate0" + std::to_string(shape) + ".png");
    // linked() looks only forward, so the link behind is asked of the hole before, which for hole
    // 1 is the last one. A gem in the middle of three alike is lit from both sides.
    cell.image("light")->visible = linked(index) || linked(index == 1 ? Holes : index - 1);
    // Only the first gem of the list is compared with the one in place, so the dot is right as
    // long as getGemsAtType puts the highest subType in front.
    cell.get<Dot>("dot")->show(!fitting.empty() && itemOf(fitting.front()).subType > itemOf(entry).subType);
}

void qoEquipDetail_Enchant::showSealed(const Layout& cell, int index) const {
    int needed = qoEquipHoleTable[index].lvl;
    // Holes open in order. With two open and a level that is enough for holes 3 and 4, only hole 3
    // is shown as next; hole 4 stays grey but has no level label, since its level is already
    // reached.
    bool reached = needed <= equip["Level"].num(), next = reached && index == opened() + 1;
    cell.button("frame")->show(next ? "image/equip/equip_holestate1.png" : "image/equip/equip_holestate0.png");
    cell.button("frame")->grey = next ? AsAbove : Yes;
    cell.image("icon")->show("");
    cell.get<Dot>("dot")->show(false);
    cell.label("unlock")->visible = !reached;
    cell.label("unlock")->show("(" + std::to_string(needed) + "级解锁)");
}

void qoEquipDetail_Enchant::showBonus() const {
    double addition = equip["AttrInfo"]["Addition"].real();
    // Each tenth of bonus raises the colour one step from white, at most three: 0.2 gives White +
    // 2. A bonus of 1 or more is golden.
    int grade = addition >= 1 ? EItemQuality::Golden : EItemQuality::White + std::clamp(toInt(std::round(addition * 10)), 0, 3);
    ui.label("bonus")->show("主属性" + bonusText(EAttrAdditionType::Percent, addition));
    colorByQuality(*ui.label("bonus"), grade);
    // The result is used as a number, not as yes or no: 2 shows 20%, while a full ring, with as
    // many pairs as holes, jumps to 100%.
    int pairs = kBagEquipHandler->isAddition(equip["GemList"]);
    ui.label("fullSet")->show(pairs ? "(全镶嵌+" + std::to_string(pairs >= Holes ? 100 : pairs * 10) + "%)" : "无主属性加成");
}

// The order of the checks matters. The level comes first, then the sequence, so the question about
// opening is reached only for the next hole in line. With two holes open, hole 4 is refused, hole
// 3 asks to be opened, and holes 1 and 2 go on to their gems.
void qoEquipDetail_Enchant::btnGemOpt(int index) const {
    if (qoEquipHoleTable[index].lvl > equip["Level"].num()) return showBubble("装备等级不足");
    if (index > opened() + 1) return showBubble("先解印低等级槽");
    if (index > opened()) return showOpenHoleYesWnd(hole(index));
    if (entry(index)["TemplateId"].flag()) showEquipGemTip(hole(index));
    else showGemsSelect(hole(index));
}

void qoEquipDetail_Enchant::onXiLian() {
    // Five equal shapes are worth a warning of their own, which comes before the setting is read
    // and so appears even when the usual question is switched off. Agreeing rolls at once, without
    // a second question.
    if (kBagEquipHandler->isEquipGemShapeSame(equip))
        return showMessageNewBoxWnd("这件装备已是【五孔相同】，洗孔会改变所有灵槽的形状。是否继续？", "洗练确认",
                                    {this, [this] { rollHoles(equip, hero); }}, "继续洗孔", {}, "取消洗孔");
    if (kSetHandler->getXilianNotifyState()) return showXilianYesWnd(equip, hero);
    rollHoles(equip, hero);
}
