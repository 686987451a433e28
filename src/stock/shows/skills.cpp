// What skills and their traces look like. A skill's name tells what it is made of, its role in the table of effects how it
// comes: gathered by its caster, flying, striking its target or bursting over a whole side.
#include "Puppet.h"
#include "effects.h"
#include "rules/battle/qoEffectTable.h"
#include "rules/common/motions.h"
#include "shows.h"
#include "stock/people/hero.h"
#include "stock/places/scenery.h"
#include <algorithm>

using enum SkeletonData::Channel;

namespace {
// across him, from above, out of the ground, around him, to all sides
enum class Way { Cut, Fall, Grow, Wrap, Scatter };
}
namespace {
// A row of the table below. The signs are separated by single spaces, and each is looked for
// anywhere in a skill's name. The art is handed to effectSketch, and hit, gather, fly and loom
// also compare it with fixed names, so renaming one means changing those places too.
struct Matter {
    std::string_view signs, art;
    Way way;
    // For what leaves the caster, turn mirrors the 1; for what strikes, skillShow mirrors the
    // whole drawing of the -1. With 0 neither is done.
    int points = 0;  // where to, in its picture: -1 to the left, 1 to the right
};
}
// The order decides, since matterOf stops at the first row with a sign in the name. The narrow
// signs must stay above the wide ones: 霹雳石 gives a rock only because its row comes before the
// bolt's 霹雳, and 闪光白 would get the plain rays if 闪光 came first.
static constexpr Matter matters[] = {
    // the first sign that a name holds
    {"受击蓝", "burst_blue", Way::Cut},
    {"受击 致命 愈伤愈勇 慈心一击 突阵 断阵 破阵 冲阵 冲垒 追命", "burst", Way::Cut},
    {"开山斧 皮鞭", "slash", Way::Cut},
    {"仁德之怒 剑影", "sword", Way::Fall},
    {"药瓶 蜜", "wine", Way::Fall},
    {"玉玺", "yuxi", Way::Fall},
    {"木甲咒", "charm", Way::Fall},
    {"虎女破甲", "claw", Way::Cut},
    {"惊鸿一舞", "heart", Way::Wrap},
    {"弹弓 霹雳石", "rock", Way::Fall},
    {"加血 疗 愈 医 汤 回春 针 诊 慈 仁 药 裹伤 涅槃 归汉 五禽 起死 赐福 雍容 同甘 惊鸿 流风 芳泽 虎魄", "heal", Way::Grow},
    {"闪光白", "rays_white", Way::Wrap},
    {"闪光黑", "rays_black", Way::Wrap},
    {"闪光红", "rays_red", Way::Wrap},
    {"闪光绿", "rays_green", Way::Wrap},
    {"闪光紫", "rays_purple", Way::Wrap},
    {"闪光", "rays", Way::Wrap},
    {"烟", "smoke", Way::Scatter},
    {"凤 雀 浴火", "phoenix", Way::Fall},
    {"龙", "dragon", Way::Wrap},
    {"雷 霆 霹雳", "bolt", Way::Fall},
    {"火 炎 焰 焚 烧 燃 烬 燎 灯 烽 赤壁 熔", "flame", Way::Grow},
    {"箭 射 矢 弩 弓 穿杨 戟中 义从", "arrow", Way::Cut, -1},
    {"冰 雪 寒 霜", "ice", Way::Grow},
    {"毒 蛊 祸 瘴", "mist", Way::Wrap},
    {"盾 护 甲 壁 御 守 庇 铁骨 皮 帐 严阵", "shield", Way::Wrap},
    {"琴 瑟 曲 赋 诗 音 笳 弦 歌", "sound", Way::Wrap},
    {"鼓 会盟 引兵", "sound_red", Way::Wrap},
    {"吼 啸 喝 怒 威 咆哮", "sound_red", Way::Wrap, -1},
    {"花 香 桃 落英 姹紫 国色 月 绫", "petal", Way::Scatter},
    {"美人 媚 倾国 惑 绝情 舞 离间", "heart", Way::Wrap},
    {"魂 鬼 魔 冥 死 亡 灵 影", "ghost", Way::Wrap},
    {"血", "blood", Way::Scatter},
    {"阵 弈 局 子 收官 八卦 太平 元神 天机", "taiji", Way::Wrap},
    {"锁 缚 困", "chain", Way::Wrap},
    {"符 咒 天师 令 策 计 谋 书 谏 命 诏", "charm", Way::Fall},
    {"水 浪 江 海 潮 帆 波", "water", Way::Grow, 1},
    {"石 岩 山 崩 垒 堑", "rock", Way::Fall},
    {"虎 狼 爪", "claw", Way::Cut},
    {"风 旋", "whirl", Way::Grow},
    {"羽 扇 翎", "feather", Way::Scatter},
    {"枪 刺 矛 突", "thrust", Way::Cut},
    {"剑", "sword", Way::Fall},
    {"斩 刀 戟 斧 诛 劈 鞭 刃", "slash", Way::Cut},
    {"拳 锤 震 击 撞 踏", "burst", Way::Cut},
    {"酒", "wine", Way::Fall},
    {"金 财", "coin", Way::Scatter},
    {"星 光 圣 皇 帝 汉 义 忠 贤 集智 千机 明哲", "pillar", Way::Grow},
};

