// The numbers, words and names that float over fighters.
#include "engine/Painter.h"
#include "features/battle/view/combatWindow.h"
#include "rules/battle/qoEffectTable.h"
#include "rules/battle/randomBattle.h"
#include "support/shown.h"
#include <map>
#include <span>

// Two fighters 122 apart are struck in the same rhythm, so numbers must keep clear both of those
// over their own fighter and of those over the neighbour.
TEST_F(Shown, NumbersKeepClearOfEachOther) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1, .cell = 1, .hp = 9e6}}, {{.unit = 1, .cell = 1, .hp = 9e6}}))));
    auto one = make<Figure>(*battle().allHeros[0]), neighbour = make<Figure>(*battle().allHeros[1]);
    one->put(700, 300);
    neighbour->put(822, 300);
    // The first round spaces three blows by 0.1 s and looks at 0.6 s; the second lets six fall at
    // the same moment and looks at 0.4 s. Both looks come 0.4 s after the last blow is due.
    for (auto [blows, apart] : {std::pair{3, 0.1f}, {6, 0.f}}) {
        auto bubbles = bubblesOnStage();
        for (int blow = 0; blow < blows; blow++)
            for (auto& struck : {one, neighbour}) {
                // Only the round of six reaches blow 5, so just one number there is critical, and
                // it belongs to the first fighter.
                bool critical = blow == 5 && struck == one;
                auto kind = critical ? ECombatBubble::EnemyViolentDecHp : ECombatBubble::EnemyDecHp;
                bubbles->showBubble(*struck, kind, -4033 - blow, float(blow) * apart, 0, 25);
            }
        watch(0.4 + 2 * apart);
        // Twelve numbers must still be there after the second round. Were some merged or already
        // gone, the comparison of pairs below would pass with less to compare.
        ASSERT_EQ(bubbles->children().size(), size_t(blows * 2));
        for (auto& number : bubbles->children())
            for (auto& other : bubbles->children()) EXPECT_FALSE(number != other && number->bounds().meets(other->bounds())) << blows;
    }
}

TEST_F(Shown, ANumberIsReadToItsLastDigitWhateverNeighboursSuffer) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1}}, {{.unit = 1}}))));
    auto struck = make<Figure>(*battle().allHeros[0]), neighbour = make<Figure>(*battle().allHeros[1]);
    // The neighbour gets a word in one round and a critical number in the other, as either might
    // be put in front of the plain number.
    for (auto kind : {ECombatBubble::CtrlChaofeng, ECombatBubble::EnemyViolentDecHp}) {
        auto bubbles = bubblesOnStage();
        bubbles->showBubble(*struck, ECombatBubble::EnemyDecHp, -393, 0, 0);
        // The Ref is taken while the number is the only bubble, so it can be recognised later
        // wherever it stands among the children.
        Ref<Node> number = bubbles->children().back();
        bubbles->showBubble(*neighbour, kind, -1328, 0, 1);
        EXPECT_EQ(bubbles->children().size(), 2u);
        // Later children are painted over earlier ones, so staying last means staying in front,
        // though the neighbour's bubble was asked for afterwards.
        EXPECT_EQ(bubbles->children().back(), number) << int(kind);
    }
}

TEST_F(Shown, WhatBallsSideBySideBringIsReadBallByBall) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1, .cell = 1, .hp = 9e6}}, {{.unit = 1, .cell = 1, .hp = 9e6}}))));
    auto bubbles = bubblesOnStage();
    // The balls lie 123 apart, close enough that signs wider than that would run into each other
    // if they stood at the same height.
    for (float x : {850.f, 973.f, 1096.f}) bubbles->showEnergyBubble({x, 300}, 10);
    watch(0.4);
    ASSERT_EQ(bubbles->children().size(), 3u);
    for (auto& sign : bubbles->children())
        for (auto& other : bubbles->children()) EXPECT_FALSE(sign != other && sign->bounds().meets(other->bounds()));
}

TEST_F(Shown, ManyBlowsAtWhoStandsAtTheEdgeAreAllReadOnTheScreen) {
    // The cut decides how much of the stage a 1920 by 1080 screen shows; stage.seen() gives that
    // part, and the right edge below is measured against it.
    stage.cut = Stage::cutOn(1920, 1080);
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1}}, {{.unit = 1}}))));
    for (Point place : {Point{700, 368}, Point{1180, 460}}) {
        auto struck = make<Figure>(*battle().allHeros[0]);
        struck->put(place.x, place.y);
        auto bubbles = bubblesOnStage();
        for (int blow = 0; blow < 6; blow++) bubbles->showBubble(*struck, ECombatBubble::EnemyDecHp, -4033, float(blow) * 0.05f, 0);
        for (int i = 0; i < 60; i++) {
            frame();
            for (auto& number : bubbles->children()) {
                // A number that is mostly faded may drift off the screen, since by then it has
                // been read.
                if (number->alpha <= 0.5f) continue;
                Box box = number->bounds(), seen = stage.seen();
                // Heights count upwards, so y plus height is the top of the number. It may stand
                // out by 10 over the stage, but to the right there is no allowance.
                EXPECT_LE(box.y + box.height, Stage::Height + 10) << i;
                EXPECT_LE(box.x + box.width, seen.x + seen.width) << i;
            }
        }
    }
}

