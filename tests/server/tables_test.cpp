// A table without the row that a feature relies on ends no server and keeps nobody out.
#include "base/clock.h"
#include "server/legion/legions.h"
#include "server/modes/campaign.h"
#include "support/tables.h"
#include <algorithm>

using M = MSG_ID;

static constexpr const char* emptied[] = {"vipShop.tsv", "office.tsv", "godBase.tsv",    "mapPoint.tsv", "danGrading.tsv",
                                          "ladder.tsv",  "fvAttr.tsv", "friendBoss.tsv", "mineNode.tsv"};

namespace {
struct Poor : Served {
    void TestBody() override {}
    void play() {
        ask(M::WS_Login_GameComplete_Req);
        player->data["BaseInfo"].set("RoleName", "赵子龙");
        player->data["BaseInfo"].set("Level", 80);
        conquer(*player, 80001, ELevelType::Normal);
        ask(M::WS_Login_Game_Req);
        leadBestLegion(*player);
        Value vip = ask(M::WS_SyncData_GameInfo_Req)["VipInfo"];
        EXPECT_EQ(vip["MonthCard"]["AwardList"][0]["Count"].num(), 0);
        ask(M::WS_LegionDispute_FightStart_Req);
        for (auto request : {M::WS_LegionWar_MapInfo_Req, M::WS_CrossServer_MatchFightStart_Req})
            EXPECT_EQ(refused(request), EErrorCode::NotOpen) << nameOf(request);
        for (auto& [request, answer] : Answer::all()) send(request);
        for (int hour = 0; hour < 6; hour++) {  // and the world goes on
            moveClock(3'600'000);
            send(M::WS_Login_GameComplete_Req);
        }
    }
};
}

TEST(Tables, WithoutRowsEndNoServer) {
    std::string log = playWith(
        [](const std::string& table, const std::string& name) { return std::ranges::count(emptied, name) ? headingOf(table) : table; },
        [] { Poor().play(); });
    for (std::string name : emptied) {
        std::string told = name.substr(0, name.find('.')) + ": it lacks";
        EXPECT_EQ(log.find(told), log.rfind(told)) << name;
        EXPECT_NE(log.find(told), log.npos) << name;
    }
}
