// How a step of the tutorial is written: a script of lessons, each the way to one deed.
//
//   static qoGuideBase qoGuideShop{GUIDE_STEP_SHOP, {.script = []() -> Script {
//       return {{.needed = !hasBought(), .stops = {
//           {.window = "Main", .control = "Shop", .talk = 1201},
//           {.window = "Shop", .control = "goods/0/btnBuy"}}}};
//   }}};
//
// The script is written anew in every frame, so it says what is true now; only the number and order of its lessons are fixed. The
// finger follows the earliest lesson that is needed, also back to one that wasn't before, and points at its last stop that can be seen,
// or waits for one that is about to appear. From any other window it leads out, back to the city. So a restart, a late or lost answer
// or a pop-up needs no word in a script. A lesson that gets nowhere is given up, and the log says so.
#pragma once
#include "base/Function.h"
#include "client/ui/named.h"
#include "qoGuide.h"
#include <string>
#include <vector>

struct Stop {
    std::string window, control;  // its name in the table of windows, and a path for findNode
    bool when = true;
    int talk = 0;               // comes before the finger, once
    Function<void()> arrive;    // after the talk, once
    Function<void()> act;       // what a tap on the finger does; without it, what the control does
    int milestone = 0;          // an EProcessTracking that the tap reports
    double rest = 0.25;         // seconds in which the player only watches what it has done
    bool evenDisabled = false;  // the finger points at a button that can't be tapped, too
    int drags = 0;              // this hero, from the control to the middle of the line-up: the finger shows it, the player does it
    bool last = false;          // the tap ends the lesson, whatever comes of it
};

struct Lesson {
    bool needed = true;  // not yet done, and possible
    std::vector<Stop> stops;
    bool vital = false;    // the lessons after it make no sense without it
    bool awaited = false;  // where it gets nowhere he is left to himself, and the step goes on when he has done it
    int detour = 0;        // in place of stops: that step, once while he is in the game
};
using Script = std::vector<Lesson>;

class qoGuideBase {
public:
    struct Parts {
        Script (*script)() = nullptr;  // none: it runs until somebody stops it
        int next = 0;                  // follows its last lesson
        void (*start)() = nullptr;
        void (*stop)() = nullptr;  // however it ends, unless another step takes its place
    };
    qoGuideBase(int id, Parts parts) : id(id), parts(parts), before(first) { first = this; }
    qoGuideBase(const qoGuideBase&) = delete;
    static const qoGuideBase* find(int id);
    const int id;
    const Parts parts;
private:
    static inline constinit const qoGuideBase* first = nullptr;
    const qoGuideBase* const before;
};

bool isSeen(std::string_view window, std::string_view control);  // in the window in front
