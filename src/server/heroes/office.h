// The player's office at court. Everybody begins as a common man; whoever promotes him sets own("Office")["OfficeId"].
#pragma once
#include "rules/office/qoOfficeTable.h"
#include "server/host/Answer.h"

namespace server {

const qoOfficeRecord& officeOf(const Player& player);

}
