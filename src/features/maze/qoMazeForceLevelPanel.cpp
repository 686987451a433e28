/*
 * Draws the raid's maze with the party in it, sends the player's taps to the server as move and
 * tool requests, and plays the answers as timed sequences. The cells and the party's spot are
 * copied from the challenge record by refreshChallenge, which most endings come back to. isMoveing
 * is the shared lock: a request or an aim sets it, and endStep or release clears it. Sequences are
 * queued on four nodes (the panel, settling, party and explorer), so stopping a node cancels just
 * what was queued there.
 */
#include "qoMazeForceLevelPanel.h"
#include "client/core/qoAudioSystem.h"
#include "client/ui/bubble.h"
#include "client/ui/effects.h"
#include "client/ui/ui.h"
#include "features/battle/qoCombatSystem.h"
#include "features/lineup/qoFormation.h"
#include "mazeDisplay.h"
#include "qoMazeHandler.h"
#include "rules/maze/qoMazeEventTable.h"
#include "rules/maze/qoMazeTables.h"
#include <algorithm>
#include <fmt/core.h>
#include <utility>

using Panel = qoMazeForceLevelPanel;
using Type = EMazeEventType;
// Seconds. 7 / 6.f is a float division, about 1.17; with two integers it would be 1.
constexpr float StepTime = 0.5f, AppearTime = 7 / 6.f, TriggerTime = 0.7f;
constexpr int MostMarks = 30;  // that a tool's answer shows one by one

Panel::qoMazeForceLevelPanel(ZoomMap& map) : map(map) {
    add(earth);
    add(ui.root());
    add(settling);
    for (int way = 1; way <= 4; way++) {
        // The layout counts ways from 1, mazeXY_Add from 0. refreshRoads and aim use the same way
        // - 1, which keeps each button paired with the step it sends.
        MazeSpot step = mazeXY_Add[way - 1];
        ui.onTap(fmt::format("road{}", way), [this, step] { onRoad(step); });
        ui.onTap(fmt::format("finger{}", way), [this, step] { onFinger(step); });
        (step.x ? sway : bob)(*ui.node(fmt::format("finger{}", way)), 5, 0.5f);
    }
    for (int i = 1; i <= 5; i++) heroes.push_back(ui.get<qoUIAnimation>(fmt::format("hero{}", i)));
}

// ---- Drawing

void Panel::gotoForce() {
    // Sequences left from an earlier visit would otherwise go on and end a step or redraw in the
    // middle of the new state.
    for (Node* node : std::initializer_list<Node*>{this, settling.get(), party.get(), explorer.get()}) node->stop();
    // A stopped sequence cannot undo what it began: flashMoveTool leaves the party transparent,
    // and tanluTool leaves the explorer shown and the map locked. So all three are reset by hand.
    party->alpha = 1;
    explorer->visible = false;
    map.movable = true;
    int land = kMazeHandler->mazeChallengeInfo["ChallengeMapId"].num();
    earth->changeImage(land);
    if (auto& scenes = qoMazeFashionTable[land].scene; !scenes.empty()) g_CombatSystem.combatSceneId = scenes[0];
    riding = false;
    dressParty();
    // Through refreshChallenge this fills grid and here, which centre and rideToExit read, so it
    // has to come before them.
    release();
    centre(0);
    rideToExit();
}

// Once in each raid, before the first step. A touch ends it.
void Panel::rideToExit() {
    auto exit = std::ranges::find_if(grid, &MazeGridInfo::isFightExit);
    bool fresh = here == mazeEntry && std::ranges::none_of(grid, [](auto& cell) { return cell.isRoad() && cell.isRevealed(); });
    Uid raid = kMazeHandler->mazeChallengeInfo["ChallengeEndTm"].whole();
    // The raid's end time serves as its identity. The exchange stands last in the condition, so
    // the raid is marked as shown only if the ride really starts. With an end time of 1000 the
    // first call gets back the old value and rides; the next gets back 1000 and returns.
    if (!fresh || exit == grid.end() || std::exchange(shownExit, raid) == raid) return;
    settling->run()
        .wait(0.5f)
        .then([this, at = exit->at] {
            // While this is set, onCell takes the next tap as the wish to end the ride and not as
            // a move.
            riding = true;
            lookAt(at, 1);
        })
        .wait(2)
        .then([this] {
            riding = false;
            centre(1);
        });
}

