/*
 * Fills a square cell with an icon, a frame and small marks for an award, a hero, a piece of
 * equipment, a skill or a plain picture. Each refresh method starts from plain, which hides the
 * optional parts, then turns on what its kind needs and binds or clears the touch handlers. A cell
 * can therefore be reused for another kind, but extras such as a number, the compose mark or
 * setShowGetWay must come after the refresh, or it undoes them.
 */
#include "qoItem.h"
#include "client/ui/qoIconHelper.h"
#include "engine/Layout.h"
#include "features/bag/bag.h"
#include "features/bag/qoBagItemHandler.h"
#include "features/bag/qoGetWayHandler.h"
#include "features/equip/equip.h"
#include "features/tips/tips.h"
#include "rules/bag/qoItemTable.h"
#include "rules/common/colors.h"
#include "rules/hero/qoHeroSkillTable.h"
#include "rules/hero/qoHeroTable.h"
#include <algorithm>

static const TextStyle counted{.face = Face::Print, .size = 22, .color = rgb(0xF7F0E0), .outline = 2.5f, .align = 1};
static const TextStyle named{.size = 20, .color = rgb(0xF7F0E0), .outline = 2, .align = 0.5f};
static const TextStyle onPaper{.size = 20, .color = rgb(0x1C1A17), .align = 0.5f};

// Everything stands in a square of 110, whatever the cell's size.
qoItem::qoItem(float size)
    : Button("", size, size), icon(make<Image>("", 94.f, 94.f)), name(make<Label>(named)), stars(make<Stars>()),
      count(make<Label>(counted)), level(make<Label>(TextStyle{.face = Face::Print, .size = 22, .color = rgb(0xFFD978), .outline = 2.5f})),
      rarity(make<Image>("", 44.f, 30.f)), frag(make<Image>("image/common/frag.png", 34.f, 34.f)),
      compose(make<Image>("image/common/compose.png", 40.f, 40.f)) {
    icon->put(55, 55);
    name->anchor = {0.5f, 1};
    name->put(55, -2);
    stars->put(55, 16);
    count->anchor = {1, 0};
    count->put(103, 4);
    level->anchor = {0, 1};
    level->put(9, 107);
    rarity->name = "rarity";
    rarity->put(88, 94);
    frag->put(20, 90);
    compose->put(88, 90);
    auto box = make<Node>(110.f, 110.f);
    box->anchor = {};
    // The parts keep their coordinates in the 110 square and the box alone is scaled: a cell of 55
    // gets 0.5, so the 94 wide icon is drawn 47 wide.
    box->scale = size / 110;
    for (const Ref<Node>& part : std::initializer_list<Ref<Node>>{icon, stars, count, level, name, rarity, frag, compose}) box->add(part);
    // The layout kind at the end finds this box as the first child and rescales it, so nothing may
    // be added to the cell ahead of it.
    add(box);
    zoom = 1;
    plain("image/frame/frame_1.png", "", false);
}

// Takes back what an earlier refresh or fadeOut left behind: marks, grey and alpha. It does not
// touch the handlers, so the caller has to bind or clear them itself.
void qoItem::plain(std::string_view frame, std::string_view shown, bool round) {
    picture = frame;
    icon->show(shown);
    icon->mask(round && !shown.empty() ? "image/frame/mask_frame.jpg" : "");
    icon->grey = AsAbove;
    for (const Ref<Node>& part : std::initializer_list<Ref<Node>>{name, stars, count, level, rarity, frag, compose}) part->visible = false;
    alpha = 1;
}

// A small cell shrinks its picture but not its texts: they stay as legible as the room for them allows.
static void showWithin(Label& label, std::string_view text, float room) {
    constexpr float Smallest = 20;
    label.show(text);
    // The label must already stand in the scaled box, whose scale is read here. With size 20 in a
    // cell of 55 this is 20 / (20 * 0.5) = 2, which undoes the shrinking; in large cells the floor
    // of 1 keeps the style's own size.
    float legible = std::max(1.f, Smallest / (label.style.size * label.parent()->scale));
    // Room is measured in the box's units and wins over legibility: a text 70 wide with room 98
    // gets at most 1.4. The floor of 1 on the width keeps an empty text from dividing by zero.
    label.scale = std::min(legible, room / std::max(label.width, 1.f));
}

