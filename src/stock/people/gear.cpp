/*
 * Draws what a figure holds, rides or stands beside, chosen by the arm and mount in its look. The
 * small predicates tell the figure builder which pieces to make, and the draw functions then paint
 * them, so the lists in both must agree. Each drawing works in units around its own joint, with y
 * downwards: a weapon has the fist at (0, 0) and points up to negative y. Later strokes cover
 * earlier ones, so blades come before guards and shafts before tassels. Nothing is kept between
 * calls except what is set on the canvas itself.
 */
#include "gear.h"
#include <cmath>

static constexpr Color Line = rgb(0x241712), Steel = rgb(0xC4CCCE), Wood = rgb(0x7A4A2A), Iron = rgb(0x6E747A);

// Must name the same arms as the cases in drawOffhand(). An arm missing here gets no piece at all,
// and one missing there gets a blank picture.
bool hasOffhand(Arm arm) {
    return arm == Arm::TwinSwords || arm == Arm::TwinHalberds || arm == Arm::Daggers || arm == Arm::Shield || arm == Arm::Bow ||
           arm == Arm::Fists || arm == Arm::Drum;
}
// Must match the cases of drawMachine(). Apart from the drum, these arms also get no weapon piece
// in the hand.
bool hasMachine(Arm arm) { return arm == Arm::Drum || arm == Arm::Catapult || arm == Arm::Cannon || arm == Arm::Zither; }
// No arm stands both here and in hasOffhand(), so a second hand on the shaft never has a piece of
// its own to hold.
bool twoHanded(Arm arm) {
    return arm == Arm::Spear || arm == Arm::SnakeSpear || arm == Arm::Glaive || arm == Arm::Halberd || arm == Arm::Axe ||
           arm == Arm::Hammer || arm == Arm::Crossbow || arm == Arm::Flute;
}

// The outline is stroked first and the fill then hides its inner half, so 1.7 of the 3.4 remains
// outside the shape. The canvas is returned so that callers can add details in the same chain.
static Canvas& solid(Canvas& c, std::string_view path, Color color) {
    return c.shape(path).line(Line, 3.4).fill(light(color, 0.25), dark(color, 0.25));
}

// For long weapons. The path runs through the origin, where the hand is, so the part below y 0
// sticks out under the fist.
static void shaft(Canvas& c, const Look& l, std::string_view path, Color color = Wood) {
    solid(c, path, color);
    // A wrapping in the hero's colour where the hand grips, slightly wider than the shaft so that
    // it hides the wood.
    c.shape("M-2.6 -8 L2.6 -8 L2.6 8 L-2.6 8 Z").fill(l.cloth);
}

// Built from the blade down: the blade ends at -8, and the guard from about -9 to -4 covers that
// end, then the grip runs to 13 through the fist.
static void sword(Canvas& c, const Look& l) {
    solid(c, "M-4 -8 L-5.5 -60 L0 -72 L5.5 -60 L4 -8 Z", Steel);
    c.shape("M0 -62 L0 -10").line(fade(Chalk, 0.9), 1.4);
    solid(c, "M-11 -9 Q0 -5 11 -9 L10 -4 Q0 0 -10 -4 Z", l.trim);
    solid(c, "M-2.6 -4 L2.6 -4 L2.6 13 L-2.6 13 Z", l.cloth);
    c.shape("M0 13 Q-3 20 1 26 Q4 20 2 13 Z").fill(Cinnabar);
}

static void sabre(Canvas& c, const Look& l) {
    solid(c, "M-3.4 -8 Q-6 -36 -13 -58 Q-12 -68 -4 -74 Q8 -48 5 -8 Z", Steel);
    c.shape("M-3 -66 Q4 -40 2 -12").line(fade(Chalk, 0.9), 1.6).shape("M-9 -56 Q-5 -34 -2 -12").line(fade(Line, 0.35), 1);
    solid(c, "M-9 -9 L9 -9 L8 -4 L-8 -4 Z", l.trim);
    solid(c, "M-2.6 -4 L2.6 -4 L2.6 12 L-2.6 12 Z", l.cloth);
    // Two strokes and no fill leave an open ring: the dark line is 3.4 wide and the trim 1.8, so
    // 0.8 of dark shows on either side.
    c.circle(0, 16, 4).line(Line, 3.4).line(l.trim, 1.8);
}

