// The legion's hall: its members, those who ask to become one, and what has happened. Also who may join, and the other logs.
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "features/chat/chat.h"
#include "features/chat/msg_Chat.h"
#include "features/chat/qoChatHandler.h"
#include "features/friends/profile.h"
#include "features/profile/player.h"
#include "features/rank/standings.h"
#include "qoLegionWnd.h"
#include <algorithm>
#include <fmt/core.h>

using namespace qoLegionHelp;

// Draws the legion's hall from lists held in kLegionHandler and asks the server just for the one
// that the current tab shows. Choosing a tab sends its request and draws at once what is already
// held; refresh later draws the same tab again. Two smaller windows follow. One edits the terms of
// joining in its own fields and sends them together when confirmed, and the other lists whatever
// log entries its caller hands over, worded according to their kind.
class qoLegionMemberWnd : public qoLegionWnd {
public:
    void init() override;
    void refresh() override;
private:
    void doSelectTab() override;
    void askForMembers();
    void askForList();
};

static Window<qoLegionMemberWnd> window("LegionMember", FullScreen, showLegionMemberWnd);
void showLegionMemberWnd() { window.show().selectTab(ELegionTab::LegionInfo); }

// ---- Rows

static void showPlayer(const Layout& row, const Value& player) {
    showPlayerCard(row, player);
    row.label("seen")->show(profile::lastSeen(player));
}

static void showMember(const Layout& row, const Value& member) {
    Uid id = member["PlayerBaseInfo"]["PlayerId"].whole();
    bool own = id == g_Self->getPlayerId();
    showPlayer(row, member["PlayerBaseInfo"]);
    // This overwrites the card drawn just above, so it must come second. The time last seen still
    // comes from the list's entry.
    if (own) showPlayerCard(row, ownPlayerCard());  // he may have risen since
    ELegionOffice office = kLegionHandler->getOfficeById(id);
    setOfficeTexture(*row.image("post"), office);
    row.node("post")->grey = office == ELegionOffice::Member ? Node::Yes : Node::AsAbove;
    row.digits("donate")->show(member["MemberBaseInfo"]["Donate"].num());
    row.button("info")->selected = own;
    if (!own) row.onTap("info", [member] { showLegionMemInfo(member); });
}

static void showApplicant(const Layout& row, const Value& player) {
    showPlayer(row, player);
    Value legion = kLegionHandler->baseInfo();
    bool decides = kLegionHandler->myOffice() != ELegionOffice::Member;  // the others see the buttons, and are told so
    // A legion with 30 of 30 places taken has no room, so accepting is grey while refusing stays
    // open to an officer.
    bool hasRoom = legion["MemberCount"].num() < legion["MaxMemberCount"].num();
    row.node("yes")->grey = decides && hasRoom ? Node::AsAbove : Node::Yes;
    row.node("no")->grey = decides ? Node::AsAbove : Node::Yes;
    row.onTap("yes", [id = player["PlayerId"].whole()] { WS_LegionManage_ApplyPass_Req(id); });
    row.onTap("no", [id = player["PlayerId"].whole()] { WS_LegionManage_ApplyRefuse_Req(id); });
}

static void showLogLine(const Layout& row, const std::string& time, const std::string& text) {
    auto when = row.label("time"), what = row.label("text");
    when->show(time);
    what->show(text);
    // The text moves to follow the time: a time at x 20 and 60 wide puts it at 90, and an empty
    // time puts it at 20. The width is read after show, because it depends on the time just set.
    what->x = when->x + (time.empty() ? 0 : when->width + 10);
}

static void showEvent(const Layout& row, const Value& entry) { showLogLine(row, getLogTime(entry), getLogDesc(entry)); }

// ---- What officers do

static void onChange() {
    if (kLegionHandler->myOffice() == ELegionOffice::Member) return showBubble("只有军团长和军师可以更改军团名");
    double wait = legionSettings()["nameChange"]["cdHour"].real() * 3600;
    // LastTm is when the name last changed, in server time. With cdHour at 24 the wait is 86400
    // seconds, and a change made 3600 seconds ago leaves 82800. The min keeps the result from
    // exceeding the full wait if LastTm lies ahead of the server's clock.
    double left = std::min(wait, wait - (kTimeHandler->getServerTime() - kLegionHandler->baseInfo()["ChangeName"]["LastTm"].real()));
    if (left > 0) return showLegionJoinCdClearWnd(int(left) - 1, LegionWait::Rename);
    showChangeName(EChangeBaseInfoType::E_LEGION);
}

