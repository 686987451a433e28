/*
 * Leads the player through the steps with a finger that points at one control at a time. On each
 * frame onFrameUpdate builds the step's script anew and takes its first lesson that isn't over;
 * follow picks the stop that fits the front window, visit talks and points, and take carries out
 * the tap. `course` remembers what was tried in the present lesson, `closed` and `told` belong to
 * the step, and `detours` outlasts it. execGuide must come first, and it does nothing until the
 * player is welcomed.
 */
#include "qoGuide.h"
#include "Lesson.h"
#include "base/log.h"
#include "client/online/msg_Sync.h"
#include "client/ui/Scene.h"
#include "engine/Stage.h"
#include "features/campaign/campaign.h"
#include "guide.h"
#include "qoGuideWnd.h"
#include "rules/battle/places.h"
#include <algorithm>
#include <fmt/format.h>

Handler<qoGuide> g_Guide;

constexpr int MostTaps = 3;  // on one stop: what they haven't done, more won't do
constexpr int FirstChapterTalk = 10001, MiddleCell = 5;
// Patience is for a control that may still appear, ShortPatience for a window where the lesson
// finds nothing to do.
constexpr double Patience = 8, ShortPatience = 2, DragAgain = 10;  // seconds

// Walks the chain of steps back from `first`. An unknown id gives null, and execGuide then leaves
// the guide without a step.
const qoGuideBase* qoGuideBase::find(int id) {
    const qoGuideBase* step = first;
    while (step && step->id != id) step = step->before;
    return step;
}

// ---- Windows and their controls

static Ref<Node> touchable(qoBaseWnd& window, std::string_view path, bool evenDisabled = false) {
    Ref<Node> control = findNode(&window, path);
    auto* button = dynamic_cast<Button*>(control.get());
    return control && control->shown() && (!button || button->enabled || evenDisabled) ? control : nullptr;
}

// Hidden but with an action running: the control is on its way in, so follow waits for it instead
// of trying an earlier stop.
static bool isAppearing(qoBaseWnd& window, std::string_view path) {
    Ref<Node> control = findNode(&window, path);
    return control && !control->visible && control->running();
}

bool isSeen(std::string_view window, std::string_view control) {
    return frontWindow() && frontWindow()->name == window && touchable(*frontWindow(), control);
}

static void press(Node& control) {
    auto* button = dynamic_cast<Button*>(&control);
    if (!button) return;
    // The braces copy the three handlers before the first one runs, so a tap may close the window
    // and destroy the button without harm to the loop.
    for (auto& part : {button->down, button->tap, button->up})
        if (part) part();
}

static const char* wayOutOf(qoBaseWnd& window) {
    for (const char* name : {"btnReturn", "finish", "close"})
        if (findNode(&window, name)) return name;
    return nullptr;
}

static bool stopsAt(const Lesson& lesson, std::string_view window) { return std::ranges::count(lesson.stops, window, &Stop::window) > 0; }

// ---- Steps

qoGuide::~qoGuide() {
    if (isGuiding()) hideGuideWnd();  // it lies above the scenes, and would cover the login
}

void qoGuide::execGuide(int id) {
    if (!welcomed) return;
    hideGuideWnd();
    curGuideStep = qoGuideBase::find(id);
    // `detours` isn't cleared with the rest: a step that is entered again after its detour must
    // not take it a second time.
    closed.clear();
    turnTo(0);
    pause = untilDrag = 0;
    told.clear();
    if (curGuideStep && curGuideStep->parts.start) curGuideStep->parts.start();
}

void qoGuide::stopCurGuideStep() {
    hideGuideWnd();
    // The step is cleared before its stop runs, so a call back into the guide from there finds no
    // step and can't stop it twice.
    if (auto* step = std::exchange(curGuideStep, nullptr); step && step->parts.stop) step->parts.stop();
}

void qoGuide::finish() {
    // Read first, because stopping clears the step. 0 means that no step follows.
    int next = curGuideStep->parts.next;
    stopCurGuideStep();
    if (next) execGuide(next);
}

void qoGuide::turnTo(int lesson) {
    curLesson = lesson;
    course = {};
}

void qoGuide::giveUp(const Lesson& lesson) {
    echoInfo(fmt::format("the guide gives up lesson {} of step {}, in the window {}", curLesson + 1, curGuideStep->id,
                         frontWindow() ? frontWindow()->name : "none"));
    // Three ways to give up: an awaited lesson stays current in silence until the script moves on,
    // a vital one ends the whole step without its `next`, and any other is closed so that the
    // following one gets its turn.
    if (lesson.awaited) {
        course.leftAlone = true;
        hideGuideWnd();
    } else if (lesson.vital) {
        stopCurGuideStep();
    } else {
        closed.insert(curLesson);
    }
}

