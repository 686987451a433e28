// Words in a path choose its sound; what none of them names is a soft tap.
#include "sounds.h"
#include "Score.h"
#include "engine/stock.h"
#include "stock/brush/paint.h"
#include "stock/shows/shows.h"
#include <algorithm>
#include <span>
#include <string>
#include <utility>

// The bells ignore the third value that play hands over and each ring for length. With a step of
// 0.16 and a length of 0.9 they therefore sound over one another, and a recipe has to leave time
// for the last one.
static void rising(Tape& t, double at, std::string_view notes, double step, double loud, double length = 0.9) {  // small bells up a ladder
    play(notes, step, at, [&](double when, double hz, double) { t.bell(when, hz * 2, length, loud); });
}
// The second bell comes 4 ms later at 1.34 times the pitch, which is no simple ratio, so the pair
// jars like metal. For 1250 Hz and 0.38 seconds it rings at 1675 Hz for about 0.27 seconds. The
// noise of 0.06 seconds is the stroke itself.
static void clash(Tape& t, double at, double hz, double loud, double length = 0.5) {
    t.bell(at, hz, length, loud, 0.55);
    t.bell(at + 0.004, hz * 1.34, length * 0.7, loud * 0.6, 0.4);
    t.wind(at, 0.06, 3400, 2000, loud * 0.6, 0.3, 0.1);
}
// Fixes the last two values of the noise, so that swings share one shape and differ only in time,
// pitch and loudness.
static void cut(Tape& t, double at, double length, double from, double to, double loud) { t.wind(at, length, from, to, loud, 0.62, 0.45); }
static void thud(Tape& t, double at, double hz, double loud) { t.drum(at, hz, 0.28, loud, 0.7); }

