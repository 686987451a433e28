/*
 * Writes the description of one piece of equipment as a column of labels, rules and icons. Both
 * refreshes go the same way: look up the record, begin, which empties the sheet, write from the
 * top down, and finish, which lays the column. Until then nothing has its height, so the order of
 * the calls is the order on the sheet. fill comes after a refresh, because it needs the finished
 * height and what begin found out about the subject. The colours are picked as the lines are
 * written, so dark has to be set before.
 */
#include "qoEquipSubDetail.h"
#include "base/log.h"
#include "base/number.h"
#include "client/ui/qoIconHelper.h"
#include "engine/Layout.h"
#include "features/hero/qoHeroHandler.h"
#include "features/items/qoItem.h"
#include "pieces.h"
#include "qoBagEquipHandler.h"
#include "rules/bag/qoItemTable.h"
#include "rules/common/colors.h"
#include "rules/common/constants.h"
#include "rules/equip/holes.h"
#include "rules/equip/qoEquipTables.h"
#include "rules/hero/bonds.h"
#include <utility>

constexpr Color Ink = rgb(0x1C1A17), Chalk = rgb(0xF7F0E0), Bronze = rgb(0x7A4E1C), Gold = rgb(0xD9A441), Jade = rgb(0x2F7D5B),
                Ash = rgb(0x77716A);
constexpr size_t MostLines = 4;
constexpr float Gap = 4;  // between two lines

static const qoItemRecord* recordOf(int id) {
    auto* item = qoItemTable.find(id);
    if (!item) echo("qoEquipSubDetail_Detail:refresh invalidId: " + std::to_string(id));
    return item;
}

void qoEquipSubDetail::refreshDetail(const Value& equip, int hero) {
    auto* item = recordOf(equip["TemplateId"].num());
    // An unknown id leaves before begin, so the sheet keeps what it showed.
    if (!item) return;
    // The whole piece as text is the subject: if a gem or another value in it changes, it counts
    // as new and fill goes back to the beginning.
    begin(equip.json());
    auto lines = kBagEquipHandler->getBagEquipMainList(equip);
    for (size_t i = 0; i < std::min(lines.size(), MostLines); i++) write(lines[i], 22, dark ? Chalk : Ink);
    showWearers(*item);
    showSuit(*item, "套装", hero);
    Value gems = equip["AttrInfo"]["GemAttr"];
    if (gems.size()) rule();
    for (int i = 0; i < std::min(gems.size(), Holes); i++) showGem(gems[i]);
    if (double resonance = equip["AttrInfo"]["Addition"].real())
        write("宝石共鸣:基础属性+" + textOf(resonance * 100) + "%", 22, dark ? FONT_COLOR_GREEN : Jade);
    rule();
    write(item->description, 20, dark ? Gold : Bronze);
    finish();
}

void qoEquipSubDetail::refreshFragDetail(int id, bool described) {
    auto* item = recordOf(id);
    if (!item) return;
    begin(std::to_string(id));
    auto* grade = qoEquipQualityUpgradeTable.find(item->qualityUpgradeId, item->quality);
    // The grade's factor raises only the main attributes: 200 with an attrPhase of 1.5 gives 300,
    // and without a row it stays 200.
    double phase = grade ? grade->attrPhase : 1;
    std::vector<std::string> lines;
    for (auto& attr : item->mainAttrList) lines.push_back(attrText(attr.type, attr.addition, attr.value * phase));
    for (auto& attr : item->subAttrList) lines.push_back(attrText(attr.type, attr.addition, attr.value));
    for (size_t i = 0; i < std::min(lines.size(), MostLines); i++) write(lines[i], 22, dark ? Chalk : Ink);
    showWearers(*item);
    showSuit(*item, "套装装备", 0);
    if (described) {
        rule();
        write(item->description, 20, dark ? Gold : Bronze);
    }
    finish();
}

void qoEquipSubDetail::showWearers(const qoItemRecord& item) {
    std::string types = "限制:";
    for (int type : item.heroTypeList)
        if (type >= 1 && type <= 3) types += std::string(EHeroTypeDesc[type]) + " ";
    rule();
    write(types, 20, dark ? Gold : Bronze);
    write("缘分:" + qoFateTable.getFateName(item.id), 20, dark ? Gold : Bronze);
}

