/*
 * Checks what a player can change about himself, from face, frame, name and sex to the sound
 * switch, along with gift codes and the list of his fights. The Profile tests drive the client's
 * windows over a wire without a server: a tap leaves a request in sent(), which is compared as
 * text, and the test itself supplies the answer before it goes on. The Served tests need no window
 * and put requests to a real server through ask and refused. Client state lives in globals such as
 * g_GameData, which the fixture fills anew for each test.
 */
#include "base/clock.h"
#include "client/core/qoAudioSystem.h"
#include "client/online/online.h"
#include "client/player/qoTimeHandler.h"
#include "engine/EditBox.h"
#include "features/battle/battle.h"
#include "features/friends/profile.h"
#include "features/legion/qoLegionHandler.h"
#include "features/profile/player.h"
#include "features/session/sync.h"
#include "rules/common/Cells.h"
#include "rules/common/Table.h"
#include "server/legion/legionDispute.h"
#include "server/legion/legions.h"
#include "server/people/people.h"
#include "support/game.h"
#include "support/server.h"
#include <fmt/core.h>

// The globals are filled before g_Self is made. The numbers are chosen for the tests: frame 3 is
// owned and in use, the heroes and the fashion give the choice of faces, and 999 diamonds are one
// short of what a legion's new name costs.
struct Profile : Game {
    Profile() {
        g_GameData = Value::parse(R"({
            "BaseInfo":{"PlayerId":7,"RoleName":"刘备","Level":60,"Sex":1,"HeadId":10002,"HeadBorderId":3,"HeadBorderInfo":[3]},
            "GameEnvInfo":{"ServTime":1000,"TimeZone":0}, "Wealth":{"Diamond":999}, "CDInfo":{"ChangeName":0,"LastChangeTm":0},
            "HeroList":[{"HeroBaseInfo":{"TemplateId":1002,"Star":2,"Quality":3},"FashionList":[]},
                        {"HeroBaseInfo":{"TemplateId":2002,"Star":5,"Quality":1},"FashionList":[20021,999]}]})");
        g_Self = std::make_unique<qoSelf>();
    }
    // Builds the frame exactly as the client writes it, without spaces, since tests compare whole
    // strings. Doubled braces are fmt's way to print a single one.
    static std::string message(MSG_ID id, const char* fields) {
        return fmt::format(R"({{"Header":{{"MsgID":{}}},"Msg":{}}})", int(id), fields);
    }
    // Empties the box directly, so that the result doesn't depend on what stood there. Tests about
    // replacing old text must not use this helper.
    void type(const char* box, const char* text) {
        see<EditBox>(box).show("");
        tap(box);
        stage.type(text);
    }
};

TEST_F(Profile, ChoosesAFaceAndUnlocksAFrame) {
    showSettingWnd();
    tap("changeHead");
    EXPECT_EQ(see<Rows>("heads").count(), 5);  // two lords; the best hero's fashion, he himself, and the other one
    tap("change");
    EXPECT_EQ(said(), "当前在用头像");
    tap("heads/4/choose");
    tap("change");
    EXPECT_EQ(sent(), message(MSG_ID::WS_Common_SetHeadId_Req, R"({"HeadId":1002})"));
    answerNothing();
    EXPECT_EQ(frontWindow()->name, "Setting");

    tap("changeHead");
    tap("tab2");
    EXPECT_EQ(see<Rows>("heads").count(), 29);
    EXPECT_TRUE(see<Node>("heads/1/chosen").visible);  // the one in use
    tap("heads/2/choose");
    EXPECT_FALSE(see<Node>("activate").visible || see<Node>("change").visible);  // comes by itself
    tap("heads/3/choose");
    tap("activate");
    EXPECT_EQ(sent(), message(MSG_ID::WS_Common_ActHeadBorderId_Req, R"({"HeadBorderId":5})"));
    // The answer adds frame 5 to the owned ones but leaves 3 in use. Owning it turns the activate
    // button into the change button, which then sends a request of its own.
    answer(MSG_ID::WS_Common_ActHeadBorderId_Ack, Value::parse(R"({"BaseInfo":{"HeadId":10002,"HeadBorderId":3,"HeadBorderInfo":[3,5]}})"));
    EXPECT_TRUE(see<Node>("heads/3/chosen").visible);
    tap("change");
    EXPECT_EQ(sent(), message(MSG_ID::WS_Common_SetHeadBorderId_Req, R"({"HeadBorderId":5})"));
}

