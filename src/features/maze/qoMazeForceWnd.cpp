// A raid on an enemy village: its maze, and around it the buffs in effect, the time that is left and the tools.
#include "client/ui/MessageBox.h"
#include "client/ui/Scene.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/heldCard.h"
#include "client/ui/named.h"
#include "client/ui/qoTimeLabel.h"
#include "features/battle/qoCombatSystem.h"
#include "features/tips/tips.h"
#include "mazeDisplay.h"
#include "qoMazeForceLevelPanel.h"
#include "qoMazeHandler.h"
#include "rules/common/constants.h"
#include "rules/maze/qoMazeEventTable.h"
#include <fmt/core.h>
#include <optional>

using Type = EMazeEventType;

// Joins the maze panel to the rest of the raid. Server answers come in through listen; eventHandle
// has the panel play them, and the panel reports back through arrived, where a fight starts, or a
// buff or tool is shown. fightWaits spans the time from meetEnemy to that arrival, and leaving
// during it starts the fight at once.
class qoMazeForceWnd : public qoBaseWnd {
public:
    void init() override;
    // Only the roads, whose grey depends on StepNum; a full redraw could set the party back in the
    // middle of a step.
    void refresh() override { pnlForce->refreshRoads(); }
    // The panel may have been about to show them after a delay, and the next gotoForce stops that
    // sequence.
    void onHide() override { kMazeHandler->showEventGains(); }
    bool onBack() override {
        // Leaving does not avoid an enemy already met.
        if (fightWaits) fightAtOnce();
        else hide();
        return true;
    }
    void gotoForce();
    bool isToFight() const { return fightWaits; }
    void aim(const qoMazeEventRecord& tool) {
        // Goes first: the panel's aim calls release, which hides btnCancle through the released
        // callback.
        pnlForce->aim(tool);
        btnCancle->visible = true;
    }
    Ref<qoMazeForceLevelPanel> pnlForce;
private:
    void listen();
    void eventHandle(EMazeEventType kind);
    void meetEnemy();
    void fightAtOnce();
    void onArrived(EMazeEventType kind);
    void refreshBuffs();
    Ref<Node> addBuff(int event);
    void getToolEffect(int event);
    void calCount();
    void praise();

    // Empty until init loads it.
    std::optional<Layout> ui;
    Ref<Node> buffs, btnCancle;
    Ref<qoTimeLabel> countdown;
    bool fightWaits = false;  // the party is stepping up to an enemy, who is met only once
};

static Window<qoMazeForceWnd> window("MazeForce", FullScreen);
void showMazeForceWnd(EMazeForceType) { window.show().gotoForce(); }
void hideMazeForceWnd() { window.hide(); }
void aimMazeTool(const qoMazeEventRecord& tool) {
    if (auto* shown = window.shown()) shown->aim(tool);
}
void redrawMazeRaid() {
    // During a move gotoForce would stop the running sequences and drop the lock, so the redraw is
    // skipped.
    if (auto* shown = window.shown(); shown && !shown->pnlForce->isMoveing) shown->gotoForce();
}
static bool isOfRaid(std::string_view page) {
    // These have to match the names the windows are registered under, as "MazeForce" is above.
    return page == "MazeForce" || page == "MazeForceSmall" || page == "MazeExitInfo" || page == "MazeDouble";
}
void closeMazeRaid() {
    if (auto* seen = window.shown(); seen && seen->isToFight()) return;  // that fight still counts, and he is told after it
    // Read before the loop, which may hide that window; the choice of message depends on it.
    bool hadTake = shownWindow("MazeDouble"), wasSeen = false, closes = false;
    for (auto* part : g_Scene->shown()) {
        // Each full-screen page switches closing on or off for itself and for what follows it.
        // With another page, then MazeForce, then a small window over it, the first stays and the
        // other two are hidden.
        if (part->traits & FullScreen) closes = isOfRaid(part->name);  // with what lies over it, up to another page
        if (closes) part->hide();
        wasSeen |= closes;
    }
    // If no page of the raid was showing, the player is told nothing here.
    if (!wasSeen) return;
    // After the loop, closes tells whether the last full-screen page belonged to the raid; only
    // then is the message box taken down as well.
    if (closes) hideWindow("MessageBox");
    kMazeHandler->raidEnds = 0;
    if (hadTake) showBubble("时间已到");
    else tellMazeRaidOver();
}
void tellMazeRaidOver() { showBubble("时间已到，古村挑战关闭"); }
void releaseMazeMove() {
    auto* shown = window.shown();
    // A waiting fight keeps its lock: that move is ended by onArrived or fightAtOnce.
    if (shown && shown->pnlForce->isMoveing && !shown->isToFight()) shown->pnlForce->release();
}

