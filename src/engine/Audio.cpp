#include "Audio.h"
#include "Sound.h"
#include "base/files.h"
#include "base/log.h"
#include "stock.h"
#include <SDL.h>
#include <SDL_mixer.h>
#include <algorithm>
#include <cstring>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace {
// An effect stays in memory until others need its place; the one heard longest ago goes first.
struct Heard {
    std::unique_ptr<Mix_Chunk, void (*)(Mix_Chunk*)> chunk{nullptr, Mix_FreeChunk};
    std::vector<int16_t> samples;  // of a drawn one, which the mixer reads in place
    unsigned last = 0;
};
constexpr size_t Room = 24 << 20;
constexpr int Voices = 24;

struct Device {
    std::map<std::string, Heard, std::less<>> effects;
    int ids[Voices] = {};  // who plays on each channel: a number is given once
    int count = 0;
    unsigned clock = 0;
    Mix_Music* tune = nullptr;
    std::string notes;  // of a drawn tune
};
}
static std::unique_ptr<Device> device;
static float effects = 1, tunes = 1;  // kept for a device that opens later

static int loudness(float volume) { return int(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME); }

bool audio::open() {
    if (device) return true;
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0 || Mix_OpenAudio(Sound::Rate, AUDIO_S16SYS, 2, 1024) != 0) {
        echoInfo(std::string("no sound: ") + SDL_GetError());
        return false;
    }
    Mix_AllocateChannels(Voices);
    device = std::make_unique<Device>();
    effectsVolume(effects);
    musicVolume(tunes);
    return true;
}

void audio::close() {
    if (!device) return;
    stopAll();
    music("", false);
    device.reset();
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

static void makeRoom() {
    size_t all = 0;
    for (auto& [path, heard] : device->effects) all += heard.chunk ? heard.chunk->alen : 0;
    while (all > Room) {
        auto oldest = device->effects.end();
        for (auto at = device->effects.begin(); at != device->effects.end(); ++at) {
            bool busy = false;
            for (int channel = 0; channel < Voices; channel++)
                busy |= Mix_Playing(channel) && Mix_GetChunk(channel) == at->second.chunk.get();
            if (!busy && at->second.last != device->clock && (oldest == device->effects.end() || at->second.last < oldest->second.last))
                oldest = at;
        }
        if (oldest == device->effects.end()) return;
        all -= oldest->second.chunk ? oldest->second.chunk->alen : 0;
        device->effects.erase(oldest);
    }
}

static Mix_Chunk* effectOf(std::string_view path) {
    auto known = device->effects.find(path);
    if (known == device->effects.end()) {
        Heard heard;
        std::string file = findAsset(path);
        if (!file.empty()) heard.chunk.reset(Mix_LoadWAV(file.c_str()));  // its content tells its kind, whatever its name says
        if (!file.empty() && !heard.chunk) echoError("sound " + file + ": " + Mix_GetError());
        Ref<Sound> drawn = heard.chunk || !stock.sound ? nullptr : stock.sound(path);
        if (drawn) {
            for (int16_t sample : drawn->samples) heard.samples.insert(heard.samples.end(), drawn->channels == 1 ? 2 : 1, sample);
            heard.chunk.reset(Mix_QuickLoad_RAW(reinterpret_cast<uint8_t*>(heard.samples.data()), uint32_t(heard.samples.size() * 2)));
        }
        known = device->effects.emplace(path, std::move(heard)).first;
    }
    known->second.last = ++device->clock;
    makeRoom();
    return known->second.chunk.get();
}

int audio::play(std::string_view path, bool loop) {
    Mix_Chunk* chunk = device ? effectOf(path) : nullptr;
    int channel = chunk ? Mix_PlayChannel(-1, chunk, loop ? -1 : 0) : -1;
    return channel < 0 ? -1 : device->ids[channel] = ++device->count;
}

static int channelOf(int id) {
    if (!device || id <= 0) return -1;
    auto* at = std::find(device->ids, device->ids + Voices, id);
    int channel = int(at - device->ids);
    return channel < Voices && Mix_Playing(channel) ? channel : -1;
}

bool audio::playing(int id) { return channelOf(id) >= 0; }
void audio::stop(int id) {
    if (int channel = channelOf(id); channel >= 0) Mix_HaltChannel(channel);
}
void audio::stopAll() {
    if (device) Mix_HaltChannel(-1);
}
void audio::preload(std::string_view path) {
    if (device) effectOf(path);
}

void audio::effectsVolume(float volume) {
    effects = volume;
    if (device) Mix_Volume(-1, loudness(volume));
}

void audio::musicVolume(float volume) {
    tunes = volume;
    if (device) Mix_VolumeMusic(loudness(volume));
}

static std::string waveFile(const Sound& sound) {  // the mixer reads tunes from files only
    std::string file(44, '\0');
    auto put = [&](size_t at, uint32_t value, size_t size) { std::memcpy(&file[at], &value, size); };
    uint32_t bytes = uint32_t(sound.samples.size() * 2), frame = uint32_t(sound.channels * 2);
    std::memcpy(&file[0], "RIFF", 4);
    std::memcpy(&file[8], "WAVEfmt ", 8);
    std::memcpy(&file[36], "data", 4);
    put(4, bytes + 36, 4);
    put(16, 16, 4);
    put(20, 1, 2);
    put(22, uint32_t(sound.channels), 2);
    put(24, Sound::Rate, 4);
    put(28, Sound::Rate * frame, 4);
    put(32, frame, 2);
    put(34, 16, 2);
    put(40, bytes, 4);
    return file.append(reinterpret_cast<const char*>(sound.samples.data()), bytes);
}

void audio::music(std::string_view path, bool loop) {
    if (!device) return;
    Mix_HaltMusic();
    if (device->tune) Mix_FreeMusic(device->tune);
    device->tune = nullptr;
    device->notes.clear();
    if (path.empty()) return;
    std::string file = findAsset(path);
    if (!file.empty()) device->tune = Mix_LoadMUS(file.c_str());
    if (!file.empty() && !device->tune) echoError("music " + file + ": " + Mix_GetError());
    if (Ref<Sound> drawn = device->tune || !stock.sound ? nullptr : stock.sound(path)) {
        device->notes = waveFile(*drawn);
        device->tune = Mix_LoadMUS_RW(SDL_RWFromConstMem(device->notes.data(), int(device->notes.size())), 1);
    }
    if (device->tune) Mix_FadeInMusic(device->tune, loop ? -1 : 1, loop ? 600 : 0);
}
