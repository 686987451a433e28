// Nothing that a window offers is refused. Players of many stages tap at random through all windows, on a healthy line, at every
// hour and on every weekday. The window has announced each refusal before the tap: by a grey control, or by a price in red. A short
// walk of some runs here; GAME_LONG=1 takes several long ones, and GAME_LONG=2, 3 and so on others than these.
#include "base/Random.h"
#include "base/clock.h"
#include "client/core/qoGameStateMachine.h"
#include "client/ui/Scene.h"
#include "client/ui/named.h"
#include "engine/Controls.h"
#include "engine/Rich.h"
#include "features/city/qoLinkHelper.h"
#include "rules/bag/qoItemTable.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/common/texts.h"
#include "server/heroes/heroes.h"
#include "server/host/calendar.h"
#include "server/legion/legionHall.h"
#include "server/legion/legions.h"
#include "server/modes/campaign.h"
#include "server/modes/mazes.h"
#include "server/modes/worldmap.h"
#include "server/people/contests.h"
#include "server/social/friends.h"
#include "server/social/mail.h"
#include "support/Shaken.h"
#include "support/links.h"
#include <algorithm>
#include <fmt/format.h>
#include <gtest/gtest.h>
#include <random>
#include <set>

namespace {

using M = MSG_ID;

// ---- What a window need not announce

struct Refusal {
    M request;
    int code;
};
constexpr Refusal onlyTheServerKnows[] = {
    {M::WS_Common_SetRoleName_Req, EErrorCode::NameUsed},             // somebody else has it
    {M::WS_Common_ActHeadBorderId_Req, EErrorCode::ConditionNotMet},  // its condition stands beside the button, but he doesn't count
    {M::WS_LegionBoss_StartFight_Req, LegionError::BossClosed},       // another member was quicker
};

// The price stands on the button and his purse above it, and the refusal leads to where there is more. Equipment may find the bag full.
constexpr int shortages[] = {
    EErrorCode::NotEnoughGold, EErrorCode::NotEnoughFood, EErrorCode::NotEnoughTili, EErrorCode::NotEnoughDiamond, EErrorCode::BagFull};

// ---- The players

struct LifeStage {
    const char* name;
    int level = 0, vip = 0;  // none: the fixture's own player
    bool rich, legion;
    int day;  // after the fixture's Wednesday, 3 June 2026
    double hour;
};
constexpr LifeStage players[] = {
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

void bringUp(Player& player, const LifeStage& life) {
    using Type = ECommonAwardType;
    Value base = player.data["BaseInfo"];
    base.set("RoleName", "刘玄德");
    base.set("Level", life.level);
    base.set("VipLevel", life.vip);
    base.set("HeadId", 4018);
    if (life.level == 1) return;
    player.data.set("CreateTime", serverTime() - life.level * 86400);

    constexpr int heroes[] = {1001, 2002, 3001, 1002, 4001, 2014, 2004, 2009, 2001, 3014, 4009, 4008};
    int many = std::min<int>(std::size(heroes), 1 + life.level / 6);
    for (int i = 0; i < many; i++) player.gain({Type::Hero, heroes[i], 1});
    int behind = 0;
    for (Value hero : player.data["HeroList"]) {
        infoOf(hero).set("Level", std::max(1, life.level - 3 * behind));
        infoOf(hero).set("Quality", std::clamp(life.level / 5 - behind, 1, 18));
        behind++;
    }
    Value cells = Value::list({firstHero});
    for (int cell = 1; cell < 12; cell++) cells.add(cell < 9 && cell % 2 == 0 && cell / 2 <= many ? heroes[cell / 2 - 1] : 0);
    player.own("Formation").set("Layout", cells);

    int chapter = 0;
    for (auto& force : qoForceTable)
        if (force.loginLevel <= life.level - 2) chapter = std::max(chapter, int(force.id));
    constexpr int LastOfAChapter = 6;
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

// The path of a control in its window, whatever the row: "tiers/*/claim".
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

bool isGrey(const Node& node) {
    for (const Node* at = &node; at; at = at->parent())
        if (at->grey != Node::AsAbove) return at->grey == Node::Yes;
    return false;
}

void findPrices(const Node& node, std::vector<const Digits*>& prices) {
    if (!node.visible) return;
    auto* digits = dynamic_cast<const Digits*>(&node);
    if (digits && (digits->strip.ends_with("_green.png") || digits->strip.ends_with("_red.png"))) prices.push_back(digits);
    for (auto& child : node.children()) findPrices(*child, prices);
}

bool isPriceRed(const Node& node) {  // of those that stand nearest to it
    std::vector<const Digits*> prices;
    for (const Node* at = &node; at && prices.empty(); at = dynamic_cast<const qoBaseWnd*>(at) ? nullptr : at->parent())
        findPrices(*at, prices);
    return std::ranges::any_of(prices, [](auto* digits) { return digits->strip.ends_with("_red.png"); });
}

void read(const Node& node, std::string& text) {
    constexpr size_t Enough = 200;
    if (!node.visible || text.size() > Enough) return;
    if (auto* label = dynamic_cast<const Label*>(&node)) text += label->text + "|";
    if (auto* rich = dynamic_cast<const Rich*>(&node)) text += plainText(rich->shown) + "|";
    if (auto* digits = dynamic_cast<const Digits*>(&node)) text += digits->text + "|";
    for (auto& child : node.children()) read(*child, text);
}

class Walk {
public:
    Walk(const LifeStage& life, int seed) : chance(unsigned(seed)), game(life.level ? raising(life) : Function<void(Player&)>()) {
        game.world.chance = unsigned(seed);
        seedRandomInt(unsigned(seed));
        current = this;
        click = onTapped;
        onTapped = [](const Button& button) {
            current->look(button);
            if (current->click) current->click(button);
        };
        game.onRefusal = [this](M request, int code) { judge(request, code); };
    }
    ~Walk() { onTapped = click; }

    void go(int taps) {
        constexpr int AtOnePlace = 18, ADay = 90;
        for (int i = 0; i < taps; i++) {
            if (i % AtOnePlace == 0) setOut();
            if (i % ADay == 20) passTime(upTo(22) * 3600 + upTo(3600));
            if (i % ADay == 80) {
                game.turnDay();
                game.pass(Notices);
            }
            tapAnything();
            if (control == "Setting/page1/return" && g_GameStateMachine.getCurrStateId() != GameState_Scene)
                return;  // at random he has found the way out
            ASSERT_EQ(g_GameStateMachine.getCurrStateId(), GameState_Scene) << "he has left the game by " << trail;
        }
    }
    std::map<std::pair<std::string, int>, std::string> faults;  // by control and code: how it came to that

private:
    static Function<void(Player&)> raising(const LifeStage& life) {
        return [&](Player& player) {
            constexpr double FixturesHour = 12;
            moveClock(int64_t((life.day * 24 + life.hour - FixturesHour) * 3600'000));
            transact([&] { bringUp(*playerOf(player.id()), life); });
        };
    }

    static constexpr double Notices = 3;  // after so many seconds his client has heard of a change

    int upTo(int n) { return int(chance() % unsigned(n + 1)); }

    void passTime(int seconds) {
        moveClock(int64_t(seconds) * 1000);
        game.pass(Notices);
    }

    void setOut() {
        for (int i = 0; i < 40 && game.stage.locked(); i++) game.pass(0.5);
        for (Scene* scene : {g_Scene.get(), &overlay()})
            for (auto* window : scene->shown())
                if (window->name != "Main" && window->name != "Combat") window->hide(false);
        game.pass(0.3);
        if (!upTo(4)) return;
        std::string name = links[size_t(upTo(int(links.size()) - 1))];
        control = trail = "@" + name;
        execLink(name);
        game.pass(1);
    }

    // What he has tried least, and a way out only when all else is known; now and then anything.
    void tapAnything() {
        std::vector<std::pair<int, Button*>> all;
        for (Node* node : Shaken::buttons()) {
            auto* button = static_cast<Button*>(node);
            Point at = button->toWorld({button->width / 2, button->height / 2});
            bool reachable = at.x > 0 && at.y > 0 && at.x < Stage::Width && at.y < Stage::Height;
            if (!reachable || !button->enabled || !(button->tap || button->hold || button->down)) continue;
            std::string place = placeOf(*button);
            if (place == "Setting/page1/return") continue;  // he stays in the game
            all.emplace_back(tried[place] + (button->name == "close" ? 4 : 0), button);
        }
        if (all.empty() || !upTo(15)) {
            game.stage.tap({float(upTo(Stage::Width)), float(upTo(Stage::Height))});
        } else {
            std::ranges::shuffle(all, chance);
            Button* button = (upTo(3) ? *std::ranges::min_element(all, {}, &std::pair<int, Button*>::first) : all[0]).second;
            tried[placeOf(*button)]++;
            game.stage.tap(button->toWorld({button->width / 2, button->height / 2}));
        }
        game.pass(upTo(5) ? 0.4 : 1.5);
    }

    void look(const Button& button) {
        std::string place = placeOf(button);
        trail = trail.substr(trail.size() > 300 ? trail.find(" > ", 60) + 3 : 0) + " > " + place;
        if (place == "MessageBox/right") return;  // he stands by what he has tapped before
        control = place;
        grey = isGrey(button);
        priceIsRed = isPriceRed(button);
        words.clear();
        const Node* around = button.parent();
        read(dynamic_cast<const qoBaseWnd*>(around) ? button : *around, words);
    }

    void judge(M request, int code) {
        bool isNews = std::ranges::any_of(onlyTheServerKnows, [&](auto& known) { return known.request == request && known.code == code; });
        bool isShort = code == EErrorCode::NotEnoughItem || code == EErrorCode::NotEnoughMoney;
        if (grey || isNews || std::ranges::count(shortages, code) || (isShort && priceIsRed)) return;
        int64_t now = int64_t(serverTime()) + serverZone();
        faults.try_emplace(
            {control, code}, fmt::format("{} is refused with \"{}\", on day {} at {:02}:{:02}, beside \"{}\", after {}", nameOf(request),
                                         errorText(code), now / 86400, now / 3600 % 24, now / 60 % 60, words, trail));
    }

    static inline Walk* current = nullptr;
    void (*click)(const Button&) = nullptr;
    std::mt19937 chance;
    Shaken game;
    std::vector<std::string> links = linksOfTables();
    std::map<std::string, int> tried;
    std::string control, words, trail;
    bool grey = false, priceIsRed = false;
};

// ---- What is closed for a while says so

struct Closed {
    const char* name;
    double days, hour;  // from the fixture's Wednesday, 3 June 2026
    const char *route, *says;
};
constexpr Closed closed[] = {
    {"KingRoadLevels", 23, 12, "@kingroad btnBuyLevel btnBuy", "本期霸王之业已经结束，请等待下一期"},
    {"KingRoadPass", 23, 12, "@kingroad btnActive btnActive", "本期霸王之业已经结束，请等待下一期"},
    {"KingRoadTasks", 23, 12, "@kingroad tab2 tasks/1/btnRefresh", "本期霸王之业已经结束，请等待下一期"},
    {"KingRoadOnlyTask", 0, 13, "@kingroad tab2 tasks/0/btnRefresh", "此处没有其他任务可以更换"},
    {"Merchant", 3, 12, "@world_shop", "商人不在此地，请在世界地图上寻访"},
    {"Tower", 1, 4, "@pata btnFight", "夜间休整中，清晨5点重新开放"},
    {"Tomb", 1, 4, "@bgz hole1/casket", "夜间休整中，清晨5点重新开放"},
    {"LegionBosses", 5, 12, "@legion_boss fight", "周一休战，明日再来挑战"},
};

struct Rest : testing::TestWithParam<Closed>, Shaken {
    static std::string said() {
        auto* bubble = shownWindow("Bubble");
        return bubble ? dynamic_cast<Label&>(*findNode(bubble, "text")).text : "";
    }
};

TEST_P(Rest, IsToldBeforeAnythingIsAsked) {
    auto& [name, days, hour, route, says] = GetParam();
    moveClock(int64_t((days * 24 + hour - 12) * 3600'000));
    pass(3);
    onRefusal = [](M request, int code) { ADD_FAILURE() << nameOf(request) << " " << code; };
    EXPECT_TRUE(follow(route)) << front();
    EXPECT_EQ(said(), says);
    std::string_view last(route);
    last.remove_prefix(last.rfind(' ') + 1);
    if (last.starts_with('@')) return;
    EXPECT_TRUE(isGrey(*findNode(frontWindow(), last))) << "it looks as if it could be done";
}

INSTANTIATE_TEST_SUITE_P(Offers, Rest, testing::ValuesIn(closed), [](const testing::TestParamInfo<Closed>& info) {
    return info.param.name;
});

// ---- The tests

using Case = std::tuple<int, int>;  // a player and a seed

std::vector<Case> cases() {
    const char* flag = std::getenv("GAME_LONG");
    constexpr int Seeds = 4;
    int first = flag ? std::atoi(flag) * Seeds : 0;
    std::vector<Case> all;
    for (int player = 0; player < int(std::size(players)); player += flag ? 1 : 2)
        for (int seed = first; seed < first + (flag ? Seeds : 1); seed++) all.emplace_back(player, seed);
    return all;
}

struct Offers : testing::TestWithParam<Case> {};

TEST_P(Offers, AreKept) {
    auto& life = players[std::get<0>(GetParam())];
    bool isLong = std::getenv("GAME_LONG");
    Walk walk(life, std::get<1>(GetParam()));
    walk.go(isLong ? 3000 : 250);
    for (auto& [fault, how] : walk.faults) ADD_FAILURE() << fault.first << " " << fault.second << "\n" << how;
}

INSTANTIATE_TEST_SUITE_P(Journey, Offers, testing::ValuesIn(cases()), [](const testing::TestParamInfo<Case>& info) {
    return fmt::format("{}_{}", players[std::get<0>(info.param)].name, std::get<1>(info.param));
});

}
