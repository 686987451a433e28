/*
 * Mixes synthetic instruments into one line of samples and turns it into a finished Sound. Each
 * instrument hands add a function for its next sample, and add calls it in order of time, so
 * phases, filters and Falls carry their state from one sample to the next. On a round tape, what
 * runs past the end goes on at the start. room works on what is already in the line, so it comes
 * after the notes; sound leaves the tape as it is and levels a copy.
 */
#include "Tape.h"
#include "Ear.h"
#include <algorithm>
#include <cmath>
#include <numbers>
#include <numeric>
#include <string_view>
#include <utility>

static constexpr double Turn = 2 * std::numbers::pi;

static double sine(double turns) {  // quick: a long tune asks for it a hundred million times
    // The entry beyond 4096 lets wave[at + 1] exist when at is 4095. turns mustn't be negative, or
    // the index would be too. 2.25 turns keep 0.25, which is entry 1024 and gives 1.
    static const std::vector<float> table = [] {
        std::vector<float> wave(4097);
        for (size_t i = 0; i < wave.size(); i++) wave[i] = float(std::sin(Turn * double(i) / 4096));
        return wave;
    }();
    static const float* wave = table.data();
    double place = (turns - double(int64_t(turns))) * 4096;
    int at = int(place);
    return wave[at] + (wave[at + 1] - wave[at]) * (place - at);
}

struct Fall {  // exp(-speed t), a sample at a time
    Fall(double speed, double rate) : step(std::exp(-speed / rate)) {}
    // Steps before it returns, so the first value is already a little below 1. It must be called
    // once a sample; an extra call would make it sink faster.
    double next() { return now *= step; }
    double step, now = 1;
};

double Tape::chance() {
    // Read as a signed number, the seed gives -1 up to just below 1. The instruments share it, so
    // adding a noisy note changes the noise of those after it.
    seed = seed * 1664525 + 1013904223;
    return double(int32_t(seed)) / 2147483648.0;
}

void Tape::add(double at, double length, auto sample) {
    if (line.empty()) return;
    // A start before 0 is moved to 0. On a round tape of 10 s, a note of 1 s at 9.5 s plays its
    // second half from 0 on; on any other it is cut off at the end.
    size_t place = size_t(std::max(at, 0.0) * rate), count = size_t(length * rate);
    for (size_t i = 0; i < count; i++, place++) {
        if (place >= line.size()) {
            if (!round) return;
            place %= line.size();
        }
        line[place] += float(sample(double(i) / rate));
    }
}

void Tape::pluck(double at, double hz, double length, double loud, double bright) {
    std::vector<float> string(std::max(size_t(rate / hz), size_t(4)));
    size_t period = string.size(), place = 0;
    // Each trip round the string multiplies by decay, so after hz * length trips a thousandth is
    // left: 200 Hz for 2 s makes 400 trips of 0.983. damp mixes neighbouring samples, which takes
    // the high tones first; a bright string has less of it.
    double soft = 0, kept = 0, before = 0, damp = 0.5 - 0.12 * bright, decay = std::pow(0.001, 1 / (hz * length));
    // what whole samples leave of the period, for a true pitch
    double part = rate / hz - double(period) + damp, all = (1 - part) / (1 + part);
    for (float& v : string) {
        soft += (chance() - soft) * (0.3 + 0.6 * bright);
        v = float(soft);
    }
    float middle = std::accumulate(string.begin(), string.end(), 0.f) / float(period);
    for (float& v : string) v -= middle;  // it would never sink: nobody hears it, but it takes the room of what is heard
    add(at, length, [&](double t) {
        size_t next = place + 1 < period ? place + 1 : 0;
        double mean = (string[place] * (1 - damp) + string[next] * damp) * decay, out = all * mean + before - all * kept;
        before = mean;
        kept = out;
        string[place] = float(out);
        place = next;
        return out * loud * std::min(1.0, (length - t) * 30) * 1.6;
    });
}

