// The card that explains what a finger rests on: it stands beside the finger and goes with it. One that a tap has
// opened stays until the next touch.
#include "base/number.h"
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/fit.h"
#include "client/ui/qoIconHelper.h"
#include "engine/Rich.h"
#include "engine/Stage.h"
#include "features/bag/qoBagItemHandler.h"
#include "features/equip/qoBagEquipHandler.h"
#include "features/equip/qoEquipFragHandler.h"
#include "features/equip/qoEquipSubDetail.h"
#include "features/gods/qoGodHandler.h"
#include "features/hero/qoHeroFragHandler.h"
#include "features/hero/qoHeroHandler.h"
#include "features/items/qoItem.h"
#include "rules/bag/qoItemTable.h"
#include "rules/common/colors.h"
#include "rules/common/texts.h"
#include "rules/gods/qoGodTables.h"
#include "rules/hero/bonds.h"
#include "rules/hero/qoHeroSkillTable.h"
#include "rules/hero/qoHeroTable.h"
#include "rules/player/currencies.h"
#include "tips.h"
#include <algorithm>

// Each kind of tip refreshes the cell, works out its strings and ends in fill, which sizes the
// card and then calls place. Only a skill that is not in the table ends otherwise: it hides the
// window again.
class qoTipCommonWnd : public qoBaseWnd {
public:
    void init() override;
    void currency(int type);
    void item(int id);
    void equip(int id);
    void frag(int type, int id);
    void hero(const Value& hero);
    void skill(int skill, int level);
    void picture(std::string_view path, std::string_view name, std::string_view under, std::string_view words);
private:
    void fill(std::string_view title, Color color, std::string_view line, std::string_view text, int piece = 0);
    void place();
    Ref<Node> card, ink;
    Ref<qoItem> cell;
    Ref<Label> title, line;
    Ref<Rich> text;
    Ref<qoEquipSubDetail> sheet;
};
static Window<qoTipCommonWnd> window("TipCommon", Passing | OnTop);

void hideCommonTip() { window.hide(); }

void showAwardTip(ECommonAwardType type, int id) {
    using Type = ECommonAwardType;
    qoTipCommonWnd& tip = window.show();
    // An award names its hero by template id alone; with no Level in the value, hero() shows him
    // as the table has him. The order of the tests counts: whatever is neither hero, fragment nor
    // item is taken for a currency, and only among items does the table tell equipment from the
    // rest.
    if (type == Type::Hero) tip.hero({{"TemplateId", id}});
    else if (type == Type::HeroFrag || type == Type::EquipFrag) tip.frag(type, id);
    else if (type != Type::Item) tip.currency(type);
    else if (qoItemTable.isEquip(id)) tip.equip(id);
    else tip.item(id);
}
void showHeroTip(const Value& hero) {
    // An empty value opens nothing and leaves a tip that is already shown as it is.
    if (hero) window.show().hero(hero);
}
void showSkillTip(int skill, int level) { window.show().skill(skill, level); }
void showPictureTip(std::string_view picture, std::string_view title, std::string_view line, std::string_view text) {
    window.show().picture(picture, title, line, text);
}

void showGodEquipSkillTips(const Value& skill) {
    int id = skill["SkillId"].num();
    // A skill that the table lacks opens no tip. The description is that of level 1, whatever
    // level the given value may hold.
    if (auto* record = qoGodSkillTable.find(id))
        showPictureTip(qoIconHelper::getGodSkillIconPath(id), record->name, "", kGodHandler->getGodSkillDesc(id, 1));
}

void qoTipCommonWnd::init() {
    Layout ui = load("xkbi/tips.xkbi");
    card = ui.node("card");
    ink = ui.node("ink");
    cell = ui.get<qoItem>("cell");
    // The cell is already part of a tip and must not call up another.
    cell->setNeedTip(false);
    title = ui.label("title");
    line = ui.label("line");
    text = ui.get<Rich>("text");
    sheet = ui.get<qoEquipSubDetail>("sheet");
    auto anywhere = make<Pad>();
    anywhere->put(width / 2, height / 2);
    anywhere->pressed = [this](const Touch&) {  // the touch goes on to what lies behind
        hide();
        return false;
    };
    add(anywhere, 1);
}

