// The legion: joining and running one, its games and its bosses, by taps; and what the server refuses.
#include "client/online/messages.h"
#include "client/player/qoRedPointHandler.h"
#include "client/ui/bubble.h"
#include "client/ui/named.h"
#include "engine/Audio.h"
#include "engine/EditBox.h"
#include "features/chat/Broadcast.h"
#include "features/chat/qoChatHandler.h"
#include "features/city/qoLinkHelper.h"
#include "features/friends/qoFriendHandler.h"
#include "features/legion/legion.h"
#include "features/legion/msg_Legion.h"
#include "features/legion/qoLegionHandler.h"
#include "features/legion/qoLegionHelp.h"
#include "rules/protocol/signature.h"
#include "server/heroes/boxes.h"
#include "server/legion/legionHall.h"
#include "server/people/battles.h"
#include "support/fought.h"
#include "support/hunters.h"
#include <tuple>

using Type = ECommonAwardType;
using Tech = ELegionTechType;

// Moves the clock to the next such hour of the server's own time; the days of the week count from Sunday, 0.
static void waitUntil(int hour, int weekday = -1) {
    // Seconds are shifted by the server's zone before the division, so the hour and the day turn
    // with local time. Day 0 of the epoch was a Thursday, hence the 4: (0 + 4) % 7 gives 4,
    // counted from Sunday as 0.
    auto hours = [] { return (int64_t(serverTime()) + serverZone()) / Hour; };
    // At least one hour always passes, because the step comes before the test. Called at 12:20,
    // waitUntil(12) therefore ends at 12:20 of the next day, and loops over it count whole days.
    // The minutes within the hour stay as they were.
    do moveClock(Hour * 1000);
    while (hours() % 24 != hour || (weekday >= 0 && (hours() / 24 + 4) % 7 != weekday));
}

// Makes a fresh player fit for everything below. Several refusals rest on these numbers: VIP 4
// falls short of the VIP 8 that the third level of a blessing and the dearer envelope ask for, and
// level 60 lies above the 48 of the disputes.
static void comeOfAge(Player& player, const char* name = "玄德") {
    // The Value is a handle on the player's own record, so what is set on it is set in
    // player.data. The tests use this throughout to reach into the server's state.
    Value base = player.data["BaseInfo"];
    base.set("RoleName", name);
    base.set("Level", 60);
    base.set("VipLevel", 4);
    player.gain({{Type::Diamond, 0, 5000}, {Type::Gold, 0, 500000}, {Type::Hero, 1001, 1}, {Type::Hero, 1002, 1}});
    player.own("Formation").set("Layout", Value::list({0, 1002, 0, 0, 1001, 0, 0, 0, 0, 0, 0, 0}));
    // The heartbeat comes last, so that whatever the server does on hearing it finds the purse,
    // the heroes and the line-up already in place.
    player.hear(MSG_ID::WS_Common_HeartBeat_Req, Value::record());
}

// Raises only the heroes he has at this moment, so it belongs after comeOfAge, which gives him
// two. By taps it must also come before the login that tells the client of them.
static void makeMighty(Player& player) {
    for (Value hero : player.data["HeroList"]) {
        infoOf(hero).set("Level", 100);
        infoOf(hero).set("Quality", 45);
        infoOf(hero).set("Star", 8);
    }
}

// ---- By taps

struct Legionary : Fighting {
    // Every test by taps starts on a Wednesday at eight in the evening: the dinner has opened at
    // seven, and it isn't Monday, when the bosses rest. Tests that need another hour move on from
    // here with waitUntil.
    Legionary() {
        waitUntil(20, 3);
        comeOfAge(*player);
        come();
    }
    // Also called again after a test has changed the server's records behind the client's back,
    // since a new login brings the client up to date. The client's clock is set to the server's,
    // or its countdowns would run from another time.
    void come() {
        login();
        kTimeHandler->setServerTime(serverTime());
    }
    // The leadership is given on the server first and the login follows, so the client already
    // knows its legion when the link is opened. Records that a test wants to be told by that login
    // must be changed before this call.
    void lead() {  // the best legion, and stands on its grounds
        leadBestLegion(*player);
        come();
        execLink("legion");
        ASSERT_TRUE(until("LegionScene"));
    }
    // Works in both directions: it waits for a window that a tap opens, and equally for the one
    // that a tap on "close" comes back to. A failed ASSERT here leaves only this helper; the test
    // itself goes on.
    void enter(const char* building, const char* window) {
        tap(building);
        ASSERT_TRUE(until(window));
    }
    void write(const char* box, std::string_view text) { see<EditBox>(box).show(text); }
    bool seen(std::string_view control) { return see<Node>(control).shown(); }
    int diamonds() { return player->count({Type::Diamond}); }
    // Fetched from the server anew at each call, so it follows him when he changes legions. Its
    // data is the live record, and so a change made through this temporary stays.
    Legion legion() { return legionOf(player->id()); }
};

// Starts with no legion and follows the founder from the naming to his first member. The refusals
// come in an order: the name is examined before the badge, so the third name, which is good once
// its outer blanks are gone, gets as far as the missing badge.
TEST_F(Legionary, FoundsHisOwnToWhichPeopleApply) {
    execLink("legion");
    ASSERT_TRUE(until("LegionNo"));
    tap("tab2");
    for (auto [name, refusal] :
         {std::pair("蜀 汉", "只能输入中文英文数字"), {"外挂团", "军团名字含有非法字符"}, {" 蜀汉 ", "请选择军团徽章"}}) {
        write("newName", name);
        tap("create");
        EXPECT_EQ(said(), refusal);
    }
    tap("pickBadge");
    tap("badges/2/pick");
    // Read after the badge is picked and right before the founding, so the difference of 300 is
    // the price of founding alone.
    int before = diamonds();
    enter("create", "LegionScene");
    EXPECT_EQ(diamonds(), before - 300);
    EXPECT_EQ(text("name"), "蜀汉");
    EXPECT_EQ(legion().badge(), 1007);
    enter("hall", "LegionMember");
    // As the only member he would end the legion by leaving, so the question differs from the one
    // an ordinary member reads. He answers no, and the rest of the test needs the legion to be
    // still there.
    enter("quit", "LegionJoinCdClear");
    EXPECT_EQ(text("question"), "退出后军团随之解散，确定要退出吗？");
    tap("no");
    tap("close");
    // A new legion is below level 6, so the building tells the level it opens at, is drawn grey,
    // and answers a tap with a reason instead of a window.
    EXPECT_EQ(text("train/note"), "6级军团开启");
    EXPECT_EQ(std::ranges::count(see<Node>("cat").children(), Node::Yes, &Node::grey), 2);  // the house, and the coins over it
    tap("train");
    EXPECT_EQ(said(), "需要军团等级6级开启");

    enter("hall", "LegionMember");
    tap("tab2");
    ASSERT_EQ(see<Rows>("applicants").count(), 3);
    // The names are read before any tap, because the rows move up. With rows 0, 1, 2, accepting
    // row 1 leaves 0 and 2, and refusing row 0 leaves the former row 2 in first place.
    std::string welcome = text("applicants/1/name"), last = text("applicants/2/name");
    tap("applicants/1/yes");
    tap("applicants/0/no");
    EXPECT_EQ(text("applicants/0/name"), last);
    // The founder and the one he accepted. Had the refused one been let in too, it would read 3.
    EXPECT_EQ(text("count"), "2/20");
    tap("refuseAll");
    EXPECT_TRUE(seen("nobody"));
    tap("tab3");
    // The log begins with its newest entry. The refusals that came after the welcome haven't put
    // themselves before it.
    EXPECT_EQ(text("log/0/text"), "【" + welcome + "】加入军团");
}

// Goes once round the life of a member: joining without an application, leaving, and the wait that
// stands before both founding and applying until it is paid off.
TEST_F(Legionary, JoinsQuitsAndPaysToJoinAgain) {
    showLegionNoWnd();
    tap("next");
    // The first tap has led to the last page. The requests are counted from here, so that the
    // second tap is seen to ask the server for nothing.
    size_t requests = wire->sent.size();
    tap("next");
    EXPECT_EQ(text("page"), "2/2");
    EXPECT_EQ(wire->sent.size(), requests);
    enter("quick", "LegionScene");
    EXPECT_EQ(text("name"), "虎豹骑");             // the best that asks for no application
    EXPECT_TRUE(g_GameData["LegionWarBaseInfo"]);  // by which its war can be entered at once
    EXPECT_TRUE(seen("announcement"));
    tap("notice");  // a member only reads it
    EXPECT_FALSE(seen("announcement"));

    enter("hall", "LegionMember");
    tap("rename");
    EXPECT_EQ(said(), "只有军团长和军师可以更改军团名");
    tap("quit");
    EXPECT_EQ(text("question"), "确定要退出军团吗？");
    EXPECT_EQ(see<Digits>("cost").text, "300");  // of joining again at once
    tap("yes");
    EXPECT_EQ(said(), "退出军团成功");
    // With his membership the scene goes as well, so the window for those without a legion has to
    // be opened anew below.
    EXPECT_FALSE(g_Scene->top());

    showLegionNoWnd();
    tap("tab2");
    write("newName", "蜀汉");
    tap("pickBadge");
    tap("badges/2/pick");
    // Name and badge are in order here, so only the wait can hold him up. The window offers to pay
    // it off; closing it leaves the wait as it was, which the search below depends on.
    enter("create", "LegionJoinCdClear");  // also before he founds his own
    tap("close");
    tap("tab3");
    tap("search");
    EXPECT_EQ(said(), "请输入军团名字");
    write("sought", "江东");
    tap("search");
    enter("found/0/apply", "LegionJoinCdClear");
    int before = diamonds();
    // Paying ends the wait but doesn't send the application. That is why "apply" is tapped a
    // second time, and now it leads straight to the legion's grounds.
    tap("clear");
    EXPECT_EQ(diamonds(), before - 300);
    enter("found/0/apply", "LegionScene");  // its leader grants it
    EXPECT_EQ(text("name"), "江东子弟");
}

// He joins at eight, and only then does the server write down the dinner that opened at seven. The
// log must go by the time of the events, not by the order of writing: his joining is entry 0 and
// the dinner entry 1.
TEST_F(Legionary, ReadsTheNewestFirstThoughItsDinnerIsToldLate) {  // for nobody had looked in at seven
    ask(MSG_ID::WS_Legion_JoinQuick_Req);
    // The request above went to the server without the client's windows, so a new login has to
    // tell the client that he now has a legion.
    come();
    execLink("legion");
    enter("hall", "LegionMember");
    tap("tab3");
    EXPECT_EQ(text("log/0/text"), "【玄德】加入军团");
    EXPECT_TRUE(text("log/1/text").ends_with("开启了宴会")) << text("log/1/text");
}

