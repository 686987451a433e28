/*
 * Builds the jointed skeleton of one hero. figure() fetches the hero's look, has Body add the
 * bones from the table of turning points, then the painted pieces that hang on them, and last has
 * the moves added. Bones are found by their Joint number, so they must stand in table order before
 * pieces or moves refer to them. Pieces go in from the far side to the near side. Each picture is
 * painted later by a callback, which keeps the Body, and with it the look, alive after figure()
 * has returned.
 */
#include "figure.h"
#include "gear.h"
#include "rules/common/motions.h"
#include <cmath>

// The same name and value stand in gear.cpp; change both together, or body and weapons get
// different outlines.
static constexpr Color Line = rgb(0x241712);

// Where a part turns, in a box of 200 x 200 with the feet at (100, 194). Arms and weapon hang or stand straight at rest.
namespace {
// Positions are absolute in the box and y grows downwards; joints() turns them into offsets from
// the parent.
struct Turn {
    const char* name;
    Joint parent;
    double x, y;
};
}
// Rows follow the numbering of Joint, because both parents and bones are looked up by it. A parent
// stands before its children, and only Root names itself. The weapon at (117, 147) lies 19 below
// the hand at (117, 128), just where hand() centres the fist, so a weapon turns about its grip.
static constexpr Turn turns[Joints] = {
    {"root", Root, 100, 194},   {"base", Root, 100, 194},       {"fxdummy_behit", Base, 98, 118}, {"hip", Base, 100, 150},
    {"torso", Hip, 101, 150},   {"skirt", Hip, 101, 134},       {"cape", Torso, 112, 106},        {"head", Torso, 101, 104},
    {"arm", Torso, 115, 110},   {"hand", ArmNear, 117, 128},    {"weapon", HandNear, 117, 147},   {"arm2", Torso, 88, 110},
    {"hand2", ArmFar, 86, 128}, {"weapon2", HandFar, 86, 147},  {"leg", Hip, 108, 150},           {"shin", LegNear, 108, 170},
    {"leg2", Hip, 93, 150},     {"shin2", LegFar, 93, 170},     {"trail", Hip, 100, 118},         {"steed", Base, 110, 150},
    {"tail", Steed, 152, 128},  {"fore", Steed, 72, 148},       {"fore2", Steed, 86, 148},        {"hind", Steed, 142, 148},
    {"hind2", Steed, 154, 148}, {"machine", Base, 26, 194},     {"lever", Machine, 26, 130},      {"load", Lever, 26, 48},
    {"bone1", Torso, 100, 112}, {"bone19", HandNear, 117, 147}, {"bone40", Head, 76, 92},
};

namespace {
// Counted, because every waiting picture shares this one object; it has to be held by a Ref, since
// parts() makes further Refs from this.
class Body : public Counted {  // its parts are painted when they are first seen
public:
    explicit Body(const Look& look) : l(look) {}

    // Expects data without bones: the lines after the loop address them by Joint number, which
    // only matches if Root landed at 0.
    void joints(SkeletonData& data) const {
        // A huge man gets 0.8 * 1.16 = 0.928 in height and, with the extra 1.12 below, about 1.04
        // in width. The narrowing for a lady applies only when the build is not huge.
        double size = 0.8 * (l.build == Build::Tall ? 1.07 : l.build == Build::Huge ? 1.16 : l.build == Build::Small ? 0.86 : 1);
        for (int i = 0; i < Joints; i++) {
            const Turn &turn = turns[i], &parent = turns[turn.parent];
            SkeletonData::Bone bone{turn.name, i == Root ? -1 : int(turn.parent)};
            if (i != Root) {
                bone.rest[SkeletonData::X] = turn.x - parent.x;
                // The sign flips because bones count y upwards: the head at 104 on a torso at 150
                // gets +46.
                bone.rest[SkeletonData::Y] = parent.y - turn.y;
            }
            data.bones.push_back(bone);
        }
        // Taken only after the loop, as adding bones may move the earlier ones in memory.
        float* base = data.bones[Base].rest;
        base[SkeletonData::ScaleX] = size * (l.build == Build::Huge ? 1.12 : l.lady ? 0.95 : 1);
        base[SkeletonData::ScaleY] = size;
        // The trail piece is made for every figure, so it has to be hidden until a move raises its
        // alpha.
        data.bones[Trail].rest[SkeletonData::Alpha] = 0;
        if (l.arm == Arm::Bow) data.bones[Weapon].rest[SkeletonData::Alpha] = 0;  // an arrow, while he draws
        if (l.mount == Mount::Elephant) {                                         // a longer back on shorter legs
            // Replaces offsets from the parent, with y upwards, not box positions. HindNear, for
            // one, was 142 - 110 = 32 and becomes 40.
            auto place = [&](Joint joint, float x, float y) {
                data.bones[joint].rest[SkeletonData::X] = x;
                data.bones[joint].rest[SkeletonData::Y] = y;
            };
            place(ForeNear, -34, -4);
            place(ForeFar, -20, -4);
            place(HindNear, 40, -4);
            place(HindFar, 54, -4);
            place(Tail, 68, 22);
            place(Steed, 14, 60);
            data.bones[Steed].rest[SkeletonData::ScaleX] = data.bones[Steed].rest[SkeletonData::ScaleY] = 1.35f;
        }
    }

