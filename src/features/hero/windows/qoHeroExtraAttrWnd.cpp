// The attributes that are cast into a hero from his own fragments.
#include "HeroWnd.h"
#include "client/ui/Window.h"
#include "features/hero/hero.h"
#include "features/hero/msg_Hero.h"
#include "features/hero/qoHeroFragHandler.h"
#include "features/items/qoItem.h"
#include "rules/bag/qoItemTable.h"
#include "rules/hero/growth.h"
#include <algorithm>
#include <fmt/core.h>

namespace {

// Lists the attributes in a hero's CastList with their level, value and price in his own
// fragments, and asks to raise one of them. fill() shows the fragments owned and those that the
// next star would need, then passes each entry to showEntry(). That looks up the level in the
// table and binds the button, which tests the fragments again before the request is sent.
class qoHeroExtraAttrWnd : public HeroWnd {
public:
    void init() override;
private:
    void fill() override;
    void showEntry(const Layout& line, const Value& entry) const;

    std::optional<Layout> ui;
};

Window<qoHeroExtraAttrWnd> window("HeroExtraAttr", Dark | Outside);

void qoHeroExtraAttrWnd::init() {
    ui = load("xkbi/heroExtraAttr.xkbi");
    ui->rows("entries")->empty = ui->node("none");
}

void qoHeroExtraAttrWnd::fill() {
    ui->get<qoItem>("fragment")->refreshAward({ECommonAwardType::HeroFrag, hero.id});
    ui->digits("owned")->show(kHeroFragHandler->getHeroFragCount(hero.id));
    // At the last star nothing is needed, and the 0 leaves the label empty.
    int forStar = hero.star < hero.record().startMax ? kHeroFragHandler->getHeroComposeNeeds(hero.id).needFrag : 0;
    ui->label("forStar")->show(forStar ? fmt::format("升星需要{}个", forStar) : "");
    // A hero whose extraAttrUpId has no record for level 1 gets an empty list, whatever his
    // CastList holds.
    Value entries = qoHeroExtraAttrUpgradeTable.find(hero.record().extraAttrUpId, 1) ? hero.entry["CastList"] : Value();
    // No more than EAttrType::MaxNum entries are drawn, even if the list is longer.
    ui->rows("entries")->fill(std::min<int>(entries.size(), EAttrType::MaxNum), [&](const Layout& line, int i) {
        showEntry(line, entries[i]);
    });
}

void qoHeroExtraAttrWnd::showEntry(const Layout& line, const Value& entry) const {
    // AttrInfo holds the type at 0 and the value at 2.
    int type = entry["AttrInfo"][0].num(), level = bounded(entry["Level"]), map = hero.record().extraAttrUpId;
    // The top is where the table ends: with records up to level 10, an entry at 10 has no
    // successor and loses its offer.
    bool top = !qoHeroExtraAttrUpgradeTable.find(map, level + 1);
    line.image("icon")->show(fmt::format("image/icon/attrtype/attrtype_{}.jpg", type));
    line.label("name")->show(getItemPropStr(type));
    line.digits("level")->show(level);
    line.digits("value")->show(fmt::format("+{}", entry["AttrInfo"][2].num()));
    // The price stands in the record of the present level, not in that of the next.
    int cost = qoHeroExtraAttrUpgradeTable.at(map, level).costFrag;
    line.digits("cost")->show(cost);
    line.node("btnUpgrade")->grey = kHeroFragHandler->getHeroFragCount(hero.id) < cost ? Yes : AsAbove;
    line.node("offer")->visible = !top;
    line.node("top")->visible = top;
    // The request names the entry by its own Index, which need not be its row. Id, index and cost
    // are copied, so the tap does not depend on the entry or on this call.
    line.onTap("btnUpgrade", [id = hero.id, index = entry["Index"].num(), cost] {
        if (affords({{ECommonAwardType::HeroFrag, id, cost}})) WS_Hero_Cast_Req(id, index);
    });
}

}

void showHeroExtraAttrWnd(const Value& hero) { window.show().present(OwnHero(hero)); }
