// Windows that aren't built yet: whoever builds one deletes its line.
#include "maze.h"
#include "ui/bubble.h"

// Every function here has the signature that maze.h promises, so callers need no change when the
// real window replaces it. The parameters are unnamed because nothing reads them.
void showMazeMainWnd() { notOpenYet(); }
void showMazeForceWnd(EMazeForceType) { notOpenYet(); }
void showMazeForceSmallWnd(EMazeForceType) { notOpenYet(); }
void showMazeDesignWnd() { notOpenYet(); }
void showMazeSelfWnd() { notOpenYet(); }
void showMazeSelectWnd(int, int) { notOpenYet(); }
// The Call is dropped: what a caller wants done after the talk doesn't happen.
void showMazeTalkWnd(int, const Call&, bool) { notOpenYet(); }
void showMazeRankWnd(const Value&) { notOpenYet(); }
void showMazeShopWnd() { notOpenYet(); }
void showMazeGongPinWnd() { notOpenYet(); }
void showMazeShowAwardWnd(std::string_view, std::string_view, const Call&, std::string_view, const Call&, std::string_view) { notOpenYet(); }
void showMazeBalanceWnd() { notOpenYet(); }
void showMazeBalanceWinWnd() { notOpenYet(); }
void showMazeExitInfoWnd() { notOpenYet(); }
void showMazeToolWnd() { notOpenYet(); }
void showMazeRandomWnd() { notOpenYet(); }
void showMazeDetailWnd() { notOpenYet(); }
void showMazeDoubleWnd() { notOpenYet(); }
// Sends no request, so no answer follows from it.
void askMaze() { notOpenYet(); }