TEST_F(Shown, AGreatBlowAtWhoStandsAtTheEdgeIsReadToItsLastDigit) {
    stage.cut = Stage::cutOn(1920, 1080);
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1}}, {{.unit = 1}}))));
    for (ForceType side : {ForceType::Left, ForceType::Right}) {
        auto struck = make<Figure>(*battle().allHeros[0]);
        // Cell 9 is tried on both sides, so that the number is pressed once against the left and
        // once against the right edge of what is seen.
        Point rear = getCombatHeroPos(side, 9);
        struck->put(rear.x, rear.y);
        auto bubbles = bubblesOnStage();
        // Eight digits and a sign in the critical style make a very wide number, which can't
        // simply be centred over a fighter near the edge.
        bubbles->showBubble(*struck, ECombatBubble::EnemyViolentDecHp, -12596870, 0, 1);
        watch(0.4);
        Box number = bubbles->children().at(0)->bounds(), seen = stage.seen();
        EXPECT_GE(number.x, seen.x);
        EXPECT_LE(number.x + number.width, seen.x + seen.width);
    }
}

// A rider towers over most whom he strikes, and so does the name of his skill.
TEST_F(Shown, AGreatBlowIsReadBesideTheNameOfTheSkillThatDealtIt) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 4012}}, {{.unit = 1}}))));
    auto rider = make<Figure>(*battle().allHeros[0]), struck = make<Figure>(*battle().allHeros[1]);
    rider->put(770, 368);
    struck->put(900, 368);
    auto bubbles = bubblesOnStage();
    bubbles->showSkillName(*rider, "双锋横扫", 0);
    // The name has 0.3 s to take its place, so it is the number that has to find room beside it.
    watch(0.3);
    bubbles->showBubble(*struck, ECombatBubble::EnemyViolentDecHp, -1965, 0, 0);
    // This copy holds Refs, so both bubbles can still be asked for their bounds even if one leaves
    // the stage during the loop.
    auto all = bubbles->children();
    ASSERT_EQ(all.size(), 2u);
    watch(0.25);  // it leaps up from behind
    for (int i = 0; i < 20; i++, frame()) EXPECT_FALSE(all[0]->bounds().meets(all[1]->bounds())) << i;
}

// As of Huanggai's bombs: five blows at each of five in a second.
TEST_F(Shown, HoweverManyBlowsThereAreTheyStandOverTheSideThatSuffersThem) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1}}, {{.unit = 1}}))));
    auto struck = make<Figure>(*battle().allHeros[0]);
    auto bubbles = bubblesOnStage();
    for (int blow = 0; blow < 5; blow++)
        for (int cell : {1, 4, 7, 2, 5}) {
            // One Figure stands in for the five who are struck: it is put on the next cell before
            // its number is asked for. That makes 25 numbers, with delays from 0 to 0.8 s.
            Point at = getCombatHeroPos(ForceType::Left, cell);
            struck->put(at.x, at.y);
            bool critical = cell == 1 && blow < 2;
            bubbles->showBubble(
                *struck, critical ? ECombatBubble::SelfViolentDecHp : ECombatBubble::SelfDecHp, -1225, float(blow) * 0.2f, 0);
        }
    for (int i = 0; i < 90; i++) {
        frame();
        // The limit is the x of the enemy's cell 1. A crowd of numbers may spread, but one that is
        // still well visible must end to the left of it.
        for (auto& number : bubbles->children())
            if (Box seen = number->bounds(); number->alpha > 0.5f)
                EXPECT_LT(seen.x + seen.width, getCombatHeroPos(ForceType::Right, 1).x) << i;
    }
}

