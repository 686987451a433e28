// The game itself, from the login to the logout.
#include "battle/qoCombatSystem.h"
#include "core/qoAudioSystem.h"
#include "core/qoGameStateMachine.h"
#include "online/online.h"
#include "player/Handler.h"
#include "player/qoSelf.h"
#include "ui/Broadcast.h"
#include "ui/Scene.h"
#include <algorithm>

static void enter() {
    AnyHandler::forgetAll();                         // what the last player's windows asked for as they were freed
    g_Self = std::make_unique<qoSelf>();
    g_Scene = make<Scene>();
    showLoadingWnd();
}

// Windows that lie above every scene outlive it. Only those stay that may tell why the player has to go.
static void clearOverlay() {
    constexpr std::string_view staying[] = {"Bubble", "AcRealName", "Fault"};
    for (auto* window : overlay().shown())
        if (std::ranges::find(staying, window->name) == std::end(staying)) window->hide(false);
    g_Broadcast.clear();
}

static void leave() {
    g_CombatSystem = {};
    g_Audio.stopAllSound();
    clearOverlay();
    endScene();
    g_Self = nullptr;
}

static void update(double dt) {
    g_Self->update(dt);
    if (g_Scene) g_Scene->frame(dt);
}

static GamePhase scene{GameState_Scene, enter, leave, update};
