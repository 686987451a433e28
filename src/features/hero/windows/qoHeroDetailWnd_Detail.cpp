// The first tab: what is told of a hero, and all his attributes.
#include "base/number.h"
#include "client/ui/qoIconHelper.h"
#include "client/ui/ui.h"
#include "detail.h"
#include "features/hero/qoHeroHandler.h"
#include "rules/bag/qoItemTable.h"
#include <algorithm>
#include <cmath>

namespace {

// fill works out the attribute table once and hands it to both lists. showBases splits each of the
// first three attributes into the hero's own part and what addedTo finds, and sets the growth
// beside it; showCombat shows the totals undivided.
class qoHeroDetailWnd_Detail : public HeroPanel {
public:
    qoHeroDetailWnd_Detail() : HeroPanel("xkbi/heroDetail_Detail.xkbi") { ui.onTap("btnExplain", showAttrExplainWnd); }
private:
    void fill() override;
    double addedTo(int type) const;
    void showBases(const HeroAttributes& attrs);
    void showCombat(const HeroAttributes& attrs);
};

void qoHeroDetailWnd_Detail::fill() {
    auto& record = hero.record();
    ui.image("portrait")->show(qoIconHelper::getHeroCardIconPath(hero.id, hero.info["AvatarId"].num()));
    showTags(ui, record, hero.aptitude());
    ui.label("role")->show(record.description0);
    ui.label("description")->show(record.description);
    ui.label("description2")->show(record.description2);
    auto attrs = getHeroAttributeTable(hero.entry);
    showBases(attrs);
    showCombat(attrs);
}

// In both lists an entry holds the attribute type at 0 and the amount at 2. All entries of the
// type are summed first and rounded once at the end, so 1.3 and 1.3 give 3, not 2. Without a match
// the result is 0.
double qoHeroDetailWnd_Detail::addedTo(int type) const {  // by training and partners
    double sum = 0;
    for (const Value& list : {hero.entry["WashInfo"]["MAttr"], hero.entry["PartnerInfo"]["PartnerAttr"]})
        for (Value attr : list)
            if (attr[0].num() == type) sum += attr[2].real();
    return std::floor(sum + 0.5);
}

void qoHeroDetailWnd_Detail::showBases(const HeroAttributes& attrs) {
    auto growth = getHeroGrow(hero.info, hero.star, hero.quality);
    ui.rows("bases")->fill(3, [&](const Layout& row, int i) {
        // Attribute types count from 1 and rows from 0, hence i + 1 for the type but plain i for
        // growth.
        double added = addedTo(i + 1);
        row.image("type")->show(qoIconHelper::getHeroTypeIconPath(i + 1));
        // The table already contains the added part, so it is taken off first: a total of 1250
        // with 200 added reads 1050 +200.
        row.digits("value")->show(textOf(attrs[i + 1] - added) + (added > 0 ? " +" + textOf(added) : ""));
        // This must follow the show above, as the width depends on the text. Text 312 wide is
        // scaled to 0.5 at most; the min keeps short text from being enlarged.
        row.digits("value")->scale = std::min(row.digits("value")->scale, 156 / row.digits("value")->width);
        row.label("name")->show(std::string(getItemPropStr(i + 1)) + "成长");
        row.label("growth")->show(textOf(toTenths(growth[i])));
    });
}

void qoHeroDetailWnd_Detail::showCombat(const HeroAttributes& attrs) {
    using A = EAttrType;
    // Only the attack that the hero uses gets a line, and it stands first.
    int attack = hero.record().attackType == EAttackType::Magic ? A::MagicAttack : A::PhysicAttack;
    const int lines[] = {attack, A::HP, A::PhysicDefend, A::MagicDefend, A::Violent, A::Tough, A::Hit, A::Dodge, A::PierceDamage, A::Block};
    // The number of rows comes from the array, so a type added there gets its row without further
    // change.
    ui.rows("attrs")->fill(int(std::size(lines)), [&](const Layout& row, int i) {
        row.label("name")->show(getItemPropStr(lines[i]));
        row.digits("value")->show(attrs[lines[i]]);
    });
}

}

Ref<HeroPanel> createHeroDetailDetailPanel() { return make<qoHeroDetailWnd_Detail>(); }