    // The order of the calls is the layering, from the cape and the far arm up to the near hand
    // and the trail. Moving a line changes what covers what.
    void parts(SkeletonData& data) const {
        // The box is in units around the joint, with y downwards. Whatever a drawing puts outside
        // it is cut off, so a longer weapon or wider robe needs a larger box here.
        auto part = [&](Joint joint, double x, double y, double w, double h, auto paint) {
            // Rounded up so that no part of the box is lost: a width of 41 would give 61.5, hence
            // 62 pixels. The later sums use wide / Fine, not w, to stay in step with this.
            int wide = int(std::ceil(w * Fine)), high = int(std::ceil(h * Fine));
            // The callback runs after this method has ended, so it copies what it needs. The paint
            // lambdas hold only a bare this; self is what keeps that pointer valid.
            auto picture = Texture::of(wide, high, [self = Ref<const Body>(this), wide, high, x, y, paint] {
                Picture picture(wide, high);
                Canvas c(picture, wide / Fine, high / Fine);
                // Puts the joint at (0, 0) for the drawing; the result stays in a local while
                // paint runs.
                auto place = c.at(-x, -y);
                paint(c);
                return picture;
            });
            // A piece is placed by its centre, again with y turned upwards. The cape's box of -22,
            // -10, 72, 92 gives (14, -36). The scale of 1 / Fine brings pixels back to units.
            data.pieces.push_back({joint, picture, float(x + wide / Fine / 2), float(-y - high / Fine / 2), 0, float(1 / Fine)});
        };
        part(Cape, -22, -10, 72, 92, [this](Canvas& c) { cape(c); });
        part(ArmFar, -14, -14, 28, 40, [this](Canvas& c) { arm(c, false); });
        part(HandFar, -18, -14, 36, 44, [this](Canvas& c) { hand(c, false); });
        // A rider shows only his near leg, so the far leg and shin are made only for those on
        // foot. The far hooves go in before the steed's body and the near ones after it.
        if (l.mount != Mount::None) {
            part(Tail, -10, -10, 44, 56, [this](Canvas& c) { drawTail(c, l); });
            for (Joint leg : {HindFar, ForeFar}) part(leg, -20, -14, 38, 62, [this](Canvas& c) { drawHoof(c, l, false); });
            part(Steed, -104, -96, 190, 150, [this](Canvas& c) { drawSteed(c, l); });
            for (Joint leg : {HindNear, ForeNear}) part(leg, -20, -14, 38, 62, [this](Canvas& c) { drawHoof(c, l, true); });
        } else {
            part(LegFar, -14, -8, 28, 36, [this](Canvas& c) { leg(c, false); });
            part(ShinFar, -22, -8, 36, 36, [this](Canvas& c) { shin(c, false); });
        }
        part(LegNear, -14, -8, 28, 36, [this](Canvas& c) { leg(c, true); });
        part(ShinNear, -22, -8, 36, 36, [this](Canvas& c) { shin(c, true); });
        part(Skirt, -34, -8, 70, 62, [this](Canvas& c) { skirt(c); });
        part(Torso, -30, -54, 60, 64, [this](Canvas& c) { torso(c); });
        part(Head, -68, -118, 150, 170, [this](Canvas& c) {
            // This shift and enlargement come on top of the shift to the joint that part() has
            // made.
            auto place = c.at(-63, -92, 1.26);
            drawHead(c, l);
        });
        if (hasMachine(l.arm)) part(Machine, -76, -92, 124, 96, [this](Canvas& c) { drawMachine(c, l); });
        if (l.arm == Arm::Catapult) {
            // Goes in before the lever so that the cup covers its underside: the stone hangs 82
            // above the lever's joint and reaches down to -72, while the cup's rim is at -76.
            part(Load, -13, -13, 26, 26, [](Canvas& c) { c.circle(0, 0, 10).line(Line, 3).fill(rgb(0x9A948A), rgb(0x5A554E)); });
            part(Lever, -22, -90, 44, 130, [this](Canvas& c) { lever(c); });
        }
        if (hasOffhand(l.arm)) part(Offhand, -26, -78, 52, 132, [this](Canvas& c) { drawOffhand(c, l); });
        part(ArmNear, -16, -16, 32, 44, [this](Canvas& c) { arm(c, true); });
        // A drummer has a machine as well, so he skips this line and gets the small box for his
        // stick below. The other machines leave the hand empty.
        if (!hasMachine(l.arm)) part(Weapon, -44, -116, 90, 184, [this](Canvas& c) { drawGear(c, l); });
        if (l.arm == Arm::Drum) part(Weapon, -10, -40, 20, 54, [this](Canvas& c) { drawGear(c, l); });
        // After the weapon, so that the fist closes over the grip.
        part(HandNear, -18, -14, 36, 44, [this](Canvas& c) { hand(c, true); });
        part(Trail, -154, -126, 180, 226, [this](Canvas& c) { drawTrail(c, l); });
    }
private:
    // A higher value gives sharper, larger pictures but leaves the figure's size alone, since each
    // piece is scaled back by it.
    static constexpr double Fine = 1.5;  // pixels a unit