static void dagger(Canvas& c, const Look& l) {
    solid(c, "M-3.4 -6 Q-6 -26 0 -42 Q6 -26 3.4 -6 Z", Steel);
    c.shape("M0 -36 L0 -8").line(fade(Chalk, 0.9), 1.2);
    solid(c, "M-7 -7 L7 -7 L6 -3 L-6 -3 Z", l.trim);
    solid(c, "M-2.4 -3 L2.4 -3 L2.4 10 L-2.4 10 Z", l.cloth);
}

// Serves both hands unchanged, so the crescent is on the same side in each.
static void shortHalberd(Canvas& c, const Look& l) {
    solid(c, "M-2 22 L2 22 L2 -50 L-2 -50 Z", Wood);
    solid(c, "M-2.6 -48 L-5 -58 L0 -72 L5 -58 L2.6 -48 Z", Steel);
    solid(c, "M2 -50 Q14 -48 14 -60 Q24 -46 14 -34 Q8 -34 2 -38 Z", Steel);
    // Gold trim is swapped for red here; any other trim colour is used as it is.
    c.shape("M-3 -48 L3 -48 L6 -38 L0 -34 L-6 -38 Z").fill(l.trim == Gold ? Cinnabar : l.trim).line(Line, 0.8);
}

// The tassel that hides the joint between blade and shaft, so it is drawn last. The default fits
// the spear, whose blade starts at -72. Other weapons pass a path moved to their own joint: the
// snake spear's starts at -66, which is the same shape 6 lower.
static void head(Canvas& c, std::string_view tassel = "M-3 -72 L3 -72 L9 -56 L3 -60 L0 -52 L-3 -60 L-9 -56 Z") {
    solid(c, tassel, Cinnabar);
}

