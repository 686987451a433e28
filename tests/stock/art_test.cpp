/*
 * Draws the game's pictures by their paths and checks what a player would notice: that they are
 * there, have the right size and can be told apart. Paths come from literals, from the layouts in
 * res/xkbi, or from the item, hero, skill, border and unlock tables, and go to the stock or
 * straight to the drawing functions. The resulting pixels are then compared with each other or
 * with a threshold. Pixels are 32-bit values with alpha in the top byte, then red, green and blue.
 * Some tests open files by relative paths, so the working directory matters.
 */
#include "base/files.h"
#include "client/ui/qoIconHelper.h"
#include "engine/stock.h"
#include "rules/bag/qoItemTable.h"
#include "rules/common/motions.h"
#include "rules/hero/qoHeroSkillTable.h"
#include "rules/hero/qoHeroTable.h"
#include "rules/player/qoFunctionUnlockTable.h"
#include "rules/player/qoHeadBorderTable.h"
#include "rules/shop/exchanges.h"
#include "stock/art.h"
#include "stock/brush/paint.h"
#include "stock/people/hero.h"
#include "stock/places/scenery.h"
#include "stock/shows/effects.h"
#include "stock/signs/items.h"
#include <array>
#include <cstring>
#include <filesystem>
#include <fmt/core.h>
#include <gtest/gtest.h>
#include <map>
#include <regex>
#include <set>

// The sizes are compared first, so memcmp never runs past the smaller picture. It starts at row 0
// and covers the whole area at four bytes a pixel, which relies on rows lying one after another
// without padding. A single differing bit counts, even in alpha.
static bool same(const Picture& a, const Picture& b) {
    return a.width() == b.width() && a.height() == b.height() && !std::memcmp(a.row(0), b.row(0), size_t(a.width()) * a.height() * 4);
}

static int seen(const Picture& p) {  // pixels that can be seen
    int count = 0;
    // The shift leaves the upper four bits of alpha, so a pixel counts from alpha 16 on, while 15
    // is taken as invisible.
    for (int y = 0; y < p.height(); y++)
        for (int x = 0; x < p.width(); x++) count += p.row(y)[x] >> 28 > 0;
    return count;
}

// Zeros for width and height leave the size to the stock.
static Picture draw(std::string_view path) { return stock.picture(path, 0, 0); }

TEST(Art, APathAloneGivesThePicture) {
    // Besides ordinary paths there are an empty one, one of dots, and one with a width too large
    // for 32 bits. Each must still give a picture with something on it, not an error or a blank.
    for (auto path : {"image/common/btn140x80_red.png", "ui/image/icon/item/item_gold.png", "image/nowhere/nobody_knows_this.png",
                      "007.png", "", "....", "image/a_999999999999x9.png"}) {
        Picture first = draw(path);
        EXPECT_GT(seen(first), 200) << path;
        // Drawing must be repeatable: nothing random or left over from earlier pictures may get
        // into the pixels.
        EXPECT_TRUE(same(first, draw(path))) << path;
    }
    // A leading "ui/" must make no difference to what is drawn.
    EXPECT_TRUE(same(draw("ui/image/title/title_arena.png"), draw("image/title/title_arena.png")));
}

TEST(Art, SizesFollowTheNameTheKindOrTheCaller) {
    // Some sizes stand in the name itself, as 260x30 does. The two map pictures differ only in
    // their number, yet one is 512 high and the other 164.
    struct {
        const char* path;
        int width, height;
    } cases[] = {
        {"font/rank_num_yellow.png", 19 * 26, 42},
        {"image/combat/bubble/self_pj_green.png", 15 * 20, 32},
        {"image/combat/bubble/enemy_bj_orange.png", 15 * 26, 42},
        {"image/progress/progress260x30_1.png", 260, 30},
        {"image/gmactivity/exchange/duanwu.png", 1152, 152},
        {"scene/zhanchang03/layer03/layer03.jpg", 1480, 720},
        {"ui/image/world/map/3.jpg", 512, 512},
        {"ui/image/world/map/20.jpg", 512, 164}};
    for (auto& c : cases) {
        Picture p = draw(c.path);
        EXPECT_EQ(p.width(), c.width) << c.path;
        EXPECT_EQ(p.height(), c.height) << c.path;
        // The size that is told without the picture must agree with the picture that is drawn.
        EXPECT_EQ(stock.size(c.path), std::pair(c.width, c.height)) << c.path;
    }
    // A size given by the caller is kept.
    EXPECT_EQ(stock.picture("image/common/panel.png", 620, 480).height(), 480);
    EXPECT_GT(seen(stock.picture("image/warpath/stage_dot.png", 16, 16)), 50);
}

