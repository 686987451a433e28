// Activities that the server defines and times. They stand in the snapshot's ActivityGm, by kind: "Fund", "DoubleDrop", "ConsumSum" ...
// Every question reads them anew, since each answer of the server replaces them.
//
//   for (Value shop : kGmActivityHandler->shown("LimitTimeShop")) ...
//   showGmActivityWnd(kGmActivityHandler->firstTabOf("SigniaCard"));
#pragma once
#include "base/Value.h"
#include "client/player/Gains.h"
#include "client/player/Handler.h"
#include "rules/common/enums.h"
#include "rules/common/records.h"
#include <optional>
#include <set>
#include <string>
#include <vector>

struct GmTab {
    std::string_view kind;
    Value act;                // none for the king road's link
    std::string key() const;  // the same for as long as that activity is listed
};

Value gmRecords(std::string_view kind);  // always a list, of one for the two funds
Value gmBaseInfo(const Value& act);      // its title, text and times
int timesLeft(const Value& offer);       // of one with LimitNum and ExchangeNum; Unlimited without a limit
constexpr int Unlimited = 999999;
void introduceHeroes(const Value& drawn);  // by their cards, each when the one before has been looked at

class qoGmActivityHandler {
public:
    bool isShowTime(double start, double end) const;        // 0 and 0: always
    bool isRunning(const Value& act) const;                 // it may be played, not only looked at
    std::vector<Value> shown(std::string_view kind) const;  // those that have a tab
    Value getInfoByActId(std::string_view kind, Uid actId) const;

    // The tabs of their window, counted from 1
    std::vector<GmTab> tabs();
    int firstTabOf(std::string_view kind);  // 0 when it has none

    // Red points
    bool hasGift(const GmTab& tab) const;
    bool anyGift(std::string_view kind) const;
    bool hasGmActivityGift();  // of the city's button
    bool getTimeHeroGift() const { return anyGift("LimitTimeHero"); }
    bool getTimeForceGift() const { return anyGift("LimitTimeForce"); }
    bool getChatHornGiftGift() const { return anyGift("ChatHornGift"); }
    bool getLimitTimeGiftGift() const { return anyGift("LimitTimeGift"); }
    bool hasCrossTurntableGift() const;
    void markSeen(const GmTab& tab);                       // ends the red point of a new one
    bool isReminded(Uid actId, const Value& words) const;  // whether a set of words counts for its red point
    void setReminded(Uid actId, const Value& words, bool reminded);
    int getMutualExchangeTimes(const std::vector<Award>& costs) const;  // how often the player can pay them

    // What other features ask
    bool getGmActivityDoubleDrop(EActDoubleDropType type) const;  // whether it runs now
    std::optional<int> getGmActivityHeroReset() const;            // the price in diamonds while it runs
    bool isDiscountBar() const;
    bool isCrossTurntableRankTime() const;          // its last hours, in which nobody may turn
    std::string getCrossTurntableRankTime() const;  // "06月21日22时"

    int lastTemplateId = 0;            // the hero in the login award that was asked for
    ERobTreasureType robTreasureType;  // of the treasure raid's last draw,
    Value robTreasureAckData;          // its answer,
    Ref<Gains> raided;                 // and what it has given, until the light stands
    Value crossTurntableAckData, crossTurntableRankAckData;
    Ref<Gains> turned;    // what the wheel has given, until it stands
    Value timeForceInfo;  // the boss who is fought
private:
    void noteNew(std::string_view kind);
    std::set<std::string> unseen;        // keys of the tabs that were there at the login and haven't been opened
    std::set<std::string_view> counted;  // their kinds, once these have come
};
inline Handler<qoGmActivityHandler> kGmActivityHandler;