TEST_F(Profile, RefusesNamesThatNobodyMayHave) {
    showSettingWnd();
    tap("changeName");
    struct {
        const char *name, *answer;
    } cases[] = {{"  ", "名称不能为空"}, {"刘 备", "只能输入中文英文数字和下划线"}, {"刘备！", "只能输入中文英文数字和下划线"}};
    // A name of nothing but spaces counts as empty, while a space or a full-width mark inside is a
    // forbidden sign. These are refused by the client alone, so nothing is sent; spaces around a
    // good name are cut off.
    for (auto& c : cases) {
        type("name", c.name);
        tap("sure");
        EXPECT_EQ(said(), c.answer);
    }
    EXPECT_EQ(sent(), "");
    type("name", " 玄德_1 ");
    tap("sure");
    EXPECT_EQ(sent(), message(MSG_ID::WS_Common_SetRoleName_Req, R"({"RoleName":"玄德_1"})"));
    answerNothing();

    // LastChangeTm is read as the moment when the wait ends. Of 48 hours one second is gone below,
    // which leaves 47:59:59. Set to 0 it means no wait, but with ChangeName at 1 the change then
    // needs a card.
    g_GameData.set("CDInfo", {{"ChangeName", 1}, {"LastChangeTm", kTimeHandler->getServerTime() + 48 * 3600}});
    tap("changeName");
    EXPECT_FALSE(see<Node>("sure").visible);
    kTimeHandler->setServerTime(kTimeHandler->getServerTime() + 1);
    pass(1.1);
    EXPECT_EQ(see<Label>("wait").text, "47:59:59后才可再次修改名字");
    g_GameData["CDInfo"].set("LastChangeTm", 0);
    showChangeName(EChangeBaseInfoType::E_NAME);
    EXPECT_EQ(see<Node>("sure").grey, Node::Yes);
    tap("sure");
    EXPECT_EQ(said(), "没有足够的改名卡");
    // He is made the leader before the legion's window opens. With 999 diamonds the tap is
    // refused; with 1000 the open window notices the new sum within about a second.
    kLegionHandler->legionDetail = {{"ManagerInfo", {{"LeaderId", g_Self->getPlayerId()}}}};
    showChangeName(EChangeBaseInfoType::E_LEGION);
    type("name", "蜀汉");
    tap("sure");
    EXPECT_EQ(said(), "没有足够的钻石");
    g_GameData["Wealth"].set("Diamond", 1000);
    pass(1.1);
    EXPECT_EQ(see<Node>("sure").grey, Node::AsAbove);
    tap("sure");
    EXPECT_EQ(sent(), message(MSG_ID::WS_Legion_NameChange_Req, R"({"LegionName":"蜀汉"})"));
}

TEST_F(Profile, TheLongestNameStandsBesideItsButton) {
    // Eight Chinese signs and sixteen Latin ones. The right edge of either must not pass the left
    // edge of the button.
    for (const char* longest : {"诸葛孔明诸葛孔明", "ZHAOYUN_CHANGSHA"}) {
        g_GameData["BaseInfo"].set("RoleName", longest);
        showSettingWnd();
        Box name = see<Label>("name").bounds();
        EXPECT_LE(name.x + name.width, see<Node>("changeName").bounds().x) << longest;
    }
}

TEST_F(Profile, WhateverNameANewPlayerTypesOthersReadWhole) {
    showRoleCreateWnd();
    tap("name");
    see<EditBox>("name").show("");
    stage.type("DragonSlayerFromChangsha");
    const std::string& typed = see<EditBox>("name").text;
    // The box itself decides how much of the 24 letters it takes. Whatever it keeps must come
    // through nameInMarkup unchanged, or others would see a different name than he typed.
    EXPECT_EQ(profile::nameInMarkup(typed), typed);
}

