// The friends, in six tabs: gifts of stamina, interactions, applications, a search, recommendations, and who is shielded.
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/MessageBox.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/effects.h"
#include "client/ui/qoTabWnd.h"
#include "engine/EditBox.h"
#include "features/chat/qoChatHandler.h"
#include "goodwill.h"
#include "msg_Friends.h"
#include "profile.h"
#include "qoFriendHandler.h"
#include "rules/common/trimmed.h"
#include "rules/friends/friendRules.h"
#include <fmt/core.h>
#include <optional>
#include <set>

// Draws everything from the handlers' data and keeps only the strangers applied to. doSelectTab
// asks for what its tab needs and then draws, while refresh draws without asking, so an answer can
// be shown by refresh without setting off another request.
class qoFriendWnd : public qoTabWnd {
public:
    void init() override;
    void refresh() override;
private:
    void doSelectTab() override;
    void refreshFriends();
    void refreshShields();
    void showFriend(const Layout& row, const Value& entry);
    void showInteraction(const Layout& row, const Value& entry);
    void showApplicant(const Layout& row, const Value& entry);
    void showStrangers(const char* rows, const Value& list);
    void askRecommendations();
    void onSearch();
    std::string wanted() const { return trimmed(ui->get<EditBox>("wanted")->text); }
    std::optional<Layout> ui;
    std::set<Uid> applied;  // to these of the strangers who are listed
};
static Window<qoFriendWnd> window("Friend", DarkAll | Outside, showFriendWnd);
void showFriendWnd() { window.show().selectTab(EFriendTab::FriendList); }
void hideFriendWnd() { window.hide(); }

// Tabs count from 1 and this array from 0, so a tab's rows are lists[currTab - 1] and the order
// here must follow the tabs. Each name also needs a node with "None" behind it: "friends" goes
// with "friendsNone".
static constexpr const char* lists[] = {"friends", "interactions", "applicants", "found", "recommended", "shielded"};  // by their tabs

void qoFriendWnd::init() {
    ui.emplace(load("xkbi/friend.xkbi"));
    for (std::string list : lists) ui->rows(list)->empty = ui->node(list + "None");
    ui->onTap("btnGiveAll", [] {
        // Asked at the tap, because the grey that refreshFriends puts on the button doesn't
        // disable it. A tap in vain gets the reason: either the day's giving is spent, or no
        // friend is left to give to.
        if (kFriendHandler->canGiveTili()) WS_Friends_GiveTiliAll_Req();
        else showBubble(kFriendHandler->isTiliSpent() ? "已达最大赠送次数" : "没有可以赠送体力的好友");
    });
    ui->onTap("btnGetAll", [] {
        if (kFriendHandler->canTakeTili()) WS_Friends_GetTiliAll_Req();
        else showBubble("没有可以领取的体力");
    });
    // Chooses the current tab again instead of merely redrawing it, so that a search or the
    // recommendations are asked for anew.
    ui->onTap("btnRefresh", [this] { doSelectTab(); });
    // The button and the edit box share one function, so finishing the input searches just as a
    // tap does.
    ui->onTap(
        "btnSearch", ui->get<EditBox>("wanted")->done = [this] {
            // After the bubble the tab is still chosen again: onSearch then drops the old finds
            // and sends nothing.
            if (wanted().empty()) showBubble("请输入玩家的名字");
            doSelectTab();
        });
    askAnew(gameDay, [this] {
        // Asks only while this tab is open and no answer is held, so recommendations already there
        // are not thrown away.
        if (currTab == EFriendTab::Tuijian && !kFriendHandler->FriendsRecommendAckData) askRecommendations();
    });
    initTab(*ui);
}

void qoFriendWnd::doSelectTab() {
    // Has to precede refresh, which works out the interactions' dot from this flag. Set later, the
    // dot would still show until the next drawing.
    if (currTab == EFriendTab::Jiaohu) kFriendHandler->firstInJhUI = true;
    if (currTab == EFriendTab::Add) onSearch();
    if (currTab == EFriendTab::Tuijian) askRecommendations();
    refresh();
    // Scrolls back to the top only when a tab is chosen. A plain refresh after an answer leaves
    // the player where he was in the list.
    ui->rows(lists[currTab - 1])->scrollTo({});
}

