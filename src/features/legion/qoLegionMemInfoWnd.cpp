// Another member: his card with his line-up, and what the leader may do with him.
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/offer.h"
#include "features/friends/PlayerCard.h"
#include "features/friends/msg_Friends.h"
#include "features/friends/profile.h"
#include "features/friends/qoFriendHandler.h"
#include "features/lineup/embattle.h"
#include "features/rank/standings.h"
#include "qoLegionWnd.h"
#include "rules/common/texts.h"
#include <fmt/core.h>

using Office = ELegionOffice;

// Shows one member's card and, in a second window, lets the leader give him another office or
// expel him. Each window keeps its own copy of the member and looks him up again by id in
// kLegionHandler when it refreshes, so the copy stays current while he belongs to the legion. The
// card passes its copy on to the managing window. There a choice of office is only marked until it
// is confirmed, and handing over the lead or expelling him asks once more before the request goes
// out.
static Uid idOf(const Value& member) { return member["PlayerBaseInfo"]["PlayerId"].whole(); }

class qoLegionMemInfoWnd : public PlayerCard {
public:
    void init() override;
    void present(const Value& member) {
        // The assignment inside the argument fills data first, so the managing window has a member
        // to receive even if refresh no longer finds him.
        introduce((data = member)["PlayerBaseInfo"]);
        refresh();
    }
    void refresh() override;
private:
    void onChanlenge();
    Value data;
};
static Window<qoLegionMemInfoWnd> card("LegionMemInfo", Dark | Outside);
void showLegionMemInfo(const Value& member) { card.show().present(member); }

void qoLegionMemInfoWnd::init() {
    arrange(Event_LegionMemBaseFormationAck,
            {{"btnManage",
              [this] {
                  hide();
                  showLegionMemMgr(data);
              }},
             {"btnAdd", [this] { WS_Friends_Apply_Req(playerId()); }},
             {"btnFight", [this] { onChanlenge(); }}});
    ui->node("donor")->visible = true;
}

void qoLegionMemInfoWnd::refresh() {
    if (!g_Self->hasLegion()) return hide();
    Value member = kLegionHandler->getMember(playerId());
    // Both copies are replaced before the base class draws the card. If he is no longer found, the
    // old ones stay and the card remains readable, but managing is switched off below.
    if (member) info = (data = member)["PlayerBaseInfo"];
    PlayerCard::refresh();
    ui->digits("donate")->show(kLegionHandler->getDonateValue(playerId()));
    auto manage = ui->button("btnManage");
    manage->enabled = member && kLegionHandler->myOffice() == Office::Leader;
    manage->grey = manage->enabled ? AsAbove : Yes;
    ui->node("btnAdd")->grey = kFriendHandler->isFull() || kFriendHandler->getFriendInfoById(playerId()) ? Yes : AsAbove;
}

static void showEmbattleLegionMem(const Value& player) { embattle(sparring(player, WS_Friends_FightStart_Req, showLegionSceneWnd)); }

void qoLegionMemInfoWnd::onChanlenge() {
    // Without a line-up nothing is hidden and the player stays on the card. Otherwise the card and
    // the legion windows make way for the battle preparation, which is given showLegionSceneWnd
    // along with the request to fight.
    if (!hasLineUp()) return;
    hide();
    hideLegionWnds();
    showEmbattleLegionMem(formation);
}

// ---- His office

class qoLegionMemberManage : public qoLegionWnd {
public:
    void init() override;
    void present(const Value& member);
    void refresh() override;
private:
    void showMember(const Value& member);
    void showOffer();
    void onSel(Office chosen);
    void onConfirm();
    void onKickOut();
    std::string who() const { return profile::nameInMarkup(data["PlayerBaseInfo"]["RoleName"]); }
    Value data;
    // The office picked in the window, not the one he holds; present sets it back to Member for
    // each new showing.
    Office office = Office::Member;
};

static Window<qoLegionMemberManage> manage("LegionMemMgr", Dark | Outside);
void showLegionMemMgr(const Value& member) { manage.show().present(member); }

