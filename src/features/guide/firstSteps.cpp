// A new player's first steps: the tavern, his line-up, the levels of the first chapter, and what makes heroes stronger.
#include "Lesson.h"
#include "base/Store.h"
#include "client/online/msg_Sync.h"
#include "client/online/qoChannelUtil.h"
#include "client/player/qoSelf.h"
#include "features/bag/price.h"
#include "features/battle/qoCombatSystem.h"
#include "features/campaign/campaign.h"
#include "features/campaign/msg_GameLevel.h"
#include "features/campaign/qoTreaSureHandler.h"
#include "features/campaign/qoWarPathHandler.h"
#include "features/city/city.h"
#include "features/city/qoFunHelper.h"
#include "features/equip/qoBagEquipHandler.h"
#include "features/gods/msg_God.h"
#include "features/hero/hero.h"
#include "features/hero/msg_Hero.h"
#include "features/hero/qoHeroFragHandler.h"
#include "features/hero/qoHeroHandler.h"
#include "features/lineup/qoFormation.h"
#include "features/task/task.h"
#include "features/tavern/msg_Bar.h"
#include "rules/hero/heroEntry.h"
#include "rules/hero/qoHeroTable.h"
#include "rules/task/taskState.h"
#include <algorithm>
#include <fmt/format.h>

using Process = EProcessTracking;
// These are template ids: the same number finds the player's own hero or item and the row of the
// rules table. FirstHero is also what drawnHero falls back to.
constexpr int FirstHero = 4018, ThirdHero = 2008, ExpPill = 2020301, GodStone = 2022101, Normal = ELevelType::Normal;

// A false value stands for a hero the player doesn't own: compose asks for that, and levelUp
// checks it before it asks for his level.
static Value heroOf(int hero) { return kHeroHandler->getHeroByTemplateId(hero); }
static bool has(int item) { return ownedOf(ECommonAwardType::Item, item) > 0; }
static int curLevelId() { return kWarPathHandler->levelModes[Normal].curLevelId; }

// The row is the hero's index in the vector given, so that vector must have the order in which the
// window shows its list. The third hero of "heroes" with "card" gives "heroes/2/card". A hero who
// isn't in the vector gets the index one past the end, so callers keep such a lesson from being
// needed.
static std::string rowOf(const char* list, const std::vector<Value>& heroes, int hero, const char* control) {
    return fmt::format("{}/{}/{}", list, std::ranges::find(heroes, hero, heroIdOf) - heroes.begin(), control);
}

// visit calls arrive before it points the finger, and once per course, so the building is brought
// up first and not again on each frame.
static Stop building(EBuildingType type, const char* name, int talk) {
    return {.window = "Main", .control = name, .talk = talk, .arrive = [type] { showBuilding(type); }};
}

// Order matters: follow searches the stops from the last to the first, so what is appended here
// wins over the way that leads to it.
static Lesson operator+(Lesson lesson, const std::vector<Stop>& more) {
    lesson.stops.insert(lesson.stops.end(), more.begin(), more.end());
    return lesson;
}

// ---- The campaign

static Lesson onMap(bool needed, int force, int talk = 0) {
    // Forces count from 1 and the rows of the map from 0: force 2 is opened by "forces/1/open".
    return {.needed = needed,
            .stops = {{.window = "Main", .control = "menuFight", .talk = talk},
                      {.window = "WarPath", .control = fmt::format("forces/{}/open", force - 1)}}};
}

// The stops of a whole fight, from the main window to its result. Other lessons change them by
// position: the front must stay the menu button and the back the button in Embattle.
static Lesson fight(int level, int talk = 0) {
    // Level 10003 is force 1, stage 3; level 20001 is force 2, stage 1. A stage divisible by 3 has
    // a general's button, the others a soldier's.
    int force = level / 10000, stage = level % 10000;
    // The lesson falls away by itself as soon as the campaign's current level is another one, so
    // no stop has to notice the victory.
    Lesson lesson = onMap(curLevelId() == level, force, talk);
    // When the guide gives up on an awaited lesson it leaves the player alone and keeps the lesson
    // current. Closing it would let the script run on past a level that isn't won yet.
    lesson.awaited = true;
    return lesson +
           std::vector<Stop>{
               {.window = "BalanceWin", .control = "btnNext", .when = isSeen("BalanceWin", "btnReturn")},
               {.window = "BalanceLose", .control = "btnRetry"},
               {.window = "WarForce",
                .control = fmt::format("stage{}/{}", stage, stage % 3 ? "btnSoliderStage" : "btnGeneralStage"),
                .talk = level == 10001 ? level : 0,
                .act = [=] { showLevelDialog(Normal, force, level); }},
               {.window = "Level", .control = "btnAttack"},
               {.window = "Embattle", .control = "btnFight"}};
}

