// Whatever happens while a window stays open, it shows what it would show if it were opened anew. All registered windows lie open over
// each other. Meanwhile the player lives on for some weeks without this client, and a new line tells it; then each window is looked at,
// closed, opened anew and looked at again. GAME_LONG=1 gives him more to do, tries each tab, and lets smaller things happen too: he pays,
// is given things and rises, a rival meddles, the line breaks, the day turns.
#include "base/digest.h"
#include "base/trap.h"
#include "client/ui/PagedWnd.h"
#include "client/ui/Scene.h"
#include "client/ui/qoTabWnd.h"
#include "client/ui/qoTimeLabel.h"
#include "client/ui/qoUIAnimation.h"
#include "engine/EditBox.h"
#include "engine/Layout.h"
#include "engine/Rich.h"
#include "engine/Skeleton.h"
#include "features/battle/qoCombatSystem.h"
#include "rules/common/settings.h"
#include "server/host/Answer.h"
#include "server/host/cashier.h"
#include "server/social/mail.h"
#include "support/Shaken.h"
#include "tools/life/Life.h"
#include "tools/samples/samples.h"
#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <fmt/core.h>
#include <gtest/gtest.h>
#include <regex>
#include <set>

namespace {

// Not compared, and why
constexpr std::string_view leftOut[] = {
    // What has been won, learnt or lost, as it was then
    "ArenaRankUp", "Award", "AwardMuch", "BalanceData", "BalanceLose", "BalanceWin", "FriendBossBalance", "LegionWarBalance",
    "LegionWarResult", "MazeBalance", "MazeBalanceWin", "ShowHeroAwake", "ShowHeroStarUp", "TrialSweep", "LegionBossBalance", "ShowLevelUp",
    "FightPowerUp",
    // Logs and rankings, as they were asked for
    "BattleRecord", "CSLog", "LegionLog", "LegionWarLog", "LegionDisputeRank", "LegionRedRank", "LegionWarRank", "OsRank", "RankList",
    // Somebody whom the window before it names
    "ArenaPlayer", "ChatTip", "CSLadderPlayer", "EquipTips", "LegionMemInfo", "OnlineAward", "LegionWarForceList", "RankTip",
    "RankTipSingle", "YuanzhengPlayer",
    // What goes by itself, or at a touch anywhere
    "Broadcast", "Bubble", "CombatFocus", "EffectUIPlay", "GuideTalk", "GuideTitle", "GuideXianzi", "WsConnectWait",
    // Before he has entered the game, or without him
    "AccountPop", "Fault", "FirstCombat", "Gallery", "Loading", "Logo", "RoleCreate", "SaveTrouble", "TextMessage",
    // A battle and a finger, which do as they like
    "Combat", "Guide",
    // A question: it goes when it would be another
    "MessageBox", "MessageNewBox"};

// Seen again, they begin a show or ask for news.
constexpr std::string_view waking[] = {"Main", "WarForce", "LegionWarForce"};

// Parts of a window that aren't compared
constexpr std::pair<std::string_view, std::string_view> partsLeftOut[] = {
    {"Bag", "/detail"},           {"Bag", "/chosen"},             // each opening chooses the first thing,
    {"GuideBook", "/page"},       {"GuideBook", "/ground"},       // or the page whose award waits
    {"LegionWarForce", "/lands"}, {"LegionWarForce", "/points"},  // wars go on, of which news comes with the next heartbeat
    {"WarPath", "/left"},         {"WarPath", "/right"},          // chapters are added beyond those in sight
    {"MineCrossLog", "/lines"}};

// Controls that show others, a war that goes on, what is drawn by chance, what is said now and then, what floats up, clocks, and what points
// beyond the ends of a list: one that has been open may stand elsewhere in it.
constexpr std::string_view ofOthers[] = {
    "rivals",  "recommended", "candidates", "occupant",     "bosses", "players", "taken",   "ranks",  "blue",        "red",
    "asking",  "taunt",       "lbProgress", "announcement", "maybe",  "winner",  "armies",  "street", "legionMerit", "change1",
    "change2", "change3",     "clock",      "repair",       "above",  "below",   "earlier", "later"};

struct Page {
    const AnyWindow* window;
    int tab;             // from 1; 0: as it opens
    std::string titles;  // of all tabs, where each day has others
    std::string name() const { return window->name + (tab ? "/" + std::to_string(tab) : ""); }
};

std::vector<const AnyWindow*> allWindows() {
    std::vector<const AnyWindow*> all;
    for (auto* window = AnyWindow::first; window; window = window->next)
        if (!std::ranges::count(leftOut, std::string_view(window->name))) all.push_back(window);
    // The city is there before all others, and a war that ends takes along whatever lies over its windows.
    auto place = [](auto* window) {
        std::string_view name = window->name;
        return std::pair(name == "Main" ? 0 : name.starts_with("LegionWar") ? 2 : 1, name);
    };
    std::ranges::sort(all, {}, place);
    return all;
}

// ---- What is seen of a window

using Look = std::map<std::string, std::string>;  // by the control's place in it

std::string withoutClocks(const std::string& text) {
    static const std::regex clocks("[0-9]*(:[0-9]+)+|[0-9]+(小时|分)");
    return std::regex_replace(text, clocks, "");
}

std::string seen(Node& node) {
    if (auto* label = dynamic_cast<Label*>(&node)) return withoutClocks(label->text);
    if (auto* rich = dynamic_cast<Rich*>(&node)) return withoutClocks(plainText(rich->shown));
    if (auto* digits = dynamic_cast<Digits*>(&node)) return digits->text;
    if (auto* button = dynamic_cast<Button*>(&node))
        return button->picture + (button->enabled ? "" : " off") + (button->selected ? " chosen" : "");
    if (auto* image = dynamic_cast<Image*>(&node)) return image->path;
    if (auto* bar = dynamic_cast<Bar*>(&node)) return std::to_string(int(bar->filled * 50));
    return "";
}

void lookOver(Node& node, const std::string& place, bool grey, Look& look) {
    auto isOfOthers = [&](std::string_view start) { return std::string_view(node.name).starts_with(start); };
    if (!node.visible || !node.alpha || node.name == "wayOut" || std::ranges::any_of(ofOthers, isOfOthers) ||
        dynamic_cast<qoTimeLabel*>(&node) || dynamic_cast<qoUIAnimation*>(&node) || dynamic_cast<Skeleton*>(&node))
        return;
    if (node.grey != Node::AsAbove) grey = node.grey == Node::Yes;
    look[place] = seen(node) + (grey ? " grey" : "");
    std::map<std::string, int> alike;
    for (auto& child : node.children()) {
        std::string name = child->name + (alike[child->name]++ ? "#" + std::to_string(alike[child->name]) : "");
        lookOver(*child, place + "/" + name, grey, look);
    }
}

std::string difference(const Look& left, const Look& anew) {  // the first
    for (auto* look : {&left, &anew})
        for (auto& [place, what] : *look) {
            auto here = left.find(place), there = anew.find(place);
            if (here == left.end()) return place + ": nothing for " + what;
            if (there == anew.end()) return place + ": " + what + " for nothing";
            if (here->second != there->second) return place + ": " + here->second + " for " + there->second;
        }
    return "";
}

// ---- What happens behind it

enum Happening { Weeks, All, Payment, Growth, Rival, Morning, NewLine, Happenings };
constexpr const char* names[] = {"Weeks", "All", "Payment", "Growth", "Rival", "Morning", "NewLine"};
constexpr int Shares = 5;
const bool isLong = std::getenv("GAME_LONG");
using Case = std::tuple<int, int>;  // a share of the windows, and what happens

struct Opened : Shaken {
    // A window's time is cheap, but not that of hundreds: those that wait for their turn stand still.
    static void setSpeed(const std::vector<Page>& pages, float speed) {
        for (auto& page : pages)
            if (auto* window = page.window->shown()) window->speed = speed;
    }
    bool open(const Page& page) {
        trap("opening", [&] { lookAt(*page.window); });
        setSpeed({page}, 1);
        pass(0.3);
        if (!page.window->shown()) return false;
        if (page.tab) {
            trap("tab", [&] { select(page); });
            pass(0.3);
        }
        auto* tabs = dynamic_cast<qoTabWnd*>(page.window->shown());
        return page.window->shown() && (!page.tab || !tabs || tabs->currTab == page.tab);  // it may be locked
    }
    static void select(const Page& page) {
        if (auto* tabs = dynamic_cast<qoTabWnd*>(page.window->shown())) tabs->selectTab(page.tab);
        if (auto* pages = dynamic_cast<PagedWnd*>(page.window->shown())) pages->selectTab(page.tab);
    }
    static std::string titlesOf(qoBaseWnd& window) {
        std::string all;
        if (auto list = dynamic_cast<PagedWnd*>(&window) ? findNode(&window, "tabs") : nullptr)
            for (int i = 0; i < dynamic_cast<Rows&>(*list).count(); i++)
                all += dynamic_cast<Rows&>(*list)[i].button("open")->title->text + "|";
        return all;
    }
    static int tabsOf(qoBaseWnd& window) {
        if (auto* tabs = dynamic_cast<qoTabWnd*>(&window)) return tabs->tabCount();
        auto list = dynamic_cast<PagedWnd*>(&window) ? findNode(&window, "tabs") : nullptr;
        return list ? dynamic_cast<Rows&>(*list).count() : 0;
    }
    static bool closeWhatLiesOver(const qoBaseWnd* window) {  // false: nothing did
        bool closed = false;
        for (Scene* scene : {&overlay(), g_Scene.get()})
            for (auto all = scene->shown(); !all.empty(); all.pop_back()) {
                if (all.back() == window) return closed;
                if (all.back()->name == "Main") continue;
                all.back()->hide(false);
                closed = true;
            }
        return closed;
    }
};

struct LeftOpen : testing::TestWithParam<Case>, Opened {
    Look look(const Page& page, double wait = 0.1) {
        Look look;
        if (!page.window->shown()) return look;
        constexpr int MostPopUps = 9;
        if (std::ranges::count(waking, std::string_view(page.window->name))) wait = 1.5;
        for (int time = 0; time < MostPopUps && page.window->shown(); time++) {
            if (!closeWhatLiesOver(page.window->shown()) && time) break;
            pass(wait);
        }
        if (auto* window = page.window->shown()) lookOver(*window, "", false, look);
        for (auto& part : partsLeftOut)
            if (part.first == page.window->name)
                std::erase_if(look, [&](auto& seen) { return seen.first.find(part.second) != std::string::npos; });
        return look;
    }

