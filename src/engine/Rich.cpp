/*
 * Turns marked text into coloured letters and small pictures, each with its place. A string
 * becomes RichParts first; show() breaks these into signs and wraps them, while showLine() writes
 * them in one row, and both move a Pen from the upper left corner with y downwards. finish() then
 * settles the size, turns y upwards and builds one TextLines for each colour, which draw() paints
 * below the faces.
 */
#include "Rich.h"
#include "Layout.h"
#include "Painter.h"
#include "base/files.h"
#include "base/utf8.h"
#include <algorithm>
#include <charconv>

// ---- Marks

static constexpr std::string_view Open = "[color=", Close = "[/color]", Face_ = "[face=";

static bool wordSign(char c) { return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }
static bool digit(char c) { return c >= '0' && c <= '9'; }

namespace {
struct Mark {  // "[color=0xFF0000]"
    size_t at = std::string_view::npos, end = 0;
    std::string_view value;
    explicit operator bool() const { return at != std::string_view::npos; }
};
}

// A mark counts only if at least one fitting sign and then a ']' follow; otherwise the search goes
// on one sign later. "[face=3]" gives at 0, end 8 and the value "3", which points into text and
// lives no longer than it.
static Mark findMark(std::string_view text, std::string_view begin, bool (*fits)(char), size_t from = 0) {
    for (size_t at = text.find(begin, from); at != text.npos; at = text.find(begin, at + 1)) {
        size_t first = at + begin.size(), end = first;
        while (end < text.size() && fits(text[end])) end++;
        if (end > first && end < text.size() && text[end] == ']') return {at, end + 1, text.substr(first, end - first)};
    }
    return {};
}

static Color wholeColor(std::string_view value) {  // "FF0000"; what is no number is black
    unsigned number = 0;
    // The digits have to reach the end, so "FF00GG" is black, and so is a number too large for
    // unsigned. Of eight digits the first two fall away: "FFFF0000" counts as "FF0000".
    auto read = std::from_chars(value.data(), value.data() + value.size(), number, 16);
    return rgb(read.ptr == value.data() + value.size() ? int(number & 0xFFFFFF) : 0);
}

static void addText(std::vector<RichPart>& parts, std::string_view text, const Color* color) {
    auto add = [&](std::string_view piece) {
        if (!piece.empty()) parts.push_back({std::string(piece), "", color != nullptr, color ? *color : Color()});
    };
    while (Mark face = findMark(text, Face_, digit)) {
        add(text.substr(0, face.at));
        parts.push_back({"", "ui/face/" + std::string(face.value) + ".png"});
        text.remove_prefix(face.end);
    }
    add(text);
}

std::vector<RichPart> richParts(std::string_view text) {
    std::vector<RichPart> parts;
    while (Mark open = findMark(text, "[color=0x", wordSign)) {
        size_t close = text.find(Close, open.end);
        // Without a closing mark the rest stays plain text, opening mark included.
        if (close == text.npos) break;
        addText(parts, text.substr(0, open.at), nullptr);
        Color color = wholeColor(open.value);
        addText(parts, text.substr(open.end, close - open.end), &color);
        text.remove_prefix(close + Close.size());
    }
    addText(parts, text, nullptr);
    return parts;
}

// Unlike richParts(), this takes out marks without a partner too. The search for closing marks
// starts over after each erasure, so one that forms from the pieces around it goes as well.
std::string plainText(std::string_view text) {
    std::string plain;
    while (Mark open = findMark(text, Open, wordSign)) {
        plain += text.substr(0, open.at);
        text.remove_prefix(open.end);
    }
    plain += text;
    for (size_t at; (at = plain.find(Close)) != plain.npos;) plain.erase(at, Close.size());
    return plain;
}

