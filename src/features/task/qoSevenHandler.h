// The event of the first seven days: ladders of awards that the server judges. It stands in the snapshot as ActivityOs.
#pragma once
#include "base/Value.h"
#include "client/player/Handler.h"
#include "rules/common/enums.h"
#include <cstdint>

class qoSevenHandler {
public:
    void onFrameUpdate(double);  // counts its time down
    bool getSevenVisible() const;
    double getSevenLessTime() const;          // seconds left
    Value getSteps(ESevenType ladder) const;  // {its key, State, AwardList}
    bool hasGift(ESevenType ladder) const;    // packs for sale don't count
    bool hasSevenGift() const;

    int lastTemplateId = 0;  // the hero in the award that was asked for
private:
    int64_t counted = 0;  // by the clock, until when
    double left = 0;      // after that
};
inline Handler<qoSevenHandler> kSevenHandler;
