// The forge's page of tempering, which raises a piece's lesser attributes. A tap spends one stone; a finger that rests counts
// more and shows where they would lead, and they are spent when it lets go.
#include "client/ui/bubble.h"
#include "client/ui/qoPopTip.h"
#include "features/bag/qoBagItemHandler.h"
#include "features/bag/qoGetWayHandler.h"
#include "features/hero/qoHeroHandler.h"
#include "features/items/qoItem.h"
#include "forge.h"
#include "msg_Equip.h"
#include "pieces.h"
#include "rules/bag/qoItemTable.h"
#include "rules/equip/qoEquipTables.h"
#include "rules/player/qoPlayerUpgradeTable.h"
#include <algorithm>
#include <utility>

constexpr size_t Stones = 4, SubAttrs = 2;
constexpr const char* Capped = "淬炼等级不能超过装备等级";

// Each stone cell sends its press through three handlers that share `finger`: onTouchDown accepts
// or refuses it, onAddExp counts further stones while it lasts, and onTouchEnd sends the request.
// Counting changes only what is displayed. The piece itself is read from `equip`, and show() draws
// the page from that again.
class qoEquipDetail_Cuilian : public ForgePage {
public:
    qoEquipDetail_Cuilian() : ForgePage("xkbi/equipDetail_cuilian.xkbi") {}
private:
    using Progress = EquipCuilianUpgradeTable::Progress;
    void present() override { g_PopTip->show(EPopTip::Equip_CuiLian, *ui.node("further"), {1136, 212}); }
    void show(const qoItemRecord& item) override;
    void showStone(size_t index, const qoItemRecord& stone);
    void showLevel(const char* column, int level);
    void showExp(const Progress& progress);
    Progress stored() const;
    // The piece's own level is the limit: at level 30 it can be tempered to +30, and no stone is
    // taken after that until the piece itself is upgraded.
    bool isCapped() const { return stored().level >= equip["Level"].num(); }
    int quality() const { return getEquipUpgradeQuality(itemOf(equip)); }
    void onTouchDown(const qoItemRecord& stone);
    void onAddExp(const qoItemRecord& stone, qoItem& cell);
    void onTouchEnd(const qoItemRecord& stone);

    // The default value means that no press has been accepted. `taken` says that letting go will
    // spend stones, while `counting` says that holding may still add more; the second can end
    // before the first.
    struct Press {
        bool taken = false, counting = false;
        int counted = 0;
        Progress reached;
    } finger;
};
Ref<ForgePage> createEquipDetail_Cuilian() { return make<qoEquipDetail_Cuilian>(); }

// The level is clamped before it is used to look up the record, so a value outside the table's
// range never reaches the lookup. The experience needed depends on the piece's quality as well as
// on its level.
qoEquipDetail_Cuilian::Progress qoEquipDetail_Cuilian::stored() const {
    int level = std::clamp(equip["CLevel"].num(), 0, qoPlayerUpgradeTable.maxLevel());
    return {level, equip["CExp"].num(), qoEquipCuilianUpgradeTable.getRecordbyQuality(level, quality())};
}

void qoEquipDetail_Cuilian::show(const qoItemRecord& item) {
    Progress now = stored();
    bool top = now.level >= qoPlayerUpgradeTable.maxLevel();
    ui.node("further")->visible = !top;
    ui.node("top")->visible = top;
    // The page has two attribute rows. A piece with fewer lesser attributes hides the rest, and
    // its list is not read beyond its end.
    for (size_t i = 0; i < SubAttrs; i++) {
        bool there = i < item.subAttrList.size();
        std::string suffix = std::to_string(i + 1);
        for (auto* part : {"row", "rise"}) ui.node(part + suffix)->visible = there;
        if (there) ui.label("attr" + suffix)->show(getItemPropStr(item.subAttrList[i].type) + std::string(":"));
    }
    showLevel("now", now.level);
    showLevel("next", now.level + 1);
    showExp(now);
    ItemRecords stones = qoItemTable.getEquipLevelUpItems();
    // The vector holds pointers, so showStone receives the table's own record and not an element
    // of this local list. That matters because the cell's handlers keep a reference to it after
    // show() returns.
    for (size_t i = 0; i < std::min(stones.size(), Stones); i++) showStone(i, *stones[i]);
}