static Value applicants() { return kLegionHandler->LegionGetApplyAckData["LegionApply"]; }

static void onRecruit() {
    // The channel's own waiting time is tested first, so the message of success is not shown for a
    // call that comes too soon.
    if (!kChatHandler->isCdEnd(EChatType::EWorld)) return showBubble("发言频繁");
    recruitInChat(kLegionHandler->getLegionName());
    showBubble("招募信息发送成功");
}

// ---- The window

static bool mustHandOver() {  // before he leaves the others
    // A leader who is the only member may go, since nobody is left to take over. The quit button's
    // colour and its tap both rely on this test, so they agree.
    return kLegionHandler->myOffice() == ELegionOffice::Leader && kLegionHandler->baseInfo()["MemberCount"].num() > 1;
}

void qoLegionMemberWnd::init() {
    arrange("xkbi/legion_have_join.xkbi");
    auto members = [] {
        Value legion = kLegionHandler->legionDetail;
        // The three are put into one list so that a change in any of them asks for the members
        // again.
        return Value::list({kLegionHandler->baseInfo()["MemberCount"], legion["LegionTech"], legion["DonateBaseInfo"]});
    };
    askAnew(members, [this] { askForMembers(); });
    // A new day renews the list of whichever tab is open, while the watch above concerns the
    // members' tab alone.
    askAnew(gameDay, [this] { askForList(); });  // its people have invested
    ui->onTap("rename", onChange);
    ui->onTap("quit", [] {
        if (mustHandOver()) showBubble("请先把军团长之位让给别人");
        else showLegionJoinCdClearWnd(0, LegionWait::Quit);
    });
    ui->onTap("limits", showLegionLimitSetWnd);
    ui->onTap("recruit", onRecruit);
    ui->onTap("refuseAll", [] {
        // The id 0 stands in the place of a single applicant's and refuses them all. With no
        // applicants, no request is sent.
        if (applicants().size()) WS_LegionManage_ApplyRefuse_Req(0);
        else showBubble("暂时没有人申请加入");
    });
    ui->rows("applicants")->empty = ui->node("nobody");
    initTab(*ui);
}

void qoLegionMemberWnd::askForMembers() {  // somebody has come, gone or donated
    if (currTab == ELegionTab::LegionInfo) WS_Legion_GetMembers_Req();
}

void qoLegionMemberWnd::doSelectTab() {
    // A tab selected while the window is hidden neither sends a request nor draws; its list is
    // fetched when a tab is selected with the window open.
    if (!isShow()) return;
    askForList();
    refresh();
}

void qoLegionMemberWnd::askForList() {
    // Any tab other than the first two counts as the log, here and in refresh, so a fourth tab
    // would need a branch in both.
    if (currTab == ELegionTab::LegionInfo) WS_Legion_GetMembers_Req();
    else if (currTab == ELegionTab::LegionShenHe) WS_Legion_GetApply_Req();
    else WS_Legion_GetLog_Req();
}

void qoLegionMemberWnd::refresh() {
    Value legion = kLegionHandler->baseInfo();
    bool officer = kLegionHandler->myOffice() != ELegionOffice::Member;
    showLegion(*ui, legion);
    ui->digits("power")->show(legion["FV"].real());
    ui->label("count")->show(outOf(legion["MemberCount"].num(), legion["MaxMemberCount"].num()));
    // The level is named only where no approval is needed: a Confirm of 1 shows just that one must
    // apply, even if LimitLvl is set too.
    ui->label("admits")->show(legion["Confirm"].num() == 1 ? "需要申请" : fmt::format("{}级以上", legion["LimitLvl"].num()));
    ui->label("signature")->show(legion["Signature"].text());
    ui->node("rename")->grey = officer ? AsAbove : Yes;
    ui->node("quit")->grey = mustHandOver() ? Yes : AsAbove;
    ui->node("officers")->visible = officer;
    ui->node("refuseAll")->grey = applicants().size() ? AsAbove : Yes;
    // Only the open tab's rows are filled. The others may be out of date until their tab is
    // chosen, which draws them again.
    if (currTab == ELegionTab::LegionInfo) ui->rows("members")->fill(kLegionHandler->legionMemberDetail["MemberList"], showMember);
    else if (currTab == ELegionTab::LegionShenHe) ui->rows("applicants")->fill(applicants(), showApplicant);
    else ui->rows("log")->fill(kLegionHandler->LegionGetLogAckData["LogList"], showEvent);
}