void qoFriendWnd::refresh() {
    // Answers may come while the window is closed; the next choice of a tab draws it anyway.
    if (!isShow()) return;
    Value data = kFriendHandler->frienddata;
    ui->digits("count")->show(fmt::format("{}/{}", data["FriendsList"].size(), friendRules::mostFriends(g_Self->getVipLevel())));
    if (currTab == EFriendTab::FriendList) refreshFriends();
    if (currTab == EFriendTab::Jiaohu)
        ui->rows("interactions")->fill(kFriendHandler->getFriendJhList(), [this](auto& row, auto& entry) { showInteraction(row, entry); });
    if (currTab == EFriendTab::Request)
        ui->rows("applicants")->fill(data["FriendsApplyList"], [this](auto& row, auto& entry) { showApplicant(row, entry); });
    if (currTab == EFriendTab::Add) showStrangers("found", kFriendHandler->FriendsSearchAckData["SearchList"]);
    if (currTab == EFriendTab::Tuijian) showStrangers("recommended", kFriendHandler->FriendsRecommendAckData["RecommendList"]);
    if (currTab == EFriendTab::Shield) refreshShields();
    // The dots are set whichever tab is open, since they tell about the other tabs too.
    ui->get<Dot>("notifyTiliBtn")->show(kFriendHandler->hasFriendsTiliNotify());
    ui->get<Dot>("notifyJhBtn")->show(kFriendHandler->hasFriendsJhNotify());
    ui->get<Dot>("notifyApplyBtn")->show(kFriendHandler->hasFriendsApply());
}

// Hands back the id so that the rows' taps can keep just that and not the whole record.
static Uid showPlayer(const Layout& row, const Value& info) {
    row.get<profile::Plate>("who")->show(info);
    return info["PlayerId"].whole();
}

static void showLastSeen(const Layout& row, const Value& info) {
    row.label("seen")->show(profile::lastSeen(info));
    row.label("seen")->color(info["Online"].num() == 1 ? rgb(0x2F7D5B) : rgb(0x77716A));
}

// Switches the button off as well as greying it. Elsewhere in this window grey alone is used where
// a tap should still be answered.
static void spend(Button& button) {
    button.enabled = false;
    button.grey = Node::Yes;
}

static void spend(Button& button, std::string_view title) {
    button.titled(title);
    spend(button);
}

// ---- Friends

void qoFriendWnd::refreshFriends() {
    Value data = kFriendHandler->frienddata;
    ui->digits("deleted")->show(fmt::format("{}/{}", data["FriendsBaseInfo"]["DelCount"].num(), friendRules::DeletionsADay));
    ui->node("gifts")->visible = data["FriendsList"].size() > 0;
    // AsAbove takes back a grey set by an earlier drawing and leaves the look to the parent node.
    ui->node("btnGiveAll")->grey = kFriendHandler->canGiveTili() ? AsAbove : Yes;
    ui->node("btnGetAll")->grey = kFriendHandler->canTakeTili() ? AsAbove : Yes;
    ui->rows("friends")->fill(data["FriendsList"], [this](auto& row, auto& entry) { showFriend(row, entry); });
}

void qoFriendWnd::showFriend(const Layout& row, const Value& entry) {
    Value bond = entry["FriendsBaseData"];
    Uid id = showPlayer(row, entry["PlayerBaseInfo"]);
    showLastSeen(row, entry["PlayerBaseInfo"]);
    row.image("goodwill")->show(goodwillIcon(bond["Level"].num()));
    row.node("btnGet")->visible = bond["GetTili"].num() != EGiftState::None;
    // Comes before the calls of spend, whose grey must win. With giving left but this friend
    // already served, the button gets AsAbove here and is then greyed and disabled below.
    row.node("btnGive")->grey = kFriendHandler->isTiliSpent() ? Yes : AsAbove;
    if (bond["GetTili"].num() == EGiftState::Taken) spend(*row.button("btnGet"), "已领取");
    if (bond["GiveTili"].num() == 1) spend(*row.button("btnGive"), "已赠送");
    row.onTap("btnGet", [id] { WS_Friends_GetTili_Req(id); });
    row.onTap("btnGive", [id] {
        // Checked again at the tap, since the limit may have been reached after the row was drawn.
        if (kFriendHandler->isTiliSpent()) showBubble("已达最大赠送次数");
        else WS_Friends_GiveTili_Req(id);
    });
    row.onTap("open", [this, entry] {
        showFriendInfo(entry);
        giveWay();
    });
}

