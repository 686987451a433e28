// The mine war as the player knows it: his own server's map, the foreign one that he raids, and the fight that he is about to begin.
#pragma once
#include "base/Value.h"
#include "client/player/Handler.h"
#include "client/player/serverTimes.h"
#include "rules/minewar/qoMineTables.h"

struct qoMineCrossHandler {
    static constexpr int OwnServer = -1;

    void updateMineWarData(const Value& data);
    void updateMineWarBaseInfo(const Value& info);
    void updateMineWarServerListData(const Value& data);
    void updateMineWarServerData(const Value& map);
    void updateMineWarLogData(const Value& data);

    bool isAtHome() const { return curServerId == OwnServer; }
    Value shownMap() const { return isAtHome() ? mineWarData["MineWarMapInfo"] : mineWarCrossServerData; }
    Value pointOnMap(int point) const { return shownMap()["PointList"].find("PointId", point); }
    std::string ruinText(int point) const;  // or nothing: it stands
    Value baseInfo() const { return mineWarData["MineWarBaseInfo"]; }
    int getMyMineCrossNode() const { return baseInfo()["OccupyPointId"].num(); }
    double stored() const;  // at his point, since he last collected
    Value getMineWarServerInfoById(int server) const { return mineWarServerListData["ServerList"].find("ServerId", server); }
    RaidBar barFrom(const Value& server) const;  // of the list, as far as it is known
    static const char* textOf(RaidBar bar);      // or nullptr

    Value mineWarData, mineWarCrossServerData, mineWarServerListData, mineWarLogList;
    Value mineWarCurReqPointdata;        // the slots of the point last asked for
    Value mineCrossPlayerFormationInfo;  // the line-up last asked for; none until it has come
    int curServerId = OwnServer;         // whose map is shown
    int pointId = 0;                     // under attack
    int IsNtf = 0;                       // he raids under his own name
};
inline Handler<qoMineCrossHandler> kMineCrossHandler;