TEST(Art, NamesSayStatesAndWords) {
    Picture grey = draw("image/common/btn140x80_red_gray.png");
    // Row 40 and column 70 are the centre of a button of 140 by 80.
    uint32_t middle = grey.row(40)[70];
    // Blue is the lowest byte and red the third, and in a grey they are equal. A red button would
    // have far more red.
    EXPECT_EQ(middle & 255, middle >> 16 & 255);
    EXPECT_FALSE(same(draw("image/tab/tab_bag_gemstone1.png"), draw("image/tab/tab_bag_gemstone2.png")));
    EXPECT_FALSE(same(draw("image/title/title_挑战.png"), draw("image/title/title_扫荡.png")));
    EXPECT_FALSE(same(draw("console/energy_dongbai.png"), draw("console/energy_caopibai.png")));
    Picture mask = draw("image/icon/headicon/headicon_mask.jpg");
    // The middle must be opaque white and the corner wholly transparent, although the path ends in
    // .jpg.
    EXPECT_EQ(mask.row(mask.height() / 2)[mask.width() / 2], 0xFFFFFFFFu);
    EXPECT_EQ(mask.row(1)[1], 0u);
}

// Drawn as something else, since its path fits that too, a picture shows no words, or beyond its edge.
TEST(Art, WordsInTheNamesOfALayoutsPicturesCanBeRead) {
    // The first pattern splits a path into what precedes the word, the word, and the ending:
    // "image/title/title_挑战.png" gives "image/title/title_", "挑战" and ".png". The word may hold no
    // ASCII letter or digit, so ordinary names are passed over. Excluding < and > keeps a match
    // within one element, where the second pattern then looks for the size.
    std::regex picture(R"x(<[^<>]*picture="([^"]*_)([^"_a-zA-Z0-9]+)([.]png)"[^<>]*>)x"), measure(R"x(size="(\d+),(\d+)")x");
    int count = 0;
    for (auto& file : std::filesystem::directory_iterator("res/xkbi")) {
        std::string layout;
        ASSERT_TRUE(readFile(file.path().string(), layout));
        for (std::sregex_iterator found(layout.begin(), layout.end(), picture), end; found != end; ++found, count++) {
            // The element needs a variable of its own, because the matches in size point into its
            // text.
            std::string element = found->str(), path = found->str(1) + found->str(2) + found->str(3);
            std::smatch size;
            bool sized = std::regex_search(element, size, measure);
            // Without a size in the layout both stay 0, and the picture gets its own size.
            int width = sized ? std::stoi(size[1]) : 0, height = sized ? std::stoi(size[2]) : 0;
            // The same picture with another word in it. If the two are equal, the word has left no
            // trace in the pixels.
            Picture other = stock.picture(found->str(1) + "丁" + found->str(3), width, height);
            EXPECT_FALSE(same(stock.picture(path, width, height), other)) << file.path() << " " << path;
        }
    }
    // Without this, a folder or pattern that yields nothing would let the test pass without
    // comparing anything.
    EXPECT_GT(count, 100);
}

TEST(Art, AMultiplierIsNotCutAtTheSides) {
    for (int manifold = 2; manifold <= 10; manifold++) {
        Picture p = draw(fmt::format("image/common/violent_{}.png", manifold));
        // The OR is 0 only if both the first and the last pixel of the row are entirely empty, so
        // no digit touches either side.
        for (int y = 0; y < p.height(); y++) EXPECT_EQ(p.row(y)[0] | p.row(y)[p.width() - 1], 0u) << manifold;
    }
}

