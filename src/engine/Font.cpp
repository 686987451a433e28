/*
 * Finds fonts, measures signs, breaks text into lines and turns single signs into pixels.
 * measure() settles once for each sign and face which open font has it and how wide it is; layout
 * and drawSign() both go by that answer, so what is measured is what is drawn. TextLines adds sign
 * after sign, moves an overflowing word to the next line, and places the letters once all lines
 * are known. The caches are shared and have no lock, so calls must not overlap between threads.
 */
#include "Font.h"
#include "base/log.h"
#include "base/utf8.h"
#include <algorithm>
#include <array>
#include <fontconfig/fontconfig.h>
#include <ft2build.h>
#include <memory>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H

// ---- Fonts: one for each face, then whichever has a sign that those lack

static FT_Library library() {
    static FT_Library made = [] {
        FT_Library library = nullptr;
        FT_Init_FreeType(&library);
        return library;
    }();
    return made;
}

struct FontFile {
    std::string file;
    int index = 0;
    FT_Face face = nullptr;
};

static FontFile openFont(FcPattern* found) {
    FcChar8* file = nullptr;
    FontFile font;
    if (!found || FcPatternGetString(found, FC_FILE, 0, &file) != FcResultMatch) return font;
    FcPatternGetInteger(found, FC_INDEX, 0, &font.index);
    // The string belongs to the pattern, which the callers destroy, so it is copied.
    font.file = reinterpret_cast<const char*>(file);
    if (FT_New_Face(library(), font.file.c_str(), font.index, &font.face)) font.face = nullptr;
    return font;
}

static FontFile findFont(const char* name) {
    FcPattern* wanted = FcNameParse(reinterpret_cast<const FcChar8*>(name));
    FcConfigSubstitute(nullptr, wanted, FcMatchPattern);
    FcDefaultSubstitute(wanted);
    FcResult result;
    FcPattern* found = FcFontMatch(nullptr, wanted, &result);
    FontFile font = openFont(found);
    // fontconfig hands back its nearest match when the family isn't there, so only the name of the
    // opened face tells whether it is the wanted one.
    if (font.face && !std::string_view(name).starts_with(font.face->family_name))
        echoError("warning: no font " + std::string(name) + ", " + font.face->family_name + " stands in");
    if (!font.face) echoError("warning: no font at all for " + std::string(name));
    if (found) FcPatternDestroy(found);
    FcPatternDestroy(wanted);
    return font;
}

// Fonts are only added at the end, so an index kept in a Measure stays good. A reference into the
// list doesn't outlive fontWith(), which may make it grow.
static std::vector<FontFile>& fonts() {  // the first two are the faces
    static std::vector<FontFile> open{findFont("Noto Serif CJK SC:bold"), findFont("LXGW WenKai:bold")};
    return open;
}

static int fontWith(char32_t sign) {  // of the system's other fonts; -1 when none has it
    FcPattern* wanted = FcPatternCreate();
    FcCharSet* signs = FcCharSetCreate();
    FcCharSetAddChar(signs, sign);
    FcPatternAddCharSet(wanted, FC_CHARSET, signs);
    FcPatternAddBool(wanted, FC_SCALABLE, FcTrue);
    FcConfigSubstitute(nullptr, wanted, FcMatchPattern);
    FcDefaultSubstitute(wanted);
    FcResult result;
    FcPattern* found = FcFontMatch(nullptr, wanted, &result);
    FontFile font = openFont(found);
    if (found) FcPatternDestroy(found);
    FcCharSetDestroy(signs);
    FcPatternDestroy(wanted);
    // The match is only the nearest one, so the font itself is asked whether it has the sign.
    bool has = font.face && FT_Get_Char_Index(font.face, sign);
    auto same = std::ranges::find_if(fonts(), [&](auto& other) { return other.file == font.file && other.index == font.index; });
    // Worked out before the list grows, which would spoil the iterator. With two fonts open, a new
    // one gets index 2.
    int at = has ? int(same - fonts().begin()) : -1;
    // A font that is open already is used again; the second face opened for it is closed here, as
    // is one that lacks the sign.
    if (has && same == fonts().end()) fonts().push_back(font);
    else if (font.face) FT_Done_Face(font.face);
    return at;
}

struct Measure {
    float advance = -1;  // in sizes; below 0 while unknown
    int font = 0;
    FT_UInt glyph = 0;
};

