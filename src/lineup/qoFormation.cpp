/*
 * Looks heroes up in the layout that the server sent last, kept in g_GameData and read afresh at
 * each question.
 */
#include "qoFormation.h"
#include "core/events.h"
#include "hero/qoHeroHandler.h"
#include "player/qoSelf.h"

Handler<qoFormation> kFormation;

bool qoFormation::standsIn(int hero, int from, int to) const {
    Value cells = g_GameData["Formation"]["Layout"];
    // The end is not included: 9 to 12 means cells 9, 10 and 11. An id of 0 is never found, so an
    // empty cell can't match.
    for (int cell = from; cell < to; cell++)
        if (hero > 0 && cells[cell].num() == hero) return true;
    return false;
}

int qoFormation::getWorkingHeroCount() const {
    int count = 0;
    // Each cell adds 1 if the player owns its hero; partners aren't counted.
    for (int cell = 0; cell < 9; cell++) count += kHeroHandler->hasHeroByTemplateId(g_GameData["Formation"]["Layout"][cell].num());
    return count;
}

void qoFormation::updateServerFormation(const Value& formation, const Value& godInfo) {
    // Both parts are stored before the event, so listeners never see a new line-up with old god
    // data.
    g_GameData.set("Formation", formation);
    g_GameData.set("GodInfo", godInfo);
    sendEvent(Event_Update_Formation);
}
