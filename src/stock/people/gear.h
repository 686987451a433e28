// What people hold, ride and serve, drawn upright at rest with the grip at (0, 0).
#pragma once
#include "hero.h"

void drawGear(Canvas& c, const Look& look);     // what the hand holds, 114 up, 66 down and 42 to either side
void drawOffhand(Canvas& c, const Look& look);  // what the other one holds; nothing where one is enough
void drawMachine(Canvas& c, const Look& look);  // what stands before him, its ground at y = 0
void drawTrail(Canvas& c, const Look& look);    // where a blow has just passed: a bow from above his head to his feet, around (0, 0)
void drawSteed(Canvas& c, const Look& look);    // with its back at (0, 0) and its head to the left; without legs
void drawTail(Canvas& c, const Look& look);
void drawHoof(Canvas& c, const Look& look, bool near);  // from the joint down

bool hasOffhand(Arm arm);
bool hasMachine(Arm arm);
bool twoHanded(Arm arm);
