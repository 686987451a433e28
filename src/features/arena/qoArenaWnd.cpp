// The arena: the player's place and line-up, five opponents who taunt him in turn, and the challenges left today.
#include "arena.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/player/qoWealthHandler.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/offer.h"
#include "engine/EditBox.h"
#include "features/battle/qoCombatSystem.h"
#include "features/city/qoLinkHelper.h"
#include "features/items/ItemStrip.h"
#include "features/lineup/lineup.h"
#include "features/lineup/lineupControls.h"
#include "features/lineup/qoFormation.h"
#include "features/rank/msg_Rank.h"
#include "features/rank/qoRankHandler.h"
#include "features/rank/standings.h"
#include "features/shop/shop.h"
#include "features/tips/tips.h"
#include "msg_Arena.h"
#include "qoArenaHandler.h"
#include "rules/arena/qoArenaTables.h"
#include "rules/common/constants.h"
#include "rules/common/filter.h"
#include "rules/common/trimmed.h"
#include "rules/shop/qoVipTable.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>
#include <optional>

// Draws its data from kArenaHandler in refresh and its speech bubbles from the clock in every
// frame. openTime is set once in init and is the point from which the speaking turns are counted.
// The actions only send requests; the numbers change when the handler has new data and refresh
// runs.
class qoArenaWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
    void onFrameUpdate(double) override { showWhoSpeaks(); }
private:
    void showWhoSpeaks();
    void refreshMyFormation();
    void refreshCombatInfo();
    void refreshRoleInfo();
    void onCountReset();
    void onSend();
    std::optional<Layout> ui;
    Ref<Rows> rivals;
    double openTime = 0;
};

static Window<qoArenaWnd> window("Arena", FullScreen | EveryFrame, showArenaWnd);
void hideArenaWnd() { window.hide(); }
void showArenaWnd() { window.show().refresh(); }

static Link way("arena", showArenaWnd, EFuncType::Arena);

// The mode is checked because the event also comes for fights elsewhere. A new best place takes
// precedence over the plain rise, and showArenaRankUp does nothing by itself when the place hasn't
// improved.
static void celebrateWin() {
    if (!g_CombatSystem.mode || g_CombatSystem.mode->type != COMBAT_TYPE_ARENA) return;
    if (kArenaHandler->IsBestRank > 0) showArenaHistoryBestWnd();
    else showArenaRankUp();
}

void qoArenaWnd::init() {
    ui.emplace(load("xkbi/arena.xkbi"));
    rivals = ui->rows("rivals");
    openTime = kTimeHandler->getServerTime();
    showCB = WS_Arena_GetData_Req;
    ui->get<EditBox>("edit")->most = MAX_CHAT_LEN;
    ui->button("btnRank")->visible = !g_IOSTSCheck;
    ui->button("god")->tap = {};  // here it is only shown
    ui->onTap("btnFormation", [] { showFormationWnd(); });
    ui->onTap("btnRule", showRuleArenaWnd);
    ui->onTap("btnRecord", showArenaRecordWnd);
    ui->onTap("btnRank", [] { WS_Rank_Arena_Req(); });
    ui->onTap("btnShop", [] { showShopWnd(EShopTab::Arena); });
    ui->onTap("btnChangeAll", WS_Arena_GetData_Req);
    ui->onTap("btnReset", [this] { onCountReset(); });
    ui->onTap("btnDeclare", [this] { ui->node("declare")->visible = true; });
    // The assignment is itself the argument, so the edit box's done and the button's tap get one
    // and the same handler.
    ui->onTap(
        "btnSend", ui->get<EditBox>("edit")->done = [this] { onSend(); });
    // A tap beside the panel closes it without sending; the text stays in the box until a refresh
    // writes the stored declaration there.
    ui->get<Pad>("beside")->tapped = [this] { ui->node("declare")->visible = false; };
    on(Event_BalanceOver_Win, celebrateWin);
}

// ---- What it shows

static void showOpponent(const Layout& cell, const Value& entry) {
    Value info = entry["PlayerFormationInfo"]["PlayerTipsInfo"], own = kArenaHandler->ArenaBaseInfo;
    showPlayerCard(cell, info, !kOsRankHandler->canShowArenaInfo());
    cell.digits("rank")->show(info["Rank"].num());
    std::string declaration = entry["Signature"].text();
    cell.label("declaration")->show(declaration.empty() ? "一群战五渣！不服来战" : declaration);
    auto bubble = cell.node("bubble");
    auto plate = cell.image("plate");
    // The label must have its text by now, because the plate takes its height from it: a label 60
    // high gives a plate of 98.
    plate->resize(200, cell.label("declaration")->height + 38);
    plate->show("image/common/hitme.png");
    // In a cell 300 high, a plate of 98 caps the bubble's y at 300 - 49 = 251. A bubble already
    // lower than that stays where it is.
    bubble->y = std::min(bubble->y, cell.root()->height - plate->height / 2);  // a long one reaches further down

    // A smaller number is the better place: a player at 20 facing an opponent at 35 gets the
    // weaker node in place of the fight button. While his own data is missing, below is false and
    // the ordinary button shows.
    bool below = own && own["Rank"].num() < info["Rank"].num();
    cell.button("btnFight")->visible = !below;
    cell.node("weaker")->visible = below;
    cell.node("buttons")->grey = kArenaHandler->hasArenaCanFight() ? Node::AsAbove : Node::Yes;
    cell.button("btnSweep")->titled(fmt::format("扫荡x{}", kArenaHandler->GetArenaCanSweepCount()));
    // Each row keeps its own opponent's id, so the tap doesn't depend on what the list holds
    // later.
    cell.onTap("btnSweep", [id = info["PlayerId"].whole()] { WS_Arena_SaoDang_Req(id); });
    for (auto* button : {"btnFight", "btnSmallFight"}) cell.onTap(button, [entry] { showArenaPlayerWnd(entry); });
}

