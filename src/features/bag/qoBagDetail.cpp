/*
 * Fills the detail pane for one bag row and carries the player's choice on to requests or other
 * windows. refreshDetail comes first: it stores the row and its table record, which the tap
 * handlers read later, then takes one of three paths, for a whole piece, for fragments or for any
 * other item. A path that has an action to offer arms the one shared button "act" through offer;
 * where there is none the button stays hidden. Handlers check their own conditions again when
 * tapped, where a refusal needs a message.
 */
#include "qoBagDetail.h"
#include "bag.h"
#include "base/log.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/MessageBox.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/qoIconHelper.h"
#include "client/ui/quality.h"
#include "client/ui/ui.h"
#include "features/equip/equip.h"
#include "features/equip/qoEquipFragHandler.h"
#include "features/equip/qoEquipSubDetail.h"
#include "features/hero/qoHeroHandler.h"
#include "features/items/qoItem.h"
#include "msg_Bag.h"
#include "qoBagItemHandler.h"
#include "qoGetWayHandler.h"
#include "rules/bag/attributes.h"
#include "rules/common/texts.h"
#include "rules/hero/bonds.h"
#include "rules/hero/fashion.h"

// Searched from the front by kindOf. A subType that is absent here gets an empty use, and say then
// hides that line.
static constexpr struct {
    int subType;
    const char* use;
} materials[] = {
    {EMaterialType::HeroSkillBook, "可以替代技能点"}, {EMaterialType::HeroExpPill, "可以提升武将等级"},
    {EMaterialType::HeroXilian, "用于武将修炼"},      {EMaterialType::HeroTupo, "用于武将修炼突破"},
    {EMaterialType::HeroQuality, "用于武将进阶"},     {EMaterialType::HeroReset, "用于武将回炉"},
    {EMaterialType::Dessert, "用于提升武将满足度"},   {EMaterialType::EquipCuilian, "用于装备淬炼"},
    {EMaterialType::Sweep, "用于关卡扫荡"},           {EMaterialType::GemOpenHole, "用于解封装备孔"},
    {EMaterialType::Magnifier, "用于关卡寻宝"},       {EMaterialType::UpStarStone, "用于装备升星"},
    {EMaterialType::GodLevel, "用于神兵升级"},        {EMaterialType::GodSkill, "用于神兵技能升级"},
    {EMaterialType::GodStar, "用于神兵进阶"},         {EMaterialType::OnlySale, "可以出售给商店"},
};

struct ItemKind {
    const char *name, *use;
};
// Both pointers lead to string literals, so the result may be kept freely. A type without a case
// is taken for a material, and its subType then picks the use.
static ItemKind kindOf(const qoItemRecord& item) {
    switch (item.type) {
    case EItemType::Equip: return {"装备碎片", ""};  // a whole piece shows its level
    case EItemType::Box: return {"宝箱类", "打开可以获得奖励"};
    case EItemType::Key: return {"钥匙类", "用于打开宝箱"};
    case EItemType::Gem: return {"宝石类", "可以镶嵌在装备上"};
    case EItemType::Fashion: return {"时装类", "用于激活武将时装"};
    }
    for (auto& material : materials)
        if (item.subType == material.subType) return {"材料类", material.use};
    return {"材料类", ""};
}

// The taps hold this, so the object must stay at its address for as long as the layout can be
// tapped.
qoBagDetail::qoBagDetail(const Layout& bag, qoBaseWnd& window) : ui(bag), window(window) {
    ui.get<Stars>("stars")->step = 25;
    // Row and item are read at the tap and not here, so registering once serves every later
    // selection.
    ui.onTap("sellOne", [this] { sell(); });
    ui.onTap("resolve", [this] { resolve(); });
    ui.onTap("preview", [this] { showBoxPreViewWnd(item->id); });
}

// ---- What there is to see

