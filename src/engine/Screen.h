// The window, or none: then pictures of the screen can still be taken. It shows the stage at one scale, in its middle: see Stage::cutOn.
//
//   Screen screen({.title = "三国"});
//   while (screen.poll(stage)) { stage.update(dt); screen.show(stage); screen.rest(1 / 30.0); }
#pragma once
#include "Picture.h"
#include "base/Function.h"
#include <memory>
#include <string>

class Stage;

class Screen {
public:
    struct Options {
        int width = 1480, height = 720;
        bool hidden = false;
        bool retouch = true;  // where a processor draws, only what has changed; false: as with a graphics card, to compare
        std::string title{};
    };
    explicit Screen(const Options& options);  // throws, and says why, when there is no way to draw
    ~Screen();
    Screen(const Screen&) = delete;
    bool poll(Stage& stage);           // hands its size, touches, keys and typed text on; false when the player closes the window
    Function<void()> back;             // Escape, or a phone's back key, where nothing is typed
    void show(const Stage& stage);     // draws a frame, unless it is the one that is seen already
    void rest(double slowInterval);    // until the next is due: 60 a second, or so many seconds apart where drawing is slow
    Picture shot(const Stage& stage);  // a frame as a picture
    struct Figures {
        int calls = 0, quads = 0;
        double cpu = 0;
        bool drawn = false;
        int postponed = 0;    // pictures that are left to the next frame
        double driver = 0;    // milliseconds of processor, on all its threads
    } last;                   // of the last frame; cpu: milliseconds before the driver
    bool background() const;  // the player looks elsewhere
private:
    struct Inside;
    std::unique_ptr<Inside> inside;
};
