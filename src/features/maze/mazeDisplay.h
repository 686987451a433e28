// What the maze's windows and messages ask of each other.
#pragma once
#include "engine/Layout.h"
#include "msg_Mazes.h"
#include "rules/maze/grid.h"

class ZoomMap;
struct qoMazeEventRecord;

// The design window
void hideMazeDesignWnd();
void takeRandomMazeDesign(const MazeGrid& layout);
void placeMazeTrap(const qoMazeEventRecord& trap, MazeSpot at);

// The play window
void hideMazeForceWnd();
void redrawMazeRaid();  // unless the party is on its way
void closeMazeRaid();   // its time is up: whatever he sees of it closes, and he is told
void tellMazeRaidOver();
void releaseMazeMove();                           // no answer will end the move that has begun
void aimMazeTool(const qoMazeEventRecord& tool);  // the player chooses its direction

void hideMazeMainWnd();
void hideMazeDoubleWnd();

// Parts that several windows have
Ref<ZoomMap> bindMazeMap(const Layout& ui, float zoom);  // its map, and btnAdd and btnDec where it has them
bool canHaveMazeCombat();                                // today: it may have to be bought
bool hasMazeCombat();                                    // or he is told, and offered one
void askBuyMazeCombat();
void showMazeDefence(const Layout& ui);  // its labels lbAttacked, lbHeld and lbRate
void showMazeAwards(Rows& rows, const Value& awardList);
