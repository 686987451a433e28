// The battle that a new player sees first: Red Cliff, by a script, until a burning panda ends it. No server hears of it.
#pragma once

constexpr float EyeSeconds = 43 / 12.f;  // in which eyes close, or open

void startFirstCombat();  // after it comes the second title, and then he is asked for his name