// ---- Who may join

class qoLegionLimitedWnd : public qoLegionWnd {
public:
    void init() override;
    void present();
private:
    void setType(int index) {
        // The field takes the value that getLimitedType gives back, not the index asked for, so
        // the steps can pass index - 1 or + 1 without a test of their own.
        typeindex = showLimit("type", getLimitedType(index));
        ui->node("previousType")->grey = typeindex > 1 ? AsAbove : Yes;
        ui->node("nextType")->grey = typeindex > 1 ? Yes : AsAbove;
    }
    void setLevel(int level) { levelLimited = showLimit("level", getLimitedLevel(level)); }
    // Text and value come from the same Limit, so what the label says and what is later sent
    // cannot drift apart.
    int showLimit(const char* label, const Limit& limit) {
        ui->label(label)->show(limit.text);
        return limit.value;
    }
    // These starting values count only when present finds no legion data; after that the last ones
    // shown are kept.
    int typeindex = 1, levelLimited = 20;
};

static Window<qoLegionLimitedWnd> limits("LegionLimitSet", Dark | Outside, showLegionLimitSetWnd);
void showLegionLimitSetWnd() { limits.show().present(); }

void qoLegionLimitedWnd::init() {
    arrange("xkbi/legionlimitset.xkbi");
    forOfficers();
    ui->onTap("previousType", [this] { setType(typeindex - 1); });
    ui->onTap("nextType", [this] { setType(typeindex + 1); });
    for (auto [name, step] : {std::pair("lower", -1), {"higher", 1}}) {
        auto button = ui->button(name);
        // A tap and a hold share one action. The step is copied into by, since each lambda runs
        // long after the loop has ended.
        button->tap = button->hold = [this, by = step] { setLevel(levelLimited + by); };
        button->again = 0.08f;
    }
    // Type 2 means that approval is needed, type 1 that it is not.
    ui->onTap("sure", [this] { WS_LegionManage_JoinSet_Req(levelLimited, typeindex == 2); });
    // The window closes on the answer rather than on the tap, so the chosen terms stay in view
    // until the server has replied.
    on(Event_LegionLimitSetAck, [this] { hide(); });
}

void qoLegionLimitedWnd::present() {
    Value legion = kLegionHandler->baseInfo();
    // The flag adds 0 or 1 to give type 1 or 2, the reverse of the test made when sending.
    setType(legion ? 1 + legion["Confirm"].flag() : typeindex);
    setLevel(legion ? legion["LimitLvl"].num() : levelLimited);
}

// ---- The logs of the dinner, the blessings and the war

class qoLegionPartyLogWnd : public qoLegionWnd {
public:
    void init() override {
        arrange("xkbi/legionpartylog.xkbi");
        ui->rows("log")->empty = ui->node("nothing");
    }
    void list(const Value& entries, ELegionPartLogType kind);
};

static Window<qoLegionPartyLogWnd> logs("LegionLog", Dark | Outside);
void showLegionLog(const Value& logList, ELegionPartLogType kind) { logs.show().list(logList, kind); }

// A time that equals its own numeric value is a number and gets formatted as a time of day;
// anything else is taken as ready text and shown unchanged.
static std::string warTime(const Value& time) { return time == Value(time.real()) ? timeOfDayText(time) : time.text(); }

void qoLegionPartyLogWnd::list(const Value& entries, ELegionPartLogType kind) {
    ui->label("title")->show(kind == ELegionPartLogType::Party ? "宴会日志" : kind == ELegionPartLogType::Bless ? "祈福日志" : "日志");
    ui->rows("log")->fill(entries, [kind](const Layout& row, const Value& entry) {
        if (kind == ELegionPartLogType::Party) showLogLine(row, getLogTime(entry), getPartyLogDesc(entry));
        else if (kind == ELegionPartLogType::Bless) showLogLine(row, "", getBlessLogDesc(entry));
        else showLogLine(row, warTime(entry["LogTm"]), entry["Log"].text());
    });
    // The same window serves every log, so it may still be scrolled down from the one before.
    ui->rows("log")->showRow(0);
}
