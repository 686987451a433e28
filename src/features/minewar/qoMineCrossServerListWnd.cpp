// All servers of the mine war, ten at a time: the door to a raid, and the way home.
#include "client/player/qoTimeHandler.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/quality.h"
#include "minewar.h"
#include "msg_MineCross.h"
#include "qoMineCrossHandler.h"
#include "rules/common/enums.h"
#include "rules/common/texts.h"
#include <algorithm>
#include <fmt/core.h>
#include <optional>

using State = EServerMineState;
static constexpr int perRange = 10;

// Lists the servers in ranges of ten and asks for the map of the one tapped. It does not close on
// the tap but when a foreign map's data is announced, so a request without an answer leaves it
// open.
class qoMineCrossServerListWnd : public qoBaseWnd {
public:
    void init() override;
    void present();
    void refresh() override;
private:
    std::optional<Layout> ui;
    int selectIndex = 0;
};

static Window<qoMineCrossServerListWnd> window("MineCrossServerList", Dark, showMineCrossServerListWnd);
void showMineCrossServerListWnd() { window.show().present(); }

// His own server is open to him whatever its state, even if he holds no point; for the others the
// handler decides.
static RaidBar barFrom(const Value& server) { return server["SelfServer"].num() == 1 ? RaidBar::None : kMineCrossHandler->barFrom(server); }

static void enter(const Value& server) {
    RaidBar bar = barFrom(server);
    if (bar != RaidBar::None) return showBubble(qoMineCrossHandler::textOf(bar));
    WS_MineWar_CrossServerData_Req(server["ServerId"].num());
}

static void showServer(const Layout& row, const Value& server) {
    int state = server["MineState"].num();
    // White serves both the barren and the ordinary state; the seal tells them apart.
    int quality = state == State::Busy ? EItemQuality::Golden : state == State::Protect ? EItemQuality::Red : EItemQuality::White;
    const char* seal = state == State::Idle ? "贫瘠" : state == State::Busy ? "繁荣" : state == State::Protect ? "保护" : "正常";
    row.label("name")->show(fmt::format("{}区 {}", server["SortId"].num(), server["ServerName"].text()));
    colorByQuality(*row.label("name"), quality);
    row.image("state")->show(fmt::format("image/across/state_{}.png", seal));
    row.node("home")->visible = server["SelfServer"].num() == 1;
    // Under protection no attack is possible, so the time left takes the place of the cost.
    row.label("cost")->show(state == State::Protect ? "剩余" + getPassTime2(secondsTo(server["ProtectTm"]))
                                                    : fmt::format("所需行动力:{}", server["AttackCost"].num()));
    // A grey row can still be tapped, and enter() then says what bars the way.
    row.node("row")->grey = barFrom(server) == RaidBar::None ? Node::AsAbove : Node::Yes;  // what is written on it keeps its colours
    row.onTap("row", [server] { enter(server); });
}

static bool isProtectionOver() {  // of any
    // A server still marked as protected whose time has run out shows that the list is stale.
    for (Value server : kMineCrossHandler->mineWarServerListData["ServerList"])
        if (server["MineState"].num() == State::Protect && secondsTo(server["ProtectTm"]) == 0) return true;
    return false;
}

void qoMineCrossServerListWnd::init() {
    ui.emplace(load("xkbi/minecross_serverlist.xkbi"));
    askAnew(isProtectionOver, [] {
        // Asked again here, so that the change back to false, once a fresh list is in, sends no
        // request.
        if (isProtectionOver()) WS_MineWar_ServerList_Req();
    });
    askAnew(gameDay, WS_MineWar_ServerList_Req);  // each day has other raids
    on(Event_MineWarServerData_Ack, [this] { hide(); });
}

// Draws the list at hand first, so the window is not empty while the new one is on its way.
void qoMineCrossServerListWnd::present() {
    selectIndex = 0;
    refresh();
    WS_MineWar_ServerList_Req();
}

void qoMineCrossServerListWnd::refresh() {
    Value servers = kMineCrossHandler->mineWarServerListData["ServerList"];
    // Rounds up, so a last range may be short: 23 servers give 32 / 10 = 3 tabs, and the third
    // ends at index min(30, 23) - 1 = 22.
    ui->rows("ranges")->fill((servers.size() + perRange - 1) / perRange, [&](const Layout& row, int i) {
        int last = std::min((i + 1) * perRange, servers.size()) - 1;
        row.button("tab")->titled(fmt::format("{}--{}区", servers[i * perRange]["SortId"].num(), servers[last]["SortId"].num()));
        row.button("tab")->selected = i == selectIndex;
        row.onTap("tab", [this, i] {
            selectIndex = i;
            refresh();
        });
    });
    int first = selectIndex * perRange;
    // The list may have shrunk since the tab was chosen: with 15 servers and first at 20 the
    // difference is -5, which becomes no rows.
    ui->rows("servers")->fill(std::clamp(servers.size() - first, 0, perRange), [&](const Layout& row, int i) {
        showServer(row, servers[first + i]);
    });
}