// Paints the piece in the near hand, and for fists and drumsticks the other hand too. Every case
// returns by itself and there is no default, so a compiler that checks switches over enums can
// point out an arm that was added but not drawn.
void drawGear(Canvas& c, const Look& l) {
    switch (l.arm) {
    case Arm::Sword:
    case Arm::TwinSwords: return sword(c, l);
    case Arm::Sabre:
    // Only the blade; the shield belongs to the other hand and comes from drawOffhand().
    case Arm::Shield: return sabre(c, l);
    case Arm::Spear:
        shaft(c, l, "M-2 60 L2 60 L2 -74 L-2 -74 Z");
        solid(c, "M-2.6 -72 L-7 -86 L0 -108 L7 -86 L2.6 -72 Z", Steel).shape("M0 -100 L0 -76").line(fade(Chalk, 0.9), 1.3);
        return head(c);
    case Arm::SnakeSpear:
        shaft(c, l, "M-2 60 L2 60 L2 -66 L-2 -66 Z", rgb(0x3A2C26));
        solid(c, "M-3 -64 Q-10 -72 -3 -79 Q3 -86 -4 -93 Q-8 -99 -6 -110 L0 -102 L6 -110 Q8 -100 3 -94 Q-2 -87 5 -79 Q10 -72 3 -64 Z",
              Steel);
        return head(c, "M-3 -66 L3 -66 L9 -50 L3 -54 L0 -46 L-3 -54 L-9 -50 Z");
    case Arm::Glaive:
        // The shafts of glaive and halberd are tinted with the hero's cloth, unlike the plain wood
        // of the spear.
        shaft(c, l, "M-2 62 L2 62 L2 -62 L-2 -62 Z", mix(Wood, l.cloth, 0.35));
        solid(c, "M-3 -54 Q-15 -66 -19 -84 Q-20 -103 -4 -113 Q-6 -100 3 -94 L15 -99 L9 -84 Q10 -68 4 -54 Z", Steel);
        c.shape("M-15 -84 Q-15 -98 -7 -106").line(fade(Chalk, 0.95), 1.8).shape("M3 -92 Q5 -76 0 -62").line(fade(Line, 0.4), 1);
        solid(c, "M-5 -62 Q0 -68 6 -62 L5 -54 L-4 -54 Z", l.trim);
        return head(c, "M-3 -54 L3 -54 L8 -40 L3 -44 L0 -36 L-3 -44 L-8 -40 Z");
    case Arm::Halberd:
        shaft(c, l, "M-2 62 L2 62 L2 -70 L-2 -70 Z", mix(Wood, l.cloth, 0.35));
        solid(c, "M-3 -70 L-6 -86 L0 -110 L6 -86 L3 -70 Z", Steel).shape("M0 -102 L0 -74").line(fade(Chalk, 0.9), 1.3);
        solid(c, "M-3 -74 Q-12 -76 -14 -92 Q-28 -78 -20 -64 Q-12 -56 -3 -62 Z", Steel);
        solid(c, "M3 -74 Q10 -76 12 -86 Q20 -76 14 -66 Q9 -60 3 -62 Z", Steel);
        return head(c, "M-3 -62 L3 -62 L8 -46 L3 -50 L0 -42 L-3 -50 L-8 -46 Z");
    case Arm::TwinHalberds: return shortHalberd(c, l);
    case Arm::Axe:
        shaft(c, l, "M-2.4 44 L2.4 44 L2.4 -66 L-2.4 -66 Z");
        solid(c, "M-2 -66 Q-18 -62 -34 -76 Q-42 -50 -30 -30 Q-16 -42 -2 -40 Z", Steel)
            .shape("M-33 -70 Q-38 -50 -29 -35")
            .line(fade(Chalk, 0.95), 2);
        solid(c, "M2 -60 L15 -55 L2 -48 Z", Steel);
        return;
    case Arm::Hammer:
        shaft(c, l, "M-2.6 40 L2.6 40 L2.6 -46 L-2.6 -46 Z");
        solid(c, "M-14 -84 Q0 -92 14 -84 Q22 -66 14 -48 Q0 -40 -14 -48 Q-22 -66 -14 -84 Z", Iron);
        c.shape("M-6 -87 Q-10 -66 -6 -45 M6 -87 Q10 -66 6 -45 M-17 -66 Q0 -60 17 -66")
            .line(fade(Line, 0.7), 1.6)
            .shape("M-11 -78 Q-14 -70 -13 -62")
            .line(fade(Chalk, 0.6), 2);
        return;
    case Arm::Mace:
        solid(c, "M-3.4 -6 L-4.4 -64 L0 -70 L4.4 -64 L3.4 -6 Z", Iron);
        // Each turn draws one rib at the origin and then moves the origin up by 10, so the six
        // ribs lie at 0, -10 and so on to -50.
        for (int i = 0; i < 6; i++) {
            solid(c, "M-5.6 -3 L5.6 -3 L5.6 3 L-5.6 3 Z", Iron);
            cairo_translate(c.cr, 0, -10);
        }
        // Takes back the six moves of 10, so that guard and grip land at the hand again. Change
        // this number with the count or the step of the loop.
        cairo_translate(c.cr, 0, 60);
        solid(c, "M-8 -9 L8 -9 L7 -4 L-7 -4 Z", l.trim);
        solid(c, "M-2.6 -4 L2.6 -4 L2.6 13 L-2.6 13 Z", l.cloth);
        return;
    case Arm::Staff:
        shaft(c, l, "M-2.4 58 L2 58 L2.6 0 L1.4 -60 L-3 -60 L-2 0 Z");
        // The ringed head replaces the wooden crook, so this branch has to return before the crook
        // is drawn.
        if (l.hat == Hat::Bald) {  // a monk's, with rings
            c.circle(0, -74, 13)
                .line(Line, 6)
                .line(Gold, 3)
                .circle(-10, -64, 4)
                .line(Line, 3)
                .line(Gold, 1.6)
                .circle(10, -64, 4)
                .line(Line, 3)
                .line(Gold, 1.6);
            return;
        }
        solid(c, "M-3 -58 Q-16 -62 -15 -76 Q-12 -90 2 -90 Q15 -88 14 -74 Q10 -66 4 -70 Q8 -80 0 -81 Q-7 -80 -6 -72 Q-4 -64 3 -58 Z", Wood);
        // As gold trim would make a gold stone, jade is taken in that case.
        c.circle(1, -74, 4.4).fill(l.trim == Gold ? Jade : l.trim).line(Line, 1.2);
        return;
    case Arm::Fists:
        // A panda's fists take the dark colour of his sleeves instead of iron.
        solid(c, "M-9 -6 Q0 -12 9 -6 Q12 4 7 11 Q0 14 -8 10 Q-12 2 -9 -6 Z", l.hat == Hat::Panda ? rgb(0x3A3532) : Iron)
            .shape("M-8 -1 L9 -1 M-8 5 L8 5")
            .line(fade(Line, 0.7), 1.3);
        return;
    case Arm::Daggers: return dagger(c, l);
    case Arm::Whip:
        c.shape("M0 -6 Q-4 -40 -22 -52 Q-40 -60 -34 -82 Q-28 -98 -8 -96")
            .line(Line, 5.6)
            .line(Wood, 3)
            .shape("M-8 -96 L2 -98")
            .line(Line, 4)
            .line(Cinnabar, 2);
        solid(c, "M-3 -8 L3 -8 L3 13 L-3 13 Z", l.cloth);
        return;
    case Arm::Javelin:
        solid(c, "M-1.8 44 L1.8 44 L1.8 -52 L-1.8 -52 Z", Wood);
        solid(c, "M-2 -50 L-6 -62 L0 -82 L6 -62 L2 -50 Z", Steel);
        return head(c, "M-2 -50 L2 -50 L6 -40 L0 -36 L-6 -40 Z");
    case Arm::Bow:  // an arrow; the other hand has the bow
        c.shape("M0 6 L0 -46")
            .line(Line, 4)
            .line(Wood, 2)
            .shape("M-4 -46 L0 -58 L4 -46 Z")
            .fill(Steel)
            .line(Line, 1.2)
            .shape("M-4 8 L0 -4 L4 8 L0 4 Z")
            .fill(Chalk)
            .line(Line, 0.9);
        return;
    case Arm::Crossbow:
        solid(c, "M-3.4 24 L3.4 24 L3 -40 L-3 -40 Z", Wood);
        solid(c, "M-30 -20 Q-18 -40 0 -38 Q18 -40 30 -20 Q16 -32 0 -30 Q-16 -32 -30 -20 Z", Iron);
        // The string goes from one tip of the bow back to y -8 and out to the other tip, and the
        // bolt is laid over it.
        c.shape("M-29 -21 L0 -8 L29 -21").line(Chalk, 1.2).shape("M0 -6 L0 -46").line(Line, 3.4).line(Steel, 1.6);
        return;
    case Arm::Fan:
        solid(c, "M0 -4 Q-24 -12 -26 -36 Q-16 -38 -14 -46 Q-4 -44 0 -52 Q4 -44 14 -46 Q16 -38 26 -36 Q24 -12 0 -4 Z",
              l.hat == Hat::Scholar && l.eyes == EyeShape::Sly ? rgb(0x4A4650) : Chalk);
        c.shape("M0 -8 L-17 -34 M0 -8 L-8 -42 M0 -8 L0 -46 M0 -8 L8 -42 M0 -8 L17 -34").line(fade(Line, 0.5), 1.2);
        solid(c, "M-2 -10 L2 -10 L2 12 L-2 12 Z", l.trim);
        return;
    case Arm::RoundFan:
        solid(c, "M-2 -8 L2 -8 L2 14 L-2 14 Z", l.trim);
        // Painted after the handle, whose upper end from -8 upwards is at the rim of the disc.
        c.circle(0, -28, 19).line(Line, 3.4).fill(light(mix(l.cloth, Chalk, 0.6), 0.3), mix(l.cloth, Chalk, 0.5)).line(l.trim, 1.8);
        c.shape("M-10 -20 Q-2 -30 8 -36 M-2 -28 L-6 -36 M2 -32 L8 -28")
            .line(fade(Line, 0.6), 1.1)
            .circle(9, -37, 3)
            .fill(Cinnabar)
            .circle(-6, -37, 2.4)
            .fill(Cinnabar)
            .circle(9, -27, 2)
            .fill(Cinnabar);
        return;
    case Arm::Scroll:
        solid(c, "M-9 -34 L15 -34 L15 6 L-9 6 Z", rgb(0xC9A866))
            .shape("M-4 -34 L-4 6 M1 -34 L1 6 M6 -34 L6 6 M11 -34 L11 6")
            .line(fade(Line, 0.6), 1)
            .shape("M-9 -24 L15 -24 M-9 -4 L15 -4")
            .line(Cinnabar, 1.6);
        return;
    case Arm::Gourd:
        solid(
            c,
            "M-3 -40 L3 -40 Q2 -34 7 -30 Q10 -22 4 -18 Q15 -10 12 2 Q6 12 0 12 Q-6 12 -12 2 Q-15 -10 -4 -18 Q-10 -22 -7 -30 Q-2 -34 -3 -40 Z",
            rgb(0xB06A34));
        c.shape("M-6 -19 Q0 -15 6 -19").line(Cinnabar, 3).shape("M-8 -4 Q-8 -10 -3 -13").line(fade(Chalk, 0.7), 1.8);
        return;
    case Arm::Charm:
        solid(c, "M-8 -40 L8 -42 L9 -2 L-7 0 Z", rgb(0xE6B94E))
            .shape("M-3 -36 L4 -36 M0 -38 L0 -26 M-4 -28 Q0 -22 4 -27 Q0 -18 -3 -16 L4 -15 M0 -12 L1 -5")
            .line(Lacquer, 1.7);
        return;
    case Arm::Lantern:
        shaft(c, l, "M-1.8 30 L1.8 30 L1.8 -70 L-1.8 -70 Z");
        c.shape("M0 -70 Q-12 -78 -22 -70 L-22 -60").line(Line, 2);
        // The glow lies under the lantern, so the body stays crisp. Circle and glow share centre
        // and radius, so the light has faded to nothing at the edge and no rim shows.
        c.circle(-22, -42, 34).glow(fade(rgb(0xFFC24A), 0.5), fade(rgb(0xFFC24A), 0), -22, -42, 34);
        solid(c, "M-34 -54 Q-22 -64 -10 -54 L-13 -30 L-31 -30 Z", rgb(0xF0B24A))
            .shape("M-28 -56 L-27 -31 M-22 -58 L-22 -31 M-16 -56 L-17 -31")
            .line(fade(Lacquer, 0.7), 1)
            .shape("M-31 -30 L-13 -30")
            .line(Lacquer, 2.6);
        return;
    case Arm::Flute:
        solid(c, "M-2.2 26 L2.2 26 L2.2 -44 L-2.2 -44 Z", rgb(0x6E9A5A));
        // Five holes from -34 to -34 + 4 * 9 = 2, all within the tube, which runs from -44 to 26.
        for (int i = 0; i < 5; i++) c.circle(0, -34 + i * 9, 1.1).fill(Line);
        c.shape("M0 26 Q-4 36 1 44 Q5 36 2 26 Z").fill(Cinnabar);
        return;
    case Arm::Horn:
        solid(c, "M-3 12 Q-8 -14 -20 -30 Q-26 -40 -20 -52 Q-4 -46 4 -26 Q8 -8 4 12 Z", light(Silk, 0.2))
            .shape("M-16 -30 Q-8 -36 0 -34 M-7 -8 Q0 -12 6 -10")
            .line(l.trim, 3);
        return;
    case Arm::Drum:
        solid(c, "M-2 8 L2 8 L2 -26 L-2 -26 Z", Wood);
        // The knob is centred near the top of the stick at -26 and covers its end. With the
        // outline it reaches up to about -35, inside the small box a drummer's weapon has.
        solid(c, "O0 -28 5", Cinnabar);
        return;
    // Their whole drawing is in drawMachine(), and nothing is held in the hand.
    case Arm::Zither:
    case Arm::Catapult:
    case Arm::Cannon: return;
    }
}

