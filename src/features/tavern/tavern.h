// What other features may open here.
#pragma once
#include "base/Value.h"
#include "engine/Call.h"
#include "rules/common/records.h"
#include <vector>

void showPubWnd();
void showPubGetItemWnd(const Value& award);
// Of awards, or of entries that hold one as Item: bHave, while the roster is as before the draw. One who comes twice is new only once.
void markOwnedHeroes(const Value& drawn);
// A hero {Id, bHave} is revealed: his card, then himself. bottom: with its buttons at once; scroll: the notice bar tells of him.
void showPubGetHeroWnd(const Value& award, const Call& closed = {}, bool bottom = false, bool scroll = false);
void showPubGetNewHeroWnd(const Value& award, const Call& closed = {}, bool bottom = false, bool scroll = false);
void showPubGetTenWnd(const Value& awardList);
void resumePubGetTenWnd();  // after one of its heroes has been revealed
void showPubTenNotifyWnd();

// A gift may hold a hero. Whoever claims one remembers him; he is revealed first, and then all else that the answer brings is told,
// other heroes too. Experience has to be named: an answer's changes don't tell it.
int heroAmong(const Value& awardList);  // the last one; 0: none
void revealThenGain(int hero, const Value& ack, const std::vector<Award>& experience = {});
