// Steps that lead into a feature when it opens: from its announcement to the first thing that is done there.
#include "Lesson.h"
#include "client/player/qoSelf.h"
#include "client/ui/Scene.h"
#include "client/ui/named.h"
#include "features/arena/arena.h"
#include "features/arena/qoArenaHandler.h"
#include "features/bag/qoBagItemHandler.h"
#include "features/battle/view/settlement.h"
#include "features/expedition/expedition.h"
#include "features/hero/hero.h"
#include "features/hero/msg_Hero.h"
#include "features/hero/qoHeroHandler.h"
#include "features/maze/maze.h"
#include "features/task/msg_Task.h"
#include "features/task/task.h"
#include "features/tech/tech.h"
#include "features/tower/tower.h"
#include "features/trial/trial.h"
#include "features/worldmap/qoWorldHandler.h"
#include "features/worldmap/qoWorldMap.h"
#include "features/worldmap/worldmap.h"
#include "rules/task/taskState.h"
#include "rules/worldmap/qoWorldTables.h"
#include <fmt/format.h>

// Builds a lesson of a single tap. As last is set, the tap ends it even if the deed fails, and as
// vital is set, the lessons after it aren't tried when it gets nowhere. The stop is taken by value
// because it is changed here.
static Lesson tapOn(Stop stop, bool needed = true) {
    stop.last = true;
    return {.needed = needed, .stops = {stop}, .vital = true};
}

static Lesson announced(int talk, void (*open)()) {
    // act replaces what the button itself would do. The announcement goes first, then a settlement
    // that may still be open, and only then does the feature's window open.
    return tapOn({.window = "ShowNewFunc", .control = "btnGo", .talk = talk, .act = [open] {
                      hideWindow("ShowNewFunc");
                      if (auto* won = shownWindow("BalanceWin")) closeSettlement(*won);  // no fight begins while that one is on the field
                      open();
                  }});
}

static Stop worldNode(int node, int talk) {
    // Brings the map to the node before the finger points at it. The map is looked up on arrival,
    // when its window is in front; if there is none of that type, nothing moves.
    return {.window = "World", .control = fmt::format("node{}/btn", node), .talk = talk, .arrive = [node] {
                if (auto* map = dynamic_cast<qoWorldMap*>(findNode(frontWindow(), "map").get())) map->foucsNode(node);
            }};
}

// Has no act, so the tap does what the fight button does.
static const Stop toBattle{.window = "Embattle", .control = "btnFight"};

static Script firstDailyTask() {
    Stop claim{
        .window = "Task", .control = "dailyTasks/0/btnGetAward", .act = [] { WS_DailyTask_Complete_Req(EDailyTaskType::DailyAward); }};
    // Asked again each time the script is written. Once the award is taken the second lesson is no
    // longer needed, but it stays in the list, since the number of lessons must not change.
    bool taken = stateOf(g_GameData["DailyTask"]["TaskList"].find("TaskType", EDailyTaskType::DailyAward)) == Task_Taken;
    return {announced(1101, [] { showTaskWnd(ETaskType::Daily); }), tapOn(claim, !taken)};
}
static qoGuideBase qoGuideDailyTask{GUIDE_STEP_DAILYTASK, {.script = firstDailyTask}};

static qoGuideBase qoGuideHeroTrail{GUIDE_STEP_HEROTRAIL, {.script = []() -> Script { return {announced(1102, showHeroTrialWnd)}; }}};

static Script firstStudy() {
    // evenDisabled lets the finger point at the button even when he can't pay for the study; the
    // tap then ends the lesson all the same, and the step isn't stuck.
    return {announced(1103, [] { showTechWnd({}); }), tapOn({.window = "Tech", .control = "btnUp", .evenDisabled = true})};
}
static qoGuideBase qoGuideTech{GUIDE_STEP_TECH, {.script = firstStudy}};

static void showFirstHero() {
    Value heroes = Value::list();
    // The working heroes are gathered into a list of their own, which the detail window gets
    // together with the first of them.
    for (auto& hero : kHeroHandler->getWorkHeros()) heroes.add(hero);
    showHeroDetailWnd(heroes[0], heroes, EHeroTabType::Battle, EHeroDetailTab::Detail);
}

