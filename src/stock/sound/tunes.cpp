// The music, a function for each tune. Those that go round have no first bar.
#include "Score.h"
#include "sounds.h"
#include <algorithm>
#include <array>

// Goes through the pattern again and again, one beat a sign, until to is reached; a dot is silent,
// X has a loudness of 1 and any other sign 0.55. The pattern needs at least one sign, as time
// moves on only while signs are read. The slack of 0.001 takes up the rounding of repeated
// additions, which could otherwise put a stroke at to itself.
static void beats(std::string_view pattern, double beat, double from, double to, auto stroke) {  // X strong, x weak, one sign a beat
    for (double at = from; at < to - 0.001;)
        for (char c : pattern) {
            if (c != '.' && at < to - 0.001) stroke(at, c == 'X' ? 1.0 : 0.55);
            at += beat;
        }
}

// Sixteen bars of four beats of 0.78 seconds make 49.92 seconds. The number of a Riff is the
// length of its text in beats: 3 is one, 5_ and 6_ are half each and 1'- is two, which fills the
// first bar.
static Sound city() {  // morning at the wall: a zither, later a flute
    constexpr double beat = 0.78, bar = beat * 4;
    Tape t(bar * 16, true);
    static constexpr Riff<64> melody(
        "3 5_ 6_ 1'-  6_ 5_ 3 5-  2 3_ 5_ 6 5_ 3_  2--- "
        "1 2_ 3_ 5 3  6 5_ 6_ 1'-  2' 1'_ 6_ 5 3_ 5_  6--- "
        "5 6_ 1'_ 2'-  3' 2'_ 1'_ 6-  5 3_ 5_ 6 1'_ 6_  5--- "
        "3 2_ 3_ 5 6  1' 6_ 5_ 3-  2 3_ 5_ 2 1_ 6,_  1---");
    // A note rings on past its written length, up to 3.2 seconds: half a beat of 0.39 becomes
    // 1.42, a whole one of 0.78 becomes 2.05, and two beats would give 3.3 and are cut.
    play(melody, beat, 0, [&](double at, double hz, double length) { t.pluck(at, hz, std::min(length * 1.6 + 0.8, 3.2), 0.5, 0.5); });
    static constexpr Riff<4> chords[] = {
        "1,_ 5,_ 1_ 3_ 5_ 3_ 1_ 5,_", "6,,_ 3,_ 6,_ 1_ 3_ 1_ 6,_ 3,_", "2,_ 6,_ 2_ 3_ 6_ 3_ 2_ 6,_", "5,,_ 2,_ 5,_ 2_ 5_ 2_ 5,_ 2,_"};
    constexpr int order[] = {0, 1, 2, 3, 0, 1, 2, 1, 3, 0, 1, 3, 0, 1, 2, 0};
    for (int i = 0; i < 16; i++)
        play(chords[order[i]], beat, i * bar, [&](double at, double hz, double) { t.pluck(at, hz, 1.6, 0.17, 0.25); });
    static constexpr Riff<64> answer("0--- 0--- 0--- 0- 6_ 5_ 6 1'--- 5--- 6--- 3'- 2'- 2'--- 1'--- 6- 5- 2--- 5--- 3--- 2- 6,- 1---");
    play(answer, beat, 0, [&](double at, double hz, double length) { t.flute(at, hz, length * 0.95, 0.1, 0.3); });
    t.room(0.5);
    return t.sound(Tape::Tune);
}

static Sound world() {  // wide land: a flute over a slow drum
    constexpr double beat = 0.9, bar = beat * 4;
    Tape t(bar * 12, true);
    static constexpr Riff<48> melody("6,- 1 2  3---  5- 3 2  3---  6- 5 3  2 3 1 6,  2- 3 5,  6,---  3'- 2' 1'  6- 5 6  1' 6 5 3  6,---");
    play(melody, beat, 0, [&](double at, double hz, double length) { t.flute(at, hz, length * 0.96, 0.28, 0.35); });
    static constexpr Riff<4> ground[] = {"6,, 3,_ 6,_ 1- ", "1, 5,_ 1_ 3- ", "2, 6,_ 2_ 3- "};
    constexpr int order[] = {0, 1, 1, 0, 0, 2, 2, 0, 1, 0, 2, 0};
    for (int i = 0; i < 12; i++) {
        play(ground[order[i]], beat, i * bar, [&](double at, double hz, double) { t.pluck(at, hz, 2.4, 0.24, 0.3); });
        t.drum(i * bar, 62, 1.2, 0.5, 0.1);
        t.drum(i * bar + beat * 2.5, 62, 0.9, 0.24, 0.1);
    }
    t.bell(0, 176, 5, 0.16, 1);
    t.room(0.7);
    return t.sound(Tape::Tune);
}

