/*
 * Weighs the samples by how well the ear hears their pitch, then adds up the squares in steps of a
 * fiftieth of a second. From these sums comes either the mean power of the whole sound or that of
 * its loudest ten steps in a row.
 */
#include "Ear.h"
#include "engine/Sound.h"
#include <algorithm>
#include <cmath>
#include <numbers>
#include <vector>

namespace {
class Curve {
public:
    double hear(double v) {
        for (auto& pass : high) {
            double out = pass.share * (pass.kept + v - pass.before);
            pass.before = v;
            v = pass.kept = out;
        }
        for (double& kept : low) v = kept += (v - kept) * (1 - std::exp(-Turn * 12194));
        return v * 1.05;  // 1 kHz comes out as it went in
    }
private:
    static constexpr double Turn = 2 * std::numbers::pi / Sound::Rate;
    struct Pass {  // lets through what is higher
        explicit Pass(double hz) : share(1 / (1 + Turn * hz)) {}
        double share, kept = 0, before = 0;
    };
    Pass high[3] = {Pass(20.6), Pass(20.6), Pass(158.5)};
    double low[2] = {};
};
}

double loudness(std::span<const float> samples, bool whole) {
    constexpr size_t Step = Sound::Rate / 50, Span = 10;
    std::vector<double> sums(samples.size() / Step + 1 + Span);  // silence follows
    Curve curve;
    for (size_t i = 0; i < samples.size(); i++) {
        double heard = curve.hear(samples[i]);
        sums[i / Step] += heard * heard;
    }
    double all = 0, window = 0, loudest = 0;
    for (size_t i = 0; i < sums.size(); i++) {
        all += sums[i];
        window += sums[i] - (i < Span ? 0 : sums[i - Span]);
        loudest = std::max(loudest, window);
    }
    // A sound shorter than the window is still divided by the full window, so a steady one of 0.1
    // s comes out 3 dB below one of 0.2 s. The 1e-12 turns silence into -120 instead of minus
    // infinity.
    return 10 * std::log10((whole ? all / double(samples.size()) : loudest / (Step * Span)) + 1e-12);
}