namespace {
struct Reported {
    bool firstFight = false;
};
}
static Handler<Reported> reported;

// The exchange hands back the old flag, so a second call sends nothing. That is needed because two
// places call this: a first defeat, and the end of the first step once the level is passed.
static void reportFirstFight() {  // won or lost
    if (!std::exchange(reported->firstFight, true)) WS_Common_ProcessTracking_Req(Process::FirstForceLevelEnd);
}

static Lesson firstFight() {
    Lesson lesson = fight(10001, 604);
    // The result of the search is used without a check, so fight must keep a stop in BalanceLose.
    std::ranges::find(lesson.stops, "BalanceLose", &Stop::window)->arrive = reportFirstFight;
    // The fight's first stop comes after the second hero's lesson in the script, so arriving at it
    // means that the line-up is behind the player.
    lesson.stops.front().arrive = [] { WS_Common_ProcessTracking_Req(Process::FirstFormationEnd); };
    lesson.stops.back().milestone = Process::FirstForceLevelStart;
    return lesson;
}

// The mark `last` closes the lesson at the tap that starts the battle. The step can then finish
// without waiting for level 20001 to be won, which fight alone would do.
static Lesson lastFight() {
    Lesson lesson = fight(20001);
    lesson.stops.back().last = true;
    return lesson;
}

// Waits for the two-star chest of force 1. It is over when the handler reports the award as taken;
// until then the rest of 1.5 seconds keeps the guide from tapping again before an answer can come.
static Lesson starChest() {
    constexpr int Stars = 2;
    bool waits = kWarPathHandler->getForceStarCount(Normal, 1) >= Stars && !kWarPathHandler->isGetForceAward(Normal, 1, Stars);
    return onMap(waits, 1) +
           std::vector<Stop>{
               {.window = "WarForce",
                .control = "chest1",
                .talk = 804,
                .act = [] { WS_GameLevel_StarAward_Req(1, Normal, Stars); },
                .rest = 1.5}};
}

// Needs an open site, at least one map and a count of 0 at the first site, so one hunt is enough
// to end the lesson.
static Lesson treasureHunt() {
    bool waits = kTreaSureHandler->isOpen(1) && kTreaSureHandler->maps() > 0 && kTreaSureHandler->getTreaSureInfoById(1).count == 0;
    return onMap(waits, 1) +
           std::vector<Stop>{{.window = "WarForce", .control = "treasure/btn", .talk = 805, .act = [] { showTreasureWnd(1, Normal); }},
                             {.window = "Treasure", .control = "btnGo", .rest = 3.5}};
}

// ---- The tavern and the line-up

static Lesson firstDraw() {
    // The draw is needed only while the player owns exactly one hero. Any second hero ends it, so
    // the steps that repeat this lesson pass it by.
    Stop pub = building(EBuildingType::Pub, "Pub", 601);
    pub.milestone = Process::FirstBarIn;
    Stop draw{.window = "Pub", .control = "draws/1/btnPub", .milestone = Process::FirstBarEnd};
    draw.act = [] { WS_Bar_Draw_Req(EBarDrawType::DiamondSingle); };
    return {.needed = kHeroHandler->getHeroCount() == 1, .stops = {pub, draw}};
}

static int benched() {  // the strongest hero who doesn't fight, or 0
    for (auto& hero : kHeroHandler->getSortedHeros())
        if (!kFormation->isInFormation(heroIdOf(hero))) return heroIdOf(hero);
    return 0;
}

// The lesson is over when two heroes fight. If nobody is benched the id is 0, which makes it not
// needed, and the row worked out below is then never used. Since the second stop drags, visit
// shows the hero's move there and doesn't wait for a tap.
static Lesson secondHero() {
    int hero = benched();
    return {
        .needed = hero && kHeroHandler->getWorkHeros().size() < 2,
        .stops = {
            {.window = "Main", .control = "menuFormation", .talk = 602},
            {.window = "Formation", .control = rowOf("heroes", kHeroHandler->getSortedHeros(), hero, "card"), .talk = 603, .drags = hero}}};
}

