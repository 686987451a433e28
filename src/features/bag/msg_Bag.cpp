/*
 * Sends the requests of the bag and deals with their answers. A request packs its arguments into
 * named fields; the answer arrives later at a static Ack registered for its id. Answers that
 * change what the player owns go into his data through merge or revealThenGain before an award
 * window opens. As request and answer are separate calls, the preview and the fashion request
 * leave in kBagItemHandler what their answers will need.
 */
#include "msg_Bag.h"
#include "bag.h"
#include "client/online/messages.h"
#include "client/player/qoSelf.h"
#include "client/ui/bubble.h"
#include "client/ui/ui.h"
#include "features/hero/hero.h"
#include "features/hero/qoHeroHandler.h"
#include "features/items/items.h"
#include "features/tavern/tavern.h"
#include "qoBagItemHandler.h"
#include "rules/bag/qoItemTable.h"
#include "rules/common/constants.h"
#include "rules/hero/fashion.h"

static void merge(const Value& ack) { g_Self->kDataChange.update(ack); }

void WS_Bag_SaleItem_Req(const std::vector<std::pair<int, int>>& items) {
    Value list = Value::list();
    // Each entry is a list of two, the item first: 3 pieces of item 1001 become [1001, 3].
    for (auto [item, count] : items) list.add(Value::list({item, count}));
    send(MSG_ID::WS_Bag_SaleItem_Req, {{"ItemList", list}});
}
void WS_Bag_SaleLimit_Req() { send(MSG_ID::WS_Bag_SaleLimit_Req); }
void WS_Equip_ConfirmResolve_Req(Uid equipId) { send(MSG_ID::WS_Equip_ConfirmResolve_Req, {{"EquipId", equipId}}); }
// These three need nothing beyond taking in the changed data, so they share merge as their
// handler.
static Ack sold(MSG_ID::WS_Bag_SaleItem_Ack, merge), soldLimited(MSG_ID::WS_Bag_SaleLimit_Ack, merge),
    resolved(MSG_ID::WS_Equip_ConfirmResolve_Ack, merge);

void WS_Bag_ItemCompose_Req(int item, int count) { send(MSG_ID::WS_Bag_ItemCompose_Req, {{"TemplateId", item}, {"Count", count}}); }
static Ack composed(MSG_ID::WS_Bag_ItemCompose_Ack, [](const Value& ack) {
    merge(ack);
    showEffectUIPlayWnd(UI_EFFECT_HECHENG_SUC);
});

// ---- Boxes

static void showContent(const Value& ack) { showAwardWnd(awardsOf(ack["RetData"]["AwardList"])); }

void WS_Bag_OpenBox_Req(int box, int count) { send(MSG_ID::WS_Bag_OpenBox_Req, {{"TemplateId", box}, {"Count", count}}); }
static Ack opened(MSG_ID::WS_Bag_OpenBox_Ack, [](const Value& ack) {
    merge(ack);
    showContent(ack);
});

void WS_Bag_SelectableBoxPreView_Req(const Value& bagItem) {
    // Kept for previewed, which hands it to the selection window together with the awards from the
    // answer.
    kBagItemHandler->canSelectBagItem = bagItem;
    send(MSG_ID::WS_Bag_SelectableBoxPreView_Req, {{"TemplateId", bagItem["TemplateId"]}});
}
static Ack previewed(MSG_ID::WS_Bag_SelectableBoxPreView_Ack, [](const Value& ack) {
    showItemCanSelcetWnd(ack["RetData"]["AwardList"], kBagItemHandler->canSelectBagItem);
});

void WS_Bag_SelectableBoxOpen_Req(int box, int count, int index) {
    send(MSG_ID::WS_Bag_SelectableBoxOpen_Req, {{"TemplateId", box}, {"Count", count}, {"Index", index}});
}
static Ack chosen(MSG_ID::WS_Bag_SelectableBoxOpen_Ack, [](const Value& ack) {
    Value first = ack["RetData"]["AwardList"][0];
    // The first award alone decides how the gain is shown.
    bool joins = first["Type"].num() == ECommonAwardType::Hero;
    // Takes the place of merge here: it gets the whole answer also when no hero joins, with 0 for
    // the hero. The award window is for everything but heroes.
    revealThenGain(joins ? first["Id"].num() : 0, ack);
    if (!joins) showContent(ack);
});

// ---- Fashions

void WS_Bag_FashionActivate_Req(int item) {
    // The answer's handler looks the item up by this id to find its fashion.
    kBagItemHandler->lastTemplateId = item;
    send(MSG_ID::WS_Bag_FashionActivate_Req, {{"TemplateId", item}});
}
static Ack activated(MSG_ID::WS_Bag_FashionActivate_Ack, [](const Value& ack) {
    merge(ack);
    // A fashion already owned ends here, after the merge, so the fragments given instead are still
    // taken in.
    if (ack["RetData"]["IsHave"].num() == 1) return showBubble("已拥有此皮肤，折合武将碎片");
    // The item's virtualValue is the key into the fashion table. If nothing is found there the
    // hero stays empty too, so fashion is used below only when it isn't null.
    auto* fashion = qoFashionTable.find(qoItemTable[kBagItemHandler->lastTemplateId].virtualValue);
    Value hero = fashion ? kHeroHandler->getHeroByTemplateId(fashion->heroTid)["HeroBaseInfo"] : Value();
    if (hero) showHeroFashionChangeWnd(hero, hero["FashionId"].num(), fashion->fashionId, true);
});