void Tape::flute(double at, double hz, double length, double loud, double breath) {
    double phase = 0, noise = 0, trembling = 0;
    Fall start(40, rate), blow(20, rate);
    add(at, length + 0.12, [&](double t) {
        double swell = std::min({1.0, t / 0.07, (length + 0.12 - t) / 0.14}),
               tremble = std::min(1.0, t / 0.5) * sine(trembling += 5.2 / rate);
        phase += hz * (1 + 0.006 * tremble - 0.03 * start.next()) / rate;
        noise += (chance() - noise) * 0.35;
        return loud * swell * (1 + 0.12 * tremble) *
               (0.62 * sine(phase) + 0.2 * sine(2 * phase) + 0.1 * sine(3 * phase) + 0.03 * sine(5 * phase) +
                breath * 0.3 * noise * (0.5 + blow.next()));
    });
}

void Tape::horn(double at, double hz, double length, double loud) {
    double phase = 0, soft = 0;
    Fall start(18, rate);
    add(at, length + 0.15, [&](double t) {
        double swell = std::min({1.0, t / 0.1, (length + 0.15 - t) / 0.2});
        phase += hz * (1 - 0.04 * start.next()) / rate;
        // Takes off a whole turn, since the saw below is 2 * phase - 1 and must stay between -1
        // and 1. Its filter opens with swell, so the horn gets brighter as it gets louder.
        phase -= phase >= 1;
        soft += (2 * phase - 1 - soft) * (0.1 + 0.16 * swell);
        return loud * swell * soft * 1.3;
    });
}

void Tape::drum(double at, double hz, double length, double loud, double skin) {
    double phase = 0, noise = 0;
    // From 130 Hz up this is 0, at 110 it is 0.4, and from 90 down it is 0.8.
    double above = std::clamp((130 - hz) / 40, 0.0, 1.0) * 0.8;  // its octaves, for small speakers
    Fall all(6.2 / length, rate), drop(38, rate), over(12, rate), stroke(60, rate);
    add(at, length, [&](double t) {
        phase += hz * (1 + 1.4 * drop.next()) / rate;
        noise += (chance() - noise) * 0.5;
        return loud *
               (all.next() * (sine(phase) + above * (sine(phase * 2) + sine(phase * 4) + 0.6 * sine(phase * 6)) +
                              0.35 * sine(phase * 1.59) * over.next()) +
                skin * noise * stroke.next() * 1.4) *
               std::min(1.0, t * 900);
    });
}

void Tape::bell(double at, double hz, double length, double loud, double rough) {
    static constexpr double clear[6] = {1, 2.756, 5.404, 2, 3.01, 4.1}, gong[6] = {1, 1.48, 1.93, 2.42, 3.17, 4.21},
                            share[6] = {1, 0.45, 0.2, 0.3, 0.16, 0.1};
    for (int i = 0; i < 6; i++) {
        // rough slides each partial from its clear ratio to its gong ratio: at 0.5 the second lies
        // at (2.756 + 1.48) / 2 = 2.118 times hz. step is in turns a sample, and beyond 0.5 it
        // would fold back to a lower pitch.
        double phase = 0, step = hz * (clear[i] + (gong[i] - clear[i]) * rough) / rate;
        if (step > 0.45) continue;  // too high to be heard
        Fall ring((4.6 + i * 2.4 * (1 - 0.6 * rough)) / length, rate), bend(3, rate), bloom(5, rate);
        add(at, length, [&](double t) {
            phase += step * (1 - 0.025 * rough * bend.next());
            return loud * sine(phase) * share[i] * ring.next() * 0.6 * (1 - 0.5 * rough * bloom.next()) *
                   std::min({1.0, t * 700, (length - t) * 40});
        });
    }
}

