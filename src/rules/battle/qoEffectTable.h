// The short animations of a battle: of skills, hits, cures and god weapons. The skill table names them by id.
#pragma once
#include "rules/common/Table.h"
#include <string>

struct qoEffectRecord {
    int id = 0;
    std::string name, sound, xkbi;  // xkbi: its skeleton, without extension; "" shows nothing
    double durationTime = 0;
    std::string dummy;  // the bone of the hero where it appears
    double attackEffectPosX = 0, attackEffectPosY = 0;
    bool rotateY = false, heroBehide = false;  // turned as the hero; behind him
    int parentNode = 0;                        // 1: it moves with the hero
    std::string sequenceName;
    double scale = 1, timeScale = 1;
};
extern Table<qoEffectRecord> qoEffectTable;
