/*
 * Keeps what the server last told about the player's legion and answers questions about it for the
 * windows. The update methods put answers or parts of them in place, the questions read them on
 * each call, and an empty legionDetail stands for "not known", which closes each technology. Once
 * a second onSecond counts down the player's wait in the snapshot and gathers the hasNotify
 * questions into one flag, which the red point reads. Parts can be updated only after the whole
 * detail has come, and leave() empties it again.
 */
#include "qoLegionHandler.h"
#include "base/clock.h"
#include "client/online/qoChannelUtil.h"
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "features/city/qoFunHelper.h"
#include "features/legionwar/qoLegionWarHandler.h"
#include "rules/legion/qoLegionTables.h"
#include <algorithm>
#include <cmath>

using Tech = ELegionTechType;

Handler<qoLegionHandler> kLegionHandler;

Value legionInfo() { return g_GameData["LegionInfo"]; }
// Each count is raised to 0 before the subtraction, so a negative use can't add tries: 5 with 2
// used gives 3, 3 with 5 used gives 0.
int timesLeft(const Value& counts, const char* used, const char* most) {
    return std::max(std::max(counts[most].num(), 0) - std::max(counts[used].num(), 0), 0);
}

// False for an empty list; stops at the first that passes.
template <class Test> static bool anyOf(const Value& list, Test test) {
    for (Value item : list)
        if (test(item)) return true;
    return false;
}

static double clockNow() { return double(millisecondNow()) / 1000; }
// Starts from the present, or the first onSecond would take the whole reading of the clock for
// time passed.
qoLegionHandler::qoLegionHandler() : lastSecond(clockNow()) {}

void qoLegionHandler::onSecond() {
    double passed = clockNow() - lastSecond;  // often more than one: slow frames, or a game in the background
    // Adding the difference brings lastSecond to the very reading used above. A second look at the
    // clock would lose the time between the two.
    lastSecond += passed;
    Value own = legionInfo();
    // A value that differs from the one left here last time has come from the server since, and is
    // only remembered. With waitLeft 0 and 100 told, this call keeps 100; the next, 1.5 seconds
    // later, makes it 98.5.
    double left = own["LeftTm"].real();
    if (left > 0 && left == waitLeft) own.set("LeftTm", std::max(left - passed, 0.0));  // what has just been told is counted from now on
    waitLeft = own["LeftTm"].real();
    // Without a detail, or while the building's lock allows no tip, nothing calls him, whatever
    // the single questions would say. Set before the refresh below, since the legion's red point
    // reads this flag.
    hasNotify = legionDetail && !qoFunHelper::isBuildingLockNoTip(EBuildingType::Legion) &&
                (hasNotifyTrain() || hasNotifyRolling() || hasNotifyWelfare() || hasNotifyHongbao() || hasBossFight() ||
                 hasBossAwardGet() || hasNotifyLegionWar() || hasNotifyDispute() || hasNotifyDinner());
    kRedPointHandler->refreshLegion();
}

// ---- Questions

bool qoLegionHandler::isOpen(ELegionTechType tech) const { return legionDetail && level() >= qoLegionTechTable.getUnlocak(tech); }
std::string qoLegionHandler::getLegionName() const { return baseInfo() ? baseInfo()["LegionName"].text() : "空"; }

// Anyone who is neither leader nor adviser comes out as a member, strangers included; getMember
// tells whether he belongs to the legion.
ELegionOffice qoLegionHandler::getOfficeById(Uid player) const {
    Value managers = legionDetail["ManagerInfo"];
    // A missing leader is ruled out first, so that an empty id can't match a player's id of 0.
    if (managers["LeaderId"] && managers["LeaderId"].whole() == player) return ELegionOffice::Leader;
    return anyOf(managers["Adviser"], [player](const Value& id) { return id.whole() == player; })
               ? ELegionOffice::Adviser
               : ELegionOffice::Member;
}
ELegionOffice qoLegionHandler::myOffice() const { return getOfficeById(g_Self->getPlayerId()); }

int qoLegionHandler::getTechExp(ELegionTechType tech) const {
    return legionDetail["LegionTech"].find("LegionTechId", int(tech))["Exp"].num();
}
// Starting at 1 lets techRung look up a first rung for a technology that has no entry yet.
int qoLegionHandler::getTechLevel(ELegionTechType tech) const {
    Value entry = legionDetail["LegionTech"].find("LegionTechId", int(tech));
    return entry ? entry["Level"].num() : 1;
}
int qoLegionHandler::getTechLimit(ELegionTechType tech) const { return techRung(tech, getTechLevel(tech)).limit; }

Value qoLegionHandler::getMember(Uid player) const {
    for (Value member : legionMemberDetail["MemberList"])
        if (member["PlayerBaseInfo"]["PlayerId"].whole() == player) return member;
    return {};
}
int qoLegionHandler::getDonateValue(Uid player) const { return getMember(player)["MemberBaseInfo"]["Donate"].num(); }

// ---- What waits

bool qoLegionHandler::hasNotifyTrain() const {
    // A slot calls when it is free or when its training has ended. Without an EndTm it isn't taken
    // for finished, though a missing time would otherwise lie in the past.
    return isOpen(Tech::Training) && anyOf(legionDetail["Train"], [](const Value& slot) {
               int state = slot["State"].num();
               return state == ELegionTrainState::Free ||
                      (state == ELegionTrainState::Train && slot["EndTm"] && slot["EndTm"].real() <= kTimeHandler->getServerTime());
           });
}

