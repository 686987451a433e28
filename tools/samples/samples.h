// How tools and tests open any window by itself. One that needs something to show gets it here, so that the game holds no made-up data:
//
//   static const Sample level("Level", [] { showLevelDialog(ELevelType::Normal, 1, 10003); });
//
//   lookAt("Level");
#pragma once
#include "base/Value.h"
#include "client/ui/Window.h"
#include <chrono>

class Sample {
public:
    Sample(const char* window, void (*open)()) : window(window), open(open), next(first) { first = this; }
    Sample(const Sample&) = delete;
private:
    friend void lookAt(const AnyWindow& window);
    static inline constinit const Sample* first = nullptr;
    std::string_view window;
    void (*open)();
    const Sample* next;
};

void lookAt(const AnyWindow& window);                  // by its sample, or else by its own operation; throws when it has neither
bool lookAt(std::string_view name);                    // false: there is no such window
inline std::chrono::steady_clock::time_point opening;  // since when that window opens: not before what it shows has come

// Lets the stand-in answer what has been asked. A sample must open its window without a server too, if only empty.
void awaitAnswers();
Value sampleAwards();

void startSample();          // a battle in progress,
void endSample(int result);  // or one that has just ended
