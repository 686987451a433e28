// The small windows around the login: where to get help, the privacy notice, the channel's two logins, and the account during play.
#include "base/Store.h"
#include "client/online/msg_Login.h"
#include "client/online/online.h"
#include "client/online/qoGlobalUtil.h"
#include "client/online/qoLogin.h"
#include "client/ui/Window.h"
#include "loginWindows.h"
#include "rules/common/settings.h"

namespace {

// Gives the four windows below one layout. Each calls page() from its init() with two texts and
// two buttons.
class Popup : public qoBaseWnd {
protected:
    void page(std::string_view title, std::string_view text, const char* main, Function<void()> onMain, const char* other,
              Function<void()> onOther);
};

void Popup::page(std::string_view title, std::string_view text, const char* main, Function<void()> onMain, const char* other,
                 Function<void()> onOther) {
    Layout ui = load("xkbi/login_popup.xkbi");
    ui.label("title")->show(title);
    ui.label("text")->show(text);
    ui.button("main")->titled(main);
    ui.onTap("main", std::move(onMain));
    // An empty title means that there is no second button: it's hidden, and the main one moves to
    // the title's x. Because the first character is read, other must not be null.
    ui.button("other")->visible = *other;
    if (!*other) ui.button("main")->x = ui.label("title")->x;
    ui.button("other")->titled(other);
    ui.onTap("other", std::move(onOther));
}

struct qoAdviceWnd : Popup {
    void init() override {
        std::string group = settings()["chatGroup"].text();
        page("联系客服",
             "如有任何疑问，欢迎加入官方玩家交流群" + (group.empty() ? "" : "【" + group + "】") +
                 "，客服人员会为您解决问题，随时为您服务。",
             "知道了", [this] { hide(); }, "", {});
    }
    void onSecond() override {
        if (!qoGlobalUtil::getLoginState()) hide();
    }
};

struct qoLimmitPopWnd : Popup {
    void init() override {
        page(
            "隐私与权限", "为保证游戏正常运行，我们需要获取存储与设备信息权限。请阅读并同意隐私政策。", "同意",
            [this] {
                // Only this button stores the consent and closes the window; the one for the
                // privacy policy leaves it open, so that he can still agree after reading.
                qoGlobalUtil::GameCallSDKFunction("gameoption", "permission");
                qoGameCore::setConfigValue("agree_lmmit", "true");
                hide();
            },
            "隐私政策", [] { qoGlobalUtil::GameCallSDKFunction("openurl", settings()["links"]["privacy"].text()); });
    }
};

struct qoTencentLoginWnd : Popup {
    void init() override {
        page(
            "选择登录方式", "请选择用于登录游戏的账号。", "微信登录", [this] { choose("1"); }, "QQ登录", [this] { choose("2"); });
    }
    // hide() comes before loginGame(), so the login's own controls are back when the channel's
    // login starts.
    void choose(const char* kind) {
        g_Login.bSendLoginServer = false;
        hide();
        qoGlobalUtil::loginGame(kind);
    }
    // The counterpart of showChannelChoice(), which takes the controls away: a window closed
    // without a choice gives them back too.
    void onHide() override { showLoginControls(true); }
};

struct qoAcccountPopWnd : Popup {
    void init() override {
        page(
            "账号", "当前账号:  " + g_Login.account, "账号管理",
            [this] {
                // The login can end while this window is open, and then there is nothing to
                // manage.
                if (!qoGlobalUtil::getLoginState()) return;
                // Out of the way first: what follows is either the account window or, with a phone
                // bound already, only a bubble.
                hide();
                showAccountUpgrade();
            },
            "切换账号",
            [] {
                // The local state is reset before the request goes out, without waiting for an
                // answer.
                g_Login.bSendLoginServer = false;
                qoGlobalUtil::setLoginState(false);
                WS_Login_Out_Req();
            });
    }
};

Window<qoAdviceWnd> advice("Advice", Dark | Outside, showAdviceWnd);
Window<qoLimmitPopWnd> limmit("LimmitPop", Dark, showLimmitPop);
Window<qoTencentLoginWnd> choice("TencentLogin", Dark | Outside, showChannelChoice);
Window<qoAcccountPopWnd> accountPop("AccountPop", Dark | Outside, showAccountPopWnd);

}

void showAdviceWnd() { advice.show(); }
void showLimmitPop() { limmit.show(); }
void showAccountPopWnd() { accountPop.show(); }
void showChannelChoice() {
    // Undone by the window's onHide().
    showLoginControls(false);
    choice.show();
}
