// The game itself, from the login to the logout.
#include "client/core/qoAudioSystem.h"
#include "client/core/qoGameStateMachine.h"
#include "client/online/online.h"
#include "client/player/Handler.h"
#include "client/player/qoSelf.h"
#include "client/ui/Scene.h"
#include "features/battle/qoCombatSystem.h"
#include "features/chat/Broadcast.h"
#include <algorithm>

static void enter() {
    AnyHandler::forgetAll();  // what the last player's windows asked for as they were freed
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
