/*
 * Answers what the seven-day event holds, straight from the snapshot, and counts its remaining
 * time down there, so that every reader of LeftTm sees the same value.
 */
#include "qoSevenHandler.h"
#include "base/clock.h"
#include "client/player/qoSelf.h"
#include "rules/task/sevenLadders.h"
#include "rules/task/taskState.h"
#include <algorithm>
#include <utility>

static Value event() { return g_GameData["ActivityOs"]; }

// By the clock, since no frames come while the game is in the background. What has just been told is counted from now on.
void qoSevenHandler::onFrameUpdate(double) {
    int64_t now = millisecondNow();
    double passed = double(now - std::exchange(counted, now)) / 1000;
    // Time is deducted only if LeftTm is still what the last frame left. From 100 with half a
    // second passed it becomes 99.5; if an answer has just set 200, it stays 200 for this frame.
    if (Value base = event()["OsBaseInfo"]; base.isRecord() && getSevenLessTime() == left) base.set("LeftTm", std::max(left - passed, 0.0));
    left = getSevenLessTime();
}

bool qoSevenHandler::getSevenVisible() const { return event().size() > 0; }
double qoSevenHandler::getSevenLessTime() const { return std::clamp(event()["OsBaseInfo"]["LeftTm"].real(), 0.0, 365.0 * 86400); }

Value qoSevenHandler::getSteps(ESevenType ladder) const {
    Value block = event()[sevenLadder(ladder).block];
    // The steps of the Sign ladder lie one level deeper than the others.
    return ladder == ESevenType::Sign ? block["LoginAwardList"] : block;
}

bool qoSevenHandler::hasGift(ESevenType ladder) const { return ladder != ESevenType::Half && anyWaiting(getSteps(ladder)); }

bool qoSevenHandler::hasSevenGift() const {
    for (int ladder = ESevenType::Sign; ladder <= ESevenType::Star; ladder++)
        if (hasGift(ladder)) return true;
    return false;
}