// 力 under a beam would be 万.
TEST(Art, TheSignsOnASealKeepClearOfItsFrame) {
    constexpr int Side = 200;
    // The second value is the angle in radians by which the sign leans.
    for (auto [words, lean] : {std::pair{"黄巾力士", -0.14}, {"木牛流马", -0.14}, {"太史慈", -0.14}, {"大乔", 0.0}}) {
        Picture seal = art(fmt::format("image/combat/seal_{}.png", words), Side, Side);
        for (double y : {-35.5, 37.0})  // in hundredths of it, from its middle: within the frame
            for (double x = -34; x <= 34; x += 0.5) {
                // Turns a point of the leaning seal into a pixel. One hundredth is 200 * 0.94 /
                // 100 = 1.88 pixels. Without a lean, x = -34 and y = -35.5 lead to column 100 -
                // 63.92, cut to 36, and row 100 - 66.74, cut to 33.
                double to = Side * 0.94 / 100, down = std::cos(lean) * y + std::sin(lean) * x,
                       along = std::cos(lean) * x - std::sin(lean) * y;
                uint32_t pixel = seal.row(int(Side / 2 + down * to))[int(Side / 2 + along * to)];
                EXPECT_LT(pixel & 0xFF, 0x70u) << words << " " << x << " " << y;  // lacquer has no blue
            }
    }
}

TEST(Art, EveryItemOfTheTablesHasAShapeOfItsOwn) {
    std::string table;
    ASSERT_TRUE(readFile(findAsset("config/item.tsv"), table));
    // Searches the raw text instead of parsing columns. A path runs up to the next tab, and
    // without one to the end of the text, since substr cuts an excessive length.
    for (size_t at = table.find("icon/item/"); at != table.npos; at = table.find("icon/item/", at + 1)) {
        std::string path = table.substr(at, table.find('\t', at) - at);
        // Gems are exempt; for every other path the words must lead to a known shape.
        if (path.find("/gem_") == path.npos) EXPECT_NE(knownItem(wordsOf(path)), "") << path;
    }
}

TEST(Art, WhatIsOnlyForSaleLooksLikeNoMoney) {
    // From the shape to the name of the money that has it. The keys are views, so the text that
    // knownItem returns must outlive the map.
    std::map<std::string_view, std::string> money;
    for (int type = ECommonAwardType::Gold; type < ECommonAwardType::Item; type++)
        if (IconText look = qoIconHelper::getAwardIconPath(type, 0); !look.name.empty()) money[knownItem(wordsOf(look.icon))] = look.name;
    // The message is only built when the check fails, so looking up money there finds an existing
    // entry and adds none.
    for (auto& item : qoItemTable)
        if (item.type == EItemType::Material && item.subType == EMaterialType::OnlySale)
            EXPECT_FALSE(money.contains(knownItem(wordsOf(item.icon)))) << item.name << " is " << money[knownItem(wordsOf(item.icon))];
}

TEST(Art, WhatDiamondsBuyHasTheColourOfWhatComes) {
    auto colour = [](const std::string& path) {  // its mean, of red, green and blue
        Picture picture = draw(path);
        // One sum for each byte of a pixel: blue, green, red and alpha, in this order.
        std::array<double, 4> sum{};
        for (int y = 0; y < picture.height(); y++)
            for (int x = 0; x < picture.width(); x++)
                for (size_t part = 0; part < 4; part++) sum[part] += picture.row(y)[x] >> 8 * part & 255;
        // Dividing by the sum of alpha instead of the number of pixels makes pictures of different
        // size and coverage comparable. The order is turned round to red, green, blue.
        return std::array{sum[2] / sum[3], sum[1] / sum[3], sum[0] / sum[3]};
    };
    for (auto& exchange : exchanges()) {
        auto offered = colour(qoIconHelper::getExchangeValue(exchange.type).icon);
        auto gained = colour(qoIconHelper::getAwardIconPath(exchange.gives.type, exchange.gives.id).icon);
        // Each of the three parts may differ by a tenth at most.
        for (size_t part = 0; part < 3; part++) EXPECT_NEAR(offered[part], gained[part], 0.1) << exchange.gives.id << " " << exchange.type;
    }
}

// Both are old bronze, and lie side by side in the shops.
TEST(Art, TheCoinsOfTheTombAndOfTheVillageDifferInTheirOutline) {
    Picture tomb = draw("image/common/money_bgz.png"), village = draw("image/common/money_maze.png");
    int common = 0, both = 0;
    for (int y = 0; y < tomb.height(); y++)
        for (int x = 0; x < tomb.width(); x++) {
            // Only pixels that are at least half opaque belong to a coin. The village's coin is
            // read at the positions of the tomb's, so it must not be smaller.
            bool here = tomb.row(y)[x] >> 31, there = village.row(y)[x] >> 31;
            common += here && there;
            both += here || there;
        }
    // Shared area against the area covered by either. Two outlines of 1000 pixels that share 800
    // cover 1200 together; 800 is above the limit of 720 and fails. Sharing 700 of 1300 stays
    // below 780 and passes.
    EXPECT_LT(common, 0.6 * both);
}

