/*
 * Shows short-lived numbers and texts over fighters and keeps them from covering each other.
 * showBubble sorts by kind: health changes go to rise, which finds a place once through room and
 * animates from there, while words wait in a line per fighter that tell fills and goOn empties.
 * lay then places those texts afresh each frame, lets them follow their fighter and lifts his
 * numbers above them. The map told, keyed by the fighter's address, links it all, so forget has to
 * be called before a figure goes away. All times are compared with now, which tick advances.
 */
#include "qoCombatBubble.h"
#include "base/Random.h"
#include "base/number.h"
#include "engine/Stage.h"
#include <algorithm>
#include <cmath>

using enum ECombatBubble;
static const std::string folder = "image/combat/bubble/";

// Indexed directly by ECombatBubble, so the order must be that of the enum. The assertion below
// catches a wrong length, but not two swapped entries.
static constexpr const char* pictures[] = {
    // by kind
    "",
    "self_pj_green",
    "self_pj_red",
    "self_bj_green",
    "self_bj_red",
    "self_pj_green",
    "enemy_pj_orange",
    "self_bj_green",
    "enemy_bj_orange",
    "ctrl_hunmi",
    "ctrl_meihuo",
    "ctrl_chenmo",
    "ctrl_chaofeng",
    "buff_zhongshang",
    "attack_up_physic",
    "attack_down_physic",
    "defend_up_physic",
    "defend_down_physic",
    "attack_up_magic",
    "attack_down_magic",
    "defend_up_magic",
    "defend_down_magic",
    "attack_up",
    "attack_down",
    "defend_up",
    "defend_down",
    "hit_up",
    "hit_down",
    "dodge_up",
    "dodge_down",
    "violent_up",
    "violent_down",
    "tough_up",
    "tough_down",
    "resist_up",
    "resist_down",
    "pierce_up",
    "pierce_down",
    "block_up",
    "block_down",
    "maxhpup",
    "maxhpdown",
    "unhit",
    "immune_physic",
    "immune_magic",
    "immune_all",
    "mp_up",
    "mp_down",
    "killmpback",
    "died",
    "relived",
    "xishou",
    "zhuanyi",
    "fantan",
    "jianmian",
    "buff_zhongdu",
    "focus",
    "redo",
    "damage_up_physic",
    "damage_down_physic",
    "damage_up_magic",
    "damage_down_magic",
    "damage_up",
    "damage_down",
    "ctrl_fengyin",
    "ctrl_canfei",
    "jianmian_physic",
    "jianmian_magic",
    "zhanli",
};
static_assert(std::size(pictures) == size_t(Zhanli) + 1);
static std::string pictureOf(ECombatBubble kind) { return folder + pictures[size_t(kind)] + ".png"; }

static Ref<Digits> digits(std::string_view strip, double number) {
    auto shown = make<Digits>(strip);
    // Strips with "_bj_" in their name keep the default sign size.
    if (strip.find("_bj_") == strip.npos) shown->sign = {20, 32};
    shown->show((number > 0 ? "+" : "") + textOf(std::round(number)));
    return shown;
}

constexpr float Rise = 66, Leap = Rise - 10;  // of a number before it fades, most of it at once
constexpr float Row = 40;                     // of numbers, which words and names leave free below a plate
constexpr float WordSize = 0.72f, FateSize = 0.75f;
constexpr int BehindNumbers = -1;  // words and names stay longer than the numbers that rise past them

void qoCombatBubble::tick(float dt) {
    now += dt;
    // Time is when a number appears, so delayed ones stay listed too. One second outlasts the
    // movement of the longest hold used here: 0.17 + 0.5 + 0.28 = 0.95.
    std::erase_if(numbers, [this](auto& other) { return other.time < now - 1; });
    for (auto& [figure, own] : told)
        for (Line* line : {&own.word, &own.skill}) goOn(*line);
    lay(dt);
}

