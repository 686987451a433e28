// The snapshot's blocks of features that the server doesn't have yet, as for a player who hasn't begun with them. Whoever
// builds one deletes its line.
#include "Answer.h"

static Block blocks[] = {
    {"BgzInfo", [](Player&) -> Value { return {{"CurLevel", 1}, {"State", 0}}; }},
};

static Answer throne{MSG_ID::WS_ForKing_WinResult_Req, [](Player&, const Value&) { return Value::record(); }};