static int eventOf(const Value& ack) { return ack["RetData"]["EventId"].num(); }

static void tellNpcOutcome(bool won) {
    if (!g_CombatSystem.mode || g_CombatSystem.mode->type != COMBAT_TYPE_MAZENPC) return;
    Value data = g_CombatSystem.balanceAckData;
    int kind = data["NpcType"].num();
    // Of the victories only a rescue is announced here. Defeats are announced for every kind, with
    // a text of its own for RandNpc.
    if (won && kind != EMazeNpcFightType::RescueNpc) return;
    std::string text =
        won ? fmt::format("您已成功解救{}名被囚禁的百姓。", data["RescueScore"].num())
        : kind == EMazeNpcFightType::RandNpc
            ? "您战斗失败了，没有获得奖励。"
            : "您战斗失败了，对方把被囚禁的百姓转移了，没有获得任何奖励。";
    showBubble(text, 0.5, 2.5);
}

// What an altar or a trap does. Its small icon tells it only while it is held.
static void tellEffect(int event) {
    if (auto* effect = qoMazeEventTable.find(event)) showBubble(effect->name + "：" + effect->rem);
}

void qoMazeForceWnd::init() {
    ui = load("xkbi/mazeForce.xkbi");
    buffs = ui->node("buffs");
    btnCancle = ui->node("btnCancle");
    countdown = ui->get<qoTimeLabel>("countdown");
    auto map = bindMazeMap(*ui, 0.85f);
    map->content->add(pnlForce = make<qoMazeForceLevelPanel>(*map));
    map->tapped = [this](Point at) { pnlForce->onCell(qoMazeEarthManager::spotAt(at)); };
    pnlForce->arrived = [this](EMazeEventType kind) { onArrived(kind); };
    pnlForce->released = [this] { btnCancle->visible = false; };
    countdown->over = closeMazeRaid;
    ui->onTap("btnRule", [] { showRuleWnd(RuleType_MazeForce); });
    ui->onTap("btnSmall", [this] {
        // Looking at the overview counts as looking away, so a waiting fight starts instead.
        if (fightWaits) return fightAtOnce();
        showMazeForceSmallWnd(EMazeForceType::ForceChallenge);
        hide();
    });
    ui->onTap("btnTool", [this] {
        // Aiming sets isMoveing too. The visible cancel button tells it from a real move, so
        // another tool can be picked while aiming but not while walking.
        if (!pnlForce->isMoveing || btnCancle->visible) showMazeToolWnd();
    });
    ui->onTap("btnCancle", [this] { pnlForce->release(); });
    ui->onTap("btnMyP", [this] { pnlForce->centre(0.2f); });
    listen();
}

