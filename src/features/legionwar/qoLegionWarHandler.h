// The legion war as the server has told it. Its calendar stands in the snapshot, and only the server moves it on.
#pragma once
#include "base/Value.h"
#include "client/player/Handler.h"
#include "client/player/serverTimes.h"
#include "rules/common/enums.h"
#include <map>

class qoLegionWarHandler {
public:
    double getTimeLeftByState(ELegionWarState state) const;  // seconds until that state is over
    bool hasAchieveGift() const;
    bool hasResGainNotify() const;
    double getBuffLeftTimeById(int buff) const;  // 0 for one that isn't in force
    Value selfInfo() const { return ownPart()["LegionWarSelfInfo"]; }
    bool isMarching() const;
    bool isResting() const;
    Value achievements() const;  // of the last war: earlier ones can't be claimed any more
    bool knowsResult() const;    // has been told of the last war, not only of an older one
    bool isBeaten() const { return ownPart()["BeBackInfo"]["PointId"].flag(); }

    // Each leaves what is held when it isn't given a record.
    void updateLegionWarBaseInfo(const Value& info);
    void updateLegionWarDetail(const Value& detail);
    void updateLegionWarPointDetail(const Value& detail);
    void updateResultInfoData(const Value& info);
    void updateLegionRankData(const Value& data);
    void updateSelfRankData(const Value& data);
    void updateWarLogData(const Value& data);

    // As the last answers told; none before
    Value forceApplyList, ResultInfo;
    Value LegionWarDetail, LegionWarMapInfo, LegionWarPointDetail, PointTipsInfo;
    Value BuffLog, SelfLog;
    std::map<int, Value> rankLists;                        // by EWarRankTab
    Value warFightStartAckData, warFightBossStartAckData;  // one of them at most
    double HurtHp = 0;                                     // of the last fight against a boss

    bool openMapWnd = false, openForceWnd = false, openBattleWnd = false,
         openResultWnd = false;  // the next answer of that kind opens its window
    bool goesOn = false;         // a window has closed for the next one, which has yet to come
    bool fromGrounds = false;    // of the legion: there he goes back to
    bool firstFight = false;     // he has gone to the war since he came
private:
    Value ownPart() const;  // in the present war
    void keepAchievements(const Value& list);
    Value detailedIn, resultIn;  // when the war began of which LegionWarDetail tells, and that of ResultInfo
    Value achieved, achievedIn;  // and when that war began
};
extern Handler<qoLegionWarHandler> kLegionWarHandler;

Value warBaseInfo();
ELegionWarState warState();
bool isWarOver();      // and its result is shown
double warTimeLeft();  // of its present state