static constexpr std::pair<const char*, int> offices[] = {
    {"leader", Office::Leader}, {"adviser", Office::Adviser}, {"member", Office::Member}};

void qoLegionMemberManage::init() {
    arrange("xkbi/legion_member_manage.xkbi");
    forOfficers();
    // The lambda keeps a reference into offices, which works because that table is static and
    // outlives the window. A local table would leave it dangling.
    for (auto& option : offices) ui->onTap(option.first, [this, &option] { onSel(option.second); });
    ui->onTap("sure", [this] { onConfirm(); });
    ui->onTap("kick", [this] { onKickOut(); });
    askAnew([] { return kLegionHandler->baseInfo()["MemberCount"]; }, WS_Legion_GetMembers_Req);
}

void qoLegionMemberManage::present(const Value& member) {
    // The member has to be stored first, since onSel goes on to showOffer, which reads his id from
    // data.
    showMember(member);
    onSel(Office::Member);
}

void qoLegionMemberManage::showMember(const Value& member) {
    data = member;
    showPlayerCard(*ui, data["PlayerBaseInfo"]);
}

void qoLegionMemberManage::refresh() {
    // Unlike present, this leaves the chosen office alone, so an update does not undo the player's
    // pick. If the member is gone, the last copy serves for drawing until the window hides at the
    // end.
    Value member = kLegionHandler->getMember(idOf(data));
    if (member) showMember(member);
    showOffer();
    qoLegionWnd::refresh();
    if (!member) hide();  // he has just left
}

void qoLegionMemberManage::showOffer() {
    Value managers = kLegionHandler->managers();
    double left = managers["LeaderChangeCD"].real() - kTimeHandler->getServerTime();
    // Each office has its own condition: the lead needs its waiting time to be over, an adviser
    // needs a free place, and plain membership needs nothing. With LeaderChangeCD at 5000 and the
    // server at 4400, 600 seconds remain, which holds back the lead but not the other two.
    bool free = office == Office::Leader ? left <= 0 : office != Office::Adviser || managers["Adviser"].size() < MostAdvisers;
    ui->label("wait")->show(left > 0 ? "(倒计时:" + SprintfHHMMSSNo24(left) + ")" : "");
    ui->node("sure")->grey = free && office != kLegionHandler->getOfficeById(idOf(data)) ? AsAbove : Yes;
}

void qoLegionMemberManage::onSel(Office chosen) {
    office = chosen;
    for (auto& [name, one] : offices) ui->button(name)->selected = ui->node(std::string(name) + "Chosen")->visible = one == chosen;
    showOffer();
}

static void askAsLeader(const std::string& question, const Call& yes) {  // it goes when he leads no more
    askToPay([question] { return kLegionHandler->myOffice() == Office::Leader ? question : ""; }, yes);
}

void qoLegionMemberManage::onConfirm() {
    Uid id = idOf(data);
    // Choosing an office he already holds ends in a bubble and leaves the window open. The lead is
    // left out of this test and goes on to the question below.
    if (office != Office::Leader && office == kLegionHandler->getOfficeById(id))
        return showBubble(office == Office::Adviser ? "已经是军师" : "已经是普通成员");
    hide();
    // The lower offices are set at once; only the lead needs a question, because the player gives
    // up his own office with it.
    if (office != Office::Leader) return WS_LegionManage_OfficeSet_Req(id, office);
    askAsLeader("确定将" + who() + "提升位军团长?同时自己将成为普通成员",
                {this, [id] { WS_LegionManage_OfficeSet_Req(id, Office::Leader); }});
}

void qoLegionMemberManage::onKickOut() {
    // The id is copied when the question is asked, so the answer still concerns the same member if
    // data changes in the meantime.
    askAsLeader("确定要把" + who() + "踢出军团吗?", {this, [this, id = idOf(data)] {
                                                         hide();
                                                         WS_LegionManage_Kick_Req(id);
                                                     }});
}
