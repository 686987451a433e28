// The player's legion as the server has told it, and whether something waits for him there. What is his own in it stands in
// the snapshot's LegionInfo.
//
//   if (kLegionHandler->myOffice() == ELegionOffice::Member) return showBubble("...");
#pragma once
#include "base/Function.h"
#include "base/Value.h"
#include "client/player/Handler.h"
#include "rules/common/enums.h"

class qoLegionHandler {
public:
    qoLegionHandler();
    void onSecond();

    Value baseInfo() const { return legionDetail["LegionBaseInfo"]; }
    Value managers() const { return legionDetail["ManagerInfo"]; }
    int level() const { return baseInfo()["Level"].num(); }
    bool isOpen(ELegionTechType tech) const;  // at the legion's level; nothing is while no detail is held
    std::string getLegionName() const;
    Value getLegionList() const { return legionListData["LegionList"]; }
    ELegionOffice getOfficeById(Uid player) const;
    ELegionOffice myOffice() const;
    int getTechExp(ELegionTechType tech) const;
    int getTechLevel(ELegionTechType tech) const;  // 1 for one that isn't told
    int getTechLimit(ELegionTechType tech) const;  // what it allows at that level
    Value getMember(Uid player) const;             // none for who has gone
    int getDonateValue(Uid player) const;
    Value getLegionBossInfoById(int boss) const { return legionDetail["BossInfoList"].find("BossId", boss); }
    Value getFightingLegionBoss() const { return legionDetail["BossInfoList"].find("State", ELegionBossState::Fighting); }

    bool hasNotifyTrain() const;
    bool hasNotifyRolling() const;
    bool hasNotifyWelfare() const;
    bool hasNotifyHongbao() const;
    bool hasBossFight() const;
    bool hasBossAwardGet() const;
    bool hasNotifyLegionWar() const;
    bool hasNotifyDispute() const;
    bool hasNotifyDinner() const;

    void updateLegionListInfo(const Value& page);
    void updateLegionPart(std::string_view part, const Value& value);  // of a detail that is held, by a value that is there
    void updateLegionEntry(std::string_view list, std::string_view key, const Value& entry);  // the one of that list with the same key
    void updateLegionApplyData(Uid refused);                                                  // 0: all
    void updateFightBossInfo();                                                               // others have gone on wounding him
    void leave();                                                                             // he is no member any more

    // As the last answers told; none before
    Value legionListData, LegionSearchAckData;
    Value legionDetail, legionMemberDetail, LegionGetApplyAckData, LegionGetLogAckData;
    Value legionBossDamageRank, legionHongbaoLogList;
    int curPage = 1, PageCountMax = 1;

    int selIconId = 1011;           // the badge that he picked last; -1: none
    Value fightBossInfo;            // the boss that he is about to fight, or has fought
    double legionbossHit = 0;       // the damage of that fight
    bool hasNotify = false;         // something waits for him there
    bool showLegionDinner = false;  // the next answer about the dinner opens its window
    bool firstOpenLegion = false;   // he has seen the announcement since he came
    bool quits = false;             // he has asked to leave, and not been answered
    Function<void()> onceKnown;     // waits for the detail
private:
    double lastSecond, waitLeft = 0;
};
extern Handler<qoLegionHandler> kLegionHandler;

Value legionInfo();                                                      // of the snapshot
int timesLeft(const Value& counts, const char* used, const char* most);  // never below 0
