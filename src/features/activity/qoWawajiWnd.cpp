// The claw machine. Nine prizes ride past; the player steers the claw and drops it. Whether it holds what it catches the server decides.
#include "activity.h"
#include "client/core/qoAudioSystem.h"
#include "client/online/Mishap.h"
#include "client/player/qoWealthHandler.h"
#include "client/ui/Scene.h"
#include "client/ui/bubble.h"
#include "client/ui/effects.h"
#include "client/ui/qoUIAnimation.h"
#include "engine/Joystick.h"
#include "features/bag/bag.h"
#include "features/trial/msg_HeroTrial.h"
#include "features/trial/qoHeroTrialHandler.h"
#include "qoActivityHandler.h"
#include "rules/hero/qoAvatarTable.h"
#include "rules/hero/qoHeroTable.h"
#include <cmath>
#include <fmt/core.h>
#include <optional>

namespace {

constexpr int Prizes = 9;
// Nine places 250 apart start at 0, 250 and so on up to 2000. At 3 a frame a place needs about 83
// frames to reach where its neighbour was.
constexpr float wawajiDistance = 250, BeltStep = 3, ClawStep = 8;  // the steps are those of a frame
constexpr float LeftStop = 30, RightStop = 1450, Depth = 270;

// A hero without an avatar record counts as 130 high, so that it can still be caught and labelled.
float heightOf(int hero) {
    auto* avatar = qoAvatarTable.getRecord(qoHeroTable[hero].avatarId);
    return avatar ? float(avatar->hudOffset.y) : 130;
}

// One place is used again and again: refresh gives it a new prize, ride moves it on, and the
// window asks holds whether the claw has met it.
class qoWawajiItem : public Node {  // a place on the belt, with a hero or a bomb
public:
    qoWawajiItem() { add(ui.root()); }
    void refresh(const Value& entry) {
        // Ends what the last play left running, such as the delayed hide after an explosion, which
        // would otherwise make the new prize vanish.
        stop();
        visible = bool(entry);
        index = entry["Index"].num();
        hero = index ? entry["Item"]["Id"].num() : 0;
        // The catch height follows the size of the hero. At a height of 130 it is (130 - 30) * 0.7
        // = 70, the same as that of a bomb.
        hudOffset = index ? (heightOf(hero) - 30) * 0.7f : 70;
        ui.node("tag")->visible = index;
        if (!index) return showEffect("effect/vorl/zhadan/zhadan", true);
        figure->refreshHeroTemplateId(hero);
        figure->play("run", true);
        ui.node("tag")->y = heightOf(hero) * figure->scale + 16;
        ui.label("name")->show(qoHeroTable[hero].name);
        ui.image("rarity")->show(fmt::format("image/herodetail/herodetail_rarity{}.png", qoHeroTable[hero].rarity));
    }
    // A place that has passed -250 on the left goes to 8 * 250 = 2000, behind the others. At
    // exactly -250 it still takes one more step, to -253, and jumps in the next frame.
    void ride() { x = x < -wawajiDistance ? (Prizes - 1) * wawajiDistance : x - BeltStep; }
    // The tip must be within 30 to either side and inside a band that grows with the prize: a
    // hudOffset of 70 gives heights from 30 to 100. A prize that was caught is invisible and can't
    // be caught twice.
    bool holds(Point tip) const { return visible && std::abs(tip.x - x) <= 30 && hudOffset - 40 <= tip.y && tip.y <= 2 * hudOffset - 40; }
    void explode() {
        showEffect("effect/vorl/chouchou_skill1/003/chouchou_skill1_03", false);
        g_Audio.playSound("audio/sound/bomb_3.mp3");
        run().wait(1).hide();
    }
    void flinch() {
        // A bomb has no hero figure to play the hit, so it is passed over.
        if (index) figure->playAnimationOnce("behit", "run");
    }

    int index = 0, hero = 0;  // by which the server knows it, 0 for a bomb; whom it shows
private:
    void showEffect(const char* path, bool loop) {
        figure->refreshBone(path);
        figure->play("animation", loop);
    }

    const Layout ui{"xkbi/tb_wawaji.xkbi"};
    const Ref<qoUIAnimation> figure = ui.get<qoUIAnimation>("figure");
    float hudOffset = 70;  // how high it can be caught
};

// A play goes from Ready to Dropping, then either to Reported at a catch or through Missed to
// Reported. It ends when both the claw and the answer have come back, after which resetWawaji
// makes the window Ready again.
class qoWawajiWnd : public qoBaseWnd {
public:
    void init() override;
    void present();
    void refresh() override;
    // A play counts as performing while the claw moves or an answer may still come. Once the
    // answer is known to be lost, it lasts just until the claw has stopped.
    bool isPerforming() const override { return state != State::Ready && (claw->running() || !unanswered); }
    // Before the report nothing has been asked, so no answer can have been lost.
    void onMishap() { unanswered = state == State::Reported; }
    void onFrameUpdate(double) override;
    // The back key is swallowed while the claw goes down, since at that point neither a catch nor
    // a miss has been settled.
    bool onBack() override { return state == State::Dropping || qoBaseWnd::onBack(); }
    void onHide() override;
private:
    enum class State { Ready, Dropping, Missed, Reported };  // Missed: it comes up empty, and the server doesn't know yet
    void resetWawaji();
    void showControls(bool ready);
    void refreshInput();
    void onInput();
    void onBegin();
    void onZhuaqi(qoWawajiItem& prize);
    void report(int index);
    void refreshGrab();
    Ref<qoUIAnimation> effect(const char* name) const { return ui->get<qoUIAnimation>(name); }

