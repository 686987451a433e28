// How people move: a stance is a moment of a motion, a motion a row of stances. Blows land in the frames that the unit's data
// name; what leads up to them and follows comes from the weapon.
#include "engine/Pose.h"
#include "figure.h"
#include "gear.h"
#include "rules/common/motions.h"
#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

// Degrees; forward, where he looks, is positive. Legs bend at the knee, arms at the elbow; blades keep their own angle to the
// ground, 0 upright and 90 pointing at the enemy, whatever the hand does. y is a leap: feet find the ground by themselves.
namespace {
// Writes the motions of a skeleton. For each beat of a unit addMoves asks motionOf for a row of
// Moments, bent by but, between and + from the guard and blows of the weapon's Style, and the
// steers turn each stance into keys for single bones. What needs finished tracks or depends on
// gear comes after: grip for the second hand, ride for the mount, then trail, missile and machine.
// Stances are placed in frames, keys in seconds, with Fps between them. The order of these names
// is the order of the columns in the tables below, where Roll is left out and so is 0.
enum Way { X, Y, Lean, Nod, Arm1, Elbow1, Arm2, Elbow2, Leg1, Knee1, Leg2, Knee2, Blade1, Blade2, Flow, Roll, Ways };
}
using Stance = std::array<float, Ways>;
namespace {
// The frame may be a fraction and counts from the start of the motion. A row should rise in time,
// but need not do so strictly: addMoves drops a key that is not later than the one before it.
struct Moment {
    float frame;
    Stance stance;
};
}
using Moments = std::vector<Moment>;

namespace {
// fight shows ready a few frames before the strike and hit exactly on it, so the frame at which a
// blow lands belongs to the beat and not to this table.
struct Blow {
    Stance ready, hit;
};
}
namespace {
// leaps does two things in fight: it allows the jump before a great skill, and it makes him crouch
// while he waits. Without it he waits in the ready stance itself. trails gives the motion a track
// for the bow in the air.
struct Style {
    Stance guard;
    std::vector<Blow> blows;  // taken in turn
    bool leaps = false, trails = false;
};
}

//                             x   y lean nod  arm elb  arm elb  leg kn  leg kn   blades    flow
static const Style swing{
    {0, 0, 2, 0, -30, 26, 26, 44, -14, 6, 14, 12, -42, 0, 4},
    {{{-8, 0, -14, 4, 205, 26, 44, 30, -8, 20, 24, 30, -52, 0, -8}, {26, 0, 24, -6, 74, 8, -44, 24, -42, 8, 40, 36, 94, 0, 34}},
     {{16, 0, 22, -4, 20, 10, -6, 40, -30, 12, 34, 34, 140, 0, 22}, {28, 0, 2, 4, 128, 6, -30, 30, -36, 6, 34, 26, 46, 0, 30}},
     {{8, 0, -4, 0, -76, 10, 50, 30, -16, 16, 26, 30, -104, 0, 0}, {32, 0, 20, -4, 88, 6, -60, 16, -46, 10, 42, 40, 100, 0, 42}}},
    true,
    true};
// The shaft comes round from behind him: in the first blow Blade1 goes from -70 to 100, which is
// 170 degrees.
static const Style sweep{
    {0, 0, 0, 0, -22, 24, 46, 74, -14, 6, 14, 10, -14, 0, 4},
    {{{-8, 0, -14, 4, 190, 20, 150, 10, -8, 20, 26, 30, -70, 0, -10}, {26, 0, 26, -6, 70, 8, 80, 0, -44, 8, 42, 38, 100, 0, 36}},
     {{4, 0, 6, 0, -64, 10, 10, 30, -20, 20, 30, 36, -118, 0, 6}, {30, 0, 16, -2, 66, 6, 80, 0, -44, 8, 40, 36, 104, 0, 44}},
     {{-2, 0, -10, 4, 200, 10, 150, 10, -10, 24, 30, 36, -40, 0, -8}, {34, 0, 30, -8, 60, 10, 70, 0, -48, 10, 46, 44, 112, 0, 40}}},
    true,
    true};
// Here the point hardly turns, from 86 to 92 in the first blow. The force comes from X, 48
// forward, and from the elbow, which opens from 96 to 8. The third blow strikes from above
// instead.
static const Style thrust{
    {0, 0, 6, -2, -28, 66, 50, 40, -20, 10, 20, 20, 68, 0, 6},
    {{{-14, 0, -6, 2, -56, 96, 40, 40, -12, 20, 26, 26, 86, 0, -6}, {34, 0, 22, -6, 70, 8, 80, 0, -46, 6, 44, 42, 92, 0, 36}},
     {{2, 0, -2, 0, -40, 96, 50, 40, -22, 16, 30, 30, 74, 0, 4}, {38, 0, 16, -4, 96, 4, 90, 0, -46, 6, 42, 40, 82, 0, 42}},
     {{-2, 0, -12, 4, 180, 30, 150, 10, -14, 22, 28, 34, -30, 0, -8}, {32, 0, 28, -8, 62, 10, 80, 0, -46, 10, 46, 44, 104, 0, 40}}},
    true,
    true};
// The first blow lands with Blade1 at 96, the second with Blade2 at 96, the third with both. A
// beat with a single strike therefore shows the near hand alone.
static const Style twin{
    {0, 0, 6, -2, -24, 40, 34, 40, -18, 8, 18, 16, -30, 24, 4},
    {{{-8, 0, -10, 4, 200, 30, 30, 40, -8, 20, 24, 30, -50, 20, -8}, {24, 0, 22, -6, 76, 6, -40, 30, -40, 8, 38, 34, 96, -60, 32}},
     {{12, 0, 10, 0, 40, 20, 190, 30, -26, 14, 32, 34, 120, -50, 16}, {30, 0, 24, -6, -50, 20, 80, 4, -42, 8, 42, 38, -70, 96, 38}},
     {{2, 0, -14, 6, 200, 20, 205, 20, -12, 24, 28, 36, -50, -44, 0}, {34, 0, 30, -8, 74, 6, 66, 6, -48, 10, 46, 44, 100, 108, 42}}},
    true,
    true};