static Measure measured(char32_t sign, int face) {
    // Control signs, zero-width signs and variation selectors take no room, and with an advance of
    // 0 drawSign() leaves them out.
    if (sign < 32 || sign == 0x7F || (sign >= 0x200B && sign <= 0x200F) || (sign >= 0xFE00 && sign <= 0xFE0F) || sign == 0xFEFF)
        return {0, 0, 0};
    Measure m;
    // The wanted face first, then the other: 1 - face turns 0 into 1 and back.
    for (int font : {face, 1 - face})
        if (!m.glyph && fonts()[font].face) {
            m.font = font;
            m.glyph = FT_Get_Char_Index(fonts()[font].face, sign);
        }
    if (!m.glyph) m.font = fontWith(sign);
    // A sign that no font has is shown as U+FFFD. If that is missing too, it takes one size of
    // room, which also ends the recursion.
    if (m.font < 0) return sign == 0xFFFD ? Measure{1, 0, 0} : measured(0xFFFD, face);
    FT_Face found = fonts()[m.font].face;
    if (!found) return {1, 0, 0};
    if (!m.glyph) m.glyph = FT_Get_Char_Index(found, sign);
    // Unscaled metrics are in the font's own units: an advance of 500 at 1000 units to the em
    // gives 0.5, good for any size. A glyph that fails to load counts as 1.
    m.advance = FT_Load_Glyph(found, m.glyph, FT_LOAD_NO_SCALE) ? 1 : float(found->glyph->metrics.horiAdvance) / found->units_per_EM;
    return m;
}

static const Measure& measure(char32_t sign, Face face) {
    using Block = std::array<Measure, 256>;
    // 0x1100 blocks of 256 span all of Unicode, and a block is made when one of its signs is first
    // asked for. 曹, U+66F9, lies in block 0x66 at 0xF9.
    static std::array<std::array<std::unique_ptr<Block>, 0x1100>, 2> known;
    auto& block = known[int(face)][std::min<char32_t>(sign >> 8, 0x10FF)];
    if (!block) block = std::make_unique<Block>();
    Measure& m = (*block)[sign & 255];
    if (m.advance < 0) m = measured(sign, int(face));
    return m;
}

float signWidth(char32_t sign, Face face, float size) { return measure(sign, face).advance * size; }

// ---- Lines

static bool among(std::u32string_view signs, char32_t sign) { return signs.find(sign) != signs.npos; }

// Chinese breaks anywhere, but no line begins with a closing sign or ends with an opening one. A straight quote may be either.
bool mayBreak(char32_t before, char32_t after) {
    // A run of spaces stays together at the end of its line.
    if (before == ' ') return after != ' ';
    // Between two signs of alphabetic scripts only a hyphen allows a break, and not before a
    // digit: "well-known" may part, "3-4" may not.
    if (before < 0x2000 && after < 0x2000) return before == '-' && after > '9';
    if (after == ' ' || among(U"，。、！？；：”’」』）】》〉…—·％,.!?;:)]}%\"", after)) return false;
    return !among(U"“‘「『（【《〈([{\"", before);
}

// Where its lines end. A sign or two left over for the last line look lost in a text that isn't written from the left: there all
// lines share it evenly.
static float roomFor(std::string_view text, const TextStyle& style) {
    if (style.align == 0 || style.width <= style.size * 8 || text.find('\n') != text.npos) return style.width;
    TextStyle plain = style;
    // With align 0 the trial layouts return at the first line of this function; otherwise they
    // would call each other without end.
    plain.align = 0;
    TextLines whole(text, plain);
    if (whole.lines == 1 || whole.caret(int(whole.letters().size())).x > style.size * 2.5f) return style.width;
    plain.width = 0;
    // 13 signs of 24 in a width of 300 break into 12 and 1. On one line they measure 312, so the
    // search starts at 312 / 2 + 12 = 168, where they lie as 7 and 6, still two lines.
    float even = TextLines(text, plain).size.x / float(whole.lines) + style.size / 2;
    for (plain.width = even; plain.width < style.width; plain.width += style.size)
        if (TextLines(text, plain).lines == whole.lines) return plain.width;
    return style.width;
}

