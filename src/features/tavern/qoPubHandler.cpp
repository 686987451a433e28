/*
 * Keeps the tavern's pools and latest awards, works out price and free draws from them, and sets
 * the phone's reminder. An update stores the pools before it sends the event, so whoever listens
 * and asks for a price or a free draw gets the new state. All these answers read the pool again
 * through getPool and keep no copy.
 */
#include "qoPubHandler.h"
#include "client/core/events.h"
#include "client/player/qoPushCenter.h"
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "rules/common/texts.h"
#include <algorithm>

// Without a record in barInfo the former pools and reminder stay. AwardList is replaced in either
// case: an update without a list empties it, so earlier awards can't be shown again.
void qoPubHandler::updateBarInfoAwardList(const Value& barInfo, const Value& awardList) {
    if (barInfo.isRecord()) {
        g_GameData.set("BarInfo", barInfo);
        nextFreeDrawPush();
    }
    AwardList = awardList.isList() ? awardList : Value::list();
    sendEvent(Event_BarDraw_Ack);
}

Value qoPubHandler::getPool(EBarDrawType kind) const { return g_GameData["BarInfo"]["BarList"][isNormalDraw(kind) ? 0 : 1]; }

Award qoPubHandler::getPrice(EBarDrawType kind) const {
    int each = std::clamp(getPool(kind)[kind == EBarDrawType::NormalSingle ? "SinglePrice" : "BarMoneyPrice"].num(), 0, 1'000'000);
    return {isNormalDraw(kind) ? ECommonAwardType::BarCard : ECommonAwardType::BarMoney, 0, isTenDraw(kind) ? 10 * each : each};
}

bool qoPubHandler::isFree(EBarDrawType kind) const {
    Value pool = getPool(kind);
    return !isTenDraw(kind) && pool["FreeCount"].num() < pool["FreeTotalCount"].num() &&
           pool["NextFreeTm"].real() <= kTimeHandler->getServerTime();
}

// The phone reminds of the diamond pool's free draw, a moment before it is there.
void qoPubHandler::nextFreeDrawPush() const {
    constexpr double Ahead = 5, Furthest = 28 * 86400;
    // The old reminder goes first, so the early return below leaves none standing.
    kPushCenter->setPushOff(EPushType::E_PUB_FREE);
    Value pool = getPool(EBarDrawType::DiamondSingle);
    if (pool["FreeCount"].num() >= pool["FreeTotalCount"].num() || pool["NextFreeTm"].real() <= 0) return;
    double now = kTimeHandler->getServerTime();
    // A draw due in 3 seconds would give now - 2 and is raised to now. The text built below holds
    // a day of the month without its month, so beyond 28 days it could mean an earlier date.
    auto due = int64_t(std::clamp(pool["NextFreeTm"].real() - Ahead, now, now + Furthest));
    std::string day = SprintfMMDD(due).substr(3),
                time = SprintfHHMMSS(double((due + kTimeHandler->getTimeZoneDelt()) % 86400)).substr(0, 5);
    kPushCenter->pushOnceMessage(EPushType::E_PUB_FREE, day + ":" + time, kPushCenter->textOf(EPushType::E_PUB_FREE));
}

static RedPoint freeDraw(ERedPointType::Pub, [] { return kPubHandler->isCanFreeBarDraw(); });
