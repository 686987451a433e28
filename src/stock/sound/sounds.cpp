// What is heard where no real file is found. Words in a path choose the sound; what none of them names is a soft tap.
#include "Tape.h"
#include "engine/stock.h"
#include "stock/people/hero.h"
#include "stock/shows/shows.h"
#include <algorithm>
#include <array>
#include <cmath>

// ---- Tunes, in numbered notes: 1 is do, ' an octave higher, , one lower; - a beat longer, _ half as long, = a quarter, 0 silence

static constexpr double Do = 293.66;  // D

static double play(std::string_view score, double beat, double from, auto note) {
    static constexpr int steps[] = {0, 0, 2, 4, 5, 7, 9, 11};
    double at = from;
    for (size_t i = 0; i < score.size();) {
        if (score[i] < '0' || score[i] > '7') {
            i++;
            continue;
        }
        int degree = score[i++] - '0', octave = 0;
        double length = beat;
        for (; i < score.size() && score[i] != ' '; i++) {
            if (score[i] == '\'') octave++;
            if (score[i] == ',') octave--;
            if (score[i] == '-') length += beat;
            if (score[i] == '_') length /= 2;
            if (score[i] == '=') length /= 4;
        }
        if (degree) note(at, Do * std::pow(2, octave + steps[degree] / 12.0), length);
        at += length;
    }
    return at - from;
}

static void beats(std::string_view pattern, double beat, double from, double to, auto stroke) {  // X strong, x weak, one sign a beat
    for (double at = from; at < to - 0.001;)
        for (char c : pattern) {
            if (c != '.' && at < to - 0.001) stroke(at, c == 'X' ? 1.0 : 0.55);
            at += beat;
        }
}

static Sound city() {  // morning at the wall: a zither, later a flute
    constexpr double beat = 0.78, bar = beat * 4;
    Tape t(bar * 16, true);
    constexpr std::string_view melody =
        "3 5_ 6_ 1'-  6_ 5_ 3 5-  2 3_ 5_ 6 5_ 3_  2--- "
        "1 2_ 3_ 5 3  6 5_ 6_ 1'-  2' 1'_ 6_ 5 3_ 5_  6--- "
        "5 6_ 1'_ 2'-  3' 2'_ 1'_ 6-  5 3_ 5_ 6 1'_ 6_  5--- "
        "3 2_ 3_ 5 6  1' 6_ 5_ 3-  2 3_ 5_ 2 1_ 6,_  1---";
    play(melody, beat, 0, [&](double at, double hz, double length) {
        t.pluck(at, hz, std::min(length * 1.6 + 0.8, 3.2), 0.5, 0.5, length > beat ? 0.02 : 0);
    });
    constexpr std::string_view chords[] = {
        "1,_ 5,_ 1_ 3_ 5_ 3_ 1_ 5,_", "6,,_ 3,_ 6,_ 1_ 3_ 1_ 6,_ 3,_", "2,_ 6,_ 2_ 3_ 6_ 3_ 2_ 6,_", "5,,_ 2,_ 5,_ 2_ 5_ 2_ 5,_ 2,_"};
    constexpr int order[] = {0, 1, 2, 3, 0, 1, 2, 1, 3, 0, 1, 3, 0, 1, 2, 0};
    for (int i = 0; i < 16; i++)
        play(chords[order[i]], beat, i * bar, [&](double at, double hz, double) { t.pluck(at, hz, 1.6, 0.17, 0.25); });
    play("0--- 0--- 0--- 0- 6_ 5_ 6 1'--- 5--- 6--- 3'- 2'- 2'--- 1'--- 6- 5- 2--- 5--- 3--- 2- 6,- 1---", beat, 0,
         [&](double at, double hz, double length) { t.flute(at, hz, length * 0.95, 0.1, 0.3); });
    t.room(0.5);
    return t.sound(Tape::Music);
}

