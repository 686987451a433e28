// Where an item or a piece of equipment comes from, and what it is.
#include "bag.h"
#include "base/log.h"
#include "client/ui/Window.h"
#include "client/ui/quality.h"
#include "features/equip/qoEquipFragHandler.h"
#include "features/items/qoItem.h"
#include "qoBagItemHandler.h"
#include "qoGetWayItem.h"
#include "rules/bag/attributes.h"
#include "rules/bag/qoItemTable.h"
#include "rules/equip/qoEquipTables.h"

// present takes the item and the wanted award and draws what depends on the record alone. refresh
// works out the amount held and the ways again, so it needs an item set by an earlier present.
class qoGetWayWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
    void present(const qoItemRecord& item, const Award& wanted);
private:
    Ref<qoItem> cell;
    Ref<Label> name, caption, main, sub;
    Ref<Rows> ways;
    const qoItemRecord* item = nullptr;
    Award wanted;
};
static Window<qoGetWayWnd> window("GetWay", Dark | Outside);

void showGetWayWnd(int id, const Award& wanted) {
    if (auto* item = qoItemTable.find(id)) window.show().present(*item, wanted);
    else echo("error item template id: " + std::to_string(id));
}

void qoGetWayWnd::init() {
    Layout ui = load("xkbi/fraggetway.xkbi");
    cell = ui.get<qoItem>("cell");
    name = ui.label("name");
    caption = ui.label("caption");
    main = ui.label("main");
    sub = ui.label("sub");
    ways = ui.rows("ways");
}

void qoGetWayWnd::present(const qoItemRecord& shown, const Award& needed) {
    // Only the address is kept: the record must outlive its use here, as one from qoItemTable
    // does.
    item = &shown;
    wanted = needed;
    cell->refreshAward({ECommonAwardType::Item, item->id, 0});
    name->show(item->name);
    colorByQuality(*name, item->quality);
    // May be null for an item without such an upgrade; its main attributes are then shown with a
    // factor of 1.
    auto* grade = qoEquipQualityUpgradeTable.find(item->qualityUpgradeId, item->quality);
    std::string mains, subs;
    for (auto& attr : item->mainAttrList) mains += attrText(attr, ":", grade ? grade->attrPhase : 1) + " ";
    for (auto& attr : item->subAttrList) subs += attrText(attr, "+") + " ";
    // An item without main attributes shows its description in their place.
    main->show(mains.empty() ? item->description : mains);
    sub->show(subs);
    refresh();
    ways->scrollTo({});
}

void qoGetWayWnd::refresh() {
    Value frag = kEquipFragHandler->getEquipFragData(item->id);
    // Fragment data comes first; without it the bag's count of this item is used.
    int held = frag ? frag["Count"].num() : kBagItemHandler->getItemCountByTemplateId(item->id);
    // With 3 held and 20 wanted it ends in 3/20; with no wanted count, in just 3.
    caption->show((item->subAttrList.empty() ? "拥有:" : "碎片:") + std::to_string(held) +
                  (wanted.count > 0 ? "/" + std::to_string(wanted.count) : ""));
    auto known = kGetWayHandler->getWays(item->id);
    // An empty list gets one default way, so that showWays has a row to draw.
    if (known.empty()) known.emplace_back();  // then it says so
    showWays(*ways, known, wanted, *this);
}