// Tries the name first and falls back on the weapon that lookOf finds for the path. An empty name
// holds no sign, so an effect that isn't in the table is judged by the weapon alone. What is
// returned is static and may be kept.
static const Matter& matterOf(std::string_view name, std::string_view path) {
    for (auto& matter : matters)
        for (size_t from = 0; from < matter.signs.size();) {
            // The last sign has no space after it, so find gives npos; the limit turns that into
            // the end of the list. In "a bc" the signs are at 0 to 1 and 2 to 4, then from is 5
            // and the loop ends. Without the limit npos + 1 would wrap to 0 and the loop would
            // start over forever. Two spaces in a row would make an empty sign, which every name
            // holds.
            size_t to = std::min(matter.signs.find(' ', from), matter.signs.size());
            if (name.find(matter.signs.substr(from, to - from)) != name.npos) return matter;
            from = to + 1;
        }
    // These have no signs because they are never searched for, only returned by the switch below.
    static constexpr Matter cut{"", "slash", Way::Cut}, pierce{"", "thrust", Way::Cut}, arrow{"", "arrow", Way::Cut, -1},
        light{"", "pillar", Way::Grow};
    switch (lookOf(path).arm) {
    case Arm::Spear:
    case Arm::SnakeSpear:
    case Arm::Javelin: return pierce;
    case Arm::Bow:
    case Arm::Crossbow: return arrow;
    case Arm::Fan:
    case Arm::RoundFan:
    case Arm::Scroll:
    case Arm::Gourd:
    case Arm::Charm:
    case Arm::Lantern:
    case Arm::Staff: return light;
    default: return cut;
    }
}

// Several effects may share a sound; the first row with it decides. An unknown sound gives
// "slash", which is also what matterOf falls back on for weapons it doesn't list.
std::string_view skillMatter(std::string_view sound) {
    auto row = std::ranges::find(qoEffectTable, sound, &qoEffectRecord::sound);
    return row != qoEffectTable.end() ? matterOf(row->name, row->xkbi).art : "slash";
}

// ---- The roles

static void stick(Puppet& p, float x, float y, float size, float at) {  // an arrow, where it hits
    // The arrow covers its last 120 units in 0.07 seconds, and only then does its angle swing to
    // and fro, as a shaft quivers once it sticks. It is gone half a second after at.
    int arrow = p.hang(effectSketch("arrow"), x, y, size);
    p.fade(arrow, at, at + 0.5f, 0.02f, 0.15f)
        .move(arrow, X, {{at, 120}, {at + 0.07f, 0}})
        .move(arrow, Angle, {{at, 12}, {at + 0.07f, 10}, {at + 0.12f, 16}, {at + 0.18f, 8}, {at + 0.24f, 12}});
}

static void rain(Puppet& p, float from, float middle, float at = 0) {  // of arrows, over all three rows of a side
    // As 4 and 9 share no divisor, i * 4 % 9 takes each column once, in the order 0, 4, 8, 3, 7,
    // 2, 6, 1, 5, so the arrows seem to fall at random over 160 units to the left of from. The
    // rows lie 48 apart. The last arrow starts 0.24 after at and is gone at 0.74, within the 0.95
    // that skillShow leaves for it.
    for (int i = 0; i < 9; i++) stick(p, from - 20 * float(i * 4 % 9), middle + 48 * float(i % 3 - 1), 64, at + 0.03f * float(i));
}

