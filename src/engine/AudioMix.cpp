/*
 * Mixes up to 24 effects and three tunes into stereo floats, left and right in turns. Starting
 * fills a free voice, stopping only sends its fade towards 0, and render moves voices and fades on
 * until a voice ends and its place is free again. Nothing here locks, so a caller with several
 * threads must keep them apart.
 */
#include "AudioMix.h"
#include <algorithm>

static constexpr double Cut = 0.01, TuneIn = 0.02, TuneOut = 0.15;  // seconds: short enough for the downbeat, too long for a click

// The step is meant for the whole way from 0 to 1, so a shorter way takes less: from 0.5 to 0 at
// 0.15 seconds it is done in 0.075.
void AudioMix::Fade::to(float loudness, double seconds) {
    goal = loudness;
    step = float(1 / (seconds * Sound::Rate));
}

// The bounds make it land exactly on the goal, which out() relies on when it compares with 0.
float AudioMix::Fade::next() { return now = now < goal ? std::min(goal, now + step) : std::max(goal, now - step); }

void AudioMix::Voice::leave(double seconds) {
    id = 0;
    fade.to(0, seconds);
}

void AudioMix::Voice::add(float* stereo, const float* share, int frames) {
    const size_t length = wave->length(), channels = size_t(wave->channels);
    for (int i = 0; i < frames && on; i++, at += speed) {
        if (at >= double(length)) {
            // Taking off the length, not going back to 0, keeps the fraction, so a loop at an
            // uneven speed stays in time.
            if (loop) at -= double(length);
            else on = false;
        }
        float gain = fade.next() * loud * share[i] / 32768;
        if (fade.out()) on = false;
        if (!on) break;
        // At 10.25 the result is three quarters of sample 10 and one quarter of sample 11. After
        // the last sample comes the first in a loop, or else the last itself.
        size_t place = size_t(at), after = place + 1 < length ? place + 1 : loop ? 0 : place;
        float part = float(at - double(place));
        for (size_t side : {0, 1}) {
            // With one channel both sides read channel 0.
            size_t channel = side % channels;
            float here = wave->samples[place * channels + channel], next = wave->samples[after * channels + channel];
            stereo[2 * i + int(side)] += gain * (here + (next - here) * part);
        }
    }
}

bool AudioMix::start(int id, Wave wave, bool loop, double speed, float loud) {
    auto place = std::ranges::find(played, false, &Voice::on);
    if (place == played.end() || wave->samples.empty()) return false;
    *place = {std::move(wave), id, true, loop, 0, speed, loud, {}};
    return true;
}

void AudioMix::stop(int id) {
    for (auto& voice : played)
        if (voice.id == id) voice.leave(Cut);
}
void AudioMix::stopEffects() {
    for (auto& voice : played) voice.leave(Cut);
}

bool AudioMix::playing(int id) const {
    return std::ranges::any_of(played, [&](const Voice& voice) { return voice.on && voice.id == id; });
}

void AudioMix::change(Wave tune, bool loop) {
    for (auto& voice : music) voice.leave(TuneOut);
    if (!tune || tune->samples.empty()) return;
    // A free place counts as -1 and is taken first; if all three sound, the quietest is cut off.
    Voice& place = *std::ranges::min_element(music, {}, [](const Voice& voice) { return voice.on ? voice.fade.now : -1; });
    place = {std::move(tune), 0, true, loop, 0, 1, 1, {0, 1, 1}};
    place.fade.to(1, TuneIn);
}

void AudioMix::render(float* stereo, int frames) {
    constexpr int Block = 256;
    std::fill_n(stereo, 2 * frames, 0.f);
    for (int from = 0; from < frames && !all.out(); from += Block) {
        int count = std::min(frames - from, Block);
        float ofEffects[Block], ofTunes[Block];
        // The volumes are worked out once a block and shared, so each fade moves one step a frame
        // however many voices sound.
        for (int i = 0; i < count; i++) {
            float whole = all.next();
            ofEffects[i] = whole * effects.next();
            ofTunes[i] = whole * tunes.next();
        }
        for (auto& voice : played)
            if (voice.on) voice.add(stereo + 2 * from, ofEffects, count);
        for (auto& voice : music)
            if (voice.on) voice.add(stereo + 2 * from, ofTunes, count);
    }
}
