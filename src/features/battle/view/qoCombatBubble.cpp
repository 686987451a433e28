#include "qoCombatBubble.h"
#include "base/Random.h"
#include "base/number.h"
#include "engine/Stage.h"
#include <algorithm>
#include <cmath>

using enum ECombatBubble;
static const std::string folder = "image/combat/bubble/";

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
    if (strip.find("_bj_") == strip.npos) shown->sign = {20, 32};
    shown->show((number > 0 ? "+" : "") + textOf(std::round(number)));
    return shown;
}

constexpr float Rise = 66;   // of a number before it fades
constexpr float Aloft = 40;  // so much higher words float over the name of a skill
constexpr float Row = 40;    // of numbers, which words and names leave free below a plate
constexpr float WordSize = 0.72f, FateSize = 0.75f;
constexpr int BehindNumbers = -1;  // words and names stay longer than the numbers that rise past them

void qoCombatBubble::tick(float dt) {
    now += dt;
    for (auto& [figure, own] : words) tell(*figure, own);
}

float qoCombatBubble::ceiling(float x, float half) const {
    float lowest = Stage::Height;
    for (Node* above : {plate.get(), round.get()}) {
        if (!above || !above->shown()) continue;
        Point low = above->toWorld({0, 0}), high = above->toWorld({above->width, 0});
        if (x > low.x - half && x < high.x + half) lowest = std::min(lowest, low.y - 4);
    }
    return lowest;
}

// It jumps out larger than it is, settles, and rises while it fades.
void qoCombatBubble::pop(Node& bubble, float delay, float size, float hold) {
    bubble.anchor = {0.5f, 0};
    bubble.alpha = 0;
    bubble.scale = size * 0.4f;
    float x = bubble.x, y = bubble.y, highest = std::max(ceiling(x, bubble.width * size / 2) - bubble.height * size, y);
    bubble.run()
        .wait(delay)
        .fadeTo(1, 0.05f)
        .along()
        .scaleTo(size * 1.32f, 0.09f)
        .ease(Out)
        .scaleTo(size * 0.94f, 0.08f)
        .scaleTo(size, 0.06f);
    bubble.run()
        .wait(delay)
        .moveTo(x, std::min(y + Rise - 10, highest), 0.17f)
        .ease(Out, 2.4f)
        .moveTo(x, std::min(y + Rise, highest), hold)
        .moveTo(x, std::min(y + Rise + 38, highest), 0.28f)
        .ease(In)
        .along()
        .fadeTo(0, 0.26f)
        .remove();
}

bool qoCombatBubble::Words::isSpoken() const { return word && word->parent(); }
bool qoCombatBubble::Words::isNamed() const {
    return std::ranges::any_of(skills, [](auto& shown) { return shown->alpha > 0 && shown->parent(); });
}
bool qoCombatBubble::Words::isTold() const { return isNamed() || (fate && !fallen && fate->parent()); }

// Numbers that rise at the same time, of one fighter or of neighbours, stand one above the other or beside each other. They step
// aside towards the edge of the screen: over the other side it would seem to have suffered them.
Point qoCombatBubble::room(Point at, int spread, float width, float high, float time) {
    constexpr int MostSteps = 14;
    // a plate stops the upper one of two
    auto risenTo = [this](Point from, float half, float high) {
        return std::max(std::min(from.y + Rise, ceiling(from.x, half) - high), from.y);
    };
    auto meets = [&](Point place, const Risen& other) {
        auto meet = [&](float y, float otherY) { return y < otherY + other.high && otherY < y + high; };
        return std::abs(other.at.x - place.x) < other.half + width / 2 &&
               (meet(place.y, other.at.y) || meet(risenTo(place, width / 2, high), risenTo(other.at, other.half, other.high)));
    };
    auto isRead = [time](const Risen& other) { return time - other.time > 0.45f; };
    auto inTheWay = [&](Point place) {
        return std::ranges::find_if(risen, [&](auto& other) { return !isRead(other) && meets(place, other); });
    };
    constexpr float Middle = Stage::Width / 2;
    const float reach = std::max(Middle - g_Stage->cut - width / 2 - float(spread), 0.f);
    at.x = std::clamp(at.x, Middle - reach, Middle + reach);
    at.y = std::min(at.y, ceiling(at.x, width / 2) - high);
    Point place{at.x + float(randomInt(-spread, spread)), at.y};
    if (inTheWay(place) != risen.end()) place = at;
    for (int step = 0; step < MostSteps; step++) {
        auto other = inTheWay(place);
        if (other == risen.end()) break;
        place.y = other->at.y + other->high + 4;
        if (place.y + high + Rise <= ceiling(place.x, width / 2)) continue;
        float beside = (other->half + width / 2 + 4) * (at.x < Middle ? -1.f : 1.f);
        bool fits = std::abs(other->at.x + beside - Middle) + width / 2 < Middle - g_Stage->cut;
        place = {other->at.x + (fits ? beside : -beside), at.y};
    }
    for (auto& other : risen)  // what has been read makes room
        if (isRead(other) && meets(place, other)) other.number->run().wait(time - now).fadeTo(0, 0.1f).remove();
    return place;
}

