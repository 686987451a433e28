// Writes drawn sounds as WAV files, to listen to, and as pictures of their pitches; measures them, and what is heard in battles.
//
//   sounds FOLDER audio/music/bgm_city.mp3 audio/sound/ui_click.mp3
//   sounds --all                     every sound that tables and code name: what stands out of its kind, and what no word names
//   sounds --battles 6 [all.wav]     the robot plays so many battles from the first start: how loud all of it together becomes
//
// How loud: by the curve that the drawing goes by (B), and by that of broadcasting (K); of the loudest fifth of a second, or of all of
// a tune. Small: how much of it small speakers lose, which play nothing below 200 Hz. Cut: the step at its end.
#include "stock/sound/sounds.h"
#include "Robot.h"
#include "app/Client.h"
#include "base/clock.h"
#include "base/files.h"
#include "client/ui/named.h"
#include "engine/Audio.h"
#include "engine/Sound.h"
#include "engine/stock.h"
#include "soundPaths.h"
#include "stock/sound/Ear.h"
#include <algorithm>
#include <array>
#include <cmath>
#include <complex>
#include <cstdio>
#include <cstring>
#include <map>
#include <numbers>
#include <string>

// Draws sounds through stock and judges them by numbers, by ear and by eye. For single sounds,
// measure draws and analyses one, print shows its figures, and wav and seen turn the same samples
// into a file to hear and a picture to see. measureAll does the measuring for each path from
// soundPaths and compares every sound with the others of its kind. playBattles instead lets the
// robot play and takes the mixed sound step by step. These two return 1 when something stands out
// or goes above full scale, so that a script can tell.
static std::string wav(const Sound& sound) {
    std::string head(44, '\0');
    auto put = [&](size_t at, uint32_t value, size_t size) { std::memcpy(&head[at], &value, size); };
    uint32_t bytes = uint32_t(sound.samples.size() * 2), step = uint32_t(sound.channels * 2);
    std::memcpy(&head[0], "RIFF", 4);
    std::memcpy(&head[8], "WAVEfmt ", 8);
    std::memcpy(&head[36], "data", 4);
    put(4, bytes + 36, 4);
    put(16, 16, 4);
    put(20, 1, 2);
    put(22, uint32_t(sound.channels), 2);
    put(24, Sound::Rate, 4);
    put(28, Sound::Rate * step, 4);
    put(32, step, 2);
    put(34, 16, 2);
    put(40, bytes, 4);
    return head + std::string(reinterpret_cast<const char*>(sound.samples.data()), bytes);
}

static std::vector<double> spectrumOf(const std::vector<float>& samples) {  // energies from 0 to half the rate, evenly spread
    // The transform below halves its input again and again, so the length has to be a power of
    // two. 5000 samples are filled up with zeros to 8192.
    size_t size = 1;
    while (size < samples.size()) size *= 2;
    std::vector<std::complex<double>> all(samples.begin(), samples.end());
    all.resize(size);
    // Puts each value where its index with reversed bits points, as the passes below expect. With
    // 8 values, 1 changes places with 4 and 3 with 6; i < j keeps a pair from being swapped back.
    for (size_t i = 1, j = 0; i < size; i++) {
        size_t bit = size / 2;
        for (; j & bit; bit /= 2) j ^= bit;
        j ^= bit;
        if (i < j) std::swap(all[i], all[j]);
    }
    // Joins neighbouring transforms of half the length into one, from pairs up to the whole, in
    // place.
    for (size_t length = 2; length <= size; length *= 2) {
        std::vector<std::complex<double>> turns(length / 2);
        for (size_t i = 0; i < turns.size(); i++) turns[i] = std::polar(1.0, -2 * std::numbers::pi * double(i) / double(length));
        for (size_t from = 0; from < size; from += length)
            for (size_t i = 0; i < length / 2; i++) {
                auto even = all[from + i], odd = all[from + i + length / 2] * turns[i];
                all[from + i] = even + odd;
                all[from + i + length / 2] = even - odd;
            }
    }
    // For real samples the upper half mirrors the lower, so half of the values is enough.
    std::vector<double> energies(size / 2);
    for (size_t i = 0; i < energies.size(); i++) energies[i] = std::norm(all[i]);
    return energies;
}

namespace {
struct Figures {
    double seconds = 0, peak = 0, deep = 0, bright = 0, small = 0, cut = 0;
    std::array<double, 2> loud{};  // by B and K
    int64_t milliseconds = 0;
};
}

// Factors for the amplitude, by B and by K; measure squares them, as it weighs energies. Both are
// close to 1 at 1000 Hz, so that the two results can be compared.
static std::array<double, 2> weights(double hz) {
    auto pass = [&](double from) { return hz / std::hypot(hz, from); };
    std::complex<double> s(0, hz / 1682), t(0, hz / 38.1);
    double shelf = std::abs((1.585 * s * s + 1.78 * s + 1.0) / (s * s + 1.414 * s + 1.0)), high = std::abs(t * t / (t * t + 2.0 * t + 1.0));
    return {1.02 * pass(20.6) * pass(20.6) * pass(158.5) / (1 + std::pow(hz / 12194, 2)), 0.923 * shelf * high};
}