    bool panda() const { return l.hat == Hat::Panda; }
    bool longRobe() const {
        return l.dress == Dress::Robe || l.dress == Dress::Gown || l.dress == Dress::Taoist || l.dress == Dress::Emperor;
    }
    Color hide() const { return l.dress == Dress::Leather || l.dress == Dress::Furs ? rgb(0x7A5236) : l.trim; }

    // Without a cloak or armour the picture stays blank. Armour alone gets the shorter cape, to
    // about 50 instead of 78.
    void cape(Canvas& c) const {
        if (!l.cloak && l.dress != Dress::Armour) return;
        Color red = l.cloak ? mix(l.cloth, Cinnabar, 0.6) : mix(l.cloth, Ink, 0.3);
        c.shape(l.cloak ? "M-8 -4 L6 -2 Q28 28 44 70 Q34 66 28 76 Q18 70 10 78 Q2 44 -8 -4 Z"
                        : "M-6 -2 L6 0 Q20 20 26 44 Q18 42 12 50 Q2 30 -6 -2 Z")
            .line(Line, 3)
            .fill(red, dark(red, 0.35));
        c.shape(l.cloak ? "M2 6 Q18 38 26 70 M-2 14 Q6 42 12 68" : "M4 8 Q12 24 16 40").line(fade(Line, 0.4), 1.4);
    }

    void skirt(Canvas& c) const {
        if (panda()) return;
        Color bright = light(l.cloth, 0.12), deep = dark(l.cloth, 0.3);
        if (longRobe()) {
            c.shape("M-15 -4 L15 -4 Q27 22 31 48 Q15 54 1 49 Q-13 54 -27 48 Q-23 18 -15 -4 Z")
                .line(Line, 3)
                .fill(bright, deep)
                .shape("M-5 0 Q-9 26 -9 50")
                .line(l.trim, 2.6);
            c.shape("M8 2 Q16 24 18 46 M-16 14 Q-19 32 -19 46").line(fade(Line, 0.35), 1.2);
            return;
        }
        c.shape("M-15 -2 L15 -2 Q23 16 27 32 Q13 38 1 32 Q-11 38 -25 32 Q-21 14 -15 -2 Z").line(Line, 3).fill(bright, deep);
        if (l.dress == Dress::Armour) c.shape("M0 0 L1 30 M-17 12 Q1 18 19 12 M-21 23 Q1 29 23 23").line(fade(l.trim, 0.85), 1.5);
        else
            c.shape("M-6 0 L-8 31 M7 0 L10 31")
                .line(fade(Line, 0.45), 1.2)
                .shape("M-24 29 Q-11 35 1 29 Q13 35 26 29")
                .line(fade(l.trim, 0.8), 1.6);
    }

