// The gem holes of a piece of equipment. They stand in a ring, which closes when all are open.
#pragma once
class Value;

constexpr int Holes = 5;                // at most
int resonantPairs(const Value& holes);  // neighbours of one shape, whatever gems they hold: 0 to 5
