// A strip of sound onto which instruments are played. One that goes round carries what rings past its end over to its start.
//
//   Tape tape(2);
//   tape.pluck(0, 293.7, 1.6, 0.5);                 // when, pitch, how long, how loud
//   tape.room(0.2);
//   return tape.sound(Tape::Blow);
#pragma once
#include "engine/Sound.h"
#include <vector>

class Tape {
public:
    // speed: all that is played on it becomes so much higher and shorter; seed: of its noises
    explicit Tape(double seconds, bool round = false, double speed = 1, uint32_t seed = 1)
        : rate(Sound::Rate / speed), line(size_t(seconds * rate)), round(round), seed(seed) {}

    void pluck(double at, double hz, double length, double loud, double bright = 0.5);  // a string of a zither or a lute
    void flute(double at, double hz, double length, double loud, double breath = 0.25);
    void horn(double at, double hz, double length, double loud);
    void drum(double at, double hz, double length, double loud, double skin = 0.3);  // skin: the noise of the stroke
    void bell(double at, double hz, double length, double loud, double rough = 0);   // from a small bell to a gong
    void wood(double at, double hz, double loud);
    // noise around a pitch that moves; peak: when it is loudest
    void wind(double at, double length, double from, double to, double loud, double narrow = 0.35, double peak = 0.4);
    void crackle(double at, double length, double hz, double loud, int count);

    struct Throat {
        double size = 1;  // of the mouth: 1 is a man's, 0.85 a woman's
        double breath = 0.3;
    };
    // A syllable: from one vowel ("aeiou") and pitch to the other.
    void cry(double at, double length, const char* vowels, double from, double to, double loud, Throat throat);

    void room(double share);                           // the hall in which it sounds
    enum Kind { Tune, Interface, Blow, Voice, Step };  // all of a kind are equally loud to the ear
    Sound sound(Kind kind, double louder = 0) const;   // louder: decibels beside the others of its kind
private:
    void add(double at, double length, auto sample);  // sample(seconds since its start)
    double chance();                                  // -1..1, the same every time
    double rate;
    std::vector<float> line;
    bool round;
    uint32_t seed;
};
