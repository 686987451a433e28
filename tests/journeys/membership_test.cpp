// The legion and its contests while something happens there: the clock, other members, and an end of his membership.
#include "base/Store.h"
#include "base/clock.h"
#include "client/player/qoSelf.h"
#include "client/ui/Scene.h"
#include "client/ui/named.h"
#include "engine/Controls.h"
#include "engine/Layout.h"
#include "features/battle/qoCombatSystem.h"
#include "features/legion/qoLegionHandler.h"
#include "features/legionwar/qoLegionWarHandler.h"
#include "rules/common/texts.h"
#include "server/legion/legionHall.h"
#include "server/legion/legionWar.h"
#include "support/Shaken.h"
#include <ctime>
#include <gtest/gtest.h>

using M = MSG_ID;

// Takes a member of a legion through the client's windows while the server's state changes under
// him: he is thrown out, loses his office, finds something used up by others, or an hour strikes.
// The fixture holds a second account, leader, and the id of the player's first legion, home. A
// test usually settles the membership with enlist(), opens windows by follow(), changes the server
// through transact() or a request of the leader, and reads the screen after pass(). lead(),
// enlist() and moveTo() already contain such a pass.
struct Membership : testing::Test, Shaken {
    // A control that doesn't exist counts as not seen, so a false result can't tell a hidden
    // control from a misspelt name.
    bool seen(std::string_view control) {
        auto found = findNode(frontWindow(), control);
        return found && found->shown();
    }
    // Times are in seconds, moveClock() takes milliseconds: a target 20 seconds ahead becomes
    // 20000. The pass comes on top, so a test goes on about three seconds after the time it named.
    void moveTo(double time) {
        moveClock(int64_t((time - serverTime()) * 1000));
        pass(3);
    }
    // Finds the next such hour on the server's local clock. The zone is added before the day is
    // cut off and taken away at the end. At 18:57 a call for 19:01 stays within the day; a call
    // for 18:57 sharp or earlier lands on tomorrow, as the comparison is strict.
    void waitUntil(int hour, int minute) {
        double local = serverTime() + serverZone(), day = std::floor(local / Day) * Day;
        double then = day + hour * Hour + minute * 60;
        moveTo((then > local ? then : then + Day) - serverZone());
    }
    // Looked up anew at each call, so it finds nothing once he is thrown out; the tests then go by
    // legionById(home).
    Legion legion() { return legionOf(player->id()); }
    void enlist() {  // another account leads it
        // The order counts: the leader is enrolled in whatever legion the player is in, so the
        // player has to have one first. Who is a member already is not enrolled twice.
        transact([&] {
            if (!legion()) enrol(legionById(home), player->id());
            if (!legionOf(leader->id())) enrol(legion(), leader->id());
            legion().data.set("LeaderId", leader->id());
            // Twenty days back, so that he doesn't stand there as one who has only just joined.
            memberOf(legion(), player->id()).set("JoinTm", serverTime() - 20 * Day);
        });
        pass(3);
        // A failure here leaves only enlist(); the test that called it runs on with the failure
        // recorded.
        ASSERT_TRUE(g_Self->hasLegion());
    }
    // Rewrites the leader's id and enrols nobody, so enlist() comes first. A later enlist() gives
    // the office back to the other account.
    void lead(Ref<Player> who) {
        transact([&] { legion().data.set("LeaderId", who->id()); });
        pass(3);
    }
    // What is stored is the date of the war's fight, so it holds for that war alone and is written
    // again when the calendar has gone on to the next.
    static void skipWarGuide() { qoGameCore::setConfigValue("legionWarGuide", SprintfYYYYMMDD(warBaseInfo()["FightStartTm"].num())); }
    // Goes as the leader's own request and not through transact(), so it needs him in office and
    // counts among the legion's kicks of the day.
    void throwOut() { leader->hear(M::WS_LegionManage_Kick_Req, {{"PlayerId", player->id()}}); }

    Ref<Player> leader = world.enter(1002, 1);
    // Taken while the player still has his first legion, and good for finding it after he has lost
    // it.
    const int home = legion().id();
};

TEST_F(Membership, WhoIsThrownOutLeavesAllOfIt) {
    for (auto* route : {"@legion", "@legion boss", "@legion boss fight", "@legion boss fight fight", "@legion hall",
                        "@legion donate targets/0/open", "@legion dispute", "btnLegionWar/button"}) {
        enlist();
        ASSERT_TRUE(follow(route)) << route;
        // Without this a route that opened nothing would pass the last check for free.
        EXPECT_NE(front(), "Main") << route;
        throwOut();
        pass(3);
        EXPECT_EQ(front(), "Main") << route;
        // Eight routes mean eight kicks within one day, so the count goes back to zero before the
        // next round.
        transact([&] { legionById(home).data["Today"].set("Kicks", 0); });
    }
}

