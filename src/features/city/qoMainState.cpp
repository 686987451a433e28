// The game itself, from the login to the logout.
#include "client/core/qoAudioSystem.h"
#include "client/core/qoGameStateMachine.h"
#include "client/online/online.h"
#include "client/player/Handler.h"
#include "client/player/qoSelf.h"
#include "client/ui/Scene.h"
#include "features/battle/qoCombatSystem.h"
#include "features/chat/Broadcast.h"

static void enter() {
    AnyHandler::forgetAll();  // what the last player's windows asked for as they were freed
    g_Self = std::make_unique<qoSelf>();
    g_Scene = make<Scene>();
    showLoadingWnd();
}

static void leave() {
    g_CombatSystem = {};
    g_Audio.stopAllSound();
    g_Broadcast.clear();
    dismissOverlay();
    endScene();
    g_Self = nullptr;
}

static void update(double dt) {
    g_Self->update(dt);
    if (g_Scene) g_Scene->frame(dt);
}

static GamePhase scene{GameState_Scene, enter, leave, update};
