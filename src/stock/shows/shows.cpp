/*
 * Builds small animations in code and hands them out by name. show() takes the last part of a
 * path, finds it in a table and calls the function beside it, which hangs pictures on a Puppet,
 * writes one or more named motions and returns the finished SkeletonData. Tracks belong to the
 * motion begun last, so motion() has to come before them. Bones are plain numbers given out in the
 * order of their making, with 0 taken before the first, and a few functions count on that. show()
 * keeps nothing between calls: a second request builds the skeleton anew.
 */
#include "shows.h"
#include "Puppet.h"
#include "effects.h"
#include "stock/art.h"
#include "stock/people/hero.h"
#include "stock/places/scenery.h"
#include "stock/signs/items.h"
#include <algorithm>
#include <array>
#include <cmath>

using enum SkeletonData::Channel;
using Key = SkeletonData::Key;

// ---- Pictures that only shows need

static Ref<Texture> lettering(std::string_view text, double size, Color color = light(Gold, 0.45), Color foot = Gold) {
    // Counts signs, not bytes: in UTF-8 the bytes that continue a sign look like 10xxxxxx and are
    // passed over. "升级成功" has 12 bytes but 4 signs, so at size 84 the picture becomes 369 by 117.
    // The painting function holds a mere view of the text; the callers here hand in literals,
    // which live as long as the program.
    int signs = int(std::ranges::count_if(text, [](char c) { return (c & 0xC0) != 0x80; }));
    return sketch(int(size * (signs + 0.4)), int(size * 1.4), [=](Canvas& c) {
        c.text(text, size * (signs + 0.4) / 2, size * 0.7,
               {.size = size, .color = color, .outline = size * 0.06, .edge = rgb(0x5A1610), .face = Face::Print, .foot = foot});
    });
}

// brushStroke gives back a whole picture without being handed a canvas, so this goes to
// Texture::of and not through sketch.
static Ref<Texture> stroke(int width, int height, Color color, uint32_t seed) {
    return Texture::of(width, height, [=] { return brushStroke(width, height, color, seed); });
}
static Ref<Texture> sealed(std::string_view text, Color color = Cinnabar) {
    return sketch(150, 150, [=](Canvas& c) { stamp(c, text, 75, 75, 112, color, -0.1); });
}
static Ref<Texture> thing(std::string_view word, Color tint = Gold, int size = 100) {
    return sketch(size, size, [=](Canvas& c) {
        // Items are drawn in a box of 100 x 100, so a size of 200 doubles the scale. The place has
        // to stay in a named variable, since it holds for as long as that lives.
        auto place = c.at(0, 0, size / 100.0, 0);
        drawItem(c, wordsOf(word), hashOf(word), tint);
    });
}
static Ref<Texture> glow(Color color) {
    // The colour runs out at radius 64, exactly at the border of the picture. That keeps the
    // square invisible when a show stretches it to 1300.
    return sketch(128, 128, [=](Canvas& c) { c.circle(64, 64, 64).glow(fade(color, 0.9), fade(color, 0), 64, 64, 64); });
}

static Ref<Texture> wide(std::string_view effect) { return effectSketch(effect, 0, 500); }  // for what fills much of the screen

static Ref<Texture> cloud(uint32_t seed, int width = 620, int height = 300) {  // of ink, curled at its edges and rimmed with gold
    return sketch(width, height, [=](Canvas& c) {
        // The dice start from the seed, so a seed stands for one shape of cloud. Another throw
        // added in the loops would change the puffs that come after it.
        Dice dice(seed);
        for (int row = 0; row < 3; row++) {
            // Later rows lie lower and darker (0, 0.34 and 0.68 of the way to Ink) and are painted
            // over the earlier ones, which gives the cloud its depth.
            Color ink = mix(rgb(0x55697A), Ink, row * 0.34);
            for (int i = 0; i < 5 - row % 2; i++) {
                // The rows have 5, 4 and 5 puffs. The middle row is shifted by 0.07, half the step
                // of 0.14, so its puffs cover the gaps as bricks do. The term with abs(i - 2)
                // lowers the outer puffs and so vaults the cloud. With a height of 300 the radius
                // lies between 51 and 78.
                double r = height * dice.in(0.17, 0.26), x = width * (0.22 + row % 2 * 0.07 + i * 0.14) + dice.in(-10, 10),
                       y = height * (0.32 + row * 0.17) + std::abs(i - 2) * height * 0.06;
                // From here on the unit is the radius of the puff, for line widths too: 0.05 at a
                // radius of 60 is a line of 3 pixels.
                auto place = c.at(x, y, r);
                c.shape("M-1.25 0.62 C-1.7 0.1 -1.1 -0.35 -0.8 -0.25 C-0.75 -1.05 0.55 -1.15 0.75 -0.3 C1.35 -0.4 1.65 0.2 1.2 0.62 Z")
                    .fill(light(ink, 0.12), ink)
                    .line(fade(Gold, 0.6), 0.05);
                c.shape("M-0.62 0.1 C-0.7 -0.62 0.42 -0.66 0.42 -0.02 C0.42 0.42 -0.22 0.4 -0.18 0.02 C-0.16 -0.2 0.12 -0.2 0.12 0.02")
                    .line(fade(Gold, 0.45), 0.06);
            }
        }
    });
}

static Ref<Texture> ringed(Color color, int size = 220) {  // a disc's edge with four studs
    return sketch(size, size, [=](Canvas& c) {
        auto place = c.at(size / 2.0, size / 2.0, size / 200.0);
        // The ink line is 13 wide and the coloured one over it 8, which leaves a dark rim of 2.5
        // on both sides. The studs reach out to 98 of the 100 units there are, so there is hardly
        // room for more.
        c.circle(0, 0, 84).line(fade(Ink, 0.7), 13).line(color, 8).circle(0, 0, 74).line(fade(color, 0.6), 2.4);
        for (int i = 0; i < 4; i++) {
            // A quarter turn for each stud. It is undone at the end of the round; otherwise the
            // turns would add up. The fourfold shape matters to ring(), which turns this picture
            // by 90 degrees in a loop.
            auto turned = c.at(0, 0, 1, i * 1.5708);
            c.poly({0, -98, 8, -84, 0, -70, -8, -84}).fill(light(color, 0.4)).line(Ink, 2);
        }
    });
}

static Ref<Texture> frameLight(Color color) {  // a comet that runs along a frame
    return sketch(90, 26, [=](Canvas& c) {
        // The bright head is on the right and the tail thins out to the left, so at an angle of 0
        // it flies to the right. frame() reckons its angles from that.
        c.shape("M0 13 Q50 4 76 6 Q90 13 76 20 Q50 22 0 13 Z").glow(light(color, 0.7), fade(color, 0.05), 76, 13, 76);
        c.circle(77, 13, 7).glow(Chalk, fade(color, 0), 77, 13, 12);
    });
}

static Ref<Texture> dais() {
    return sketch(420, 170, [](Canvas& c) {
        c.oval(210, 100, 200, 62).fill(dark(Bronze, 0.3), Ink).line(Ink, 3);
        c.oval(210, 84, 200, 62).fill(light(Lacquer, 0.08), dark(Lacquer, 0.45)).line(Gold, 3.4);
        c.oval(210, 80, 166, 49).line(fade(Gold, 0.7), 2).oval(210, 80, 120, 35).fill(fade(Gold, 0.16)).line(fade(Gold, 0.55), 1.6);
        // Twelve studs, 30 degrees (0.5236) apart, on an oval of 183 x 55 that runs between the
        // gold line at 166 x 49 and the edge at 200 x 62.
        for (int i = 0; i < 12; i++) c.circle(210 + 183 * std::cos(i * 0.5236), 82 + 55 * std::sin(i * 0.5236), 4).fill(Gold);
    });
}

static Ref<Texture> flock() {
    return sketch(160, 70, [](Canvas& c) {
        constexpr double birds[][3] = {{20, 30, 1}, {58, 14, 0.8}, {96, 36, 0.9}, {134, 18, 0.7}};
        for (auto& bird : birds) {
            auto place = c.at(bird[0], bird[1], bird[2]);
            c.shape("M-16 -6 Q-7 -9 0 0 Q7 -9 16 -6 Q7 -4 0 5 Q-7 -4 -16 -6 Z").fill(fade(Ink, 0.85));
        }
    });
}

// ---- What many shows have in common

static Ref<SkeletonData> loopOf(float length, auto build) {
    Puppet p;
    // The motion is begun before build runs, so that the tracks written there land in "animation".
    // build is called at once and not kept, which is why callers may capture their arguments by
    // reference. Its keys have to fit the length given here.
    p.motion("animation", length);
    build(p);
    return p.data;
}

static Ref<SkeletonData> ring(Color color, float size, float flat = 1) {  // turns on itself, around somebody chosen
    Puppet p;
    int tilt = p.bone("tilt");
    // The flattening sits on a bone above the pictures, so they spin as circles within a tilted
    // plane. On the spinning parts themselves it would turn with them and make a tumbling oval.
    // With a size of 210 and flat at 0.34 the ring is about 71 high.
    p.data->bones[tilt].rest[ScaleY] = flat;
    int light = p.hang(glow(color), 0, 0, size * 1.1f, tilt), outer = p.hang(ringed(color), 0, 0, size, tilt),
        inner = p.hang(effectSketch("ring"), 0, 0, size * 0.72f, tilt);
    // A loop has to end as it began. The outer ring looks the same after a quarter turn, so 90
    // degrees will do; the inner one goes round fully.
    p.motion("animation", 3)
        .pulse(light, 0.25f, 0.55f, 3)
        .steady(outer)
        .spin(outer, 90)
        .sway(outer, ScaleX, 0.05f, 3)
        .sway(outer, ScaleY, 0.05f, 3)
        .steady(inner, 0.8f)
        .spin(inner, -360);
    return p.data;
}

