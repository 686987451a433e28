// Lacquer is touched, paper is read, ink carries numbers: buttons, panels, rows, frames, tabs and bars.
#include "items.h"
#include "stock/art.h"
#include "stock/brush/name.h"
#include <algorithm>
#include <cmath>
#include <numbers>
#include <vector>

namespace painters {

// Draws the pictures of an interface with vector paths. A painter takes a Canvas and a Name, and
// the Name's size, state, number and words choose the shape and colour; nothing is kept between
// calls. Later strokes cover earlier ones, so the order of calls is the stacking order: shadow,
// dark edge, body, rims, then sign or text. A path stays current after a fill or a line, so
// several calls can paint one outline. A placement from at(), or a hold from inside(), is kept in
// a local variable, and its scope decides which drawing it governs.
constexpr Color Steel = rgb(0xB4BEC4), Amber = rgb(0xB27A2A), Violet = rgb(0x6B4684), PaleGold = rgb(0xFDEBBE), DeepGold = rgb(0xE6B254);

// A colour word in the name beats the caller's choice, which counts only when none of these words
// is found.
static Color lacquerOf(const Name& n, Color otherwise) {
    return pick(
        n,
        {{"green", Jade},
         {"red", Lacquer},
         {"blue", Azurite},
         {"yellow", Amber},
         {"gold", Amber},
         {"purple", Violet},
         {"gray", Ash},
         {"dark", Soot}},
        otherwise);
}

// The plate common to the rectangular buttons. The margins are 3 at the sides, 2 above and 7
// below; a pressed plate moves down by 2, so 5 remain below it.
static void lacquer(Canvas& c, const Name& n, bool sharp, Color color) {
    // The cut corners grow with the height up to 10: a height of 50 gives 7, and from about 72 on
    // it stays 10.
    double w = n.width, h = n.height, sink = n.state == State::Pressed ? 2 : 0, notch = std::min(10.0, h * 0.14);
    Color rim = mix(Gold, color, 0.15);
    if (n.state == State::Pressed) {
        color = dark(color, 0.3);
        rim = dark(rim, 0.25);
    }
    if (n.state == State::Chosen) {
        color = light(color, 0.12);
        rim = light(Gold, 0.45);
    }
    // Gives the same outline drawn in by inset on all sides, so the layers below stay concentric
    // and sink together when pressed.
    auto outline = [&](double inset) -> Canvas& {
        double x = 3 + inset, y = 2 + inset + sink, pw = w - 6 - 2 * inset, ph = h - 9 - 2 * inset;
        return sharp ? c.hex(x, y, pw, ph, ph * 0.32) : c.plate(x, y, pw, ph, notch);
    };
    // A pressed plate casts no shadow, as it lies on the ground.
    if (!sink) outline(0).shade(0.5, 3);
    outline(0).fill(Ink);
    outline(2).fill(light(color, 0.1), dark(color, 0.34)).grain(0.12);
    outline(2.8).line(fade(light(color, 0.5), 0.35), 1);
    outline(6).line(rim, 1.6);
    // Narrow plates have no room for studs beside their text, and the pointed shape has its tips
    // there.
    if (w < 130 || sharp) return;
    for (double x : {9.0, w - 9}) {  // a stud at either end
        // The plate runs from 2 to h - 7, so its middle is h / 2 - 2.5; sink keeps the studs on it
        // when pressed.
        auto place = c.at(x, h / 2 - 2.5 + sink);
        c.shape("M-5 0 L0 -6.5 L5 0 L0 6.5 Z").fill(light(rim, 0.2)).line(Ink, 1.2);
    }
}

void button(Canvas& c, const Name& n) { lacquer(c, n, false, lacquerOf(n, Soot)); }
void pointedButton(Canvas& c, const Name& n) { lacquer(c, n, true, lacquerOf(n, Soot)); }

void wordButton(Canvas& c, const Name& n) {
    // "ylq" contains "lq", so it has to be asked first, or such a button would turn jade instead
    // of ash. A colour word in the name still overrides all three.
    lacquer(c, n, false, lacquerOf(n, n.has("bought") || n.has("ylq") ? Ash : n.has("lq") ? Jade : Amber));
    auto text = captionOf(n);
    // Without a caption the button shows its number as a price: 6 becomes "6元".
    std::string price = text.empty() ? std::to_string(n.number) + "元" : std::string(text);
    c.text(price, n.width / 2.0, n.height / 2.0 - 2,
           {.size = n.height * 0.38, .color = Chalk, .outline = 2, .edge = fade(Ink, 0.7), .face = Face::Print});
}

// Puts a line sign on a lacquered plate. The stem is searched for the words in table order and the
// first one found is drawn; with none found the plate stays bare.
void signButton(Canvas& c, const Name& n) {
    struct Sign {
        std::string_view word, path;
    };
    // Paths are drawn around 0, 0 and reach about 26 to each side, so the placement below can
    // centre them without an offset. A new word that contains another must stand before it.
    constexpr Sign signs[] = {
        {"close", "M-22 -22 L22 22 M22 -22 L-22 22"},
        {"plus", "M-24 0 L24 0 M0 -24 L0 24"},
        {"add", "M-24 0 L24 0 M0 -24 L0 24"},
        {"minus", "M-24 0 L24 0"},
        {"sub", "M-24 0 L24 0"},
        {"back", "M6 -24 L-18 0 L6 24 M-18 0 L24 0"},
        {"left", "M10 -24 L-14 0 L10 24"},
        {"right", "M-10 -24 L14 0 L-10 24"},
        {"up", "M-24 10 L0 -14 L24 10"},
        {"down", "M-24 -10 L0 14 L24 -10"},
        {"pause", "M-11 -20 L-11 20 M11 -20 L11 20"},
        {"play", "M-12 -20 L20 0 L-12 20 Z"},
        {"more", "O-20 0 2 O0 0 2 O20 0 2"},
        {"menu", "M-22 -16 L22 -16 M-22 0 L22 0 M-22 16 L22 16"},
        {"rule", "M-14 -12 Q-12 -26 2 -26 Q18 -24 14 -8 Q10 0 0 4 L0 10 M0 24 L0 25"},
        {"help", "M-14 -12 Q-12 -26 2 -26 Q18 -24 14 -8 Q10 0 0 4 L0 10 M0 24 L0 25"},
        {"search", "O-6 -6 16 M6 6 L24 24"},
        {"refresh", "M22 -8 Q14 -26 -6 -24 Q-26 -18 -24 4 Q-18 24 2 24 Q18 22 24 8 M24 -24 L22 -6 L6 -10"},
        {"edit", "M-20 20 L-16 6 L14 -24 L24 -14 L-6 16 Z"}};
    lacquer(c, n, false, lacquerOf(n, n.has("close") ? Lacquer : Amber));
    // The shorter side sets the scale, so signs keep their proportions on wide buttons: 200 x 80
    // gives 0.8.
    double s = std::min(n.width, n.height) / 100.0;
    auto place = c.at(n.width / 2.0, n.height / 2.0 - 2, s);
    for (const Sign& sign : signs)
        if (n.stem.find(sign.word) != n.stem.npos) {
            // The dark stroke of 15 under the chalk one of 9 leaves an edge of 3 on both sides.
            c.shape(sign.path).line(fade(Ink, 0.75), 15).line(Chalk, 9);
            return;
        }
}

// A round plate that is on (jade, gold rim), off (soot) or locked.
void iconButton(Canvas& c, const Name& n) {
    // Only the width is used, so the picture is taken to be square.
    double r = n.width / 2.0;
    bool locked = n.has("lock"), off = n.has("_off") || n.has("close") || n.has("multiple_1");
    Color color = locked || off ? Soot : n.has("break") ? Lacquer : Jade;
    c.circle(r, r - 1, r - 4)
        .shade(0.5, 3)
        .fill(light(color, 0.12), dark(color, 0.4))
        .line(Ink, 4)
        .circle(r, r - 1, r - 8)
        .line(locked || off ? fade(Gold, 0.5) : Gold, 2);
    auto text = captionOf(n);
    bool drawn = n.has("music") || n.has("sound") || n.has("shake");
    if (drawn) {
        // The drawing starts at 0.46 r and a box of 100 takes 1.08 r, so it ends at 1.54 r and is
        // centred on r.
        auto place = c.at(r * 0.46, r * 0.44, r * 0.0108);
        drawItem(c, n.has("music") ? "_guqin_" : n.has("shake") ? "_drum_" : "_horn_", n.seed, Jade);
    } else
        c.text(text, r, r - 1,
               {.size = r * 0.56, .color = off ? Silk : PaleGold, .outline = 2, .face = Face::Print, .foot = off ? Silk : DeepGold});
    // Struck through only where there is a picture; a caption that is off is just paler.
    if (off && drawn) c.rule(r * 0.5, r * 1.5, r * 1.5, r * 0.5).line(Ink, 9).line(Cinnabar, 5);
    if (!locked) return;
    // Drawn last so that it lies over the caption, in the lower right quarter: from 1.05 r across
    // 0.95 r to the right edge.
    auto place = c.at(r * 1.05, r * 1.0, r * 0.0095);
    drawItem(c, "_lock_", 0, Gold);
}

// Faint hills along the foot of a sheet of paper.
static void hills(Canvas& c, double x, double y, double w, double h, uint32_t seed) {
    // Three ranges one over another, with height factors 1.5, 1.1 and 0.7, so the later ones in
    // front are lower. Offsets by i keep their ridges from being alike.
    for (int i = 0; i < 3; i++) {
        cairo_new_path(c.cr);
        cairo_move_to(c.cr, x, y);
        for (double u = 0; u <= w; u += 6) {
            double rise = noise(u * 0.13 + seed % 200 + i * 40, i * 31 + 3);
            // Squaring flattens the low parts into valleys and keeps the ridge from ever dropping
            // below the foot y.
            cairo_line_to(c.cr, x + u, y - h * (1.5 - i * 0.4) * rise * rise);
        }
        cairo_line_to(c.cr, x + w, y);
        cairo_close_path(c.cr);
        c.fill(fade(Azurite, 0.13), fade(Azurite, 0.02));
    }
}

// A sheet of paper in a brown frame, or plain ink for names with "dark", "tips" or "hud". Small
// panels lose the hills first and the corner frets too, and keep the rim.
void panel(Canvas& c, const Name& n) {
    double w = n.width, h = n.height, notch = std::min({16.0, w / 6, h / 6});
    bool paper = !n.has("dark") && !n.has("tips") && !n.has("hud");
    c.plate(3, 3, w - 6, h - 8, notch).shade(0.45, 4).fill(paper ? rgb(0x4A3524) : fade(Ink, 0.94));
    Color rule = fade(paper ? Bronze : Gold, paper ? 0.55 : 0.7);
    if (paper) {
        c.plate(7, 7, w - 14, h - 16, notch).fill(light(Parchment, 0.3), dark(Parchment, 0.06)).grain(0.07);
        // Held only within this block, so the hills keep to the sheet while the rim and frets
        // below are drawn freely.
        auto inside = c.inside();
        // The width goes into the seed, so panels of one name but different widths get different
        // hills.
        if (w > 160 && h > 200) hills(c, 7, h - 9, w - 14, std::min(h * 0.25, 130.0), n.seed + int(w * 7));
    }
    double rim = h < 80 ? 7 : 11;  // a low one holds a line of text
    c.plate(rim, rim, w - 2 * rim, h - 2 * rim - 2, notch).line(rule, 1.3);
    if (w > 230 && h > 170)                           // lower ones have no room for them
        for (int corner = 0; corner < 4; corner++) {  // a fret at each corner, which keeps to the rim: texts begin 24 in
            // Bit 0 of corner means right and bit 1 means lower; a scale of -1 mirrors the one
            // path into place. The offsets 11 and h - 13 are the rim's own corners, which holds
            // because panels this high have a rim of 11.
            auto place = c.at(corner & 1 ? w - 11 : 11, corner & 2 ? h - 13 : 11, corner & 1 ? -1 : 1, corner & 2 ? -1 : 1, 0);
            c.shape("M21 0 L21 5 L44 5 L44 0 M0 21 L5 21 L5 44 L0 44 M21 5 Q17 17 5 21").line(rule, 1.5);
        }
}

void row(Canvas& c, const Name& n) {
    double w = n.width, h = n.height;
    // Being lit goes before gray and red: a chosen row looks chosen whatever its name says.
    bool lit = n.state == State::Chosen || n.has("cellsel") || n.has("light");
    c.plate(2, 2, w - 4, h - 5, 8).shade(0.25, 2);
    if (lit) c.fill(rgb(0xF4DFA8), rgb(0xE3BE72)).line(Bronze, 2.4);
    else if (n.has("gray")) c.fill(rgb(0xB8B2A4), rgb(0x969084)).line(Ash, 1.6);
    else if (n.has("red")) c.fill(rgb(0xE8A898), rgb(0xC86A58)).line(Lacquer, 1.6);
    else c.fill(light(Parchment, 0.35), dark(Parchment, 0.05)).line(fade(Bronze, 0.6), 1.3);
}

// Numbers lie on ink. Nothing shows through a solid one.
void slip(Canvas& c, const Name& n) {
    // Set in by 1 so that the rim, 0.7 of which lies outside the path, is not cut off at the
    // picture's edge.
    if (n.has("solid")) c.plate(1, 1, n.width - 2, n.height - 2, 6).fill(Ink).line(fade(Gold, 0.7), 1.4);
    else c.plate(0, 0, n.width, n.height, 5).fill(fade(Ink, 0.82));
}

void field(Canvas& c, const Name& n) {
    double w = n.width, h = n.height;
    c.plate(2, 2, w - 4, h - 4, 6)
        .fill(dark(Parchment, 0.12), light(Parchment, 0.4))
        .line(Bronze, 2)
        .plate(5, 5, w - 10, h - 10, 6)
        .line(fade(Bronze, 0.3), 1);
}

// Its tail is below the middle, or at the left where the name says so.
void speech(Canvas& c, const Name& n) {
    bool aside = n.has("_left");
    // For a tail at the left the bubble is drawn upright with the sides swapped, then turned a
    // quarter. With a picture of 60 x 100, w is 100 and h is 60, and the tail's tip at (50, 59)
    // lands at (1, 50).
    double w = aside ? n.height : n.width, h = aside ? n.width : n.height;
    auto turned = c.at(aside ? h : 0, 0, 1, aside ? std::numbers::pi / 2 : 0);
    // The tail starts 1 above the plate's lower edge at h - 14, so no gap shows between the two.
    c.plate(2, 2, w - 4, h - 16, 8).shade(0.35, 2).fill(Ink).poly({w / 2 - 13, h - 15, w / 2 + 13, h - 15, w / 2, h - 1}).fill(Ink);
    c.plate(4.5, 4.5, w - 9, h - 21, 8).fill(light(Parchment, 0.45), Parchment);
    // Begins inside the paper, which ends at h - 16.5, and so paints over the dark edge between
    // bubble and tail.
    c.poly({w / 2 - 9, h - 17.5, w / 2 + 9, h - 17.5, w / 2, h - 5}).fill(Parchment);
}

void pop(Canvas& c, const Name& n) {  // over a place that has something to fetch
    speech(c, n);
    // The turn made in speech has ended with that call, so the thing stands upright. It takes the
    // width from 0.2 to 0.8.
    auto place = c.at(n.width * 0.2, n.height * 0.1, n.width * 0.006);
    constexpr std::string_view things[] = {"_coin_", "_gold_", "_food_", "_tili_", "_chest_"};
    // The number picks the thing and wraps after five: 7 gives "_food_", and 0 and 5 both give
    // "_coin_".
    drawItem(c, things[n.number % 5], n.seed, Gold);
}

void frame(Canvas& c, const Name& n) {
    double w = n.width, h = n.height, notch = std::min(w, h) * 0.075;
    Color q = qualityColor(n.number);
    c.plate(2, 2, w - 4, h - 4, notch).fill(Ink);
    c.plate(4.5, 4.5, w - 9, h - 9, notch).fill(light(q, 0.4), dark(q, 0.15));
    c.plate(7.5, 7.5, w - 15, h - 15, notch)
        .glow(mix(q, Parchment, 0.3), dark(q, 0.5), w / 2, h * 0.42, w * 0.62)
        .line(fade(Ink, 0.7), 1.2);
}

// Metal, water, wood, fire and earth have a shape each.
constexpr std::string_view gemShapes[] = {
    "O50 50 42",
    "O50 50 42",
    "M50 4 Q84 40 84 60 Q84 94 50 94 Q16 94 16 60 Q16 40 50 4 Z",
    "M50 4 L92 50 L50 96 L8 50 Z",
    "M50 6 L96 88 L4 88 Z",
    "M10 10 L90 10 L90 90 L10 90 Z"};
constexpr Color gemColors[] = {Ash, Gold, rgb(0x3F8AB8), rgb(0x3F9A6E), rgb(0xC8402C), Ochre};

void socket(Canvas& c, const Name& n) {
    // The last digit counts, folded into 0 to 5 to stay within the tables: 23 gives 3, and 27
    // gives 7 and then 1.
    int shape = n.number % 10 % 6;
    bool lit = n.has("activate"), open = n.has("holestate1"), shut = n.has("holestate0");
    Color color = open || shut ? Ash : gemColors[shape];
    auto place = c.at(0, 0, n.width / 100.0, n.height / 100.0, 0);
    // Only the shining outline is drawn, with no body, so whatever lies beneath the picture stays
    // visible.
    if (lit) {
        c.shape(gemShapes[shape]).line(fade(light(color, 0.4), 0.3), 12).line(fade(light(color, 0.6), 0.8), 5);
        return;
    }
    // Open and shut sockets are both the ash disc, whatever the number says; the plus or the lock
    // tells them apart.
    c.shape(gemShapes[open || shut ? 0 : shape]).line(Ink, 9).fill(dark(color, 0.55), dark(color, 0.3)).line(light(color, 0.25), 4);
    if (open) c.shape("M50 28 L50 72 M28 50 L72 50").line(Ink, 13).line(PaleGold, 7);
    if (!shut) return;
    // A box of 100 at 0.56 from 22 ends at 78, so the lock is centred.
    auto small = c.at(22, 22, 0.56);
    drawItem(c, "_lock_", 0, Gold);
}

// "gem_02_05" is a gem of the second shape and fifth level; "gem_521" says level, shape and what it adds to, which colours it.
void gem(Canvas& c, const Name& n) {
    constexpr Color powers[] = {rgb(0xC8402C), rgb(0x9060B0), rgb(0xD08A2C), rgb(0x3F8AB8), rgb(0x3F9A6E)};
    bool three = n.number > 99;
    size_t mark = n.stem.find('_');
    // Two ways to the shape. 521 gives 52, then 2; "gem_02_05" reads the second character after
    // the first underscore, also 2.
    int shape = three                      ? n.number / 10 % 10 % 6
                : mark + 2 < n.stem.size() ? (n.stem[mark + 2] - '0') % 6
                                           : 1,
        level = std::clamp(three ? n.number / 100 : n.number, 1, 8);
    // Raises 0, and a negative result from a character below '0', to the first shape, so the table
    // index stays in 1 to 5.
    if (shape < 1) shape = 1;
    // The last digit counts from 1, so adding 4 turns 1 to 5 into 0 to 4: 521 takes the first
    // colour, and a final 0 takes the last.
    Color color = three ? powers[(n.number % 10 + 4) % 5] : gemColors[shape];
    // Higher levels are larger, from 0.65 at level 1 to 0.86 at level 8. The shift by -50 below
    // makes them grow around the middle.
    double s = 0.62 + level * 0.03;
    auto place = c.at(n.width / 2.0, n.height / 2.0, n.width / 100.0 * s);
    auto centred = c.at(-50, -50);
    c.shape(gemShapes[shape]).line(Ink, 16);
    // From level 4 a gold band lies in the dark edge. These strokes and the fill after them reuse
    // the path set above, so no new shape may come between.
    if (level > 3) c.line(Gold, 10).line(Ink, 3);
    c.fill(light(color, 0.45), dark(color, 0.35));
    {
        // The wedges reach 60 from the middle, past the outline; this hold, ended with the block,
        // keeps them to the gem and leaves the sparks free to cross its edge.
        auto inside = c.inside();
        for (int i = 0; i < 6; i++) {  // facets
            // Adding the shape turns the pattern by that many radians, so the kinds are not cut
            // alike.
            auto turned = c.at(50, 54, 1, i * std::numbers::pi / 3 + shape);
            c.shape("M0 0 L60 -18 L60 18 Z").fill(fade(i % 2 ? Chalk : Ink, 0.14));
        }
        auto table = c.at(50, 54, 0.5);
        auto middle = c.at(-50, -52);
        c.shape(gemShapes[shape]).fill(fade(light(color, 0.7), 0.75), fade(color, 0.5)).line(fade(Chalk, 0.7), 3);
    }
    // One spark for each level above 5: none at 5, three at 8.
    for (int i = 5; i < level; i++) {
        constexpr double spots[][2] = {{84, 14}, {12, 30}, {88, 76}};
        auto spark = c.at(spots[i - 5][0], spots[i - 5][1], 0.5);
        c.shape("M0 -28 Q3 -3 28 0 Q3 3 0 28 Q-3 3 -28 0 Q-3 -3 0 -28 Z").line(Ink, 7).fill(PaleGold);
    }
}

// The picture that ends in 1 is the open tab's.
static bool isOpen(const Name& n) { return n.state == State::Chosen || n.has("_sel") || (n.stem.ends_with("1") && !n.has("common/")); }

void tab(Canvas& c, const Name& n) {
    double w = n.width, h = n.height;
    auto text = captionOf(n);
    c.plate(4, 3, w - 8, h - 8, 9).shade(0.4, 3);
    if (isOpen(n)) {
        c.fill(light(Parchment, 0.3), Parchment).line(Gold, 2.4);
        c.box(10, 14, 5, h - 31).fill(Lacquer);
    } else c.fill(rgb(0x4A3A2C), rgb(0x2C241D)).line(fade(Gold, 0.45), 1.4);
    // Tabs under "common/" are bare plates and get no caption here.
    if (n.has("common/")) return;
    if (h > w) {  // on a window's left side: written downwards
        // Captions are taken to be of characters of three bytes each in UTF-8, so size / 3 counts
        // them; the lower limit of 1 avoids dividing by zero when there is none. The column is
        // centred: with w 60, h 200 and four characters, size is 21.6, the first stands at about
        // 62.4, the last at 133.6, and their middle is 98.
        double size = std::min(w * 0.36, (h - 30) / std::max<size_t>(1, text.size() / 3)),
               y = h / 2 - 2 - size * 0.55 * (double(text.size() / 3) - 1);
        for (size_t i = 0; i + 2 < text.size(); i += 3, y += size * 1.1)
            c.text(text.substr(i, 3), w / 2 + 3, y, {.size = size, .color = isOpen(n) ? Ink : rgb(0xCDB995), .face = Face::Print});
        return;
    }
    // Written across, the text shrinks to fit 0.76 of the width: at 200 x 60 four characters could
    // be 38 high, but 0.4 of the height allows 24. The shift of 3 makes room for the red strip.
    c.text(text, w / 2 + 3, h / 2 - 2,
           {.size = std::min(h * 0.4, w * 0.76 / std::max<size_t>(1, text.size() / 3)),
            .color = isOpen(n) ? Ink : rgb(0xCDB995),
            .face = Face::Print});
}

void filter(Canvas& c, const Name& n) {  // the one that is switched on is jade
    c.plate(4, 9, n.width - 8, n.height - 18, 6);
    if (n.state == State::Chosen) c.fill(light(Jade, 0.1), dark(Jade, 0.34)).line(Ink, 4).line(Gold, 1.6);
    else c.fill(fade(Soot, 0.9)).line(fade(Silk, 0.4), 1.2);
}

void readyFrame(Canvas& c, const Name& n) {  // behind a cell whose thing can be taken
    c.plate(3, 3, n.width - 6, n.height - 6, 10).fill(light(Jade, 0.3), Jade).line(Ink, 4).line(Gold, 1.6);
}

void scrollBar(Canvas& c, const Name& n) {
    // The track is faint and runs the full height; the grip is solid gold.
    if (n.has("ground")) c.plate(5, 0, n.width - 10, n.height, 1).fill(fade(Bronze, 0.35));
    else c.plate(2, 1, n.width - 4, n.height - 2, 2.5).fill(Gold).line(Bronze, 1.2);
}

// Two kinds of picture: the empty ground, and the filling that lies over it. The filling is set in
// by edge, so the ground's rim stays visible around it.
void progress(Canvas& c, const Name& n) {
    double w = n.width, h = n.height;
    bool ground = n.stem.ends_with("_0") || n.has("bg") || (n.has("warProgress") && !n.has("_red") && !n.has("_blue"));
    if (ground) {
        c.plate(0, 0, w, h, h * 0.2).fill(fade(Ink, 0.92));
        c.plate(1.5, 1.5, w - 3, h - 3, h * 0.2).line(fade(Gold, 0.75), 1.2);
        return;
    }
    constexpr Color blood = rgb(0xC03A28), water = rgb(0x3F8AB8), leaf = rgb(0x3F9A6E);
    constexpr Color layers[] = {rgb(0xC03A28), rgb(0xD97A2C), rgb(0x8656A4), rgb(0x3F8AB8), rgb(0x3F9A6E)};  // of a boss, the last on top
    Color color =
        n.has("progress_x")
            ? layers[(n.number + 4) % 5]
            : pick(n,
                   {{"friend_2", rgb(0x8CB040)},
                    {"friend", leaf},
                    {"enemy_2", rgb(0xD9822C)},
                    {"red", blood},
                    {"enemy", blood},
                    {"hpfg_2", rgb(0x8CB040)},
                    {"hpfg", leaf},
                    {"hp", blood},
                    {"blue", water},
                    {"mp", water},
                    {"yellow", Gold},
                    {"green", leaf},
                    {"shield", rgb(0xD8CFC0)},
                    {"zuoci", Violet},
                    {"boss", blood},
                    {"equip", Gold}},
                   n.number == 2 ? Gold : leaf);
    double edge = h > 18 ? 4 : 2;
    c.plate(edge, edge, w - 2 * edge, h - 2 * edge, h * 0.12).fill(light(color, 0.3), dark(color, 0.2));
    c.box(edge + 2, h * 0.26, w - 2 * edge - 4, h * 0.12).fill(fade(Chalk, 0.35));
}

void dial(Canvas& c, const Name& n) {  // filled around its middle
    double r = n.width / 2.0;
    bool ground = n.number == 2;
    // A stroke of 11 on a radius of r - 6 reaches r - 0.5, just inside the picture.
    c.circle(r, r, r - 6).line(ground ? fade(Ink, 0.85) : dark(Jade, 0.2), 11);
    if (!ground) c.line(light(Jade, 0.35), 7);
    else c.line(fade(Gold, 0.35), 1.5);
}

void cardGround(Canvas& c, const Name& n) {
    double w = n.width, h = n.height;
    Color q = qualityColor(n.number);
    c.plate(3, 3, w - 6, h - 8, 12).shade(0.4, 4).fill(Ink);
    c.plate(6, 6, w - 12, h - 14, 12).fill(light(q, 0.35), dark(q, 0.3));
    c.plate(10, 10, w - 20, h - 22, 12).fill(mix(Parchment, q, 0.22), mix(Parchment, q, 0.5)).grain(0.08);
    // Held to the end of the function, so the pale disc and the hills, which are 2 wider than the
    // paper at both sides, stay on it.
    auto inside = c.inside();
    c.circle(w / 2, h * 0.4, w * 0.36).fill(fade(light(Parchment, 0.4), 0.7));
    hills(c, 8, h - 12, w - 16, h * 0.22, n.seed);
}

void pedestal(Canvas& c, const Name& n) {
    double w = n.width, h = n.height;
    Color stone = n.has("part") ? rgb(0x7C9A8C) : rgb(0xB8AC94);
    // The same oval as the top, 0.2 of the height lower, so the part of it left showing forms the
    // side of the stone.
    c.oval(w / 2, h * 0.66, w * 0.46, h * 0.3).shade(0.4, 3).fill(dark(stone, 0.45)).line(Ink, 2);
    c.oval(w / 2, h * 0.46, w * 0.46, h * 0.3).fill(light(stone, 0.3), dark(stone, 0.1)).line(Ink, 2);
    c.oval(w / 2, h * 0.46, w * 0.37, h * 0.23).line(Gold, 2).oval(w / 2, h * 0.46, w * 0.24, h * 0.15).line(fade(Gold, 0.6), 1.4);
}

// Chalk drawn on the field: own ground, the enemy's, ground that is open to whom a finger holds, and the one that he goes to.
void groundMark(Canvas& c, const Name& n) {
    double w = n.width, h = n.height;
    bool chosen = n.state == State::Chosen, open = n.has("open");
    // Being chosen hides whose ground it is: the mark turns gold even for "red". An open ground
    // keeps its side's colour and is only drawn stronger.
    Color color = chosen ? light(Gold, 0.3) : n.has("red") ? light(Cinnabar, 0.25) : light(Malachite, 0.35);
    auto ring = [&](double part) -> Canvas& { return c.oval(w / 2, h / 2, w * part, h * part); };
    ring(0.46).fill(fade(chosen ? Gold : Ink, chosen ? 0.4 : open ? 0.3 : 0.2));
    ring(0.46).line(fade(Ink, 0.5), chosen ? 6 : 4).line(fade(color, chosen || open ? 1 : 0.55), chosen ? 4 : 2.2);
    ring(0.34).line(fade(color, chosen ? 0.9 : open ? 0.6 : 0.25), chosen ? 2.4 : 1.4);
}

namespace {

// The values are the second digit of a chest's number, which chest() casts straight to this type,
// so they must stay 1, 2 and 3.
enum class Lid { Shut = 1, Ajar, Open };

struct Part {
    std::string_view path;
    Color color;
};

// In a box of 100 x 100. One outline holds all its parts together, and a rim of light around it keeps them so on a dark ground.
void drawChest(Canvas& c, Color wood, Color metal, Lid lid) {
    if (lid == Lid::Ajar) c.circle(50, 46, 58).glow(fade(rgb(0xFFE9A8), 0.95), fade(Gold, 0), 50, 46, 58);
    // Listed from back to front, since the list is painted in order: the lid or the open inside,
    // then light, body, bands and lock plate.
    std::vector<Part> parts;
    if (lid == Lid::Open)
        parts = {{"M22 5 Q50 -1 78 5 L92 22 L8 22 Z", dark(wood, 0.45)},  // its inside
                 {"M8 20 L92 20 L92 26 L8 26 Z", metal},
                 {"M10 26 L90 26 L88 50 L12 50 Z", Ink}};
    else parts = {{"M12 48 Q14 18 30 18 L70 18 Q86 18 88 48 Z", wood}};
    if (lid == Lid::Ajar) parts.push_back({"M12 50 Q50 38 88 50 L86 58 L14 58 Z", rgb(0xFFF0C0)});
    parts.push_back({"M12 50 L88 50 L86 92 L14 92 Z", wood});
    parts.push_back({"M22 50 L32 50 L32 92 L22 92 Z M68 50 L78 50 L78 92 L68 92 Z", metal});
    // These bands run over the closed lid, which an open chest does not have.
    if (lid != Lid::Open) parts.push_back({"M22 20 L32 18 L32 50 L22 50 Z M68 18 L78 20 L78 50 L68 50 Z", metal});
    parts.push_back({"M8 46 L92 46 L92 55 L8 55 Z", metal});
    parts.push_back({"M41 44 L59 44 L59 66 L41 66 Z", metal});
    // All parts get the pale stroke of 11, then all get the ink one of 7, and only then are they
    // filled. The fills cover the strokes inside, leaving one outer outline with 2 of pale beyond
    // the ink. Going part by part would lay pale strokes over finished neighbours.
    for (auto [color, width] : {std::pair{fade(light(Gold, 0.5), 0.85), 11.0}, {Ink, 7.0}})
        for (auto& part : parts) c.shape(part.path).line(color, width);
    for (auto& part : parts) c.shape(part.path).fill(light(part.color, 0.25), dark(part.color, 0.28)).line(Ink, 2.6);
    c.circle(50, 54, 4).fill(Ink);
}

}

// The first number is the kind of chest, the second is 1 shut, 2 ready, 3 empty. One number alone is a shut chest's kind.
void chest(Canvas& c, const Name& n) {
    constexpr Color woods[] = {Lacquer, rgb(0x95623A), rgb(0x4A7C94), Lacquer, Violet};
    // 23 is kind 2 and empty; 2 alone is kind 2 and shut. A second digit other than 2 or 3 is
    // drawn as shut.
    int kind = n.number > 9 ? n.number / 10 : n.number;
    Lid lid = n.number > 9 ? Lid(n.number % 10) : Lid::Shut;
    // Here the number is the state and not the kind: 2 is open, the rest shut.
    if (n.has("pata_box")) {
        kind = 3;
        lid = n.number == 2 ? Lid::Open : Lid::Shut;
    }
    auto place = c.at(n.width * 0.06, n.height * 0.06, n.width * 0.0088, n.height * 0.0088, 0);
    drawChest(c, woods[kind % 5], kind == 1 ? Steel : Gold, lid);
}

// A box of the bag shows what it holds: "blue-diamond-二" is a blue chest behind a gem, with that sign on its seal.
void box(Canvas& c, const Name& n) {
    // A copy whose stem is the first field alone, so that a word in the thing's name does not
    // choose the wood.
    Name colour = n;
    colour.stem = n.field(0);
    Color wood = pick(
        colour,
        {{"bronze", rgb(0x6E8A62)},
         {"silver", Steel},
         {"gold", Gold},
         {"wood", Ochre},
         {"black", light(Soot, 0.1)},
         {"green", Jade},
         {"blue", light(qualityColor(3), 0.3)},
         {"purple", light(qualityColor(4), 0.3)}},
        Lacquer);
    std::string_view thing = n.field(1), sign = n.field(2);
    auto place = c.at(0, 0, n.width / 100.0, n.height / 100.0, 0);
    {
        // Alone the chest is centred, from 6 to 94. With a thing it shrinks and moves up and
        // right, leaving the lower left for it. The block ends this placement before the thing and
        // the seal are drawn.
        auto behind = thing.empty() ? c.at(6, 6, 0.88) : c.at(22, 0, 0.76);
        // On a gold chest gold fittings would vanish, so they are made lighter.
        drawChest(c, wood, colour.stem == "gold" ? light(Gold, 0.6) : Gold, Lid::Shut);
    }
    if (!thing.empty()) setItem(c, wordsOf(thing), 32, 95, 64, colour.stem == "black" ? Lacquer : wood);
    if (!sign.empty()) stamp(c, sign, 20, 20, 34, Cinnabar, 0);
}

void parcel(Canvas& c, const Name& n) {
    double w = n.width, h = n.height;
    Color color = n.has("gift") ? pick(n, {{"1", Jade}, {"2", Azurite}}, Violet) : Lacquer;
    c.plate(3, 3, w - 6, h - 8, 10).shade(0.4, 4).fill(light(color, 0.12), dark(color, 0.3)).grain(0.1).line(Ink, 3);
    c.plate(9, 9, w - 18, h - 20, 10).line(Gold, 2);
    // Drops the rim's path, which would otherwise be stroked again together with the flap.
    cairo_new_path(c.cr);
    cairo_move_to(c.cr, 8, 8);
    // The flap's lowest point is at 2 + 0.315 h, which for a height of 100 is 33.5, so the seal at
    // 0.34 h sits on it.
    cairo_curve_to(c.cr, w * 0.3, h * 0.42, w * 0.7, h * 0.42, w - 8, 8);
    c.line(Gold, 2.4);
    c.circle(w / 2, h * 0.34, std::min(w, h) * 0.13).fill(light(Gold, 0.3), dark(Gold, 0.2)).line(Ink, 2);
    c.text("福", w / 2, h * 0.34, {.size = std::min(w, h) * 0.16, .color = Lacquer, .face = Face::Print});
}

}