// The card is as high as its text and the sheet of the piece of equipment, when it shows one.
void qoTipCommonWnd::fill(std::string_view name, Color color, std::string_view under, std::string_view words, int piece) {
    constexpr float Head = 130, Gap = 8, Foot = 30;
    title->show(name);
    title->color(color);
    line->show(under);
    text->height = 0;
    text->show(words);
    // piece is the id of the equipment; the default 0 means that there is no sheet. Only equip()
    // passes one.
    sheet->visible = piece;
    if (piece) sheet->refreshFragDetail(piece, false);
    // Words that come out 100 high give written = 108, so the card is 130 + 108 + 30 = 268 high,
    // or 468 with a sheet of 200. Without words the gap goes too, and 160 are left.
    float written = words.empty() ? 0 : text->text.y + Gap, height = Head + written + (piece ? sheet->height : 0) + Foot;
    // These three stand in the head, but y counts from the bottom, so they move by as much as the
    // card grows or shrinks: by 200 from 268 to 468. This needs the old height and must come
    // before the next line sets the new one.
    for (const Ref<Node>& part : std::initializer_list<Ref<Node>>{cell, title, line}) part->y += height - card->height;
    card->height = ink->height = height;
    // In a card of 468 the text starts at 338 and the sheet at 338 - 108 = 230, which is its own
    // 200 and the foot of 30.
    text->y = height - Head;
    sheet->y = text->y - written;
    // Last, because the side of the finger on which the card fits depends on its new height.
    place();
}

// Above the finger, else below it, else beside it.
void qoTipCommonWnd::place() {
    constexpr float Off = 60, Rim = 12;
    Point at = g_Stage->touched, half{card->width / 2, card->height / 2};
    // The tests take the whole height, the shifts only half, because the card is put by its
    // middle. With a height of 268 and the finger at y 100 the middle goes to 100 + 60 + 134 =
    // 294, so the lower edge is 60 above the finger. Beside the finger, the card goes to the half
    // of the stage that the finger is not in.
    if (at.y + Off + card->height < Stage::Height) at.y += Off + half.y;
    else if (at.y - Off - card->height > 0) at.y -= Off + half.y;
    else at.x += (at.x < Stage::Width / 2 ? 1.f : -1.f) * (Off + half.x);
    at = onScreen(*card, at, Rim);
    card->put(at.x, at.y);
}

// A quality of 0 or less takes the colour of quality 1.
static Color gradeColor(int quality) { return qoColor::getItemColor(std::max(quality, 1)); }

void qoTipCommonWnd::currency(int type) {
    auto shown = qoIconHelper::getAwardIconPath(type);
    const char* field = wealthFieldOf(type);  // none for experience
    cell->refreshAward({type, -1});
    // A currency brings no quality along, so its name takes the colour of 5, as skills and
    // pictures do. Without a field in the wealth the line stays empty.
    fill(shown.name, gradeColor(5), field ? "拥有:" + textOf(g_GameData["Wealth"][field].real()) : "", shown.description);
}

void qoTipCommonWnd::item(int id) {
    auto& record = qoItemTable[id];
    cell->refreshAward({ECommonAwardType::Item, id});
    std::string under = "拥有:" + std::to_string(kBagItemHandler->getItemCountByTemplateId(id));
    // A price in the table is not enough; the item must also be one that can be sold. Three of
    // them at a price of 50 read "拥有:3  售价:50".
    if (record.sellPrice > 0 && qoItemTable.isItemCanSell(id)) under += "  售价:" + std::to_string(record.sellPrice);
    fill(record.name, gradeColor(record.quality), under, record.description);
}

void qoTipCommonWnd::equip(int id) {
    auto& record = qoItemTable[id];
    cell->refreshAward({ECommonAwardType::Item, id});
    // The id goes along as the piece, which brings up the sheet; the line tells the fighting power
    // where other items tell their number.
    fill(record.name, gradeColor(record.quality), "战力:" + std::to_string(kBagEquipHandler->getFvBagEquip(id)), record.description, id);
}