// A colour may say of which grade a thing is, not what it is. Nor is what heroes are raised with anything that they wear.
TEST(Art, ThingsOfSeveralColoursDifferInMoreThanColour) {
    // From each shape to the one kind of thing that may have it. Money is entered first, so an
    // item that takes the shape of a coin fails too.
    std::map<std::string_view, std::string> shapes;
    for (int type = ECommonAwardType::Gold; type < ECommonAwardType::Item; type++)
        if (IconText money = qoIconHelper::getAwardIconPath(type, 0); !money.name.empty())
            shapes[knownItem(wordsOf(money.icon))] = money.name;
    for (auto& item : qoItemTable) {
        bool worn = item.type == EItemType::Equip && item.subType != EEquipType::Weapon;
        // Weapons, and whatever is neither worn nor material, are left out, as are icons from
        // other folders.
        if ((!worn && item.type != EItemType::Material) || item.icon.find("icon/item/") == std::string::npos) continue;
        size_t dot = item.name.find("·");  // "虎符·绿", but "小经验丹"
        // All that is worn counts as one kind, and so does all that is eaten. Otherwise the kind
        // is the name before the dot, "虎符" in "虎符·绿", or the last six bytes, which are two Chinese
        // characters in UTF-8: "验丹" in "小经验丹". The max keeps the subtraction from wrapping round
        // for shorter names.
        std::string kind =
            worn                                     ? "worn"
            : item.subType == EMaterialType::Dessert ? "eaten"
            : dot != std::string::npos
                ? item.name.substr(0, dot)
                : item.name.substr(std::max<size_t>(item.name.size(), 6) - 6);
        // emplace doesn't overwrite: for a shape already taken it returns the earlier entry, whose
        // kind must then be the same. A new shape is compared with itself and passes.
        EXPECT_EQ(shapes.emplace(knownItem(wordsOf(item.icon)), kind).first->second, kind) << item.name;
    }
}

// The bag shows them without their names.
TEST(Art, NoTwoThingsOfAGradeLookAlike) {
    std::map<int, std::vector<std::pair<const qoItemRecord*, Picture>>> grades;
    for (auto& item : qoItemTable) {
        Picture picture = draw(item.icon);
        // Compared with all earlier items of the same quality before it is added itself. Things of
        // different quality may look the same here.
        for (auto& [other, seen] : grades[item.quality]) EXPECT_FALSE(same(picture, seen)) << item.name << " is " << other->name;
        grades[item.quality].emplace_back(&item, picture);
    }
}

TEST(Art, AFeatureIsAnnouncedWithThePictureThatItsLockHasShown) {
    auto outline = [](const std::string& icon) {  // of the thing alone, without its ground
        // The bare name moves to another folder: "some/where/bag.png" becomes
        // "image/main/icon_bag.png". Without a slash, rfind gives npos, and adding 1 starts at 0.
        std::string name = icon.substr(icon.rfind('/') + 1);
        Picture thing = draw("image/main/icon_" + name.substr(0, name.find('.')) + ".png");
        std::string shape;
        for (int y = 0; y < thing.height(); y++)
            for (int x = 0; x < thing.width(); x++) shape += thing.row(y)[x] >> 31 ? '#' : ' ';
        return shape;
    };
    // The outlines are compared inside EXPECT_TRUE because EXPECT_EQ would print both strings,
    // with a character for every pixel.
    for (auto& feature : qoFunctionUnlockTable)
        if (feature.showTime != EFunShowTime::NoTip) EXPECT_TRUE(outline(feature.icon) == outline(feature.linkIcon)) << feature.name;
}

