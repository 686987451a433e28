/*
 * Tells a shape from its record in qoTechTable, as text or as a badge that strikes and fades.
 * show() sets the badge's picture to its starting state, queues its steps, then splits each bonus
 * into bubbles that wait their turn, rise and remove themselves. An attribute whose type isn't
 * above 0 gives no bonus.
 */
#include "qoFormationHelper.h"
#include "base/Random.h"
#include "base/number.h"
#include "engine/Layout.h"
#include "rules/bag/qoItemTable.h"
#include "rules/tech/qoTechTable.h"
#include <cmath>
#include <fmt/core.h>

static std::string bonusOf(const TechAttr& attr, int level) { return "增加" + textOf(attr.at(level)) + "点" + getItemPropStr(attr.type); }

qoFormationHelper::Desc qoFormationHelper::getFormationDesc(int id, int level) {
    // An id that the table doesn't have is told as no shape, so callers may ask without checking
    // first.
    auto* tech = qoTechTable.find(id);
    if (!tech) return {"无阵型", "无阵法效果", ""};
    return {tech->name, tech->attr1.type > 0 ? bonusOf(tech->attr1, level) : "无阵法效果",
            tech->attr2.type > 0 ? bonusOf(tech->attr2, level) : ""};
}

std::string qoFormationHelper::iconOf(int tech) { return fmt::format("image/icon/formation/small_formation_{}.png", tech); }

// ---- The badge

qoFormationBadge::qoFormationBadge() : badge(make<Image>("", 150.f, 150.f)), title(make<Image>("", 150.f, 49.f)) {
    title->put(75, -14);
    badge->add(title);
    add(badge);
    badge->visible = false;
}

bool qoFormationBadge::show(int tech, int level, bool numbers) {
    // Steps left from an earlier strike would go on changing scale and alpha under the new one.
    badge->stop();
    badge->visible = tech && level >= 1;
    if (!badge->visible) return false;
    badge->show(fmt::format("image/icon/formation/formation_{}.png", tech));
    title->show(fmt::format("image/icon/formation/text_{}.png", tech));
    // It starts three times as large and unseen, shrinks to its size in an eighth of a second,
    // shakes a little, rests for a second and grows away: about a second and a half in all.
    badge->scale = 3;
    badge->alpha = 0;
    badge->run()
        .fadeTo(1, 0.125f)
        .along()
        .scaleTo(1, 0.125f)
        .scaleTo(1.05f, 0.1f)
        .scaleTo(0.95f, 0.1f)
        .scaleTo(1, 0.1f)
        .wait(1)
        .fadeTo(0, 0.08f)
        .along()
        .scaleTo(2, 0.08f)
        .hide();
    if (!numbers) return true;

    auto& record = qoTechTable[tech];
    int first = record.attr1.type > 0 ? int(record.attr1.at(level)) : 0, second = record.attr2.type > 0 ? int(record.attr2.at(level)) : 0;
    // A first bonus above 40 makes four bubbles, else two, and a second bonus halves that for
    // both: 50 alone comes in four, 50 with 20 in two each, 30 with 20 in one each.
    int parts = (first > 40 ? 4 : 2) / (second > 0 ? 2 : 1);
    showBonus(record.attr1.type, first, parts, 0.15f);
    showBonus(record.attr2.type, second, parts, first > 0 ? 0.65f : 0.15f);
    return true;
}

// In several numbers, nearly alike, that add up to the whole.
void qoFormationBadge::showBonus(int attr, int total, int parts, float delay) {
    for (int part = 1, left = total; part <= parts && total > 0; part++) {
        // All but the last take an even share, give or take 4 percent, rounded up; the last takes
        // what is left, so the sum is exact. 50 in four gives three of 12 or 13 and a last one of
        // 11 to 14.
        int number = part == parts ? left : int(std::ceil(double(total) / parts * randomInt(96, 104) / 100));
        left -= number;
        showBubble(attr, number, delay + 0.1f + 0.3f * float(part - 1));
    }
}

void qoFormationBadge::showBubble(int attr, int number, float delay) {
    auto bubble = make<Node>(110.f, 44.f);
    auto icon = make<Image>(fmt::format("image/combat/bubble_formation/bubble_{}.png", attr));
    auto digits = make<Digits>("image/combat/bubble/self_bj_green.png");
    icon->put(22, 22);
    digits->anchor = {0, 0.5f};
    digits->put(47, 22);
    digits->show((number > 0 ? "+" : "") + std::to_string(number));
    bubble->add(icon);
    bubble->add(digits);
    bubble->scale = 0.7f;
    bubble->alpha = 0;
    bubble->put(float(randomInt(-15, 15)), 100);
    bubble->run().wait(delay).fadeTo(1, 0.125f).along().moveBy(0, 70, 0.6f).fadeTo(0, 0.2f).along().moveBy(0, 20, 0.25f).remove();
    add(bubble, 1);
}

static Kind<qoFormationBadge> kind("formationbadge", nullptr);