void Tape::wood(double at, double hz, double loud) {
    add(at, 0.12, [&](double t) {
        return loud * std::exp(-t * 60) * (std::sin(Turn * hz * t) + 0.5 * std::sin(Turn * hz * 1.52 * t) * std::exp(-t * 50)) *
               std::min(1.0, t * 1500);
    });
}

void Tape::wind(double at, double length, double from, double to, double loud, double narrow, double peak) {
    double low = 0, band = 0;
    add(at, length, [&](double t) {  // a filter that lets one pitch through
        // The pitch moves by equal ratios, so from 400 to 1600 Hz it is 800 halfway, and from
        // mustn't be 0. The cap limits f, as this kind of filter runs away when f gets too large.
        double x = t / length, f = 2 * std::sin(std::numbers::pi * std::min(from * std::pow(to / from, x), 9000.0) / rate),
               q = 0.08 + (1 - narrow) * 0.9;
        low += f * band;
        band += f * (chance() - low - q * band);
        double swell = x < peak ? x / peak : (1 - x) / (1 - peak);
        return loud * band * swell * swell * (0.5 + q) * 2;
    });
}

void Tape::crackle(double at, double length, double hz, double loud, int count) {
    for (int i = 0; i < count; i++) {
        double when = at + length * (0.5 + 0.5 * chance()), pitch = hz * (1 + 0.5 * chance()), part = loud * (0.6 + 0.4 * chance());
        add(when, 0.03, [&](double t) { return part * std::exp(-t * 220) * (std::sin(Turn * pitch * t) + 0.7 * chance()); });
    }
}

void Tape::cry(double at, double length, const char* vowels, double from, double to, double loud, Throat throat) {
    static constexpr double formants[5][3] = {{760, 1150, 2500}, {530, 1800, 2480}, {300, 2250, 3000}, {500, 860, 2450}, {330, 800, 2300}};
    // The letter's place in "aeiou" is its row of formants, so vowels must hold two of these five
    // letters. "ai" starts at 760, 1150, 2500 and ends at 300, 2250, 3000.
    auto& first = formants[std::string_view("aeiou").find(vowels[0])];
    auto& last = formants[std::string_view("aeiou").find(vowels[1])];
    double low[3] = {}, band[3] = {}, phase = 0, before = 0, trembling = 0, soft = 0;
    add(at, length, [&](double t) {
        double x = t / length, swell = std::min({1.0, t / 0.03, (1 - x) / 0.35}), glide = std::min(1.0, x * 1.6);
        trembling += 6.1 / rate;
        phase += from * std::pow(to / from, x) * (1 + 0.012 * sine(trembling) + 0.01 * chance()) / rate;
        phase -= phase >= 1;
        // the cords open slowly and close at once
        double open = phase < 0.6 ? sine(phase / 1.6) : 0, pulse = (open - before) * 9, sum = 0;
        before = open;
        double source = pulse * (1 - throat.breath) + chance() * throat.breath * (0.25 + 0.75 * std::exp(-t * 25));
        for (int i = 0; i < 3; i++) {
            // A larger throat lowers all three formants: size 1.25 turns 760 into 608 Hz. The
            // glide reaches the last vowel after 1 / 1.6 = 0.625 of the length.
            double hz = std::lerp(first[i], last[i], glide) / throat.size, f = 2 * std::sin(std::numbers::pi * std::min(hz, 6000.0) / rate);
            low[i] += f * band[i];
            band[i] += f * (source - low[i] - 0.14 * band[i]);
            sum += band[i] * (i == 0 ? 1 : i == 1 ? 0.7 : 0.35);
        }
        soft += (sum - soft) * 0.45;  // a throat doesn't buzz
        return loud * swell * soft;
    });
}