static Sound tavern() {  // quick fingers and a wooden fish
    constexpr double beat = 0.46, bar = beat * 4;
    Tape t(bar * 16, true);
    static constexpr Riff<64> melody(
        "5_ 3_ 5_ 6_ 1' 6_ 5_  3_ 5_ 2_ 3_ 1-  2_ 2_ 3_ 5_ 6_ 5_ 3_ 2_  3 5 3-  5_ 3_ 5_ 6_ 1' 2'_ 1'_  6_ 1'_ 5_ 6_ 3-  2_ 3_ 5_ 3_ 2_ 1_ 6,_ 1_  2 1 1- "
        "1'_ 1'_ 6_ 1'_ 2' 1'_ 6_  5_ 6_ 3_ 5_ 6-  1'_ 6_ 5_ 3_ 2_ 3_ 5_ 6_  5 6 5-  3_ 3_ 5_ 3_ 6 5_ 3_  2_ 3_ 1_ 2_ 3-  5_ 6_ 1'_ 6_ 5_ 3_ 2_ 3_  1 5, 1-");
    play(melody, beat, 0, [&](double at, double hz, double length) { t.pluck(at, hz, length + 0.5, 0.45, 0.85); });
    // Eight signs of half a beat fill one bar. The stroke is told only its time and loudness, so
    // 0.9 parts the strong signs, at 620, from the weak ones, at 820.
    beats("x.X.x.Xx", beat / 2, 0, bar * 16, [&](double at, double loud) { t.wood(at, loud > 0.9 ? 620 : 820, 0.2 * loud); });
    static constexpr Riff<4> ground[] = {"1, 5, 3, 5,", "6,, 3, 6, 3,", "1, 5, 3, 5,", "5,, 2, 5, 2,"};
    for (int i = 0; i < 16; i++) play(ground[i % 4], beat, i * bar, [&](double at, double hz, double) { t.pluck(at, hz, 0.7, 0.24, 0.3); });
    t.room(0.3);
    return t.sound(Tape::Tune);
}

static Sound battle() {  // drums, and a lute that drives them on
    constexpr double beat = 0.42, bar = beat * 4;
    Tape t(bar * 16, true);
    static constexpr Riff<4> riffs[] = {
        "6=6=6=6= 6_ 5_ 6_ 1'_ 6_ 5_", "3=3=3=3= 3_ 2_ 3_ 5_ 3_ 2_", "6=5=6=1'= 2'_ 1'_ 6_ 5_ 3_ 5_", "6 3_ 5_ 6-"};
    constexpr int order[] = {0, 1, 0, 3, 0, 1, 2, 3, 2, 0, 2, 1, 0, 2, 1, 3};
    for (int i = 0; i < 16; i++)
        play(riffs[order[i]], beat, i * bar, [&](double at, double hz, double length) { t.pluck(at, hz, length + 0.3, 0.4, 0.95); });
    // Sixteen signs of half a beat last two bars, while the higher drum below repeats in each bar,
    // on its second and fourth beat.
    beats("X..xX.x.X.xxX.xx", beat / 2, 0, bar * 16, [&](double at, double loud) { t.drum(at, 74, 0.5, 0.7 * loud, 0.35); });
    beats("..x...x.", beat / 2, 0, bar * 16, [&](double at, double loud) { t.drum(at, 190, 0.16, 0.4 * loud, 0.8); });
    static constexpr Riff<64> horns("0--- 0--- 0--- 0--- 0--- 0--- 0--- 0--- 6,--- 1--- 2--- 3--- 6--- 5--- 3--- 6,---");
    // Each note is blown twice: an octave under the written one, and at 0.749 of it, which is five
    // semitones under it and so a fifth above the first horn.
    play(horns, beat, 0, [&](double at, double hz, double length) {
        t.horn(at, hz / 2, length * 0.95, 0.2);
        t.horn(at, hz * 0.749, length * 0.95, 0.09);
    });
    // Every four bars, at 0, 6.72, 13.44 and 20.16 seconds; the third falls on the entry of the
    // horns after their eight bars of rest.
    for (int i = 0; i < 4; i++) t.bell(i * bar * 4, 212, 2.6, 0.2, 1);
    t.room(0.22);
    return t.sound(Tape::Tune);
}

