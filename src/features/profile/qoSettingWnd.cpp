// The player's page: who he is, what he wants to hear and be asked, and the ways out.
#include "client/core/qoAudioSystem.h"
#include "client/online/msg_Login.h"
#include "client/online/qoChannelUtil.h"
#include "client/online/qoGlobalUtil.h"
#include "client/online/qoLogin.h"
#include "client/player/qoSelf.h"
#include "client/player/qoSetHandler.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/fit.h"
#include "client/ui/qoIconHelper.h"
#include "client/ui/qoTabWnd.h"
#include "client/ui/quality.h"
#include "features/battle/battle.h"
#include "features/battle/msg_Record.h"
#include "features/city/city.h"
#include "features/legion/qoLegionHandler.h"
#include "player.h"
#include "rules/common/constants.h"
#include "rules/common/settings.h"
#include "rules/office/qoOfficeTable.h"
#include "rules/player/qoHeadBorderTable.h"
#include "rules/player/qoPlayerUpgradeTable.h"

// Shows the player's profile with his sound and question switches, and leads to changing his head
// or name, redeeming a code, his battle records and logging out. present() decides which tabs are
// visible and selects the player's own; doSelectTab() then fills the page that belongs to the tab.
// The page is read from g_GameData and the handlers at each refresh, so the window keeps no copy
// of it. Its own state is only the layout and a picture just taken, which onFrameUpdate() collects
// from qoGlobalUtil::headPath.
class qoSettingWnd : public qoTabWnd {
public:
    void init() override;
    void present();
    void refresh() override;
    void onFrameUpdate(double) override;
private:
    void doSelectTab() override;
    void refreshSocial();
    void showStanding();
    void showSwitches();
    void showRecords();
    void leave();

    // Empty until init() has loaded the layout; the other methods use it without asking.
    std::unique_ptr<Layout> ui;
    // The last path taken over, kept so that the same picture isn't loaded again.
    std::string lastHeadPath;
    Ref<Texture> ownPicture;
};
// EveryFrame goes with onFrameUpdate(), which has to look out for a new picture by itself, as no
// event tells of it here.
static Window<qoSettingWnd> window("Setting", Dark | Outside | EveryFrame, showSettingWnd);
void showSettingWnd() { window.show().present(); }

// The four switches: what stands in the layout, and where each is kept.
struct Switch {
    // The button is tapped and the mark shows that the switch is on. Both functions speak of on,
    // whatever the keeper of the setting calls it.
    const char *button, *mark;
    bool (*isOn)();
    void (*set)(bool on);
};
// The audio system stores mute, the opposite of on, so the first two entries turn the value round
// both in reading and in writing.
static constexpr Switch switches[] = {
    {"music", "musicOn", [] { return !g_Audio.isMusicMute(); }, [](bool on) { g_Audio.setMusicMute(!on); }},
    {"sound", "soundOn", [] { return !g_Audio.isSoundMute(); }, [](bool on) { g_Audio.setSoundMute(!on); }},
    {"chouka", "choukaOn", [] { return kSetHandler->getChoukaNotifyState(); }, [](bool on) { kSetHandler->setChoukaNotifyState(on); }},
    {"xilian", "xilianOn", [] { return kSetHandler->getXilianNotifyState(); }, [](bool on) { kSetHandler->setXilianNotifyState(on); }},
};

void qoSettingWnd::init() {
    ui = std::make_unique<Layout>(load("xkbi/setting.xkbi"));
    // The handlers keep a reference to their entry, which stays valid because the array is static.
    for (auto& choice : switches)
        ui->onTap(choice.button, [this, &choice] {
            // The state is read at the tap and turned over; the marks are then drawn from what is
            // really stored, not from what was wished.
            choice.set(!choice.isOn());
            showSwitches();
        });
    ui->onTap("changeHead", [this] {
        showChangeHead();
        giveWay();
    });
    ui->onTap("changeName", [] { showChangeName(EChangeBaseInfoType::E_NAME); });
    ui->onTap("exchange", [] { showChangeName(EChangeBaseInfoType::E_CODE); });
    ui->onTap("record", [this] { showRecords(); });
    ui->onTap("beStrong", showBeStrongWnd);
    ui->onTap("return", [this] { leave(); });
    if (g_IOSTSCheck) {
        ui->node("exchange")->visible = false;
        // With the exchange button gone, the other moves to the middle between the two places: 100
        // and 300 give 200. A second run would push it on to 250, so this belongs in init() and
        // not in present().
        ui->node("return")->x = (ui->node("return")->x + ui->node("exchange")->x) / 2;
    }
    initTab(*ui);
}

// Builds without a community of their own show the player's page alone.
void qoSettingWnd::present() {
    // A page opened anew shows the head the server knows. lastHeadPath stays, so the old picture
    // doesn't come back by itself.
    ownPicture = nullptr;
    // While this is false, the buttons of the first two tabs stay hidden. The player's own page is
    // selected below all the same.
    constexpr bool openAddQQ = false;
    setTabVisible(ESettingTab::Self, !g_QQTSCheck && openAddQQ);
    setTabVisible(ESettingTab::Social, !g_QQTSCheck && !g_IOSTSCheck && openAddQQ);
    setTabVisible(ESettingTab::Advice, !g_QQTSCheck && !g_IOSTSCheck);
    selectTab(ESettingTab::Self);
}