// Fills the five figures in the order of the working heroes. With three at work, hero4 and hero5
// are hidden, and the visible test keeps working[i] within its bounds.
void Panel::dressParty() {
    std::vector<Value> working = kFormation->getWorkingHero();
    for (size_t i = 0; i < heroes.size(); i++) {
        heroes[i]->visible = i < working.size();
        if (heroes[i]->visible) heroes[i]->refreshHeroTemplateId(working[i]["TemplateId"].num(), working[i]["AvatarId"].num());
        heroes[i]->scale = 0.48f;
    }
    playParty("idle");
}

void Panel::playParty(const char* motion) {
    for (auto& hero : heroes) {
        hero->play(motion, true);
        // Random starts keep the figures from moving in lockstep.
        hero->setRandomStartTime();
    }
}

void Panel::refreshChallenge() {
    // Without a record the window closes, and grid and here keep their last values.
    if (!kMazeHandler->mazeChallengeInfo.isRecord()) return hideMazeForceWnd();
    // Both are renewed before anything is drawn: showEvent turns a figure by here, and
    // refreshRoads looks up the neighbours of here in grid.
    grid = kMazeHandler->challengeMap();
    here = MazeSpot::of(kMazeHandler->mazeChallengeInfo["CurrentGrid"]);
    party->put(earth->placeOf(here).x, earth->placeOf(here).y);
    earth->resetGrid();
    // drawCell shows the gate again if the grid has a fight exit.
    fightGate->visible = false;
    for (auto& cell : grid) drawCell(cell);
    roads->visible = true;
    refreshRoads();
}

void Panel::refreshRoads() {
    for (int way = 1; way <= 4; way++) {
        auto road = ui.node(fmt::format("road{}", way));
        // Null where the maze has no cell on that side; the road is then hidden, and the && below
        // keeps the pointer from being used.
        auto* cell = grid.find(here + mazeXY_Add[way - 1]);
        road->visible = cell;
        road->grey = cell && cell->costsSupplies() && kMazeHandler->base("StepNum") < 1 ? Yes : AsAbove;
    }
}

void Panel::drawCell(const MazeGridInfo& cell) {
    // Exits are drawn as road whatever their state, so the player sees them from the start.
    if (cell.type == Type::Exit) {
        earth->show(cell.at, MazeTile::Road);
        earth->loop(cell.at, cell.isFightExit() ? "tiaozhanchukou_loop" : "taolichukou_loop");
        if (cell.isFightExit()) {
            fightGate->visible = true;
            fightGate->put(earth->placeOf(cell.at).x, earth->placeOf(cell.at).y + 128);
        }
        return;
    }
    // Revealed cells become road, Invisible ones shade, and the others stay blank. Walls are drawn
    // for revealed cells only.
    earth->show(cell.at, cell.isRevealed() ? MazeTile::Road : cell.state == EMazeEventState::Invisible ? MazeTile::Shade : MazeTile::None);
    if (cell.isRevealed()) earth->showWalls(grid, cell.at);
    // The order decides: a landmark goes to drawLandmark even if it also has an event. An ordinary
    // event is drawn only while its state is Visible, so once it is activated the next refresh
    // leaves it out.
    if (cell.type == Type::Entry) earth->loop(cell.at, "rukou_loop");
    else if (cell.isLandmark()) drawLandmark(cell);
    else if (auto* event = qoMazeEventTable.find(cell.id); event && cell.hasEvent() && cell.state == EMazeEventState::Visible)
        showEvent(*event, cell.at);
}