// Gives the height that something centred at x must stay below: four under the lower edge of the
// lowest shown plate that it overlaps sideways, or the stage's height if there is none.
float qoCombatBubble::ceiling(float x, float half) const {
    float lowest = Stage::Height;
    for (Node* above : {plate.get(), round.get()}) {
        if (!above || !above->shown()) continue;
        Point low = above->toWorld({0, 0}), high = above->toWorld({above->width, 0});
        if (x > low.x - half && x < high.x + half) lowest = std::min(lowest, low.y - 4);
    }
    return lowest;
}

// ---- Numbers: each takes its place once, and rises from there

// They stand one above the other or beside each other, and step aside towards the edge of the screen: over the other side it would
// seem to have suffered them.
Point qoCombatBubble::room(const Number& number, int spread) {
    // Tries the wished spot with a random shift, then the exact spot, then steps above or beside
    // whatever is in the way. After MostSteps it accepts the place it has, even if that still
    // overlaps, so the search always ends.
    constexpr int MostSteps = 14;
    constexpr float Middle = Stage::Width / 2;
    const float half = number.half, high = number.high;
    // A number that appeared more than 0.45 seconds before the new one no longer blocks it; it is
    // faded out at the end instead if the two would meet.
    auto isRead = [&](const Number& other) { return number.time - other.time > 0.45f; };
    auto lift = [this](const Figure* whose) { return whose && told.contains(whose) ? told[whose].lift : 0; };
    std::vector<Number> others = numbers;
    std::erase_if(others, isRead);
    // The lift is drawn through the anchor and isn't part of at. If another fighter's numbers are
    // lifted by 40 and this one's by 20, the other counts as 20 higher.
    for (auto& other : others) other.at.y += lift(other.over) - lift(number.over);
    for (auto& [figure, own] : told)  // the name of a skill, as of a taller man who struck him, would hide what it did
        if (auto& name = own.skill.shown; figure != number.over && own.skill.isSeen())
            others.push_back({{name->x, name->y - Leap}, name->width / 2, name->height});
    auto top = [this](Point from, const Number& of) {  // a plate stops the upper one of two
        return std::max(std::min(from.y + Rise, ceiling(from.x, of.half) - of.high), from.y);
    };
    // Two numbers apart at the start can still meet at the top. Feet at 100 and 140 with heights
    // of 30 don't touch, but if a plate stops both at 180, they end at 166 and 180 and overlap.
    auto meets = [&](Point place, const Number& other) {
        auto meet = [&](float y, float otherY) { return y < otherY + other.high && otherY < y + high; };
        return std::abs(other.at.x - place.x) < other.half + half &&
               (meet(place.y, other.at.y) || meet(top(place, number), top(other.at, other)));
    };
    auto inTheWay = [&](Point place) { return std::ranges::find_if(others, [&](auto& other) { return meets(place, other); }); };
    // The farthest a centre may lie from the middle with its width and the random shift still on
    // screen. The floor of zero keeps the bounds of the clamp below in order when the number is
    // too wide.
    const float reach = std::max(Middle - g_Stage->cut - half - float(spread), 0.f);
    Point at = number.at;
    at.x = std::clamp(at.x, Middle - reach, Middle + reach);
    at.y = std::min(at.y, ceiling(at.x, half) - high);
    Point place{at.x + float(randomInt(-spread, spread)), at.y};
    if (inTheWay(place) != others.end()) place = at;
    for (int step = 0; step < MostSteps; step++) {
        auto other = inTheWay(place);
        if (other == others.end()) break;
        // Above a number at 200 with height 30 the next foot is 234. That is taken only if its
        // height and the whole Rise still fit under the ceiling; otherwise it goes beside, back at
        // the starting height.
        place.y = other->at.y + other->high + 4;
        if (place.y + high + Rise <= ceiling(place.x, half)) continue;
        float beside = (other->half + half + 4) * (at.x < Middle ? -1.f : 1.f);
        // If the side towards the near edge would leave the screen, the other side is used.
        bool fits = std::abs(other->at.x + beside - Middle) + half < Middle - g_Stage->cut;
        place = {other->at.x + (fits ? beside : -beside), at.y};
    }
    for (auto& other : numbers)  // what has been read makes room
        if (isRead(other) && meets(place, other)) other.node->run().wait(number.time - now).fadeTo(0, 0.1f).remove();
    return place;
}

