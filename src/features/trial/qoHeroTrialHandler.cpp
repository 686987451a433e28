/*
 * Keeps the player's trial record in g_GameData["TrialInfo"] and answers from it how many
 * attempts, stars and passed difficulties he has. An answer from the server replaces the whole
 * record or one entry, and then the red points are refreshed; their conditions, at the end, read
 * the same record back through the handler. The claw machine's state lives in the handler's own
 * fields instead. The links open the trial windows by name.
 */
#include "qoHeroTrialHandler.h"
#include "base/log.h"
#include "base/number.h"
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoSelf.h"
#include "client/ui/bubble.h"
#include "features/city/qoFunHelper.h"
#include "features/city/qoLinkHelper.h"
#include "msg_HeroTrial.h"
#include "rules/trial/qoHeroTrialTables.h"
#include <algorithm>

static Value entryOf(ETrialType trial) { return g_GameData["TrialInfo"]["TrialList"].find("TrialType", trial); }

void qoHeroTrialHandler::openHeroTrial() const {
    if (g_GameData["TrialInfo"]) showHeroTrialWnd();
    else WS_Trial_GetInfo_Req();
}

// The trial is a template argument so that each link has a plain function without parameters.
template <int type> static void openOne() {
    kHeroTrialHandler->openHeroTrial();
    if (kHeroTrialHandler->getLeftTrialNumByType(type).limit == 0) return showBubble("今日不开放");
    showHeroTrialDetailWnd(type);
}

static Link links[] = {
    {"trial", [] { kHeroTrialHandler->openHeroTrial(); }, EFuncType::Trial},
    {"trial_1", openOne<1>, EFuncType::Trial},
    {"trial_2", openOne<2>, EFuncType::Trial},
    {"trial_3", openOne<3>, EFuncType::Trial},
    {"trial_4", openOne<4>, EFuncType::Trial},
    {"trial_5", openOne<5>, EFuncType::Trial},
};

void qoHeroTrialHandler::updateAllTrialInfo(const Value& all) {
    if (!all.isRecord()) return echo("warning: invalid allTrialInfo");
    g_GameData.set("TrialInfo", all);
    kRedPointHandler->refreshHeroTrial();
}

// The list is rebuilt with the new entry in the old one's place, so the order stays. An entry
// whose TrialType is not yet in the list is refused, not appended.
void qoHeroTrialHandler::updateTrialInfo(const Value& trial) {
    if (!trial.isRecord()) return echo("warning: invalid trialInfo");
    Value old = entryOf(trial["TrialType"].num()), list = Value::list();
    if (!old) return echo("warning: no match exist trialInfo");
    for (Value entry : g_GameData["TrialInfo"]["TrialList"]) list.add(entry == old ? trial : entry);
    g_GameData["TrialInfo"].set("TrialList", list);
    kRedPointHandler->refreshHeroTrial();
}

// A LimitCount of 3 and a FightCount of 1 give {2, 3}.
qoHeroTrialHandler::Count qoHeroTrialHandler::getLeftTrialNumByType(ETrialType trial) const {
    Value entry = entryOf(trial);
    return {toInt(entry["LimitCount"].real() - entry["FightCount"].real()), entry["LimitCount"].num()};
}

// The clamp lets callers test for exactly 3 even if MaxStar is higher.
int qoHeroTrialHandler::getTrialStars(ETrialType trial, ETrialLevel level) const {
    return std::clamp(entryOf(trial)["LevelList"].find("TrailLevel", level)["MaxStar"].num(), 0, 3);
}

// Stars of 3, 1, 0, 2 give 2: the count stops at the first difficulty without a star, whatever
// follows.
int qoHeroTrialHandler::getTrialCurrDiff(ETrialType trial) const {
    int passed = 0;
    while (passed < ETrialLevel::MaxCount && getTrialStars(trial, passed + 1) > 0) passed++;
    return passed;
}

// Trial and level lead to the degree row, whose formatId is the key of the boss table.
Value qoHeroTrialHandler::getMonsterList(ETrialType trial, ETrialLevel level) const {
    Value list = Value::list();
    for (auto& monster : qoHeroTrialBossTable[qoHeroTrialDegreeTable.at(trial, level).formatId()].monsterList)
        list.add({{"Index", monster.position}, {"TemplateId", monster.monsterId}});
    return list;
}

// Both fields come from the same answer and must change together.
void qoHeroTrialHandler::updateDollsInfo(const Value& info) {
    if (!info.isRecord()) return echo("warning: invalid DollsInfo");
    DollsInfo = info;
    DollsList = info["ItemList"];
    kRedPointHandler->refreshWawaji();
}

// One open attempt is enough, provided the building is unlocked; failing that, an unclaimed target
// decides.
static RedPoint challenges(ERedPointType::HeroTrial, [] {
    for (int trial = ETrialType::LimitRoundKill; trial <= ETrialType::MaxCount; trial++)
        if (kHeroTrialHandler->hasChallengeNotify(trial) && !qoFunHelper::isBuildingLockNoTip(EBuildingType::Trial)) return true;
    return kRedPointHandler->hasTargetTaskRed(ETargetTaskType::HeroTrial);
});

// Trials passed up to 3, 2, 4, 2 and 5 give a least of 2, so the point shows while fewer than 2
// awards are claimed.
static TargetRedPoint difficultiesPassed(ETargetTaskType::HeroTrial, [](const TargetQuery& of) {
    int least = ETrialLevel::MaxCount;  // the difficulty that all trials have been passed at
    for (int trial = ETrialType::LimitRoundKill; trial <= ETrialType::MaxCount; trial++)
        least = std::min(least, kHeroTrialHandler->getTrialCurrDiff(trial));
    return of.claimed.size() < least;
});

static RedPoint clawCoins(ERedPointType::Wawaji, [] {
    return g_GameData["Wealth"]["DollsMoney"].num() > 0 || kHeroTrialHandler->DollsInfo["DollsCount"].num() > 0;
});
