#include "client/core/events.h"
#include "rules/protocol/MSG_ID.h"
#include <gtest/gtest.h>

TEST(Catalogue, MessagesAndEventsKnowTheirNames) {
    EXPECT_EQ(nameOf(answerTo(MSG_ID::WS_Hero_Upgrade_Req)), "WS_Hero_Upgrade_Ack");
    EXPECT_EQ(nameOf(MSG_ID(int64_t(MSG_ID::WS_Hero_Upgrade_Req) + (int64_t(1) << 32))), "unknown");
    EXPECT_EQ(nameOf(Event_Update_Arena), "Event_Update_Arena");
}
