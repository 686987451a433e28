#include "game.h"
#include "base/Store.h"
#include "base/log.h"
#include "base/platform.h"
#include "client/core/qoAudioSystem.h"
#include "client/core/qoGameStateMachine.h"
#include "client/player/qoSelf.h"
#include "client/ui/Scene.h"
#include "client/ui/ui.h"
#include "connection.h"
#include "engine/Layout.h"
#include "engine/Painter.h"
#include "rules/common/Table.h"
#include <cstdlib>
#include <vector>

static constexpr const char* AppVersion = "1.2.0";  // shown at the login, and told to the area server

// Pictures whose shape others are cut to; held for the whole run.
static Ref<Texture> masks[3];

namespace {
struct Unseen : Painter {  // has the pictures of what it is shown made, and that is all
    void picture(const Texture& texture, const Matrix&, Box, const Paint&, Box) override { texture.picture(); }
};
}
static std::vector<Layout> firstWindows;  // they keep their pictures

void game::prepare() {
    AnyTable::loadAll();
    Unseen painter;
    for (auto* file : {"xkbi/login.xkbi", "xkbi/account.xkbi"}) firstWindows.emplace_back(file).root()->paint(painter, {}, {});
}

void game::startUp() {
    v_PutoutLog = getTargetPlatform() == "win32" && std::getenv("GAME_LOG");
    qoGameCore::loadConfig();
    qoGameCore::setConfigValue("current-version-code", AppVersion);
    showFaults();
    g_Audio.init();
    masks[0] = Texture::of("image/frame/mask_frame.jpg");
    masks[1] = Texture::of("image/icon/heroskill/heroskill_mask.jpg");
    masks[2] = Texture::of("image/icon/headicon/headicon_mask.jpg");
    goOnline();
    bool patched = qoGameCore::getConfigValue("autopatch") == "1";  // a launcher has shown the logo already
    g_GameStateMachine.setStateImmediate(patched ? GameState_Login : GameState_Logo);
}

void game::frame() {
    g_GameStateMachine.update();
    overlay().frame(g_GameStateMachine.frameTime());
    qoGameCore::flush();
}

void game::exit() {
    g_GameStateMachine.setStateImmediate(GameState_Invalid);
    goOffline();
    g_Self = nullptr;
    for (auto& mask : masks) mask = nullptr;
    firstWindows.clear();
    qoGameCore::flush();
}
