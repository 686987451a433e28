// A strip of sound onto which instruments are played. One that goes round carries what rings past its end over to its start.
//
//   Tape tape(2, true);
//   tape.pluck(0, 293.7, 1.6, 0.5);                 // when, pitch, how long, how loud
//   tape.room(0.2);
//   return tape.sound(Tape::Music);
#pragma once
#include "engine/Sound.h"
#include <vector>

class Tape {
public:
    explicit Tape(double seconds, bool round = false) : line(size_t(seconds * Sound::Rate)), round(round) {}

    // a string of a zither or a lute; bend: slides up to the pitch
    void pluck(double at, double hz, double length, double loud, double bright = 0.5, double bend = 0);
    void flute(double at, double hz, double length, double loud, double breath = 0.25);
    void horn(double at, double hz, double length, double loud);
    void drum(double at, double hz, double length, double loud, double skin = 0.3);  // skin: the noise of the stroke
    void bell(double at, double hz, double length, double loud, double rough = 0);   // from a small bell to a gong
    void wood(double at, double hz, double loud);
    // noise around a pitch that moves; peak: when it is loudest
    void wind(double at, double length, double from, double to, double loud, double narrow = 0.35, double peak = 0.4);
    void crackle(double at, double length, double hz, double loud, int count);
    void breath(double at, double length, double hz, double loud, bool lady);  // somebody shouts under his breath

    void room(double share);            // the hall in which it sounds
    enum Kind { Effect, Soft, Music };  // how loud it may be beside others
    Sound sound(Kind kind) const;
private:
    void add(double at, double length, auto sample);  // sample(seconds since its start)
    double chance();                                  // -1..1, the same every time
    std::vector<float> line;
    bool round;
    uint32_t seed = 1;
};