namespace {
// play is a plain function pointer, so the lambdas in the tables may capture nothing. In return
// the tables can be constexpr.
struct Recipe {
    // Parted by single spaces; an underscore belongs to the word. A name that holds one of them as
    // a whole chooses this recipe.
    std::string_view words;
    // Length of the tape on which play works, so starts and lengths in a recipe are fitted to it.
    // skillOf may take a longer tape.
    double seconds;
    void (*play)(Tape&);
    double louder = 0;  // decibels beside the others of its kind
};
}
// The order of recipes matters only if a word stands twice, when the first wins. Otherwise length
// decides: the name "ui_click_guide" holds "ui_click" too, but 14 letters beat 8.
static constexpr Recipe interface[] = {
    {"ui_click", 0.12,
     [](Tape& t) {
         t.wood(0, 1180, 0.7);
         t.wood(0.001, 560, 0.3);
     },
     -2},
    {"ui_click_guide", 0.25, [](Tape& t) { t.pluck(0, Do * 2, 0.24, 0.5, 0.5); }, -2},
    {"ui_click_formation", 0.25,
     [](Tape& t) {
         thud(t, 0, 150, 0.5);
         t.wood(0.01, 760, 0.5);
     },
     -2},
    {"ui_fight", 1.4,
     [](Tape& t) {
         // Three quick strokes lead to a lower one at 0.42, which rings until 1.32 of the 1.4
         // seconds.
         for (double at : {0.0, 0.12, 0.24}) t.drum(at, 92, 0.4, 0.6, 0.4);
         t.drum(0.42, 66, 0.9, 1, 0.4);
         t.bell(0.42, 240, 0.9, 0.3, 1);
     }},
    {"ui_itemget huobi coin", 0.7,
     [](Tape& t) {
         // The start also sets the pitch, so the coins climb: 2350, 2504 and 2680 Hz.
         for (double at : {0.0, 0.07, 0.15}) t.bell(at, 2350 + at * 2200, 0.35, 0.5, 0.1);
     },
     -2},
    {"effect_gold", 0.6,
     [](Tape& t) {
         // Here the pitch sinks with the start, from 2500 to 2266 Hz, as coins that settle.
         for (double at : {0.0, 0.05, 0.1, 0.17, 0.26}) t.bell(at, 2500 - at * 900, 0.3, 0.4, 0.15);
     },
     -2},
    {"ui_toubi", 0.5,
     [](Tape& t) {
         t.bell(0, 2600, 0.25, 0.5, 0.1);
         t.wood(0.16, 900, 0.6);
         t.wood(0.24, 700, 0.4);
     },
     -2},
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
         // The noise swells late, at 0.9, so that it leads into the drum and gong at 0.48.
         t.wind(0, 0.5, 300, 2600, 0.5, 0.6, 0.9);
         t.drum(0.48, 62, 1.1, 0.9, 0.3);
         t.bell(0.48, 218, 1.8, 0.4, 0.9);
         rising(t, 0.55, "5_ 6_ 1'_ 3'_ 5'", 0.17, 0.2, 1.2);
     }},
    {"pub", 2.6,
     [](Tape& t) {
         // The gaps shrink from 0.124 to 0.004 seconds, so the rattle speeds up into its end at
         // 0.704. A thirteenth stroke would fall at 0.696, before the twelfth: for more strokes
         // the 0.006 has to become smaller.
         for (int i = 0; i < 12; i++) t.wood(i * (0.13 - i * 0.006), 520 + i * 26, 0.25 + i * 0.03);
         t.wind(1, 0.5, 500, 3000, 0.5, 0.5, 0.8);
         t.drum(1.45, 70, 0.9, 0.9, 0.4);
         rising(t, 1.5, "1_ 3_ 5_ 1'", 0.16, 0.3);
     }},
    {"ui_pub_award", 0.5,
     [](Tape& t) {  // a card is turned over
         t.wind(0, 0.14, 1800, 3200, 0.6, 0.2, 0.5);
         t.wood(0.1, 640, 0.6);
         t.bell(0.11, Do * 4, 0.38, 0.3);
     }},
    {"ui_herostar", 1, [](Tape& t) { rising(t, 0, "5_ 1'_ 3'", 0.14, 0.4, 0.8); }},
    {"ui_xingji", 0.9,
     [](Tape& t) {  // a star is set
         thud(t, 0, 150, 0.4);
         t.bell(0.01, Do * 3, 0.8, 0.5);
         t.bell(0.07, Do * 6, 0.5, 0.2);
     }},
    {"ui_battle_mpfull", 1,
     [](Tape& t) {
         t.wind(0, 0.4, 400, 1900, 0.5, 0.7, 0.9);
         // Bell and string start together an octave apart, Do * 3 over Do * 1.5, and are heard as
         // one note at the height of the swell.
         t.bell(0.34, Do * 3, 0.6, 0.5);
         t.pluck(0.34, Do * 1.5, 0.6, 0.4, 0.9);
     }},
    {"ui_wawajikaishi", 1,
     [](Tape& t) { play("1_ 5_ 3_ 1'_", 0.2, 0, [&](double at, double hz, double) { t.pluck(at, hz, 0.5, 0.5, 0.9); }); }},
    {"page fanye shu", 0.35, [](Tape& t) { t.wind(0, 0.3, 2600, 1500, 0.6, 0.15, 0.3); }, -2},
    {"readygo", 1.7,
     [](Tape& t) {
         t.drum(0, 88, 0.5, 0.8, 0.4);
         t.drum(0.35, 88, 0.5, 0.8, 0.4);
         t.drum(0.7, 64, 1, 1, 0.4);
         t.bell(0.7, 204, 1, 0.5, 1);
     }},
    {"effect_boss", 2.4,
     [](Tape& t) {
         // Three beats half a second apart; the gong at 1.5 takes the place of a fourth and fills
         // the tape to its end at 2.4.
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
};

// These are also what skills are made of: skillOf plays them at another speed, so the times and
// pitches here are those at speed 1.
static constexpr Recipe blows[] = {
    // Magic, by what it is made of
    {"heal cure jiaxue", 1.3,
     [](Tape& t) {
         rising(t, 0, "3_ 5_ 6_ 1'_ 3'", 0.18, 0.26, 0.9);
         t.flute(0.05, Do * 2, 0.7, 0.12, 0.3);
     }},
    {"rise_normal spark pillar rays rays_white rays_black rays_red rays_green rays_purple", 0.9,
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
         // Each odd bell is lifted by 350 Hz over the falling line, which makes a glitter instead
         // of a scale: 1950, 2155, 1660, 1865, 1370, 1575, 1080.
         for (int i = 0; i < 7; i++) t.bell(i * 0.055, 1950 - i * 145 + i % 2 * 350, 0.4, 0.25, 0.3);
         t.wind(0, 0.3, 3000, 1500, 0.12, 0.4, 0.2);
     }},
    {"bolt lei dian", 1.5,
     [](Tape& t) {
         t.crackle(0, 0.14, 1500, 0.8, 26);
         t.wind(0, 0.2, 3200, 400, 1, 0.3, 0.05);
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
         // The remainder is taken of i * 37, before 190 is added. The bubbles so jump about
         // without chance: 190, 227, 264, 301, 198, 235, 272, 309, 206 Hz. A skin of 0 leaves out
         // the noise of a stroke.
         for (int i = 0; i < 9; i++) t.drum(i * 0.085, 190 + i * 37 % 140, 0.09, 0.35, 0);
         t.wind(0, 0.9, 420, 260, 0.5, 0.3, 0.4);
     }},
    {"rock stone toushi yuxi", 0.9,
     [](Tape& t) {
         t.drum(0, 54, 0.6, 1, 0.9);
         t.wind(0, 0.5, 700, 180, 0.8, 0.1, 0.08);
         t.crackle(0.08, 0.6, 420, 0.4, 14);
     }},
    {"bomb_1 bomb_2 bomb_3 bomb zhadan", 1.3,
     [](Tape& t) {
         t.drum(0, 48, 0.9, 1, 0.9);
         t.wind(0, 1, 900, 90, 1, 0.05, 0.06);
         t.crackle(0.05, 0.7, 800, 0.25, 18);
     }},
    {"burst burst_blue", 0.8,
     [](Tape& t) {  // a swing, and the ground shakes
         cut(t, 0, 0.2, 300, 1500, 0.9);
         t.drum(0.13, 72, 0.5, 0.9, 0.8);
         t.wind(0.13, 0.35, 1200, 300, 0.7, 0.2, 0.08);
     }},
    {"dragon phoenix long", 1.4,
     [](Tape& t) {
         // Do / 2 and Do * 0.75 stand as 2 to 3, a fifth, which makes one broad call of two horns.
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
         // Two flutes only 15 Hz apart beat against each other, and that gives the uneasy tremble.
         // Moving one pitch alone changes how fast it trembles.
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
         // The links go twice through 950, 1120 and 1290 Hz. Each starts 0.07 seconds after the
         // last but rings for 0.2, so they run together.
         for (int i = 0; i < 6; i++) clash(t, i * 0.07, 950 + i % 3 * 170, 0.3, 0.2);
     }},
    {"blood", 0.6,
     [](Tape& t) {
         cut(t, 0, 0.2, 700, 2200, 0.5);
         t.drum(0.1, 110, 0.2, 0.6, 0.8);
         t.wind(0.12, 0.35, 900, 300, 0.5, 0.2, 0.1);
     }},
    {"sound qin zither", 1.5,
     [](Tape& t) { play("6,_ 3_ 5_ 6_ 1'", 0.14, 0, [&](double at, double hz, double) { t.pluck(at, hz, 1.1, 0.4, 0.6); }); }},
    {"sound_red", 1,
     [](Tape& t) {  // a roar under drums
         for (double at : {0.0, 0.16, 0.28}) t.drum(at, 96, 0.5, 0.8, 0.4);
         t.horn(0.28, Do / 2, 0.6, 0.5);
     }},
    {"wine", 1,
     [](Tape& t) {  // is poured, and the cup set down
         // The gurgle wanders between 420 and 575 Hz, again by a remainder. Its last drop starts
         // at 0.54 and the noise ends at 0.65, so the cup at 0.72 stands alone.
         for (int i = 0; i < 10; i++) t.drum(i * 0.06, 420 + i * 31 % 170, 0.08, 0.35, 0.1);
         t.wind(0, 0.65, 1300, 2100, 0.4, 0.4, 0.4);
         t.wood(0.72, 520, 0.8);
     }},
    {"smoke", 1,
     [](Tape& t) {
         thud(t, 0, 140, 0.5);
         t.wind(0, 0.95, 1900, 520, 0.9, 0.1, 0.12);
     }},
    // Swings of weapons. What they hit has sounds of its own below, since both are often heard at once.
    {"sword huijian", 0.45,
     [](Tape& t) {
         cut(t, 0, 0.22, 1000, 3400, 0.8);
         t.bell(0.06, 2250, 0.36, 0.12, 0.2);
     }},
    {"slash dao daobing dadao", 0.45,
     [](Tape& t) {
         cut(t, 0, 0.26, 420, 2200, 1);
         t.wind(0.04, 0.2, 1900, 700, 0.5, 0.3, 0.4);
     }},
    {"thrust qiang ji", 0.4,
     [](Tape& t) {
         cut(t, 0, 0.14, 1100, 2900, 0.9);
         t.wood(0.02, 480, 0.3);
     }},
    {"fu chui axe", 0.55,
     [](Tape& t) {
         cut(t, 0, 0.32, 240, 1300, 1);
         t.drum(0.24, 92, 0.3, 0.5, 0.5);
     }},
    {"huiquan claw", 0.3, [](Tape& t) { cut(t, 0, 0.16, 500, 1700, 1); }},
    {"gong arrow nu", 0.6,
     [](Tape& t) {
         t.pluck(0, 165, 0.2, 0.8, 0.5);
         cut(t, 0.03, 0.3, 2400, 1100, 0.6);
     }},
    {"nupao", 0.8,
     [](Tape& t) {
         t.pluck(0, 110, 0.24, 0.9, 0.5);
         t.wood(0, 300, 0.7);
         cut(t, 0.05, 0.4, 1800, 700, 0.7);
         thud(t, 0.45, 120, 0.5);
     }},
    {"bianzi whip", 0.5,
     [](Tape& t) {
         // The crack comes at 0.2, just before the swing runs out at 0.24.
         cut(t, 0, 0.24, 600, 2800, 0.5);
         t.wind(0.2, 0.08, 2600, 1300, 1, 0.2, 0.1);
     }},
    {"shanzi fan", 0.45, [](Tape& t) { t.wind(0, 0.4, 620, 1300, 0.9, 0.3, 0.4); }},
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
         // The middle stroke is softer. Comparing doubles works because both sides are the same
         // literal 0.2; if the time in the list changes, the one in the comparison has to change
         // with it.
         for (double at : {0.0, 0.2, 0.34}) t.drum(at, 84, 0.5, at == 0.2 ? 0.6 : 1, 0.6);
     }},
    // What they hit
    {"jian", 0.4,
     [](Tape& t) {  // blade on armour
         clash(t, 0, 1250, 0.9, 0.38);
         t.drum(0, 175, 0.14, 0.6, 0.7);
     }},
    {"lxh_rx", 0.3,
     [](Tape& t) {  // a point that goes in
         t.drum(0, 205, 0.14, 1, 1);
         t.wind(0.01, 0.16, 1900, 600, 0.9, 0.1, 0.1);
     }},
    {"fashu", 0.45,
     [](Tape& t) {
         t.bell(0, 700, 0.4, 0.5, 0.5);
         t.wind(0, 0.25, 2400, 500, 0.8, 0.3, 0.08);
         thud(t, 0, 180, 0.5);
     }},
    {"quantou", 0.25,
     [](Tape& t) {
         t.drum(0, 150, 0.2, 0.8, 1);
         t.wind(0, 0.08, 900, 400, 1, 0.1, 0.1);
     }},
    {"jinshu_1208 jinshu ling", 0.8, [](Tape& t) { clash(t, 0, 1500, 0.6, 0.7); }},
    {"bronze", 0.7,
     [](Tape& t) {  // a statue
         t.bell(0, 330, 0.65, 0.8, 0.5);
         t.bell(0.004, 890, 0.35, 0.4, 0.3);
         thud(t, 0, 160, 0.5);
     }},
};

