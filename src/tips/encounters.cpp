// Somebody or something new: the boss of a level, a weapon of the gods.
#include "Celebration.h"
#include "tips.h"
#include "battle/battle.h"
#include "battle/qoCombatSystem.h"
#include "battle/view/combatWindow.h"
#include "core/qoAudioSystem.h"
#include "gods/qoGodHandler.h"
#include "gods/qoGodTables.h"
#include "hero/qoHeroTable.h"
#include "ui/qoIconHelper.h"
#include "ui/qoUIAnimation.h"

namespace {

class qoShowNewBossWnd : public Celebration {        // the battle waits for it
public:
    void init() override { arrange("xkbi/show_newboss.xkbi"); }
    void refresh(int hero, int section, int round);
    void onHide() override;
    // While the card is still moving, a back press is answered here with true and doesn't reach
    // Celebration.
    bool onBack() override { return ui->node("card")->running() || Celebration::onBack(); }
private:
    // Kept from refresh for onHide, which gets no arguments but must know whose talk to start.
    int lastSection = 0, lastRound = 0;
};
Window<qoShowNewBossWnd> newBoss{"ShowNewBoss", Dark | Outside, [] { showShowNewBossWnd(4001, 0, 0); }};

// Section and round are stored before anything here can hide the window, since onHide reads them.
// The battle is paused and its controls hidden even for an unknown hero, for whom the window
// closes at once.
void qoShowNewBossWnd::refresh(int hero, int section, int round) {
    lastSection = section, lastRound = round;
    g_CombatSystem.pause(true);
    hideCombatUI();
    if (!qoHeroTable.find(hero)) return hide(false);
    fillHeroCard(*ui, hero);
    ui->image("heroType")->show(qoIconHelper::getHeroTypeIconPath(EHeroType(qoHeroTable[hero].heroType)));
    bounceHeroCard(*ui->image("card"), hero);
    reveal(0.4f, {{ui->node("heading"), 0.1f}, {ui->node("story"), 0.4f}, {ui->node("rule2"), 0.1f}, {ui->node("place"), 0.4f}, {ui->node("rule3"), 0.1f}, {ui->node("skill"), 0.4f}, {ui->node("notice"), 0}});
    last = ui->node("notice");
}

// The talk of that round goes on, which then lets the battle go on; without one it does so at once.
void qoShowNewBossWnd::onHide() {
    if (roundCombatTalk(lastSection, lastRound)) return;
    g_CombatSystem.pause(false);
    showCombatUI();
}

class qoShowNewGodWnd : public Celebration {
public:
    void init() override { arrange("xkbi/show_newgod.xkbi"); }
    void refresh(int god, const Call& then);
private:
    void left() override;
    Call callback;
};
Window<qoShowNewGodWnd> newGod{"ShowNewGod", DarkAll, [] { showNewGodWnd(5); }};

// A god without a record leaves the name and picture untouched; the sound, the banner and the
// callback work all the same.
void qoShowNewGodWnd::refresh(int god, const Call& then) {
    callback = then;
    g_Audio.playSound(UI_NEWHERO);
    if (auto* record = qoGodBaseTable.find(god)) {
        ui->label("name")->show(record->name);
        ui->image("picture")->show(record->iconPath);
    }
    ui->get<qoUIAnimation>("banner")->playAnimationOnce("newfunc_1", "newfunc_2");
    appear({"title", "name", "picture", "finish", "close"}, 0.5f, 0.125f);
}

// The id of the new god is cleared first, so the callback already finds it at 0. The callback is
// taken out of the member before it runs: if it shows this window again, the Call stored by that
// refresh isn't wiped afterwards, and the old one can't run twice.
void qoShowNewGodWnd::left() {
    kGodHandler->getnewGodId = 0;
    std::exchange(callback, {})();
}

}

void showShowNewBossWnd(int hero, int section, int round) { newBoss.show().refresh(hero, section, round); }
void showNewGodWnd(int god, const Call& closed) { newGod.show().refresh(god, closed); }