TEST_F(Membership, WhoseMembershipEndsWhileTheLineIsDownHearsHow) {
    // What the client sends on its return must not be anything the server turns down.
    onRefusal = [](M request, int code) { ADD_FAILURE() << nameOf(request) << " " << code; };
    auto hears = [&](std::string_view words) {
        pass(0.5);
        auto* bubble = shownWindow("Bubble");
        return bubble && dynamic_cast<Label&>(*findNode(bubble, "text")).text == words && front() == "Main";
    };
    for (auto* route : {"@legion", "@legion hall", "@legion boss stages/0/rank"}) {
        enlist();
        ASSERT_TRUE(follow(route)) << route;
        cut();
        // The line is cut before the kick, so he can learn of it only after mend().
        throwOut();
        mend();
        EXPECT_TRUE(hears("你被踢出军团")) << route;
        pass(3);
    }
    enlist();
    ASSERT_TRUE(follow("@legion hall quit"));
    // This time he leaves of his own will and only the answer is lost. He must hear that he has
    // quit, not that he was thrown out.
    befall(M::WS_Legion_Quit_Req, LostAnswer);
    touch("yes");
    mend();
    EXPECT_TRUE(hears("退出军团成功"));
}

TEST_F(Membership, WhoIsThrownOutAtHisFormationFindsNoBossBehindIt) {
    enlist();
    ASSERT_TRUE(follow("@legion boss fight fight btnFormation"));
    throwOut();
    pass(3);
    // The formation may stay open without a legion; whether the boss's windows are gone from under
    // it shows only when it is closed.
    ASSERT_EQ(front(), "Formation");
    touch("close");
    pass(1);
    EXPECT_EQ(front(), "Main");
}

TEST_F(Membership, WhatAMemberWasAskedGoesWithHim) {
    skipWarGuide();
    for (auto* route : {"@legion hall rename", "@legion hall members/3/info btnManage kick", "@legion donate targets/0/open gold",
                        "btnLegionWar/button rest", "@forking add"}) {
        enlist();
        lead(player);
        transact([&] { legion().data["Today"].set("Donations", 999); });  // one more would be in vain
        pass(3);
        ASSERT_TRUE(follow(route)) << route;
        EXPECT_TRUE(shownWindow("MessageBox") || shownWindow("ChangeName")) << route;
        // The office goes back before the kick, since throwOut() asks in the leader's name.
        lead(leader);
        throwOut();
        pass(3);
        EXPECT_EQ(front(), "Main") << route;
        transact([&] { legionById(home).data["Today"].set("Kicks", 0); });
        findCity();
    }
}

TEST_F(Membership, TheHallLeftOpenCountsWhatOthersDonate) {
    enlist();
    transact([&] { playerOf(leader->id())->gain({ECommonAwardType::Gold, 0, 1'000'000}); });
    ASSERT_TRUE(follow("@legion hall"));
    int before = std::stoi(text("members/0/donate"));  // the leader's
    // The player taps nothing meanwhile, so the number in his open hall can rise only by what
    // reaches him from outside.
    leader->hear(M::WS_Legion_Donate_Req, {{"LegionTechId", ELegionTechType::Legion}, {"Type", ECommonAwardType::Gold}});
    pass(4);
    EXPECT_GT(std::stoi(text("members/0/donate")), before);
}

TEST_F(Membership, WhatAFighterWasAskedGoesWithTheWar) {
    skipWarGuide();
    ASSERT_TRUE(follow("btnLegionWar/button rest right cancelRest breakOff"));
    ASSERT_EQ(front(), "MessageBox");
    // A score at the winning maximum ends the war before its time, and the question he was asked
    // must not outlive it.
    transact([] { warNow().data["Sides"][RedForce].set("Score", warSettings()["winForceScoreMax"]); });
    moveTo(serverTime() + 20);
    pass(10);
    EXPECT_EQ(front(), "LegionWarResult");
}

