// The player's own line-up on the ground, for his fingers: a hero who is dragged follows the finger, the cells that he may go to
// light up, and dropped anywhere else he flies home. Cards of a list bring others.
//
//   camp->dropped = [](int hero, int from, int to) { return may(hero, to) && (kFormation->exchange(from, to), true); };
//   card->moved = [camp, hero](const Touch& touch) { camp->bring(hero, touch); };       // until lifted
#pragma once
#include "Troop.h"

class Camp : public Troop {
public:
    Camp(int cells, Places places) : Troop(true, cells, places) {}
    static constexpr int Away = -1;
    void refresh(float pause = 0);  // from the line-up
    // changes the line-up, or refuses; from 0: a list; to 0: between cells, Away: off the ground
    Function<bool(int hero, int from, int to)> dropped;
    Function<void()> changed;         // after that
    Function<void(int cell)> tapped;  // without it only heroes can be touched

    void showShape(const bool* cells);         // lights its cells; nullptr ends that
    void bring(int hero, const Touch& touch);  // a finger that moves anywhere
    bool press(const Touch& touch) override;
    void drag(const Touch& touch) override;
    void lift(const Touch& touch) override;
private:
    int touchedCell(Point stage) const;
    int targetOf(Point stage) const;
    void carry(Ref<Body> body, Point stage);
    void follow(Point stage);
    void light(int target);

    int pressed = 0, holder = 0;  // a cell, and the finger that has pressed it or carries somebody
    Ref<Body> carried;
    Point finger, grip;  // on the stage; from there to his feet
};
