// The expedition into the tomb. The server's record of it is the snapshot's BgzInfo.
#pragma once
#include "base/Value.h"
#include "client/player/Handler.h"

struct ScoreAwards;

struct qoYuanzhengHandler {
    void openYuanzheng() const;
    void updateYuanzhengInfo(const Value& info) const;
    void updateFormationInfo(const Value& info) {
        if (info.isRecord()) formationInfo = info;
    }

    int getLayer() const;   // from 1; one more than there are once all are passed
    bool boxWaits() const;  // of the layer passed last: nothing goes on until it is taken
    int getFightsLeft() const;
    int getResetsLeft() const;
    bool isOverToday() const;  // nothing is left to explore with, and no reset brings it back
    ScoreAwards getScoreAwards() const;
    bool getJiFenNotify() const;  // one of them can be claimed

    Value formationInfo;   // the guard
    int currBtnIndex = 0;  // of the hole that was picked last
};
inline Handler<qoYuanzhengHandler> kYuanzhengHandler;

bool hasExpeditionRed();  // it shares the point Bgz with the tower