void qoFriendWnd::showInteraction(const Layout& row, const Value& entry) {
    showPlayer(row, entry["PlayerBaseInfo"]);
    showGoodwill(row, entry);
    auto button = row.button("btnMeet");
    // The button is greyed but keeps its tap: the interactions window still opens, with the log
    // and the notice that it's done.
    if (hasMetToday(entry)) {
        button->titled("已互动");
        button->grey = Yes;
    }
    button->tap = [this, entry] {
        showFriendJiohuWnd(entry);
        giveWay();
    };
}

// ---- Others

void qoFriendWnd::showApplicant(const Layout& row, const Value& entry) {
    Uid id = showPlayer(row, entry["PlayerBaseInfo"]);
    row.label("since")->show(profile::timeAgo(entry["ApplyTm"]));
    row.node("btnAgree")->grey = kFriendHandler->isFull() ? Yes : AsAbove;
    row.onTap("btnAgree", [id] { WS_Friends_ApplyPass_Req(id); });
    row.onTap("btnRefuse", [this, id] { g_MessageBox.showYesNo("确定拒绝好友申请吗?", {this, [id] { WS_Friends_ApplyRefuse_Req(id); }}); });
}

void qoFriendWnd::showStrangers(const char* rows, const Value& list) {
    // A request clears the old answer, so until the new one comes there is no list. The rows are
    // then left alone, and the text for an empty list doesn't flash up in between.
    if (!list.isList()) return;
    ui->rows(rows)->fill(list, [this](const Layout& row, const Value& info) {
        // Here the entry is itself the player's record, not wrapped in PlayerBaseInfo as friends
        // and applicants are.
        Uid id = showPlayer(row, info);
        showLastSeen(row, info);
        row.digits("power")->show(info["FV"].real());
        row.node("btnAdd")->grey = kFriendHandler->isFull() ? Yes : AsAbove;
        // Friendship is tested first, so somebody who has accepted in the meantime shows as added
        // and not merely as applied to.
        if (kFriendHandler->getFriendInfoById(id)) spend(*row.button("btnAdd"), "已添加");
        else if (applied.contains(id)) spend(*row.button("btnAdd"));
        row.onTap("btnAdd", [this, id, button = row.button("btnAdd").get()] {
            // Remembered as well as shown on the button, because a later refresh fills the rows
            // again and has only this set to know it by.
            applied.insert(id);
            spend(*button);
            WS_Friends_Apply_Req(id);
        });
    });
}

void qoFriendWnd::askRecommendations() {
    // One set serves both the search and the recommendations. That suffices because choosing
    // either tab asks anew and starts with nobody applied to.
    applied.clear();
    kFriendHandler->FriendsRecommendAckData = {};
    WS_Friends_Recommend_Req();
}

void qoFriendWnd::onSearch() {
    applied.clear();
    kFriendHandler->FriendsSearchAckData = {};
    // The old finds are dropped even when the name is empty, but then no request goes out.
    if (std::string name = wanted(); !name.empty()) WS_Friends_Search_Req(name);
}

void qoFriendWnd::refreshShields() {
    ui->rows("shielded")->fill(kChatHandler->getShielding(), [this](const Layout& row, const Value& shield) {
        // The chat's records spell their keys differently, headId and level, so a small record
        // with the names that Head reads is made here.
        row.get<profile::Head>("head")->show({{"HeadId", shield["headId"]}, {"Level", shield["level"]}});
        row.label("name")->show(shield["name"].text());
        row.onTap("btnUnshield", [this, id = shield["playId"].whole()] {
            g_MessageBox.showYesNo("确定解除屏蔽吗？", {this, [this, id] {
                                                            kChatHandler->delShielding(id);
                                                            // The list comes from the chat handler and not from
                                                            // friend data, so it is redrawn right here after the
                                                            // removal.
                                                            refreshShields();
                                                        }});
        });
    });
}