// Near fist, far fist, then both. The blades stay at 0 and trails is false, as there is no edge to
// draw a bow in the air.
static const Style punch{
    {0, 0, 8, -2, 10, 100, 44, 90, -20, 12, 20, 20, 0, 0, 4},
    {{{-8, 0, -8, 4, -60, 110, 50, 80, -10, 20, 24, 28, 0, 0, -6}, {28, 0, 22, -6, 88, 0, -30, 100, -44, 8, 40, 36, 0, 0, 34}},
     {{10, 0, 10, 0, 20, 100, -50, 110, -26, 16, 32, 34, 0, 0, 14}, {32, 0, 20, -4, -30, 100, 90, 0, -44, 8, 42, 38, 0, 0, 38}},
     {{0, 0, -16, 6, 196, 10, 196, 10, -12, 26, 28, 38, 0, 0, -4}, {34, 0, 34, -10, 66, 10, 60, 10, -48, 12, 48, 46, 0, 0, 44}}},
    true,
    false};
// Leaps are off, so a long wait is spent with the arm already raised and the lash behind him.
static const Style lash{
    {0, 0, 0, 0, -20, 40, 30, 50, -14, 6, 14, 12, -30, 0, 4},
    {{{-6, 0, -12, 4, 196, 30, 50, 30, -10, 16, 22, 26, -80, 0, -8}, {16, 0, 18, -4, 84, 4, -40, 30, -34, 8, 34, 30, 116, 0, 30}},
     {{8, 0, 4, 0, -60, 20, 40, 40, -22, 12, 28, 28, -120, 0, 8}, {20, 0, 10, 0, 110, 2, -50, 20, -36, 8, 34, 30, 84, 0, 34}}},
    false,
    true};
// One blow is enough, since fight takes i % 1 for each further strike and repeats it. addMoves
// hides the javelin from the strike on.
static const Style hurl{
    {0, 0, 2, 0, -34, 40, 26, 44, -14, 6, 14, 12, -40, 0, 4},
    {{{-10, 0, -18, 6, 176, 70, 84, 10, -4, 16, 30, 24, 84, 0, -10}, {22, 0, 24, -8, 66, 4, -40, 20, -42, 8, 38, 36, 100, 0, 34}}}};
// Blade1 stays at 90 from the guard to the shot, so the arrow lies level. Arm2 is held straight
// out while Arm1 and its elbow draw, and at the strike that elbow opens from 168 to 110 as the
// string leaves the hand.
static const Style shoot{
    {0, 0, 0, 0, 10, 40, 30, 20, -12, 4, 12, 8, 90, -8, 4},
    {{{2, 0, -6, 2, -78, 168, 88, 2, -18, 6, 18, 12, 90, 2, 0}, {-4, 0, -10, 0, -104, 110, 92, 0, -20, 6, 20, 12, 90, 10, 14}}}};
// The shot pushes him: X goes from -2 to -10 and Lean from 8 to -8 at the moment of the strike.
static const Style aim{
    {0, 0, 4, -2, -10, 80, 50, 50, -16, 6, 16, 14, 84, 0, 4},
    {{{-2, 0, 8, -4, -20, 100, 60, 40, -20, 10, 22, 22, 90, 0, 0}, {-10, 0, -8, 4, -34, 110, 50, 40, -14, 10, 24, 20, 78, 0, 16}}}};
static const Style cast{
    {0, 0, 0, 0, -6, 76, 16, 60, -8, 4, 8, 4, 72, 0, 4},
    {{{-6, 0, -10, 4, 150, 60, 20, 50, -8, 10, 14, 14, -30, 0, -6}, {14, 0, 16, -4, 98, 6, 70, 10, -26, 6, 26, 24, 70, 0, 30}},
     {{2, 0, -4, 2, 10, 110, 150, 30, -14, 10, 18, 18, -20, 0, 4}, {18, 0, 12, -2, 112, 2, 96, 4, -28, 6, 28, 24, 50, 0, 34}}}};
static const Style play{{0, 0, 6, 4, 44, 30, 52, 20, -8, 4, 8, 4, 80, 0, 4},
                        {{{0, 0, 0, -4, 60, 40, 56, 10, -8, 4, 8, 4, 84, 0, 0}, {2, 0, 12, 8, 34, 36, 66, 16, -10, 4, 10, 6, 76, 0, 20}},
                         {{0, 0, 2, 0, 40, 30, 70, 30, -8, 4, 8, 4, 80, 0, 6}, {-2, 0, 8, 4, 62, 20, 44, 20, -8, 4, 10, 6, 86, 0, 24}}}};
// The hands take turns: the first blow brings Arm1 down from 140 to 56, the second Arm2, each with
// its stick going from -20 to 110.
static const Style beat{
    {0, 0, 6, 2, 40, 60, 40, 50, -10, 4, 10, 6, 6, 6, 4},
    {{{0, 0, -4, 4, 140, 50, 50, 50, -10, 8, 12, 12, -20, 10, 0}, {2, 0, 14, -4, 56, 20, 60, 40, -14, 6, 16, 12, 110, 0, 20}},
     {{0, 0, 0, 2, 60, 40, 140, 50, -10, 8, 12, 12, 60, -20, 6}, {2, 0, 14, -4, 60, 40, 56, 20, -14, 6, 16, 12, 10, 110, 22}}}};
// Both arms pull back and then push, in step with nothing but the strike: the lever and the recoil
// have tracks of their own in addMoves, timed by the same frame.
static const Style crank{
    {0, 0, 4, 0, 44, 40, 50, 30, -12, 4, 12, 8, 0, 0, 4},
    {{{-4, 0, -14, 4, 96, 20, 100, 10, -10, 14, 20, 20, 0, 0, -4}, {8, 0, 26, -4, 44, 10, 50, 6, -26, 10, 26, 30, 0, 0, 24}}}};