static Ref<SkeletonData> frame(float half, Color color, float shine = 0.35f) {  // a light runs around a square frame
    Puppet p;
    p.motion("animation", 1.6f);
    int soft = p.hang(glow(color), 0, 0, half * 3.1f);
    p.pulse(soft, shine / 3, shine);
    // Clockwise from the top left, with y pointing up, so that each side of the frame is turned 90
    // degrees further to the right than the one before.
    const float corners[][2] = {{-1, 1}, {1, 1}, {1, -1}, {-1, -1}};
    // Two comets start from opposite corners. Each runs four sides of 0.4 s, which makes up the
    // 1.6 s of the motion and brings it back to where it set out.
    for (int first : {0, 2}) {
        int comet = p.hang(frameLight(color), 0, 0, half * 0.9f);
        std::vector<Key> x, y, turn, length;
        for (int i = 0; i < 4; i++) {
            auto *from = corners[(first + i) % 4], *to = corners[(first + i + 1) % 4];
            // it grows out of each corner and runs dry in the next, so that nothing looks out beside the frame
            for (auto [late, way, grown] :
                 {std::array{0.001f, 0.02f, 0.04f}, {0.12f, 0.225f, 1.f}, {0.28f, 0.775f, 1.f}, {0.4f, 0.98f, 0.04f}}) {
                // The first key of a side comes 0.001 s late because the last key of the side
                // before lies exactly on the corner's time. So no two keys share a moment, and the
                // turn is over at once.
                float time = 0.4f * float(i) + late;
                // With half as 1 the comet is 0.9 long. At 0.225 of the way its middle is at
                // -0.55, so its tail touches the corner at -1; at 0.775 its head touches the next
                // one. A longer comet, or full length nearer to the corners, would stick out.
                x.push_back({time, std::lerp(from[0], to[0], way) * half});
                y.push_back({time, std::lerp(from[1], to[1], way) * half});
                length.push_back({time, grown});
                // The angle counts on downwards, to -450 for the second comet, and is not brought
                // back into one turn. A step from -270 to 0 would whirl the comet backwards
                // through the corner.
                turn.push_back({time, -90.f * float(first + i)});
            }
        }
        p.steady(comet).move(comet, X, std::move(x)).move(comet, Y, std::move(y));
        p.move(comet, Angle, std::move(turn)).move(comet, ScaleX, std::move(length));
    }
    return p.data;
}

static Ref<SkeletonData> glint() {  // on the edge of a coin, now and then
    return loopOf(3, [](Puppet& p) {
        int star = p.hang(
            sketch(60, 60,
                   [](Canvas& c) {
                       auto place = c.at(30, 30);
                       c.shape("M0 -28 Q3 -3 28 0 Q3 3 0 28 Q-3 3 -28 0 Q-3 -3 0 -28 Z").fill(Chalk);
                   }),
            0, 0, 24);
        // The star is gone after 0.8 s; the remaining 2.2 s of the loop are the pause between two
        // glints.
        p.fade(star, 0, 0.8f, 0.2f, 0.4f).size(star, {{0, 0.3f}, {0.3f, 1}, {0.8f, 0.5f}}).move(star, Angle, {{0, 0}, {0.8f, 60}});
    });
}

// The colour goes to the glow alone; rays, sparks and ring keep their own. The first beats are in
// fixed seconds and the ends are shares of length, so length must stay well above half a second:
// at 0.7 the ring has 0.385 s, and 0.27 of them go to its coming and fading.
static Ref<SkeletonData> burst(Color color, float size, float length = 0.9f) {
    Puppet p;
    int light = p.hang(glow(color), 0, 0, size * 1.3f), rays = p.hang(effectSketch("rays"), 0, 0, size * 1.2f),
        sparks = p.hang(effectSketch("spark"), 0, 0, size * 0.9f), ring = p.hang(effectSketch("ring"), 0, 0, size);
    p.motion("animation", length)
        .fade(light, 0, length * 0.8f, 0.05f, 0.4f)
        .size(light, {{0, 0.3f}, {0.15f, 1}})
        .fade(rays, 0, length, 0.08f, 0.4f)
        .size(rays, {{0, 0.3f}, {0.2f, 1}, {length, 1.15f}})
        .spin(rays, 50);
    p.fade(ring, 0, length * 0.55f, 0.02f, 0.25f)
        .size(ring, {{0, 0.2f}, {length * 0.5f, 1.25f}})
        .fade(sparks, 0.08f, length, 0.05f, 0.35f)
        .size(sparks, {{0.08f, 0.4f}, {length * 0.7f, 1.3f}});
    return p.data;
}

// ---- Windows

static Ref<SkeletonData> opening() {  // the parts of a window fly to their places, and away again
    // x and y say how far from its place a part starts when the window opens and where it goes
    // when it closes; late holds it back a little, in seconds.
    struct Part {
        const char* bone;
        float x, y, late;
    };
    // Mind the order: the motions below reach the bones by their position in this table. "04" and
    // "13" stay where they are, but their bones have to exist for what hangs on them.
    static constexpr Part parts[] = {
        {"00", 520, 0, 0.06f}, {"01", 0, 160, 0.05f}, {"02", 0, -260, 0.03f}, {"03", -460, 0, 0},       {"04", 0, 0, 0},
        {"05", 0, 180, 0.04f}, {"06", 0, -720, 0},    {"11", -520, 0, 0},     {"12", -520, 120, 0.02f}, {"13", 0, 0, 0}};
    Puppet p;
    for (auto& part : parts) p.bone(part.bone);
    for (bool comes : {true, false}) {
        p.motion(comes ? "animation_01" : "animation_02", comes ? 0.36f : 0.2f);
        // Bone i + 1 belongs to part i, because 0 is taken and the parts were made first and in
        // order. A bone made before them would shift the tracks to the wrong parts.
        for (int i = 0; i < int(std::size(parts)); i++)
            for (auto [channel, way] : {std::pair{X, parts[i].x}, {Y, parts[i].y}}) {
                // A part that does not move along a channel gets no track there, and rests at its
                // place.
                if (way == 0) continue;
                float late = parts[i].late;
                // Part "00" comes from 520 by way of 447 at 0.08 s and 52 at 0.2 s, runs 6 too far
                // at 0.28 s and rests at 0.36 s. Going away is shorter: its third key lies at 0.12
                // + late and must come before 0.2, so late has to stay below 0.08.
                if (comes)
                    p.move(i + 1, channel,
                           {{0, way}, {late + 0.02f, way * 0.86f}, {late + 0.14f, way * 0.1f}, {late + 0.22f, way * -0.012f}, {0.36f, 0}});
                else p.move(i + 1, channel, {{0, 0}, {0.03f + late, way * 0.04f}, {0.12f + late, way * 0.6f}, {0.2f, way}});
            }
    }
    return p.data;
}

static Ref<SkeletonData> corner(float side) {  // clouds that gather where a window opens: -1 top left, 1 bottom right
    // side is a sign that mirrors places and ways alike. With -1 the clouds lie at the top left
    // and come from the left, with 1 they come from the right. The seeds differ, so the two
    // corners are not copies of each other.
    Puppet p;
    int far = p.hang(cloud(side < 0 ? 11 : 12), side * -30, side * 20, 700),
        near = p.hang(cloud(side < 0 ? 13 : 14, 480, 240), side * 60, side * -46, 480);
    // Both clouds take the same way, but the near one goes 1.5 times as far, 840 against 560,
    // which makes it look closer. After 70 percent of the time 94 percent of the way is done, so
    // from 560 they have 34 left and glide to a stop.
    auto drift = [&](const char* name, float length, float from, float to, float alphaFrom, float alphaTo) {
        p.motion(name, length);
        for (auto [cloud, more] : {std::pair{far, 1.f}, {near, 1.5f}})
            p.move(cloud, X,
                   {{0, from * side * more}, {length * 0.7f, (from + (to - from) * 0.94f) * side * more}, {length, to * side * more}})
                .move(cloud, Alpha, {{0, alphaFrom}, {length, alphaTo}});
    };
    // The three motions fit together: this one ends at 0 and fully opaque, the second sways around
    // that place, and the third starts from it. Change the end of one and the others have to
    // follow.
    drift("animation1", 0.6f, 560, 0, 0.2f, 1);
    p.motion("animation2", 8).steady(far).steady(near).sway(far, X, 12).sway(near, X, 22, 1, 0.3f).sway(near, Y, 5, 2);
    drift("animation3", 0.4f, 0, 560, 1, 0.2f);
    return p.data;
}

