// The climb of the tower. Its state is the snapshot's PataInfo, which only the server's answers change.
#pragma once
#include "client/player/Handler.h"
#include "rules/common/enums.h"
#include "rules/rank/scoreAwards.h"
#include "tower.h"

struct qoPataHandler {
    void openPata() const;
    void updatePataInfo(const Value& info);
    void updateParts(const Value& answer);  // those of PataInfo that it holds

    Value part(const char* name) const;  // "BaseInfo", "FightLayerInfo" ...
    int getLayer() const;                // on which the player stands
    bool isOnTop() const;
    bool hasPassed(int layer) const;  // ever
    EPataLayerType getLayerType(int layer) const;
    Value getSweepStep() const;  // none: he isn't sweeping

    ScoreAwards getScoreAwards() const;
    bool getJiFenNotify() const;  // a score award waits
};
inline Handler<qoPataHandler> kPataHandler;

bool hasTowerRed();  // it shares the point Bgz with the tomb
