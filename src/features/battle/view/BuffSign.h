// Shows what lies on a fighter at one place of his body: over his head, before him or at his feet. Several signs take turns, a
// second each, and every sign goes when its buff has ended.
#pragma once
#include "engine/Skeleton.h"
#include "rules/battle/enums.h"

struct qoHero;

struct BuffSign : Node {
    explicit BuffSign(Anchor where) : where(where) {
        ticks = true;
        visible = false;
    }
    void show(int buff, std::string_view look);
    void update(const qoHero& hero, float headHeight, bool facesRight);
    void appear();  // at once
    void tick(float dt) override { sinceTurn += dt; }
    const Anchor where;
private:
    struct Worn {
        int buff;
        std::string look;
    };
    void takeTurn(const qoHero& hero);
    void place(float headHeight, float ground, bool facesRight);
    Ref<Skeleton> sign;
    std::vector<Worn> worn;  // the latest shown last
    int buff = -1;
    float sinceTurn = 0;
};
