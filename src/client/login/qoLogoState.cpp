// The logo, then the login.
#include "client/core/qoGameStateMachine.h"
#include "client/ui/Scene.h"
#include "engine/Controls.h"
#include "engine/Stage.h"
#include "loginWindows.h"
#include "rules/common/constants.h"

struct qoLogoWnd : qoBaseWnd {
    void init() override { load("xkbi/logo.xkbi"); }
};
static void showLogo();
static Window<qoLogoWnd> window("Logo", FullScreen | Passing, showLogo);

static constexpr float FadeSeconds = 0.6f;

// The stage keeps the veil, so the caller's run has to end in remove, or the caller removes it
// later.
static Ref<Node> whiteVeil(float alpha) {
    auto veil = make<Fill>(Color{1, 1, 1, 1});
    veil->put(Stage::Width / 2, Stage::Height / 2);
    veil->alpha = alpha;
    g_Stage->root->add(veil, ZORDER_TOP);
    return veil;
}

void comeOutOfWhite() { whiteVeil(1)->run().fadeTo(0, FadeSeconds / 2).remove(); }

static void showLogo() { window.show(); }
// Weak, because the stage holds the veil; leave asks whether it is still there.
static Weak<Node> logoVeil;

static bool isLogoState() { return g_GameStateMachine.getCurrStateId() == GameState_Logo; }

// Each scene has its half of a fade.
static void enter() {
    constexpr float LogoSeconds = 1.6f, Half = FadeSeconds / 2;
    g_Scene = make<Scene>();
    auto begin = [] {
        if (isLogoState()) showLogo();
    };
    auto end = [] {
        if (isLogoState()) g_GameStateMachine.setStateImmediate(GameState_Login);
    };
    logoVeil = whiteVeil(0).get();
    // White at 0.3 seconds, when the logo opens behind the veil; clear at 0.6, white again from
    // 1.6 to 1.9, then the login. The logo is thus up for LogoSeconds.
    logoVeil->run().fadeTo(1, Half).then(begin).fadeTo(0, Half).wait(LogoSeconds - FadeSeconds).fadeTo(1, Half).then(end);
}

static void leave() {
    // The run ends in full white without a remove, so the veil is taken off here; the login brings
    // one of its own.
    if (Node* veil = logoVeil.get()) veil->remove();
    endScene();
}

static GamePhase logo(GameState_Logo, enter, leave, [](double dt) { g_Scene->frame(dt); });
