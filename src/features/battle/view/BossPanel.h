// What tells of danger: a boss's health in coloured layers, his rage and his great skill; the red edge when the player's heroes
// are nearly beaten; the call that a boss is coming.
#pragma once
#include "engine/Layout.h"

class qoCombat;
struct qoHero;

class BossPanel {
public:
    explicit BossPanel(const Layout& ui);
    void refresh(const qoCombat& battle);                        // a battle begins, or the last wave comes
    void update(const qoCombat& battle, float dt, float speed);  // of the battle
    void makeRoom(float seconds) { away = seconds; }             // for what crosses the screen there, or comes down
    void warn();                                                 // a boss is coming
    void calm();                                                 // no warning stays
    bool hasBoss() const { return boss; }
private:
    void updateHp(const qoCombat& battle);
    void updateWarning(const qoCombat& battle);

    const Ref<Node> panel, target, danger, call, skill, detail;
    const Ref<Label> name, skillName, skillDesc;
    const Ref<Image> icon, icon2;
    const Ref<Bar> below, above, rage;  // the layer that shrinks, over the next one
    const Ref<Digits> section;
    const qoHero* boss = nullptr;  // of whom it tells, also when he has fallen
    bool warned = false;
    int lastLayer = 0, lastRage = -1;
    double lastPart = -1;
    float away = 0, told = 0;  // for so long yet; the target has been, for so long
};
