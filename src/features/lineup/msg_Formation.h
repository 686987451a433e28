// Saving the line-up.
#pragma once
#include "base/Value.h"

void WS_Formation_Save_Req(int tech, int god, const Value& layout);