static Sound world() {  // wide land: a flute over a slow drum
    constexpr double beat = 0.9, bar = beat * 4;
    Tape t(bar * 12, true);
    play("6,- 1 2  3---  5- 3 2  3---  6- 5 3  2 3 1 6,  2- 3 5,  6,---  3'- 2' 1'  6- 5 6  1' 6 5 3  6,---", beat, 0,
         [&](double at, double hz, double length) { t.flute(at, hz, length * 0.96, 0.28, 0.35); });
    for (int i = 0; i < 12; i++) {
        constexpr std::string_view ground[] = {"6,, 3,_ 6,_ 1- ", "1, 5,_ 1_ 3- ", "2, 6,_ 2_ 3- "};
        play(ground[std::array{0, 1, 1, 0, 0, 2, 2, 0, 1, 0, 2, 0}[i]], beat, i * bar,
             [&](double at, double hz, double) { t.pluck(at, hz, 2.4, 0.24, 0.3); });
        t.drum(i * bar, 62, 1.2, 0.5, 0.1);
        t.drum(i * bar + beat * 2.5, 62, 0.9, 0.24, 0.1);
    }
    t.bell(0, 176, 5, 0.16, 1);
    t.room(0.7);
    return t.sound(Tape::Music);
}

static Sound tavern() {  // quick fingers and a wooden fish
    constexpr double beat = 0.46, bar = beat * 4;
    Tape t(bar * 16, true);
    constexpr std::string_view melody =
        "5_ 3_ 5_ 6_ 1' 6_ 5_  3_ 5_ 2_ 3_ 1-  2_ 2_ 3_ 5_ 6_ 5_ 3_ 2_  3 5 3-  5_ 3_ 5_ 6_ 1' 2'_ 1'_  6_ 1'_ 5_ 6_ 3-  2_ 3_ 5_ 3_ 2_ 1_ 6,_ 1_  2 1 1- "
        "1'_ 1'_ 6_ 1'_ 2' 1'_ 6_  5_ 6_ 3_ 5_ 6-  1'_ 6_ 5_ 3_ 2_ 3_ 5_ 6_  5 6 5-  3_ 3_ 5_ 3_ 6 5_ 3_  2_ 3_ 1_ 2_ 3-  5_ 6_ 1'_ 6_ 5_ 3_ 2_ 3_  1 5, 1-";
    play(melody, beat, 0, [&](double at, double hz, double length) { t.pluck(at, hz, length + 0.5, 0.45, 0.85); });
    beats("x.X.x.Xx", beat / 2, 0, bar * 16, [&](double at, double loud) { t.wood(at, loud > 0.9 ? 620 : 820, 0.2 * loud); });
    for (int i = 0; i < 16; i++)
        play(i % 4 == 3 ? "5,, 2, 5, 2,"
             : i % 2    ? "6,, 3, 6, 3,"
                        : "1, 5, 3, 5,",
             beat, i * bar, [&](double at, double hz, double) { t.pluck(at, hz, 0.7, 0.24, 0.3); });
    t.room(0.3);
    return t.sound(Tape::Music);
}

static Sound battle() {  // drums, and a lute that drives them on
    constexpr double beat = 0.42, bar = beat * 4;
    Tape t(bar * 16, true);
    constexpr std::string_view riffs[] = {
        "6=6=6=6= 6_ 5_ 6_ 1'_ 6_ 5_", "3=3=3=3= 3_ 2_ 3_ 5_ 3_ 2_", "6=5=6=1'= 2'_ 1'_ 6_ 5_ 3_ 5_", "6 3_ 5_ 6-"};
    constexpr int order[] = {0, 1, 0, 3, 0, 1, 2, 3, 2, 0, 2, 1, 0, 2, 1, 3};
    for (int i = 0; i < 16; i++)
        play(riffs[order[i]], beat, i * bar, [&](double at, double hz, double length) { t.pluck(at, hz, length + 0.3, 0.4, 0.95); });
    beats("X..xX.x.X.xxX.xx", beat / 2, 0, bar * 16, [&](double at, double loud) { t.drum(at, 74, 0.5, 0.7 * loud, 0.35); });
    beats("..x...x.", beat / 2, 0, bar * 16, [&](double at, double loud) { t.drum(at, 190, 0.16, 0.4 * loud, 0.8); });
    play("0--- 0--- 0--- 0--- 0--- 0--- 0--- 0--- 6,--- 1--- 2--- 3--- 6--- 5--- 3--- 6,---", beat, 0,
         [&](double at, double hz, double length) {
             t.horn(at, hz / 2, length * 0.95, 0.2);
             t.horn(at, hz * 0.749, length * 0.95, 0.09);
         });
    for (int i = 0; i < 4; i++) t.bell(i * bar * 4, 212, 2.6, 0.2, 1);
    t.room(0.22);
    return t.sound(Tape::Music);
}

