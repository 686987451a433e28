// The maze's requests. Their answers store the server's records in kMazeHandler and tell the windows by events.
#pragma once
#include "maze.h"
#include "rules/maze/grid.h"

// The village
void WS_Maze_GetData_Req(void (*show)() = showMazeMainWnd);  // with the answer
void WS_Maze_BuyCombatNum_Req();
void WS_Maze_BuyStepNum_Req(int count);
void WS_Maze_GetStarAward_Req(int star);
void WS_Maze_GetGongPinAward_Req();
void WS_Maze_BuyAchievementItem_Req(int index);
void WS_Maze_BestScoreAward_Req();
void WS_Maze_GetLogData_Req();
void WS_Maze_GetRankList_Req();
void WS_Maze_GetDefendAward_Req();

// Its design
void WS_Maze_RandMaze_Req();
void WS_Maze_MapDesignSubmit_Req(const MazeGrid& design);

// A raid
void WS_Maze_ChallengeStart_Req(int index);
void WS_Maze_ChallengeCancle_Req();
void WS_Maze_MapMove_Req(MazeSpot to);
void WS_Maze_UseTool_Req(int tool, std::string_view target = {});
void WS_Maze_BuyTool_Req(int tool, int count);
void WS_Maze_RandTool_Req();
void WS_Maze_EventCompleteAward_Req();
void WS_Maze_ExitFightStart_Req(int way);
bool startMazeNpcBattle(const Value& data);  // of the answer that ordered it. False: there is no fight, and the player knows
bool startMazePlayBattle(const Value& data);

// Its take
void WS_Maze_Sweep_Req();
void WS_Maze_RandDouble_Req();
void WS_Maze_ChallengeReset_Req();
