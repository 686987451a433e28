// Windows on top lie above every scene, but go with the player like all others. Those that may tell him why he has to go say so:
//
//   static Window<qoBubble> window("Bubble", OnTop | Lasting | Passing);
#pragma once
#include "Window.h"

constexpr int Lasting = OnTop << 1;  // the last of the WindowTraits

void dismissOverlay();  // hides and frees all that aren't lasting
