/*
 * Bubbles go to echoInfo for now; notOpenYet sends a fixed one.
 */
#include "bubble.h"
#include "engine/log.h"

void showBubble(std::string_view text) { echoInfo(text); }

void notOpenYet() { showBubble("功能暂未开放"); }
