// A hero's next star. Beyond the last one, the fragments of the best heroes go to the temple.
#include "client/ui/bubble.h"
#include "client/ui/effects.h"
#include "detail.h"
#include "features/hero/msg_Hero.h"
#include "features/hero/qoHeroFragHandler.h"
#include "features/hero/qoHeroHandler.h"
#include "features/temple/temple.h"
#include "rules/hero/growth.h"

namespace {

// Compares a hero's growth at his present star with the next, shows the price and asks for the
// upgrade. price() is the common source: fill() displays it and onStarUpgrade() tests it before
// the request goes out. isTop() divides the two states: at startMax the next star, the price and
// the upgrade button disappear and the summit takes their place.
class qoHeroDetailWnd_Starup : public HeroPanel {
public:
    qoHeroDetailWnd_Starup();
private:
    void fill() override;
    void onStarUpgrade();
    bool isTop() const { return hero.star >= hero.record().startMax; }
    // The soul is read from the record of the present star, while the stones in price() come from
    // the record of the star to be reached.
    Award soul() const { return {ECommonAwardType::Soul, 0, qoHeroStarUpgradeTable[hero.star].gold}; }
    Award fragments() const { return {ECommonAwardType::HeroFrag, hero.id, kHeroFragHandler->getHeroComposeNeeds(hero.id).needFrag}; }
    std::vector<Award> price() const;
};

qoHeroDetailWnd_Starup::qoHeroDetailWnd_Starup() : HeroPanel("xkbi/heroDetail_Starup.xkbi") {
    onTap("btnStarUp", [this] { onStarUpgrade(); });
    onTap("btnTemple", [this] { showHeroTempleWnd(hero.record().heroType); });
}

std::vector<Award> qoHeroDetailWnd_Starup::price() const {
    std::vector<Award> parts{soul(), fragments()};
    // Only an awakened hero pays stones. The lookup asks for star + 1, so both callers rule out
    // the top star before they call price().
    if (hero.awake)
        for (auto& stone : qoHeroAwakeUpgradeTable.at(hero.record().awakeId, hero.star + 1).item) parts.push_back(stone);
    return parts;
}

void qoHeroDetailWnd_Starup::fill() {
    bool top = isTop();
    ui.get<Stars>("stars")->show(hero.star, hero.record().startMax, hero.awake);
    ui.digits("nowStar")->show(hero.star);
    ui.digits("nextStar")->show(hero.star + 1);
    ui.node("arrow")->visible = ui.node("after")->visible = ui.node("btnStarUp")->visible = !top;
    layRow({ui.node("before"), ui.node("arrow"), ui.node("after")}, ui.root()->width / 2, 24);
    // Stays empty at the top, so that no growth is asked for beyond the last star and showRise()
    // gets no second value.
    std::optional<Triple> next;
    if (!top) next = getHeroGrow(hero.info, hero.star + 1, hero.quality);
    showRise(*ui.rows("growth"), "成长", getHeroGrow(hero.info, hero.star, hero.quality), next);
    ui.get<Costs>("costs")->show(top ? std::vector<Award>() : price());
    ui.node("summit")->visible = top;
    // The temple button needs both the last star and a rarity of S or higher.
    ui.node("btnTemple")->visible = top && hero.record().rarity >= ERarityType::S;
    ui.get<Dot>("dotTemple")->show(kHeroFragHandler->getHeroCanTemple(hero.record().heroType));
}

void qoHeroDetailWnd_Starup::onStarUpgrade() {
    if (isTop()) return showBubble("已到最大星级");
    // Fragments and soul are tested first, in that order, and the whole price with any stones only
    // when they suffice. The request goes out if both tests pass.
    if (affords({fragments(), soul()}) && affords(price())) WS_Hero_UpgradeStar_Req(hero.id);
}

}

Ref<HeroPanel> createHeroDetailWnd_StarupPanel() { return make<qoHeroDetailWnd_Starup>(); }