// Paints the piece for the far hand in the same coordinates as drawGear(), with the grip at the
// origin.
void drawOffhand(Canvas& c, const Look& l) {
    switch (l.arm) {
    case Arm::TwinSwords: return sword(c, l);
    case Arm::TwinHalberds: return shortHalberd(c, l);
    case Arm::Daggers: return dagger(c, l);
    // Both hands hold the same thing, so the picture for the near hand is used again.
    case Arm::Fists:
    case Arm::Drum: return drawGear(c, l);
    case Arm::Shield: {
        Color face = mix(l.cloth, Lacquer, 0.5);
        // The trim line is drawn after the fill on the same path: it is 3 wide against 3.6 for the
        // dark one, so a thin dark edge of 0.3 stays outside the rim.
        c.shape("M0 -34 Q20 -30 22 -8 Q20 18 0 28 Q-20 18 -22 -8 Q-20 -30 0 -34 Z")
            .line(Line, 3.6)
            .fill(light(face, 0.15), dark(face, 0.3))
            .line(l.trim, 3);
        c.circle(0, -3, 9)
            .fill(light(l.trim, 0.3), dark(l.trim, 0.3))
            .line(Line, 1.4)
            .shape("M-12 -20 L-6 -12 M12 -20 L6 -12 M-12 12 L-6 5 M12 12 L6 5")
            .line(l.trim, 2);
        return;
    }
    // Held at its middle, with the belly to the left, the way the figure faces. The arrow is a
    // piece of its own in the other hand.
    case Arm::Bow:
        solid(c, "M10 -48 Q-14 -30 -10 0 Q-14 30 10 48 L8 42 Q-7 26 -4 0 Q-7 -26 8 -42 Z", rgb(0x8A4A26));
        c.shape("M9 -46 L9 46").line(Line, 2).line(Chalk, 1.1).shape("M-10 -5 L-4 -5 L-4 5 L-10 5 Z").fill(l.trim);
        return;
    default: return;
    }
}

