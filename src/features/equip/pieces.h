// What the windows of equipment share: how a piece is named and described.
#pragma once
#include "base/Value.h"
#include "engine/Layout.h"
#include <string>

struct qoItemRecord;

std::string equipName(const Value& equip);                   // "青龙偃月刀+3", when it has been tempered
std::string roundedUp(double value);                         // 1550 * 2.2 is a little more than 3410, and reads as that
std::string bonusText(int addition, double value);           // "+30", "+5%"
std::string attrText(int type, int addition, double value);  // "物攻+30"

// Fill a layout's controls "cell", "name", "power", and "sheet" in its scrolling "sheetView".
void describePiece(const Layout& ui, const Value& equip, int hero = 0);
void describeTemplate(const Layout& ui, int item);
// The same with "stars", on a card: its "ground" becomes as high as the sheet needs and the screen allows, its "head" stands above the sheet.
void describeOnCard(const Layout& ui, const Value& equip, int hero);
