// A whole save in place of a damaged one: of each player, account and shared block what can still be read, else what the last good copy
// has. Shared records name players, so nobody may be missing: of whom nothing is left but his id, an empty record is kept, and he begins anew.
#pragma once
#include <string>

namespace server {

// Throws a Database::Fault when nothing can be read. The damaged one may be missing.
void salvage(const std::string& damaged, const std::string& to);

}
