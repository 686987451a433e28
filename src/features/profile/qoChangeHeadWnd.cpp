// The face and the frame by which others know the player: he chooses what he has, and unlocks what he has earned.
#include "client/player/msg_Common.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/qoIconHelper.h"
#include "client/ui/qoTabWnd.h"
#include "client/ui/quality.h"
#include "features/campaign/qoWarPathHandler.h"
#include "features/friends/qoFriendHandler.h"
#include "player.h"
#include "rules/hero/fashion.h"
#include "rules/hero/qoAvatarTable.h"
#include "rules/player/borderTerms.h"
#include "rules/player/qoHeadBorderTable.h"
#include <algorithm>
#include <tuple>

// Lets the player pick a head or a head border from a grid, previews the choice and sends it to
// the server. One set of widgets serves both tabs: currTab decides which list fills the grid,
// which stored id counts as in use and which request is sent. The chosen id lives in headId and
// belongs to the current tab, so a change of tab sets it back to the one in use. Taps on a cell
// only move headId and refresh; the two buttons act on it. Heads can be used at once, while
// borders may first have to be activated.
class qoChangeHeadWnd : public qoTabWnd {
public:
    void init() override;
    void refresh() override;
private:
    void doSelectTab() override;
    void refreshDetail();
    void onChange();
    void onActive();
    bool onBorders() const { return currTab == EHeadTab::HeadBorder; }
    int inUse() const { return g_GameData["BaseInfo"][onBorders() ? "HeadBorderId" : "HeadId"].num(); }

    Ref<Rows> heads;
    Ref<Image> head, border, lock;
    Ref<Label> name, about;
    Ref<Button> change, activate;
    int headId = -1;  // the chosen one
};
static Window<qoChangeHeadWnd> window("ChangeHead", Dark | Outside, showChangeHead);
// Opening goes through selectTab, so that the list and the choice are set for the heads, whatever
// tab was shown last.
void showChangeHead() { window.show().selectTab(EHeadTab::HeadIcon); }

void qoChangeHeadWnd::init() {
    Layout ui = load("xkbi/head.xkbi");
    heads = ui.rows("heads");
    head = ui.image("head");
    border = ui.image("border");
    lock = ui.image("lock");
    name = ui.label("name");
    about = ui.label("about");
    change = ui.button("change");
    activate = ui.button("activate");
    change->tap = [this] { onChange(); };
    activate->tap = [this] { onActive(); };
    initTab(ui);
}

// ---- What there is to choose from

static std::vector<int> getHeadIconList() {
    constexpr int Woman = 10001, Man = 10002;
    std::vector<Value> heroes;
    // The heroes are gathered in a vector of their own, so the sorting leaves the order of
    // HeroList alone.
    for (Value hero : g_GameData["HeroList"]) heroes.push_back(hero);
    // Negated values make the ascending sort put the highest first, by star and then by quality:
    // (-5, -2) comes before (-4, -6). Equals keep their order in HeroList.
    std::ranges::stable_sort(heroes, {}, [](const Value& hero) {
        return std::tuple(-hero["HeroBaseInfo"]["Star"].num(), -hero["HeroBaseInfo"]["Quality"].num());
    });
    // The two basic figures lead the list, so there is something to choose even without a hero.
    std::vector<int> ids{Woman, Man};
    for (Value& hero : heroes) {
        // A hero's fashions come before his own face; a fashion id that is not in the table is
        // passed over.
        for (Value id : hero["FashionList"])
            if (auto* fashion = qoFashionTable.find(id.num())) ids.push_back(fashion->avatarId);
        ids.push_back(hero["HeroBaseInfo"]["TemplateId"].num());
    }
    return ids;
}

static std::vector<int> getHeadBorderList() {
    // Id 0 is put in front by hand, ahead of the borders from the table.
    std::vector<int> ids{0};
    for (auto& border : qoHeadBorderTable) ids.push_back(border.borderId);
    return ids;
}

// The choice must be set before the refresh, which marks the cell whose id equals headId.
void qoChangeHeadWnd::doSelectTab() {
    heads->scrollTo({});
    headId = inUse();
    refresh();
}