static constexpr Recipe bodies[] = {
    {"behit", 0.3,
     [](Tape& t) {
         t.drum(0, 160, 0.12, 0.35, 0.9);
         t.cry(0.01, 0.24, "ue", 170, 120, 1, {1, 0.4});
     }},
    {"behit_nv", 0.3,
     [](Tape& t) {
         t.drum(0, 180, 0.1, 0.3, 0.9);
         t.cry(0.01, 0.24, "ie", 330, 250, 1, {0.85, 0.4});
     }},
    {"fall", 0.9,
     [](Tape& t) {  // of one who cries out himself
         // Starts only at 0.46 so that his own cry is heard first. Since sounds of a kind are made
         // equally loud, this thud alone would be as loud as a voice; the 6 decibels less, about
         // half the amplitude, keep it beneath.
         t.drum(0.5, 95, 0.3, 0.8, 0.6);
         t.wind(0.46, 0.3, 900, 300, 0.4, 0.2, 0.3);
     },
     -6},
    {"die die_nan", 0.9,
     [](Tape& t) {
         t.cry(0, 0.55, "au", 210, 95, 1, {1, 0.35});
         t.drum(0.5, 95, 0.3, 0.4, 0.6);
     }},
    {"die_nianlaonan", 1,
     [](Tape& t) {
         t.cry(0, 0.7, "ou", 165, 80, 1, {1.05, 0.55});
         t.drum(0.6, 95, 0.3, 0.4, 0.6);
     }},
    {"die_nv", 0.9,
     [](Tape& t) {
         t.cry(0, 0.55, "ae", 420, 210, 1, {0.85, 0.35});
         t.drum(0.5, 110, 0.3, 0.3, 0.6);
     }},
    {"vo_male voice male", 0.4,
     [](Tape& t) {
         t.cry(0, 0.36, "ia", 200, 165, 1, {1, 0.3});
     }},
    {"vo_female voice_female female", 0.4,
     [](Tape& t) {
         t.cry(0, 0.34, "ia", 360, 320, 1, {0.85, 0.3});
     }},
};

