// Pictures of activities: the scenes of their banners and posters, cards to scratch, a locked coffer and a wheel of fortune.
#include "scenery.h"
#include "stock/brush/name.h"
#include "stock/people/hero.h"
#include "stock/signs/items.h"
#include <algorithm>
#include <numbers>

namespace painters {

// Paints pictures for activities. festive compares the start of the name's stem with six words
// that have painters of their own, and reads any other stem as the description of a scene. scene
// cuts that stem at its dashes into mood, thing and hero, lays a landscape, darkens the left side
// and sets thing and hero in a burst of light at the right, then closes with a gold edge. The
// other painters draw one object sized to the picture.
static constexpr Color Shine = rgb(0xFFE6A8);
static constexpr double Turn = 2 * std::numbers::pi;

// Returns what stands before the next dash and moves text past that dash. Without a dash the whole
// rest comes back, and min keeps the prefix from running past the end. "dusk--0" yields "dusk", ""
// and "0"; further calls yield empty parts, so a short stem needs no check.
static std::string_view nextPart(std::string_view& text) {
    std::string_view part = text.substr(0, text.find('-'));
    text.remove_prefix(std::min(part.size() + 1, text.size()));
    return part;
}

static Mood moodOf(std::string_view word) {
    constexpr std::pair<std::string_view, Mood> moods[] = {
        {"day", Mood::Day}, {"night", Mood::Night}, {"snow", Mood::Snow}, {"fire", Mood::Fire}, {"mist", Mood::Mist}};
    for (auto& [name, mood] : moods)
        if (word == name) return mood;
    return Mood::Dusk;
}

static void radiance(Canvas& c, double x, double y, double r) {
    c.circle(x, y, r).glow(fade(Shine, 0.8), fade(Gold, 0), x, y, r);
    for (int i = 0; i < 14; i++) {
        // The rays are 140 units long where r is 100, so they end at 1.4 times r, beyond the round
        // glow.
        auto ray = c.at(x, y, r / 100, i * Turn / 14);
        c.shape("M0 0 L-12 -140 L12 -140 Z").glow(fade(Shine, 0.4), fade(Shine, 0), 0, 0, 140);
    }
}

// Words stand at the left, so it is dark there.
static void veil(Canvas& c, double w, double h, double strength) {
    cairo_pattern_t* shade = cairo_pattern_create_linear(0, 0, w, 0);
    for (auto [at, depth] : {std::pair(0.0, 0.8), {0.45, 0.62}, {0.8, 0.05}})
        cairo_pattern_add_color_stop_rgba(shade, at, 0.13, 0.05, 0.04, depth * strength);
    c.box(0, 0, w, h);
    cairo_set_source(c.cr, shade);
    cairo_fill(c.cr);
    // cairo_set_source holds a reference of its own, so this one has to be given back here or the
    // pattern would leak.
    cairo_pattern_destroy(shade);
}

static void goldEdge(Canvas& c, double w, double h) {
    c.plate(1, 1, w - 2, h - 2, 10).keep();
    c.plate(2, 2, w - 4, h - 4, 10).line(Ink, 5).line(Gold, 2);
}

// "dusk-chest-2002": a chest and that hero in the evening. "dusk--0" is a bare stage for a figure.
static void scene(Canvas& c, const Name& n) {
    // The order counts: nextPart eats stem from the front, and the declarations run from left to
    // right.
    std::string_view stem = n.stem, mood = nextPart(stem), thing = nextPart(stem), hero = nextPart(stem);
    double w = n.width, h = n.height;
    // 1000 by 200 is a strip, 800 by 200 is not. A hero of "0" counts as none.
    bool strip = w > 4 * h, alone = hero.empty() || hero == "0", stage = thing.empty() && alone;
    Picture land =
        landscape(n.width, strip ? n.height * 2 : n.height, {.mood = moodOf(mood), .floor = stage ? 0.62 : 1, .sun = false}, n.seed);
    // A strip's landscape is twice as high and moved up by half the strip's height, so its middle
    // half shows: at a height of 100, rows 50 to 150 of 200.
    c.draw(land, 0, strip ? -h * 0.5 : 0);
    if (stage) return goldEdge(c, w, h);
    veil(c, w, h, mood == "night" ? 0.35 : 1);
    double x = strip ? w - h * 0.85 : w * 0.8, size = strip ? h / 92 : h / 142, foot = h * 0.97;
    radiance(c, x, h * 0.48, strip ? h : h * 0.52);
    if (!strip) drawTree(c, Tree::Peach, w - 20, h * 0.8, h * 0.75, n.seed);
    if (!alone) {
        auto place = c.at(x - 50 * size, strip ? h * 0.1 : h * 0.17, size);
        drawBust(c, lookOf(hero));
    }
    std::string words = "_" + std::string(thing) + "_";
    // Without a hero the thing takes the place in the light at 0.66 of the height; beside one it
    // shrinks and moves left. The thing can't be empty in the first case, as that was a stage and
    // returned above.
    if (alone) setItem(c, words, x, h * 0.85, h * 0.66);
    else if (!thing.empty()) setItem(c, words, strip ? x - h * 1.1 : x - h * 0.26, foot, strip ? h * 0.74 : h * 0.3);
    Dice dice(n.seed);
    for (int i = 0; i < 24; i++) {
        double px = dice.in(w * 0.6, w), py = dice.in(0, h);
        auto petal = c.at(px, py, 1, dice.in(0, 3));
        c.oval(0, 0, 4.5, 2.2).fill(fade(i % 2 ? Shine : rgb(0xE9A0A8), 0.85));
    }
    goldEdge(c, w, h);
}

static void scratchCard(Canvas& c, const Name& n) {  // 0 is its back
    constexpr std::string_view signs[] = {"刮", "福", "禄", "寿", "喜", "财"};
    constexpr Color colors[] = {Gold, Lacquer, Azurite, Jade, rgb(0x6B4684), Ochre};
    double w = n.width, h = n.height, r = std::min(w, h) * 0.34;
    // Zero stays the back, and other numbers go round the five faces: 5 gives 5, 6 gives 1 again.
    // face is the index into signs and colors, so both lists need six entries.
    int face = n.number ? (n.number - 1) % 5 + 1 : 0;
    c.plate(3, 3, w - 6, h - 7, r * 0.2)
        .shade(0.4, 2)
        .fill(face ? Chalk : light(Lacquer, 0.1), face ? Silk : dark(Lacquer, 0.35))
        .line(Ink, 2);
    c.plate(7, 7, w - 14, h - 15, r * 0.16).line(face ? colors[face] : Gold, 1.5);
    if (face) c.circle(w / 2, h / 2, r).fill(light(colors[face], 0.15), dark(colors[face], 0.25)).line(Gold, 2);
    else
        c.poly({w / 2, h / 2 - r * 1.15, w / 2 + r * 1.15, h / 2, w / 2, h / 2 + r * 1.15, w / 2 - r * 1.15, h / 2})
            .fill(dark(Lacquer, 0.45))
            .line(Gold, 2);
    c.text(signs[face], w / 2, h / 2 - 1, {.size = r * (face ? 1.3 : 0.95), .color = Shine, .face = Face::Print, .foot = Gold});
}

static void coffer(Canvas& c, const Name& n) {  // its front has room for four dials
    auto place = c.at(0, 0, n.width / 760.0, n.height / 390.0, 0);
    c.shape("M14 110 L746 110 L738 376 L22 376 Z").shade(0.5, 5).fill(Lacquer, dark(Lacquer, 0.5)).line(Ink, 4);
    c.shape("M6 112 Q6 14 110 8 L650 8 Q754 14 754 112 Z").fill(light(Lacquer, 0.2), dark(Lacquer, 0.15)).line(Ink, 4);
    for (double x : {44.0, 684.0}) {
        c.box(x, 26, 32, 350).fill(light(Gold, 0.3), dark(Gold, 0.3)).line(Ink, 3);
        for (double y = 56; y < 370; y += 48) c.circle(x + 16, y, 5).fill(Shine).line(Bronze, 1.5);
    }
    c.box(4, 100, 752, 16).fill(light(Gold, 0.3), dark(Gold, 0.25)).line(Ink, 3);
    c.plate(100, 40, 560, 318, 16).shade(0.5, 4).fill(Soot, Ink).line(Ink, 6).line(Gold, 3);
}

static void wheel(Canvas& c, const Name& n) {  // eight sectors, the first from twelve o'clock on
    auto place = c.at(n.width / 2.0, n.height / 2.0, n.width / 500.0);
    c.circle(0, 0, 243).shade(0.6, 4).fill(light(Lacquer, 0.1), dark(Lacquer, 0.4)).line(Ink, 5).line(Gold, 2.5);
    for (int i = 0; i < 8; i++) {
        // Clears the path first, or the sector would be added to whatever outline is still there.
        cairo_new_path(c.cr);
        cairo_move_to(c.cr, 0, 0);
        // Cairo counts angles clockwise from three o'clock. With eight sectors a quarter turn is
        // exactly two, so an edge also lies at twelve and the colours fall as if counted from
        // there. Six sectors would need an offset.
        cairo_arc(c.cr, 0, 0, 218, i * Turn / 8, (i + 1) * Turn / 8);
        cairo_close_path(c.cr);
        c.glow(i % 2 ? Chalk : Shine, i % 2 ? Parchment : rgb(0xD9A868), 0, 0, 218).line(Bronze, 2);
    }
    c.circle(0, 0, 218).line(Ink, 5).line(Gold, 2.5);
    for (int i = 0; i < 24; i++) {
        auto stud = c.at(0, 0, 1, i * Turn / 24);
        // The eight larger studs, one in three, sit on the edges between the sectors, the first at
        // twelve o'clock.
        c.circle(0, -231, i % 3 ? 4 : 7).fill(Shine, Gold).line(Ink, 1.5);
    }
}

static void pointer(Canvas& c, const Name& n) {  // turns around its middle
    auto place = c.at(n.width / 2.0, n.height / 2.0, n.width / 220.0);
    c.shape("M0 -106 L22 -52 L12 -30 L-12 -30 L-22 -52 Z").shade(0.5, 3).fill(light(Cinnabar, 0.15), Lacquer).line(Ink, 5).line(Gold, 2);
}

static void hub(Canvas& c, const Name& n) {  // lies still on the pointer, so that its word stays upright
    auto place = c.at(n.width / 2.0, n.height / 2.0, n.width / 100.0);
    c.circle(0, 0, 46)
        .shade(0.5, 3)
        .fill(light(Gold, 0.35), dark(Gold, 0.3))
        .line(Ink, 3)
        .circle(0, 0, 35)
        .fill(Lacquer, dark(Lacquer, 0.4))
        .line(Ink, 2);
    c.text("运", 0, -1, {.size = 42, .color = Shine, .face = Face::Print, .foot = Gold});
}

static void luckyWord(Canvas& c, const Name& n) {  // a sign on red paper, as it is hung on doors
    auto place = c.at(0, 0, n.width / 100.0);
    c.poly({50, 3, 97, 50, 50, 97, 3, 50})
        .shade(0.4, 2)
        .fill(light(Cinnabar, 0.1), Lacquer)
        .line(Ink, 2)
        .poly({50, 10, 90, 50, 50, 90, 10, 50})
        .line(Gold, 1.5);
    c.text(captionOf(n), 50, 49,
           {.size = 42, .color = Shine, .outline = 1.5, .edge = dark(Lacquer, 0.5), .face = Face::Print, .foot = Gold});
}

void festive(Canvas& c, const Name& n) {
    constexpr std::pair<std::string_view, Painter> things[] = {
        {"card", scratchCard}, {"coffer", coffer}, {"wheel", wheel}, {"pointer", pointer}, {"hub", hub}, {"word", luckyWord}};
    // No word begins another, so their order is free. But a scene whose mood began with one of
    // them would never be reached.
    for (auto& [word, paint] : things)
        if (n.stem.starts_with(word)) return paint(c, n);
    scene(c, n);
}

}
