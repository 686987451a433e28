// The player's village, his raid on another one and the design that he is working on. The records are the server's, as they came.
//
//   if (kMazeHandler->isChallenging()) MazeGrid grid = kMazeHandler->challengeMap();
#pragma once
#include "client/player/Gains.h"
#include "client/player/Handler.h"
#include "rules/maze/grid.h"

constexpr int MazeStarChests = 3;  // the first star awards, which the village shows

struct MazeDesign {
    EMazeStep step = EMazeStep::PathDesign;
    MazeGrid map;
};

class qoMazeHandler {
public:
    qoMazeHandler();

    void updateMazeSelfBaseInfo(const Value& info);  // these two keep what they have when there is none
    void updateMazeSelfMapInfo(const Value& info);
    void updateMazeChallengeInfo(const Value& info);
    void updateAll(const Value& data);  // the five records of an answer

    int base(std::string_view field) const { return mazeSelfBaseInfo[field].num(); }
    int left(const std::string& what) const;  // of "BuyCombat", "RandTool" or "RandDouble"
    bool isGetForceAward(int starId) const;   // whether a star award has been taken
    bool isBought(int goods) const;
    bool getMazeRed() const;
    bool isReleased() const { return mazeSelfMapInfo["DesignStep"].num() == EMazeDesignStep::Release; }
    bool isChallenging() const { return mazeChallengeInfo["ChallengeIndex"].num() > 0; }
    MazeGrid challengeMap() const { return MazeGrid(mazeChallengeInfo["ChallengeMazeMap"]); }
    double challengeTimeLeft() const;
    bool canAimAt(int toolType, MazeSpot at) const;  // a cell beside the party
    bool hasUse(int toolType) const;                 // as far as he can know: what the fog hides may still be there

    // What an event on a cell has changed of the maze, and the sight of what it gave, wait for the walk to it, however that ends.
    void holdEvent(const Value& ack);
    void takeEventChallenge();
    void showEventGains();  // and the challenge, if that still waits

    static MazeDesign getMazeSelfMap();  // from the player's file on this device; a fresh one without
    static void saveMazeSelfMap(const MazeDesign& design);

    Value mazeSelfBaseInfo, mazeSelfMapInfo, mazeDefendInfo, mazeChallengeInfo, MazeResultInfo;  // none until asked for
    Value lastMazeResultInfo;                                                                    // before the last sweep or doubling
    Value MazeMoveInfo, MazeEventAckData, MazeUseToolAckData, MazeEventCompleteAwardAckData, MazeExitFightAckData;
    struct {
        int result = -1, Score = 0;
        Value MazeAwardList;
    } mazeResultBase;  // result 0: he has evacuated, and not yet seen his take
    MazeDesign localSelfMapInfo;
    int exitDifficulty = 1;                              // of the village whose guards he fights: the raid may end before they are beaten
    enum { Stays, Evacuates, Returns } leaving = Stays;  // what he has asked for, and doesn't know yet what came of it
    double raidEnds = 0;                                 // the last raid, until he is back from it or has been told
private:
    bool challengeWaits = false;
    Ref<Gains> eventGains;
};
inline Handler<qoMazeHandler> kMazeHandler;