// Borrows the way of a fight as far as Embattle, but turns off there into the formation window
// instead of starting the battle.
static Lesson autoFormation(int level) {
    Lesson lesson = fight(level);
    // This narrows the condition of fight: the level must be the current one, somebody must be on
    // the bench, and fewer than three heroes may be working.
    lesson.needed &= benched() && kFormation->getWorkingHeroCount() < 3;
    // Unlike a fight, this can be skipped. Once given up it is closed, and the fight that follows
    // it in the script gets its turn.
    lesson.awaited = false;
    lesson.stops.back().control = "btnFormation";
    return lesson + std::vector<Stop>{{.window = "Formation", .control = "btnAuto", .talk = 803, .rest = 1.2}};
}

// ---- Heroes

static int drawnHero() {  // who fights beside the first one
    // If nobody else fights, the answer is the first hero himself. The lessons for both then fall
    // on him, and those already done are no longer needed the second time.
    for (auto& hero : kHeroHandler->getWorkHeros())
        if (heroIdOf(hero) != FirstHero) return heroIdOf(hero);
    return FirstHero;
}

// The way to a hero who fights, and the stops in his window.
static Lesson atHero(int hero, bool needed, std::vector<Stop> stops, int talk = 0) {
    // Keeps a lesson from being carried out on the wrong hero. It holds for the stops in
    // EquipSelect too, so heroInDetail must still name this hero while that window is in front.
    for (auto& stop : stops) stop.when &= heroInDetail() == hero;
    // isWorking also guards the row: it is looked up among the working heroes. With another hero's
    // window open, btnRight is tapped until the right one shows.
    return Lesson{.needed = needed && kFormation->isWorking(hero),
                  .stops = {{.window = "Main", .control = "menuHero", .talk = talk},
                            {.window = "HeroList", .control = "tab1"},
                            {.window = "HeroList", .control = rowOf("lineup", kHeroHandler->getWorkHeros(), hero, "btnTouch")},
                            {.window = "HeroDetail",
                             .control = "btnRight",  // hidden beside a hero who was opened alone
                             .when = heroInDetail() != hero && isSeen("HeroDetail", "btnRight")}}} +
           stops;
}

// True only for an empty slot with something in the bag that suits the hero's type, so a worn
// piece is never offered for exchange and the lesson ends once the slot is filled.
static bool canWear(int hero, EEquipType slot) {
    return !kHeroHandler->getHeroEquipByPos(hero, slot) && !kBagEquipHandler->getBagEquipByPos(slot, qoHeroTable[hero].heroType).empty();
}

static Lesson wear(int hero, EEquipType slot, int talk = 0) {
    return atHero(hero, canWear(hero, slot),
                  {{.window = "HeroDetail", .control = slot == EEquipType::Weapon ? "equipWeapon/btnFrame" : "equipArmor/btnFrame"},
                   {.window = "EquipSelect", .control = "btnWear", .rest = 0.8}},
                  talk);
}

static Lesson forge(int hero, int talk = 0) {
    bool can = false;
    // One worn piece that can be upgraded is enough, as the request names the hero and not a
    // piece.
    for (Value worn : heroOf(hero)["EquipList"]) can |= kHeroHandler->equipCanUpgrade(worn);
    return atHero(
        hero, can,
        {{.window = "HeroDetail",
          .control = "layerBase/btnAuto",
          .talk = talk,
          .act = [hero] { WS_Hero_FastUpgradeEquip_Req(hero); },
          .rest = 1}});
}

// Asks for level 1 of the skill with Index 1, whose button is in row 0. After one upgrade the
// level is 2 and the lesson doesn't come back, even if the hero could afford more.
static Lesson skill(int hero, int talk = 0) {
    return atHero(
        hero, heroOf(hero)["SkillList"].find("Index", 1)["Level"].num() == 1 && kHeroHandler->getHeroCanskillUp(heroOf(hero)),
        {{.window = "HeroDetail", .control = "tab2", .talk = talk}, {.window = "HeroDetail", .control = "skills/0/btnAddUp", .rest = 0.8}});
}

