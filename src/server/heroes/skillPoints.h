// A hero's points for skills come with his levels. All beyond those, whether read, trained or fought for, are worth books.
#pragma once
#include "rules/common/records.h"

class Value;

namespace server {

Award skillBooksOf(const Value& hero);  // of the points that he has spent, and of those that he hasn't

}