static Sound march() {  // the campaign: flags, steps, a horn far ahead
    constexpr double beat = 0.6, bar = beat * 4;
    Tape t(bar * 12, true);
    static constexpr Riff<48> melody("5,- 1- 2 3 5-  3- 2 1 2---  5- 6- 1' 6 5-  3 5 2- 1---  6- 5- 3 5 6-  5 3 2 3 5,---");
    play(melody, beat, 0, [&](double at, double hz, double length) { t.horn(at, hz / 2, length * 0.92, 0.3); });
    beats("X.xxX.x.", beat / 2, 0, bar * 12, [&](double at, double loud) { t.drum(at, 82, 0.5, 0.6 * loud, 0.3); });
    static constexpr Riff<4> steps("1,_ 5,_ 1_ 5,_ 1,_ 5,_ 3_ 5,_"), turn("5,,_ 5,_ 2_ 5,_ 5,,_ 5,_ 2_ 5,_");
    for (int i = 0; i < 12; i++)
        play(i % 3 == 2 ? turn : steps, beat, i * bar, [&](double at, double hz, double) { t.pluck(at, hz, 0.9, 0.24, 0.6); });
    t.room(0.35);
    return t.sound(Tape::Tune);
}

// Takes the same arguments as retreat, so that cheer and ending can be handed either. The drums
// fill the first 60% of the score and the bell follows them: 4.5 beats of 0.4 last 1.8 seconds, so
// it rings at 1.08.
static void triumph(Tape& t, std::string_view score, double beat) {
    double end = beatsOf(score) * beat;
    play(score, beat, 0.02, [&](double at, double hz, double length) {
        t.horn(at, hz / 2, length * 0.9, 0.3);
        t.pluck(at, hz, length + 1, 0.4, 0.8);
    });
    beats("X.xxX.xx", beat / 2, 0, end * 0.6, [&](double at, double loud) { t.drum(at, 84, 0.4, 0.5 * loud, 0.3); });
    t.bell(end * 0.6, 236, 3, 0.3, 0.9);
}

static void retreat(Tape& t, std::string_view score, double beat) {
    play(score, beat, 0.02, [&](double at, double hz, double length) {
        t.flute(at, hz, length, 0.25, 0.45);
        t.pluck(at, hz / 2, length + 1.4, 0.25, 0.3);
    });
    t.drum(0, 56, 2, 0.6, 0.1);
    t.bell(0.1, 120, 4.5, 0.16, 1);
}

// Some results have a tune, which takes over after two seconds. At the others it goes on, softly.
static Sound cheer(auto part, std::string_view score, std::string_view after) {
    // Both opening scores come to 4.5 beats, 1.8 seconds, and end before Notes, where the soft
    // part starts. After is the length of its beat, after its score: 16 beats of 0.55 and one
    // second more give a tape of 12.2 seconds.
    constexpr double Beat = 0.4, Notes = 2.4, After = 0.55;
    Tape t(Notes + beatsOf(after) * After + 1);
    part(t, score, Beat);
    play(after, After, Notes, [&](double at, double hz, double length) {
        t.pluck(at, hz, length + 1.5, 0.7, 0.4);
        t.flute(at, hz, length, 0.12, 0.3);
    });
    t.room(0.5);
    return t.sound(Tape::Tune, -2);  // its first notes are as loud as those of the others
}

// The score isn't measured here, so seconds must cover it: the 24 beats of 0.34 for a win take
// 8.16 of the 9 given.
static Sound ending(double seconds, auto part, std::string_view score, double beat) {  // played once
    Tape t(seconds);
    part(t, score, beat);
    t.room(0.5);
    return t.sound(Tape::Tune);
}

// The words are looked for anywhere in the name and the first hit decides, so a name with both bar
// and city gets the tavern. A name with none of them, even an empty one, gets world.
Sound tuneOf(std::string_view name) {
    auto has = [&](std::string_view word) { return name.find(word) != name.npos; };
    if (has("cheer_win")) return cheer(triumph, "5= 5= 1'_ 3'_ 5'--", "1 5 3' 5 1' 5 6 5 3' 2' 1' 6 5 3 1-");
    if (has("cheer_lose")) return cheer(retreat, "3_ 2_ 1_ 6,--", "6, 3 1 6, 5, 3, 6,- 1 2 3 1 5, 3, 6,-");
    if (has("balance_win"))
        return ending(9, triumph, "1_ 2_ 3_ 5_ 6 1' 2'_ 1'_ 6_ 1'_ 5- 3_ 5_ 6_ 1'_ 2' 3' 2'_ 3'_ 2'_ 1'_ 6- 5_ 6_ 1' 2' 3' 5'---", 0.34);
    if (has("balance_lose")) return ending(9, retreat, "6- 5- 3- 2 1 2- 6,---", 0.58);
    if (has("fight")) return battle();
    if (has("warpath")) return march();
    if (has("bar")) return tavern();
    if (has("city")) return city();
    return world();
}
