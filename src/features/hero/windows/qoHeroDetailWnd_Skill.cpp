// A hero's skills. A tap on its button raises one by a level; a finger that stays counts on, and asks for all of them when it leaves.
#include "client/ui/bubble.h"
#include "client/ui/qoIconHelper.h"
#include "client/ui/qoPopTip.h"
#include "detail.h"
#include "features/bag/qoBagItemHandler.h"
#include "features/hero/msg_Hero.h"
#include "rules/bag/qoItemTable.h"
#include "rules/common/colors.h"
#include "rules/hero/growth.h"
#include "rules/hero/qoHeroSkillTable.h"
#include "rules/player/qoPlayerUpgradeTable.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>

namespace {

// Lists a hero's skills and raises them with skill points, his own first and then those in skill
// books. fill() builds Skill values, which are copied into the handlers of each row. onDown()
// checks the press and starts a timer, step() counts target up and previews level, cost and
// points, and onUp() sends a single request for the level reached. Nothing is paid while the
// finger stays: the numbers on screen are a preview measured from the level at which the press
// began.
constexpr int skillBook = 2040201;

struct Skill {
    // row is the place in the drawn list and slot the Index in SkillList. They part when a slot is
    // empty: with slots 1 and 3 filled, slot 3 stands in row 1.
    int row = 0, slot = 0, id = 0, level = 0;
    // The price of one step from the given level, whereas pointsUpTo() sums the way from the
    // skill's present level to the target.
    int pointsAt(int from) const { return qoHeroSkillUpgradeTable.getHeroSkillLevelUpNeed(qoHeroSkillTable[id].upgradeId, from); }
    int pointsUpTo(int target) const {
        return qoHeroSkillUpgradeTable.getHeroSkillNeedPoint(qoHeroSkillTable[id].upgradeId, level, target);
    }
};

// Held at 1 or more, because showPoints() divides by it.
double bookWorth() { return std::max(qoItemTable[skillBook].virtualValue, 1); }
double bookPoints() { return bookWorth() * kBagItemHandler->getItemCountByTemplateId(skillBook); }

class qoHeroDetailWnd_Skill : public HeroPanel {
public:
    qoHeroDetailWnd_Skill() : HeroPanel("xkbi/heroDetail_Skill.xkbi") {}
private:
    void fill() override;
    void showSkill(const Layout& row, const Skill& skill);
    std::string obstacleOf(const Skill& skill) const;
    void showPoints(double spent);
    // Covers the next single level only; step() tests the sum for a longer count.
    bool affordsStep(const Skill& skill) const { return ownPoints() + bookPoints() >= skill.pointsAt(skill.level); }
    double ownPoints() const { return hero.entry["HeroSubInfo"]["SkillPoint"].num(); }
    void onDown(const Skill& skill);
    void step(const Layout& row, const Skill& skill);
    void onUp(const Skill& skill);

