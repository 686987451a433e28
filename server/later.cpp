// What the server answers for features that it doesn't have yet. Whoever builds one deletes its line.
#include "Answer.h"

static Answer throne{MSG_ID::WS_ForKing_WinResult_Req, [](Player&, const Value&) { return Value::record(); }};
