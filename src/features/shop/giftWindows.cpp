// What comes with a recharge: the gift for the first one, those for the first cards, the small gifts, and somebody to talk to.
#include "client/online/qoChannelUtil.h"
#include "client/online/qoLogin.h"
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/qoIconHelper.h"
#include "features/city/qoLinkHelper.h"
#include "features/hero/qoHeroHandler.h"
#include "features/items/rareAwards.h"
#include "features/tavern/tavern.h"
#include "msg_Vip.h"
#include "rules/common/settings.h"
#include "rules/hero/qoHeroTable.h"
#include "rules/shop/qoVipTable.h"
#include "shop.h"
#include <algorithm>
#include <fmt/core.h>
#include <optional>

namespace {

// Shows the gifts tied to recharging and lets the player buy or claim them. The gift windows read
// their state from VipInfo in g_GameData through vipInfo and redraw it in refresh, which the show
// functions at the end call right after opening the window. State runs alike through them: 0 leads
// to a purchase, 1 to a request for the award, 2 means taken. The service window differs in that
// it takes its text from the settings.
Value vipInfo(const char* part) { return g_GameData["VipInfo"][part]; }

// An owned hero is promised as fragments, their number taken from getHeroStarRate. Once the gift
// is taken, owning him proves nothing, as the gift itself may have brought him, so the text stays
// with the hero.
std::string joining(const qoHeroRecord& hero, bool taken) {
    if (taken || !kHeroHandler->hasHeroByTemplateId(hero.id)) return "名将" + hero.name + "即刻来投";
    return fmt::format("即得{}碎片{}个", hero.name, qoHeroTable.getHeroStarRate(hero.id, hero.star));
}

class qoFirstRechargeWnd : public qoBaseWnd {
public:
    void init() override {
        ui = load("xkbi/firstcharge.xkbi");
        ui->onTap("btnGoto", [this] {
            hide();
            showVipBuyWnd();
        });
        ui->onTap("btnGetAward", [this] {
            hide();
            WS_ActivityAct_FirstRecharge_Req();
        });
        ui->node("light")->run().turnBy(15, 1).repeat();
    }
    void refresh() override {
        Value gift = vipInfo("FirstBuy");
        // hero is null when the table has no hero for what heroAmong finds in the awards; the
        // picture is then blank and the promise ends in 即可领取.
        auto* hero = qoHeroTable.find(heroAmong(gift["AwardList"]));
        ui->node("btnGoto")->visible = gift["State"].num() == 0;
        ui->node("btnGetAward")->visible = gift["State"].num() == 1;
        ui->node("taken")->visible = gift["State"].num() == 2;
        ui->image("hero")->show(hero ? qoIconHelper::getHeroCardIconPath(hero->id) : "");
        ui->label("promise")->show("充值任意金额，" + (hero ? joining(*hero, gift["State"].num() == 2) : "即可领取"));
        showShining(*ui, awardsOf(gift["AwardList"]));
    }
private:
    std::optional<Layout> ui;
};
Window<qoFirstRechargeWnd> firstRecharge("FirstRecharge", Dark | Heavy, showFirstRechargeWnd);

// ---- The first cards

constexpr struct {
    // The value sent to the server when the gift is claimed; block is the key of its state and
    // awards in VipInfo.
    FirstCard card;
    const char *block, *name, *picture;
} cardGifts[] = {
    {FirstCard_Month, "FirstMonthCard", "首购月卡", "image/vip/vip_type7.png"},
    {FirstCard_Quarter, "FirstQuarterCard", "首购季卡", "image/vip/vip_type8.png"},
    {FirstCard_Both, "FirstTwoCard", "双卡齐聚", "image/vip/vip_type9.png"},
};

class qoDbCardGiftWnd : public qoBaseWnd {
public:
    void init() override { gifts = load("xkbi/charge_dbcard.xkbi").rows("gifts"); }
    void refresh() override {
        gifts->fill(int(std::size(cardGifts)), [this](const Layout& slot, int i) { showGift(slot, i); });
    }
private:
    void showGift(const Layout& slot, int index);
    Ref<Rows> gifts;
};
Window<qoDbCardGiftWnd> cardGift("DbCardGift", Dark, showDbCardGiftWnd);

void qoDbCardGiftWnd::showGift(const Layout& slot, int index) {
    auto& gift = cardGifts[index];
    int state = vipInfo(gift.block)["State"].num();
    // The gift for both cards cannot be bought by itself. In state 0 a single card therefore shows
    // 去购买 on an enabled button, while FirstCard_Both shows 领取 on a disabled one until state 1.
    bool forSale = state == 0 && gift.card != FirstCard_Both;
    slot.label("name")->show(gift.name);
    slot.image("picture")->show(gift.picture);
    showShining(slot, awardsOf(vipInfo(gift.block)["AwardList"]), {.name = true});
    slot.get<Dot>("waits")->show(state == 1);
    auto button = slot.button("btnGet");
    button->enabled = forSale || state == 1;
    button->titled(forSale ? "去购买" : state == 2 ? "已领取" : "领取");
    if (forSale) button->show("ui/image/common/btn206x80_red.png");
    // forSale and card are copied, since the locals of showGift are gone when the tap comes. The
    // tap thus acts on the state that was drawn.
    button->tap = [this, forSale, card = gift.card] {
        if (forSale) {
            hide();
            showVipBuyWnd();
        } else {
            WS_Vip_FirstCardAward_Req(card);
        }
    };
}

// ---- Small gifts

void showSmallGift(const Layout& slot, const jxVipShopRecord& goods) {
    // Looks up what VipInfo holds for these goods by GoodsId; the table supplies name, picture,
    // price and awards.
    Value bought = vipInfo("DailyLimitShop").find("GoodsId", goods.id);
    int state = bought["State"].num(), left = bought["LeftCount"].num();
    slot.label("name")->show(goods.goodsName);
    slot.image("picture")->show(goods.icon);
    showShining(slot, goods.awardList);
    // Goods without an entry also read as state 0, so bought is asked too; otherwise the purchase
    // would be offered for goods that VipInfo does not list.
    slot.node("btnGift")->visible = bought && state == 0;
    slot.node("btnGet")->visible = state == 1;
    slot.node("taken")->visible = state == 2;
    slot.label("left")->show(state == 2 && left > 0 ? fmt::format("剩余可领:{}次", left) : "");
    slot.button("btnGift")->titled(fmt::format("{}元", goods.price));
    // goods is held by reference until the tap, so it must be a record that outlives the slot.
    // refresh passes records of qoVipShopTable itself; its list of pointers ends with the call.
    slot.onTap("btnGift", [&goods] { qoChannelUtil_Pay::onPay(goods.id); });
    slot.onTap("btnGet", [&goods] { WS_Vip_DailyLimitAward_Req(goods.id); });
}

class qoSamllGiftWnd : public qoBaseWnd {
public:
    void init() override { gifts = load("xkbi/smallgift.xkbi").rows("gifts"); }
    void refresh() override {
        std::vector<const jxVipShopRecord*> all;
        for (auto& goods : qoVipShopTable)
            if (goods.goodsType == EVipGoodsType::Limit) all.push_back(&goods);
        // The sort decides which goods are seen, as the fill below stops at three: ids 31, 12, 25
        // and 18 show 12, 18 and 25. With fewer goods there are fewer slots.
        std::ranges::sort(all, {}, &jxVipShopRecord::id);
        gifts->fill(std::min(int(all.size()), 3), [&](const Layout& slot, int i) { showSmallGift(slot, *all[size_t(i)]); });
    }
private:
    Ref<Rows> gifts;
};
Window<qoSamllGiftWnd> smallGift("SmallGift", Dark | Heavy, showSmallGiftWnd);

// ---- The service: even and odd servers have a contact each

class qoVipServerWnd : public qoBaseWnd {
public:
    void init() override { contact = load("xkbi/vipserver.xkbi").label("contact"); }
    // Server 7 gets entry 1 of vipService, server 8 entry 0.
    void refresh() override { contact->show(settings()["vipService"][g_Login.selectServerId % 2 ? 1 : 0].text()); }
private:
    Ref<Label> contact;
};
Window<qoVipServerWnd> service("VipServer", Dark, showVipServerWnd);

}

void showFirstRechargeWnd() { firstRecharge.show().refresh(); }
void showDbCardGiftWnd() { cardGift.show().refresh(); }
void showSmallGiftWnd() { smallGift.show().refresh(); }
void showVipServerWnd() { service.show().refresh(); }

static bool isFirstGiftTaken() { return vipInfo("FirstBuy")["State"].num() == 2; }
// The state is asked when the link is followed, not when it is registered, so a gift taken in the
// meantime brings the bubble instead of the window.
static Link way(
    "vip_first",
    [] {
        if (isFirstGiftTaken()) showBubble("首充大礼包已领取");
        else showFirstRechargeWnd();
    },
    0, isFirstGiftTaken);
