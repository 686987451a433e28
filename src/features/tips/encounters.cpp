// Somebody or something new: the boss of a level or of friends, a weapon of the gods, a tool for the maze.
#include "Celebration.h"
#include "base/number.h"
#include "client/core/qoAudioSystem.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/bubble.h"
#include "client/ui/qoIconHelper.h"
#include "client/ui/qoTimeLabel.h"
#include "client/ui/qoUIAnimation.h"
#include "features/battle/battle.h"
#include "features/battle/qoCombatSystem.h"
#include "features/battle/view/combatWindow.h"
#include "features/campaign/campaign.h"
#include "features/friends/friends.h"
#include "features/friends/qoFriendHandler.h"
#include "features/gods/qoGodHandler.h"
#include "features/items/qoItem.h"
#include "features/items/rareAwards.h"
#include "rules/friends/qoFriendBossTable.h"
#include "rules/gods/qoGodTables.h"
#include "rules/hero/qoHeroTable.h"
#include "rules/maze/qoMazeEventTable.h"
#include "tips.h"

namespace {

// present pauses the battle and hides its controls; onHide hands it back, either to the talk of
// that round or directly. The two belong together: a way out that skipped onHide would leave the
// battle standing.
class qoShowNewBossWnd : public Celebration {  // the battle waits for it
public:
    void init() override { arrange("xkbi/show_newboss.xkbi").root()->solid = false; }  // a tap anywhere goes on
    void present(int hero, int section, int round);
    void onHide() override;
    // While the card still bounces the tap is used up here; only then does the base class ask
    // whether the last control has appeared.
    bool onBack() override { return ui->node("card")->running() || Celebration::onBack(); }
private:
    // Kept from present for onHide, which gets no arguments but must know whose talk to look for.
    int lastSection = 0, lastRound = 0;
};
Window<qoShowNewBossWnd> newBoss("ShowNewBoss", Dark | Outside);

void qoShowNewBossWnd::present(int hero, int section, int round) {
    // Stored before anything can hide the window, since onHide reads both.
    lastSection = section;
    lastRound = round;
    g_CombatSystem.pause(true);
    hideCombatUI();
    if (!qoHeroTable.find(hero)) return hide(false);
    fillHeroCard(*ui, hero);
    ui->image("heroType")->show(qoIconHelper::getHeroTypeIconPath(EHeroType(qoHeroTable[hero].heroType)));
    bounceHeroCard(*ui->image("card"), hero);
    // The steps differ from control to control, which appear can't do, so reveal is called
    // directly and last has to be set by hand below.
    reveal(0.4f,
           {{ui->node("heading"), 0.1f},
            {ui->node("story"), 0.4f},
            {ui->node("rule2"), 0.1f},
            {ui->node("place"), 0.4f},
            {ui->node("rule3"), 0.1f},
            {ui->node("skill"), 0.4f},
            {ui->node("notice"), 0}});
    last = ui->node("notice");
}

// The talk of that round goes on, which then lets the battle go on; without one it does so at once.
void qoShowNewBossWnd::onHide() {
    if (roundCombatTalk(lastSection, lastRound)) return;
    g_CombatSystem.pause(false);
    showCombatUI();
}

// Shows a boss whose health and tries change while the window is open. present fills what stays
// the same, showState what changes, and refresh runs only the latter with the newest record from
// the handler.
class qoShowFriendBossWnd : public Celebration {
public:
    void init() override;
    void present(const Value& boss);
    void refresh() override;
private:
    void showState(const Value& boss);
    void onFight();
    // The record shown last. refresh uses it to ask for the newer one, and onFight passes it on to
    // the battle's preparation.
    Value bossInfo;
};
Window<qoShowFriendBossWnd> friendBoss("ShowFriendBoss", Dark);

void qoShowFriendBossWnd::init() {
    arrange("xkbi/show_friendboss.xkbi");
    ui->onTap("fight", [this] { onFight(); });
    for (const char* award : {"award1", "award2", "award3", "award4"}) ui->get<qoItem>(award)->tapTip = true;
}

void qoShowFriendBossWnd::refresh() {
    if (Value now = kFriendHandler->bossNow(bossInfo)) showState(now);
    else hide();  // it has fallen or left
}

void qoShowFriendBossWnd::showState(const Value& boss) {
    // The handler's copy is renewed together with the window's own, so both speak of the same
    // boss.
    kFriendHandler->curBossInfo = bossInfo = boss;
    int tries = boss["TotalFightCount"].num();
    ui->label("health")->show(textOf(boss["HpPercent"].real()) + "%");
    // The bar takes a share from 0 to 1, so 45 percent becomes 0.45. It stops at 0.99, while the
    // label above gives the true figure.
    ui->bar("hp")->show(std::min(boss["HpPercent"].real(), 99.0) / 100);
    // Shows the tries left, not those used: with 3 in total and 1 fought it reads 2/3.
    ui->label("tries")->show("攻击次数: " + std::to_string(tries - boss["FightCount"].num()) + "/" + std::to_string(tries));
    ui->node("fight")->grey = boss["FightCount"].num() < tries ? AsAbove : Yes;
    // The time left is the end less the server's time, so a wrong clock on the device doesn't
    // distort it.
    ui->get<qoTimeLabel>("left")->start(boss["EndTm"].real() - kTimeHandler->getServerTime());
}

void qoShowFriendBossWnd::present(const Value& boss) {
    // Cleared before the hero is looked up, so the news counts as seen even if the boss can't be
    // shown.
    kFriendHandler->haveNewFriendBoss = false;
    int id = boss["BossTid"].num();
    if (!qoHeroTable.find(id)) return hide(false);
    ui->image("card")->show(qoIconHelper::getHeroCardIconPath(id));
    ui->node("degree")->visible = boss["BossDegree"].num() == 2;
    ui->label("name")->show(qoHeroTable[id].name);
    showState(boss);
    // The reward depends on both the boss's level and its degree.
    showShining(*ui, qoFriendBossTable[boss["Level"].num()].form(boss["BossDegree"].num()).killAward);
    bounceHeroCard(*ui->image("card"), id);
    appear({"hero", "info", "close"}, 0.4f);
    // appear has just set last to "close"; clearing it lets the player leave or fight without
    // waiting for the entrance.
    last = nullptr;
}

void qoShowFriendBossWnd::onFight() {
    // The button is only greyed when the tries are used up and still takes taps, so the count is
    // tested here again.
    if (bossInfo["FightCount"].num() >= bossInfo["TotalFightCount"].num()) return showBubble("次数已经用完");
    showEmbattleFriendBoss(bossInfo);
    hide();
    hideFriendBossListWnd();
    hideWarForce();
}

// Holds the caller's next step in callback and runs it from left, that is, only once the player
// has closed the window.
class qoShowNewGodWnd : public Celebration {
public:
    void init() override { arrange("xkbi/show_newgod.xkbi"); }
    void present(int god, const Call& then);
private:
    void left() override;
    Call callback;
};
Window<qoShowNewGodWnd> newGod("ShowNewGod", DarkAll);

void qoShowNewGodWnd::present(int god, const Call& then) {
    callback = then;
    g_Audio.playSound(UI_NEWHERO);
    // An unknown god leaves the name and picture as they were, but the window stays up, so the
    // callback still gets its turn on leaving.
    if (auto* record = qoGodBaseTable.find(god)) {
        ui->label("name")->show(record->name);
        ui->image("picture")->show(record->iconPath);
    }
    ui->get<qoUIAnimation>("banner")->playAnimationOnce("newfunc_1", "newfunc_2");
    appear({"title", "plate", "picture", "finish", "close"}, 0.5f, 0.125f);
}

void qoShowNewGodWnd::left() {
    kGodHandler->getnewGodId = 0;
    // Empties callback before running it: if the call shows another god, present stores a new
    // callback, which would otherwise be overwritten afterwards.
    std::exchange(callback, {})();
}

class qoShowNewMazeToolWnd : public Celebration {
public:
    void init() override;
    void present(int event);
};
Window<qoShowNewMazeToolWnd> newMazeTool("ShowNewMazeTool", DarkAll);

void qoShowNewMazeToolWnd::init() {
    arrange("xkbi/show_newmazetool.xkbi");
    // Goes through onBack like the other ways out, so the button has no effect until "close", the
    // last control, has appeared.
    ui->onTap("go", [this] { onBack(); });
}

void qoShowNewMazeToolWnd::present(int event) {
    auto* record = qoMazeEventTable.find(event);
    // Nothing has been drawn yet at this point, so an unknown event closes the window without a
    // trace of the previous tool.
    if (!record) return hide(false);
    ui->label("name")->show(record->name);
    ui->get<qoItem>("picture")->refreshOther(record->itemIcon);
    ui->label("effect")->show("兵法效果:" + record->desc);
    shine(*ui->node("light"));
    appear({"title", "name", "light", "picture", "effect", "go", "close"}, 0.5f, 0.125f);
}

}

void showShowNewMazeToolWnd(int event) { newMazeTool.show().present(event); }
void showShowNewBossWnd(int hero, int section, int round) { newBoss.show().present(hero, section, round); }
void showFriendBossWnd(const Value& boss) { friendBoss.show().present(boss); }
void showNewGodWnd(int god, const Call& closed) { newGod.show().present(god, closed); }