// Draws one blow that begins at the moment at, in the manner that the matter's way asks for. The
// longest, the taiji, lasts 0.85 seconds, so a caller's motion has to go on at least that long
// after at. A longer way here needs longer motions in skillShow.
static void hit(Puppet& p, const Matter& m, float floor, float size, float at) {  // floor: where the ground is, seen from the effect
    float chest = floor + 56;
    int shock = p.hang(effectSketch("shock"), 0, floor + 4, size * 0.9f), flash = p.hang(effectSketch("burst"), 0, chest, size * 0.8f);
    // Three frames of the same art lie on one spot and take turns, each seen for 0.08 of every
    // 0.24 seconds. With from at 0, frame 0 is seen from 0 to 0.08, frame 1 to 0.16, frame 2 to
    // 0.24, then frame 0 again.
    auto flicker = [&](float x, float y, float width, float from, float to, auto act) {  // the same thing a moment later, over and over
        int frames[3];
        for (int i = 0; i < 3; i++) frames[i] = p.hang(effectSketch(m.art, i), x, y, width);
        for (int i = 0; i < 3; i++) {
            // The key at 0 keeps the frame hidden until its first turn, which matters when the
            // blow comes late in the motion.
            std::vector<SkeletonData::Key> seen{{0, 0}};
            // Keys a thousandth of a second apart make the frame jump in and out instead of
            // blending. The limits cut off a turn that would last beyond to, so nothing is left
            // over after it.
            for (float t = from + 0.08f * float(i); t < to; t += 0.24f) {
                seen.push_back({t, 0});
                seen.push_back({t + 0.001f, 1});
                seen.push_back({std::min(t + 0.08f, to), 1});
                seen.push_back({std::min(t + 0.081f, to + 0.001f), 0});
            }
            p.move(frames[i], Alpha, std::move(seen));
            // Each frame gets the same movement, hidden or not, so that the shape doesn't jump
            // when the next one takes over.
            act(frames[i]);
        }
    };
    switch (m.way) {
    case Way::Cut: {
        if (m.art == "arrow") {
            stick(p, 40, chest + 10, size, at);
            // The flash waits 0.06 seconds because the arrow only arrives at 0.07.
            p.fade(flash, at + 0.06f, at + 0.34f, 0.02f, 0.2f).size(flash, {{at + 0.06f, 0.3f}, {at + 0.34f, 1}});
            return;
        }
        // Two strokes cross: the first sweeps from right to left, and the second, mirrored and
        // fainter, follows 0.08 seconds later and turns the other way.
        int cut = p.hang(effectSketch(m.art), 14, chest, size * 1.15f), back = p.hang(effectSketch(m.art, 1), -8, chest, size);
        p.fade(cut, at, at + 0.3f, 0.03f, 0.14f)
            .move(cut, Angle, {{at, 34}, {at + 0.1f, -8}, {at + 0.3f, -16}})
            .size(cut, {{at, 0.5f}, {at + 0.08f, 1.1f}, {at + 0.3f, 1}})
            .move(cut, X, {{at, 40}, {at + 0.08f, -6}, {at + 0.3f, -14}});
        p.fade(back, at + 0.08f, at + 0.36f, 0.02f, 0.16f, 0.7f)
            .move(back, ScaleX, {{at, -1}})
            .move(back, Angle, {{at + 0.08f, -30}, {at + 0.2f, 12}});
        p.fade(flash, at + 0.04f, at + 0.34f, 0.02f, 0.2f).size(flash, {{at + 0.04f, 0.4f}, {at + 0.34f, 1.15f}}).spin(flash, 30);
        return;
    }
    case Way::Fall: {
        int falls = p.hang(effectSketch(m.art), 0, chest + 10, size);
        // It drops 190 units in 0.12 seconds, rebounds by 8 and lies still at 0.24. It is
        // stretched while it falls and flattened to 0.82 as it lands.
        p.fade(falls, at, at + 0.5f, 0.04f, 0.2f)
            .move(falls, Y, {{at, 190}, {at + 0.12f, 0}, {at + 0.17f, 8}, {at + 0.24f, 0}})
            .move(falls, ScaleY, {{at, 1.25f}, {at + 0.12f, 0.82f}, {at + 0.22f, 1}});
        // A single key holds the angle for the whole motion. It is the same angle as in loom, so
        // the sword that hung there comes down without a twist.
        if (m.art == "sword") p.move(falls, Angle, {{at, 90}});
        // Flash and shock begin at 0.1, just as the falling thing reaches its place. If its fall
        // is made longer, these times must move with it.
        p.fade(flash, at + 0.1f, at + 0.4f, 0.02f, 0.2f)
            .size(flash, {{at + 0.1f, 0.3f}, {at + 0.4f, 1.2f}})
            .fade(shock, at + 0.1f, at + 0.55f, 0.02f, 0.3f)
            .size(shock, {{at + 0.1f, 0.3f}, {at + 0.55f, 1.5f}});
        return;
    }
    case Way::Grow:
        // The picture is placed by its middle, so Y has to follow ScaleY to keep its foot on the
        // ground. With a size of 124 the middle is 62 above the floor; at a scale of 0.2 half the
        // height is 12.4, and Y lowers the middle by 49.6, to 12.4.
        flicker(0, floor + size * 0.5f, size, at, at + 0.72f, [&](int part) {
            p.move(part, ScaleY, {{at, 0.2f}, {at + 0.14f, 1.15f}, {at + 0.24f, 1}, {at + 0.5f, 1.02f}, {at + 0.72f, 0.5f}})
                .move(part, Y,
                      {{at, -size * 0.4f}, {at + 0.14f, size * 0.07f}, {at + 0.24f, 0}, {at + 0.5f, 0}, {at + 0.72f, -size * 0.2f}});
        });
        p.fade(shock, at, at + 0.45f, 0.02f, 0.3f).size(shock, {{at, 0.3f}, {at + 0.45f, 1.4f}});
        return;
    case Way::Wrap: {
        if (m.art == "taiji") {  // turns under his feet while light rises from it
            // The flattening is on a bone of its own and the disc hangs from it. So the disc turns
            // as a circle within the flat plane; flattened itself, it would swing round as an
            // ellipse.
            int flat = p.bone("ground", 0, floor + 4), light = p.hang(effectSketch("pillar"), 0, floor + size * 0.62f, size * 1.3f);
            p.data->bones[flat].rest[ScaleY] = 0.36f;
            int disc = p.hang(effectSketch(m.art), 0, 0, size * 1.5f, flat);
            p.fade(disc, at, at + 0.85f, 0.08f, 0.25f)
                .size(disc, {{at, 0.3f}, {at + 0.2f, 1}})
                .spin(disc, 300)
                .fade(light, at + 0.1f, at + 0.8f, 0.1f, 0.4f, 0.9f);
            return;
        }
        int ring = p.hang(effectSketch("ring"), 0, chest, size * 1.1f);
        flicker(0, chest, size, at, at + 0.8f, [&](int part) {
            p.size(part, {{at, 0.3f}, {at + 0.12f, 1.15f}, {at + 0.2f, 1}, {at + 0.8f, 1.1f}});
        });
        p.fade(ring, at, at + 0.5f, 0.02f, 0.3f, 0.8f).size(ring, {{at, 0.3f}, {at + 0.5f, 1.4f}}).spin(ring, -160);
        return;
    }
    case Way::Scatter:
        for (int i = 0; i < 3; i++) {
            int part = p.hang(effectSketch(m.art, i), 0, chest, size * 0.9f);
            // The pieces start 0.07 seconds apart and drift by -26, 0 and 26. The same number is
            // their angle, so each leans the way it goes.
            float from = at + 0.07f * float(i), way = float(i - 1) * 26;
            p.fade(part, from, from + 0.6f, 0.04f, 0.35f)
                .size(part, {{from, 0.3f}, {from + 0.2f, 0.95f}, {from + 0.6f, 1.25f}})
                .move(part, X, {{from, 0}, {from + 0.6f, way}})
                .move(part, Y, {{from, 0}, {from + 0.25f, 16}, {from + 0.6f, -22}})
                .move(part, Angle, {{from, 0}, {from + 0.6f, way}});
        }
        p.fade(flash, at, at + 0.25f, 0.02f, 0.15f, 0.7f).size(flash, {{at, 0.3f}, {at + 0.25f, 1}});
        return;
    }
}

