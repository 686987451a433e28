// Changes one thing that others read of the player: his name, his legion's, his sex, his motto. Gift codes are typed here too.
#include "client/online/messages.h"
#include "client/player/msg_Common.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/player/qoWealthHandler.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "engine/EditBox.h"
#include "features/activity/msg_Activity.h"
#include "features/bag/qoBagItemHandler.h"
#include "features/legion/msg_Legion.h"
#include "features/legion/qoLegionHandler.h"
#include "player.h"
#include "rules/common/filter.h"
#include "rules/common/keyed.h"
#include "rules/common/texts.h"
#include "rules/common/trimmed.h"
#include <fmt/core.h>

using What = EChangeBaseInfoType;

// One window for five kinds of change, told apart by type. present() sets the kind, picks the
// panel and fills in the present values; refresh() keeps the cost, the waiting time and the
// buttons up to date; onSure() sends the request that fits the kind. A name, his own or the
// legion's, passes through sendName() and its checks first.
class qoChangeNameWnd : public qoBaseWnd {
public:
    void init() override;
    void present(EChangeBaseInfoType kind);
    void refresh() override;
private:
    void chooseSex(int chosen);
    void onSure();
    bool sendName();

    std::vector<Ref<Node>> panels;
    Ref<Node> cancel, sure, girlChosen, boyChosen;
    Ref<EditBox> name, sign, code;
    Ref<Label> title, cost, cards, wait;
    int type = 0, sex = 0;
};
static Window<qoChangeNameWnd> window("ChangeName", Dark | Outside, [] { showChangeName(What::E_NAME); });
void showChangeName(EChangeBaseInfoType what) { window.show().present(what); }

void qoChangeNameWnd::init() {
    Layout ui = load("xkbi/changename_sex.xkbi");
    for (auto* panel : {"namePanel", "sexPanel", "signPanel", "codePanel"}) panels.push_back(ui.node(panel));
    cancel = ui.node("cancel");
    sure = ui.node("sure");
    girlChosen = ui.node("girlChosen");
    boyChosen = ui.node("boyChosen");
    name = ui.get<EditBox>("name");
    sign = ui.get<EditBox>("sign");
    code = ui.get<EditBox>("code");
    title = ui.label("title");
    cost = ui.label("cost");
    cards = ui.label("cards");
    wait = ui.label("wait");
    ui.onTap("cancel", [this] { hide(); });
    // The assignment yields the handler it has just stored, so finishing the input in the code
    // field and tapping the button do the same.
    ui.onTap(
        "sure", code->done = [this] { onSure(); });
    ui.onTap("girl", [this] { chooseSex(0); });
    ui.onTap("boy", [this] { chooseSex(1); });
}

static int renameCards() { return kBagItemHandler->getItemCount(EItemType::Material, EMaterialType::ChangeName); }
static int legionCost() { return keyed("config/legion/legionBase")["nameChange"]["costDiamond"].num(); }

// Null means that nothing is lacking. A legion's name costs diamonds. His own costs a card only
// once the ChangeName flag is set, as the first change is free. The other kinds cost nothing, so
// they get null.
static const char* lackFor(int type) {  // of what another name costs
    if (type == What::E_LEGION) return kWealthHandler->hasEnoughMoney(ECommonAwardType::Diamond, legionCost()) ? nullptr : "没有足够的钻石";
    bool takesCard = type == What::E_NAME && g_GameData["CDInfo"]["ChangeName"].flag();
    return takesCard && renameCards() < 1 ? "没有足够的改名卡" : nullptr;
}

