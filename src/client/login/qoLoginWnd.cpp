// The login's ground: the chosen server, the way to notices and accounts, and the start button.
#include "client/online/msg_Area.h"
#include "client/online/online.h"
#include "client/online/qoChannelUtil.h"
#include "client/online/qoGlobalUtil.h"
#include "client/online/qoLogin.h"
#include "client/ui/Window.h"
#include "client/ui/fit.h"
#include "engine/Stage.h"
#include "loginWindows.h"
#include "rules/common/constants.h"

namespace {
// One window object serves all calls: showLogin fills it through refresh, and onFrameUpdate
// watches g_Login and calls refresh again when a login begins or ends.
class qoLoginWnd : public qoBaseWnd {
public:
    void init() override;
    void onFrameUpdate(double) override;
    void refresh() override;
    void setNodeVisible(bool visible);
    void welcome(std::string_view name);
    bool onBack() override { return false; }
private:
    Ref<Node> controls, loading, banner;
    Ref<Button> start, account, notice, advice, serverButton;
    Ref<Label> index, name, version, loginName, greeting;
    // The banner's resting height from the layout, which welcome needs because it moves the banner
    // away from there.
    float home = 0;
};
}
static Window<qoLoginWnd> window("Login", FullScreen | EveryFrame, showLogin);
void showLogin() { window.show().refresh(); }
// A greeting that arrives while the login window isn't shown is dropped, not kept for later.
void showBuoyWelcome(std::string_view name) {
    if (auto* shown = window.shown()) shown->welcome(name);
}
// The notice window hides the controls when it opens and brings them back from its onHide; without
// a login window both calls do nothing.
void showLoginControls(bool visible) {
    if (auto* shown = window.shown()) shown->setNodeVisible(visible);
}

void qoLoginWnd::init() {
    Layout ui = load("xkbi/login.xkbi");
    controls = ui.node("controls");
    loading = ui.node("loading");
    banner = ui.node("welcome");
    home = banner->y;
    start = ui.button("start");
    account = ui.button("account");
    notice = ui.button("notice");
    advice = ui.button("advice");
    index = ui.label("serverIndex");
    name = ui.label("serverName");
    version = ui.label("version");
    loginName = ui.label("loginName");
    greeting = ui.label("greeting");
    serverButton = ui.button("server");
    serverButton->tap = showServerListWnd;
    start->tap = [] { g_Login.onLoginGame(); };
    ui.onTap("notice", [] { AS_NoticeList_Req(g_Login.selectServerId); });
    ui.onTap("account", showAcCenter);
    ui.onTap("advice", showAdviceWnd);
    ui.onTap("changeAccount", [] { g_Login.onChangeAc(); });
}

void qoLoginWnd::refresh() {
    g_Login.setresVersion();
    version->show("版本号：" + g_Login.resVersion);
    notice->visible = !g_Login.isLoggingIn();  // he gets them then, and has an account to look after
    account->visible = notice->visible && qoChannelUtil::isQOChannel(g_Login.channel);
    advice->visible = !g_IOSTSCheck && !g_QQTSCheck;
    // curserver is emptied when another account logs in, so the lines below have to cope with no
    // server.
    Value server = g_Login.curserver;
    index->show(server ? server["SortId"].text() + "区" : "");
    name->show(server ? server["ServerName"].text() : "请选择区服");
    fitWidth(*name, 220);  // between the number and the way to others
    for (auto& label : {index, name}) {
        label->color(serverColor(server));
        // Status 0 is a server under maintenance; AsAbove takes the grey off again when another
        // one is chosen.
        label->grey = server && server["ServerStatus"].num() == 0 ? Yes : AsAbove;
    }
}

// While the stored account logs in, the player may still choose another one.
void qoLoginWnd::onFrameUpdate(double) {
    bool busy = g_Login.isLoggingIn();
    // The loading node's own visibility is the memory of the last frame, so the rest runs only on
    // a change.
    if (busy == loading->visible) return;
    loading->visible = busy;
    serverButton->visible = !busy;
    start->grey = busy ? Yes : AsAbove;
    loginName->show(g_Login.username + ",正在登录中...");
    fitWidth(*loginName, 544);
    refresh();
}

void qoLoginWnd::setNodeVisible(bool visible) { controls->visible = visible; }

void qoLoginWnd::welcome(std::string_view who) {
    greeting->show("欢迎回来," + std::string(who));
    // Ends an earlier greeting's run, whose remove would otherwise take the banner away in the
    // middle of this one.
    banner->stop();
    banner->visible = true;
    g_Stage->root->add(banner, ZORDER_TOP);  // the notices come at the same time, and it is to be read over them
    // With a home of 600 and a height of 50 the banner starts at 700, takes half a second to 600,
    // rests for one and is gone after two in all.
    float away = home + 2 * banner->height, x = banner->x;
    banner->y = away;
    banner->run().moveTo(x, home, 0.5f).ease(Out).wait(1).moveTo(x, away, 0.5f).ease(In).remove();
}
