// On desktops a fault that the trap has caught is shown to whoever builds the game; players on phones never see it.
#pragma once
#include <string>

void showFault(const std::string& text);
