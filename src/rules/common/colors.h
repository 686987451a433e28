// The colours that texts have by their role, and all that shows one of the eight grades of items and heroes:
//
//   name->color = qoColor::getItemColor(equip["Quality"].num());
//
// A grade beyond the ends counts as the nearest. Heroes rise in finer steps: for them pass their quality level.
#pragma once
#include "base/Color.h"

constexpr Color FONT_COLOR_WHITE = rgb(0xFFFFFF), FONT_COLOR_GREEN = rgb(0x61E23E), FONT_COLOR_BLUE = rgb(0x5DD7FF),
                FONT_COLOR_PURPLE = rgb(0xFF00FF), FONT_COLOR_GOLD = rgb(0xFFFF00), FONT_COLOR_RED = rgb(0xFF4C23),
                FONT_COLOR_ORANGE = rgb(0xFFB51E), FONT_COLOR_PINK = rgb(0xFF8FD4), FONT_COLOR_GRAY = rgb(0x808080),
                FONT_COLOR_BLACK = rgb(0x3D3A29);
constexpr Color FORCE_COLOR_ACTIVITY = rgb(0x5E3918), FORCE_COLOR_ELITE = rgb(0xA055FF), FORCE_COLOR_NIGHTMARE = rgb(0xFF3755);
constexpr Color TITLE_STROKE_COLOR = rgb(0x5A4632);
constexpr Color EServerStateColor[] = {rgb(0xFFFF50), rgb(0x00FF00), rgb(0x00FF00), rgb(0xFF0000), rgb(0xFFFF50)};  // by the server's state

// for markup; red is purer there
constexpr const char *HEX_FONT_COLOR_WHITE = "0xFFFFFF", *HEX_FONT_COLOR_GREEN = "0x61E23E", *HEX_FONT_COLOR_BLUE = "0x5DD7FF",
                     *HEX_FONT_COLOR_PURPLE = "0xFF00FF", *HEX_FONT_COLOR_GOLD = "0xFFFF00", *HEX_FONT_COLOR_RED = "0xFF0000",
                     *HEX_FONT_COLOR_ORANGE = "0xFFB51E", *HEX_FONT_COLOR_PINK = "0xFF8FD4";

namespace qoColor {
Color getItemColor(int quality);
const char* getItemColorDesc(int quality);  // "紫"
const char* getEquipFrameTex(int quality);  // the frame's picture
const char* getEquipFragFrameTex(int quality);

Color getHeroNameColor(int qualityLevel);
const char* getItemColorHex(int qualityLevel);  // of a hero too, for markup
const char* getHeroFrameTex(int qualityLevel);
const char* getHeroFragFrameTex(int qualityLevel);
}
