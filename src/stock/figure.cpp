/*
 * Draws a jointed fighter, on foot, on horseback or at a machine, and moves it by named motions.
 * The constructor paints each part once, at rest, into a picture of its own. For a given moment
 * motionOf picks a table of key frames, frameAt blends two of them, and pose turns the angles into
 * one matrix per part, climbing from joint to parent. draw then lays the pictures down in the
 * order of the parts, from back to front. Painters and joints share one box of coordinates, so
 * moving a joint means moving its drawing too.
 */
#include "figure.h"
#include <algorithm>
#include <cmath>
#include <numbers>
#include <vector>

// The box is 200 x 200 with the feet at (100, 194); arms and weapon hang or stand straight at rest.
static constexpr Figure::Joint joints[Figure::Parts] = {
    {Figure::Torso, 112, 106},    // Cape
    {Figure::Torso, 88, 110},     // BackArm
    {Figure::BackArm, 86, 128},   // BackHand
    {Figure::Parts, 93, 150},     // BackLeg
    {Figure::Horse, 146, 150},    // HorseHind
    {Figure::Parts, 100, 150},    // Horse
    {Figure::Horse, 72, 150},     // HorseFore
    {Figure::Parts, 108, 150},    // FrontLeg
    {Figure::Parts, 101, 150},    // Torso
    {Figure::Torso, 101, 104},    // Head
    {Figure::Torso, 115, 110},    // FrontArm
    {Figure::FrontHand, 117, 147},// Weapon
    {Figure::FrontArm, 117, 128}, // FrontHand
    {Figure::Parts, 44, 130},     // Machine
};

static constexpr Color Line = rgb(0x241712);

// A moment of a motion, in degrees clockwise; the weapon's angle is its own, whatever the hand does.
enum Channel { T, X, Y, Root, Lean, Nod, ArmF, HandF, ArmB, HandB, LegF, LegB, Held, Flow, Values };
using Frame = std::array<double, Values>;
// Frames stand in order of time, the first at 0, and there are at least two, because frameAt
// blends neighbours. A motion that loops must end on the values it began with, or it would jump.
struct Motion { std::string_view name; std::vector<Frame> frames; };

// At rest the weapon hangs back, clear of the face.
static Frame rest(double t) { return {t, 0, 0, 0, -2, 0, -34, 22, 30, 46, -10, 10, 0, 0}; }

static const Motion idle{"idle", {rest(0), {0.6, 0, 2, 0, 0, 2, -38, 26, 34, 50, -10, 10, 3, 6}, rest(1.2)}};
static const Motion run{"run", {
    {0.00, 0, 0, 0, -14, 6, -60, 30, 50, 50, 38, -40, 6, 30},
    {0.15, 0, -7, 0, -12, 4, -40, 40, 10, 50, 0, 0, 2, 22},
    {0.30, 0, 0, 0, -14, 6, -20, 50, -30, 50, -40, 38, -4, 30},
    {0.45, 0, -7, 0, -12, 4, -40, 40, 10, 50, 0, 0, 2, 22},
    {0.60, 0, 0, 0, -14, 6, -60, 30, 50, 50, 38, -40, 6, 30}}};
// The figure faces left, so a negative X goes towards the enemy. The arm swings back past
// overhead, which is 180, to 212 by 0.25, comes down to 76 within 0.13, is held until 0.55 and
// returns to rest, so that idle can follow without a jump.
static const Motion slash{"phyattack", {rest(0),
    {0.25, 10, 0, 0, 12, -6, 212, 20, 30, 40, -16, 14, 48, -8},
    {0.38, -30, 0, 0, -22, 8, 76, 8, -40, 30, -34, 30, -84, 34},
    {0.55, -30, 0, 0, -24, 8, 66, 6, -40, 30, -34, 30, -96, 26}, rest(0.85)}};
