// What other features may open here.
#pragma once
#include "engine/Call.h"

void showGuideWnd();
void hideGuideWnd();
void showGuideTalkWnd(int talk, const Call& over = {}, bool dark = false);
void showGuideTitleWnd(int title, const Call& over = {});
void showGuideXianziWnd();
void showFirstWorldWnd();
void showGuideBookWnd(int tab = 1);
