// The logo, then the login.
#include "client/core/qoGameStateMachine.h"
#include "client/ui/Scene.h"

struct qoLogoWnd : qoBaseWnd {
    void init() override { load("xkbi/logo.xkbi"); }
};
static void showLogo();
static Window<qoLogoWnd> window("Logo", FullScreen | Passing, showLogo);
static void showLogo() {
    window.show().run().wait(1.6f).then([] {
        if (g_GameStateMachine.getCurrStateId() == GameState_Logo) g_GameStateMachine.setStateImmediate(GameState_Login);
    });
}

static GamePhase logo{
    GameState_Logo,
    [] {
        g_Scene = make<Scene>();
        showLogo();
    },
    endScene, [](double dt) { g_Scene->frame(dt); }};
