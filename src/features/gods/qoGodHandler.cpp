/*
 * Keeps the player's god weapon record current and answers from it what he may raise.
 * updateGodInfo looks for a newly opened weapon, stores the record in the snapshot and only then
 * sends Event_Update_GodInfo, so that listeners read the new state. The questions read the
 * snapshot again at each call, and the red points at the end ask them in turn.
 */
#include "qoGodHandler.h"
#include "base/lists.h"
#include "client/core/events.h"
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoSelf.h"
#include "features/bag/price.h"
#include "rules/bag/qoItemTable.h"
#include "rules/gods/godRules.h"
#include "rules/gods/qoGodTables.h"
#include <cmath>
#include <fmt/core.h>

using namespace godRules;

static Value stored() { return g_GameData["GodInfo"]; }

qoGodHandler::qoGodHandler() : told(stored()) {}

void qoGodHandler::updateGodInfo(const Value& info, bool detect) {
    if (!info.isRecord()) return;
    // Compare before told is replaced: afterwards the new weapon would count as known and the
    // result would be 0.
    if (detect) getnewGodId = hasNewGodOpen(info);
    told = info;
    g_GameData.set("GodInfo", info);
    sendEvent(Event_Update_GodInfo);
}

int qoGodHandler::hasNewGodOpen(const Value& info) const {
    int found = 0;
    for (Value god : info["GodList"])
        if (told && !holds(told["GodList"], god.num())) found = god.num();
    return found;
}

bool qoGodHandler::isGodOpen(int god) const { return holds(stored()["GodList"], god); }

int qoGodHandler::getGodMaxLevel() const { return godRules::getGodMaxLevel(g_Self->getLevel()); }
int qoGodHandler::getSkillLevel(int skill) const { return stored()["SkillList"].find("SkillId", skill)["Level"].num(); }

std::string qoGodHandler::getGodSkillDesc(int skill, int level) const {
    auto& record = qoGodSkillTable[skill];
    double values[] = {
        record.base1 + record.powerFactor * stored()["Power"].real() * std::pow(1.1, level), record.base2 + level * record.lvlFactor};
    std::string text;
    for (size_t at = 0, used = 0; at < record.desc.size(); at++) {
        std::string_view mark = std::string_view(record.desc).substr(at, 2);
        // Only the first two %d are filled, cut towards zero; a third stays as text, and %%
        // becomes a single %. With base1 100, powerFactor 0.5, Power 1000 and level 2 the first is
        // 100 + 500 * 1.21 = 705.
        if (mark == "%d" && used < 2) {
            text += fmt::format("{:.0f}", std::trunc(values[used++]));
            at++;
        } else {
            text += mark[0];
            at += mark == "%%";
        }
    }
    return text;
}

// ---- Red points

static bool canAfford(const Price& price) { return canPay({price.stones, price.gold}); }

bool qoGodHandler::isGodCanLevelUp() const {
    int level = stored()["Level"].num();
    if (level < 1 || level >= getGodMaxLevel()) return false;
    double exp = 0;
    // Summed as double, so that a large count times its value can't overflow an int.
    for (auto* stone : qoItemTable.getGodLevelUpItems()) exp += double(ownedOf(ECommonAwardType::Item, stone->id)) * stone->virtualValue;
    return exp >= getCurLevelMaxExp(level);
}

bool qoGodHandler::isGodCanStarUp() const {
    int star = stored()["Star"].num();
    return star < getGodMaxStar() && qoGodStarTable.find(star) && canAfford(starPrice(star));
}

bool qoGodHandler::isGodSkillCanUp(const Value& entry) const {
    int level = entry["Level"].num();
    // The weapon's level is held against the level to be bought: a skill at 4 asks for what 5
    // needs. A closed skill has level 0 and never qualifies.
    return level > 0 && level < getGodMaxSkillLevel() && getSkillUpNeedLv(level + 1) <= stored()["Level"].num() &&
           canAfford(skillPrice(level));
}

bool qoGodHandler::haveGodSkillCanUp() const {
    for (Value entry : stored()["SkillList"])
        if (isGodSkillCanUp(entry)) return true;
    return false;
}

static RedPoint levelToRaise(ERedPointType::GodLevelUp, [] { return kGodHandler->isGodCanLevelUp(); });
static RedPoint starToRaise(ERedPointType::GodStarUp, [] { return kGodHandler->isGodCanStarUp(); });
static RedPoint skillToRaise(ERedPointType::GodSkillUp, [] { return kGodHandler->haveGodSkillCanUp(); });
