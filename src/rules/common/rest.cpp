/*
 * Tells from a feature's configured hours whether it is closed at a given time.
 */
#include "rest.h"
#include "keyed.h"

static const Value& settingsOf(EFuncType func) {
    static const Value none;
    if (func == EFuncType::Pata) return keyed("config/pata/pataCommon");
    return func == EFuncType::Bgz ? keyed("config/bgzCommon") : none;
}

bool restsAt(EFuncType func, double time, int zone) {
    auto& settings = settingsOf(func);
    // With a zone of 28800, a time of 57600 is hour 0 of the next local day.
    int hour = int((int64_t(time) + zone) % 86400 / 3600);
    return hour >= settings["closeStartHour"].num() && hour < settings["closeEndHour"].num();
}