static Sound march() {  // the campaign: flags, steps, a horn far ahead
    constexpr double beat = 0.6, bar = beat * 4;
    Tape t(bar * 12, true);
    play("5,- 1- 2 3 5-  3- 2 1 2---  5- 6- 1' 6 5-  3 5 2- 1---  6- 5- 3 5 6-  5 3 2 3 5,---", beat, 0,
         [&](double at, double hz, double length) { t.horn(at, hz / 2, length * 0.92, 0.3); });
    beats("X.xxX.x.", beat / 2, 0, bar * 12, [&](double at, double loud) { t.drum(at, 82, 0.5, 0.6 * loud, 0.3); });
    for (int i = 0; i < 12; i++)
        play(i % 3 == 2 ? "5,,_ 5,_ 2_ 5,_ 5,,_ 5,_ 2_ 5,_" : "1,_ 5,_ 1_ 5,_ 1,_ 5,_ 3_ 5,_", beat, i * bar,
             [&](double at, double hz, double) { t.pluck(at, hz, 0.9, 0.24, 0.6); });
    t.room(0.35);
    return t.sound(Tape::Music);
}

static Sound ending(bool won, bool settled) {  // short, played once
    constexpr double beat = 0.34;
    Tape t(settled ? 9 : 6);
    std::string_view score =
        won       ? (settled ? "1_ 2_ 3_ 5_ 6 1' 2'_ 1'_ 6_ 1'_ 5- 6_ 1'_ 2' 3' 5'---" : "5_ 5_ 1' 5_ 1'_ 2'_ 3'_ 5'---")
        : settled ? "6- 5- 3- 2 1 2- 6,---"
                  : "3- 2- 1 6, 5,---";
    double slow = won ? beat : beat * 1.7;
    play(score, slow, 0.05, [&](double at, double hz, double length) {
        if (won) {
            t.horn(at, hz / 2, length * 0.9, 0.3);
            t.pluck(at, hz, length + 1, 0.4, 0.8);
        } else {
            t.flute(at, hz / 2 * 2, length, 0.25, 0.45);
            t.pluck(at, hz / 2, length + 1.4, 0.25, 0.3);
        }
    });
    if (won) {
        beats("X.xxX.xx", beat / 2, 0, settled ? 5 : 3.2, [&](double at, double loud) { t.drum(at, 84, 0.4, 0.5 * loud, 0.3); });
        t.bell(settled ? 5 : 3.1, 236, 3, 0.3, 0.9);
    } else {
        t.drum(0, 56, 2, 0.6, 0.1);
        t.bell(0.1, 120, 4.5, 0.16, 1);
    }
    t.room(0.5);
    return t.sound(Tape::Music);
}

// ---- Short sounds

static void rising(Tape& t, double at, std::string_view notes, double step, double loud, double length = 0.9) {  // small bells up a ladder
    play(notes, step, at, [&](double when, double hz, double) { t.bell(when, hz * 2, length, loud); });
}
static void clash(Tape& t, double at, double hz, double loud, double length = 0.5) {
    t.bell(at, hz, length, loud, 0.55);
    t.bell(at + 0.004, hz * 1.34, length * 0.7, loud * 0.6, 0.4);
    t.wind(at, 0.06, 5200, 3000, loud * 0.7, 0.2, 0.1);
}
static void cut(Tape& t, double at, double length, double from, double to, double loud) { t.wind(at, length, from, to, loud, 0.62, 0.45); }
static void thud(Tape& t, double at, double hz, double loud) { t.drum(at, hz, 0.28, loud, 0.7); }

