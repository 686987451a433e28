// A player's stay in the game: what keeps his client true, what he hears, and that nothing of him is left when he has gone.
#include "base/Store.h"
#include "client/core/qoAudioSystem.h"
#include "client/core/qoGameStateMachine.h"
#include "client/online/msg_Sync.h"
#include "client/online/online.h"
#include "client/online/qoGlobalUtil.h"
#include "client/ui/named.h"
#include "client/ui/ui.h"
#include "features/battle/qoCombatSystem.h"
#include "features/battle/qoCombatTest.h"
#include "features/battle/view/combatWindow.h"
#include "features/chat/Broadcast.h"
#include "features/legion/qoLegionHandler.h"
#include "rules/protocol/addresses.h"
#include "server/host/Watch.h"
#include "support/played.h"
#include "tools/samples/samples.h"

namespace {

// Client and server share one process here, and a test carries messages between them by hand. The
// constructor leaves the client logged in with a player fresh from the server's data, and the
// destructor takes the global login state back, since globals outlive a test. Tests either fetch
// what the server really answers (snapshot) or make up a frame themselves (say, refuseWith), then
// let time pass and look at the windows.
struct Session : Played {
    // Name and level must be in the server's data before enter(), because the snapshot is taken
    // there. g_Self is dropped first, so the player that the tests see comes from that snapshot
    // alone.
    Session() {
        findServers("nowhere");
        qoGlobalUtil::setLoginState(true);
        g_Login.bSendLoginServer = true;
        player->data["BaseInfo"].set("RoleName", "玄德");
        player->data["BaseInfo"].set("Level", 60);
        endScene();
        g_Self = nullptr;
        enter();
    }
    ~Session() override {
        g_GameStateMachine.setStateImmediate(GameState_Invalid);
        qoGlobalUtil::setLoginState(false);
        g_Login.bSendLoginServer = false;
    }
    // The login request yields several frames. Only the first, the snapshot, is delivered; the
    // notices behind it are left out.
    void snapshot() { g_WsMsgHandler->receive(player->hear(MSG_ID::WS_Login_Game_Req, Value::record()).at(0)); }
    // The snapshot has to come first: it sets g_Self, which the last line dereferences. Tests call
    // this again to come back after a kick.
    void enter() {
        snapshot();
        hideLoadingWnd();
        g_Self->onAfterEnterGame();
    }
    static void say(MSG_ID id, const Value& msg) { g_WsMsgHandler->receive(server::frame(id, msg)); }
    static void refuseWith(EErrorCode code) { say(MSG_ID::ErrorCode_Ack, {{"RetCode", code}}); }
    // A name that no window bears opens nothing and reports nothing, so a misspelt one shows only
    // in a later expectation.
    static void open(std::string_view name) {
        for (auto* window = AnyWindow::first; window; window = window->next)
            if (name == window->name) lookAt(*window);
    }
    // Runs the music step by hand for a quarter of a second, so the choice can be read without
    // letting the rest of the game go on.
    static std::string tune() {
        EachFrame::all[FrameStep_Music](0.25);
        return g_Audio.curMusicName();
    }
};
}

TEST_F(Session, NothingOfHimIsLeftAtTheLogin) {
    ASSERT_TRUE(qoCombatTest::play());
    g_CombatSystem.setAutoCombat(true);
    g_Broadcast.refresh({{"Repeat", 3}, {"Content", "他的军团有难"}});
    for (auto* above : {"CombatTalk", "AwardMuch", "MessageBox"}) open(above);
    pass(0.5);

    // The kick comes in the middle of a battle, with a repeated broadcast running and three more
    // windows asked for.
    refuseWith(EErrorCode::UserKicked);
    pass(0.5);
    EXPECT_EQ(frontWindow()->name, "Login");
    ASSERT_EQ(overlay().shown().size(), 1u);
    EXPECT_NE(said(), "");                  // why he had to go
    refuseWith(EErrorCode::NotEnoughGold);  // late: there is no shop to lead him to
    EXPECT_EQ(frontWindow()->name, "Login");

    enter();
    EXPECT_FALSE(g_CombatSystem.autoCombat || g_CombatSystem.isPause() || g_CombatSystem.mode);
    EXPECT_EQ(g_Broadcast.waiting(), 0);
    g_Broadcast.refresh({{"Repeat", 1}, {"Content", "新的消息"}});
    EXPECT_EQ(g_Broadcast.waiting(), 0);  // it doesn't wait for the end of the old one
}

TEST_F(Session, TheNextPlayersPowerIsCountedFromHisOwn) {
    // Sets the power on the client only and tells whether the window announced it as a rise.
    auto risesTo = [](int power) {
        g_GameData["Formation"].set("FV", power);
        showFightPowerUpWnd();
        return bool(shownWindow("FightPowerUp"));
    };
    int own = g_Self->getFightValue();
    ASSERT_TRUE(risesTo(own + 50000));
    pass(4);
    refuseWith(EErrorCode::UserKicked);
    pass(0.5);
    enter();
    // Had the client kept the 50000 from before the kick, a gain of 10 would look like a fall and
    // no window would come.
    EXPECT_TRUE(risesTo(own + 10));
}