static const Motion thrust{"phyattack", {rest(0),
    {0.25, 14, 2, 0, 10, -4, -52, 96, 50, 30, -16, 18, -80, -6},
    {0.36, -36, 2, 0, -20, 8, 74, 12, 60, 20, -38, 34, -90, 34},
    {0.55, -34, 2, 0, -20, 8, 70, 14, 60, 20, -38, 34, -90, 26}, rest(0.85)}};
// The bow is in the back hand: ArmB stays near 90, stretched forward, and a Held of 0 keeps the
// bow almost upright while the front arm draws back.
static const Motion shoot{"phyattack", {rest(0),
    {0.20, 0, 0, 0, 2, 0, 80, 12, 84, 4, -14, 16, 0, 0},
    {0.42, 3, 0, 0, 6, -3, 40, 104, 86, 4, -16, 18, 0, -4},
    {0.50, 0, 0, 0, 2, 0, 10, 120, 88, 2, -16, 18, 0, 8}, rest(0.9)}};
static const Motion cast{"phyattack", {rest(0),
    {0.30, 4, 0, 0, 8, -6, 60, 110, 10, 50, -9, 9, 30, -6},
    {0.45, -8, 0, 0, -10, 4, 104, 8, -20, 40, -18, 16, -62, 24},
    {0.65, -8, 0, 0, -10, 4, 100, 10, -20, 40, -18, 16, -56, 20}, rest(0.95)}};
static const Motion leap{"skill1", {rest(0),
    {0.25, 6, 8, 0, -10, 10, -20, 70, -30, 60, -24, 26, 50, -4},
    {0.50, 0, -46, 0, 10, -12, 208, 10, 120, 20, 24, -30, 44, -30},
    {0.62, -10, -46, 0, 12, -12, 214, 8, 120, 20, 26, -34, 46, -36},
    {0.74, -40, 4, 0, -30, 14, 62, 6, -60, 20, -44, 42, -104, 60},
    {1.00, -40, 4, 0, -30, 14, 58, 6, -60, 20, -44, 42, -108, 40}, rest(1.3)}};
static const Motion hit{"behit", {rest(0), {0.1, 14, 0, 6, 16, 14, -60, 30, 60, 40, 10, 20, 34, -26}, rest(0.4)}};
// Has no rest at its end: frameAt holds the last frame, so the fallen figure stays down at 86
// degrees for as long as it is drawn.
static const Motion die{"die", {rest(0),
    {0.35, 16, -12, 40, 8, 16, 60, 20, 70, 20, 14, 26, 70, -30},
    {0.60, 30, -6, 84, 4, 6, 20, 10, 40, 10, 4, 12, 88, 0},
    {0.90, 30, -6, 86, 2, 2, 14, 6, 30, 8, 2, 8, 90, 0}}};
static const Motion win{"win", {
    {0.0, 0, 0, 0, 2, -6, 206, 6, -24, 60, -10, 10, 4, 0},
    {0.3, 0, -14, 0, 4, -10, 214, 2, -30, 66, -4, 16, 0, 14},
    {0.6, 0, 0, 0, 2, -6, 206, 6, -24, 60, -10, 10, 4, 0}}};

// Several motions share the name phyattack, and the arm decides between them; Axe, Drum and
// Catapult get the sword's. Any name that starts with skill is treated alike, and an unknown name
// gives idle. The result refers to the table itself, which frameAt relies on.
static const Motion& motionOf(std::string_view name, Arm arm) {
    if (name == "phyattack") return arm == Arm::Spear ? thrust : arm == Arm::Bow ? shoot : arm == Arm::Fan ? cast : slash;
    if (name.starts_with("skill")) return arm == Arm::Bow ? shoot : arm == Arm::Fan ? cast : leap;
    if (name == "run" || name == "move") return run;
    return name == "behit" ? hit : name == "die" ? die : name == "win" ? win : idle;
}

