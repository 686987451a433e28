// What the frames ask for that a player unlocks himself. Each side knows by itself how far he has come.
#pragma once
#include "rules/common/enums.h"

struct BorderTerm {
    enum Of { Vip, Level, Wei, Shu, Wu, Qun, Heroes, Fashions, NightmareChapters, Days, Friends, TowerLayers };
    int border;
    Of of;
    int count;
};

constexpr BorderTerm borderTerms[] = {
    {3, BorderTerm::Vip, 10},
    {2, BorderTerm::Vip, 13},
    {1, BorderTerm::Vip, 16},
    {5, BorderTerm::Wei, 15},
    {6, BorderTerm::Shu, 15},
    {7, BorderTerm::Wu, 15},
    {8, BorderTerm::Qun, 15},
    {11, BorderTerm::Level, 20},
    {12, BorderTerm::Level, 40},
    {13, BorderTerm::Level, 60},
    {14, BorderTerm::Level, 80},
    {15, BorderTerm::Level, 100},
    {16, BorderTerm::NightmareChapters, 10},
    {17, BorderTerm::NightmareChapters, 20},
    {18, BorderTerm::NightmareChapters, 30},
    {19, BorderTerm::NightmareChapters, 40},
    {20, BorderTerm::Fashions, 5},
    {9, BorderTerm::Fashions, 10},
    {21, BorderTerm::Fashions, 15},
    {10, BorderTerm::Fashions, 20},
    {22, BorderTerm::Heroes, 20},
    {23, BorderTerm::Heroes, 40},
    {24, BorderTerm::Heroes, 60},
    {26, BorderTerm::Heroes, 80},
    {25, BorderTerm::Days, 100},
    {27, BorderTerm::Friends, 40},
    {28, BorderTerm::TowerLayers, 100},
};
