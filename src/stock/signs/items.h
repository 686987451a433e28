// Things that a player owns: a silhouette each, chosen by a word in its name or else by chance.
#pragma once
#include "stock/brush/paint.h"

void setItem(Canvas& c, std::string_view words, double x, double foot, double size, Color tint = Lacquer);  // standing on a point
void drawItem(Canvas& c, std::string_view words, uint32_t seed, Color tint);  // in a box of 100 x 100; words as wordsOf gives them
std::string_view knownItem(std::string_view words);                           // the first word of what they name, "" where chance chooses
int itemCount();
std::string_view itemWord(int index);