static Frame frameAt(const Motion& motion, double seconds) {
    const auto& frames = motion.frames;
    double end = frames.back()[T];
    // Told by address, so motion must be the table itself; a copy would play once and stop.
    bool loops = &motion == &idle || &motion == &run || &motion == &win;
    // A looping motion starts again, so run at 0.8 stands at 0.2. The others stay on their last
    // frame.
    double t = loops ? std::fmod(seconds, end) : std::clamp(seconds, 0.0, end);
    // The search starts at the second frame and gives the last one when none before it fits, so
    // next and its predecessor both exist. For run at 0.2 they are the frames of 0.15 and 0.30.
    auto next = std::find_if(frames.begin() + 1, frames.end() - 1, [&](const Frame& f) { return f[T] >= t; });
    double s = ramp(next[-1][T], (*next)[T], t);
    Frame frame;
    for (int i = 0; i < Values; i++) frame[i] = std::lerp(next[-1][i], (*next)[i], s);
    return frame;
}

double Figure::length(std::string_view motion) { return motionOf(motion, Arm::Sword).frames.back()[T]; }

// ---- Parts, drawn at rest

static void weapon(Canvas& c, const Look& l) {
    Color steel = rgb(0xC4CCCE), shaft = rgb(0x7A4A2A);
    auto solid = [&](std::string_view path, Color color) { c.shape(path).line(Line, 3.4).fill(light(color, 0.25), dark(color, 0.25)); };
    // The grip is the origin and the weapon points up, towards negative y. It must fit the picture
    // made in the constructor, 42 to either side, 114 up and 66 down; the spear's tip is at -108.
    switch (l.arm) {
        case Arm::Sword:
            solid("M-4 -8 L-5.5 -60 L0 -72 L5.5 -60 L4 -8 Z", steel);
            c.shape("M0 -62 L0 -10").line(fade(Chalk, 0.9), 1.4);
            solid("M-11 -9 Q0 -5 11 -9 L10 -4 Q0 0 -10 -4 Z", Gold);
            solid("M-2.6 -4 L2.6 -4 L2.6 13 L-2.6 13 Z", l.cloth);
            break;
        case Arm::Spear:
            solid("M-2 60 L2 60 L2 -74 L-2 -74 Z", shaft);
            solid("M-2.6 -72 L-7 -86 L0 -108 L7 -86 L2.6 -72 Z", steel);
            if (l.hat == Hat::Plumes || l.beard == Beard::Long) solid("M3 -74 Q20 -78 22 -102 Q32 -78 20 -62 Q10 -58 3 -62 Z", steel);
            solid("M-3 -72 L3 -72 L9 -56 L3 -60 L0 -52 L-3 -60 L-9 -56 Z", Cinnabar);
            break;
        case Arm::Bow:
            solid("M10 -48 Q-14 -30 -10 0 Q-14 30 10 48 L8 42 Q-7 26 -4 0 Q-7 -26 8 -42 Z", rgb(0x8A4A26));
            c.shape("M9 -46 L9 46").line(Chalk, 1.1);
            break;
        case Arm::Fan:
            solid("M0 -4 Q-24 -12 -26 -36 Q-16 -38 -14 -46 Q-4 -44 0 -52 Q4 -44 14 -46 Q16 -38 26 -36 Q24 -12 0 -4 Z", Chalk);
            c.shape("M0 -8 L-17 -34 M0 -8 L-8 -42 M0 -8 L0 -46 M0 -8 L8 -42 M0 -8 L17 -34").line(fade(Line, 0.5), 1.2);
            solid("M-2 -10 L2 -10 L2 12 L-2 12 Z", Gold);
            break;
        case Arm::Axe:
            solid("M-2.4 26 L2.4 26 L2.4 -58 L-2.4 -58 Z", shaft);
            solid("M-2 -56 Q-16 -52 -30 -64 Q-36 -42 -26 -26 Q-14 -36 -2 -34 Z", steel);
            solid("M2 -50 L12 -46 L2 -42 Z", steel);
            break;
        case Arm::Drum: solid("M-2 8 L2 8 L2 -26 L-2 -26 Z", shaft); solid("O0 -28 5", Cinnabar); break;
        case Arm::Catapult: break;
    }
}

