// Players who join a fight of the hardest kind: up to two, friends or members of the legion. Who has joined lately rests.
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/qoTabWnd.h"
#include "embattle.h"
#include "lineup.h"
#include "mates.h"
#include <algorithm>
#include <fmt/core.h>

constexpr size_t MostHired = 2;

// The choice lives in kHired, not in the window, so it is still there after closing. Each change
// goes into it first, and refresh() then draws the rows and the count from it.
class qoTeamForceWnd : public qoTabWnd {
public:
    void init() override;
    void refresh() override;
    void onHide() override { refreshTeamList(); }
private:
    void doSelectTab() override;
    void showPlayer(const Layout& row, const Value& player);
    void onAuto();
    // The number of the tab is used as a Mates value, so the tabs must keep the order of that
    // enum.
    std::vector<Value> players() const { return strongestMates(Mates(currTab)); }

    std::optional<Layout> ui;
};
static Window<qoTeamForceWnd> window("TeamForce", Dark | Outside, showTeamForce);
void showTeamForce() { window.show().selectTab(1); }

static Value infoOf(const Value& player) { return player["PlayerBaseInfo"]; }
static Uid idOf(const Value& player) { return infoOf(player)["PlayerId"].whole(); }
static bool rests(Uid player) {
    for (Value id : g_GameData["TeamHire"]["HireList"])
        if (id.whole() == player) return true;
    return false;
}

void qoTeamForceWnd::init() {
    ui.emplace(load("xkbi/teamforce.xkbi"));
    ui->rows("players")->empty = ui->node("nobody");
    ui->onTap("btnAuto", [this] { onAuto(); });
    ui->onTap("btnClear", [this] {
        kHired->players.clear();
        refresh();
    });
    initTab(*ui);
}

void qoTeamForceWnd::doSelectTab() {
    refresh();
    ui->rows("players")->scrollTo({});
    // What is known is drawn first and the request goes out after it, so the tab doesn't wait for
    // the answer.
    if (isShow()) askForMates(Mates(currTab));
}

void qoTeamForceWnd::refresh() {
    // Comes first, for the count and the marks in the rows are taken from what remains.
    dropWhoLeft(kHired->players);
    auto list = players();
    ui->label("count")->show(fmt::format("已选择 {}/{}", kHired->players.size(), MostHired));
    ui->rows("players")->fill(int(list.size()), [&](const Layout& row, int index) { showPlayer(row, list[size_t(index)]); });
    // An empty list that hasn't arrived yet doesn't mean nobody, so the note is hidden again,
    // after the rows have been filled.
    if (!areKnown(Mates(currTab))) ui->node("nobody")->visible = false;
}

void qoTeamForceWnd::showPlayer(const Layout& row, const Value& player) {
    auto& hired = kHired->players;
    auto picked = std::ranges::find_if(hired, [&](auto& other) { return idOf(other) == idOf(player); });
    // 0 for somebody who isn't chosen; the first chosen gets 2, the second 3.
    int order = picked == hired.end() ? 0 : int(picked - hired.begin()) + 2;
    showMate(row, infoOf(player), rests(idOf(player)), order, hired.size() >= MostHired, [this, player] {
        // Tested when pressed, whatever the row looked like when it was drawn, so the choice can't
        // grow past two this way.
        if (kHired->players.size() >= MostHired) return showBubble("已经选择两名好友");
        kHired->players.push_back(player);
        refresh();
    });
}

void qoTeamForceWnd::onAuto() {
    auto free = players();
    std::erase_if(free, [](auto& player) { return rests(idOf(player)); });
    // The strongest come first, so cutting the end keeps the best two; a single free one is taken
    // alone. The result replaces the whole choice, with those picked on another tab.
    if (free.size() > MostHired) free.resize(MostHired);
    kHired->players = free;
    refresh();
}