static Ref<SkeletonData> success() {
    // "qianghua" is what a piece of equipment plays that has risen in quality, "wukong" what five holes of one shape do.
    static constexpr std::pair<const char*, const char*> words[] = {
        {"shengji", "升级成功"}, {"tupo", "突破成功"},     {"xiulian", "修炼成功"},  {"zhuzao", "铸造成功"},
        {"jinjie", "进阶成功"},  {"qianghua", "进阶成功"}, {"cuilian", "淬炼成功"},  {"fuling", "附灵成功"},
        {"jieyin", "解印成功"},  {"wukong", "五孔相同"},   {"ronglian", "熔炼成功"}, {"chuangong", "传功成功"},
        {"jihuo", "激活成功"},   {"xunlian", "训练完成"},  {"hencheng", "合成成功"}, {"shengxing", "升星成功"}};
    Puppet p;
    // The light, strokes, seal and splash are hung once and shared by the sixteen motions; a word
    // of its own is what each motion adds.
    int light = p.hang(wide("rays"), 0, 0, 560), sparks = p.hang(wide("spark"), 0, 30, 420),
        red = p.hang(stroke(620, 110, Lacquer, 31), 10, -8, 620), ink = p.hang(stroke(640, 120, Ink, 32), 0, 0, 640);
    int seal = p.hang(sealed("成"), 262, 34, 96), splash = p.hang(effectSketch("splash_red"), 262, 34, 190);
    std::vector<int> texts;
    // texts runs beside words, so that index i means the same entry in both. The width of 370 fits
    // four signs at size 84; a longer word would be pressed into the same width and look smaller.
    for (auto& [name, text] : words) texts.push_back(p.hang(lettering(text, 84), -34, 0, 370));
    for (size_t i = 0; i < std::size(words); i++) {
        p.motion(words[i].first, 2.3f);
        p.fade(light, 0.1f, 2.1f, 0.2f, 0.4f, 0.6f).spin(light, 70).size(light, {{0.1f, 0.4f}, {0.4f, 1}, {2.3f, 1.08f}});
        // The stroke seems to be drawn from left to right: at 0.06 of its 640 it is 38 wide, and
        // moved by -280 it lies near its later left end at -320. Scale and place have to grow
        // together. The red one follows the ink by 0.05 s.
        for (int line : {red, ink})
            p.fade(line, line == red ? 0.05f : 0, 2.2f, 0.06f, 0.3f)
                .move(line, ScaleX, {{0, 0.06f}, {0.2f, 1.04f}, {0.3f, 1}})
                .move(line, X, {{0, -280}, {0.2f, 8}, {0.3f, 0}});
        p.fade(texts[i], 0.16f, 2.2f, 0.06f, 0.3f).size(texts[i], {{0.16f, 1.8f}, {0.28f, 0.95f}, {0.36f, 1}});
        // The seal comes when the word has settled at 0.36 s. Splash and sparks wait until 0.6 s
        // and later, so that they seem to be knocked loose by it.
        p.fade(seal, 0.5f, 2.2f, 0.03f, 0.3f)
            .land(seal, 0.5f)
            .fade(splash, 0.62f, 1.2f, 0.02f, 0.4f, 0.7f)
            .size(splash, {{0.62f, 0.4f}, {0.75f, 1}});
        p.fade(sparks, 0.6f, 1.7f, 0.1f, 0.5f).size(sparks, {{0.6f, 0.6f}, {1.7f, 1.25f}}).move(sparks, Y, {{0.6f, 0}, {1.7f, 34}});
    }
    return p.data;
}

static Ref<SkeletonData> banner() {  // light behind somebody new
    Puppet p;
    int shine = p.hang(glow(light(Gold, 0.3)), 0, 60, 620), rays = p.hang(wide("rays"), 0, 60, 620),
        more = p.hang(wide("rays_red"), 0, 60, 470), sparks = p.hang(wide("spark"), 0, 40, 560);
    int left = p.hang(cloud(21, 420, 200), -250, -120, 380), right = p.hang(cloud(22, 420, 200), 250, -120, 380);
    for (bool first : {true, false}) {
        p.motion(first ? "newfunc_1" : "newfunc_2", first ? 0.9f : 8);
        // The coming in. The parts fade in and do not fade out again (the 0 after the fading
        // time), as the next motion takes over from here. The clouds start 200 nearer to the
        // middle and part like a curtain.
        if (first) {
            p.fade(shine, 0, 0.9f, 0.25f, 0, 0.7f)
                .fade(rays, 0.1f, 0.9f, 0.2f, 0, 0.8f)
                .size(rays, {{0, 0.2f}, {0.5f, 1.08f}, {0.9f, 1}})
                .fade(more, 0.2f, 0.9f, 0.2f, 0, 0.5f)
                .size(more, {{0.1f, 0.2f}, {0.6f, 1.1f}, {0.9f, 1}});
            p.fade(left, 0.1f, 0.9f, 0.3f, 0)
                .move(left, X, {{0, 200}, {0.7f, 0}})
                .fade(right, 0.1f, 0.9f, 0.3f, 0)
                .move(right, X, {{0, -200}, {0.7f, 0}})
                .fade(sparks, 0.3f, 0.9f, 0.3f, 0, 0.6f);
            continue;
        }
        // The staying. Its strengths pick up where the first motion stops: 0.7 for the shine, 0.8
        // for the rays, 0.5 for the red ones and 0.6 for the sparks. If one side is changed alone,
        // the light jumps between the two.
        p.pulse(shine, 0.7f, 0.5f, 2)
            .steady(rays, 0.8f)
            .spin(rays, 90)
            .steady(more, 0.5f)
            .spin(more, -90)
            .steady(left)
            .sway(left, X, 10)
            .steady(right)
            .sway(right, X, -10)
            .pulse(sparks, 0.6f, 0.2f, 4)
            .sway(sparks, Y, 8, 2);
    }
    return p.data;
}

static Ref<SkeletonData> platform() {
    return loopOf(4, [](Puppet& p) {
        int stand = p.hang(dais(), 0, -14, 360),
            ring = p.hang(sketch(420, 130, [](Canvas&c) { c.oval(210, 65, 190, 52).line(fade(Gold, 0.35), 9).line(light(Gold, 0.5), 3); }),
                          0, 2, 340),
            light = p.hang(effectSketch("pillar"), 0, 80, 260);
        // The ring spreads twice in the loop. At 2 s it springs from 1.1 back to 0.5 within a
        // hundredth of a second, and its Alpha is 0 at that very moment, so the spring is not
        // seen.
        p.steady(stand)
            .pulse(light, 0.1f, 0.4f, 2)
            .move(ring, Alpha, {{0, 0}, {0.5f, 0.9f}, {2, 0}, {2.5f, 0.9f}, {4, 0}})
            .size(ring, {{0, 0.5f}, {1.9f, 1.1f}, {1.99f, 1.1f}, {2, 0.5f}, {3.9f, 1.1f}, {4, 0.5f}});
    });
}

static Ref<SkeletonData> herald() {  // brings the news to the main window
    Puppet p;
    int body = p.hang(sketch(170, 200,
                             [](Canvas&c) {
                                 auto place = c.at(24, 36, 1.2);
                                 drawBust(c, lookOf("gongqibing"));
                             }),
                      0, 20, 120),
        horn = p.hang(thing("horn"), -62, 6, 62), sound = p.hang(effectSketch("sound_yellow"), -108, 10, 60);
    // He runs in from 160 to the right, 10 too far, and the horn comes up when he is there, at 0.3
    // s. Both end in the pose from which "loop" goes on.
    p.motion("enter", 0.5f)
        .fade(body, 0, 0.5f, 0.1f, 0)
        .move(body, X, {{0, 160}, {0.3f, -10}, {0.5f, 0}})
        .fade(horn, 0.3f, 0.5f, 0.1f, 0)
        .size(horn, {{0.3f, 0.3f}, {0.5f, 1}});
    p.motion("loop", 2)
        .steady(body)
        .sway(body, Y, 3, 2)
        .steady(horn)
        .sway(horn, Angle, 8, 2)
        .pulse(sound, 0, 0.9f, 4)
        .sway(sound, X, -8, 4);
    // The horn does not slide away with him, so it has to be gone sooner, by 0.2 s, or it would be
    // left hanging in the air.
    p.motion("exit", 0.35f)
        .move(body, Alpha, {{0, 1}, {0.35f, 0}})
        .move(body, X, {{0, 0}, {0.35f, 160}})
        .move(horn, Alpha, {{0, 1}, {0.2f, 0}});
    return p.data;
}

static Ref<SkeletonData> finger() {
    return loopOf(0.9f, [](Puppet& p) {
        int ring = p.hang(effectSketch("ring"), 0, 0, 90);
        // The tip of the finger is at the upper left of the picture, and the offset of 34, -52
        // brings it near 0, 0, where the ring spreads: about 30 of 110 across comes to (30 - 55) *
        // 92 / 110 + 34, roughly 13.
        int hand = p.hang(
            sketch(
                110, 130,
                [](Canvas& c) {
                    c.shape(
                         "M22 12 Q30 4 38 14 L50 52 Q56 44 64 50 Q72 46 78 54 Q88 50 92 62 L98 92 Q96 116 72 122 L50 122 Q36 118 30 100 L14 78 Q12 66 24 70 L34 78 Z")
                        .line(Ink, 7)
                        .fill(light(rgb(0xF2D2AC), 0.2), rgb(0xDDAA7C));
                    c.shape("M50 52 L55 74 M64 51 L68 74 M78 55 L81 76")
                        .line(fade(Ink, 0.6), 2.6)
                        .shape("M44 112 L80 116 L78 128 L46 126 Z")
                        .fill(Lacquer)
                        .line(Ink, 3);
                }),
            34, -52, 92);
        // The hand comes in along the slant, touches from 0.3 to 0.5 s and goes back to where it
        // began, so the loop closes. The ring starts at 0.26 s, just ahead of the touch.
        p.steady(hand)
            .move(hand, X, {{0, 14}, {0.3f, 0}, {0.5f, 0}, {0.9f, 14}})
            .move(hand, Y, {{0, -14}, {0.3f, 0}, {0.5f, 0}, {0.9f, -14}})
            .size(hand, {{0, 1.06f}, {0.3f, 0.95f}, {0.9f, 1.06f}});
        p.fade(ring, 0.26f, 0.85f, 0.04f, 0.35f).size(ring, {{0.26f, 0.4f}, {0.85f, 1.5f}});
    });
}