static void torso(Canvas& c, const Look& l) {
    Color bright = light(l.cloth, 0.12), deep = dark(l.cloth, 0.3);
    const char* skirt = l.armour
        ? "M86 132 L116 132 Q124 150 128 166 Q114 172 102 166 Q90 172 76 166 Q80 148 86 132 Z"
        : "M86 130 L116 130 Q128 156 132 184 Q116 190 102 185 Q88 190 74 184 Q78 152 86 130 Z";
    c.shape(skirt).line(Line, 3).fill(bright, deep);
    if (l.armour) c.shape("M101 134 L102 164 M84 146 Q102 152 120 146 M80 157 Q102 163 124 157").line(fade(l.trim, 0.85), 1.5);
    else c.shape("M96 134 Q92 160 92 186").line(l.trim, 2.6);
    c.shape("M84 108 Q100 98 118 108 L117 136 Q101 141 85 136 Z").line(Line, 3).fill(bright, deep);
    if (l.armour) {
        c.shape("M86 114 Q92 106 100 110 Q108 106 116 114 L114 128 Q101 134 88 128 Z").fill(light(l.trim, 0.2), dark(l.trim, 0.35)).line(Line, 1.2);
        c.oval(94, 119, 4.5, 5).line(fade(Line, 0.6), 1).oval(108, 119, 4.5, 5).line(fade(Line, 0.6), 1);
    } else {
        c.shape("M112 103 L118 108 Q108 126 92 136 L86 132 Q102 120 108 102 Z").fill(l.trim).line(Line, 0.9);
        c.shape("M92 104 L100 118 L106 110 L102 102 Z").fill(Chalk);
    }
    c.shape("M85 131 Q101 137 117 131 L117 138 Q101 144 85 138 Z").fill(l.armour ? rgb(0x5A3220) : l.trim).line(Line, 1.2);
    c.circle(98, 137, 3.6).fill(Jade).line(Line, 1);
}

static void arm(Canvas& c, const Look& l, double x, double y, bool front) {
    Color cloth = front ? l.cloth : dark(l.cloth, 0.25);
    auto place = c.at(x, y);
    c.shape("M-7 -2 Q0 -9 7 -2 L6 19 Q0 23 -6 19 Z").line(Line, 3).fill(light(cloth, 0.14), dark(cloth, 0.2));
    if (l.armour) c.shape("M-10 5 Q-10 -10 1 -10 Q11 -8 10 6 Q0 0 -10 5 Z").fill(light(l.trim, 0.25), dark(l.trim, 0.3)).line(Line, 1.3);
}

// Forearm and fist in one, hung from the elbow. The fist's centre, 19 below the joint, is where a
// held weapon turns: 128 + 19 = 147. The fist is drawn first, so that the sleeve covers its upper
// side.
static void hand(Canvas& c, const Look& l, double x, double y, bool front) {
    Color cloth = front ? l.cloth : dark(l.cloth, 0.25);
    auto place = c.at(x, y);
    c.circle(0, 19, 5.4).line(Line, 2.6).fill(l.skin);
    if (l.armour) c.shape("M-5.5 -3 Q0 -6 5.5 -3 L5 14 L-5 14 Z").line(Line, 2.6).fill(rgb(0x6A4028), rgb(0x452818)).line(Line, 0.5);
    else {
        c.shape("M-6 -4 Q0 -7 6 -4 L12 20 Q2 25 -8 17 Z").line(Line, 2.6).fill(light(cloth, 0.14), dark(cloth, 0.25));
        c.shape("M-7 15 Q2 22 11 18").line(l.trim, 2);
    }
}

static void leg(Canvas& c, const Look& l, double x, double y, bool front) {
    Color trousers = front ? rgb(0xD8C7A2) : rgb(0x9C8B6C), boot = front ? rgb(0x3A2C26) : rgb(0x241B17);
    auto place = c.at(x, y);
    c.shape("M-8 -2 L8 -2 L7 24 L-7 24 Z").line(Line, 3).fill(trousers);
    c.shape("M-8 20 L8 20 L8 43 L-17 43 Q-17 35 -8 34 Z").line(Line, 3).fill(light(boot, 0.12), boot).shape("M-8 22 L8 22").line(l.trim, 2.4);
}

