// The audience with the emperor: eight cards lie face down, and the player may turn so many a day.
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "features/items/items.h"
#include "features/items/rareAwards.h"
#include "features/legionwar/legionwar.h"
#include "features/legionwar/qoLegionDisputeHandler.h"
#include "features/tips/tips.h"
#include "goods.h"
#include "msg_Shop.h"
#include "rules/common/constants.h"
#include "rules/common/keyed.h"
#include "rules/shop/qoShopTable.h"
#include "shop.h"
#include <algorithm>
#include <fmt/core.h>

// A tap on a card only sends a request. The card turns when Event_ShopKing_GetAward_Ack arrives,
// and its prize waits in untold until the turn is over or the window hides, whichever comes first.
// The window keeps no counts of its own: each number is read from ShopKingInfo in the snapshot
// when it is needed.
class qoShopKingWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
    bool isPerforming() const override;  // a card is being turned
    void onHide() override { tellPrizes(untold.size()); }
private:
    void showCount();
    void refreshGetAward();
    void tellPrizes(size_t most);
    Ref<Rows> cards;
    Ref<Node> more;
    Ref<Digits> count;
    Ref<Label> title;
    // Oldest first: refreshGetAward adds at the back and tellPrizes takes from the front. Since
    // each turn lasts equally long, cards finish in the order in which they were answered.
    std::vector<Award> untold;  // of the cards that are being turned
};

static Value kingInfo() { return g_GameData["ShopKingInfo"]; }

static Window<qoShopKingWnd> window("ShopKing", FullScreen, [] { showShopKingWnd(kingInfo()); });
void showShopKingWnd(const Value& shop) {
    // The snapshot must be set before refresh, which reads the list and the counts from there and
    // not from an argument.
    g_GameData.set("ShopKingInfo", shop);
    window.show().refresh();
}

static void onBuyCount() {
    // Both lambdas read the snapshot at each call, so the wording follows the current BuyCount.
    // The price() handed to askToSpend is a plain number, taken once when the question is put.
    auto price = [] { return priceAfter(kingInfo()["BuyCount"].num(), keyed("config/legionDispute/shopKingBase")["buyDiamond"]); };
    auto question = [price] { return canBuyFlip(kingInfo()) ? fmt::format("确定花费{}钻石购买次数吗？", price()) : ""; };
    if (question().empty()) showBubble("没有更多牌子可翻了");
    else askToSpend(question, price(), WS_ShopKing_BuyCount_Req);
}

void qoShopKingWnd::init() {
    Layout ui = load("xkbi/shopKing.xkbi");
    cards = ui.rows("cards");
    more = ui.node("btnBuyCount");
    count = ui.digits("count");
    title = ui.label("title");
    ui.onTap("btnBuyCount", onBuyCount);
    ui.onTap("btnRule", [] { showRuleWnd(RuleType_ShopKing); });
    on(Event_ShopKing_GetAward_Ack, [this] { refreshGetAward(); });
    askAnew(reign, WS_ForKing_WinResult_Req);
}

// Only 1, 2 and 4 free flips have a wording; with another number, or without a winner, the text is
// empty and refresh leaves the title alone. ServerId is cut to its last four digits, so 10023
// reads S23. A LegionId of 0 drops the legion's name.
static std::string proclamation(const Value& winner, int free) {
    const char* news =
        free == 1   ? "没有抢到天子哦，"
        : free == 2 ? "抢到天子哦，非获胜军团成员"
        : free == 4 ? "抢到天子哦，该军团成员"
                    : nullptr;
    if (!winner.size() || !news) return "";
    std::string who = winner["LegionId"].num() ? "服的军团 " + winner["LegionName"].text() : "服 ";
    return fmt::format("S{}{}成功抢夺天子！你所在的服{}可以免费翻{}次牌子哦！", winner["ServerId"].num() % 10000, who, news, free);
}

static bool hasFlip() { return kingInfo()["LeftCount"].num() > 0; }

static void showPrize(const Layout& card, const Award& prize) {
    card.button("card")->show("image/market/card_face_3.png");
    // An empty tap does more than stop further taps: showCount takes it as the sign of an opened
    // card.
    card.button("card")->tap = {};
    card.node("award")->visible = true;
    showAward(*card.get<qoItem>("award"), prize, {.name = true});
}

void qoShopKingWnd::refresh() {
    Value list = kingInfo()["ShopKingList"];
    cards->fill(std::min(list.size(), 8), [&](const Layout& card, int i) {
        card.node("card")->stop();
        if (list[i]["ShopIndex"].num()) return showPrize(card, goodsOf(list[i]));
        // Places count from 1 in the messages and from 0 in the rows: the first card sends 1, and
        // refreshGetAward subtracts 1 again. Flips are counted at the tap, not when the row is
        // filled.
        card.onTap("card", [i] {
            if (hasFlip()) WS_ShopKing_GetAward_Req(i + 1);
            else showBubble("次数不足");
        });
    });
    // Has to follow the fill, because the greying depends on which cards still have a tap.
    showCount();
    if (auto text = proclamation(kLegionDisputeHandler->forKingLegionDistanceDetail, kingInfo()["FreeCount"].num()); !text.empty())
        title->show(text);
}

void qoShopKingWnd::showCount() {
    more->grey = canBuyFlip(kingInfo()) ? AsAbove : Yes;
    count->show(fmt::format("{}/{}", kingInfo()["LeftCount"].num(), kingInfo()["FreeCount"].num()));
    for (int i = 0; i < cards->count(); i++) {
        auto card = (*cards)[i].button("card");
        // With no flips left the closed cards turn grey, while the opened ones keep their colours.
        // A grey card still answers a tap, with the bubble about missing flips.
        card->grey = hasFlip() || !card->tap ? AsAbove : Yes;
    }
}

bool qoShopKingWnd::isPerforming() const {
    for (int i = 0; i < cards->count(); i++)
        if ((*cards)[i].node("card")->running()) return true;
    return false;
}

void qoShopKingWnd::refreshGetAward() {
    Value answer = g_GameData["ShopKingGetAwardAckData"];
    int place = answer["index"].num();
    // An index of 0 or one beyond the rows turns no card.
    if (place < 1 || place > cards->count()) return;
    Award prize = awardOf(answer["AwardItem"]);
    auto card = (*cards)[place - 1].button("card");
    // Cleared before showCount: if this was the last flip, the card would otherwise be greyed
    // along with the closed ones just as it starts to turn.
    card->tap = {};
    showCount();
    card->stop();
    // The card narrows to nothing in half a second, gets its new face while it has no width, and
    // widens again in another half.
    card->run()
        .stretchTo(0, 1, 0.5f)
        .ease(In)
        .then([this, place, prize] { showPrize((*cards)[place - 1], prize); })
        .stretchTo(1, 1, 0.5f)
        .ease(Out)
        .then([this] { tellPrizes(1); });
    untold.push_back(prize);
}

void qoShopKingWnd::tellPrizes(size_t most) {
    // The limit is cut to what is waiting: with three prizes, a most of 1 tells the first and
    // keeps two, while onHide passes the full size and empties the list. With nothing waiting no
    // award window opens.
    auto told = untold.begin() + ptrdiff_t(std::min(most, untold.size()));
    if (told == untold.begin()) return;
    showAwardWnd({untold.begin(), told});
    untold.erase(untold.begin(), told);
}
