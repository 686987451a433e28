/*
 * Decides by server time and time zone whether a feature rests; the text and the bubble both
 * follow from that one answer.
 */
#include "rest.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/bubble.h"
#include "rules/common/errors.h"
#include "rules/common/rest.h"

bool rests(EFuncType func) { return restsAt(func, kTimeHandler->getServerTime(), kTimeHandler->getTimeZoneDelt()); }

std::string whyItRests(EFuncType func) { return rests(func) ? errorText(Resting) : ""; }

bool tellRest(EFuncType func) {
    std::string why = whyItRests(func);
    if (!why.empty()) showBubble(why);
    return !why.empty();
}