// There is no default, so that a compiler which warns of unhandled values can point to an Arm that
// was added without a style.
static const Style& styleOf(Arm arm) {
    switch (arm) {
    case Arm::Sword:
    case Arm::Sabre:
    case Arm::Shield:
    case Arm::Mace:
    case Arm::Axe:
    case Arm::Hammer: return swing;
    case Arm::Glaive:
    case Arm::Halberd: return sweep;
    case Arm::Spear:
    case Arm::SnakeSpear: return thrust;
    case Arm::TwinSwords:
    case Arm::TwinHalberds:
    case Arm::Daggers: return twin;
    case Arm::Fists: return punch;
    case Arm::Whip: return lash;
    case Arm::Javelin: return hurl;
    case Arm::Bow: return shoot;
    case Arm::Crossbow: return aim;
    case Arm::Zither:
    case Arm::Flute:
    case Arm::Horn: return play;
    case Arm::Drum: return beat;
    case Arm::Catapult:
    case Arm::Cannon: return crank;
    case Arm::Staff:
    case Arm::Fan:
    case Arm::RoundFan:
    case Arm::Scroll:
    case Arm::Gourd:
    case Arm::Charm:
    case Arm::Lantern: return cast;
    }
    // Reached by a value outside the enum; the function must return a Style in any case.
    return swing;
}

// Adds way by way, and takes a by value so that the guard in a shared Style is not changed. What a
// change leaves out is 0 and adds nothing.
static Stance operator+(Stance a, const Stance& b) {
    for (int i = 0; i < Ways; i++) a[i] += b[i];
    return a;
}

static Stance between(const Stance& a, const Stance& b, float t) {
    Stance s;
    for (int i = 0; i < Ways; i++) s[i] = a[i] + (b[i] - a[i]) * t;
    return s;
}

// Sets the ways it is given and does not add to them, unlike +. The rest comes from s, so a stance
// made from the guard keeps the bearing of the weapon wherever nothing is said.
static Stance but(Stance s, std::initializer_list<std::pair<Way, float>> changes) {
    for (auto [way, value] : changes) s[way] = value;
    return s;
}

// ---- Blows

static Moments fight(const Style& style, const Beat& beat, bool great) {
    // Begins at the guard, so that a blow starts from where idle leaves him. Per strike there may
    // follow a wait, the ready stance, the hit and a little more; a gap that is too short loses
    // the first of these.
    Moments m{{0, style.guard}};
    const Stance& guard = style.guard;
    float done = 0;  // when he was last free to move
    for (size_t i = 0; i < beat.strikes.size(); i++) {
        const Blow& blow = style.blows[i % style.blows.size()];
        // A strike in the first frames is moved to 3, so that it comes after the guard at 0. time
        // is what he has since the last blow, and it decides how much he can show before this one.
        float hit = float(std::max(beat.strikes[i], 3)), time = hit - done;
        // A jump needs room: up to 20 frames he stays on the ground even in a great skill. Later
        // strikes of the same skill are struck standing.
        bool leap = great && style.leaps && i == 0 && time > 20;
        if (time > 16) {  // he gathers strength, trembling
            // A crouch made of a third of the way to the ready stance, with knees and lean set
            // outright so that it looks alike for all weapons that leap.
            Stance low = but(
                between(guard, blow.ready, 0.35f), {{X, -10}, {Lean, 16}, {Knee1, 34}, {Knee2, 44}, {Leg1, -6}, {Leg2, 34}, {Flow, -6}});
            // The wait ends before the ready stance, which comes 4 frames ahead of the hit, and
            // leaves three frames more for the way up into a leap. With a strike at 30, until is
            // 22, or 19 before a leap.
            float until = hit - (leap ? 11 : 8);
            if (!style.leaps) low = blow.ready;  // who needs calm for it aims, draws or calls longer
            // Steps of 3 make the frame odd and even in turn, so X goes 1.2 back and 1.2 forward:
            // that is the trembling. Flow grows with the frame. For a later strike the count
            // starts at 6 again, and addMoves drops what is not after the last blow.
            for (float at = std::min(6.f, until); at < until; at += 3)
                m.push_back({at, but(low, {{X, low[X] + (int(at) % 2 ? 1.2f : -1.2f)}, {Flow, low[Flow] + at * 0.6f}})});
        }
        // With 9 frames or more the ready stance is 4 ahead; with 7 it is 3.15, so that it stays
        // well clear of the blow before. At 6 or fewer it is left out and one hit runs into the
        // next.
        if (time > 6)
            m.push_back({hit - std::min(4.f, time * 0.45f),
                         leap ? but(blow.ready, {{Y, 52}, {Leg1, 20}, {Knee1, 80}, {Leg2, 46}, {Knee2, 90}, {Flow, -34}}) : blow.ready});
        m.push_back({hit, blow.hit});
        // He is done 3 frames after the hit, but uses at most 0.4 of the gap to the next one: two
        // strikes 5 frames apart leave 2 for going through and 3 for the next blow.
        done = hit + std::min(3.f, i + 1 < beat.strikes.size() ? (beat.strikes[i + 1] - hit) * 0.4f : 3.f);
        // Made from the hit, so the weapon goes on the way it was going; cloth falls back by 10
        // meanwhile.
        Stance through = blow.hit;  // the blow goes on a little
        through[X] += 4;
        through[Lean] += 3;
        through[Blade1] += 8;
        through[Flow] -= 10;
        m.push_back({done, through});
    }
    // He stays in the blow, longer after a great one, but begins to return 5 frames before the
    // end. With 60 frames and a strike at 30, done is 33, hold 38 and the guard is back at 50.
    float end = float(beat.frames), hold = std::min(done + (great ? 9.f : 5.f), end - 5);
    // In a short motion hold falls before done and this moment is left out: with 36 frames hold is
    // 31, and he goes from 33 straight to the guard at 36.
    if (hold > done + 1) m.push_back({hold, but(m.back().stance, {{Flow, 6}})});
    m.push_back({std::min(hold + (great ? 16.f : 12.f), end), guard});
    return m;
}

