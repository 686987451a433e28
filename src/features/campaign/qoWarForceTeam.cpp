/*
 * Shows the one nightmare fight of a chapter and starts, resets or sweeps it. refresh() puts the
 * chapter's last level into `at`, and the other methods and the button handlers work on that, so
 * it has to come first. It ends by letting showEntries() swap attack and reset, and showSweep()
 * decide between the sweep button and a tip. onSweep() tests the sweep conditions again in the
 * tip's order, so that a tap and the tip give the same reason.
 */
#include "qoWarForceTeam.h"
#include "campaign.h"
#include "client/player/qoSelf.h"
#include "client/ui/bubble.h"
#include "client/ui/qoIconHelper.h"
#include "features/bag/price.h"
#include "features/items/qoItem.h"
#include "msg_GameLevel.h"
#include "qoWarPathHandler.h"
#include "rules/campaign/qoForceTables.h"
#include <algorithm>
#include <fmt/core.h>

qoWarForceTeam::qoWarForceTeam() {
    add(ui.root());
    ui.root()->solid = true;
    ui.onTap("btnAttack", [this] { onAttack(); });
    ui.onTap("btnSweep", [this] { onSweep(); });
    ui.onTap("btnReset", [this] { askReset(at); });
}

void qoWarForceTeam::refresh(int force) {
    at = {ELevelType::Nightmare, force, kWarPathHandler->getLastLevelId(force)};
    auto& row = qoForceSetTable[at.level];
    ui.label("name")->show(row.name);
    ui.label("story")->show(row.desc1);
    // A troop without a boss leaves the picture as it was; with several, the last one stays.
    for (auto& hero : qoForceSetTable.getLevelHeroList(at.level, at.mode))
        if (hero.boss) ui.image("boss")->show(qoIconHelper::getHeroCardIconPath(hero.templateId));
    int stars = kWarPathHandler->getLevelStar(at.mode, force, at.level);
    ui.get<Stars>("stars")->show(stars, 3);
    auto& drops = qoForceSetTable.getLevelAwardItems(at.level, at.mode);
    for (size_t i = 0; i < 5; i++) {
        auto cell = ui.get<qoItem>("award" + std::to_string(i + 1));
        cell->visible = i < drops.size();
        if (cell->visible) cell->refreshAward(drops[i]);
    }
    auto& gains = row.in(at.mode);
    ui.label("exp")->show("+" + std::to_string(gains.roleExp));
    ui.label("gold")->show("+" + std::to_string(gains.awardGold));
    ui.label("skill")->show("+" + std::to_string(gains.heroSP));
    int stamina = getNeedTili(at);
    ui.label("tili")->show(std::to_string(stamina));
    ui.label("tili")->color(canPay({{ECommonAwardType::Tili, 0, stamina}}) ? rgb(0x1C1A17) : rgb(0x9C2B1F));
    showEntries();
    showSweep();
}

void qoWarForceTeam::showEntries() {
    int left = std::max(kWarPathHandler->fightsLeft(at.mode, at.force, at.level), 0);
    ui.label("entries")->show(fmt::format("可挑战次数:{}/{}", left, qoForceTable[at.force].entries(at.mode)));
    // A negative number of resets prints no count and leaves the button its colour; 0 turns it
    // grey.
    ui.label("resets")->show(resetsLeft(at) < 0 ? "" : fmt::format("(可重置{}次)", resetsLeft(at)));
    ui.node("entries")->visible = ui.node("btnAttack")->visible = left > 0;
    ui.node("resets")->visible = ui.node("btnReset")->visible = left == 0;
    ui.node("btnReset")->grey = resetsLeft(at) == 0 ? Node::Yes : Node::AsAbove;
}

// ---- Sweeps: with both cards, for whoever has mastered the third chapter after this one

static constexpr int Ahead = 3;
static constexpr const char *Never = "本关卡暂不支持扫荡", *NoCards = "同时激活季卡和月卡即可开启噩梦副本扫荡";

// If the last chapter is 10, chapter 7 can still look ahead to 10, while 8 would need an 11 that
// does not exist.
static bool isLate(int force) { return force + Ahead > qoForceTable.getMaxForceId(); }
static bool hasCards() {
    Value vip = g_GameData["VipInfo"];
    return vip["MonthCard"]["DailyAward"].num() && vip["QuarterCard"]["DailyAward"].num();
}
static bool isMaster(int force) {
    return kWarPathHandler->getLevelStar(ELevelType::Nightmare, force + Ahead, kWarPathHandler->getLastLevelId(force + Ahead)) == 3;
}

void qoWarForceTeam::showSweep() {
    // isLate() is asked before isMaster(), which would otherwise look up a chapter beyond the
    // last. The tip below appears once this level is won and something else is missing.
    bool won = kWarPathHandler->blevelPassed(at.force, at.level, at.mode),
         open = won && !isLate(at.force) && hasCards() && isMaster(at.force);
    ui.node("btnSweep")->visible = open;
    ui.node("btnSweep")->grey = kWarPathHandler->fightsLeft(at.mode, at.force, at.level) > 0 ? Node::AsAbove : Node::Yes;
    ui.node("tip")->visible = won && !open;
    ui.label("tip")->show(isLate(at.force) ? Never
                          : !hasCards()    ? NoCards
                                        : fmt::format("三星通关【{}】噩梦难度才能扫荡", qoForceTable.getRecordName(at.force + Ahead)));
}

void qoWarForceTeam::onAttack() {
    if (!canPayLevel(at) || !hasEntries(at)) return;
    hideWarForce();
    showEmbattleLevel(at.mode, at.force, at.level);
}

void qoWarForceTeam::onSweep() {
    // The costs come first, the standing conditions next and the remaining fights last, right
    // before the request for a single sweep.
    if (!canPayLevel(at) || !hasSweepTickets(1)) return;
    if (isLate(at.force)) return showBubble(Never);
    if (!hasCards()) return showBubble(NoCards);
    if (!isMaster(at.force))
        return showBubble(fmt::format("需三星通关【{}】噩梦难度才能扫荡本章节", qoForceTable.getRecordName(at.force + Ahead)));
    if (hasEntries(at)) WS_GameLevel_SaoDang_Req(at.force, at.level, at.mode, 1);
}