static constexpr Recipe steps[] = {
    {"move", 0.5,
     [](Tape& t) {
         for (double at : {0.0, 0.17, 0.34}) t.drum(at, 110, 0.1, 0.6, 0.9);
     }},
    {"move_ma", 0.8,
     [](Tape& t) {
         // One gallop of three beats, played again 0.4 seconds later. Twice 0.4 is the length of
         // the tape, so repeats of the whole sound keep the rhythm.
         for (double at : {0.0, 0.1, 0.19, 0.4, 0.5, 0.59}) {
             t.wood(at, 330 + 40 * at, 0.6);
             t.drum(at, 100, 0.08, 0.4, 0.5);
         }
     }},
};

namespace {
// What wordIn found. It points into the static tables and keeps nothing of the name, so the name
// may be a temporary.
struct Choice {
    // Null when no word fitted; skill can be true even then, so callers test both.
    const Recipe* recipe = nullptr;
    // Also the kind of the soft tap, unless choiceOf has made it a blow.
    Tape::Kind kind = Tape::Interface;
    size_t letters = 0, place = 0;  // of the word that chose it
    bool skill = false;
};
}

// The longest word that the name holds; of two as long, the one that comes last in it.
static Choice wordIn(std::string_view name) {
    // The kind of a sound follows from the table in which its word stands.
    static constexpr std::pair<Tape::Kind, std::span<const Recipe>> all[] = {
        {Tape::Interface, interface}, {Tape::Blow, blows}, {Tape::Voice, bodies}, {Tape::Step, steps}};
    // A word may be followed by the end, an underscore or a digit, but before it only the start or
    // an underscore will do: "sword2" holds "sword", while "swords" and "2sword" do not.
    auto ends = [&](size_t at) { return at == name.size() || name[at] == '_' || (name[at] >= '0' && name[at] <= '9'); };
    Choice best;
    for (auto& [kind, recipes] : all)
        for (auto& recipe : recipes)
            for (size_t from = 0; from < recipe.words.size();) {
                // After the last word find gives npos, which min turns into the size; from then
                // steps past the end and the loop stops.
                size_t to = std::min(recipe.words.find(' ', from), recipe.words.size());
                std::string_view word = recipe.words.substr(from, to - from);
                size_t at = name.rfind(word);
                // The tests stand in this order because name[at - 1] needs at above 0, and ends
                // needs a word that was found.
                bool whole = at != name.npos && (at == 0 || name[at - 1] == '_') && ends(at + word.size());
                // Pairs compare letters first, then place. In "sword_fire" the sword wins by 5 to
                // 4 though it comes first; in "fire_wind" both have 4, and the wind at 5 beats the
                // fire at 0. Being strictly greater keeps the earlier table when the same word
                // stands in two.
                if (whole && std::pair(word.size(), at) > std::pair(best.letters, best.place)) best = {&recipe, kind, word.size(), at};
                from = to + 1;
            }
    return best;
}

