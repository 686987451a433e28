/*
 * Plays effects and one tune through an AudioMix. A path that is in the cache starts at once;
 * another waits as a cue, or as the chosen tune, until the maker thread has read it and starts it.
 * Callers, the maker and SDL's callback share one Device and touch its state under its lock. Until
 * open has made that Device the calls do nothing, but the two volumes are remembered and applied
 * when it opens.
 */
#include "Audio.h"
#include "AudioMix.h"
#include "base/files.h"
#include "base/log.h"
#include "stock.h"
#include <SDL.h>
#include <SDL_mixer.h>
#include <algorithm>
#include <cmath>
#include <condition_variable>
#include <deque>
#include <exception>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <thread>

namespace {
// A sound stays in memory until others need its place; the one heard longest ago goes first.
struct Kept {
    AudioMix::Wave wave;  // none where there is nothing to hear
    // The device's clock at the last use. It counts uses and not time, so the smallest belongs to
    // the sound used longest ago.
    unsigned last = 0;
    int times = 0;
};
// 64 MiB, counted by makeRoom at two bytes a sample.
constexpr size_t Room = 64 << 20;

struct Cue {  // waits for its sound
    std::string path;
    bool loop = false;
    int id = 0;
};

class Device {
public:
    Device() : maker([this](std::stop_token stop) { make(stop); }) {}

    std::mutex lock;  // held for moments only: the device asks for the next samples under it
    AudioMix mix;
    int count = 0;  // of ids
    std::vector<Cue> cues;
    Cue tune;  // the chosen one, until it is ready
    std::condition_variable_any made;

    Kept* find(std::string_view path) {
        auto known = kept.find(path);
        if (known == kept.end()) return nullptr;
        known->second.last = ++clock;
        return &known->second;
    }
    // Puts a path in line to be read, once at most. With soon it goes to the front, even if it was
    // waiting further back as a preload. The caller must hold the lock.
    void want(std::string_view path, bool soon) {
        if (auto at = std::ranges::find(wanted, path); at != wanted.end()) {
            if (!soon) return;
            wanted.erase(at);
        }
        wanted.insert(soon ? wanted.begin() : wanted.end(), std::string(path));
        asked.notify_one();
    }
    bool start(Kept& sound, int id, bool loop) {
        // A sound that couldn't be read is kept without a wave, so that it isn't tried again at
        // every play.
        if (!sound.wave) return false;
        double varies = sound.wave->varies;
        if (varies == 0) return mix.start(id, sound.wave, loop);
        auto part = [n = ++sound.times](double step) { return std::fmod(n * step, 1); };  // never near the last ones
        // Speed stays within 1 ± varies, loudness between 1 and 10^-0.1, about 0.79. With varies
        // at 0.1 the first start runs at 1 + 0.1 * (2 * 0.7549 - 1), about 1.051, and the second
        // at about 1.002.
        return mix.start(id, sound.wave, loop, 1 + varies * (2 * part(0.7549) - 1), float(std::pow(10, -0.1 * part(0.5698))));
    }

private:
    void make(std::stop_token stop);
    void makeRoom();

    std::map<std::string, Kept, std::less<>> kept;
    unsigned clock = 0;
    std::deque<std::string> wanted;
    std::condition_variable_any asked;
    std::jthread maker;  // the last member: it uses the others
};
}
static std::unique_ptr<Device> device;
static float effects = 1, tunes = 1;  // kept for a device that opens later

static AudioMix::Wave read(const std::string& path) try {
    Sound sound;
    if (std::string file = findAsset(path); !file.empty()) {  // its content tells its kind, whatever its name says
        std::unique_ptr<Mix_Chunk, void (*)(Mix_Chunk*)> chunk(Mix_LoadWAV(file.c_str()), Mix_FreeChunk);
        if (chunk) {
            // Mix_LoadWAV converts to the form the device was opened with, two channels of 16
            // bits, so alen / 2 is the count of samples.
            auto* first = reinterpret_cast<const int16_t*>(chunk->abuf);
            sound.samples.assign(first, first + chunk->alen / 2);
            sound.channels = 2;
        } else echoError("sound " + file + ": " + Mix_GetError());
    }
    // Code may make the sound when no file gave any samples.
    if (sound.samples.empty() && stock.sound) sound = stock.sound(path);
    return sound.samples.empty() ? nullptr : std::make_shared<const Sound>(std::move(sound));
} catch (const std::exception& fault) {  // nobody above would hear of it on this thread
    echoError("sound " + path + ": " + fault.what());
    return nullptr;
}

void Device::make(std::stop_token stop) {
    std::unique_lock held(lock);
    // The wait also returns true when a stop comes while paths are still in line, so the stop is
    // checked as well; those paths are left unread.
    while (asked.wait(held, stop, [&] { return !wanted.empty(); }) && !stop.stop_requested()) {
        std::string path = wanted.front();
        // Reading is slow. Under the lock it would hold up the audio callback and every caller.
        held.unlock();
        AudioMix::Wave wave = read(path);
        held.lock();
        // The path stayed in line during the reading, so that nobody queued it a second time.
        // Others may have gone in front of it since, hence the search by value.
        std::erase(wanted, path);
        Kept& sound = kept[path];
        sound = {std::move(wave), ++clock};
        for (auto& cue : cues)
            if (cue.path == path) start(sound, cue.id, cue.loop);
        std::erase_if(cues, [&](const Cue& cue) { return cue.path == path; });
        if (tune.path == path) {
            mix.change(sound.wave, tune.loop);
            tune = {};
        }
        makeRoom();
        made.notify_all();
    }
}

