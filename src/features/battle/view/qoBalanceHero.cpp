/*
 * Shows one hero's card after a fight and plays what he gained. refresh takes his present entry
 * and sets the card to its starting state; the two anim methods then work from that entry, so
 * refresh has to come first. Gains are not stored anywhere: they are the difference between the
 * entry and what heroBefore remembers.
 */
#include "qoBalanceHero.h"
#include "client/player/qoSelf.h"
#include "client/ui/effects.h"
#include "client/ui/qoIconHelper.h"
#include "features/hero/qoHeroHandler.h"
#include "rules/common/colors.h"
#include "rules/hero/growth.h"
#include "settlement.h"
#include <cmath>

qoBalanceHero::qoBalanceHero() : Node(140, 190) {
    ui.root()->anchor = {0, 0};
    ui.root()->put(0, 0);
    add(ui.root());
}

int qoBalanceHero::calcExpAdd(int hero) {
    Value now = kHeroHandler->getHeroByTemplateId(hero)["HeroBaseInfo"];
    HeroBefore before = heroBefore(hero);
    if (!now || !before.level) return 0;
    int gained = now["Exp"].num() - before.exp;
    // Each level passed adds its full need. From level 10 with 80 to level 12 with 30, where the
    // needs are 100 and 120, he gained 30 - 80 + 100 + 120 = 170.
    for (int level = before.level; level < now["Level"].num(); level++) gained += qoHeroUpgradeTable.getHeroUpgradeNeedExp(level);
    return gained;
}

void qoBalanceHero::refresh(int shown, bool isMvp, bool died) {
    hero = shown;
    entry = kHeroHandler->getHeroByTemplateId(hero);
    visible = bool(entry);
    if (!visible) return;
    Value base = entry["HeroBaseInfo"];
    ui.image("frame")->show(qoColor::getHeroFrameTex(base["Quality"].num()));
    ui.image("head")->show(qoIconHelper::getHeroIconPath(hero, base["AvatarId"].num()));
    ui.image("head")->grey = died ? Yes : AsAbove;
    ui.digits("lbLevel")->show(base["Level"].num());
    ui.get<Stars>("stars")->show(base["Star"].num(), 5, base["AwakeLevel"].num() >= 1);
    ui.label("lbExp")->show("经验+" + std::to_string(calcExpAdd(hero)));
    ui.bar("exp")->show(0);
    ui.node("mvp")->visible = isMvp;
    ui.node("died")->visible = died;
    for (const char* name : {"up", "lbFull", "lbExp", "lbSkill"}) ui.node(name)->visible = false;
}

void qoBalanceHero::animHeroExpUp() {
    Value base = entry["HeroBaseInfo"];
    int level = base["Level"].num(), risen = heroBefore(hero).level ? level - heroBefore(hero).level : 0,
        need = qoHeroUpgradeTable.getHeroUpgradeNeedExp(level);
    // Rounded up to a whole percent and held to 1: 345 of 1000 fills 0.35 of the bar. A level
    // without a need shows a full bar.
    double end = need > 0 ? std::min(std::ceil(100 * base["Exp"].real() / need) / 100, 1.0) : 1;
    auto bar = ui.bar("exp");
    bar->stop();
    Run& run = bar->run();
    auto fill = [&](double to) { run.glide([bar = bar.get(), to](float t) { bar->show(to * t); }, 1); };
    // Each level risen fills the bar once, but three at most, so the show lasts four seconds at
    // the longest.
    for (int i = 0; i < std::min(risen, 3); i++) fill(1);
    fill(end);
    if (risen > 0) {
        Ref<Node> up = ui.node("up");
        up->visible = true;
        // Lowered by as much as the run then adds, so the arrow ends where it stood and doesn't
        // drift when played again.
        up->y -= 25;
        up->run().moveBy(0, 25, 0.3f).ease(Back);
    }
    // Full means that he has reached the player's own level and his bar is filled; that note then
    // replaces the experience gained.
    bool full = level == g_GameData["BaseInfo"]["Level"].num() && end >= 1;
    ui.node("lbFull")->visible = full;
    ui.node("lbExp")->visible = !full;
}

void qoBalanceHero::animSkillExpUp() {
    ui.label("lbSkill")->visible = true;
    ui.label("lbSkill")->show("技能点+" + std::to_string(entry["HeroSubInfo"]["SkillPoint"].num() - heroBefore(hero).skillPoint));
}
