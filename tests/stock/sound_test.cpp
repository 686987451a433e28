// Sounds made by code, and the device that plays them (one that swallows them, here).
#include "base/clock.h"
#include "client/core/qoAudioSystem.h"
#include "client/core/qoGameStateMachine.h"
#include "engine/Audio.h"
#include "engine/AudioMix.h"
#include "engine/Sound.h"
#include "engine/Stage.h"
#include "engine/stock.h"
#include "rules/hero/qoAvatarSoundTable.h"
#include "rules/hero/qoAvatarTable.h"
#include "stock/sound/Ear.h"
#include "stock/sound/sounds.h"
#include "tools/soundPaths.h"
#include <cmath>
#include <cstdlib>
#include <gtest/gtest.h>
#include <map>
#include <set>

// Multiplies the sound with itself shifted by eight periods of each candidate pitch; the period
// with the largest sum wins. The stretch begins a quarter of the way in, and the sound must reach
// 8000 samples and eight periods beyond that.
static double pitchOf(const Sound& sound, double about) {  // of its middle: the period with which it looks most like itself
    size_t from = sound.samples.size() / 4, count = 8000;
    double best = -1e300, found = 0;
    // Six percent either way is about a semitone. A shift by seven or nine true periods would
    // match as well, but those lie 12.5 percent away and stay out of the range.
    for (double period = Sound::Rate / (about * 1.06); period < Sound::Rate / (about * 0.94); period += 0.05) {
        // The shift is seldom a whole number of samples, so the value there is mixed from two
        // neighbours: a period of 100.05 gives a shift of 800.4, whole 800 and part 0.4.
        size_t whole = size_t(period * 8);  // over eight periods small faults add up
        double part = period * 8 - double(whole), alike = 0;
        for (size_t i = from; i < from + count; i++)
            alike += sound.samples[i] * (sound.samples[i + whole] * (1 - part) + sound.samples[i + whole + 1] * part);
        if (alike > best) {
            best = alike;
            found = period;
        }
    }
    return Sound::Rate / found;
}

TEST(Sound, InstrumentsAreInTune) {
    for (double hz : {146.8, 440.0, 1174.7}) {
        Tape string(1.2), flute(1.2);
        string.pluck(0, hz, 3, 0.5);
        flute.flute(0, hz, 1, 0.5, 0.1);
        EXPECT_NEAR(pitchOf(string.sound(Tape::Interface), hz) / hz, 1, 0.006);  // a tenth of a semitone
        EXPECT_NEAR(pitchOf(flute.sound(Tape::Interface), hz) / hz, 1, 0.01);
    }
}

TEST(Sound, TheDepthsAreLessLoudToTheEar) {
    for (auto [hz, heard] : {std::pair(50, -11.6), {100, -5.6}, {200, -2.0}, {1000, 0.0}, {4000, -0.7}, {8000, -2.9}}) {  // the curve's own
        std::vector<float> tone(Sound::Rate);
        // A sine with a peak of root two has a mean square of one, which is 0 dB, so what
        // loudness() gives here comes from its weighting of the pitch.
        for (size_t i = 0; i < tone.size(); i++) tone[i] = float(std::sqrt(2) * std::sin(6.283185 * hz * double(i) / Sound::Rate));
        EXPECT_NEAR(loudness(tone, true), heard, 1) << hz;
    }
}

static double loudest(const std::vector<float>& mix) {
    double peak = 0;
    for (float v : mix) peak = std::max(peak, double(std::abs(v)));
    return peak;
}

TEST(Sound, TunesGoRoundWithoutAJerkAndNothingIsTooLoud) {
    for (auto path : {"audio/music/bgm_bar.mp3", "audio/music/bgm_fight.mp3", "audio/sound/ui_click.mp3", "audio/sound/attack_jian.mp3",
                      "audio/sound/ui_newhero.mp3", "audio/sound/cure.mp3", "audio/sound/skill/zhouyu_skill1.mp3",
                      "audio/sound/nobody_knows_this.mp3"}) {
        auto sound = stock.sound(path);
        auto& s = sound.samples;
        double step = 0;
        std::vector<float> samples(s.begin(), s.end());
        for (float& v : samples) v /= 32768;
        for (size_t i = 1; i < samples.size(); i++) step = std::max(step, double(std::abs(samples[i] - samples[i - 1])));
        EXPECT_LE(loudest(samples), 0.5) << path;
        EXPECT_NEAR(loudness(samples, soundKind(path) == Tape::Tune), -24.5, 2.5) << path;
        // When a tune goes round, its last sample is followed by its first. That jump may be no
        // larger than the largest step inside the tune, or it would be heard as a click.
        if (std::string_view(path).find("music") != std::string_view::npos)
            EXPECT_LE(std::abs((s.front() - s.back()) / 32768.0), step) << path;
    }
}

