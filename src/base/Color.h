/*
 * Keeps colors as floats, with 1 as full strength, and derives new ones from them.
 */
#pragma once

struct Color {
    float r = 1, g = 1, b = 1, a = 1;
    bool operator==(const Color&) const = default;
};
/* 0xFF8000 becomes r 1, g about 0.5 and b 0. */
constexpr Color rgb(int hex, float a = 1) { return {(hex >> 16 & 255) / 255.f, (hex >> 8 & 255) / 255.f, (hex & 255) / 255.f, a}; }
/* t isn't clamped: 0 gives a, 1 gives b. */
constexpr Color mix(Color a, Color b, float t) {
    return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t};
}
constexpr Color fade(Color c, float a) { return {c.r, c.g, c.b, c.a * a}; }