// One place for the colour, because the horse's body and legs are painted as separate pieces and
// have to match.
static Color coatOf(const Look& l) { return l.hat == Hat::Plumes ? rgb(0xA83A22) : l.hat == Hat::Helmet ? rgb(0xE8E0D0) : rgb(0x6A4630); }

static void horse(Canvas& c, const Look& l) {
    Color coat = coatOf(l), mane = dark(coat, 0.6);
    c.shape("M152 128 Q176 124 178 168 Q166 160 158 146 Z").line(Line, 3).fill(mane);
    c.shape("M62 140 Q58 118 52 102 Q36 112 24 108 Q16 102 24 94 L44 74 L46 62 L54 70 L60 62 L62 74 Q76 84 84 112 Q118 122 150 118 Q164 124 162 148 Q156 166 134 162 Q100 170 78 164 Q64 158 62 140 Z");
    c.line(Line, 3.4).fill(light(coat, 0.14), dark(coat, 0.22));
    c.shape("M58 64 L62 74 Q76 84 84 112 Q78 108 70 96 Q66 84 54 74 Z").fill(mane);
    c.circle(42, 86, 2.4).fill(Line).shape("M28 98 L32 102").line(Line, 1.6);
    c.shape("M34 84 L44 104 M52 76 Q50 92 36 96 M44 104 Q70 124 92 122").line(Gold, 2.2);
    c.shape("M86 116 Q106 124 132 116 L134 140 Q110 152 88 140 Z").fill(light(l.cloth, 0.1), dark(l.cloth, 0.3)).line(Line, 1.6);
    c.shape("M88 137 Q110 149 133 137").line(l.trim, 2.4);
}

// Two legs in one piece, so they swing together. The far one goes first, 12 to the right and
// darker.
static void hooves(Canvas& c, const Look& l, double x) {
    Color coat = coatOf(l);
    for (int far = 1; far >= 0; far--) {
        auto place = c.at(x + far * 12, 148);
        c.shape("M-9 -6 L9 -6 L5 20 L6 38 L-6 38 L-5 20 Z").line(Line, 3).fill(dark(coat, far ? 0.45 : 0.1));
        c.shape("M-7 38 L7 38 L8 45 L-9 45 Z").line(Line, 2).fill(rgb(0x2A201C));
    }
}

static void machine(Canvas& c, Arm arm) {
    Color wood = rgb(0x8A5A34);
    if (arm == Arm::Drum) {
        c.shape("M26 192 L44 150 L62 192 M30 180 L58 180").line(Line, 7).line(wood, 4);
        c.shape("M18 122 Q44 112 70 122 Q80 142 70 164 Q44 174 18 164 Q8 142 18 122 Z").line(Line, 4).fill(light(Cinnabar, 0.1), Lacquer);
        c.oval(44, 122, 26, 8).fill(Parchment).line(Line, 1.6);
        for (int i = 0; i < 5; i++) c.circle(22 + i * 11, 135 + std::abs(i - 2) * -1.5, 2).fill(Gold);
        return;
    }
    c.shape("M6 178 L86 178 M20 178 L44 128 L70 178 M44 128 L44 178").line(Line, 10).line(wood, 6.5);
    for (double x : {18.0, 74.0}) {
        auto wheel = c.at(x, 182);
        c.circle(0, 0, 12).fill(dark(wood, 0.2)).line(Line, 3).shape("M0 -11 L0 11 M-11 0 L11 0").line(Line, 1.6).circle(0, 0, 3).fill(Gold);
    }
}

// Upright at rest around the pivot at (44, 130), with the stone above it and the weight below.
static void catapultArm(Canvas& c) {
    c.shape("M44 150 L44 58").line(Line, 9).line(rgb(0x9A6A3C), 5.5);
    c.shape("M30 54 Q44 76 58 54 Z").line(Line, 3).fill(rgb(0x5A3A24)).circle(44, 48, 10).line(Line, 3).fill(rgb(0x9A948A), rgb(0x5A554E));
    c.shape("M32 148 L56 148 L54 164 L34 164 Z").line(Line, 3).fill(rgb(0x6A655E));
}

