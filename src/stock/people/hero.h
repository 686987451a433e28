// What a hero looks like, and his bust. His figure on the battlefield has the same head.
//
//   Look look = lookOf("2002");                     // an id, a name or a path; any text gives a look
//   drawBust(c, look);
#pragma once
#include "stock/brush/paint.h"

enum class Hat {
    Knot,
    Crown,
    Scarf,
    Scholar,
    Helmet,
    Plumes,
    Loose,
    Flowers,
    Turban,
    Lotus,
    Pearls,
    Wings,
    Lion,
    Horns,
    Feathers,
    Hood,
    Straw,
    Buns,
    Bald,
    Gauze,
    Phoenix,
    Tail,
    Fur,
    Skull,
    Panda,
    Band,
    Locks,
    Crest,
    Cap,
    Throne
};
enum class Beard { None, Thin, Long, Full, Wild, Moustache, Stubble, Forked, Elder };
enum class EyeShape { Keen, Fierce, Slit, Round, Calm, Sly, Gentle, Bright, Smiling, Patch, Glowing };
enum class Brows { Straight, Angry, Thick, Fine, Shaggy, Worried };
enum class Mouth { Firm, Smile, Smirk, Snarl, Laugh, Lips };
enum class Jaw { Oval, Square, Long, Fat, Slim, Lady };
enum class Nose { Straight, Hooked, Broad, Snub };
enum class Mark { None, Scar, Scars, Paint, Wrinkles, Mole, Blush, Tattoo, Jewel };
enum class Dress { Robe, Armour, Leather, Furs, Bare, Gown, Taoist, Emperor };
enum class Arm {
    Sword,
    TwinSwords,
    Sabre,
    Shield,
    Spear,
    SnakeSpear,
    Glaive,
    Halberd,
    TwinHalberds,
    Axe,
    Hammer,
    Mace,
    Staff,
    Fists,
    Daggers,
    Whip,
    Javelin,
    Bow,
    Crossbow,
    Fan,
    RoundFan,
    Scroll,
    Gourd,
    Charm,
    Lantern,
    Zither,
    Flute,
    Horn,
    Drum,
    Catapult,
    Cannon
};
enum class Mount { None, Horse, Elephant, WoodenOx };
enum class Build { Common, Tall, Huge, Small };

struct Look {
    int kingdom = 3;  // 0 Wei, 1 Shu, 2 Wu, 3 none of them
    Hat hat = Hat::Knot;
    Beard beard = Beard::None;
    EyeShape eyes = EyeShape::Keen;
    Brows brows = Brows::Straight;
    Mouth mouth = Mouth::Firm;
    Jaw jaw = Jaw::Oval;
    Nose nose = Nose::Straight;
    Mark mark = Mark::None;
    Dress dress = Dress::Robe;
    Arm arm = Arm::Sword;
    Mount mount = Mount::None;
    Build build = Build::Common;
    bool lady = false, cloak = false;
    bool fashion = false;  // not his everyday clothes
    bool divine = false;   // come back as a god: who else would know him from his earlier self?
    Color skin{}, hair{}, cloth{}, trim{};
    Color coat{};  // of his mount: the same under every fashion
};

Color kingdomColor(int kingdom);
Look lookOf(std::string_view hero);
double topOf(const Look& look);              // how far his hat reaches: -10 is 10 above the box of his head
void drawHead(Canvas& c, const Look& look);  // in a box of 100 x 100, facing left, neck at (50, 72)
void drawBust(Canvas& c, const Look& look);  // the same box, and the body below it down to 160
