// Adds up what sounds at the moment: effects, and a tune beside the fade of the one before it. It knows no device and no thread.
//
//   AudioMix mix;
//   mix.change(city, true);
//   mix.start(1, blow, false);
//   mix.render(stereo, 1024);                       // 1 is full scale
#pragma once
#include "Sound.h"
#include <array>
#include <memory>

class AudioMix {
public:
    using Wave = std::shared_ptr<const Sound>;

    bool start(int id, Wave wave, bool loop, double speed = 1, float loud = 1);  // false when all places are taken
    void stop(int id);
    void stopEffects();
    bool playing(int id) const;
    void change(Wave tune, bool loop);  // none: silence
    void render(float* stereo, int frames);

    struct Fade {  // a loudness on its way, sample by sample, so that nothing clicks
        float now = 1, goal = 1, step = 1;
        void to(float loudness, double seconds);
        float next();
        bool out() const { return now == 0 && goal == 0; }
    };
    Fade effects, tunes, all;  // nothing goes on while `all` is out

private:
    struct Voice {
        Wave wave;
        int id = 0;  // 0 once it has been stopped, though its end may still be heard
        bool on = false, loop = false;
        double at = 0, speed = 1;
        float loud = 1;
        Fade fade;
        void add(float* stereo, const float* share, int frames);
        void leave(double seconds);
    };
    std::array<Voice, 24> played;
    std::array<Voice, 3> music;
};