// The radius has to stay above about 11.4, as the spokes have a fixed size: the diagonal ones
// reach 8 * 1.41 = 11.3 from the hub.
static void wheel(Canvas& c, double x, double r) {
    // Lifts the hub by the radius so that the rim rests on y 0: a wheel of 12 has its hub at -12.
    auto place = c.at(x, -r);
    c.circle(0, 0, r)
        .fill(dark(Wood, 0.2))
        .line(Line, 3)
        .circle(0, 0, r * 0.72)
        .line(fade(Line, 0.5), 1.2)
        .shape("M0 -11 L0 11 M-11 0 L11 0 M-8 -8 L8 8 M8 -8 L-8 8")
        .line(Line, 1.5)
        .circle(0, 0, 3.4)
        .fill(Gold)
        .line(Line, 1);
}

// The origin is on the ground, level with the feet, so everything stands at negative y.
void drawMachine(Canvas& c, const Look& l) {
    Color wood = rgb(0x8A5A34);
    switch (l.arm) {
    case Arm::Drum: {
        c.shape("M-18 0 L0 -42 L18 0 M-14 -12 L14 -12").line(Line, 7).line(wood, 4);
        // The drum is drawn in coordinates of its own. The shift takes its middle line at x 44 to
        // 0 and its top at y 122 to -70, on the stand drawn before.
        auto place = c.at(-44, -192);
        c.shape("M18 122 Q44 112 70 122 Q80 142 70 164 Q44 174 18 164 Q8 142 18 122 Z").line(Line, 4).fill(light(Cinnabar, 0.1), Lacquer);
        c.oval(44, 122, 26, 8).fill(Parchment).line(Line, 1.6);
        // The studs follow the bulge of the drum: the outer ones sit at 135 - 3 = 132 and the
        // middle one at 135.
        for (int i = 0; i < 5; i++) c.circle(22 + i * 11, 135 + std::abs(i - 2) * -1.5, 2).fill(Gold);
        return;
    }
    case Arm::Catapult:
        // The frame only; the throwing arm and the stone are pieces of their own, because they
        // move on their own joints.
        c.shape("M-38 -14 L42 -14 M-24 -14 L0 -64 L26 -14 M0 -64 L0 -14").line(Line, 10).line(wood, 6.5);
        wheel(c, -26, 12);
        wheel(c, 30, 12);
        return;
    case Arm::Cannon:  // a crossbow on wheels
        c.shape("M-36 -18 L40 -14 M-6 -18 L-2 -44").line(Line, 10).line(wood, 6.5);
        solid(c, "M-52 -58 L36 -42 L36 -34 L-52 -48 Z", wood);
        solid(c, "M-34 -84 Q-48 -60 -44 -50 Q-46 -32 -28 -14 Q-38 -34 -37 -50 Q-40 -66 -34 -84 Z", Iron);
        // One path for the string, from the upper tip of the bow back to (4, -47) and on to the
        // lower tip; the bolt is laid over it.
        c.shape("M-33 -82 L4 -47 L-28 -16")
            .line(Line, 2.4)
            .line(Chalk, 1.2)
            .shape("M2 -47 L-58 -57")
            .line(Line, 4)
            .line(Steel, 2)
            .shape("M-58 -62 L-70 -59 L-59 -53 Z")
            .fill(Steel)
            .line(Line, 1.2);
        wheel(c, -16, 13);
        wheel(c, 26, 13);
        return;
    case Arm::Zither: {
        // The tilt holds for the legs as well as for the board.
        auto place = c.at(0, -58, 1, 0.12);
        solid(c, "M-44 -5 Q-48 0 -42 5 L42 6 Q46 0 42 -5 Z", rgb(0x6A3A28))
            .shape("M-40 -2 L40 -2 M-40 0.6 L40 0.8 M-40 3 L40 3.4")
            .line(fade(Chalk, 0.8), 0.8);
        for (int i = 0; i < 6; i++) c.circle(-32 + i * 10, -3.4, 1).fill(Gold);
        // The tilt lowers the right end, so the legs there are drawn shorter, to 51 and 52 instead
        // of 56 and 57, and all four end near the ground.
        c.shape("M-30 6 L-36 56 M-22 6 L-18 57 M26 6 L22 52 M33 6 L38 51").line(Line, 5).line(rgb(0x6A3A28), 2.6);
        return;
    }
    default: return;
    }
}