    void torso(Canvas& c) const {
        // From here the coordinates are those of the table's box, where the torso turns at (101,
        // 150).
        auto place = c.at(-101, -150);
        Color bright = light(l.cloth, 0.12), deep = dark(l.cloth, 0.3), skin = l.skin;
        if (panda()) {
            c.shape("M78 112 Q100 92 124 112 Q132 138 118 156 Q101 164 84 156 Q70 138 78 112 Z")
                .line(Line, 3)
                .fill(rgb(0x3A3532), Ink)
                .shape("M84 118 Q98 106 110 118 Q116 138 104 152 Q94 156 86 150 Q78 136 84 118 Z")
                .fill(Chalk, rgb(0xD8CDB8));
            c.shape("M78 141 Q100 150 124 141 L123 149 Q100 158 79 149 Z").fill(l.cloth).line(Line, 1.4);
            return;
        }
        bool bare = l.dress == Dress::Bare;
        c.shape("M84 108 Q100 98 118 108 L117 136 Q101 141 85 136 Z")
            .line(Line, 3)
            .fill(bare ? skin : bright, bare ? mix(skin, rgb(0x8A3A22), 0.3) : deep);
        switch (l.dress) {
        case Dress::Armour:
            c.shape("M86 114 Q92 106 100 110 Q108 106 116 114 L114 128 Q101 134 88 128 Z")
                .fill(light(l.trim, 0.2), dark(l.trim, 0.35))
                .line(Line, 1.2);
            c.oval(94, 119, 4.5, 5).line(fade(Line, 0.6), 1).oval(108, 119, 4.5, 5).line(fade(Line, 0.6), 1);
            break;
        case Dress::Leather:
            c.shape("M87 110 L94 107 L101 113 L110 106 L115 110 L114 130 Q101 135 88 130 Z")
                .fill(light(hide(), 0.12), dark(hide(), 0.3))
                .line(Line, 1.2)
                .shape("M88 120 Q101 125 114 120")
                .line(fade(Line, 0.6), 1.1);
            for (double x : {93.0, 101.0, 109.0}) c.circle(x, 126, 1.2).fill(l.trim);
            break;
        case Dress::Furs:
            c.shape(
                 "M80 112 L84 105 L90 106 L95 102 L101 106 L107 101 L112 106 L119 105 L122 113 L116 114 L114 120 L107 116 L101 122 L95 116 L88 120 L86 114 Z")
                .fill(rgb(0xB08A60), rgb(0x6A4A32))
                .line(Line, 1.3);
            break;
        case Dress::Bare:
            c.shape("M90 118 Q96 122 101 118 Q107 122 112 116 M101 112 L101 128")
                .line(mix(skin, rgb(0x8A3A22), 0.5), 1.3)
                .shape("M85 108 L91 105 L117 126 L117 133 Z")
                .fill(light(l.cloth, 0.1), dark(l.cloth, 0.3))
                .line(Line, 1.1);
            break;
        default:
            c.shape("M112 103 L118 108 Q108 126 92 136 L86 132 Q102 120 108 102 Z")
                .fill(l.dress == Dress::Taoist ? Ink : l.trim)
                .line(Line, 0.9);
            c.shape("M92 104 L100 118 L106 110 L102 102 Z").fill(Chalk);
        }
        // Outside the switch, so every dress gets the belt over its lower hem; a panda has already
        // returned with a sash of his own.
        c.shape("M85 131 Q101 137 117 131 L117 138 Q101 144 85 138 Z").fill(longRobe() ? l.trim : rgb(0x5A3220)).line(Line, 1.2);
        c.circle(98, 137, 3.6).fill(Jade).line(Line, 1);
    }

