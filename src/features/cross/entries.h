// What the windows of the war have in common. A layout holds those controls that it wants: the ones of rank/standings.h, and
//
//   <label name="server"/> <label name="legion"/>    "S3-白马坡"
//   <image name="badge"/> <itemstrip name="heroes"/> of his office; his line-up
//
//   showEntry(row, entry);
#pragma once
#include "client/player/serverTimes.h"
#include "engine/Call.h"
#include "engine/Layout.h"

class qoBaseWnd;

void showEntry(const Layout& ui, const Value& entry);
Value ownEntry();  // the player himself
bool isOwnEntry(const Value& entry);
std::string nameWithServer(const Value& entry);  // "S3-常山小将"

// The question goes with the season, and with him.
void askToChallenge(const Value& entry, const Call& yes, bool (*isThere)(const Value& entry) = nullptr);

void showOfficeName(Label& label, int office);  // in its colour, on paper or on a picture
void showOfficeBadge(Image& badge, int office);
void showCareer(const Layout& ui, const Value& achieveInfo);  // "officeNow", "seasonBest", "everBest", "fights", "wins"
double winPercent(const Value& achieveInfo);                  // below 0 before the first fight
void showOwnLineup(const Layout& ui);                         // "heroes", "fv", and "god" with "godIcon" and "godLevel"

bool isSeasonOpen();
std::string daysOrClock(int seconds);  // "3天", and on the last day "05:12:09"
std::string seasonEndText();

void hideCSWarHallWnd();
void showPendingResult();  // once
qoBaseWnd* shownResultWnd();
