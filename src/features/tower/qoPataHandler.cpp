/*
 * Answers questions about the tower from the snapshot's PataInfo: the layer, its type, the sweep's
 * step and what calls for the player. Whole and partial answers both end in updatePataInfo(),
 * which stores them and refreshes the red point. The queries keep no copy, so they follow the
 * snapshot at once.
 */
#include "qoPataHandler.h"
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoSelf.h"
#include "features/city/qoFunHelper.h"
#include "features/city/qoLinkHelper.h"
#include "features/city/rest.h"
#include "rules/task/qoTargetTaskTable.h"
#include "rules/tower/qoPataTables.h"
#include <algorithm>

void qoPataHandler::openPata() const {
    if (!qoFunHelper::isLockAndTip(EFuncType::Pata)) showPataWnd();
}

static Link way("pata", showPataWnd, EFuncType::Pata);

void qoPataHandler::updatePataInfo(const Value& info) {
    // An answer without a record leaves the old state as it is.
    if (!info.isRecord()) return;
    g_GameData.set("PataInfo", info);
    kRedPointHandler->refreshBgz();
}

// Replaces only the parts that the answer brings as records. One with just BaseInfo leaves the
// cards in AwardLayerInfo untouched.
void qoPataHandler::updateParts(const Value& answer) {
    Value info = g_GameData["PataInfo"];
    for (auto* name : {"BaseInfo", "FightLayerInfo", "AwardLayerInfo", "BuffLayerInfo", "ScoreAwardInfo", "SaoDangInfo"})
        if (answer[name].isRecord()) info.set(name, answer[name]);
    updatePataInfo(info);
}

Value qoPataHandler::part(const char* name) const { return g_GameData["PataInfo"][name]; }
// A layer of 0 becomes 1. The inner max keeps the upper bound from falling below the lower one
// when the table is empty, which std::clamp doesn't allow.
int qoPataHandler::getLayer() const { return std::clamp(part("BaseInfo")["Layer"].num(), 1, std::max(qoPataLayerBaseTable.number(), 1)); }
bool qoPataHandler::isOnTop() const { return getLayer() >= qoPataLayerBaseTable.number(); }

// The best layer is one reached, not yet passed: with a best of 7, layer 6 is passed and 7 isn't.
// The last layer has none above it, so reaching it counts as passing it.
bool qoPataHandler::hasPassed(int layer) const {
    int best = part("BaseInfo")["BestLayer"].num();
    return layer < best || (layer == best && best == qoPataLayerBaseTable.number());
}

EPataLayerType qoPataHandler::getLayerType(int layer) const {
    auto* row = qoPataLayerBaseTable.find(layer);
    // A layer beyond the table counts as a fight, so callers that care must check the range
    // themselves.
    return row ? row->layerType : int(EPataLayerType::Fight);
}

Value qoPataHandler::getSweepStep() const {
    // In normal mode the result is empty even if SaoDangInfo still holds a step.
    return part("BaseInfo")["Mode"].num() == EPataStateType::Normal ? Value() : part("SaoDangInfo")["SaoDangInfo"];
}

ScoreAwards qoPataHandler::getScoreAwards() const {
    return {qoPataScoreAwardTable, part("BaseInfo")["TotalScore"].num(), part("ScoreAwardInfo")["IndexList"]};
}

bool qoPataHandler::getJiFenNotify() const { return getScoreAwards().waits(); }

bool hasTowerRed() {
    if (qoFunHelper::isLockNoTip(EFuncType::Pata)) return false;
    // Read without getLayer(), whose clamp would turn a layer of 0 into 1 and light the point.
    int layer = g_GameData["PataInfo"]["BaseInfo"]["Layer"].num();
    bool turned = kPataHandler->part("AwardLayerInfo")["AwardLayerInfo"]["BrandList"].size() > 0;
    bool waits = layer == 1 || (kPataHandler->getLayerType(layer) == EPataLayerType::Award && !turned);
    // Rest silences only what waits on the layer. Score awards and first passes still call.
    return (waits && !rests(EFuncType::Pata)) || kPataHandler->getJiFenNotify() ||
           kRedPointHandler->hasTargetTaskRed(ETargetTaskType::Pata);
}
static RedPoint towerCalls(ERedPointType::Bgz, hasTowerRed);

static TargetRedPoint firstPasses(ETargetTaskType::Pata, [](const TargetQuery& of) {
    return std::ranges::any_of(qoTargetTaskTable, [&](auto& target) {
        return target.type == ETargetTaskType::Pata && kPataHandler->hasPassed(target.param2) && !of.isClaimed(target.id);
    });
});
