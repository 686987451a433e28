/*
 * Drives the run of the game frame by frame. update() measures the step, carries out a change of
 * phase that was asked for, then runs the current phase's onUpdate and after it the registered
 * frame steps in the order of their enum. The objects that register only fill static tables, which
 * are read here by state or step.
 */
#include "qoGameStateMachine.h"
#include "base/clock.h"
#include "base/log.h"
#include "base/trap.h"
#include "qoMemoryManager.h"
#include <algorithm>
#include <utility>

// Filled at compile time, so both tables stand before static objects in other files write to them.
constinit GamePhase* GamePhase::all[GameState_Max] = {};
constinit decltype(EachFrame::all) EachFrame::all = {};

GamePhase::GamePhase(GameState id, void (*onEnter)(), void (*onExit)(), void (*onUpdate)(double))
    : onEnter(onEnter), onExit(onExit), onUpdate(onUpdate) {
    all[id] = this;
}

void qoGameStateMachine::SetState(GameState id) {
    if (id != current) next = id;
}

void qoGameStateMachine::setStateImmediate(GameState id) {
    if (id != current) change(id);
}

// The new phase is the current one before it is entered, so what it opens finds itself at home there.
void qoGameStateMachine::change(GameState id) {
    // Cleared before the handlers run, so a SetState() made inside them holds for the next frame.
    next = GameState_Invalid;
    GamePhase *old = GamePhase::all[std::exchange(current, id)], *entered = GamePhase::all[id];
    if (old) trap("leaving a phase", old->onExit);
    if (entered) trap("entering a phase", entered->onEnter);
    g_MemMgr.freeUnusedMem();
}

void qoGameStateMachine::update() {
    if (backgroundState) return;
    // The first frame has no predecessor and a clock may step back: both give 0.
    double now = double(millisecondNow()) / 1000, dt = lastTime < 0 ? 0 : std::max(now - lastTime, 0.0);
    lastTime = now;
    step = dt;
    accumTime += dt;
    oneSecondPassed = accumTime >= 1;
    if (oneSecondPassed) accumTime = 0;
    if (next != GameState_Invalid) change(next);
    if (GamePhase* phase = GamePhase::all[current]; phase && phase->onUpdate) trap("phase", [&] { phase->onUpdate(dt); });
    for (auto* run : EachFrame::all)
        if (run) trap("frame", [&] { run(dt); });
}

void qoGameStateMachine::appDidEnterBackground() {
    backgroundState = true;
    echo("appDidEnterBackground");
}

void qoGameStateMachine::appWillEnterForeground() {
    backgroundState = false;
    echo("appWillEnterForeground");
    if (onForeground) onForeground();
}