// Walks through the leader's powers, and gives them away at the end: handing over the office must
// be last, since nothing before it would be allowed to an ordinary member.
TEST_F(Legionary, RunsIt) {
    lead();
    tap("changeBadge");
    tap("sure");
    EXPECT_EQ(said(), "请选择徽章");
    tap("badges/0/pick");  // its own isn't offered
    tap("sure");
    EXPECT_EQ(see<Image>("badge").path, "image/icon/legion/1006.png");
    tap("notice");
    // The blanks at both ends are there to be cut off; the notice is then shown without them.
    write("edit", " 今晚八点，攻城！ ");
    tap("sure");
    EXPECT_EQ(text("signature"), "今晚八点，攻城！");

    enter("hall", "LegionMember");
    tap("tab2");
    tap("limits");
    tap("previousType");
    tap("higher");
    tap("sure");
    EXPECT_EQ(text("admits"), "31级以上");
    // The second call follows at once and is refused for haste. The first must still have reached
    // the world's chat, which is looked up in the client's own store.
    tap("recruit");
    tap("recruit");
    EXPECT_EQ(said(), "发言频繁");
    EXPECT_TRUE(kChatHandler->getChatDatasByType(EChatType::EWorld).find("ChatMsg", "【桃园义盟】军团招募成员"));

    Value member = kLegionHandler->legionMemberDetail["MemberList"][3];
    int id = member["PlayerBaseInfo"]["PlayerId"].num();
    showLegionMemMgr(member);
    // Nothing else was chosen, so the office to be given is the one he already holds, and the
    // client says so.
    tap("sure");
    EXPECT_EQ(said(), "已经是普通成员");
    // "right" confirms the question. The outcome is read from the server, where the man no longer
    // has a legion, and not from the window.
    tap("kick");
    tap("right");
    EXPECT_FALSE(legionOf(id));
    tap("tab1");
    tap("members/1/info");
    tap("btnManage");
    tap("leader");
    tap("sure");
    // Once the office is handed over, the client has to take its own new rank from the answer: the
    // very button that he could use as a leader turns grey.
    tap("right");
    EXPECT_EQ(kLegionHandler->myOffice(), ELegionOffice::Member);
    EXPECT_EQ(see<Button>("rename").grey, Node::Yes);
}

// The short message and the passing news share the upper part of the stage, and neither may cover
// the other at any moment of the news' way.
TEST_F(Legionary, HearsThatHeHasRecruitedWhileNewsPass) {
    lead();
    for (int id = firstPerson + 50; id < firstPerson + 56; id++) legion().data["Applicants"].add(id);
    enter("hall", "LegionMember");
    tap("tab2");
    g_Broadcast.refresh({{"Repeat", 2}, {"Content", "欢迎关羽加入军团，从此并肩作战！"}});
    // The step of the loop lets half a second pass, as does the body, so fourteen rounds cover
    // about fourteen seconds. The message is shown anew in each round, as it would otherwise fade
    // before the news is through.
    for (int second = 0; second < 14; second++, pass(0.5)) {
        showBubble("招募信息发送成功");
        pass(0.5);
        Box strip = onStage(*findNode(shownWindow("Broadcast"), "strip")), message = onStage(*findNode(shownWindow("Bubble"), "text"));
        EXPECT_FALSE(message.meets(strip)) << second;
    }
}

// A grey button still answers a tap with its reason. This test goes through such buttons and
// checks both sides of each limit, so that one which is always grey would fail too.
TEST_F(Legionary, WhatHeCantDoNowIsGrey) {
    lead();
    auto isGrey = [this](const char* button) { return see<Button>(button).grey == Node::Yes; };
    for (int level : {47, 48}) {  // the disputes are for players who have come so far, whatever their legion's level
        g_GameData["BaseInfo"].set("Level", level);
        // A little more than a second, for the buildings to take up the changed level. 47 is the
        // last level that is refused and 48 the first that is admitted, where the note becomes
        // empty.
        pass(1.1);
        auto& dispute = see<Node>("dispute");
        EXPECT_EQ(dispute.children().front()->grey == Node::Yes, level == 47);
        EXPECT_EQ(see<Label>("dispute/note").text, level == 47 ? "玩家达到48级" : "");
    }
    tap("changeBadge");
    EXPECT_TRUE(isGrey("sure"));
    tap("badges/0/pick");
    EXPECT_FALSE(isGrey("sure"));
    tap("close");

    // Emptied on the server before the hall is opened, so the list arrives with nobody in it and
    // there is nobody to refuse.
    legion().data.set("Applicants", Value::list());
    enter("hall", "LegionMember");
    tap("tab2");
    EXPECT_TRUE(isGrey("refuseAll"));
    tap("refuseAll");
    EXPECT_EQ(said(), "暂时没有人申请加入");
    tap("limits");
    // The settings open at the last type, and one step back is already the first. The arrows are
    // grey at their own ends only, and don't run round.
    EXPECT_TRUE(isGrey("nextType"));
    tap("previousType");
    EXPECT_TRUE(isGrey("previousType"));
    EXPECT_FALSE(isGrey("nextType"));
    tap("close");

    tap("tab1");
    // Only the member in row 1 is put among his friends. He can't be asked again, while the one in
    // row 2, who is a stranger, can.
    kFriendHandler->frienddata = {{"FriendsList", Value::list({kLegionHandler->legionMemberDetail["MemberList"][1]})}};
    for (int member : {1, 2}) {
        enter(("members/" + std::to_string(member) + "/info").c_str(), "LegionMemInfo");
        EXPECT_EQ(isGrey("btnAdd"), member == 1);
        tap("close");
    }
}

// His choice was good when he made it. Then the legion gets this very badge from elsewhere, and
// the fresh detail must drop the choice: "sure" asks for a badge again and no diamonds go.
TEST_F(Legionary, PaysForNoBadgeThatAnotherOfficerHasJustGivenIt) {
    lead();
    tap("changeBadge");
    tap("badges/0/pick");
    // The first badge offered is 1006, as RunsIt shows, so this is the one he has just picked.
    legion().data.set("IconId", 1006);
    WS_Legion_GetData_Req();
    int before = diamonds();
    tap("sure");
    EXPECT_EQ(said(), "请选择徽章");
    EXPECT_EQ(diamonds(), before);
}

// A tap on his own row opens nothing. From the line-up of a challenge he comes back to the
// grounds, not to the list of members he started from.
TEST_F(Legionary, ChallengesAMemberAndComesBackToTheGrounds) {
    lead();
    enter("hall", "LegionMember");
    tap("members/0/info");  // he himself
    EXPECT_EQ(frontWindow()->name, "LegionMember");
    enter("members/2/info", "LegionMemInfo");
    EXPECT_TRUE(seen("heroes/item5"));
    tap("btnAdd");
    EXPECT_EQ(said(), "申请成功");
    enter("btnFight", "Embattle");
    enter("close", "LegionScene");
}

// The purse may come along with the legion's detail. It holds for that one answer: if the client
// kept it with the detail and applied it again at the next answer, newer money would be
// overwritten.
TEST_F(Legionary, GetsNewsOfHisPurseByItsDetailOnlyOnce) {
    lead();
    // Going through the text makes a record of its own. Setting the purse in "told" thus leaves
    // "detail" alone, which is sent later without any purse.
    Value detail = ask(MSG_ID::WS_Legion_GetData_Req), told = Value::parse(detail.json());
    told.set("Wealth", {{"Gold", 5}});
    answer(MSG_ID::WS_Legion_GetData_Ack, told);
    EXPECT_EQ(g_GameData["Wealth"]["Gold"].num(), 5);
    // Stands for money that came by another way in the meantime. The second detail says nothing of
    // a purse, so 7 has to stay and 5 must not return.
    g_GameData.set("Wealth", {{"Gold", 7}});
    detail.remove("Wealth");
    answer(MSG_ID::WS_Legion_GetData_Ack, detail);
    EXPECT_EQ(g_GameData["Wealth"]["Gold"].num(), 7);
}

// Two sources tell of his power: the entry in the list and the summary that comes with his
// line-up. The entry wins, and 777 is a number by which it can be recognised.
TEST_F(Legionary, SeesOnAMembersCardWhatHisEntryTells) {
    lead();
    enter("hall", "LegionMember");
    Value member = kLegionHandler->legionMemberDetail["MemberList"][2];
    member["PlayerBaseInfo"].set("FV", 777);
    showLegionMemInfo(member);
    pass(0.3);
    EXPECT_TRUE(seen("heroes"));  // the line-up has come, with a summary of its own
    EXPECT_EQ(see<Digits>("power").text, "777");
}

// Two cards are opened one after the other, and the line-up of the first arrives when the second
// is shown. It must not be taken for the second man's, or he would prepare against one and fight
// another.
TEST_F(Legionary, ChallengesNobodyWithAnothersLineUp) {
    lead();
    enter("hall", "LegionMember");
    Value members = kLegionHandler->legionMemberDetail["MemberList"];
    showLegionMemInfo(members[1]);
    showLegionMemInfo(members[2]);
    answer(MSG_ID::WS_Player_Formation_Ack, ask(MSG_ID::WS_Player_Formation_Req, members[1]["PlayerBaseInfo"]));
    // The base class's tap is used on purpose: the test class's own would let the server answer,
    // and then the moment before the right line-up arrives could not be observed.
    Game::tap("btnFight");  // the server is silent meanwhile
    EXPECT_EQ(frontWindow()->name, "LegionMemInfo");
    EXPECT_FALSE(seen("heroes"));
    enter("btnFight", "Embattle");
    tap("btnFight");
    // Proves it by the fight itself: the enemy whom the server names is the member of the second
    // card.
    EXPECT_EQ(g_CombatSystem.ack["BattleInfo"]["EnemyBaseInfo"][0]["PlayerId"], members[2]["PlayerBaseInfo"]["PlayerId"]);
}