static Ref<SkeletonData> eyelids() {  // somebody wakes, or falls asleep, with a blink on the way
    Puppet p;
    auto lid = [](bool upper) {
        return sketch(760, 300, [=](Canvas& c) {
            c.shape(upper ? "M0 0 L760 0 L760 300 Q380 84 0 300 Z" : "M0 300 L760 300 L760 0 Q380 216 0 0 Z").fill(Ink);
        });
    };
    // Shut, the lids have to overlap. At a width of 1500 the upper one reaches down to about -7 in
    // the middle of its arch and the lower one up to about 7. Taking them further apart than 76 by
    // much would leave a slit of light.
    int up = p.hang(lid(true), 0, 76, 1500), down = p.hang(lid(false), 0, -76, 1500);
    float whole = 43 / 12.f;
    for (bool opens : {true, false}) {
        p.motion(opens ? "animation_1" : "animation_2", whole).steady(up).steady(down);
        // Waking opens to 130, shuts again at 2 s and then draws the lids right off, to 660.
        // Falling asleep starts from that same 660, so the eye is open where the one ends and the
        // other begins.
        std::vector<Key> way = opens ? std::vector<Key>{{0, 0}, {0.5f, 0}, {1.2f, 130}, {1.7f, 40}, {2, 0}, {3.2f, 620}, {whole, 660}}
                                     : std::vector<Key>{{0, 660}, {1, 150}, {1.4f, 130}, {1.9f, 300}, {2.9f, 0}, {whole, 0}};
        p.move(up, Y, way);
        // The lower lid mirrors the upper one. The signs are turned after the upper lid has been
        // given its keys; the other way round both would go the same way.
        for (auto& key : way) key.value = -key.value;
        p.move(down, Y, std::move(way));
    }
    return p.data;
}

// ---- Battle

static Ref<SkeletonData> greatSkill() {  // a stroke of ink crosses the field, and the hero breaks out of it
    Puppet p;
    // The strokes are hung about 1500 wide to span the field, the red one a little lower so that
    // it looks out from beneath the ink.
    int red = p.hang(stroke(1000, 112, Lacquer, 41), 30, -34, 1480), ink = p.hang(stroke(1000, 126, Ink, 42), 0, 0, 1500);
    // No picture hangs on these two bones here; they have motion for something else to follow.
    int db = p.bone("db"), light = p.bone("guanxian2");
    p.motion("animation", 1.2f);
    // The first pair is written out as std::pair so that the type of the list is known; the second
    // is then read as the same.
    for (auto [line, late] : {std::pair{ink, 0.f}, {red, 0.05f}})
        p.fade(line, late, 1.2f, 0.03f, 0.16f)
            .move(line, ScaleX, {{late, 0.1f}, {late + 0.16f, 1}, {1.2f, 1.03f}})
            .move(line, X, {{late, -900}, {late + 0.16f, 0}, {1, 20}, {1.2f, 380}})
            .move(line, Angle, {{0, 3}, {1.2f, 3}});
    // db shoots in from -1000, runs past its mark to -420, falls back to -455 and creeps on until
    // 1 s. Then it leaves to the right, as the strokes do in the same last 0.2 s.
    p.move(db, X, {{0, -1000}, {0.1f, -900}, {0.26f, -420}, {0.34f, -455}, {1, -425}, {1.2f, 500}})
        .move(light, Y, {{0, -120}, {0.26f, -86}, {0.34f, -95}, {1.2f, -95}});
    return p.data;
}

static Ref<SkeletonData> firstMove() {  // whose side begins: two strokes meet, with the sides' numbers on them
    Puppet p;
    int all = p.bone("all"), left = p.hang(stroke(600, 90, dark(Jade, 0.2), 51), -345, 180, 560, all),
        right = p.hang(stroke(600, 90, Lacquer, 52), 345, 180, 560, all), burst = p.hang(effectSketch("burst"), 0, 180, 260, all),
        word = p.hang(lettering("先手", 66), 0, 180, 170, all);
    int mine = p.hang(sealed("先"), -560, 216, 100, all), theirs = p.hang(sealed("先"), 560, 216, 100, all);
    // The first letter says who wins: 'z' puts the seal on the left, anything else on the right.
    // The ending says for which height of screen it is.
    for (auto name : {"zuo_640", "zuo_720", "you_640", "you_720"}) {
        int winner = name[0] == 'z' ? mine : theirs, wins = name[0] == 'z' ? left : right;
        // The strokes run in from 900 outside and knock 30 into each other before they rest. The
        // right one is mirrored by a single key that holds for the whole motion.
        p.motion(name, 3.2f)
            .fade(left, 0, 3.1f, 0.1f, 0.3f)
            .move(left, X, {{0, -900}, {0.22f, 30}, {0.34f, 0}})
            .fade(right, 0, 3.1f, 0.1f, 0.3f)
            .move(right, X, {{0, 900}, {0.22f, -30}, {0.34f, 0}})
            .move(right, ScaleX, {{0, -1}});
        p.fade(word, 0.3f, 3.1f, 0.1f, 0.3f)
            .pop(word, 0.3f)
            .fade(burst, 0.22f, 0.7f, 0.02f, 0.3f)
            .size(burst, {{0.22f, 0.3f}, {0.7f, 1.3f}});
        // The seal lands late, at 1.7 s, and the winner's stroke swells with it. It swells in
        // ScaleY alone, because ScaleX carries the mirroring of the right stroke.
        p.fade(winner, 1.7f, 3.1f, 0.03f, 0.3f)
            .land(winner, 1.7f)
            .move(wins, ScaleY, {{0, 1}, {1.7f, 1}, {1.85f, 1.3f}, {2.1f, 1.16f}, {3.2f, 1.16f}});
        // The parts hang on one bone, so a single key shrinks places and pictures together: a
        // stroke at 345 moves in to 276.
        if (std::string_view(name).ends_with("640")) p.size(all, {{0, 0.8f}});  // a lower screen
    }
    return p.data;
}

static Ref<SkeletonData> readyGo() {
    return loopOf(1.6f, [](Puppet& p) {
        int red = p.hang(stroke(700, 120, Lacquer, 61), 16, -16, 860), ink = p.hang(stroke(720, 130, Ink, 62), 0, 0, 880),
            left = p.hang(effectSketch("sword"), -330, 0, 190), right = p.hang(effectSketch("sword"), 330, 0, 190),
            burst = p.hang(effectSketch("burst"), 0, 0, 520), word = p.hang(lettering("战斗开始", 104), 0, 0, 460);
        for (auto [line, late] : {std::pair{ink, 0.f}, {red, 0.05f}})
            p.fade(line, late, 1.55f, 0.04f, 0.2f).move(line, ScaleX, {{late, 0.05f}, {late + 0.18f, 1}, {1.6f, 1.04f}});
        // The swords fly in from 600 outside: the left one from -930 to -316, then back to -330.
        // The sign in way lets both share the same keys.
        for (auto [sword, way] : {std::pair{left, -1.f}, {right, 1.f}})
            p.fade(sword, 0.1f, 1.5f, 0.05f, 0.2f).move(sword, X, {{0.1f, way * 600}, {0.3f, way * -14}, {0.4f, 0}});
        // A sword is painted pointing left, which is right for the one on the right; the left one
        // is mirrored to point at the middle. The burst begins at 0.36 s, as the word comes down
        // to its size at 0.4 s.
        p.move(left, ScaleX, {{0, -1}})
            .fade(word, 0.26f, 1.55f, 0.04f, 0.2f)
            .size(word, {{0.26f, 2.2f}, {0.4f, 0.94f}, {0.48f, 1}, {1.6f, 1.05f}})
            .fade(burst, 0.36f, 0.85f, 0.02f, 0.3f)
            .size(burst, {{0.36f, 0.4f}, {0.85f, 1.5f}});
    });
}

static Ref<SkeletonData> quickRing() {  // closes on its mark in exactly a second: the later the tap, the better
    return loopOf(1, [](Puppet& p) {
        int ground = p.hang(glow(Ink), 0, 0, 190), mark = p.hang(ringed(Gold), 0, 0, 108),
            outer = p.hang(effectSketch("ring_red"), 0, 0, 118), word = p.hang(lettering("击", 60), 0, 0, 66);
        p.steady(ground, 0.5f)
            .steady(mark)
            .steady(word)
            .size(word, {{0, 1}, {0.42f, 1}, {0.5f, 1.16f}, {0.58f, 1}, {0.84f, 1}, {0.9f, 1.26f}, {1, 1.1f}});
        // The ring shrinks from 342 to 118, just outside the mark of 108, and does not fade at the
        // end, so it is still seen when it closes. The length is part of the meaning; the keys and
        // the loop have to stay at one second together.
        p.fade(outer, 0, 1, 0.06f, 0).size(outer, {{0, 2.9f}, {1, 1}}).spin(outer, -200);
    });
}