void Tape::room(double share) {
    if (line.empty()) return;
    static constexpr int combs[4] = {1557, 1617, 1491, 1422}, halls[2] = {225, 556};
    std::vector<float> wet(line.size());
    std::vector<float> delay[6];
    size_t at[6] = {};
    for (int i = 0; i < 4; i++) delay[i].resize(size_t(combs[i]));
    for (int i = 0; i < 2; i++) delay[4 + i].resize(size_t(halls[i]));
    float soft[4] = {};
    for (int pass = round ? 0 : 1; pass < 2; pass++)  // the first one fills the room with what rings over
        for (size_t n = pass ? 0 : line.size() - std::min(line.size(), size_t(rate * 2)); n < line.size(); n++) {
            float sum = 0;
            for (int i = 0; i < 4; i++) {
                float& cell = delay[i][at[i]];
                soft[i] += (cell - soft[i]) * 0.6f;
                sum += cell;
                // The echo comes back at 0.82 and a little duller, so it dies away; a factor above
                // 1 would let it grow.
                cell = line[n] + soft[i] * 0.82f;
                at[i] = at[i] + 1 < delay[i].size() ? at[i] + 1 : 0;
            }
            for (int i = 4; i < 6; i++) {
                float& cell = delay[i][at[i]];
                float out = cell - 0.5f * sum;
                cell = sum + 0.5f * out;
                sum = out;
                at[i] = at[i] + 1 < delay[i].size() ? at[i] + 1 : 0;
            }
            if (pass) wet[n] = sum;
        }
    for (size_t n = 0; n < line.size(); n++) line[n] += wet[n] * float(share) * 0.25f;
}

// What lies below 30 Hz only takes room: two such filters leave nothing of it.
static void withoutDepths(std::vector<float>& line, bool round) {
    constexpr double w = 2 * std::numbers::pi * 30 / Sound::Rate;
    // Together these two values of q make a fourth-order Butterworth filter, flat above its
    // corner. The second runs over what the first has left in line, so a round tape is run in anew
    // for each.
    for (double q : {0.541, 1.307}) {
        double alpha = std::sin(w) / (2 * q), all = 1 + alpha, b = (1 + std::cos(w)) / 2 / all, a1 = -2 * std::cos(w) / all,
               a2 = (1 - alpha) / all, x1 = 0, x2 = 0, y1 = 0, y2 = 0;
        auto pass = [&](double x) {
            double y = b * (x - 2 * x1 + x2) - a1 * y1 - a2 * y2;
            x2 = std::exchange(x1, x);
            y2 = std::exchange(y1, y);
            return float(y);
        };
        // A filter starting from rest would leave a jump at the seam. The last second, run through
        // first with its output dropped, brings it to the state it has when the tape comes round.
        if (round)
            for (size_t i = line.size() - std::min(line.size(), size_t(Sound::Rate)); i < line.size(); i++) pass(line[i]);
        for (float& v : line) v = pass(v);
    }
}

Sound Tape::sound(Kind kind, double louder) const {
    static constexpr double levels[] = {-26.5, -23.5, -22.5, -22.5, -30.5}, varies[] = {0, 0, 0.04, 0.07, 0.05};
    std::vector<float> heard = line;
    withoutDepths(heard, round);
    size_t end = round ? 0 : heard.size() / 10;  // a tape that stops fades out first
    for (size_t i = 0; i < end; i++) heard[heard.size() - 1 - i] *= float(i) / float(end);
    for (double missing = 1, tries = 0; std::abs(missing) > 0.1 && tries < 6; tries++) {  // bent tops are a little less loud
        // Measured anew each time, because bent shifts the loudness the gain aimed at. With -22.5
        // wanted and -28.5 heard, missing is 6 and the gain about 2; as 6 is over 0.1, another try
        // follows, up to six.
        missing = levels[kind] + louder - loudness(heard, kind == Tune);
        for (float& v : heard) v = bent(v * float(std::pow(10, missing / 20)), 0.35f, 0.5f);
    }
    Sound sound;
    sound.samples.reserve(heard.size());
    for (float v : heard) sound.samples.push_back(int16_t(std::lround(v * 32767)));
    sound.varies = varies[kind];
    return sound;
}
