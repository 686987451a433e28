// The arena's leaders. The chosen one steps forward with his line-up and may be sparred with; the first is worshipped once a day.
#include "arena.h"
#include "client/online/messages.h"
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "features/chat/msg_Chat.h"
#include "features/city/qoFunHelper.h"
#include "features/items/ItemStrip.h"
#include "features/rank/msg_Player.h"
#include "features/rank/msg_Rank.h"
#include "features/rank/qoRankHandler.h"
#include "features/rank/standings.h"
#include "msg_Arena.h"
#include "qoArenaHandler.h"
#include <fmt/core.h>
#include <optional>
#include <utility>

class qoArenaWorshipWnd : public qoBaseWnd {
public:
    void init() override;
    void onRefusal();
private:
    Value chosen() const { return kRankHandler->getArenaRankData(selectRank); }
    void onRankAck();
    void onWorshipSel(const Value& leader);
    void refreshDetail();
    void onWorship();
    void onGo();
    std::optional<Layout> ui;
    int selectRank = 1;
    bool worshipping = false;  // until the answer comes
};

static Window<qoArenaWorshipWnd> window("ArenaWorship", FullScreen, showArenaWorshipWnd);

void showArenaWorshipWnd() {
    window.show();
    WS_Rank_Arena_Req(true);
    WS_Arena_GetData_Req();
}

static Refused refused([](int) {
    if (window.shown()) window.get().onRefusal();
});

static bool mayWorship() { return kArenaHandler->ArenaBaseInfo && kArenaHandler->ArenaBaseInfo["LikeState"].num() == 0; }

void qoArenaWorshipWnd::init() {
    ui.emplace(load("xkbi/arena_worship.xkbi"));
    ui->onTap("btnWorship", [this] { onWorship(); });
    ui->onTap("btnChallenge", [this] {
        if (chosen()) WS_Common_FightStart_Req(chosen()["PlayerId"].whole(), true);
    });
    ui->onTap("btnGo", [this] { onGo(); });
    pointBeyond(*ui, "leaders");
    on(Event_UpdateArenaRankAck, [this] {
        if (isShow()) onRankAck();
    });
    on(Event_AreanWorshipFormationAck, [this] { ui->get<ItemStrip>("heroes")->showHeroes(kRankHandler->ArenaFormationInfo["HeroList"]); });
    on(Event_ChatFight_Ack, [this] { hide(); });
    on(Event_Update_Arena, [this] {
        worshipping = false;
        refreshDetail();
    });
}

void qoArenaWorshipWnd::onRefusal() {  // another one has come first since he looked
    if (std::exchange(worshipping, false)) WS_Rank_Arena_Req(true);
}

void qoArenaWorshipWnd::onRankAck() {
    Value list = kRankHandler->ArenaRankList;
    ui->rows("leaders")->fill(list, [this](const Layout& row, const Value& leader) {
        showPlayerCard(row, leader);
        showStanding(row, {{"Rank", leader["Rank"]}});
        row.onTap("row", [this, leader] { onWorshipSel(leader); });
    });
    ui->rows("leaders")->scrollTo({});
    if (list.size()) onWorshipSel(list[0]);
    else refreshDetail();
}

void qoArenaWorshipWnd::onWorshipSel(const Value& leader) {
    selectRank = leader["Rank"].num();
    WS_Player_BaseFormation_Req(leader["PlayerId"].whole(), false);
    refreshDetail();
}

void qoArenaWorshipWnd::refreshDetail() {
    Rows& rows = *ui->rows("leaders");
    for (int i = 0; i < rows.count(); i++) rows[i].button("row")->selected = kRankHandler->ArenaRankList[i]["Rank"].num() == selectRank;
    Value leader = chosen();
    ui->node("detail")->visible = bool(leader);
    if (!leader) return;
    showPlayerCard(*ui, leader);
    showStanding(*ui, leader);
    ui->label("rank")->show(fmt::format("竞技场排名：第{}名", selectRank));
    ui->label("legion")->show("军团：" + (leader["LegionName"] ? leader["LegionName"].text() : "无"));
    ui->node("worship")->visible = ui->node("btnWorship")->visible = selectRank == 1;
    ui->label("likes")->show(fmt::format("今日已被膜拜{}次", leader["LikeCount"].num()));
    ui->button("btnWorship")->grey = mayWorship() ? AsAbove : Yes;
    ui->button("btnChallenge")->visible = leader["PlayerId"].whole() != g_Self->getPlayerId();
    layRow({ui->node("btnChallenge"), ui->node("btnWorship")}, ui->node("actions")->width / 2, 16);
}

void qoArenaWorshipWnd::onWorship() {
    if (!mayWorship()) return showBubble("今日膜拜次数已达上限！");
    worshipping = true;
    WS_Arena_Like_Req(chosen()["PlayerId"].whole());
}

void qoArenaWorshipWnd::onGo() {
    if (qoFunHelper::isLockAndTip(EFuncType::Arena)) return;
    hide();
    showArenaWnd();
}