// A blow may charm, take MP and weaken: its words are asked for at once, each with its moment.
TEST_F(Shown, WordsAreReadOneAfterTheOther) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1}}, {{.unit = 1}}))));
    auto struck = make<Figure>(*battle().allHeros[0]);
    struck->put(700, 300);
    auto bubbles = bubblesOnStage();
    // Lets the given time pass, then lists what is visible in the order of the children: the file
    // name of a picture, then the text of labels inside it, each followed by a space. A skill's
    // name thus reads as "skillbg.png" and its text, and an empty string means that nothing is
    // visible.
    auto read = [&](double later) {
        watch(later);
        std::string shown;
        for (auto& bubble : bubbles->children()) {
            if (bubble->alpha <= 0) continue;
            if (auto* picture = dynamic_cast<Image*>(bubble.get())) shown += picture->path.substr(picture->path.rfind('/') + 1) + " ";
            for (auto& part : bubble->children())
                if (auto* name = dynamic_cast<Label*>(part.get())) shown += name->text + " ";
        }
        return shown;
    };
    bubbles->showBubble(*struck, ECombatBubble::CtrlMeihuo, 0, 0, 1);
    bubbles->showBubble(*struck, ECombatBubble::MpDown, 0, 1 / 3.f, 1);
    bubbles->showBubble(*struck, ECombatBubble::PhysicDefendDown, 0, 1, 1);
    // The waits add up: the looks fall at 0.2, 0.5, 0.9 and 1.4 s after the asking. The loss of MP
    // was due at 0.33 s, yet at 0.5 s the charm is still alone, and at 0.9 s its successor is.
    EXPECT_EQ(read(0.2), "ctrl_meihuo.png ");
    EXPECT_EQ(read(0.3), "ctrl_meihuo.png ");  // a third of a second is too short for it
    EXPECT_EQ(read(0.4), "mp_down.png ");
    EXPECT_EQ(read(0.5), "defend_down_physic.png ");
    // The order expected below is neither that of asking nor that of the delays alone. Unhit, due
    // at once, overtakes MpUp, which was asked for first but is due in 0.5 s; the taunt, also due
    // at once, comes after both.
    bubbles->showBubble(*struck, ECombatBubble::MpUp, 0, 0.5f, 1);
    for (auto kind : {ECombatBubble::Unhit, ECombatBubble::CtrlChaofeng}) bubbles->showBubble(*struck, kind, 0, 0, 1);
    EXPECT_EQ(read(0.3), "defend_down_physic.png ");  // what comes at once lets the one before be read, too
    EXPECT_EQ(read(0.6), "unhit.png ");
    EXPECT_EQ(read(0.6), "mp_up.png ");
    EXPECT_EQ(read(0.6), "ctrl_chaofeng.png ");
    // By now the queue has run empty and the last word has faded, so the names below start with
    // nothing before them.
    EXPECT_EQ(read(1.5), "");
    bubbles->showSkillName(*struck, "宗室仁心", 0);
    bubbles->showSkillName(*struck, "带甲十万", 1);
    EXPECT_EQ(read(0.6), "skillbg.png 宗室仁心 ");
    EXPECT_EQ(read(0.6), "skillbg.png 带甲十万 ");
    // The second name is due together with the first or 0.5 s after it. Both ways the first must
    // stand alone at 0.6 s and the second alone at 1.2 s.
    for (float later : {0.f, 0.5f}) {  // too soon to read the first
        watch(1);
        bubbles->showSkillName(*struck, "五禽戏", 0);
        bubbles->showSkillName(*struck, "悬壶济世", later);
        EXPECT_EQ(read(0.6), "skillbg.png 五禽戏 ");
        EXPECT_EQ(read(0.6), "skillbg.png 悬壶济世 ");
    }
    watch(1);
    bubbles->showSkillName(*struck, "赶尽杀绝", 0);
    // Only a few frames pass, so the second name arrives when the first has hardly appeared, and
    // still has to wait for it.
    watch(0.06);
    bubbles->showSkillName(*struck, "追命", 0);  // a link of the same chain
    EXPECT_EQ(read(0.6), "skillbg.png 赶尽杀绝 ");
    EXPECT_EQ(read(0.6), "skillbg.png 追命 ");
    watch(2);  // what comes twice waits no less the second time
    bubbles->showBubble(*struck, ECombatBubble::CtrlMeihuo, 0, 0, 1);
    for (int time = 0; time < 2; time++) bubbles->showBubble(*struck, ECombatBubble::MpDown, 0, 0.1f, 1);
    EXPECT_EQ(read(0.4), "ctrl_meihuo.png ");
    EXPECT_EQ(read(0.6), "mp_down.png ");
    watch(2);
    // The doubled name must not hold up or replace the first: one look at 0.6 s finds the first
    // name, the next at 1.2 s finds the second.
    for (auto* name : {"五禽戏", "悬壶济世", "悬壶济世"}) bubbles->showSkillName(*struck, name, 0);
    EXPECT_EQ(read(0.6), "skillbg.png 五禽戏 ");
    EXPECT_EQ(read(0.6), "skillbg.png 悬壶济世 ");
    watch(2);  // who throws a control back answers the same blow twice, each time with both skills
    // Four requests come a frame apart, but two names are expected. The empty look a second after
    // the second name shows that the repeated pair isn't queued for another turn.
    for (auto* name : {"流离", "花谢还情", "流离", "花谢还情"}) {
        bubbles->showSkillName(*struck, name, 0);
        frame();
    }
    EXPECT_EQ(read(0.6), "skillbg.png 流离 ");
    EXPECT_EQ(read(0.6), "skillbg.png 花谢还情 ");
    EXPECT_EQ(read(1), "");
    bubbles->showSkillName(*struck, "归汉复生", 0);
    watch(0.3);
    bubbles->showSkillName(*struck, "归汉复生", 0);  // told again at the deed itself, it doesn't blink
    // No time is given between the request and this look, so a name that was taken down and faded
    // in again would be missed here.
    EXPECT_EQ(read(0), "skillbg.png 归汉复生 ");
    watch(2);
    for (int blow = 0; blow < 3; blow++) {  // each of which taunts anew
        bubbles->showBubble(*struck, ECombatBubble::CtrlChaofeng, 0, 0, 1);
        // The first taunt has only just been asked for and may not show yet. The later two come
        // 0.3 s after the one before, while its word is up, and must leave it visible.
        if (blow > 0) EXPECT_EQ(read(0), "ctrl_chaofeng.png ");
        watch(0.3);
    }
}