static Ref<SkeletonData> grades() {
    struct Grade {
        const char *name, *text;
        Color color;
    };
    Puppet p;
    for (auto& g : {Grade{"bad", "失手", Ash},
                    {"good", "不错", light(Jade, 0.4)},
                    {"great", "精彩", light(Gold, 0.3)},
                    {"perfect", "完美", light(Cinnabar, 0.25)}}) {
        // A failure has no burst. 0 can stand for "none" because no hung picture has that number.
        // ::light needs its colons: the int light declared in this same line hides the function of
        // that name.
        int light = p.hang(glow(g.color), 0, 0, 220), burst = g.color == Ash ? 0 : p.hang(effectSketch("burst"), 0, 0, 240),
            word = p.hang(lettering(g.text, 64, ::light(g.color, 0.5), g.color), 0, 0, 150);
        p.motion(g.name, 1)
            .fade(light, 0, 0.8f, 0.05f, 0.4f, 0.7f)
            .fade(word, 0, 1, 0.04f, 0.3f)
            .pop(word, 0)
            .move(word, Y, {{0, 0}, {0.6f, 8}, {1, 34}});
        if (burst) p.fade(burst, 0, 0.5f, 0.02f, 0.3f).size(burst, {{0, 0.4f}, {0.5f, 1.2f}});
    }
    return p.data;
}

static Ref<SkeletonData> goStones() {
    Puppet p;
    int shock = p.hang(effectSketch("shock"), 0, 0, 150), stones[2];
    // The bool serves as index: false is the black stone, true the white one. The same holds for
    // the endings "_hei" and "_bai" below.
    for (bool white : {false, true})
        stones[white] = p.hang(
            sketch(100, 70,
                   [=](Canvas& c) {
                       Color color = white ? Chalk : Soot;
                       c.oval(50, 42, 44, 24)
                           .fill(dark(color, 0.5))
                           .line(Ink, 3)
                           .oval(50, 34, 44, 24)
                           .fill(light(color, 0.2), dark(color, 0.14))
                           .line(Ink, 3)
                           .oval(36, 25, 14, 5)
                           .fill(fade(Chalk, white ? 0.9 : 0.35));
                   }),
            0, 8, 76);
    for (bool white : {false, true}) {
        std::string end = white ? "_bai" : "_hei";
        int stone = stones[white];
        // The stone touches down at 8/30 s, and the shock starts from the same number; the two
        // have to be moved together. The little hop of 6 comes after it. With a fading time of 0
        // at the end the stone stays, ready for "loop".
        p.motion("enter" + end, 0.5f)
            .fade(stone, 0, 0.5f, 0.05f, 0)
            .move(stone, Y, {{0, 260}, {0.2f, 40}, {8 / 30.f, 0}, {0.34f, 6}, {0.4f, 0}})
            .fade(shock, 8 / 30.f, 0.5f, 0.02f, 0.15f)
            .size(shock, {{8 / 30.f, 0.4f}, {0.5f, 1.3f}});
        p.motion("loop" + end, 2).steady(stone);
        // It dips by 3 before it flies up by 150, and it stays fully visible until 8/30 s, so that
        // one sees it lift off.
        p.motion("exit" + end, 0.44f)
            .move(stone, Alpha, {{0, 1}, {8 / 30.f, 1}, {0.44f, 0}})
            .move(stone, Y, {{0, 0}, {0.1f, -3}, {0.44f, 150}})
            .fade(shock, 0.1f, 0.4f, 0.02f, 0.2f)
            .size(shock, {{0.1f, 0.5f}, {0.4f, 1.2f}});
    }
    return p.data;
}

static Ref<SkeletonData> shaking() {  // the ground, when a blow is heavy
    Puppet p;
    int ground = p.bone("bone");
    // Each swing is smaller than the last, from 9 to 2 sideways and from 12 to 1 up and down. Both
    // end at 0, so what follows this bone is not left out of place. The two turn at different
    // times, which keeps the shake from running along one slanted line.
    p.motion("animation", 0.8f)
        .move(ground, X, {{0, 0}, {0.04f, 9}, {0.1f, -8}, {0.17f, 6}, {0.25f, -5}, {0.34f, 3}, {0.45f, -2}, {0.6f, 0}, {0.8f, 0}})
        .move(ground, Y, {{0, 0}, {0.05f, -12}, {0.12f, 10}, {0.2f, -7}, {0.29f, 5}, {0.4f, -3}, {0.52f, 1}, {0.66f, 0}, {0.8f, 0}});
    return p.data;
}

static Ref<SkeletonData> ball(int stage) {  // energy that comes, hovers and goes
    Puppet p;
    int soft = p.hang(glow(rgb(0x6FB4D8)), 0, 0, 150),
        orb = p.hang(
            sketch(120, 120,
                   [](Canvas&c) {  // breath that has gathered: a bead of water with a curl of cloud in it
                       c.shape("M60 8 C66 20 76 20 84 26 C104 40 108 66 96 86 C84 106 60 112 40 102 C18 92 8 66 20 44 C28 28 48 28 60 8 Z")
                           .line(Ink, 8)
                           .fill(light(Azurite, 0.34), Azurite)
                           .line(light(Gold, 0.3), 2.4);
                       c.shape("M62 66 C62 52 82 52 82 68 C82 90 42 92 40 64 C40 44 62 38 78 44").line(Chalk, 6);
                   }),
            0, 0, 76),
        ring = p.hang(effectSketch("ring_blue"), 0, 0, 120);
    // The hovering lasts 2 s; coming and going last 16 frames of 30, about 0.53 s. The callers
    // give 1, 2 or 3; another number would leave the motion without tracks.
    float length = stage == 2 ? 2 : 16 / 30.f;
    p.motion("animation", length);
    // The ring draws together from 216 to 48 while the orb pops up in it. Orb and glow stay at the
    // end, the glow at 0.6, which is where the hovering begins.
    if (stage == 1)
        p.fade(orb, 0, length, 0.1f, 0)
            .pop(orb, 0.1f)
            .fade(ring, 0, 0.4f, 0.05f, 0.2f)
            .size(ring, {{0, 1.8f}, {0.35f, 0.4f}})
            .fade(soft, 0.2f, length, 0.2f, 0, 0.6f);
    if (stage == 2) p.steady(orb).sway(orb, Y, 7).steady(ring, 0.8f).spin(ring, 360).sway(ring, Y, 7).pulse(soft, 0.6f, 0.95f, 2);
    // The way in, reversed: the orb swells to 1.3, then collapses, while the ring runs outwards
    // from it.
    if (stage == 3)
        p.move(orb, Alpha, {{0, 1}, {0.3f, 1}, {length, 0}})
            .size(orb, {{0, 1}, {0.12f, 1.3f}, {length, 0.1f}})
            .fade(ring, 0.05f, length, 0.03f, 0.2f)
            .size(ring, {{0.05f, 0.6f}, {length, 2}});
    return p.data;
}

static Ref<SkeletonData> awakening(std::string_view art, Color color) {  // around somebody who has woken up to himself
    return loopOf(2.4f, [&](Puppet& p) {
        int soft = p.hang(glow(color), 0, 70, 210);
        p.pulse(soft, 0.2f, 0.5f, 2);
        for (int i = 0; i < 4; i++) {
            // The four go up by turns on the left at -50 and on the right at 46, at heights of 30,
            // 56, 82 and 108.
            int spark = p.hang(effectSketch(art, i), i % 2 ? 46.f : -50.f, 30 + 26.f * float(i), 82);
            // Four times 0.6 s fills the loop of 2.4 s. A spark lives for 0.5 s, so one has gone
            // before the next comes. More sparks need a longer loop.
            float at = 0.6f * float(i);
            p.fade(spark, at, at + 0.5f, 0.05f, 0.25f)
                .move(spark, Y, {{at, 0}, {at + 0.5f, 26}})
                .move(spark, Angle, {{at, i % 2 ? -20.f : 20.f}, {at + 0.5f, i % 2 ? 20.f : -20.f}});
        }
    });
}

static Ref<SkeletonData> breakingLoose() {  // strength gathers in somebody for 31 frames, and changes him or strikes as it comes out
    // Loose is the moment at which it breaks out. Smoke and flash are timed from it, so moving
    // this one number moves the outbreak.
    constexpr float Loose = 31 / 30.f, End = 47 / 30.f;
    Puppet p;
    int soft = p.hang(glow(Gold), 0, 0, 112), smoke = p.hang(effectSketch("smoke_white"), 0, -8, 96),
        flash = p.hang(effectSketch("burst"), 0, 0, 112);
    p.motion("animation", End)
        .fade(soft, 0, End, Loose, End - Loose, 0.9f)
        .fade(smoke, Loose - 0.15f, End, 0.1f, 0.35f)
        .size(smoke, {{Loose - 0.15f, 0.6f}, {End, 1.5f}})
        .fade(flash, Loose - 0.1f, Loose + 0.3f, 0.06f, 0.25f)
        .size(flash, {{Loose - 0.1f, 0.3f}, {Loose + 0.05f, 1.2f}, {Loose + 0.3f, 1.4f}});
    for (int i = 0; i < 6; i++) {
        int spark = p.hang(effectSketch("spark", i), 0, 0, 35);
        // The angle of 2.4 (about 137 degrees) from one spark to the next spreads six of them
        // around without a visible order; the second starts at about -47, 43. They run to the
        // middle, and the last is there at 0.95 s, before the outbreak at 1.03 s.
        float from = 0.1f * float(i), to = from + 0.45f, turn = float(i) * 2.4f;
        p.fade(spark, from, to, 0.1f, 0.1f)
            .move(spark, X, {{from, 64 * std::cos(turn)}, {to, 0}})
            .move(spark, Y, {{from, 64 * std::sin(turn)}, {to, 0}});
    }
    return p.data;
}

