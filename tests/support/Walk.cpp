/*
 * Walks through the game by random taps, as a player at one of several stages of life. bringUp()
 * gives him on the server what such a player would own before the client logs in, and go() then
 * alternates between setOut(), which clears the windows and follows a random link, and
 * tapAnything(), which prefers the buttons tried least. Each tapped button is added to trail by
 * way of the global hook onTapped, so a failure can tell how he got there. The hook finds its walk
 * through the static current, so one Walk may live at a time.
 */
#include "Walk.h"
#include "base/Random.h"
#include "base/clock.h"
#include "client/core/qoGameStateMachine.h"
#include "client/ui/Scene.h"
#include "client/ui/named.h"
#include "engine/Controls.h"
#include "features/battle/qoCombatSystem.h"
#include "features/battle/view/combatWindow.h"
#include "features/city/qoLinkHelper.h"
#include "links.h"
#include "rules/bag/qoItemTable.h"
#include "rules/campaign/qoForceTables.h"
#include "server/heroes/heroes.h"
#include "server/host/calendar.h"
#include "server/legion/legions.h"
#include "server/modes/campaign.h"
#include "server/modes/mazes.h"
#include "server/modes/worldmap.h"
#include "server/people/contests.h"
#include "server/social/friends.h"
#include "server/social/mail.h"
#include <algorithm>
#include <cstdlib>

// ---- The players

static constexpr LifeStage players[] = {
    {"Beginner", 1, 0, false, false, 5, 12},
    {"Poor12", 12, 0, false, false, 6, 9},
    {"Rich20", 20, 4, true, true, 7, 20},
    {"Poor35", 35, 0, false, false, 15, 4.9},
    {"Rich35", 35, 6, true, true, 23, 18},
    {"Poor50", 50, 1, false, true, 10, 4.95},
    {"Rich50", 50, 9, true, false, 18, 12.5},
    {"Poor70", 70, 0, false, true, 24, 21.9},
    {"Rich70", 70, 8, true, true, 5, 12},
    {"Rich110", 110, 15, true, true, 21, 4.95},
    {"Seasoned"},
};
const std::span<const LifeStage> lifeStages = players;

// Normally every so many stages from first on, with seed 0. With GAME_LONG the arguments are
// ignored: a value of 2 gives all stages with the seeds 8 to 11.
std::vector<Walker> walkers(int first, int every) {
    const char* flag = std::getenv("GAME_LONG");
    constexpr int Seeds = 4;
    int seeds = flag ? Seeds : 1, from = flag ? std::atoi(flag) * Seeds : 0;
    std::vector<Walker> all;
    for (int stage = flag ? 0 : first; stage < int(lifeStages.size()); stage += flag ? 1 : every)
        for (int seed = from; seed < from + seeds; seed++) all.emplace_back(stage, seed);
    return all;
}

std::string nameOfWalker(const testing::TestParamInfo<Walker>& info) {
    auto [stage, seed] = info.param;
    return lifeStages[size_t(stage)].name + ("_" + std::to_string(seed));
}

