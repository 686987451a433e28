// How a battle ended, for the player and the server.
#pragma once
#include "base/Value.h"
#include "enums.h"
#include <array>
#include <vector>

class qoCombat;

struct HeroFight {
    int templateId = 0;
    double damage = 0, cure = 0, behit = 0;
    bool mvp = false;
    int kills = 0;
    bool died = false;
};

struct qoCombatResult {
    EBattleResult result = EBattleResult::Fail;
    int winForce = -1;                // a ForceType; -1 while no rule decides
    std::vector<HeroFight> heros[2];  // of the last wave, left and right
    void calcFightResult(const qoCombat& battle);
    void calcHeroFightData(const qoCombat& battle);
    Value resultInfo() const;  // as the servers take it
};
