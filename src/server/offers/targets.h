// Targets: reached once, paid once. Whoever has a kind of them tells when one is reached:
//
//   static Target layers{ETargetTaskType::Pata, [](Player& player, const qoTargetTaskRecord& target) { return bestLayer(player) > target.param2; }};
#pragma once
#include "rules/task/qoTargetTaskTable.h"
#include "server/host/Answer.h"

namespace server {

struct Target : Listed<Target> {
    Target(ETargetTaskType type, bool (*reached)(Player& player, const qoTargetTaskRecord& target)) : type(type), reached(reached) {}
    const ETargetTaskType type;
    bool (*const reached)(Player&, const qoTargetTaskRecord&);
};

}
