// What the player meets in the wilds: a box, a gambler, an invader's wagon, and an old man who knows the tomb.
#include "base/lists.h"
#include "client/online/Mishap.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/MessageBox.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "features/city/qoFunHelper.h"
#include "features/city/rest.h"
#include "features/expedition/qoYuanzhengHandler.h"
#include "features/items/awardCells.h"
#include "features/items/needs.h"
#include "features/lineup/embattle.h"
#include "features/rank/msg_Player.h"
#include "features/rank/standings.h"
#include "msg_World.h"
#include "qoWorldHandler.h"
#include "rules/common/constants.h"
#include "rules/shop/qoVipTable.h"
#include "rules/worldmap/qoWorldTables.h"
#include "worldmap.h"
#include <algorithm>
#include <fmt/core.h>
#include <optional>
#include <utility>

namespace {

// The common part of the four windows. Each init() calls loadKind() first, because it creates the
// layout that everything else writes to; title and description come from the settings of that kind
// of node.
struct SpecialWnd : qoBaseWnd {
    void loadKind(const char* file, EWorldSpecialNode kind) {
        ui.emplace(load(file));
        ui->label("title")->show(specialKind(kind)["title"].text());
        ui->label("desc")->show(specialKind(kind)["desc"].text());
    }
    std::optional<Layout> ui;
    int nodeId = 0;
};

// ---- The box

struct qoWorldBoxWnd : SpecialWnd {
    void init() override {
        loadKind("xkbi/world_box.xkbi", EWorldSpecialNode::AwardBox);
        ui->onTap("btnOpen", [this] { WS_WorldSpe_AwardBox_Req(nodeId); });
        // The box opens with the server's answer, not with the tap, so a request that fails leaves
        // it closed.
        on(Event_AwardBoxAck, [this] { showOpen(true); });
    }
    void present(int node) {
        nodeId = node;
        showOpen(false);
    }
    // Once opened, the box may vanish from the map while the player is still looking at it. So the
    // window closes by itself only if the box is gone and was never opened here; the visibility of
    // "opened" serves as that memory.
    void refresh() override {
        bool isThere = kWorldHandler->getSpecialKind(nodeId) == EWorldSpecialNode::AwardBox;
        if (!isThere && !ui->node("opened")->visible) hide();
    }
    void showOpen(bool open) {
        ui->node("closed")->visible = !open;
        ui->node("opened")->visible = open;
    }
};

// ---- The gambler

class qoWorldGameWnd : public SpecialWnd {
public:
    void init() override;
    void present(int node);
    void refresh() override;
private:
    using State = EWorldFaceState;
    void showPanel(std::string_view shown, const char* status);
    void showStart() { showPanel("start", "和赌王赌一把,看看你是黑脸还是白脸"); }
    void showHands(int own, int his);
    void showEnd();
    State state;        // as last shown: the answer that ends the game no longer has it
    std::string known;  // the game, as last shown
};

void qoWorldGameWnd::init() {
    loadKind("xkbi/world_game.xkbi", EWorldSpecialNode::Face);
    ui->digits("gold")->show(worldSettings("special")["faceWorld"]["gold"].num());
    // Each handler copies its hand into a capture of its own, as the loop's variable is gone by
    // the time a button is tapped.
    for (auto [button, hand] :
         {std::pair("btnRock", EFaceResultType::Quan), {"btnPaper", EFaceResultType::Bu}, {"btnScissors", EFaceResultType::Jian}})
        ui->onTap(button, [this, shown = EFaceResultType(hand)] { WS_WorldSpe_FaceStart_Req(nodeId, shown); });
    // After a draw the game goes on: this only returns to the choice of a hand and sends nothing.
    // After a win or a loss it asks the server to end the game, and Event_FaceEndAck then shows
    // the prize.
    ui->onTap("btnAgain", [this] {
        if (state == State::Going) showStart();
        else WS_WorldSpe_FaceEnd_Req(nodeId);
    });
    on(Event_UpdateFaceInfo, [this] { present(nodeId); });
    on(Event_FaceEndAck, [this] { showEnd(); });
}

// Draws the game from the handler's record alone, so it serves for opening, for an answer and for
// a refresh. The clamp keeps the hand within 1 to 3, since showHands() uses it as an index; a
// record without a choice becomes 1 and, in any state but the three below, isn't shown.
void qoWorldGameWnd::present(int node) {
    nodeId = node;
    Value game = kWorldHandler->getFaceDataById(node);
    int own = std::clamp(game["Select"].num(), 1, 3);
    known = game.json();
    state = game["State"].num();
    ui->button("btnAgain")->titled(state == State::Going ? "再来一把" : "确定");
    switch (state) {
    case State::Going:
        showPanel("result", "平局,再来一把");
        showHands(own, own);
        return;
    case State::Fail:
        showPanel("result", "你输了");
        // The record is read only for the player's own hand and the outcome, so the gambler's is
        // worked out. The hand that beats n is the next one round: rock 1 gives 2, paper; scissors
        // 3 gives 3 % 3 + 1 = 1, rock.
        showHands(own, own % 3 + 1);
        return;
    case State::Win:
        showPanel("result", "恭喜你获得胜利");
        // The hand that n beats is the one before it: rock 1 gives 2 % 3 + 1 = 3, scissors; paper
        // 2 gives 3 % 3 + 1 = 1, rock.
        showHands(own, (own + 1) % 3 + 1);
        return;
    default: showStart();
    }
}

// What an answer has brought that never came. He may still be choosing his next hand after a draw, or looking at his prize.
void qoWorldGameWnd::refresh() {
    // The prize stays even if the game's record has gone. After a draw the record still equals the
    // known text, so the panel for choosing a hand isn't replaced by the old result.
    if (ui->node("award")->visible) return;
    Value game = kWorldHandler->getFaceDataById(nodeId);
    if (!game) hide();
    else if (game.json() != known) present(nodeId);
}

void qoWorldGameWnd::showPanel(std::string_view shown, const char* status) {
    for (std::string_view panel : {"start", "result", "award"}) ui->node(panel)->visible = panel == shown;
    ui->label("status")->show(status);
}

// Both hands must be from 1 to 3, in the order of the array; they are lowered by one to index it.
void qoWorldGameWnd::showHands(int own, int his) {
    static constexpr const char* hands[] = {"rock", "paper", "scissors"};
    ui->image("own")->show(fmt::format("ui/image/world/world_{}.png", hands[own - 1]));
    ui->image("his")->show(fmt::format("ui/image/world/world_{}.png", hands[his - 1]));
    ui->play("throw");
}

// Uses the state kept by present(). Anything but a win shows as a failure.
void qoWorldGameWnd::showEnd() {
    showPanel("award", state == State::Win ? "恭喜你获得胜利" : "你输了");
    ui->node("success")->visible = state == State::Win;
    ui->node("failure")->visible = state != State::Win;
}

// ---- The invader

class qoWorldRobInfoWnd : public SpecialWnd {
public:
    void init() override;
    void refresh() override;
    void present(int node);
    // Drops the wish to fight, so that an answer which comes much later doesn't pull the player
    // into the line-up unasked.
    void onMishap() { fights = false; }  // the question who he is may be unanswered
private:
    Value wagon() const { return kWorldHandler->getWorldHorseInfoById(nodeId); }
    void askWho();
    void showInvader();
    void onFight();
    void onLetGo();
    Value playerInfo;     // his line-up, once the server has told it
    bool fights = false;  // as soon as that is known
};

void qoWorldRobInfoWnd::init() {
    loadKind("xkbi/world_robinfo.xkbi", EWorldSpecialNode::HorseCar);
    ui->onTap("btnFight", [this] { onFight(); });
    ui->onTap("btnLetGo", [this] { onLetGo(); });
    // The line-up arrives in a global and is copied here. If the player tapped "btnFight" before
    // it came, the fight goes on now; the flag is cleared first, so one tap leads to one fight.
    on(Event_WorldHorseBaseFormationAck, [this] {
        playerInfo = PlayerFormationInfo;
        showInvader();
        if (std::exchange(fights, false)) onFight();
    });
    auto him = [this] { return Value::list({wagon(), gameDay()}); };  // with the day he grows
    askAnew(him, [this] { present(nodeId); });
}

void qoWorldRobInfoWnd::refresh() {
    if (!wagon()) hide();
}

// Asks only while there is a wagon and its owner's line-up is still unknown. The event is passed
// along so that the answer comes back to this window's own handler.
void qoWorldRobInfoWnd::askWho() {
    if (wagon() && !playerInfo) WS_Player_Formation_Req(wagon()["PlayerId"].whole(), Event_WorldHorseBaseFormationAck);
}

// What was known of the last invader is dropped before showInvader(), which then hides the card
// until askWho() has its answer. The cells leave out the counts, as "amount" gives that of the
// first award, or nothing if there is none.
void qoWorldRobInfoWnd::present(int node) {
    nodeId = node;
    playerInfo = {};
    fights = false;
    Value load = wagon()["AwardList"], prize = load[0];
    showInvader();
    showAwards(*ui, "award", awardsOf(load), {.count = false});
    ui->label("amount")->show(prize ? fmt::format("x{}", prize["Count"].num()) : "");
    askWho();
}

void qoWorldRobInfoWnd::showInvader() {
    Value info = playerInfo["PlayerTipsInfo"], heroes = playerInfo["HeroList"];
    ui->node("info")->visible = bool(info);
    if (!info) return;
    showPlayerCard(*ui, info);
    ui->label("legion")->show(info["LegionName"].text());
    fillCells(*ui, "hero", heroes.size(), [&](qoItem& cell, int i) { cell.refreshHero(heroes[i]); });
}

// The scene is read from combatSeceneId, so the caller must have set it.
static void showEmbattleWorldHorse(int node, const Value& invader) {
    Embattle fight = against(invader);
    fight.scene = kWorldHandler->combatSeceneId;
    fight.knowledge = true;
    fight.fixed = true;
    fight.fight = [node] { WS_WorldSpe_HCFightStart_Req(node); };
    fight.leave = showWorld;
    embattle(fight);
}

// Without a line-up there is nobody to set up against: the first tap then only notes the wish and
// asks again, and the answer calls this once more.
void qoWorldRobInfoWnd::onFight() {
    if (!playerInfo) {  // the first answer was lost or refused
        fights = true;
        return askWho();
    }
    hide();
    kWorldHandler->combatSeceneId = 1;
    showEmbattleWorldHorse(nodeId, playerInfo);
}

// Giving up costs the reward, so nothing is sent until the player has confirmed it.
void qoWorldRobInfoWnd::onLetGo() {
    g_MessageBox.showYesNo("放弃的话，入侵者跑掉就无法获得奖励哦！", {this, [this] {
                                                                          hide();
                                                                          WS_WorldSpe_HCGiveUp_Req(nodeId);
                                                                      }});
}

// ---- The way down the tomb

class qoWorldYuanZhengWnd : public SpecialWnd {
public:
    void init() override;
    void present();
    void refresh() override;
private:
    static Value clues() { return kWorldHandler->worldInfo["BgzInfo"]; }
    // Never negative, as price() uses it as an index.
    static int bought() { return std::max(clues()["BribeCount"].num(), 0); }
    // With 3 questions allowed, the third one bought makes this true. A VIP level without a row in
    // the table sets no limit here.
    static bool isSpent() {  // what his VIP level lets him ask
        auto* vip = qoVipTable.find(g_Self->getVipLevel());
        return vip && vip->bgzBribery <= bought();
    }
    // All is known when there is an entry for each layer and none of them is 0. Otherwise the cost
    // rises along the list: with 2 questions bought, the entry at index 2, the third, applies.
    static Value price() {  // none when all are known
        Value holes = clues()["BgzClue"];
        bool knowsAll = holes.size() >= TOMB_LAYERS && !holds(holes, 0);
        return knowsAll ? Value() : worldSettings("special")["bgzAnswer"]["foodCost"][bought()];
    }
    void onBuy();
};

void qoWorldYuanZhengWnd::init() {
    loadKind("xkbi/world_yuanzheng.xkbi", EWorldSpecialNode::BgzClue);
    ui->label("note")->show(g_QQTSCheck ? "" : "（每日05:00刷新墓穴线索顺序，可在玩家交流群向其他主公求助）");
    ui->onTap("btnBuy", [this] { onBuy(); });
    ui->button("btnBuy")->unread = [] { showBubble(fmt::format("价格已变为{}粮草", price().num())); };
    ui->onTap("btnGo", [this] {
        hide();
        hideWorld();
        kYuanzhengHandler->openYuanzheng();
    });
}

// A NodeId of 0 means that the old man is no longer on the map.
void qoWorldYuanZhengWnd::refresh() {
    if (clues()["NodeId"].num()) return present();
    hide();
    showBubble("古墓已改换门径，老者也已离去，请另寻线索");
}

void qoWorldYuanZhengWnd::present() {
    // What is left never falls below 0: with 3 allowed and 4 bought it reads 0/3.
    if (auto* vip = qoVipTable.find(g_Self->getVipLevel()))
        ui->digits("count")->show(fmt::format("{}/{}", std::max(vip->bgzBribery - bought(), 0), vip->bgzBribery));
    ui->node("buy")->visible = bool(price());
    showMoney(*ui->digits("price"), {ECommonAwardType::Food, 0, price().num()});
    bool inVain = rests(EFuncType::Bgz) || kYuanzhengHandler->isOverToday();  // by the morning the tomb has closed over
    // onBuy() tests the same conditions again, one by one, to tell the player which of them stands
    // in the way.
    ui->node("btnBuy")->grey = isSpent() || inVain ? Yes : AsAbove;
    ui->node("btnGo")->grey = qoFunHelper::isLockNoTip(EFuncType::Bgz) ? Yes : AsAbove;
    for (int layer = 0; layer < TOMB_LAYERS; layer++) {
        // Only holes 1 to 9 have a picture: 7 gives bgz_num7, while 0, 10 or a missing entry gives
        // bgz_wenhao.
        int hole = clues()["BgzClue"][layer].num();
        ui->image(numbered("clue", layer))
            ->show(hole > 0 && hole < 10 ? fmt::format("image/bgz/bgz_num{}.png", hole) : "image/bgz/bgz_wenhao.png");
    }
}

// The food is checked last, so a player who couldn't use the clue anyway hears that reason first.
void qoWorldYuanZhengWnd::onBuy() {
    if (isSpent()) return showBubble("请教次数不足");
    if (tellRest(EFuncType::Bgz)) return;
    if (kYuanzhengHandler->isOverToday()) return showBubble("今日探索次数已用完，有线索也无法下墓");
    if (hasFood(price().num())) WS_WorldSpe_BgzBribe_Req(clues()["NodeId"].num());
}

Window<qoWorldBoxWnd> boxWindow("WorldBox", Dark | Heavy);
Window<qoWorldGameWnd> gameWindow("WorldGame", Dark | Heavy);
Window<qoWorldRobInfoWnd> robWindow("WorldRobInfo", Dark);
// Lives as long as the program, so the window may well be closed when something fails; shown() is
// then null.
Mishap unanswered([](Mishap::Kind) {
    if (auto* shown = robWindow.shown()) shown->onMishap();
});
Window<qoWorldYuanZhengWnd> clueWindow("WorldYuanZheng", Dark, showWorldYuanZheng);

}

void showWorldBoxWnd(int node) { boxWindow.show().present(node); }
void showWorldGameWnd(int node) { gameWindow.show().present(node); }
void showWorldRobInfoWnd(int node) { robWindow.show().present(node); }
void showWorldYuanZheng() { clueWindow.show().present(); }