// Hit knows no place of its own, so this notes how many bones there are, lets it add its own at
// the end, and then shifts the rest position of those. The keys stay as they are. The returned
// index lets the caller go on changing the same bones.
static size_t hitAside(Puppet& p, const Matter& m, float floor, float size, float at, float x, float y) {  // its first part
    size_t first = p.data->bones.size();
    hit(p, m, floor, size, at);
    for (size_t part = first; part < p.data->bones.size(); part++) {
        p.data->bones[part].rest[X] += x;
        p.data->bones[part].rest[Y] += y;
    }
    return first;
}

static void loom(Puppet& p, const Matter& m, float floor, float until) {  // what will strike: it draws together over the place
    // Without a wait before the blow there is nothing to announce, and the keys at 0 and until
    // would fall on the same moment.
    if (until <= 0) return;
    int ground = p.hang(effectSketch("shock"), 0, floor + 4, 170);
    p.fade(ground, 0, until, 0.15f, 0.08f, 0.8f).size(ground, {{0, 1.6f}, {until, 0.5f}});
    if (m.way == Way::Cut) return;  // a stroke doesn't hang in the air before it falls
    int sign = p.hang(effectSketch(m.art), 0, floor + 150, 80);
    p.fade(sign, 0, until, 0.15f, 0.08f).size(sign, {{0, 0.4f}, {until, 1.1f}}).move(sign, Y, {{0, -24}, {until, 6}});
    if (m.art == "sword") p.move(sign, Angle, {{0, 90}});  // its point down
}