// Nothing is played while the window is hidden: it draws all anew when it is entered.
void qoMazeForceWnd::listen() {
    // For answers that are mainly animation. If the window is hidden, the gains are shown at once
    // instead of at the end of a sequence.
    auto whileShown = [this](Event event, Function<void()> play) {
        on(event, [this, play] {
            if (isShow()) play();
            else kMazeHandler->showEventGains();
        });
    };
    whileShown(Event_EmptyEvent_Ack, [this] {
        pnlForce->emptyEvent();
        sendEvent(Event_Update_Wealth);
    });
    whileShown(Event_BoxEvent_Ack, [this] { eventHandle(Type::Box); });
    whileShown(Event_BuffEvent_Ack, [this] { eventHandle(Type::Buff); });
    // Not through whileShown, because the fight must start even if the player has already left the
    // window.
    on(Event_NpcFightEvent_Ack, [this] { meetEnemy(); });
    whileShown(Event_ToolEvent_Ack, [this] { eventHandle(Type::Tool); });
    whileShown(Event_EventCompleteAward_Ack, [this] { getToolEffect(eventOf(kMazeHandler->MazeEventCompleteAwardAckData)); });
    whileShown(Event_TanluTool_Ack, [this] { pnlForce->tanluTool(); });
    whileShown(Event_OpenGridTool_Ack, [this] { pnlForce->openGridTool(); });
    whileShown(Event_ClearDebuffTool_Ack, [this] {
        refreshBuffs();
        pnlForce->release();
    });
    whileShown(Event_ClearObstacleTool_Ack, [this] { pnlForce->release(); });
    whileShown(Event_FlashMoveTool_Ack, [this] {
        MazeSpot to = MazeSpot::of(kMazeHandler->MazeUseToolAckData["NewCurrentUUID"]);
        pnlForce->flashMoveTool(to);
        refreshBuffs();
        for (auto& cell : kMazeHandler->challengeMap())  // he may have come down on a trap, or on an altar
            if (cell.at == to && cell.isActiveBuff()) tellEffect(cell.id);
        calCount();
    });
    on(Event_ExitFight_Ack, [this] {
        // Stays open if the battle does not start.
        if (startMazePlayBattle(kMazeHandler->MazeExitFightAckData["RetData"])) hide();
    });
    on(Event_BalanceOver_Win, [] { tellNpcOutcome(true); });
    on(Event_BalanceOver_Lose, [] { tellNpcOutcome(false); });
}

void qoMazeForceWnd::gotoForce() {
    // A fresh entry has no enemy waiting; left set, onBack and btnSmall would start a fight.
    fightWaits = false;
    pnlForce->gotoForce();
    countdown->start(kMazeHandler->challengeTimeLeft());
    // A flight cut short by leaving would otherwise go on, or leave its icon hanging.
    ui->node("flyingTool")->stop();
    ui->node("flyingTool")->visible = false;
    refreshBuffs();
    calCount();
    sendEvent(Event_Update_Wealth);
}

// ---- Events on cells

void qoMazeForceWnd::eventHandle(EMazeEventType kind) {
    auto* event = qoMazeEventTable.find(eventOf(kMazeHandler->MazeEventAckData));
    Call goOn{this, [this, kind] {
                  // Checked again because the window may have been closed while the message box
                  // was open.
                  if (isShow()) pnlForce->noEmptyEvent(kind);
              }};
    // Both buttons go on: the box only tells the description. Tools skip it, and so do events
    // without a description.
    if (event && !event->desc.empty() && kind != Type::Tool) g_MessageBox.showYesNo(event->desc, goOn, goOn);
    else goOn();
    sendEvent(Event_Update_Wealth);
}

void qoMazeForceWnd::meetEnemy() {
    // While these are set, redrawMazeRaid, closeMazeRaid and releaseMazeMove leave the shown
    // window alone, so the walk to the enemy is not cut off.
    fightWaits = pnlForce->isMoveing = true;
    if (isShow()) eventHandle(Type::NpcFight);
    else fightAtOnce();
}

// For whoever looks away before the party has reached him.
void qoMazeForceWnd::fightAtOnce() {
    // Cleared first, so that onBack and btnSmall cannot start the same fight again.
    fightWaits = false;
    hide();
    kMazeHandler->showEventGains();
    if (auto* overview = shownWindow("MazeForceSmall")) overview->hide();
    startMazeNpcBattle(kMazeHandler->MazeEventAckData["RetData"]);
}

void qoMazeForceWnd::onArrived(EMazeEventType kind) {
    fightWaits = false;
    Value ack = kMazeHandler->MazeEventAckData;
    // Hides the window only if the battle starts; otherwise the count below is still brought up to
    // date.
    if (kind == Type::NpcFight && startMazeNpcBattle(ack["RetData"])) return hide();
    if (kind == Type::Tool) getToolEffect(eventOf(ack));
    // Null for other kinds, for an unknown event and for a full bar; then there is neither a
    // flight nor a bubble.
    if (auto slot = kind == Type::Buff ? addBuff(eventOf(ack)) : nullptr) {
        // The slot already stands at its final place. That is kept as home before the slot is
        // moved to the party, whose spot is converted into the bar's own coordinates so that both
        // points compare.
        Point home{slot->x, slot->y}, from = buffs->toOwn(pnlForce->markerPlace());
        slot->put(from.x, from.y);
        slot->run().moveTo(home.x, home.y, 1).ease(InOut);
        tellEffect(eventOf(ack));
    }
    calCount();
}

