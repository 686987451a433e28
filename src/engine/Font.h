// Letters. Titles are printed, everything else is written by hand; real outlines, and two tones where a title has them.
//
//   auto lines = make<TextLines>("曹操引兵而来", TextStyle{.size = 28, .width = 300});      // the painter draws it
//   float high = textSize(note, {.width = 300}).y;                                     // as it will be drawn, without a screen
#pragma once
#include "base/Color.h"
#include "base/Matrix.h"
#include "base/Ref.h"
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

enum class Face { Print, Hand };

struct TextStyle {
    Face face = Face::Hand;
    float size = 24;
    Color color = rgb(0x1C1A17);
    Color foot{0, 0, 0, -1};  // colour at the foot of the letters; alpha below 0: as above
    float outline = 0;
    Color edge = rgb(0x1C1A17);
    float width = 0;        // wraps there; 0: one line, but for its own line breaks
    float align = 0;        // 0 left, 0.5 centred, 1 right
    float leading = 1.25f;  // from line to line, in sizes
    bool operator==(const TextStyle&) const = default;
};

// A text laid out once and drawn often. Its letters lie in a box from (0, 0), as wide as the style says or else as the longest line.
class TextLines : public Counted {
public:
    TextLines(std::string_view text, const TextStyle& style);
    struct Letter {  // one for each sign of the text, unseen ones too
        char32_t sign;
        float x, y;
    };
    TextLines(std::vector<Letter> letters, const TextStyle& style, Point size)
        : size(size), lines(1), style(style), laid(std::move(letters)) {}
    Point size;  // of the letters alone
    int lines = 0;
    Point caret(int sign) const;  // the base line before that sign, for edit boxes and rich text
    const std::vector<Letter>& letters() const { return laid; }
    const TextStyle style;
private:
    void endLine(size_t next, float width);
    std::vector<Letter> laid;
    std::vector<Point> ends;  // of the lines: x is the width, y the first letter of the next
};
Point textSize(std::string_view text, const TextStyle& style);
float signWidth(char32_t sign, Face face, float size);
bool mayBreak(char32_t before, char32_t after);  // a line may end between these two

// One sign as the card needs it: how much of each pixel it covers.
struct SignShape {
    int left = 0, top = 0;  // from where it is written on the base line to its upper left pixel
    int width = 0, height = 0;
    std::vector<uint8_t> cover;
};
SignShape drawSign(char32_t sign, Face face, float pixels, float outline = 0, float shift = 0);  // shift: to the right, below a pixel