// An unrevealed landmark shows the same "miwu" loop whichever it is. Once revealed it plays its
// own icon, with the suffix _loop_1 if activated and _loop_2 if not.
void Panel::drawLandmark(const MazeGridInfo& cell) {
    auto* event = qoMazeEventTable.find(cell.id);
    if (!event || event->earthIcon.empty()) return;
    earth->loop(cell.at,
                !cell.isRevealed() ? "miwu" : event->earthIcon + (cell.state == EMazeEventState::Activate ? "_loop_1" : "_loop_2"));
}

// Such events have no earthIcon to loop; showEvent passes their earthIcon2 to stand instead.
static bool isHero(const qoMazeEventRecord& event) { return event.earthIcon.empty() && event.earthIcon2; }

qoUIAnimation& Panel::showEvent(const qoMazeEventRecord& event, MazeSpot at) {
    if (!isHero(event)) return earth->loop(at, event.earthIcon + "_loop");
    auto& hero = earth->stand(at, event.earthIcon2);
    // As in moveStep, -1 faces towards greater x. A figure in column 2 with the party in column 4
    // gets -1; in the same column it gets 1.
    hero.stretchX = at.x < here.x ? -1 : 1;  // he looks at the party
    return hero;
}

// The fog lifts from a cell, and what lies there appears.
void Panel::createEffect(int id, MazeSpot at) {
    earth->show(at, MazeTile::Road);
    auto* event = qoMazeEventTable.find(id);
    // An id without a table row leaves bare road, with no sound.
    if (!event) return;
    auto& effect = showEvent(*event, at);
    // The entrance plays once over the loop that showEvent has started, then gives way to it. A
    // standing figure has no earthIcon to build these names from.
    if (!isHero(*event)) effect.playAnimationOnce(event->earthIcon + "_enter", event->earthIcon + "_loop");
    g_Audio.playSound("audio/sound/rise_normal.mp3");
}

// ---- The player's hand

static void askEvacuation() {
    // Leaving takes two consents: the first window opens the second, and only that one sends the
    // request. The window is hidden at once, without waiting for the answer.
    auto confirm = [] {
        auto evacuate = [] {
            WS_Maze_ChallengeCancle_Req();
            hideMazeForceWnd();
        };
        showMessageNewBoxWnd("撤离可直接带走已解救的全部人口及获得的奖励。", "是否撤离", evacuate, "仍旧撤离", {}, "取消撤离");
    };
    showMazeShowAwardWnd("是否从对方南华村撤离？（撤离不会影响已获得的奖励）", "撤离南华村", {}, "绝不撤离", confirm, "悄悄撤离");
}

static void askExitFight() {
    Value raid = kMazeHandler->mazeChallengeInfo;
    // With 3 of 5 events done he is offered to go on exploring; with 5 of 5 only the fight is
    // offered.
    if (raid["EventComplete"].num() < raid["EventCount"].num())
        showMazeShowAwardWnd("您还有未探索到的区域，是否继续探索？", "提醒", {}, "继续探索", showMazeExitInfoWnd, "直接战斗");
    else showMazeShowAwardWnd("已获得全部奖励，胜利获得人口，失败不影响已获得奖励。", "提醒", {}, {}, showMazeExitInfoWnd, "直接战斗");
}

void Panel::onRoad(MazeSpot step) {
    if (isMoveing) return;
    if (!kMazeHandler->mazeChallengeInfo.isRecord()) {
        showBubble("时间已到，古村挑战关闭");
        hideMazeForceWnd();
        return;
    }
    auto* cell = grid.find(here + step);
    // A step onto an exit is not sent as a move. It asks first and returns before the lock is set,
    // so the player can still walk elsewhere.
    if (cell && cell->type == Type::Exit) {
        if (cell->isFightExit()) askExitFight();
        else askEvacuation();
        return;
    }
    // After an event step, endStep still has a redraw pending for 0.7 seconds. Left running, it
    // would set the party back to the recorded cell in the middle of this step.
    settling->stop();
    // Locked before the request goes out, so further taps are ignored until the answer has been
    // played or release is called.
    isMoveing = true;
    WS_Maze_MapMove_Req(here + step);
}

