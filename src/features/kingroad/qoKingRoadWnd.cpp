// The king road's window: four tabs, the level with its bar, and the hero whose fragments the season gives.
#include "base/log.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/effects.h"
#include "client/ui/qoIconHelper.h"
#include "client/ui/qoTabWnd.h"
#include "features/city/qoLinkHelper.h"
#include "features/hero/qoHeroAvatar.h"
#include "features/hero/qoHeroFragHandler.h"
#include "features/hero/qoHeroHandler.h"
#include "kingroad.h"
#include "msg_KingRoad.h"
#include "panels.h"
#include "qoKingRoadHandler.h"
#include "rules/common/colors.h"
#include "rules/hero/qoHeroTable.h"
#include <fmt/core.h>
#include <optional>
#include <utility>

// The hero node is made visible only once a hero is found. An id missing from the table is logged,
// no id at all is not, and in both cases the panel keeps what it showed.
void FeaturedHero::refresh() const {
    Value id = kKingRoadHandler->KingRoadAwardInfo["HeroId"];
    auto* hero = qoHeroTable.find(id.num());
    if (id && !hero) echoInfo("error hero template id: " + id.text());
    if (!hero) return;
    auto name = heroName({{"TemplateId", id}, {"Quality", hero->quality}});
    ui.node("hero")->visible = true;
    ui.label("name")->show(name.text);
    ui.label("name")->color(mix(qoColor::getItemColor(name.color), FONT_COLOR_WHITE, 0.5f));  // it stands on ink
    ui.image("type")->show(qoIconHelper::getHeroTypeIconPath(hero->heroType));
    ui.image("rarity")->show(fmt::format("image/herodetail/herodetail_rarity{}.png", hero->rarity));
    ui.digits("fragments")->show(kHeroFragHandler->getProgress(hero->id));
    ui.get<qoHeroAvatar>("avatar")->refresh(hero->id);
}
// Ties the layout tag to the class, which is how the window's layout can contain this panel and
// refresh can get it by name.
static Kind<FeaturedHero> featured("featuredhero", nullptr);

namespace {

// Drawing has two depths: showTab also fills the level columns and follows a changed level, while
// refresh redraws the current page and what surrounds it.
class qoKingRoadWnd : public qoTabWnd {
public:
    void init() override;
    void present();
    void refresh() override;
private:
    void doSelectTab() override;
    void askRanks() const;
    void showTab();
    void refreshNodeUp();
    // Empty until init has loaded the layout; the other methods use it without a test, so init
    // must come first.
    std::optional<Layout> ui;
    // The king level at the last showTab, kept to tell a rise from a new season.
    int shownLevel = 0;
};

Window<qoKingRoadWnd> window("KingRoad", FullScreen, showKingRoadWnd);

void qoKingRoadWnd::init() {
    ui = load("xkbi/kingroad.xkbi");
    ui->onTap("btnBuyLevel", showKingRoadLevelUpWnd);
    ui->onTap("btnActive", showKingRoadActiveWnd);
    ui->rows("levels")->scrolled = [this] { showKingRoadMilestone(*ui); };
    ui->rows("ranks")->empty = ui->node("nobody");
    // A hidden window skips this, since present draws everything from the handler when it opens.
    on(Event_UpdateKingRoadAwardInfo, [this] {  // he has come, claimed or risen
        if (isShow()) showTab();
    });
    askAnew(gameDay, [this] { askRanks(); });
    initTab(*ui);
}

// Draws what is already known at once and then asks for fresh data, so the window doesn't wait for
// the answer. Setting firstKingRoad puts out the red point for not having looked.
void qoKingRoadWnd::present() {
    kKingRoadHandler->firstKingRoad = true;
    showTab();
    scrollToKingRoadLevel(*ui);
    WS_KingRoad_GetBaseInfo_Req();
    askRanks();  // it opens on the tab that he saw last
}

void qoKingRoadWnd::askRanks() const {
    constexpr double RanksLast = 10;  // seconds
    // Nothing is asked on other tabs or within ten seconds of the last list. A lastRefreshTime of
    // 0 lets the request through.
    if (currTab == EKingRoadTab::Rank && kTimeHandler->getServerTime() - kKingRoadHandler->lastRefreshTime > RanksLast)
        WS_KingRoad_GetRankList_Req();
}

void qoKingRoadWnd::doSelectTab() {
    ui->node("nodeUp")->visible = currTab == EKingRoadTab::Level || currTab == EKingRoadTab::Task;
    ui->node("layerDetail")->visible = currTab == EKingRoadTab::Level || currTab == EKingRoadTab::Score;
    askRanks();
    showTab();
    // showTab scrolls only when the level has changed, so a change of tab has to do it here.
    scrollToKingRoadLevel(*ui);
}

void qoKingRoadWnd::showTab() {
    // Going from 12 to 15 scrolls to the new level, and from 15 to 0 back to the start. An equal
    // level leaves the columns where the player has moved them.
    int level = kKingRoadHandler->getKingLevel(), before = std::exchange(shownLevel, level);
    if (currTab == EKingRoadTab::Level) fillKingRoadLevels(*ui);
    if (level > before) scrollToKingRoadLevel(*ui);
    if (level < before) ui->rows("levels")->scrollTo({0, 0});  // a new season has begun
    refresh();
}

void qoKingRoadWnd::refresh() {
    // The order must follow EKingRoadTab, whose values start at 1; a new tab needs its panel at
    // the matching place.
    constexpr void (*panels[])(const Layout&) = {showKingRoadLevels, showKingRoadTasks, showKingRoadExchanges, showKingRoadRanks};
    panels[currTab - 1](*ui);
    refreshNodeUp();
    ui->label("lbTime")->show("活动时间：" + kKingRoadHandler->getKingRoadOpenTime());
    ui->get<FeaturedHero>("layerDetail")->refresh();
    ui->get<Dot>("notifyLevel")->show(kKingRoadHandler->hasKingRoadLevelGift());
    // Once the season is over a task award can't be claimed, so its point would lead to nothing.
    ui->get<Dot>("notifyTask")->show(kKingRoadHandler->hasKingRoadTaskGift() && !kKingRoadHandler->isSeasonOver());
    ui->get<Dot>("notifyScore")->show(kKingRoadHandler->hasKingRoadExchangeGift());
}

void qoKingRoadWnd::refreshNodeUp() {
    Value info = kKingRoadHandler->KingRoadAwardInfo;
    if (!info) return;
    int exp = info["KingExp"].num(), whole = kingRoadLevelExp();
    ui->label("lbLevel")->show(fmt::format("Lv.{}", kKingRoadHandler->getKingLevel()));
    ui->label("lbExp")->show(fmt::format("{}/{}", exp, whole));
    // The cast keeps the fraction: 150 of 600 fills a quarter.
    ui->bar("progress")->glideTo(double(exp) / whole, 0.1f);
}

}

void showKingRoadWnd() { window.show().present(); }
void hideKingRoadWnd() { window.hide(); }

// Compares the player's own level, not the king level.
static bool isTooLow() { return g_Self->getLevel() < kKingRoadHandler->levelLimit; }
// isTooLow serves twice: it tells others that the link is closed, and on a tap it picks the
// message over the window.
static Link way(
    "kingroad",
    [] {
        if (isTooLow()) showBubble(fmt::format("霸王之业{}级开启", kKingRoadHandler->levelLimit));
        else showKingRoadWnd();
    },
    0, isTooLow);
// Lets the panels redraw the window after a change that brings no server event, such as a
// reminder.
void refreshKingRoadWnd() { window.get().refresh(); }