TextLines::TextLines(std::string_view text, const TextStyle& style) : style(style) {
    float room = roomFor(text, style);
    laid.reserve(text.size());
    float x = 0, breakWidth = 0, inked = 0;  // inked: without the spaces at the end
    size_t start = 0, breakAt = 0;
    while (!text.empty()) {
        char32_t sign = nextSign(text);
        size_t i = laid.size();
        // Remembers the latest place where the line may end, and its width there without trailing
        // spaces.
        if (i > start && mayBreak(laid[i - 1].sign, sign)) {
            breakAt = i;
            breakWidth = inked;
        }
        float wide = signWidth(sign, style.face, style.size);
        // Spaces may hang over the edge, and a line takes at least one sign however narrow the
        // room is. The 0.01 allows for rounding in the sum.
        if (room > 0 && sign != ' ' && i > start && x + wide > room + 0.01f) {
            if (breakAt <= start) {  // a word longer than the line
                breakAt = i;
                breakWidth = inked;
            }
            endLine(breakAt, breakWidth);
            start = breakAt;
            // The letters after the break are laid already; they move left so that the new line
            // starts at 0, and the pen with them.
            float moved = start < i ? laid[start].x : x;
            for (size_t k = start; k < i; k++) laid[k].x -= moved;
            x -= moved;
        }
        laid.push_back({sign, x, 0});
        x += wide;
        if (sign != ' ') inked = x;
        // The line break itself stays among the letters, without width, as the last of the line
        // that it ends.
        if (sign != '\n') continue;
        endLine(start = laid.size(), inked);
        x = inked = 0;
    }
    // Closes the last line, which is empty after a final line break; an empty text has one line
    // too.
    endLine(laid.size(), inked);

    lines = int(ends.size());
    for (Point end : ends) size.x = std::max(size.x, end.x);
    float high = style.size * style.leading, wide = std::max(size.x, style.width);
    size.y = high * float(lines);
    size_t i = 0;
    // y grows upwards, so the first line lies highest. Two lines of size 24 are 60 high, with base
    // lines at 36.36 and 6.36.
    float base = size.y - high / 2 - style.size * 0.36f;  // the middle of a sign lies on the middle of its line
    for (Point end : ends) {
        for (; i < size_t(end.y); i++) {
            laid[i].x += (wide - end.x) * style.align;
            laid[i].y = base;
        }
        base -= high;
    }
}

void TextLines::endLine(size_t next, float width) { ends.push_back({width, float(next)}); }

// Below 0 counts as the first sign; past the end gives the place behind the last one.
Point TextLines::caret(int sign) const {
    float high = style.size * style.leading, last = high / 2 - style.size * 0.36f;
    if (laid.empty()) return {std::max(size.x, style.width) * style.align, last};
    if (sign < int(laid.size())) return {laid[std::max(sign, 0)].x, laid[std::max(sign, 0)].y};
    const Letter& end = laid.back();
    // After a final line break the caret stands on the empty line below, which has no letter to go
    // by.
    if (end.sign == '\n') return {std::max(size.x, style.width) * style.align, last};
    return {end.x + signWidth(end.sign, style.face, style.size), end.y};
}

Point textSize(std::string_view text, const TextStyle& style) { return TextLines(text, style).size; }

// ---- Shapes

SignShape drawSign(char32_t sign, Face face, float pixels, float outline, float shift) {
    const Measure& m = measure(sign, face);
    FT_Face font = fonts()[m.font].face;
    SignShape shape;
    // FreeType counts in 64ths, and at 72 dpi a point is a pixel: 28 pixels are 1792. measured()
    // loads without scale, so the size set here doesn't disturb it.
    if (!font || !m.advance || FT_Set_Char_Size(font, 0, FT_F26Dot6(pixels * 64 + 0.5f), 72, 72)) return shape;
    FT_Glyph glyph = nullptr;
    if (FT_Load_Glyph(font, m.glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) || FT_Get_Glyph(font->glyph, &glyph)) return shape;
    if (outline > 0) {
        static FT_Stroker stroker = [] {
            FT_Stroker made = nullptr;
            FT_Stroker_New(library(), &made);
            return made;
        }();
        FT_Stroker_Set(stroker, FT_Fixed(outline * 64 + 0.5f), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        // Puts a band along the outline, reaching that far to both sides, in place of the glyph
        // and frees the old one.
        FT_Glyph_Stroke(&glyph, stroker, true);
    }
    FT_Vector by{FT_Pos(shift * 64 + 0.5f), 0};
    // On success the bitmap replaces the glyph, on failure the glyph stays, so one FT_Done_Glyph()
    // below serves both.
    if (!FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, &by, true)) {
        auto* drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
        const FT_Bitmap& bitmap = drawn->bitmap;
        shape = {drawn->left, drawn->top, int(bitmap.width), int(bitmap.rows), {}};
        // Rows lie pitch bytes apart, which may be more than their width; the copy is packed.
        for (int y = 0; y < shape.height; y++)
            shape.cover.insert(shape.cover.end(), bitmap.buffer + y * bitmap.pitch, bitmap.buffer + y * bitmap.pitch + shape.width);
    }
    FT_Done_Glyph(glyph);
    return shape;
}
