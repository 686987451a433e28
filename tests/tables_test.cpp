/*
 * Checks that border 4 gives its own image, text and colour, while 0 and 99 both come out under
 * the name of the common one.
 */
#include "core/colors.h"
#include "player/qoHeadBorderTable.h"
#include <gtest/gtest.h>

TEST(HeadBorders, FallBackOnTheCommonOne) {
    EXPECT_EQ(qoHeadBorderTable.begin()->borderId, 3);
    auto known = qoHeadBorderTable.getHeadBorderPath(4);
    EXPECT_EQ(known.image, "image/icon/headborder/4.png");
    EXPECT_EQ(known.desc, "充值任意金额激活头像框");
    EXPECT_EQ(known.color, qoColor::getItemColor(4));
    EXPECT_EQ(known.active, 0);
    for (int border : {0, 99}) EXPECT_EQ(qoHeadBorderTable.getHeadBorderPath(border).name, "默认头像框");
}
