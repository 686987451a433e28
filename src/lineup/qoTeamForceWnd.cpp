// Players who join a fight of the hardest kind: up to two, friends or members of the legion. Who has joined lately rests.
#include "embattle.h"
#include "lineup.h"
#include "friends/msg_Friends.h"
#include "friends/qoFriendHandler.h"
#include "legion/msg_Legion.h"
#include "legion/qoLegionHandler.h"
#include "online/msg_Sync.h"
#include "player/qoHeadBorderTable.h"
#include "player/qoSelf.h"
#include "ui/Window.h"
#include "ui/bubble.h"
#include "ui/qoIconHelper.h"
#include "ui/qoTabWnd.h"
#include <algorithm>
#include <fmt/core.h>

// The player himself isn't counted in this.
constexpr size_t MostHired = 2;

class qoTeamForceWnd : public qoTabWnd {
public:
    void init() override;
    // The picks are made directly in kHired, so closing has nothing to save and only has the team
    // list drawn again.
    void onHide() override { refreshTeamList(); }
private:
    // Counts from 1, to fit selectTab(1) below.
    enum Tab { Friends = 1, Legion };
    void doSelectTab() override;
    void refreshList();
    void showPlayer(const Layout& row, const Value& player);
    void onAuto();
    std::vector<Value> players() const;              // of the open tab, the strongest first, without himself

    // Empty until init has loaded the layout; everything that draws relies on that.
    std::optional<Layout> ui;
};
static Window<qoTeamForceWnd> window{"TeamForce", Dark | Outside, showTeamForce};
void showTeamForce() { window.show().selectTab(1); }

static Value infoOf(const Value& player) { return player["PlayerBaseInfo"]; }
static int idOf(const Value& player) { return infoOf(player)["PlayerId"].num(); }
// Looks for the player's id among those in the HireList; he can't be picked while he is in it.
static bool rests(int player) {
    for (Value id : g_GameData["TeamHire"]["HireList"]) if (id.num() == player) return true;
    return false;
}
static bool inLegion() { return g_GameData["LegionInfo"]["LegionId"].num() > 0; }

void qoTeamForceWnd::init() {
    ui.emplace(load("xkbi/teamforce.xkbi"));
    ui->rows("players")->empty = ui->node("nobody");
    ui->onTap("btnAuto", [this] { onAuto(); });
    // Clears the picks of both tabs, since they share one list.
    ui->onTap("btnClear", [this] { kHired->players.clear(), refreshList(); });
    // The second event brings the members that doSelectTab asked for.
    for (Event event : {Event_TeamForce, Event_LegionMemberDetailAck}) on(event, [this] { refreshList(); });
    initTab(*ui);
}

void qoTeamForceWnd::doSelectTab() {
    // What is already known is shown first, and the fresh list is asked for after that; its answer
    // fills the rows again. A hidden window asks for nothing.
    refreshList();
    if (!isShow()) return;
    if (currTab == Friends) WS_Friends_GetData_Req();
    else if (inLegion()) WS_Legion_GetMembers_Req();
}

std::vector<Value> qoTeamForceWnd::players() const {
    std::vector<Value> list;
    Value known = currTab == Friends ? kFriendHandler->frienddata["FriendsList"] : inLegion() ? kLegionHandler->legionMemberDetail["MemberList"] : Value();
    for (Value player : known) if (idOf(player) != g_Self->getPlayerId()) list.push_back(player);
    // The sort is stable, so players of equal power keep the order of the data and rows don't
    // change places at a refresh.
    std::ranges::stable_sort(list, [](auto& a, auto& b) { return infoOf(a)["FV"].real() > infoOf(b)["FV"].real(); });
    return list;
}

void qoTeamForceWnd::refreshList() {
    auto list = players();
    ui->label("count")->show(fmt::format("已选择 {}/{}", kHired->players.size(), MostHired));
    ui->rows("players")->fill(int(list.size()), [&](const Layout& row, int index) { showPlayer(row, list[size_t(index)]); });
}

void qoTeamForceWnd::showPlayer(const Layout& row, const Value& player) {
    Value info = infoOf(player);
    row.image("face")->show(qoIconHelper::getPlayerHeadIconPath(info["HeadId"].num()));
    row.image("border")->show(qoHeadBorderTable.getHeadBorderPath(info["HeadBorderId"].num()).image);
    row.label("name")->show(info["RoleName"].text());
    row.label("level")->show("lv." + info["Level"].text());
    row.label("vip")->show(info["VipLevel"].text());
    row.digits("power")->show(info["FV"].real());

    auto& hired = kHired->players;
    // Compared by id, because a fresh answer brings new records for the same players.
    auto picked = std::ranges::find_if(hired, [&](auto& other) { return idOf(other) == idOf(player); });
    // Resting goes before chosen, so a row shows just one of three: the rest mark, the order or
    // the hire button.
    bool resting = rests(idOf(player)), chosen = picked != hired.end() && !resting;
    row.node("rest")->visible = resting;
    row.node("order")->visible = chosen;
    // The first pick has index 0 and gets sort2, the second sort3.
    if (chosen) row.image("order")->show(fmt::format("image/warpath/teamforce/teamforce_sort{}.png", picked - hired.begin() + 2));         // he himself is the first
    row.node("hire")->visible = !resting && !chosen;
    // The record is copied into the tap, since the list it came from is gone when refreshList
    // ends.
    row.onTap("hire", [this, player] {
        // The limit holds for both tabs together: a friend and a member of the legion already fill
        // it.
        if (kHired->players.size() >= MostHired) return showBubble("已经选择两名好友");
        kHired->players.push_back(player);
        refreshList();
    });
    row.onTap("row", [id = idOf(player)] { WS_Player_BaseFormation_Req(id); });
}

// Replaces all earlier picks, also those from the other tab, with the strongest of the open one
// who aren't resting.
void qoTeamForceWnd::onAuto() {
    auto free = players();
    std::erase_if(free, [](auto& player) { return rests(idOf(player)); });
    // The list is sorted already, so cutting it keeps the strongest. A shorter one is left alone,
    // as resize would fill it up with empty players.
    if (free.size() > MostHired) free.resize(MostHired);
    kHired->players = free;
    refreshList();
}
