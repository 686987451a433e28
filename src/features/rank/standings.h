// What lists and cards of players have in common. A layout holds those of these controls that it wants:
//
//   <rankhead name="head" size="90,90"/>             his portrait in its border; or the image "card", or the figure "figure"
//   <rankoffice name="office" size="104,34"/>        and the label "name", in the office's colour; the digits "level", "vip", "fv"
//   <rankplace name="place" size="64,64"/>           a medal or a number
//   <rankchange name="change" size="64,64"/>         how far he has risen or fallen
//
//   showPlayerCard(row, entry["PlayerBaseInfo"]);
//   showStanding(row, entry["RankInfo"]);
#pragma once
#include "engine/Layout.h"
#include "rules/common/enums.h"

void showPlayerCard(const Layout& ui, const Value& player, bool hideLevels = false);
void showStanding(const Layout& ui, const Value& rankInfo);  // its Rank and RankChange; nothing of what is absent
void showLegionCard(const Layout& ui, const Value& legion);  // in "badge", "legionLevel" and "legionName"
void pointBeyond(const Layout& ui, const char* list);        // the arrows "above" and "below", while it goes on there
Value ownPlayerCard();                                       // the player himself, as others are told of

std::string rankValueText(ERankType type, const Value& value);  // a level of the campaign is "12-4"
std::string timeReachedText(const Value& timestamp);            // "06-01 21:05"
std::string timeOfDayText(const Value& timestamp);              // where the server stands
std::string lastUpdateText(const Value& ranking);