// The client keeps members, applicants and log between windows. They must go both when another
// login begins and when the server says he has no legion, or the next player or the next legion
// would show the old ones.
TEST_F(Legionary, ItsListsEndWithHisLoginAndWithHisMembership) {
    lead();
    // A function and not a list, because the handler's fields may be replaced by others; each call
    // looks at what they hold now.
    auto lists = [] {
        return Value::list(
            {kLegionHandler->legionMemberDetail, kLegionHandler->LegionGetApplyAckData, kLegionHandler->LegionGetLogAckData});
    };
    for (bool thrownOut : {false, true}) {
        WS_Legion_GetMembers_Req();
        WS_Legion_GetApply_Req();
        WS_Legion_GetLog_Req();
        pass(0.1);
        // Makes sure that all three had arrived. Without this the second half would also pass with
        // lists that were never filled.
        for (int i = 0; i < 3; i++) ASSERT_TRUE(lists()[i]);
        // A LegionId of 0 is how the server tells that he belongs to none.
        if (thrownOut) answer(MSG_ID::WS_Legion_GetSelfInfo_Ack, {{"LegionInfo", {{"LegionId", 0}}}});
        else AnyHandler::forgetAll();
        for (int i = 0; i < 3; i++) EXPECT_FALSE(lists()[i]) << i << thrownOut;
    }
}

TEST_F(Legionary, IsCalledToADinnerThatOpensWhileHeIsThere) {
    // It is eight on Wednesday evening, so this leads to six on Thursday: an hour before the
    // dinner, with the sign not yet lit.
    waitUntil(18);
    lead();
    pass(1.1);
    EXPECT_FALSE(seen("party/notify"));
    waitUntil(19);
    // Moving the clock alone tells the client nothing. The heartbeat brings it the server's news
    // of the hour, and the time after it lets the sign appear.
    send(MSG_ID::WS_Common_HeartBeat_Req);
    pass(1.5);
    closeAwards();
    EXPECT_TRUE(seen("party/notify"));  // and its window hasn't opened by itself
}

TEST_F(Legionary, ANewDayFindsHimThere) {
    lead();
    // He takes his welfare first, so that the sign is out and its return can only come from the
    // new day.
    WS_LegionGame_Welfare_Req();
    pass(1.1);
    EXPECT_FALSE(seen("welfare/notify"));
    int exp = kLegionHandler->getTechExp(Tech::Legion);
    // Six in the morning lies behind the turn of the day at five. The welfare is open again, and
    // the legion has grown without him.
    waitUntil(6);
    send(MSG_ID::WS_Common_HeartBeat_Req);
    pass(1.1);
    EXPECT_TRUE(seen("welfare/notify"));
    EXPECT_GT(kLegionHandler->getTechExp(Tech::Legion), exp);  // its people have invested
}

// Being thrown out reaches him in the middle of a window. Everything that belongs to the legion
// must go at once: windows, scene and red point.
TEST_F(Legionary, WhoIsThrownOutLosesItsGroundsAndItsRedPoint) {
    lead();
    enter("bless", "LegionBless");
    // Updated by hand by more than a second, so that the red point is reckoned anew. It must be
    // lit first, or its absence afterwards would prove nothing.
    g_Self->update(1.1);
    EXPECT_TRUE(kRedPointHandler->hasRedPoint(ERedPointType::Legion));
    answer(MSG_ID::WS_Legion_GetSelfInfo_Ack, {{"LegionInfo", {{"LegionId", 0}}}});
    g_Self->update(1.1);
    EXPECT_EQ(said(), "你被踢出军团");
    EXPECT_FALSE(kRedPointHandler->hasRedPoint(ERedPointType::Legion));
    EXPECT_FALSE(g_Scene->top());
    showLegionSceneWnd();  // whatever still leads there
    EXPECT_TRUE(until("LegionNo"));
}

// The drag ends with the finger still in motion, which might start a glide. The grounds must stand
// still from the moment it is lifted.
TEST_F(Legionary, TheGroundsStayWhereAFingerLeavesThem) {
    lead();
    auto& grounds = see<Scroll>("grounds");
    float before = grounds.offset().x;
    stage.press(0, {800, 570});
    // Six steps of 20 lead from 800 to 680, each with a frame's time. The finger is lifted at 680
    // as well, so the lifting itself is no further movement.
    for (int step = 1; step <= 6; step++) {
        stage.drag(0, {800 - 20 * float(step), 570});
        pass(1 / 30.0);
    }
    float dragged = grounds.offset().x;
    stage.lift(0, {680, 570});
    pass(1);
    EXPECT_NEAR(dragged - before, 36, 1);
    // Compared exactly, after a whole second: even a slow drift would show.
    EXPECT_EQ(grounds.offset().x, dragged);
}

// Compares the boxes on the stage, so it also notices when a control is moved under the strip
// later on.
TEST_F(Legionary, TheNewsLeaveHisMoneyAndTheLegionsLevelToBeRead) {
    lead();
    g_Broadcast.refresh({{"Repeat", 1}, {"Content", "关羽斩落了军团首领华雄，众将速去领赏！"}});
    pass(0.5);
    Box strip = onStage(*findNode(shownWindow("Broadcast"), "strip"));
    for (auto* control : {"level", "exp", "money1", "money2", "money3", "notice"})
        EXPECT_FALSE(strip.meets(onStage(see<Node>(control)))) << control;
    // The news belong to a global object and not to this scene, so they are taken away before the
    // test ends.
    g_Broadcast.clear();
}

// The server may send the detail without these parts. That they are absent must not be read as if
// there were no dinner, no blessings or no bosses, or the open windows would close or become
// empty.
TEST_F(Legionary, ADetailWithoutItsGamesLeavesTheirWindowsAsTheyAre) {
    lead();
    auto tellBareDetail = [this] {
        // Copied by way of its text. Removing the parts from the handler's own record would
        // already take them from the client, before any answer arrives.
        Value detail = Value::parse(kLegionHandler->legionDetail.json());
        for (auto* part : {"LegionBless", "BossInfoList", "LegionDinner"}) detail.remove(part);
        answer(MSG_ID::WS_Legion_GetData_Ack, detail);
        pass(0.3);
    };
    enter("party", "LegionParty");
    tellBareDetail();
    EXPECT_TRUE(until("LegionParty"));
    tap("close");
    enter("bless", "LegionBless");
    tellBareDetail();
    EXPECT_EQ(see<Rows>("blessings").count(), 5);
    tap("close");
    enter("boss", "LegionBoss");
    tellBareDetail();
    enter("fight", "LegionBossHalo");
}

// One investment that helps and several that bring no further member. Where the next level offers
// the same as the present one, each payment has to be confirmed first.
TEST_F(Legionary, InvestsAndIsWarnedWhereItBringsNothing) {
    lead();
    enter("donate", "LegionDonate");
    int exp = kLegionHandler->getTechExp(Tech::Legion), coins = player->count({Type::Legion});
    tap("targets/0/open");
    tap("diamond");
    // A diamond investment adds 100 to the legion's own count. The next test builds upon this
    // amount.
    EXPECT_EQ(text("expText"), qoLegionHelp::outOf(exp + 100, 40000));
    tap("close");

    // The changes go to the server's record, right below the next level. It ends as 10 of 12000,
    // so a level was passed on the way and the count began again.
    Value members = legion().data["LegionTech"].find("LegionTechId", Tech::Member);
    members.set("Level", 7);
    members.set("Exp", 9990);
    tap("targets/1/open");
    tap("gold");
    EXPECT_EQ(text("now"), "军团人数上限：27");
    // Now and next are both 27, which is the case in which the question is asked. "right" in the
    // loop below agrees to it.
    EXPECT_EQ(text("next"), "军团人数上限：27");
    for (int i = 0; i < 2; i++) {
        tap("gold");
        tap("right");
    }
    EXPECT_EQ(text("expText"), "10/12000");
    EXPECT_EQ(player->count({Type::Legion}), coins + 160);
    // The day's number of investments in gold is used up, so this tap gives the reason and no
    // question.
    tap("gold");
    EXPECT_EQ(said(), "今日投资次数已用完");
}

// The last level starts 150 short of full. Each diamond investment brings 100: the first leaves
// 50, the second fills it up, and only the third, which would be for nothing, meets the question.
TEST_F(Legionary, IsWarnedWhereTheLegionCanRiseNoFurther) {
    leadBestLegion(*player);
    Value level = legion().data["LegionTech"].find("LegionTechId", Tech::Legion);
    level.set("Level", 15);
    level.set("Exp", 160000 - 150);
    // The leader is made once more and logs in after the change, so the donation window shows the
    // nearly full count.
    lead();
    enter("donate", "LegionDonate");
    tap("targets/0/open");
    for (const char* front : {"LegionDonateOpe", "LegionDonateOpe", "MessageBox"}) {
        tap("diamond");
        EXPECT_EQ(frontWindow()->name, front);
    }
}

// Visits the three buildings in turn. Each part closes its windows before the next, as the taps
// look for buildings on the grounds.
TEST_F(Legionary, TakesHisWelfareDinesAndBlesses) {
    lead();
    enter("welfare", "LegionWelfare");
    EXPECT_FALSE(seen("gifts/2/get"));
    tap("gifts/0/get");
    EXPECT_TRUE(seen("gifts/0/taken"));
    EXPECT_EQ(player->count({Type::Item, 2041501}), 1);
    tap("close");

    enter("party", "LegionParty");
    // The share is what one place at the dinner gives at the present level of that art. The guest
    // of honour gets it twice.
    int stamina = player->count({Type::Tili}), share = kLegionHandler->getTechLimit(Tech::DinnerGain);
    tap("luxury");
    EXPECT_EQ(player->count({Type::Tili}), stamina + 2 * share);
    EXPECT_TRUE(seen("dined"));
    tap("log");
    EXPECT_EQ(text("log/0/text"), "【玄德】以贵宾的身份参加了宴会");
    tap("close");
    tap("close");

    // In the evening the people may have blessed already. The list is emptied and asked for again,
    // so that the count of levels starts from nothing on both sides.
    legion().data.set("Blessings", Value::list());
    WS_LegionGame_GetBless_Req();
    enter("bless", "LegionBless");
    double power = player->data["Formation"]["FV"].real();
    // Twice, and each time with a confirmation: two levels give 6 per cent. The third would need
    // VIP 8, and he has 4.
    for (int i = 0; i < 2; i++) {
        tap("blessings/1/bless");
        tap("right");
    }
    EXPECT_EQ(text("blessings/1/gain"), "物攻+6%");
    EXPECT_GT(player->data["Formation"]["FV"].real(), power);
    tap("blessings/1/bless");
    EXPECT_EQ(said(), "VIP8及以上成员可以开启。");
    // Four hours later the blessing has run out. The client notices by its own clock, without
    // asking the server.
    moveClock(4 * Hour * 1000);
    pass(0.3);
    EXPECT_EQ(text("blessings/1/gain"), "未开启");
}

