/*
 * Turns raw entries of the player's heroes into bounded numbers and draws the pieces that the
 * windows of heroes share. An OwnHero is read once from an entry; the drawing functions take it,
 * or a record of the tables, and find the parts of a Layout by fixed names. An OwnHero doesn't
 * follow later changes, so a window calls again() and draws anew. A price is shown part by part by
 * Costs and tested by affords, which stops at the first part that can't be paid.
 */
#include "heroDisplay.h"
#include "base/log.h"
#include "base/number.h"
#include "client/core/qoAudioSystem.h"
#include "client/ui/bubble.h"
#include "client/ui/qoIconHelper.h"
#include "client/ui/qoUIAnimation.h"
#include "features/bag/bag.h"
#include "features/bag/price.h"
#include "features/bag/qoGetWayHandler.h"
#include "features/hero/hero.h"
#include "features/hero/qoHeroAvatar.h"
#include "features/hero/qoHeroHandler.h"
#include "features/items/needs.h"
#include "features/items/qoItem.h"
#include "rules/bag/qoItemTable.h"
#include "rules/common/colors.h"
#include "rules/hero/bonds.h"
#include "rules/hero/qoAvatarTable.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>

// ---- Reading a hero

int bounded(const Value& number, int most) { return std::clamp(number.num(), 0, most); }

// The members are filled in the order of their declaration, so entry and info must stay declared
// before the numbers that are read from info. Experience has a lower bound only, as it may exceed
// 999.
OwnHero::OwnHero(const Value& entry)
    : entry(entry), info(entry["HeroBaseInfo"]), id(info["TemplateId"].num()), level(bounded(info["Level"])),
      exp(std::max(info["Exp"].num(), 0)), star(bounded(info["Star"])), quality(bounded(info["Quality"])),
      awake(bounded(info["AwakeLevel"])), stage(bounded(entry["WashInfo"]["Level"])) {
    // An empty entry means nobody and is no error; only an entry whose template isn't in the table
    // is logged.
    if (entry && !*this) echo("error hero template id: " + std::to_string(id));
}

// Looks him up by id, so it also gives nobody when the handler has no such hero any more.
OwnHero OwnHero::again() const { return OwnHero(kHeroHandler->getHeroByTemplateId(id)); }

// Each attribute is a list of type, kind of addition and value. The value is divided by the
// entry's Factor, or by 1 when that isn't positive. With a Factor of 100, a value of 1240 is 12.4,
// which gives 12 as a fixed addition and 13 as another kind.
HeroAttributes getHeroAttributeTable(const Value& hero) {
    double factor = hero["Factor"].real() > 0 ? hero["Factor"].real() : 1;
    HeroAttributes table{};
    for (Value attr : hero["HeroAttr"]) {
        int type = attr[0].num();
        double value = attr[2].real() / factor;
        // A type outside the table would be written past its end, so it is skipped. A type that
        // comes twice keeps its last value.
        if (type >= 1 && type <= EAttrType::MaxNum)
            table[type] = attr[1].num() == EAttrAdditionType::Fixed ? std::floor(value + 0.5) : std::ceil(value);
    }
    return table;
}

// ---- Showing him

void setHeroName(Label& label, const Value& info) {
    auto name = heroName(info);
    label.show(name.text);
    label.color(qoColor::getItemColor(name.color));
}

void showTags(const Layout& ui, const qoHeroRecord& hero, int aptitude) {
    ui.image("rarity")->show(fmt::format("image/herodetail/herodetail_rarity{}.png", aptitude));
    ui.image("type")->show(qoIconHelper::getHeroTypeIconPath(hero.heroType));
    ui.image("country")->show(qoIconHelper::getHeroCountryBgAndText(hero.country).tag);
}

// Rounds up to whole percents, so that the least progress can be seen: 1 of 300 shows as 0.01,
// though 299 of 300 already shows as full. A need of 0 also fills the bar and avoids the division.
void showExp(Bar& bar, int exp, int need) { bar.show(need > 0 ? std::ceil(100.0 * exp / need) / 100 : 1); }

int playClickVoice(const qoHeroRecord& hero) { return g_Audio.playVoice(hero.avatarId, ESoundType::E_CLICK); }

// The id must be stored before the window opens, because the window reads it from the handler.
void openComments(int hero) {
    kHeroHandler->commentHeroTemlatedId = hero;
    showHeroCommentWnd();
}

std::string hallPicture(std::string_view part, int number) { return fmt::format("image/herohall/{}_{}.png", part, number); }

void showAura(const Layout& ui, int hero) {
    auto aura = ui.get<qoUIAnimation>("aura");
    aura->visible = hero;
    if (hero && aura->refreshBone(getAwakeJsonAtlasPath(hero))) aura->play("animation", true);
}