// Paints the streak of a blow in pale, partly clear colours. The shape follows the way the weapon
// is used: a straight thrust for the two spears, a curved sweep for everything else.
void drawTrail(Canvas& c, const Look& l) {
    Color edge = mix(l.trim, Chalk, 0.6);
    if (l.arm == Arm::Spear || l.arm == Arm::SnakeSpear) {
        // Reaches to -150, close to the left edge at -154 of the box the figure gives it.
        c.shape("M10 4 Q-60 -6 -150 0 Q-60 8 10 14 Z")
            .fill(fade(Chalk, 0.95))
            .line(fade(edge, 0.8), 1.6)
            .shape("M0 -12 Q-50 -14 -112 -8 M4 26 Q-50 24 -100 16")
            .line(fade(edge, 0.8), 2.2);
        return;
    }
    // Enlarges the sweep for longer weapons. At 1.4 its highest point goes from -86 to about -120
    // and its lowest stays within 66 * 1.4 = 92, which just fits the box from -126 to 100. A
    // larger factor needs a larger box.
    double reach = l.arm == Arm::Glaive || l.arm == Arm::Halberd ? 1.4 : l.arm == Arm::Daggers ? 0.85 : 1.05;
    auto place = c.at(0, 0, reach);
    c.shape("M14 -86 Q-70 -78 -84 -6 Q-84 40 -50 66 Q-70 34 -66 -2 Q-54 -56 14 -86 Z").fill(fade(Chalk, 0.95)).line(fade(edge, 0.8), 2);
    c.shape("M-2 -76 Q-58 -58 -68 -2 Q-68 26 -58 48")
        .line(fade(edge, 0.7), 2.4)
        .shape("M-20 -64 Q-54 -40 -58 0")
        .line(fade(Chalk, 0.5), 1.6);
}

