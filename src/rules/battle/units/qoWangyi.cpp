/*
 * Sets up unit 1019. Slots 0 and 1 hit in two and three sections, and the action of slot 2
 * redirects slot 0 alone.
 */
#include "kinds.h"

// Two blades; with slot 2 they go for the weakest.

struct qoWangyi_2 : NamedSkill {
    void initMy() override { ratio = 0.2; }
    void action() override {
        popupSkillBubble();
        // Overwrites just the target rule, so the side and area of slot 0's aim stay as they were.
        hero->skill(0)->aim.target = Condition_MinHpPercent;
    }
};
struct qoWangyi_0 : HelpedSkill<qoWangyi_2> {
    void initMy() override {
        ratio = 2;
        damageSectionCount = 2;
    }
    void play(Cast& cast) override { cast.charge().start().hitsAt({7_f, 12_f}).tail().back(); }
};
struct qoWangyi_1 : qoBaseSkill {
    void initMy() override {
        ratio = 3;
        damageSectionCount = 3;
    }
    void play(Cast& cast) override { cast.screen().charge().start().hitsAt({28_f, 32_f, 45_f}).tail().lift().back(); }
};

static Unit<qoWangyi_0, qoWangyi_1, qoWangyi_2> wangyi{1019};