    static std::optional<Page> takeFrontmost(std::vector<Page>& left) {
        for (Scene* scene : {&overlay(), g_Scene.get()})
            for (auto all = scene->shown(); !all.empty(); all.pop_back()) {
                auto found = std::ranges::find(left, all.back(), [](auto& page) { return page.window->shown(); });
                if (found == left.end()) continue;
                Page page = *found;
                left.erase(found);
                setSpeed({page}, 1);
                return page;
            }
        return {};
    }

    // What it shows otherwise than when it is opened anew. A show at its opening is waited for, and what each opening draws by chance
    // says nothing.
    std::string faultOf(const Page& page) {
        constexpr int LongestShow = 4;
        Look before = look(page, 0.3), anew[2];
        for (Look& now : anew) {
            if (!page.window->shown()) return "";  // it closes by itself
            page.window->shown()->hide(false);
            open(page);
            if (page.tab && page.window->shown() && page.titles != titlesOf(*page.window->shown())) return "";  // another has its place
            now = look(page);
            for (int second = 0; second < LongestShow && !difference(before, now).empty(); second++) {
                pass(1);
                now = look(page);
            }
            if (difference(before, now).empty()) return "";
        }
        for (auto& [place, what] : anew[0])
            if (auto again = anew[1].find(place); again == anew[1].end() || again->second != what) {
                before.erase(place);
                anew[1].erase(place);
            }
        return difference(before, anew[1]);
    }

