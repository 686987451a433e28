// What a picture's path says, and the painters that read it. art.cpp chooses the painter.
#pragma once
#include "paint.h"

namespace painters {

enum class State { Normal, Pressed, Grey, Chosen };
struct Name {
    std::string_view path, stem;  // the whole path without "ui/"; its last part without the ending
    std::string words;            // as wordsOf gives them
    uint32_t seed;
    int width, height, number;  // the last number in the stem, 0 without one
    State state;
    bool has(std::string_view word) const { return path.find(word) != path.npos; }
    std::string_view field(int index) const;  // of a stem like "blue-diamond-二", from 0; "" beyond the last
};

struct Tint {
    std::string_view word;
    Color color;
};
Color pick(const Name& n, std::initializer_list<Tint> tints, Color otherwise);  // of the first word in the stem

using Painter = void (*)(Canvas&, const Name&);

// plates.cpp: what is touched, read or filled
void button(Canvas&, const Name&);
void pointedButton(Canvas&, const Name&);
void wordButton(Canvas&, const Name&);  // its caption comes from its name
void signButton(Canvas&, const Name&);  // btn_close, btn_plus, btn_minus, btn_back, btn_rule, btn_pause ...
void iconButton(Canvas&, const Name&);  // a round plate with a sign: auto, speed, sound
void panel(Canvas&, const Name&);
void row(Canvas&, const Name&);
void slip(Canvas&, const Name&);
void field(Canvas&, const Name&);  // for typing
void speech(Canvas&, const Name&);
void pop(Canvas&, const Name&);
void chest(Canvas&, const Name&);
void box(Canvas&, const Name&);
void frame(Canvas&, const Name&);
void socket(Canvas&, const Name&);  // of a gem
void gem(Canvas&, const Name&);
void tab(Canvas&, const Name&);
void filter(Canvas&, const Name&);  // narrows what a tab shows
void readyFrame(Canvas&, const Name&);
void progress(Canvas&, const Name&);
void scrollBar(Canvas&, const Name&);
void dial(Canvas&, const Name&);
void cardGround(Canvas&, const Name&);
void pedestal(Canvas&, const Name&);
void groundMark(Canvas&, const Name&);  // where a hero stands before a fight
void parcel(Canvas&, const Name&);      // gift cards

// marks.cpp: small signs
void digits(Canvas&, const Name&);
void star(Canvas&, const Name&);
void redDot(Canvas&, const Name&);
void glow(Canvas&, const Name&);
void arrow(Canvas&, const Name&);
void tick(Canvas&, const Name&);
void check(Canvas&, const Name&);
void plus(Canvas&, const Name&);
void orb(Canvas&, const Name&);
void line(Canvas&, const Name&);
void shadow(Canvas&, const Name&);
void mask(Canvas&, const Name&);
void stage(Canvas&, const Name&);
void formation(Canvas&, const Name&);
void medal(Canvas&, const Name&);
void badge(Canvas&, const Name&);  // of an office, a rank
void headBorder(Canvas&, const Name&);
void eye(Canvas&, const Name&);
void dice(Canvas&, const Name&);
void thumb(Canvas&, const Name&);
void finger(Canvas&, const Name&);
void blossom(Canvas&, const Name&);  // how close two friends are
void lamp(Canvas&, const Name&);     // the state of a server
void waiting(Canvas&, const Name&);
void cross(Canvas&, const Name&);
void warning(Canvas&, const Name&);
void fog(Canvas&, const Name&);
void gauge(Canvas&, const Name&);
void face(Canvas&, const Name&);  // for chats
void unknown(Canvas&, const Name&);
void nothing(Canvas&, const Name&);

// words.cpp: whatever is written
std::string_view captionOf(const Name& n);
void words(Canvas&, const Name&);
void bubble(Canvas&, const Name&);  // over a head in battle
void title(Canvas&, const Name&);
void banner(Canvas&, const Name&);
void plaque(Canvas&, const Name&);
void numeral(Canvas&, const Name&);
void seal(Canvas&, const Name&);
void grade(Canvas&, const Name&);   // B, A, S
void result(Canvas&, const Name&);  // of a battle
void ribbon(Canvas&, const Name&);  // across a corner: new, discount

// social.cpp
void social(Canvas&, const Name&);

// altar.cpp: the god weapons
void altar(Canvas&, const Name&);
void godSkill(Canvas&, const Name&);
void godStar(Canvas&, const Name&);
void godKind(Canvas&, const Name&);
void redCliff(Canvas&, const Name&);
void fairyCloud(Canvas&, const Name&);
// heroHall.cpp: where heroes are shown
void heroHall(Canvas&, const Name&);
// legion.cpp
void legionGrounds(Canvas&, const Name&);  // its land, its buildings, and the places inside them
void legionBadge(Canvas&, const Name&);
void legionLevel(Canvas&, const Name&);
void legionTech(Canvas&, const Name&);
void envelope(Canvas&, const Name&);

// heights.cpp
void ledge(Canvas&, const Name&);
void blessing(Canvas&, const Name&);  // a buff that is bought for a climb
void trialPlace(Canvas&, const Name&);
// festive.cpp: activities
void festive(Canvas&, const Name&);

// shrines.cpp: the halls of souls and fashions
void soulHall(Canvas&, const Name&);
void fashionHall(Canvas&, const Name&);

// tomb.cpp
void tombPart(Canvas&, const Name&);
// maze.cpp
void maze(Canvas&, const Name&);  // its land, its village and its map
// fair.cpp: the regular activities
void fair(Canvas&, const Name&);
// warLand.cpp
void warLand(Canvas&, const Name&);
void strongpoint(Canvas&, const Name&);

// across.cpp: the wars of all servers
void across(Canvas&, const Name&);

// logo.cpp
void logo(Canvas&, const Name&);

// market.cpp: the tavern, shops, cards, recharges
void market(Canvas&, const Name&);

// home.cpp: the city
void stroke(Canvas&, const Name&);  // of ink, under menus
void roundSeal(Canvas&, const Name&);
void plant(Canvas&, const Name&);
void carried(Canvas&, const Name&);  // by the wind

// views.cpp: pictures that fill a window or a poster
bool isView(const Name& n);
void measureView(Name& n);  // gives it the size in which it comes
Picture view(const Name& n);

// icons.cpp: pictures of something
void portrait(Canvas&, const Name&);
void bust(Canvas&, const Name&);
void danger(Canvas&, const Name&);
void card(Canvas&, const Name&);
void fashion(Canvas&, const Name&);  // as an item
void item(Canvas&, const Name&);
void cloth(Canvas&, const Name&);
void skill(Canvas&, const Name&);
void matter(Canvas&, const Name&);  // a thing on a coloured ground
void symbol(Canvas&, const Name&);
void house(Canvas&, const Name&);
void effect(Canvas&, const Name&);

}
