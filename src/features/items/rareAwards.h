// Awards on offer: the rare ones shine in their cells.
//
//   showAward(*ui.get<qoItem>("award"), awardOf(entry));
//   layRow(showShining(ui, awardsOf(gift["AwardList"])), 300, 20);    // in the cells award1, award2 ...
#pragma once
#include "engine/Layout.h"
#include "qoItem.h"

inline Award awardOf(const Value& award) { return {award["Type"].num(), award["Id"].num(), award["Count"].num()}; }

bool isRareAward(const Award& award);
void setGlow(Node& cell, bool shines);
void showAward(qoItem& cell, const Award& award, qoItem::Shown what = {});
// the cells; those left over are hidden
std::vector<Ref<Node>> showShining(const Layout& ui, const std::vector<Award>& awards, qoItem::Shown what = {});
