// A hero before and after his awakening, and what it takes: the stones of all the stars that he has.
#include "HeroWnd.h"
#include "client/ui/Window.h"
#include "client/ui/effects.h"
#include "features/hero/hero.h"
#include "features/hero/msg_Hero.h"
#include "features/hero/qoHeroAvatar.h"
#include "rules/hero/growth.h"
#include <algorithm>
#include <fmt/core.h>

namespace {

// Adds up the table rows of his awakeId from the lowest star to the one he has, so a hero of three
// stars pays for the rows up to 3. Equal things are merged into one part, which affords relies on
// when it tests each part alone.
std::vector<Award> priceOf(const OwnHero& hero) {
    std::vector<Award> sums;
    for (auto& row : qoHeroAwakeUpgradeTable) {
        if (row.rarity != hero.record().awakeId || row.star > hero.star) continue;
        for (auto& part : row.item) {
            auto same = std::ranges::find_if(sums, [&](auto& sum) { return sum.type == part.type && sum.id == part.id; });
            if (same == sums.end()) sums.push_back(part);
            else same->count += part.count;
        }
    }
    return sums;
}

class qoHeroAwakeWnd : public HeroWnd {
public:
    void init() override;
private:
    void fill() override;
    void showState(const std::string& which, int awake);
    void onHeroAwake();

    std::optional<Layout> ui;
};

Window<qoHeroAwakeWnd> window("HeroAwake", Dark);

void qoHeroAwakeWnd::init() {
    ui = load("xkbi/hero_Awake.xkbi");
    ui->onTap("btnAwake", [this] { onHeroAwake(); });
    sway(*ui->node("arrow"), 5);
}

void qoHeroAwakeWnd::fill() {
    showState("before", 0);
    showState("after", 1);
    ui->image("ground")->show(hallPicture("terrace", hero.record().country));
    ui->image("moon")->show(hallPicture("moon", hero.record().country));
    showAura(*ui, hero.id);
    ui->get<Costs>("costs")->show(priceOf(hero));
}

// Both halves use the same names behind the prefix "before" or "after", so the layout must have
// each part twice.
void qoHeroAwakeWnd::showState(const std::string& which, int awake) {
    ui->image(which + "Rarity")->show(fmt::format("image/herodetail/herodetail_rarity{}.png", hero.record().rarity + awake));
    ui->get<Stars>(which + "Stars")->show(hero.star, 5, awake);
    ui->get<qoHeroAvatar>(which + "Avatar")->refresh(hero.id, hero.info["AvatarId"].num());
    // The entry is made by hand, since his real one would give both halves his present state of
    // awakening.
    setHeroName(*ui->label(which + "Name"), {{"TemplateId", hero.id}, {"Quality", hero.quality}, {"AwakeLevel", awake}});
}

void qoHeroAwakeWnd::onHeroAwake() {
    // Nothing needs to be said here, because affords itself tells the player what is missing.
    if (!hero || !affords(priceOf(hero))) return;
    // Closes without waiting for the answer, so the button can't send the request twice.
    hide();
    WS_Hero_AwakeUpgrade_Req(hero.id);
}

}

void showHeroAwakeWnd(const Value& hero) { window.show().present(OwnHero(hero)); }
