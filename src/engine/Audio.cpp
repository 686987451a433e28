#include "Audio.h"

bool audio::open() { return false; }
int audio::play(std::string_view, bool) { return -1; }
void audio::stop(int) {}
void audio::stopAll() {}
void audio::preload(std::string_view) {}
void audio::effectsVolume(float) {}
void audio::music(std::string_view, bool) {}
void audio::musicVolume(float) {}
