// What the tower's window and a sweep's both show: the buffs of a buff layer, the cards of an award layer, and the buffs that are held.
#pragma once
#include "engine/Layout.h"

// Into a list of xkbi/tb_patabuff.xkbi, and one of xkbi/tb_patabox.xkbi. Mirrored, the first stands on the right.
void showBuffOffers(Rows& cells, const Value& offers, bool mirrored, void (*buy)(int buff));
void showCards(Rows& cells, const Value& turned, int layer, bool mirrored, const Function<void(int card)>& turn);
bool hasTurnedCard(const Value& turned);  // or he is told that he must

void bindHeldBuffs(const Layout& ui);  // its button "btnBuffs" opens "held", a tap beside that closes it
void showHeldBuffs(const Layout& ui);  // in its list "buffs"
