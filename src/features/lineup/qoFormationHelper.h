// How a shape of the line-up is told: what it gives at a level, and the badge that strikes with its numbers when it forms.
//
//   <formationbadge name="badge" at="400,420"/>
//   ui.get<qoFormationBadge>("badge")->show(2001, level);
#pragma once
#include "engine/Controls.h"
#include <string>

namespace qoFormationHelper {
struct Desc {
    std::string name, bonus1, bonus2;
};
Desc getFormationDesc(int tech, int level);  // "玄麟阵", "增加42点暴击"
std::string iconOf(int tech);                // small
}

class qoFormationBadge : public Node {
public:
    qoFormationBadge();
    bool show(int tech, int level, bool numbers = true);  // false, and it hides, for a shape that hasn't been studied
private:
    void showBonus(int attr, int total, int parts, float delay);
    void showBubble(int attr, int number, float delay);
    const Ref<Image> badge, title;
};