// While a finger rests on a cell its tip is there; a list that scrolls takes it away.
void qoItem::bindTip(Function<void()> show) {
    // tapTip is read when the tip is bound, so a change shows only after the next refresh. needTip
    // is read at the touch itself and works at once.
    if (tapTip) {
        down = up = {};
        tap = [this, show] {
            if (needTip) show();
        };
    } else {
        tap = {};
        down = [this, show] {
            if (needTip) show();
        };
        up = [this] {
            if (needTip) hideCommonTip();
        };
    }
}

void qoItem::refreshAward(const Award& award, Shown what) {
    using Type = ECommonAwardType;
    bool hero = award.type == Type::Hero || award.type == Type::HeroFrag,
         piece = award.type == Type::HeroFrag || award.type == Type::EquipFrag;
    // This grade stays for currencies and for ids that have no row in the tables.
    int quality = 5;
    if (hero && qoHeroTable.find(award.id)) quality = qoHeroTable[award.id].quality;
    if (award.type == Type::Item || award.type == Type::EquipFrag)
        if (auto* item = qoItemTable.find(award.id)) quality = item->quality;
    const char* frame =
        award.type == Type::Hero       ? qoColor::getHeroFrameTex(quality)
        : award.type == Type::HeroFrag ? qoColor::getHeroFragFrameTex(quality)
        : award.type == Type::EquipFrag
            ? qoColor::getEquipFragFrameTex(quality)
            : qoColor::getEquipFrameTex(quality);
    auto shown = qoIconHelper::getAwardIconPath(award.type, award.id);
    plain(frame, shown.icon, hero);
    // A fashion item uses the fragment's corner for a mark of its own, though it is not a piece of
    // anything.
    bool fashion = award.type == Type::Item && qoItemTable.getItemType(award.id) == EItemType::Fashion;
    frag->visible = piece || fashion;
    // The picture is set on each refresh because a reused cell may still hold the other mark.
    frag->show(fashion ? "image/frame/frag_fashion.png" : "image/common/frag.png");
    name->visible = what.name;
    showWithin(*name, shown.name, 140);
    // A hero award shows no count even when asked to, and neither does a count of zero or less.
    count->visible = what.count && award.type != Type::Hero && award.count > 0;
    showWithin(*count, std::to_string(award.count), 98);
    if (what.rarity && award.type == Type::Hero && qoHeroTable[award.id].rarity > 0) {
        rarity->visible = true;
        rarity->show("image/pub/pub_rarity" + std::to_string(qoHeroTable[award.id].rarity) + ".png");
    }
    if (what.stars && hero) {
        stars->visible = true;
        // refreshHero may have shrunk the stars of this same cell.
        stars->scale = 1;
        stars->show(qoHeroTable[award.id].star);
    }
    // Type and id are captured by value: the overload that takes a Value passes a temporary Award,
    // which is gone by the time a finger comes down.
    bindTip([type = award.type, id = award.id] { showAwardTip(type, id); });
}

// An empty record is allowed: it gives a frame without a picture and the level 1.
void qoItem::refreshHero(const Value& hero, bool rare) {
    int id = hero["TemplateId"].num();
    plain(qoColor::getHeroFrameTex(std::max(hero["Quality"].num(), 1)),
          hero ? qoIconHelper::getHeroIconPath(id, hero["AvatarId"].num()) : "", true);
    stars->visible = true;
    setItemLevel(hero ? hero["Level"].text() : "1");
    stars->show(hero["Star"].num(), 5, hero["AwakeLevel"].num() >= 1);
    // Seven stars are scaled by 5/7, about 0.71; five or fewer stay at 1.
    stars->scale = 5 / float(std::max(hero["Star"].num(), 5));  // more than five must fit the frame too
    rarity->visible = rare && qoHeroTable[id].rarity > 0;
    // Awakening raises the badge: rarity 3 with awake level 2 shows picture 5. Whether there is a
    // badge at all rests on the table's rarity alone.
    int aptitude = qoHeroTable[id].rarity + hero["AwakeLevel"].num();
    if (rarity->visible) rarity->show("image/pub/pub_rarity" + std::to_string(aptitude) + ".png");
    bindTip([hero] { showHeroTip(hero); });
}

