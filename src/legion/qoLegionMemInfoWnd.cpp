// Another member: his card with his line-up, and what the leader may do with him.
#include "qoLegionWnd.h"
#include "core/constants.h"
#include "core/texts.h"
#include "friends/msg_Friends.h"
#include "lineup/lineup.h"
#include "online/msg_Sync.h"
#include "player/qoTimeHandler.h"
#include "ui/MessageBox.h"
#include "ui/qoItem.h"
#include <fmt/core.h>

using Office = ELegionOffice;

// The id is what requests and answers are matched by, in both windows.
static int idOf(const Value& member) { return member["PlayerBaseInfo"]["PlayerId"].num(); }
static Value sampleMember() {                        // for tools
    // Borrows the id of the legion's first adviser, so the line-up request has an id to ask for
    // when the window is opened without a member.
    return {{"PlayerBaseInfo", {{"PlayerId", kLegionHandler->legionDetail["ManagerInfo"]["Adviser"][0].num()}, {"RoleName", "燕人张翼德"}, {"HeadId", 2004}, {"Level", 60}}}};
}

class qoLegionMemInfoWnd : public qoLegionWnd {
public:
    void init() override;
    void present(const Value& member);
private:
    void showHeroes();
    void onChanlenge();
    // Both change together in present, so that a line-up never stands beside another member's
    // name.
    Value data, formation;                           // formation: his own, once it has come
};

static Window<qoLegionMemInfoWnd> card{"LegionMemInfo", Dark | Outside, [] { showLegionMemInfo(sampleMember()); }};
void showLegionMemInfo(const Value& member) { card.show().present(member); }

void qoLegionMemInfoWnd::init() {
    arrange("xkbi/legionmeminfo.xkbi");
    ui->onTap("challenge", [this] { onChanlenge(); });
    ui->onTap("befriend", [this] { WS_Friends_Apply_Req(idOf(data)); });
    // The card closes first, and the office window opens with the same record.
    ui->onTap("manage", [this] { hide(), showLegionMemMgr(data); });
    on(Event_LegionMemBaseFormationAck, [this] {
        // The answer lands in a shared place and may belong to a member whose card was open
        // before. Only the one with the id now on the card is taken.
        if (PlayerFormationInfo["PlayerTipsInfo"]["PlayerId"].num() == idOf(data)) formation = PlayerFormationInfo, showHeroes();
    });
}

void qoLegionMemInfoWnd::present(const Value& member) {
    // The old line-up goes before the new one is asked for; until the answer comes the cells are
    // empty and a challenge does nothing.
    data = member, formation = {};
    WS_Player_Formation_Req(idOf(data), Event_LegionMemBaseFormationAck);
    qoLegionHelp::showPlayer(*ui, data["PlayerBaseInfo"]);
    ui->digits("power")->show(data["PlayerBaseInfo"]["FV"].real());
    ui->digits("donate")->show(kLegionHandler->getDonateValue(idOf(data)));
    auto manage = ui->button("manage");
    // Only the leader gets a working button; for others it is grey and dead.
    manage->enabled = kLegionHandler->myOffice() == Office::Leader;
    manage->grey = manage->enabled ? AsAbove : Yes;
    showHeroes();
}

void qoLegionMemInfoWnd::showHeroes() {
    for (int i = 0; i < MAX_FIGHT_CELL; i++) {
        auto cell = ui->get<qoItem>(fmt::format("hero{}", i + 1));
        // Nodes count from 1 and the list from 0. An empty formation hides all the cells, which is
        // how present clears them.
        cell->visible = bool(formation["HeroList"][i]);
        if (cell->visible) cell->refreshHero(formation["HeroList"][i]);
    }
}

void qoLegionMemInfoWnd::onChanlenge() {
    // The fight needs his line-up, so a tap before it has come is ignored.
    if (!formation) return;
    // The legion's windows are closed before the line-up screen opens.
    hideLegionWnds();
    showEmbattleLegionMem(formation);
}

// ---- His office

class qoLegionMemberManage : public qoLegionWnd {
public:
    void init() override;
    void present(const Value& member);
    // Renews the countdown of the wait before the leader may change.
    void onSecond() override;
private:
    void onSel(Office chosen);
    void onConfirm();
    void onKickOut();
    std::string who() const { return data["PlayerBaseInfo"]["RoleName"].text(); }
    Value data;
    // What is picked but not yet confirmed; it is not the office he holds.
    Office office = Office::Member;
};

static Window<qoLegionMemberManage> manage{"LegionMemMgr", Dark | Outside, [] { showLegionMemMgr(sampleMember()); }};
void showLegionMemMgr(const Value& member) { manage.show().present(member); }

// Each name is that of a button, and with "Chosen" added that of the mark which shows the pick.
static constexpr std::pair<const char*, int> offices[] = {{"leader", Office::Leader}, {"adviser", Office::Adviser}, {"member", Office::Member}};

void qoLegionMemberManage::init() {
    arrange("xkbi/legion_member_manage.xkbi");
    // Holding a reference to the option is fine because the table is static and outlives the
    // window.
    for (auto& option : offices) ui->onTap(option.first, [this, &option] { onSel(option.second); });
    ui->onTap("sure", [this] { onConfirm(); });
    ui->onTap("kick", [this] { onKickOut(); });
}

void qoLegionMemberManage::present(const Value& member) {
    // An empty member keeps the one from before.
    if (member) data = member;
    qoLegionHelp::showPlayer(*ui, data["PlayerBaseInfo"]);
    // Each opening starts with the plain member picked, whatever he is now, so an earlier pick
    // can't be confirmed by mistake.
    onSel(Office::Member);
    // Called at once, so the countdown doesn't wait for the next second to appear.
    onSecond();
}

void qoLegionMemberManage::onSecond() {
    // LeaderChangeCD is a moment on the server's clock, not a duration; once it has passed the
    // label is empty.
    double left = kLegionHandler->legionDetail["ManagerInfo"]["LeaderChangeCD"].real() - kTimeHandler->getServerTime();
    ui->label("wait")->show(left > 0 ? "(倒计时:" + SprintfHHMMSSNo24(left) + ")" : "");
}

void qoLegionMemberManage::onSel(Office chosen) {
    office = chosen;
    for (auto& [name, one] : offices) ui->button(name)->selected = ui->node(std::string(name) + "Chosen")->visible = one == chosen;
}

void qoLegionMemberManage::onConfirm() {
    int id = idOf(data);
    // Giving him the office he already has sends nothing and leaves the window open. Leader is
    // left out of this test and goes on to the question below.
    if (office != Office::Leader && office == kLegionHandler->getOfficeById(id)) return showBubble(office == Office::Adviser ? "已经是军师" : "已经是普通成员");
    hide();
    if (office != Office::Leader) return WS_LegionManage_OfficeSet_Req(id, office);
    // Making him leader costs the player his own office, so it alone is asked about first. The id
    // is copied, so the answer still concerns him if the window has moved on to another member.
    g_MessageBox.showYesNo("确定将" + who() + "提升位军团长?同时自己将成为普通成员", {this, [id] { WS_LegionManage_OfficeSet_Req(id, Office::Leader); }});
}

void qoLegionMemberManage::onKickOut() {
    // The id is taken when the question is put. The window closes only on a yes, so after a no he
    // is still there.
    g_MessageBox.showYesNo("确定要把" + who() + "踢出军团吗?", {this, [this, id = idOf(data)] { hide(), WS_LegionManage_Kick_Req(id); }});
}
