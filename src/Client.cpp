#include "Client.h"
#include "engine/clock.h"
#include "engine/trap.h"
#include "online/qoWsMsgHandler.h"
#include "player/qoSelf.h"
#include "ui/qoMainScene.h"

struct Unplugged : Line {                            // until a server is reached
    void write(const std::string&) override {}
};

Client::Client(const Screen::Options& options) : screen(options), last(millisecondNow()) {
    g_WsMsgHandler = std::make_unique<qoWsMsgHandler>(std::make_unique<Unplugged>());
    g_Self = std::make_unique<qoSelf>();
    g_MainScene = std::make_unique<qoMainScene>();
}

Client::~Client() {
    g_MainScene = nullptr;
    g_Self = nullptr;
    g_WsMsgHandler = nullptr;
}

void Client::step(double dt) {
    due += dt;
    while (due >= frameInterval) {
        due -= frameInterval;
        trap("frame", [] { g_MainScene->update(frameInterval); });
    }
    stage.update(float(dt));
}

bool Client::turn() {
    if (!screen.poll(stage)) return false;
    int64_t now = millisecondNow();
    double dt = double(now - last) / 1000;
    last = now;
    if (!screen.background()) step(std::min(dt, 0.25));          // after a stop the game goes on where it was
    screen.show(stage);
    return true;
}

void Client::pass(double seconds) {
    for (constexpr double frame = 1 / 60.0; seconds > 0; seconds -= frame) step(frame);
}
