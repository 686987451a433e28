// How fighters stand, strike, suffer and fall, and what is seen around them.
#include "engine/Screen.h"
#include "engine/stock.h"
#include "rules/battle/qoEffectTable.h"
#include "support/shown.h"
#include <map>

TEST_F(Shown, ARainOfArrowsFallsOnEachRow) {
    // Stands in for the real view and keeps only where the last bombing was placed and which
    // effect it used, so the test can work out the heights without drawing.
    struct Eye : qoCombatView {
        void bombEffect(const qoHero&, ForceType, Point place, int id) override {
            at = place;
            rain = qoEffectTable.find(id);
        }
        Point at;
        // Stays null if the skill bombs nothing or its effect is not in the table, and the
        // assertion below then names the unit.
        const qoEffectRecord* rain = nullptr;
    };
    constexpr int Sunshangxiang = 3014, Yuanshao = 4016;
    for (auto [unit, slot] : {std::pair{Sunshangxiang, 1}, {Sunshangxiang, 2}, {Yuanshao, 2}}) {
        Field field({{.unit = unit, .awake = 1}}, {{1}});
        Eye eye;
        field.battle.view = &eye;
        field.turn(0, slot);
        ASSERT_TRUE(eye.rain) << unit;
        Ref<SkeletonData> arrows = stock.skeleton(eye.rain->xkbi);
        for (int cell : {1, 2, 3}) {
            constexpr float Chest = 60;
            float chest = getCombatHeroPos(ForceType::Right, cell).y + Chest;
            // One bone at rest has to lie within 20 of the chest. With the rain placed at y 300, a
            // bone at 100 and a scale of 0.5, it hits at 350, which is good for a chest at 360.
            EXPECT_TRUE(std::ranges::any_of(
                arrows->bones,
                [&](auto& arrow) { return std::abs(eye.at.y + arrow.rest[SkeletonData::Y] * float(eye.rain->scale) - chest) < 20; }))
                << unit << "_" << slot << " " << cell;
        }
    }
}

// The flash of Zhangliao's blow at the ford is placed at the feet, unlike others.
TEST_F(Shown, ABlowIsSeenOnTheChestOfWhomItHits) {
    Pair pair(1, 1);
    const qoHero& struck = *pair.fight.allHeros[0];
    Figure& figure = pair.field.figure(struck);
    for (int effect : {1001, 1002, 123003}) {
        pair.field.instantEffect(struck, effect, 0);
        int seen = 0;
        // An effect may hang on the figure or lie in the scene, so both are searched.
        for (Node* parent : {static_cast<Node*>(&figure), static_cast<Node*>(pair.field.scene.get())})
            for (auto& part : parent->children()) {
                auto* blow = dynamic_cast<Skeleton*>(part.get());
                if (!blow || blow->path != qoEffectTable[effect].xkbi) continue;
                seen++;
                Pose pose(stock.skeleton(blow->path));
                constexpr int Flash = 1;
                // Brings both cases to a height above the feet. A child of the figure is measured
                // from there already; for one in the scene the figure's own y is taken off, so 380
                // with the feet at 300 becomes 80.
                float high = blow->y + pose.placeOf(pose.data->pieces.at(Flash)).y - (parent == &figure ? 0 : figure.y);
                EXPECT_NEAR(high, figure.bone("fxdummy_behit").y, 15) << effect;
            }
        // One and no more: the effect must neither be missing nor be shown both on the figure and
        // in the scene.
        EXPECT_EQ(seen, 1) << effect;
    }
}

// Whatever changed it: a stun after the blow, a heal between two turns.
TEST_F(Shown, AFighterStandsAsHeFares) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1}}, {{.unit = 1}}))));
    qoHero& hero = *battle().allHeros[0];
    auto figure = make<Figure>(hero);
    // Updates the figure first, then tells the motion of its first skeleton, which is taken to be
    // the body. An empty string means that there is none.
    auto stance = [&] {
        figure->update(hero);
        for (auto& part : figure->children())
            if (auto* body = dynamic_cast<Skeleton*>(part.get())) return body->playing();
        return std::string();
    };
    EXPECT_EQ(stance(), "idle");
    hero.curHp = 0.29 * hero.maxHp;
    EXPECT_EQ(stance(), "weak");
    hero.curHp = hero.maxHp;
    EXPECT_EQ(stance(), "idle");
    // His health is full again here, so only the state can make him look weak.
    hero.setState(State::Hunmi, true);
    EXPECT_EQ(stance(), "weak");
    // A motion that has been started must outlast the update inside stance(), although the stun
    // still calls for the weak pose.
    figure->animate("phyattack", false, "idle");
    EXPECT_EQ(stance(), "phyattack");
}

