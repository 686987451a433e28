// The one place where anything arrives from outside: sockets, HTTP and timers call back inside pollNetwork(), never from
// another thread. The loop calls it once a frame.
#pragma once
#include "Function.h"

void pollNetwork(double wait = 0);                  // up to so many seconds, while nothing happens: for programs without a picture
void later(double seconds, Function<void()> call);  // by the device's clock, so a test can move it