static Figures measure(const std::string& path, Sound& sound) {
    Figures f;
    int64_t before = millisecondNow();
    // The clock runs around the drawing alone, so the analysis below does not count in the
    // milliseconds.
    sound = stock.sound(path);
    f.milliseconds = millisecondNow() - before;
    f.seconds = sound.seconds();
    std::vector<float> samples(sound.samples.begin(), sound.samples.end());
    for (float& v : samples) {
        v /= 32768;
        f.peak = std::max(f.peak, double(std::abs(v)));
    }
    bool tune = soundKind(path) == Tape::Tune;
    double level = loudness(samples, tune);
    auto energies = spectrumOf(samples);
    // Starts just above zero, so that the shares of deep and bright can be divided even for
    // silence.
    double all = 1e-12, left = 0;
    std::array<double, 2> heard{};
    // Leaves out entry 0, a constant offset that nobody hears.
    for (size_t i = 1; i < energies.size(); i++) {
        double hz = double(i) * Sound::Rate / 2 / double(energies.size());
        auto curves = weights(hz);
        all += energies[i];
        if (hz < 30) f.deep += energies[i];
        if (hz > 4000) f.bright += energies[i];
        for (size_t k = 0; k < 2; k++) heard[k] += energies[i] * curves[k] * curves[k];
        if (hz > 200) left += energies[i] * curves[0] * curves[0];
    }
    // The level holds for B, where the added term is 0. For K it is shifted by the ratio of the
    // weighted energies: twice as much makes 3 dB more.
    for (size_t k = 0; k < 2; k++) f.loud[k] = level + 10 * std::log10(heard[k] / heard[0]);
    // 0 dB when nothing is lost below 200 Hz, and -3 dB when half of the weighted energy is.
    f.small = 10 * std::log10(left / heard[0]);
    f.deep /= all;
    f.bright /= all;
    f.cut = std::abs(samples.back());
    // The step that counts is the one from the last sample back to the first. With a step of 0.05
    // and a largest usual one of 0.03, the cut is 0.02.
    if (tune && f.seconds > 10) {  // goes round: only what is more than its other steps
        double usual = 0;
        for (size_t i = 1; i < 2000; i++) usual = std::max(usual, double(std::abs(samples[i] - samples[i - 1])));
        f.cut = std::max(std::abs(samples.front() - samples.back()) - usual, 0.0);
    }
    return f;
}

static void print(const std::string& name, const Figures& f) {
    std::printf(
        "%-34s %6.2f s  %6.1f dB (K %.1f)  small %5.1f  peak %.2f  below 30 Hz %5.2f %%  above 4 kHz %2.0f %%  cut %.3f  made in %lld ms\n",
        name.c_str(), f.seconds, f.loud[0], f.loud[1], f.small, f.peak, f.deep * 100, f.bright * 100, f.cut,
        static_cast<long long>(f.milliseconds));
}

static int measureAll() {
    // Indexed by the value of Tape::Kind, so the words must keep its order, and a new kind needs a
    // word here.
    static constexpr const char* names[] = {"tunes", "interface", "blows", "voices", "steps"};
    std::map<Tape::Kind, std::vector<std::pair<std::string, Figures>>> kinds;
    int faults = 0;
    for (auto& path : soundPaths()) {
        auto kind = soundKind(path);
        if (!kind) {
            faults++;
            std::printf("no word names %s\n", path.c_str());
            continue;
        }
        Sound sound;
        kinds[*kind].emplace_back(path, measure(path, sound));
    }
    for (auto& [kind, sounds] : kinds) {
        std::printf("%zu %s\n", sounds.size(), names[kind]);
        std::array<double, 2> middle{};
        for (size_t k = 0; k < 2; k++) {
            // Sorted once for each curve, since the quietest, the loudest and the middle can be
            // different sounds. With an even number the upper of the two middle ones is taken.
            std::ranges::sort(sounds, {}, [&](auto& entry) { return entry.second.loud[k]; });
            middle[k] = sounds[sounds.size() / 2].second.loud[k];
            std::printf("  by %c %.1f to %.1f dB, the middle %.1f\n", "BK"[k], sounds.front().second.loud[k], sounds.back().second.loud[k],
                        middle[k]);
        }
        for (auto& [path, f] : sounds) {
            bool far = false;
            for (size_t k = 0; k < 2; k++) far |= std::abs(f.loud[k] - middle[k]) > 3;
            // Left out of the list when all holds: within 3 dB of the middle by both curves, less
            // than 4 dB lost on small speakers, under 1 % below 30 Hz, hardly any cut, and drawn
            // within 50 ms. Tunes may take longer.
            if (!far && f.small > -4 && f.deep < 0.01 && f.cut < 0.01 && (kind == Tape::Tune || f.milliseconds <= 50)) continue;
            faults++;
            print("  - " + path.substr(path.rfind('/') + 1), f);
        }
    }
    std::printf("%d stand out\n", faults);
    return faults > 0;
}