void Device::makeRoom() {
    auto size = [](const Kept& sound) { return sound.wave ? sound.wave->samples.size() * 2 : 0; };
    size_t all = 0;
    for (auto& [path, sound] : kept) all += size(sound);
    // The last sound stays even if it alone exceeds Room. The one just read has the highest clock,
    // so it is never the one to go.
    while (all > Room && kept.size() > 1) {
        auto oldest = std::ranges::min_element(kept, {}, [](auto& entry) { return entry.second.last; });
        all -= size(oldest->second);
        kept.erase(oldest);  // whoever plays it still holds it
    }
}

// SDL calls this on its audio thread. 4096 bytes are 2048 samples of two bytes, or 1024 frames of
// left and right. The conversion below needs no lock, since the buffer belongs to this thread.
static void hear(void*, uint8_t* stream, int bytes) {
    thread_local std::vector<float> mixed;
    mixed.resize(size_t(bytes) / 2);
    {
        std::scoped_lock held(device->lock);
        device->mix.render(mixed.data(), bytes / 4);
    }
    std::ranges::transform(mixed, reinterpret_cast<int16_t*>(stream), [](float v) { return int16_t(bent(v, 0.9f, 1) * 32767); });
}

bool audio::open(bool heard) {
    if (device) return true;
    if (!heard) SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
    // With no change allowed the device's own rate and form are SDL's concern.
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0 || Mix_OpenAudioDevice(Sound::Rate, AUDIO_S16SYS, 2, 1024, nullptr, 0) != 0) {
        echoInfo(std::string("no sound: ") + SDL_GetError());
        return false;
    }
    device = std::make_unique<Device>();
    device->mix.effects = {effects, effects};
    device->mix.tunes = {tunes, tunes};
    // Unheard, the callback isn't set, so samples leave the mix through take alone and none are
    // lost to SDL.
    if (heard) Mix_HookMusic(hear, nullptr);
    return true;
}

void audio::close() {
    if (!device) return;
    // The order matters: SDL must let go of the callback before the device it reads is destroyed,
    // and the maker, which is joined by that, must be done with Mix_LoadWAV before the mixer
    // closes.
    Mix_HookMusic(nullptr, nullptr);
    device.reset();
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

int audio::play(std::string_view path, bool loop) {
    if (!device) return -1;
    std::scoped_lock held(device->lock);
    int id = ++device->count;
    if (auto* sound = device->find(path)) return device->start(*sound, id, loop) ? id : -1;
    device->cues.push_back({std::string(path), loop, id});
    device->want(path, true);
    // The id is given before the sound has been read. If there turns out to be nothing to hear,
    // playing(id) becomes false when the cue is dropped.
    return id;
}

bool audio::playing(int id) {
    if (!device || id <= 0) return false;
    std::scoped_lock held(device->lock);
    return device->mix.playing(id) || std::ranges::find(device->cues, id, &Cue::id) != device->cues.end();
}

void audio::stop(int id) {
    if (!device || id <= 0) return;
    std::scoped_lock held(device->lock);
    device->mix.stop(id);
    // A sound still being read must lose its cue, or it would start after it had been stopped.
    std::erase_if(device->cues, [&](const Cue& cue) { return cue.id == id; });
}

void audio::stopAll() {
    if (!device) return;
    std::scoped_lock held(device->lock);
    device->mix.stopEffects();
    device->cues.clear();
}

void audio::preload(std::string_view path) {
    if (!device) return;
    std::scoped_lock held(device->lock);
    if (!device->find(path)) device->want(path, false);
}

void audio::music(std::string_view path, bool loop) {
    if (!device) return;
    std::scoped_lock held(device->lock);
    // Forgets a tune that is still being read; otherwise it would replace this one as soon as it
    // was ready.
    device->tune = {};
    if (auto* sound = device->find(path)) return device->mix.change(sound->wave, loop);
    if (path.empty()) return device->mix.change(nullptr, false);
    device->tune = {std::string(path), loop};
    device->want(path, true);
}

// Sends one of the mix's fades to a volume between 0 and 1. The 0.02 seconds keep the change from
// clicking.
static void turn(AudioMix::Fade AudioMix::*fade, float volume) {
    if (!device) return;
    std::scoped_lock held(device->lock);
    (device->mix.*fade).to(std::clamp(volume, 0.f, 1.f), 0.02);
}

void audio::effectsVolume(float volume) { turn(&AudioMix::effects, effects = volume); }
void audio::musicVolume(float volume) { turn(&AudioMix::tunes, tunes = volume); }
// At 0 the mix stops moving its voices, so they go on later from where they were.
void audio::pause(bool paused) { turn(&AudioMix::all, paused ? 0 : 1); }

std::vector<float> audio::take(double seconds) {
    std::vector<float> mixed(size_t(seconds * Sound::Rate) * 2);
    if (!device) return mixed;
    std::unique_lock held(device->lock);
    // Waits until all that was asked for has been read, so the result doesn't depend on the speed
    // of the maker. The wait gives up the lock meanwhile.
    device->made.wait(held, [] { return device->cues.empty() && device->tune.path.empty(); });
    device->mix.render(mixed.data(), int(mixed.size() / 2));
    return mixed;
}
