// The server's clock: every countdown, refresh and daily mark goes by it.
//
//   double left = info["EndTm"].real() - kTimeHandler->getServerTime();
#pragma once
#include "Handler.h"
#include <cstdint>
#include <string>
#include <string_view>

class qoTimeHandler {
public:
    qoTimeHandler();  // from the snapshot, less the time that loading takes
    void setServerTime(double seconds);
    double getServerTime() const;      // seconds since 1970, with a fraction
    int getTimeZoneDelt() const;       // what the server's local time is ahead, in seconds
    std::string getTimeOfDay() const;  // "09:05:00" where the server stands
    bool isNight() const;              // from seven in the evening to six in the morning
private:
    double qwServerTime = 0;
    int64_t since = 0;
};
extern Handler<qoTimeHandler> kTimeHandler;

// Dates where the server stands, whatever the zone of the device (rules/common/texts.h)
std::string SprintfYYYYMMDD(int64_t timestamp);
std::string SprintfMMDD(int64_t timestamp);
std::string SprintfYYYYMM(int64_t timestamp);
std::string getDateBySecond(int64_t timestamp);
int64_t GetTimeByDate(std::string_view date);

int getNextRefreshTime(std::string_view timeOfDay);  // seconds until "05:00:00" there; below 0 when it is over for today
int gameDay();                                       // a number that rises at five in the morning
bool TimeClose();                                    // those October days on which nobody may write to others