static void bringUp(Player& player, const LifeStage& life) {
    using Type = ECommonAwardType;
    Value base = player.data["BaseInfo"];
    base.set("RoleName", "刘玄德");
    base.set("Level", life.level);
    base.set("VipLevel", life.vip);
    base.set("HeadId", 4018);
    if (life.level == 1) return;
    player.data.set("CreateTime", serverTime() - life.level * 86400);

    constexpr int heroes[] = {1001, 2002, 3001, 1002, 4001, 2014, 2004, 2009, 2001, 3014, 4009, 4008};
    // One hero, and another for every six levels, as far as the list goes: level 20 gives four.
    int many = std::min<int>(std::size(heroes), 1 + life.level / 6);
    for (int i = 0; i < many; i++) player.gain({Type::Hero, heroes[i], 1});
    int behind = 0;
    for (Value hero : player.data["HeroList"]) {
        // Each further hero is three levels and one quality behind the one before: at level 35
        // they have levels 35, 32, 29 and qualities 7, 6, 5.
        infoOf(hero).set("Level", std::max(1, life.level - 3 * behind));
        infoOf(hero).set("Quality", std::clamp(life.level / 5 - behind, 1, 18));
        behind++;
    }
    Value cells = Value::list({firstHero});
    // The even cells 2, 4, 6 and 8 take the first four heroes of the list as far as he has them;
    // the rest stay 0.
    for (int cell = 1; cell < 12; cell++) cells.add(cell < 9 && cell % 2 == 0 && cell / 2 <= many ? heroes[cell / 2 - 1] : 0);
    player.own("Formation").set("Layout", cells);

    int chapter = 0;
    for (auto& force : qoForceTable)
        if (force.loginLevel <= life.level - 2) chapter = std::max(chapter, int(force.id));
    constexpr int LastOfAChapter = 6;
    // The harder modes lag behind by their divisor. Chapter 12 conquers up to 120006, 60006 and
    // 30006; with chapter 11 the nightmare is left out.
    for (auto [mode, part] : {std::pair{ELevelType::Normal, 1}, {ELevelType::Elite, 2}, {ELevelType::Nightmare, 4}})
        if (chapter >= 3 * part) conquer(player, chapter / part * 10000 + LastOfAChapter, mode);

    for (int type : {Type::Gold, Type::Food}) player.gain({type, 0, life.rich ? 30000000 : 300});
    for (int type :
         {Type::Diamond, Type::Soul, Type::EquipSoul, Type::Arena, Type::Bgz, Type::Legion, Type::MazeMoney, Type::PurpleDiamond})
        player.gain({type, 0, life.rich ? 200000 : 10});
    for (int type : {Type::BarCard, Type::BarMoney, Type::Horn, Type::DollsMoney, Type::Buckle, Type::VoteTicket, Type::WishTicket})
        player.gain({type, 0, life.rich ? 100 : 1});
    int seen = 0;
    for (auto& item : qoItemTable)
        if (seen++ % (life.rich ? 9 : 23) == 0) player.gain({Type::Item, item.id, life.rich ? 50 : 1});
    if (life.rich)
        for (auto& hero : qoHeroTable)
            if (hero.id % 5 == 0) player.gain({Type::HeroFrag, hero.id, 60});
    sendMail(player, "贺礼", "聊表寸心。", {{Type::Gold, 0, 100}});

    if (life.level >= 7) gatherFriends(player);
    if (life.level >= 12) enterArena(player, 40);
    if (life.level >= 18 && life.legion) leadBestLegion(player);
    if (life.level >= 26) climbTower(player, life.level / 2);
    if (life.level >= 30) passTrials(player, ETrialLevel::Normal);
    if (life.level >= 35) explore(player);
    if (life.level >= 45) foundVillage(player, 3000);
    if (life.rich) celebrate(player);
}

// ---- The finger

std::string placeOf(const Node& node) {
    std::string path;
    const Node* at = &node;
    for (; at && !dynamic_cast<const qoBaseWnd*>(at); at = at->parent()) {
        if (at->name.empty()) continue;
        bool isRow = std::ranges::all_of(at->name, [](char c) { return c >= '0' && c <= '9'; });
        path = "/" + (isRow ? "*" : at->name) + path;
    }
    return (at ? at->name : "") + path;
}

// Longer than the two seconds between the server's own messages in Shaken::frame(), so one of them
// falls within it.
static constexpr double NewsAfter = 3;  // after so many seconds his client has heard of a change