static void turn(Puppet& p, int part, const Matter& m) {  // all that leaves him goes to the left
    // A picture that points left or nowhere already suits a way to the left; only one that points
    // right is mirrored.
    if (m.points > 0) p.data->bones[part].rest[ScaleX] = -1;
}

// The last of it fades at 0.8, the length that skillShow gives this motion. A cut shows only dust
// at the feet, the other ways a sign of their matter over the head.
static void gather(Puppet& p, const Matter& m, float floor) {
    int shock = p.hang(effectSketch("shock"), 0, floor + 4, 130);
    p.fade(shock, 0, 0.6f, 0.04f, 0.3f).size(shock, {{0, 1.3f}, {0.3f, 0.5f}, {0.6f, 1.2f}});
    if (m.way == Way::Cut) {  // a push from the ground
        int dust = p.hang(effectSketch("smoke"), 34, floor + 14, 60);
        p.fade(dust, 0.02f, 0.5f, 0.05f, 0.3f, 0.7f).move(dust, X, {{0, 0}, {0.5f, 26}}).size(dust, {{0, 0.5f}, {0.5f, 1.2f}});
        return;
    }
    int rise = p.hang(effectSketch("spark"), 0, floor + 50, 110), sign = p.hang(effectSketch(m.art), 0, floor + 150, 58);
    p.fade(rise, 0, 0.8f, 0.1f, 0.4f, 0.8f).move(rise, Y, {{0, -30}, {0.8f, 40}});
    turn(p, sign, m);
    p.fade(sign, 0.05f, 0.8f, 0.1f, 0.25f).pop(sign, 0.05f).move(sign, Y, {{0, -24}, {0.3f, 0}, {0.8f, 8}});
}

static void fly(Puppet& p, const Matter& m) {  // turned to where it goes; its trace lies behind it
    // Pointed things keep their direction while they fly, so they are left out of the spinning
    // below.
    bool pointed =
        m.art == "arrow" || m.art == "javelin" || m.art == "sword" || m.art == "thrust" || m.art == "phoenix" || m.art == "dragon";
    bool rolls = m.art == "water" || m.art == "whirl";
    // What grows out of the ground has no shape for flying, so apart from water, whirl and flame
    // it becomes a blue burst. Cuts without a point become a slash. Ice flies as "burst_blue", a
    // claw as "slash", an arrow as itself.
    std::string_view body =
        m.way == Way::Grow && !rolls && m.art != "flame" ? "burst_blue"
        : m.way == Way::Cut && !pointed
            ? "slash"
            : m.art;
    float size = pointed || rolls ? 96 : 64;
    auto hang = [&](int frame, float behind, float width) {
        int part = p.hang(effectSketch(body, frame), behind, 0, width);
        turn(p, part, m);
        return part;
    };
    // The trace is three copies, 66, 44 and 22 units behind, hung from the farthest to the
    // nearest. The farther, the smaller and fainter: at a size of 64 the last is about 37 wide and
    // its alpha stays between 0.10 and 0.14.
    for (int i = 3; i > 0; i--) {
        int ghost = hang(i, 22.f * float(i), size * (1 - 0.14f * float(i)));
        p.pulse(ghost, 0.34f - 0.08f * float(i), 0.5f - 0.12f * float(i));
        if (body == "flame") p.move(ghost, Angle, {{0, -90}});
    }
    int head = hang(0, 0, size), second = hang(1, 0, size);
    // The two frames swap halfway through the 0.2 seconds, and the jump from the last key back to
    // the first is the other swap, so the loop shows no gap.
    p.move(head, Alpha, {{0, 1}, {0.1f, 1}, {0.101f, 0}, {0.2f, 0}}).move(second, Alpha, {{0, 0}, {0.1f, 0}, {0.101f, 1}, {0.2f, 1}});
    for (int part : {head, second}) {
        if (body == "flame") p.move(part, Angle, {{0, -90}});
        else if (!pointed) p.spin(part, m.art == "rock" || m.art == "charm" ? 90.f : 0);
    }
}

// ---- Signs of what lies on somebody

