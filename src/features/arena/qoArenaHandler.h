// The player in the arena: his place, his challenges, the opponents on offer. It is filled when the arena is first entered; until
// then the snapshot's SelfArenaInfo, which it keeps true, tells what is left of today.
#pragma once
#include "base/Value.h"
#include "client/player/Handler.h"

struct qoArenaHandler {
    void updateArenaInfoData(const Value& info);  // the three below
    void updateArenaBaseInfoData(const Value& info);
    void updateArenaCombatInfoData(const Value& info);
    void updatePlayerListData(const Value& list);
    void updateAwardListData(const Value& list);
    void updateRecordListData(const Value& list);

    int GetArenaCanSweepCount() const;  // the challenges left today
    bool hasArenaCanFight() const { return GetArenaCanSweepCount() > 0; }
    bool canChanllenge() const;  // or he is told why not

    Value ArenaBaseInfo, ArenaCombatInfo, PlayerList, RecordList;
    int oldRank = 0;     // when his last fight began
    int IsBestRank = 0;  // the places by which the last fight raised his best,
    Value AwardList;     // and what it brought
};
inline Handler<qoArenaHandler> kArenaHandler;