// ---- All else

static Moments loop(const Style& style, std::initializer_list<Moment> changes) {  // what changes, added to how he stands
    // Stances are added to the guard, so one set of small changes serves every weapon. Changes
    // that are empty at both ends let the motion repeat without a jump.
    Moments m;
    for (auto& change : changes) m.push_back({change.frame, style.guard + change.stance});
    return m;
}

// Five moments over the length, at each quarter. The first and the last are the same, so that it
// can go round; a longer reach gives longer steps, more lean and a higher lift.
static Moments steps(const Style& style, float frames, float reach) {  // two steps, each a leg forward
    Moments m;
    Stance stand = but(style.guard, {{Lean, reach * 0.3f}, {Nod, -reach * 0.12f}});
    for (int i = 0; i <= 4; i++) {
        // 1 with the near leg in front (i = 0 and 4), -1 with the far one (i = 2), and 0 halfway,
        // where the legs pass each other.
        float side = i % 4 == 0 ? 1 : i == 2 ? -1 : 0;
        Stance s = but(
            stand,
            {{Leg1, side * reach},
             {Leg2, -side * reach},
             {Knee1, side > 0   ? 6
                     : side < 0 ? 30
                                : 24},
             {Knee2, side < 0   ? 6
                     : side > 0 ? 30
                                : 24},
             {Flow, side ? 34 : 22},
             {Y, side ? 0 : reach * 0.14f}});
        // From i = 0 to 2 the far leg comes forward, so at 1 it is Knee2 that bends, and at 3 it
        // is Knee1. For a reach of 44 the knee goes to 83.6 and the thigh to 22; otherwise the
        // foot would drag through the ground.
        if (side == 0) {  // the leg that comes forward is lifted
            s[i == 1 ? Knee2 : Knee1] = reach * 1.9f;
            s[i == 1 ? Leg2 : Leg1] = reach * 0.5f;
        }
        // Each arm goes against the leg on its side. The one with the weapon swings less: 22
        // degrees at a reach of 44, against 35.2 for the other.
        s[Arm1] -= side * reach * 0.5f;
        s[Arm2] += side * reach * 0.8f;
        m.push_back({frames * i / 4, s});
    }
    return m;
}