TEST_F(Profile, ChangesSexOnlyWhenItDiffers) {
    showChangeName(EChangeBaseInfoType::E_SEX);
    tap("girl");
    tap("boy");
    tap("sure");
    EXPECT_EQ(sent(), "");
    showChangeName(EChangeBaseInfoType::E_SEX);
    tap("girl");
    tap("sure");
    // The request names no sex, so it must go out only when the choice differs from what he is;
    // tapping girl and then boy has sent nothing.
    EXPECT_EQ(sent(), message(MSG_ID::WS_Common_SetSex_Req, "{}"));
}

TEST_F(Profile, AnotherGiftCodeTakesThePlaceOfTheLastOne) {
    for (const char* code : {"SANGUO", "TAOYUAN"}) {
        showChangeName(EChangeBaseInfoType::E_CODE);
        // Taps and types without the type() helper, which would empty the box and hide a code left
        // over from the first round.
        tap("code");
        stage.type(code);
        tap("sure");
        EXPECT_EQ(sent(), message(MSG_ID::WS_ActivityAct_RedeemCode_Req, fmt::format(R"({{"RedeemCode":"{}"}})", code).c_str()));
        answer(MSG_ID::WS_ActivityAct_RedeemCode_Ack, {});
    }
}

TEST_F(Profile, AnOwnNameTakesThePlaceOfTheOneThatStandsThere) {
    showChangeName(EChangeBaseInfoType::E_NAME);
    // The first round runs in the window for a new name; the loop's last expression then opens the
    // one for a new player. The check for text beforehand makes sure that there is something to
    // replace.
    for (int shown = 0; shown < 2; showRoleCreateWnd(), shown++) {
        ASSERT_NE(see<EditBox>("name").text, "");
        tap("name");
        stage.type("云长");
        EXPECT_EQ(see<EditBox>("name").text, "云长") << frontWindow()->name;
    }
}

TEST_F(Profile, TheEnterKeySendsWhatWasTyped) {
    g_GameData["BaseInfo"].set("VipLevel", 7);
    showChangeName(EChangeBaseInfoType::E_CODE);
    type("code", "TAOYUAN");
    stage.key(KeyPress::Enter);
    EXPECT_EQ(sent(), message(MSG_ID::WS_ActivityAct_RedeemCode_Req, R"({"RedeemCode":"TAOYUAN"})"));
    answer(MSG_ID::WS_ActivityAct_RedeemCode_Ack, {});
    showBulletScreen(EBarrageDungeonType::Tuitu, 10001, 1);
    type("edit", "东风来了");
    stage.key(KeyPress::Enter);
    EXPECT_NE(sent(MSG_ID::WS_Barrage_Send_Req), "");
    answer(MSG_ID::WS_Barrage_Send_Ack, {});
    pass(0.5);
    showRoleCreateWnd();
    type("name", "云长");
    stage.key(KeyPress::Enter);
    EXPECT_EQ(frontWindow()->name, "MessageBox");
}

TEST_F(Profile, KeepsTheSwitches) {
    showSettingWnd();
    bool mute = g_Audio.isSoundMute();
    tap("sound");
    EXPECT_NE(g_Audio.isSoundMute(), mute);
    // The sign for sound must show exactly when it was mute before. The second tap puts the shared
    // audio state back for whatever runs next.
    EXPECT_EQ(see<Node>("soundOn").visible, mute);
    tap("sound");
    EXPECT_EQ(g_Audio.isSoundMute(), mute);
}

TEST_F(Profile, ShowsEveryFightBetweenPlayersAmongHisRecords) {
    // Opens the records and reports whether that sent a request, by the count of frames on the
    // wire. A request is answered at once with an empty list, so the client then holds a list and
    // has no reason to ask until a fight makes it old.
    auto asksAnew = [&] {
        size_t before = wire->sent.size();
        showSettingWnd();
        tap("record");
        bool asks = wire->sent.size() > before;
        if (asks) answer(MSG_ID::WS_Common_RecordList_Ack, {{"RecordList", Value::list()}});
        return asks;
    };
    EXPECT_TRUE(asksAnew());
    EXPECT_FALSE(asksAnew());                                        // nothing new has happened
    // The notice makes the client fetch the arena's list, which is answered first. What counts is
    // that the general list of records has become old too.
    WS_SyncData_Ntf({{"SyncId", MSG_ID::WS_Arena_RecordList_Req}});  // somebody has attacked him
    answer(MSG_ID::WS_Arena_RecordList_Ack, {{"RecordList", Value::list()}});
    EXPECT_TRUE(asksAnew());
    for (MSG_ID fought : {MSG_ID::WS_Arena_FightResult_Ack, MSG_ID::WS_ForKing_FightResult_Ack, MSG_ID::WS_Maze_ExitFightResult_Ack}) {
        answer(fought, Value::record());
        EXPECT_TRUE(asksAnew()) << nameOf(fought);
    }
    answer(MSG_ID::WS_GameLevel_FightResult_Ack, Value::record());
    EXPECT_FALSE(asksAnew());
}

