/*
 * Works out the season from the server's clock, so the player's own clock has no say in it.
 */
#include "qoKingRoadHandler.h"
#include "core/texts.h"
#include "player/qoTimeHandler.h"

static double timeIn(double month, const char* day) {
    // The text is year and month without a separator: "202405" with "-25 22:00:00" becomes
    // "2024-05-25 22:00:00".
    std::string text = SprintfYYYYMM(int64_t(month));
    return double(GetTimeByDate(text.substr(0, 4) + "-" + text.substr(4) + day));
}

qoKingRoadHandler::Season qoKingRoadHandler::getKingRoadStartTmAndEndTm() const {
    double now = kTimeHandler->getServerTime(), end = timeIn(now, "-25 22:00:00");
    // After the end, ten days more always fall in the next month. The end stays this month's, so
    // isKingRoadOpen remains false until the month turns.
    return {timeIn(now > end ? now + 10 * 86400 : now, "-01 05:00:00"), end};
}

bool qoKingRoadHandler::isKingRoadOpen() const {
    double now = kTimeHandler->getServerTime();
    Season season = getKingRoadStartTmAndEndTm();
    return season.start < now && now < season.end;
}
