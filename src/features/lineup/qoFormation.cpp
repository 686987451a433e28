/*
 * Keeps the line-up as hero ids by cell, with the shape they draw, and trades it with the server.
 * A change writes the cells and works the shape out anew at once; save() then sends both and
 * remembers the cells until the answer comes. onSaved() takes that answer whole, or keeps the
 * player's newer cells if later saves are still on their way. The power is never worked out here:
 * it is read from the last Formation record in g_GameData.
 */
#include "qoFormation.h"
#include "client/core/events.h"
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoSelf.h"
#include "features/hero/qoHeroHandler.h"
#include "features/tech/qoTechHandler.h"
#include "msg_Formation.h"
#include "rules/battle/places.h"
#include "rules/common/constants.h"
#include "rules/hero/qoHeroTable.h"
#include "rules/tech/qoTechTable.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>

Handler<qoFormation> kFormation;

qoFormation::qoFormation() { take(g_GameData["Formation"]); }

void qoFormation::take(const Value& formation) {
    techId = formation["TechId"].num();
    // Layout counts from 0 and cells from 1: Layout[0] goes to cell 1, and slots[0] belongs to no
    // cell.
    for (int cell = 1; cell <= AllCells; cell++) slots[cell] = formation["Layout"][cell - 1].num();
}

// ---- Who stands where

bool qoFormation::standsIn(int hero, int from, int to) const {
    // Empty cells hold 0, so without the first test hero 0 would be found in any of them.
    return hero > 0 && std::find(&slots[from], &slots[to] + 1, hero) != &slots[to] + 1;
}

std::vector<Value> qoFormation::getWorkingHero() const {
    std::vector<Value> heroes;
    // Empty cells and lost heroes both give no entry and are passed over, so the result can be
    // shorter than the number of filled cells.
    for (int cell = 1; cell <= BattleCells; cell++)
        if (Value hero = kHeroHandler->getHeroByTemplateId(slots[cell])) heroes.push_back(hero["HeroBaseInfo"]);
    return heroes;
}

int qoFormation::getKnowledge() const {
    int sum = 0;
    for (auto& hero : getWorkingHero()) sum += hero["KnowledgeExp"].num();
    return sum;
}

int qoFormation::getCombatPower() const { return g_GameData["Formation"]["FV"].num(); }

bool qoFormation::isLocked(int cell) { return isPartnerCell(cell) && !kTechHandler->parterEnableByPos(cell - BattleCells); }

bool qoFormation::hasEmptyParter() const {
    for (int cell = BattleCells + 1; cell <= AllCells; cell++)
        if (!slots[cell] && !isLocked(cell)) return true;
    return false;
}

std::string qoFormation::getPartPropertyAdd(EParterAttrType position) const {
    static constexpr const char* places[][2] = {{"攻击位", "攻击"}, {"防御位", "防御"}, {"生存位", "血量"}};
    if (position < EParterAttrType::Attack || position > EParterAttrType::HP) return "";
    auto [place, gain] = places[position - 1];
    int hero = slots[BattleCells + position];
    // The lock is told first; an open cell without an owned hero is told as empty only after that.
    if (isLocked(BattleCells + position)) return fmt::format("{}:未解锁", place);
    Value entry = kHeroHandler->getHeroByTemplateId(hero);
    if (!entry) return fmt::format("{}:未上阵", place);
    auto* record = qoHeroTable.find(hero);
    auto* tech = qoTechTable.getParterTechRecord(position);
    if (!record || !tech) return "";
    double share = tech->attr1.at(kTechHandler->getParterTechLevelByPos(position));
    // The bonus is rounded up, so 505.3 gives 506; the millionth taken off first keeps a hair
    // above 505 from becoming 506 too.
    int bonus = int(std::ceil(entry["HeroBaseInfo"]["FV"].num() * share - 1e-6));  // 2500 * (0.2 + 0.002) is a little more than 505
    return fmt::format("{}:全体{}+{}  ({})", place, gain, bonus, record->name);
}

// ---- Changes

// Five who fight may draw a shape; one whom the player has lost still takes up his cell, but doesn't fight.
void qoFormation::refreshFormationId() {
    bool stands[BattleCells];
    for (int i = 0; i < BattleCells; i++) stands[i] = slots[i + 1] > 0;
    techId = getWorkingHeroCount() < MAX_FIGHT_CELL ? 0 : getFormationId(stands);
}

void qoFormation::replace(int cell, int hero) {
    if (cell < 1 || cell > AllCells) return;
    // The old cell is emptied before the new one is written; the other way round would wipe the
    // hero from his new place as well. With hero 7 in cell 4, replace(2, 7) leaves 0 in cell 4 and
    // 7 in cell 2.
    if (hero) std::ranges::replace(slots, hero, 0);
    slots[cell] = hero;
    refreshFormationId();
}

void qoFormation::exchange(int from, int to) {
    if (std::min(from, to) < 1 || std::max(from, to) > AllCells) return;
    // An empty cell takes part like any other: its 0 goes to the old place, so the swap is then a
    // plain move.
    std::swap(slots[from], slots[to]);
    refreshFormationId();
}

void qoFormation::replaceSlots(const Slots& heroes) {
    slots = heroes;
    refreshFormationId();
}

// ---- The server's part

void qoFormation::save() {
    Value layout = Value::list();
    for (int cell = 1; cell <= AllCells; cell++) layout.add(slots[cell]);
    // Noted before the request goes out, in the order of sending, since onSaved() compares answers
    // with the oldest one.
    unanswered.push_back(layout.json());
    WS_Formation_Save_Req(techId, g_GameData["GodInfo"]["GodId"].num(), layout);
}

void qoFormation::updateServerFormation(const Value& formation, const Value& godInfo) {
    unanswered.clear();
    take(formation);
    g_GameData.set("Formation", formation);
    if (!g_GameData["GodInfo"].isRecord()) g_GameData.set("GodInfo", Value::record());
    if (godInfo) g_GameData["GodInfo"].set("GodId", godInfo["GodId"]);  // all else of it comes with the weapon's own news
    // Told last, when slots and g_GameData agree: listeners read the cells from the one and the
    // power from the other.
    sendEvent(Event_Update_Formation);
    kRedPointHandler->refreshFormation();
}

// Quick fingers have moved somebody else by the time the answer comes: then only its power is news.
void qoFormation::onSaved(const Value& formation, const Value& godInfo) {
    // With saves A and B on their way, the answer to A finds two waiting and A in front, so it is
    // late and B's cells stay. The answer to B finds one and is taken whole. An answer that
    // differs from the oldest save is taken whole too, for then the server has decided otherwise.
    bool late = unanswered.size() > 1 && formation["Layout"].json() == unanswered.front();
    if (!late) return updateServerFormation(formation, godInfo);
    unanswered.erase(unanswered.begin());
    g_GameData.set("Formation", formation);
}

static RedPoint emptyPlaces(ERedPointType::Formation, [] {
    int working = kFormation->getWorkingHeroCount();
    if (working < int(kHeroHandler->getSortedHeros().size()) && working < MAX_FIGHT_CELL) return true;  // who serves another can't fight
    return kFormation->hasEmptyParter() && !kHeroHandler->getNoUseHeros().empty();
});

void qoFormation::onEnterGame() { updateServerFormation(g_GameData["Formation"], g_GameData["GodInfo"]); }
