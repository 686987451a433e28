// Each test has a device of its own, which remembers nothing of other tests nor of the game that somebody plays on this machine.
#include "base/Random.h"
#include "base/Store.h"
#include "client/core/qoAudioSystem.h"
#include "features/battle/qoCombatSystem.h"
#include "server.h"
#include <cstdlib>
#include <ctime>

namespace {
struct FreshDevice : testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        setenv("GAME_HOME", Served::folder().c_str(), 1);
        setenv("TZ", "UTC0", 1);  // their mornings are the same everywhere
        tzset();
        qoGameCore::loadConfig();
        g_Audio.setMusicMute(false);
        g_Audio.setSoundMute(false);
        seedRandomInt(1);
        g_CombatSystem = {};
    }
    void OnTestProgramEnd(const testing::UnitTest&) override { std::filesystem::remove_all(Served::folder()); }
};

[[maybe_unused]] const bool listens = [] {
    testing::UnitTest::GetInstance()->listeners().Append(new FreshDevice);  // which owns it
    return true;
}();
}
