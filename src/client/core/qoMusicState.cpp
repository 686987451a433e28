// Chooses the tune five times a second: by the phase of the game, and then by the windows that are seen.
#include "client/ui/Scene.h"
#include "qoAudioSystem.h"
#include "qoGameStateMachine.h"
#include <algorithm>
#include <string_view>

namespace {
struct Tune {  // none: what plays goes on
    std::string_view window;
    const char* music;
};
}
static constexpr Tune tunes[] = {
    {"Loading", BGM_LOGIN},
    {"GuideXianzi", BGM_CITY},
    {"Pub", BGM_PUB},
    {"World", BGM_WORLD},
    {"BalanceWin", BGM_FIGHT_BALANCE_WIN},
    {"BalanceLose", BGM_FIGHT_BALANCE_LOSE},
    {"Combat", BGM_FIGHT},
    {"WarPath", BGM_FIGHT_WARPATH},
    {"WarForce", BGM_FIGHT_WARPATH},
    {"Embattle", BGM_FIGHT_WARPATH},
    {"Formation", nullptr}};

// Windows stay open behind those that they lead to, so the foremost that has a tune decides.
static const char* tuneOfScene() {
    const char* music = BGM_CITY;
    for (auto* window : g_Scene->shown())
        if (auto* tune = std::ranges::find(tunes, window->name, &Tune::window); tune != std::end(tunes)) music = tune->music;
    const std::string& now = g_Audio.curMusicName();
    bool cheers = music == BGM_FIGHT && (now == BGM_FIGHT_CHEER_WIN || now == BGM_FIGHT_CHEER_LOSE);  // the battle's end has chosen already
    return cheers ? nullptr : music;
}

static EachFrame choose(FrameStep_Music, [](double dt) {
    static double accumTime = 0;
    if ((accumTime += dt) < 0.2) return;
    accumTime = 0;
    GameState state = g_GameStateMachine.getCurrStateId();
    const char* tune = state == GameState_Login ? BGM_LOGIN : state == GameState_Scene && g_Scene ? tuneOfScene() : nullptr;
    if (tune) g_Audio.playMusic(tune);
});
