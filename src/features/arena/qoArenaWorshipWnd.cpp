// The arena's leaders. The chosen one steps forward with his line-up and may be sparred with; the first is worshipped once a day.
#include "arena.h"
#include "client/online/messages.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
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

// A leader is chosen by his place and not by his id: chosen() looks up selectRank in the ranking
// at each call, so after an update the same place may mean another player. The ranking and the
// line-up come from kRankHandler, while the right to worship comes from kArenaHandler.
class qoArenaWorshipWnd : public qoBaseWnd {
public:
    void init() override;
    void present();
    void refresh() override;
    void onRefusal();
private:
    Value chosen() const { return kRankHandler->getArenaRankData(selectRank); }
    void askForLineup() const;
    void refreshDetail();
    void onWorship();
    void onGo();
    std::optional<Layout> ui;
    int selectRank = 1;
    bool worshipping = false;  // until the answer comes
};

static Window<qoArenaWorshipWnd> window("ArenaWorship", FullScreen, showArenaWorshipWnd);

// Shows what is already held, then asks for both sources: the ranking for the leaders, and the
// arena data for the LikeState that mayWorship reads.
void showArenaWorshipWnd() {
    window.show().present();
    WS_Rank_Arena_Req(true);
    WS_Arena_GetData_Req();
}

// The handler outlives the window's showing, hence the check. The number of the refusal isn't
// looked at; onRefusal goes by its own flag.
static Refused refused([](int) {
    if (window.shown()) window.get().onRefusal();
});

// False as well while the base data is missing, so the button stays grey until the LikeState is
// known.
static bool mayWorship() { return kArenaHandler->ArenaBaseInfo && kArenaHandler->ArenaBaseInfo["LikeState"].num() == 0; }

void qoArenaWorshipWnd::init() {
    ui.emplace(load("xkbi/arena_worship.xkbi"));
    ui->onTap("btnWorship", [this] { onWorship(); });
    ui->onTap("btnChallenge", [this] {
        // chosen() is empty when nobody holds the selected place, and the tap then does nothing.
        if (chosen()) WS_Common_FightStart_Req(chosen()["PlayerId"].whole(), true);
    });
    ui->onTap("btnGo", [this] { onGo(); });
    pointBeyond(*ui, "leaders");
    on(Event_UpdateArenaRankAck, [this] {  // another may stand in the chosen place
        if (isShow()) askForLineup();
    });
    on(Event_ChatFight_Ack, [this] { hide(); });
    auto standing = [] { return Value::list({gameDay(), g_GameData["SelfArenaInfo"]["ArenaBaseInfo"]["Rank"], g_Self->getLevel()}); };
    askAnew(standing, [] { WS_Rank_Arena_Req(true); });
}

// Starts from the first place at each opening, whatever was selected before. The rows are filled
// before the list is scrolled to its top.
void qoArenaWorshipWnd::present() {
    selectRank = 1;
    refresh();
    ui->rows("leaders")->scrollTo({});
}

void qoArenaWorshipWnd::askForLineup() const {
    if (chosen()) WS_Player_BaseFormation_Req(chosen()["PlayerId"].whole(), false);
}

void qoArenaWorshipWnd::onRefusal() {  // another one has come first since he looked
    // The flag is read and cleared in one step, so a refusal asks for the ranking once, and one
    // that comes while no worship is pending does nothing.
    if (std::exchange(worshipping, false)) WS_Rank_Arena_Req(true);
}

void qoArenaWorshipWnd::refresh() {
    // The wait ends once the LikeState shows today's worship as spent. A refresh for some other
    // reason before that leaves the flag standing.
    worshipping = worshipping && mayWorship();
    ui->rows("leaders")->fill(kRankHandler->ArenaRankList, [this](const Layout& row, const Value& leader) {
        int rank = leader["Rank"].num();
        showPlayerCard(row, leader);
        showStanding(row, {{"Rank", rank}});
        row.button("row")->selected = rank == selectRank;
        // The place is captured by value for each row. The refresh refills the rows, which moves
        // the selection mark, and redraws the detail for the new choice.
        row.onTap("row", [this, rank] {
            selectRank = rank;
            askForLineup();
            refresh();
        });
    });
    refreshDetail();
}

void qoArenaWorshipWnd::refreshDetail() {
    Value leader = chosen();
    ui->node("detail")->visible = bool(leader);
    // With nobody in the chosen place the detail is hidden, and the fields below aren't touched.
    if (!leader) return;
    showPlayerCard(*ui, leader);
    showStanding(*ui, leader);
    ui->get<ItemStrip>("heroes")->showHeroes(kRankHandler->ArenaFormationInfo["HeroList"]);
    ui->label("rank")->show(fmt::format("竞技场排名：第{}名", selectRank));
    ui->label("legion")->show("军团：" + (leader["LegionName"] ? leader["LegionName"].text() : "无"));
    ui->node("worship")->visible = ui->node("btnWorship")->visible = selectRank == 1;
    ui->label("likes")->show(fmt::format("今日已被膜拜{}次", leader["LikeCount"].num()));
    ui->button("btnWorship")->grey = mayWorship() ? AsAbove : Yes;
    // The player may stand among the leaders himself, and he can't spar with himself.
    ui->button("btnChallenge")->visible = leader["PlayerId"].whole() != g_Self->getPlayerId();
    layRow({ui->node("btnChallenge"), ui->node("btnWorship")}, ui->node("actions")->width / 2, 16);
}

void qoArenaWorshipWnd::onWorship() {
    if (!mayWorship()) return showBubble("今日膜拜次数已达上限！");
    // Set before the request, so that a refusal can be recognised as the answer to it. The button
    // shows only while selectRank is 1, so the id sent is the first leader's.
    worshipping = true;
    WS_Arena_Like_Req(chosen()["PlayerId"].whole());
}

void qoArenaWorshipWnd::onGo() {
    // The check tells the player about the lock itself, and this window then stays open.
    if (qoFunHelper::isLockAndTip(EFuncType::Arena)) return;
    hide();
    showArenaWnd();
}
