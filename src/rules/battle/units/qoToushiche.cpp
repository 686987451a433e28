#include "kinds.h"

// A catapult. Its great stone falls in the middle of the enemies and may stun each of them.

struct qoToushiche_0 : qoBaseSkill {
    void initMy() override {
        form = Missile;
        hitFrame = 14_f;
        missilePathType = Bezier;
    }
};
struct qoToushiche_1 : ControlSkill<BUFF_TYPE_CONTROL_HUNMI, 300> {
    void initMy() override {
        aim = {Enemy, Random_5};
        missilePathType = Bezier;
    }
    void play(Cast& cast) override {
        auto land = [this, targets = cast.targets()] {
            endUse();
            for (qoHero* target : targets) {
                target->resume();
                strike(*target);
            }
        };
        cast.screen().start().at(28_f).shootAt(getCombatHeroPos(cast.first().forceType, 5), land).hold();
        cast.tail().lift().back().idle(false);
    }
};

static Unit<qoToushiche_0, qoToushiche_1> toushiche{15};
