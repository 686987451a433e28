// What waits for a good answer, and must be let go when none comes:
//
//   static Mishap stopped([](Mishap::Kind) { releaseMazeMove(); });
//
// A window that only a good answer closes needs no code for it: a hidden button "wayOut" in its layout appears after a mishap.
#pragma once

class Mishap {
public:
    enum Kind {
        Refusal,  // the server has said no
        NewLine,  // the connection has been made anew: what was asked on the old one is never answered
    };
    explicit Mishap(void (*run)(Kind kind)) : run(run), next(first) { first = this; }
    Mishap(const Mishap&) = delete;
    static void tell(Kind kind);  // while a player is in the game
private:
    static inline constinit Mishap* first = nullptr;
    void (*run)(Kind kind);
    Mishap* next;
};
