// Rankings, as the server last told them, and when. An answer that isn't one leaves the last in its place.
#pragma once
#include "base/Value.h"
#include "client/player/Handler.h"
#include "rules/common/enums.h"
#include <map>

class RankTimes {  // a ranking that has just come isn't asked for again
public:
    void stamp(int key);
    bool isFresh(int key) const;
private:
    std::map<int, double> times;
};

struct qoRankHandler {
    void updateArenaRankData(const Value& rankList);
    void updateArenaFormationData(const Value& formation);
    void updateLegionRankData(const Value& data);
    void updateHeroRankData(const Value& data);
    void updateCommRankData(const Value& data, ERankType type);
    Value getArenaRankData(int rank) const { return ArenaRankList.find("Rank", rank); }
    Value getRankData(ERankTab tab) const;  // with its RankList

    RankTimes lastRefreshTime;  // by ERankTab
    Value ArenaRankList;        // PlayerTipsInfo of the first players
    Value FVRankData, LevelRankData, GameLevelRankData, PataRankData, BgzRankData, HeroSoulRankData, HeroRankData, LegionRankData;
    Value ArenaFormationInfo;  // another player with his heroes, for whom a window asked last
};
inline Handler<qoRankHandler> kRankHandler;

class qoOsRankHandler {  // the contest of a new server; its schedule is the snapshot's ActivityOp
public:
    void updateOsRankData(const Value& data, ERankType type);
    Value getOsRankData(ERankType type) const;
    bool canShowArenaInfo() const;  // on its first day the arena hides other players' levels

    RankTimes lastOsRefreshTm;  // by ERankType
private:
    std::map<int, Value> answers;
};
inline Handler<qoOsRankHandler> kOsRankHandler;

ERankType rankTypeOf(ERankTab tab);  // 0 for one with a request of its own
