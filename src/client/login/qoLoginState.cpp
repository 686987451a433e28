// From the logo to the game: the login's windows, and the road that they show.
#include "client/core/qoGameStateMachine.h"
#include "client/online/online.h"
#include "client/online/qoHttpMsgHandler.h"
#include "client/online/qoLogin.h"
#include "client/ui/Scene.h"
#include "loginWindows.h"

static void enter() {
    g_Scene = make<Scene>();
    showLogin();
    comeOutOfWhite();
    if (g_HttpMsgHandler) g_Login.doShow();  // tests may go there without servers
}

static void update(double dt) {
    g_Login.onFrameUpdate();
    g_Scene->frame(dt);
}

static GamePhase login{GameState_Login, enter, endScene, update};
