/*
 * Runs client and server in one process, with queues of text frames where the network would be.
 * What the client writes lands in toServer; frame() moves the held clock, lets serve() pass each
 * request to the player on the server, and hands the answers in toClient to the client's message
 * handler. A doom set beforehand makes serve() lose, refuse or delay one request, while cut() and
 * mend() break and restore the whole line. touch(), follow() and findCity() tap on the window in
 * front and let frames pass in between, and differences() compares what the client then holds with
 * the server's state. The client's state lives in globals, so one game can run at a time.
 */
#include "Shaken.h"
#include "app/connection.h"
#include "app/game.h"
#include "base/Random.h"
#include "base/clock.h"
#include "base/log.h"
#include "base/trap.h"
#include "client/core/qoGameStateMachine.h"
#include "client/online/msg_Login.h"
#include "client/online/online.h"
#include "client/online/qoGlobalUtil.h"
#include "client/online/qoLogin.h"
#include "client/online/qoWsMsgHandler.h"
#include "client/player/qoSelf.h"
#include "client/ui/PagedWnd.h"
#include "client/ui/Scene.h"
#include "client/ui/qoTabWnd.h"
#include "engine/Controls.h"
#include "engine/Layout.h"
#include "features/arena/qoArenaHandler.h"
#include "features/battle/qoCombatSystem.h"
#include "features/city/city.h"
#include "features/city/qoLinkHelper.h"
#include "features/cross/qoCrossServerHandler.h"
#include "features/friends/qoFriendHandler.h"
#include "features/kingroad/qoKingRoadHandler.h"
#include "features/legion/qoLegionHandler.h"
#include "features/mail/qoMailHandler.h"
#include "features/maze/qoMazeHandler.h"
#include "features/minewar/qoMineCrossHandler.h"
#include "features/shop/qoShopHandler.h"
#include "features/trial/qoHeroTrialHandler.h"
#include "features/worldmap/qoWorldHandler.h"
#include "rules/common/constants.h"
#include "rules/common/texts.h"
#include "rules/protocol/signature.h"
#include "rules/protocol/syncIds.h"
#include "server/host/Answer.h"
#include "server/host/Guest.h"
#include "server/people/contests.h"
#include "server/social/mail.h"
#include <algorithm>
#include <gtest/gtest.h>

// A frame is 100 ms for the clock and 0.1 seconds for the stage. The clock's share is a whole
// division, so this number should divide 1000.
static constexpr int FramesASecond = 10;

