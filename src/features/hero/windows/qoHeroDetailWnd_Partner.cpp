// The three heroes who may serve another one, and lend him a share of their strength.
#include "base/number.h"
#include "client/ui/qoIconHelper.h"
#include "detail.h"
#include "features/hero/hero.h"
#include "features/hero/msg_Hero.h"
#include "features/hero/qoHeroHandler.h"
#include "features/items/qoItem.h"
#include "rules/bag/qoItemTable.h"
#include "rules/hero/bonds.h"
#include <fmt/core.h>

namespace {

// Fills one row for each of three slots from the servant table and from the hero's PartnerInfo,
// and turns taps into requests about that slot. fill() hands the rows to showSlot() with a slot
// number that starts at 1, and the same number goes to the dot, the chooser and the put-down
// request. A hero without a record in the servant table gets no rows.
class qoHeroDetailWnd_Partner : public HeroPanel {
public:
    qoHeroDetailWnd_Partner() : HeroPanel("xkbi/heroDetail_Partner.xkbi") {}
private:
    void fill() override;
    void showSlot(const Layout& row, int index, const qoHeroServantRecord::Slot& slot);
};

void qoHeroDetailWnd_Partner::fill() {
    auto* servants = qoHeroServantTable.find(hero.id);
    ui.rows("slots")->fill(servants ? 3 : 0, [&](const Layout& row, int i) { showSlot(row, i + 1, servants->slots[i]); });
}

void qoHeroDetailWnd_Partner::showSlot(const Layout& row, int index, const qoHeroServantRecord::Slot& slot) {
    int master = hero.entry["PartnerInfo"]["MasterTid"].num();
    // A hero with a master gets an empty partner without a look at PartnerList, so every slot of
    // his is locked. The list counts from 0, hence index - 1.
    OwnHero partner(master > 0 ? Value() : kHeroHandler->getHeroByTemplateId(hero.entry["PartnerInfo"]["PartnerList"][index - 1].num()));
    std::string lock;
    if (master > 0) lock = fmt::format("已经是{}的随从，不能再携带随从", qoHeroTable[master].name);
    else if (!partner && hero.level < slot.attrLevel) lock = fmt::format("{}级解锁该栏位", slot.attrLevel);

    const char* kind = getItemPropStr(slot.attrType);
    row.image("type")->show(qoIconHelper::getHeroTypeIconPath(slot.attrType.number));
    // The percent is a fraction: an FV of 2000 at 0.05 gives +100, and the description shows it as
    // 5%.
    row.label("bonus")->show(fmt::format("{} +{}", kind, textOf(partner.info["FV"].real() * slot.percent)));
    row.label("description")->show(fmt::format("提供自身战斗力的{}%作为{}加成", textOf(slot.percent * 100), kind));
    row.label("lockText")->show(lock);
    row.node("locked")->visible = !lock.empty();
    row.node("ground")->grey = lock.empty() ? AsAbove : Yes;
    row.node("ground")->alpha = lock.empty() ? 1 : 0.55f;
    row.node("btnAdd")->visible = lock.empty() && !partner;
    row.node("serving")->visible = bool(partner);
    row.get<Dot>("dot")->show(kHeroHandler->getHeroCanParner(hero.entry, index));
    row.onTap("btnAdd", [this, index] { showHeroSelectPartner(index, hero.id); });
    row.onTap("btnDown", [this, index] { WS_Hero_PutDownPartner_Req(index, hero.id); });
    // The taps are bound before this return, because an empty slot still needs btnAdd. Only the
    // head and the power need a partner.
    if (!partner) return;
    row.get<qoItem>("head")->refreshHero(partner.info);
    row.digits("power")->show(partner.info["FV"].num());
}

}

Ref<HeroPanel> createHeroPartnerDetailPanel() { return make<qoHeroDetailWnd_Partner>(); }
