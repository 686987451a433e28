// For a player without a legion: those that there are, founding his own, and looking for one by its name.
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/player/qoWealthHandler.h"
#include "client/ui/bubble.h"
#include "client/ui/qoIconHelper.h"
#include "engine/EditBox.h"
#include "features/items/needs.h"
#include "features/rank/standings.h"
#include "qoLegionWnd.h"
#include "rules/common/constants.h"
#include "rules/common/filter.h"
#include "rules/common/texts.h"
#include "rules/common/trimmed.h"
#include <fmt/core.h>

// Offers a player without a legion three ways to one: a paged list, founding his own, and a search
// by name. The lists, the current page and the picked badge come from kLegionHandler; taps send
// requests, and refresh draws the open tab from what is held there. Applying, joining quickly and
// founding each pass through mayJoin, so one waiting time governs them all. Once he belongs to a
// legion, showJoinedLegion clears these windows and opens the legion's scene.
class qoLegionNoWnd : public qoLegionWnd {
public:
    void init() override;
    void present();
    void refresh() override;
private:
    void doSelectTab() override;
    void turnPage(int by);
    void showList();
    void showFoundation();
    void onCreate();
    void onSearch();
    std::string sought() const { return trimmed(ui->get<EditBox>("sought")->text); }
    int selHeadId = 0;  // the badge for his own
};

static Window<qoLegionNoWnd> window("LegionNo", FullScreen, showLegionNoWnd);
void showLegionNoWnd() { window.show().present(); }
void showJoinedLegion() {
    hideLegionWnds();  // he may be picking a badge for his own
    showLegionSceneWnd();
}
void endLegionSearch() {
    auto* search = window.shown();
    // If this window is not open there is no search to end, and whatever else is on screen stays.
    if (!search) return;
    if (search->covered) hideLegionWnds();  // he has gone on to a shop or a fight, and is left there
    else showJoinedLegion();
}

static int secondsToWait() { return legionInfo()["LeftTm"].num(); }

// Asking has a side effect: while time remains, it opens the window with the countdown. Call it
// last, after the other conditions, or the player is shown a wait for something he could not do
// anyway.
static bool mayJoin() {  // or he is told how long he must wait
    if (secondsToWait() > 0) showLegionJoinCdClearWnd(secondsToWait(), LegionWait::Join);
    return secondsToWait() <= 0;
}

static std::string obstacleTo(const Value& legion) {  // "" when he may ask to join
    if (int level = legion["LimitLvl"].num(); g_Self->getLevel() < level) return fmt::format("角色等级未达到{}级", level);
    int places = legion["MaxMemberCount"].num();
    // A maximum of 0 is not taken as full, so only a known limit stops him: 30 of 30 does, 29 of
    // 30 does not.
    return places && legion["MemberCount"].num() >= places ? "该军团人数已满" : "";
}

static void showRow(const Layout& row, const Value& legion) {
    showStanding(row, legion);
    qoLegionHelp::showLegion(row, legion);
    row.label("members")->show(qoLegionHelp::outOf(legion["MemberCount"].num(), legion["MaxMemberCount"].num()));
    row.label("condition")->show(fmt::format("{}级以上{}", legion["LimitLvl"].num(), legion["Confirm"].num() == 1 ? "需申请" : ""));
    row.node("apply")->grey = obstacleTo(legion).empty() ? Node::AsAbove : Node::Yes;
    row.onTap("apply", [legion] {
        // The obstacle is worked out again at the tap, because the player's level may have risen
        // since the row was drawn.
        if (std::string obstacle = obstacleTo(legion); !obstacle.empty()) showBubble(obstacle);
        else if (mayJoin()) WS_Legion_Apply_Req(legion["LegionId"].whole());
    });
}

void qoLegionNoWnd::turnPage(int by) {
    int page = kLegionHandler->curPage + by;
    // From page 1 a step back gives 0 and nothing is sent. The current page is not changed here,
    // so the number shown stays with the old list for now.
    if (page < 1 || page > kLegionHandler->PageCountMax) return;
    WS_Legion_PageList_Req(page);
    ui->rows("legions")->showRow(0);
}