namespace {
// over the head; before him; on the ground; around him, from his feet up
enum class Spot { Head, Front, Feet, Body };
}
namespace {
// Unlike the signs of a Matter, the names here are whole file names, again separated by single
// spaces.
struct Sign {
    std::string_view names, art;
    Spot spot;
    float size = 46;
    float up = 0;     // its place on him is so much lower than its spot
    // It needs an art that worn lists as restless, since only those get a second picture; any
    // other would hang on the left side alone.
    float aside = 0;  // one of it on each side of him
};
}
static constexpr Sign signs[] = {
    {"buff_chenmo", "silence", Spot::Head},
    {"buff_hunmi", "stun", Spot::Head},
    {"buff_meihuo", "heart", Spot::Head},
    {"mabi", "taunt", Spot::Head, 46, 130},
    {"buff_zhongshang", "blood", Spot::Head},
    {"fengyin", "seal", Spot::Head},
    {"buff_zhanli", "fear", Spot::Head},
    {"buff_zhongdu", "poison", Spot::Head},
    {"buff_zhongzi", "sprout", Spot::Head},
    {"buff_zd_jiuqi", "flame", Spot::Body, 140},
    {"jiuqi", "wine", Spot::Head},
    {"suoding", "chain", Spot::Body, 92, -36},  // his face stays free
    {"sunce_phyattack_2", "whirl", Spot::Head, 60},
    {"caiwenji_skill1_2", "sound", Spot::Head},
    {"wushi_skill2_0", "ghost", Spot::Head},
    {"wushi_skill1_2", "curse", Spot::Head},
    {"buff_jiaoxie", "cross", Spot::Head},
    {"buff_zhuoshao", "flame", Spot::Head},
    {"dun_mianyi dun_mianyiwuli", "immune", Spot::Front, 96},
    {"dun_mianyifashu", "ward", Spot::Front, 96},
    {"dun_xishouwuli dun_gudingzhi", "absorb", Spot::Front, 96},
    {"dun_xishoufashu", "ward_blue", Spot::Front, 96},
    {"dun_xixue", "drain", Spot::Front, 120},
    {"fangcunhe_03 judunbing_skill1_2 chanshi_skill1_2 chanshi_skill1_4", "shield", Spot::Body, 138},
    {"daqiao_skill1_2", "shield_pink", Spot::Body, 138},  // of petals, of ice, of blood
    {"dingfeng_skill2_2", "shield_blue", Spot::Body, 138},
    {"dongzhuo_sp_skill2_3", "shield_red", Spot::Body, 138},
    {"daodunbing_skill1_2 buff_zhaoyun_skill3_2 zhaoyun_sp_skill4_3", "absorb", Spot::Body, 130},
    {"zhurong_skill1_2 xiongmaoguai_skill1_2 zhangfei_skill05 dongzhuo_sp_skill4_3", "flame", Spot::Body, 160},
    {"zhoutai_skill3_1", "rays", Spot::Body, 150},
    {"xiongmaoguai_skill2_2", "shield", Spot::Body, 138},
    {"zhoutai_skill4_1", "blood", Spot::Body, 130},
    {"zhangchunhua_skill3_2", "smoke_black", Spot::Body, 140},
    {"yuji_skill1_1", "taiji", Spot::Feet, 150},
    {"xiandengsishi_skill1_1", "ghost", Spot::Body, 64, 34, 54},
    {"beihouguangxiao3_yellow_2 beihouguangxiao1_yellow_2", "rays_orange", Spot::Body, 250},
    {"liuchan_skill1_02", "absorb", Spot::Body, 120},
    {"liuchan_skill1_04", "shield", Spot::Body, 130},
    {"liuchan_skill1_06", "shield_red", Spot::Body, 140},
    {"zhouyu_sp_skill2_4", "flame", Spot::Feet, 120},
    {"heixiu1_skill1_03 luoxiaohei4_skill1_06", "shield_purple", Spot::Body, 130},
    {"huanrao_blue", "ring_blue", Spot::Body, 180},
    {"zhaoyun_sp_skill3_2", "dragon", Spot::Body, 210},
    {"lvbu_3effect2_1", "smoke_black", Spot::Body, 210},
};

// The light around a great hero: behind him it shines, before him it only sparkles, clear of his face.
static Ref<SkeletonData> aura(bool before) {
    Puppet p;
    // Only the half behind him has rays; the 0 for the other half is never used as a part.
    int rays = before ? 0 : p.hang(effectSketch("rays", 0, 400), 0, 62, 210);
    p.motion("animation", 3.2f);
    if (!before) {
        p.pulse(rays, 0.45f, 0.7f).spin(rays, 45);
        return p.data;
    }
    // The sparks change sides, and 44 + i * 7 % 20 keeps them 44 to 59 from the middle, so none
    // crosses his face. The starts are 0.42 apart in a mixed order; the latest, at 2.1, ends at
    // 3.2, exactly with the motion, so the loop cuts none off.
    for (int i = 0; i < 6; i++) {
        int spark = p.hang(effectSketch("spark", i), (i % 2 ? 1.f : -1.f) * float(44 + i * 7 % 20), 8 + 17.f * float(i), 40);
        float at = 0.42f * float(i * 5 % 6);
        p.fade(spark, at, at + 1.1f, 0.3f, 0.5f).move(spark, Y, {{at, -6}, {at + 1.1f, 16}});
    }
    return p.data;
}