void qoCombatBubble::rise(const Figure& over, const Ref<Node>& number, float size, float delay, float hold, int spread, bool critical) {
    std::erase_if(risen, [this](auto& other) { return other.time < now - 1; });
    float up = words[&over].isTold() ? 20 : 0;
    for (auto& other : risen)
        if (other.over == &over) up = std::max(up, other.up);
    float width = number->width * size, high = number->height * size, time = now + delay;
    Point at{over.feet().x, over.feet().y + over.headHeight() + up};
    for (auto& [other, own] : words) {  // the name of a skill, as of a taller man who struck him, would hide what it did
        if (other == &over) continue;
        for (auto& name : own.skills) {
            constexpr float Leap = Rise - 10;
            float top = name->y + name->height;
            bool clear = std::abs(name->x - at.x) > (name->width + width) / 2 || at.y + Leap > top || at.y + Leap + high < name->y;
            if (name->parent() && !clear) at.y = top + 4 - Leap;
        }
    }
    Point place = room(at, spread, width, high, time);
    risen.push_back({place, width / 2, high, time, &over, up, number});
    number->put(place.x, place.y);
    pop(*number, delay, size, hold);
    add(number, critical ? 0 : 1);  // the sign of a great blow is wide, and lies over neighbours
}

static Ref<Node> group(const std::string& label, std::string_view strip, double amount, Point at) {
    auto whole = make<Node>();
    auto word = make<Image>(label);
    auto number = digits(strip, amount);
    whole->resize(word->width + 3 + number->width, std::max(word->height, number->height));
    word->put(word->width / 2, word->height / 2);
    number->put(word->width + 3 + number->width / 2, word->height / 2);
    whole->add(word);
    whole->add(number);
    whole->put(at.x, at.y);
    return whole;
}

void qoCombatBubble::showBubble(const Figure& over, ECombatBubble kind, double amount, float delay, float hold, float spread) {
    if (kind == Unknown || kind > Zhanli) return;
    constexpr float Soon = 0.25f;
    if (kind <= EnemyViolentDecHp && delay > Soon) {  // by then he may stand elsewhere, or have left
        words.try_emplace(&over);
        run().wait(delay).then([this, over = &over, kind, amount, hold, spread] {
            if (words.contains(over)) showBubble(*over, kind, amount, 0, hold, spread);
        });
        return;
    }
    if (kind == SelfAddHp || kind == SelfDecHp || kind == EnemyAddHp || kind == EnemyDecHp)
        return rise(over, digits(pictureOf(kind), amount), 1.1f, delay, 0.34f, int(spread), false);
    if (kind == Died || kind == Relived) return showFate(over, kind == Died, delay);
    if (kind > EnemyViolentDecHp) return word(over, kind, delay, hold);
    static constexpr const char* labels[] = {"bj_selfaddhp", "bj_selfdechp", "bj_enemyaddhp", "bj_enemydechp"};
    int which = kind == SelfViolentAddHp ? 0 : kind == SelfViolentDecHp ? 1 : kind == EnemyViolentAddHp ? 2 : 3;
    rise(over, group(folder + labels[which] + ".png", pictureOf(kind), amount, {}), 1.16f, delay, 0.5f, 0, true);
}