// It jumps out larger than it is, settles, and rises while it fades.
void qoCombatBubble::rise(const Figure* over, Point from, const Ref<Node>& number, float size, float delay, float hold, int spread, int z) {
    // Elsewhere a lift only grows. It starts again from zero when a fighter has no recent number,
    // and this must come before room, which reads it.
    if (over && std::ranges::find(numbers, over, &Number::over) == numbers.end()) told[over].lift = 0;
    Number own{from, number->width * size / 2, number->height * size, now + delay, over, number};
    auto [x, y] = own.at = room(own, spread);
    numbers.push_back(own);
    // Never below the starting place, so a low ceiling stops the rise rather than pulling the
    // number down.
    const float highest = std::max(ceiling(x, own.half) - own.high, y);
    number->put(x, y);
    number->anchor = {0.5f, 0};
    number->alpha = 0;
    number->scale = size * 0.4f;
    // Two runs work side by side: this one makes it visible and shapes its size, the next moves
    // it, fades it and removes it.
    number->run()
        .wait(delay)
        .fadeTo(1, 0.05f)
        .along()
        .scaleTo(size * 1.32f, 0.09f)
        .ease(Out)
        .scaleTo(size * 0.94f, 0.08f)
        .scaleTo(size, 0.06f);
    number->run()
        .wait(delay)
        .moveTo(x, std::min(y + Leap, highest), 0.17f)
        .ease(Out, 2.4f)
        .moveTo(x, std::min(y + Rise, highest), hold)
        .moveTo(x, std::min(y + Rise + 38, highest), 0.28f)
        .ease(In)
        .along()
        .fadeTo(0, 0.26f)
        .remove();
    add(number, z);
}

static Ref<Node> group(const std::string& label, std::string_view strip, double amount) {
    auto whole = make<Node>();
    auto word = make<Image>(label);
    auto number = digits(strip, amount);
    whole->resize(word->width + 3 + number->width, std::max(word->height, number->height));
    word->put(word->width / 2, word->height / 2);
    number->put(word->width + 3 + number->width / 2, word->height / 2);
    whole->add(word);
    whole->add(number);
    return whole;
}

static Ref<Node> word(ECombatBubble kind, float size) {
    auto shown = make<Image>(pictureOf(kind));
    shown->scale = size;
    // It starts at 0.7 of its size; goOn and showFate stretch it to full.
    shown->stretchX = shown->stretchY = 0.7f;
    return shown;
}

void qoCombatBubble::showBubble(const Figure& over, ECombatBubble kind, double amount, float delay, float hold, float spread) {
    if (kind == Unknown || kind > Zhanli) return;
    constexpr float Soon = 0.25f;
    // This also creates the entry, and the postponed call below relies on it: if the entry is gone
    // by then, forget has been called and the pointer must not be used.
    Told& own = told[&over];
    // A number due in 0.4 seconds is asked for again then with a delay of 0, so it starts from
    // where the fighter stands at that time.
    if (kind <= EnemyViolentDecHp && delay > Soon) {  // by then he may stand elsewhere, or have left
        run().wait(delay).then([this, over = &over, kind, amount, hold, spread] {
            if (told.contains(over)) showBubble(*over, kind, amount, 0, hold, spread);
        });
        return;
    }
    Point head{over.feet().x, over.feet().y + over.headHeight()};
    if (kind == SelfAddHp || kind == SelfDecHp || kind == EnemyAddHp || kind == EnemyDecHp)
        return rise(&over, head, digits(pictureOf(kind), amount), 1.1f, delay, 0.34f, int(spread), 1);
    // Picked out before the general case for words, so that a fate gets its own line and fixed
    // place.
    if (kind == Died || kind == Relived) return showFate(over, kind == Died, delay);
    if (kind > EnemyViolentDecHp) return tell(own.word, pictures[size_t(kind)], word(kind, WordSize), delay, hold + 0.15f);
    static constexpr const char* labels[] = {"bj_selfaddhp", "bj_selfdechp", "bj_enemyaddhp", "bj_enemydechp"};
    int which = kind == SelfViolentAddHp ? 0 : kind == SelfViolentDecHp ? 1 : kind == EnemyViolentAddHp ? 2 : 3;
    auto sign = group(folder + labels[which] + ".png", pictureOf(kind), amount);
    rise(&over, head, sign, 1.16f, delay, 0.5f, 0, 0);  // it is wide, and lies behind the numbers of neighbours
}

