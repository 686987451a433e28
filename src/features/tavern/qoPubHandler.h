// The tavern's two pools as the server tells them, and the last draw, which its windows show one after the other.
#pragma once
#include "base/Value.h"
#include "client/player/Handler.h"
#include "engine/Call.h"
#include "rules/common/enums.h"
#include "rules/common/records.h"

inline bool isTenDraw(EBarDrawType kind) { return kind == EBarDrawType::DiamondTen || kind == EBarDrawType::NormalTen; }
inline bool isNormalDraw(EBarDrawType kind) { return kind == EBarDrawType::NormalSingle || kind == EBarDrawType::NormalTen; }

// What a draw from either pool is called, also where an activity counts them.
inline const char* nameOfBar(EBarType bar) { return bar == EBarType::Normal ? "青梅煮酒" : bar == EBarType::High ? "开怀畅饮" : ""; }

class qoPubHandler {
public:
    void updateBarInfoAwardList(const Value& barInfo, const Value& awardList = {});
    Value getPool(EBarDrawType kind) const;  // its entry of BarList, or none
    Award getPrice(EBarDrawType kind) const;
    bool isFree(EBarDrawType kind) const;  // right now
    bool isCanFreeBarDraw() const { return isFree(EBarDrawType::NormalSingle) || isFree(EBarDrawType::DiamondSingle); }

    Value AwardList = Value::list();
    Call callBack;                                            // when the hero of the last draw has been seen
    EBarDrawType barDrawType = EBarDrawType::NormalSingle;    // asked for last
    EBarDrawType lastbarWardType = EBarDrawType::DiamondTen;  // whose result is shown; under this one a hero offers no further draw
    bool backtendraw = false;                                 // ten draws wait until a hero has been seen
private:
    void nextFreeDrawPush() const;
};
inline Handler<qoPubHandler> kPubHandler;
