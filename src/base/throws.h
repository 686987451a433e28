#pragma once
#include <string>

std::string callsOfLastThrow();  // a line a call, the throwing one first
