// What other features may open here.
#pragma once
#include "base/Value.h"
#include "rules/common/enums.h"

void showCombat();
void showCombatFocus();
void showCombatPause();
void showBulletScreen(EBarrageDungeonType dungeon, int level, int wave);
void showBattleRecord(const Value& recordList);
void showBalanceData(const Value& resultInfo, int combatType);   // without a result: of the running battle
void showRecordData(const Value& resultInfo, EBattleType type);  // the same, of a fight from the list of records
void showBalance(bool withTaunt = false);                        // what ended the battle decides which
void showBalanceWin(bool withTaunt = false);
void showBalanceLose();

constexpr int FirstBattleTalk = 12345;  // the id of the talk in a new player's first battle

// whether somebody has something to say; the battle waits for it
bool startCombatTalk(int section);
bool roundCombatTalk(int section, int round);
bool finishCombatTalk();
