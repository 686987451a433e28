// The server says what has changed.
#pragma once
#include "base/Value.h"

void WS_SyncData_Ntf(const Value& notice);  // the server names a request; it is sent again, quietly
