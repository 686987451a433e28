// The weapons of the gods: how one appears before all, and what it sends down on a side.
#include "Puppet.h"
#include "effects.h"
#include "shows.h"
#include "stock/art.h"
#include <algorithm>

using enum SkeletonData::Channel;

// x, y: the ground on which it comes down
namespace {
// name serves twice: it finds the picture, god_yuxi.png for "yuxi", and it is what godShow
// compares with the show that was asked for. matter is a word for effectSketch.
struct Weapon {
    std::string_view name, title, matter;
    Color color;
    float x = 0, y = 0;
};
}
static constexpr Weapon weapons[] = {
    {"yuxi", "传国玉玺", "taiji", rgb(0x5FB58C), 567},
    {"pifeng", "玄武披风", "shield", rgb(0xA884D8), 0, -190},
    {"jinzhen", "药王金针", "heal", rgb(0x8CC46A)},
    {"hufu", "黄金虎符", "sound_red", rgb(0xE0A040), 170},
    {"taipingyaoshu", "太平要术", "bolt", rgb(0xF0C860), 567},
};

// The colour has faded to nothing at radius 80, just where the square picture ends, so no edge
// shows even when it is hung 1000 wide.
static Ref<Texture> glow(Color color) {
    return sketch(160, 160, [=](Canvas& c) { c.circle(80, 80, 80).glow(fade(color, 0.9), fade(color, 0), 80, 80, 80); });
}

static Ref<Texture> body(std::string_view name) { return Texture::of("image/icon/god/god_" + std::string(name) + ".png", 300, 300); }

static Ref<SkeletonData> appears(const Weapon& w, bool turned) {  // turned: it is played mirrored, so its title is written backwards
    Puppet p;
    int plate = p.bone("title");
    // A title turned to -1 here is turned back by the mirroring of the whole show, and so reads
    // the right way round.
    p.data->bones[size_t(plate)].rest[ScaleX] = turned ? -1 : 1;
    int soft = p.hang(glow(w.color), 0, 76, 1000), rays = p.hang(effectSketch("rays"), 0, 76, 900),
        more = p.hang(effectSketch("rays_white"), 0, 76, 620), ring = p.hang(effectSketch("ring"), 0, 76, 430);
    int thing = p.hang(body(w.name), 0, 84, 250), sparks = p.hang(effectSketch("spark"), 0, 76, 620);
    int title = p.hang(
        sketch(520, 130,
               [=](Canvas& c) {
                   c.text(w.title, 260, 65,
                          {.size = 92, .color = rgb(0xFFE9B8), .outline = 6, .edge = rgb(0x5A1610), .face = Face::Print, .foot = Gold});
               }),
        0, -106, 520, plate);
    p.motion("animation", 2.3f);
    p.fade(soft, 0, 2.3f, 0.2f, 0.3f, 0.8f)
        .fade(rays, 0.1f, 2.2f, 0.15f, 0.3f, 0.9f)
        .size(rays, {{0.1f, 0.2f}, {0.4f, 1.05f}, {2.3f, 1.15f}})
        .spin(rays, 50)
        .fade(more, 0.14f, 2.1f, 0.15f, 0.3f, 0.7f)
        .spin(more, -60)
        .size(more, {{0.1f, 0.3f}, {0.5f, 1}});
    // It falls in from 2.8 times its size, is pressed to 0.92 at 0.28 s and settles at 1. The ring
    // sets out at 0.26 s to meet that blow. After 1.75 s it ducks by 24 and shoots up, shrinking.
    p.fade(thing, 0.1f, 2.25f, 0.06f, 0.12f)
        .size(thing, {{0.1f, 2.8f}, {0.28f, 0.92f}, {0.36f, 1.06f}, {0.44f, 1}, {1.8f, 1.04f}, {2.3f, 0.5f}})
        .move(thing, Y, {{0, 0}, {1.75f, 0}, {1.9f, -24}, {2.3f, 460}});
    p.fade(ring, 0.26f, 0.9f, 0.03f, 0.4f)
        .size(ring, {{0.26f, 0.4f}, {0.9f, 2}})
        .fade(sparks, 0.3f, 1.8f, 0.1f, 0.6f)
        .size(sparks, {{0.3f, 0.5f}, {1.8f, 1.25f}});
    p.fade(title, 0.4f, 2, 0.06f, 0.2f).size(title, {{0.4f, 1.9f}, {0.52f, 0.94f}, {0.6f, 1}, {2, 1.05f}});
    return p.data;
}

