// What the maze's village (maze.cpp) and its raids (mazeRaid.cpp) share.
#pragma once
#include "rules/maze/grid.h"
#include "server/host/Answer.h"

namespace server {

constexpr EErrorCode NotEnoughSteps = 3151, RaidClosed = 3153, ToolWithoutEffect = 3155;

Value villageOf(Player& player);  // refuses while the maze is closed to him
Value mazeBaseInfo(Player& player);
Value mazeRecords(Player& player);  // all five
void addPopulation(Player& player, int count);
void addToMazeLog(Player& player, const std::string& text);
void spendMazeCombat(Player& player);
void spendMazeSteps(Player& player, int count);

Value mazeChallengeInfo(Player& player);
Value mazeResultInfo(Player& player);  // none before the exit fight

int populationOf(int id);         // of a player's village, or of one whom nobody plays
std::vector<int> openVillages();  // of players who have released a maze and left guards in it
bool isInReach(Player& player);   // of raiders
void receiveRaider(int village, Player& raider, double until);
void yieldToRaider(int village, Player& raider);  // he has beaten its guards

MazeSpot besideMaze(const MazeGrid& maze, bool far);  // a place for an exit: far from the entry, or near it
MazeGrid growMaze(int roads, unsigned seed);          // winding roads from the entry, and an exit at their far end

void foundVillage(Player& player, int population);  // for tools: with a maze of his own

}