// Outside the folder "skill" the words of the name itself come first, and only a name with
// "_skill" in which none is found goes on to skillMatter. Inside that folder the name's own words
// are never asked.
static Choice choiceOf(std::string_view folder, std::string_view name) {
    Choice choice = folder == "skill" ? Choice() : wordIn(name);
    if (choice.recipe || (folder != "skill" && name.find("_skill") == name.npos)) return choice;
    // The path is always built for the folder "skill", so "caocao_skill2" gets the same matter
    // from whichever folder it is asked.
    choice = wordIn(skillMatter("audio/sound/skill/" + std::string(name) + ".mp3"));
    // The words of the matter may stand in another table, but a skill is levelled as a blow all
    // the same.
    choice.kind = Tape::Blow;
    choice.skill = true;
    return choice;
}

// "caocao_skill2": what it is made of, and above his plain blow a note of that hero's own.
static Sound skillOf(const Recipe& matter, std::string_view name) {
    // Shares of Do, from a fourth below it to an octave above. One side of each fraction is a
    // double, as 3 / 4 in whole numbers would be 0. Their count has to match hero.below(8).
    static constexpr double scale[] = {3 / 4.0, 5 / 6.0, 1, 9 / 8.0, 5 / 4.0, 3 / 2.0, 5 / 3.0, 2};
    // hero is seeded by "caocao" and gives the same note for each of his skills; dice is seeded by
    // "caocao_skill2" and varies the rest. Both repeat at every run, as long as the order of draws
    // stays.
    Dice hero(hashOf(name.substr(0, name.rfind('_')))), dice(hashOf(name));
    // The tape raises what is played on it by speed, so the note is divided by it first: at 1.1,
    // Do * 1.5 / 1.1 is heard as Do * 1.5. The matter changes its pitch from skill to skill, his
    // note does not.
    double speed = dice.in(0.87, 1.13), note = Do * scale[hero.below(8)] / speed;
    // Only the last letter counts; anything but 1 to 4 becomes 0 and adds no note.
    char number = name.back() >= '1' && name.back() <= '4' ? name.back() : '0';
    // Seconds on the tape shrink by speed when heard, so 0.8 * speed leaves 0.8 heard seconds for
    // the added note: at 1.1 the tape has 0.88. Longer matter keeps its own length.
    Tape t(std::max(matter.seconds, number == '0' ? 0 : 0.8 * speed), false, speed, dice.next());
    matter.play(t);
    if (number == '1') t.pluck(0.02, note, 0.6, 0.35, 0.9);
    if (number == '2') t.bell(0.03, note * 2, 0.7, 0.3);
    if (number == '3') t.horn(0, note / 2, 0.5, 0.3);
    if (number == '4') {  // his great one
        t.drum(0, 78, 0.7, 0.8, 0.5);
        t.bell(0.01, note / 2, 0.8, 0.5, 0.9);
    }
    // The recipe's louder is not used here, so skills stand level with one another.
    return t.sound(Tape::Blow);
}