void qoCombatBubble::showEnergyBubble(Point at, double amount) {
    // Without a fighter there is no lift, but the number still takes part in the search for room.
    rise(nullptr, at, group(folder + "energy.png", folder + "self_pj_green.png", amount), 0.9f, 0, 0.4f, 0, 1);
}

// ---- Texts: one after the other, each long enough to be read

void qoCombatBubble::tell(Line& line, std::string_view what, const Ref<Node>& node, float delay, float stays) {
    // A text that already waits isn't queued twice. One that is on show is refused only while
    // others wait behind it; otherwise it goes through and prolongs its own stay.
    if (std::ranges::any_of(line.waiting, [&](auto& text) { return text.node->name == what; })) return;
    if (line.tells(what) && !line.waiting.empty()) return;
    node->name = what;
    node->anchor = {0.5f, 0};
    node->alpha = 0;
    line.waiting.push_back({node, now + delay, stays});
    goOn(line);
}

// Takes the first waiting text that is due and either repeats the one on show or finds it shown
// for long enough. A word that came at 10.0 gives way from 10.6 on, as its line has a legible of
// 0.6.
void qoCombatBubble::goOn(Line& line) {
    auto next = std::ranges::find_if(line.waiting, [&](auto& text) {
        return text.due <= now && (line.tells(text.node->name) || now >= line.since + line.legible);
    });
    if (next == line.waiting.end()) return;
    // Copied out, because the erase below ends the life of the element.
    auto [node, due, stays] = *next;
    line.waiting.erase(next);
    if (line.tells(node->name)) {  // each blow of several may bring it: it doesn't blink
        line.shown->stop();
        line.shown->alpha = 1;
    } else {
        if (line.shown) line.shown->remove();
        add(line.shown = node, BehindNumbers);
    }
    line.shown->run().fadeTo(1, 0.1f).along().stretchTo(1, 1, 0.18f).ease(Back).wait(stays).fadeTo(0, 0.15f).remove();
    line.since = now;
    // Places the text at once; still transparent, it is put straight at its spot instead of
    // gliding there.
    lay(0);
}

void qoCombatBubble::showSkillName(const Figure& over, std::string_view name, float delay) {
    constexpr float SameDeed = 1;  // who leaps from one enemy to the next names his skill at each: it would cover what the last blow did
    Told& own = told[&over];
    bool goesOn = own.skill.shown && own.skill.shown->name == name && now < own.skillAt + SameDeed;
    // Renewed even when the name isn't shown again, so a chain carries on. Without delays, calls
    // at 10.0, 10.8 and 11.5 show one name, since each is within a second of the one before.
    own.skillAt = now + delay;
    if (goesOn) return;
    auto label = make<Label>(TextStyle{.face = Face::Print, .size = 24, .color = rgb(0xFFE9B8), .foot = rgb(0xD9A441), .outline = 2}, name);
    auto shown = make<Image>("image/combat/bubble/skillbg.png", label->width + 44, 40);
    label->put(shown->width / 2, shown->height / 2);
    shown->add(label);
    shown->stretchX = 0.3f;
    tell(own.skill, name, shown, delay, 0.78f);
}

void qoCombatBubble::showFate(const Figure& over, bool fallen, float delay) {
    Told& own = told[&over];
    // Words still waiting are dropped, and the one on show goes when the fate appears. The skill's
    // name is left alone, as lay arranges the two.
    own.word.waiting.clear();
    if (own.word.shown) own.word.shown->run().wait(delay).remove();
    if (own.fate.shown) own.fate.shown->remove();
    Ref<Node> shown = own.fate.shown = word(fallen ? Died : Relived, FateSize);
    shown->anchor = {0.5f, 0};
    shown->alpha = 0;
    shown->run().wait(delay).fadeTo(1, 0.125f).along().stretchTo(1, 1, 0.15f).ease(Back).wait(1.4f).fadeTo(0, 0.3f).remove();
    // May lie in the future; until then lay neither lets the fate drift nor reserves room for it.
    own.fate.since = now + delay;
    own.fallen = fallen;
    own.fell = {over.x, over.y + over.headHeight() + 20};
    add(shown, BehindNumbers);
    lay(0);
}