TEST_F(Membership, WhoSleepsOverAWindowOfTheWarFindsTheNextThoughTheLineIsLost) {
    skipWarGuide();
    transact([] { moveClock(int64_t((warCalendar().nextSignUp() + 60 - serverTime()) * 1000)); });
    pass(3);
    ASSERT_TRUE(follow("btnLegionWar/button"));
    // Each row begins in the window where the one before it ended. The first shows that the end of
    // signing up alone changes nothing in front; the last needs ApplyStartTm to be that of the
    // next war by then.
    for (auto [seen, until, next] :
         {std::tuple("LegionWarJoin", "ApplyEndTm", "LegionWarJoin"),
          {"LegionWarJoin", "FightStartTm", "LegionWarForce"},
          {"LegionWarForce", "FightEndTm", "LegionWarResult"},
          {"LegionWarResult", "ApplyStartTm", "LegionWarJoin"}}) {
        ASSERT_EQ(front(), seen);
        // A minute beyond the boundary, reckoned before the line is cut: with 3600 seconds to go
        // the wait is 3660.
        double wait = warBaseInfo()[until].real() + 60 - serverTime();
        cut();
        moveClock(int64_t(wait * 1000));
        pass(2);  // he is awake before the line is
        mend();
        pass(5);
        skipWarGuide();
        EXPECT_EQ(front(), next);
    }
}

TEST_F(Membership, WhoIsAdmittedLeavesTheSearchWithAllOverIt) {
    enlist();
    throwOut();
    pass(3);
    ASSERT_TRUE(follow("@legion tab2 pickBadge"));
    transact([&] { enrol(legionById(home), player->id()); });
    pass(3);
    ASSERT_EQ(front(), "LegionScene");
    // One touch has to lead to the city. Were the search or the badges still underneath, they
    // would come to the front instead.
    touch("close");
    EXPECT_EQ(front(), "Main");
}

TEST_F(Membership, WhoIsAdmittedWhileHeIsElsewhereIsLeftThere) {
    enlist();
    throwOut();
    pass(3);
    ASSERT_TRUE(follow("@legion money3"));
    ASSERT_EQ(front(), "Vip");
    transact([&] { enrol(legionById(home), player->id()); });
    pass(3);
    EXPECT_EQ(front(), "Vip");
    // His admission neither drew him away from here nor left the search for a legion waiting
    // below.
    touch("close");
    EXPECT_EQ(front(), "Main");
}

TEST_F(Membership, AMatchThatWasMadeIsFoughtBeforeHeGoes) {
    enlist();
    ASSERT_TRUE(follow("@legion dispute fight"));
    // Waits up to ten seconds in steps of a half, until the latest request is the start of the
    // fight. The kick then falls between start and result, and the result must still be sent.
    for (int i = 0; i < 20 && !asked.empty() && asked.back() != M::WS_LegionDispute_FightStart_Req; i++) pass(0.5);
    throwOut();
    pass(12);
    EXPECT_TRUE(std::ranges::count(asked, M::WS_LegionDispute_FightResult_Req));
    EXPECT_TRUE(findCity());
    EXPECT_FALSE(g_Self->hasLegion());
}

TEST_F(Membership, WhoLosesHisOfficeLosesItsWindows) {
    enlist();
    for (auto* route : {"@legion changeBadge", "@legion notice"}) {
        lead(player);
        ASSERT_TRUE(follow(route)) << route;
        EXPECT_NE(front(), "LegionScene");
        lead(leader);
        // He remains a member, so only the windows of the office close and the legion's own scene
        // stays.
        EXPECT_EQ(front(), "LegionScene") << route;
        findCity();
    }
}

TEST_F(Membership, ADinnerBeginsBeforeTheEyesOfWhoWaits) {
    waitUntil(18, 57);
    ASSERT_TRUE(follow("@legion party"));
    EXPECT_TRUE(seen("awaited"));
    // The window opened before seven is not touched again; it has to turn from waiting to open by
    // itself.
    waitUntil(19, 1);
    EXPECT_TRUE(seen("open"));
    EXPECT_FALSE(seen("awaited"));
}

TEST_F(Membership, TheBossesWindowFollowsTheDay) {
    transact([&] { playerOf(player->id())->today("Legion").set("BossFights", 3); });
    pass(3);
    ASSERT_TRUE(follow("@legion boss"));
    EXPECT_EQ(text("left"), "0/3");
    turnDay();
    pass(3);
    EXPECT_EQ(text("left"), "3/3");
    ASSERT_TRUE(touch("fight"));
    ASSERT_EQ(front(), "LegionBossHalo");
    // With all of them slain it doesn't matter which boss he had chosen.
    transact([&] {
        for (Value boss : legion().data["Bosses"]) boss.set("LeftHp", 0);
    });
    pass(3);
    EXPECT_EQ(front(), "LegionBoss");  // nobody pays for a fight that can't be any more
}

