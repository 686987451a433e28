// The player in the war of all servers, and the others as its lists tell of them: {Rank, PlayerBaseInfo, PlayerAchieveInfo, PlayerHeroList}.
// An update that isn't a record changes nothing and tells nobody.
#pragma once
#include "base/Value.h"
#include "client/player/Handler.h"
#include "rules/common/enums.h"

struct qoCrossServerHandler {
    void updateCrossServer(const Value& data);
    void updateSelfDetail(const Value& detail);
    void updateCrossServerCombatStart(const Value& data);
    void updateCrossServerLadderList(const Value& record);
    void updateCrossServerRankInfo(const Value& record);
    void updateCrossServerHistoryRankInfo(const Value& record);

    Value counts() const { return crossServerSelfDetail["SelfBaseInfo"]; }
    Value standing() const { return crossServerSelfDetail["SelfAchieveInfo"]; }
    ECrossServerFightType phase() const { return counts()["FightType"].num(); }
    Value getLadderByRank(int rank) const { return crossServerLadderList["LadderList"].find("Rank", rank); }
    Value getPlayerInfoByRank(int rank) const { return crossServerRankInfo["RankList"].find("Rank", rank); }
    int getWorshipCount() const { return crossServerRankInfo["WorshipCount"].num(); }

    Value crossServerSelfDetail;  // none until asked for
    Value crossServerLadderList, crossServerRankInfo;
    Value historyRankInfo;                                    // a past season, with its HistoryId
    Value playerList;                                         // whom he may appoint
    Value matchFightData;                                     // the fight that a search has found
    bool confirming = false;                                  // the end of a dan race, until the answer comes
    enum Result { None, DanRace, Ladder } showResult = None;  // still to be shown,
    Value resultData;                                         // its answer
    int oldOfficeId = 0, oldLadderRank = 0;                   // and what he had before it
};
inline Handler<qoCrossServerHandler> kCrossServerHandler;