// `column` is the prefix of the label names, "now" or "next", giving "nowLevel", "now1" and so on.
// An attribute grows in a straight line: a value of 10 with a growth of 2 shows 16 at level 3.
void qoEquipDetail_Cuilian::showLevel(const char* column, int level) {
    auto& attrs = itemOf(equip).subAttrList;
    ui.label(column + std::string("Level"))->show("+" + std::to_string(level));
    for (size_t i = 0; i < std::min(attrs.size(), SubAttrs); i++)
        ui.label(column + std::to_string(i + 1))->show(bonusText(attrs[i].addition, attrs[i].value + attrs[i].grow * level));
}

void qoEquipDetail_Cuilian::showExp(const Progress& progress) {
    ui.bar("expBar")->show(gaugeOf(progress.exp, progress.need));
    ui.digits("exp")->show(std::to_string(progress.exp) + "/" + std::to_string(progress.need));
}

void qoEquipDetail_Cuilian::showStone(size_t index, const qoItemRecord& stone) {
    qoItem* cell = ui.get<qoItem>("stone" + std::to_string(index + 1)).get();
    int owned = kBagItemHandler->getItemCountByTemplateId(stone.id);
    cell->refreshAward({ECommonAwardType::Item, stone.id, owned}, {.name = true});
    cell->name->show("+" + std::to_string(stone.virtualValue));
    // The cell turns grey when no stone is owned or the piece is capped, yet it keeps its
    // handlers, so a press can still explain the refusal.
    cell->grey = owned && !isCapped() ? AsAbove : Yes;
    cell->again = 1 / 30.f;
    cell->counts = true;
    cell->down = [this, &stone] { onTouchDown(stone); };
    cell->hold = [this, &stone, cell] { onAddExp(stone, *cell); };
    cell->up = [this, &stone] { onTouchEnd(stone); };
}

void qoEquipDetail_Cuilian::onTouchDown(const qoItemRecord& stone) {
    // The last press is wiped before the checks. When one of them refuses, `taken` stays false and
    // onTouchEnd sends nothing.
    finger = {};
    if (kBagItemHandler->getItemCountByTemplateId(stone.id) <= 0) return kGetWayHandler->openGetWay(stone.id);
    if (isCapped()) return showBubble(Capped);
    // Counting starts from the stored progress, and each stone added later builds on `reached`,
    // not on the piece.
    finger = {.taken = true, .counting = true, .reached = stored()};
}

void qoEquipDetail_Cuilian::onAddExp(const qoItemRecord& stone, qoItem& cell) {
    if (!finger.counting) return;
    int cap = equip["Level"].num(), owned = kBagItemHandler->getItemCountByTemplateId(stone.id);
    // Both limits are tested before another stone is counted. With 3 stones owned, three calls
    // bring the cell to 0 and the fourth stops here. Clearing `counting` keeps the bubble from
    // returning on each repeat, while `taken` stays set so that the stones already counted are
    // still spent on release.
    if (finger.reached.level >= cap || finger.counted >= owned) {
        finger.counting = false;
        return showBubble(finger.reached.level >= cap ? Capped : "材料已用完");
    }
    finger.counted++;
    // One stone may carry the piece over several levels. The cap is passed along so that the
    // forecast heeds the piece's level too.
    finger.reached =
        qoEquipCuilianUpgradeTable.getCanUpgradeLevel(finger.reached.level, finger.reached.exp, stone.virtualValue, quality(), cap);
    cell.setItemNumber(std::to_string(owned - finger.counted));
    // While stones are being counted, the "next" column shows the level that they reach, no longer
    // the present level plus one.
    showLevel("next", finger.reached.level);
    showExp(finger.reached);
}

void qoEquipDetail_Cuilian::onTouchEnd(const qoItemRecord& stone) {
    // `finger` is emptied before the request goes out, so one press cannot be sent twice. A tap
    // that ended before any hold was counted has `counted` 0 and spends one stone; a hold that
    // counted 5 spends 5.
    if (Press ended = std::exchange(finger, {}); ended.taken) WS_Equip_Cuilian_Req(slot(), stone.id, std::max(ended.counted, 1));
}
