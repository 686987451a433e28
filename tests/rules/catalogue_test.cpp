#include "client/core/events.h"
#include "rules/protocol/MSG_ID.h"
#include <gtest/gtest.h>

TEST(Catalogue, RequestsAreEvenAndWhatTheServerSendsIsOdd) {
    for (int id = 0; id < 1 << 16; id++)
        if (auto name = nameOf(MSG_ID(id)); name != "unknown") EXPECT_EQ(name.ends_with("_Req"), id % 2 == 0) << name;
    EXPECT_EQ(nameOf(MSG_ID(int(MSG_ID::WS_Hero_Upgrade_Req) + 1)), "WS_Hero_Upgrade_Ack");
    EXPECT_EQ(nameOf(Event_Update_Arena), "Event_Update_Arena");
}
