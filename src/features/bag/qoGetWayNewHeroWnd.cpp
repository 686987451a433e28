// Where a hero's fragments come from, how many are needed, and what he can do.
#include "bag.h"
#include "client/ui/Window.h"
#include "client/ui/quality.h"
#include "features/hero/qoHeroFragHandler.h"
#include "features/items/qoItem.h"
#include "features/tips/tips.h"
#include "qoGetWayItem.h"
#include "rules/hero/growth.h"
#include "rules/hero/qoHeroTable.h"

// present stores the hero and the wanted award, draws what stays the same (name, description,
// skills) and leaves the fragments and ways to refresh, which can run again by itself while the
// window is open.
class qoGetWayNewHeroWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
    void present(const qoHeroRecord& hero, const Award& wanted);
private:
    void showSkills(const qoHeroRecord& hero);

    Ref<qoItem> cell, skills[5];
    Ref<Label> name, frags, about;
    Ref<Rows> ways;
    int hero = 0;
    Award wanted;
};
static Window<qoGetWayNewHeroWnd> window("GetWayNewHero", Dark | Outside);

void showHeroGetWay(int hero, const Award& wanted) {
    // The record is looked up before the window is shown, so an unknown id opens nothing.
    if (auto* record = qoHeroTable.find(hero)) window.show().present(*record, wanted);
}

void qoGetWayNewHeroWnd::init() {
    Layout ui = load("xkbi/fraggetway_newhero.xkbi");
    cell = ui.get<qoItem>("cell");
    for (int i = 0; i < 5; i++) skills[i] = ui.get<qoItem>("skill" + std::to_string(i + 1));
    name = ui.label("name");
    frags = ui.label("frags");
    about = ui.label("about");
    ways = ui.rows("ways");
    ways->empty = ui.node("nothing");
}

void qoGetWayNewHeroWnd::present(const qoHeroRecord& shown, const Award& needed) {
    // Both fields must be set before refresh, which reads them and gets no arguments.
    hero = shown.id;
    wanted = needed;
    cell->refreshAward({ECommonAwardType::HeroFrag, hero, 0});
    name->show(shown.name);
    colorByQuality(*name, qoHeroQualityTable.exchangeHeroQuality(shown.quality).color);
    about->show(shown.description);
    showSkills(shown);
    refresh();
    // Only a new opening scrolls to the top; a refresh does not ask for it, so as not to move a
    // player who is reading.
    ways->scrollTo({});
}

void qoGetWayNewHeroWnd::refresh() {
    frags->show("碎片:" + kHeroFragHandler->getProgress(hero));
    // The hero's id serves as the item id under which the ways are looked up.
    showWays(*ways, kGetWayHandler->getWays(hero), wanted, *this);
}

void qoGetWayNewHeroWnd::showSkills(const qoHeroRecord& hero) {
    for (int i = 0; i < 5; i++) {
        int skill = qoHeroTable.getHeroSkillId(hero.id, i + 1);
        // An empty slot is hidden, not closed up: a hero with skills in slots 1, 2 and 4 leaves
        // the third cell out, and the tip for the last still gets 4.
        skills[i]->visible = skill > 0;
        if (skill <= 0) continue;
        skills[i]->refreshSkill(skill, 1);
        skills[i]->name->visible = false;
        skills[i]->down = [skill, i] { showSkillDescTips(0, skill, false, i + 1); };
        skills[i]->up = hideSkillDescTips;
    }
}
