/*
 * Chooses one piece of news from a table and shows it for a while with a figure who calls it out.
 * onSecond counts the seconds in which the city alone is seen, and at every fortieth takes the
 * first entry whose condition holds. It puts the line into the label and keeps the link, then play
 * runs the appearance. A tap cuts that short and follows the kept link.
 */
#include "qoMainTip.h"
#include "city.h"
#include "client/player/qoSelf.h"
#include "client/player/qoSetHandler.h"
#include "client/ui/qoUIAnimation.h"
#include "features/expedition/qoYuanzhengHandler.h"
#include "features/maze/qoMazeHandler.h"
#include "features/worldmap/qoWorldHandler.h"
#include "qoFunHelper.h"
#include "qoLinkHelper.h"
#include "qoMainWnd_Shortcut.h"
#include "waiting.h"

// A template, so that each feature gives a plain function that fits into the table's pointers.
template <int type> static bool open() { return !qoFunHelper::isLockNoTip(type); }
static bool fresh(ECSType mode) { return kSetHandler->getCSFirstRedType(mode); }

static bool legionFights() { return g_Self->hasLegion() && g_GameData["LegionWarBaseInfo"]["State"].num() == ELegionWarState::Fighting; }
static bool bossIsThere() {
    // Both are taken as counted from now: start below 0 has begun, end above 0 isn't over. -600
    // and 1200 would mean under way, 300 and 2100 still to come.
    auto [start, end] = isWorldBossTmOpenEnd();
    return open<EFuncType::World>() && !kWorldHandler->isWorldBossDead() && isWorldBossDayOpen() && start < 0 && end > 0;
}

namespace {
struct News {
    bool (*isTrue)();
    const char *line, *link;
};
}
// The order is the rank, as the search stops at the first that is true. The last entry holds
// whenever its feature is open, so anything put below it would hardly get its turn.
static const News all[] = {
    // the most urgent first
    {red<ERedPointType::Pub>, "报！酒馆可以免费喝酒了！（点击前往）", "pub"},
    {red<ERedPointType::Shop>, "报！商铺有打折商品！（点击前往）", "shop"},
    {godWaits, "报！主公的神兵可以强化！（点击前往）", "magic"},
    {red<ERedPointType::Tech>, "报！主公的学府可以强化！（点击前往）", "tech"},
    {red<ERedPointType::Hero>, "报！主公的武将在等待强化！（点击前往）", "hero"},
    {legionFights, "军事紧急！军团战已经打响！（点击前往）", "legion_battle"},
    {bossIsThere, "军事紧急！超级熊猫怪出没！（点击前往）", "world_boss"},
    {red<ERedPointType::HeroTrial>, "军事紧急！烽火台狼烟四起！（点击前往）", "trial"},
    {[] { return hasExpeditionRed(); }, "军事紧急！墓穴中发现宝藏！（点击前往）", "bgz"},
    {red<ERedPointType::Legion>, "军事紧急！军团中有未尽事宜！（点击前往）", "legion"},
    {[] { return open<EFuncType::MineWar>() && fresh(ECSType::Minecross); }, "军事紧急！逐鹿中原烽烟四起！（点击前往）", "minecross"},
    {[] { return open<EFuncType::CrossServer>() && fresh(ECSType::Crossserver); }, "军事紧急！王者之路英雄聚集！（点击前往）", "kuafuzhan"},
    {red<ERedPointType::Arena>, "军事紧急！竞技场内杀声四起！（点击前往）", "arena"},
    {red<ERedPointType::GameLevel>, "军事紧急！等待主公继续推图！（点击前往）", "normalLevel"},
    {red<ERedPointType::World>, "军事紧急！领地内有军情禀报！（点击前往）", "world"},
    {[] { return (open<EFuncType::Maze>() && fresh(ECSType::Maze)) || kMazeHandler->getMazeRed(); },
     "军事紧急！南华古村发现敌人！（点击前往）", "maze"},
    {open<EFuncType::Pata>, "军事紧急！定军山发现敌人！（点击前往）", "pata"},
};

qoMainTip::qoMainTip(const Layout& main) : ui(main) {
    // The tap holds this and reads link when it is touched, so the object must stay where it was
    // built; qoMainWnd builds it in place.
    ui.onTap("btnMainTip", [this] {
        ui.node("mainTip")->stop();
        ui.node("mainTip")->visible = false;
        execLink(link);
    });
}

void qoMainTip::onSecond() {
    // The count comes last in the condition: seconds below level 25 or under another window aren't
    // counted, but don't set it back either.
    if (g_Self->getLevel() < 25 || !isOnlyMainVisible() || ++openTime % 40) return;
    for (const News& news : all) {
        if (!news.isTrue()) continue;
        link = news.link;
        ui.label("lbMainTip")->show(news.line);
        break;
    }
    if (*link) play();  // he doesn't come for nothing
}

void qoMainTip::play() {
    auto tip = ui.node("mainTip"), line = ui.node("btnMainTip");
    auto hero = ui.get<qoUIAnimation>("mainTipHero");
    // Ends an earlier run first, which would otherwise hide the tip in the middle of this one. One
    // appearance takes 0.5 + 10 + 1.3 = 11.8 seconds and is over well before the next call.
    tip->stop();
    tip->visible = true;
    line->visible = false;
    hero->playAnimationOnce("enter", "loop");
    tip->run()
        .wait(0.5f)
        .then([line] { line->visible = true; })
        .wait(10)
        .then([line, hero] {
            line->visible = false;
            hero->play("exit");
        })
        .wait(1.3f)
        .hide();
}