Figure::Figure(const Look& look, double scale) : look(look), scale(scale) {
    auto make = [&](Part part, double x, double y, double w, double h, auto paint) {
        Picture picture(std::ceil(w * scale), std::ceil(h * scale));
        // Rounding up may add part of a pixel, so the canvas takes its size from the finished
        // picture: 34 x 42 at a scale of 1.25 gives 43 x 53 pixels, or 34.4 x 42.4 units, and a
        // unit stays exactly 1.25 pixels.
        Canvas c(picture, picture.width() / scale, picture.height() / scale);
        // The painters keep the coordinates of the whole figure; only what lies within x, y, w and
        // h reaches the picture.
        auto place = c.at(-x, -y);
        paint(c);
        pieces[part] = {picture, x, y};
    };
    // A part that is not made keeps an empty picture, and draw passes over it.
    if (look.armour || look.hat == Hat::Crown)
        make(Cape, 92, 98, 70, 92, [&](Canvas& c) {
            Color red = mix(look.cloth, Cinnabar, 0.5);
            c.shape("M104 102 L118 104 Q140 134 156 176 Q146 172 140 182 Q130 176 122 184 Q114 150 104 102 Z").line(Line, 3).fill(red, dark(red, 0.35));
            c.shape("M114 112 Q130 144 138 176").line(fade(Line, 0.4), 1.4);
        });
    for (bool front : {false, true}) {
        const Joint &a = joints[front ? FrontArm : BackArm], &h = joints[front ? FrontHand : BackHand], &l = joints[front ? FrontLeg : BackLeg];
        make(front ? FrontArm : BackArm, a.x - 14, a.y - 14, 28, 40, [&](Canvas& c) { arm(c, look, a.x, a.y, front); });
        make(front ? FrontHand : BackHand, h.x - 16, h.y - 12, 34, 42, [&](Canvas& c) { hand(c, look, h.x, h.y, front); });
        make(front ? FrontLeg : BackLeg, l.x - 22, l.y - 6, 36, 54, [&](Canvas& c) { leg(c, look, l.x, l.y, front); });
    }
    make(Torso, 66, 94, 74, 98, [&](Canvas& c) { torso(c, look); });
    make(Head, 30, -12, 140, 155, [&](Canvas& c) { auto place = c.at(38, 12, 1.26); drawHead(c, look); });
    if (look.arm == Arm::Drum || look.arm == Arm::Catapult) make(Machine, -2, 100, 96, 100, [&](Canvas& c) { machine(c, look.arm); });
    // Asked through jointOf and not read from the table, since the bow and the catapult hang from
    // other parts.
    Joint grip = jointOf(Weapon);
    if (look.arm == Arm::Catapult) make(Weapon, 18, 30, 50, 140, [&](Canvas& c) { catapultArm(c); });
    else make(Weapon, grip.x - 42, grip.y - 114, 84, 180, [&](Canvas& c) { auto place = c.at(grip.x, grip.y); weapon(c, look); });
    if (!look.rides) return;
    make(Horse, 10, 56, 174, 120, [&](Canvas& c) { horse(c, look); });
    make(HorseFore, 54, 138, 44, 60, [&](Canvas& c) { hooves(c, look, 70); });
    make(HorseHind, 128, 138, 44, 60, [&](Canvas& c) { hooves(c, look, 144); });
}

Figure::Joint Figure::jointOf(int part) const {
    if (part == Weapon && look.arm == Arm::Catapult) return {Machine, 44, 130};
    if (part == Weapon && look.arm == Arm::Bow) return {BackHand, 86, 147};           // the hand that reaches for the enemy
    return joints[part];
}