void qoBagDetail::refreshDetail(const BagRow& shown) {
    // Copied, because the window clears its own list at each fill while the taps on this pane
    // still need the row.
    row = shown;
    ui.node("detail")->visible = bool(row.bagItem);
    ui.node("nothing")->visible = !row.bagItem;
    if (!row.bagItem) return;
    int id = row.bagItem["TemplateId"].num();
    item = qoItemTable.find(id);
    // An entry may name an id that the table lacks. The pane is then switched off again, and with
    // "nothing" already off neither of the two is shown.
    ui.node("detail")->visible = item;
    if (!item) return echo("qoBagDetail:refresh invalidId: " + std::to_string(id));
    bool equip = isEquip(row), frag = row.isFrag;
    ui.label("name")->show(item->name);
    // A whole piece carries its own quality, which can differ from that of its table record.
    colorByQuality(*ui.label("name"), equip ? row.bagItem["Quality"].num() : item->quality);
    ui.label("kind")->show(kindOf(*item).name);
    // Three groups of nodes: for whole pieces, for all but pieces, and for plain items alone.
    // Fragments, for example, show "kind" and "gathered" but neither "levelRow" nor "price".
    for (auto* name : {"levelRow", "stars", "sheetView", "resolve"}) ui.node(name)->visible = equip;
    for (auto* name : {"kind", "about", "display"}) ui.node(name)->visible = !equip;
    for (auto* name : {"price", "sellOne"}) ui.node(name)->visible = !equip && !frag;
    ui.node("sellOne")->grey = qoItemTable.isItemCanSell(id) ? Node::AsAbove : Node::Yes;
    ui.node("gathered")->visible = frag;
    ui.image("large")->show(qoIconHelper::getItemIconPath(id));
    ui.image("frame")->show(item->type == EItemType::Fashion ? qoColor::getEquipFrameTex(item->quality) : "");  // a portrait
    // Switched off before the paths below run, so that each has only to switch on what it needs.
    // Otherwise the key row of a box would still stand beside the next item.
    for (auto* name : {"keyRow", "preview", "act"}) ui.node(name)->visible = false;
    ui.digits("cost")->show(item->sellPrice);
    if (equip) refreshEquip();
    else {
        if (frag) refreshFrag();
        else refreshOther();
    }
}

void qoBagDetail::refreshEquip() {
    auto cell = ui.get<qoItem>("shown");
    cell->refreshEquip(row.bagItem);
    // The level has its own digits in the pane, so the one on the cell is blanked.
    cell->setItemLevel("");
    cell->setNeedTip(false);
    ui.digits("level")->show(row.bagItem["Level"].num());
    auto stars = ui.get<Stars>("stars");
    stars->visible = row.bagItem["Star"].num() > 0;
    stars->showHalves(row.bagItem["Star"].num());
    auto sheet = ui.get<qoEquipSubDetail>("sheet");
    sheet->refreshDetail(row.bagItem);
    sheet->fill(*ui.get<Scroll>("sheetView"));
    offer("强化", &qoBagDetail::strengthen);
}

// Lines that have nothing to say take no room.
void qoBagDetail::say(const char* line, std::string_view text) {
    auto label = ui.label(line);
    label->show(text);
    label->visible = !text.empty();
}

void qoBagDetail::refreshOther() {
    ui.get<qoItem>("shown")->refreshAward({ECommonAwardType::Item, item->id, count()});
    ui.get<qoItem>("shown")->setNeedTip(false);
    say("description", item->description);
    say("use", kindOf(*item).use);
    bool gem = item->type == EItemType::Gem;
    // Main attributes come before the others, and two lines at most are shown: with one main and
    // two others, extra1 holds the main one, extra2 the first of the others. For anything but a
    // gem both lines are emptied.
    std::vector<std::string> powers;
    for (auto* list : {&item->mainAttrList, &item->subAttrList})
        for (auto& attr : *list) powers.push_back(attrText(attr, " +"));
    say("extra1", gem && !powers.empty() ? powers[0] : "");
    say("extra2", gem && powers.size() > 1 ? powers[1] : "");
    showTime();
    // Must follow the last say, that in showTime included, since say decides which lines are
    // visible.
    layColumn(*ui.node("about"), 10);
    if (item->type == EItemType::Fashion) {
        offer("激活", &qoBagDetail::activate);
        // Set after offer, which resets the grey of the button.
        ui.node("act")->grey = hasWearer() ? Node::AsAbove : Node::Yes;
    }
    if (item->type != EItemType::Box) return;
    offer("打开", item->subType == EBoxType::Selectable ? &qoBagDetail::openSelectable : &qoBagDetail::openBox);
    ui.node("act")->grey = hasKey() ? Node::AsAbove : Node::Yes;
    ui.node("preview")->visible = !item->box.empty();
    showKey();
}

// A key of 0 means that none is needed. One key is enough here, however many boxes are held.
bool qoBagDetail::hasKey() const { return !item->key || kBagItemHandler->getItemCountByTemplateId(item->key) > 0; }

void qoBagDetail::showKey() {
    auto* key = qoItemTable.find(item->key);
    ui.node("keyRow")->visible = key;
    if (!key) return;
    int held = kBagItemHandler->getItemCountByTemplateId(key->id);
    // The picture goes by the quality of the key: quality 3 gives money_key03.png.
    ui.image("key")->show("image/common/money_key0" + std::to_string(key->quality) + ".png");
    ui.label("keyText")->show("需要" + key->name + "(拥有" + std::to_string(held) + ")");
}

