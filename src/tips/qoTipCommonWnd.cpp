// The card that explains what a finger rests on: it stands beside the finger and goes with it.
#include "tips.h"
#include "bag/qoBagItemHandler.h"
#include "bag/qoItemTable.h"
#include "core/colors.h"
#include "core/texts.h"
#include "engine/Rich.h"
#include "engine/Stage.h"
#include "engine/number.h"
#include "equip/qoBagEquipHandler.h"
#include "equip/qoEquipFragHandler.h"
#include "equip/qoEquipTables.h"
#include "gods/qoGodHandler.h"
#include "gods/qoGodTables.h"
#include "hero/bonds.h"
#include "hero/qoHeroFragHandler.h"
#include "hero/qoHeroHandler.h"
#include "hero/qoHeroSkillTable.h"
#include "hero/qoHeroTable.h"
#include "player/qoWealthHandler.h"
#include "ui/Window.h"
#include "ui/qoIconHelper.h"
#include "ui/qoItem.h"
#include <algorithm>

// One card serves every kind of tip. Each public method sets the cell, gathers its words and ends
// in fill, which places everything; skill and godSkill hide the card instead when the id has no
// record.
class qoTipCommonWnd : public qoBaseWnd {
public:
    void init() override;
    void currency(int type);
    void item(int type, int id);
    void equip(int id);
    void frag(int type, int id);
    void hero(const Value& hero);
    void skill(int skill, int level);
    void godSkill(int skill);
private:
    void fill(std::string_view title, Color color, std::string_view line, const std::string& text);
    Ref<Node> card;
    Ref<qoItem> cell;
    Ref<Label> title, line;
    Ref<Rich> text;
};
static Window<qoTipCommonWnd> window{"TipCommon", Passing | OnTop, [] { showAwardTip(ECommonAwardType::Hero, 2002); }};

void hideCommonTip() { window.hide(); }

// The order of the tests matters: once heroes and fragments are gone, whatever isn't an Item
// counts as a currency, and its id is dropped. Items are then split by the item table into
// consumables and equipment.
void showAwardTip(ECommonAwardType type, int id) {
    using Type = ECommonAwardType;
    qoTipCommonWnd& tip = window.show();
    // With nothing but a TemplateId, hero takes it for an award and fills in the starting values.
    if (type == Type::Hero) tip.hero({{"TemplateId", id}});
    else if (type == Type::HeroFrag || type == Type::EquipFrag) tip.frag(type, id);
    else if (type != Type::Item) tip.currency(type);
    else if (qoItemTable.IsConsumItem(id)) tip.item(type, id);
    else tip.equip(id);
}
// An empty Value is turned away before show, so no card opens for it.
void showHeroTip(const Value& hero) { if (hero) window.show().hero(hero); }
void showSkillTip(int skill, int level) { window.show().skill(skill, level); }
void showGodEquipSkillTips(const Value& skill) { window.show().godSkill(skill["SkillId"].num()); }

void qoTipCommonWnd::init() {
    Layout ui = load("xkbi/tips.xkbi");
    card = ui.node("card");
    cell = ui.get<qoItem>("cell");
    cell->setNeedTip(false);
    title = ui.label("title");
    line = ui.label("line");
    text = ui.get<Rich>("text");
}

// The card is as high as its text, and stands above the finger, or beside it where there is no room.
void qoTipCommonWnd::fill(std::string_view name, Color color, std::string_view under, const std::string& words) {
    title->show(name);
    title->color(color);
    line->show(under);
    text->height = 0;
    text->show(words);
    // The head of 128 holds the cell, title and line. A text 100 high gives 128 + 100 + 36 = 264;
    // without words the card is the head alone.
    float head = 128, height = head + (words.empty() ? 0 : text->text.y + 36);
    // Heights count upwards, so the parts of the head move by as much as the card grows, or sink
    // when it shrinks: from 264 to 128 they go down 136. The difference must be taken before
    // resize, and as it starts from the current height, repeated fills don't add up.
    float shift = height - card->height;
    card->resize(card->width, height);
    for (const Ref<Node>& part : std::initializer_list<Ref<Node>>{cell, title, line}) part->y += shift;
    text->put(text->x, height - head);
    Point finger = g_Stage->touched;
    // y is the middle of the card. With a height of 264 and the finger at 300, its lower edge is
    // at 360, its middle at 492 and its top at 624, which must be under Stage::Height. Otherwise
    // it goes below the finger, but never nearer than 12 to the bottom of the stage.
    float y = finger.y + 60 + height < Stage::Height ? finger.y + 60 + height / 2 : std::max(height / 2 + 12, finger.y - 60 - height / 2);
    // Leaves 24 free at either side. The card must be at least 48 narrower than the stage, as
    // clamp needs its lower bound not to exceed the upper.
    card->put(std::clamp(finger.x, card->width / 2 + 24, Stage::Width - card->width / 2 - 24), y);
}

// A quality below 1 gets the colour of 1.
static Color gradeColor(int quality) { return qoColor::getItemColor(std::max(quality, 1)); }

