// Players whom nobody plays: friends, rivals, neighbours. An id always means the same one. They grow with the days
// on which anybody plays, along res/config/people/career.tsv: the best about as fast as one who pays, the last hardly at all.
#pragma once
#include "server/host/Answer.h"

namespace server {

constexpr int firstPerson = 900001, people = 60;
Value personInfo(int id);                        // his PlayerBaseInfo
Value strangerInfo(int id);                      // that of another server's man, for whom he stands there
Value personHeroes(int id);                      // his line-up, a HeroList
int heroAt(int id, int cell, int level);         // whom he leads there at that level
Value personEquipment(int id, int heroType);     // an EquipList: what each of that kind wears
Value personTroop(int id, double strength = 1);  // as a wave of a battle, with his god weapon
int personLevel(int id);
double experienceOf(int person);  // as many days of play lie behind him
std::string personName(int id);   // no two are alike
int seniorityOf(int person);      // how many of the people he is ahead of
int daysPlayed();                 // since the first; nobody is left behind by staying away

double comesAt(int person, int day = serverDay());  // he comes once a day, and stays for half of it

// One of the eight who come nearest to it, by a draw of the caller's: so whoever is met at that level or power has about as much elsewhere.
int personOfLevel(int level, int draw);
int personOfPower(double power, int draw);

}
