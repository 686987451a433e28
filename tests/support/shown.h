// A battle on the stage, without a server. The test starts it, watches it and taps.
//
//   TEST_F(Shown, ...) {
//       ASSERT_TRUE(level.start(order(battleInfo({{Zhaoyun}}, {{Caocao}}))));
//       watch(2);
//       EXPECT_TRUE(visible("btnPause"));
//   }
#pragma once
#include "battle_fixture.h"
#include "features/battle/battle.h"
#include "features/battle/qoCombatSystem.h"
#include "features/battle/view/BuffSign.h"
#include "features/battle/view/CombatField.h"
#include "features/battle/view/qoCombatBubble.h"
#include "game.h"
#include "rules/protocol/signature.h"

// Sets up battles on the stage with a mode, level, whose callbacks only count into reported and
// call showBalance(). Shown builds signed orders for it and moves the clock and the stage
// together, frame by frame. Pair joins a field and a fight without a window, and signOn() finds
// the sign that a figure bears.
inline int reported;
inline CombatMode level(
    COMBAT_TYPE_LEVEL, [](const Value&, const qoCombat&) { reported++; }, [] { showBalance(); });

struct Shown : Game {
    Shown() {
        holdClock(1000);
        // The counter is shared by all tests of the process, so it starts again here.
        reported = 0;
        g_GameData.set("BaseInfo", {{"PlayerId", 7}, {"Level", 30}, {"VipLevel", 5}, {"RoleName", "阿斗"}});
    }
    ~Shown() override { g_CombatSystem.finish(); }
    static Value order(Value record) {
        // The signature is reckoned from the record before Sign is put into it.
        record.set("Sign", fightReqAckSign(record));
        return {{"BattleInfo", record}};
    }
    void frame() {
        moveClock(16);
        stage.update(0.016f);
    }
    // Counts 60 frames to the second: watch(2) makes 120 frames of 16 ms, which move the clock by
    // 1920 ms.
    void watch(double seconds) {
        for (int i = 0; i < seconds * 60; i++) frame();
    }
    qoCombat& battle() { return *g_CombatSystem.battle; }
    Ref<qoCombatBubble> bubblesOnStage() {
        auto bubbles = make<qoCombatBubble>();
        stage.root->add(bubbles);
        return bubbles;
    }
    Ref<qoCombatBubble> bubblesUnderAPlate() {  // a boss's
        auto bubbles = bubblesOnStage();
        bubbles->plate = make<Node>(676.f, 105.f);
        bubbles->plate->anchor = {0, 0};
        bubbles->plate->put(390, 561);
        stage.root->add(bubbles->plate);
        return bubbles;
    }
    // False both for a node that isn't there and for one that isn't shown.
    bool visible(std::string_view path) {
        auto node = findNode(frontWindow(), path);
        return node && node->shown();
    }
};

// Two fighters who are seen without the window.
struct Pair {
    Pair(int left, int right, int cell = 1)
        : fight({.record = battleInfo({{.unit = left, .cell = cell}}, {{.unit = right}}), .type = COMBAT_TYPE_LOCALTEST}, &field) {}
    // Stays before fight, which is given its address and must be destroyed first.
    CombatField field;
    qoCombat fight;
};

// What he bears and can be seen: one sign, in these tests.
inline BuffSign* signOn(Figure& figure) {
    BuffSign* only = nullptr;
    for (auto& part : figure.children())
        if (auto* sign = dynamic_cast<BuffSign*>(part.get()); sign && sign->visible) {
            // A second visible sign fails the test; without one the result is null.
            EXPECT_FALSE(only);
            only = sign;
        }
    return only;
}