void Panel::onCell(MazeSpot at) {
    // A tap during the ride to the exit is used up by ending it, even if it hits a cell.
    if (std::exchange(riding, false)) {
        settling->stop();
        return centre(0.2f);
    }
    auto* cell = grid.find(at);
    // Only an activated cell other than the party's own can be chosen on the map; unexplored ones
    // are reached through the road buttons.
    if (isMoveing || !cell || cell->state != EMazeEventState::Activate || at == here) return;
    g_Audio.playSound("audio/sound/ui_click.mp3");
    settling->stop();
    isMoveing = true;
    WS_Maze_MapMove_Req(at);
}

void Panel::aim(const qoMazeEventRecord& tool) {
    settling->stop();
    // Has to come before the lines below: it clears isMoveing, hides the fingers and shows the
    // roads, which would undo the aim.
    release();
    aimedTool = tool.eventId;
    isMoveing = fingers->visible = true;
    roads->visible = false;
    for (int way = 1; way <= 4; way++)
        ui.node(fmt::format("finger{}", way))->visible = kMazeHandler->canAimAt(tool.toolType, here + mazeXY_Add[way - 1]);
    centre(0.2f);
}

void Panel::onFinger(MazeSpot step) {
    // Sent before release, which reads here anew from the record; the target must be counted from
    // the spot the fingers were drawn around.
    WS_Maze_UseTool_Req(aimedTool, (here + step).key());
    release();
}

// The common way back to rest: shows the gains still held, drops the lock, redraws from the record
// and tells the window. gotoForce and aim also call it with nothing under way.
void Panel::release() {
    kMazeHandler->showEventGains();
    isMoveing = fingers->visible = false;
    refreshChallenge();
    released();
}

// ---- Steps

void Panel::emptyEvent() {
    MazeSpot to = MazeSpot::of(kMazeHandler->MazeMoveInfo["EndUUID"]);
    // A neighbour, or the party's own cell, is walked to; anything farther is reached by the same
    // flash as the move tool.
    if (to.touches(here) || to == here) moveStep(Type::Empty);
    else flashMoveTool(to);
}

void Panel::noEmptyEvent(EMazeEventType kind) {
    auto* event = qoMazeEventTable.find(kMazeHandler->MazeEventAckData["RetData"]["EventId"].num());
    if (!event) return moveStep(kind);
    roads->visible = false;
    // The event appears at TargetUUID, while moveStep later walks to EndUUID; the answer gives the
    // two separately.
    createEffect(event->eventId, MazeSpot::of(kMazeHandler->MazeMoveInfo["TargetUUID"]));
    run().wait(AppearTime).then([this, kind, talk = event->talkId] {
        // With a talk, the step begins only when the talk window calls back, so the lock holds
        // through the conversation.
        if (talk > 0) showMazeTalkWnd(talk, {this, [this, kind] { moveStep(kind); }});
        else moveStep(kind);
    });
}

void Panel::moveStep(EMazeEventType kind) {
    MazeSpot to = MazeSpot::of(kMazeHandler->MazeMoveInfo["EndUUID"]);
    // A step straight up or down keeps the way the heroes face.
    if (to.x != here.x)
        for (auto& hero : heroes) hero->stretchX = to.x > here.x ? -1 : 1;
    // Set before the walk, so that centre already heads for the goal. View and party both take
    // StepTime and arrive together.
    here = to;
    roads->visible = false;
    earth->show(to, MazeTile::Road);
    earth->showWalls(grid, to);
    playParty("run");
    centre(StepTime);
    party->run().moveTo(earth->placeOf(to).x, earth->placeOf(to).y, StepTime).then([this, kind] { endStep(kind); });
}