// ---- The land

static Ref<SkeletonData> village(std::string_view) {
    Puppet p;
    int home = p.hang(sketch(300, 300, [](Canvas&c) { drawHouse(c, "_tavern_", 5); }), 0, 20, 320),
        hut = p.hang(sketch(300, 300, [](Canvas&c) { drawHouse(c, "_market_", 8); }), -210, -20, 210),
        smoke = p.hang(effectSketch("smoke"), 60, 170, 120), fall = p.hang(effectSketch("petal"), -60, 120, 240);
    // The house drops from 60 above, sinks 8 too far and settles; the hut does the same 0.2 s
    // later. Nothing fades out, and the smoke ends at the 0.7 with which its pulse in "loop"
    // starts.
    p.motion("enter_lose", 1)
        .fade(home, 0, 1, 0.2f, 0)
        .move(home, Y, {{0, 60}, {0.3f, -8}, {0.42f, 0}})
        .fade(hut, 0.2f, 1, 0.2f, 0)
        .move(hut, Y, {{0.2f, 60}, {0.5f, -6}, {0.62f, 0}})
        .fade(smoke, 0.6f, 1, 0.3f, 0, 0.7f);
    // The petals are unseen at the start and at the end of the 6 s, which hides their jump from
    // the bottom back to the top.
    p.motion("loop", 6)
        .steady(home)
        .steady(hut)
        .pulse(smoke, 0.7f, 0.4f, 2)
        .sway(smoke, X, 12)
        .sway(smoke, Y, 8, 2)
        .fade(fall, 0, 6, 1, 1, 0.9f)
        .move(fall, Y, {{0, 60}, {6, -160}})
        .move(fall, X, {{0, 40}, {6, -60}});
    return p.data;
}

// leaves, petals or mist in the wind
static Ref<SkeletonData> drifting(std::string_view art, float wide, float high, int count, float seconds, float size, float alpha = 0.8f) {
    return loopOf(seconds, [&](Puppet& p) {
        // The seed comes from the word, so shows with the same art get the same throws, stretched
        // to their own width and height. The size is thrown first, then x, y and the turn; another
        // order would give another picture.
        Dice dice(hashOf(art));
        for (int i = 0; i < count; i++) {
            int leaf = p.hang(effectSketch(art, i), 0, 0, size * float(dice.in(0.7, 1.2)));
            // late shifts the leaves evenly against each other: with 5 of them by 0, 0.2, 0.4, 0.6
            // and 0.8 of a life. So they do not come and go together.
            float x = float(dice.in(-0.5, 0.5)) * wide, y = float(dice.in(0, 0.5)) * high, late = float(i) / float(count),
                  turn = float(dice.in(30, 90));
            std::vector<Key> seen, right, up, angle;
            for (int k = 0; k <= 24; k++) {  // it begins anew unseen, so the loop has no seam
                // life runs from 0 to 1 and wraps around. At k = 0 and at k = 24 it is the same,
                // namely late, so the first key and the last agree. there rises over the first
                // fifth of a life and falls over the last: at 0.1 it is 0.5, between 0.2 and 0.8
                // it is 1.
                float time = seconds * float(k) / 24, life = std::fmod(float(k) / 24 + late, 1.f),
                      there = std::min({1.f, life * 5, (1 - life) * 5});
                seen.push_back({time, alpha * there});
                // In one life a leaf goes 0.32 of the width to the left, 474 of 1480, and sinks by
                // 0.4 of the height, with a slight bobbing on the way.
                right.push_back({time, x + wide * (0.16f - 0.32f * life)});
                up.push_back({time, y - high * 0.4f * life + high * 0.03f * std::sin(life * 12)});
                angle.push_back({time, turn * std::sin(life * 7)});
            }
            p.move(leaf, Alpha, std::move(seen)).move(leaf, X, std::move(right)).move(leaf, Y, std::move(up));
            // Mist drifts without turning. The word is compared as a whole, so another kind of
            // mist would be turned like a leaf.
            if (art != "smoke_white") p.move(leaf, Angle, std::move(angle));
        }
    });
}

static Ref<SkeletonData> skyLife() {
    return loopOf(24, [](Puppet& p) {
        for (int i = 0; i < 3; i++) {
            // Later flocks fly lower and are smaller: 90, 76 and 62 wide.
            int birds = p.hang(flock(), 0, 230 - 50.f * float(i), 90 - 14.f * float(i));
            // A flock needs 10 s to cross and the next sets out after 7. The third starts at 14 s
            // and is gone at 24, exactly the length of the loop.
            float at = 7.f * float(i);
            p.fade(birds, at, at + 10, 1, 1, 0.8f)
                .move(birds, X, {{at, 800}, {at + 10, -800}})
                .move(birds, Y, {{at, 0}, {at + 4, 26}, {at + 7, 6}, {at + 10, 30}});
        }
    });
}

static Ref<SkeletonData> place(std::string_view art, Color color) {  // something that lives at a building
    return loopOf(3, [&](Puppet& p) {
        int soft = p.hang(glow(color), 0, 40, 200);
        p.pulse(soft, 0.15f, 0.45f, 2);
        for (int i = 0; i < 3; i++) {
            int part = p.hang(effectSketch(art, i), float(i - 1) * 46, 46, 90);
            // The three beat once, twice and three times in a loop and sway a third of a turn
            // apart. They look unrelated, yet come back together when the loop ends.
            p.pulse(part, 0.2f, 0.9f, i + 1).sway(part, Y, 8, 1, float(i) * 0.33f);
        }
    });
}

static Ref<SkeletonData> fireworks(float size) {
    return loopOf(1.8f, [&](Puppet& p) {
        int i = 0;
        for (auto art : {"burst_red", "burst_yellow", "burst_green", "burst_blue"}) {
            // Rockets alternate between left and right, the second pair twice as far out. With a
            // size of 260 they burst at x = -62, 62, -125 and 125 and at heights of 26, 68, 109
            // and 26.
            int light = p.hang(effectSketch(art), (i % 2 ? 1.f : -1.f) * size * 0.24f * float(1 + i / 2),
                               size * (0.1f + 0.16f * float(i % 3)), size * 0.5f);
            // i is raised here, after the place has been reckoned from it; moving this up would
            // change the pattern. The last rocket starts at 0.9 s and is out at 1.7 s, just within
            // the loop.
            float at = 0.3f * float(i++);
            p.fade(light, at, at + 0.8f, 0.04f, 0.4f).size(light, {{at, 0.1f}, {at + 0.25f, 1}, {at + 0.8f, 1.2f}});
        }
    });
}

static Ref<SkeletonData> temple() {
    static constexpr std::pair<const char*, const char*> gods[] = {{"xuanyuan", "dragon"}, {"chiyou", "flame"}, {"shennong", "leaf"}};
    Puppet p;
    int soft = p.hang(glow(Gold), 0, 40, 420), rune = p.hang(effectSketch("taiji"), 0, -60, 260);
    for (auto& [name, art] : gods) {
        auto left = effectSketch(art),
             right = sketch(200, 200, [art = art](Canvas&c) {  // both look away from him
                 // Mirroring about x = 0 would throw the picture out on the left, so it is first
                 // moved over by 200, the width of the canvas.
                 auto mirrored = c.at(200, 0, -1, 1, 0);
                 c.draw(effectArt(art), 0, 0);
             });
        int parts[] = {p.hang(left, -130, 60, 130), p.hang(right, 130, 60, 130)};
        for (int level = 0; level <= 10; level++) {
            // Level 0 is the bare name, the others carry their number: "chiyou", "chiyou1" and so
            // on to "chiyou10". The eleven motions of a god are alike, so that a request with a
            // level finds one.
            p.motion(level ? name + std::to_string(level) : std::string(name), 4)
                .pulse(soft, 0.2f, 0.5f, 2)
                .steady(rune, 0.25f)
                .spin(rune, 90);
            for (int i = 0; i < 2; i++) p.steady(parts[i], 0.9f).sway(parts[i], Y, 14, 1, float(i) * 0.5f);
        }
    }
    return p.data;
}

