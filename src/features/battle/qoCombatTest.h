// Battles that no server has ordered and none hears of: for developers, and the one that a new player sees first. Heroes
// without attributes take them from their templates and levels.
//
//   qoCombatTest::play();                            // the line-ups of config/test/qoCombatTest_Data; in tools/drive: fight
#pragma once
#include "rules/battle/qoCombat.h"

bool startCombatTest(const Value& ack, const CombatStart& more = {});  // when it is decided, the field is left at once

namespace qoCombatTest {
bool test(const Value& lineUps, int sceneId, int talkId);  // the first waves of its LeftHeroList and RightHeroList
bool play();
}
