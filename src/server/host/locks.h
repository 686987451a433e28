// Whether a feature has opened for a player: by the same table as his client goes by.
#pragma once
#include "Answer.h"
#include "rules/common/enums.h"
#include <string_view>

namespace server {

bool hasOpened(Player& player, EFuncType func);
void requireOpen(Player& player, EFuncType func);   // refuses before
bool mayDo(Player& player, std::string_view deed);  // for tasks that are offered before their feature opens
void requireAwake(Player& player, EFuncType func);  // and not at rest for the night

}
