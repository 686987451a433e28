// Heroes on the cells of a line-up, as windows show them: each on his mark, facing the enemy. Who changes his cell walks there.
//
//   auto enemies = make<Troop>(false, BattleCells, [](int cell) { return getCombatHeroPos(ForceType::Right, cell); });
//   enemies->show({{.cell = 5, .hero = 1001}, {.cell = 2, .hero = 2001, .awake = true}});
#pragma once
#include "base/Value.h"
#include "client/ui/qoUIAnimation.h"
#include "engine/Controls.h"
#include <vector>

struct Standing {
    int cell = 0, hero = 0;
    int avatar = 0;  // a fashion; 0: his own looks
    bool awake = false;
    bool operator==(const Standing&) const = default;
};

class Troop : public Node {
public:
    using Places = Point (*)(int cell);          // where their feet are
    enum Glow { Plain, Open, Target };           // of a mark: a hero may be dropped there; he will be
    Troop(bool left, int cells, Places places);  // left: the player's side, which looks to the right

    void show(const std::vector<Standing>& heroes, float pause = 0);  // pause: all anew, so long one after the other
    int cellAt(Point stage) const;                                    // whose ground that is, or 0
    int heroIn(int cell) const;
    Point headOf(int cell) const;  // over whoever stands there
    void glow(int cell, Glow glow);
    int cellCount() const { return int(marks.size()); }
    std::vector<Standing> standing() const;
protected:
    struct Body : Node {
        Standing as;
        Ref<qoUIAnimation> figure;
    };
    Ref<Body> makeBody(const Standing& hero);
    Body* bodyIn(int cell) const;
    void goHome(Body& body, bool flies = false);  // to his cell; whom a finger has let go flies

    static constexpr int CarriedDepth = 2000;  // in front of all others
    const bool left;
    const Places places;
    std::vector<Ref<Body>> bodies;
private:
    void face(Body& body, bool enemy) const;
    std::vector<Ref<Image>> marks;  // cell 1 is the first
};
