// How times, amounts and numbers read for players, and the small things that go with texts:
//
//   label->show(SprintfHHMMSS(end - kTimeHandler->getServerTime()));        // "01:02:03"
//
// A duration is in seconds and may have a fraction; a point in time is a timestamp, and has a date in some zone: the seconds by which its
// local time is ahead. The client's dates are those of the server (client/player/qoTimeHandler.h).
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// durations, to the nearest second
std::string SprintfHHMMSS(double seconds);  // whole days left out
std::string SprintfHHMMSSNo24(double seconds);
std::string SprintfHHMM(double seconds);
std::string SprintfMMSS(double seconds);        // whole hours left out
std::string SprintfMMSSHave60(double seconds);  // an hour and more: 60:00

std::string getPassTime(double seconds);       // "1天3小时前"; three days at most
std::string getPassTimeShort(double seconds);  // "1天前"
std::string getPassTime2(double seconds);      // "1天3时5分"
std::string getPassTime3(double seconds);      // "1天3时5分7秒"
std::string spanText(double seconds);          // a clock under a day, else as getPassTime2
std::string getExpireTime(double seconds);     // "1天"
std::string TimeMainBtn(double seconds);       // under the buttons of the main window; nothing once it is over

// points in time
std::string SprintfYYYYMMDD(int64_t timestamp, int zone);  // 2024-01-31
std::string SprintfMMDD(int64_t timestamp, int zone);      // 01-31
std::string SprintfYYYYMM(int64_t timestamp, int zone);    // 202401
std::string getDateBySecond(int64_t timestamp, int zone);  // 2024/01/31

// what tables and servers write as "2024-1-31 9:05:00" or "9:05:00"
std::string SprintfMMDDCh(std::string_view date);  // 01月31日
std::string SprintfHHCh(std::string_view date);    // 09时
int64_t GetTimeByDate(std::string_view date, int zone);
int GetTimeByStr(std::string_view time);  // seconds since midnight

std::string getNumberBig(int number);  // 二十一; digits from 100 on
std::string getWeekBig(int day);       // 1 is Monday, 7 日

std::vector<std::string> Split(std::string_view text, std::string_view separator);
std::string getRichColorString(std::string_view text, std::string_view color);  // "[color=0xFFFFFF]...[/color]"
std::vector<int> getRandomIndex(int n, int count);                              // different numbers from 1 to n, in the order drawn
