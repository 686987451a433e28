// Answers that leave a field out. Our own server never does; another one may, most of all for what is empty.
#include "client/ui/named.h"
#include "features/friends/friends.h"
#include "features/friends/qoFriendHandler.h"
#include "features/legion/qoLegionHandler.h"
#include "features/mail/msg_Mail.h"
#include "rules/common/enums.h"
#include "support/game.h"

namespace {
// Gives the client a value for each field that the cases below leave out. A field that was empty
// from the start would pass for one that the answer had removed.
struct SparseAnswers : Game {
    void holdEverything() {
        g_GameData = Value::parse(R"({"OfficeBaseInfo":{"OfficeId":1002}, "CrossServerBaseInfo":{"Worship":1}, "GuideBook":[{"FuncType":1}],
            "CDInfo":{"ChangeName":1}, "LegionInfo":{"LegionId":3}})");
        kLegionHandler->legionDetail = Value::parse(R"({"LegionBaseInfo":{"Level":2}, "BossInfoList":[{"BossId":1}], "LegionBless":[{}]})");
        kFriendHandler->frienddata = Value::parse(R"({"FriendsList":[{"PlayerBaseInfo":{"PlayerId":7}, "ActionList":[{}]}]})");
    }
};
}

// Each case sends an answer without the field and then looks where the client keeps it. Gone means
// that leaving it out counts as empty, Kept that the old value stands.
TEST_F(SparseAnswers, WhatTheyLackIsKeptOrGoneByItsOwnRule) {
    enum Fate { Kept, Gone };
    // The holders are functions, so each look fetches the record anew. An answer may put another
    // record in its place, and a Value taken beforehand would still show the old one.
    auto own = [] { return g_GameData; };
    auto legion = [] { return kLegionHandler->legionDetail; };
    auto aFriend = [] { return kFriendHandler->getFriendInfoById(7); };
    const struct {
        MSG_ID answer;
        Value (*holder)();
        const char* field;
        Fate fate;
        const char* data = "{}";
    } cases[] = {
        {MSG_ID::WS_LegionBoss_GetInfo_Ack, legion, "BossInfoList", Gone},
        {MSG_ID::WS_Legion_IconChange_Ack, legion, "LegionBaseInfo", Gone},
        {MSG_ID::WS_LegionGame_GetBless_Ack, legion, "LegionBless", Kept},
        {MSG_ID::WS_LegionGame_Welfare_Ack, own, "LegionInfo", Kept},
        {MSG_ID::WS_CrossServer_GetData_Ack, own, "OfficeBaseInfo", Gone},
        {MSG_ID::WS_CrossServer_GetData_Ack, own, "CrossServerBaseInfo", Gone},
        {MSG_ID::WS_Office_GetAward_Ack, own, "OfficeBaseInfo", Gone},
        {MSG_ID::WS_GuideBook_Award_Ack, own, "GuideBook", Gone},
        {MSG_ID::WS_Friends_GiveTili_Ack, aFriend, "ActionList", Gone, R"({"FriendsDetail":{"PlayerBaseInfo":{"PlayerId":7}}})"},
        {MSG_ID::WS_Chat_Send_Ack, [] { return g_GameData["CDInfo"]; }, "ChangeName", Kept, R"({"CDInfo":{"ChatWorldCD":5}})"},
    };
    for (auto& one : cases) {
        SCOPED_TRACE(std::string(one.field) + " after " + std::to_string(int(one.answer)));
        holdEverything();
        ASSERT_TRUE(one.holder()[one.field]);
        answer(one.answer, Value::parse(one.data));
        // The record around the field must survive. If it went too, the field would be missing for
        // the wrong reason.
        EXPECT_TRUE(one.holder());
        EXPECT_EQ(bool(one.holder()[one.field]), one.fate == Kept);
    }
}

TEST_F(SparseAnswers, WhatAnEarlierOneHadChangedIsNotBroughtBack) {
    auto goldAndLevel = [](int gold, int level) {
        return Value{{"Wealth", {{"Gold", gold}}},
                     {"DataChange", {{"Hero", {{"Update", Value::list({{{"HeroBaseInfo", {{"TemplateId", 1001}, {"Level", level}}}}})}}}}}};
    };
    g_GameData.set("HeroList", Value::list({{{"HeroBaseInfo", {{"TemplateId", 1001}}}}}));
    answer(MSG_ID::WS_Legion_GetData_Ack, goldAndLevel(5, 2));
    answer(MSG_ID::WS_Hero_Upgrade_Ack, goldAndLevel(3, 4));
    // Has the id of the first answer but carries neither wealth nor heroes. If the client still
    // held that answer's data and applied it again, gold would go from 3 back to 5 and the hero
    // from level 4 to 2.
    answer(MSG_ID::WS_Legion_GetData_Ack, {{"LegionBaseInfo", {{"Level", 2}}}});
    EXPECT_EQ(g_GameData["Wealth"]["Gold"].num(), 3);
    EXPECT_EQ(g_GameData["HeroList"][0]["HeroBaseInfo"]["Level"].num(), 4);
}

TEST_F(SparseAnswers, ARankingOfNobodyOpensEmpty) {
    // An empty value is no ranking and opens nothing, while an empty record is a ranking without
    // players and opens the window.
    answer(MSG_ID::WS_ForKing_PlayerRankList_Ack, {});
    EXPECT_FALSE(shownWindow("LegionDisputeRank"));
    answer(MSG_ID::WS_ForKing_PlayerRankList_Ack, Value::record());
    EXPECT_TRUE(shownWindow("LegionDisputeRank"));
}

TEST_F(SparseAnswers, ALettersHeroAppearsThoughTheEmptiedLetterNoLongerNamesHim) {
    Value hero = {{"Type", ECommonAwardType::Hero}, {"Id", 1001}, {"Count", 1}};
    answer(MSG_ID::WS_Mail_GetList_Ack, {{"MailList", Value::list({Value{{"MailId", 4}, {"AwardList", Value::list({hero})}}})}});
    // The hero is named in the list's letter alone; the answer brings the letter back without its
    // awards. He has to be remembered from before the answer replaces it.
    WS_Mail_GetAward_Req(4);
    answer(MSG_ID::WS_Mail_GetAward_Ack, {{"MailDetail", {{"MailId", 4}, {"AwardState", 1}}}});
    EXPECT_TRUE(shownWindow("PubGetHero"));
}

TEST_F(SparseAnswers, WhoeverHasNoLegionShowsNoneThoughANumberStandsForIt) {
    // A name is text. The number 0 and an empty value both stand for no legion, so the label must
    // hide instead of printing them.
    for (const Value& legion : {Value("桃园义盟"), Value(0), Value()}) {
        showFriendRecommend({{"PlayerId", 7}, {"RoleName", "曹孟德"}, {"FV", 900}});
        answer(MSG_ID::WS_Player_Formation_Ack, {{"PlayerTipsInfo", {{"PlayerId", 7}, {"LegionName", legion}}}});
        pass(0.1);
        EXPECT_EQ(see<Node>("member").visible, legion.isText()) << legion.json();
    }
}