// In a chat the colour is read in pairs, and faces and colours are looked for apart: a face inside a coloured part stands
// behind it and ends it.
static Color pairedColor(std::string_view value) {
    // "0xFF8000" gives 1, 128 / 255 and 0. Missing pairs stay 0, so "0xFF" is pure red, and a
    // value without "0x" is black.
    float parts[3]{};
    size_t at = value.find("0x");
    for (int i = 0; at != value.npos && i < 3; i++) {
        size_t pair = at + 2 + size_t(i) * 2;
        if (pair + 2 > value.size()) break;
        unsigned number = 0;
        std::from_chars(value.data() + pair, value.data() + pair + 2, number, 16);
        parts[i] = float(number) / 255;
    }
    return {parts[0], parts[1], parts[2], 1};
}

static std::string facePath(std::string_view code) {  // there are 120 of them
    int number = 0;
    bool whole =
        code.size() == 3 && std::ranges::all_of(code, digit) && std::from_chars(code.data(), code.data() + 3, number).ec == std::errc();
    std::string path = "ui/image/face/" + std::string(code) + ".png";
    // Three digits are needed. 001 to 120 pass without a look for the file, others such as 000
    // only when the asset is found.
    return (whole && number >= 1 && number <= 120) || (whole && !findAsset(path).empty()) ? path : "";
}

std::vector<RichPart> chatParts(std::string_view text) {
    struct Found {
        size_t begin, end;
        RichPart part;
    };
    std::vector<Found> found;
    for (size_t at = 0; (at = text.find('#', at)) != text.npos;) {
        std::string face = facePath(text.substr(at + 1, 3));
        if (!face.empty()) found.push_back({at, at + 4, {"", face}});
        at += face.empty() ? 1 : 4;  // any other # is one that the player has written
    }
    for (size_t from = 0;;) {
        Mark open = findMark(text, Open, wordSign, from);
        size_t close = text.find(Close, from);
        if (!open || close == text.npos) break;
        auto inside = close > open.end ? text.substr(open.end, close - open.end) : "";
        found.push_back({open.at, close + Close.size(), {std::string(inside), "", true, pairedColor(open.value)}});
        from = close + Close.size();
    }
    // Faces and colours were gathered one after the other, but the parts have to follow the text.
    std::ranges::stable_sort(found, {}, &Found::begin);
    std::vector<RichPart> parts;
    auto plain = [&](size_t from, size_t to) {
        if (from < to) parts.push_back({std::string(text.substr(from, to - from)), ""});
    };
    plain(0, found.empty() ? text.size() : found[0].begin);
    for (size_t i = 0; i < found.size(); i++) {
        if (!found[i].part.text.empty() || !found[i].part.face.empty()) parts.push_back(found[i].part);
        plain(found[i].end, i + 1 < found.size() ? found[i + 1].begin : text.size());
    }
    return parts;
}

// ---- Places: a pen goes over the box from its upper left corner, y down

struct Rich::Pen {
    float x = 0, y = 0, line = 0, widest = 0;  // line: the height of the one being written
    int lines = 1;
    struct Ink {
        Color color;
        std::vector<TextLines::Letter> letters;
    };
    std::vector<Ink> inks;

    // Letters are gathered by colour, as finish() makes one TextLines of each. Their y lies 0.36
    // sizes below the middle of the line: at size 24 and leading 1.5 that is 24 * (0.75 + 0.36) =
    // 26.64 from its top.
    void write(char32_t sign, const Color& color, float size, float leading, float shift = 0) {
        auto ink = std::ranges::find(inks, color, &Ink::color);
        if (ink == inks.end()) ink = inks.insert(ink, {color, {}});
        ink->letters.push_back({sign, x + shift, y + size * (leading / 2 + 0.36f)});
    }
    void next(float height) {
        widest = std::max(widest, x);
        x = 0;
        y += height;
        lines++;
    }
};