// Draws body, neck and head, then the blanket over the back. Legs and tail are separate pieces.
// Any mount that is neither elephant nor wooden ox is drawn as a horse, so the caller has to leave
// out figures without a mount.
void drawSteed(Canvas& c, const Look& l) {
    Color coat = l.coat, mane = dark(coat, 0.6);
    // Drawn around the origin; each branch first moves the canvas so that it lands on that
    // animal's back.
    auto blanket = [&] {
        c.shape("M-22 -30 Q0 -24 24 -30 L28 -2 Q0 10 -20 -2 Z")
            .fill(light(l.cloth, 0.1), dark(l.cloth, 0.3))
            .line(Line, 1.6)
            .shape("M-19 -5 Q2 6 27 -5")
            .line(l.trim, 2.4);
    };
    if (l.mount == Mount::Elephant) {
        c.shape(
             "M-60 -2 Q-70 -40 -44 -46 Q-30 -50 -20 -40 Q20 -52 56 -34 Q74 -18 70 14 Q64 30 40 28 Q0 38 -30 26 Q-44 26 -52 16 Q-56 24 -58 38 Q-58 48 -68 48 L-74 44 Q-68 42 -68 32 Q-70 12 -60 -2 Z")
            .line(Line, 3.4)
            .fill(light(coat, 0.14), dark(coat, 0.22));
        c.shape("M-62 16 L-54 18 M-64 25 L-57 27 M-64 34 L-58 36").line(fade(Line, 0.5), 1.1);
        // The ear comes after the body, as a shape of its own, to stand out from the flank.
        c.shape("M-38 -38 Q-12 -36 -12 -8 Q-18 12 -33 5 Q-44 -14 -38 -38 Z").fill(light(coat, 0.05), dark(coat, 0.3)).line(Line, 1.8);
        c.shape("M-52 8 Q-64 26 -84 22 Q-74 34 -46 18 Z")
            .fill(Chalk, Silk)
            .line(Line, 1.6)
            .circle(-53, -16, 2.4)
            .fill(Line)
            .shape("M-58 -22 Q-53 -24 -48 -20")
            .line(Line, 1.4);
        // The wider back needs a blanket a quarter larger. The local must live until blanket() has
        // run, and it does, since locals end only after the return expression is evaluated.
        auto place = c.at(8, -14, 1.25);
        return blanket();
    }
    if (l.mount == Mount::WoodenOx) {
        solid(c, "M-50 -34 L48 -32 Q58 -10 50 12 L-40 14 Q-56 -8 -50 -34 Z", coat)
            .shape("M-50 -20 L53 -18 M-52 -4 L55 -2 M-22 -33 L-20 13 M14 -32 L16 13")
            .line(fade(Line, 0.55), 1.3);
        solid(c, "M-52 -40 L-78 -46 L-98 -24 L-92 -12 L-70 -10 L-46 -14 Z", coat)
            .shape("M-90 -17 L-72 -16")
            .line(Line, 1.6)
            .circle(-76, -30, 3)
            .fill(Cinnabar)
            .line(Line, 1.2);
        solid(c, "M-74 -45 Q-92 -54 -90 -68 Q-78 -58 -66 -48 Z M-62 -44 Q-54 -60 -42 -62 Q-44 -50 -54 -40 Z", Silk);
        for (double x : {-44.0, -16.0, 20.0, 46.0}) c.circle(x, -26, 1.8).fill(Line);
        auto seat = c.at(0, -4);
        return blanket();
    }
    // The horse is drawn in the coordinates of the figure's box, where the steed turns at (110,
    // 150).
    auto place = c.at(-110, -150);
    c.shape(
        "M62 140 Q58 118 52 102 Q36 112 24 108 Q16 102 24 94 L44 74 L46 62 L54 70 L60 62 L62 74 Q76 84 84 112 Q118 122 150 118 Q164 124 162 148 Q156 166 134 162 Q100 170 78 164 Q64 158 62 140 Z");
    c.line(Line, 3.4).fill(light(coat, 0.14), dark(coat, 0.22));
    c.shape("M58 64 L62 74 Q76 84 84 112 Q78 108 70 96 Q66 84 54 74 Z").fill(mane);
    c.circle(42, 86, 2.4).fill(Line).shape("M28 98 L32 102").line(Line, 1.6);
    c.shape("M34 84 L44 104 M52 76 Q50 92 36 96 M44 104 Q70 124 92 122").line(l.trim, 2.2);
    // Comes on top of the shift above: -110 + 110 and -150 + 146 leave (0, -4), the same place the
    // wooden ox uses.
    auto back = c.at(110, 146);
    blanket();
}

