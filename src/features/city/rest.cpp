#include "rest.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/bubble.h"
#include "rules/common/errors.h"
#include "rules/common/rest.h"

bool rests(EFuncType func) { return restsAt(func, kTimeHandler->getServerTime(), kTimeHandler->getTimeZoneDelt()); }

bool tellRest(EFuncType func) {
    bool resting = rests(func);
    if (resting) showBubble(errorText(Resting));
    return resting;
}