// Letters have even widths in these texts, in thirtieths of the size; the font's own decides only where they would touch.
static float evenWidth(char32_t sign, const TextStyle& style) {
    static constexpr int widths[] = {
        18, 13, 18, 18, 18, 18, 18, 17, 18, 18, 19, 18, 19, 20, 15, 15, 21, 21, 10, 14, 19, 14, 25, 20, 21, 17, 21, 17, 17, 15, 20,
        18, 26, 19, 17, 18, 18, 18, 17, 18, 17, 11, 18, 17, 9,  9,  16, 9,  24, 17, 17, 18, 18, 12, 14, 11, 17, 15, 16, 16, 16, 16};
    // From 128 on a sign takes the full size. The table holds digits, capitals and small letters
    // in this order, so 'B' is place 11; other signs take 15 thirtieths, half the size.
    if (sign >= 128) return style.size;
    int place =
        sign >= '0' && sign <= '9'   ? int(sign) - '0'
        : sign >= 'A' && sign <= 'Z' ? int(sign) - 'A' + 10
        : sign >= 'a' && sign <= 'z'
            ? int(sign) - 'a' + 36
            : -1;
    float width = float(place < 0 ? 15 : widths[place]) * style.size / 30;
    return std::max(width, signWidth(sign, style.face, style.size) - style.size / 12);
}

namespace {
struct Sign {
    char32_t code;  // 0 for a face
    float width;
    const RichPart* part;
};
}

// Each Sign points into parts, so that vector has to outlive the signs and stay unchanged.
static std::vector<Sign> signsOf(const std::vector<RichPart>& parts, const TextStyle& style) {
    std::vector<Sign> signs;
    for (auto& part : parts) {
        if (!part.face.empty()) signs.push_back({0, Texture::of(part.face, int(style.size), int(style.size))->width(), &part});
        for (std::string_view rest = part.text; !rest.empty();) {
            char32_t code = nextSign(rest);
            signs.push_back({code, evenWidth(code, style), &part});
        }
    }
    return signs;
}

// Whether that sign has to share a line with the one before it, as a full stop does.
static bool clings(const std::vector<Sign>& signs, size_t at) {
    if (at == 0 || at >= signs.size()) return false;
    // Faces have code 0 and never cling, nor does a line break, so a line can end on either side
    // of them.
    char32_t before = signs[at - 1].code, after = signs[at].code;
    return before > '\n' && after > '\n' && !mayBreak(before, after);
}

void Rich::show(std::string_view text) {
    shown = text;
    faces.clear();
    Pen pen;
    float size = style.size, high = size * style.leading, width = style.width > 0 ? style.width : 1e9f;
    std::vector<RichPart> parts = richParts(text);
    std::vector<Sign> signs = signsOf(parts, style);
    size_t wordEnd = 0;  // the signs before it have found room together
    for (size_t i = 0; i < signs.size(); i++) {
        auto [code, wide, part] = signs[i];
        // At the first sign of a word its whole width is added up. With width 100 and the pen at
        // 80, a word of 30 goes to a new line, while one of 120 stays and is broken where the line
        // is full.
        if (code != '\n' && !clings(signs, i)) {
            float word = wide;
            for (wordEnd = i + 1; clings(signs, wordEnd); wordEnd++) word += signs[wordEnd].width;
            if (word > width) wordEnd = i;  // longer than a line: it breaks where the line ends
            else if (pen.x + word > width) pen.next(std::exchange(pen.line, 0));
        }
        pen.line = std::max(pen.line, high);
        if (code == '\n') {
            // line falls back to 0 with each break, which is how finish() knows a line that holds
            // nothing yet.
            pen.next(std::exchange(pen.line, 0));
        } else if (code == 0) {
            auto face = Texture::of(part->face, int(size), int(size));
            pen.line = std::max(pen.line, face->height());
            // y is the lower edge, measured down from the top: with high 36 and size 24 it is 30,
            // so the face fills 6 to 30, the middle of the line.
            faces.push_back({face, {pen.x, pen.y + (high + size) / 2, size, size}});
            pen.x += wide;
        } else {
            pen.write(code, part->colored ? part->color : style.color, size, style.leading, (wide - signWidth(code, style.face, size)) / 2);
            pen.x += wide;
            // The line ends early when another sign as wide has no room, but not inside a word
            // that has found room, nor before a line break, which would then leave an empty line.
            bool goesOn = i + 1 < wordEnd || (i + 1 < signs.size() && signs[i + 1].code == '\n');
            if (!goesOn && pen.x > width - wide) pen.next(std::exchange(pen.line, 0));
        }
    }
    finish(pen);
}