std::array<cairo_matrix_t, Figure::Parts> Figure::pose(std::string_view name, double seconds) const {
    Frame f = frameAt(motionOf(name, look.arm), seconds);
    // Must keep the order of the joint table. The horse's hind legs take LegF and its fore legs
    // LegB, so the two pairs swing against each other.
    std::array<double, Parts> angles{f[Flow], f[ArmB], f[HandB], f[LegB], f[LegF], 0, f[LegB], f[LegF], f[Lean], f[Nod], f[ArmF], 0, f[HandF], 0};
    if (look.rides) angles[FrontLeg] = 32;
    if (look.arm == Arm::Catapult) angles[Weapon] = name == "phyattack" ? 30 - f[ArmF] * 0.6 : -24;
    else {
        double carried = look.arm == Arm::Spear ? 4 : look.arm == Arm::Fan ? -20 : look.arm == Arm::Bow ? -4 : 40;
        // carried is the tilt of the weapon when Held is near 0, and it fades out as Held nears 40
        // either way. For the sword 0 gives 40, 20 gives 20 + 20 = 40, and 48 stays 48; without
        // the max, the addition would turn negative beyond 40.
        angles[Weapon] = f[Held] + carried * std::max(0.0, 1 - std::abs(f[Held]) / 40);
        // Takes away what the hand, arm and torso will add further down, so the weapon's angle
        // holds for the figure and not against the hand. The sword at rest: 22 - 34 - 2 = -14, so
        // 40 becomes 54 here and ends as 40 again. The other angles must be final by now.
        for (int p = jointOf(Weapon).parent; p != Parts; p = jointOf(p).parent) angles[Weapon] -= angles[p];
    }
    auto turned = [](double x, double y, double degrees) {
        cairo_matrix_t m;
        cairo_matrix_init_translate(&m, x, y);
        cairo_matrix_rotate(&m, degrees * std::numbers::pi / 180);
        cairo_matrix_translate(&m, -x, -y);
        return m;
    };
    std::array<cairo_matrix_t, Parts> matrices;
    for (int part = 0; part < Parts; part++) {
        cairo_matrix_t& m = matrices[part];
        cairo_matrix_init_identity(&m);
        int top = part;
        // Own joint first, then the parent's, and so on up: the joints are given at rest, so a
        // parent has to turn after its child. top ends as the last part of the chain.
        for (int p = part; p != Parts; top = p, p = jointOf(p).parent) {
            cairo_matrix_t turn = turned(jointOf(p).x, jointOf(p).y, angles[p]);
            cairo_matrix_multiply(&m, &m, &turn);
        }
        // The machine, and the catapult's arm on it, stay where they are while the man moves.
        if (top == Machine) continue;
        cairo_matrix_t fall = turned(100, 194, f[Root]), shift;
        cairo_matrix_init_translate(&shift, f[X], f[Y]);
        // Lifts the rider into the saddle, while the horse's own parts stay on the ground.
        if (look.rides && top != Horse) cairo_matrix_init_translate(&shift, f[X], f[Y] - 44);
        // Shift before fall, so the shift turns with the body: at the end of die, 30 and -6 come
        // out as about 8 to the right and 29.5 down.
        cairo_matrix_multiply(&m, &m, &shift);
        cairo_matrix_multiply(&m, &m, &fall);
    }
    return matrices;
}

void Figure::draw(Canvas& c, std::string_view motion, double seconds, double x, double y, double size, bool right) const {
    auto matrices = pose(motion, seconds);
    // The feet stand at (x, y), since the next line moves (100, 194) there. The parts are painted
    // facing left, so right needs the mirrored scale.
    auto place = c.at(x, y, right ? -size : size, size, 0);
    auto feet = c.at(-100, -194);
    for (int part = 0; part < Parts; part++) {
        if (!pieces[part].picture || (look.rides && part == BackLeg)) continue;
        // Confines this part's matrix to one round of the loop: cairo_transform adds to what is
        // already set, and each matrix contains the turns of its parents.
        auto turned = c.at(0, 0);
        cairo_transform(c.cr, &matrices[part]);
        c.draw(pieces[part].picture, pieces[part].x, pieces[part].y, 1 / scale);
    }
}
