// What other features may open here.
#pragma once
#include "engine/Call.h"
#include <string_view>

void showFightPowerUpWnd();
void showAttrExplainWnd();
void showEffectUIPlayWnd(const char* effect);  // one of UI_EFFECT_...
void showHintWnd(std::string_view title, std::string_view text);
void showMessageNewBoxWnd(std::string_view text, std::string_view title, const Call& first, std::string_view firstTitle,
                          const Call& second = {}, std::string_view secondTitle = {});
void showFaults();  // from here on, on desktops, what the trap has caught
