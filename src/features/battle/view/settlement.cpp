/*
 * Keeps what the player's heroes were before a battle, leads the player back to where the fight
 * was chosen, and lets the parts of a settlement appear one by one. rememberPlayer has to run
 * before the battle's gains reach g_GameData, or heroBefore would give the new values. The ways
 * back read g_CombatSystem.mode after leaveCombat, so the mode has to outlast that call. A Reveal
 * collects its parts through next and adds the pad for impatient taps when it goes out of scope.
 */
#include "settlement.h"
#include "client/player/qoSelf.h"
#include "combatWindow.h"
#include "engine/Controls.h"
#include "engine/Stage.h"
#include "features/battle/qoCombatSystem.h"
#include "features/friends/qoFriendHandler.h"
#include "features/lineup/lineup.h"
#include <map>
#include <utility>

static std::map<int, HeroBefore> heroes;

void rememberPlayer() {
    // Starts afresh, so that heroes who have left the list don't stay with old values.
    heroes.clear();
    for (Value hero : g_GameData["HeroList"])
        heroes[hero["HeroBaseInfo"]["TemplateId"].num()] = {
            hero["HeroBaseInfo"]["Level"].num(), hero["HeroBaseInfo"]["Exp"].num(), hero["HeroSubInfo"]["SkillPoint"].num()};
}
// An id that wasn't in the list gets an entry of zeros, so a hero won in the battle counts as
// coming from level 0.
HeroBefore heroBefore(int hero) { return heroes[hero]; }

void closeSettlement(qoBaseWnd& window) {
    window.hide();
    leaveCombat();
}

static void returnToOrigin() {
    auto* mode = g_CombatSystem.mode;
    if (mode && mode->goBack) mode->goBack();
    else if (g_CombatSystem.beganInLineUp) gotoPrevWnd();  // else its window has stayed open behind the battle
}

void abandonCombat() {
    leaveCombat();
    returnToOrigin();
}

void returnToMode(bool won) {
    // The window opens before the event goes out, so it can already be listening.
    returnToOrigin();
    if (g_CombatSystem.mode && g_CombatSystem.mode->type == COMBAT_TYPE_ARENARECORD) return;
    sendEvent(won ? Event_BalanceOver_Win : Event_BalanceOver_Lose);
    if (won && g_CombatSystem.beganInLineUp) kFriendHandler->haveNewBoss();  // who then shows himself
}

Reveal::Reveal(Node& clock) : clock(clock) {
    clock.stop();
    clock.clear();
}

// Whoever doesn't want to wait taps, but not where the buttons come up: he hasn't read anything yet.
Reveal::~Reveal() {
    constexpr float ButtonsEnd = 150;
    // With a stage 640 high the pad is 490 high and centred at 395, so it covers 150 to 640 and
    // leaves the strip of the buttons free.
    auto beside = make<Pad>(Stage::Width, Stage::Height - ButtonsEnd);
    beside->put(Stage::Width / 2, (Stage::Height + ButtonsEnd) / 2);
    // Moves the clock on by the start time of the last part, however much has passed already, so
    // every waiting part comes due.
    beside->tapped = [&clock = clock, rest = last] { clock.update(rest); };
    clock.add(beside);
    clock.setZ(1);
    clock.run().wait(last).then([beside = beside.get()] { beside->remove(); });
}

void Reveal::next(Node& part, float step, Function<void()> shown) {
    if (!part.visible) return;
    part.visible = false;
    clock.run().wait(at).then([part = &part, shown = std::move(shown)] {
        part->visible = true;
        part->stop();
        part->stretchX = part->stretchY = 1.18f;  // its scale belongs to the finger that may be on it already
        part->run().stretchTo(1, 1, 0.14f).ease(Out);
        if (shown) shown();
    });
    // With the default step, parts start at 0.15, 0.275 and 0.4; last is then 0.4 while at is
    // already 0.525. A part hidden beforehand has returned above and takes no time.
    last = std::exchange(at, at + step);
}
