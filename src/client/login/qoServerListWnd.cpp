// All servers in groups of ten, the newest first; the last one that the player was on stands above them.
#include "base/Store.h"
#include "base/number.h"
#include "client/online/qoLogin.h"
#include "client/ui/Window.h"
#include "client/ui/fit.h"
#include "loginWindows.h"
#include "rules/common/colors.h"
#include "rules/common/constants.h"
#include <algorithm>

namespace {
constexpr int Group = 10, NewServer = 1;

// Filled in two steps: forget empties it when it is opened, and present fills it when the event
// tells of a list. In between count is 0, which selectGroup takes as no groups.
class qoServerListWnd : public qoBaseWnd {
public:
    void init() override;
    void forget();  // the list of the last time
    void present();
    void refresh() override { selectGroup(group); }
private:
    void selectGroup(int group);
    void choose(int server);
    Ref<Rows> groups, servers;
    Ref<Label> lastTitle;
    Ref<Button> last;
    int group = 1, count = 0;
};
}
static Window<qoServerListWnd> window("ServerList", Dark | Outside, showServerListWnd);
void showServerListWnd() {
    g_Login.endAttempt();
    // Emptied before the request, so that an old list isn't offered while the new one is on its
    // way.
    window.show().forget();
    g_Login.reqAreaList();  // shown as soon as it comes
}

// Keeps the status within 0 to 4, since it is an index into the colours and pictures: a 7 is drawn
// like a 4.
static int stateOf(const Value& server) { return std::clamp(server["ServerStatus"].num(), 0, 4); }
Color serverColor(const Value& server) {
    return stateOf(server) ? mix(EServerStateColor[stateOf(server)], FONT_COLOR_WHITE, 0.45) : FONT_COLOR_WHITE;
}

void qoServerListWnd::init() {
    Layout ui = load("xkbi/serverlist.xkbi");
    groups = ui.rows("groups");
    servers = ui.rows("servers");
    lastTitle = ui.label("lastTitle");
    last = ui.button("last");
    on(Event_Refresh_ServerList, [this] { present(); });
}

void qoServerListWnd::forget() {
    last->visible = lastTitle->visible = false;
    count = 0;
    selectGroup(1);
}

void qoServerListWnd::choose(int server) {
    hide();
    g_Login.chooseServer(server);
}

void qoServerListWnd::present() {
    count = g_Login.areaInfo["ServerList"].size();
    if (!count) return;
    Value known = g_Login.getServerById(toInt(numberOf(qoGameCore::getConfigValue("lastServerId"))));  // entered, not merely shown
    lastTitle->show(known ? "最近登录" : "推荐登录");
    if (!known) known = g_Login.getServerById(g_Login.areaInfo["DefaultSid"].num());
    last->visible = lastTitle->visible = bool(known);
    if (known) {
        last->titled(known["SortId"].text() + "区" + known["ServerName"].text());
        fitWidth(*last->title, 390);
        last->title->color(serverColor(known));
        last->tap = [this, id = known["ServerId"].num()] { choose(id); };
    }
    // SortId 37 lies in group (37 - 1) / 10 + 1 = 4, which holds 31 to 40; without a known server
    // the first group is opened.
    selectGroup(known ? (known["SortId"].num() - 1) / Group + 1 : 1);
    // Rows run against the group numbers: of 4 groups, group 4 is row 0 and group 1 is row 3.
    groups->showRow(groups->count() - group);
    g_Login.reqAreaRoleInfo();
}

void qoServerListWnd::selectGroup(int chosen) {
    // Rounded up, so 37 servers make 4 groups; with none, all is 0 and the next line settles on
    // group 1.
    int all = (count + Group - 1) / Group;
    group = chosen < 1 || chosen > all ? 1 : chosen;
    groups->fill(all, [&](const Layout& row, int i) {
        // With 37 servers row 0 is group 4: first is 31, and end is cut from 40 to 37.
        int number = all - i, first = (number - 1) * Group + 1, end = std::min(number * Group, count);
        auto tab = row.button("tab");
        tab->titled(std::to_string(first) + "--" + std::to_string(end) + "区");
        tab->selected = number == group;
        tab->tap = [this, number] { selectGroup(number); };
    });
    Value list = Value::list();
    // Groups are cut by place in the list but chosen by SortId in present, which fits as long as
    // the servers come in the order of SortId, from 1 and without gaps.
    for (int i = (group - 1) * Group; i < std::min(group * Group, count); i++) list.add(g_Login.areaInfo["ServerList"][i]);
    list.sort([](const Value& a, const Value& b) { return a["SortId"].num() > b["SortId"].num(); });
    servers->fill(list, [this](const Layout& row, const Value& server) {
        int state = stateOf(server);
        auto button = row.button("server");
        row.label("name")->show(server["SortId"].text() + "区 " + server["ServerName"].text());
        row.label("name")->color(serverColor(server));
        row.image("state")->show(EServerStateTex[state]);
        row.image("fresh")->visible = state == NewServer;
        button->grey = state ? AsAbove : Yes;
        button->tap = [this, id = server["ServerId"].num()] { choose(id); };
        // Levels come from the role answer as it stands now; a server without a role shows none
        // and leaves its name more room.
        Value role = g_Login.areaRoleInfo["RoleList"].find("ServerId", server["ServerId"]);
        row.label("role")->show(role ? "Lv." + role["Level"].text() : "");
        fitWidth(*row.label("name"), role ? 226 : 300);
    });
}