// While he is being asked whether to pay for level 2, somebody else brings the blessing there. The
// next would be level 3, for which his rank isn't enough, so the open question no longer offers
// what he could get and has to go.
TEST_F(Legionary, AQuestionAboutABlessingGoesWhenItsNextLevelIsAboveHisRank) {  // at the same price
    lead();
    legion().data.set("Blessings", Value::list());
    bless(legion(), firstPerson, EAttrType::PhysicAttack);
    WS_LegionGame_GetBless_Req();
    enter("bless", "LegionBless");
    tap("blessings/1/bless");
    ASSERT_TRUE(shownWindow("MessageBox"));
    bless(legion(), firstPerson, EAttrType::PhysicAttack);
    WS_LegionGame_GetBless_Req();
    pass(0.3);
    EXPECT_FALSE(shownWindow("MessageBox"));
}

// The first of three quick taps opens the window, and the others land on it where a paying button
// lies. The window must stay and the purse be untouched, since he can't have read any price yet.
TEST_F(Legionary, SomeTapsOnTheWayToTheDinnerAndToAnInvestmentPayNothingUnread) {
    lead();
    int gold = player->count({Type::Gold}), before = diamonds();
    auto tapOn = [this](Point at, const char* window) {  // there it has a button that pays
        for (int i = 0; i < 3; i++, pass(0.3)) stage.tap(at);
        EXPECT_EQ(frontWindow()->name, window);
        tap("close");
    };
    tapOn({1230, 110}, "LegionParty");
    enter("donate", "LegionDonate");
    for (float x : {560.f, 920.f}) tapOn({x, 150}, "LegionDonateOpe");
    EXPECT_EQ(diamonds(), before);
    EXPECT_EQ(player->count({Type::Gold}), gold);
}

// The art is set to level 1 and old training is removed, both before the login. The fifth slot
// then still waits for level 4, while the first one is free.
TEST_F(Legionary, TrainsHeroesInFreeSlots) {
    leadBestLegion(*player);
    player->own("Legion").remove("Train");
    legion().data["LegionTech"].find("LegionTechId", Tech::Training).set("Level", 1);
    lead();
    enter("train", "LegionHeroTrain");
    EXPECT_EQ(see<Label>("slots/4/opening").text, "武林秘籍4级");
    tap("slots/4/slot");
    EXPECT_EQ(said(), "需要武林秘籍等级4级");
    enter("slots/0/slot", "LegionHeroTrainSelect");
    tap("heroes/0/card");
    tap("heroes/1/card");
    tap("mode2");
    EXPECT_EQ(see<Digits>("cost").text, "40");
    enter("start", "LegionHeroTrain");
    EXPECT_FALSE(seen("collect"));

    // The second trainee is the one whom "collect" names first, and his points are noted before
    // the hour is over.
    int hero = kLegionHandler->legionDetail["Train"][1]["TemplateId"].num(), points = player->hero(hero)["HeroSubInfo"]["SkillPoint"].num();
    // The sounds have to be opened to be counted. Two heroes finish at once, and at most one voice
    // may speak; afterwards they are closed again for the other tests.
    audio::open(false);
    // Two seconds more than the hour, so that both have finished in spite of the time that passed
    // since the start.
    moveClock(Hour * 1000 + 2000);
    pass(0.1);
    int voices = 0;  // both have finished in the same second
    for (int sound = 1; sound <= 10; sound++) voices += audio::playing(sound);
    EXPECT_LE(voices, 1);
    audio::close();
    tap("collect");  // of the one whose time ran out last
    EXPECT_EQ(player->hero(hero)["HeroSubInfo"]["SkillPoint"].num(), points + 40);
    enter("slots/1/slot", "LegionHeroTrainSelect");
    // He owns two heroes. The one collected can be chosen again, the other can't as long as he
    // occupies a slot.
    EXPECT_EQ(see<Rows>("heroes").count(), 1);  // the other still stands in his slot

    tap("heroes/0/card");
    // The hero is chosen in the window, but the training starts without the client hearing of it.
    // The next detail shows him at work, so the choice has to be dropped and the count goes back
    // to 0.
    ask(MSG_ID::WS_LegionGame_TrainStart_Req, {{"TemplateList", Value::list({hero})}, {"TrainMode", 1}});  // its answer is lost
    WS_Legion_GetData_Req();
    pass(0.2);
    EXPECT_TRUE(text("count").starts_with("0/"));
}

// Once the reels stand still, a button to end the game appears where he has just been tapping.
// Hasty taps must not take the award before he has seen what he got.
TEST_F(Legionary, KeepsTheHeadsThatTheCatHasShown) {
    lead();
    enter("cat", "LegionLuckyCat");
    Node& start = see<Node>("start");  // under which the button appears that ends the game
    // Worked out before the game starts, as the button under the finger changes afterwards.
    Point finger = start.toWorld({start.width / 2, start.height / 2});
    tap("start");
    EXPECT_FALSE(see<Button>("start").enabled);
    // Thirty taps a quarter of a second apart cover the whole roll and the moment when the other
    // button appears. The reels are still there after them, so none of the taps ended the game.
    for (int i = 0; i < 30; i++) {
        pass(0.25);
        stage.tap(finger);
    }
    EXPECT_TRUE(player->own("Legion")["Reels"]);
    EXPECT_EQ(player->today("Legion")["Games"].num(), 1);
    pass(0.5);
    // Four alike and one other, with seven continuations behind him: set by hand, for the roll
    // itself goes by chance. Continuing turns only for the remaining one, and costs 20 diamonds.
    player->own("Legion").set("Reels", Value::list({7, 7, 7, 7, 1}));
    player->today("Legion").set("Continues", 7);
    int before = diamonds();
    tap("continue");
    EXPECT_FALSE(see<Button>("gain").enabled);
    Node& reel = see<Node>("reel5");
    stage.tap(reel.toWorld({reel.width / 2, reel.height / 2}));  // he needn't wait for it
    EXPECT_TRUE(see<Button>("gain").enabled);
    EXPECT_EQ(diamonds(), before - 20);
    EXPECT_TRUE(seen("award3"));
    pass(0.5);
    tap("gain");
    EXPECT_GE(player->count({Type::Item, 2040201}), 5);
    EXPECT_EQ(text("games"), "6/7");
}

// Only diamonds are missing, so prices in gold stay white beside the red ones. The login is needed
// because the purse was changed on the server alone.
TEST_F(Legionary, WhoIsPoorReadsItInThePrices) {
    lead();
    player->data["Wealth"].set("Diamond", 0);
    login();
    for (auto [button, name, price] : {std::tuple("bless", "LegionBless", "blessings/1/cost"), {"red", "LegionRed", "kinds/0/cost"}}) {
        enter(button, name);
        EXPECT_EQ(see<Digits>(price).strip, "font/rank_num_red.png") << name;
        tap("close");
    }
    enter("donate", "LegionDonate");
    enter("targets/0/open", "LegionDonateOpe");
    EXPECT_EQ(see<Digits>("goldCost").strip, "font/rank_num_white.png");
    EXPECT_EQ(see<Digits>("diamondCost").strip, "font/rank_num_red.png");
    tap("close");
    tap("close");
    enter("boss", "LegionBoss");
    enter("fight", "LegionBossHalo");
    // With no halo the total is nothing, which even an empty purse can pay. The first one chosen
    // turns it red.
    EXPECT_EQ(see<Digits>("total").strip, "font/rank_num_white.png");  // nothing is chosen yet
    tap("halo1");
    EXPECT_EQ(see<Digits>("total").strip, "font/rank_num_red.png");
    showLegionJoinCdClearWnd(100, LegionWait::Rename);
    EXPECT_EQ(see<Digits>("cost").strip, "font/rank_num_red.png");
}

// Blanks around the words are cut off and the forbidden word in them is replaced by stars, so the
// envelope is sent all the same.
TEST_F(Legionary, SendsAnEnvelopeAndGrabsOnce) {
    lead();
    enter("red", "LegionRed");
    tap("kinds/2/send");
    EXPECT_EQ(said(), "Vip8可以发此红包");
    tap("kinds/0/send");
    write("words", " 没有外挂 ");
    tap("send");
    tap("tab2");
    EXPECT_EQ(text("envelopes/0/words"), "没有**");
    int gold = player->count({Type::Gold});
    tap("envelopes/0/grab");
    // The shares are drawn by chance, so only the least one is checked, and the exact amount is
    // kept for comparison with the list of takers.
    int got = player->count({Type::Gold}) - gold;
    EXPECT_GE(got, 5000);
    EXPECT_EQ(see<Digits>("left").text, "4/5");
    enter("envelopes/0/details", "LegionRedRank");
    EXPECT_EQ(kLegionHandler->legionHongbaoLogList.find("RoleName", "玄德")["Gain"].num(), got);
    // Looking at the details is no second grab: the gold is still what the one share made it.
    EXPECT_EQ(player->count({Type::Gold}), gold + got);

    tap("close");
    tap("envelopes/1/grab");
    // Tapped without waiting for the server. The window was last filled for another envelope, and
    // its takers must not appear under this one.
    Game::tap("envelopes/0/details");  // until its own takers are told, none are shown
    EXPECT_EQ(see<Rows>("ranks").count(), 0);
    EXPECT_TRUE(until([&] { return see<Rows>("ranks").count() > 0; }));
}

// The shares are filled up on the server after the client has shown the list, so he still sees one
// to grab. The server refuses, and he can look up who had them.
TEST_F(Legionary, IsToldWhenOthersWereQuickerToTheLastShare) {
    lead();
    enter("red", "LegionRed");
    tap("tab2");
    // The server adds new envelopes at the end, while the window shows the newest in row 0: both
    // mean the same one.
    Value newest = legion().data["Envelopes"][legion().data["Envelopes"].size() - 1];
    while (newest["Shares"].size() < qoLegionHongbaoTable[newest["Type"].num()].num) newest["Shares"].add({{"Id", firstPerson}});
    tap("envelopes/0/grab");
    EXPECT_EQ(said(), "手慢了，红包已被抢完");
    tap("envelopes/0/details");
    EXPECT_EQ(frontWindow()->name, "LegionRedRank");
}

