// Blessings: diamonds of any member raise an attribute of all members' heroes for some hours.
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/player/qoWealthHandler.h"
#include "client/ui/offer.h"
#include "client/ui/qoTimeLabel.h"
#include "features/items/needs.h"
#include "qoLegionWnd.h"
#include "rules/bag/qoItemTable.h"
#include "rules/common/constants.h"
#include <algorithm>
#include <fmt/core.h>

// Shows a card for each of the legion's blessings and lets the player pay diamonds to start or
// raise one. The cards are drawn from legionDetail, and the server is asked when nothing is held
// yet or when a blessing's time runs out. A tap goes through onBless, which refuses what cannot be
// bought, then asks for consent and sends the purchase. blessings() is read anew at each use,
// because other members can change them at any time.
static Value blessings() { return kLegionHandler->legionDetail["LegionBless"]; }

class qoLegionBlessWnd : public qoLegionWnd {
public:
    void init() override;
    void refresh() override;
private:
    void showBlessing(const Layout& card, const Value& blessing);
    void onBless(const Value& blessing);
};

static Window<qoLegionBlessWnd> window("LegionBless", FullScreen, showLegionBless);
void showLegionBless() {
    window.show().refresh();
    if (!blessings()) WS_LegionGame_GetBless_Req();
}

void qoLegionBlessWnd::init() {
    arrange("xkbi/legion_bless.xkbi");
    ruleIs(RuleType_LegionBless);
    ui->onTap("log", WS_LegionGame_GetBlessLog_Req);
}

void qoLegionBlessWnd::refresh() {
    ui->rows("blessings")->fill(blessings(), [this](const Layout& card, const Value& blessing) { showBlessing(card, blessing); });
}

static double secondsLeft(const Value& blessing) {
    // An end already past gives 0, so callers can test for more than 0. The upper bound is
    // 23:59:59, one second short of a full day.
    return std::clamp(blessing["EndTm"].real() - kTimeHandler->getServerTime(), 0.0, 86399.0);
}
// The top level counts only while it runs: a blessing at level 5 of 5 whose time is over is not
// maxed and can be bought again.
static bool isMaxed(const Value& blessing) { return blessing["Level"].num() >= blessing["MaxLevel"].num() && secondsLeft(blessing) > 0; }
static bool lacksVip(const Value& blessing) { return blessing["VipLevel"].num() > g_Self->getVipLevel(); }
static const char* blessingName(int attribute) { return attribute == EAttrType::HP ? "生命" : getItemPropStr(attribute); }

void qoLegionBlessWnd::showBlessing(const Layout& card, const Value& blessing) {
    // Brought into range before it is used for the texts and the picture's path.
    int attribute = std::clamp(blessing["AttrType"].num(), 0, int(EAttrType::MaxNum));
    // A level alone is not enough: once its time is over, the card shows the blessing as not
    // begun.
    bool active = blessing["Level"].num() > 0 && secondsLeft(blessing) > 0, maxed = isMaxed(blessing);
    card.label("title")->show(fmt::format("{}祈福", blessingName(attribute)));
    card.image("picture")->show(fmt::format("image/legion/bless/bless_type{}.png", attribute));
    card.node("framed")->grey = active ? AsAbove : Yes;
    card.node("level")->visible = active;
    qoLegionHelp::setLegionLvTexture(*card.image("level"), blessing["Level"].num());
    card.label("gain")->show(active ? fmt::format("{}+{}%", getItemPropStr(attribute), blessing["Addition"].text()) : "未开启");
    card.node("gain")->grey = active ? AsAbove : Yes;
    card.node("price")->visible = !maxed;
    showMoney(*card.digits("cost"), {ECommonAwardType::Diamond, 0, blessing["Cost"].num()});
    card.label("vip")->show(!maxed && lacksVip(blessing) ? fmt::format("(需VIP{}及以上)", blessing["VipLevel"].num()) : "");
    card.button("bless")->titled(active ? "继续祈福" : "祈福");
    card.node("bless")->grey = maxed || lacksVip(blessing) ? Yes : AsAbove;
    card.onTap("bless", [this, blessing] { onBless(blessing); });
    card.get<qoTimeLabel>("time")->start(secondsLeft(blessing));
    // At the end of the countdown the server is asked for the blessings as they stand then.
    card.get<qoTimeLabel>("time")->over = WS_LegionGame_GetBless_Req;
}

void qoLegionBlessWnd::onBless(const Value& blessing) {
    int attribute = blessing["AttrType"].num(), cost = blessing["Cost"].num();
    // The refusals follow an order: rank first, then the top level, then money, so the player is
    // not sent for diamonds that would not help him.
    if (lacksVip(blessing)) return showBubble(fmt::format("VIP{}及以上成员可以开启。", blessing["VipLevel"].num()));
    if (isMaxed(blessing)) return showBubble("已达祈福等级上限。");
    if (!kWealthHandler->hasEnoughMoney(ECommonAwardType::Diamond, cost)) return showBubble("钻石不足。");
    // A function, not a finished text, so that it can read the blessing anew. If another member
    // has raised the price from 50 to 80, it names 80; if the blessing is maxed by then or needs a
    // higher VIP level, the text is empty.
    auto question = [attribute] {  // another member may have raised it
        Value now = blessings().find("AttrType", attribute);
        return isMaxed(now) || lacksVip(now) ? "" : fmt::format("是否花费{}钻石购买{}祈福? ", now["Cost"].num(), blessingName(attribute));
    };
    askToPay(question, {this, [attribute] { WS_LegionGame_BuyBless_Req(attribute); }});
}