static Ref<SkeletonData> worn(std::string_view name) {
    const Sign* sign = nullptr;
    // A name counts only as a whole word: "jiuqi" also lies in "buff_zd_jiuqi", but an underscore
    // stands before it there, so the search goes on. The loop doesn't stop at a match, so of two
    // rows with the same name the last would win.
    for (auto& s : signs)
        for (size_t at = s.names.find(name); at != s.names.npos; at = s.names.find(name, at + 1))
            if ((at == 0 || s.names[at - 1] == ' ') && (at + name.size() == s.names.size() || s.names[at + name.size()] == ' ')) sign = &s;
    // A name without a row gets the light of a great hero, the half before him if it holds
    // "effect2".
    if (!sign) return aura(name.find("effect2") != name.npos);
    const Sign& s = *sign;
    Puppet p;
    float y = s.spot == Spot::Head ? 8.f : s.spot == Spot::Front ? 0.f : s.spot == Spot::Feet ? 4.f : 62.f;
    // This bone carries the place and, for the feet, the flattening, so that the pictures on it
    // can spin and sway freely. For "mabi" it lies at 8 + 130 = 138.
    int tilt = p.bone("tilt", 0, y + s.up);
    if (s.spot == Spot::Feet) p.data->bones[tilt].rest[ScaleY] = 0.36f;
    bool glass = s.spot != Spot::Head &&
                 (s.art.starts_with("shield") || s.art == "absorb" || s.art == "immune" || s.art.starts_with("ward") || s.art == "drain");
    static constexpr std::string_view restless[] = {"flame", "smoke_black", "ghost", "whirl", "spark", "blood"};
    bool changes = std::ranges::find(restless, s.art) != std::end(restless);
    // A calm art has one picture, and two is then the same index. The loop below counts from one
    // to two, so the two pictures must be hung directly after each other.
    int one = p.hang(effectSketch(s.art), -s.aside, 0, s.size, tilt),
        two = changes ? p.hang(effectSketch(s.art, 2), s.aside, 0, s.size, tilt) : one;
    p.motion("animation", 1.6f);
    if (glass) {  // one sees him through it
        p.pulse(one, 0.42f, 0.7f).sway(one, ScaleX, 0.025f).sway(one, ScaleY, 0.025f);
        return p.data;
    }
    // The two frames pulse against each other: one is bright while the other is faint, so the sign
    // changes shape but never goes out.
    if (changes) p.pulse(one, 1, 0.2f, 2).pulse(two, 0.2f, 1, 2);
    else p.steady(one);
    for (int part = one; part <= two; part++) {
        if (s.spot == Spot::Feet || s.art.starts_with("rays")) p.spin(part, 45);
        else p.sway(part, Y, s.spot == Spot::Head ? 4 : 2.5f).sway(part, ScaleX, 0.05f, 2);
    }
    return p.data;
}

// A city's wall behind a whole side, over whose middle it is placed. It repeats, so nothing of it comes or goes.
static void wall(Puppet& p) {
    auto paint = [](Canvas& c) { drawWall(c, 4, 136, 512, 108); };
    p.pulse(p.hang(sketch(520, 140, paint), 0, 66, 158), 0.8f, 0.95f);
}

// What strikes does so a second and a half before its time is over.
static float blowOf(std::string_view title, float duration) {
    constexpr std::string_view striking[] = {"目标", "爆炸", "横扫", "天降", "四方", "箭雨"};
    bool strikes = std::ranges::any_of(striking, [title](auto role) { return title.ends_with(role); });
    // A row that lasts 2.5 seconds strikes at 1, one of 1.2 seconds at once, because the limit
    // keeps the moment from falling before the start. Other roles give 0, and then loom draws
    // nothing.
    return strikes ? std::max(duration - 1.5f, 0.f) : 0;
}

