// Quick-time events: a ring closes on an enemy, and a tap in time lets the player's hero strike again. The later, the better.
#pragma once
#include "engine/Layout.h"
#include "engine/Skeleton.h"
#include "rules/battle/qoCombat.h"

class QtePanel {
public:
    explicit QtePanel(const Layout& ui);
    void reset();
    void ring(qoCombat& battle, const qoHero* target, Point at);  // none: it is over
    void grade(EQTEEval eval);
    void combo(const qoHero& attacker);
    void update(const qoCombat& battle);
private:
    const Ref<Node> layerQte, layerQteCombo;
    const Ref<Button> btnQte;
    const Ref<Skeleton> fxQte, fxPingjia;
    const Ref<Digits> lbQteComboCount;
    const Ref<Image> spriteQteComboDamage;
    Time length = 0;  // in which the ring would close at the speed at which it began
};