void qoChangeHeadWnd::refresh() {
    auto ids = onBorders() ? getHeadBorderList() : getHeadIconList();
    heads->fill(int(ids.size()), [&](const Layout& cell, int i) {
        int id = ids[size_t(i)];
        if (onBorders()) cell.image("border")->show(qoHeadBorderTable.getHeadBorderPath(id).image);
        else cell.image("head")->show(qoIconHelper::getPlayerHeadIconPath(id));
        // Despite its name, isHeadBorderLocker is true for a border that he has. The one in use
        // shows no lock even if it is not counted among these, and heads have none at all.
        cell.node("lock")->visible = onBorders() && !g_Self->isHeadBorderLocker(id) && id != inUse();
        cell.node("chosen")->visible = id == headId;
        cell.onTap("choose", [this, id] {
            headId = id;
            refresh();
        });
    });
    refreshDetail();
}

// ---- The chosen one

static int nightmareChapters() {
    // Counts the chapters passed in a row from the first: with 1, 2 and 3 passed but not 4 it
    // gives 3, whatever comes later.
    int count = 0;
    while (kWarPathHandler->isBossLevelPass(ELevelType::Nightmare, count + 1)) count++;
    return count;
}

// A border without a term counts as earned. Otherwise the player's present figures are measured
// against it; the days are whole ones since his creation, so 200000 seconds make 2.
static bool isEarned(int border) {
    auto* term = termOf(border);
    return !term ||
           isMet(*term,
                 {.vip = g_Self->getVipLevel(),
                  .level = g_Self->getLevel(),
                  .heroes = g_GameData["HeroList"],
                  .nightmareChapters = nightmareChapters(),
                  .days = int((kTimeHandler->getServerTime() - g_GameData["CreateTime"].real()) / 86400),
                  .friends = kFriendHandler->frienddata["FriendsList"].size(),
                  .towerLayers = g_GameData["PataInfo"]["BaseInfo"]["BestLayer"].num()});
}

void qoChangeHeadWnd::refreshDetail() {
    bool owned = !onBorders() || g_Self->isHeadBorderLocker(headId), used = headId == inUse();
    // The preview joins the choice with what he wears: a chosen border goes round his present
    // head, a chosen head into his present border.
    auto look = qoHeadBorderTable.getHeadBorderPath(onBorders() ? headId : g_GameData["BaseInfo"]["HeadBorderId"].num());
    head->show(qoIconHelper::getPlayerHeadIconPath(onBorders() ? g_GameData["BaseInfo"]["HeadId"].num() : headId));
    border->show(look.image);
    auto [title, text] = onBorders() ? std::pair(look.name, look.desc) : qoAvatarTable.getHeadNameAndDesc(headId);
    name->show(title);
    // Heads have no quality of their own here and are coloured as 1; the border table is asked
    // only when headId is a border's id.
    colorByQuality(*name, onBorders() ? qoHeadBorderTable[headId].quality : 1);
    about->show(text);
    // An owned border offers the change, grey if it is already in use. One that he lacks shows the
    // lock unless he wears it, and the activation only if its record has active set to 1.
    lock->visible = !owned && !used;
    change->visible = owned;
    change->grey = used ? Yes : AsAbove;
    activate->visible = !owned && look.active == 1;
    activate->grey = isEarned(headId) ? AsAbove : Yes;  // only the server decides
}

// The button may be grey and still be tapped, so the reasons are checked again here. Only a
// request that is sent closes the window.
void qoChangeHeadWnd::onChange() {
    if (headId == inUse()) return showBubble(onBorders() ? "当前在用头像框" : "当前在用头像");
    if (onBorders() && !g_Self->isHeadBorderLocker(headId)) return showBubble("此头像框未解锁");
    if (onBorders()) WS_Common_SetHeadBorderId_Req(headId);
    else WS_Common_SetHeadId_Req(headId);
    hide();
}

// Guards against a second tap after the border was activated. The window stays open, so he can
// still put it on.
void qoChangeHeadWnd::onActive() {
    if (g_Self->isHeadBorderLocker(headId)) return showBubble("此头像框已激活");
    WS_Common_ActHeadBorderId_Req(headId);
}
