// Plays what res/ holds or code makes. Nothing sounds, and nothing fails, before the device has been opened.
#pragma once
#include <string_view>

namespace audio {
bool open();  // by the client that has a player in front of it
void close();
int play(std::string_view path, bool loop);  // an id to stop it by, or -1
bool playing(int id);
void stop(int id);
void stopAll();
void preload(std::string_view path);
void effectsVolume(float volume);
void music(std::string_view path, bool loop);  // in place of what plays; "" for silence
void musicVolume(float volume);
}
