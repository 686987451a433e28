/*
 * Checks that a known error code reads as its message and an unknown one as its decimal number,
 * and that enums pass through Value as numbers.
 */
#include "core/errors.h"
#include "engine/Value.h"
#include <gtest/gtest.h>

TEST(Errors, ReadInWordsOrAsTheirNumber) {
    EXPECT_EQ(errorText(EErrorCode::UserKicked), "你已被踢线！");
    EXPECT_EQ(errorText(3915), "升级消耗碎片必须为已达最大星级神将碎片");
    EXPECT_EQ(errorText(9999), "9999");
}

TEST(Enums, TakeAndGiveTheNumbersOfServers) {
    EExchangeType type = Value::parse(R"({"Type":3})")["Type"].num();
    EXPECT_TRUE(type == EExchangeType::Tili);
    EXPECT_EQ(Value({{"ExchangeType", type}}).json(), R"({"ExchangeType":3})");
}