// Once a frame. His fate stands highest, and stays where he fell; below it a word, then the name of his skill, and these follow him.
// Who stands nearer makes room below for who stands further away, where a plate presses them together.
void qoCombatBubble::lay(float dt) {
    // Works from the highest y downwards. Each text put down leaves its box in taken, and later
    // ones that overlap it sideways and in height are moved below it.
    constexpr float Glide = 900, Lift = 300, Float = 30, Gap = 2;
    std::vector<const Figure*> order;
    for (auto& [figure, own] : told)
        if (own.fate.isSeen() || own.word.isSeen() || own.skill.isSeen()) order.push_back(figure);
    std::ranges::sort(order, std::greater{}, &Figure::y);
    std::vector<Box> taken;
    auto put = [&](const Line& line, float x, float y) {
        if (!line.isSeen()) return y;
        Node& text = *line.shown;
        const float width = text.width * text.scale, high = text.height * text.scale;
        y = std::min(y, ceiling(x, 40) - Row - high);
        for (auto& other : taken) {
            bool beside = std::abs(other.x - x) > (other.width + width) / 2;
            if (!beside && y < other.y + other.height && other.y < y + high) y = other.y - high;
        }
        // Hidden texts and those not yet due take no room from others.
        if (text.visible && line.since <= now) taken.push_back({x, y - Gap, width, high + Gap});
        // A visible text moves by at most Glide per second, 15 units in a sixtieth, so changes of
        // order don't make it jump. An unseen one is set directly.
        text.put(x, text.visible && text.alpha > 0 ? text.y + std::clamp(y - text.y, -Glide * dt, Glide * dt) : y);
        return y;
    };
    for (auto* figure : order) {
        Told& own = told[figure];
        const float head = figure->y + figure->headHeight();
        const bool isNamed = own.skill.isSeen(), hasNews = isNamed || (own.fate.isSeen() && !own.fallen);
        if (own.fate.shown) own.fate.shown->visible = own.fallen || !isNamed;  // he has risen: told after the name of what raised him
        // The result is stored back, so the drift of the fallen adds up and a push from a plate or
        // another text lasts.
        own.fell.y = put(own.fate, own.fell.x, own.fell.y + (own.fallen && own.fate.since <= now ? Float * dt : 0));
        put(own.word, figure->x, head + (hasNews ? 60 : 20));
        put(own.skill, figure->x, head + 22);
        // his numbers glide above them, whichever came first
        const float above = !hasNews ? 0.f : own.word.isSeen() ? 40.f : 20.f;
        // Grows by at most 300 a second, so a lift of 40 takes about 0.13 seconds, and it doesn't
        // shrink when the texts vanish.
        own.lift = std::max(own.lift, std::min(own.lift + Lift * dt, above));
        // The anchor carries the lift because the running moveTo owns the position. It is a share
        // of the height: 20 units on a number 40 high give -0.5. The lift is cut to what is left
        // under the ceiling after the full Rise.
        for (auto& [at, half, high, time, over, number] : numbers)
            if (over == figure) number->anchor.y = -std::clamp(ceiling(at.x, half) - high - Rise - at.y, 0.f, own.lift) / high;
    }
}

// Word and name go at once, while a fate fades out on its own. Numbers in flight keep the old
// address, but it is only compared or looked up, never followed.
void qoCombatBubble::forget(const Figure& figure) {
    auto own = told.find(&figure);
    if (own == told.end()) return;
    for (Line* line : {&own->second.word, &own->second.skill})
        if (line->shown) line->shown->remove();
    if (auto& fate = own->second.fate.shown) {  // others come to where he lay
        fate->stop();
        fate->run().fadeTo(0, 0.3f).remove();
    }
    told.erase(own);
}
