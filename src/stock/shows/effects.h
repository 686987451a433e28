// What skills look like: one quick brush stroke or a few, without a background. Skeletons hang these on moving bones.
//
//   Picture blade = effectArt("slash_red");             // a kind and, if it shall have another, a colour
//   Picture fire  = effectArt("zhouyu_skill1_huo", 2);  // any name of an effect: the last known word in it counts
//
// Frames 0 to 3 are the same thing a moment later (flames, mist, sparks); every other number repeats them.
// What strikes or flies points to the left, as figures do; what stands, stands on the foot of its picture.
#pragma once
#include "engine/Texture.h"
#include "stock/brush/paint.h"

Picture effectArt(std::string_view words, int frame = 0, int size = 200);
// Painted when first seen, and shared by all that show it
Ref<Texture> effectSketch(std::string_view words, int frame = 0, int size = 200);
void drawEffect(Canvas& c, std::string_view words, int frame = 0);  // in a box of 200 x 200
Color effectColor(std::string_view words);
int effectCount();
std::string_view effectWord(int index);  // a word for each kind there is