static void trainOnce() {
    constexpr int WithPills = 1;
    // Without the material no request is sent, but the tap still ends the lesson.
    if (kBagItemHandler->getItemCount(EItemType::Material, EMaterialType::HeroXilian) > 0) WS_Hero_Xilian_Req(heroInDetail(), WithPills, 1);
}

static Script firstTraining() {
    // The order follows the windows: the detail window must be open before its tab can be tapped,
    // and the tab before the training button is there.
    return {announced(1104, showFirstHero), tapOn({.window = "HeroDetail", .control = "tab6"}),
            tapOn({.window = "HeroDetail", .control = "btnXiulian1", .act = trainOnce})};
}
static qoGuideBase qoGuideHeroXiuLian{GUIDE_STEP_HEROXIULIAN, {.script = firstTraining}};

// The node on the world map that this step leads to; its scene and the line-up window are derived
// from the same number.
constexpr int Farm = 20;

static void lineUpForFarm() {  // whether his food is enough, the server will say
    hideWindow("WorldResInfo");
    // The scene is set before the line-up window opens, so that the fight that starts from there
    // finds the right one.
    kWorldHandler->combatSeceneId = qoWorldNodeTable[Farm].sceneId;
    showEmbattleWorldRes(Farm);
}

static Script firstFarm() {
    bool held = kWorldHandler->getWorldResTypeByNodeId(Farm) == EWorldNodeOccupyType::E_HOLD;
    Stop farm = worldNode(Farm, held ? 0 : 1106);
    // A farm that he holds already needs no fight. This replaces the arrive that worldNode has
    // set, so on reaching the node the step ends instead of moving the map, and with talk 0
    // nothing is said.
    if (held) farm.arrive = [] { g_Guide->stopCurGuideStep(); };
    return {announced(1105, showWorld), tapOn(farm), tapOn({.window = "WorldResInfo", .control = "btnFight", .act = lineUpForFarm}),
            tapOn(toBattle)};
}
static qoGuideBase qoGuideWorld{GUIDE_STEP_WORLD, {.script = firstFarm}};

static qoGuideBase qoGuideArena{GUIDE_STEP_ARENA, {.script = []() -> Script {
                                    // With no fight left in the arena the last two lessons aren't
                                    // needed, and the step ends after the tap on a rival. They
                                    // stay in the list with needed false, as their number is
                                    // fixed.
                                    bool may = kArenaHandler->hasArenaCanFight();
                                    return {announced(1107, showArenaWnd), tapOn({.window = "Arena", .control = "rivals/0/btnFight"}),
                                            tapOn({.window = "ArenaPlayer", .control = "btnFight"}, may), tapOn(toBattle, may)};
                                }}};

static qoGuideBase qoGuidePata{GUIDE_STEP_PATA, {.script = []() -> Script {
                                   return {announced(1111, showPataWnd), tapOn({.window = "Pata", .control = "btnFight"})};
                               }}};

static qoGuideBase qoGuideTuanShu{
    GUIDE_STEP_TUANSHU, {.script = []() -> Script {
        constexpr int Clue = 48;
        // The talk at the task button comes before the one at the node, so the player hears of the
        // task first and then sees where it leads.
        return {announced(1108, showYuanZhengWnd), tapOn({.window = "Yuanzheng", .control = "btnTask", .talk = 1109}),
                tapOn(worldNode(Clue, 1110))};
    }}};

static void designMaze() {
    hideWindow("MazeMain");
    // A running step leads the player out of windows that it has no stop for. So it is stopped
    // before the design window opens, where he is left to himself.
    g_Guide->stopCurGuideStep();
    showMazeDesignWnd();
}

// There is no announcement here: the step begins in the maze's own window, and its only tap is
// also its end.
static qoGuideBase qoGuideFirstMaze{
    GUIDE_STEP_FIRSTMAZE,
    {.script = []() -> Script { return {tapOn({.window = "MazeMain", .control = "btnMyMaze", .talk = 2001, .act = designMaze})}; }}};