void qoChangeNameWnd::present(EChangeBaseInfoType what) {
    // The kind is the index, so the order must follow the enum, with an empty entry at 0. Two
    // kinds share namePanel, which is why panels are matched by name and not by position.
    static constexpr struct {
        const char *panel, *title;
    } looks[] = {
        // by EChangeBaseInfoType
        {"", ""},
        {"namePanel", "修改名称"},
        {"sexPanel", "修改性别"},
        {"signPanel", "修改签名"},
        {"codePanel", "礼包兑换"},
        {"namePanel", "军团改名"}};
    type = what;
    for (auto& panel : panels) panel->visible = panel->name == looks[type].panel;
    title->show(looks[type].title);
    if (type == What::E_NAME) name->show(g_Self->getName());
    if (type == What::E_LEGION) name->show(kLegionHandler->legionDetail["LegionBaseInfo"]["LegionName"].text());
    // The stored sex is marked for each kind of change, so onSure compares against a fresh choice
    // and not one left from an earlier opening.
    chooseSex(g_GameData["BaseInfo"]["Sex"].num());
    refresh();
}

void qoChangeNameWnd::refresh() {
    // He may lose his office while the window stands open, and an ordinary member may not rename
    // the legion.
    if (type == What::E_LEGION && kLegionHandler->myOffice() == ELegionOffice::Member) return hide();  // he is no officer any more
    bool own = type == What::E_NAME;
    Value past = g_GameData["CDInfo"];
    // LastChangeTm is treated as the moment when the waiting ends: at 10000 with a server time of
    // 6400, 3600 seconds are left. The other kinds have no waiting time and get 0.
    double left = own ? past["LastChangeTm"].real() - kTimeHandler->getServerTime() : 0;  // until he may change it again
    cost->show(!own                        ? fmt::format("花费{}钻石", legionCost())
               : past["ChangeName"].flag() ? "本次修改花费1个改名卡(修改后48小时内不可修改)"
                                           : "本次为首次免费修改(修改后48小时内不可修改)");
    cards->show(own ? fmt::format("拥有改名卡:{}", renameCards()) : "");
    wait->show(left > 0 ? SprintfHHMMSSNo24(left) + "后才可再次修改名字" : "");
    // During the wait both buttons go, not only the one that confirms.
    cancel->visible = sure->visible = left <= 0;
    // Grey is only a hint here; a tap still runs onSure, where whyNot gives the reason in words.
    sure->grey = lackFor(type) ? Yes : AsAbove;
}

void qoChangeNameWnd::chooseSex(int chosen) {
    sex = chosen;
    girlChosen->visible = sex == 0;
    boyChosen->visible = sex != 0;
}

void qoChangeNameWnd::onSure() {
    // The request carries no value, so it is sent only if the choice differs from the stored sex.
    if (type == What::E_SEX && sex != g_GameData["BaseInfo"]["Sex"].num()) WS_Common_SetSex_Req();
    if (type == What::E_SIGN) WS_Common_SetSignature_Req(sign->text);
    if (type == What::E_CODE) {
        // The code is cleaned of special characters before it is sent. If nothing remains, the
        // window stays open for another try.
        std::string typed = filter_spec_chars(code->text);
        if (typed.empty()) return showBubble("请输入礼包兑换码");
        WS_ActivityAct_RedeemCode_Req(typed);
    }
    // A refused name keeps the window and the typed text. Once a request is out, the window closes
    // without waiting for the answer.
    if ((type == What::E_NAME || type == What::E_LEGION) && !sendName()) return;
    hide();
}

// Gives the first reason against the name, or null if there is none. The form is checked before
// the cost, so he hears of a bad name first and of missing cards or diamonds last.
static const char* whyNot(const std::string& name, int type) {
    if (name.empty()) return "名称不能为空";
    if (filter_spec_chars(name) != name) return "只能输入中文英文数字和下划线";
    if (!isValidText(name)) return "含有非法字符";
    return lackFor(type);
}

bool qoChangeNameWnd::sendName() {
    // Spaces at the ends are cut off before the checks, and the same trimmed text is sent.
    std::string wanted = trimmed(name->text);
    if (const char* refusal = whyNot(wanted, type)) {
        showBubble(refusal);
        return false;
    }
    if (type == What::E_NAME) WS_Common_SetRoleName_Req(wanted);
    else WS_Legion_NameChange_Req(wanted);
    return true;
}
