// The logo, then the login.
#include "core/qoGameStateMachine.h"
#include "ui/Scene.h"

class qoLogoWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() {}
};
// Declared ahead because window is built with it and its body uses window.
static void showLogo();
static Window<qoLogoWnd> window{"Logo", FullScreen | Passing, showLogo};
static void showLogo() { window.show(); }

void qoLogoWnd::init() {
    load("xkbi/logo.xkbi");
    // The login follows by itself after the wait of 1.6.
    run().wait(1.6f).then([] { g_GameStateMachine.setStateImmediate(GameState_Login); });
}

// The scene has to exist before the logo is shown in it.
static GamePhase logo{GameState_Logo, [] { g_Scene = make<Scene>(); showLogo(); }, endScene, [](double dt) { g_Scene->frame(dt); }};