TEST_F(Shown, AFighterIsSeenBeforeTheFlamesThatShieldHim) {
    Pair pair(2013, 1);
    auto& [field, fight] = pair;
    qoHero& zhurong = *fight.allHeros[0];
    fight.buffs.createBuff(&zhurong, zhurong, BUFF_TYPE_SHIELD_PHYSICMAGIC, 1000, 0, 10);
    Figure& figure = field.figure(zhurong);
    figure.update(zhurong);
    ASSERT_TRUE(signOn(figure));
    // Signs with a z below 0 are drawn behind the fighter's own body.
    EXPECT_LT(signOn(figure)->z(), 0);
}

// As when a god's cloak shields him, or a friend's great skill.
TEST_F(Shown, AShieldIsSeenWholeWhileTimeStandsStillForItsBearer) {
    Screen screen({.hidden = true});
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1}}, {{.unit = 1}}))));
    qoHero& hero = *battle().allHeros[0];
    auto figure = make<Figure>(hero);
    figure->put(740, 300);
    stage.root->add(figure, 1000);
    // He is held before the shield is made, so its appearance cannot depend on his own time. Only
    // the stage moves on, by 0.3 seconds.
    hero.pause();
    battle().buffs.createBuff(&hero, hero, BUFF_TYPE_SHIELD_PHYSICMAGIC, 1000, 0, 10);
    figure->update(hero);
    stage.update(0.3f);
    // Looks 12 below the top of his head. Rows count from the top: with a head height of 150 this
    // is row 720 - 300 - 150 + 12 = 282, which is y 438 under a top at 450.
    uint32_t middle = screen.shot(stage).row(720 - 300 - int(figure->headHeight()) + 12)[740];
    EXPECT_GT(middle & 255, 128u) << std::hex << middle;
}

TEST_F(Shown, AShieldGoesWithWhoLeapsAtHisEnemy) {
    Pair pair(1002, 1002);
    auto& [field, fight] = pair;
    stage.root->add(field.root);
    for (qoHero* hero : fight.getHeros()) {
        fight.buffs.createBuff(hero, *hero, BUFF_TYPE_SHIELD_ROUNDREDUCE, 0.5, 0, 10);
        Figure& figure = field.figure(*hero);
        // The same sign is followed through the whole leap, so updates must move it and not
        // replace it.
        const BuffSign* shield = signOn(figure);
        ASSERT_TRUE(shield);
        figure.update(*hero);
        // Taken after an update and before the leap, since all movement below is measured from
        // here.
        Point rests{shield->x, shield->y};
        figure.animate("skill1", false, "idle");
        float forward = 0, up = 0;
        for (int i = 0; i < 120; i++) {
            frame();
            figure.update(*hero);
            // Forward is to the right for the left side and to the left for the other, so a shift
            // of -20 on the right counts as 20.
            forward = std::max(forward, (shield->x - rests.x) * (figure.left ? 1 : -1));
            up = std::max(up, shield->y - rests.y);
            // Checked in each frame, so the shield may not lag behind the body and catch up only
            // at the end.
            EXPECT_NEAR(shield->x, (figure.bone("hip").x + figure.bone("head").x) / 2, 12);
        }
        EXPECT_GT(forward, 15);
        EXPECT_GT(up, 15);
    }
}

