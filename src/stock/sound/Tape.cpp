#include "Tape.h"
#include <algorithm>
#include <cmath>
#include <numbers>

static constexpr double Rate = Sound::Rate, Turn = 2 * std::numbers::pi;

static double sine(double turns) {  // quick: a long tune asks for it a hundred million times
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
    explicit Fall(double speed) : step(std::exp(-speed / Rate)) {}
    double next() { return now *= step; }
    double step, now = 1;
};

double Tape::chance() {
    seed = seed * 1664525 + 1013904223;
    return double(int32_t(seed)) / 2147483648.0;
}

void Tape::add(double at, double length, auto sample) {
    if (line.empty()) return;
    size_t place = size_t(std::max(at, 0.0) * Rate), count = size_t(length * Rate);
    for (size_t i = 0; i < count; i++, place++) {
        if (place >= line.size()) {
            if (!round) return;
            place %= line.size();
        }
        line[place] += float(sample(double(i) / Rate));
    }
}

void Tape::pluck(double at, double hz, double length, double loud, double bright, double bend) {
    std::vector<float> string(std::max(size_t(Rate / hz), size_t(4)));
    size_t period = string.size(), place = 0;
    double soft = 0, kept = 0, before = 0, damp = 0.5 - 0.12 * bright, decay = std::pow(0.001, 1 / (hz * length));
    // what whole samples leave of the period, for a true pitch
    double part = Rate / hz - double(period) + damp, all = (1 - part) / (1 + part);
    for (float& v : string) {
        soft += (chance() - soft) * (0.3 + 0.6 * bright);
        v = float(soft);
    }
    add(at, length, [&](double t) {
        size_t next = place + 1 < period ? place + 1 : 0;
        double mean = (string[place] * (1 - damp) + string[next] * damp) * decay, out = all * mean + before - all * kept;
        before = mean;
        kept = out;
        string[place] = float(out);
        place = next;
        double slide = bend > 0 ? 1 - bend * std::exp(-t * 14) : 1, end = std::min(1.0, (length - t) * 30);
        return out * loud * slide * end * 1.6;
    });
}

void Tape::flute(double at, double hz, double length, double loud, double breath) {
    double phase = 0, noise = 0, trembling = 0;
    Fall start(40), blow(20);
    add(at, length + 0.12, [&](double t) {
        double swell = std::min({1.0, t / 0.07, (length + 0.12 - t) / 0.14}),
               tremble = std::min(1.0, t / 0.5) * sine(trembling += 5.2 / Rate);
        phase += hz * (1 + 0.006 * tremble - 0.03 * start.next()) / Rate;
        noise += (chance() - noise) * 0.35;
        return loud * swell * (1 + 0.12 * tremble) *
               (0.62 * sine(phase) + 0.2 * sine(2 * phase) + 0.1 * sine(3 * phase) + 0.03 * sine(5 * phase) +
                breath * 0.3 * noise * (0.5 + blow.next()));
    });
}

void Tape::horn(double at, double hz, double length, double loud) {
    double phase = 0, soft = 0;
    Fall start(18);
    add(at, length + 0.15, [&](double t) {
        double swell = std::min({1.0, t / 0.1, (length + 0.15 - t) / 0.2});
        phase += hz * (1 - 0.04 * start.next()) / Rate;
        phase -= phase >= 1;
        soft += (2 * phase - 1 - soft) * (0.06 + 0.1 * swell);
        return loud * swell * soft * 1.3;
    });
}

void Tape::drum(double at, double hz, double length, double loud, double skin) {
    double phase = 0, noise = 0;
    Fall all(6.2 / length), drop(38), over(12), stroke(60);
    add(at, length, [&](double t) {
        phase += hz * (1 + 1.4 * drop.next()) / Rate;
        noise += (chance() - noise) * 0.5;
        return loud * (all.next() * (sine(phase) + 0.35 * sine(phase * 1.59) * over.next()) + skin * noise * stroke.next() * 1.4) *
               std::min(1.0, t * 900);
    });
}

void Tape::bell(double at, double hz, double length, double loud, double rough) {
    static constexpr double clear[6] = {1, 2.756, 5.404, 2, 3.01, 4.1}, gong[6] = {1, 1.48, 1.93, 2.42, 3.17, 4.21},
                            share[6] = {1, 0.45, 0.2, 0.3, 0.16, 0.1};
    for (int i = 0; i < 6; i++) {
        double phase = 0, step = hz * (clear[i] + (gong[i] - clear[i]) * rough) / Rate;
        if (step > 0.45) continue;  // too high to be heard
        Fall ring((4.6 + i * 2.4 * (1 - 0.6 * rough)) / length), bend(3), bloom(5);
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
        double x = t / length, f = 2 * std::sin(std::numbers::pi * std::min(from * std::pow(to / from, x), 9000.0) / Rate),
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

void Tape::breath(double at, double length, double hz, double loud, bool lady) {
    double formants[3] = {lady ? 900.0 : 720.0, lady ? 1500.0 : 1180.0, lady ? 2900.0 : 2500.0}, low[3] = {}, band[3] = {}, phase = 0;
    add(at, length, [&](double t) {
        double x = t / length, swell = std::min(1.0, x / 0.12) * std::pow(1 - x, 1.4), voice = std::max(0.0, 1 - x * 1.3);
        phase = std::fmod(phase + hz * (1.25 - 0.45 * x) / Rate, 1);
        double source = 0.5 * chance() + voice * (phase < 0.12 ? 1.6 : -0.2), sum = 0;
        for (int i = 0; i < 3; i++) {
            double f = 2 * std::sin(std::numbers::pi * formants[i] * (1 - 0.12 * x) / Rate);
            low[i] += f * band[i];
            band[i] += f * (source - low[i] - 0.16 * band[i]);
            sum += band[i] * (i == 0 ? 1 : i == 1 ? 0.6 : 0.22);
        }
        return loud * swell * sum * 0.4;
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
        for (size_t n = pass ? 0 : line.size() - std::min(line.size(), size_t(Rate * 2)); n < line.size(); n++) {
            float sum = 0;
            for (int i = 0; i < 4; i++) {
                float& cell = delay[i][at[i]];
                soft[i] += (cell - soft[i]) * 0.6f;
                sum += cell;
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

Sound Tape::sound(Kind kind) const {
    constexpr size_t step = Sound::Rate / 20;  // loudness is that of the loudest twentieth of a second
    double loudest = 1e-9, peak = 1e-9;
    for (size_t from = 0; from < line.size(); from += step) {
        double sum = 0;
        size_t to = std::min(from + step, line.size());
        for (size_t i = from; i < to; i++) {
            sum += line[i] * line[i];
            peak = std::max(peak, double(std::abs(line[i])));
        }
        loudest = std::max(loudest, std::sqrt(sum / double(step)));
    }
    double gain = std::min((kind == Effect ? 0.2 : kind == Soft ? 0.1 : 0.12) / loudest, 0.85 / peak);
    Sound sound;
    sound.samples.reserve(line.size());
    for (float v : line) sound.samples.push_back(int16_t(std::lround(v * gain * 32767)));
    return sound;
}
