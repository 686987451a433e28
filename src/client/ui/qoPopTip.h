// Tells the player that a button can be held: a bubble that stays for three seconds, once a kind each time he plays.
// It points down at that button from above.
//
//   g_PopTip->show(EPopTip::Hero_Up, *panel, {620, 300});           // its middle, in the parent
#pragma once
#include "client/player/Handler.h"
#include "engine/Node.h"
#include <string_view>

enum class EPopTip { Hero_Up, HeroSkill_Up, Equip_CuiLian, God_Up };

class qoPopTip {
public:
    void show(EPopTip kind, Node& parent, Point at, std::string_view text = "长按快速使用");
private:
    bool seen[4]{};  // by kind: it has stayed its time
    Weak<Node> bubble;
};
extern Handler<qoPopTip> g_PopTip;