namespace {
struct Voice {
    std::string_view words;
    double seconds;
    void (*play)(Tape&);
    Tape::Kind kind = Tape::Effect;
};
}
static const Voice voices[] = {
    // The interface
    {"ui_click", 0.12,
     [](Tape& t) {
         t.wood(0, 1180, 0.7);
         t.wood(0.001, 560, 0.3);
     },
     Tape::Soft},
    {"ui_click_guide", 0.25, [](Tape& t) { t.pluck(0, Do * 2, 0.24, 0.5, 0.5); }, Tape::Soft},
    {"ui_click_formation", 0.25,
     [](Tape& t) {
         thud(t, 0, 150, 0.5);
         t.wood(0.01, 760, 0.5);
     },
     Tape::Soft},
    {"ui_fight", 1.4,
     [](Tape& t) {
         for (double at : {0.0, 0.12, 0.24}) t.drum(at, 92, 0.4, 0.6, 0.4);
         t.drum(0.42, 66, 0.9, 1, 0.4);
         t.bell(0.42, 240, 0.9, 0.3, 1);
     }},
    {"ui_itemget huobi coin", 0.7,
     [](Tape& t) {
         for (double at : {0.0, 0.07, 0.15}) t.bell(at, 2350 + at * 2200, 0.35, 0.5, 0.1);
     },
     Tape::Soft},
    {"effect_gold", 0.6,
     [](Tape& t) {
         for (double at : {0.0, 0.05, 0.1, 0.17, 0.26}) t.bell(at, 2500 - at * 900, 0.3, 0.4, 0.15);
     },
     Tape::Soft},
    {"ui_toubi", 0.5,
     [](Tape& t) {
         t.bell(0, 2600, 0.25, 0.5, 0.1);
         t.wood(0.16, 900, 0.6);
         t.wood(0.24, 700, 0.4);
     },
     Tape::Soft},
    {"ui_success", 1.4,
     [](Tape& t) {
         rising(t, 0, "1_ 3_ 5_ 1'", 0.16, 0.35, 1.1);
         t.pluck(0.24, Do, 1.1, 0.3, 0.7);
         thud(t, 0.24, 120, 0.3);
     }},
    {"ui_bigsuccess", 2.2,
     [](Tape& t) {
         rising(t, 0, "1_ 2_ 3_ 5_ 6_ 1'", 0.16, 0.32, 1.3);
         t.drum(0.42, 74, 0.9, 0.7, 0.3);
         t.bell(0.42, 262, 1.7, 0.4, 0.8);
         t.horn(0.42, Do, 0.9, 0.2);
     }},
    {"ui_newhero", 2.4,
     [](Tape& t) {
         t.wind(0, 0.5, 300, 2600, 0.5, 0.6, 0.9);
         t.drum(0.48, 62, 1.1, 0.9, 0.3);
         t.bell(0.48, 218, 1.8, 0.4, 0.9);
         rising(t, 0.55, "5_ 6_ 1'_ 3'_ 5'", 0.17, 0.2, 1.2);
     }},
    {"ui_pub_award pub", 2.6,
     [](Tape& t) {
         for (int i = 0; i < 12; i++) t.wood(i * (0.13 - i * 0.006), 520 + i * 26, 0.25 + i * 0.03);
         t.wind(1, 0.5, 500, 3000, 0.5, 0.5, 0.8);
         t.drum(1.45, 70, 0.9, 0.9, 0.4);
         rising(t, 1.5, "1_ 3_ 5_ 1'", 0.16, 0.3);
     }},
    {"ui_herostar", 1, [](Tape& t) { rising(t, 0, "5_ 1'_ 3'", 0.14, 0.4, 0.8); }},
    {"ui_battle_mpfull", 1,
     [](Tape& t) {
         t.wind(0, 0.4, 400, 1900, 0.5, 0.7, 0.9);
         t.bell(0.34, Do * 3, 0.6, 0.5);
         t.pluck(0.34, Do * 1.5, 0.6, 0.4, 0.9);
     }},
    {"ui_wawajikaishi", 1,
     [](Tape& t) { play("1_ 5_ 3_ 1'_", 0.2, 0, [&](double at, double hz, double) { t.pluck(at, hz, 0.5, 0.5, 0.9); }); }},
    {"page fanye shu", 0.35, [](Tape& t) { t.wind(0, 0.3, 2600, 1500, 0.6, 0.15, 0.3); }, Tape::Soft},
    {"readygo", 1.7,
     [](Tape& t) {
         t.drum(0, 88, 0.5, 0.8, 0.4);
         t.drum(0.35, 88, 0.5, 0.8, 0.4);
         t.drum(0.7, 64, 1, 1, 0.4);
         t.bell(0.7, 204, 1, 0.5, 1);
     }},
    {"effect_boss", 2.4,
     [](Tape& t) {
         for (int i = 0; i < 3; i++) {
             t.drum(i * 0.5, 52, 0.8, 0.9, 0.2);
             t.horn(i * 0.5, Do / 4, 0.34, 0.3);
         }
         t.bell(1.5, 132, 0.9, 0.4, 1);
     }},
    {"legend jinguangxuanmu", 1.6,
     [](Tape& t) {
         cut(t, 0, 0.5, 260, 4200, 0.8);
         t.drum(0.26, 58, 1, 1, 0.3);
         t.bell(0.26, 310, 1.2, 0.4, 0.7);
         rising(t, 0.4, "1'_ 3'_ 5'_", 0.12, 0.14);
     }},
    // Magic, by what it is made of
    {"heal cure jiaxue", 1.3,
     [](Tape& t) {
         rising(t, 0, "3_ 5_ 6_ 1'_ 3'", 0.18, 0.26, 0.9);
         t.flute(0.05, Do * 2, 0.7, 0.12, 0.3);
     }},
    {"rise_normal spark pillar rays", 0.9,
     [](Tape& t) {
         t.wind(0, 0.6, 320, 2300, 0.55, 0.7, 0.75);
         t.bell(0.38, Do * 2, 0.5, 0.25);
     }},
    {"flame fire huo", 1.1,
     [](Tape& t) {
         t.wind(0, 1, 220, 620, 1, 0.1, 0.25);
         t.wind(0, 0.5, 900, 300, 0.4, 0.3, 0.2);
         t.crackle(0, 0.95, 1700, 0.3, 30);
     }},
    {"ice bing", 1,
     [](Tape& t) {
         for (int i = 0; i < 7; i++) t.bell(i * 0.055, 3900 - i * 290 + i % 2 * 700, 0.4, 0.25, 0.3);
         t.wind(0, 0.4, 6000, 2400, 0.3, 0.3, 0.2);
     }},
    {"bolt lei dian", 1.5,
     [](Tape& t) {
         t.crackle(0, 0.14, 2600, 0.8, 26);
         t.wind(0, 0.2, 5200, 500, 1, 0.1, 0.05);
         t.drum(0.04, 46, 1.3, 1, 0.7);
         t.wind(0.1, 1.2, 180, 70, 1, 0.1, 0.15);
     }},
    {"water shui", 1.1,
     [](Tape& t) {
         t.wind(0, 1, 500, 1300, 0.8, 0.2, 0.5);
         t.wind(0.15, 0.8, 2600, 900, 0.35, 0.2, 0.3);
         t.crackle(0.1, 0.8, 700, 0.2, 16);
     }},
    {"whirl wind feng feather", 1,
     [](Tape& t) {
         t.wind(0, 0.9, 320, 1100, 1, 0.75, 0.5);
         t.wind(0.1, 0.7, 900, 420, 0.6, 0.7, 0.4);
     }},
    {"mist poison du", 1,
     [](Tape& t) {
         for (int i = 0; i < 9; i++) t.drum(i * 0.085, 190 + i * 37 % 140, 0.09, 0.35, 0);
         t.wind(0, 0.9, 420, 260, 0.5, 0.3, 0.4);
     }},
    {"rock stone toushi", 0.9,
     [](Tape& t) {
         t.drum(0, 54, 0.6, 1, 0.9);
         t.wind(0, 0.5, 700, 180, 0.8, 0.1, 0.08);
         t.crackle(0.08, 0.6, 420, 0.4, 14);
     }},
    {"bomb_1 bomb_2 bomb_3 bomb burst zhadan", 1.3,
     [](Tape& t) {
         t.drum(0, 48, 0.9, 1, 0.9);
         t.wind(0, 1, 900, 90, 1, 0.05, 0.06);
         t.crackle(0.05, 0.7, 800, 0.25, 18);
     }},
    {"dragon phoenix long", 1.4,
     [](Tape& t) {
         t.horn(0, Do / 2, 0.9, 0.4);
         t.horn(0.06, Do * 0.75, 0.8, 0.2);
         t.wind(0, 1.2, 260, 1400, 0.7, 0.5, 0.6);
         t.drum(0.1, 58, 0.8, 0.6, 0.2);
     }},
    {"charm taiji rune fazhen", 1,
     [](Tape& t) {
         t.bell(0, 420, 0.9, 0.4, 0.6);
         t.wind(0, 0.5, 1400, 500, 0.3, 0.6, 0.3);
         rising(t, 0.1, "6_ 3'_", 0.2, 0.2);
     }},
    {"ghost hun", 1.2,
     [](Tape& t) {
         t.flute(0, 247, 0.9, 0.2, 0.9);
         t.flute(0.05, 262, 0.9, 0.16, 0.9);
         t.wind(0, 1.1, 300, 900, 0.5, 0.8, 0.5);
     }},
    {"heart petal hua leaf", 1,
     [](Tape& t) {
         play("5'_ 3'_ 2'_ 1'_ 6_", 0.14, 0, [&](double at, double hz, double) { t.pluck(at, hz, 0.8, 0.35, 0.4); });
         t.wind(0, 0.7, 2600, 1600, 0.15, 0.3, 0.4);
     }},
    {"shield dun absorb", 0.8,
     [](Tape& t) {
         t.bell(0, 520, 0.7, 0.5, 0.4);
         thud(t, 0, 130, 0.6);
         t.wind(0, 0.4, 500, 1500, 0.3, 0.6, 0.5);
     }},
    {"chain suo", 0.8,
     [](Tape& t) {
         for (int i = 0; i < 6; i++) clash(t, i * 0.07, 1900 + i % 3 * 340, 0.3, 0.2);
     }},
    {"blood", 0.6,
     [](Tape& t) {
         cut(t, 0, 0.2, 700, 2200, 0.5);
         t.drum(0.1, 110, 0.2, 0.6, 0.8);
         t.wind(0.12, 0.35, 900, 300, 0.5, 0.2, 0.1);
     }},
    {"sound qin zither", 1.5,
     [](Tape& t) { play("6,_ 3_ 5_ 6_ 1'", 0.14, 0, [&](double at, double hz, double) { t.pluck(at, hz, 1.1, 0.4, 0.6); }); }},
    // Weapons and what they hit
    {"jian sword", 0.5,
     [](Tape& t) {
         cut(t, 0, 0.2, 900, 3600, 0.7);
         clash(t, 0.11, 2100, 0.35, 0.35);
     }},
    {"jinshu_1208 jinshu ling", 0.8, [](Tape& t) { clash(t, 0, 1500, 0.6, 0.7); }},
    {"fashu", 0.4,
     [](Tape& t) {
         t.wind(0, 0.3, 1600, 600, 0.7, 0.5, 0.2);
         thud(t, 0, 170, 0.5);
         t.bell(0.01, 900, 0.3, 0.2, 0.4);
     }},
    {"slash dao daobing dadao", 0.5,
     [](Tape& t) {
         cut(t, 0, 0.24, 420, 2400, 0.9);
         clash(t, 0.13, 1500, 0.3, 0.3);
         thud(t, 0.14, 130, 0.4);
     }},
    {"thrust qiang ji lxh_rx", 0.45,
     [](Tape& t) {
         cut(t, 0, 0.16, 1100, 2900, 0.8);
         thud(t, 0.1, 160, 0.6);
         clash(t, 0.1, 1900, 0.2, 0.2);
     }},
    {"fu chui axe", 0.6,
     [](Tape& t) {
         cut(t, 0, 0.28, 240, 1100, 0.9);
         t.drum(0.2, 66, 0.4, 1, 0.9);
     }},
    {"quantou claw", 0.35,
     [](Tape& t) {
         cut(t, 0, 0.12, 400, 1200, 0.5);
         t.drum(0.07, 118, 0.2, 1, 1);
     }},
    {"gong arrow nu", 0.6,
     [](Tape& t) {
         t.pluck(0, 110, 0.14, 0.7, 0.4);
         cut(t, 0.03, 0.3, 2400, 1100, 0.5);
         thud(t, 0.34, 240, 0.5);
     }},
    {"nupao", 0.8,
     [](Tape& t) {
         t.pluck(0, 70, 0.24, 0.9, 0.5);
         t.wood(0, 300, 0.7);
         cut(t, 0.05, 0.4, 1800, 700, 0.6);
         thud(t, 0.45, 120, 0.7);
     }},
    {"bianzi whip", 0.5,
     [](Tape& t) {
         cut(t, 0, 0.24, 600, 2800, 0.5);
         t.wind(0.2, 0.07, 4200, 2200, 1, 0.1, 0.1);
     }},
    {"shanzi fan", 0.45, [](Tape& t) { t.wind(0, 0.4, 520, 900, 0.9, 0.3, 0.4); }},
    {"fazhang staff daoshi", 0.7,
     [](Tape& t) {
         t.wind(0, 0.5, 500, 1700, 0.5, 0.7, 0.6);
         t.bell(0.2, 880, 0.5, 0.35, 0.3);
     }},
    {"di flute", 0.9,
     [](Tape& t) { play("5_ 6_ 1'", 0.22, 0, [&](double at, double hz, double length) { t.flute(at, hz * 2, length, 0.4, 0.3); }); }},
    {"hao horn", 1.2,
     [](Tape& t) {
         t.horn(0, Do / 2, 0.8, 0.6);
         t.horn(0, Do * 0.75, 0.8, 0.3);
     }},
    {"gu drum", 0.9,
     [](Tape& t) {
         t.drum(0, 80, 0.6, 1, 0.4);
         t.drum(0.2, 80, 0.5, 0.6, 0.4);
         t.drum(0.34, 80, 0.5, 0.9, 0.4);
     }},
    // Bodies
    {"move", 0.5,
     [](Tape& t) {
         for (double at : {0.0, 0.17, 0.34}) t.drum(at, 96, 0.1, 0.6, 0.9);
     },
     Tape::Soft},
    {"move_ma", 0.8,
     [](Tape& t) {
         for (double at : {0.0, 0.1, 0.19, 0.4, 0.5, 0.59}) {
             t.wood(at, 330 + 40 * at, 0.6);
             t.drum(at, 90, 0.08, 0.4, 0.5);
         }
     },
     Tape::Soft},
    {"behit", 0.3,
     [](Tape& t) {
         t.drum(0, 130, 0.16, 0.8, 0.9);
         t.breath(0.02, 0.2, 150, 0.5, false);
     },
     Tape::Soft},
    {"behit_nv", 0.3,
     [](Tape& t) {
         t.drum(0, 150, 0.14, 0.7, 0.9);
         t.breath(0.02, 0.2, 300, 0.45, true);
     },
     Tape::Soft},
    {"die die_nan", 0.9,
     [](Tape& t) {
         t.breath(0, 0.5, 135, 0.8, false);
         t.drum(0.42, 62, 0.3, 0.7, 0.6);
     },
     Tape::Soft},
    {"die_nianlaonan", 1,
     [](Tape& t) {
         t.breath(0, 0.65, 110, 0.8, false);
         t.drum(0.55, 62, 0.3, 0.6, 0.6);
     },
     Tape::Soft},
    {"die_nv", 0.9,
     [](Tape& t) {
         t.breath(0, 0.5, 290, 0.7, true);
         t.drum(0.44, 74, 0.3, 0.5, 0.6);
     },
     Tape::Soft},
    {"vo_male voice male", 0.4, [](Tape& t) { t.breath(0, 0.34, 160, 1, false); }},
    {"vo_female voice_female female", 0.4, [](Tape& t) { t.breath(0, 0.32, 310, 1, true); }},
};

