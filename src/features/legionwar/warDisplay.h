// The windows of the war, the disputes and the contest for the throne, as they and their messages open each other, and what they show alike.
#pragma once
#include "client/ui/qoBaseWnd.h"
#include "engine/Call.h"
#include "rules/common/enums.h"

void showLegionWarJoinWnd();
void showLegionWarForceListWnd(const Value& legionList, int force);
void showLegionWarResultWnd();
void showLegionWarForceWnd(bool takesPart);  // or looks on
void hideLegionWarForceWnd();
void showLegionWarBattleFieldWnd();
void showLegionWarBackWnd();
void showLegionWarBuffWnd();
void showLegionWarAchieveWnd();
void showLegionWarLogWnd();
void showLegionWarRankWnd();
void showLegionWarAwardWnd();
void showLegionWarBalance();
void showLegionWarBossBalance();
void showLegionDisputeRankWnd(ELegionDisputeType type, const Value& rankList);

void backToLegion();                                   // its grounds, for one who has come from there
bool isAway(const qoBaseWnd& window);                  // from this one to a fight, or to what leads to it: the war doesn't call him back
bool closesForResult(qoBaseWnd& window, int asker);    // the fighting is over: the window has gone, and the result been asked for
void askAtWar(const char* question, const Call& yes);  // it goes with his rest, or with the war
void backToCamp();                                     // for a rest
bool isNewcomer();                                     // he has been in his legion too short a time to fight for it,
bool isNewcomerAndTip();                               // and is told so

Color forceColor(int force);  // white for nobody's
const char* forceSeal(int force);
std::string strongpointPicture(int point, int holder);
std::string yieldPicture(int point);                                             // of what can be gathered there; "" where nothing can
void showHolds(const Layout& ui, const Value& pointForceList, double most = 1);  // in the bars "redHold" and "blueHold"
std::string serverLabel(const Value& server);                                    // "S12-桃园结义"