// The name would lie over what the last blow did to the enemy beside whom he stands now.
TEST_F(Shown, ASkillThatGoesFromEnemyToEnemyIsNamedOnce) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1}}, {{.unit = 1}}))));
    auto leaper = make<Figure>(*battle().allHeros[0]);
    auto bubbles = bubblesOnStage();
    // Nothing but this skill's name is asked for in this test, so any visible bubble must be the
    // name.
    auto isNamed = [&] { return std::ranges::any_of(bubbles->children(), [](auto& bubble) { return bubble->alpha > 0; }); };
    // The requests come about 0.97 s apart, and only the first may show. The third is still silent
    // though some 1.93 s have passed since the name was first asked for.
    for (int blow = 0; blow < 3; blow++) {
        bubbles->showSkillName(*leaper, "连环断阵", 0);
        watch(0.3);
        EXPECT_EQ(isNamed(), blow == 0) << blow;
        watch(20 / 30.0);
    }
    watch(1);
    // About 1.97 s have passed since the last request, so this counts as a new use of the skill
    // and is named again.
    bubbles->showSkillName(*leaper, "连环断阵", 0);
    watch(0.3);
    EXPECT_TRUE(isNamed());
}

TEST_F(Shown, TheNameOfALastSkillLeavesRoomForItsHerosFate) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1}}, {{.unit = 1}}))));
    auto struck = make<Figure>(*battle().allHeros[0]);
    struck->put(700, 300);
    for (auto kind : {ECombatBubble::Died, ECombatBubble::Relived})
        for (double later : {-0.4, 0.4}) {  // than the name
            auto bubbles = bubblesOnStage();
            if (later > 0) bubbles->showSkillName(*struck, "还魂符", 0);
            bubbles->showBubble(*struck, kind, 0, float(std::max(later, 0.0)), 0);
            Ref<Node> fate = bubbles->children().back();
            watch(std::max(-later, 0.0));
            if (later < 0) bubbles->showSkillName(*struck, "还魂符", 0);
            int read = 0;
            for (int i = 0; i < 90; i++) {
                frame();
                // Only frames in which the fate is fully opaque are judged; while it fades in or
                // out it may touch the name.
                if (!fate->visible || fate->alpha < 1) continue;
                read++;
                EXPECT_GT(fate->y, struck->y) << int(kind) << " " << later << " " << i;  // over his head from the first
                for (auto& name : bubbles->children())
                    if (name != fate) EXPECT_FALSE(fate->bounds().meets(name->bounds())) << int(kind) << " " << later << " " << i;
            }
            // Without this the test would pass if the fate never became fully visible, as the loop
            // would have skipped every frame.
            EXPECT_GT(read, 0);
            bubbles->remove();
        }
}

// A last deed may kill, and is rewarded like any other.
TEST_F(Shown, WordsOverTheFallenLeaveRoomForHisFate) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1}}, {{.unit = 1}}))));
    auto fallen = make<Figure>(*battle().allHeros[0]);
    fallen->put(700, 300);
    auto bubbles = bubblesOnStage();
    bubbles->showBubble(*fallen, ECombatBubble::Died, 0, 0.4f, 0);
    bubbles->showSkillName(*fallen, "残骸飞石", 0);
    bubbles->showBubble(*fallen, ECombatBubble::KillMpBack, 0, 0, 1);
    // The copy keeps the three bubbles alive after they leave the stage, when parent() turns null
    // and the filter below drops them.
    auto all = bubbles->children();
    ASSERT_EQ(all.size(), 3u);
    int read = 0;
    for (int i = 0; i < 90; i++) {
        frame();
        auto seen = all;
        std::erase_if(seen, [](auto& word) { return !word->parent() || word->alpha < 1; });
        // Counts the frames in which all three are fully visible together. At least one is
        // required at the end, or taking turns would pass for leaving room.
        read += seen.size() == 3;
        for (auto& word : seen)
            for (auto& other : seen)
                if (word != other) EXPECT_FALSE(word->bounds().meets(other->bounds())) << i;
    }
    EXPECT_GT(read, 0);
}

TEST_F(Shown, TheFallensFateIsNotReadOverWhoComesInTheirPlace) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1}}, {{.unit = 1}}))));
    for (double later : {0.5, 1.5}) {  // before it shows, and while it does
        auto fallen = make<Figure>(*battle().allHeros[1]);
        fallen->put(850, 300);
        auto bubbles = bubblesOnStage();
        bubbles->showBubble(*fallen, ECombatBubble::Died, 0, 1, 0);
        watch(later);
        // The fate is a child as soon as it is asked for, but has no alpha until its delay of 1 s
        // is over. The check below makes sure that the first round forgets it waiting and the
        // second forgets it showing.
        Ref<Node> fate = bubbles->children().front();
        EXPECT_EQ(fate->alpha > 0, later > 1);
        bubbles->forget(*fallen);
        watch(0.35);  // as long as he fades himself
        // The Ref keeps the node alive, so a missing parent tells that it has been taken off the
        // stage and isn't merely transparent.
        EXPECT_FALSE(fate->parent()) << later;
    }
}