TEST_F(Shown, WhoTurnsOnHisOwnSideTurnsWithHisShield) {
    Pair pair(1002, 1002);
    auto& [field, fight] = pair;
    for (qoHero* hero : fight.getHeros()) {
        fight.buffs.createBuff(hero, *hero, BUFF_TYPE_SHIELD_PHYSICMAGIC, 1000, 0, 10);
        hero->setState(State::Meihuo, true);
        Figure& figure = field.figure(*hero);
        figure.update(*hero);
        ASSERT_TRUE(signOn(figure));
        // The shield has to change to the side away from the enemy: below -20 for a fighter on the
        // left, above 20 for one on the right.
        EXPECT_GT(signOn(figure)->x * (figure.left ? -1 : 1), 20);
    }
}

TEST_F(Shown, AShieldForWhoIsHeldIsSeenAtOnce) {
    Pair pair(1002, 1002);
    auto& [field, fight] = pair;
    stage.root->add(field.root);
    qoHero& held = *fight.allHeros[0];
    held.pause();
    // The shield has no giver here, and its bearer is already held when it comes.
    fight.buffs.createBuff(nullptr, held, BUFF_TYPE_SHIELD_PHYSICMAGIC, 1000, 0, 10);
    // The fight itself is never stepped, so the sign has to appear and fade in by the updates of
    // the field and the frames alone.
    for (int i = 0; i < 30; i++) {
        field.update(fight);
        frame();
    }
    ASSERT_TRUE(signOn(field.figure(held)));
    EXPECT_EQ(signOn(field.figure(held))->children()[0]->alpha, 1);
}

TEST_F(Shown, ThreeSignsTakeTurnsOfASecondEach) {
    Pair pair(1002, 1002);
    auto& [field, fight] = pair;
    stage.root->add(field.root);
    qoHero& bound = *fight.allHeros[0];
    for (int buff : {BUFF_TYPE_CONTROL_HUNMI, BUFF_TYPE_CONTROL_CHENMO, BUFF_TYPE_CONTROL_CHAOFENG})
        fight.buffs.createControlBuff(fight.allHeros[1].get(), bound, buff);
    std::map<std::string, int> frames;
    // These are 720 frames, so three signs with turns of 60 frames get four turns or 240 frames
    // each. The tolerance is one whole turn, as the count may begin or end in the middle of one.
    for (int i = 0; i < 12 * 60; i++) {
        field.update(fight);
        frame();
        ASSERT_TRUE(signOn(field.figure(bound)));
        // The sign's first child is the one on show, and its path tells which of the three it is.
        frames[static_cast<Skeleton&>(*signOn(field.figure(bound))->children()[0]).path]++;
    }
    EXPECT_EQ(frames.size(), 3u);
    for (auto& [sign, shown] : frames) EXPECT_NEAR(shown, 4 * 60, 60) << sign;
}

TEST_F(Shown, ADragonLooksAtItsHerosEnemy) {
    Pair pair(2103, 2103);
    auto& [field, fight] = pair;
    for (qoHero* hero : fight.getHeros()) {
        fight.buffs.createBuff(hero, *hero, BUFF_TYPE_MISC_PANLONG, 0, 0, 3);
        Figure& figure = field.figure(*hero);
        figure.update(*hero);
        ASSERT_TRUE(signOn(figure));
        EXPECT_EQ(signOn(figure)->children()[0]->stretchX, figure.left ? -1 : 1);  // drawn looking left
    }
}

TEST_F(Shown, WhatBindsAFighterIsReadAboveHisHead) {
    for (int buff : {BUFF_TYPE_CONTROL_HUNMI, BUFF_TYPE_CONTROL_CHENMO, BUFF_TYPE_CONTROL_CHAOFENG, BUFF_TYPE_CONTROL_FENGYIN}) {
        Pair pair(1005, 1, 2);
        auto& [field, fight] = pair;
        qoHero& bound = *fight.allHeros[0];
        fight.buffs.createControlBuff(fight.allHeros[1].get(), bound, buff);
        Figure& figure = field.figure(bound);
        figure.update(bound);
        BuffSign* sign = signOn(figure);
        ASSERT_TRUE(sign) << buff;
        // The piece is measured in a pose of its own at the start of the motion, so the result
        // does not depend on how long the sign has been playing.
        Pose pose(stock.skeleton(static_cast<Skeleton&>(*sign->children()[0]).path));
        pose.play("animation");
        EXPECT_GT(sign->y + pose.placeOf(pose.data->pieces.at(0)).y, figure.headHeight()) << buff;
    }
}

