// Plays what res/ holds or code makes. Nothing sounds, and nothing fails, before the device has been opened.
//
// Sounds are read and drawn on a thread of their own, so no frame waits for one. What has been heard or preloaded starts at once;
// a tune goes on until the next one is ready, and fades beside it.
#pragma once
#include <string_view>
#include <vector>

namespace audio {
bool open(bool heard = true);  // by the client that has a player in front of it; unheard: for tools and tests, which take it
void close();
int play(std::string_view path, bool loop);  // an id to stop it by, or -1
bool playing(int id);
void stop(int id);
void stopAll();  // the tune goes on
void preload(std::string_view path);
void effectsVolume(float volume);
void music(std::string_view path, bool loop);  // in place of what plays; "" for silence
void musicVolume(float volume);
void pause(bool paused);                  // all of it, and on from there
std::vector<float> take(double seconds);  // what would be heard next, left and right in turns; 1 is full scale
}
