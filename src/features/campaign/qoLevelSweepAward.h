// A line of what sweeps bring, of the layout xkbi/tb_levelsweep.xkbi: a title and up to five awards.
//
//   lines->fill(runs, [](const Layout& line, const Value& run) { showSweepAwards(line, "本次扫荡", run); });
#pragma once
#include "engine/Controls.h"
#include "engine/Layout.h"
#include <string_view>

void showSweepAwards(const Layout& line, std::string_view title, const Value& awards);
float popSweepAwards(const Layout& line);  // shows them one after the other; how many seconds it takes

// All lines, one after the other. A tap on `beside`, which covers all but the buttons that come at the end, shows the rest at once.
void revealSweep(Rows& lines, Pad& beside, const Function<void()>& finish);
