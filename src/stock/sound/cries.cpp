// What heroes shout: each has a throat of his own, and each of his lines a melody by its occasion.
#include "sounds.h"
#include "stock/people/hero.h"
#include <algorithm>
#include <cstdlib>
#include <string>
#include <vector>

namespace {
struct Syllable {
    double at, length, from, to, loud;  // seconds, and pitches beside his own
};
struct Line {
    double seconds;
    std::vector<Syllable> syllables;
};
}
static const Line lines[] = {
    {0.75, {{0, 0.22, 1.1, 1.25, 0.8}, {0.2, 0.45, 1.4, 1.1, 1}}},                              // he joins
    {0.45, {{0, 0.4, 1.05, 1.4, 1}}},                                                           // he is spoken to
    {0.9, {{0, 0.16, 1.3, 1.35, 0.8}, {0.17, 0.68, 1.6, 1.9, 1}}},                              // his great skill,
    {0.85, {{0, 0.8, 2, 1.35, 1}}},                                                             // and again
    {0.85, {{0, 0.18, 1.4, 1.3, 0.9}, {0.2, 0.18, 1.35, 1.2, 1}, {0.4, 0.4, 1.3, 0.95, 0.9}}},  // he laughs at them
    {1.05, {{0, 1, 1.75, 0.6, 1}}},                                                             // he falls
    {0.3, {{0, 0.25, 1.2, 0.85, 1}}},                                                           // he is struck,
    {0.32, {{0, 0.1, 1.35, 1.2, 0.8}, {0.09, 0.2, 1.1, 0.95, 1}}},                              // and again
    {0.36, {{0, 0.32, 1.45, 1.7, 1}}},                                                          // he strikes with all his might
};

Sound cryOf(std::string_view name) {
    Look look = lookOf(name.substr(0, name.find('_')));
    Dice his(hashOf(name.substr(0, name.find('_')))), now(hashOf(name));
    bool old = look.beard == Beard::Elder || look.beard == Beard::Long, huge = look.build == Build::Huge;
    double pitch = look.lady ? his.in(205, 290) : his.in(105, 175) * (huge ? 0.85 : old ? 0.93 : 1);
    Tape::Throat throat{(look.lady ? 0.85 : huge ? 1.1 : 1) * his.in(0.95, 1.06), his.in(0.15, 0.35) + (old ? 0.15 : 0)};
    const char* taste[] = {"ia", "ai", "au", "oa", "ea", "ua", "ei", "ao"};
    size_t last = name.rfind('_'), number = last == name.npos ? 1 : size_t(std::atoi(std::string(name.substr(last + 1)).c_str()));
    const Line& line = lines[std::clamp<size_t>(number, 1, std::size(lines)) - 1];
    double slow = now.in(0.88, 1.15);
    Tape t(line.seconds * slow, false, 1, hashOf(name));
    const char* vowels = taste[now.below(8)];
    for (auto& s : line.syllables) {
        t.cry(s.at * slow, s.length * slow, vowels, pitch * s.from, pitch * s.to, s.loud, throat);
        if (number != 5) vowels = taste[now.below(8)];  // a laugh repeats itself
    }
    Sound cry = t.sound(Tape::Voice);
    cry.varies = 0.02;  // it stays his voice
    return cry;
}