TEST(Sound, ACheerGoesOnUnderResultsWithoutATune) {
    // Measures a stretch given in seconds. The sound must last until its end, since the iterators
    // are made from the times alone: ten seconds for a cheer, five for a tune.
    auto heard = [](const char* path, double from, double to) {
        auto samples = stock.sound(path).samples;
        std::vector<float> part(samples.begin() + int(from * Sound::Rate), samples.begin() + int(to * Sound::Rate));
        for (float& v : part) v /= 32768;
        return loudness(part, true);
    };
    for (auto [cheer, tune] : {std::pair(BGM_FIGHT_CHEER_WIN, BGM_FIGHT_BALANCE_WIN), {BGM_FIGHT_CHEER_LOSE, BGM_FIGHT_BALANCE_LOSE}})
        EXPECT_GT(heard(cheer, 5, 10), heard(tune, 0, 5) - 8) << cheer;
}

TEST(Sound, PlaysStopsAndForgets) {
    EXPECT_EQ(audio::play("audio/sound/ui_click.mp3", false), -1);  // nobody has opened the device
    // The dummy driver lets SDL open a device on a machine without sound. It must be chosen before
    // audio::open().
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    ASSERT_TRUE(audio::open());
    int drum = audio::play("audio/sound/ui_fight.mp3", true), bell = audio::play("audio/sound/ui_success.mp3", true);
    EXPECT_NE(drum, bell);
    audio::stop(drum);
    EXPECT_FALSE(audio::playing(drum));
    EXPECT_TRUE(audio::playing(bell));
    for (int i = 0; i < 30; i++) audio::play("audio/sound/ui_click.mp3", true);  // more than there are voices: the others go on
    EXPECT_TRUE(audio::playing(bell));
    audio::stopAll();
    EXPECT_FALSE(audio::playing(bell));
    audio::music("audio/music/bgm_cheer_win.mp3", false);
    // An empty path ends the music. close() follows at once, so it has to cope with a tune that
    // was told to stop a moment ago.
    audio::music("", false);
    audio::close();
    EXPECT_EQ(audio::play("audio/sound/ui_click.mp3", false), -1);
}

namespace {
struct Unheard {  // a device from which the test takes what would be heard
    Unheard() { audio::open(false); }
    ~Unheard() { audio::close(); }
};
}

TEST(Sound, NothingBeginsOrEndsWithAClick) {
    auto plain = std::make_shared<Sound>();  // level all through, so each step would be the mixer's own
    plain->samples.assign(Sound::Rate, 16384);
    AudioMix mix;
    std::vector<float> heard;
    auto listen = [&] {
        // A fifth of a second with two floats to a frame, so render() gets half the size. Each
        // fade must be over within it, as the last value is compared with the level to be reached.
        std::vector<float> part(2 * Sound::Rate / 5);
        mix.render(part.data(), int(part.size() / 2));
        heard.insert(heard.end(), part.begin(), part.end());
        return part.back();
    };
    mix.change(plain, true);
    EXPECT_EQ(listen(), 0.5f);
    mix.change(plain, true);  // beside the fade of the first
    EXPECT_EQ(listen(), 0.5f);
    mix.tunes.to(0.2f, 0.02);
    EXPECT_FLOAT_EQ(listen(), 0.1f);
    mix.change(nullptr, false);
    EXPECT_EQ(listen(), 0);
    // Left and right alternate, so i - 2 is the previous value of the same side. With steps under
    // 0.001 a change from 0 to 0.5 takes more than 500 frames, about 11 ms.
    for (size_t i = 2; i < heard.size(); i++) ASSERT_LT(std::abs(heard[i] - heard[i - 2]), 0.001) << i;
}

TEST(Sound, ATuneGoesOnUntilTheNextIsReady) {
    Unheard device;
    audio::music(BGM_FIGHT_CHEER_LOSE, true);
    audio::take(1);
    audio::play(UI_CLICK, true);
    audio::stopAll();
    audio::music(BGM_FIGHT_CHEER_WIN, true);
    std::vector<float> both = audio::take(0.3);
    // Each slice is judged by itself, since the peak of the whole would hide a short gap; 0.3
    // seconds make six slices.
    for (size_t from = 0; from + 4410 <= both.size(); from += 4410)  // a twentieth of a second
        EXPECT_GT(loudest({both.begin() + long(from), both.begin() + long(from) + 4410}), 0.01) << from;
    audio::music("", false);
    audio::take(0.2);
    EXPECT_EQ(loudest(audio::take(0.1)), 0);
}

TEST(Sound, PausesWholeAndGoesOnFromThere) {
    Unheard device;
    int click = audio::play(UI_NEWHERO, false);
    audio::take(0.1);
    audio::pause(true);
    // Takes away what is still heard while the pause sets in, so that the next five seconds can be
    // compared with exactly 0.
    audio::take(0.1);
    EXPECT_EQ(loudest(audio::take(5)), 0);
    EXPECT_TRUE(audio::playing(click));
    audio::pause(false);
    EXPECT_GT(loudest(audio::take(1)), 0.05);
}