    void pay() {
        for (int time = 0; time < 2; time++) {
            constexpr int Goods = 16480;
            std::string sign = getMd5(std::to_string(player->id()) + ":" + std::to_string(Goods));
            auto frames = player->hear(
                MSG_ID::WS_Vip_CreateOrder_Req,
                {{"GoodsId", Goods}, {"Extra", ""}, {"Sign", sign}, {"Cfm", getMd5(sign + settings()["keys"]["order"].text())}});
            EXPECT_TRUE(server::payOrder(Value::parse(frames.at(0))["Msg"]["RetData"]["GameOrderId"].text())) << frames.at(0);
        }
    }
    void grow() {
        transact([&] {
            auto me = playerOf(player->id());
            for (int type : {ECommonAwardType::Gold, ECommonAwardType::Food, ECommonAwardType::Soul, ECommonAwardType::Arena})
                me->gain({type, 0, 7777});
            for (Value item : me->data["BagItemList"]) item.set("Count", item["Count"].num() + 40);
            me->data["BaseInfo"].set("Level", me->level() + 4);
            sendMail(*me, "战书", "明日决战。", {{ECommonAwardType::Gold, 0, 1}});
        });
    }
    // He goes on without this client: every other day he comes and does one thing, the cheapest for this test first.
    void liveOn() {
        constexpr size_t InShort = 7;
        constexpr void (*deeds[])(life::Life&) = {
            life::recharge,       life::takeGifts,    life::growHeroes,     life::growRealm, life::growEquipment,
            life::shop,           life::roamWorld,    life::meetRivals,     life::playModes, life::serveLegion,
            life::joinActivities, life::spendStamina, life::advanceCampaign};
        cut();
        life::Life life({.yuanAMonth = 648}, player);
        for (size_t i = 0; i < (isLong ? std::size(deeds) : InShort); i++) {
            life.day++;
            life.line.wait(2 * 86400);
            life.line.login();
            deeds[i](life);
        }
    }
    void happen(Happening what) {
        g_CombatSystem.finish();  // what a sample has begun
        if (what == Weeks) liveOn();
        if (what == All || what == Payment) pay();
        if (what == All || what == Growth) grow();
        if (what == All || what == Rival) meddle();
        if (what == All) pass(3);
        if (what == All || what == NewLine) cut();
        if (what == NewLine) grow();
        if (what == All || what == Morning) turnDay();
        settle();
    }
};

TEST_P(LeftOpen, ShowsWhatIs) {
    auto [share, happening] = GetParam();
    int shares = isLong ? Shares : 1;  // one life is dearer than all windows
    auto windows = allWindows();
    lookAt("MazeForce");  // he is on a raid, or nobody would guard its exit
    pass(1);
    for (int tab = 0, most = 0; tab <= most; tab++) {
        std::vector<Page> left;
        for (size_t i = size_t(share); i < windows.size(); i += size_t(shares)) {
            Page page{windows[i], tab};
            if (!open(page)) continue;
            int tabs = tabsOf(*page.window->shown());
            page.titles = titlesOf(*page.window->shown());
            if (tab <= tabs || !tab) left.push_back(page);
            setSpeed({page}, 0);
            if (isLong) most = std::max(most, tabs);
        }
        setSpeed(left, 1);
        happen(Happening(happening));
        setSpeed(left, 0);
        size_t opened = left.size();
        while (auto page = takeFrontmost(left))
            if (std::string fault = faultOf(*page); !fault.empty()) ADD_FAILURE() << page->name() << fault;
        EXPECT_LE(left.size(), opened / 2) << "most have closed, so this says little";
    }
}

INSTANTIATE_TEST_SUITE_P(
    Journey, LeftOpen, testing::Combine(testing::Range(0, isLong ? Shares : 1), testing::Range(0, isLong ? int(Happenings) : 1)),
    [](const testing::TestParamInfo<Case>& info) {
        return std::string(names[std::get<1>(info.param)]) + "_" + std::to_string(std::get<0>(info.param));
    });

// ---- A refresh without news

struct Sight {
    std::string what;
    float at[10];
    bool operator==(const Sight& o) const {
        return what == o.what &&
               std::ranges::equal(at, o.at, [](float a, float b) { return std::abs(a - b) <= 0.02f + std::abs(a) / 1000; });
    }
};
using Sights = std::vector<std::pair<std::string, Sight>>;  // in the order in which they are drawn

void watch(const Node& node, const std::string& place, Sights& all) {
    if (!node.visible || node.name == "stored" || node.name == "store") return;  // what fills by itself
    Sight sight{"",
                {node.x, node.y, node.width, node.height, node.scale, node.stretchX, std::remainder(node.angle, 360.f), node.alpha,
                 float(node.grey)}};
    if (auto* label = dynamic_cast<const Label*>(&node)) {
        sight.what = withoutClocks(label->text);
        if (sight.what != label->text) sight.at[2] = 0;
    }
    if (auto* rich = dynamic_cast<const Rich*>(&node)) sight.what = rich->shown;
    if (auto* digits = dynamic_cast<const Digits*>(&node)) sight.what = digits->text;
    if (auto* edit = dynamic_cast<const EditBox*>(&node)) sight.what = edit->text;
    if (auto* image = dynamic_cast<const Image*>(&node)) sight.what = image->path;
    if (auto* bar = dynamic_cast<const Bar*>(&node)) sight.at[9] = bar->filled * 50;  // one that runs by the clock moves less in a second
    if (auto* button = dynamic_cast<const Button*>(&node))
        sight.what = button->picture + (button->enabled ? "" : " off") + (button->selected ? " chosen" : "");
    if (auto* figure = dynamic_cast<const Skeleton*>(&node))
        sight.what = figure->path + " " + figure->playing() + " " + std::to_string(int(figure->spent() * 50));
    all.emplace_back(place, sight);
    for (auto& child : node.children()) watch(*child, place + "/" + child->name, all);
}

std::string difference(const Sights& before, const Sights& after) {
    for (size_t i = 0; i < std::max(before.size(), after.size()); i++) {
        if (i >= before.size()) return after[i].first + " has come";
        if (i >= after.size() || before[i].first != after[i].first) return before[i].first + " has gone";
        if (before[i].second == after[i].second) continue;
        std::string moved;
        for (size_t n = 0; n < std::size(before[i].second.at); n++)
            if (before[i].second.at[n] != after[i].second.at[n])
                moved += fmt::format(" [{}] {} to {}", n, before[i].second.at[n], after[i].second.at[n]);
        return before[i].first + ": " + before[i].second.what + " to " + after[i].second.what + moved;
    }
    return "";
}

struct Refreshed : testing::TestWithParam<int>, Opened {
    void check(const Page& page, const std::string& after) {
        auto* window = page.window->shown();
        if (!window || window->isPerforming()) return;
        auto seen = [&] {
            Sights all;
            if (page.window->shown()) watch(*page.window->shown(), "", all);
            return all;
        };
        auto questions = [&] {
            size_t before = asked.size();
            if (auto* shown = page.window->shown()) shown->refresh();
            pass(0.1);
            return std::set(asked.begin() + long(before), asked.end());
        };
        Sights before = seen();
        window->refresh();
        EXPECT_EQ(difference(before, seen()), "") << page.name() << " " << after;
        auto first = questions();
        if (first.empty()) return;
        for (MSG_ID again : questions())  // others come by the clock, or with a notice
            EXPECT_FALSE(first.contains(again)) << page.name() << " asks " << nameOf(again) << " " << after;
    }
    // Places in lists, what is typed, and choices, which ask for nothing and leave the window in front.
    void choose(const Page& page) {
        std::set<std::string> tried;
        for (bool found = true; found;) {
            found = false;
            for (Node* node : buttons()) {
                std::string name = node->name + "|" + (node->parent() ? node->parent()->name : "");
                if (node->name == "close" || !tried.insert(name).second) continue;
                found = true;
                size_t questions = asked.size();
                stage.tap(node->toWorld({node->width / 2, node->height / 2}));
                pass(0.3);
                if (asked.size() != questions) settle();
                if (!page.window->shown()) return;
                closeWhatLiesOver(page.window->shown());
                if (asked.size() == questions) check(page, "after " + name);
                break;
            }
        }
    }
};

void scrollAll(Node& node) {
    if (auto* scroll = dynamic_cast<Scroll*>(&node)) scroll->scrollTo({scroll->most().x / 2, scroll->most().y / 2});
    if (auto* edit = dynamic_cast<EditBox*>(&node)) edit->show("7");
    for (auto& child : std::vector(node.children())) scrollAll(*child);
}

TEST_P(Refreshed, WithoutNewsNothingIsSeenOfIt) {
    auto windows = allWindows();
    for (size_t i = size_t(GetParam()); i < windows.size(); i += Shares)
        for (int tab = 0, tabs = 0; tab <= tabs; tab++) {
            Page page{windows[i], tab, ""};
            if (!open(page)) continue;
            tabs = tabsOf(*page.window->shown());
            settle();
            if (!page.window->shown()) break;
            check(page, "at once");
            if (!page.window->shown()) break;
            scrollAll(*page.window->shown());
            check(page, "in the middle of its lists");
            if (isLong) choose(page);
            closeWhatLiesOver(nullptr);
        }
}
INSTANTIATE_TEST_SUITE_P(Journey, Refreshed, testing::Range(0, Shares));

}
