// What each VIP level grants: limits of the day, prices and a gift.
//
//   if (resets >= qoVipTable[g_Self->getVipLevel()].eliteLevelResetNum) return showBubble("重置次数已用完");
#pragma once
#include "rules/common/Table.h"
#include "rules/common/enums.h"
#include "rules/common/records.h"
#include <string>
#include <vector>

struct qoVipRecord {
    int vipLevel = 0, growthValue = 0;  // what he must have recharged to reach it
    std::vector<Award> vipGift;
    int vipGiftInitDiamond = 0, vipGiftDiamond = 0;          // its price before and after the discount
    int eliteLevelResetNum = 0, nightmareLevelResetNum = 0;  // of a campaign level
    int equipCritPercent = 0, equipCritMaxValue = 0, bagSlotNum = 0;
    int exchangeGoldNum = 0, exchangeFoodNum = 0, exchangeSkillBookNum = 0, exchangeTiliNum = 0;
    int exchangeGemOpenHoleNum = 0, exchangeDollsMoneyNum = 0, exchangeSweepNum = 0;
    int arenaResetNum = 0, pataResetNum = 0;
    bool saodang10 = false;  // ten sweeps at once
    int friendsNum = 0, maxheroTrialTimes = 0;
    bool heroTrialSweepbOpen = false;
    int bgzReset = 0, bgzBribery = 0;
    bool barrageColor = false;
    int worldBoss = 0, csCombatBuyNum = 0, csLadderResetNum = 0, tiliMax = 0;
};
struct VipTable : Table<qoVipRecord> {
    using Table::Table;
    int minlevelSweepOpenlv() const;  // the first with ten sweeps
    int minheroTrialSweepOpenlv() const;
};
extern VipTable qoVipTable;

constexpr int ActivityGoods = 5;         // beside the EVipGoodsType: sold by an activity, not by the shop
constexpr int cardDays(int goodsType) {  // on which it pays; 0: no card
    return goodsType == EVipGoodsType::Month ? 30 : goodsType == EVipGoodsType::Quarter ? 90 : 0;
}
// what can be bought for money
struct jxVipShopRecord {
    int id = 0, channel = 0;
    std::string goodsName;
    int goodsType = 0, ccy = 0, price = 0, exp = 0;                          // an EVipGoodsType; exp: the growth that it brings
    int diamond = 0, firstDiamond = 0, followDiamond = 0, dailyDiamond = 0;  // bought, and given on top: the first time, later, each day
    std::vector<Award> awardList;
    bool isHot = false;
    std::string icon;
};
struct VipShopTable : Table<jxVipShopRecord> {
    using Table::Table;
    std::string getGoodName(int goods) const { return find(goods) ? find(goods)->goodsName : "钻石"; }
};
extern VipShopTable qoVipShopTable;

struct jxVipTequanRecord {  // rich texts
    int vipLevel = 0;
    std::vector<std::string> vipDescList;
};
extern Table<jxVipTequanRecord> qoVipTequanTable;

enum FirstCard { FirstCard_Month = 1, FirstCard_Quarter = 2, FirstCard_Both = 3 };