TEST_F(Session, AStoredAccountIsNamedWhileItLogsIn) {
    qoGlobalUtil::setLoginState(false);
    g_Login.username = "liubei";
    for (auto* key : {"login_token", "userid"}) qoGameCore::setConfigValue(key, "1001");
    g_GameStateMachine.setStateImmediate(GameState_Login);
    pass(0.5);
    EXPECT_EQ(see<Label>("loginName").text, "liubei,正在登录中...");
    EXPECT_EQ(see<Button>("start").grey, Node::Yes);  // it waits for that, too
    tap("changeAccount");
    EXPECT_EQ(frontWindow()->name, "Account");
    EXPECT_FALSE(g_Login.isLoggingIn());
    for (auto* key : {"login_token", "userid"}) qoGameCore::setConfigValue(key, "");
}

TEST_F(Session, AfterALostConnectionTheServersLineUpHolds) {
    // Cells count from 1. The search stops at the last cell even if that is empty, which is why
    // the hero found is checked against 0.
    int cell = 1;
    while (cell < BattleCells && !kFormation->at(cell)) cell++;
    int hero = kFormation->at(cell);
    ASSERT_NE(hero, 0);
    kFormation->remove(cell);
    kFormation->save();  // never arrives
    snapshot();
    EXPECT_EQ(kFormation->at(cell), hero);
}

TEST_F(Session, TheForemostWindowChoosesTheTune) {
    EXPECT_EQ(tune(), BGM_CITY);
    // Pub and Formation share a tune, so that step shows that it stays the same from one window to
    // the next.
    std::pair<const char*, const char*> road[] = {
        {"World", BGM_WORLD}, {"Pub", BGM_PUB}, {"Formation", BGM_PUB}, {"WarPath", BGM_FIGHT_WARPATH}, {"Combat", BGM_FIGHT}};
    for (auto [window, music] : road) {
        open(window);
        ASSERT_TRUE(until(window));
        EXPECT_EQ(tune(), music) << window;
    }
    g_Audio.playMusic(BGM_FIGHT_CHEER_WIN);
    EXPECT_EQ(tune(), BGM_FIGHT_CHEER_WIN);
    // The windows opened before still lie below, so the tune goes back to that of WarPath, not to
    // the city's.
    leaveCombat();
    EXPECT_EQ(tune(), BGM_FIGHT_WARPATH);
}

TEST_F(Session, TheMorningReachesHimWhileHePlays) {
    auto beat = [this] {
        WS_Common_HeartBeat_Req();
        pass(0.3);
    };
    beat();
    EXPECT_EQ(sent(MSG_ID::WS_SyncData_GameInfo_Req), "");
    // With the block gone from the client, finding it again proves that the new day's data was
    // fetched. The clock then moves by one day in milliseconds.
    g_GameData.remove("DailyTask");
    moveClock(86400 * 1000);
    beat();
    EXPECT_TRUE(g_GameData["DailyTask"].isRecord());
    EXPECT_EQ(said(), "");
    EXPECT_EQ(frontWindow(), nullptr);
}

TEST_F(Session, NoticesBringAllThatIsWatched) {
    player->hear(MSG_ID::WS_Login_GameComplete_Req, Value::record());
    // Not every watch names a block, hence the null check. Those that do lose theirs, so what is
    // there afterwards came by a notice.
    for (auto* watch = Watch::first; watch; watch = watch->next)
        if (watch->terms.block) g_GameData.remove(watch->terms.block);
    auto frames = player->hear(MSG_ID::WS_Login_Game_Req, Value::record());
    // Frame 0 would bring the blocks by itself, so the count starts at 1.
    for (size_t notice = 1; notice < frames.size(); notice++) g_WsMsgHandler->receive(frames[notice]);  // without the snapshot
    pass(1);
    for (auto* watch = Watch::first; watch; watch = watch->next)
        if (auto* block = watch->terms.block) EXPECT_EQ(bool(g_GameData[block]), bool(player->show(block))) << block;
}

TEST_F(Session, NoticesFetchTheDinnerWithoutOpeningIt) {
    kLegionHandler->showLegionDinner = true;  // a window asked, and was refused
    // This id is 65536 too high: cut down to 16 bits it would equal the dinner request, yet
    // nothing may be sent for it.
    say(MSG_ID::WS_SyncData_Ntf, {{"SyncId", int(MSG_ID::WS_LegionGame_GetDinner_Req) + 65536}});
    EXPECT_EQ(sent(), "");
    say(MSG_ID::WS_SyncData_Ntf, {{"SyncId", MSG_ID::WS_LegionGame_GetDinner_Req}});
    EXPECT_NE(sent(MSG_ID::WS_LegionGame_GetDinner_Req), "");
    answer(MSG_ID::WS_LegionGame_GetDinner_Ack, {{"LegionDinner", Value::record()}});
    EXPECT_EQ(frontWindow(), nullptr);
}