// Hangs from its joint at the origin. Horse and wooden ox share one shape, darkened as much as the
// horse's mane so that the two match.
void drawTail(Canvas& c, const Look& l) {
    if (l.mount == Mount::Elephant) c.shape("M-2 0 Q8 14 4 34").line(Line, 6).line(dark(l.coat, 0.2), 3);
    else c.shape("M0 0 Q24 -4 26 40 Q14 32 6 18 Z").line(Line, 3).fill(dark(l.coat, 0.6));
}

// Draws a whole leg down from its joint, or a wheel for the wooden ox. The far legs are darkened
// much more, 0.45 against 0.1, to set them behind the body.
void drawHoof(Canvas& c, const Look& l, bool near) {
    Color coat = dark(l.coat, near ? 0.1 : 0.45);
    // Flat ends stop the outline exactly at y 0, where rounded ones would bulge up over the flank.
    cairo_set_line_cap(c.cr, CAIRO_LINE_CAP_BUTT);  // it grows out of the body
    if (l.mount == Mount::Elephant) {
        // The path is left open at the top, so no line crosses the joint. Half of the 6 wide
        // outline brings the foot from 42 down to 45, level with the base of the horse's hoof.
        c.shape("M-13 0 L-13 42 L11 42 L13 0").line(Line, 6).fill(coat, dark(coat, 0.2));
        for (double x : {-7.0, 0.0, 7.0}) c.oval(x, 40, 2.8, 2.4).fill(Silk);
        return;
    }
    if (l.mount == Mount::WoodenOx) {
        c.shape("M-6 0 L-6 30 L6 30 L6 0").line(Line, 4.4).fill(coat);
        // Moves the ground line to y 45, so the wheel of radius 14 has its hub at 31, just under
        // the end of the strut.
        auto ground = c.at(0, 45);
        return wheel(c, 0, 14);
    }
    c.shape("M-9 0 L-5 20 L-6 38 L6 38 L5 20 L9 0").line(Line, 4.4).fill(coat);
    // The hoof covers the lower end of the leg at 38. With its outline it ends at 46, and 148 + 46
    // = 194 is the height of the rider's feet in the figure's box.
    c.shape("M-7 38 L7 38 L8 45 L-9 45 Z").line(Line, 2).fill(rgb(0x2A201C));
}