void qoGuide::onFrameUpdate(double dt) {
    if (!curGuideStep || !curGuideStep->parts.script) return;
    dt = std::min(dt, 0.25);  // while the player was away nothing went on that could have been waited for
    pause -= dt;
    untilDrag -= dt;
    if (pause > 0) return;
    Script script = curGuideStep->parts.script();
    int earliest = 0;  // what an answer has brought late, or a lost line has taken back, may call for a lesson that was passed by
    // Closed lessons are known by their index, so a script must keep its lessons in the same
    // places from frame to frame. A lesson without a detour has 0 there, which is never inserted.
    auto isOver = [&](const Lesson& lesson) { return !lesson.needed || closed.contains(earliest) || detours.contains(lesson.detour); };
    while (earliest < int(script.size()) && isOver(script[size_t(earliest)])) earliest++;
    if (earliest >= int(script.size())) return finish();
    if (earliest != curLesson) turnTo(earliest);
    const Lesson& lesson = script[size_t(curLesson)];
    if (lesson.detour) {
        detours.insert(lesson.detour);
        execGuide(lesson.detour);
        return;
    }
    // Asked only after the lesson is chosen: once another one is due, turnTo has cleared this and
    // the guide speaks up again.
    if (course.leftAlone) return;
    if (isOnTheWay()) return liftFinger();
    follow(lesson, *frontWindow(), dt);
}

// ---- Where the finger points

void qoGuide::follow(const Lesson& lesson, qoBaseWnd& front, double dt) {
    // Without this, a player who loses the same level three times would use up the taps on its
    // buttons.
    if (front.name == "Combat" && !stopsAt(lesson, front.name)) course.taps.clear();  // they have led to a battle, however it ends
    // From the last stop to the first, as the later ones are nearer to the goal.
    for (int index = int(lesson.stops.size()); index-- > 0;) {
        const Stop& stop = lesson.stops[size_t(index)];
        if (!stop.when || stop.window != front.name) continue;
        if (Ref<Node> control = touchable(front, stop.control, stop.evenDisabled)) return visit(lesson, index, *control);
        if (isAppearing(front, stop.control)) return wait(lesson, Patience, dt);
    }
    // Nothing here fits. A lesson that starts from the main window can be led back there; others
    // wait briefly, or hide the finger over a small window that isn't theirs, where no time
    // counts.
    if (stopsAt(lesson, "Main")) leadOut(lesson, front, dt);
    else if (front.traits & FullScreen || stopsAt(lesson, front.name)) wait(lesson, ShortPatience, dt);
    else hideGuideWnd();
}

// A window without a way out is the player's own: a battle, a talk, a hero who joins, the wait for the server.
void qoGuide::leadOut(const Lesson& lesson, qoBaseWnd& front, double dt) {
    if (front.name == "Main") return wait(lesson, Patience, dt);
    const char* name = wayOutOf(front);
    if (!name) return hideGuideWnd();
    Ref<Node> way = touchable(front, name);
    if (!way) return wait(lesson, Patience, dt);
    course.waited = 0;
    pointFinger(*way, [way, map = front.name == "WarForce"] {
        showGuideWnd();
        if (map) hideWarForce();
        else press(*way);  // a map's own button leads to the list of chapters
    });
}

void qoGuide::wait(const Lesson& lesson, double seconds, double dt) {
    showGuideWnd();
    // Adds up over the frames of one course and starts again from 0 whenever something to point at
    // is found.
    if ((course.waited += dt) > seconds) giveUp(lesson);
}

void qoGuide::visit(const Lesson& lesson, int index, Node& control) {
    const Stop& stop = lesson.stops[size_t(index)];
    course.waited = 0;
    // After three taps on one stop, the next arrival there gives up.
    if (course.taps[index] >= MostTaps) return giveUp(lesson);
    // The insertion makes sure that a line is said once per step. The finger follows on a later
    // frame.
    if (stop.talk && told.insert(stop.talk).second) {
        hideGuideWnd();
        showGuideTalkWnd(stop.talk, {}, stop.talk >= FirstChapterTalk);
        return;
    }
    if (g_Stage->locked()) return liftFinger();  // a talk follows a window that closes at once, the finger when it can be followed
    // visit runs on each frame, but arrive only on the first one at this stop in a course.
    if (course.visited.insert(index).second && stop.arrive) stop.arrive();
    if (!isGuiding()) return;
    if (stop.drags) return drag(stop, control);
    // The stop is captured by value: the script it comes from is gone after this frame, long
    // before the player taps.
    pointFinger(control, [this, stop, index, control = Ref<Node>(&control)] { take(stop, index, *control); });
}

void qoGuide::take(const Stop& stop, int index, Node& control) {
    showGuideWnd();
    course.taps[index]++;
    pause = stop.rest;
    // Done before act or press, which may start another step: closing the lesson afterwards would
    // mark one of the new step's lessons.
    if (stop.last) closed.insert(curLesson);
    if (stop.act) stop.act();
    else press(control);
    if (stop.milestone) WS_Common_ProcessTracking_Req(stop.milestone);
}

void qoGuide::drag(const Stop& stop, Node& control) {
    Ref<Node> camp = findNode(frontWindow(), "own");
    // Between two showings the guide hides, so that the player can drag the hero himself. Drags
    // don't count as taps, so this repeats until he is lined up.
    if (untilDrag > 0 || !camp) return hideGuideWnd();
    untilDrag = DragAgain;
    pause = showHeroMove(stop.drags, control, camp->toWorld(getCombatHeroPos(ForceType::Left, MiddleCell)));
}
