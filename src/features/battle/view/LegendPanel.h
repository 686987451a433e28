// The player's god weapon in battle: a button that fills with its energy and glows when the weapon can be let loose, the names
// of what it gives his side, and the balls of energy that the fallen leave behind.
#pragma once
#include "engine/Layout.h"
#include "engine/Skeleton.h"
#include "qoCombatBubble.h"
#include <map>

class qoCombat;

class LegendPanel {
public:
    LegendPanel(const Layout& ui, qoCombatBubble& bubbles);
    void refresh(const qoCombat& battle);  // a new battle
    void update(qoCombat& battle);
    void nameGifts(const qoCombat& battle);  // floats the names of its passive skills
    void drop(int ball, Point at);
    void gathered(int ball, int energy);
private:
    void onTouch();
    struct Ball {
        Ref<Node> node;
        Ref<Skeleton> look;
    };
    qoCombatBubble& bubbles;
    const Ref<Node> panel, gifts, field;  // field: where the balls lie
    const Ref<Image> icon;
    const Ref<Bar> energy;
    const Ref<Skeleton> halo, flash;
    std::map<int, Ball> balls;
    int last = -1;
};
