// The line-up has become stronger: its power drops in, counts up and flies away. A loss passes in silence, and what a fight has brought
// waits until it is left, since it would hide how the fight has ended. While a wheel turns it would give away the hero who is won.
#include "Window.h"
#include "client/player/Gains.h"
#include "client/player/qoSelf.h"
#include "fit.h"
#include "named.h"
#include "ui.h"

class qoFightPowerUpWnd : public qoBaseWnd {
public:
    void init() override;
    void present();
    void onFrameUpdate(double) override;
private:
    void drop();
    Ref<Node> power;
    Ref<Digits> counter;
    float home = 0;
    int curPower = 0, maxPower = 0, step = 1;
    bool waits = false, counting = false;
};
static Window<qoFightPowerUpWnd> window("FightPowerUp", Passing | OnTop | EveryFrame);
void showFightPowerUpWnd() { window.show().present(); }

void qoFightPowerUpWnd::init() {
    Layout ui = load("xkbi/fightpower_up.xkbi");
    power = ui.node("power");
    counter = ui.digits("counter");
    home = power->y;
}

void qoFightPowerUpWnd::present() {
    waits = counting = false;
    maxPower = g_Self->getFightValue();
    if (!curPower) curPower = g_Self->initFightPower;
    if (curPower >= maxPower) {
        curPower = maxPower;
        return hide();
    }
    constexpr float Room = 486;  // between a window's title and the player's wealth, which both move inwards on a narrower screen
    fitWidth(*power, Room - 2 * g_Stage->seen().x);
    counter->show(curPower);
    power->stop();
    power->y = home + 120;
    waits = true;
}

void qoFightPowerUpWnd::drop() {
    waits = false;
    float x = power->x;
    power->run()
        .moveTo(x, home + 90, 0.15f)
        .moveTo(x, home + 70, 0.12f)
        .moveTo(x, home + 40, 0.1f)
        .moveTo(x, home - 40, 0.08f)
        .moveTo(x, home - 20, 0.1f)
        .wait(0.2f)
        .then([this] {
            step = std::max(1, (maxPower - curPower + 39) / 40);
            counting = true;
        });
}

void qoFightPowerUpWnd::onFrameUpdate(double) {
    if (waits && !shownWindow("Combat") && !isAnyUnseen()) drop();
    if (!counting) return;
    curPower = std::min(curPower + step, maxPower);
    counter->show(curPower);
    if (curPower < maxPower) return;
    counting = false;
    float x = power->x;
    power->run()
        .wait(0.6f)
        .moveTo(x, home - 50, 0.15f)
        .moveTo(x, home - 10, 0.12f)
        .moveTo(x, home + 40, 0.1f)
        .moveTo(x, home + 100, 0.05f)
        .then([this] { hide(); });
}
