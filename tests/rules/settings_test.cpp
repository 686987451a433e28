#include "rules/common/settings.h"
#include <gtest/gtest.h>

TEST(Settings, HoldHostsAndKeys) {
    for (const char* host : {"desktop", "android", "ios", "account", "accountIos"}) EXPECT_NE(settings()["hosts"][host].text(), "") << host;
    for (const char* key : {"appSecret", "address", "report", "fight"}) EXPECT_EQ(settings()["keys"][key].text().size(), 32u) << key;
    EXPECT_EQ(settings()["keys"]["order"].text().size(), 11u);
}