static Function<void(Player&)> raising(const LifeStage& life) {
    if (!life.level) return {};
    return [&](Player& player) {
        constexpr double FixturesHour = 12;
        // The game starts at noon, so day 15 at 4.9 means 352.9 hours ahead. The clock moves
        // before bringUp(), whose times are reckoned from it.
        moveClock(int64_t((life.day * 24 + life.hour - FixturesHour) * 3600'000));
        transact([&] { bringUp(*playerOf(player.id()), life); });
    };
}

Walk::Walk(const LifeStage& life, int seed) : chance(unsigned(seed)), game(raising(life)), links(linksOfTables()) {
    // Building the game has set both to 1, so the walk's own seed must come after it.
    game.world.chance = unsigned(seed);
    seedRandomInt(unsigned(seed));
    current = this;
    click = onTapped;
    onTapped = [](const Button& button) {
        auto& trail = current->trail;
        // Past 300 characters the oldest steps are cut off, at a border between two steps.
        trail = trail.substr(trail.size() > 300 ? trail.find(" > ", 60) + 3 : 0) + " > " + placeOf(button);
        if (current->onTap) current->onTap(button);
        if (current->click) current->click(button);
    };
}
Walk::~Walk() { onTapped = click; }

void Walk::go(int taps) {
    constexpr int AtOnePlace = 18, ADay = 90;
    for (int i = 0; i < taps; i++) {
        if (i % AtOnePlace == 0) setOut();
        if (i % ADay == 20) {
            moveClock(int64_t(upTo(22) * 3600 + upTo(3600)) * 1000);
            game.pass(NewsAfter);
        }
        if (i % ADay == 80) {
            game.turnDay();
            game.pass(NewsAfter);
        }
        if (beforeTap) beforeTap();
        tapAnything();
        // tapAnything() leaves this button out, but a tap at a random point may still hit it. That
        // ends the walk without a failure.
        if (trail.ends_with("Setting/page1/return") && g_GameStateMachine.getCurrStateId() != GameState_Scene)
            return;  // at random he has found the way out
        ASSERT_EQ(g_GameStateMachine.getCurrStateId(), GameState_Scene) << "he has left the game by " << trail;
    }
}

void Walk::setOut() {
    for (int i = 0; i < 40 && game.stage.locked(); i++) game.pass(0.5);
    if (beforeLeaving) beforeLeaving();
    // The battle is over but another window is in front, so it must be left here; the loop below
    // spares the Combat window.
    if (g_CombatSystem.battle && g_CombatSystem.battle->isOver() && game.front() != "Combat") leaveCombat();  // with its settlement
    for (Scene* scene : {g_Scene.get(), &overlay()})
        for (auto* window : scene->shown())
            if (window->name != "Main" && window->name != "Combat") window->hide(false);
    game.pass(0.3);
    if (!upTo(4)) return;
    std::string name = links[size_t(upTo(int(links.size()) - 1))];
    trail = "@" + name;
    execLink(name);
    game.pass(1);
}

// What he has tried least, and a way out only when all else is known; now and then anything.
void Walk::tapAnything() {
    std::vector<std::pair<int, Button*>> all;
    for (Node* node : Shaken::buttons()) {
        auto* button = static_cast<Button*>(node);
        Point at = button->toWorld({button->width / 2, button->height / 2});
        if (!game.stage.seen().has(at) || !button->enabled || !(button->tap || button->hold || button->down)) continue;
        std::string place = placeOf(*button);
        if (place == "Setting/page1/return") continue;  // he stays in the game
        all.emplace_back(tried[place] + (button->name == "close" ? 4 : 0), button);
    }
    if (all.empty() || !upTo(15)) {
        tap({float(upTo(Stage::Width)), float(upTo(Stage::Height))});
    } else {
        // min_element() takes the first of equals, so shuffling makes the choice among them
        // random, and all[0] is any button at all.
        std::ranges::shuffle(all, chance);
        Button* button = (upTo(3) ? *std::ranges::min_element(all, {}, &std::pair<int, Button*>::first) : all[0]).second;
        // Counted before the tap, which may close the window and take the button with it.
        tried[placeOf(*button)]++;
        tap(button->toWorld({button->width / 2, button->height / 2}));
    }
    game.pass(upTo(5) ? 0.4 : 1.5);
}

void Walk::tap(Point at) {
    // The taps of several fingers follow each other without a frame in between.
    for (int finger = 0; finger < fingers; finger++) game.stage.tap(at);
    if (afterTap) afterTap();
}