// Luxun rises with full MP, and whom Huatuo raises gains some.
TEST_F(Shown, TheNewsThatAHeroHasRisenIsReadBesideWhatHeGains) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1}}, {{.unit = 1}}))));
    auto risen = make<Figure>(*battle().allHeros[0]);
    risen->put(700, 300);
    auto bubbles = bubblesOnStage();
    bubbles->showBubble(*risen, ECombatBubble::Relived, 0, 0, 0);
    bubbles->showBubble(*risen, ECombatBubble::SelfAddHp, 45000, 0, 0);
    bubbles->showBubble(*risen, ECombatBubble::MpUp, 0, 0, 1);
    auto all = bubbles->children();
    ASSERT_EQ(all.size(), 3u);
    // The news is found by its picture, because children needn't stand in the order of asking.
    auto news = std::ranges::find_if(all, [](auto& bubble) {
        auto* picture = dynamic_cast<Image*>(bubble.get());
        return picture && picture->path.ends_with("relived.png");
    });
    for (int i = 0; i < 60; i++) {
        frame();
        constexpr int Jump = 12;  // a number has left its place by then
        // Whatever has left the stage no longer matters, and frames up to the twelfth are let off
        // while the number jumps.
        for (auto& other : all)
            if (other != *news && other->parent() && i > Jump) EXPECT_FALSE((*news)->bounds().meets(other->bounds())) << i;
    }
}

// Zhenji heals herself and spurs herself on with one skill; whoever is struck may answer with one of his own.
TEST_F(Shown, ANumberIsReadAboveTheWordsWhateverSkillIsNamed) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1}}, {{.unit = 1}}))));
    auto hero = make<Figure>(*battle().allHeros[0]);
    hero->put(500, 300);
    // The skill is not named, named 0.3 s before the number, or named right after number and word.
    // The values 0, 1 and 2 appear in the failure message.
    enum Named { Never, Before, After };
    for (auto kind : {ECombatBubble::SelfAddHp, ECombatBubble::SelfViolentDecHp})
        for (auto named : {Never, Before, After}) {
            auto bubbles = bubblesOnStage();
            if (named == Before) bubbles->showSkillName(*hero, "惊鸿舞", 0);
            watch(0.3);
            bubbles->showBubble(*hero, kind, 480, 0, 0);
            bubbles->showBubble(*hero, ECombatBubble::MpUp, 0, 0, 1);
            auto all = bubbles->children();
            // Counting from the end works with and without a name before them: the number is
            // painted last, over the word. The name of the After case isn't in this copy yet.
            Ref<Node> number = all.back(), word = all[all.size() - 2];  // from behind
            if (named == After) bubbles->showSkillName(*hero, "猛虎负伤", 0);
            // Follows the number until it leaves the stage, so its whole life is checked and not
            // just one moment.
            for (int i = 0; number->parent(); i++) {
                frame();
                constexpr int Jump = 15;  // it has left its place by then
                if (i > Jump) EXPECT_FALSE(number->bounds().meets(word->bounds())) << named << " " << i;
            }
            bubbles->remove();
        }
}

// A melody and a monk's calm heal at the end of a blow, and often it is their hero's turn next.
TEST_F(Shown, WhatHealsAHeroJustBeforeHisTurnGoesWithHim) {
    constexpr int melody = 40080021, calm = 250031;
    for (int effect : {melody, calm}) {
        Pair pair(2007, 1);
        auto& [field, fight] = pair;
        const qoHero& hero = *fight.getHeros(ForceType::Left).at(0);
        Figure& figure = field.figure(hero);
        field.instantEffect(hero, effect, 0);
        // The hero moves 300 away right after the effect has begun, as he does when his own turn
        // follows.
        figure.put(figure.x + 300, figure.y);
        int beside = 0;
        // The effect may hang on the figure or stand in the scene. Both are searched, since what
        // counts is where it is seen.
        for (Node* parent : {static_cast<Node*>(&figure), static_cast<Node*>(field.scene.get())})
            for (auto& part : parent->children()) {
                auto* shown = dynamic_cast<Skeleton*>(part.get());
                if (!shown || shown->path != qoEffectTable[effect].xkbi) continue;
                // World places are compared, as the two parents have different origins. An effect
                // left behind would be about 300 off, far beyond the 50 allowed.
                beside += std::abs(shown->toWorld({}).x - figure.toWorld({}).x) < 50;
            }
        // Exactly one is expected: none would mean it stayed behind, two that it was played twice.
        EXPECT_EQ(beside, 1) << effect;
    }
}

// Some heal themselves as soon as they are back, while the eye still sees them slide.
TEST_F(Shown, WhatAHeroGainsOnHisReturnIsSeenWhereHeStands) {
    Pair pair(3018, 3018);
    auto& [field, fight] = pair;
    stage.root->add(field.root);
    for (qoHero* hero : fight.getHeros()) {
        Figure& figure = field.figure(*hero);
        Point home = hero->fixPosition;
        // Each is put 600 from home towards the enemy, which is to the right for the left side and
        // to the left for the other.
        figure.put(home.x + (figure.left ? 600.f : -600.f), home.y);
        figure.moveTo(home, 0.06f);
        for (int i = 0; i < 4; i++) frame();
        // Makes sure the figure is still on its way; had it arrived, its own place and its home
        // would be the same and the test would prove nothing.
        ASSERT_GT(std::abs(figure.x - home.x), 30);
        field.cureEffect(*hero, *hero);
        field.bubbles->showBubble(figure, ECombatBubble::SelfAddHp, 500, 0, 0);
        // Counts what stands within 5 of home sideways and 200 in height, leaving out the figure
        // itself, which is also a child of the scene.
        auto near = [&](const Node& parent) {
            return std::ranges::count_if(parent.children(), [&](auto& node) {
                return node.get() != &figure && std::abs(node->x - home.x) < 5 && std::abs(node->y - home.y) < 200;
            });
        };
        EXPECT_EQ(near(*field.scene), 1);
        EXPECT_EQ(near(*field.bubbles), 1);
    }
}

