// The sections in which the player's heroes are listed, and their cards.
#pragma once
#include "heroDisplay.h"
#include "rules/common/enums.h"

Value heroesOf(EHeroTabType section);  // of UnObtain: entries of fragments
int templateOf(const Value& entry);    // of either kind
bool isNewHero(int hero);
Value listOf(const Value& entries, const Function<bool(int hero)>& keep);

void showHeroCard(const Layout& card, const OwnHero& hero, EHeroTabType section);
void showFragCard(const Layout& card, const Value& fragments);

void hideHeroSelect();  // when what it has led to is done