void qoBagDetail::showTime() {
    // A TimeLimit of 0 means no limit and hides the line. A limit that has passed is held at zero:
    // until 1000 at server time 1200 gives 0, not -200.
    double until = row.bagItem["TimeLimit"].real();
    say("time", until ? "剩余时间:" + getPassTime2(std::max(0.0, until - kTimeHandler->getServerTime())) : "");
}

void qoBagDetail::refreshFrag() {
    // Kept in a member because findFrag needs it at the tap.
    fragNum = kEquipFragHandler->getEquipComposeNeeds(item->id).frags;
    ui.get<qoItem>("shown")->refreshAward({ECommonAwardType::EquipFrag, item->id, count()});
    ui.get<qoItem>("shown")->setNeedTip(false);
    say("description", "【用途】收集足够的碎片，可以合成对应装备。");
    say("use", "合成需要碎片：" + std::to_string(fragNum));
    say("extra1", "缘分:" + qoFateTable.getFateName(item->id));
    // These two lines may still hold the text of the item shown before.
    say("extra2", "");
    say("time", "");
    layColumn(*ui.node("about"), 10);
    // The max keeps a need of 0 from dividing by zero. With 30 of 50 the bar gets 0.6.
    ui.bar("gathered")->show(double(count()) / std::max(fragNum, 1));
    ui.label("gatheredText")->show(std::to_string(count()) + "/" + std::to_string(fragNum));
    // An exact match is enough: 50 of 50 offers composing, 49 of 50 the ways to get more.
    if (fragNum <= count()) offer("合成", &qoBagDetail::composeFrag);
    else offer("获取途径", &qoBagDetail::findFrag, "btn206x80_blue");
}

// ---- What can be done

void qoBagDetail::offer(const char* title, void (qoBagDetail::*act)(), const char* picture) {
    // Everything about the button is set anew, tap included, so nothing of the former selection
    // can remain on it.
    auto button = ui.button("act");
    button->visible = true;
    button->grey = Node::AsAbove;
    button->show("ui/image/common/" + std::string(picture) + ".png");
    button->titled(title);
    button->tap = [this, act] { (this->*act)(); };
}

void qoBagDetail::sell() {
    if (!qoItemTable.isItemCanSell(item->id)) return showBubble("此商品不可出售");
    if (count() > 1) return showItemCountSelcetWnd(row.bagItem, EBagItemOption::E_SALE);
    // The id is captured by value, so the answer sells the item that was asked about, even if
    // another has been chosen since.
    g_MessageBox.showYesNo("确定出售" + item->name + "吗？", {&window, [id = item->id] { WS_Bag_SaleItem_Req({{id, 1}}); }});
}

void qoBagDetail::strengthen() {
    showEquipDetailWnd(row.bagItem);
    window.giveWay();
}

void qoBagDetail::openBox() {
    if (!hasKey()) return showBubble("没有足够钥匙");
    if (count() > 1) showItemCountSelcetWnd(row.bagItem, EBagItemOption::E_OPEN);
    else WS_Bag_OpenBox_Req(item->id, 1);
}
void qoBagDetail::openSelectable() { WS_Bag_SelectableBoxPreView_Req(row.bagItem); }

// Passes the full need and not the missing rest: with 30 of 50 held it asks for 50.
void qoBagDetail::findFrag() { kGetWayHandler->openGetWay(item->id, {ECommonAwardType::EquipFrag, item->id, fragNum}); }
void qoBagDetail::composeFrag() { showFragComposeWnd(row.bagItem, ELinkType::Equip); }

// virtualValue is used as a key into the fashion table, so this is asked only when the item is a
// fashion.
bool qoBagDetail::hasWearer() const { return kHeroHandler->hasHeroByTemplateId(qoFashionTable[item->virtualValue].heroTid); }

void qoBagDetail::activate() {
    if (hasWearer()) WS_Bag_FashionActivate_Req(item->id);
    else showBubble("没有武将不能激活皮肤噢～");
}

void qoBagDetail::resolve() {
    // A copy for the confirmation, which runs later, when row may already be another one.
    Value equip = row.bagItem;
    if (!kBagEquipHandler->isEquipGemShapeSame(equip)) return showEquipResolveWnd(equip);
    showMessageNewBoxWnd("您要分解的是有【五孔相同】的装备。请您确认是否继续分解。", "装备分解",
                         {&window, [equip] { showEquipResolveWnd(equip); }}, "继续分解", {}, "取消分解");
}