// It is drawn for one who looks to the left, as he himself is.
TEST_F(Shown, TheLightAroundAFighterTurnsWithHim) {
    CombatField field;
    Value record = battleInfo({{.unit = 4001}}, {{.unit = 4001}});
    // The avatar must be in the record before the fight is made from it.
    for (const char* side : {"SelfFormation", "EnemyFormation"}) record[side][0]["HeroList"][0]["HeroBaseInfo"].set("AvatarId", 40012);
    qoCombat fight({.record = record, .type = COMBAT_TYPE_LOCALTEST}, &field);
    for (qoHero* hero : fight.getHeros()) {
        Figure& figure = field.figure(*hero);
        figure.update(*hero);
        int seen = 0;
        for (auto& part : figure.children()) {
            auto* light = dynamic_cast<Skeleton*>(part.get());
            // The light is told from the body and from other effects by the folder in its path.
            if (!light || light->path.find("/role/") == std::string::npos) continue;
            seen++;
            EXPECT_EQ(light->stretchX, hero->forceType == ForceType::Left ? -1 : 1);
        }
        EXPECT_EQ(seen, 1);
    }
}

// As the signs of what he bears, which would stand in the air above him.
TEST_F(Shown, NothingPlaysAroundTheFallen) {
    CombatField field;
    Value record = battleInfo({{.unit = 4001, .awake = 1}}, {{.unit = 1}});
    record["SelfFormation"][0]["HeroList"][0]["HeroBaseInfo"].set("AvatarId", 40012);
    qoCombat fight({.record = record, .type = COMBAT_TYPE_LOCALTEST}, &field);
    qoHero& hero = *fight.getHeros(ForceType::Left)[0];
    Figure& figure = field.figure(hero);
    // Counts the skeletons that can really be seen. Hidden or fully transparent ones may stay
    // among the children. The update comes first, so it must not bring back what die() took away.
    auto playing = [&] {
        figure.update(hero);
        return std::ranges::count_if(figure.children(), [](auto& part) {
            return dynamic_cast<Skeleton*>(part.get()) && part->visible && part->alpha > 0;
        });
    };
    EXPECT_EQ(playing(), 3);  // he himself, his light, and that of who is awake
    figure.die();
    EXPECT_EQ(playing(), 1);
    figure.rise("show", "idle");
    EXPECT_EQ(playing(), 3);
}

// Often the next great skill begins just then, and all others stand still.
TEST_F(Shown, WhoHasDiedFallsWhileTimeStandsStillForHim) {
    Pair pair(5, 1);
    auto& [field, fight] = pair;
    stage.root->add(field.root);
    qoHero& hero = *fight.allHeros[0];
    Figure& figure = field.figure(hero);
    // Measured while he still stands, as the mark against which the fall is judged.
    float stood = figure.bone("head").y;
    hero.curHp = 0;
    hero.setCurrState(HeroState_Die);
    // He is held only after he has entered the dying state, so the fall has to play although his
    // time stands still.
    hero.pause();
    for (int i = 0; i < 300; i++) {
        figure.update(hero);
        frame();
        // The first 60 frames are left for the fall. After that the head must stay below half its
        // height in each frame: under 70 if it stood at 140.
        if (i > 60) ASSERT_LT(figure.bone("head").y, stood / 2) << i;
    }
    // Held as he is, he must not fade away yet.
    EXPECT_EQ(figure.alpha, 1);
}

