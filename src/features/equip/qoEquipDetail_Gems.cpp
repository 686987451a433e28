// The gem of a hole: the tip that tells of it and takes it out, and the window in which another is chosen.
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/fit.h"
#include "client/ui/qoIconHelper.h"
#include "client/ui/qoTabWnd.h"
#include "engine/Stage.h"
#include "features/bag/qoBagItemHandler.h"
#include "features/items/qoItem.h"
#include "forge.h"
#include "pieces.h"
#include "qoBagEquipHandler.h"
#include "rules/bag/qoItemTable.h"
#include "rules/common/colors.h"
#include <algorithm>
#include <optional>

// The piece is looked up by its id on each call, so the windows that keep a GemHole see its
// present state after an update and not a copy from when they opened.
Value GemHole::entry() const { return kBagEquipHandler->getItemFromHeroBagByItemId(equipId)["GemList"][index - 1]; }

// ---- The tip

class qoEquipDetail_GemTip : public qoBaseWnd {
public:
    void init() override;
    void present(const GemHole& shown);
    void refresh() override;
private:
    void showGem();
    std::optional<Layout> ui;
    GemHole hole;
};
static Window<qoEquipDetail_GemTip> tip("EquipGemTip", Outside);
void showEquipGemTip(const GemHole& hole) { tip.show().present(hole); }

void qoEquipDetail_GemTip::init() {
    ui = load("xkbi/equip_gemtip.xkbi");
    // Hiding the tip does not clear `hole`, so the choice can still be opened for the same one.
    ui->onTap("btnTi", [this] {
        hide();
        showGemsSelect(hole);
    });
    ui->onTap("btnXie", [this] {
        hide();
        WS_Equip_GemRemove_Req(hole.slot(), hole.index);
    });
}

void qoEquipDetail_GemTip::present(const GemHole& shown) {
    hole = shown;
    showGem();
    Node& card = *ui->root();  // to the right of the finger
    // Half the card's width plus 64 is added to the finger's x: for a card 400 wide and a touch at
    // 300 that asks for 564. onScreen then has the last word on the place.
    Point finger = g_Stage->touched, place = onScreen(card, {finger.x + card.width / 2 + 64, finger.y}, 24);
    card.put(place.x, place.y);
}

void qoEquipDetail_GemTip::refresh() {
    // After an update the hole may be empty. Its item then has no id, and the tip closes instead
    // of showing a gem that is gone.
    if (itemOf(hole.entry()).id) showGem();
    else hide();
}

void qoEquipDetail_GemTip::showGem() {
    auto& gem = itemOf(hole.entry());
    std::string attrs;
    // Main and lesser attributes are joined into one line, each with a space before it.
    for (auto* list : {&gem.mainAttrList, &gem.subAttrList})
        for (auto& attr : *list) attrs += " " + attrText(attr.type, attr.addition, attr.value);
    ui->image("frame")->show(gemFramePath(hole.entry()["GemShape"].num()));
    ui->image("icon")->show(qoIconHelper::getItemIconPath(gem.id));
    ui->label("name")->show(gem.name);
    ui->label("name")->color(qoColor::getItemColor(gem.quality));
    ui->label("attrs")->show(attrs);
    ui->label("description")->show(gem.description);
}

// ---- The choice: a tab for each shape, of which only the hole's own can be set

class qoEquipDetail_GemsSelectWnd : public qoTabWnd {
public:
    void init() override;
    void refresh() override;
    void present(const GemHole& filled);
private:
    void doSelectTab() override;
    void showGem(const Layout& card, const Value& owned);
    Ref<Rows> gems;
    Ref<Node> otherShape;
    GemHole hole;
};
static Window<qoEquipDetail_GemsSelectWnd> choice("GemsSelect", Dark);
void showGemsSelect(const GemHole& hole) { choice.show().present(hole); }

void qoEquipDetail_GemsSelectWnd::init() {
    Layout ui = load("xkbi/gems_insert_wnd.xkbi");
    gems = ui.rows("gems");
    gems->empty = ui.node("layerTishi");
    otherShape = ui.node("otherShape");
    initTab(ui);
}

// `hole` is set before the tab is selected, because filling the list compares each gem with it.
// The shape is clamped to the range from Gold to Soli, so that a tab that exists is selected.
void qoEquipDetail_GemsSelectWnd::present(const GemHole& filled) {
    hole = filled;
    selectTab(std::clamp<int>(hole.entry()["GemShape"].num(), EGemShape::Gold, EGemShape::Soli));
}

// A newly chosen tab starts at its beginning. refresh() alone does not scroll, so an update while
// the window is open does not send the player back to the top.
void qoEquipDetail_GemsSelectWnd::doSelectTab() {
    refresh();
    gems->scrollTo({});
}

void qoEquipDetail_GemsSelectWnd::refresh() {
    // Tabs of other shapes can be browsed, but this notice shows that their gems do not suit the
    // hole.
    otherShape->visible = currTab != hole.entry()["GemShape"].num();
    std::vector<Value> owned = kBagItemHandler->getGemsAtType(currTab);
    gems->fill(int(owned.size()), [&](const Layout& card, int i) { showGem(card, owned[i]); });
}

// There are three cases: the kind of gem already in the hole is grey and says so when tapped, one
// of another shape is grey and gets no handler here, and one that fits sends the request and
// closes the window.
void qoEquipDetail_GemsSelectWnd::showGem(const Layout& card, const Value& owned) {
    auto& gem = itemOf(owned);
    auto cell = card.get<qoItem>("cell");
    cell->refreshAward({ECommonAwardType::Item, gem.id, owned["Count"].num()}, {.name = true});
    cell->setNeedTip(false);
    bool inPlace = gem.id == hole.entry()["TemplateId"].num(), fits = gem.gemShape == hole.entry()["GemShape"].num();
    cell->grey = inPlace || !fits ? Yes : AsAbove;
    if (inPlace) cell->tap = [] { showBubble("灵槽中已是这种宝石"); };
    if (inPlace || !fits) return;
    // `gem` refers to the item's record and not to `owned`, which belongs to the list built in
    // refresh(). The request needs only the id of the kind.
    cell->tap = [this, &gem] {
        WS_Equip_GemSet_Req(hole.slot(), hole.index, gem.id);
        hide();
    };
}