static Ref<SkeletonData> tavern() {  // jars on the table; a draw breaks one open
    Puppet p;
    int colours[3] = {p.hang(glow(light(Jade, 0.2)), 0, 0, 1200), p.hang(glow(light(rgb(0x8656A4), 0.2)), 0, 0, 1200),
                      p.hang(glow(light(Gold, 0.3)), 0, 0, 1300)};
    int soft = p.hang(glow(Gold), 0, -20, 900), jar = p.hang(Texture::of("image/market/jar.png", 400, 400), 0, -30, 260);
    int rays[3] = {
        p.hang(Texture::of("market/rays_0.png", 500, 500), 0, 0, 900), p.hang(Texture::of("market/rays_2.png", 500, 500), 0, 0, 1200),
        p.hang(Texture::of("market/rays_3.png", 500, 500), 0, 0, 1600)};
    int burst = p.hang(wide("burst"), 0, 0, 620), card = p.hang(Texture::of("market/card_back.png", 240, 326), 0, -30, 220),
        smoke = p.hang(effectSketch("smoke"), 0, -40, 420);
    p.motion("animation", 4).pulse(soft, 0.15f, 0.35f, 2).steady(jar).sway(jar, Angle, 1.6f, 2);
    for (int i = 0; i < 3; i++) {
        // Three draws follow the waiting motion: "animation2" lasts 3 s and opens at 1.5 s,
        // "animation3" and "animation4" last 4 s and open at 2.5 s. i also picks the glow and the
        // rays.
        float length = i ? 4.f : 3.f, open = length - 1.5f;
        p.motion("animation" + std::to_string(i + 2), length).pulse(soft, 0.2f, 0.5f, 4);
        std::vector<Key> shake;
        // The jar shakes harder and harder, with a key every 0.08 s: the swing is 9 * t / open
        // degrees, so 4.5 half way and nearly 9 just before it breaks.
        for (float t = 0; t < open; t += 0.08f) shake.push_back({t, (int(t / 0.08f) % 2 ? 1.f : -1.f) * 9 * t / open});
        // The jar vanishes within 0.1 s of opening, under the burst and smoke that start at that
        // moment. The card comes right after it, at open + 0.1.
        p.fade(jar, 0, open + 0.1f, 0, 0.08f).move(jar, Angle, std::move(shake)).size(jar, {{0, 1}, {open, 1.2f}, {open + 0.1f, 1.7f}});
        // The coloured glow begins at half the time to the opening, so the kind of draw shows
        // while the jar is still shaking.
        p.fade(colours[i], open * 0.5f, length, open * 0.4f, 0.3f, 0.8f)
            .fade(burst, open, open + 0.7f, 0.03f, 0.4f)
            .size(burst, {{open, 0.2f}, {open + 0.7f, 1.5f}})
            .fade(smoke, open, open + 0.9f, 0.05f, 0.5f)
            .size(smoke, {{open, 0.5f}, {open + 0.9f, 1.7f}});
        p.fade(rays[i], open, length, 0.15f, 0.2f).spin(rays[i], 120).size(rays[i], {{open, 0.3f}, {length, 1.2f}});
        p.fade(card, open + 0.1f, length, 0.1f, 0.15f).size(card, {{open, 0.2f}, {open + 0.4f, 1.1f}, {open + 0.55f, 1}, {length, 1.2f}});
    }
    return p.data;
}

// ---- The claw machine

static Ref<SkeletonData> claw() {
    Puppet p;
    int rope = p.hang(sketch(16, 300, [](Canvas&c) { c.box(4, 0, 8, 300).fill(Gold).line(Ink, 3); }), 0, 250, 12),
        head = p.hang(sketch(100, 60,
                             [](Canvas&c) {
                                 c.shape("M10 56 Q14 10 50 6 Q86 10 90 56 Z")
                                     .line(Ink, 6)
                                     .fill(light(Lacquer, 0.1), dark(Lacquer, 0.3))
                                     .shape("M12 50 L88 50")
                                     .line(Gold, 5);
                             }),
                      0, 90, 92);
    int arms[2];
    for (int i : {0, 1}) {
        // The joint is a bone of its own at the upper end of the arm, so that turning it swings
        // the arm instead of spinning the picture on its middle.
        int joint = p.bone(i ? "right" : "left", i ? 30.f : -30.f, 70);
        arms[i] = joint;
        // This has to follow its joint directly. arms[] keeps the joint alone, and pose() below
        // finds the picture as arms[i] + 1; anything made in between would break that.
        int arm = p.hang(sketch(60, 90,
                                [=](Canvas& c) {
                                    auto place = c.at(i ? 60 : 0, 0, i ? -1 : 1, 1, 0);
                                    c.shape("M46 6 Q6 20 10 52 Q14 76 40 84 L44 76 Q26 66 24 50 Q24 30 52 18 Z")
                                        .line(Ink, 6)
                                        .fill(light(Gold, 0.2), dark(Gold, 0.3));
                                }),
                         i ? 14.f : -14.f, -34, 46, joint);
        (void)arm;
    }
    // The angles are meant for the right arm, and the left gets them with the sign turned. Larger
    // is wider open. The claw arrives after 70 percent of the time and then holds still.
    auto pose = [&](const char* name, float length, float from, float to) {
        p.motion(name, length).steady(rope).steady(head);
        for (int i : {0, 1})
            p.steady(arms[i] + 1).move(arms[i], Angle, {{0, i ? from : -from}, {length * 0.7f, i ? to : -to}, {length, i ? to : -to}});
    };
    // The waiting claw stays at 26. The second motion closes it a little past straight, to -6, the
    // third spreads it to 70; both start from the waiting pose.
    pose("animation", 1.6f, 26, 26);
    pose("animation2", 0.4f, 26, -6);
    pose("animation3", 0.6f, 26, 70);
    return p.data;
}

static Ref<SkeletonData> joystick() {
    Puppet p;
    int foot = p.hang(sketch(120, 50, [](Canvas&c) { c.oval(60, 26, 54, 20).fill(Soot, Ink).line(Gold, 4); }), 0, 20, 110),
        stick = p.bone("stick", 0, 22);
    // The lever hangs 46 above the bone it turns with, so it leans from its foot and not around
    // its middle.
    int lever = p.hang(
        sketch(60, 110,
               [](Canvas& c) {
                   c.box(25, 40, 10, 70)
                       .fill(rgb(0x6E747A), Ink)
                       .line(Ink, 3)
                       .circle(30, 28, 22)
                       .line(Ink, 6)
                       .fill(light(Cinnabar, 0.2), Lacquer)
                       .oval(24, 20, 7, 4)
                       .fill(fade(Chalk, 0.8));
               }),
        0, 46, 54, stick);
    for (auto [name, lean] : {std::pair{"animation", 0.f}, {"animation1", 0.f}, {"animation2", 24.f}, {"animation3", -24.f}}) {
        // For a lean of 24 it goes from 7.2 to 26.4 and falls back to 24. With 0 the same keys
        // keep the stick upright.
        p.motion(name, 0.25f).steady(foot).steady(lever).move(stick, Angle, {{0, lean * 0.3f}, {0.12f, lean * 1.1f}, {0.25f, lean}});
        // name is a const char*, and == would compare addresses; the string_view compares the
        // letters. This motion presses the upright stick down to 0.84 and lets it up again.
        if (std::string_view(name) == "animation1") p.move(stick, ScaleY, {{0, 1}, {0.12f, 0.84f}, {0.25f, 1}});
    }
    return p.data;
}

static Ref<SkeletonData> startButton() {
    Puppet p;
    int soft = p.hang(glow(Gold), 0, 40, 190),
        foot = p.hang(sketch(140, 70, [](Canvas&c) { c.oval(70, 38, 62, 28).fill(Soot, Ink).line(Gold, 5); }), 0, 34, 130),
        cap = p.hang(sketch(110, 80,
                            [](Canvas&c) {
                                c.oval(55, 46, 46, 26)
                                    .fill(dark(Lacquer, 0.4))
                                    .line(Ink, 5)
                                    .oval(55, 32, 46, 26)
                                    .fill(light(Cinnabar, 0.15), Lacquer)
                                    .line(Ink, 4);
                                c.text("抓", 55, 30, {.size = 34, .face = Face::Print});
                            }),
                     0, 50, 104);
    // The first motion invites with a pulsing glow. In the second the cap is pushed down by 12 and
    // comes back, while the foot keeps still.
    p.motion("animation2", 1.2f).steady(foot).steady(cap).pulse(soft, 0.1f, 0.7f);
    p.motion("animation3", 0.4f).steady(foot).steady(cap).move(cap, Y, {{0, 0}, {0.1f, -12}, {0.25f, 0}});
    return p.data;
}

static Ref<SkeletonData> petalFall() {  // past the card of somebody new
    Puppet p;
    int sparks = p.hang(wide("spark"), 0, 60, 520), petals[4];
    for (int i = 0; i < 4; i++) petals[i] = p.hang(effectSketch("petal", i), i % 2 ? 190.f : -190.f, 60, 190);
    p.motion("animation_01", 0.8f).fade(sparks, 0, 0.8f, 0.1f, 0.3f, 0.8f).size(sparks, {{0, 0.3f}, {0.8f, 1.2f}});
    p.motion("animation_02", 8);
    // The petals start a second apart and fall for 5 s, by turns on the right and the left. The
    // fourth falls from 3 to 8 s, which is the length of the motion, so each has faded out before
    // the loop begins anew.
    for (int i = 0; i < 4; i++) {
        float at = float(i);
        p.fade(petals[i], at, at + 5, 0.8f, 1)
            .move(petals[i], Y, {{at, 200}, {at + 5, -220}})
            .move(petals[i], X, {{at, 40}, {at + 2.5f, -30}, {at + 5, 20}})
            .move(petals[i], Angle, {{at, 0}, {at + 5, 60}});
    }
    return p.data;
}

