/*
 * Keeps the looks of the eight grades in one table, so that colour, word and frame of a grade
 * can't drift apart. Items reach their row by quality; heroes first have their level changed into
 * such a quality, and then take the same way.
 */
#include "colors.h"
#include "enums.h"
#include "rules/hero/growth.h"
#include <algorithm>

namespace {
struct Grade {
    Color color;
    const char *hex, *word, *frame;
};
}
// The position is the meaning: quality 1 is the first row, so rows can't be reordered, and their
// number must match EItemQuality::MaxNum.
static const Grade grades[] = {
    {FONT_COLOR_WHITE, HEX_FONT_COLOR_WHITE, "白", "image/frame/frame_1.png"},
    {FONT_COLOR_GREEN, HEX_FONT_COLOR_GREEN, "绿", "image/frame/frame_2.png"},
    {FONT_COLOR_BLUE, HEX_FONT_COLOR_BLUE, "蓝", "image/frame/frame_3.png"},
    {FONT_COLOR_PURPLE, HEX_FONT_COLOR_PURPLE, "紫", "image/frame/frame_4.png"},
    {FONT_COLOR_GOLD, HEX_FONT_COLOR_GOLD, "金", "image/frame/frame_5.png"},
    {FONT_COLOR_RED, HEX_FONT_COLOR_RED, "红", "image/frame/frame_6.png"},
    {FONT_COLOR_ORANGE, HEX_FONT_COLOR_ORANGE, "黑", "image/frame/frame_7.png"},
    {FONT_COLOR_PINK, HEX_FONT_COLOR_PINK, "粉", "image/frame/frame_8.png"},
};

// Quality 0 or less gives the white row, and one above MaxNum the last.
static const Grade& ofItem(int quality) { return grades[std::clamp(quality, 1, int(EItemQuality::MaxNum)) - 1]; }
static const Grade& ofHero(int level) { return ofItem(qoHeroQualityTable.exchangeHeroQuality(level).color); }

Color qoColor::getItemColor(int quality) { return ofItem(quality).color; }
const char* qoColor::getItemColorDesc(int quality) { return ofItem(quality).word; }
const char* qoColor::getEquipFrameTex(int quality) { return ofItem(quality).frame; }
const char* qoColor::getEquipFragFrameTex(int quality) { return ofItem(quality).frame; }
Color qoColor::getHeroNameColor(int level) { return ofHero(level).color; }
// Unlike getItemColor(), this takes a quality level, which is converted first.
const char* qoColor::getItemColorHex(int level) { return ofHero(level).hex; }
const char* qoColor::getHeroFrameTex(int level) { return ofHero(level).frame; }
const char* qoColor::getHeroFragFrameTex(int level) { return ofHero(level).frame; }
