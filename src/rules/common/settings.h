// What differs from one set of servers to another: res/settings.json, read once.
//
//   std::string host = settings()["hosts"]["desktop"].text();
#pragma once
#include "base/Value.h"

const Value& settings();