// Xunyu stands up for his last deed, which may begin long after the blow that killed him.
TEST_F(Shown, WhoStandsUpForALastDeedIsSeenUntilItIsDone) {
    for (double later : {0., 0.5, 2.5}) {
        Pair pair(1010, 1);
        CombatField& field = pair.field;
        qoCombat& fight = pair.fight;
        stage.root->add(field.root);
        while (fight.state != CombatState_Fight) fight.step();
        // Moves fight, field and stage together in steps of 1/32 second, so pass(1 / 32.0) is
        // exactly one step and pass(2) is 64.
        auto pass = [&](double seconds) {
            for (int i = 0; i < seconds * 32; i++) {
                fight.stepHeros();
                field.update(fight);
                stage.update(1 / 32.f);
            }
        };
        qoHero &hero = *fight.allHeros[0], &enemy = *fight.allHeros[1];
        hero.addHp(&enemy, -9e9);
        pass(later);
        // The deed is set off by hand, so that the time between death and deed can be chosen. At
        // 2.5 seconds the fall is well under way, and the figure has to come back from it.
        hero.execPassiveSkill(EPassiveTriggerType::DeathAttack);
        double hp = enemy.curHp;
        // Waits for the blow to land, one step at a time and for at most 200 steps, which is 6.25
        // seconds. The checks below then fall in the midst of the deed.
        for (int i = 0; i < 200 && enemy.curHp == hp; i++) pass(1 / 32.0);
        ASSERT_LT(enemy.curHp, hp);
        EXPECT_TRUE(field.figure(hero).visible) << later;
        EXPECT_EQ(field.figure(hero).alpha, 1) << later;
        auto plays = [&](std::string_view motion) {
            return std::ranges::any_of(field.figure(hero).children(), [&](auto& part) {
                auto* body = dynamic_cast<Skeleton*>(part.get());
                return body && body->playing() == motion;
            });
        };
        EXPECT_TRUE(plays("skill4")) << later;
        // Once the deed is done he has to fall a second time, and only then may he vanish.
        pass(2);
        EXPECT_TRUE(plays("die")) << later;
        pass(4);
        EXPECT_FALSE(field.figure(hero).visible) << later;
        // The field ends with this pass, so its root leaves the stage before the next one is
        // added.
        field.root->remove();
    }
}

// He may be raised again, and stands there from then on.
TEST_F(Shown, WhoIsKilledByAPushFallsWhereItSendsHim) {
    Pair pair(2101, 3018);
    auto& [field, fight] = pair;
    stage.root->add(field.root);
    qoHero &pusher = *fight.getHeros(ForceType::Left).at(0), &victim = *fight.getHeros(ForceType::Right).at(0);
    Figure& figure = field.figure(victim);
    while (!fight.fighting()) fight.step();
    // A copy, because the push changes the victim's fixPosition.
    Point before = victim.fixPosition;
    figure.put(before.x, before.y);
    // His health is gone before the push, but he enters the dying state one frame into it. The
    // fall must not stop the movement that has begun.
    victim.curHp = 0;
    EXPECT_TRUE(victim.execBitui(pusher));
    frame();
    victim.setCurrState(HeroState_Die);
    for (int i = 0; i < 30; i++) frame();
    // Shows that the push did move his place; otherwise the next check would pass for a figure
    // that never left.
    EXPECT_GT(std::abs(victim.fixPosition.x - before.x), 50);
    EXPECT_NEAR(figure.x, victim.fixPosition.x, 1);
}

// Jiangwei's normal attack goes on with slot 2, and the ghost of Hulao's slot 2 with the normal attack. The rules send a lantern
// right into its enemy, but a man carries it.
TEST_F(Shown, WhoGoesOnWithAnotherSkillStillComesCloseToHisEnemy) {
    for (int unit : {2101, 503, 19})
        for (int begun : {0, 2}) {
            Field field({{unit}}, {{1}});
            qoHero &hero = field.left(), &enemy = field.right();
            CombatField seen;
            // The skill he began with stays current while the loop asks for the places of other
            // slots, so the figure's distance must suit each pairing of the two.
            hero.curSkill = hero.skill(begun);
            for (int slot : {0, 1, 2}) {
                seen.move(hero, enemy.getBeattackPosition(hero, slot), 0);
                // Measured against the place before the enemy and not against hero.position, since
                // what counts is where the figure is seen.
                EXPECT_NEAR(seen.figure(hero).x, enemy.frontHeroPos().x, 50) << unit << "_" << slot;
            }
        }
}