void Rich::showLine(std::string_view text) {
    shown = text;
    faces.clear();
    Pen pen;
    pen.line = style.size * style.leading;
    for (auto& part : chatParts(text)) {
        if (!part.face.empty()) {
            auto face = Texture::of(part.face);
            float w = face->width() / 2, h = face->height() / 2;
            faces.push_back({face, {pen.x, (pen.line + h) / 2, w, h}});
            pen.x += w;
        }
        for (std::string_view rest = part.text; !rest.empty();) {
            char32_t sign = nextSign(rest);
            pen.write(sign, part.colored ? part.color : style.color, style.size, style.leading);
            pen.x += signWidth(sign, style.face, style.size);
        }
    }
    width = pen.x;
    height = 0;
    finish(pen);
    anchor = {0, 0.5f};
}

// Servers and tables choose colours without knowing the ground. The text's own colour tells it, and a part that would be lost
// on it gets an outline.
static TextStyle inked(TextStyle style, Color ink) {
    auto lightness = [](Color c) { return 0.3f * c.r + 0.59f * c.g + 0.11f * c.b; };
    // Dark text without an outline stands for a light ground. On it pure red has a glow of 0.21
    // and gets the thin rim, pure green with 0.72 the full one; up to 0.2 nothing is added.
    bool onPaper = lightness(style.color) < 0.6f && style.outline == 0, deep = std::max({ink.r, ink.g, ink.b}) < 0.55f;
    float glow = 0.21f * ink.r * ink.r + 0.72f * ink.g * ink.g + 0.07f * ink.b * ink.b;  // as the eye takes it: pure red is just too bright
    if (onPaper && glow > 0.2f) {
        bool pale = glow > 0.35f;
        style.outline = pale ? 2 : 0.8f;  // what is nearly dark enough only gets a rim of its own colour
        if (!pale) style.edge = mix(ink, style.edge, 0.6f);
    }
    // Light text stands for a dark ground: an ink with all channels below 0.55 is ringed with the
    // text's own colour, which has to be read before ink replaces it.
    if (lightness(style.color) > 0.8f && deep) {
        style.outline = 2;
        style.edge = style.color;
    }
    style.color = ink;
    return style;
}

// A line that has only just begun, behind the last sign, counts for nothing.
void Rich::finish(Pen& pen) {
    // After "ab" and a line break the pen has counted 2 lines but line is 0, so lines becomes 1.
    // Empty text is one line too, and one line high.
    bool begun = pen.line > 0;
    lines = pen.lines - (begun || pen.lines == 1 ? 0 : 1);
    text = {std::max(pen.widest, pen.x), std::max(pen.y + pen.line, style.size * style.leading)};
    // Sizes already set are kept, also by a second show(). They have to be settled before the
    // loops below, which turn y around by height.
    if (width == 0) width = style.width > 0 ? style.width : text.x;
    if (height == 0) height = text.y;
    letters.clear();
    for (auto& ink : pen.inks) {
        for (auto& letter : ink.letters) letter.y = height - letter.y;
        TextStyle colored = inked(style, ink.color);
        letters.push_back(make<TextLines>(std::move(ink.letters), colored, Point{width, height}));
    }
    for (auto& face : faces) face.box.y = height - face.box.y;
}

void Rich::draw(Painter& painter, const Matrix& at, const Paint& paint) const {
    if (!painter.sees(at, {0, 0, width, height})) return;
    for (auto& colored : letters) painter.text(*colored, at, paint);
    for (auto& face : faces) painter.picture(*face.texture, at, face.box, paint);
}

Point richSize(std::string_view text, const TextStyle& style) {
    Rich rich(style);
    rich.show(text);
    return rich.text;
}

static Kind<Rich> kind("rich", [](Rich& r, const Element& e) {
    r.style = e.text();
    // A style without a width takes the element's own; show() wraps by it, so this comes first.
    if (r.style.width == 0) r.style.width = e.pair("size").x;
    r.show(e["text"]);
});
