// What all settlements share: where the player goes from them, and how their parts appear one after the other, or at once for a tap.
//
//   Reveal reveal{*clock};                           // a node of its own, whose runs are these alone
//   for (auto& star : stars) reveal.next(*star, 0.25f);
//   ui.onTap("btnReturn", [this] {
//       closeSettlement(*this);
//       returnToMode(true);
//   });
#pragma once
#include "client/ui/qoBaseWnd.h"

struct HeroBefore {  // a hero of the player when the battle began
    int level = 0, exp = 0, skillPoint = 0;
};
void rememberPlayer();  // at a battle's start
HeroBefore heroBefore(int hero);

void closeSettlement(qoBaseWnd& window);  // and leaves the battle
void abandonCombat();                     // a battle is left without a settlement, for the window that it was begun from
void returnToMode(bool won);              // the window that the fight was chosen from

struct Reveal {
    explicit Reveal(Node& clock);
    ~Reveal();
    Node& clock;
    float at = 0.15f, last = 0;
    void next(Node& part, float step = 0.125f, Function<void()> shown = {});  // skips what is hidden anyway
};