// A friend's boss stands below the middle of his side.
TEST_F(Shown, AStrikeAtAWholeSideFindsWhoIsLeftOfIt) {
    constexpr int Zhugeliang = 2009, Flame = 20090011;
    const Point middle = getCombatHeroPos(ForceType::Right, 5), boss = getCombatHeroPos(ForceType::Right, 6);
    // The boss alone, struck at ground level and from 250 above, and then the boss with another
    // foe, when the blow belongs in the middle again.
    for (auto& [foes, height] : {std::pair{Team{{901, 6}}, 0.f}, {Team{{901, 6}}, 250.f}, {Team{{901, 6}, {1, 1}}, 250.f}}) {
        Field fight({{Zhugeliang}}, foes);
        CombatField seen;
        seen.load(1);
        seen.bombEffect(fight.left(), ForceType::Right, {middle.x, middle.y + height}, Flame);  // it may come from above
        auto flame = std::ranges::find_if(seen.scene->children(), [](auto& node) {
            auto* effect = dynamic_cast<Skeleton*>(node.get());
            return effect && effect->path.ends_with("zhugeliang_skill1_1");
        });
        ASSERT_NE(flame, seen.scene->children().end());
        // The height is taken off again, so a strike from above has to keep its 250 while its foot
        // moves to the boss. The comparison is exact.
        EXPECT_EQ((Point{(*flame)->x, (*flame)->y - height}), foes.size() == 1 ? boss : middle);
    }
}

// Great skills and weapons of the gods come at any moment. The rules stop the ghost of Hulao far before his victim.
TEST_F(Shown, WhoeverIsStruckWhileHeIsOutIsStruckWhereHeIsSeen) {
    constexpr int Dianwei = 1002, Ghost = 602, Flame = 20090011;
    Field fight({{Dianwei, 2}}, {{Ghost, 5}});
    qoHero &hero = fight.left(), &ghost = fight.right();
    CombatField seen;
    seen.load(1);
    // Gives the x at which an effect strikes, not where its node stands. The offset of its place
    // is mirrored with it: a node at 900 with stretchX -1 and a place at 40 strikes at 860. If the
    // effect is not found the result is 0.
    auto placeOf = [&](std::string_view effect) {
        for (auto& node : seen.scene->children())
            if (auto* shown = dynamic_cast<Skeleton*>(node.get()); shown && shown->path.ends_with(effect))
                return shown->x + shown->stretchX * shown->place("place").x;
        return 0.f;
    };
    ghost.position = hero.getBeattackPosition(ghost, 0);
    seen.move(ghost, ghost.position, 0);
    float there = seen.figure(ghost).x;
    // The figure has to stand more than 200 away from where the rules put him. If the two were
    // close, the checks below could not tell which of them the effects follow.
    ASSERT_LT(there, ghost.position.x - 200);

    for (auto [god, weapon] : {std::pair{1, "yuxi_2"}, {4, "hufu_2"}, {5, "taipingyaoshu_2"}}) {
        seen.legend(god, ForceType::Left, true);
        EXPECT_NEAR(placeOf(weapon), there, 1) << weapon;
    }
    // The strike is aimed at cell 5, his home, and still has to land where he is seen.
    seen.bombEffect(hero, ForceType::Right, getCombatHeroPos(ForceType::Right, 5), Flame);
    EXPECT_NEAR(placeOf("zhugeliang_skill1_1"), there, 1);
    // An attacker from the left also has to stop before the figure, and not run past it to the
    // place that the rules give.
    seen.move(hero, ghost.getBeattackPosition(hero, 1), 0);
    EXPECT_LT(seen.figure(hero).x, there) << "he strikes the air behind him";
}

// As one whose turn ends when his missile lands: the next attacker may stand before him by the time he is home.
TEST_F(Shown, WhoComesHomeStandsInHisCellWhoeverIsBeforeIt) {
    constexpr int Zhangfei = 2004, Shenliubei = 504;  // they stop equally far before each other
    Field field({{Zhangfei}}, {{Shenliubei}});
    qoHero &hero = field.left(), &enemy = field.right();
    // The enemy is put right before the hero's cell, where keeping a distance from him would push
    // the hero out of it.
    enemy.position = hero.getBeattackPosition(enemy, 0);
    CombatField seen;
    seen.move(hero, hero.fixPosition, 0);
    // Exact, because coming home must not be shifted at all.
    EXPECT_EQ(seen.figure(hero).x, hero.fixPosition.x);
}