void qoEquipSubDetail::showSuit(const qoItemRecord& item, const std::string& caption, int hero) {
    auto* suit = item.emboitementId > 0 ? qoEquipSuitTable.find(item.emboitementId) : nullptr;
    if (!suit) return;
    rule();
    write(suit->name, 22, dark ? Gold : Bronze);
    auto cells = make<Node>(width, 72.f);
    std::vector<int> pieces;
    for (auto* piece : qoItemTable.getSuitList(suit->id)) pieces.push_back(piece->id);
    for (size_t i = 0; i < std::min<size_t>(pieces.size(), 4); i++) {
        auto cell = make<qoItem>(72.f);
        cell->refreshAward({ECommonAwardType::Item, pieces[i], 1}, {.count = false});
        cell->setShowGetWay(pieces[i]);
        cell->put(36 + float(i) * 84, 36);
        cells->add(cell);
    }
    cells->put(width / 2, 0);
    add(cells);
    // All pieces of the suit are asked about, though four at most are drawn. With three worn, the
    // steps for 2 and 3 are lit and the one for 4 is ash; without a hero nothing is judged and the
    // steps are plain.
    int worn = hero ? kHeroHandler->getEmboitement(hero, pieces) : 0, needed = 2;
    for (auto* ability : {&suit->abilityTwo, &suit->abilityThr, &suit->abilityFour}) {
        Color lit = dark ? FONT_COLOR_GREEN : Jade, plain = dark ? Chalk : Ink;
        write(caption + std::to_string(needed) + "件:" + calEquipSuit(*ability), 20, !hero ? plain : worn >= needed ? lit : Ash);
        needed++;
    }
}

void qoEquipSubDetail::showGem(const Value& gem) {
    std::string text;
    for (Value attr : gem["AttrList"]) text += " " + attrText(attr[0].num(), attr[1].num(), attr[2].real());
    auto icon = make<Image>(qoIconHelper::getItemIconPath(gem["TemplateId"].num()), 34.f, 34.f);
    icon->put(17, 15);
    write(text, 22, dark ? Chalk : Ink, 38);
    // The icon belongs to the line just written, so it moves along when the column is laid. That
    // line starts at 38, so 17 - 38 = -21 brings the icon back to 17 on the sheet.
    children().back()->add(icon);
    icon->x -= 38;
}

// ---- The sheet itself: written from the top, then laid

void qoEquipSubDetail::begin(const std::string& what) {
    isNew = std::exchange(subject, what) != what;
    clear();
}

// Only a much longer sheet has a bar beside it. The lines of one that is a little too long move together, so that none is cut off.
void qoEquipSubDetail::fill(Scroll& view) {
    // With 11 children there are 10 gaps, 40 in all: a sheet 20 too high is laid with gaps of 2,
    // one 41 too high keeps them and scrolls. With one child or none the limit is 0 or below, so
    // the division is not reached.
    float gaps = float(children().size()) - 1, over = height - view.height;
    if (over > 0 && over <= gaps * Gap) layColumn(*this, Gap - over / gaps);
    view.content->resize(view.width, height);
    put(view.width / 2, height / 2);
    if (isNew) view.scrollTo({});
    else view.settle();
}

void qoEquipSubDetail::write(std::string_view text, float size, Color color, float x) {
    auto line = make<Label>(TextStyle{.size = size, .color = color, .width = width - x}, text);
    line->anchor = {0, 0.5f};
    line->put(x, 0);
    add(line);
}

void qoEquipSubDetail::rule() {
    // There is nothing to part yet, so a sheet never begins with a rule.
    if (children().empty()) return;
    auto line = make<Image>("ui/image/common/rule.png", width, 8.f);
    line->put(width / 2, 0);
    add(line);
}

void qoEquipSubDetail::finish() { layColumn(*this, Gap); }

static Kind<qoEquipSubDetail> sheet("equipsheet", [](qoEquipSubDetail& sheet, const Element& e) { sheet.dark = e["ground"] == "dark"; });
