/*
 * Draws the buff offers, the award cards and the list of held buffs for the tower and its sweeps.
 * Nothing is kept between calls: the cells are filled anew from the server's values, and a tap
 * either shows a bubble or runs the callback that the caller handed in. Offers and cards turn a
 * place on the screen into a slot by the same rule, so a mirrored layer shows its slots in reverse
 * order.
 */
#include "offers.h"
#include "client/ui/bubble.h"
#include "client/ui/qoIconHelper.h"
#include "features/battle/buffLine.h"
#include "features/city/rest.h"
#include "features/items/needs.h"
#include "features/items/qoItem.h"
#include "qoPataHandler.h"
#include "rules/battle/buffs.h"
#include "rules/tower/qoPataTables.h"
#include <fmt/core.h>

// Places count from 0 on the left, slots from 1. With three cards, place 0 is slot 1, or slot 3
// when mirrored, and place 2 is slot 3 or slot 1.
static int slotAt(int place, bool mirrored) { return mirrored ? PataCards - place : place + 1; }

void showBuffOffers(Rows& cells, const Value& offers, bool mirrored, void (*buy)(int buff)) {
    cells.grey = rests(EFuncType::Pata) ? Node::Yes : Node::AsAbove;  // by the morning they would be gone
    cells.fill(PataCards, [&](const Layout& cell, int place) {
        Value offer = offers.find("SkillIndex", slotAt(place, mirrored));
        auto& buff = qoBuffTable[offer["BuffId"].num()];
        bool bought = offer["State"].num() == 1;
        // A slot that the list doesn't hold yields an empty offer, and its "touch" is hidden so
        // that it can't be tapped.
        cell.node("touch")->visible = bool(offer);
        cell.image("icon")->show(fmt::format("image/pata/pata_buff_{}.png", int(buff.buffType)));
        cell.image("icon")->grey = bought ? Node::Yes : Node::AsAbove;
        cell.label("text")->show(buff.description);
        cell.label("lasts")->show(fmt::format("可使用{}层", offer["Count"].num()));
        cell.image("money")->show(qoIconHelper::getCurrencyIconPath(offer["CostItem"]["Type"].num()).icon);
        showMoney(*cell.digits("cost"), awardsOf(Value::list({offer["CostItem"]})).at(0));
        cell.label("state")->show(bought ? "已购买" : "点击激活");
        // The id is taken by value, since a tap comes long after this call has returned. A bought
        // buff is answered before the rest is asked about, and while the tower rests no request
        // goes out.
        cell.onTap("touch", [bought, buy, id = offer["BuffId"].num()] {
            if (bought) showBubble("已经购买");
            else if (!tellRest(EFuncType::Pata)) buy(id);
        });
    });
}

void showCards(Rows& cells, const Value& turned, int layer, bool mirrored, const Function<void(int card)>& turn) {
    // One price holds for the cards still closed. It depends on how many have been turned, so the
    // cells must be drawn again after a turn.
    int price = pataCardPrice(layer, int(turned.size()));
    cells.fill(PataCards, [&](const Layout& cell, int place) {
        int card = slotAt(place, mirrored);
        Value won = turned.find("Index", card);
        cell.image("box")->show(won ? "image/pata/pata_box2.png" : "image/pata/pata_box.png");
        cell.image("box")->grey = won ? Node::Yes : Node::AsAbove;
        cell.node("award")->visible = bool(won);
        if (won) cell.get<qoItem>("award")->refreshAward(won["AwardList"][0]);
        // The first card costs nothing. With one card turned, that one shows its award and the
        // others show the price.
        cell.node("price")->visible = !won && turned.size() > 0;
        showMoney(*cell.digits("cost"), {ECommonAwardType::Diamond, 0, price}, "yellow");
        cell.label("state")->show(won ? "已领取" : turned.size() ? "" : "免 费");
        cell.button("touch")->unread = [price] { showBubble(fmt::format("价格已变为{}钻石", price)); };
        cell.onTap("touch", [won, turn, card] {
            if (won) showBubble("已经领取");
            else turn(card);
        });
    });
}

// Serves as the guard before a request to go on: false means that the bubble has already told him
// why not.
bool hasTurnedCard(const Value& turned) {
    if (!turned.size()) showBubble("您有奖励未领取。");
    return turned.size() > 0;
}

// Call this once after loading the layout, before showHeldBuffs(), so that the list knows which
// node stands in when no buffs are held.
void bindHeldBuffs(const Layout& ui) {
    Node* held = ui.node("held").get();
    ui.rows("buffs")->empty = ui.node("noBuffs");
    ui.onTap("btnBuffs", [held] { held->visible = true; });
    ui.get<Pad>("besideHeld")->tapped = [held] { held->visible = false; };
}

void showHeldBuffs(const Layout& ui) {
    ui.rows("buffs")->fill(kPataHandler->part("BaseInfo")["BuffList"], [](const Layout& line, const Value& buff) {
        line.label("text")->show(buffLine(buff));
    });
}