// Some drink from each blow in turn, and are back before the last number comes.
TEST_F(Shown, ANumberThatComesLaterFindsItsHero) {
    Pair pair(4021, 1);
    stage.root->add(pair.field.front);
    qoCombatBubble& bubbles = *pair.field.bubbles;
    const qoHero& hero = *pair.fight.allHeros[0];
    Figure& figure = pair.field.figure(hero);
    figure.put(900, 300);
    for (float delay : {0.f, 0.9f}) bubbles.showBubble(figure, ECombatBubble::SelfAddHp, 182, delay, 0);
    // Numbers that wait for their moment have no alpha yet, so only visible ones near the given x
    // are counted.
    auto numbers = [&](float x) {
        return std::ranges::count_if(bubbles.children(), [&](auto& node) { return node->alpha > 0 && std::abs(node->x - x) < 5; });
    };
    watch(0.2);
    EXPECT_EQ(numbers(900), 1);
    figure.moveTo(hero.fixPosition, 0.06f);
    // This look falls 1.1 s after the asking, 0.2 s after the second number was due. It must
    // appear at the hero's home, not at 900 where it was asked for.
    watch(0.9);
    EXPECT_EQ(numbers(hero.fixPosition.x), 1);
    bubbles.showBubble(figure, ECombatBubble::SelfAddHp, 182, 0.9f, 0);
    // The hero is freed while his number still waits, so at its moment, 0.2 s before the look
    // below, it must not appear.
    pair.field.freed(hero);
    watch(1.1);
    EXPECT_EQ(numbers(hero.fixPosition.x), 0);
}

TEST_F(Shown, WhatTheBannerOfAGreatSkillCoversIsReadAfterIt) {
    Pair pair(1, 1);
    pair.field.load(1);
    stage.root->add(pair.field.front);
    pair.field.bubble(ECombatBubble::EnemyDecHp, *pair.fight.allHeros[1], -4033, 0, 0);
    Ref<Node> number = pair.field.bubbles->children().back();
    pair.field.screen(*pair.fight.allHeros[0], true);
    int read = 0;
    for (int i = 0; i < 180; i++, frame()) {
        pair.field.update(pair.fight);
        // One child in front means that only the layer of bubbles is left and the banner is gone.
        // Frames count if the number is fully opaque then.
        read += pair.field.front->children().size() == 1 && number->alpha == 1;
    }
    // At 0.016 s a frame this takes at least 19 frames, as 18 make only 0.288 s.
    EXPECT_GT(read * 0.016, 0.3);
}

// The right side's effects are played mirrored.
TEST_F(Shown, TheNameOfAGodWeaponIsWrittenAlikeOnBothSides) {
    for (int god = 1; god <= 5; god++)
        for (ForceType side : {ForceType::Left, ForceType::Right}) {
            CombatField field;
            field.load(22);
            field.legend(god, side, true);
            int seen = 0;
            for (auto& node : field.scene->children()) {
                auto* opening = dynamic_cast<Skeleton*>(node.get());
                if (!opening || !opening->visible || !opening->path.starts_with("effect/vorl/god_")) continue;
                seen++;
                // A mirrored skeleton has a negative stretch, so its title must be mirrored once
                // more to read from left to right: -1 times -1 is positive again.
                EXPECT_GT(opening->place("title").xx * opening->stretchX, 0) << opening->path;
            }
            EXPECT_EQ(seen, 1);
        }
}

TEST_F(Shown, WhatFloatsUpStaysBelowABosssPlate) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1, .cell = 1, .hp = 9e6}}, {{.unit = 1, .cell = 1, .hp = 9e6}}))));
    auto struck = make<Figure>(*battle().allHeros[0]);
    // He stands so high that his numbers, rising freely, would come near the plate.
    struck->put(700, 420);
    auto bubbles = bubblesUnderAPlate();
    for (int blow = 0; blow < 3; blow++) bubbles->showBubble(*struck, ECombatBubble::EnemyDecHp, -4033, 0, 0, 25);
    bubbles->showSkillName(*struck, "水淹七军", 0);
    auto beside = make<Figure>(*battle().allHeros[0]);
    beside->put(1120, 420);
    bubbles->showBubble(*beside, ECombatBubble::EnemyViolentDecHp, -12135, 0, 0);  // the sign before it reaches further
    watch(0.5);
    // Three numbers, the skill's name and the neighbour's critical number make five; they must be
    // present together for the check against the plate to mean something.
    ASSERT_EQ(bubbles->children().size(), 5u);
    for (auto& shown : bubbles->children()) EXPECT_FALSE(shown->bounds().meets(bubbles->plate->bounds()));
    // The earlier bubbles must be gone before the next pair is asked for, as the plate leaves
    // little height and exactly two are expected.
    watch(2);
    bubbles->showBubble(*struck, ECombatBubble::EnemyDecHp, -4033, 0, 0);
    bubbles->showBubble(*struck, ECombatBubble::PhysicMagicDefendDown, 0, 0, 1);
    auto both = bubbles->children();
    ASSERT_EQ(both.size(), 2u);
    watch(0.3);
    EXPECT_FALSE(both[0]->bounds().meets(both[1]->bounds()));
    watch(2);
    bubbles->showSkillName(*struck, "神威再振", 0);  // it heals him
    bubbles->showBubble(*struck, ECombatBubble::EnemyAddHp, 4238, 0, 0);
    both = bubbles->children();
    ASSERT_EQ(both.size(), 2u);
    watch(0.4);
    EXPECT_FALSE(both[0]->bounds().meets(both[1]->bounds()));
}

