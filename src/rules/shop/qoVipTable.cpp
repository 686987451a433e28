#include "qoVipTable.h"
#include "rules/bag/ItemSource.h"
#include "rules/common/Cells.h"
#include <algorithm>

VipTable qoVipTable("config/vip", [](Cells& c, qoVipRecord& r) {
    c >> r.vipLevel >> r.growthValue >> r.vipGift >> r.vipGiftInitDiamond >> r.vipGiftDiamond >> r.eliteLevelResetNum >>
        r.nightmareLevelResetNum;
    c >> r.equipCritPercent >> r.equipCritMaxValue >> r.bagSlotNum >> r.exchangeGoldNum >> r.exchangeFoodNum >> r.exchangeSkillBookNum >>
        r.exchangeTiliNum;
    c >> r.exchangeGemOpenHoleNum >> r.exchangeDollsMoneyNum >> r.exchangeSweepNum >> r.arenaResetNum >> r.pataResetNum >> r.saodang10 >>
        r.friendsNum;
    c >> r.maxheroTrialTimes >> r.heroTrialSweepbOpen >> r.bgzReset >> r.bgzBribery >> r.barrageColor >> r.worldBoss;
    c >> r.csCombatBuyNum >> r.csLadderResetNum >> r.tiliMax;
});

VipShopTable qoVipShopTable(
    "config/vipShop",
    [](Cells& c, jxVipShopRecord& r) {
        c >> r.id >> r.channel >> r.goodsName >> r.goodsType >> r.ccy >> r.price >> r.exp;
        c >> r.diamond >> r.firstDiamond >> r.followDiamond >> r.dailyDiamond >> r.awardList >> r.isHot >> r.icon;
    },
    RowOrder::AsInFile);

Table<jxVipTequanRecord> qoVipTequanTable("config/viptequandesc", [](Cells& c, jxVipTequanRecord& r) {
    c >> r.vipLevel;
    constexpr int most = 30;
    for (int i = 0; i < most; i++)
        if (std::string_view line = c.next(); !line.empty()) r.vipDescList.emplace_back(line);
});

static int lowest(bool qoVipRecord::*open) {
    int level = -1;
    for (auto& row : qoVipTable)
        if (row.*open && (level < 0 || row.vipLevel < level)) level = row.vipLevel;
    return std::max(level, 0);
}
int VipTable::minlevelSweepOpenlv() const { return lowest(&qoVipRecord::saodang10); }
int VipTable::minheroTrialSweepOpenlv() const { return lowest(&qoVipRecord::heroTrialSweepbOpen); }

static ItemSource gifts([](ItemWays& ways) {
    for (auto& row : qoVipTable)
        for (auto& award : row.vipGift)
            if (award.id > 0) ways.add(EItemGetWayType::GetWay_VipGift, award.id, award.type, row.vipLevel);
});
