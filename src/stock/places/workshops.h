// Where heroes are made stronger: the smithy with its anvil and furnace, the academy's signs, the temple's gods and the court.
#pragma once
#include "stock/brush/name.h"

namespace painters {

void workshop(Canvas&, const Name&);    // "workshop/anvil.png"
void technology(Canvas&, const Name&);  // "icon/tech/tech_1001.jpg"

}