TEST_F(Profile, ComesBackToHisPageFromWhatItHasOpened) {
    auto front = []() -> std::string { return frontWindow()->name; };
    showSettingWnd();
    tap("beStrong");
    ASSERT_EQ(front(), "BeStrong");
    tap("close");
    pass(0.5);
    EXPECT_EQ(front(), "Setting");
    tap("record");
    answer(MSG_ID::WS_Common_RecordList_Ack, {{"RecordList", Value::list()}});
    ASSERT_EQ(front(), "BattleRecord");
    tap("close");
    pass(0.5);
    EXPECT_EQ(front(), "Setting");
}

TEST_F(Served, CountsANameInSignsAndTakesNothingForTheSameOne) {
    // Eight signs, but 24 bytes in UTF-8: a limit counted in bytes would refuse it.
    Value name = {{"RoleName", "常山赵子龙在此也"}};
    ask(MSG_ID::WS_Common_SetRoleName_Req, name);
    // The free change is given back and the clock moved on, so that neither stands in the way. The
    // refusal is then for the name itself, and the counter still at 0 shows that nothing was
    // taken.
    player->data["CDInfo"].set("ChangeName", 0);
    moveClock(49 * 3600'000);
    EXPECT_EQ(refused(MSG_ID::WS_Common_SetRoleName_Req, name), EErrorCode::NameUsed);
    EXPECT_EQ(player->data["CDInfo"]["ChangeName"].num(), 0);
}

struct ProposedName {
    std::string first, last;
};
static ListTable<ProposedName> proposedNames("config/random_name", [](Cells& c, ProposedName& r) { c >> r.first >> r.last; });

TEST(RandomNames, AreThoseOfNobody) {
    // Any first part may be joined with any last part, also from different rows, so the whole
    // product is compared with the name of each person.
    for (int id = firstPerson; id < firstPerson + people; id++)
        for (auto& a : proposedNames)
            for (auto& b : proposedNames) EXPECT_NE(a.first + b.last, personName(id));
}

TEST_F(Served, KnowsNoFightsOfOneWhoHasNotFought) { EXPECT_EQ(ask(MSG_ID::WS_Common_RecordList_Req)["RecordList"].size(), 0); }

TEST_F(Served, RedeemsACodeOnce) {
    int before = player->count({ECommonAwardType::Diamond});
    ask(MSG_ID::WS_ActivityAct_RedeemCode_Req, {{"RedeemCode", "SANGUO666"}});
    EXPECT_EQ(player->count({ECommonAwardType::Diamond}), before + 200);
    for (const char* again : {"SANGUO666", "sanguo666"})  // who types it in small letters means the same one
        EXPECT_EQ(refused(MSG_ID::WS_ActivityAct_RedeemCode_Req, {{"RedeemCode", again}}), EErrorCode::ActRedeemCodeUsed);
    EXPECT_EQ(refused(MSG_ID::WS_ActivityAct_RedeemCode_Req, {{"RedeemCode", "?"}}), EErrorCode::ActRedeemCodeInvalid);
}

TEST_F(Served, ARulingLegionTakesItsNewNameToTheCapital) {
    leadBestLegion(*player);
    // The capital must have its ruler before the renaming; otherwise it would simply learn the new
    // name at the crowning and the test would prove nothing.
    crownLegionOf(*player);
    player->gain({ECommonAwardType::Diamond, 0, 1000});
    ask(MSG_ID::WS_Legion_NameChange_Req, {{"LegionName", "虎贲营"}});
    EXPECT_EQ(ask(MSG_ID::WS_ForKing_WinResult_Req)["LegionName"].text(), "虎贲营");
}
