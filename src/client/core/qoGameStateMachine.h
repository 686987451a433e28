// The phases of a run: logo, login, and the game itself. Each adds itself, in the file that holds it:
//
//   static GamePhase logo{GameState_Logo, enter, leave, update};
//
// update() is a frame of the game, 30 times a second; the stage's runs and touches follow the screen.
#pragma once

enum GameState { GameState_Invalid, GameState_Logo, GameState_Login, GameState_Scene, GameState_Max };

class GamePhase {
public:
    GamePhase(GameState id, void (*onEnter)(), void (*onExit)(), void (*onUpdate)(double dt) = nullptr);
    GamePhase(const GamePhase&) = delete;
    void (*const onEnter)();
    void (*const onExit)();
    void (*const onUpdate)(double dt);
    static GamePhase* all[GameState_Max];
};

// What goes on in every frame whatever the phase, in this order:
//
//   static EachFrame music(FrameStep_Music, [](double dt) { ... });
enum FrameStep { FrameStep_Http, FrameStep_WebSocket, FrameStep_Music, FrameStep_Audio, FrameStep_Memory, FrameStep_RealName, FrameSteps };

class EachFrame {
public:
    EachFrame(FrameStep step, void (*run)(double dt)) { all[step] = run; }
    static void (*all[FrameSteps])(double dt);
};

class qoGameStateMachine {
public:
    void SetState(GameState id);           // in the next frame
    void setStateImmediate(GameState id);  // now, even from inside the phase that ends: what it frees lives until the frame's end
    GameState getCurrStateId() const { return current; }
    bool isOneSecondPassed() const { return oneSecondPassed; }
    double frameTime() const { return step; }  // seconds since the frame before
    void update();
    void appDidEnterBackground();
    void appWillEnterForeground();
    bool backgroundState = false;
private:
    void change(GameState id);

    GameState current = GameState_Invalid, next = GameState_Invalid;
    double lastTime = -1, accumTime = 0, step = 0;
    bool oneSecondPassed = false;
};
inline qoGameStateMachine g_GameStateMachine;
inline void (*onForeground)() = nullptr;  // the app is back: the line to the server may have been lost
