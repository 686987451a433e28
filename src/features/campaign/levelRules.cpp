/*
 * Works out what a fight, sweep or reset of a level costs and whether the player can have it now.
 * The can and has checks open an offer or a bubble when they fail, so callers chain them with &&
 * and the player sees one obstacle at a time. lackedBySweep and resetsLeft answer silently, for
 * code that asks repeatedly or only colours a button. Numbers come from the rule tables and from
 * the handlers that hold the player's state.
 */
#include "levelRules.h"
#include "client/player/qoSelf.h"
#include "client/player/qoWealthHandler.h"
#include "client/ui/Scene.h"
#include "client/ui/bubble.h"
#include "client/ui/offer.h"
#include "features/bag/qoBagItemHandler.h"
#include "features/shop/shop.h"
#include "msg_GameLevel.h"
#include "qoWarPathHandler.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/shop/qoVipTable.h"
#include <algorithm>
#include <fmt/core.h>

int getNeedTili(const LevelAt& at, int fights) {
    auto& cost = qoForceSetTable[at.level].in(at.mode);
    // Entering and winning are both counted for each fight: costs of 1 and 5 make 60 for ten
    // fights.
    return (cost.loginTili + cost.winTili) * fights;
}

bool canPayLevel(const LevelAt& at, int fights) {
    if (kWealthHandler->hasEnoughMoney(ECommonAwardType::Tili, getNeedTili(at, fights))) return true;
    showGoldenTouch(EExchangeType::Tili);
    return false;
}

bool hasSweepTickets(int count) {
    if (kBagItemHandler->getItemCount(EItemType::Material, EMaterialType::Sweep) >= count) return true;
    showGoldenTouch(EExchangeType::Sweep);
    return false;
}

// Tili is looked at before tickets, so when both are missing the caller hears of Tili first and of
// tickets on a later call.
EExchangeType lackedBySweep(const LevelAt& at) {
    if (!kWealthHandler->hasEnoughMoney(ECommonAwardType::Tili, getNeedTili(at))) return EExchangeType::Tili;
    return kBagItemHandler->getItemCount(EItemType::Material, EMaterialType::Sweep) ? 0 : int(EExchangeType::Sweep);
}

bool hasEntries(const LevelAt& at) {
    if (at.mode == ELevelType::Normal || kWarPathHandler->fightsLeft(at.mode, at.force, at.level) > 0) return true;
    showBubble("该关卡进入次数已达本日上限，请先重置");
    return false;
}

static int resetsToday(const LevelAt& at) {
    return std::max(kWarPathHandler->getLevelInfo(at.mode, at.force, at.level)["RefreshCount"].num(), 0);
}

int resetsLeft(const LevelAt& at) {
    auto* vip = qoVipTable.find(g_Self->getVipLevel());
    if (!vip) return -1;
    // Held at 0 because below 0 means no limit: 3 allowed and 1 used leave 2, but 3 allowed and 4
    // used must not become -1.
    return std::max((at.mode == ELevelType::Elite ? vip->eliteLevelResetNum : vip->nightmareLevelResetNum) - resetsToday(at), 0);
}

void askReset(const LevelAt& at, const char* question) {
    if (resetsLeft(at) == 0) return showBubble("重置次数已用完");
    // The text is made by a function, so it can take account of resets and fights counted since.
    // question is captured as a pointer and has to outlive the dialog, as a literal does.
    auto ask = [=]() -> std::string {
        if (kWarPathHandler->fightsLeft(at.mode, at.force, at.level) > 0) return "";  // a new day has begun
        return fmt::format(fmt::runtime(question), resetDiamond(resetsToday(at)), resetsToday(at));
    };
    askToPay(ask, {g_Scene.get(), [at] { WS_GameLevel_Reset_Req(at.force, at.level, at.mode); }});
}
