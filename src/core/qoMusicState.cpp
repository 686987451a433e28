// Chooses the tune five times a second: by the phase of the game, and then by the windows that are seen.
#include "qoAudioSystem.h"
#include "qoGameStateMachine.h"
#include "ui/Window.h"
#include <algorithm>
#include <string_view>

namespace { struct Tune { std::string_view window; const char* music; }; }      // the first one seen decides; none: what plays goes on
static constexpr Tune tunes[] = {
    {"Loading", BGM_LOGIN}, {"GuideXianzi", BGM_CITY}, {"Pub", BGM_PUB}, {"BalanceWin", BGM_FIGHT_BALANCE_WIN}, {"BalanceLose", BGM_FIGHT_BALANCE_LOSE}, {"Combat", BGM_FIGHT},
    {"WarPath", BGM_FIGHT_WARPATH}, {"WarForce", BGM_FIGHT_WARPATH}, {"Embattle", BGM_FIGHT_WARPATH}, {"Formation", nullptr},
    {"World", BGM_WORLD}};

static const char* tuneOfScene() {
    const Tune* found = std::end(tunes);
    for (auto* window = AnyWindow::first; window; window = window->next)
        if (auto* tune = std::ranges::find(tunes, window->name, &Tune::window); tune < found)
            if (auto* shown = window->shown(); shown && !shown->isFading()) found = tune;
    if (found == std::end(tunes)) return BGM_CITY;
    const std::string& now = g_Audio.curMusicName();
    bool cheers = found->music == BGM_FIGHT && (now == BGM_FIGHT_CHEER_WIN || now == BGM_FIGHT_CHEER_LOSE);         // the battle's end has chosen already
    return cheers ? nullptr : found->music;
}

static EachFrame choose{FrameStep_Music, [](double dt) {
    static double accumTime = 0;
    if ((accumTime += dt) < 0.2) return;
    accumTime = 0;
    GameState state = g_GameStateMachine.getCurrStateId();
    const char* tune = state == GameState_Login ? BGM_LOGIN : state == GameState_Scene ? tuneOfScene() : nullptr;
    if (tune) g_Audio.playMusic(tune);
}};
