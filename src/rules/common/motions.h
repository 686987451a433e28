// How long each unit's motions last and when they strike, in frames of 1/30 s. Battles time their hits by it and draw nothing;
// the drawn figures move to it.
//
//   getAnimDuration(1002, "skill1")                 // 2.73 s; 0 for a motion that Dianwei lacks
//   unitOf("animation/hero/character_dianwei_1/character_dianwei_1")      // 1002; the same for "10021" and "qoDianwei_0"
#pragma once
#include <string>
#include <string_view>
#include <vector>

struct Beat {
    std::string motion;
    int frames = 0;            // until it is back at rest
    std::vector<int> strikes;  // the frames in which it hits, if it does
};

const std::vector<Beat>& beatsOf(int unit);                 // what it can do; of an unknown one, what all can
const Beat* beatOf(int unit, std::string_view motion);      // none for one that it lacks
double getAnimDuration(int unit, std::string_view motion);  // seconds

int unitOf(std::string_view text);  // whom a path, a class, a name or a number means, in whatever clothes; 0 for nobody
std::string_view wordOf(int unit);  // "dianwei"