void Panel::endStep(EMazeEventType kind) {
    isMoveing = false;
    playParty("idle");
    // An empty cell has nothing to play, so the maze is redrawn at once.
    if (kind == Type::Empty) {
        refreshChallenge();
        return arrived(kind);
    }
    earth->loop(here, "migong_chufa1").play("migong_chufa1");
    kMazeHandler->takeEventChallenge();
    // The redraw resets the grid, so it waits 0.7 seconds to let the trigger animation be seen.
    // The window is told right away through arrived and does not wait for it.
    settling->run().wait(TriggerTime).then([this] {
        kMazeHandler->showEventGains();
        refreshChallenge();
    });
    arrived(kind);
}

void Panel::flashMoveTool(MazeSpot to) {
    isMoveing = true;
    // The party is hidden while the view travels. The goal only steers the view: release then puts
    // the party where the record says it is, and it fades in there.
    party->alpha = 0;
    lookAt(to, StepTime);
    run().wait(StepTime).then([this] {
        release();
        party->run().fadeTo(1, 0.15f);
    });
}

// ---- Tools

static std::vector<MazeGridInfo> markedCells(const MazeGrid& grid) {
    std::vector<MazeGridInfo> cells;
    for (Value mark : kMazeHandler->MazeUseToolAckData["MarkGridList"]) {
        auto* cell = grid.find(MazeSpot::of(mark["GId"]));
        // The state comes from the answer, not from the grid. Marks without a cell are skipped,
        // and after 30 cells the rest are left to the redraw that ends either tool.
        if (cell && cells.size() < MostMarks) cells.push_back({cell->at, cell->type, cell->id, mark["NewEState"].num()});
    }
    return cells;
}

void Panel::tanluTool() {
    bool dog = kMazeHandler->MazeUseToolAckData["ToolType"].num() == EMazeToolType::YCWW;
    explorer->show(dog ? "animation/hero/character_wangcai/character_wangcai" : "animation/hero/character_daobing/character_daobing");
    explorer->play("move", true);
    explorer->put(party->x, party->y - 50);
    isMoveing = explorer->visible = true;
    // Dragging would fight with the view that follows the explorer. The end of the walk allows it
    // again, and so does gotoForce.
    map.movable = roads->visible = false;
    Run& walk = explorer->run();
    // The whole walk is queued before it starts, so each leg captures the cell before it by value.
    // From column 2 to column 4 the explorer turns to -1; a leg within column 4 leaves him as he
    // is.
    MazeSpot last = here;
    for (auto& cell : markedCells(kMazeHandler->challengeMap())) {
        walk.then([this, last, to = cell.at] {
            if (to.x != last.x) explorer->stretchX = to.x > last.x ? -1 : 1;
            lookAt(to, StepTime);
        });
        // Runs while the view makes the same way in the same time. A leg takes 0.5 seconds and the
        // pause 0.1, so ten cells take about 6 seconds.
        walk.moveTo(earth->placeOf(cell.at).x, earth->placeOf(cell.at).y - 50, StepTime)
            .then([this, cell] {
                // A cell that is still Invisible becomes shade only. Its event appears only if the
                // new state is Visible.
                earth->show(cell.at, cell.state == EMazeEventState::Invisible ? MazeTile::Shade : MazeTile::Road);
                if (cell.state == EMazeEventState::Visible && cell.hasEvent()) createEffect(cell.id, cell.at);
            })
            .wait(0.1f);
        last = cell.at;
    }
    walk.wait(0.5f).hide().then([this] {
        map.movable = true;
        // Before centre, since it reads the party's spot anew from the record.
        release();
        centre(0.2f);
    });
}

void Panel::openGridTool() {
    settling->stop();
    // Queued on settling and without the lock, so a tap that starts a move cuts the tour short.
    // Each cell takes 0.2 + 1.17 seconds, about 4.1 for three.
    Run& tour = settling->run();
    for (auto& cell : markedCells(kMazeHandler->challengeMap()))
        tour.then([this, cell] { lookAt(cell.at, 0.2f); })
            .wait(0.2f)
            .then([this, cell] { createEffect(cell.id, cell.at); })
            .wait(AppearTime);
    // Without marks this is the whole tour: the view returns to the party and the maze is redrawn.
    tour.then([this] {
        centre(0.2f);
        refreshChallenge();
    });
}
