// Horns: a line that every player sees, and buying them.
#include "chat.h"
#include "client/player/qoSelf.h"
#include "client/ui/CountBox.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "engine/EditBox.h"
#include "features/items/needs.h"
#include "features/items/qoItem.h"
#include "msg_Chat.h"
#include "rules/chat/chatRules.h"
#include "rules/common/trimmed.h"
#include <algorithm>
#include <fmt/core.h>
#include <optional>

// Read afresh from the player's data at each call, so neither window keeps a number of its own
// that could go stale.
static int hornsOwned() { return g_GameData["Wealth"]["Horn"].num(); }
static bool mayBlow() { return g_Self->getVipLevel() >= HORN_VIP_LEVEL; }
// Empty once the level is reached, so the label in either window goes blank by itself.
static std::string vipNeeded() { return mayBlow() ? "" : fmt::format("VIP{}起才能使用喇叭", HORN_VIP_LEVEL); }

class qoChatHornWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override {
        count->show(hornsOwned());
        condition->show(vipNeeded());
        // Greying mirrors two of the three conditions in onSend; an empty text is noticed only
        // there.
        send->grey = mayBlow() && hornsOwned() > 0 ? AsAbove : Yes;
    }
private:
    void onSend();
    Ref<Digits> count;
    Ref<Label> condition;
    Ref<Node> send;
    Ref<EditBox> inputBox;
};
static Window<qoChatHornWnd> sender("ChatHorn", Dark | Outside, showChatHornWnd);
void showChatHornWnd() { sender.show().refresh(); }

void qoChatHornWnd::init() {
    Layout ui = load("xkbi/hornwnd.xkbi");
    count = ui.digits("count");
    condition = ui.label("vipNeeded");
    send = ui.node("btnSend");
    inputBox = ui.get<EditBox>("input");
    ui.onTap("btnFace", [this] { showChatFaceWnd(inputBox.get()); });
    // The assignment hands the same function to the box and to the button, so finishing the input
    // sends just as a tap does. The box has to be fetched before this line.
    ui.onTap(
        "btnSend", inputBox->done = [this] { onSend(); });
}

// The conditions that grey the button are checked again, since the input box calls this too.
// Blanks alone count as no content, but the text is passed on untrimmed. The window hides without
// waiting for the server's answer.
void qoChatHornWnd::onSend() {
    if (!mayBlow()) return showBubble(fmt::format("请先达到VIP等级{}", HORN_VIP_LEVEL));
    if (hornsOwned() <= 0) return showBubble("喇叭数量不足");
    if (trimmed(inputBox->text).empty()) return showBubble("请输入喇叭内容");
    blowHorn(inputBox->text);
    hide();
}

class qoHornBuyWnd : public qoBaseWnd {
public:
    void init() override;
    void present();
    void refresh() override;
private:
    void refreshNum();
    std::optional<Layout> ui;
    Ref<CountBox> numSel;
    int numAll = 0;  // that his diamonds pay for
};
static Window<qoHornBuyWnd> shop("HornBuy", Dark | Outside, showHornBuyWnd);
void showHornBuyWnd() { shop.show().present(); }

void qoHornBuyWnd::init() {
    ui.emplace(load("xkbi/hornbuy.xkbi"));
    ui->get<qoItem>("horn")->refreshAward({ECommonAwardType::Horn}, {.count = false});
    numSel = ui->get<CountBox>("count");
    numSel->changed = [this] { refreshNum(); };
    ui->onTap("btnBuy", [this] {
        hide();
        WS_Common_BuyHorn_Req(numSel->count());
    });
}

void qoHornBuyWnd::present() {
    numSel->start(1, 1);
    refresh();
}

void qoHornBuyWnd::refresh() {
    // Whole horns only: at a price of 10, 35 diamonds would give 3.
    numAll = g_GameData["Wealth"]["Diamond"].num() / HORN_PRICE;
    // Whoever can't pay for one horn may still have 1 chosen, and the label then reads 1/0.
    numSel->allow(std::max(numAll, 1));
    ui->label("owned")->show(fmt::format("拥有:{}", hornsOwned()));
    ui->label("vipNeeded")->show(vipNeeded());
    refreshNum();
}

void qoHornBuyWnd::refreshNum() {
    ui->label("chosen")->show(fmt::format("{}/{}", numSel->count(), numAll));
    showMoney(*ui->digits("cost"), {ECommonAwardType::Diamond, 0, numSel->count() * HORN_PRICE});
    // 3 of 12 fill a quarter. When he can pay for none the bar is full, which also avoids a
    // division by zero.
    ui->bar("share")->show(numAll > 0 ? double(numSel->count()) / numAll : 1);
}