// ---- By their names

namespace {
// make is a plain pointer to a function without arguments. A lambda in the table must therefore
// capture nothing, and the numbers of a show are written inside it.
struct Show {
    std::string_view name;
    Ref<SkeletonData> (*make)();
};
}
// clang-format off
static const Show shows[] = {
    {"peijingxiaoguo", opening}, {"beijingxiaoguo_l", [] { return corner(-1); }}, {"beijingxiaoguo_r", [] { return corner(1); }}, {"ui_chenggong", success}, {"zhanshi", banner}, {"scence_dizuo", platform},
    {"ui_zhujiemiantishi1", herald}, {"ui_yindaodianji_finger", finger}, {"ui_yanjing", eyelids}, {"ui_jusedazhao2", greatSkill}, {"xianshouzhi_all", firstMove}, {"ui_zhandoukaishi", readyGo}, {"qte1", quickRing}, {"pingjia1", grades},
    {"caopi_qizi", goStones}, {"doudong", shaking}, {"ui_shenbing2_1", [] { return ball(1); }}, {"ui_shenbing2_2", [] { return ball(2); }}, {"ui_shenbing2_3", [] { return ball(3); }},
    {"juexing_female", [] { return awakening("petal", rgb(0xD9808A)); }}, {"shandianzi1", [] { return awakening("bolt", Gold); }}, {"die_1", breakingLoose}, {"nanhuacun_01", [] { return village(""); }}, {"migong1", mazeShow}, {"character_wangcai", scoutDog}, {"ui_zhuling", temple}, {"chouka", tavern},
    {"zhua", claw}, {"yaogan", joystick}, {"anniu", startButton}, {"toubi", [] { return loopOf(1.6f, [](Puppet& p) { int slot = p.hang(effectSketch("coin"), 0, 40, 74); p.steady(slot).sway(slot, Y, 6).sway(slot, ScaleX, 0.3f); }); }},
    {"zhadan", [] { return loopOf(0.8f, [](Puppet& p) { int soft = p.hang(glow(Cinnabar), 0, 44, 130), bomb = p.hang(effectSketch("bomb"), 0, 44, 100); p.steady(bomb).pulse(soft, 0.1f, 0.7f, 2).sway(bomb, ScaleX, 0.04f, 2).sway(bomb, Angle, 5); }); }},
    {"ui_jihuoguangquan", [] { return ring(Gold, 150); }}, {"ui_tishiguangquan", [] { return ring(Cinnabar, 220); }}, {"bosscycle", [] { return ring(Cinnabar, 210, 0.34f); }}, {"ui_shengbingjineng1", [] { return ring(Gold, 170); }}, {"ui_nuqizhiman", [] { return frame(53, rgb(0x8CD4FF), 0.1f); }},
    {"ui_gaojizhuangbei", [] { return frame(54, Gold); }}, {"ui_tubiaokuang_03", [] { return frame(52, light(Gold, 0.3)); }}, {"zhuangbeikuang5", [] { return frame(44, light(Jade, 0.3)); }}, {"ui_huodongtubiao2", [] { return frame(42, light(Cinnabar, 0.3)); }},
    {"ui_huobiguangxiao", glint},
    {"ui_jinengshifang", [] { return burst(Gold, 170, 0.7f); }}, {"ui_shengbingjineng2", [] { return burst(Gold, 240, 0.9f); }}, {"ui_wupinhuoqu1", [] { return burst(light(Gold, 0.2), 170, 0.8f); }}, {"zhuanchang", [] { return burst(Chalk, 190, 0.8f); }}, {"chouchou_skill1_03", [] { return burst(Cinnabar, 220, 0.9f); }},
    {"ui_shijielihua", [] { return fireworks(260); }}, {"ui_keji_01", [] { return loopOf(12, [](Puppet& p) { int wheel = p.hang(ringed(Bronze, 400), 0, 0, 620), core = p.hang(effectSketch("taiji"), 0, 0, 300); p.steady(wheel, 0.5f).spin(wheel, 90).steady(core, 0.22f).spin(core, -360); }); }},
    {"ui_juntuanjiesuan", [] { return loopOf(10, [](Puppet& p) { int soft = p.hang(glow(Gold), 0, 0, 1300), rays = p.hang(wide("rays"), 0, 60, 1200), left = p.hang(cloud(71), -420, -250, 800), right = p.hang(cloud(72), 420, -260, 800); p.steady(soft, 0.25f).steady(rays, 0.3f).spin(rays, 90).steady(left).sway(left, X, 16).steady(right).sway(right, X, -16); }); }},
    {"ui_chuzhengzhimen", [] { return loopOf(1, [](Puppet& p) { int soft = p.hang(glow(Cinnabar), 0, 0, 100), one = p.hang(thing("sword", Gold, 200), 0, 0, 84), two = p.hang(thing("sword", Gold, 200), 0, 0, 84); p.pulse(soft, 0.2f, 0.7f).steady(one).steady(two).move(one, Angle, {{0, -6}, {0.5f, 6}, {1, -6}}).move(two, Angle, {{0, 96}, {0.5f, 84}, {1, 96}}); }); }},
    {"guang_guangzhu", [] { return loopOf(2.4f, [](Puppet& p) { int light = p.hang(effectSketch("pillar"), 0, 92, 200), ring = p.hang(effectSketch("shock_yellow"), 0, 4, 190), sparks = p.hang(effectSketch("spark"), 0, 80, 120); p.pulse(light, 0.55f, 0.95f, 2).pulse(ring, 0.4f, 0.9f, 2).fade(sparks, 0, 2.4f, 0.6f, 0.8f).move(sparks, Y, {{0, -40}, {2.4f, 60}}); }); }},
    {"chouka_03", [] { Puppet p; int rays = p.hang(wide("rays"), 0, 0, 900), soft = p.hang(glow(Gold), 0, 0, 900); p.motion("animation_02", 8).steady(rays, 0.5f).spin(rays, 90).pulse(soft, 0.2f, 0.45f, 3); return p.data; }},
    {"chouka_06_1", [] { Puppet p; int rays = p.hang(wide("rays"), 0, 80, 700), soft = p.hang(glow(Gold), 0, 80, 760), flash = p.hang(glow(Chalk), 0, 80, 900); p.motion("animation_05", 0.8f).fade(flash, 0, 0.8f, 0.05f, 0.6f).size(flash, {{0, 0.2f}, {0.3f, 1.3f}}).fade(rays, 0.1f, 0.8f, 0.2f, 0, 0.7f).size(rays, {{0, 0.3f}, {0.8f, 1}}).fade(soft, 0.1f, 0.8f, 0.3f, 0, 0.5f); p.motion("animation_06", 8).steady(rays, 0.7f).spin(rays, 90).pulse(soft, 0.5f, 0.3f, 3); return p.data; }},
    {"chouka_06_2", petalFall},
    {"scene_city_1_1", [] { return drifting("smoke_white", 1400, 260, 4, 24, 260, 0.35f); }}, {"scene_city_1_2", skyLife}, {"scene_city_3_1", [] { return drifting("smoke_white", 1500, 200, 3, 20, 200, 0.3f); }}, {"scene_city_3_3", [] { return drifting("petal", 900, 260, 5, 12, 90); }},
    {"scene_city_3_4", [] { return fireworks(420); }}, {"scene_city_3_5", [] { return place("spark", Gold); }}, {"scene_feng", [] { return drifting("leaf", 1480, 500, 5, 10, 70); }},
    {"juntuanboss", [] { return place("ghost", Cinnabar); }}, {"fangunbabaozang", [] { return place("coin", Gold); }}, {"zhanxingtai", [] { return place("spark_blue", light(Azurite, 0.3)); }}, {"kejiguan", [] { return place("smoke", Silk); }}, {"juntuanzhan", [] { return place("flame", Cinnabar); }},
    {"wenquan", [] { return place("smoke_white", Chalk); }}, {"xunlianchang", [] { return place("slash", Chalk); }},
};
// clang-format on

Ref<SkeletonData> show(std::string_view path) {
    // Without a slash rfind gives npos, and npos + 1 is 0, so the whole path is the name. A path
    // that ends in a slash leaves an empty name, which matches nothing and gives nullptr.
    std::string_view name = path.substr(path.rfind('/') + 1);
    // Whole names are tried before the beginnings below, so a single show can be given its own
    // entry although its name begins like one of a family.
    for (auto& show : shows)
        if (show.name == name) return show.make();
    // This test is also what godShow relies on when it cuts off the first four characters.
    if (name.starts_with("god_")) return godShow(name);
    if (name.starts_with("scene_zhanchang")) {
        // The ending picks the layer: "01" carries the leaves, another ending the thin mist.
        if (!name.ends_with("01")) return drifting("smoke_white", 1480, 360, 4, 26, 280, 0.22f);
        bool bare = name.starts_with("scene_zhanchang04") || name.starts_with("scene_zhanchang05");  // sand and snow bear no leaves
        // Bare ground gets a loop with nothing in it instead of nullptr, so the name still counts
        // as known: "scene_zhanchang04_01" is empty, "scene_zhanchang02_01" has four leaves.
        return bare ? loopOf(1, [](Puppet&) {}) : drifting("leaf", 1480, 600, 4, 9, 60, 0.7f);
    }
    return nullptr;
}