void qoItem::refreshNpc(int hero, int quality, int atLevel) {
    plain(qoColor::getHeroFrameTex(std::max(quality, 1)), hero ? qoIconHelper::getHeroIconPath(hero) : "", true);
    setItemLevel(std::to_string(std::max(atLevel, 1)));
    // There is no tip for these, so the handlers of whatever the cell showed before have to go.
    down = up = tap = {};
}

void qoItem::refreshEquip(const Value& equip, int hero, int subType) {
    int id = equip["TemplateId"].num();
    plain(qoColor::getEquipFrameTex(std::max(equip["Quality"].num(), 1)), id ? qoIconHelper::getItemIconPath(id) : "", false);
    setItemLevel(equip ? equip["Level"].text() : "1");
    bindTip([=] { showEquipTipsWnd(equip, hero, subType); });
}

// A level of zero or less means the skill is not active yet: the icon turns grey and a red text
// takes the place of the level.
void qoItem::refreshSkill(int skill, int atLevel) {
    plain("image/frame/frame_1.png", qoIconHelper::getSkillIconPath(skill), true);
    icon->grey = atLevel > 0 ? AsAbove : Yes;
    name->visible = true;
    showWithin(*name, atLevel > 0 ? "Lv." + std::to_string(atLevel) : "未激活", 140);
    name->color(atLevel > 0 ? named.color : FONT_COLOR_RED);
    bindTip([=] { showSkillTip(skill, atLevel); });
}

void qoItem::refreshOther(std::string_view shown, std::string_view number) {
    plain("image/frame/frame_5.png", shown, shown.ends_with(".jpg"));  // those have a ground of their own
    // plain has hidden the count, so without a number it stays hidden.
    if (!number.empty()) setItemNumber(number);
    down = up = tap = {};
}

void qoItem::setItemNumber(std::string_view text) {
    count->visible = true;
    showWithin(*count, text, 98);
}

void qoItem::setItemLevel(std::string_view text) {
    level->visible = true;
    showWithin(*level, text == "==" ? "??" : text, 98);  // a secret one reads as it does in digits
}

void qoItem::showCompose(bool can) { compose->visible = can; }
void qoItem::setItemCanCompose(int item) { showCompose(kBagItemHandler->getItemCanCompose(item)); }

// Call it after the refresh, since bindTip writes the same handlers. The tap does not ask needTip,
// so it works in a cell whose tips are off.
void qoItem::setShowGetWay(int item, const Award& wanted) {
    down = up = {};
    bool hero = wanted.type == ECommonAwardType::Hero || wanted.type == ECommonAwardType::HeroFrag;
    tap = [=] {
        if (hero) showHeroGetWay(item, wanted);
        else kGetWayHandler->openGetWay(item, wanted);
    };
}

void qoItem::fadeOut(float seconds) {
    // A cell that has already faded starts again from full. The fade begins after 0.9 seconds.
    alpha = 1;
    run().wait(0.9f).fadeTo(0, seconds);
}

static Kind<qoItem> item("item", [](qoItem& cell, const Element& e) {
    // Only the first number of the size counts, as the cell is square.
    float size = e.pair("size", {110, 110}).x;
    cell.resize(size, size);
    cell.children().front()->scale = size / 110;
    cell.tapTip = e["tip"] == "tap";
    cell.name->restyle(e["ground"] == "paper" ? onPaper : named);
    // A cell from a layout begins as an empty slot without handlers, until code refreshes it.
    cell.refreshOther("");
});