// Jiangwei's second blow throws its target back that very moment.
TEST_F(Shown, ADragonCoilsAroundWhoIsThrownBackByIt) {
    Pair pair(2101, 1);
    stage.root->add(pair.field.root);
    const qoHero &hero = *pair.fight.allHeros[0], &enemy = *pair.fight.allHeros[1];
    Figure& thrown = pair.field.figure(enemy);
    pair.field.instantEffect(enemy, hero.skill(2)->skillRecord.targetEffectId, 0);
    // Searches the whole tree, as the dragon may hang at any depth below the field. It is a named
    // Function because it has to call itself.
    Function<Skeleton*(Node&)> dragonIn = [&](Node& node) -> Skeleton* {
        if (auto* effect = dynamic_cast<Skeleton*>(&node); effect && effect->path.ends_with("jiangwei_skill2_1")) return effect;
        for (auto& child : node.children())
            if (Skeleton* found = dragonIn(*child)) return found;
        return nullptr;
    };
    Skeleton* dragon = dragonIn(*pair.field.root);
    ASSERT_TRUE(dragon);
    // World coordinates, since a dragon that hangs on the figure keeps its own x while the figure
    // moves.
    float before = dragon->toWorld({0, 0}).x;
    thrown.put(thrown.x + 150, thrown.y);
    EXPECT_NEAR(dragon->toWorld({0, 0}).x, before + 150, 1);
}

TEST_F(Shown, AWallFallsWithTheGuardThatItStandsFor) {
    constexpr int Xusheng = 3017;
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = Xusheng, .hp = 9e6}}, {{.unit = 1, .hp = 9e6}}))));
    qoHero& hero = *battle().allHeros[0];
    // Counts the walls in a whole subtree. The comparison yields 0 or 1, so each matching node
    // adds one to those below it.
    Function<int(Node&)> wallsIn = [&](Node& node) {
        auto* effect = dynamic_cast<Skeleton*>(&node);
        int seen = effect && effect->path.ends_with("xusheng_skill1_1");
        for (auto& child : node.children()) seen += wallsIn(*child);
        return seen;
    };
    auto walls = [&] { return wallsIn(*stage.root); };
    hero.skill(1)->execSkill();
    for (int i = 0; i < 600 && !walls(); i++) frame();
    watch(0.5);
    ASSERT_EQ(walls(), 1);
    // Nothing but the buffs is taken away, so the wall has to notice by itself that the guard has
    // ended.
    battle().buffs.removeHeroAllBuff(hero);
    watch(0.6);
    EXPECT_EQ(walls(), 0);
}

TEST_F(Shown, AShakenFieldCoversTheScreen) {
    for (int id : {1, 6})
        for (float strength : {1.15f, 3.5f}) {
            auto scene = make<qoCombatScene>();
            ASSERT_TRUE(scene->load(id));
            stage.root->add(scene);
            // The ground is taken to be the scene's first child; it is what has to fill the
            // screen.
            Node& ground = *scene->children().front();
            scene->shake(strength);
            float moved = 0;
            for (int i = 0; i < 60; i++) {
                frame();
                moved = std::max(moved, std::abs(scene->y));
                Box seen = ground.bounds();
                // The scene's shift is added to the ground's bounds. In each frame the left and
                // lower edges may not come inside the screen, nor the right and upper ones, with
                // 0.01 allowed for rounding.
                EXPECT_LT(seen.x + scene->x, 0.01) << id;
                EXPECT_LT(seen.y + scene->y, 0.01) << id;
                EXPECT_GT(seen.x + seen.width + scene->x, Stage::Width - 0.01) << id;
                EXPECT_GT(seen.y + seen.height + scene->y, Stage::Height - 0.01) << id;
            }
            // A scene that does not move would cover the screen as well, so the shake has to be
            // real: more than 28 for a strength of 3.5.
            EXPECT_GT(moved, 8 * strength);
            scene->remove();
        }
}
