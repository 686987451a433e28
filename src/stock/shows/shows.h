// Drawn skeletons that aren't people: what windows play, and what skills look like.
#pragma once
#include "engine/SkeletonData.h"

Ref<SkeletonData> show(std::string_view path);         // shows.cpp: openings, seals, glows, doors; none for a path that it doesn't know
Ref<SkeletonData> godShow(std::string_view name);      // gods.cpp: "god_yuxi_1" appears, "god_yuxi_1_r" for the right side,
                                                       // "god_yuxi_2" comes down on a side
Ref<SkeletonData> mazeShow();                          // maze.cpp: what stands on the cells of a maze,
Ref<SkeletonData> scoutDog();                          // and who runs ahead in it
Ref<SkeletonData> skillShow(std::string_view path);    // skills.cpp: any other effect
std::string_view skillMatter(std::string_view sound);  // what the skill is made of that sounds so: "flame", "slash"
