// A legion's training ground. Kept are the slots in which a hero is.
#include "legionHall.h"
#include "rules/hero/qoHeroTable.h"
#include "server/host/locks.h"
#include "server/social/mail.h"
#include <algorithm>

using Tech = ELegionTechType;

// Everything here works on the stored list that this returns, so it is made if there is none. A
// slot whose hero the player no longer owns is dropped on the way, without points.
static Value training(Player& player) {
    if (!player.own("Legion")["Train"]) player.own("Legion").set("Train", Value::list());
    Value busy = player.own("Legion")["Train"];
    removeIf(busy, [&](const Value& slot) { return !owns(player, slot["TemplateId"].num()); });
    return busy;
}

// Lays the kept slots over a row of free and locked ones, as long as the tech's ladder reaches.
// With a limit of 2 and a ladder of 4, slots 3 and 4 are locked, and a hero kept in 1 leaves only
// 2 free.
Value server::trainingOf(Player& player, const Legion& legion) {
    Value all = Value::list(), busy = training(player);
    int open = hasOpened(legion, Tech::Training) ? limitOf(legion, Tech::Training) : 0,
        ladder = qoLegionTechTable[Tech::Training].upgradeId;
    for (int index = 1; index == 1 || qoLegionTechUpgradeTable.getTechLvByTrainIdx(ladder, index); index++) {
        Value slot = {{"Index", index}, {"State", index <= open ? ELegionTrainState::Free : ELegionTrainState::Lock}, {"TemplateId", 0}};
        for (auto [name, value] : busy.find("Index", index).fields()) slot.set(name, value);
        // Judged after the kept fields are laid over it, so a hero in training outweighs both Free
        // and Lock.
        if (slot["TemplateId"].flag()) slot.set("State", ELegionTrainState::Train);
        all.add(slot);
    }
    return all;
}

static Answer train(MSG_ID::WS_LegionGame_TrainStart_Req, [](Player& player, const Value& ask) -> Value {
    Legion legion = homeOf(player, Tech::Training);
    Value mode = trainMode(ask["TrainMode"].num());
    if (!mode || !ask["TemplateList"].size()) refuse(EErrorCode::InvalidId);
    for (Value hero : ask["TemplateList"]) {
        if (!owns(player, hero.num()) || training(player).find("TemplateId", hero.num())) refuse(EErrorCode::InvalidId);
        // Looked up anew for every hero, for the one before him has just filled a slot.
        Value slot = trainingOf(player, legion).find("State", ELegionTrainState::Free);
        if (!slot) refuse(LegionError::NoSlot);
        player.pay({mode["needMoneyType"].num(), 0, mode["needMoney"].num()});
        training(player).add(
            {{"Index", slot["Index"]},
             {"TemplateId", hero.num()},
             {"TrainMode", mode["modeType"]},
             {"EndTm", serverTime() + mode["needHour"].num() * Hour}});
        player.did("LegionTrain");
    }
    return {{"Train", trainingOf(player, legion)}};
});

// The points go by the mode kept in the slot, so they are read before it is removed. Both the
// request and the mail end here; whoever calls has to see that the time is up.
static void complete(Player& player, const Value& slot) {
    grow(player.hero(slot["TemplateId"].num())["HeroSubInfo"], "SkillPoint", trainMode(slot["TrainMode"].num())["point"].num());
    removeIf(training(player), [&](const Value& other) { return other == slot; });
}

static Answer trained(MSG_ID::WS_LegionGame_TrainComplete_Req, [](Player& player, const Value& ask) -> Value {
    Legion legion = homeOf(player);
    Value slot = training(player).find("Index", ask["Index"].num());
    if (!slot) refuse(EErrorCode::InvalidId);
    if (serverTime() < slot["EndTm"].real()) refuse(LegionError::StillTraining);
    complete(player, slot);
    return {{"Train", trainingOf(player, legion)}};
});

// Whoever has left for where there is no training ground has paid all the same.
static Due trainedElsewhere(
    [](Player& player) {
        double first = Never;
        // Reads the stored list itself and not through training, so asking for the time changes
        // nothing.
        for (Value slot : player.data["Legion"]["Train"]) first = std::min(first, slot["EndTm"].real());
        // The soonest end counts, but only while his legion has no training ground to offer. Where
        // it has one he collects the points himself.
        return first == Never || mayEnter(player, Tech::Training) ? Never : first;
    },
    [](Player& player) {
        // Gathered first, because complete removes from the very list that is walked here.
        std::vector<Value> over;
        for (Value slot : training(player))
            if (slot["EndTm"].real() <= serverTime()) over.push_back(slot);
        std::string names;
        for (auto& slot : over) {
            names += (names.empty() ? "" : "、") + qoHeroTable[slot["TemplateId"].num()].name;
            complete(player, slot);
        }
        // There may be nothing to tell: training drops the slots of heroes who are gone, and those
        // could have been the ones that were due.
        if (!over.empty()) sendMail(player, "军团训练", names + "的训练已经期满，所得技能点已尽数归入名下。");
    });
