#include "qoFormation.h"
#include "player/qoSelf.h"

Handler<qoFormation> kFormation;

bool qoFormation::standsIn(int hero, int from, int to) const {
    Value cells = g_GameData["Formation"]["Layout"];
    for (int cell = from; cell < to; cell++)
        if (hero > 0 && cells[cell].num() == hero) return true;
    return false;
}
