#include "qoSevenHandler.h"
#include "client/player/qoSelf.h"
#include "rules/task/sevenLadders.h"
#include "rules/task/taskState.h"
#include <algorithm>
#include <cmath>

static Value event() { return g_GameData["ActivityOs"]; }

void qoSevenHandler::onFrameUpdate(double seconds) {
    if (Value base = event()["OsBaseInfo"]; base.isRecord()) base.set("LeftTm", std::max(getSevenLessTime() - seconds, 0.0));
}

bool qoSevenHandler::getSevenVisible() const { return event().size() > 0; }
double qoSevenHandler::getSevenLessTime() const { return std::clamp(event()["OsBaseInfo"]["LeftTm"].real(), 0.0, 365.0 * 86400); }

int qoSevenHandler::getLoginsToCome() const { return std::max(int(std::ceil(getSevenLessTime() / 86400)) - 1, 0); }

Value qoSevenHandler::getSteps(ESevenType ladder) const {
    Value block = event()[sevenLadder(ladder).block];
    return ladder == ESevenType::Sign ? block["LoginAwardList"] : block;
}

bool qoSevenHandler::hasGift(ESevenType ladder) const { return ladder != ESevenType::Half && anyWaiting(getSteps(ladder)); }

bool qoSevenHandler::hasSevenGift() const {
    for (int ladder = ESevenType::Sign; ladder <= ESevenType::Star; ladder++)
        if (hasGift(ladder)) return true;
    return false;
}