TEST(Sound, NeverStrikesTwiceAlike) {
    Unheard device;
    std::vector<std::vector<float>> blows;
    for (int i = 0; i < 4; i++) {
        audio::play("audio/sound/attack_jian.mp3", false);
        blows.push_back(audio::take(1));
        // Each blow is compared with the earlier ones, so every pair is compared once. The waves
        // must differ, while the peaks stay within 2.5 dB of the first, a factor of about 1.33.
        for (int other = 0; other < i; other++) EXPECT_NE(blows[size_t(i)], blows[size_t(other)]);
        EXPECT_NEAR(20 * std::log10(loudest(blows[size_t(i)]) / loudest(blows[0])), 0, 2.5);
    }
}

// What is heard together or in a row must not be the same wave.
TEST(Sound, EveryPathHasASoundOfItsOwn) {
    // The samples are the key, so emplace() fails when two paths yield the very same wave.
    std::map<std::vector<int16_t>, std::string> known;
    for (auto& path : soundPaths()) {
        EXPECT_TRUE(soundKind(path)) << path << " is a dull tap";
        if (path.find("/1001_") != path.npos || path.find("/caocao_") != path.npos || path.find("/attack_q") != path.npos)
            EXPECT_TRUE(known.emplace(stock.sound(path).samples, path).second) << path;
    }
    // Without enough matching paths the comparison above would prove nothing.
    EXPECT_GT(known.size(), 12u);
    std::set<std::string> swings, hits;
    for (auto& row : qoAvatarSoundTable) {
        swings.insert({row.sound1, row.sound2});
        hits.insert(row.attackSound);
    }
    // A row may lack a swing sound, and its empty name would clash with a row that has no hit
    // sound.
    swings.erase("");
    for (auto& hit : hits) EXPECT_FALSE(swings.contains(hit)) << hit;
}

TEST(Sound, HeroesCryAndStrikeInTheirOwnWay) {
    EXPECT_EQ(qoAvatarSoundTable.getSound(1, "die"), std::pair(std::string("audio/sound/die_nianlaonan.mp3"), 0.0));
    EXPECT_EQ(qoAvatarSoundTable.getSound(2, "skill1").second, 1);  // frame 30
    EXPECT_EQ(qoAvatarSoundTable.getSound(1, "fly").first, "");
    EXPECT_EQ(qoAvatarSoundTable.getSound(77777, "die").first, "");
    EXPECT_EQ(qoAvatarSoundTable.getAttackSoundRecord(1, 0)->attackSound, "audio/sound/attack_jian.mp3");
    EXPECT_FALSE(qoAvatarSoundTable.getAttackSoundRecord(1, 9));
    // Cuts the path at its last underscore: audio/sound/vo_male.mp3 becomes audio/sound/vo. A path
    // without one stays whole.
    auto voice = [](const std::string& path) { return path.substr(0, path.rfind('_')); };
    for (auto& row : qoAvatarSoundTable) {
        std::string last = qoAvatarTable.getAvatarSoundPath(row.avatarId, ESoundType::E_DIE, EChannelType::qo);
        if (row.sequenceName == "behit" && !last.empty()) EXPECT_EQ(voice(row.sound1), voice(last)) << row.avatarId;
    }
    int cries = 0;
    // With an even chance about 100 of 200 are expected, and the bounds lie more than five
    // standard deviations away, so bad luck hardly fails the test.
    for (int i = 0; i < 200; i++) cries += qoAvatarSoundTable.getSound(1, "behit").first == "audio/sound/vo_male.mp3";
    EXPECT_GT(cries, 60);  // one of two, by chance
    EXPECT_LT(cries, 140);
}

TEST(Sound, EachFileStartsOnceInAMoment) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    ASSERT_TRUE(audio::open());
    // From here time passes by moveClock() alone. The award is refused after 100 ms and allowed
    // after 130, so the limit lies between them, and it doesn't hold back another file.
    holdClock(millisecondNow());
    g_Audio.setSoundMute(false);
    EXPECT_GT(g_Audio.playSound(UI_AWARD), 0);
    moveClock(100);
    EXPECT_EQ(g_Audio.playSound(UI_AWARD), -1);
    EXPECT_GT(g_Audio.playSound(UI_NEWHERO), 0);
    moveClock(30);
    EXPECT_GT(g_Audio.playSound(UI_AWARD), 0);
    g_Audio.setSoundMute(true);
    EXPECT_EQ(g_Audio.playSound("audio/sound/ui_success.mp3"), -1);
    g_Audio.setSoundMute(false);
    releaseClock();
    audio::close();
}

TEST(Sound, TheTuneFollowsThePhaseOfTheGame) {
    Stage stage;
    auto choose = [] {
        EachFrame::all[FrameStep_Music](0.25);
        return g_Audio.curMusicName();
    };
    g_Audio.playMusic("");
    EXPECT_EQ(choose(), "");  // nothing before the login
    g_GameStateMachine.setStateImmediate(GameState_Login);
    EXPECT_EQ(choose(), BGM_LOGIN);
    // A state without a tune of its own leaves the current one playing.
    g_GameStateMachine.setStateImmediate(GameState_Invalid);
    EXPECT_EQ(choose(), BGM_LOGIN);
}
