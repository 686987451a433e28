// The king road as the server last told it, whether a season is open, and what waits there. Nothing is known until a window has asked.
#pragma once
#include "client/player/Handler.h"
#include "rules/kingroad/qoKingRoadTables.h"

class qoKingRoadHandler {
public:
    void updateKingRoadInfoData(const Value& data);  // all three records
    void updateKingRoadAwardInfo(const Value& info);
    void updateKingRoadWeekTaskInfo(const Value& info);
    void updateKingRoadExchangeInfo(const Value& info);
    void updateKingRoadRankData(const Value& data);

    bool isKingRoadOpen();                              // up to a minute late
    bool isSeasonOver() const;                          // to the second: nothing that lengthens the road is to be had
    KingRoadSeason getKingRoadStartTmAndEndTm() const;  // the next start once this month's has ended
    std::string getKingRoadOpenTime() const;

    int getKingLevel() const { return KingRoadAwardInfo["KingLevel"].num(); }
    bool hasPass() const { return KingRoadAwardInfo["KingState"].num() == 1; }
    int levelsWaiting() const;             // whose awards he can take now
    bool isWeekDone() const;               // no more tasks count
    int getExchangesLeft(int grid) const;  // that its limit allows
    int getExchangesNow(int grid) const;   // and the score pays for
    bool isReminded(int grid) const;       // of an exchange, this month
    void setReminded(int grid, bool on) const;

    bool hasKingRoadGift();  // any of these, or he hasn't looked yet
    bool hasKingRoadLevelGift() const { return levelsWaiting() > 0; }
    bool hasKingRoadTaskGift() const;
    bool hasKingRoadExchangeGift() const;
    bool hasKingRoadExchangeGiftByIndex(int grid) const;

    const int levelLimit = kingRoadBase("levelLimit").num();  // of the player, from which it is open to him
    Value KingRoadAwardInfo, KingRoadWeekTaskInfo, KingRoadExchangeInfo, KingRoadRankList;
    double lastRefreshTime = 0;  // of the ranks
    bool firstKingRoad = false;  // he has seen it since he came
private:
    double lastServerTime = 0;
    std::string stringTime;  // "25 22:00:00", as it was then
};
inline Handler<qoKingRoadHandler> kKingRoadHandler;
