// What players write across a fight.
#include "engine/EditBox.h"
#include "engine/Rich.h"
#include "engine/Screen.h"
#include "support/shown.h"
#include <set>

// They stand still while he chooses.
TEST_F(Shown, NoCommentShowsThroughWhatAPlayerIsToldOfHisTarget) {
    ASSERT_TRUE(level.start(order(battleInfo({{.hp = 9e6}}, {{.hp = 9e6}}))));
    watch(8);
    Node& comments = see<Node>("barrage");
    ::tap("btnFocus");
    ASSERT_EQ(frontWindow()->name, "CombatFocus");
    watch(0.5);
    // Gathers the colour of one and the same pixel with and without a white patch there, so a
    // single entry means that the patch stayed hidden.
    std::set<uint32_t> seen;
    // The first pass reads before there is any patch, the second with the first patch in place.
    // The patch added last is not read.
    for (int comment = 0; comment < 2; comment++) {
        constexpr Point besideTheWords{1100, 689};
        // Rows are counted from the top but y from the bottom, so y 689 is read in row 720 - 689 =
        // 31.
        seen.insert(Screen({.hidden = true}).shot(stage).row(720 - int(besideTheWords.y))[int(besideTheWords.x)]);
        auto white = make<Fill>(Color{1, 1, 1, 1}, 60.f, 30.f);
        white->put(besideTheWords.x, besideTheWords.y);
        comments.add(white);
    }
    EXPECT_EQ(seen.size(), 1u);
}

TEST_F(Shown, TheBarrageEndsWithTheFight) {
    Value ack = order(battleInfo({{.unit = 1, .cell = 1, .hp = 9e6, .attack = 9e6}}, {{.unit = 1, .cell = 1, .hp = 1}}));
    ack.set("LevelId", 10001);
    ASSERT_TRUE(level.start(ack));
    // Held by reference, because another window may be in front once the defeat is shown, and a
    // new search would look there.
    Ref<Node> lines = findNode(frontWindow(), "barrage");
    for (int i = 0; i < 1200 && !visible("hero1"); i++) frame();
    // The text ends in a tag that is never closed, and still has to become exactly one line.
    answer(MSG_ID::WS_Barrage_Pull_Ack,
           {{"BarrageList", Value::list({Value{{"SMsg", "[007]abc[121][1"}, {"FontPos", EBarrageFontPos::Fixed}}})}});
    watch(0.2);
    EXPECT_EQ(lines->children().size(), 1u);
    showBalanceLose();
    watch(2);
    EXPECT_EQ(lines->children().size(), 0u);
}

TEST_F(Shown, WhoMayNotCommentYetSeesIt) {
    Value ack = order(battleInfo({{.unit = 1, .cell = 1, .hp = 9e6}}, {{.unit = 1, .cell = 1, .hp = 9e6}}));
    ack.set("LevelId", 10001);
    for (auto [vip, grey] : {std::pair{0, Node::Yes}, {1, Node::AsAbove}}) {
        g_GameData["BaseInfo"].set("VipLevel", vip);
        ASSERT_TRUE(level.start(ack));
        for (int i = 0; i < 1200 && !visible("btnSendBullet"); i++) frame();
        EXPECT_EQ(see<Button>("btnSendBullet").grey, grey) << vip;
        g_CombatSystem.finish();
    }
}

struct Commented : Shown {
    // Returns the node's own list and not a copy, so callers see lines come and go in it. It is
    // valid only while the window keeps the barrage node.
    const std::vector<Ref<Node>>& commentsOfALongFight(int levelId = 10001) {
        Team side;
        for (int cell = 1; cell <= 5; cell++) side.push_back({.unit = 1, .cell = cell, .hp = 9e6});
        Value ack = order(battleInfo(side, side));
        ack.set("LevelId", levelId);
        EXPECT_TRUE(level.start(ack));
        for (int i = 0; i < 1200 && !visible("hero1"); i++) frame();
        // The answer holds no comments, so the lines that the tests count come from the game
        // itself.
        answer(MSG_ID::WS_Barrage_Pull_Ack, {{"BarrageList", Value::list()}});
        return findNode(frontWindow(), "barrage")->children();
    }
};

TEST_F(Commented, LinesKeepClearOfEachOther) {
    auto& lines = commentsOfALongFight();
    // Without this count an empty barrage would pass the loop below.
    size_t most = 0;
    for (int i = 0; i < 120; i++) {
        watch(0.25);
        most = std::max(most, lines.size());
        for (auto& one : lines)
            for (auto& other : lines) ASSERT_FALSE(one != other && one->bounds().meets(other->bounds()));
    }
    EXPECT_GE(most, 6u);
}