// Goes by the name of the motion. What has no entry here, such as an attack or a skill, falls
// through to fight at the end, so the tests for skills that are a state have to come first.
static Moments motionOf(const Style& style, const Beat& beat, const Look& look, bool hero) {
    const Stance& guard = style.guard;
    std::string_view name = beat.motion;
    float n = float(beat.frames);
    // Strikes tell the two uses of a name apart: with a strike in it such a motion is a blow like
    // others and goes to fight.
    bool rests = (name == "skill4_2" || name == "skill1_2") && beat.strikes.empty();  // in the state that such a skill has brought
    if (name == "skill4_2" && rests) {
        Stance kneels = but(guard, {{Y, -4}, {Lean, 16}, {Nod, 4}, {Leg1, -6}, {Knee1, 94}, {Leg2, 76}, {Knee2, 78}, {Flow, 0}});
        return {{0, kneels}, {n * 0.5f, kneels + Stance{0, 0, 4, 3, 2, 4, 2, 4}}, {n, kneels}};
    }
    if (name == "idle" || rests) return loop(style, {{0, {}}, {n * 0.5f, {0, 0, 2, 3, -4, 5, 4, 6, 0, 3, 0, 3, -3, 2, 5}}, {n, {}}});
    if (name == "weak") {  // hardly on his feet
        // A blade that is held back in the guard hangs lower than one held forward: 150 for the
        // -42 of a sword, 110 for the 68 of a spear. Both are past 90, so the point drops towards
        // the ground.
        Stance tired = but(
            guard,
            {{Lean, 24},
             {Nod, 12},
             {Arm1, 10},
             {Elbow1, 10},
             {Arm2, 34},
             {Elbow2, 20},
             {Leg1, -10},
             {Knee1, 24},
             {Leg2, 26},
             {Knee2, 40},
             {Blade1, style.guard[Blade1] < 0 ? 150.f : 110.f},
             {Flow, 0}});
        return {{0, tired}, {n * 0.45f, tired + Stance{0, 0, 6, 4, 2, 4, 2, 4, 0, 4, 0, 4, 0, 0, 4}}, {n, tired}};
    }
    if (name == "run") return steps(style, n, 44);
    if (name == "move") return steps(style, n, 28);
    if (name == "pickup") {  // held up in the air
        Stance hung = but(
            guard,
            {{Y, 14},
             {Lean, 0},
             {Nod, 6},
             {Arm1, 130},
             {Elbow1, 20},
             {Arm2, 140},
             {Elbow2, 10},
             {Leg1, 10},
             {Knee1, 30},
             {Leg2, 20},
             {Knee2, 20},
             {Blade1, -30},
             {Flow, -20}});
        return {{0, hung}, {n * 0.5f, but(hung, {{Leg1, 34}, {Knee1, 40}, {Leg2, -14}, {Knee2, 10}, {Nod, 0}, {Flow, 0}})}, {n, hung}};
    }
    // With strikes in it a win is played as blows instead. In the saddle he rises by 6 in place of
    // 20, and the steer for the hip takes just 0.3 of that.
    if (name == "win" && beat.strikes.empty()) {
        Stance proud = but(guard, {{Lean, -6}, {Nod, -4}, {Arm1, 196}, {Elbow1, 4}, {Arm2, -26}, {Elbow2, 90}, {Blade1, 4}, {Flow, 0}});
        return {{0, proud},
                {n * 0.3f,
                 but(proud, {{Y, look.mount == Mount::None ? 20.f : 6.f}, {Arm1, 206}, {Knee1, 40}, {Knee2, 50}, {Leg2, 30}, {Flow, -30}})},
                {n * 0.6f, proud},
                {n * 0.75f, but(proud, {{Knee1, 16}, {Knee2, 20}, {Flow, 10}})},
                {n, proud}};
    }
    // The blow is felt within 2.5 frames, and the rest of the motion is spent coming back, however
    // long it is.
    if (name == "behit")
        return {
            {0, guard},
            {2.5f,
             but(guard,
                 {{X, -16},
                  {Lean, -20},
                  {Nod, -16},
                  {Arm1, 40},
                  {Elbow1, 20},
                  {Arm2, 70},
                  {Elbow2, 10},
                  {Leg1, -26},
                  {Knee1, 12},
                  {Leg2, 24},
                  {Knee2, 6},
                  {Blade1, -60},
                  {Flow, -30}})},
            {n, guard}};
    if (name == "dodge")
        return {{0, guard},
                {4, but(guard, {{X, -40}, {Y, 12}, {Lean, -18}, {Nod, 8}, {Leg1, -20}, {Knee1, 40}, {Leg2, 34}, {Knee2, 30}, {Flow, -40}})},
                {8, but(guard, {{X, -44}, {Lean, 14}, {Knee1, 30}, {Knee2, 34}, {Leg2, 30}})},
                {n, guard}};
    if (name == "block")
        return {
            {0, guard},
            {3, but(guard,
                    {{X, -6},
                     {Lean, -6},
                     {Nod, 6},
                     {Arm1, 80},
                     {Elbow1, 50},
                     {Arm2, 84},
                     {Elbow2, 50},
                     {Leg1, -30},
                     {Knee1, 10},
                     {Leg2, 26},
                     {Knee2, 30},
                     {Blade1, 12},
                     {Blade2, 0},
                     {Flow, 20}})},
            {n - 5,
             but(guard,
                 {{X, -12},
                  {Lean, -4},
                  {Nod, 6},
                  {Arm1, 76},
                  {Elbow1, 54},
                  {Arm2, 80},
                  {Elbow2, 54},
                  {Leg1, -34},
                  {Knee1, 12},
                  {Leg2, 24},
                  {Knee2, 30},
                  {Blade1, 10},
                  {Flow, 0}})},
            {n, guard}};
    if (name == "die") {
        Stance back = but(
            guard,
            {{X, -14},
             {Lean, -24},
             {Nod, -14},
             {Arm1, 80},
             {Elbow1, 10},
             {Arm2, 96},
             {Elbow2, 6},
             {Leg1, -10},
             {Knee1, 40},
             {Leg2, 20},
             {Knee2, 50},
             {Blade1, -70},
             {Flow, -30}});
        // Roll is -84 because the steer for the hip divides by 84: at that value he lies flat and
        // the hip is as low as it gets. Another angle here needs another number there.
        Stance flat = but(
            guard,
            {{X, -34},
             {Roll, -84},
             {Lean, -4},
             {Nod, 0},
             {Arm1, 150},
             {Elbow1, 10},
             {Arm2, 30},
             {Elbow2, 10},
             {Leg1, 4},
             {Knee1, 10},
             {Leg2, 22},
             {Knee2, 44},
             {Blade1, -92},
             {Blade2, -90},
             {Flow, 0}});
        // He falls until 21, bounces at 25 and lies still from 29. Up to 29 the frames are fixed,
        // and the last moment keeps him lying to the end instead of going back to the guard, as
        // most motions do.
        return {{0, guard}, {5, back}, {14, but(back, {{Y, 8}, {Roll, -40}, {X, -26}})}, {21, flat}, {25, but(flat, {{Y, 5}, {Arm1, 140}})},
                {29, flat}, {n, flat}};
    }
    if (name == "show" && !hero) {  // soldiers step up and salute
        Stance salute = but(guard, {{Lean, -4}, {Nod, 6}, {Arm1, 60}, {Elbow1, 70}, {Arm2, 70}, {Elbow2, 60}, {Blade1, 0}});
        return {{0, but(guard, {{X, -40}, {Leg1, 24}, {Leg2, -20}, {Knee2, 20}, {Flow, 20}})},
                {8, guard},
                {14, salute},
                {n - 10, salute},
                {n, guard}};
    }
    if (name == "show") {  // he lands, turns his weapon and stands
        Stance air = but(guard, {{Y, 60}, {Lean, 10}, {Leg1, 10}, {Knee1, 80}, {Leg2, 50}, {Knee2, 90}, {Flow, -40}}),
               down = but(guard, {{Lean, 26}, {Knee1, 50}, {Leg1, 0}, {Leg2, 50}, {Knee2, 70}, {Flow, 30}});
        // In this motion a strike is no blow but the frame at which the weapon is turned; without
        // one it is 12. addMoves leaves out trail and missile for the same reason.
        float turn = beat.strikes.empty() ? 12.f : float(beat.strikes.front());
        // Blade1 counts on from the guard by 180 and then 360 and stays there: a full turn one
        // way. 360 looks the same as the guard, while a return to the plain value would ask for
        // the turn back.
        return {{0, air},
                {turn * 0.5f, down},
                {turn, but(guard, {{Lean, -8}, {Arm1, 170}, {Elbow1, 10}, {Blade1, guard[Blade1] + 180}, {Arm2, -30}, {Elbow2, 90}})},
                {turn + 8, but(guard, {{Lean, -6}, {Nod, -4}, {Arm1, 60}, {Elbow1, 20}, {Blade1, guard[Blade1] + 360}})},
                {n - 6, but(guard, {{Lean, -4}, {Nod, -3}, {Blade1, guard[Blade1] + 360}})},
                {n, but(guard, {{Blade1, guard[Blade1] + 360}})}};
    }
    // A copy gets the blow that the data does not name, at two fifths of the length: 16 of 40
    // frames. beat itself stays without strikes, so that addMoves adds no trail, no missile and no
    // rearing horse for it.
    Beat struck = beat;
    if (struck.strikes.empty()) struck.strikes.push_back(beat.frames * 2 / 5);
    return fight(style, struck, hero && (name.starts_with("skill1") || name == "skill0"));  // only heroes leap
}