void qoLegionNoWnd::init() {
    arrange("xkbi/legion_have_nojoin.xkbi");
    ui->onTap("quick", [] {
        if (mayJoin()) WS_Legion_JoinQuick_Req();
    });
    ui->onTap("previous", [this] { turnPage(-1); });
    ui->onTap("next", [this] { turnPage(1); });
    ui->onTap("pickBadge", showLegionIconSelWnd);
    ui->onTap("create", [this] { onCreate(); });
    // The button and the edit box's own finish share this action. An empty name gets a hint here,
    // whereas onSearch passes over it in silence.
    ui->button("search")->tap = ui->get<EditBox>("sought")->done = [this] {
        if (sought().empty()) showBubble("请输入军团名字");
        else onSearch();
    };
    ui->rows("legions")->empty = ui->node("noLegion");
    ui->rows("found")->empty = ui->node("noneFound");
    initTab(*ui);

    // The page that he is on is asked for again, whereas present goes back to the first.
    askAnew(gameDay, [] { WS_Legion_PageList_Req(kLegionHandler->curPage); });  // legions rise over night
    on(Event_LegionIconSelBack, [this] {
        // The badge is taken over only on this event, so opening the picker does not by itself
        // change the choice.
        selHeadId = kLegionHandler->selIconId;
        refresh();
    });
}

void qoLegionNoWnd::present() {
    // The argument also resets the page, so each opening starts with the first one, whatever was
    // left from last time.
    WS_Legion_PageList_Req(kLegionHandler->curPage = 1);
    selectTab(ELegionTabNo::LegionJoin);
}

void qoLegionNoWnd::doSelectTab() {
    // Coming back to this tab repeats the search for the name still in the box. On a first visit
    // the box is empty and nothing is sent.
    if (currTab == ELegionTabNo::LegionSearch) onSearch();
    refresh();
}

void qoLegionNoWnd::refresh() {
    std::string wait = secondsToWait() > 0 ? "冷却时间:" + SprintfHHMMSS(secondsToWait()) : "";
    // The same text goes to all three tabs' labels, and an empty one clears them once the wait is
    // over.
    for (auto* label : {"wait", "waitToFound", "waitToApply"}) ui->label(label)->show(wait);
    if (currTab == ELegionTabNo::LegionJoin) return showList();
    if (currTab == ELegionTabNo::LegionCreate) return showFoundation();
    Value found = kLegionHandler->LegionSearchAckData["LegionList"];
    ui->rows("found")->fill(found ? found : Value::list(), showRow);  // before the first search the empty list tells how to begin one
}

// ---- Joining

void qoLegionNoWnd::showList() {
    ui->label("page")->show(qoLegionHelp::outOf(kLegionHandler->curPage, kLegionHandler->PageCountMax));
    ui->node("controls")->visible = kLegionHandler->getLegionList().size() > 0;
    ui->node("previous")->grey = kLegionHandler->curPage > 1 ? AsAbove : Yes;
    ui->node("next")->grey = kLegionHandler->curPage < kLegionHandler->PageCountMax ? AsAbove : Yes;
    ui->rows("legions")->fill(kLegionHandler->getLegionList(), showRow);
}

void qoLegionNoWnd::onSearch() {
    if (std::string name = sought(); !name.empty()) WS_Legion_Search_Req(name);
}

// ---- Founding

void qoLegionNoWnd::showFoundation() {
    // With no badge picked, selHeadId is 0: the sign for adding one shows and the image is
    // emptied.
    ui->node("add")->visible = selHeadId <= 0;
    ui->image("badge")->show(selHeadId > 0 ? qoIconHelper::getLegionIconPath(selHeadId) : "");
    showMoney(*ui->digits("price"), {ECommonAwardType::Diamond, 0, legionSettings()["createDiamond"].num()});
    ui->label("needs")->show(fmt::format("角色等级达到{}级", OPEN_LEGION_LEVEL));
}

void qoLegionNoWnd::onCreate() {
    auto typed = ui->get<EditBox>("newName");
    std::string name = trimmed(typed->text);
    if (g_Self->getLevel() < OPEN_LEGION_LEVEL) return showBubble(fmt::format("角色等级未达到{}级", OPEN_LEGION_LEVEL));
    if (!kWealthHandler->hasEnoughMoney(ECommonAwardType::Diamond, legionSettings()["createDiamond"].num())) return showBubble("钻石不足");
    if (name.empty()) return showBubble("请输入军团名字");
    // The filter drops characters that are not allowed, so any difference from the typed name
    // means that it held one. The name is turned down rather than quietly changed.
    if (filter_spec_chars(name) != name) return showBubble("只能输入中文英文数字");
    if (!isValidText(name)) {
        // Only this refusal empties the box; after the others the player can correct what he
        // typed.
        typed->show("");
        showBubble("军团名字含有非法字符");
        return;
    }
    if (selHeadId <= 0) return showBubble("请选择军团徽章");
    // Every other condition has been met by now, so a countdown that appears here is the one thing
    // still in his way.
    if (mayJoin()) WS_Legion_Create_Req(name, selHeadId);
}