TEST_F(Membership, NothingIsSoldOrAskedWhenTheBossesBeginToRest) {
    for (auto& [route, left] : {std::pair("@legion boss fight", "LegionBoss"), {"@legion boss fight fight", "Embattle"}}) {
        // The days are then turned until tomorrow is one of rest, so that the single turnDay()
        // below crosses into it.
        waitUntil(20, 0);
        while (!legionBossesRest(serverDay() + 1)) turnDay();
        pass(3);
        ASSERT_TRUE(follow(route));
        turnDay();
        pass(3);
        EXPECT_EQ(front(), left);
        // On a day of rest the touch below must be held back by the client, before the server has
        // anything to refuse.
        onRefusal = [](M request, int code) { ADD_FAILURE() << nameOf(request) << " " << code; };
        if (front() == "Embattle") touch("btnFight");
        findCity();
    }
}

TEST_F(Membership, ABossBeginsAsTheOthersHaveLeftHim) {
    ASSERT_TRUE(follow("@legion boss fight fight"));
    // Others nearly finish the boss while he is still at his formation. The fight must begin from
    // this value and not from the one he saw on opening the window; the small hit at the end tells
    // which it was.
    transact([&] { legion().data["Bosses"].find("BossId", kLegionHandler->fightBossInfo["BossId"]).set("LeftHp", 0.01); });
    pass(15);
    ASSERT_TRUE(touch("btnFight"));
    pass(10);
    ASSERT_EQ(front(), "LegionBossBalance");
    EXPECT_LT(kLegionHandler->legionbossHit, 100'000);  // of millions
}

TEST_F(Membership, WhoArraysHisMenForABossReadsThatOthersWereQuicker) {
    onRefusal = [](M request, int code) { ADD_FAILURE() << nameOf(request) << " " << code; };
    ASSERT_TRUE(follow("@legion boss fight fight"));
    transact([&] { legion().data["Bosses"].find("BossId", kLegionHandler->fightBossInfo["BossId"]).set("LeftHp", 0); });
    pass(3);
    ASSERT_EQ(front(), "Embattle");
    EXPECT_EQ(findNode(frontWindow(), "btnFight")->grey, Node::Yes);
    // The grey button still takes the touch, and answers with the reason instead of a request that
    // would be refused.
    touch("btnFight");
    EXPECT_EQ(dynamic_cast<Label&>(*findNode(shownWindow("Bubble"), "text")).text, "BOSS已经被击杀");
}

// A touch still tells why.
TEST_F(Membership, WhatIsUsedUpLooksSo) {
    // Each row has a way, the control that must turn grey there, and the change on the server that
    // uses it up. The functions are plain pointers, so a lambda here can't capture and gets the
    // player and his legion as arguments.
    static constexpr struct {
        const char *route, *control;
        void (*useUp)(Player& own, Legion legion);
    } cases[] = {
        {"@legion cat", "start", [](Player& own, Legion) { own.today("Legion").set("Games", 99); }},
        {"@legion donate targets/0/open", "gold", [](Player& own, Legion) { own.today("Legion").set("Donations", 4); }},
        {"@legion red", "kinds/0/send", [](Player& own, Legion) { own.today("Legion").set("Sent", 5); }},
        {"@legion party", "shares", [](Player&, Legion legion) { legion.data["Dinner"].set("LeftTili", 0); }},
        {"@legion dispute", "fight", [](Player& own, Legion) { own.today("LegionDispute").set("Fights", 5); }},
        {"@forking", "fight", [](Player& own, Legion) { own.today("ForKing").set("Fights", 5); }},
        {"@forking", "add", [](Player& own, Legion) { own.today("ForKing").set("Bought", 5); }},
        {"@legion hall members/3/info btnManage adviser", "sure",
         [](Player&, Legion legion) {
             // Two others now hold the office, so the member whose window is open finds no place
             // left.
             legion.data.set("Adviser", Value::list({legion.members()[1], legion.members()[2]}));
         }},
        {"@legion hall tab2", "applicants/0/yes",
         [](Player&, Legion legion) {
             // The last of the people applies, then the legion is filled from the first one
             // upwards with whoever has none. The applicant stays on the list while there is no
             // room to say yes to him.
             legion.data["Applicants"].add(firstPerson + people - 1);
             for (int id = firstPerson; hasRoom(legion); id++)
                 if (!legionOf(id)) enrol(legion, id);
         }},
    };
    waitUntil(20, 0);
    auto isGrey = [](const char* control) { return findNode(frontWindow(), control)->grey == Node::Yes; };
    for (auto& one : cases) {
        ASSERT_TRUE(follow(one.route)) << one.route;
        transact([&] { one.useUp(*playerOf(player->id()), legion()); });
        pass(3);
        EXPECT_TRUE(isGrey(one.control)) << one.route << " " << one.control;
        findCity();
    }
}

TEST_F(Membership, WhoIsManagedMayLeave) {
    ASSERT_TRUE(follow("@legion hall members/3/info btnManage"));
    // Row 3 of the client's list is the man whose windows are open. Once he is struck from the
    // server's list they must close, down to the list of members.
    int gone = kLegionHandler->legionMemberDetail["MemberList"][3]["PlayerBaseInfo"]["PlayerId"].num();
    transact([&] { removeIf(legion().data["Members"], [&](const Value& member) { return member["Id"].num() == gone; }); });
    pass(3);
    EXPECT_EQ(front(), "LegionMember");
}

TEST_F(Membership, AnotherOfficersSignUpShowsAtOnce) {
    enlist();
    transact([&] {
        War war = warNow();
        double later = war.nextSignUp() + 60 - serverTime();
        moveClock(int64_t(later * 1000));
    });
    pass(3);
    ASSERT_TRUE(follow("btnLegionWar/button"));
    ASSERT_EQ(front(), "LegionWarJoin");
    leader->hear(M::WS_LegionWar_Apply_Req, {{"ForceId", RedForce}});
    pass(4);
    EXPECT_TRUE(seen("redApplied"));
    bool listed = false;
    // The legion may stand in any row, so all are compared by name.
    for (int row = 0; row < see<Rows>("redLegions").count(); row++)
        listed |= text("redLegions/" + std::to_string(row) + "/name") == legion().name();
    EXPECT_TRUE(listed);
}

TEST_F(Membership, TheThroneIsSettledAndRunForAnewBeforeHisEyes) {
    ASSERT_TRUE(follow("@forking"));
    double end = g_GameData["CrossServerForKingBaseInfo"]["FightEndTm"].real();
    // The zone is added beforehand, so gmtime() yields the server's local time: weekday 6, a
    // Saturday, at 22 o'clock.
    std::time_t local = std::time_t(end) + serverZone();
    EXPECT_EQ(std::gmtime(&local)->tm_wday, 6);
    EXPECT_EQ(std::gmtime(&local)->tm_hour, 22);
    EXPECT_TRUE(seen("race"));
    moveTo(end + 10);
    // With the pass in moveTo() 13 seconds of the minute of settling are gone, so about 47 are
    // left; only the tens are compared.
    EXPECT_TRUE(text("clock").starts_with("结算时间:00:00:4")) << text("clock");
    moveTo(end + 62);
    EXPECT_TRUE(seen("winner"));
    // 65 seconds after the end, 600 - 65 = 535 remain until the next race, which reads 00:08:55.
    EXPECT_TRUE(text("opening").starts_with("00:08:5")) << text("opening");
    moveTo(end + 10 * 60 + 5);
    EXPECT_TRUE(seen("race"));
    // The leading zero keeps std::stoi from throwing on a blank label.
    EXPECT_LT(std::stoi("0" + text("selfDistance")), 50);
    EXPECT_EQ(differences(), "");
}

TEST_F(Membership, TheWayToTheThroneIsOpenWhileItIsRunFor) {
    ASSERT_TRUE(follow("@legion dispute"));
    EXPECT_TRUE(seen("forKing"));
    moveTo(g_GameData["CrossServerForKingBaseInfo"]["FightEndTm"].real() + 5);
    EXPECT_EQ(front(), "LegionDispute");
    EXPECT_FALSE(seen("forKing"));
}

TEST_F(Membership, TheMapAndAnAudienceLeftOpenTellWhoHasWonTheThroneSince) {
    for (auto [way, label] : {std::pair("", "node1/lbString"), {"node1/btn", "title"}}) {
        transact([] { shared("LegionDispute").set("Winner", {{"ServerId", 5}}); });
        ASSERT_TRUE(follow("@world"));
        if (front() != "World") touch("close");  // what his lands have yielded since
        // A way without characters touches nothing, and the label is then read on the map itself.
        ASSERT_TRUE(!*way || touch(way));
        EXPECT_TRUE(text(label).starts_with("S5")) << text(label);
        moveTo(g_GameData["CrossServerForKingBaseInfo"]["FightEndTm"].real() + 70);
        // Asked of the server directly, past the client, so that the label is measured against the
        // truth.
        Value winner = Value::parse(player->hear(M::WS_ForKing_WinResult_Req, Value::record()).at(0))["Msg"]["RetData"]["ServerId"];
        // Were the new winner server 5 again, a label that never changed would pass.
        ASSERT_NE(winner.num(), 5);
        EXPECT_TRUE(text(label).starts_with("S" + winner.text())) << text(label);
        findCity();
        moveTo(serverTime() + Hour);  // until then nobody is received
    }
}
