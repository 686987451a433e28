/*
 * Checks that pictures and effects can be had from a name alone. same compares two pictures byte
 * by byte and seen counts visible pixels, so the tests can tell alike from different and drawn
 * from blank without knowing how a picture should look. The limits of 200 and 1500 pixels only
 * rule out results that are nearly empty.
 */
#include <gtest/gtest.h>
#include "engine/stock.h"
#include "stock/effects.h"
#include <cairo.h>
#include <cstring>

// Sizes are compared first, so memcmp reads the same length from both; it takes the rows to lie
// one after another, four bytes a pixel.
static bool same(const Picture& a, const Picture& b) {
    return a.width() == b.width() && a.height() == b.height() && !std::memcmp(a.row(0), b.row(0), size_t(a.width()) * a.height() * 4);
}

static int seen(const Picture& p) {                  // pixels that can be seen
    int count = 0;
    // The shift keeps the top four bits, so very faint pixels don't count: 0x0FFFFFFF gives 0,
    // 0x10000000 gives 1.
    for (int y = 0; y < p.height(); y++)
        for (int x = 0; x < p.width(); x++) count += p.row(y)[x] >> 28 > 0;
    return count;
}

TEST(Art, APathAloneGivesThePicture) {
    // Unknown, empty and absurdly sized names have to give a picture too.
    for (auto path : {"image/common/btn140x80_red.png", "ui/image/icon/item/item_gold.png", "image/nowhere/nobody_knows_this.png", "", "....", "image/a_999999999999x9.png"}) {
        Picture first = stock.picture(path, 0, 0);
        EXPECT_GT(seen(first), 200) << path;
        EXPECT_TRUE(same(first, stock.picture(path, 0, 0))) << path;
    }
    EXPECT_FALSE(same(stock.picture("image/icon/item/item_gold.png", 0, 0), stock.picture("image/icon/item/item_food.png", 0, 0)));
}

TEST(Art, SizesComeFromTheNameOrTheCaller) {
    EXPECT_EQ(stock.picture("image/progress/progress260x30_1.png", 0, 0).width(), 260);
    EXPECT_EQ(stock.picture("image/common/panel.png", 620, 480).height(), 480);
}

TEST(Art, EffectsKnowTheirNames) {
    EXPECT_TRUE(same(effectArt("effect/vorl/buff/buff_zhongdu/buff_zhongdu.json", 2), effectArt("poison", 6)));      // frames repeat
    EXPECT_FALSE(same(effectArt("flame"), effectArt("flame", 1)));
    EXPECT_FALSE(same(effectArt("slash_red"), effectArt("slash_blue")));
    for (int i = 0; i < effectCount(); i++) EXPECT_GT(seen(effectArt(effectWord(i))), 1500) << effectWord(i);
}