void qoSettingWnd::doSelectTab() {
    // Indexed by the tab, with an empty title at 0, so the order must follow ESettingTab.
    static constexpr const char* titles[] = {"", "个人资料", "玩家社区", "意见建议"};
    ui->label("title")->show(titles[currTab]);
    if (currTab == ESettingTab::Self) refresh();
    if (currTab == ESettingTab::Social) refreshSocial();
    std::string group = settings()["chatGroup"].text();
    // Without a chat group in the settings, the brackets are left out too and the sentence still
    // reads whole.
    ui->label("advice")->show("有任何问题或建议，欢迎加入官方玩家交流群" + (group.empty() ? "" : "【" + group + "】") + "告诉我们。");
}

// ---- The player himself

void qoSettingWnd::refresh() {
    Value info = g_GameData["BaseInfo"], office = g_GameData["OfficeBaseInfo"];
    // A picture he has just taken goes before the stored head, or the next refresh would wipe it
    // away.
    if (ownPicture) ui->image("head")->show(ownPicture);
    else ui->image("head")->show(qoIconHelper::getPlayerHeadIconPath(info["HeadId"].num()));
    ui->image("border")->show(qoHeadBorderTable.getHeadBorderPath(info["HeadBorderId"].num()).image);
    ui->label("name")->show(g_Self->getName());
    // Fitted after the text is set, since it is this name's width that counts.
    fitWidth(*ui->label("name"), 228);  // beside the pen
    colorByQuality(*ui->label("name"), office["OfficeQuality"].num());
    ui->image("office")->show("image/office/office_bg" + std::to_string(office["OfficeQuality"].num()) + ".png");
    ui->label("officeName")->show(qoOfficeTable.getNameAndColor(office["OfficeId"].num()).name);
    ui->label("playerId")->show(info["PlayerId"].text());
    showStanding();
    showSwitches();
}

void qoSettingWnd::showStanding() {
    double exp = g_GameData["BaseInfo"]["Exp"].real(), need = qoPlayerUpgradeTable.getExpNeed(g_Self->getLevel());
    ui->digits("level")->show(g_Self->getLevel());
    ui->digits("vip")->show(g_Self->getVipLevel());
    // 300 of 1200 gives 0.25. A level that needs nothing more shows a full bar instead of dividing
    // by zero.
    ui->bar("exp")->show(need > 0 ? exp / need : 1);
    ui->label("expText")->show(std::to_string(int(exp)) + "/" + std::to_string(int(need)));
    ui->digits("power")->show(g_Self->getFightValue());
    Value server = g_Login.getCurServer(), legion = kLegionHandler->legionDetail["LegionBaseInfo"]["LegionName"];
    ui->label("server")->show(server ? server["ServerName"].text() : "无");
    // Needs both the membership and a name in the legion's details; if either is missing, he is
    // shown without a legion.
    ui->label("legion")->show(g_Self->hasLegion() && legion ? legion.text() : "空");
}

void qoSettingWnd::showSwitches() {
    for (auto& choice : switches) ui->node(choice.mark)->visible = choice.isOn();
}

// A picture that he has just taken is shown until his page is opened anew; nobody else sees it.
void qoSettingWnd::onFrameUpdate(double) {
    // The path is taken and emptied in one step, so each is looked at once. One that comes while
    // another tab is shown is dropped, not saved for later.
    std::string path = std::exchange(qoGlobalUtil::headPath, "");
    if (currTab != ESettingTab::Self || path.empty() || path == lastHeadPath) return;
    lastHeadPath = path;
    // The picture is kept and shown in one expression. If it can't be loaded, the old head stays,
    // and the same path isn't tried again.
    if (Picture own = Picture::load(path)) ui->image("head")->show(ownPicture = Texture::of(own));
}

// ---- The ways out

void qoSettingWnd::showRecords() {
    Value list = g_GameData["battleRecordList"];
    // Asks the server if there is no list yet or the flag says that one can be fetched; otherwise
    // the list at hand is shown at once.
    if (g_GameData["canGetBattleRecord"].flag() || !list) WS_Common_RecordList_Req();
    else showBattleRecord(list);
}

void qoSettingWnd::leave() {
    // Where there is a channel type, its own logout comes first, then the game's, and last the
    // report that he has left.
    if (!qoGlobalUtil::getChannelType().empty()) qoGlobalUtil::loginGame("tencent_out");
    WS_Login_Out_Req();
    qoChannelUtil_Report::submitRoleInfoByChannel(ESubRoleInfoType::E_EXIT_GAME);
}

void qoSettingWnd::refreshSocial() {
    static constexpr struct {
        int type;
        const char* link;
    } places[] = {{ESocialType::WeiXin, "weixin"}, {ESocialType::QQ, "qq"}, {ESocialType::QQ2, "qq2"}};
    // places is static, so the handlers can use it without capturing it and need only the row's
    // index.
    ui->rows("social")->fill(int(std::size(places)), [](const Layout& row, int i) {
        auto look = qoIconHelper::getSetSocialIconDesc(places[i].type);
        row.image("icon")->show(look.icon);
        row.label("text")->show(look.description);
        row.onTap("care", [i] {
            // The link is looked up at the tap and not when the row is filled, so settings that
            // arrive later still count; an empty one leads to a notice instead.
            std::string link = settings()["links"][places[i].link].text();
            if (link.empty()) notOpenYet();
            else qoGlobalUtil::GameCallSDKFunction("openurl", link);
        });
    });
}
