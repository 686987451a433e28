// The game as a program. main.cpp plays it in a window; tools and the robot player do without one.
//
//   Client client({.hidden = true});
//   client.visit();
//   showArenaWnd();
//   client.pass(0.5);
//   client.screen.shot(client.stage).save("arena.png");
#pragma once
#include "engine/Screen.h"
#include "engine/Stage.h"
#include <string>

class Client {
public:
    explicit Client(const Screen::Options& options);
    ~Client();
    Client(const Client&) = delete;
    void visit();               // in the game at once, without a login: for looking at windows
    bool turn();                // a drawn frame in real time; false when the player closes the window
    void pass(double seconds);  // as much time, without waiting for it
    void step(double dt);       // the game's frames that are due, then the stage's

    Stage stage;
    Screen screen;
    bool inRealTime = false;  // pass() waits too: for a server in another process
private:
    void giveBackMemory();

    std::string passing;  // a folder that goes with it
    double due = 0;
    bool resting = false;  // and what the game had freed has gone back
    int64_t last = 0;
};