    // The far side is darkened to set it behind the body. For bare arms the "cloth" is skin, which
    // arm() and hand() rely on.
    Color sleeve(bool near) const {
        Color cloth = panda() ? rgb(0x3A3532) : l.dress == Dress::Bare ? l.skin : l.cloth;
        return near ? cloth : dark(cloth, 0.25);
    }

    void arm(Canvas& c, bool near) const {
        Color cloth = sleeve(near);
        c.shape("M-7 -2 Q0 -9 7 -2 L6 19 Q0 23 -6 19 Z").line(Line, 3).fill(light(cloth, 0.14), dark(cloth, 0.2));
        if (longRobe() || panda() || l.dress == Dress::Bare) return;
        c.shape("M-10 5 Q-10 -10 1 -10 Q11 -8 10 6 Q0 0 -10 5 Z").fill(light(hide(), 0.25), dark(hide(), 0.3)).line(Line, 1.3);
        if (l.dress == Dress::Armour) c.shape("M-8 0 Q0 -6 8 0").line(fade(Line, 0.5), 1);
    }

    void hand(Canvas& c, bool near) const {
        Color cloth = sleeve(near);
        // Painted first, so that the wide sleeve of a robe covers all but the lower edge of the
        // fist.
        c.circle(0, 19, 5.4).line(Line, 2.6).fill(panda() ? Ink : l.skin);
        if (!longRobe()) {
            bool bare = l.dress == Dress::Bare && !panda();
            c.shape("M-5.5 -3 Q0 -6 5.5 -3 L5 14 L-5 14 Z")
                .line(Line, 2.6)
                .fill(panda() ? cloth : rgb(0x6A4028), panda() ? cloth : rgb(0x452818))
                .line(Line, 0.5);
            // Covers the top of the bracer with skin, so that a bare arm runs on down to y 6.
            if (bare) c.shape("M-5.5 -3 Q0 -6 5.5 -3 L5.2 6 L-5.2 6 Z").fill(cloth);
            return;
        }
        c.shape("M-6 -4 Q0 -7 6 -4 L12 20 Q2 25 -8 17 Z").line(Line, 2.6).fill(light(cloth, 0.14), dark(cloth, 0.25));
        c.shape("M-7 15 Q2 22 11 18").line(l.trim, 2);
    }

    Color trousers(bool near) const { return panda() ? rgb(0x2E2A28) : near ? rgb(0xD8C7A2) : rgb(0x9C8B6C); }

    void leg(Canvas& c, bool near) const { c.shape("M-8 -2 Q0 -6 8 -2 L7 21 Q0 25 -7 21 Z").line(Line, 3).fill(trousers(near)); }

    void shin(Canvas& c, bool near) const {
        Color boot = near ? rgb(0x3A2C26) : rgb(0x241B17);
        c.shape("M-7 -3 Q0 -6 7 -3 L7 4 L-7 4 Z").line(Line, 3).fill(trousers(near));
        // The toe reaches to -17 and the heel only to 8, because figures face left; hence the
        // lopsided box for shins.
        c.shape("M-8 0 L8 0 L8 23 L-17 23 Q-17 15 -8 14 Z").line(Line, 3).fill(light(boot, 0.12), boot);
        if (!panda()) c.shape("M-8 2 L8 2").line(l.trim, 2.4);
    }

    void lever(Canvas& c) const {
        c.shape("M0 20 L0 -72").line(Line, 9).line(rgb(0x9A6A3C), 5.5);
        c.shape("M-14 -76 Q0 -54 14 -76 Z").line(Line, 3).fill(rgb(0x5A3A24));
        c.shape("M-12 18 L12 18 L10 34 L-10 34 Z").line(Line, 3).fill(rgb(0x6A655E));
    }

    // A copy, since the look in figure() is gone by the time the pictures are painted.
    const Look l;
};
}

Ref<SkeletonData> figure(std::string_view hero) {
    auto data = make<SkeletonData>();
    Look look = lookOf(hero);
    auto body = make<Body>(look);
    body->joints(*data);
    body->parts(*data);
    // The moves come last, when all bones and pieces are there.
    addMoves(*data, look, unitOf(hero));
    data->mix = 0.1f;
    return data;
}