void qoMazeForceWnd::getToolEffect(int event) {
    auto* tool = qoMazeEventTable.find(event);
    if (!tool) return;
    showBubble("获得新兵法:" + tool->name);
    auto icon = ui->image("flyingTool");
    auto bag = ui->node("btnTool");
    Point from = icon->parent()->toOwn(pnlForce->markerPlace());
    icon->show(tool->itemIcon);
    icon->put(from.x, from.y);
    // Ends an earlier flight before the new one is queued on the same icon.
    icon->stop();
    icon->run().show().moveTo(bag->x, bag->y, 1).ease(InOut).wait(0.2f).hide();
}

void qoMazeForceWnd::calCount() {
    Value raid = kMazeHandler->mazeChallengeInfo;
    // 3 of 8 events give 0.375, shown as 37.50%. Without events the share is 0 and nothing is
    // divided by zero.
    double events = raid["EventCount"].num(), done = raid["EventComplete"].num(), part = events > 0 ? done / events : 0;
    ui->bar("explored")->show(part);
    ui->label("lbExplored")->show(fmt::format("探索度 {:.2f}%", part * 100));
    // Drops a praise still waiting on this label, so that repeated counts do not leave several of
    // them running.
    ui->label("lbExplored")->stop();
    // The value 1 is what asks for praise; with any other the full count passes quietly.
    if (done >= events && raid["EventCompleteAward"].num() == 1) praise();
}

// As soon as he can read it: a bubble, such as one about freed captives, would lie over the words.
void qoMazeForceWnd::praise() {
    ui->label("lbExplored")->run().wait(0.1f).then([this] {
        if (kMazeHandler->mazeChallengeInfo["EventCompleteAward"].num() != 1) return;  // he has had it meanwhile
        // Tries again every 0.1 seconds until no bubble is up, this window is in front and no move
        // is under way. The wait is queued on the label, so calCount can cancel it.
        if (shownWindow("Bubble") || frontWindow() != this || pnlForce->isMoveing) return praise();
        // Both buttons send the same request, so the award is claimed whichever he presses.
        g_MessageBox.showYesNo("恭喜主公探索度达到100%，送主公一个\"斗转星移\"的兵法,使用后可直接传送至出口处。",
                               WS_Maze_EventCompleteAward_Req, WS_Maze_EventCompleteAward_Req);
    });
}

// ---- The bar of buffs

void qoMazeForceWnd::refreshBuffs() {
    buffs->clear();
    // The description may belong to a slot that has just been cleared.
    ui->node("layerDesc")->visible = false;
    for (auto& cell : kMazeHandler->challengeMap())
        if (cell.isActiveBuff()) addBuff(cell.id);
}

// Appends one slot to the bar and returns it for onArrived to animate, or null if the event is
// unknown or ten slots are taken.
Ref<Node> qoMazeForceWnd::addBuff(int id) {
    constexpr size_t Slots = 10;
    auto* event = qoMazeEventTable.find(id);
    // The number of slots so far is the index of the new one; it gives both its name and its
    // offset.
    size_t place = buffs->children().size();
    if (!event || place == Slots) return nullptr;
    Layout slot("xkbi/tb_mazebuff.xkbi");
    slot.image("icon")->show(event->itemIcon);
    auto frame = slot.button("frame");
    frame->show(event->buffType == Type::Debuff ? "image/frame/frame_6.png" : "image/frame/frame_2.png");
    // The held handler keeps a pointer to the table's row, not to anything local to this call.
    openWhileHeld(*frame, ui->node("layerDesc"), [this, event] {
        ui->node("layerDesc")->visible = true;
        ui->label("lbBuffName")->show(event->name);
        ui->label("lbBuffDesc")->show("仅限南华古村：" + event->rem);
    });
    slot.root()->name = std::to_string(place);
    // Added to the layout's own x: with a width of 60 the third slot, at place 2, moves 120 to the
    // right.
    slot.root()->x += slot.root()->width * float(place);
    buffs->add(slot.root());
    return slot.root();
}