// Fills at most five rows, fewer when the list is shorter. showWhoSpeaks follows the fill at once
// so that the rows have the right bubbles before the next frame.
void qoArenaWnd::refresh() {
    Value list = kArenaHandler->PlayerList;
    rivals->fill(std::min(list.size(), 5), [&](const Layout& cell, int i) { showOpponent(cell, list[i]); });
    showWhoSpeaks();
    refreshMyFormation();
    refreshCombatInfo();
    refreshRoleInfo();
}

void qoArenaWnd::refreshMyFormation() {
    auto heroes = kFormation->getWorkingHero();
    ui->get<ItemStrip>("heroes")->show(int(heroes.size()), [&](qoItem& cell, int i) { cell.refreshHero(heroes[i]); });
    ui->get<GodFrame>("god")->refresh();
    ui->digits("power")->show(kFormation->getCombatPower());
}

// Leaves the display as it is until the combat data is there. A maximum of 5 with 2 fought shows
// as 3/5.
void qoArenaWnd::refreshCombatInfo() {
    Value combat = kArenaHandler->ArenaCombatInfo;
    if (!combat) return;
    double left = combat["MaxCombatCount"].real() - combat["CombatCount"].real();
    ui->digits("count")->show(fmt::format("{:.0f}/{}", left, combat["MaxCombatCount"].num()));
    bool isSpent = combat["ResetCount"].num() >= qoVipTable[g_Self->getVipLevel()].arenaResetNum;
    // The button is ungreyed only when no challenge is left and the VIP level still allows a
    // reset. onCountReset checks the same two things and tells the player which one stops him.
    ui->button("btnReset")->grey = left > 0 || isSpent ? Yes : AsAbove;
}

void qoArenaWnd::refreshRoleInfo() {
    showPlayerCard(*ui, ownPlayerCard());
    Value own = kArenaHandler->ArenaBaseInfo;
    if (!own) return;
    // While the declaration panel is open the box is left alone, since a refresh would otherwise
    // overwrite what the player is typing. An empty declaration isn't written either.
    if (std::string declaration = own["Signature"].text(); !declaration.empty() && !ui->node("declare")->visible)
        ui->get<EditBox>("edit")->show(declaration);
    ui->digits("rank")->show(own["Rank"].num());
    // A place without a row in the table gives null, and the daily award is then hidden as a
    // whole.
    auto* daily = qoArenaDailyAwardTable.getRecord(own["Rank"].num());
    ui->node("daily")->visible = daily;
    if (daily) {
        ui->digits("diamond")->show(daily->diamond);
        ui->digits("rankMoney")->show(daily->rankMoney);
    }
}

// Every fifteen seconds it is the next opponent's turn to speak.
void qoArenaWnd::showWhoSpeaks() {
    constexpr double turn = 15, lasts = 6;
    // Starts below zero, so nobody speaks in the first fifteen seconds. For a window set up at
    // second 1000, the first opponent speaks from 1015 to 1021 and the second from 1030 to 1036.
    double since = kTimeHandler->getServerTime() - openTime - turn;
    bool speaks = since >= 0 && std::fmod(since, turn) < lasts;
    // With five rows and since at 32, the turn is 32 / 15 = 2.13, which picks index 2; after the
    // fifth the first has his turn again. With no rows the loop doesn't run, so the count is never
    // a zero divisor.
    for (int i = 0; i < rivals->count(); i++)
        (*rivals)[i].node("bubble")->visible = speaks && int(std::fmod(since / turn, rivals->count())) == i;
}

// ---- What the player does

void qoArenaWnd::onCountReset() {
    // A reset is offered only when nothing is left, so remaining challenges are looked at before
    // the limit.
    if (kArenaHandler->hasArenaCanFight()) return showBubble("请主公先把剩余挑战次数使用完,再来补满次数吧!");
    // Reads the resets made at each call, so the question and the payment both go by the number as
    // it stands then. The limit, by contrast, is fixed at the tap.
    auto done = [] { return kArenaHandler->ArenaCombatInfo["ResetCount"].num(); };
    int limit = qoVipTable[g_Self->getVipLevel()].arenaResetNum;
    if (done() >= limit) return showBubble("今日重置次数已用完");
    auto question = [=] {
        if (kArenaHandler->hasArenaCanFight()) return std::string();  // a new day has filled them
        // The price is looked up by the resets already made: with 2 of 3 used, the text shows 2/3
        // and the price is arenaResetPrice(2).
        return fmt::format("今日已重置{}/{}次,本次重置需要{}钻石", done(), limit, arenaResetPrice(done()));
    };
    askToPay(question, {this, [done] {
                            // The money is checked on consent, at the price valid at that moment,
                            // and not when the question is put.
                            if (kWealthHandler->hasEnoughMoney(ECommonAwardType::Diamond, arenaResetPrice(done()))) WS_Arena_Reset_Req();
                            else showBubble("钻石不足");
                        }});
}

void qoArenaWnd::onSend() {
    std::string text = trimmed(ui->get<EditBox>("edit")->text);
    if (text.empty()) return showBubble("请输入战斗宣言");
    // Hidden before the request goes out, so that a later refresh may write the declaration into
    // the box again.
    ui->node("declare")->visible = false;
    WS_Arena_Signature_Req(repValidText(text));
}
