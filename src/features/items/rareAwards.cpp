/*
 * Tells which awards are rare and lays a looping glow over their cells, or takes it off when a
 * cell is filled with a common one.
 */
#include "rareAwards.h"
#include "awardCells.h"
#include "engine/Skeleton.h"
#include "engine/Stage.h"
#include "rules/bag/qoItemTable.h"
#include <cmath>

bool isRareAward(const Award& award) {
    using Type = ECommonAwardType;
    if (award.type == Type::Hero || award.type == Type::HeroFrag || award.type == Type::Diamond || award.type == Type::BarMoney)
        return true;
    return qoItemTable.getItemQuality(award.id) >= EItemQuality::Golden;
}

void setGlow(Node& cell, bool shines) {
    // The glow is found by its name, so a second call neither doubles nor restarts it.
    auto glow = findNode(&cell, "glow");
    if (glow && !shines) glow->remove();
    if (glow || !shines) return;
    auto made = make<Skeleton>("effect/vorl/ui_gaojizhuangbei/ui_gaojizhuangbei");
    made->name = "glow";
    made->put(cell.width / 2, cell.height / 2);
    made->scale = cell.width / 110;
    made->play("animation", true);
    // At 7.5 seconds of stage time a loop of 2 seconds starts at 1.5, where the others are. A
    // length of zero is skipped, since fmod has no result for it.
    if (float round = made->lengthOf("animation"); round > 0) made->seek(float(std::fmod(g_Stage->time, round)));  // all in step
    cell.add(made);
}

void showAward(qoItem& cell, const Award& award, qoItem::Shown what) {
    cell.refreshAward(award, what);
    setGlow(cell, isRareAward(award));
}

std::vector<Ref<Node>> showShining(const Layout& ui, const std::vector<Award>& awards, qoItem::Shown what) {
    return fillCells(ui, "award", int(awards.size()), [&](qoItem& cell, int i) { showAward(cell, awards[i], what); });
}
