// What other features may open here.
#pragma once
#include "base/Value.h"
#include "engine/Call.h"
#include "rules/common/records.h"
#include <string_view>
#include <vector>

void showAwardWnd(const std::vector<Award>& awards);
void showAwardMuchWnd(const std::vector<Award>& awards);
void showPreviewWnd(const Value& boxes);  // its BoxList: boxes that can be earned
void showFightPowerUpWnd();
void showAttrExplainWnd();
void showEffectUIPlayWnd(const char* effect);  // one of UI_EFFECT_...
void showHintWnd(std::string_view title, std::string_view text);
void showMessageNewBoxWnd(std::string_view text, std::string_view title, const Call& first, std::string_view firstTitle,
                          const Call& second = {}, std::string_view secondTitle = {});
void showFaults();  // from here on, on desktops, what the trap has caught
