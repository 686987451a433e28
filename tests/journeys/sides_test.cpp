// A screen that is a little narrower than the design cuts off the stage's sides. No window may lose anything by that, on any of its tabs.
#include "base/trap.h"
#include "client/player/qoSelf.h"
#include "client/ui/Scene.h"
#include "client/ui/named.h"
#include "engine/Controls.h"
#include "engine/Layout.h"
#include "engine/XkScrollbar.h"
#include "features/battle/qoCombatSystem.h"
#include "rules/hero/bonds.h"
#include "server/heroes/heroes.h"
#include "support/Shaken.h"
#include "tools/samples/samples.h"
#include <gtest/gtest.h>
#include <set>

struct OnEachScreen : testing::TestWithParam<std::pair<float, float>>, Shaken {
    float cut() const { return Stage::cutOn(GetParam().first, GetParam().second); }

    // What stands whole between the screen's sides and under no picture, or covers all of it, of what is touched, read or seen. A finger
    // moves the rest.
    std::set<const Node*> whole;
    static Box common(const Box& one, const Box& other) {
        Point low{std::max(one.x, other.x), std::max(one.y, other.y)};
        return {low.x, low.y, std::max(std::min(one.x + one.width, other.x + other.width) - low.x, 0.f),
                std::max(std::min(one.y + one.height, other.y + other.height) - low.y, 0.f)};
    }
    static Box seenOf(const Node& node) {  // what lists don't cut off
        Point low = node.toWorld({0, 0}), high = node.toWorld({node.width, node.height});
        Box box{std::min(low.x, high.x), low.y, std::abs(high.x - low.x), high.y - low.y};
        for (const Node* list = node.parent(); list; list = list->parent())
            if (list->cuts()) return common(box, seenOf(*list));
        return box;
    }
    void hideWhatLiesUnder(const Node& picture) {
        Box above = seenOf(picture);
        std::erase_if(whole, [&](const Node* node) {
            if (!node->shown()) return false;
            for (const Node* part = &picture; part; part = part->parent())
                if (part == node) return false;
            Box own = seenOf(*node), hidden = common(own, above);
            return hidden.width * hidden.height > own.width * own.height / 2;
        });
    }
    void look(Node& node) {
        constexpr float Slight = 8, Ground = 1000;  // a rim or a ribbon; what is that wide may be cut like a picture
        auto* label = dynamic_cast<Label*>(&node);
        bool button = dynamic_cast<Button*>(&node), image = dynamic_cast<Image*>(&node) && node.width < Ground && node.shown();
        bool moves = node.takesOver({.at = {100, 0}});
        if (node.running() && !button) return;  // it is on its way
        if (image) hideWhatLiesUnder(node);
        if (button || image || (label && !label->text.empty()) || moves) {
            float one = node.toWorld({0, 0}).x, other = node.toWorld({node.width, 0}).x;
            Box seen = stage.seen();
            float left = std::min(one, other) - seen.x, right = std::max(one, other) - seen.x - seen.width;
            if ((left >= -Slight && right <= Slight) || (left <= 0 && right >= 0)) whole.insert(&node);
        }
        if (moves) return;
        for (auto& child : node.children()) look(*child);
    }
    std::set<const Node*> lookAtAll(const AnyWindow& window, float cut) {
        stage.cut = cut;
        stage.update(0);
        whole.clear();
        if (auto* shown = window.shown()) look(*shown);
        return std::move(whole);
    }
    static std::string pathOf(const Node* node) { return node ? pathOf(node->parent()) + "/" + node->name : ""; }
    // Of what goes on below: by a bar beside the list, or by a row that one of its edges cuts.
    static bool tellsOfTheRest(Rows& list) {
        constexpr float InView = 0.9f, Peek = 10;
        if (list.height >= InView * list.content->height || list.more(Scroll::Up) < Peek) return true;
        for (auto& beside : list.parent()->children())
            if (auto* bar = dynamic_cast<XkScrollbar*>(beside.get()); bar && bar->listName == list.name) return true;
        auto cuts = [&](float edge, Node& row) {
            return row.toWorld({0, 0}).y < edge - Peek && row.toWorld({0, row.height}).y > edge + Peek;
        };
        float bottom = list.toWorld({0, 0}).y, top = list.toWorld({0, list.height}).y;
        for (int i = 0; i < list.count(); i++)
            if (Node& row = *list[i].root(); cuts(bottom, row) || cuts(top, row)) return true;
        return false;
    }
    static void lookDownLists(const AnyWindow& window, int tab, Node& node) {
        if (auto* list = dynamic_cast<Rows*>(&node); list && list->shown() && !tellsOfTheRest(*list))
            ADD_FAILURE() << window.name << " hides rows of " << pathOf(list) << " on tab " << tab;
        for (auto& child : node.children()) lookDownLists(window, tab, *child);
    }
    void compare(const AnyWindow& window, int tab) {
        if (auto* shown = window.shown()) lookDownLists(window, tab, *shown);
        auto before = lookAtAll(window, 0), after = lookAtAll(window, cut());
        for (auto* node : before)
            if (!after.contains(node)) ADD_FAILURE() << window.name << " loses " << pathOf(node) << " on tab " << tab;
    }
    void collect() {  // every hero, and all fates that their equipment can have
        for (auto& hero : qoHeroTable)
            if (hero.heroBookShow) player->gain({ECommonAwardType::Hero, hero.id, 1});
        for (Value hero : player->data["HeroList"])
            for (Value chosen : hero["FateEquipList"])
                chosen.set("FateId", qoFateTable.getHeroFateRecord(server::kindOf(hero).id, chosen["EquipType"].num()).front()->id);
        settle();
    }
};

TEST_P(OnEachScreen, NothingIsLost) {
    collect();
    g_GameData.set("ExpAdditionInfo", {{"AddRate", 0.12}, {"OpenLevel", 1}});  // as for most players, who are behind the best
    for (auto* window = AnyWindow::first; window; window = window->next) {
        trap("opening", [&] { lookAt(*window); });
        for (double seconds : {0.5, 2.5}) {  // what soon passes, and what comes last
            pass(seconds);
            compare(*window, 1);
        }
        for (int tab = 2; window->shown() && openTab(*window->shown(), tab); tab++) {
            pass(0.5);
            compare(*window, tab);
        }
        g_CombatSystem.finish();
        for (qoBaseWnd* front = frontWindow(); front && front->name != "Main"; front = frontWindow()) front->hide(false);
    }
}

TEST_P(OnEachScreen, TheRimOfDangerFramesIt) {
    stage.cut = cut();
    lookAt("Combat");
    pass(1);
    auto rim = findNode(shownWindow("Combat"), "danger");
    ASSERT_TRUE(rim);
    EXPECT_NEAR(rim->toWorld({0, 0}).x, stage.cut, 0.01);
    EXPECT_NEAR(rim->toWorld({rim->width, 0}).x, Stage::Width - stage.cut, 0.01);
    g_CombatSystem.finish();
}

INSTANTIATE_TEST_SUITE_P(Sides, OnEachScreen, testing::Values(std::pair(1920, 1080), std::pair(1440, 720), std::pair(1480, 720)));
