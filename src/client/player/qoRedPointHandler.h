// The small red marks on buttons and buildings: whether something waits for the player behind them. A feature says what
// lights its own; windows only read. Each is looked at once a second, since money, things and time light them too, and at once
// where a feature refreshes its own.
//
//   static RedPoint letters(ERedPointType::Mail, [] { return kMailHandler->hasAward(); });
//   kRedPointHandler->refreshTask();
//   notify->visible = kRedPointHandler->hasRedPoint(ERedPointType::Task);
#pragma once
#include "Handler.h"
#include "base/Listed.h"
#include "base/Value.h"
#include "rules/common/constants.h"
#include "rules/common/enums.h"

class qoRedPointHandler {
public:
    bool hasRedPoint(ERedPointType type) const { return getStateValue(type) == REDPOINT_STATE_OPEN; }
    int getStateValue(ERedPointType type) const { return stateList[type]; }
    void setStateValue(ERedPointType type, int state) { stateList[type] = state; }

    void refreshAll();
    void refresh(ERedPointType type);
    void refreshHero() { refresh(ERedPointType::Hero); }
    void refreshBag() { refresh(ERedPointType::Bag); }
    void refreshEquip() { refresh(ERedPointType::Equip); }
    void refreshLegion() { refresh(ERedPointType::Legion); }
    void refreshMail() { refresh(ERedPointType::Mail); }
    void refreshTask() { refresh(ERedPointType::Task); }
    void refreshChat() { refresh(ERedPointType::Chat); }
    void refreshArena() { refresh(ERedPointType::Arena); }
    void refreshTech() { refresh(ERedPointType::Tech); }
    void refreshHeroTrial() { refresh(ERedPointType::HeroTrial); }
    void refreshWorld() { refresh(ERedPointType::World); }
    void refreshGameLevel() { refresh(ERedPointType::GameLevel); }
    void refreshFormation() { refresh(ERedPointType::Formation); }
    void refreshBgz() { refresh(ERedPointType::Bgz); }
    void refreshHeroSoulHall() { refresh(ERedPointType::HeroSoulHall); }
    void refreshWawaji() { refresh(ERedPointType::Wawaji); }
    void refreshShop() { refresh(ERedPointType::Shop); }
    void onSecond() { refreshAll(); }

    // Whether a target is reached whose award nobody has taken: of a campaign mode (p2: the chapter), the tower, the hero
    // trials, the handbook (p1: the country) or the soul hall.
    bool hasTargetTaskRed(ETargetTaskType type, int p1 = 0, int p2 = 0) const;
private:
    int stateList[ERedPointType::E_MAX + 1]{};
};
extern Handler<qoRedPointHandler> kRedPointHandler;

// What lights a point. Features that share one have one each.
struct RedPoint : Listed<RedPoint> {
    RedPoint(ERedPointType type, bool (*waits)()) : type(type), waits(waits) {}
    const ERedPointType type;
    bool (*const waits)();
};

struct TargetQuery {  // those that hasTargetTaskRed is asked for
    ETargetTaskType type;
    int p1, p2;
    Value claimed;  // ids
    bool isClaimed(int task) const;
};

// The same for the targets of one kind.
struct TargetRedPoint : Listed<TargetRedPoint> {
    TargetRedPoint(ETargetTaskType type, bool (*waits)(const TargetQuery&)) : type(type), waits(waits) {}
    const ETargetTaskType type;
    bool (*const waits)(const TargetQuery&);
};
