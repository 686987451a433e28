// The game itself, from the login to the logout.
#include "core/qoGameStateMachine.h"
#include "online/online.h"
#include "player/qoSelf.h"
#include "ui/Scene.h"

static void enter() {
    g_Self = std::make_unique<qoSelf>();
    g_Scene = make<Scene>();
    showLoadingWnd();
}

static void leave() {
    endScene();
    g_Self = nullptr;
}

static void update(double dt) {
    g_Self->update(dt);
    if (g_Scene) g_Scene->frame(dt);
}

static GamePhase scene{GameState_Scene, enter, leave, update};
