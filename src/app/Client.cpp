#include "Client.h"
#include "base/clock.h"
#include "base/network.h"
#include "base/trap.h"
#include "client/core/qoGameStateMachine.h"
#include "client/ui/Scene.h"
#include "client/ui/named.h"
#include "connection.h"
#include "engine/Audio.h"
#include "game.h"
#include "saveTrouble.h"
#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <malloc.h>
#include <sys/mman.h>
#include <thread>
#include <unistd.h>
#include <utility>

constexpr double frameInterval = 1 / 30.0;  // between the game's own frames; battles have their own
constexpr double loadingInterval = 1 / 60.0, combatInterval = 1 / 32.0;

// Pictures are large and short-lived, and to get new memory for one can take longer than to paint it. So the heap keeps what is freed,
// is large from the start, though none of it is taken before it is used, and asks for large pages.
static void makeRoomyHeap() {
#ifdef __GLIBC__
    constexpr int Room = 512 << 20;
    constexpr uintptr_t Page = 2 << 20;
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
    mallopt(M_TRIM_THRESHOLD, Room);
    mallopt(M_TOP_PAD, Room);
    void* first = std::malloc(2 * Page);  // makes it grow
    uintptr_t from = (reinterpret_cast<uintptr_t>(first) + Page - 1) / Page * Page, to = reinterpret_cast<uintptr_t>(sbrk(0)) / Page * Page;
    if (from < to) madvise(reinterpret_cast<void*>(from), to - from, MADV_HUGEPAGE);
    std::free(first);
#endif
}

// It takes a few tenths of a second, so it is done when nobody waits: the player looks elsewhere, or has touched nothing for minutes.
void Client::giveBackMemory() {
    constexpr double Minutes = 3 * 60;
    bool rests = screen.background() || stage.eyes.rest() > Minutes;
    if (std::exchange(resting, rests) || !rests) return;
#ifdef __GLIBC__
    malloc_trim(0);
#endif
}

// Nothing of the game runs meanwhile, so nothing is written: the folder may be another process's.
static void tell(Screen& screen, Stage& stage, const server::SaveTrouble& trouble) {
    showSaveTrouble(trouble);
    while (isSaveTroubleShown() && screen.poll(stage)) {
        stage.update(float(frameInterval));
        screen.show(stage);
        screen.rest(frameInterval);
    }
}

// The driver takes a while to start, and needs nothing of the game.
static Screen start(const Screen::Options& options) {
    makeRoomyHeap();
    std::jthread meanwhile([] { trap("preparing", game::prepare); });
    return Screen(options);
}

// Without a window it is a tool that plays: it leaves the player's own game alone, and begins anew each time.
Client::Client(const Screen::Options& options) : screen(start(options)), last(millisecondNow()) {
    if (const char* home = std::getenv("GAME_HOME"); options.hidden && !(home && *home)) {
        passing = std::filesystem::temp_directory_path() / ("game." + std::to_string(getpid()));
        setenv("GAME_HOME", passing.c_str(), 1);
    }
    screen.back = goBack;
    screen.poll(stage);  // the first windows stand on this screen
    try {
        game::startUp();
    } catch (const server::SaveTrouble& trouble) {
        if (!options.hidden) tell(screen, stage, trouble);
        throw;
    }
    if (auto* setback = saveSetback()) showSaveTrouble(*setback);
}

Client::~Client() {
    game::exit();
    if (!passing.empty()) {
        std::error_code ignored;
        std::filesystem::remove_all(passing, ignored);
        unsetenv("GAME_HOME");
    }
    releaseClock();
}

void Client::visit() { ::visit(); }

void Client::step(double dt) {
    trap("network", [] { pollNetwork(); });
    due += dt;
    while (due >= frameInterval) {
        due -= frameInterval;
        trap("frame", game::frame);
    }
    stage.update(float(dt));
}

bool Client::turn() {
    if (!screen.poll(stage)) return false;
    int64_t now = millisecondNow();
    double dt = double(now - last) / 1000;
    last = now;
    if (screen.background() != g_GameStateMachine.backgroundState) {
        audio::pause(screen.background());
        if (screen.background()) g_GameStateMachine.appDidEnterBackground();
        else g_GameStateMachine.appWillEnterForeground();
    }
    giveBackMemory();
    if (!screen.background()) step(std::min(dt, 0.25));  // after a stop the game goes on where it was
    screen.show(stage);
    screen.rest(shownWindow("Loading") ? loadingInterval : shownWindow("Combat") ? combatInterval : frameInterval);
    return true;
}

void Client::pass(double seconds) {
    for (double left = seconds, frame = 1 / 60.0; left > 0; left -= frame) {
        moveClock(int64_t(left * 1000) - int64_t((left - frame) * 1000));
        step(frame);
        if (inRealTime) std::this_thread::sleep_for(std::chrono::duration<double>(frame));
    }
}
