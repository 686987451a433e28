// What follows from the tables of the god weapons, for the client and the server alike.
#pragma once
#include "rules/common/records.h"

namespace godRules {

constexpr int Slots = 9;        // of skills: each opens with the star of its number
constexpr int FullBless = 100;  // with which an attempt on a skill can't fail

int getGodMaxLevel(int playerLevel);
int getGodMaxStar();
int getGodMaxSkillLevel();
int getSkillUpNeedLv(int skillLevel);  // the weapon's level from which a skill may reach that one

int getCurLevelMaxExp(int level);               // that fills it
double getCurLevelAllExp(int level);            // of all before it
int getLevelByexp(double total, int maxLevel);  // a level that is just full is not left yet
double getGodPower(int level, int star);

struct Price {
    Award stones, gold;
};
Price starPrice(int star);         // of the next one
Price skillPrice(int skillLevel);  // of an attempt at the next one

}