// ---- From stances to bones

static constexpr float Thigh = 20, Shin = 24, Upper = 18, Lower = 19, Fps = 30;

static float cosine(float degrees) { return std::cos(degrees * std::numbers::pi_v<float> / 180); }

// How much higher the hip sits in the saddle. addMoves adds it to the rest of the hip, and the
// steer below needs it to let a rider fall all the way down.
static float seatOf(const Look& l) { return l.mount == Mount::Elephant ? 98 : l.mount != Mount::None ? 42 : 0; }

namespace {
// Tells how one channel of one bone is read from a stance. delay is in frames, and addMoves holds
// it back at both ends of the motion.
struct Steer {
    Joint bone;
    SkeletonData::Channel channel;
    float delay;
    float (*value)(const Stance&, const Look&);
};
}
// Angles of bones add up along the body, while those of blades are meant against the ground. The
// steers of the blades therefore take off roll and lean and give back what arm and elbow turned: a
// spear's guard has 68 - 6 - 28 + 66 = 100 at the hand, which comes out as 68.
static const Steer steers[] = {
    // what hangs on something else comes a little later
    {Hip, SkeletonData::X, 0, [](const Stance& s, const Look&) { return -s[X]; }},
    {Hip, SkeletonData::Y, 0,
     [](const Stance& s, const Look& l) {
         // The saddle carries him, so legs have no say and a leap counts for a third. When he
         // rolls off he goes down by the seat and 24 more: 66 from a horse.
         if (l.mount != Mount::None) return s[Y] * 0.3f - std::abs(s[Roll]) / 84 * (seatOf(l) + 24);
         // How far each foot reaches below the hip; the longer one stands on the ground. In a run
         // the front leg at 44 with a knee of 6 gives 14.4 + 18.9 = 33.3 and the other 21, so the
         // hip sinks by 44 - 33.3 = 10.7.
         float leg = std::max(
             Thigh * cosine(s[Leg1]) + Shin * cosine(s[Leg1] - s[Knee1]), Thigh * cosine(s[Leg2]) + Shin * cosine(s[Leg2] - s[Knee2]));
         // 0 upright, 1 at a roll of 84. As he falls the legs count less and less, for lying down
         // it is a fixed drop of 22 that matters.
         float lying = std::abs(s[Roll]) / 84;
         return s[Y] + (leg - Thigh - Shin) * (1 - lying) - 22 * lying;
     }},
    {Hip, SkeletonData::Angle, 0, [](const Stance& s, const Look&) { return s[Roll]; }},
    {Torso, SkeletonData::Angle, 0, [](const Stance& s, const Look&) { return s[Lean]; }},
    {Skirt, SkeletonData::Angle, 1, [](const Stance& s, const Look&) { return s[Flow] * 0.35f + s[Lean] * 0.2f; }},
    {Head, SkeletonData::Angle, 1, [](const Stance& s, const Look&) { return s[Nod] - s[Lean] * 0.4f; }},
    {Cape, SkeletonData::Angle, 2.5f, [](const Stance& s, const Look&) { return s[Flow] - s[Lean] * 0.5f; }},
    {ArmNear, SkeletonData::Angle, 0, [](const Stance& s, const Look&) { return -s[Arm1]; }},
    {HandNear, SkeletonData::Angle, 0, [](const Stance& s, const Look&) { return -s[Elbow1]; }},
    {Weapon, SkeletonData::Angle, 0, [](const Stance& s, const Look&) { return s[Blade1] - s[Roll] - s[Lean] + s[Arm1] + s[Elbow1]; }},
    {ArmFar, SkeletonData::Angle, 0, [](const Stance& s, const Look&) { return -s[Arm2]; }},
    {HandFar, SkeletonData::Angle, 0, [](const Stance& s, const Look&) { return -s[Elbow2]; }},
    {Offhand, SkeletonData::Angle, 0, [](const Stance& s, const Look&) { return s[Blade2] - s[Roll] - s[Lean] + s[Arm2] + s[Elbow2]; }},
    {LegNear, SkeletonData::Angle, 0, [](const Stance& s, const Look& l) { return l.mount != Mount::None ? -38 : -s[Leg1]; }},
    {ShinNear, SkeletonData::Angle, 0,
     [](const Stance& s, const Look& l) { return l.mount != Mount::None ? 46 + s[Flow] * 0.2f : s[Knee1]; }},
    {LegFar, SkeletonData::Angle, 0, [](const Stance& s, const Look&) { return -s[Leg2]; }},
    {ShinFar, SkeletonData::Angle, 0, [](const Stance& s, const Look&) { return s[Knee2]; }},
};

static void add(SkeletonData::Motion& motion, Joint bone, SkeletonData::Channel channel, std::vector<SkeletonData::Key> keys) {
    motion.tracks.push_back({bone, channel, std::move(keys)});
}

