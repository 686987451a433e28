// The codes with which servers refuse a request, and what players read of them:
//
//   if (code == EErrorCode::NotEnoughGold) ...
//   showBubble(errorText(code));                     // "金币不足"
//
// The texts stand in res/config/errorCode.tsv, one a line, also for codes that the game never tests for. For real servers
// enter their numbers both there and here.
#pragma once
#include "enums.h"
#include <string>

struct EErrorCode : Enum {
    using Enum::Enum;
    enum {
        // what any request may meet
        NotEnoughGold = 3001,
        NotEnoughFood = 3003,
        NotEnoughTili = 3005,
        NotEnoughDiamond = 3007,
        NotEnoughItem = 3009,
        NotEnoughMoney = 3011,
        NotEnoughLevel = 3013,
        NotEnoughVipLevel = 3015,
        NotEnoughCount = 3017,
        BagFull = 3019,
        ConditionNotMet = 3021,
        AwardAlreadyGain = 3023,
        NotOpen = 3025,
        InvalidId = 3027,
        NameUsed = 3029,
        MaxLevel = 3031,
        NotSaved = 3033,

        MineWarPointDataChanged = 3101,

        ActDailySignAlreadyGain = 3211,
        ActAwardAlreadyGain = 3213,
        ActAwardConditionNotMet = 3215,
        ActWishTabRefreshNumLimit = 3219,
        ActWishTabAlreadyEmpty = 3221,
        ActOnlineAwardGainComplete = 3223,
        ActAwardGainNeedActiveCount100 = 3225,
        ActLuckyDiamondComplete = 3227,
        ActRedeemCodeFailed = 3229,
        ActRedeemCodeInvalid = 3231,
        ActRedeemCodeUsed = 3233,
        ActRedeemCodeLimit = 3235,
        ActRebateAwardInvalid = 3237,
        ActCrazyAnswerSubjectRepeat = 3239,
        ActCrazyAnswerSubjectNotExists = 3241,
        ActCrazyAnswerInvalidSubject = 3243,
        ActCrazyAnswerAwardHasGet = 3245,
        ActCrazyAnswerCantGetAward = 3247,
        ActBreakGoldEggsScoreNotEnough = 3249,
        ActBreakGoldEggsFailed = 3251,
        ActBreakGoldTenVipLimit = 3253,
        ActBreakGoldInvalidType = 3255,
        ActHeroSummonInvalidVoteTm = 3257,
        ActHeroSummonInvalidDrawTm = 3259,
        ActHeroSummonInvalidTid = 3261,
        ActInvalidSigniaCard = 3263,
        ActOpenTimeInvalid = 3411,
        ActDataError = 3413,
        ActVipDailyAwardHasGet = 3447,
        ActVipDailyAwardCantGet = 3449,
        ActVipDailyAwardFail = 3451,
        ActCreateDayInvalidDay = 3457,
        ActCreateDayInvalidState = 3459,
        ActForceFightCountLimit = 3475,

        BadRequest = 4001,
        EErrorCode_LS_TokenError = 4009,
        NotLoginGame = 4021,
        TicketRefused = 4027,
        UserKicked = 4031,
        AccountLocked = 4033,
        AccountRealNameCheckFail = 4047,
        ServerClosed = 4050,
    };
};

std::string errorText(int code);  // the number itself for a code without a text