    std::optional<Layout> ui;
    Ref<Node> claw;
    Ref<qoUIAnimation> heroAvatar;  // who hangs in it
    const Ref<Joystick> stick = make<Joystick>(320, 160);
    std::vector<Ref<qoWawajiItem>> nodeItem;
    std::string shown;  // the prizes that they are
    Point pointZhuazi;  // where the claw rests: where the player has steered it
    State state = State::Ready;
    int resultComeBack = 0;   // a play ends when both are back, the claw and the server's answer
    bool unanswered = false;  // that one won't come any more
};
Window<qoWawajiWnd> window("Wawaji", FullScreen | EveryFrame);

Mishap stopped([](Mishap::Kind) {
    if (auto* shown = window.shown()) shown->onMishap();
});

void qoWawajiWnd::init() {
    ui = load("xkbi/wawaji.xkbi");
    claw = ui->node("claw");
    heroAvatar = effect("caught");
    // The resting point starts where the layout has put the claw; from then on steering changes
    // it, and each play returns to it.
    pointZhuazi = {claw->x, claw->y};
    for (int i = 0; i < Prizes; i++) {
        ui->node("prizes")->add(nodeItem.emplace_back(make<qoWawajiItem>()));
        nodeItem[i]->name = std::to_string(i + 1);
        nodeItem[i]->x = float(i) * wawajiDistance;
    }
    stick->name = "joystick";
    stick->moved = [this] { effect("lever")->play(stick->side() > 0 ? "animation3" : stick->side() < 0 ? "animation2" : "animation"); };
    ui->node("steering")->add(stick);
    ui->image("belt")->drift = {BeltStep * 30 / ui->node("belt")->width, 0};
    for (auto* arrow : {"left", "right", "hint"}) breathe(*ui->node(arrow));
    ui->onTap("btnInput", [this] { onInput(); });
    ui->onTap("btnBegin", [this] { onBegin(); });
    on(Event_Dolls_GrabAck, [this] {
        // An answer counts towards the play only if this window is still waiting for it. Otherwise
        // there is no claw to wait for, and the winnings are shown at once.
        if (isShow() && state == State::Reported) refreshGrab();
        else reveal(kHeroTrialHandler->caught);
    });
    on(Event_Dolls_PutCoinAck, [] {
        for (auto* sound : {"audio/sound/ui_toubi.mp3", "audio/sound/ui_wawajikaishi.mp3"}) g_Audio.playSound(sound);
    });
}

// Also after a play whose answer was lost with the line: its claw has come back, and nothing ends it.
void qoWawajiWnd::refresh() {
    // The list is compared as text, so a change of the coins alone updates the buttons and doesn't
    // set up the prizes anew.
    if (state != State::Ready || shown != kHeroTrialHandler->DollsList.json()) present();
    else refreshInput();
}

void qoWawajiWnd::present() {
    state = State::Ready;
    resultComeBack = 0;
    unanswered = false;
    // The running movement must end before the claw is put back, or it would go on pulling it away
    // and run its remaining steps.
    claw->stop();
    claw->put(pointZhuazi.x, pointZhuazi.y);
    effect("fingers")->play("animation", true);
    heroAvatar->stop();
    heroAvatar->visible = ui->node("layerCry")->visible = false;
    for (int i = 0; i < Prizes; i++) nodeItem[i]->refresh(kHeroTrialHandler->DollsList[i]);
    shown = kHeroTrialHandler->DollsList.json();
    showControls(true);
    reveal(kHeroTrialHandler->caught);
}

void qoWawajiWnd::resetWawaji() {
    // Only the end of a play lines the places up again; present by itself leaves them where they
    // have ridden to.
    for (int i = 0; i < Prizes; i++) nodeItem[i]->x = float(i) * wawajiDistance;
    present();
}

static int coinsOwned() { return kWealthHandler->getWealthMoneyByType(ECommonAwardType::DollsMoney); }

void qoWawajiWnd::refreshInput() {
    int plays = kHeroTrialHandler->DollsInfo["DollsCount"].num();
    ui->label("coins")->show(fmt::format("X{}", plays));
    // Grey is just the look here. With no plays left the button can still be tapped in Ready, and
    // onBegin then tells the player to put in coins.
    ui->node("btnBegin")->grey = state == State::Ready && plays > 0 ? AsAbove : Yes;
    ui->node("btnInput")->grey = state == State::Ready && coinsOwned() > 0 ? AsAbove : Yes;
}

// The state must be set before this is called, because refreshInput reads it to choose the grey of
// the buttons.
void qoWawajiWnd::showControls(bool ready) {
    stick->enabled = ui->button("btnInput")->enabled = ui->button("btnBegin")->enabled = ui->node("hint")->visible = ready;
    refreshInput();
    effect("lever")->play(ready ? "animation" : "animation1");
    effect("knob")->play(ready ? "animation2" : "animation3", ready);
}

void qoWawajiWnd::onFrameUpdate(double) {
    int side = state == State::Ready ? stick->side() : 0;
    // The limit is tested before the step, so the claw may pass it by less than one step: from
    // 1449 it still goes to 1457. The resting point moves along, so that the claw comes back to
    // where it was steered.
    if (side > 0 ? pointZhuazi.x < RightStop : side < 0 && pointZhuazi.x > LeftStop) claw->x = pointZhuazi.x += float(side) * ClawStep;
    for (auto& prize : nodeItem)
        if (state == State::Dropping && prize->holds({claw->x, claw->y})) onZhuaqi(*prize);
    for (auto& prize : nodeItem) prize->ride();
    if (g_Scene->top() != this) reveal(kHeroTrialHandler->caught);
}

// Who leaves in the middle of a play has paid for it, and keeps what it has won.
void qoWawajiWnd::onHide() {
    // The empty play is normally reported when the claw is up again. Stopping the claw below drops
    // that step, so the report is sent here first.
    if (state == State::Missed) report(0);
    claw->stop();
    reveal(kHeroTrialHandler->caught);
}

void qoWawajiWnd::onInput() {
    if (int coins = coinsOwned(); coins > 0) showOtherCountSelcetWnd(coins);
    else showBubble("充军令不足");
}

void qoWawajiWnd::onBegin() {
    if (kHeroTrialHandler->DollsInfo["DollsCount"].num() <= 0) return showBubble("请先投币");
    state = State::Dropping;
    showControls(false);
    // The claw can catch during the 1.2 seconds down and the second it waits below. After that
    // Missed ends the catching, so nothing is taken on the way up, and the top counts the claw as
    // back and reports index 0.
    claw->run()
        .moveBy(0, -Depth, 1.2f)
        .then([this] { effect("fingers")->play("animation2"); })
        .wait(1)
        .then([this] { state = State::Missed; })
        .moveTo(pointZhuazi.x, pointZhuazi.y, 1.2f)
        .then([this] {
            refreshGrab();
            report(0);
        });
}

void qoWawajiWnd::report(int index) {
    // The state is set before the request goes out, since the answer is counted only in Reported.
    state = State::Reported;
    WS_Dolls_Grab_Req(index);
}

void qoWawajiWnd::onZhuaqi(qoWawajiItem& prize) {
    bool bomb = prize.index == 0;
    // A bomb reports the same 0 as a miss. The report also comes before the animations, so the
    // server's answer may arrive while the claw is still below.
    report(prize.index);
    effect("fingers")->play(bomb ? "animation3" : "animation2");
    if (bomb) {
        prize.explode();
        for (auto& other : nodeItem) other->flinch();
    } else {
        prize.visible = false;
        heroAvatar->visible = qoHeroTable.find(prize.hero);
        heroAvatar->refreshHeroTemplateId(prize.hero);
        heroAvatar->play("pickup", true);
        // The figure hangs lower by its scaled height, so that heroes of different sizes are held
        // near the head.
        heroAvatar->put(10, -heroAvatar->scale * heightOf(prize.hero));
    }
    // This cancels the rest of the drop begun in onBegin. Otherwise its later steps would set
    // Missed and report a second time.
    claw->stop();
    claw->run().wait(bomb ? 0.5f : 1).moveTo(pointZhuazi.x, pointZhuazi.y, 1).then([this] { refreshGrab(); });
}

void qoWawajiWnd::refreshGrab() {
    // Whichever comes first, claw or answer, just raises the count; the second one starts the
    // ending. The claw's own return therefore never shows a result that isn't known yet.
    if (++resultComeBack != 2) return;
    // Any result but 1 lets the hero slip: after a second it falls for another, and two seconds
    // later the crying layer appears. That is about 4 seconds in, one before the 3 + 1 + 1 seconds
    // of the claw below are over and present hides the layer again.
    if (kHeroTrialHandler->DollsGrabResult != 1)
        heroAvatar->run().wait(1).moveTo(10, -400, 1).ease(In).hide().wait(2).then([this] { ui->node("layerCry")->visible = true; });
    claw->stop();
    claw->run()
        .moveTo(pointZhuazi.x > width / 2 ? -200 : width + 200, pointZhuazi.y, 3)
        .then([this] {
            effect("fingers")->play("animation", true);
            heroAvatar->visible = false;
        })
        .moveTo(pointZhuazi.x, pointZhuazi.y, 1)
        .wait(1)
        .then([this] { resetWawaji(); });
}

}

void showWawajiWnd() { window.show().present(); }