// A lord has twenty of his own, and they have to last for more than a hundred comments.
TEST_F(Commented, NobodyReadsTheSameLineTwiceAtOnce) {
    constexpr int SunQuan = 260009;
    auto& lines = commentsOfALongFight(SunQuan);
    battle().speed = COMBAT_SPEED_20;
    for (int i = 0; i < 400; i++) {
        watch(0.25);
        // Made anew for each look, so a line may come back later but not be there twice at once.
        std::set<std::string> read;
        for (auto& line : lines) ASSERT_TRUE(read.insert(static_cast<Rich&>(*line).shown).second);
    }
    // The barrage empties when a fight ends, and looks at an empty one would prove nothing.
    EXPECT_FALSE(battle().isOver());
}

TEST_F(Commented, APlayersOwnLineFindsRoomWhereHeWantsIt) {
    auto& lines = commentsOfALongFight();
    battle().speed = COMBAT_SPEED_BREAK;
    watch(5);
    EXPECT_LE(lines.size(), 9u);  // the others', too, can be read however quick the fight is
    for (int i = 0; i < 4; i++) {
        // The answer below carries no text, so the words and the place of the line have to be here
        // before it comes.
        g_GameData.set("lastBarrage", {{"SMsg", "好戏开场了"}, {"FontPos", EBarrageFontPos::Center}});
        answer(MSG_ID::WS_Barrage_Send_Ack, Value::record());
        // The newest line is taken to be the last child. The reference keeps it alive should it
        // leave the list during the wait.
        Ref<Node> own = lines.back();
        watch(1);
        ASSERT_FALSE(battle().isOver());
        EXPECT_EQ(own->x + own->width / 2, 740);
        for (auto& other : lines) EXPECT_FALSE(own != other && own->bounds().meets(other->bounds())) << i;
    }
}

TEST_F(Shown, ABosssPlateCutsNoComment) {
    Value ack = order(battleInfo({{.cell = 1, .hp = 9e6}}, {{.cell = 1, .hp = 9e6, .boss = true}}));
    ack.set("LevelId", 10001);
    ASSERT_TRUE(level.start(ack));
    for (int i = 0; i < 1200 && !visible("hero1"); i++) frame();
    answer(MSG_ID::WS_Barrage_Pull_Ack, {{"BarrageList", Value::list()}});
    std::set<float> lanes;
    for (int i = 0; i < 120; i++) {
        watch(0.25);
        Node& plate = see<Node>("bossPlate");
        float low = plate.toWorld({0, 0}).y, high = plate.toWorld({0, plate.height}).y;
        for (auto& line : findNode(frontWindow(), "barrage")->children()) {
            Box seen = line->bounds();
            // An edge fails only strictly inside a line: for one from 600 to 630, an edge at 615
            // cuts it, while 600 and 630 merely touch.
            for (float edge : {low, high}) EXPECT_FALSE(seen.y < edge && edge < seen.y + seen.height) << line->y;
            lanes.insert(line->y);
        }
    }
    // Keeping clear of the plate must not crowd the lines into a few lanes.
    EXPECT_GE(lanes.size(), 4u);
}

TEST_F(Shown, AFlyingCommentChoosesItsFacesButNotItsColour) {
    Value ack = order(battleInfo({{.unit = 1, .cell = 1, .hp = 9e6}}, {{.unit = 1, .cell = 1, .hp = 9e6}}));
    ack.set("LevelId", 10001);
    ASSERT_TRUE(level.start(ack));
    for (int i = 0; i < 1200 && !visible("hero1"); i++) frame();
    answer(MSG_ID::WS_Barrage_Pull_Ack, {{"BarrageList", Value::list({Value{{"SMsg", "[color=0xff0000]hi[/color][007]"}}})}});
    watch(0.2);
    auto parts = chatParts(dynamic_cast<Rich&>(*findNode(frontWindow(), "barrage")->children().at(0)).shown);
    ASSERT_EQ(parts.size(), 2u);
    EXPECT_FALSE(parts[0].colored);
    EXPECT_EQ(parts[1].face, "ui/image/face/007.png");
}

TEST_F(Game, WhoMayNotWriteAFlyingCommentReadsSoBeforeHeWritesIt) {
    // The two levels lie on either side of the limit, and level 6 itself is already enough.
    for (auto [vip, words] : {std::pair{1, "请先达到VIP等级6"}, {6, "输入弹幕内容,最多输入15个字"}}) {
        g_GameData.set("BaseInfo", {{"VipLevel", vip}});
        showBulletScreen(EBarrageDungeonType::Tuitu, 10001, 1);
        EXPECT_EQ(see<EditBox>("edit").placeholder, words);
    }
}

TEST_F(Game, WhoWritesAFlyingCommentSeesItsColour) {
    g_GameData.set("BaseInfo", {{"VipLevel", 7}});
    showBulletScreen(EBarrageDungeonType::Tuitu, 10001, 1);
    pass(0.5);
    // White comes twice, to show that the choice also moves back.
    for (const char* color : {"btnWhite", "btnRed", "btnWhite"}) {
        tap("btnColor");
        tap(color);
        for (const char* shown : {"btnWhite", "btnRed"}) EXPECT_EQ(see<Button>(shown).selected, shown == std::string_view(color)) << color;
    }
}
