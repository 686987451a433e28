// What other features may open here.
#pragma once
#include "base/Value.h"
#include "engine/Call.h"
#include "rules/common/enums.h"
#include <string_view>

void showMazeMainWnd();
void showMazeForceWnd(EMazeForceType type);
void showMazeForceSmallWnd(EMazeForceType type);
void showMazeDesignWnd();
void showMazeSelfWnd();
void showMazeSelectWnd(int x, int y);
void showMazeTalkWnd(int talk, const Call& over, bool dark = false);
void showMazeRankWnd(const Value& rankList);
void showMazeShopWnd();
void showMazeGongPinWnd();
void showMazeShowAwardWnd(std::string_view text, std::string_view title, const Call& first, std::string_view firstTitle,
                          const Call& second = {}, std::string_view secondTitle = {});  // an answer without a title has no button
void showMazeBalanceWnd();
void showMazeBalanceWinWnd();
void showMazeExitInfoWnd();
void showMazeToolWnd();
void showMazeRandomWnd();
void showMazeDetailWnd();
void showMazeDoubleWnd();
void askMaze();  // shows it with the answer
