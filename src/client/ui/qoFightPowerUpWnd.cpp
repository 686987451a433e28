// The line-up has become stronger: its power drops in, counts up and flies away. A loss passes in silence, and what a fight has brought
// waits until it is left, since it would hide how the fight has ended. While a wheel turns it would give away the hero who is won.
#include "Scene.h"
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
    void place();
    void drop();
    Ref<Node> side, power;  // it falls and flies on the one that moves aside
    Ref<Digits> counter;
    Point home;
    float middle = 0;
    int curPower = 0, maxPower = 0, step = 1;
    bool waits = false, counting = false;
};
static Window<qoFightPowerUpWnd> window("FightPowerUp", Passing | OnTop | EveryFrame);
void showFightPowerUpWnd() { window.show().present(); }

void qoFightPowerUpWnd::init() {
    Layout ui = load("xkbi/fightpower_up.xkbi");
    side = ui.root();
    power = ui.node("power");
    counter = ui.digits("counter");
    home = {power->x, power->y};
    middle = side->x;
}

void qoFightPowerUpWnd::present() {
    waits = counting = false;
    maxPower = g_Self->getFightValue();
    if (!curPower) curPower = g_Self->initFightPower;
    if (curPower >= maxPower) {
        curPower = maxPower;
        return hide();
    }
    counter->show(curPower);
    power->stop();
    power->y = home.y + 120;
    waits = true;
}

// Between a window's title and the player's wealth, which both move inwards on a narrower screen. Where that is of four kinds it begins
// further to the left, and the sign ends before it, also in the window to which he goes meanwhile.
void qoFightPowerUpWnd::place() {
    constexpr float Room = 486, RoomBeforeFour = 320, Gap = 14;
    float cut = g_Stage->seen().x;
    qoBaseWnd* window = g_Scene->full();
    auto first = window ? findNode(window, "money1") : nullptr;
    bool four = first && first->visible;
    fitWidth(*power, four ? RoomBeforeFour - cut : Room - 2 * cut);
    side->x = middle + (four ? first->toWorld({}).x - Gap - power->width * power->scale / 2 - home.x : 0);
}

void qoFightPowerUpWnd::drop() {
    waits = false;
    float x = home.x;
    power->run()
        .moveTo(x, home.y + 90, 0.15f)
        .moveTo(x, home.y + 70, 0.12f)
        .moveTo(x, home.y + 40, 0.1f)
        .moveTo(x, home.y - 40, 0.08f)
        .moveTo(x, home.y - 20, 0.1f)
        .wait(0.2f)
        .then([this] {
            step = std::max(1, (maxPower - curPower + 39) / 40);
            counting = true;
        });
}

void qoFightPowerUpWnd::onFrameUpdate(double) {
    if (waits && !shownWindow("Combat") && !isAnyUnseen()) drop();
    if (!waits) place();
    if (!counting) return;
    curPower = std::min(curPower + step, maxPower);
    counter->show(curPower);
    if (curPower < maxPower) return;
    counting = false;
    float x = home.x;
    power->run()
        .wait(0.6f)
        .moveTo(x, home.y - 50, 0.15f)
        .moveTo(x, home.y - 10, 0.12f)
        .moveTo(x, home.y + 40, 0.1f)
        .moveTo(x, home.y + 100, 0.05f)
        .then([this] { hide(); });
}