// A rider reaches up to it when he strikes in the farthest line.
TEST_F(Shown, TheRoundCanBeReadWhateverFloatsUp) {
    constexpr int Machao = 2007;
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = Machao, .cell = 1, .hp = 9e6}}, {{.unit = 1, .cell = 1, .hp = 9e6}}))));
    watch(8);
    Node& round = see<Node>("round/plate");
    Point corner = round.toWorld({0, 0});
    auto rider = make<Figure>(*battle().allHeros[0]);
    rider->put(700, 368);
    // The bubbles of the running battle are used instead of ones made for the test, since the
    // plate with the round belongs to that battle's view.
    qoCombatBubble& bubbles = *static_cast<CombatField&>(*g_CombatSystem.view).bubbles;
    bubbles.showBubble(*rider, ECombatBubble::EnemyDecHp, -1200, 0, 0);
    bubbles.showBubble(*rider, ECombatBubble::MpDown, 0, 0, 1);
    bubbles.showSkillName(*rider, "铁骑突刺", 0);
    for (int i = 0; i < 60; i++) {
        frame();
        for (auto& shown : bubbles.children()) EXPECT_FALSE(shown->bounds().meets({corner.x, corner.y, round.width, round.height}));
    }
    // These bubbles belong to the battle and not to this test, so they are told to let go of a
    // rider who was made only here.
    bubbles.forget(*rider);
}

// It stops the numbers of who stands in the farthest line, and those of the next line rise after them.
TEST_F(Shown, NumbersKeepClearOfEachOtherUnderABosssPlate) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1}}, {{.unit = 1}}))));
    auto far = make<Figure>(*battle().allHeros[0]), near = make<Figure>(*battle().allHeros[1]);
    // The two are only 38 apart sideways, so their numbers share a column. The far one's stop
    // under the plate, and the near one's rise towards them from 110 below.
    far->put(864, 420);
    near->put(902, 310);
    // Both orders are tried, because the one asked for later is the one that has to find its place
    // around the other.
    for (auto [first, second] : {std::pair{far, near}, {near, far}}) {
        auto bubbles = bubblesUnderAPlate();
        for (auto& struck : {first, second}) bubbles->showBubble(*struck, ECombatBubble::EnemyDecHp, -4033, 0, 0);
        auto both = bubbles->children();
        ASSERT_EQ(both.size(), 2u);
        watch(0.4);
        EXPECT_FALSE(both[0]->bounds().meets(both[1]->bounds()));
    }
}

TEST_F(Shown, WordsOfNeighboursKeepClearOfEachOtherUnderABosssPlate) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1}}, {{.unit = 1}}))));
    auto far = make<Figure>(*battle().allHeros[0]), near = make<Figure>(*battle().allHeros[1]);
    far->put(864, 368);
    near->put(902, 277);
    auto bubbles = bubblesUnderAPlate();
    for (auto& taunted : {near, far}) {
        bubbles->showBubble(*taunted, ECombatBubble::CtrlChaofeng, 0, 0, 1);
        bubbles->showSkillName(*taunted, "先锋", 0);
    }
    watch(0.4);
    auto& told = bubbles->children();
    ASSERT_EQ(told.size(), 4u);
    // Compares each pair once, six for the four bubbles.
    for (size_t i = 0; i < told.size(); i++)
        for (size_t j = 0; j < i; j++) EXPECT_FALSE(told[i]->bounds().meets(told[j]->bounds())) << i << " " << j;
}

TEST_F(Shown, WhoFallTogetherUnderABosssPlateAreCountedOneByOne) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1}}, {{.unit = 1}}))));
    auto far = make<Figure>(*battle().allHeros[0]), near = make<Figure>(*battle().allHeros[1]);
    far->put(864, 368);
    near->put(902, 277);
    for (auto [first, second] : {std::pair{far, near}, {near, far}}) {
        auto bubbles = bubblesUnderAPlate();
        for (auto& fallen : {first, second}) bubbles->showBubble(*fallen, ECombatBubble::Died, 0, 0, 0);
        auto both = bubbles->children();
        ASSERT_EQ(both.size(), 2u);
        // Checked in every frame until the first one leaves the stage, as two fates might meet
        // only while they rise.
        for (; both[0]->parent(); frame()) ASSERT_FALSE(both[0]->bounds().meets(both[1]->bounds()));
    }
}

