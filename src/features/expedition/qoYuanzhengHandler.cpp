/*
 * Answers what the windows and the red point ask about the expedition, out of the server's record
 * kept in g_GameData under BgzInfo. The getters read that record anew on each call and keep no
 * copy, so whatever updateYuanzhengInfo stored last decides the layer, the fights and resets left
 * and the score awards. That is also why it refreshes the red point only after the store:
 * hasExpeditionRed reads the same record.
 */
#include "qoYuanzhengHandler.h"
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoSelf.h"
#include "expedition.h"
#include "features/city/qoFunHelper.h"
#include "features/city/qoLinkHelper.h"
#include "features/city/rest.h"
#include "rules/expedition/qoBgzTables.h"
#include <algorithm>

static Value field(const char* name) { return g_GameData["BgzInfo"][name]; }
// Negative counts are taken as zero, and so is use beyond the allowance: 3 allowed and 5 used
// leave 0, not -2.
static int leftOf(const char* allowed, const char* used) {
    return std::max(std::max(field(allowed).num(), 0) - std::max(field(used).num(), 0), 0);
}

void qoYuanzhengHandler::openYuanzheng() const {
    if (!qoFunHelper::isLockAndTip(EFuncType::Bgz)) showYuanZhengWnd();
}

static Link way("bgz", showYuanZhengWnd, EFuncType::Bgz);

void qoYuanzhengHandler::updateYuanzhengInfo(const Value& info) const {
    if (!info.isRecord()) return;
    g_GameData.set("BgzInfo", info);
    kRedPointHandler->refreshBgz();
}

int qoYuanzhengHandler::getLayer() const { return std::clamp(field("CurLevel").num(), 1, BgzLayers + 1); }
bool qoYuanzhengHandler::boxWaits() const { return field("State").num() == 1; }
int qoYuanzhengHandler::getFightsLeft() const { return leftOf("TotalFightCnt", "DayFightCnt"); }
int qoYuanzhengHandler::getResetsLeft() const { return leftOf("TotalResetCount", "ResetCount"); }
// A TotalFightCnt of zero must not pass as over: with no allowance known, both remainders are zero
// as well.
bool qoYuanzhengHandler::isOverToday() const { return field("TotalFightCnt") && !getFightsLeft() && !getResetsLeft(); }

ScoreAwards qoYuanzhengHandler::getScoreAwards() const {
    return {qoBgzScoreAwardTable, field("TotalScore").num(), field("ScoreAwardList")};
}
bool qoYuanzhengHandler::getJiFenNotify() const { return getScoreAwards().waits(); }

bool hasExpeditionRed() {
    if (qoFunHelper::isLockNoTip(EFuncType::Bgz)) return false;
    Value info = g_GameData["BgzInfo"];
    int level = info["CurLevel"].num();
    bool isSpent = info["TotalFightCnt"] && !kYuanzhengHandler->getFightsLeft();
    // Only the first layer calls for a start; on layer 3 with fights left, this part stays false.
    bool begins = level == 1 && !isSpent && !rests(EFuncType::Bgz);
    return (level < 9 && (begins || info["State"].num() == 1)) || kYuanzhengHandler->getJiFenNotify();
}
static RedPoint tombCalls(ERedPointType::Bgz, hasExpeditionRed);