void qoTipCommonWnd::frag(int type, int id) {
    cell->refreshAward({type, id});
    if (type == ECommonAwardType::HeroFrag) {
        auto& record = qoHeroTable[id];
        Value owned = kHeroHandler->getHeroByTemplateId(id)["HeroBaseInfo"];
        std::string use = "聚齐" + std::to_string(kHeroFragHandler->getHeroComposeNeeds(id).needFrag) +
                          (owned ? "个碎片可以升星角色" : "个碎片可以合成角色") + record.name;
        // At full stars the fragments no longer raise him, so this sentence replaces the one above
        // instead of following it. The temple is named only from rarity S upwards.
        if (owned["Star"].num() >= record.startMax) {
            const char* temple = record.rarity >= ERarityType::S ? "用于英灵殿祭祀，或" : "";
            use = record.name + "已满星，多余的碎片可以" + temple + "熔炼为玉魂";
        }
        return fill(record.name, qoColor::getHeroNameColor(record.quality),
                    "拥有:" + std::to_string(kHeroFragHandler->getHeroFragCount(id)), use);
    }
    // What is left is a fragment of equipment. One id serves for the item's record, its fates, the
    // fragments needed and the fragments owned.
    auto& record = qoItemTable[id];
    std::string fates = qoFateTable.getFateName(id);
    std::string needed = std::to_string(kEquipFragHandler->getEquipComposeNeeds(id).frags);
    fill(record.name, gradeColor(record.quality), "拥有:" + std::to_string(kEquipFragHandler->getEquipFragCount(id)),
         "聚齐" + needed + "个碎片可以合成装备" + record.name + (fates.empty() ? "" : "\n缘分：" + fates));
}

void qoTipCommonWnd::hero(const Value& hero) {
    int id = hero["TemplateId"].num();
    auto& record = qoHeroTable[id];
    Value shown = hero;
    bool fresh = !hero["Level"];  // an award: as he comes
    // An award has no hero data yet, so a hero of level 1 with the quality and stars of the table
    // is made up; the cell and heroName can then read him like an owned one.
    if (fresh) shown = {{"TemplateId", id}, {"Quality", record.quality}, {"Star", record.star}, {"Level", 1}};
    cell->refreshHero(shown, true);
    // After refreshHero, which was given the made-up level 1; that level should not be read as a
    // promise.
    if (fresh) cell->setItemLevel("");
    static constexpr const char* countries[] = {"", "魏", "蜀", "吴", "群"};
    static constexpr const char* types[] = {"", "力将", "智将", "体将"};
    // The clamps keep the index inside the arrays: a country of 6 is shown as 4, "群", and a
    // negative one as 0, which is blank.
    std::string under = std::string(countries[std::clamp(record.country, 0, 4)]) + "  " + types[std::clamp(record.heroType, 0, 3)];
    if (!fresh) under += "  LV." + hero["Level"].text();
    HeroName name = heroName(shown);
    fill(fresh ? record.name : name.text, gradeColor(name.color), under, record.description + "\n" + record.description2);
}

void qoTipCommonWnd::skill(int skill, int level) {
    auto* record = qoHeroSkillTable.find(skill);
    // showSkillTip has opened the window before the skill is looked up, so an unknown one has to
    // close it again.
    if (!record) return hide(false);
    auto words = qoHeroSkillTable.getSkillLabel(level, *record);
    cell->refreshSkill(skill, level);
    cell->name->visible = false;
    auto heading = [](const char* text) { return "\n" + getRichColorString(text, HEX_FONT_COLOR_GOLD) + "\n"; };
    std::string text = words.base;
    // Level 3 gives "Lv.3" and the heading for the present effect; level 0 gives "未激活" and the
    // neutral heading, since nothing is in effect yet. A part without words gets no heading.
    if (!words.now.empty()) text += heading(level > 0 ? "当前效果" : "技能效果") + words.now;
    if (!words.next.empty()) text += heading("下级效果") + words.next;
    fill(record->name, gradeColor(5), level > 0 ? "Lv." + std::to_string(level) : "未激活", text);
}

void qoTipCommonWnd::picture(std::string_view path, std::string_view name, std::string_view under, std::string_view words) {
    cell->refreshOther(path);
    fill(name, gradeColor(5), under, words);
}