// Compares with the quality the hero has in the rules table, so only his first advance is taught.
static Lesson quality(int hero, int talk) {
    return atHero(
        hero, heroOf(hero)["HeroBaseInfo"]["Quality"].num() == qoHeroTable[hero].quality && kHeroHandler->getHeroCanJuxingUp(heroOf(hero)),
        {{.window = "HeroDetail", .control = "tab3", .talk = talk}, {.window = "HeroDetail", .control = "btnAdvance"}});
}

static Lesson compose(int hero) {
    // The row matters only while the fragments are on screen. Otherwise the list is empty and the
    // row comes out as 0, for a stop that can't be touched then anyway.
    auto fragments = isSeen("HeroList", "fragments") ? kHeroFragHandler->getSortedHeroFragsByType() : std::vector<Value>();
    auto row = std::ranges::find(fragments, hero, [](const Value& entry) { return entry["TemplateId"].num(); }) - fragments.begin();
    // Owning the hero ends the lesson. The first two stops share talk 801, which is said once, at
    // whichever of them the player reaches first.
    bool can = !heroOf(hero) && kHeroFragHandler->getHeroFragCount(hero) >= kHeroFragHandler->getHeroComposeNeeds(hero).needFrag;
    return {.needed = can,
            .stops = {{.window = "Main", .control = "menuHero", .talk = 801},
                      {.window = "HeroList", .control = "tab4", .talk = 801},
                      {.window = "HeroList", .control = fmt::format("fragments/{}/btnTouch", row), .act = [hero] {
                           WS_HeroFrag_Compose_Req(hero);
                       }}}};
}

static Lesson levelUp(int hero) {
    // The hero must be off the line-up, because he is looked for among the unused ones. If one
    // pill leaves him at level 1 the lesson stays needed, and MostTaps limits the repeats.
    bool can = heroOf(hero) && kHeroHandler->getHeroLevel(hero) == 1 && !kFormation->isInFormation(hero) && has(ExpPill);
    return {
        .needed = can,
        .stops = {
            {.window = "Main", .control = "menuHero"},
            {.window = "HeroList", .control = "tab3", .talk = 802},
            {.window = "HeroList",
             .control = rowOf("heroes", kHeroHandler->getNoUseHeros(), hero, "btnTouch"),
             .act =
                 [hero] {
                     showHeroDetailWnd(heroOf(hero), {}, EHeroTabType::UnUse);
                     hideWindow("HeroList");
                 }},
            {.window = "HeroDetail", .control = "btnAddExp", .when = heroInDetail() == hero},
            {.window = "HeroAddExp",
             .control = "pills/0/btnFrame",
             .act =
                 [hero] {
                     hideWindow("HeroAddExp");
                     WS_Hero_Upgrade_Req(hero, ExpPill, 1);
                 },
             .rest = 1.2}}};
}

// ---- The steps

// The later fights are lost alone, so their steps too begin with the second hero.
static qoGuideBase qoGuideLevel001{
    GUIDE_STEP_FRISTIN,
    {.script = []() -> Script {
         // The script is called again on each frame that isn't paused, so every condition in it is
         // judged by the present state. The order is the order of teaching.
         return {firstDraw(), secondHero(), firstFight()};
     },
     .next = GUIDE_STEP_LEVEL002,
     .stop =
         [] {
             // A victory never passes the stop in BalanceLose, so it is reported here. After an
             // earlier defeat the flag holds this call back.
             if (kWarPathHandler->blevelPassed(1, 10001)) reportFirstFight();
         }}};

static qoGuideBase qoGuideLevel002{
    GUIDE_STEP_LEVEL002,
    {.script = []() -> Script {
         return {firstDraw(), secondHero(), fight(10002, 705)};
     },
     .next = GUIDE_STEP_LEVEL003}};

// The chest, the hunt and the heroes come after level 10003 because each lesson waits for those
// before it. Equipment is a detour: it starts another step, whose `next` leads back here, and the
// second time it is passed by.
static qoGuideBase qoGuideLevel003{
    GUIDE_STEP_LEVEL003,
    {.script = []() -> Script {
         Lesson equipment{.needed = canWear(drawnHero(), EEquipType::Armor), .detour = GUIDE_STEP_WEAREQUIP};
         return {firstDraw(), secondHero(),       fight(10003),       starChest(),          treasureHunt(),
                 equipment,   compose(ThirdHero), levelUp(ThirdHero), autoFormation(10004), fight(10004)};
     },
     .next = GUIDE_STEP_LEVEL004}};

