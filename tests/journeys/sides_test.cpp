// A screen that is a little narrower than the design cuts off the stage's sides. No window may lose a button or a word by that.
#include "client/ui/Scene.h"
#include "engine/Controls.h"
#include "features/battle/qoCombatSystem.h"
#include "support/played.h"
#include "tools/samples/samples.h"
#include <set>

struct OnEachScreen : Played, testing::WithParamInterface<std::pair<float, float>> {
    // What is touched or read at any time, and stands whole between the screen's sides or covers all of it. A finger moves the rest.
    std::set<const Node*> whole;
    void look(Node& node) {
        constexpr float Slight = 8;  // of a rim or a ribbon
        auto* label = dynamic_cast<Label*>(&node);
        bool moves = node.takesOver({.at = {100, 0}});
        if (dynamic_cast<Button*>(&node) || (label && !label->text.empty()) || moves) {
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
};

TEST_P(OnEachScreen, NothingIsLostThatIsTouchedOrRead) {
    auto [width, height] = GetParam();
    for (auto* window = AnyWindow::first; window; window = window->next) {
        lookAt(*window);
        pass(1);
        auto before = lookAtAll(*window, 0), after = lookAtAll(*window, Stage::cutOn(width, height));
        for (auto* node : before)
            if (!after.contains(node)) ADD_FAILURE() << window->name << " loses " << pathOf(node);
        g_CombatSystem = {};
        for (qoBaseWnd* front = frontWindow(); front; front = frontWindow()) front->hide(false);
    }
}

INSTANTIATE_TEST_SUITE_P(Sides, OnEachScreen, testing::Values(std::pair(1920, 1080), std::pair(1440, 720), std::pair(1480, 720)));
