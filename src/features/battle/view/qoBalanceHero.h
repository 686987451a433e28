// A hero of the player after a fight: the experience and the skill points that it brought him.
#pragma once
#include "base/Value.h"
#include "engine/Layout.h"

class qoBalanceHero : public Node {
public:
    qoBalanceHero();
    void refresh(int hero, bool isMvp, bool died);  // hidden when the player hasn't got him
    void animHeroExpUp();
    void animSkillExpUp();
    static int calcExpAdd(int hero);
private:
    Layout ui{"xkbi/tb_balance_hero.xkbi"};
    Value entry;
    int hero = 0;
};