// The whole way of a boss fight: halo, line-up, fight, settlement, and back to the window with the
// chest. The heroes are made mighty before the login, so that client and server reckon with the
// same strength.
TEST_F(Legionary, FightsABossToItsSettlementAndBack) {
    makeMighty(*player);
    lead();
    enter("boss", "LegionBoss");
    int id = kLegionHandler->getFightingLegionBoss()["BossId"].num();
    // A thousandth of a per cent is left to him, so any hit fells him. The request after it is
    // needed for the client to see the same.
    legion().data["Bosses"].find("BossId", id).set("LeftHp", 0.001);
    WS_LegionBoss_GetInfo_Req();
    enter("fight", "LegionBossHalo");
    // A halo is chosen and put away by the same tap. The second is tapped twice and so is off,
    // which leaves the first alone, with its price of 50 and a single buff in the fight.
    tap("halo2");
    tap("halo1");
    tap("halo2");
    EXPECT_EQ(see<Digits>("total").text, "50");
    enter("fight", "Embattle");
    tap("btnFight");
    ASSERT_TRUE(until("Combat"));
    EXPECT_EQ(g_CombatSystem.ack["BattleInfo"]["SelfFormation"][0]["BuffList"].json(), "[20001]");
    ASSERT_TRUE(settlement("LegionBossBalance"));
    EXPECT_GT(kLegionHandler->legionbossHit, 0);
    EXPECT_EQ(text("left"), "攻击次数: 2/3");
    EXPECT_TRUE(see<Node>("killed").visible);
    EXPECT_EQ(see<Node>("btnAgain").grey, Node::Yes);
    tap("btnAgain");
    EXPECT_EQ(said(), "BOSS已经被击杀");
    // A whole day later his own fights are full again. The settlement is still open and takes up
    // the new count from the answer.
    moveClock(86'400'000);
    send(MSG_ID::WS_Legion_GetSelfInfo_Req);
    pass(0.1);
    EXPECT_EQ(text("left"), "攻击次数: 3/3");
    enter("btnReturn", "LegionBoss");
    EXPECT_FALSE(g_CombatSystem.isFighting());
    EXPECT_EQ(see<Button>("fight").title->text, "挑战第" + std::to_string(id + 1) + "关");

    // Bosses are counted from 1 and the rows from 0, so boss 5, for example, stands in row 4.
    std::string stage = "stages/" + std::to_string(id - 1);
    tap(stage + "/chest");
    EXPECT_EQ(text(stage + "/chestText"), "本月已领取");
    EXPECT_EQ(player->count({Type::Item, 2040501}), qoLegionBossTable[id].passAward[2].count);
    enter("close", "LegionScene");
}

TEST_F(Legionary, WhoHasFightsLeftForFallenBossesHearsWhenTheyComeBack) {
    lead();
    // Fallen on the server, and then asked for, as the client keeps a list of its own. His own
    // three fights are untouched: it is not for lack of them that the button is grey.
    for (Value boss : legion().data["Bosses"]) boss.set("LeftHp", 0);
    WS_LegionBoss_GetInfo_Req();
    enter("boss", "LegionBoss");
    EXPECT_EQ(text("left"), "3/3");
    EXPECT_EQ(see<Node>("fight").grey, Node::Yes);
    tap("fight");
    EXPECT_TRUE(said().starts_with("已开启的首领均已被击败，重置倒计时:0")) << said();  // until five in the morning
}

