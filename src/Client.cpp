/*
 * Drives the game's time: turn() takes it from the real clock and pass() makes it up, and both
 * hand it to step(), which takes in messages, runs the frames that are due and updates the stage.
 * What the game sends goes to the line of g_WsMsgHandler. That line drops it at first, and after
 * visit() passes it to a server in this process.
 */
#include "Client.h"
#include "core/game.h"
#include "core/qoGameStateMachine.h"
#include "engine/clock.h"
#include "engine/network.h"
#include "engine/trap.h"
#include "online/qoWsMsgHandler.h"
#include "player/qoSelf.h"
#include "server/Guest.h"

struct Unplugged : Line {                            // until a server is reached
    void write(const std::string&) override {}
};

struct Visit : Line {                                // the server is here, and answers in the next frame
    void write(const std::string& frame) override {
        for (auto& answer : guest.ask(frame)) answers.push_back(answer);
    }
    server::Guest guest;
    std::vector<std::string> answers;
};
// Only looks on: the line belongs to g_WsMsgHandler, so this must be cleared whenever that goes.
static Visit* visited = nullptr;

Client::Client(const Screen::Options& options) : screen(options), last(millisecondNow()) {
    g_WsMsgHandler = std::make_unique<qoWsMsgHandler>(std::make_unique<Unplugged>());
    game::startUp();
}

Client::~Client() {
    game::exit();
    visited = nullptr;
    g_WsMsgHandler = nullptr;
    releaseClock();
}

void Client::visit() {
    auto visit = std::make_unique<Visit>();
    visited = visit.get();
    g_WsMsgHandler->line = std::move(visit);
    g_GameData = visited->guest.snapshot();
    g_GameStateMachine.setStateImmediate(GameState_Scene);
}

void Client::step(double dt) {
    trap("network", [] { pollNetwork(); });
    // The list is emptied before it is walked. A request sent while an answer is received adds to
    // the new list, and its answer waits for the next step.
    if (visited)
        for (auto& answer : std::exchange(visited->answers, {})) g_WsMsgHandler->receive(answer);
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
        // The difference of two cut readings, so that fractions aren't lost: from one second, 1000
        // - 983 moves the clock by 17 ms, where a cut 16.67 would lag behind.
        moveClock(int64_t(left * 1000) - int64_t((left - frame) * 1000));
        step(frame);
    }
}