    int target = 0;  // the level that a finger has counted to; 0 without one
};

void qoHeroDetailWnd_Skill::fill() {
    std::vector<Skill> skills;
    for (int slot = 1; slot <= 5; slot++) {
        Value skill = hero.entry["SkillList"].find("Index", slot);
        // A slot without a SkillId is left out, and the next skill moves up into its row.
        if (skill["SkillId"].num() > 0) skills.push_back({int(skills.size()), slot, skill["SkillId"].num(), bounded(skill["Level"])});
    }
    ui.rows("skills")->fill(int(skills.size()), [&](const Layout& row, int i) { showSkill(row, skills[i]); });
    showPoints(0);
    // The tip is placed at a fixed point, so it appears only if slot 1 fills the first row and
    // nothing bars that skill. Points play no part in this test.
    if (!skills.empty() && skills[0].slot == 1 && obstacleOf(skills[0]).empty()) g_PopTip->show(EPopTip::HeroSkill_Up, *this, {632, 541});
}

// What stands in the place of its button.
std::string qoHeroDetailWnd_Skill::obstacleOf(const Skill& skill) const {
    if (skill.level >= qoPlayerUpgradeTable.maxLevel()) return "已达最大等级";
    // A learned skill has to stay below the hero's level: with both at 20, the text asks for hero
    // level 21. An empty answer means that the button may show.
    if (skill.level) return hero.level > skill.level ? "" : fmt::format("(需要角色{}级)", hero.level + 1);
    // A skill at level 0 depends on the hero's quality instead of his level.
    int lock = qoHeroTable.getHeroSkillLockLevel(hero.id, skill.slot);
    if (hero.quality >= lock) return "";
    auto grade = qoHeroQualityTable.exchangeHeroQuality(lock);
    // The step is added only if there is one, so a grade with step 2 reads as its colour and +2,
    // and a grade with step 0 as the colour alone.
    return qoColor::getItemColorDesc(grade.color) + (grade.step ? fmt::format(" +{}", grade.step) : "") + "品质解锁";
}

void qoHeroDetailWnd_Skill::showSkill(const Layout& row, const Skill& skill) {
    std::string obstacle = obstacleOf(skill);
    row.image("icon")->show(qoIconHelper::getSkillIconPath(skill.id));
    row.label("name")->show(qoHeroSkillTable[skill.id].name);
    row.label("kind")->show(skillKind(skill.slot));
    row.digits("level")->show(skill.level);
    row.node("badge")->visible = skill.level;
    row.node("about")->grey = skill.level ? AsAbove : Yes;
    // A skill at level 0 shows a mark in place of the level badge, and the picture tells whether
    // the quality already suffices.
    if (!skill.level)
        row.image("mark")->show(
            obstacle.empty() ? "image/herodetail/herodetail_activity.png" : "image/herodetail/herodetail_unactivity.png");
    row.node("mark")->visible = !skill.level;
    row.label("need")->show(obstacle);
    row.node("raise")->visible = obstacle.empty();
    row.digits("cost")->show(skill.pointsAt(skill.level));
    row.onTap("about", [skill] {
        showSkillCard(skill.id, skill.slot, skill.level, qoHeroSkillTable.getSkillLabel(skill.level, qoHeroSkillTable[skill.id]));
    });
    auto raise = row.button("btnAddUp");
    // Grey speaks of points alone, since an obstacle of level or quality has hidden the whole
    // raise node above.
    raise->grey = affordsStep(skill) ? AsAbove : Yes;
    raise->counts = true;
    // The skill is captured by value, because the vector in fill() no longer exists when a finger
    // comes down.
    raise->down = [this, skill] { onDown(skill); };
    raise->up = [this, skill] { onUp(skill); };
}

// His own points go first; then books are opened, and what is left of the last one becomes his.
void qoHeroDetailWnd_Skill::showPoints(double spent) {
    // The shortfall is rounded up to whole books. With 30 own points, 100 spent and books worth
    // 50, 70 are lacking, so 2 books open: 30 + 100 - 100 leaves 30 of his own, and the book
    // points drop by 100. As long as his own points cover the sum, no book opens.
    double opened = std::ceil(std::max(spent - ownPoints(), 0.0) / bookWorth()) * bookWorth();
    ui.digits("skillPoint")->show(ownPoints() + opened - spent);
    ui.digits("bookPoint")->show(bookPoints() - opened);
}

void qoHeroDetailWnd_Skill::onDown(const Skill& skill) {
    stop();
    // A refused press leaves target at 0, and onUp() then sends nothing.
    target = 0;
    if (!affordsStep(skill)) return showBubble("角色技能点不足");
    if (skill.level >= hero.level) return showBubble("技能等级不能超过角色");
    target = skill.level;
    // The first step comes about 0.6 seconds after the press, 0.4 of waiting and one interval of
    // 0.2, and then one follows every 0.2 seconds. A shorter press counts as a tap.
    run().wait(0.4f).then([this, skill, row = (*ui.rows("skills"))[skill.row]] {
        run().wait(0.2f).then([this, row, skill] { step(row, skill); }).repeat();
    });
}

void qoHeroDetailWnd_Skill::step(const Layout& row, const Skill& skill) {
    // Tested before the count goes up, so target never passes the hero's level. Stopping keeps
    // target, and lifting the finger still asks for the levels counted so far.
    if (target >= hero.level) {
        stop();
        showBubble("技能等级不能超过角色");
        return;
    }
    // The sum runs from the skill's real level and not from the last step, as none of the earlier
    // steps has been paid.
    int total = skill.pointsUpTo(target + 1);
    if (total > ownPoints() + bookPoints()) {
        stop();
        showBubble("角色技能点不足");
        return;
    }
    // target goes up first, so that the cost below is that of the level after the one now shown.
    row.digits("level")->show(++target);
    row.digits("cost")->show(skill.pointsAt(target));
    row.node("badge")->run().scaleTo(1.2f, 0.05f).scaleTo(1, 0.05f);
    showPoints(total);
}

void qoHeroDetailWnd_Skill::onUp(const Skill& skill) {
    stop();
    // A tap that ended before the first step still asks for one level: at level 7 target is 7 and
    // 8 is sent, while a count to 10 sends 10. The exchange clears target, so a second release
    // sends nothing.
    if (target) WS_Hero_UpgradeSkill_Req(hero.id, skill.slot, std::max(std::exchange(target, 0), skill.level + 1));
}

}

Ref<HeroPanel> createHeroDetailSkillPanel() { return make<qoHeroDetailWnd_Skill>(); }
