// The tutorial: one step at a time leads the player through the real windows of other features. Lesson.h tells how a step is written.
//
//   g_Guide->execGuide(GUIDE_STEP_ARENA);
//   if (g_Guide->isGuiding()) return;                // this would disturb it
//
// Nothing of it is stored: where the finger points follows, in every frame, from the player's state and the window in front.
#pragma once
#include "client/player/Handler.h"
#include "engine/Node.h"
#include <map>
#include <set>

enum GuideStep {
    GUIDE_STEP_STORY = 1000,
    GUIDE_STEP_FRISTIN,
    GUIDE_STEP_LEVEL002,
    GUIDE_STEP_LEVEL003,
    GUIDE_STEP_LEVEL004,
    GUIDE_STEP_LEVEL005,
    GUIDE_STEP_LEVEL006,
    GUIDE_STEP_WEAREQUIP,
    GUIDE_STEP_DAILYTASK = 2008,
    GUIDE_STEP_HEROTRAIL = 2010,
    GUIDE_STEP_TECH,
    GUIDE_STEP_HEROXIULIAN = 2020,
    GUIDE_STEP_WORLD = 3002,
    GUIDE_STEP_ARENA = 3004,
    GUIDE_STEP_PATA = 3006,
    GUIDE_STEP_TUANSHU = 3008,
    GUIDE_STEP_FIRSTMAZE = 4001,
};

class qoBaseWnd;
class qoGuideBase;
struct Lesson;
struct Stop;

class qoGuide {
public:
    ~qoGuide();
    void welcome() { welcomed = true; }  // he has come by the loading window: whom tools and tests put into the game is never guided
    void execGuide(int id);              // one of GUIDE_STEP_..., else none runs any more
    void stopCurGuideStep();
    bool isGuiding() const { return curGuideStep && !course.leftAlone; }
    bool mayTalk() const { return welcomed && !isGuiding(); }  // a feature may tell its own story
    void onFrameUpdate(double dt);
private:
    struct Course {               // of the lesson that runs
        std::map<int, int> taps;  // by stop
        std::set<int> visited;
        bool leftAlone = false;
        double waited = 0;  // seconds without anything to point at
    };
    void turnTo(int lesson);
    void finish();
    void giveUp(const Lesson& lesson);
    void follow(const Lesson& lesson, qoBaseWnd& front, double dt);
    void leadOut(const Lesson& lesson, qoBaseWnd& front, double dt);
    void wait(const Lesson& lesson, double seconds, double dt);
    void visit(const Lesson& lesson, int index, Node& control);
    void take(const Stop& stop, int index, Node& control);
    void drag(const Stop& stop, Node& control);

    bool welcomed = false;
    const qoGuideBase* curGuideStep = nullptr;
    int curLesson = 0;     // the earliest that is needed now
    std::set<int> closed;  // lessons given up, or ended by their last tap
    Course course;
    std::set<int> told, detours;      // talks since the step began; steps that have had their turn
    double pause = 0, untilDrag = 0;  // seconds
};
extern Handler<qoGuide> g_Guide;

void guideFirstAutoCombat();  // a battle shows its controls: once, the player is taught two of them
