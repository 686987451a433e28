// What other features may open here.
#pragma once
#include "base/Value.h"

void showMailWnd();
void showMailContentWnd(const Value& mail);
void hideMailContentWnd();