// The vote ticket has another number among the money panel types than among the awards, so it is
// translated for the description; other types are passed as they are. The id of -1 fills the place
// where items have theirs.
void qoTipCommonWnd::currency(int type) {
    auto shown = qoIconHelper::getMoneyPanelIconPath(type == ECommonAwardType::VoteTicket ? int(EMoneyPanelResType::VoteTicket) : type);
    cell->refreshAward({type, -1});
    fill(qoIconHelper::getAwardIconPath(type).name, gradeColor(5), "拥有:" + std::to_string(kWealthHandler->getWealthMoneyByType(type)), shown.description);
}

void qoTipCommonWnd::item(int type, int id) {
    auto& record = qoItemTable[id];
    cell->refreshAward({type, id});
    std::string under = "拥有:" + std::to_string(kBagItemHandler->getItemCountByTemplateId(id));
    if (record.sellPrice > 0 && qoItemTable.isItemCanSell(id)) under += "  售价:" + std::to_string(record.sellPrice);
    fill(record.name, gradeColor(record.quality), under, record.description);
}

// Percentages are stored as fractions: 0.05 is shown as +5%, while a plain 120 stays +120.
static std::string attrText(const ItemAttr& attr) {
    return std::string(getItemPropStr(attr.type)) + " +" + (attr.addition == EAttrAdditionType::Percent ? textOf(attr.value * 100) + "%" : textOf(attr.value));
}

void qoTipCommonWnd::equip(int id) {
    auto& record = qoItemTable[id];
    cell->refreshAward({ECommonAwardType::Item, id});
    std::string words = record.description;
    for (auto& attr : record.mainAttrList) words += "\n" + getRichColorString(attrText(attr), HEX_FONT_COLOR_GREEN);
    for (auto& attr : record.subAttrList) words += "\n" + getRichColorString(attrText(attr), HEX_FONT_COLOR_BLUE);
    fill(record.name, gradeColor(record.quality), "战力:" + std::to_string(kBagEquipHandler->getFvBagEquip(id)), words);
}

// The id of a hero fragment is looked up among the heroes, that of an equipment fragment among the
// items. For a hero already owned the words promise a star instead of the hero himself.
void qoTipCommonWnd::frag(int type, int id) {
    cell->refreshAward({type, id});
    if (type == ECommonAwardType::HeroFrag) {
        auto& record = qoHeroTable[id];
        bool owned = kHeroHandler->hasHeroByTemplateId(id);
        std::string needed = std::to_string(kHeroFragHandler->getHeroComposeNeeds(id).needFrag);
        return fill(record.name, qoColor::getHeroNameColor(record.quality), "拥有:" + std::to_string(kHeroFragHandler->getHeroFragCount(id)),
                    "聚齐" + needed + (owned ? "个碎片可以升星角色" : "个碎片可以合成角色") + record.name);
    }
    auto& record = qoItemTable[id];
    std::string fates = qoFateTable.getFateName(id);
    fill(record.name, gradeColor(record.quality), "拥有:" + std::to_string(kEquipFragHandler->getEquipFragCount(id)),
         "聚齐" + std::to_string(kEquipFragHandler->getEquipComposeNeeds(id).frags) + "个碎片可以合成装备" + record.name + (fates.empty() ? "" : "\n缘分：" + fates));
}

void qoTipCommonWnd::hero(const Value& hero) {
    int id = hero["TemplateId"].num();
    auto& record = qoHeroTable[id];
    Value shown = hero;
    bool fresh = !hero["Level"];                 // an award: as he comes
    if (fresh) shown = {{"TemplateId", id}, {"Quality", record.quality}, {"Star", record.star}, {"Level", 1}};
    cell->refreshHero(shown, true);
    static constexpr const char* countries[] = {"", "魏", "蜀", "吴", "群"};
    static constexpr const char* types[] = {"", "力将", "智将", "体将"};
    // The clamps keep a number outside the lists from reading past them: a country of 7 is shown
    // like 4. Zero gives an empty word.
    std::string under = std::string(countries[std::clamp(record.country, 0, 4)]) + "  " + types[std::clamp(record.heroType, 0, 3)];
    if (!fresh) under += "  LV." + hero["Level"].text();
    // The quality comes from shown, so an award takes the record's and an owned hero his own.
    fill(record.name, qoColor::getHeroNameColor(std::max(shown["Quality"].num(), 1)), under, record.description + "\n" + record.description2);
}

// Level 0 or less means not yet active: the effect gets a neutral heading and the part about the
// next level is left out.
void qoTipCommonWnd::skill(int skill, int level) {
    auto* record = qoHeroSkillTable.find(skill);
    if (!record) return hide(false);
    auto words = qoHeroSkillTable.getSkillLabel(level, *record);
    cell->refreshSkill(skill, level);
    cell->name->visible = false;
    auto heading = [](const char* text) { return "\n" + getRichColorString(text, HEX_FONT_COLOR_GOLD) + "\n"; };
    fill(record->name, gradeColor(5), level > 0 ? "Lv." + std::to_string(level) : "未激活",
         words.base + heading(level > 0 ? "当前效果" : "技能效果") + words.now + (level > 0 ? heading("下级效果") + words.next : ""));
}

// The description is that of level 1, whatever level the player has.
void qoTipCommonWnd::godSkill(int skill) {
    auto* record = qoGodSkillTable.find(skill);
    if (!record) return hide(false);
    cell->refreshOther(qoIconHelper::getGodSkillIconPath(skill));
    fill(record->name, gradeColor(5), "", kGodHandler->getGodSkillDesc(skill, 1));
}
