// What each side brings into a battle: the shape in which it stands, what lifts its powers, the buffs of a climb; and where
// players meet, who they are.
#pragma once
#include "engine/Layout.h"
#include "features/lineup/qoFormationHelper.h"

class qoCombat;

class SidesPanel {
public:
    explicit SidesPanel(const Layout& ui);
    void refresh(const qoCombat& battle);
    bool refreshRecord(const qoCombat& battle);  // the players and their bonuses, of the present wave; false: no players meet
    void showFormationEffect();                  // their badges strike
    void closeTips();
private:
    struct Shape {
        int id = 0, level = 0;
    };
    void takeGifts(const qoCombat& battle);      // of each side's present wave
    void tipOf(const Shape& shape, Sides side);  // under its badge
    void showGifts(const Value& gifts);
    void showList(const std::vector<std::string>& lines);

    Layout ui;
    Shape sides[2], mine, enemy;  // sides: left and right
    bool pvp = false;
    Value gifts[2], climb;
};
