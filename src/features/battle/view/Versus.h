// Two players who face each other across the screen: portrait, name, level and power.
//
//   <versus name="versus" at="0,630"/>
//   ui.get<Versus>("versus")->show(record["SelfBaseInfo"], record["EnemyBaseInfo"], false);
#pragma once
#include "engine/Layout.h"

struct qoCombatPlayer;

class Versus : public Node {
public:
    Versus();
    void show(const Value& leftPlayer, const Value& rightPlayer, bool hideRightLevel);
    void renameRight(std::string_view name) { right.label("name")->show(name); }
private:
    Layout left{"xkbi/tb_versus_left.xkbi"}, right{"xkbi/tb_versus_right.xkbi"};
};

Value playerOf(const qoCombatPlayer& side);  // whose heroes fight in its present wave