bool qoLegionHandler::hasNotifyRolling() const {
    Value game = legionDetail["Rolling"];
    // Either openings are left or State is 1: with a limit of 3 and 3 opened, State 1 still calls
    // him.
    return isOpen(Tech::Treasure) && game && (getTechLimit(Tech::Treasure) > game["OpenCount"].num() || game["State"].num() == 1);
}

// The record itself is asked for first, because a missing one would look like welfare not yet
// taken.
bool qoLegionHandler::hasNotifyWelfare() const { return isOpen(Tech::LegionWelfare) && legionInfo() && !legionInfo()["Welfare"].flag(); }

bool qoLegionHandler::hasNotifyHongbao() const {
    // Two sides must agree: he may still take some today, and at least one envelope isn't marked
    // by State and has something left.
    return timesLeft(legionInfo()["Hongbao"], "GainCount", "GainMax") > 0 &&
           anyOf(legionDetail["LegionHongbao"],
                 [](const Value& envelope) { return !envelope["State"].flag() && envelope["LeftCount"].num() > 0; });
}

bool qoLegionHandler::hasBossFight() const {
    Value fights = legionInfo()["LegionBoss"];
    // Without a record of his fights he counts as not having fought, so that an open boss still
    // calls.
    return (!fights || timesLeft(fights, "FightCount", "FightMax") > 0) && isOpen(Tech::LegionBoss) && getFightingLegionBoss();
}

bool qoLegionHandler::hasBossAwardGet() const { return isOpen(Tech::LegionBoss) && legionDetail["BossInfoList"].find("AwardState", 1); }

bool qoLegionHandler::hasNotifyLegionWar() const {
    if (!legionDetail || !legionInfo()) return false;
    Value war = g_GameData["LegionWarBaseInfo"];
    // While applications run he is called until a force has been applied for. In the fighting it
    // takes a gift, resources to gain or a first fight not yet made; other states never call.
    if (war["State"].num() == ELegionWarState::Apply) return !war["ApplyForceId"].flag();
    return war["State"].num() == ELegionWarState::Fighting &&
           (kLegionWarHandler->hasAchieveGift() || kLegionWarHandler->hasResGainNotify() || !kLegionWarHandler->firstFight);
}

bool qoLegionHandler::hasNotifyDispute() const {
    Value dispute = g_GameData["LegionDisputeBaseInfo"];
    double now = kTimeHandler->getServerTime();
    // Both ends are excluded: at the very second of start or end there is no call.
    return legionDetail && legionInfo() && dispute["AttackNum"].num() > 0 && dispute["FightStartTm"].real() < now &&
           dispute["FightEndTm"].real() > now;
}

bool qoLegionHandler::hasNotifyDinner() const {
    Value dinner = legionDetail["LegionDinner"];
    return isOpen(Tech::DinnerGain) && dinner["OpenState"].num() == 1 && !dinner["SelfState"].flag();
}

// ---- Answers

void qoLegionHandler::updateLegionListInfo(const Value& page) {
    // An empty answer leaves the page shown before as it is.
    if (!page) return;
    constexpr int MostPages = 1'000'000;
    legionListData = page;
    page["LegionList"].sort([](const Value& a, const Value& b) { return a["Rank"].num() < b["Rank"].num(); });
    curPage = std::clamp(page["Page"].num(), 1, MostPages);
    // A started page counts as a whole one: 45 legions at 20 a page make 3. A PageSize of 0 is
    // taken as 1 to avoid dividing by it. No legions give 0 pages, while curPage never falls below
    // 1.
    PageCountMax = std::clamp(int(std::ceil(page["LegionCount"].num() / double(std::max(page["PageSize"].num(), 1)))), 0, MostPages);
}

// A part alone must not start a detail: the rest of the code takes any legionDetail as the whole
// one.
void qoLegionHandler::updateLegionPart(std::string_view part, const Value& value) {
    if (legionDetail.isRecord() && value) legionDetail.set(part, value);
}

// Builds the list anew with the entry in the old one's place, so the order stays: 2 replaces the
// second of 1, 2, 3. A key that isn't in the list is ignored, not added.
void qoLegionHandler::updateLegionEntry(std::string_view list, std::string_view key, const Value& entry) {
    if (!entry[key] || !legionDetail[list].find(key, entry[key])) return;
    Value updated = Value::list();
    for (Value old : legionDetail[list]) updated.add(old[key] == entry[key] ? entry : old);
    legionDetail.set(list, updated);
}

// With 0 no applicant passes the test and the list ends empty; otherwise only the one with that id
// drops out.
void qoLegionHandler::updateLegionApplyData(Uid refused) {
    Value staying = Value::list();
    for (Value applicant : LegionGetApplyAckData["LegionApply"])
        if (refused && applicant["PlayerId"].whole() != refused) staying.add(applicant);
    LegionGetApplyAckData = {{"LegionApply", staying}};
}

void qoLegionHandler::updateFightBossInfo() {
    // A boss that is no longer listed keeps his last known state, so that the fight's windows
    // still have something to show.
    if (Value now = getLegionBossInfoById(fightBossInfo["BossId"].num())) fightBossInfo = now;
}

// Emptying the detail also closes each technology through isOpen, and the next onSecond turns
// hasNotify off.
void qoLegionHandler::leave() { legionDetail = legionMemberDetail = LegionGetApplyAckData = LegionGetLogAckData = {}; }

// Reads the flag whenever it is asked, so it is as fresh as the last onSecond.
static RedPoint legionCalls(ERedPointType::Legion, [] { return kLegionHandler->hasNotify; });

static Hooked forReports(qoChannelUtil_Report::legionName, [] { return kLegionHandler->getLegionName(); });
