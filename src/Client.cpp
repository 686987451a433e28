#include "Client.h"
#include "core/game.h"
#include "core/qoGameStateMachine.h"
#include "engine/clock.h"
#include "engine/network.h"
#include "engine/trap.h"
#include "online/qoWsMsgHandler.h"

struct Unplugged : Line {                            // until a server is reached
    void write(const std::string&) override {}
};

Client::Client(const Screen::Options& options) : screen(options), last(millisecondNow()) {
    g_WsMsgHandler = std::make_unique<qoWsMsgHandler>(std::make_unique<Unplugged>());
    game::startUp();
}

Client::~Client() {
    game::exit();
    g_WsMsgHandler = nullptr;
    releaseClock();
}

void Client::visit() { g_GameStateMachine.setStateImmediate(GameState_Scene); }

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
    if (screen.background() != g_GameStateMachine.backgroundState) screen.background() ? g_GameStateMachine.appDidEnterBackground() : g_GameStateMachine.appWillEnterForeground();
    if (!screen.background()) step(std::min(dt, 0.25));          // after a stop the game goes on where it was
    screen.show(stage);
    return true;
}

void Client::pass(double seconds) {
    for (double left = seconds, frame = 1 / 60.0; left > 0; left -= frame) {
        moveClock(int64_t(left * 1000) - int64_t((left - frame) * 1000));
        step(frame);
    }
}
