// The opening: a title, the first battle, another title, the naming; then the fairy's gifts, and the flight to the city.
#include "Lesson.h"
#include "base/Random.h"
#include "client/online/msg_Sync.h"
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/qoUIAnimation.h"
#include "features/battle/view/qoCombatScene.h"
#include "features/city/city.h"
#include "features/tavern/tavern.h"
#include "features/tips/tips.h"
#include "guide.h"
#include "qoFirstCombat.h"
#include "rules/battle/places.h"
#include "rules/worldmap/qoWorldTables.h"

// The step begins with title 1, and the battle starts as the call that follows the title's last
// line.
static qoGuideBase qoGuideStory{GUIDE_STEP_STORY, {.start = [] { showGuideTitleWnd(1, startFirstCombat); }}};

namespace {

// Soldier serves both as the avatar that stand draws and as the hero id given to
// showPubGetHeroWnd, so a new number must be valid for both.
constexpr int Fairy = 10003, Soldier = 4018, FirstGod = 5, Palace = 8;

// ---- He wakes

class qoGuideXianziWnd : public qoBaseWnd {
public:
    void init() override;
    void openEyeAnim();
    // Back is swallowed: the scene moves on through its own chain of callbacks, and leaving
    // halfway would cut that chain before the step is stopped.
    bool onBack() override { return true; }
private:
    Ref<Node> stand(int avatar, ForceType side, int cell);
    void onHuaxiongEnter();
    void onTalkOver_502();
    void onTalkOver_503();
    const Ref<qoCombatScene> layerScene = make<qoCombatScene>();
    Ref<qoUIAnimation> animEye;
};
Window<qoGuideXianziWnd> sceneWindow("GuideXianzi", FullScreen, showGuideXianziWnd);

void qoGuideXianziWnd::init() {
    add(layerScene);
    animEye = load("xkbi/guide_xianzi.xkbi").get<qoUIAnimation>("eye");
}

// Shadow and body hang on one node, so moving or scaling it carries both. Only the body is
// mirrored for the left side. Its name is how onHuaxiongEnter finds it again.
Ref<Node> qoGuideXianziWnd::stand(int avatar, ForceType side, int cell) {
    auto place = make<Node>();
    auto shadow = make<Image>("image/combat/yingzi.png", 130.f, 44.f);
    auto body = make<qoUIAnimation>();
    shadow->run().scaleTo(0.9f, 1).scaleTo(1, 1).repeat();
    body->name = "body";
    body->refreshAvatarId(avatar);
    body->stretchX = side == ForceType::Left ? -1 : 1;
    body->mix(0.25f);
    body->play("idle", true);
    place->add(shadow);
    place->add(body);
    Point at = getCombatHeroPos(side, cell);
    place->put(at.x, at.y);
    place->scale = 1.25f;
    layerScene->add(place, Figures);
    return place;
}

// The head of a chain in which each link starts the next: the eye opens, talk 501, the soldier is
// received, he runs in, talk 502, the god is shown, talk 503, the flight.
void qoGuideXianziWnd::openEyeAnim() {
    layerScene->load(Palace);
    // An avatar id of 0 means that the player has no looks yet; the soldier's are used for him.
    stand(g_Self->getAvatarId() ? g_Self->getAvatarId() : Soldier, ForceType::Left, 2);
    stand(Fairy, ForceType::Right, 2);
    animEye->play("animation_1");
    // Ends a wait left from an earlier opening, which would otherwise tell talk 501 a second time.
    animEye->stop();
    animEye->run().wait(EyeSeconds).then([this] {
        showGuideTalkWnd(501, {this, [this] {
                                   showPubGetHeroWnd({{"Id", Soldier}, {"bHave", false}}, {this, [this] { onHuaxiongEnter(); }});
                               }});
    });
}

void qoGuideXianziWnd::onHuaxiongEnter() {
    Ref<Node> hero = stand(Soldier, ForceType::Left, 4);
    // The lambdas below keep this plain pointer. They run on hero, which holds the body as its
    // child, so the body lives as long as they can be called.
    auto* body = static_cast<qoUIAnimation*>(findNode(hero, "body").get());
    // He is set back by a random distance and then runs exactly as far forward, so he ends on his
    // cell whatever the number. A draw of 10 gives 438, and a draw of 3 for the time gives 1.4
    // seconds.
    float far = 43.8f * float(randomInt(9, 11));
    hero->x -= far;
    body->play("run", true);
    hero->run()
        .moveBy(far, 0, 1.1f + 0.1f * float(randomInt(0, 6)))
        .then([body] { body->play("idle", true); })
        .wait(0.5f)
        .then([body] { body->playAnimationOnce("show", "idle"); })
        .wait(1)
        .then([this] {
            showGuideTalkWnd(502, {this, [this] { onTalkOver_502(); }});
        });
}

void qoGuideXianziWnd::onTalkOver_502() {
    showNewGodWnd(FirstGod, {this, [this] { showGuideTalkWnd(503, {this, [this] { onTalkOver_503(); }}); }});
}

// The story step is stopped before the flight begins; the next step is started when the flight
// ends.
void qoGuideXianziWnd::onTalkOver_503() {
    hide();
    g_Guide->stopCurGuideStep();
    showFirstWorldWnd();
}

// ---- He flies

class qoFirstWorld : public qoBaseWnd {
public:
    void init() override;
    void present();
    bool onBack() override { return true; }
private:
    Ref<Node> guideFog;
    Ref<qoUIAnimation> rightMan;
};
Window<qoFirstWorld> worldWindow("FirstWorld", FullScreen | Heavy, showFirstWorldWnd);

void qoFirstWorld::init() {
    Layout ui = load("xkbi/guide_world.xkbi");
    guideFog = ui.node("guideFog");
    rightMan = ui.get<qoUIAnimation>("rightMan");
    auto leftMan = ui.get<qoUIAnimation>("leftMan");
    leftMan->refreshAvatarId(Fairy);
    leftMan->play("idle", true);
    // Hung into the map's content, so that the fog's position is counted on the map and not in the
    // window.
    ui.get<Scroll>("map")->content->add(guideFog, 1);
}

void qoFirstWorld::present() {
    // Read at each showing, because the player's avatar can change; the fairy's is fixed and set
    // once in init.
    rightMan->refreshAvatarId(g_Self->getAvatarId());
    rightMan->play("idle", true);
    // Without this, a second showing would leave the former flight running, and its end would hide
    // the window and start the guide too early.
    guideFog->stop();
    guideFog->put(WORLD_SCENE_WIDTH - 200, WORLD_SCENE_HEIGHT - 200);
    // 4 seconds of gliding to the middle of the map and 1 of rest. The city is then shown before
    // the guide step starts, since a step points into the window in front.
    guideFog->run().moveTo(WORLD_SCENE_WIDTH / 2.f, WORLD_SCENE_HEIGHT / 2.f, 4).ease(InOut).wait(1).then([this] {
        hide();
        showMain();
        g_Guide->execGuide(GUIDE_STEP_FRISTIN);
    });
    // Sent as the flight begins, not when the city appears.
    WS_Common_ProcessTracking_Req(EProcessTracking::FirstMainCityIn);
}

}

void showGuideXianziWnd() { sceneWindow.show().openEyeAnim(); }
void showFirstWorldWnd() { worldWindow.show().present(); }