// By his frame others see what a player has achieved.
TEST(Art, NoTwoFramesOfPortraitsLookAlike) {
    // The frame for id 0 comes first, so those of the table are compared with it as well.
    std::vector<Picture> frames{draw(qoHeadBorderTable.getHeadBorderPath(0).image)};
    for (auto& border : qoHeadBorderTable) {
        frames.push_back(draw(qoHeadBorderTable.getHeadBorderPath(border.borderId).image));
        // The newest frame is the last, and the bound stops just before it.
        for (size_t i = 0; i + 1 < frames.size(); i++) EXPECT_FALSE(same(frames[i], frames.back())) << border.name;
    }
}

TEST(Art, AFrameHasTheColourOfItsGrade) {
    for (auto& border : qoHeadBorderTable) {
        if (border.name.find("-") != std::string::npos) continue;  // "魏国-战神" has that of his kingdom
        Color color = light(qualityColor(border.quality), 0.2f);
        Picture frame = draw(qoHeadBorderTable.getHeadBorderPath(border.borderId).image);
        int ring = 0;
        for (int y = 0; y < frame.height(); y++)
            for (int x = 0; x < frame.width(); x++) {
                uint32_t pixel = frame.row(y)[x];
                // A pixel counts if red, green and blue are each less than 8 levels from the
                // expected colour, whose parts run from 0 to 1.
                ring += std::abs(int(pixel >> 16 & 255) - color.r * 255) < 8 && std::abs(int(pixel >> 8 & 255) - color.g * 255) < 8 &&
                        std::abs(int(pixel & 255) - color.b * 255) < 8;
            }
        EXPECT_GT(ring, 200) << border.name;
    }
}

TEST(Art, NoTwoBoxesAndNoTwoSkillsOfAHeroLookAlike) {
    std::map<std::string, std::string> boxes;
    // Boxes are told apart by the path of their icon, not by pixels. A second box with the same
    // path makes emplace report false.
    for (auto& item : qoItemTable)
        if (item.type == EItemType::Box) EXPECT_TRUE(boxes.emplace(item.icon, item.name).second) << item.name << " is " << boxes[item.icon];
    std::set<std::pair<int, std::string>> motifs;
    for (auto& skill : qoHeroSkillTable) {
        // Stops here because substr would throw if there were no dash to start from.
        ASSERT_NE(skill.icon.find('-'), std::string::npos) << skill.name << " names no motif";
        std::string motif = skill.icon.substr(skill.icon.find('-'));
        // Cuts the colour out of the motif: in "-blade_red.png" the underscore is at 6 and the dot
        // at 10, so "-blade.png" remains. An underscore behind the next dash or dot is left alone.
        if (size_t colour = motif.find('_'), thing = motif.find_first_of("-.", 1); colour < thing) motif.erase(colour, thing - colour);
        // Dividing by 10 groups skills whose ids differ only in the last digit, and within such a
        // group no motif may return.
        EXPECT_TRUE(motifs.emplace(skill.id / 10, motif).second) << skill.name << " differs from another one only in its colour";
    }
}

TEST(Art, HeroesAreKnownByTheirHeads) {
    std::vector<std::pair<std::string, Look>> seen;
    for (auto& hero : qoHeroTable) {
        std::string name(wordOf(hero.id));
        // Only ids from 1000 to 4999 that have a word are compared.
        if (hero.id < 1000 || hero.id >= 5000 || name.empty()) continue;
        Look look = lookOf(name);
        for (auto& [other, its] : seen) {
            if (name.starts_with(other) || other.starts_with(name) || name.ends_with(other) || other.ends_with(name))
                continue;  // himself, risen
            // Hat and beard weigh double. Another hat alone is enough to tell two men apart, while
            // other eyes alone are not.
            int apart = 2 * (look.hat != its.hat) + 2 * (look.beard != its.beard) + (look.eyes != its.eyes) + (look.mouth != its.mouth) +
                        (look.jaw != its.jaw) + (look.hair != its.hair) + (look.skin != its.skin);
            EXPECT_GE(apart, 2) << name << " looks like " << other;
        }
        seen.emplace_back(name, look);
    }
    EXPECT_GT(seen.size(), 80u);
}

