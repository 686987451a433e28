// Writes drawn sounds as WAV files, to listen to, and as pictures of their pitches; tells how long, how loud and how bright each is.
//
//   sounds FOLDER audio/music/bgm_city.mp3 audio/sound/ui_click.mp3
#include "base/clock.h"
#include "base/files.h"
#include "engine/Sound.h"
#include "engine/stock.h"
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstring>
#include <string>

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

// Time from left to right, pitch upwards, four octaves above the D below the lowest line.
static Picture seen(const Sound& sound) {
    constexpr int bins = 150;
    int columns = 900, window = 4096;
    Picture picture(columns, bins * 2);
    for (int x = 0; x < columns; x++)
        for (int bin = 0; bin < bins; bin++) {
            double hz = 55 * std::pow(2, bin / 20.0), turn = 6.283185 * hz / Sound::Rate, k = 2 * std::cos(turn), a = 0, b = 0;
            size_t from = sound.samples.size() * size_t(x) / size_t(columns);
            for (int i = 0; i < window && from + size_t(i) < sound.samples.size(); i++) {
                double v = sound.samples[from + size_t(i)] / 32768.0 * (0.5 - 0.5 * std::cos(6.283185 * i / window)) + k * a - b;
                b = a;
                a = v;
            }
            double power = std::sqrt(std::max(a * a + b * b - k * a * b, 0.0)) / window * 2;
            uint32_t light = uint32_t(std::clamp((std::log10(power + 1e-9) + 4.2) / 3.2, 0.0, 1.0) * 255);
            for (int y : {0, 1}) picture.row((bins - 1 - bin) * 2 + y)[x] = 0xFF000000 | light << 16 | (light * 3 / 4) << 8 | light / 3;
        }
    return picture;
}

int main(int count, char** words) {
    if (count < 3) {
        std::puts("sounds FOLDER PATH...");
        return 2;
    }
    for (int i = 2; i < count; i++) {
        std::string path = words[i], name = path.substr(path.rfind('/') + 1);
        int64_t before = millisecondNow();
        auto sound = stock.sound(path);
        int64_t spent = millisecondNow() - before;
        double sum = 0, peak = 0, change = 0;
        for (size_t n = 1; n < sound.samples.size(); n++) {
            double v = sound.samples[n] / 32768.0, d = v - sound.samples[n - 1] / 32768.0;
            sum += v * v;
            change += d * d;
            peak = std::max(peak, std::abs(v));
        }
        std::printf("%-36s %6.2f s  peak %.2f  loud %5.1f dB  bright %5.0f Hz  made in %lld ms\n", name.c_str(), sound.seconds(), peak,
                    10 * std::log10(sum / double(sound.samples.size()) + 1e-12), std::sqrt(change / (sum + 1e-12)) * Sound::Rate / 6.283,
                    static_cast<long long>(spent));
        writeFile(std::string(words[1]) + "/" + name.substr(0, name.rfind('.')) + ".wav", wav(sound));
        seen(sound).save(std::string(words[1]) + "/" + name.substr(0, name.rfind('.')) + ".png");
    }
}
