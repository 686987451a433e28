// How loud a sound is to the ear, which hears the middle better than the depths and adds up what comes within a fifth of a second.
#pragma once
#include <span>

// In decibels below full scale, by the curve "B", which is for sounds as loud as speech: of the loudest fifth of a second, or of all of it.
double loudness(std::span<const float> samples, bool whole);