// A Painter that draws nothing: it notes which pictures a node would paint and where, so that
// covers() can tell whether a point of the stage falls on something opaque.
struct Ink : Painter {  // where a thing isn't clear
    // Painting starts from the parent's world matrix, so places are noted in world coordinates.
    // The node must therefore have a parent.
    explicit Ink(const Node& node) { node.paint(*this, node.parent()->world(), {}); }
    // Pictures tinted to half transparency or less are left out: they neither hide others nor
    // count as readable themselves.
    void picture(const Texture& texture, const Matrix& at, Box to, const Paint& paint, Box part) override {
        if (paint.tint.a > 0.5f) pieces.push_back({texture.picture(), at.back(), to, part});
    }
    bool covers(Point at) const {
        return std::ranges::any_of(pieces, [at](auto& piece) {
            auto& [picture, back, to, part] = piece;
            Point own = back.at(at);
            if (!to.has(own)) return false;
            // Carries the point from the box it is drawn in over to the part of the picture that
            // fills it. Heights run up while picture rows run down, hence the 1 minus. With the
            // whole picture in a box of 100 by 100, the point (25, 25) becomes x 0.25 and y 0.75.
            float x = part.x + part.width * (own.x - to.x) / to.width, y = part.y + part.height * (1 - (own.y - to.y) / to.height);
            // Only the highest bit of the pixel is tested; with alpha in the top byte it is set
            // from 128 upwards, so soft edges and glows count as clear.
            return picture.row(int(y * float(picture.height() - 1)))[int(x * float(picture.width() - 1))] >> 31 == 1;
        });
    }
    // back takes a world point into the coordinates of the box to, and part is the piece of the
    // picture shown there, in fractions of its size.
    struct Piece {
        Picture picture;
        Matrix back;
        Box to, part;
    };
    std::vector<Piece> pieces;
};

// The first Ink must be the node's own and the rest those painted after it. About a dozen columns
// in three rows are sampled across the node.
static bool isClear(const Node& node, std::span<const Ink> ink) {  // its own, and that of all that lies before it
    int own = 0, hidden = 0;
    for (float x = 0.04f; x < 1; x += 0.08f)
        for (float y : {0.3f, 0.5f, 0.7f}) {
            Point at = node.toWorld({x * node.width, y * node.height});
            // Gaps between digits and strokes are skipped, so the share below is measured on the
            // writing alone and not on its box.
            if (!ink.front().covers(at)) continue;
            own++;
            hidden += std::ranges::any_of(ink.subspan(1), [at](auto& other) { return other.covers(at); });
        }
    // Less than a quarter may be hidden: of 20 points 4 are allowed, 5 are not. A node with no
    // opaque point, such as one still waiting or nearly faded, isn't clear either.
    return own > 0 && hidden * 4 < own;
}

// Numbers, words and names of skills: none may hide another for most of its life, nor a great skill's banner.
TEST_F(Shown, WhatFightsTellCanBeRead) {
    constexpr double Legible = 0.3, Moment = 1 / 30.0;
    int told = 0, lost = 0;
    for (int seed = 1; seed <= 6; seed++) {
        ASSERT_TRUE(level.start(order(randomBattle(seed).record)));
        Node& front = *see<Node>("front").children().back();
        // The seconds each bubble could be read. The Ref beside them keeps the node alive, so its
        // address can't pass to a new bubble that would inherit its time.
        std::map<Node*, std::pair<Ref<Node>, double>> read;
        for (double time = 0; time < 40 && !battle().isOver(); time += Moment) {
            for (int half = 0; half < 2; half++) frame();
            for (int hero = 1; hero <= 5; hero++) ::tap("hero" + std::to_string(hero));  // each great skill as soon as it is ready
            // The first child of front holds the floating bubbles. Its other children, such as a
            // banner, are painted over them and so are added behind in the list, which thus runs
            // from back to front.
            std::vector<Ref<Node>> all = front.children().front()->children();
            size_t floating = all.size();
            all.insert(all.end(), front.children().begin() + 1, front.children().end());
            std::vector<Ink> ink;
            for (auto& node : all) ink.emplace_back(*node);
            // Only the bubbles are judged; what was added after them serves just to cover them.
            for (size_t i = 0; i < floating; i++) {
                auto& [kept, seconds] = read[all[i].get()];
                kept = all[i];
                // From i onwards the span holds the bubble's own Ink, then that of whatever is
                // painted over it. The time needn't be in one piece, as the moments are added up.
                if (isClear(*kept, std::span(ink).subspan(i))) seconds += Moment;
            }
        }
        for (auto& [node, own] : read) {
            // A bubble still on the stage when the battle ends or the 40 s are over hasn't had its
            // full time, so it counts neither as told nor as lost.
            if (node->parent()) continue;  // still to be read
            told++;
            lost += own.second < Legible;
        }
        leaveCombat();
    }
    // Enough must have been told for the share below to mean anything.
    EXPECT_GT(told, 300);
    // Fewer than one in fifty may be lost. The division drops the remainder: of 340 told it gives
    // 6, so at most 5 may be lost.
    EXPECT_LT(lost, told / 50);
}
