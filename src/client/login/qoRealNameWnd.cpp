// Real names and the limits for minors: the window that asks for a name, and the notice that says what isn't allowed.
#include "client/core/qoGameStateMachine.h"
#include "client/online/msg_Area.h"
#include "client/online/qoChannelUtil.h"
#include "client/online/qoGlobalUtil.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "engine/EditBox.h"
#include "loginWindows.h"
#include "qoRealNameHelper.h"
#include "rules/common/texts.h"
#include "rules/common/trimmed.h"
#include <utility>

constexpr int UNADLTE_LIMMIT_TM = 5400;  // seconds a day that a minor may play
constexpr int Zone = 28800;              // the rules go by this country's time

// The age comes first, and a fresh helper has age 0: until the area server has answered, everyone
// counts as under 8.
std::string qoRealNameHelper::playLimit() const {
    if (iAge >= 18) return "";
    if (iAge < 8) return "您是未满8岁的未成年人,根据健康游戏规则,您不能进入游戏.点击确定退出游戏";
    if (iOnlineTm > UNADLTE_LIMMIT_TM) return "您今日累计游戏时间已经超过1.5小时,根据健康游戏规则,今日将无法再继续游戏.点击确定退出游戏";
    // Seconds since midnight in Zone, rounded: a server time of 50400 gives 79200, which is 22:00
    // and so already night.
    int time = int(int64_t(iServTime + Zone + 0.5) % 86400);
    // Both ends belong to the night: 28800, eight o'clock sharp, is still refused, and 28801 is
    // let through.
    bool night = time >= 22 * 3600 || time <= 8 * 3600;
    return night ? "根据健康游戏规则,您不能在每日22:00-次日8:00期间进行游戏.请您合理安排游戏时间,点击确定退出游戏" : "";
}

std::string qoRealNameHelper::rechargeLimit(int yuan) const {
    if (iAge >= 18) return "";
    if (iAge < 8) return "您是未满8岁的未成年人,无法进行充值";
    // From 8 to 15 the limits are 200 a month and 50 at once, at 16 and 17 they are 400 and 100. A
    // player of 12 who has recharged 60 may pay 50, but not 51.
    int age = iAge < 16 ? 16 : 18, month = iAge < 16 ? 200 : 400, once = iAge < 16 ? 50 : 100;
    std::string who = "您是未满" + std::to_string(age) + "岁的未成年人,";
    if (iRecharge >= month) return who + "本月已累计充值达到" + std::to_string(month) + "元上限,无法继续充值";
    return yuan > once ? who + "无法单次充值" + std::to_string(once) + "元以上金额" : "";
}

namespace {

class qoAcRealNameWnd : public qoBaseWnd {
public:
    void init() override;
    void showRealNameVerify();
    void showNotice(std::string_view text, std::string_view code);
    bool onBack() override { return false; }
private:
    Ref<Node> verify, notice;
    Ref<EditBox> name, idCode;
    Ref<Label> text;
    std::string retParams;  // what a notice of the channel wants done when it is closed
};

Window<qoAcRealNameWnd> window("AcRealName", Dark | OnTop | Lasting, [] { window.show().showRealNameVerify(); });

// The channel may raise notices of its own: "code|text".
EachFrame channelNotices(FrameStep_RealName, [](double) {
    if (!g_GameStateMachine.isOneSecondPassed()) return;
    // Emptied as it is read, so that one notice is shown once and not every second.
    std::string told = std::exchange(qoGlobalUtil::notice, {});
    if (told.empty()) return;
    // "logintime0|text" shows the text and keeps logintime0 for the sure button; without a bar the
    // whole is taken as the code and the text is empty.
    auto parts = Split(told, "|");
    window.show().showNotice(parts.size() > 1 ? parts[1] : "", parts[0]);
});

// True means allowed. The empty code leaves the sure button with nothing to do but close.
bool told(const std::string& why) {
    if (!why.empty()) window.show().showNotice(why, "");
    return why.empty();
}

}

bool qoRealNameHelper::realNameTmLimmitOption() const { return told(playLimit()); }
bool qoRealNameHelper::realNameRechargeLimmitOption(int yuan) const { return told(rechargeLimit(yuan)); }

// In the game only the playing limits are checked. At the login a missing name is asked for first,
// and only a player within the limits goes on to the SDK's part; other states do nothing.
void qoRealNameHelper::realNameStateOption() const {
    GameState state = g_GameStateMachine.getCurrStateId();
    if (state == GameState_Scene) realNameTmLimmitOption();
    if (state != GameState_Login) return;
    if (!bRealName) window.show().showRealNameVerify();
    else if (realNameTmLimmitOption()) qoChannelUtil_Login::onLoginGameSdkReq();
}

void qoAcRealNameWnd::init() {
    Layout ui = load("xkbi/acrealname.xkbi");
    verify = ui.node("verify");
    notice = ui.node("notice");
    name = ui.get<EditBox>("name");
    idCode = ui.get<EditBox>("idCode");
    text = ui.label("text");
    ui.onTap("submit", [this] {
        std::string typed = trimmed(name->text);
        if (typed.empty() || idCode->text.empty()) return showBubble("请输入正确的身份信息");
        hide();
        // Sent before the boxes are emptied, since the number is read straight from its box.
        AS_AccountRealName_Req(idCode->text, typed);
        name->show("");
        idCode->show("");  // the window stays for whoever plays next
    });
    ui.onTap("sure", [this] {
        hide();
        if (retParams == "logintime0") qoGlobalUtil::setLoginState(false);
        retParams.clear();
    });
}

void qoAcRealNameWnd::showRealNameVerify() {
    verify->visible = true;
    notice->visible = false;
}

// Both parts share one window, so a notice that comes while the name is asked for takes the form's
// place.
void qoAcRealNameWnd::showNotice(std::string_view words, std::string_view code) {
    verify->visible = false;
    notice->visible = true;
    text->show(words);
    retParams = code;
}