// Balls that lie side by side are gathered at the same moment.
void qoCombatBubble::showEnergyBubble(Point at, double amount) {
    constexpr float Size = 0.9f;
    auto shown = group(folder + "energy.png", folder + "self_pj_green.png", amount, at);
    float width = shown->width * Size, high = shown->height * Size;
    Point place = room(at, 0, width, high, now);
    risen.push_back({place, width / 2, high, now, nullptr, 0, shown});
    shown->put(place.x, place.y);
    pop(*shown, 0, Size, 0.4f);
    add(shown, 1);
}

// What waits for its moment leaves the one before to be read until then.
static void clearFor(float delay, std::vector<Ref<Node>>& line) {
    for (auto& earlier : line)
        if (delay > 0) earlier->run().wait(delay).remove();
        else earlier->remove();
    std::erase_if(line, [](auto& earlier) { return !earlier->parent(); });
}

// A blow may bring several: each can be read before the next one comes.
void qoCombatBubble::word(const Figure& over, ECombatBubble kind, float delay, float hold) {
    Words& own = words[&over];
    bool waits = std::ranges::find(own.waiting, kind, &Waiting::kind) != own.waiting.end();
    if (waits || (kind == own.lastWord && own.isSpoken() && !own.waiting.empty())) return;
    own.waiting.push_back({kind, now + delay, hold});
    tell(over, own);
}

void qoCombatBubble::tell(const Figure& over, Words& own) {
    constexpr float Legible = 0.6f;
    auto next = std::ranges::find_if(own.waiting, [&](auto& word) {
        return word.due <= now && (word.kind == own.lastWord || now >= own.toldAt + Legible);
    });
    if (next == own.waiting.end()) return;
    auto [kind, due, hold] = *next;
    own.waiting.erase(next);
    if (kind == own.lastWord && own.isSpoken()) {  // each blow of several may bring it: it doesn't blink
        own.word->stop();
        own.word->alpha = 1;
        own.word->scale = WordSize;
    } else {
        if (own.word) own.word->remove();
        own.word = make<Image>(pictureOf(kind));
        own.word->anchor = {0.5f, 0};
        own.word->alpha = 0;
        own.word->scale = 0.5f;
        own.word->run().fadeTo(1, 0.1f).along().scaleTo(WordSize, 0.18f).ease(Back);
        add(own.word, BehindNumbers);
    }
    own.word->run().wait(0.18f + hold).fadeTo(0, 0.3f).remove();
    own.toldAt = now;
    own.lastWord = kind;
    follow(over);
}

// These stay where he fell; his death floats up.
void qoCombatBubble::showFate(const Figure& over, bool fallen, float delay) {
    Words& own = words[&over];
    own.waiting.clear();
    if (own.word) own.word->run().wait(delay).remove();
    if (own.fate) own.fate->remove();
    own.fate = make<Image>(pictureOf(fallen ? Died : Relived));
    own.fallen = fallen;
    const float width = own.fate->width * FateSize, high = own.fate->height * FateSize + 4;
    float y = std::min(over.y + over.headHeight() + 20, ceiling(over.x) - own.fate->height - 70);
    for (auto& [other, told] : words) {  // who fall together under a boss's plate are pressed to one height
        if (other == &over || !told.fate || !told.fate->parent()) continue;
        if (std::abs(told.fate->x - over.x) < width && std::abs(told.fate->y - y) < high) y = told.fate->y - high;
    }
    float rise = fallen ? 1 : 0;
    own.fate->anchor = {0.5f, 0};
    own.fate->alpha = 0;
    own.fate->scale = 0.5f;
    own.fate->put(over.x, y);
    own.fate->run()
        .wait(delay)
        .fadeTo(1, 0.125f)
        .along()
        .scaleTo(FateSize, 0.15f)
        .ease(Back)
        .moveTo(over.x, y + 40 * rise, 1.4f)
        .moveTo(over.x, y + 70 * rise, 0.3f)
        .along()
        .fadeTo(0, 0.3f)
        .remove();
    add(own.fate, BehindNumbers);
}

