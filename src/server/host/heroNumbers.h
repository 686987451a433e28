// Earlier worlds have the numbers of 张星彩 and 廖化 the wrong way round. Whoever has one of them keeps that hero: wherever a world names
// the two, their numbers change places.
#pragma once
#include "base/Value.h"

namespace server {

constexpr int TrueHeroNumbers = 3;  // the first format of the save that has them

Value withTrueHeroes(const Value& data);             // a row, or a whole world
std::string withTrueHero(const std::string& block);  // the name of a shared block

}
