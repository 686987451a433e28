// Those who hold the highest offices of all servers. The chosen one steps forward and may be sparred with; the first is worshipped once a day.
#include "base/number.h"
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/effects.h"
#include "client/ui/fit.h"
#include "cross.h"
#include "entries.h"
#include "features/city/qoFunHelper.h"
#include "features/city/qoLinkHelper.h"
#include "features/rank/standings.h"
#include "msg_CrossServer.h"
#include "qoCrossServerHandler.h"
#include <fmt/core.h>
#include <optional>

// Lists the leaders of all servers and shows the chosen one in detail. selectRank ties the two
// halves together: a tap on a row changes it and calls refresh, which marks the row anew and lets
// refreshDetail look the player up. The ranks, the past seasons and the worship count are all read
// from the handler at the moment of drawing. Opening the window therefore shows what is already
// held and then asks the server for newer ranks.
class qoCSWorshipWnd : public qoBaseWnd {
public:
    void init() override;
    void present();
    void refresh() override;
private:
    // The choice is a rank, not a player. When a new ranking arrives the same rank may belong to
    // someone else, and the detail follows it.
    Value chosen() const { return kCrossServerHandler->getPlayerInfoByRank(selectRank); }
    void refreshDetail();
    void onWorship();
    void onGo();
    std::optional<Layout> ui;
    int selectRank = 1;
};

static Window<qoCSWorshipWnd> window("CSWorship", FullScreen, showCSWorshipWnd);

void showCSWorshipWnd() {
    window.show().present();
    WS_CrossServer_GetRankInfo_Req();
}

static Link way("csworship", showCSWorshipWnd, EFuncType::CrossServerRank);

static Value leaders() { return kCrossServerHandler->crossServerRankInfo["RankList"]; }
static bool hasPast() { return kCrossServerHandler->crossServerRankInfo["HistoryIdList"].size() > 0; }
// The field counts the player's own worship, and anything but 0 means that he has had his turn.
static bool mayWorship() { return g_GameData["CrossServerBaseInfo"]["Worship"].num() == 0; }

void qoCSWorshipWnd::init() {
    ui.emplace(load("xkbi/cs_worship.xkbi"));
    ui->onTap("btnWorship", [this] { onWorship(); });
    ui->onTap("btnChallenge", [this] {
        // A rank without a player behind it sends nothing.
        if (chosen()["PlayerBaseInfo"]) WS_CrossServer_CommonFightStart_Req(chosen(), true);
    });
    ui->onTap("btnGo", [this] { onGo(); });
    ui->onTap("btnPast", [] {
        if (hasPast()) showCSPastWnd();
        else showBubble("暂无往届数据");
    });
    pointBeyond(*ui, "leaders");
    askAnew(gameDay, WS_CrossServer_GetRankInfo_Req);
    on(Event_CSFightStart_Ack, [this] { hide(); });
}

// The choice is not reset here, so the list is scrolled to it. The range is checked because the
// ranking may be empty or shorter than the rank chosen.
void qoCSWorshipWnd::present() {
    refresh();
    if (selectRank >= 1 && selectRank <= leaders().size()) ui->rows("leaders")->showRow(selectRank - 1);
}

void qoCSWorshipWnd::refresh() {
    ui->rows("leaders")->fill(leaders(), [this](const Layout& row, const Value& leader) {
        showEntry(row, leader);
        showStanding(row, leader);
        row.label("name")->show(nameWithServer(leader));
        fitWidth(*row.label("name"), 200);
        row.button("row")->selected = leader["Rank"].num() == selectRank;
        // The rank is copied into the handler, because the leader is only a reference handed in
        // while the row is being filled.
        row.onTap("row", [this, rank = leader["Rank"].num()] {
            selectRank = rank;
            refresh();
        });
    });
    ui->node("btnGo")->grey = qoFunHelper::isLockNoTip(EFuncType::CrossServer) ? Yes : AsAbove;
    ui->node("btnPast")->grey = hasPast() ? AsAbove : Yes;
    refreshDetail();
}

void qoCSWorshipWnd::refreshDetail() {
    Value leader = chosen(), achieved = leader["PlayerAchieveInfo"];
    ui->node("detail")->visible = bool(leader);
    // With no player at this rank the whole detail is hidden, and the texts in it keep their old
    // values unseen.
    if (!leader) return;
    showEntry(*ui, leader);
    double rate = winPercent(achieved);
    ui->label("rank")->show(fmt::format("昨日官职排名：第{}名", selectRank));
    ui->label("fights")->show(fmt::format("总场次：{}", achieved["FightCount"].num()));
    ui->label("wins")->show(fmt::format("总胜利场次：{}", achieved["FightWinCount"].num()));
    ui->label("rate")->show(rate < 0 ? "胜率：-" : fmt::format("胜率：{}%", toInt(rate)));
    ui->label("worshipped")->show(fmt::format("今日已被膜拜{}次", kCrossServerHandler->getWorshipCount()));
    // Only the first can be worshipped. onWorship relies on this when it sends whoever is chosen.
    ui->node("worship")->visible = ui->node("btnWorship")->visible = selectRank == 1;
    ui->node("btnWorship")->grey = mayWorship() ? AsAbove : Yes;
    // The player may find himself among the leaders, and is not offered a fight with himself.
    ui->node("btnChallenge")->visible = !isOwnEntry(leader);
    layRow({ui->node("btnChallenge"), ui->node("btnWorship")}, ui->node("actions")->width / 2, 16);
}

void qoCSWorshipWnd::onWorship() {
    if (!mayWorship()) return showBubble("今日膜拜次数已达上限！");
    WS_CrossServer_Worship_Req(chosen());
    // This must follow the worship request, or the answer could still carry the old count.
    WS_CrossServer_GetRankInfo_Req();  // with the new count
}

void qoCSWorshipWnd::onGo() {
    // While the feature is locked the window stays open. The grey set in refresh only shows the
    // lock, and this check is what stops him.
    if (qoFunHelper::isLockAndTip(EFuncType::CrossServer)) return;
    hide();
    enterCrossServer();
}