// The longest word that the name holds; of two as long, the one that comes last in it.
static const Voice* voiceOf(std::string_view name) {
    const Voice* found = nullptr;
    size_t longest = 0, last = 0;
    for (auto& voice : voices)
        for (size_t from = 0; from < voice.words.size();) {
            size_t to = std::min(voice.words.find(' ', from), voice.words.size());
            std::string_view word = voice.words.substr(from, to - from);
            size_t at = name.rfind(word);
            bool whole = at != name.npos && (at == 0 || name[at - 1] == '_') &&
                         (at + word.size() == name.size() || name[at + word.size()] == '_' ||
                          (name[at + word.size()] >= '0' && name[at + word.size()] <= '9'));
            if (whole && (word.size() > longest || (word.size() == longest && at > last))) {
                found = &voice;
                longest = word.size();
                last = at;
            }
            from = to + 1;
        }
    return found;
}

static Sound sound(std::string_view path) {
    std::string_view name = path.substr(path.rfind('/') + 1);
    name = name.substr(0, name.rfind('.'));
    if (path.find("/music/") != path.npos) {
        auto has = [&](std::string_view word) { return name.find(word) != name.npos; };
        return has("cheer") || has("balance") ? ending(!has("lose"), has("balance"))
               : has("fight")                 ? battle()
               : has("warpath")               ? march()
               : has("bar")                   ? tavern()
               : has("city")                  ? city()
                                              : world();
    }
    const Voice* voice = voiceOf(name);
    if (path.find("/skill/") != path.npos) voice = voiceOf(skillMatter(path));
    else if (path.find("/voice/") != path.npos) voice = voiceOf(lookOf(name.substr(0, name.find('_'))).lady ? "female" : "male");
    static const Voice tap{"", 0.15, [](Tape& t) { t.wood(0, 700, 0.6); }, Tape::Soft};
    if (!voice) voice = &tap;
    Tape tape(voice->seconds);
    voice->play(tape);
    return tape.sound(voice->kind);
}

[[maybe_unused]] static const auto registered = stock.sound = sound;