static Ref<SkeletonData> descends(const Weapon& w) {  // over the middle of a side, whose ground is at 0
    constexpr float length = 3.2f;
    Puppet p;
    int place = p.bone("place", w.x, w.y);
    int ground = p.hang(glow(w.color), 0, 0, 620, place), light = p.hang(effectSketch("pillar"), 0, 210, 420, place),
        thing = p.hang(body(w.name), 0, 330, 150, place), flash = p.hang(effectSketch("burst"), 0, 60, 620, place);
    // Flattens the round glow into a pool of light on the ground, 620 wide and 248 high.
    p.data->bones[size_t(ground)].rest[ScaleY] = 0.4f;
    p.motion("animation", length);
    p.fade(ground, 0.3f, length, 0.3f, 0.2f, 0.9f)
        .fade(light, 0.3f, length - 0.1f, 0.2f, 0.15f, 0.85f)
        .size(light, {{0.3f, 0.5f}, {0.5f, 1.04f}, {1.6f, 1}, {length, 1.16f}});
    // At the end it drops by 250 from its height of 330, to 80, close to the flash at 60 that
    // starts 0.14 s before the end.
    p.fade(thing, 0, length, 0.08f, 0.1f)
        .move(thing, Y, {{0, 380}, {0.3f, -14}, {0.42f, 0}, {1.6f, 12}, {2.8f, 0}, {length, -250}})
        .size(thing, {{0, 0.8f}, {2.8f, 1}, {length, 1.5f}});
    p.fade(flash, length - 0.14f, length, 0.05f, 0.05f).size(flash, {{length - 0.14f, 0.3f}, {length, 1.2f}});
    for (int i = 0; i < 5; i++) {  // waves on the ground, and what the weapon is made of, here and there
        // The five strikes start at 0.5, 1, 1.5, 2 and 2.5 s, at x = -184, 0, 184, -92 and 92. The
        // last is over at 3.12 s, within the 3.2 s; a sixth would not fit.
        float at = 0.5f + 0.5f * float(i), x = float(i * 2 % 5 - 2) * 92, y = float(i % 3 - 1) * 88;
        int wave = p.hang(effectSketch("shock"), 0, 0, 420, place), falls = p.hang(effectSketch(w.matter, i), x, y + 62, 130, place);
        p.fade(wave, at, at + 0.6f, 0.03f, 0.4f).size(wave, {{at, 0.3f}, {at + 0.6f, 1.5f}});
        p.fade(falls, at, at + 0.62f, 0.04f, 0.25f)
            .move(falls, Y, {{at, 210}, {at + 0.14f, 0}, {at + 0.2f, 9}, {at + 0.27f, 0}})
            .size(falls, {{at, 0.6f}, {at + 0.14f, 1.1f}, {at + 0.24f, 1}});
    }
    return p.data;
}

// The name must start with "god_", since four characters are cut off unseen and substr throws on a
// shorter name. "god_hufu_2" descends, "god_hufu_r" appears mirrored, "god_hufu" appears plainly,
// and an unknown weapon gives nullptr.
Ref<SkeletonData> godShow(std::string_view name) {
    for (auto& weapon : weapons)
        if (name.substr(4).starts_with(weapon.name)) return name.ends_with("_2") ? descends(weapon) : appears(weapon, name.ends_with("_r"));
    return nullptr;
}
