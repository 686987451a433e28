/*
 * Pays players for targets they have reached, each target once. Other features register a Target
 * for their type, with a function that says whether a row is reached; the award request finds the
 * row, asks that function and notes the id. The notes are kept by type in the player's TargetTask
 * list, which is also what he is shown.
 */
#include "targets.h"
#include "base/lists.h"

// Makes the type's entry if it is missing. The list returned is the stored one, so adding to it
// records the payment.
static Value takenOf(Player& player, ETargetTaskType type) {  // the ids that he has been paid for
    Value all = player.list("TargetTask");
    if (!all.find("TaskType", type)) all.add({{"TaskType", type}, {"GetList", Value::list()}});
    return all.find("TaskType", type)["GetList"];
}

// The first kind registered for the type decides. A type that nobody has registered is never
// reached.
static bool isReached(Player& player, const qoTargetTaskRecord& target) {
    for (auto* kind = Target::first; kind; kind = kind->next)
        if (kind->type == target.type) return kind->reached(player, target);
    return false;
}

static Block taken("TargetTask", [](Player& player) { return player.list("TargetTask"); });

static Answer award(MSG_ID::WS_TargetTask_Award_Req, [](Player& player, const Value& ask) -> Value {
    auto* target = qoTargetTaskTable.find(ask["TaskId"].num());
    if (!target) refuse(EErrorCode::InvalidId);
    Value taken = takenOf(player, target->type);
    if (holds(taken, target->id)) refuse(EErrorCode::AwardAlreadyGain);
    if (!isReached(player, *target)) refuse(EErrorCode::ConditionNotMet);
    taken.add(target->id);
    player.gain(target->award);
    return {{"TargetTask", player.data["TargetTask"]}};
});