// Taking off the device's zone makes it noon by local time wherever the test runs. The member
// clock is declared before world and player, so both are built under the held time.
Shaken::Clock::Clock() { holdClock((1'780'488'000LL - deviceZone()) * 1000); }  // a Wednesday at noon
Shaken::Clock::~Clock() { releaseClock(); }

Shaken::Shaken(const Function<void(Player&)>& raise) {
    struct Queue : Line {
        explicit Queue(Shaken& game) : game(game) {}
        // The request just waits here until the next frame() serves it, so no answer arrives
        // inside the client's own call.
        void write(const std::string& frame) override { game.toServer.push_back(frame); }
        bool renew() override { return game.renew(); }
        Shaken& game;
    };
    world.chance = 1;
    seedRandomInt(1);
    player = world.enter(raise ? 1001 : guest().account, 1);
    // This must come before the login below, whose answers tell the client what the player has.
    if (raise) raise(*player);
    goOnline("nowhere");
    g_WsMsgHandler = std::make_unique<qoWsMsgHandler>(std::make_unique<Queue>(*this));
    qoGlobalUtil::setLoginUserData("", "guest");
    qoGlobalUtil::setLoginState(true);
    player->ticket = g_Login.ticket = "ticket";
    player->line = [this](const std::string& frame) { toClient.push_back(frame); };
    // The login goes straight to the player, past serve(), so it can't meet a doom and isn't noted
    // in asked.
    for (auto& frame : player->hear(MSG_ID::WS_Login_Game_Req, Value::record())) g_WsMsgHandler->receive(frame);
    hideLoadingWnd();
    g_Self->onAfterEnterGame();
    showMain();
    WS_Login_GameComplete_Req();
    pass(1);
    // Forgets what the client asked for on its own while entering, so that a test finds its own
    // requests here.
    asked.clear();
}

Shaken::~Shaken() {
    // The line's function holds a pointer to this game, so it goes first, before anything else can
    // send a frame.
    player->line = {};
    g_GameStateMachine.setStateImmediate(GameState_Invalid);
    goOffline();
    g_GameData = Value::record();
}

// ---- The line

static MSG_ID idOf(const Value& message) { return MSG_ID(message["Header"]["MsgID"].whole()); }

// The text of everything that counts as owned. serve() compares it before and after a request, so
// a change elsewhere in the data isn't counted in dealings.
static std::string possessions(Player& player) {
    std::string all;
    for (auto* name : {"Wealth", "BagItemList", "BagEquipList", "HeroFragList", "EquipFragList"}) all += player.data[name].json();
    return all;
}

void Shaken::serve(const std::string& request) {
    Value message = Value::parse(request);
    MSG_ID id = idOf(message);
    asked.push_back(id);
    std::optional<Fate> fate;
    // An empty id stands for any request that comes from a tap. Syncs and logins are passed over,
    // since the client sends those by itself and they would use up the doom.
    bool isAny = doom && doom->request == MSG_ID{} && !isSyncId(id) && !nameOf(id).starts_with("WS_Login_");
    // The exchange empties doom, so it strikes one request, and hasBefallen() turns true.
    if (doom && (isAny || doom->request == id)) fate = std::exchange(doom, {})->fate;
    // Lost or refused here, the request hasn't reached hear() and the player is unchanged. With
    // LostAnswer he has already been changed when the line is cut below, and dealings counts it.
    if (fate == LostRequest) return cut();
    if (fate == Refused) return toClient.push_back(server::frame(MSG_ID::ErrorCode_Ack, {{"RetCode", EErrorCode::ConditionNotMet}}));
    std::string before = possessions(*player);
    // Once a frame is late, all that follow are put behind it, so the client still hears them in
    // the order in which they were sent.
    for (auto& frame : player->hear(id, message["Msg"])) {
        if (Value answer = Value::parse(frame); onRefusal && idOf(answer) == MSG_ID::ErrorCode_Ack)
            onRefusal(id, answer["Msg"]["RetCode"].num());
        (fate == Late || !late.empty() ? late : toClient).push_back(frame);
    }
    if (possessions(*player) != before) dealings[id]++;
    if (fate == LostAnswer) cut();
}

// Drops what was on its way to the client. Requests stay in toServer, but frame() serves none
// while the line is down, and renew() throws them away.
void Shaken::cut() {
    down = true;
    player->line = {};
    toClient.clear();
    late.clear();
}

bool Shaken::renew() {
    if (down) return false;
    for (auto* frames : {&toServer, &toClient, &late}) frames->clear();
    player->line = [this](const std::string& frame) { toClient.push_back(frame); };
    return true;
}

void Shaken::mend() {
    for (; !late.empty(); late.pop_front()) toClient.push_back(late.front());
    // down must be false before wsConnect(), since renew() refuses a new connection as long as it
    // is set. If the line was never cut, only the late frames had to be moved.
    if (!std::exchange(down, false)) return;
    g_WsMsgHandler->needLoginReq = true;
    g_WsMsgHandler->wsConnect();
}

void Shaken::turnDay() {
    // The start of the next day in server time, plus the hour of the daily refresh. From noon
    // there it is 17 hours and a minute to 05:01, so the clock moves by 61260 seconds.
    double morning = (serverDay() + 1) * 86400.0 + DAILY_REFRESH_TIME * 3600 - serverZone();
    moveClock(int64_t(morning + 60 - serverTime()) * 1000);
}

void Shaken::meddle() {
    auto rival = world.enter(1002, 1);
    auto ask = [&](MSG_ID request, const Value& fields) {
        Value answer = Value::parse(rival->hear(request, fields).at(0))["Msg"];
        EXPECT_FALSE(answer["RetCode"]) << nameOf(request) << " " << answer.json();
        return answer["RetData"];
    };
    transact([&] {
        // Copied by way of text, because a Value refers to its record: the rival would otherwise
        // share the player's heroes and wealth, and change them.
        for (auto* name : {"HeroList", "Formation", "LevelStars", "Wealth"})
            if (player->data[name]) rival->data.set(name, Value::parse(player->data[name].json()));
        rival->data["BaseInfo"].set("RoleName", "曹孟德");
        rival->data["BaseInfo"].set("Level", player->level());
        enterArena(*rival, player->show("SelfArenaInfo")["ArenaBaseInfo"]["Rank"].num() + 1);
        // The arena lets him fight those it has offered him, so the player is put on his list by
        // hand.
        rival->own("SelfArenaInfo").set("Offered", Value::list({{{"Id", player->id()}}}));
        sendMail(*player, "战书", "明日决战。", {{ECommonAwardType::Gold, 0, 1}});
    });
    constexpr int FightsADay = 5;
    // The friendship and the legion are asked for on the first call alone. The first five calls
    // fight; from the sixth on, the rival just sends his mail.
    if (!meddled++) {
        ask(MSG_ID::WS_Friends_Apply_Req, {{"PlayerId", player->id()}});
        if (Value legion = player->show("LegionInfo")["LegionId"]; legion.num())
            rival->hear(MSG_ID::WS_Legion_Apply_Req, {{"LegionId", legion}});  // that may be full, or for higher levels
    } else if (meddled > FightsADay) return;
    Value battle = ask(MSG_ID::WS_Arena_FightStart_Req, {{"PlayerId", player->id()}})["BattleInfo"];
    Value result = {{"RandomSeed", battle["RandomSeed"]}, {"Result", EBattleResult::Win3}, {"PlayerId", player->id()}};
    // The sign is made from the record as it stands without it, so it is added last.
    result.set("Sign", fightResultReqSign(result, rival->id(), rival->ticket));
    ask(MSG_ID::WS_Arena_FightResult_Req, result);
}

// Removes the frame before the caller works on it, since serving or hearing it may add to the same
// queue or clear it.
static std::string takeFirst(std::deque<std::string>& frames) {
    std::string first = std::move(frames.front());
    frames.pop_front();
    return first;
}

// The order matters: time moves, requests are served, answers are heard, battles are fought, and
// then the game and the stage get their frame. A request from a tap is thus served in the next
// frame, and its answer is heard in that same one unless it is late. Every 20 frames, or two
// seconds, the server also sends what has changed by itself.
void Shaken::frame() {
    moveClock(1000 / FramesASecond);
    while (!down && !toServer.empty()) serve(takeFirst(toServer));
    if (++frames % (2 * FramesASecond) == 0 && !down)
        for (auto& frame : player->keepInStep()) (late.empty() ? toClient : late).push_back(frame);
    while (!toClient.empty()) {
        std::string heard = takeFirst(toClient);
        if (retell) retell(heard);
        g_WsMsgHandler->receive(heard);
    }
    // Fights a battle to its end within one frame. A pause breaks the loop, and the next frame
    // goes on from there.
    if (auto* battle = g_CombatSystem.battle.get())
        for (battle->autoCombat = true; !battle->isOver() && !g_CombatSystem.isPause();) battle->step();
    game::frame();
    stage.update(1.f / FramesASecond);
}

void Shaken::pass(double seconds) {
    // Part of a frame counts as a whole one: 0.5 seconds are 5 frames, 0.25 are 3.
    for (int i = 0; i < seconds * FramesASecond; i++) frame();
}

void Shaken::settle() {
    constexpr double LongestShow = 7;
    mend();
    pass(LongestShow);
}

// ---- The player

std::string Shaken::front() const { return frontWindow() ? frontWindow()->name : ""; }

static void tapOn(Node& control) { g_Stage->tap(control.toWorld({control.width / 2, control.height / 2})); }

static void scrollTo(Node& control) {
    // Goes up through all parents, so a list inside another list is handled too. In each one the
    // row that contains the control is brought into view, since a tap lands where the control is
    // on the stage.
    for (Node* above = control.parent(); above; above = above->parent()) {
        auto* list = dynamic_cast<Rows*>(above);
        for (int row = 0; list && row < list->count(); row++)
            for (Node* part = &control; part != list; part = part->parent())
                if (part == (*list)[row].root().get()) list->showRow(row);
    }
}

bool Shaken::touch(std::string_view step) {
    size_t colon = step.find(':');
    std::string_view window = colon == step.npos ? "" : step.substr(0, colon), name = colon == step.npos ? step : step.substr(colon + 1);
    constexpr int Patience = 12 * FramesASecond;  // longer than the waiting circle's
    for (int i = 0; i < Patience; i++) {
        // The window is compared by the beginning of its name, and a step without a colon takes
        // whichever is in front. While the control is missing, hidden or locked a frame passes, so
        // a failure costs 12 seconds of game time.
        auto control = frontWindow() && front().starts_with(window) ? findNode(frontWindow(), name) : nullptr;
        if (control && control->shown() && !stage.locked()) {
            scrollTo(*control);
            tapOn(*control);
            pass(0.5);
            return true;
        }
        frame();
    }
    return false;
}

void Shaken::tapAnyway(std::string_view name) {
    auto control = frontWindow() ? findNode(frontWindow(), name) : nullptr;
    if (control && control->shown()) tapOn(*control);
    pass(0.3);
}

bool Shaken::follow(std::string_view route) {
    // Double spaces give empty steps, which are skipped. The first step that fails ends the route,
    // but those before it have taken effect.
    for (auto& step : Split(route, " ")) {
        if (step.starts_with('@')) {
            execLink(step.substr(1));
            pass(0.5);
        } else if (!step.empty() && !touch(step)) {
            return false;
        }
    }
    return true;
}

bool Shaken::openTab(qoBaseWnd& window, int tab) {
    if (auto* pages = dynamic_cast<PagedWnd*>(&window)) {
        pages->selectTab(tab);
        // A paged window may decline the tab, so what counts is the page it shows afterwards.
        return pages->currTab == tab;
    }
    auto* tabs = dynamic_cast<qoTabWnd*>(&window);
    if (!tabs || tab > tabs->tabCount()) return false;
    tabs->selectTab(tab);
    return true;
}

static void findButtons(Node& node, std::vector<Node*>& found) {
    if (!node.visible) return;
    if (dynamic_cast<Button*>(&node)) found.push_back(&node);
    for (auto& child : node.children()) findButtons(*child, found);
}

std::vector<Node*> Shaken::buttons() {
    std::vector<Node*> found;
    if (frontWindow()) findButtons(*frontWindow(), found);
    return found;
}

// By turns he tries what looks like a way out, and anything else: first beside the window, then its buttons one by one.
bool Shaken::findCity() {
    constexpr int MostTaps = 150;
    constexpr std::string_view exits[] = {"close", "wayOut", "btnReturn", "btnExit", "left", "btnPause", "btnNext", "btnOk"};
    std::map<std::string, size_t> tries;
    for (int i = 0; i < MostTaps && front() != "Main"; i++) {
        std::vector<Node*> all = buttons();
        auto exit = std::ranges::find_first_of(exits, all, {}, {}, &Node::name);
        // Even attempts take the exit, odd ones the rest. With three buttons, attempts 1, 3, 5 and
        // 7 give 0, 1, 2 and 3: beside the window, then each button in turn. The count is kept for
        // each window name, so coming back to a window goes on where it left off.
        size_t attempt = tries[front()]++, other = attempt / 2 % (all.size() + 1);
        if (attempt % 2 == 0 && exit != std::end(exits)) tapOn(**std::ranges::find(all, *exit, &Node::name));
        else if (other) tapOn(*all[other - 1]);
        else stage.tap({stage.seen().x + 30, Stage::Height / 2});
        pass(attempt ? 1.5 : 0.5);
    }
    return front() == "Main";
}

// ---- What the client holds

namespace {

// What isn't part of the snapshot, with the request that fetches it and the field of its answer.
const struct Fetched {
    MSG_ID request;
    // Empty where the client holds the whole answer.
    const char* field;
    Value (*held)();
} fetched[] = {
    {MSG_ID::WS_Arena_RecordList_Req, "RecordList", [] { return kArenaHandler->RecordList; }},
    {MSG_ID::WS_CrossServer_GetData_Req, "CrossServerSelfDetail", [] { return kCrossServerHandler->crossServerSelfDetail; }},
    {MSG_ID::WS_Dolls_GetInfo_Req, "DollsInfo", [] { return kHeroTrialHandler->DollsInfo; }},
    {MSG_ID::WS_Friends_GetData_Req, "", [] { return kFriendHandler->frienddata; }},
    {MSG_ID::WS_FriendsBoss_GetInfo_Req, "BossInfo",
     [] {
         return Value{{"BossList", kFriendHandler->bossList}};
     }},
    {MSG_ID::WS_KingRoad_GetBaseInfo_Req, "KingRoadAwardInfo", [] { return kKingRoadHandler->KingRoadAwardInfo; }},
    {MSG_ID::WS_KingRoad_GetBaseInfo_Req, "KingRoadWeekTaskInfo", [] { return kKingRoadHandler->KingRoadWeekTaskInfo; }},
    {MSG_ID::WS_KingRoad_GetBaseInfo_Req, "KingRoadExchangeInfo", [] { return kKingRoadHandler->KingRoadExchangeInfo; }},
    {MSG_ID::WS_Legion_GetData_Req, "", [] { return kLegionHandler->legionDetail; }},
    {MSG_ID::WS_Mail_GetList_Req, "MailList", [] { return kMailHandler->MailList; }},
    {MSG_ID::WS_Maze_GetSelfBaseInfo_Req, "", [] { return kMazeHandler->mazeSelfBaseInfo; }},
    {MSG_ID::WS_Maze_GetChallengeInfo_Req, "", [] { return kMazeHandler->mazeChallengeInfo; }},
    {MSG_ID::WS_Maze_GetData_Req, "MazeResultInfo", [] { return kMazeHandler->MazeResultInfo; }},
    {MSG_ID::WS_MineWar_GetData_Req, "", [] { return kMineCrossHandler->mineWarData; }},
    {MSG_ID::WS_Shop_GetShopItems_Req, "AllShopInfo",
     [] {
         Value shops = Value::list();
         for (int shop = EShopType::Normal; shop <= EShopType::Max; shop++) shops.add(kShopHandler->getShopData(shop));
         // Without the first shop the list counts as not fetched, and differences() passes it
         // over.
         return shops[0] ? Value{{"AllShopList", shops}} : Value();
     }},
    {MSG_ID::WS_World_GetInfo_Req, "WorldInfo", [] { return kWorldHandler->worldInfo; }},
    {MSG_ID::WS_WorldBoss_GetInfo_Req, "SelfInfo", [] { return kWorldHandler->worldBossSelfInfo; }},
};

// Fields with these names are left out of the comparison at every depth.
constexpr std::string_view clocks[] = {"GameEnvInfo", "LeftTm", "LastTm", "AttackRecoverTm", "Subject"};

bool holds(const Value& list, const Value& truth);

// The client may keep more in a record than the server has put there, and lists in an order of its own.
void compare(const std::string& path, const Value& truth, const Value& held, std::string& report) {
    if (truth.isRecord() && held.isRecord()) {
        for (auto [name, field] : truth.fields())
            if (!std::ranges::count(clocks, name)) compare(path + "." + std::string(name), field, held[name], report);
    } else if (truth.isList() && held.isList() && truth.size() == held.size()) {
        for (int i = 0; i < truth.size(); i++) {
            std::string apart;
            compare(path + "." + std::to_string(i), truth[i], held[i], apart);
            if (apart.empty() || holds(held, truth[i])) continue;
            report += apart;
            return;
        }
    } else if (truth.json() != held.json()) {
        report += path + ": " + held.json().substr(0, 70) + " for " + truth.json().substr(0, 70) + "\n";
    }
}

bool holds(const Value& list, const Value& truth) {
    for (Value entry : list) {
        std::string apart;
        compare("", truth, entry, apart);
        // Records alone may stand elsewhere. Plain values must keep their places, so [1, 2]
        // against [2, 1] is reported.
        if (truth.isRecord() && apart.empty()) return true;
    }
    return false;
}

}

std::string Shaken::differences() {
    std::string report;
    // Kept and put back at the end, so that a look at the differences doesn't alter what the
    // server draws afterwards.
    uint64_t chance = world.chance;
    OnServer his(player->server());
    attempt([&] {
        playerOf(player->id());
        for (bool activities : {false, true}) compare("", player->snapshot(activities), g_GameData, report);
        for (auto& [request, field, held] : fetched) {
            Value truth;
            // Passes over what the client hasn't fetched yet and what the server refuses to tell.
            // The answer is called directly, so neither asked nor doom takes notice.
            if (!held() || refusal([&, id = request] { truth = Answer::all()[id](*player, Value::record()); })) continue;
            compare(std::string(nameOf(request)) + ".." + field, *field ? truth[field] : truth, held(), report);
        }
        refuse(EErrorCode::ConditionNotMet);  // looking must leave nothing behind
    });
    world.chance = chance;
    return report;
}
