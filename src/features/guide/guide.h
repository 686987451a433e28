// What other features may open here.
#pragma once
#include "engine/Call.h"

// A tap shows the next line; `over` comes after the last one, and at once for an id without lines.
void showGuideTalkWnd(int talk, const Call& over = {}, bool dark = false);
void showGuideTitleWnd(int title, const Call& over = {});

void showGuideXianziWnd();  // the player, just named, wakes before the fairy
void showFirstWorldWnd();   // and flies to his city

void showGuideBookWnd(int tab = 0);  // 0: where he has got to