// The last two names: "voice" and "1001_1" of "audio/sound/voice/1001_1.mp3".
static std::pair<std::string_view, std::string_view> splitPath(std::string_view path) {
    // Without a slash the folder is empty and the name is the whole path, since npos + 1 is 0.
    // Both results are views into path and must not outlive it.
    size_t slash = path.rfind('/');
    std::string_view folder = path.substr(0, slash == path.npos ? 0 : slash), name = path.substr(slash + 1);
    return {folder.substr(folder.rfind('/') + 1), name.substr(0, name.rfind('.'))};
}

// Decides in the same order as sound below, so a change to one belongs in the other. Nothing is
// returned where sound would fall back to the tap.
std::optional<Tape::Kind> soundKind(std::string_view path) {
    auto [folder, name] = splitPath(path);
    if (folder == "music") return Tape::Tune;
    if (folder == "voice") return Tape::Voice;
    Choice choice = choiceOf(folder, name);
    return choice.recipe ? std::optional(choice.kind) : std::nullopt;
}

static Sound sound(std::string_view path) {
    auto [folder, name] = splitPath(path);
    if (folder == "music") return tuneOf(name);
    if (folder == "voice") return cryOf(name);
    Choice choice = choiceOf(folder, name);
    // A skill whose matter has no recipe goes on to the tap, which is then levelled as a blow.
    if (choice.skill && choice.recipe) return skillOf(*choice.recipe, name);
    static constexpr Recipe tap{"", 0.15, [](Tape& t) { t.wood(0, 700, 0.6); }, -3};
    const Recipe& recipe = choice.recipe ? *choice.recipe : tap;
    // Speed and seed keep their defaults, so the same recipe gives the same noises each time.
    Tape tape(recipe.seconds);
    recipe.play(tape);
    return tape.sound(choice.kind, recipe.louder);
}

// The variable exists only so that the assignment runs during static initialization; from then on
// the stock calls sound for its paths.
[[maybe_unused]] static const auto registered = stock.sound = sound;