void showOnStand(const Layout& ui, const OwnHero& hero) {
    ui.node("hero")->visible = bool(hero);
    ui.node("add")->visible = !hero;
    ui.image("moon")->show(hallPicture("moon", hero.record().country));
    ui.image("moon")->visible = bool(hero);
    // The rest needs a hero; for nobody the parts below keep what they last showed.
    if (!hero) return breathe(*ui.node("plus"));
    ui.get<qoHeroAvatar>("avatar")->refresh(hero.id, hero.info["AvatarId"].num());
    ui.image("rarity")->show(fmt::format("image/herodetail/herodetail_rarity{}.png", hero.aptitude()));
    setHeroName(*ui.label("name"), hero.info);
    showAura(ui, hero.awake ? hero.id : 0);
}

double toTenths(double growth) { return std::round(growth * 10) / 10; }

void showRise(Rows& rows, std::string_view caption, const Triple& now, const std::optional<Triple>& next) {
    rows.fill(3, [&](const Layout& row, int i) {
        row.image("type")->show(qoIconHelper::getHeroTypeIconPath(i + 1));
        row.label("name")->show(getItemPropStr(i + 1) + std::string(caption));
        row.digits("now")->show(toTenths(now[i]));
        row.node("rise")->visible = next.has_value();
        // At the top there is no next value, and the present one moves to where the hidden arrow
        // stood.
        if (next) row.digits("next")->show(toTenths((*next)[i]));
        else row.digits("now")->x = row.node("rise")->x;
    });
}

// A percentage is stored as a share, so 0.2 becomes "20%", and it goes before the plain value if
// both are set.
std::string fateAmount(const qoFateRecord& fate) {
    return std::string(getItemPropStr(fate.fateAttr)) + "+" +
           (fate.growthPercent ? textOf(fate.growthPercent * 100) + "%" : textOf(fate.growthValue));
}

const char* skillKind(int slot) {
    static constexpr const char* kinds[] = {"普攻", "主动技能", "自动技能", "被动技能", "被动技能"};
    return slot >= 1 && slot <= 5 ? kinds[slot - 1] : "";
}

void showFood(const Layout& row, const qoItemRecord& item, std::string_view worth) {
    int stock = ownedOf(ECommonAwardType::Item, item.id);
    auto cell = row.get<qoItem>("btnFrame");
    cell->refreshAward({ECommonAwardType::Item, item.id}, {.name = true});
    cell->setNeedTip(false);
    cell->setItemNumber(std::to_string(stock));
    cell->grey = stock > 0 ? Node::AsAbove : Node::Yes;
    row.digits("worth")->show(worth);
}

void showEmptySlot(qoItem& cell, int slot) {
    cell.refreshOther(fmt::format("image/herodetail/herodetail_equip{}.png", slot));
    cell.show(qoColor::getEquipFrameTex(EItemQuality::White));
    cell.icon->grey = Node::Yes;
    cell.alpha = 0.6f;
}

// ---- Prices

static Ref<Node> costOf(const Award& part, bool sources) {
    Layout ui("xkbi/tb_herocost.xkbi");
    auto cell = ui.get<qoItem>("cell");
    cell->refreshAward(part, {.count = false});
    // Money has no source to lead to, so its cell is left alone.
    if (sources && !isMoney(part)) cell->setShowGetWay(part.id, part);
    if (part.type == ECommonAwardType::Item) cell->setItemCanCompose(part.id);
    showNeed(*ui.digits("need"), part);
    return ui.root();
}

// Replaces what was shown before, so it can be called at every redraw.
void Costs::show(const std::vector<Award>& price) {
    clear();
    for (auto& part : price) {
        auto cost = costOf(part, leadsToSources);
        // The name is the part's place in the price, counted from 0, because it is taken before
        // the part is added.
        cost->name = std::to_string(children().size());
        cost->y = 0;
        add(cost);
    }
    layRow(children(), 0, 8);
}
static Kind<Costs> costs("costs", [](Costs& costs, const Element& e) { costs.leadsToSources = e["touch"] != "tip"; });

// Every part is tested by itself, so a price should name each thing once; two parts of the same
// item would each be held against the whole stock.
bool affords(const std::vector<Award>& price) {
    auto lacking = std::ranges::find_if(price, [](auto& part) { return !canPay({part}); });
    if (lacking == price.end()) return true;
    if (isMoney(*lacking)) showBubble(qoIconHelper::getAwardIconPath(lacking->type).name + "不足");
    else if (lacking->type == ECommonAwardType::HeroFrag) showHeroGetWay(lacking->id, *lacking);
    else kGetWayHandler->openGetWay(lacking->id, *lacking);
    return false;
}
