// The rows of the windows that tell where something comes from: a source each, which leads there.
#pragma once
#include "engine/Layout.h"
#include "qoGetWayHandler.h"
#include "rules/common/records.h"

class qoBaseWnd;
void showWays(Rows& rows, const std::vector<ItemWay>& ways, const Award& wanted, qoBaseWnd& window);
