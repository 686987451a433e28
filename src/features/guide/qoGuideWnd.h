// The tutorial's mask: it lies over all windows and takes every touch. It never counts as the window in front.
#pragma once
#include "engine/Node.h"

void showGuideWnd();  // without a finger: the player waits
void hideGuideWnd();
void liftFinger();                                      // the mask stays as it is, shown or hidden
void pointFinger(Node& control, Function<void()> tap);  // in every frame, so that it follows the control
float showHeroMove(int hero, Node& from, Point to);  // the finger drags his likeness to that point of the stage; the seconds that it takes