// Done twice, since a fight given up could leave something behind that blocks the second one or
// its way back.
TEST_F(Legionary, WhoeverRunsAwayFromABossCanTurnBack) {
    lead();
    enter("boss", "LegionBoss");
    for (bool again : {false, true}) {
        enter("fight", "LegionBossHalo");
        enter("fight", "Embattle");
        tap("btnFight");
        ASSERT_TRUE(until("Combat")) << again;
        // The pause is tapped only after the fight has run for some time.
        moveClock(15'000);
        pass(3);
        tap("btnPause");
        EXPECT_TRUE(see<Label>("price").shown());  // he is told what it costs him
        tap("btnExit");
        ASSERT_TRUE(until("LegionBoss"));
    }
}

// Here no server answers by itself. Without an answer the list is empty as well, but this must not
// be taken for a world without legions; the hint comes only with a count of 0. There is then also
// nothing to join quickly.
TEST_F(Game, WhoeverComesToANewServerIsToldThatHeMayFoundTheFirstLegion) {
    showLegionNoWnd();
    EXPECT_FALSE(see<Node>("noLegion").shown());  // before the answer
    answer(MSG_ID::WS_Legion_PageList_Ack, {{"Page", 1}, {"PageSize", 4}, {"LegionCount", 0}, {"LegionList", Value::list()}});
    pass(0.3);
    EXPECT_TRUE(see<Node>("noLegion").shown());
    EXPECT_FALSE(see<Node>("quick").shown());
}

TEST_F(Game, WhoeverHasJustLeftALegionReadsHowLongHeWaitsBeforeHeNamesHisOwnOrSeeksAnother) {
    // 3700 seconds are one hour, one minute and 40 seconds. Only the part up to the minutes is
    // compared, so the seconds that pass during the taps don't matter.
    g_GameData.set("LegionInfo", {{"LeftTm", 3700}});
    showLegionNoWnd();
    answer(MSG_ID::WS_Legion_PageList_Ack, {{"Page", 1}, {"LegionCount", 1}, {"LegionList", Value::list({Value{{"LegionId", 1}}})}});
    for (auto [tab, wait] : {std::pair("tab1", "wait"), {"tab2", "waitToFound"}, {"tab3", "waitToApply"}}) {
        tap(tab);
        EXPECT_TRUE(see<Label>(wait).shown() && see<Label>(wait).text.starts_with("冷却时间:01:01:")) << tab;
    }
}

// A frame may take longer than the second it stands for. 100 frames of 1.5 seconds are 150
// seconds, which leaves 850 of 1000; taking one second off at each call would leave about 900.
TEST_F(Game, SlowFramesDontProlongTheWaitForANewLegion) {
    Served::Clock clock;
    g_GameData.set("LegionInfo", {{"LeftTm", 1000}});
    kLegionHandler->onSecond();
    for (int frame = 0; frame < 100; frame++, kLegionHandler->onSecond()) moveClock(1500);
    EXPECT_NEAR(legionInfo()["LeftTm"].real(), 850, 2);
}

// Each row has one cause for the sign and nothing else. "Welfare":1 is welfare already taken, and
// stands in the other rows so that it doesn't light the sign in place of the cause under test.
TEST_F(Game, TheLegionWaitsWithWhatCanBeDoneThere) {
    struct Case {
        const char *detail, *own;
        bool waits;
    };
    g_GameData.set("BaseInfo", {{"Level", 60}});
    // With the time at 1000, a training that ends at 1000 is finished and calls him, while one
    // that ends at 9000 does not.
    kTimeHandler->setServerTime(1000);
    for (auto [detail, own, waits] :
         {Case{"{}", R"({"Welfare":1})", false},
          {"{}", R"({"Welfare":0})", true},
          {R"({"Train":[{"State":2,"EndTm":1000}]})", R"({"Welfare":1})", true},
          {R"({"Train":[{"State":2},{"State":2,"EndTm":9000},{"State":0}]})", R"({"Welfare":1})", false},
          {R"({"Rolling":{"OpenCount":3,"State":1}})", R"({"Welfare":1})", true},
          {R"({"Rolling":{"OpenCount":3,"State":0}})", R"({"Welfare":1})", false},
          {R"({"LegionHongbao":[{"State":0,"LeftCount":1}]})", R"({"Welfare":1,"Hongbao":{"GainCount":4,"GainMax":5}})", true},
          {R"({"LegionHongbao":[{"State":0,"LeftCount":1}]})", R"({"Welfare":1,"Hongbao":{"GainCount":5,"GainMax":5}})", false},
          {R"({"BossInfoList":[{"State":2}]})", R"({"Welfare":1,"LegionBoss":{"FightCount":3,"FightMax":3}})", false},
          {R"({"BossInfoList":[{"State":3,"AwardState":1}]})", R"({"Welfare":1,"LegionBoss":{"FightCount":3,"FightMax":3}})", true},
          {R"({"LegionDinner":{"OpenState":1,"SelfState":0}})", R"({"Welfare":1})", true}}) {
        g_GameData.set("LegionInfo", Value::parse(own));
        kLegionHandler->legionDetail = Value::parse(detail);
        // The buildings open with the legion's level. At level 1 the same causes must be silent,
        // except for an envelope that he may still grab.
        for (int level : {6, 1}) {  // at the first level only envelopes don't ask for more
            kLegionHandler->legionDetail.set("LegionBaseInfo", {{"Level", level}});
            kLegionHandler->onSecond();
            EXPECT_EQ(kLegionHandler->hasNotify, waits && (level == 6 || kLegionHandler->legionDetail["LegionHongbao"]))
                << detail << own << level;
        }
    }
}

// ---- The server's rules

struct LegionRules : Served {
    // A Wednesday at noon: the dinner has only its leftovers to give, the bosses can be fought,
    // and the evening's blessings are hours away.
    LegionRules() {
        waitUntil(12, 3);
        comeOfAge(*player);
    }
    // A second player on the same server, who speaks by hear() and whose records can be read
    // directly.
    Ref<Player> another() {
        auto other = world.enter(1002, 1);
        comeOfAge(*other, "云长");
        return other;
    }
    // Begins a fight and writes its result without sending it. The caller decides when, how often,
    // or after which change the server gets it. The boss must be open and one of the day's fights
    // left, or there is no seed.
    Value wound(int boss, double perCent) {  // the result of a fight that took so much
        Value seed = ask(MSG_ID::WS_LegionBoss_StartFight_Req, {{"BossId", boss}})["BattleInfo"]["RandomSeed"];
        Value result = {{"RandomSeed", seed}, {"HpPercent", perCent}, {"HurtHp", 1000}};
        // Comes last, as it is reckoned from the fields already set and from the player's ticket.
        // Changing a field after this makes the server refuse the result.
        result.set("Sign", fightResultReqSign(result, player->id(), player->ticket));
        return result;
    }
    // Joins the awards of several letters into one list, so an award sent twice doesn't equal the
    // single one. Without such a letter it gives "[]".
    std::string enclosed(std::string_view title) {  // in all letters of that title
        std::vector<Award> all;
        for (Value letter : player->list("Mails"))
            if (letter["Title"].text() == title)
                for (auto& award : awardsOf(letter["AwardList"])) all.push_back(award);
        return awardList(all).json();
    }
    static std::vector<std::string> lettersOf(Player& one) {
        std::vector<std::string> all;
        for (Value letter : one.list("Mails")) all.push_back(letter["Content"].text());
        return all;
    }
    // Asks the server each time, which also brings its bosses up to the present hour. Their
    // numbers begin at 1, the list at 0.
    Value boss(int id) { return ask(MSG_ID::WS_LegionBoss_GetInfo_Req)["BossInfoList"][id - 1]; }
    int newsOfVictories() {  // that the last request brought
        return int(std::ranges::count_if(frames, [](auto& frame) { return frame.find("斩落了军团首领") != frame.npos; }));
    }
    // All arts get the same level. Without people no boss falls and no dinner is opened by others,
    // so the numbers in a test come from its own requests.
    void foundOfLevel(int level) {  // without people, so nobody else does anything
        Legion legion = foundLegion("蜀汉", 1005, player->id());
        for (Value tech : legion.data["LegionTech"]) tech.set("Level", level);
    }
};

// Joining quickly makes him an ordinary member. One record carries the fields of all the requests,
// so that each is refused for his rank and not for something it lacks.
TEST_F(LegionRules, OnlyOfficersRunIt) {
    ask(MSG_ID::WS_Legion_JoinQuick_Req);
    Value about = {
        {"PlayerId", legionOf(player->id()).members()[2]}, {"Office", 2}, {"Signature", "夺权"}, {"LegionName", "夺权"}, {"IconId", 1005}};
    for (MSG_ID request :
         {MSG_ID::WS_LegionManage_Kick_Req, MSG_ID::WS_LegionManage_OfficeSet_Req, MSG_ID::WS_LegionManage_Signature_Req,
          MSG_ID::WS_LegionManage_JoinSet_Req, MSG_ID::WS_LegionManage_ApplyPass_Req, MSG_ID::WS_LegionManage_ApplyRefuse_Req,
          MSG_ID::WS_Legion_NameChange_Req, MSG_ID::WS_Legion_IconChange_Req})
        EXPECT_EQ(refused(request, about), LegionError::NoRight) << nameOf(request);
    EXPECT_EQ(refused(MSG_ID::WS_Legion_Create_Req, about), LegionError::HasLegion);
}

// Between two players nothing is decided by the server itself: the applicant waits, and each step
// reaches the other by letter. The founder then hands out an office, throws the man out and leaves
// as the last.
TEST_F(LegionRules, APlayerWaitsForAPlayersAnswer) {
    EXPECT_EQ(refused(MSG_ID::WS_Legion_Create_Req, {{"LegionName", ""}, {"IconId", 1005}}), LegionError::BadName);
    EXPECT_EQ(refused(MSG_ID::WS_Legion_Create_Req, {{"LegionName", "虎豹骑"}, {"IconId", 1005}}), EErrorCode::NameUsed);
    Value id = ask(MSG_ID::WS_Legion_Create_Req, {{"LegionName", "蜀汉"}, {"IconId", 1005}})["LegionInfo"]["LegionId"];
    auto other = another();
    std::string heard;
    other->line = [&](const std::string& frame) { heard += frame; };
    auto lastLetter = [&] { return other->list("Mails")[other->list("Mails").size() - 1]["Content"].text(); };
    legionOf(player->id()).data["Applicants"].add(firstPerson);
    // He applies twice, and the leader gets one letter.
    for (int tap = 0; tap < 2; tap++) other->hear(MSG_ID::WS_Legion_Apply_Req, {{"LegionId", id}});
    EXPECT_EQ(std::ranges::count(lettersOf(*player), "云长申请加入军团【蜀汉】，请主公到军团大厅的“审核”中定夺。"), 1);
    Value applicants = ask(MSG_ID::WS_Legion_GetApply_Req)["LegionApply"];
    // The person of the people had applied earlier, so the order isn't that of arrival.
    EXPECT_EQ(applicants[0]["PlayerId"].num(), other->id()) << "the people stand before him";
    ask(MSG_ID::WS_LegionManage_ApplyRefuse_Req, {{"PlayerId", other->id()}});
    EXPECT_EQ(lastLetter(), "军团【蜀汉】婉拒了主公的申请。");
    other->hear(MSG_ID::WS_Legion_Apply_Req, {{"LegionId", id}});
    EXPECT_FALSE(legionOf(other->id()));
    ask(MSG_ID::WS_LegionManage_ApplyPass_Req, {{"PlayerId", other->id()}});
    EXPECT_EQ(legionOf(other->id()).name(), "蜀汉");
    EXPECT_EQ(lastLetter(), "军团【蜀汉】接受了主公的申请。");
    // Though he has asked for nothing, his client is told to fetch his own legion's information
    // again; otherwise it wouldn't know that he was let in.
    EXPECT_NE(heard.find("\"SyncId\":" + std::to_string(int(MSG_ID::WS_Legion_GetSelfInfo_Req))), heard.npos);

    // As long as another member is there, a leader can't simply leave. After the kick he is alone
    // and can.
    EXPECT_EQ(refused(MSG_ID::WS_Legion_Quit_Req), LegionError::HandOverFirst);
    ask(MSG_ID::WS_LegionManage_OfficeSet_Req, {{"PlayerId", other->id()}, {"Office", ELegionOffice::Adviser}});
    EXPECT_EQ(lastLetter(), "主公现为军团【蜀汉】的军师。");
    ask(MSG_ID::WS_LegionManage_Kick_Req, {{"PlayerId", other->id()}});
    ask(MSG_ID::WS_Legion_Quit_Req);
    EXPECT_FALSE(legionById(id.num()));  // it ends with its last member
    EXPECT_EQ(refused(MSG_ID::WS_Legion_JoinQuick_Req), LegionError::JustLeft);
    // The function held a reference to the local string, and must not outlive it.
    other->line = {};
}

// The leadership goes to one of the people, who then lets in those who wait. With a single seat
// left it shows who comes first: the player, though the other had applied before him.
TEST_F(LegionRules, WhoeverWaitsIsLetInByALeaderOfThePeopleAsLongAsThereIsRoom) {
    constexpr int Heir = firstPerson, Late = firstPerson + 1;
    ask(MSG_ID::WS_Legion_Create_Req, {{"LegionName", "蜀汉"}, {"IconId", 1005}});
    Legion legion = legionOf(player->id());
    // Fills the legion with its future leader and then with people, leaving out Late, who has to
    // stay an applicant.
    for (int person = Heir; hasRoom(legion); person = person == Heir ? Late + 1 : person + 1) enrol(legion, person);
    // Takes the last one enrolled away again, which makes exactly one seat. The heir was the first
    // to be enrolled, so he remains.
    legion.data["Members"].remove(legion.data["Members"].size() - 1);
    auto other = another();
    for (int waiting : {Late, other->id()}) legion.data["Applicants"].add(waiting);
    ask(MSG_ID::WS_LegionManage_OfficeSet_Req, {{"PlayerId", Heir}, {"Office", ELegionOffice::Leader}});
    EXPECT_EQ(legionOf(other->id()).name(), "蜀汉");
    EXPECT_EQ(lettersOf(*other).back(), "军团【蜀汉】接受了主公的申请。");
    EXPECT_TRUE(holds(legion.data["Applicants"], Late)) << "there was room for one";
}

// At this level a share is 80, so the double one has to take 160 out of the common pool, and not
// 80.
TEST_F(LegionRules, ADoubleShareTakesTwoFromThePool) {
    foundOfLevel(5);
    waitUntil(19);
    int pool = ask(MSG_ID::WS_LegionGame_GetDinner_Req)["LegionDinner"]["LeftTili"].num();
    EXPECT_EQ(ask(MSG_ID::WS_LegionGame_DinnerGain_Req, {{"Type", 2}})["LegionDinner"]["LeftTili"].num(), pool - 160);
    EXPECT_EQ(ask(MSG_ID::WS_LegionGame_GetDinnerLog_Req)["LogList"].size(), 1);  // he hasn't opened it himself
}

// The eleventh blessing changes nothing: the level stays at 10, which gives a fifth more health.
// It counts in his own line-up, but not in the troop others meet while he is away, nor in fights
// between servers.
TEST_F(LegionRules, ABlessingStaysAtItsTopAndAtHome) {
    foundOfLevel(10);
    auto health = [](const Value& troop) { return troop["HeroList"][0]["HeroAttr"][EAttrType::HP - 1][2].num(); };
    // Measured before the first blessing, as everything below is compared with it.
    int plain = health(lineup(*player));
    for (int times = 0; times < 11; times++) bless(legionOf(player->id()), firstPerson, EAttrType::HP);
    EXPECT_EQ(ask(MSG_ID::WS_LegionGame_GetBless_Req)["LegionBless"][0]["Level"].num(), 10);
    // Health is a whole number for each hero, so rounding may make a small difference.
    EXPECT_NEAR(health(lineup(*player)), plain * 1.2, 2);
    EXPECT_EQ(health(troopOf(player->id())), plain);  // he is off line

    Value champion = ask(MSG_ID::WS_CrossServer_GetLadderList_Req)["LadderList"][0]["PlayerBaseInfo"];
    Value order = ask(MSG_ID::WS_CrossServer_CommonFightStart_Req, {{"PlayerId", champion["PlayerId"]}})["BattleInfo"];
    EXPECT_EQ(health(order["SelfFormation"][0]), plain);
    EXPECT_FALSE(order["SelfFormation"][0]["BattleAttrList"].find("BattleAttrType", int(BonusKind::Blessing)));
}

// The people bless in the evening without being asked. The log is compared with the members by
// name, and each who appears in it must have the VIP rank that the first level demands of a
// player.
TEST_F(LegionRules, WhoPlaysInTheEveningFindsItBlessed) {
    ask(MSG_ID::WS_Legion_JoinQuick_Req);
    waitUntil(20);
    int active = 0;
    for (Value blessing : ask(MSG_ID::WS_LegionGame_GetBless_Req)["LegionBless"]) active += blessing["Level"].flag();
    EXPECT_GT(active, 0);
    for (Value entry : ask(MSG_ID::WS_LegionGame_GetBlessLog_Req)["LogList"])  // by those who may, as among players
        for (int member : legionOf(player->id()).members())
            if (memberName(member) == entry["RoleName"].text())
                EXPECT_GE(summaryOf(member)["VipLevel"].num(), qoLegionBlessTable[1].vipLvl);
}

TEST_F(LegionRules, TheDinnerFeedsEachOnce) {
    foundOfLevel(5);
    // Gives the stamina that one request brought, and 0 if it was refused, so that both outcomes
    // fit into one comparison.
    auto eats = [&](int type) {
        int before = player->count({Type::Tili});
        return refused(MSG_ID::WS_LegionGame_DinnerGain_Req, {{"Type", type}}) ? 0 : player->count({Type::Tili}) - before;
    };
    EXPECT_EQ(eats(2), 0);  // at noon only leftovers
    // The leftovers are less than the full share of the evening: 64 against 80. They count as his
    // meal of that dinner, so he gets no second one until the next opens at seven.
    EXPECT_EQ(eats(0), 64);
    EXPECT_EQ(eats(0), 0);
    waitUntil(18);
    EXPECT_EQ(eats(0), 0);
    waitUntil(19);
    EXPECT_EQ(eats(0), 80);
    waitUntil(6);  // a new day, but still the same dinner
    EXPECT_EQ(eats(0), 0);
}

// Nine come for eight shares. Each share is at least 10000, the eight together make exactly
// 300000, and the ninth gets nothing.
TEST_F(LegionRules, AnEnvelopeIsSharedOutToTheLastCoin) {
    foundOfLevel(2);
    ask(MSG_ID::WS_LegionGame_SendHongbao_Req, {{"Type", ELegionHongbaoType::SupreGold}});
    int sum = 0, shares = 0;
    for (int account = 2001; account <= 2009; account++) {
        auto member = world.enter(account, 1);
        enrol(legionOf(player->id()), member->id());
        int before = member->count({Type::Gold});
        member->hear(MSG_ID::WS_LegionGame_GainHongbao_Req, {{"UUID", 1}});
        sum += member->count({Type::Gold}) - before;
        shares += member->count({Type::Gold}) - before >= 10000;
    }
    EXPECT_EQ(sum, 300000);
    EXPECT_EQ(shares, 8);
}

// Follows two bosses through a month. He has three fights on a day: two fell the first boss, the
// third wounds the second, and then the count is used up.
TEST_F(LegionRules, BossesFallInTurnAndComeBack) {
    foundOfLevel(3);
    EXPECT_EQ(refused(MSG_ID::WS_LegionBoss_StartFight_Req, {{"BossId", 2}}), LegionError::BossClosed);
    EXPECT_EQ(refused(MSG_ID::WS_LegionBoss_GetAward_Req, {{"BossId", 1}}), EErrorCode::ConditionNotMet);
    // The forged result is a copy made from the text, with another percentage under the old
    // signature. The true one must stay unchanged, as it is sent afterwards.
    Value result = wound(1, 42.875), forged = Value::parse(result.json());
    forged.set("HpPercent", 100);
    EXPECT_EQ(refused(MSG_ID::WS_LegionBoss_FightResult_Req, forged), EErrorCode::ConditionNotMet);
    // The same result is sent twice and counts once: 100 - 42.875 is 57.125. These fractions are
    // eighths, which a double holds exactly, so they can be compared for equality.
    for (int sent = 0; sent < 2; sent++) ask(MSG_ID::WS_LegionBoss_FightResult_Req, result);
    EXPECT_EQ(boss(1)["LeftHp"].real(), 57.125);
    ask(MSG_ID::WS_LegionBoss_FightResult_Req, wound(1, 57.125));
    EXPECT_EQ(newsOfVictories(), 1);
    EXPECT_NE(player->data.json().find("位列第1名"), std::string::npos);  // a letter
    ask(MSG_ID::WS_LegionBoss_GetAward_Req, {{"BossId", 1}});
    EXPECT_EQ(refused(MSG_ID::WS_LegionBoss_GetAward_Req, {{"BossId", 1}}), EErrorCode::AwardAlreadyGain);
    ask(MSG_ID::WS_LegionBoss_FightResult_Req, wound(2, 10));
    EXPECT_EQ(refused(MSG_ID::WS_LegionBoss_StartFight_Req, {{"BossId", 2}}), EErrorCode::NotEnoughCount);

    // The second boss had 90 left. Back on Thursday he has all his health, and keeps it until
    // Saturday, while the first one stays fallen.
    for (int weekday : {4, 6}) {  // on Thursday the hardest, and also if nobody touches him until Saturday
        waitUntil(6, weekday);
        EXPECT_EQ(boss(1)["State"].num(), ELegionBossState::Pass);
        EXPECT_EQ(boss(2)["LeftHp"].real(), 100);
    }
    waitUntil(6, 1);
    EXPECT_EQ(refused(MSG_ID::WS_LegionBoss_StartFight_Req, {{"BossId", 2}}), LegionBossesRest);
    Value fights = ask(MSG_ID::WS_Legion_GetSelfInfo_Req)["LegionInfo"]["LegionBoss"];
    EXPECT_EQ(fights["FightCount"], fights["FightMax"]);   // so nothing calls him there
    // The first step leads from Monday to Tuesday, each further one a whole week on.
    for (int week = 0; week < 3; week++) waitUntil(6, 2);  // and in a new month all, with their chests
    EXPECT_EQ(boss(1)["State"].num(), ELegionBossState::Fighting);
    EXPECT_EQ(boss(1)["AwardState"].num(), 0);
}

// The people fell him after his blow, and soon he is back. The reward for his place and the chest
// must not be lost by that: neither is there at noon on Wednesday, and both are on Thursday
// morning.
TEST_F(LegionRules, WhoHasStruckTheNewestBossHasHisPlaceWhenHeComesBack) {
    foundOfLevel(3);
    Legion legion = legionOf(player->id());
    enrol(legion, firstPerson + people - 1);
    // The answer isn't needed; the question is put so that the server has set out the bosses
    // before their records are changed below.
    boss(1);
    int newest = limitOf(legion, Tech::LegionBoss);
    for (int fallen = 1; fallen < newest; fallen++) legion.data["Bosses"].find("BossId", fallen).set("LeftHp", 0);
    ask(MSG_ID::WS_LegionBoss_FightResult_Req, wound(newest, 0.1));
    EXPECT_EQ(enclosed("军团首领排名奖励"), "[]");
    waitUntil(6, 4);
    EXPECT_EQ(boss(newest)["State"].num(), ELegionBossState::Fighting);
    EXPECT_EQ(boss(newest)["AwardState"].num(), 1);
    EXPECT_NE(enclosed("军团首领排名奖励"), "[]");
}

// The first request of a new member lets the people catch up on their fights. Several bosses fall
// in it, as the third one shows, but only one piece of news may come.
TEST_F(LegionRules, OneNewsTellsOfAllBossesThatPeopleFellAtOnce) {  // each would scroll over his screen by itself
    ask(MSG_ID::WS_Legion_JoinQuick_Req);
    EXPECT_EQ(newsOfVictories(), 1);
    EXPECT_EQ(boss(3)["State"].num(), ELegionBossState::Pass);
}

TEST_F(LegionRules, WhomItsLeaderThrowsOutDoesNotWalkInAgain) {
    player->gain({Type::Diamond, 0, 5000});
    ask(MSG_ID::WS_Legion_Create_Req, {{"LegionName", "蜀汉"}, {"IconId", legionSettings()["legionhead"][0]}});
    // Anyone of level 1 or more may enter without asking, so only the memory of having been thrown
    // out can keep the man away.
    ask(MSG_ID::WS_LegionManage_JoinSet_Req, {{"LimitLvl", 1}, {"Confirm", 0}});
    auto people = [&] { return peopleOf(legionOf(player->id())); };
    // Goes in steps of 11 minutes with a heartbeat at each, so the server's people act little by
    // little, as they do while a player is there. Three hours make 17 steps.
    auto wait = [&](int hours) {
        for (int minutes = 0; minutes < hours * 60; minutes += 11) {
            moveClock(11 * 60'000);
            ask(MSG_ID::WS_Common_HeartBeat_Req);
        }
    };
    wait(3);
    ASSERT_FALSE(people().empty());
    int outcast = people().front();
    ask(MSG_ID::WS_LegionManage_Kick_Req, {{"PlayerId", outcast}});
    wait(3);
    EXPECT_EQ(std::ranges::count(people(), outcast), 0);
}

TEST_F(LegionRules, WhoFoundsALegionWhenEverybodyHasOneWinsSomeOver) {
    auto other = another();
    Legion crowd = foundLegion("群雄", 1005, other->id());
    // Everybody without a legion is put into the crowd, so that nobody is free and a new legion
    // can grow only by winning people from others.
    for (int person = firstPerson; person < firstPerson + people; person++)
        if (!legionOf(person)) enrol(crowd, person);
    size_t taken = crowd.members().size();
    ask(MSG_ID::WS_Legion_Create_Req, {{"LegionName", "蜀汉"}, {"IconId", 1005}});
    ask(MSG_ID::WS_LegionManage_JoinSet_Req, {{"LimitLvl", 1}, {"Confirm", 0}});
    for (int day = 0; day < 30; day++) {
        waitUntil(12);
        ask(MSG_ID::WS_Common_HeartBeat_Req);
    }
    EXPECT_EQ(legionOf(player->id()).members().size(), 8u);
    // The crowd belongs to a player and loses nobody. The sum over all legions still equals the
    // number of people: none was dropped on the way, and none stands in two legions.
    EXPECT_EQ(crowd.members().size(), taken) << "from another player";
    size_t all = 0;
    for (auto& legion : legions()) all += peopleOf(legion).size();
    EXPECT_EQ(all, size_t(people));
}

TEST_F(LegionRules, ItsPeopleGiveEachAtHisOwnTime) {
    ask(MSG_ID::WS_Legion_JoinQuick_Req);
    waitUntil(11);
    std::set<double> times;
    double last = serverTime();
    for (Value entry : ask(MSG_ID::WS_Legion_GetLog_Req)["LogList"]) {
        // exchange gives the time of the entry before and keeps this one's, so no entry may be
        // younger than the one above it. Afterwards "last" is the time of this entry, which the
        // next line relies on.
        EXPECT_LE(entry["Tm"].real(), std::exchange(last, entry["Tm"].real()));
        // A set takes each time only once, so a second donation at the same moment makes the
        // insertion fail.
        if (entry["Type"].num() == ELegionLogType::Donate) EXPECT_TRUE(times.insert(last).second) << entry.json();
    }
    EXPECT_GE(times.size(), peopleOf(legionOf(player->id())).size());
}

TEST_F(LegionRules, WhoHasSleptForMonthsIsNotToldOfEachMorningsVictories) {
    ask(MSG_ID::WS_Legion_JoinQuick_Req);
    waitUntil(12);
    ask(MSG_ID::WS_Common_HeartBeat_Req);  // this morning's envelopes end on another morning
    // Sixty days pass without a single request. Everything is made up for in the heartbeat after
    // them, where sixty mornings could bring as many pieces of news.
    for (int day = 0; day < 60; day++) waitUntil(12);
    ask(MSG_ID::WS_Common_HeartBeat_Req);
    EXPECT_LE(newsOfVictories(), 2);  // of today, and of the bosses' last return
}

TEST_F(LegionRules, AmongPeopleTheMightierHurtThemMore) {
    ask(MSG_ID::WS_Legion_JoinQuick_Req);
    // A map is ordered by its keys, so its first entry is the lowest level and its last the
    // highest. With only one level both would be the same, which is why the size is checked
    // before.
    std::map<int, double> damage;  // by level
    for (int id = 1; id <= 6; id++)
        for (Value hurt : ask(MSG_ID::WS_LegionBoss_GetHurtRank_Req, {{"BossId", id}})["RankList"])
            damage[hurt["PlayerInfo"]["Level"].num()] += hurt["HurtHp"].real();
    ASSERT_GT(damage.size(), 1u);
    EXPECT_GT(damage.rbegin()->second, 5 * damage.begin()->second);
}

TEST_F(LegionRules, OnMondaysNobodyFightsThem) {
    ask(MSG_ID::WS_Legion_JoinQuick_Req);
    // The sum of what is left to all bosses; it falls with any blow, whoever strikes it and
    // whomever it hits.
    auto health = [&] {
        double sum = 0;
        for (Value one : ask(MSG_ID::WS_LegionBoss_GetInfo_Req)["BossInfoList"]) sum += one["LeftHp"].real();
        return sum;
    };
    waitUntil(12, 0);
    double sunday = health();
    waitUntil(12, 1);
    EXPECT_EQ(health(), sunday);
}

// The fight is begun as a member and reported as a stranger. The damage goes to the legion he
// fought for, and his award is not withheld.
TEST_F(LegionRules, AFightCountsForWhoIsThrownOutDuringIt) {
    foundOfLevel(3);
    auto leader = another();
    Legion legion = legionOf(player->id());
    enrol(legion, leader->id());
    legion.data.set("LeaderId", leader->id());
    Value result = wound(1, 42.875);
    leader->hear(MSG_ID::WS_LegionManage_Kick_Req, {{"PlayerId", player->id()}});
    ASSERT_FALSE(legionOf(player->id()));
    EXPECT_TRUE(ask(MSG_ID::WS_LegionBoss_FightResult_Req, result)["AwardList"].size());
    EXPECT_EQ(legionOf(leader->id()).data["Bosses"][0]["LeftHp"].real(), 57.125);
    EXPECT_NE(player->data.json().find("军团来信"), std::string::npos);
}

// Somebody else fells the boss between the start and the result. He gets the award for his fight
// all the same, and a letter tells him that it no longer counts for the ranking.
TEST_F(LegionRules, WhoComesTooLateForABossIsTold) {
    foundOfLevel(3);
    Value result = wound(1, 10);
    legionOf(player->id()).data["Bosses"][0].set("LeftHp", 0);
    EXPECT_TRUE(ask(MSG_ID::WS_LegionBoss_FightResult_Req, result)["AwardList"].size());
    EXPECT_NE(player->data.json().find("不再计入排行"), std::string::npos);
}

// His fight starts before the day turns and ends after it. In the morning the people would strike
// too, but they have to leave him this boss, so that his blow of 20 is the one that fells it.
TEST_F(LegionRules, PeopleFellNoBossInTheMorningAtWhomAPlayerStrikes) {
    leadBestLegion(*player);
    Legion legion = legionOf(player->id());
    waitUntil(4, 5);  // a Friday: none comes back
    moveClock(40 * 60'000);
    player->keepInStep();
    legion.data["LegionTech"].find("LegionTechId", Tech::LegionBoss).set("Level", 15);  // the last one is left to players anyway
    int id = ask(MSG_ID::WS_LegionBoss_GetInfo_Req)["BossInfoList"].find("State", ELegionBossState::Fighting)["BossId"].num();
    legion.data["Bosses"].find("BossId", id).set("LeftHp", 20);
    Value result = wound(id, 20);
    int day = serverDay();
    moveClock(10 * 60'000);
    // Makes sure that the ten minutes really led over the turn of the day; otherwise the people
    // would have had no morning to act in.
    ASSERT_GT(serverDay(), day);
    player->keepInStep();
    ask(MSG_ID::WS_LegionBoss_FightResult_Req, result);
    EXPECT_EQ(newsOfVictories(), 1);
    EXPECT_EQ(player->data.json().find("不再计入排行"), std::string::npos);
}

// Adds up the levels of all legions on two pages, so it doesn't matter which of them rise. Only
// the heartbeats of a month lie between the two counts.
TEST_F(LegionRules, LegionsOfOthersRiseToo) {
    auto levels = [&] {
        int sum = 0;
        for (int page = 1; page <= 2; page++)
            for (Value legion : ask(MSG_ID::WS_Legion_PageList_Req, {{"Page", page}})["LegionList"]) sum += legion["Level"].num();
        return sum;
    };
    int before = levels();
    for (int day = 0; day < 30; day++) {
        waitUntil(12);
        ask(MSG_ID::WS_Common_HeartBeat_Req);
    }
    EXPECT_GT(levels(), before + 5);
}

// He leaves with a training under way, a chest not taken and a game not ended. All three must be
// settled, the last two by letter, though he has another legion by then.
TEST_F(LegionRules, WhatHeLeavesBehindInALegionIsHis) {
    foundOfLevel(6);
    int points = player->hero(1001)["HeroSubInfo"]["SkillPoint"].num();
    ask(MSG_ID::WS_LegionGame_TrainStart_Req, {{"TemplateList", Value::list({1001})}, {"TrainMode", 3}});
    ask(MSG_ID::WS_LegionBoss_FightResult_Req, wound(1, 100));
    ask(MSG_ID::WS_LegionGame_RollingOpen_Req);
    player->own("Legion").set("Reels", Value::list({HeadSymbol, HeadSymbol, HeadSymbol, HeadSymbol, 1}));
    ask(MSG_ID::WS_Legion_Quit_Req);
    // Founded directly on the server, which passes over the wait that would hold him back after
    // leaving.
    foundLegion("蜀汉", 1005, player->id());
    // Looks on two evenings. The amounts are the same on both, so nothing is given out a second
    // time.
    for (int look = 0; look < 2; look++) {
        waitUntil(23);
        ask(MSG_ID::WS_Common_HeartBeat_Req);
        EXPECT_EQ(player->hero(1001)["HeroSubInfo"]["SkillPoint"].num(), points + 400);
        EXPECT_EQ(enclosed("军团首领未领奖励"), awardList(summed(qoLegionBossTable[1].passAward)).json());
        EXPECT_EQ(enclosed("翻滚吧宝藏未领奖励"), awardList(rollingAward(4)).json());
    }
}

// The other player stays away for three months while the boss is felled in each. The chest of one
// month must not replace that of another: a single letter brings all three, added up.
TEST_F(LegionRules, EachMonthsChestsAreHisHoweverLongHeStaysAway) {
    foundOfLevel(3);
    auto other = another();
    enrol(legionOf(player->id()), other->id());
    other->hear(MSG_ID::WS_LegionBoss_GetInfo_Req, Value::record());
    std::vector<Award> chests;
    for (int month = 0; month < 3; month++) {
        ask(MSG_ID::WS_LegionBoss_FightResult_Req, wound(1, 100));
        // Even the first round, which starts on a Wednesday, covers 34 days, so each leads into
        // another month, where the boss can be felled again.
        for (int week = 0; week < 5; week++) waitUntil(12, 2);
        for (auto& award : qoLegionBossTable[1].passAward) chests.push_back(award);
    }
    other->hear(MSG_ID::WS_Login_Game_Req, Value::record());
    EXPECT_EQ(other->list("Mails").find("Title", "军团首领未领奖励")["AwardList"].json(), awardList(summed(chests)).json());
}

// With so much health, one who healed himself by a share of it could never be felled.
TEST_F(LegionRules, EveryBossCanBeWornDown) {
    foundOfLevel(15);
    makeMighty(*player);
    boss(1);
    for (auto& row : qoLegionBossTable) {
        // His fights of today are forgotten before each boss, or the day's count would end the row
        // after three.
        player->today("Legion").remove("BossFights");
        CombatStart start;
        start.record = ask(MSG_ID::WS_LegionBoss_StartFight_Req, {{"BossId", row.id}})["BattleInfo"];
        start.type = COMBAT_TYPE_LEGIONBOSS;
        start.autoCombat = true;
        qoCombat battle(start, nullptr);
        while (!battle.isOver()) battle.step();
        auto& foe = battle.getCombatPlayer(ForceType::Right);
        EXPECT_GT(foe.getBigBossCurrHpPercent(), 0) << row.id;
        EXPECT_GT(foe.getBigBossCurrHpPercent() / 100 * foe.getMaxTotalHp(),
                  0.5 * battle.getCombatPlayer(ForceType::Left).getBigBossHitHpStat())
            << row.id;
        // Marked as fallen, whatever the fight brought, because the next boss opens only then.
        legionOf(player->id()).data["Bosses"].find("BossId", row.id).set("LeftHp", 0);
    }
}

// People leave three tenths of the last open one to players, and he is back after some days.
TEST_F(LegionRules, TheLateBossesYieldToAWellArmedLineUp) {
    foundOfLevel(15);
    boss(1);
    for (auto [id, least] : {std::pair(9, 5.0), {16, 1.0}}) {
        // All the bosses before him have to be fallen, or the fight couldn't be started. Two
        // fights are begun in all, which a single day allows.
        for (int before = 1; before < id; before++) legionOf(player->id()).data["Bosses"].find("BossId", before).set("LeftHp", 0);
        CombatStart start;
        start.record = ask(MSG_ID::WS_LegionBoss_StartFight_Req, {{"BossId", id}})["BattleInfo"];
        start.type = COMBAT_TYPE_LEGIONBOSS;
        // The ninth has to lose more than 5 in one fight and the sixteenth more than 1: the later
        // the boss, the less a single fight needs to do.
        EXPECT_GT(woundBy(qoLegionBossTable[id].level, 2, start), least) << id;
    }
}