// The second hand holds the shaft wherever the first one carries it.
static void grip(SkeletonData& body, SkeletonData::Motion& motion, double along) {
    // The hand has to meet a weapon that hip, torso and near arm move, so the motion so far is
    // played on a skeleton of its own and looked at frame by frame. The tracks of the steers must
    // be in it by then.
    auto still = make<SkeletonData>();
    still->bones = body.bones;
    still->motions.push_back(motion);
    Pose pose(still);
    pose.play(motion.name);
    std::vector<SkeletonData::Key> arm, hand;
    float degrees = 180 / std::numbers::pi_v<float>;
    // A key every 1.5 frames, as the hand has to follow a curve that few keys would cut short. The
    // half frame added lets rounding not lose the last one.
    for (float frame = 0; frame <= motion.length * Fps + 0.5f; frame += 1.5f) {
        pose.seek(frame / Fps);
        auto& at = pose.places();
        const auto &weapon = at[Weapon], &torso = at[Torso];
        float x = weapon.yx * float(along) + weapon.x - torso.x, y = weapon.yy * float(along) + weapon.y - torso.y,
              whole = torso.xx * torso.yy - torso.xy * torso.yx;
        // The inverse of the torso's matrix, with whole as its determinant, brings the point on
        // the shaft into the torso's own axes; taking off the rest of the arm measures it from the
        // shoulder.
        float u = (torso.yy * x - torso.yx * y) / whole - body.bones[ArmFar].rest[SkeletonData::X],
              v = (torso.xx * y - torso.xy * x) / whole - body.bones[ArmFar].rest[SkeletonData::Y];
        // Out of reach the hand stops short of the point. The upper bound, 36.5, keeps the elbow a
        // little bent, and the lower one keeps the triangle possible, since 18 and 19 cannot close
        // below 1.
        float reach = std::clamp(std::hypot(u, v), 4.f, Upper + Lower - 0.5f);
        // The law of cosines with both parts of the arm and reach as the sides. At a reach of 26
        // the angle in the elbow is about 89 degrees and the hand turns by 89 - 180 = -91; a
        // straight arm would be 180 and 0. The clamps keep acos from a value that rounding has
        // pushed past 1.
        float shoulder = std::acos(std::clamp((Upper * Upper + reach * reach - Lower * Lower) / (2 * Upper * reach), -1.f, 1.f)),
              elbow = std::acos(std::clamp((Upper * Upper + Lower * Lower - reach * reach) / (2 * Upper * Lower), -1.f, 1.f));
        // An arm at 0 hangs down, which atan2 calls -90; hence the 90.
        float turn = (std::atan2(v, u) + shoulder) * degrees + 90;
        // Takes the turn nearest to the last key, as atan2 jumps by 360 where it wraps. After 170,
        // a turn of -175 becomes 185 and the arm moves 15 degrees instead of swinging all the way
        // round.
        if (!arm.empty()) turn = arm.back().value + std::remainder(turn - arm.back().value, 360.f);
        else turn = std::remainder(turn, 360.f);
        arm.push_back({frame / Fps, turn});
        hand.push_back({frame / Fps, elbow * degrees - 180});
    }
    // The steers have already written tracks for this arm; they go, so that the bones have just
    // one for the angle.
    std::erase_if(motion.tracks, [](auto& track) { return track.bone == ArmFar || track.bone == HandFar; });
    add(motion, ArmFar, SkeletonData::Angle, std::move(arm));
    add(motion, HandFar, SkeletonData::Angle, std::move(hand));
}

static void gallop(SkeletonData::Motion& motion, float frames, float reach) {
    // Each leg runs through the same sine, shifted by its phase: the hind pair half a round after
    // the fore pair, the far leg of each 0.12 from the near one. Nine keys make a full round, so
    // the last equals the first.
    for (auto [leg, phase] : {std::pair{ForeNear, 0.f}, {ForeFar, 0.12f}, {HindNear, 0.5f}, {HindFar, 0.62f}}) {
        std::vector<SkeletonData::Key> keys;
        for (int i = 0; i <= 8; i++)
            keys.push_back({frames * i / 8 / Fps, reach * std::sin((i / 8.f + phase) * 2 * std::numbers::pi_v<float>)});
        add(motion, leg, SkeletonData::Angle, std::move(keys));
    }
    add(motion, Steed, SkeletonData::Angle, {{0, -reach * 0.1f}, {frames / 2 / Fps, reach * 0.1f}, {frames / Fps, -reach * 0.1f}});
    add(motion, Tail, SkeletonData::Angle, {{0, reach * 0.5f}, {frames / 2 / Fps, reach * 0.9f}, {frames / Fps, reach * 0.5f}});
}

// Adds what the mount does by itself in one motion. It returns after the first case that fits, so
// the tail moves in a gallop and at rest, but not in a blow.
static void ride(SkeletonData::Motion& motion, const Beat& beat) {
    float n = float(beat.frames), end = n / Fps;
    auto& name = beat.motion;
    if (name == "run" || name == "move") return gallop(motion, n, name == "run" ? 40 : 24);
    if (name == "die") {
        add(motion, Steed, SkeletonData::Alpha, {{0, 1}, {0.3f, 1}, {0.7f, 0}});
        return;
    }
    if (!beat.strikes.empty()) {  // it rears with the blow
        float hit = beat.strikes.front() / Fps;
        // Up at 0.6 of the way, down on the strike. For a strike at 15, hit is 0.5: it rears at
        // 0.3, comes down at 0.5 and is level again by 0.8 or the end, whichever is later. The max
        // keeps the last key behind the one at hit + 0.2 in a short motion.
        add(motion, Steed, SkeletonData::Angle, {{0, 0}, {hit * 0.6f, -16}, {hit, 6}, {hit + 0.2f, 4}, {std::max(end, hit + 0.3f), 0}});
        add(motion, ForeNear, SkeletonData::Angle, {{0, 0}, {hit * 0.6f, -60}, {hit, -14}, {std::max(end, hit + 0.3f), 0}});
        add(motion, ForeFar, SkeletonData::Angle, {{0, 0}, {hit * 0.6f, -40}, {hit, 10}, {std::max(end, hit + 0.3f), 0}});
        return;
    }
    add(motion, Tail, SkeletonData::Angle, {{0, 0}, {end / 2, 14}, {end, 0}});
    if (name == "idle")
        add(motion, ForeNear, SkeletonData::Angle, {{0, 0}, {end * 0.3f, 0}, {end * 0.45f, -18}, {end * 0.6f, 0}, {end, 0}});
}