static qoGuideBase qoGuideWearEquip{
    GUIDE_STEP_WEAREQUIP,
    {.script = []() -> Script {
         // Worked out anew with each script, so if the line-up changes, the lessons turn to the
         // hero who fights beside the first one now.
         int hero = drawnHero();
         return {wear(hero, EEquipType::Armor, 701),
                 forge(hero, 702),
                 skill(hero, 703),
                 wear(FirstHero, EEquipType::Weapon),
                 forge(FirstHero),
                 skill(FirstHero),
                 quality(FirstHero, 704)};
     },
     .next = GUIDE_STEP_LEVEL003}};

static qoGuideBase qoGuideLevel004{
    GUIDE_STEP_LEVEL004,
    {.script = []() -> Script {
         // Sends the player back while level 10004 isn't behind him. Like each detour it is taken
         // once, so the two steps can't send him to and fro for ever.
         Lesson unfinished{.needed = curLevelId() <= 10004, .detour = GUIDE_STEP_LEVEL003};
         return {unfinished, fight(10005), fight(10006), lastFight()};
     },
     .stop = [] { qoChannelUtil_Report::submitRoleInfoByChannel(ESubRoleInfoType::E_GUIDE_OVER); }}};

static qoGuideBase qoGuideLevel005{
    GUIDE_STEP_LEVEL005, {.script = []() -> Script {
        // Opens the list of finished tasks and takes its top award. `last` closes the lesson after
        // one tap, whatever the server answers.
        Lesson award{.needed = anyWaiting(g_GameData["MainTask"]),
                     .stops = {{.window = "Main", .control = "menuTask", .talk = 901, .act = [] { showTaskWnd(ETaskType::Success); }},
                               {.window = "Task", .control = "mainTasks/0/btnGetAward", .rest = 1, .last = true}}};
        // The stone is both the condition and the price: when none is left, the lesson is no
        // longer needed.
        Lesson weapon{
            .needed = !qoFunHelper::isLockNoTip(EFuncType::God) && has(GodStone),
            .stops = {building(EBuildingType::God, "God", 902),
                      {.window = "God", .control = "btnLvUp"},
                      {.window = "GodLevelUp",
                       .control = "btnFrame1",
                       .act =
                           [] {
                               hideWindow("GodLevelUp");
                               WS_God_Upgrade_Req(GodStone, 1);
                           },
                       .last = true}}};
        // Lessons are closed by their place in the script, so three copies allow up to three
        // awards. If nothing waits any more, the remaining copies are passed by at once.
        return {award, award, award, weapon};
    }}};

// ---- Battles that are faster, and fight by themselves

static std::string autoKey() { return fmt::format("GuideAuto_{}", g_Self->getPlayerId()); }

static qoGuideBase qoGuideLevel006{
    GUIDE_STEP_LEVEL006,
    {.script = []() -> Script {
         // Each lesson ends by the effect of its own button: another speed than COMBAT_SPEED_10,
         // then automatic combat switched on.
         return {{.needed = g_CombatSystem.speed == COMBAT_SPEED_10,
                  .stops = {{.window = "Combat", .control = "btnMuilt", .talk = 1001, .rest = 0.5}}},
                 {.needed = !g_CombatSystem.autoCombat, .stops = {{.window = "Combat", .control = "btnAuto", .talk = 1002}}}};
     },
     .start = [] { g_CombatSystem.pause(true); },
     .stop =
         [] {
             // Written when the step stops, not when it starts, so the player counts as taught
             // only after its lessons are done or given up.
             qoGameCore::setConfigValue(autoKey(), 1);
             // Undoes the pause from start. Without it the battle would stand still after the last
             // lesson.
             g_CombatSystem.pause(false);
         }}};

void guideFirstAutoCombat() {
    constexpr int AutoLevel = 6;
    // The level must be exactly 6, so a player who is past it is no longer offered the step. The
    // key contains his id, so several players on one configuration each get their own lesson.
    if (g_Self->getLevel() == AutoLevel && qoGameCore::getConfigValue(autoKey()) != "1") g_Guide->execGuide(GUIDE_STEP_LEVEL006);
}