void qoCombatBubble::showSkillName(const Figure& over, std::string_view name, float delay) {
    Words& own = words[&over];
    auto& skills = own.skills;
    constexpr float Legible = 0.8f, SameDeed = 1;
    // who leaps from one enemy to the next names his skill at each: it would cover what the last blow did
    bool goesOn = name == own.lastSkill && now < own.heardAt + SameDeed;
    own.lastSkill = name;
    own.heardAt = now + delay;
    if (goesOn) return;
    // what is still to be read isn't told again: some pop a name twice, or answer a blow twice with two skills each time
    auto isSame = [name](auto& earlier) { return earlier->name == name && earlier->parent(); };
    if (now < own.namedAt + Legible && std::ranges::any_of(skills, isSame)) return;
    // two of his skills may follow each other at once: they are read one after the other
    delay = std::max(delay, own.namedAt + Legible - now);
    own.namedAt = now + delay;
    clearFor(delay, skills);
    auto label = make<Label>(TextStyle{.face = Face::Print, .size = 24, .color = rgb(0xFFE9B8), .foot = rgb(0xD9A441), .outline = 2}, name);
    auto shown = make<Image>("image/combat/bubble/skillbg.png", label->width + 44, 40);
    shown->name = name;
    skills.push_back(shown);
    label->put(shown->width / 2, shown->height / 2);
    shown->add(label);
    shown->anchor = {0.5f, 0};
    shown->alpha = 0;
    shown->stretchX = 0.3f;
    shown->run().wait(delay).fadeTo(1, 0.1f).along().stretchTo(1, 1, 0.14f).ease(Back).wait(0.85f).fadeTo(0, 0.125f).remove();
    add(shown, BehindNumbers);
    follow(over);
}

// A boss's plate presses what is told of the farthest line down. What is told of those who stand nearer makes room below it.
float qoCombatBubble::below(const Figure& figure, float width, float high, float y) const {
    auto clear = [&](const Node* text) {
        if (!text || !text->shown() || text->alpha <= 0) return;
        bool beside = std::abs(text->x - figure.x) > (text->width * text->scale + width) / 2;
        bool meets = text->y < y + high && y < text->y + text->height * text->scale;
        if (!beside && meets) y = text->y - high;
    };
    for (auto& [other, own] : words) {
        if (other->y <= figure.y) continue;
        clear(own.fate.get());
        clear(own.word.get());
        for (auto& skill : own.skills) clear(skill.get());
    }
    return y;
}

void qoCombatBubble::follow(const Figure& figure) {
    auto own = words.find(&figure);
    if (own == words.end()) return;
    const Words& his = own->second;
    const float head = figure.y + figure.headHeight(), highest = ceiling(figure.x), above = head + 20 + (his.isTold() ? Aloft : 0);
    const bool isNamed = his.isNamed();
    if (his.isTold() && his.isSpoken())
        for (auto& number : risen) {  // his numbers glide above them, whichever came first
            if (number.over != &figure) continue;
            constexpr float Step = 5;
            float more = std::clamp(highest - number.high - Rise - number.at.y, 0.f, std::min(Step, Aloft - number.up));
            number.at.y += more;
            number.number->anchor.y -= more / number.high;
            number.up += more;
        }
    // over the fallen his fate floats on top, and all else makes room below
    auto lower = [&](float from) { return his.fallen && his.fate->parent() ? his.fate->alpha * std::max(from - his.fate->y, 0.f) : 0; };
    float top = highest - Row;
    if (his.isSpoken()) {
        float high = his.word->height * WordSize, y = std::min(above, highest - Row - high);
        his.word->put(figure.x, below(figure, his.word->width * WordSize, high, y - lower(y + high)));
        if (isNamed) top = his.word->y;
    }
    // that he has risen is told after the name of what raised him
    if (his.fate) his.fate->visible = his.fallen || !isNamed;
    for (auto& skill : his.skills) {
        float y = std::min(head + 22 - lower(head + 62), top - skill->height);
        skill->put(figure.x, below(figure, skill->width, skill->height, y));
    }
}

void qoCombatBubble::forget(const Figure& figure) {
    auto own = words.find(&figure);
    if (own == words.end()) return;
    if (auto& word = own->second.word) word->remove();
    clearFor(0, own->second.skills);
    if (auto& fate = own->second.fate) {  // others come to where he lay
        fate->stop();
        fate->run().fadeTo(0, 0.3f).remove();
    }
    words.erase(own);
}
