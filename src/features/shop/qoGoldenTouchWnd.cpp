// Diamonds become gold, food, stamina and the like, so many times a day; with luck a purchase comes manifold.
#include "client/core/qoAudioSystem.h"
#include "client/online/msg_Sync.h"
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/qoIconHelper.h"
#include "features/bag/price.h"
#include "features/city/qoLinkHelper.h"
#include "features/items/rareAwards.h"
#include "rules/common/keyed.h"
#include "rules/shop/exchanges.h"
#include "rules/shop/qoShopTable.h"
#include "rules/shop/qoVipTable.h"
#include "shop.h"
#include <algorithm>
#include <fmt/core.h>
#include <optional>

namespace {

// Shows one exchange and the price of countTime purchases of it. present chooses both and redraws,
// onUse sends the request, and the event of the answer starts violentShow. The day's figures
// aren't kept here but read through exchangesToday each time, so a refresh is enough to bring the
// window up to date.
class qoGoldenTouchWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
    void present(const Exchange& chosen, int times);
private:
    Value setting() const { return exchange->setting(); }
    int limit() const { return exchangesToday(exchange->type).most; }
    int used() const { return exchangesToday(exchange->type).used; }
    Award price() const;
    void onUse();
    void violentShow();

    std::optional<Layout> ui;
    // Only borrowed from the rules; gold is the start value until present chooses.
    const Exchange* exchange = exchangeOf(EExchangeType::Gold);
    int countTime = 1;  // purchases for one press
    // The height of the gain node in the layout. violentShow moves the node by 60 and has to start
    // from here each time, or it would climb further with every exchange.
    float gainHome = 0;
};
Window<qoGoldenTouchWnd> window("GoldenTouch", Dark | Outside, [] { showGoldenTouch(EExchangeType::Gold); });

void qoGoldenTouchWnd::init() {
    ui = load("xkbi/goldentouch.xkbi");
    gainHome = ui->node("gain")->y;
    ui->onTap("btnUse", [this] { onUse(); });
    ui->button("btnUse")->unread = [this] { showBubble(fmt::format("价格已变为{}钻石", price().count)); };
    ui->node("light")->run().turnBy(20, 1).repeat();
    // The answer may come after the window was closed; then there is nothing to animate.
    on(Event_GoldTouch_Ack, [this] {
        if (isShow()) violentShow();
    });
}

void qoGoldenTouchWnd::present(const Exchange& chosen, int times) {
    exchange = &chosen;
    countTime = times;
    // A gain still fading from the last exchange must not float over the one now chosen.
    ui->node("gain")->stop();
    ui->node("gain")->visible = false;
    refresh();
}

Award qoGoldenTouchWnd::price() const {
    Award sum{ECommonAwardType::Diamond};
    // The price depends on how many purchases came before, so it is summed one by one: with 3 used
    // and countTime 2 it is priceAfter(3) plus priceAfter(4).
    for (int i = 0; i < countTime; i++) sum.count += priceAfter(used() + i, setting()["diamond"]);
    return sum;
}

void qoGoldenTouchWnd::refresh() {
    auto [icon, title, description] = qoIconHelper::getExchangeValue(exchange->type);
    ui->image("target")->show(icon);
    ui->label("title")->show(title);
    ui->label("description")->show(description);
    ui->label("count")->show(fmt::format("(今日可用{}/{})", limit() - used(), limit()));
    // Grey tells of the day's limit only; a lack of diamonds shows in the red price below.
    ui->node("btnUse")->grey = used() < limit() ? AsAbove : Yes;
    // Without any luck: 100 for one purchase and a countTime of 10 show 1000.
    ui->label("amount")->show(std::to_string(setting()["exchange"].num() * countTime));
    ui->label("price")->show(std::to_string(price().count));
    ui->label("price")->color(canPay({price()}) ? rgb(0xFFF5A0) : rgb(0xFF0000));
}

void qoGoldenTouchWnd::onUse() {
    // The limit is tested first, so a player who lacks both is told of the limit and not sent for
    // diamonds in vain.
    if (used() >= limit()) showBubble("今日兑换次数已用完");
    else if (!canPay({price()})) showBubble("钻石不足");
    else WS_Common_DiamondExchange_Req(exchange->type, countTime);
}

// Lets the last of the awards float up and fade and, if it came manifold, shrinks a badge with the
// factor into place. Both nodes are stopped and reset first, since the run of the previous
// exchange may not be over.
void qoGoldenTouchWnd::violentShow() {
    Value answer = g_GameData["GoldTouchViolent"], awards = answer["AwardList"];
    if (!answer["Violent"]) return;
    auto cell = ui->get<qoItem>("award");
    cell->refreshAward(awards[awards.size() - 1]);
    cell->setNeedTip(false);
    auto gain = ui->node("gain");
    gain->stop();
    gain->visible = true;
    gain->alpha = 1;
    gain->y = gainHome;
    gain->run().wait(0.9f).fadeTo(0, 1.5f).along().moveBy(0, 60, 1.5f).hide();
    g_Audio.playSound(UI_AWARD);

    // The factor picks the image and the starting size: 3 loads violent_3.png at three times its
    // size and shrinks it to 1 within 0.2 seconds.
    int manifold = std::clamp(answer["Violent"].num(), 1, 99);
    auto violent = ui->image("violent");
    violent->stop();
    // Hidden before the test for 1, so that the badge of an earlier exchange doesn't stay.
    violent->visible = false;
    if (manifold == 1) return;
    violent->show(fmt::format("image/common/violent_{}.png", manifold));
    violent->scale = float(manifold);
    violent->run().wait(0.2f).show().scaleTo(1, 0.2f);
}

}

void showGoldenTouch(EExchangeType type, int times) {
    // Exchanges without a counter have no daily count to show and don't open the window.
    if (auto* exchange = exchangeOf(type); exchange && exchange->counter) window.show().present(*exchange, times);
}

static Link links[] = {
    {"exchangeFood", [] { showGoldenTouch(EExchangeType::Food); }},
    {"exchangeGemOpenHole", [] { showGoldenTouch(EExchangeType::GemOpenHole); }},
    {"exchangeGold", [] { showGoldenTouch(EExchangeType::Gold); }},
    {"exchangeSkillBook", [] { showGoldenTouch(EExchangeType::SkillBook); }},
    {"exchangeTili", [] { showGoldenTouch(EExchangeType::Tili); }},
};

ExchangeCount exchangesToday(EExchangeType type) {
    auto* exchange = exchangeOf(type);
    if (!exchange || !exchange->counter) return {};
    // The rule holds a pointer to the member of the VIP record that limits it, so one line serves
    // every type of exchange.
    int most = qoVipTable[g_Self->getVipLevel()].*exchange->limit;
    // Clamped so that the rest for today can't fall below zero: 12 counted with a limit of 10
    // gives 10 of 10. The limit itself must not be negative, as std::clamp needs its bounds in
    // order.
    return {std::clamp(g_GameData["ExchangeInfo"][exchange->counter].num(), 0, most), most};
}