// Both may stand in one list of fragments, without their names.
TEST(Art, AHeroWhoIsNowAGodIsToldFromTheManHeWas) {
    int gods = 0;
    for (auto& god : qoHeroTable)
        for (auto& man : qoHeroTable) {
            // A pair is found by name alone: the god's must be exactly the man's with 神 before it.
            if (man.id < 1000 || god.name != "神" + man.name) continue;
            gods++;
            Picture one = draw(qoIconHelper::getHeroIconPath(god.id, 0)), other = draw(qoIconHelper::getHeroIconPath(man.id, 0));
            int differ = 0;  // pixels that an eye tells apart
            for (int y = 0; y < one.height(); y++)
                for (int x = 0; x < one.width(); x++) {
                    int most = 0;
                    for (int part = 0; part < 24; part += 8)
                        most = std::max(most, std::abs(int(one.row(y)[x] >> part & 255) - int(other.row(y)[x] >> part & 255)));
                    // The channel that differs most decides, out of red, green and blue; alpha is
                    // ignored. More than a quarter of the picture must differ this much.
                    differ += most > 48;
                }
            EXPECT_GT(differ, one.width() * one.height() / 4) << god.name;
        }
    EXPECT_GT(gods, 2);
}

static double skyOf(int battlefield) {  // how bright its upper third is
    // The number is padded to two digits, so 4 asks for zhanchang04.
    Picture field = draw(fmt::format("scene/zhanchang{:02}/layer03/layer03.jpg", battlefield));
    double light = 0;
    int rows = field.height() / 3;
    // Green stands for brightness, which gives a mean from 0 to 255.
    for (int y = 0; y < rows; y++)
        for (int x = 0; x < field.width(); x++) light += field.row(y)[x] >> 8 & 0xFF;
    return light / rows / field.width();
}

TEST(Art, TheTombsGuardsAreFoughtUnderground) {
    constexpr int Desert = 4, Tomb = 19;
    EXPECT_LT(skyOf(Tomb), skyOf(Desert) / 2);
}

TEST(Art, PartsOfAMapFitTogether) {
    // The second part starts 120 further right, at 420, so it must repeat the right half of the
    // first, whose columns are therefore read at x + 120.
    Picture whole = mapPart(300, 200, 240, 120, 0, 5), right = mapPart(420, 200, 120, 120, 0, 5);
    int most = 0;  // edges may round otherwise
    for (int y = 0; y < 120; y++)
        for (int x = 0; x < 120; x++)
            for (int part : {0, 8, 16})
                most = std::max(most, std::abs(int(whole.row(y)[x + 120] >> part & 255) - int(right.row(y)[x] >> part & 255)));
    EXPECT_LT(most, 12);
}

TEST(Art, TheTilesOfALargeGroundShowWhatTheWholeDoes) {
    for (auto [path, width, height] : {std::tuple("image/warland/map.png", 2400, 1500), {"image/across/plain.png", 1893, 1200}}) {
        Picture whole = art(path, width, height);
        int unlike = 0;
        for (int top = 0; top < height; top += 400)
            for (int left = 0; left < width; left += 400) {
                // The path carries the whole size and the tile's corner, as in
                // "image/warland/map.png@2400x1500+400+0". Tiles at the edge are smaller: at a
                // width of 1893 the last one starts at 1600 and is 293 wide.
                Picture tile = art(fmt::format("{}@{}x{}+{}+{}", path, width, height, left, top), std::min(400, width - left),
                                   std::min(400, height - top));
                for (int y = 0; y < tile.height(); y++) {
                    const uint32_t *own = tile.row(y), *wanted = whole.row(top + y) + left;
                    for (int x = 0; x < tile.width(); x++) unlike += std::abs(int(own[x] >> 8 & 255) - int(wanted[x] >> 8 & 255)) > 24;
                }
            }
        // The count runs over all tiles of the ground together.
        EXPECT_LT(unlike, 20) << path;  // edges may round otherwise
    }
}

TEST(Art, EffectsKnowTheirNames) {
    // A full path and a bare word must lead to the same effect.
    EXPECT_TRUE(same(effectArt("effect/vorl/buff/buff_zhongdu/buff_zhongdu.json", 2), effectArt("poison", 6)));  // frames repeat
    EXPECT_FALSE(same(effectArt("flame"), effectArt("flame", 1)));
    EXPECT_FALSE(same(effectArt("slash_red"), effectArt("slash_blue")));
    // Goes through every word the effects have, so one that is drawn empty or nearly so is
    // noticed.
    for (int i = 0; i < effectCount(); i++) EXPECT_GT(seen(effectArt(effectWord(i))), 1500) << effectWord(i);
}