// Finds the effect's row by its path and lets the end of the row's name choose the role. A path
// without a row has an empty title, so it takes the last branch and strikes at once, with the
// matter of its weapon.
Ref<SkeletonData> skillShow(std::string_view path) {
    // Without a slash rfind gives npos, and npos + 1 is 0, so the whole path is the name.
    std::string_view name = path.substr(path.rfind('/') + 1);
    if (path.find("/buff/") != path.npos || path.find("/role/") != path.npos) return worn(name);
    auto row = std::ranges::find(qoEffectTable, path, &qoEffectRecord::xkbi);
    bool known = row != qoEffectTable.end();
    std::string_view title = known ? std::string_view(row->name) : "", bone = known ? std::string_view(row->dummy) : "root";
    const Matter& matter = matterOf(title, path);
    Puppet p;
    // The drawing's origin is where the effect is placed, so the ground lies below it by 62 when
    // it isn't on the root, and lower still by what the table raises it. With a raise of 10 that
    // makes -72.
    float floor = (bone == "root" ? 0.f : -62.f) - (known ? float(row->attackEffectPosY) : 0);  // wherever the table puts it
    float blow = blowOf(title, known ? float(row->durationTime) : 0);
    if (title.ends_with("飞行")) {
        p.motion("animation", 0.2f);
        static constexpr Matter javelin{"", "javelin", Way::Cut};
        fly(p, lookOf(path).arm == Arm::Javelin ? javelin : matter);  // it has just left his hand
    } else if (title.ends_with("起手") || title.ends_with("出手")) {
        p.motion("animation", 0.8f);
        gather(p, matter, floor);
    } else if (title.ends_with("壁垒")) {
        p.motion("animation", 2);
        wall(p);
    } else if (title.ends_with("爆炸")) {
        p.motion("animation", blow + 1.1f);
        loom(p, matter, floor, blow);
        hit(p, matter, floor, 150, blow);
        static constexpr Matter plainBlow{"", "burst", Way::Cut};
        // A second, smaller blow follows 0.14 seconds later. A cut isn't repeated; a burst takes
        // its place.
        hit(p, matter.way == Way::Cut ? plainBlow : matter, floor, 90, blow + 0.14f);
    } else if (title.ends_with("横扫")) {  // it is placed near the caster, and rolls on to his enemies
        p.motion("animation", blow + 1.2f);
        bool cuts = matter.way == Way::Cut;  // a wave is on its way until then, a blade is seen when it strikes
        // A wave with its blow at 1 shows its three parts at 0, 0.5 and 1, so the last and largest
        // arrives with the blow. A blade starts at the blow, its parts 0.12 apart. The lower limit
        // keeps a wave's parts apart when blow is 0.
        float begin = cuts ? blow : 0, step = cuts ? 0.12f : std::max(0.12f, blow / 2);
        for (int i = 0; i < 3; i++) {
            size_t first = hitAside(p, matter, floor, 90 + 30 * float(i), begin + step * float(i), -90 * float(i + 1), 0);
            for (; first < p.data->bones.size(); first++) turn(p, int(first), matter);
        }
    } else if (title.ends_with("四方")) {  // it is placed before a side, and strikes all over it, a blow after the other
        p.motion("animation", blow + 1.9f);
        loom(p, matter, floor, blow);
        // The blows land at 20, 86, 152 and 53 across and -45, 0, 45 and -45 in height. The last
        // begins 0.9 after blow, hence the 1.9 seconds of the motion.
        for (int i = 0; i < 4; i++)
            hitAside(p, matter, floor, 100, blow + 0.3f * float(i), 20 + 33 * float(i * 2 % 5), 45 * float(i % 3 - 1));
    } else if (title.ends_with("箭雨")) {  // it is placed over the middle of a side,
        p.motion("animation", blow + 0.95f);
        loom(p, matter, floor, blow);
        // Starting at 80, the columns reach to -80, evenly around the middle; the two roles below
        // start at 20 and reach to -140.
        rain(p, 80, 30, blow);
    } else if (title.ends_with("穿阵")) {  // before it,
        p.motion("animation", 0.95f);
        rain(p, 20, 30);
    } else if (title.ends_with("低射")) {  // or there and lower
        p.motion("animation", 0.95f);
        rain(p, 20, 88);
    } else if (title.ends_with("天降")) {  // it is placed high above those whom it strikes
        p.motion("animation", blow + 1.1f);
        // The ground is 132 farther down than for other roles, and both calls need the same floor,
        // or the sign would gather in one place and strike in another.
        loom(p, matter, floor - 132, blow);
        hit(p, matter, floor - 132, 150, blow);
    } else {
        p.motion("animation", blow + 0.95f);
        loom(p, matter, floor, blow);
        hit(p, matter, floor, 124, blow);
    }
    // All is drawn for who looks left: what leaves him goes there, what strikes him comes from there.
    constexpr std::string_view leaving[] = {"飞行", "起手", "出手", "横扫"};
    // These roles must match the branches above that draw toward the left; a new one of that kind
    // has to be added here too.
    bool leaves = std::ranges::any_of(leaving, [title](auto role) { return title.ends_with(role); });
    // Mirroring the first bone turns everything that hangs from it, places and movements included.
    // An arrow that came in from the right in stick then comes from the left.
    if (matter.points < 0 && !leaves) p.data->bones[0].rest[ScaleX] = -1;
    return p.data;
}
