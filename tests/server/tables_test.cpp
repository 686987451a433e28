// A table without the row that a feature relies on, or with numbers that nobody has reckoned with, ends no server and keeps nobody out.
#include "base/clock.h"
#include "server/host/Guest.h"
#include "server/legion/legions.h"
#include "server/modes/campaign.h"
#include "server/modes/worldmap.h"
#include "support/tables.h"
#include <algorithm>
#include <unistd.h>

using M = MSG_ID;

// Plays a server twice on altered tables to see that it lives on and still answers. playWith takes
// one function that may rewrite a table by its name and another that plays, and hands back the
// log. The first test cuts the tables named here down to their headings, lets Poor send all the
// registered requests and looks for one complaint per table. The second puts odd numbers into some
// tables through filledOtherwise and sends a guest through logins and several modes.
static constexpr const char* emptied[] = {"vipShop.tsv", "office.tsv", "godBase.tsv",    "mapPoint.tsv", "danGrading.tsv",
                                          "ladder.tsv",  "fvAttr.tsv", "friendBoss.tsv", "mineNode.tsv"};

namespace {
// The empty TestBody is needed because gtest leaves it abstract; with it a fixture can be built by
// hand inside playWith.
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
        // The registered requests go out without any fields, so the handlers meet missing rows and
        // missing input together.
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
        // Both searches agree when the complaint stands there once, but also when it is missing
        // and both give npos, hence the second check.
        EXPECT_EQ(log.find(told), log.rfind(told)) << name;
        EXPECT_NE(log.find(told), log.npos) << name;
    }
}

static std::string filledOtherwise(const std::string& table, const std::string& name) {
    if (name == "tech.tsv") return withCells(table, 9, 9, "99");
    if (name == "fateHero.tsv") return withCells(table, 7, 7, "-1");
    if (name == "office.tsv") return withCells(table, 7, 7, "99");
    if (name == "friendBoss.tsv") return withCells(table, 8, 8, "-1");
    if (name == "hero.tsv") return withCells(table, 15, 15, "2000000000");
    Value settings = name.ends_with(".json") ? Value::parse(table) : Value();
    if (name == "kingRoadBase.json") settings.remove("levelExp");
    else if (name == "worldBase.json") {
        settings["res"].remove("tauntList");
        // This reaches settings only because a Value taken from a list still refers to the record
        // in that list.
        for (Value find : settings["special"]["list"]) find.set("weight", 0);
    } else return table;
    return settings.json();
}

TEST(Tables, FilledOtherwiseEndNoServerAndKeepNobodyOut) {
    playWith(filledOtherwise, [] {
        struct Seasoned : Served {
            void TestBody() override {}
        } served;
        alarm(100);  // nothing takes for ever
        served.player = served.world.enter(guest().account, 1);
        served.ask(M::WS_Login_Game_Req);
        served.ask(M::WS_Login_GameComplete_Req);
        served.ask(M::WS_KingRoad_GetBaseInfo_Req);
        served.ask(M::WS_CrossServer_CombatPlayerList_Req);
        // Walks over a parsed copy, so that a request that changes SpecialList cannot disturb the
        // loop.
        for (Value node : Value::parse(realmOf(*served.player)["SpecialList"].json()))
            EXPECT_EQ(served.refused(M::WS_WorldSpe_Open_Req, {{"NodeId", node}}), EErrorCode::NotEnoughCount) << node.json();
        // An empty list would pass the loop above without a single request.
        EXPECT_GT(realmOf(*served.player)["SpecialList"].size(), 0);
    });
}