// Call it once for a body: it raises the hip by the seat and appends the motions, so a second call
// would do both again.
void addMoves(SkeletonData& body, const Look& look, int unit) {
    body.bones[Hip].rest[SkeletonData::Y] += seatOf(look);
    const Style& style = styleOf(look.arm);
    for (auto& beat : beatsOf(unit)) {
        SkeletonData::Motion motion{beat.motion, float(beat.frames) / Fps, {}};
        // The last argument tells heroes from soldiers: units from 1 to 499 are soldiers, and 0,
        // which stands for no unit, counts as a hero.
        Moments moments = motionOf(style, beat, look, unit >= 500 || !unit);
        for (auto& steer : steers) {
            std::vector<SkeletonData::Key> keys;
            bool moves = false;
            for (auto& moment : moments) {
                // First and last moments are not delayed, so that cloth and head close the round
                // with the body. In between the delay stops half a frame before the end: a cape at
                // frame 39 of 40 comes at 39.5 and not at 41.5.
                float late = moment.frame > 0 && moment.frame < float(beat.frames)
                                 ? std::min(steer.delay, float(beat.frames) - moment.frame - 0.5f)
                                 : 0;
                float time = (moment.frame + std::max(late, 0.f)) / Fps, value = steer.value(moment.stance, look);
                // Keys must rise in time. Delays can bring two together, and fight can begin a
                // wait before the last blow is over: with strikes at 10 and 40 the second wait
                // starts at 6, and what lies up to 13 is dropped here.
                if (!keys.empty() && time <= keys.back().time) continue;
                keys.push_back({time, value});
                moves |= value != 0;
            }
            // A channel that is 0 throughout gets no track.
            if (moves) add(motion, steer.bone, steer.channel, std::move(keys));
        }
        // In the motions named here the second hand lets go and follows its stance. It has to run
        // after the steers, whose tracks it reads and partly replaces.
        if (twoHanded(look.arm) && beat.motion != "weak" && beat.motion != "die" && beat.motion != "pickup" && beat.motion != "win")
            grip(body, motion, look.arm == Arm::Crossbow ? 16 : look.arm == Arm::Flute ? 14 : 24);
        if (look.mount != Mount::None) ride(motion, beat);
        // set up on arrival
        if ((look.arm == Arm::Zither || look.arm == Arm::Drum) && (beat.motion == "run" || beat.motion == "move"))
            add(motion, Machine, SkeletonData::Alpha, {{0, 0}});
        // Without a strike the lever rests at -22, the same angle from which the shot below starts
        // and to which it returns.
        if (look.arm == Arm::Catapult && beat.strikes.empty()) add(motion, Lever, SkeletonData::Angle, {{0, -22}});
        if (beat.motion != "show" && !beat.strikes.empty()) {
            float hit = beat.strikes.front() / Fps;
            if (style.trails) {  // where the blade passes, the air shows it
                std::vector<SkeletonData::Key> seen{{0, 0}};
                // Each strike fades in within two frames and out by 4.5 after it. With strikes at
                // 10 and 16 the first is gone at 14.5, so the second loses its key at 13.8 and
                // starts at 15.4.
                for (int strike : beat.strikes)
                    for (auto [after, alpha] : {std::pair{-2.2f, 0.f}, {-0.6f, 0.95f}, {1.5f, 0.7f}, {4.5f, 0.f}})
                        if (float time = (strike + after) / Fps; time > seen.back().time) seen.push_back({time, alpha});
                add(motion, Trail, SkeletonData::Alpha, std::move(seen));
            }
            if (look.arm == Arm::Bow || look.arm == Arm::Javelin) {  // an arrow is there while he draws, a javelin until he throws
                std::vector<SkeletonData::Key> seen{{0, look.arm == Arm::Javelin ? 1.f : 0.f}};
                for (int strike : beat.strikes) {
                    // The first missile shows 0.8 seconds ahead and later ones 0.12, but not
                    // before the last key. For strikes at 30 and 36 they are there from 0.2 to 1.0
                    // and from 1.08 to 1.2.
                    float release = strike / Fps,
                          again = std::max(release - (strike == beat.strikes.front() ? 0.8f : 0.12f), seen.back().time + 0.01f);
                    // Two strikes in the same frame leave no time between them; the second adds no
                    // keys, as they would run backwards. The 0.001 below makes the missile vanish
                    // at once instead of fading.
                    if (again < release) {
                        seen.push_back({again, 1});
                        seen.push_back({release, 1});
                        seen.push_back({release + 0.001f, 0});
                    }
                }
                // Once the last one is thrown the hand stays empty for 0.3 seconds, then the next
                // javelin appears.
                if (look.arm == Arm::Javelin) {
                    seen.push_back({seen.back().time + 0.3f, 0});
                    seen.push_back({seen.back().time + 0.1f, 1});
                }
                add(motion, Weapon, SkeletonData::Alpha, std::move(seen));
            }
            if (look.arm == Arm::Catapult) {
                // Drawn down slowly, let go within a tenth of a second, then it swings back and
                // settles. The keys are in order for a strike after frame 6, where hit * 0.5 lies
                // before hit - 0.1. The first strike alone is shown.
                add(motion, Lever, SkeletonData::Angle,
                    {{0, -22}, {hit * 0.5f, -42}, {hit - 0.1f, -44}, {hit, 34}, {hit + 0.12f, 20}, {hit + 0.2f, 26}, {hit + 0.6f, -22}});
                // The stone leaves the lever as it flies up and is back once the lever has come
                // down again, at hit + 0.6 in both tracks.
                add(motion, Load, SkeletonData::Alpha, {{0, 1}, {hit, 1}, {hit + 0.001f, 0}, {hit + 0.5f, 0}, {hit + 0.6f, 1}});
            }
            if (look.arm == Arm::Cannon)
                add(motion, Machine, SkeletonData::X, {{0, 0}, {hit - 0.05f, 0}, {hit + 0.05f, 14}, {hit + 0.5f, 0}});
        }
        body.motions.push_back(std::move(motion));
    }
}