// ---- What is heard while somebody plays

static int playBattles(int count, const char* file) {
    audio::open(false);
    Client client({.hidden = true});
    double seconds = 0, peak = 0, silence = 0, longest = 0;
    int over = 0, spots = 0, fought = 0;
    bool fighting = false, loud = false;
    Sound all{.channels = 2};
    Robot robot([&](double time) {
        // Game and sound advance by the same sixtieth of a second. A rest counts as a whole step,
        // so 0.03 s takes two.
        for (; time > 0; time -= 1 / 60.0) {
            client.pass(1 / 60.0);
            bool now = shownWindow("Combat");
            // A battle is over when its window has gone. The throw is the way out of the robot's
            // play once enough are counted, and the catch around playTo takes it.
            if (fighting && !now && ++fought == count) throw count;
            fighting = now;
            double top = 0;
            for (float v : audio::take(1 / 60.0)) {
                top = std::max(top, double(std::abs(v)));
                over += std::abs(v) > 1;
                // Only the kept copy is clamped; the peak and the count above full scale come from
                // the values before that.
                if (file) all.samples.push_back(int16_t(std::clamp(v, -1.f, 1.f) * 32767));
            }
            // Counts a place only where the sound goes above full scale after a step that did not:
            // above, above, below, above makes two.
            spots += top > 1 && !std::exchange(loud, top > 1);
            loud = top > 1;
            peak = std::max(peak, top);
            // The first five seconds do not count as silence, and any step that is heard starts it
            // again from 0.
            silence = top < 0.001 && seconds > 5 ? silence + 1 / 60.0 : 0;
            longest = std::max(longest, silence);
            seconds += 1 / 60.0;
        }
    });
    try {
        robot.playTo(30010);
    } catch (int) {}
    std::printf("%d battles, %.0f s: peak %.2f of full scale, %d samples above it in %d places, longest silence %.2f s\n", fought, seconds,
                peak, over, spots, longest);
    if (file) writeFile(file, wav(all));
    audio::close();
    return over > 0;
}

// Time from left to right, pitch upwards, four octaves above the D below the lowest line.
static Picture seen(const Sound& sound) {
    constexpr int bins = 150;
    int columns = 900, window = 4096;
    Picture picture(columns, bins * 2);
    for (int x = 0; x < columns; x++)
        for (int bin = 0; bin < bins; bin++) {
            // Twenty steps to an octave: bin 0 is 55 Hz, bin 20 is 110 and bin 40 is 220. Each
            // pitch is followed by itself with a recurrence that needs just its last two values, a
            // and b.
            double hz = 55 * std::pow(2, bin / 20.0), turn = 6.283185 * hz / Sound::Rate, k = 2 * std::cos(turn), a = 0, b = 0;
            size_t from = sound.samples.size() * size_t(x) / size_t(columns);
            for (int i = 0; i < window && from + size_t(i) < sound.samples.size(); i++) {
                // The cosine fades the window in and out, as hard edges would smear a tone over
                // the neighbouring pitches.
                double v = sound.samples[from + size_t(i)] / 32768.0 * (0.5 - 0.5 * std::cos(6.283185 * i / window)) + k * a - b;
                b = a;
                a = v;
            }
            double power = std::sqrt(std::max(a * a + b * b - k * a * b, 0.0)) / window * 2;
            // Logarithmic, so that faint tones show too: a power of 0.1 or more is full light, and
            // 10 to the -4.2 or less is black. The tiny addend keeps the logarithm finite in
            // silence.
            uint32_t light = uint32_t(std::clamp((std::log10(power + 1e-9) + 4.2) / 3.2, 0.0, 1.0) * 255);
            // Each pitch is two rows high, counted from the bottom: bin 0 fills rows 298 and 299.
            for (int y : {0, 1}) picture.row((bins - 1 - bin) * 2 + y)[x] = 0xFF000000 | light << 16 | (light * 3 / 4) << 8 | light / 3;
        }
    return picture;
}

int main(int count, char** words) {
    std::string first = count > 1 ? words[1] : "";
    if (first == "--all") return measureAll();
    if (first == "--battles" && count > 2) return playBattles(std::atoi(words[2]), count > 3 ? words[3] : nullptr);
    if (count < 3) {
        std::puts("sounds FOLDER PATH...\nsounds --all\nsounds --battles COUNT [FILE]");
        return 2;
    }
    for (int i = 2; i < count; i++) {
        std::string path = words[i], name = path.substr(path.rfind('/') + 1), file = first + "/" + name.substr(0, name.rfind('.'));
        Sound sound;
        // measure also fills the sound that the two files are made from, so it has to come before
        // them.
        print(name, measure(path, sound));
        writeFile(file + ".wav", wav(sound));
        seen(sound).save(file + ".png");
    }
}
