// Drawn effects: windows and skills ask for them by path and play their motions by name.
#include "engine/Pose.h"
#include "engine/Stage.h"
#include "engine/stock.h"
#include "rules/battle/qoEffectTable.h"
#include "rules/common/Cells.h"
#include "rules/common/Table.h"
#include "rules/hero/qoHeroTable.h"
#include "stock/shows/effects.h"
#include "support/battle_fixture.h"
#include <cmath>
#include <gtest/gtest.h>
#include <set>

TEST(Show, HasTheMotionsThatWindowsPlay) {
    struct Asked {
        const char* path;
        std::vector<std::string> motions;
    };
    for (auto& [path, motions] :
         {Asked{"effect/vorl/peijingxiaoguo/peijingxiaoguo", {"animation_01", "animation_02"}},
          {"effect/vorl/beijingxiaoguo_l/beijingxiaoguo_l", {"animation1", "animation2", "animation3"}},
          {"effect/vorl/ui_chenggong/ui_chenggong",
           {"shengji", "tupo", "xiulian", "zhuzao", "jinjie", "qianghua", "cuilian", "fuling", "jieyin", "wukong", "ronglian", "chuangong",
            "jihuo", "xunlian", "hencheng", "shengxing"}},
          {"effect/vorl/zhanshi/zhanshi", {"newfunc_1", "newfunc_2"}},
          {"effect/vorl/ui_chouka/chouka_06_1/chouka_06_1", {"animation_05", "animation_06"}},
          {"effect/vorl/ui_chouka/chouka_06_2/chouka_06_2", {"animation_01", "animation_02"}},
          {"effect/vorl/ui_yanjing/ui_yanjing", {"animation_1", "animation_2"}},
          {"effect/vorl/xianshouzhi/xianshouzhi_all", {"zuo_640", "zuo_720", "you_640", "you_720"}},
          {"effect/vorl/ui_pingjia/pingjia1", {"bad", "good", "great", "perfect"}},
          {"effect/vorl/caopi_qizi/caopi_qizi", {"enter_hei", "enter_bai", "loop_hei", "loop_bai", "exit_hei", "exit_bai"}},
          {"effect/vorl/ui_zhujiemiantishi1/ui_zhujiemiantishi1", {"enter", "loop", "exit"}},
          {"effect/vorl/migong1/migong1",
           {"rukou_loop", "tiaozhanchukou_loop", "miwu", "migong_chufa1", "baoxiang_enter", "baoxiang_loop", "diaoxiang_loop_1"}},
          {"effect/vorl/ui_zhuling/ui_zhuling", {"xuanyuan", "shennong1", "chiyou"}},
          {"scene/chouka/chouka", {"animation", "animation2", "animation3", "animation4"}},
          {"effect/vorl/zhua/zhua", {"animation", "animation2", "animation3"}},
          {"effect/vorl/anniu/anniu", {"animation2", "animation3"}}}) {
        auto data = stock.skeleton(path);
        ASSERT_TRUE(data) << path;
        for (auto& motion : motions) EXPECT_GT(data->lengthOf(motion), 0) << path << " " << motion;
    }
    EXPECT_EQ(stock.skeleton("effect/vorl/ui_qte/qte1")->lengthOf("animation"), 1);  // taps are graded by it
}

TEST(Show, WhoeverIsShelteredInTheMineWarBearsAShield) {
    auto shield = stock.skeleton("effect/vorl/buff/dun_mianyi/dun_mianyi"),
         inBattle = stock.skeleton("effect/vorl/buff/dun_mianyiwuli/dun_mianyiwuli");
    ASSERT_TRUE(shield && inBattle);
    EXPECT_EQ(shield->bones.size(), inBattle->bones.size());  // else he would shine like a great hero
}

TEST(Show, WhatLiesOnTheGroundLiesBehindThePeople) {
    int lying = 0;
    for (auto& effect : qoEffectTable) {
        auto data = effect.xkbi.empty() ? nullptr : stock.skeleton(effect.xkbi);
        if (!data || !std::ranges::count(data->bones, "ground", &SkeletonData::Bone::name)) continue;
        lying++;
        EXPECT_TRUE(effect.heroBehide) << effect.name;
    }
    EXPECT_GT(lying, 0);
}

TEST(Show, PartsOfAWindowFlyToTheirPlaces) {
    Pose pose(stock.skeleton("effect/vorl/peijingxiaoguo/peijingxiaoguo"));
    for (auto bone : {"00", "01", "02", "03", "05", "06"}) {
        pose.play("animation_01");
        EXPECT_GT(std::hypot(pose[bone].x, pose[bone].y), 100) << bone;
        pose.advance(9);
        EXPECT_NEAR(std::hypot(pose[bone].x, pose[bone].y), 0, 0.01) << bone;
        pose.play("animation_02");
        pose.advance(9);
        EXPECT_GT(std::hypot(pose[bone].x, pose[bone].y), 100) << bone;
    }
}

namespace {
struct EffectPath {
    int id = 0;
    std::string name, sound, path;
};
}
static Table<EffectPath> paths("config/effect", [](Cells& c, EffectPath& e) { c >> e.id >> e.name >> e.sound >> e.path; });

TEST(Show, EverySkillIsSeen) {
    int index = 0;
    for (auto& effect : paths) {
        if (index++ % 15) continue;  // a sample: they come from a few rules
        auto data = stock.skeleton(effect.path);
        ASSERT_GT(data->lengthOf("animation"), 0) << effect.path;
        Pose pose(data);
        pose.play("animation");
        float seen = 0;
        for (float t = 0; t < data->lengthOf("animation"); t += 0.03f) {
            pose.seek(t);
            for (auto& piece : data->pieces) seen = std::max(seen, pose.placeOf(piece).alpha);
        }
        EXPECT_GT(seen, 0.5f) << effect.path;
    }
}

// Xusheng's wall covers his side for three rounds: it is to be seen in every moment of them.
TEST(Show, AWallStandsWhileItsMotionRepeats) {
    auto data = stock.skeleton(paths[30170011].path);
    Pose pose(data);
    pose.play("animation");
    for (float t = 0; t < data->lengthOf("animation"); t += 0.03f) {
        pose.seek(t);
        float seen = 0;
        for (auto& piece : data->pieces) seen = std::max(seen, pose.placeOf(piece).alpha);
        EXPECT_GT(seen, 0.5f) << t;
    }
}

// Whom it hits looks left in the drawing, so an arrow sets out left of him.
TEST(Show, AnArrowHitsFromTheFront) {
    for (int id : {10060031, 20060001, 40160021}) {
        auto data = stock.skeleton(paths[id].path);
        Pose pose(data);
        pose.play("animation");
        std::vector<float> way;
        for (float t = 0; t < data->lengthOf("animation"); t += 0.01f) {
            pose.seek(t);
            for (auto& piece : data->pieces)
                if (piece.picture == effectSketch("arrow") && pose.placeOf(piece).alpha > 0) way.push_back(pose.placeOf(piece).x);
        }
        ASSERT_FALSE(way.empty()) << id;
        EXPECT_LT(way.front(), way.back() - 50) << id;
    }
}

// A wave that he sends breaks where he looks, one that hits him comes from there.
TEST(Show, WavesBreakTheWayTheyGo) {
    auto widthOf = [](int id) {  // below 0: turned round
        auto data = stock.skeleton(paths[id].path);
        Pose pose(data);
        pose.play("animation");
        pose.seek(0.2f);
        for (auto& piece : data->pieces)
            if (piece.picture == effectSketch("water")) return pose.placeOf(piece).xx;
        return 0.f;
    };
    constexpr int gathering = 20020010, flying = 20020011, rolling = 30010041, hitting = 9010021;
    for (int leaving : {gathering, flying, rolling}) EXPECT_LT(widthOf(leaving), 0) << leaving;
    EXPECT_GT(widthOf(hitting), 0);
}

// His riders shoot, a sling throws stones, a dancer charms, a whip lashes, and a flood, a whirlwind and a light are seen on their way.
TEST(Show, WhatFliesIsWhatItsSkillSays) {
    for (auto [id, thing] :
         {std::pair(40130011, "arrow"),
          {21020001, "rock"},
          {20020011, "water"},
          {30030011, "whirl"},
          {140011, "heart"},
          {20080001, "burst_blue"},
          {60001, "javelin"},
          {20200011, "javelin"},
          {41010000, "slash"},
          {40190021, "yuxi"}}) {
        auto data = stock.skeleton(paths[id].path);
        auto piece = std::ranges::find(data->pieces, effectSketch(thing), &SkeletonData::Piece::picture);
        EXPECT_NE(piece, data->pieces.end()) << thing;
    }
}

// Night ghosts march beside their hero for three rounds, not before him.
TEST(Show, GhostsLeaveTheirHeroInSight) {
    auto data = stock.skeleton("effect/vorl/buff/xiandengsishi_skill1_1/xiandengsishi_skill1_1");
    Pose pose(data);
    pose.play("animation");
    for (auto& piece : data->pieces) EXPECT_GT(std::abs(pose.placeOf(piece).x), 40);
}

// A guard behind his ice strikes twice as hard, so nobody may take a friend's iron, petals or blood for it.
TEST(Show, ShieldsAreToldApart) {
    std::set<Texture*> seen;
    for (std::string look : {"judunbing_skill1_2", "daqiao_skill1_2", "dingfeng_skill2_2", "dongzhuo_sp_skill2_3"})
        seen.insert(stock.skeleton("effect/vorl/buff/" + look + "/" + look)->pieces.at(0).picture.get());
    EXPECT_EQ(seen.size(), 4u);
}

// Magic strikes blue, blades and claws don't.
TEST(Show, ABurstOfClawsIsNoMagic) {
    for (int id : {210011, 40210011}) {
        auto claws = stock.skeleton(paths[id].path);
        for (auto& piece : claws->pieces) EXPECT_NE(piece.picture, effectSketch("burst_blue")) << id;
    }
}

// A spell gathers over its enemies before it breaks; a blade or an arrow is seen when it strikes.
TEST(Show, NoStrokeHangsInTheAirBeforeItFalls) {
    for (int id : {210011, 10010013, 30010011})
        for (float t : {0.1f, 0.4f}) {
            Pose pose(stock.skeleton(paths[id].path));
            pose.play("animation");
            pose.seek(t);
            for (auto& piece : pose.data->pieces)
                if (piece.picture != effectSketch("shock")) EXPECT_EQ(pose.placeOf(piece).alpha, 0) << paths[id].name;
        }
}

// Who strikes as he falls, and who changes his clothes, does so 31 frames after his light has begun to gather.
TEST(Show, ALastStrikeBreaksLooseWhenItHits) {
    Pose pose(stock.skeleton(paths[4001].path));
    pose.play("animation");
    auto flash = std::ranges::find(pose.data->pieces, effectSketch("burst"), &SkeletonData::Piece::picture);
    ASSERT_NE(flash, pose.data->pieces.end());
    for (auto [frame, bright] : {std::pair(5, false), {20, false}, {31, true}}) {
        pose.seek(float(frame) / 30);
        EXPECT_EQ(pose.placeOf(*flash).alpha > 0.5f, bright) << frame;
    }
}

// No blade and no heart of a charm lies over those whom a hero heals or spurs on, nor healing leaves over those whom he strikes.
TEST(Show, HelpLooksLikeHelpAndHarmLikeHarm) {
    struct Struck : qoCombatView {
        std::set<int> friends, foes;
        void instantEffect(const qoHero& hero, int id, Time) override { (hero.forceType == ForceType::Left ? friends : foes).insert(id); }
        void bombEffect(const qoHero&, ForceType, Point at, int id) override {
            bool own = at.x < 740 && !paths[id].name.ends_with("横扫");  // that rolls on to the foes
            (own ? friends : foes).insert(id);
        }
    } struck;
    for (auto& hero : qoHeroTable)
        for (int slot = 0; slot <= 2; slot++) {
            Field field({{.unit = hero.id}, {.cell = 2}, {.cell = 4}}, {{.hp = 9e6}});
            for (int i : {0, 1, 2}) field.left(i).curHp /= 3;
            field.battle.view = &struck;
            if (field.left().skill(slot)) field.turn(0, slot);
        }
    EXPECT_GT(std::min(struck.friends.size(), struck.foes.size()), 40);
    auto expectNone = [](const std::set<int>& effects, std::initializer_list<const char*> signs) {
        for (auto& effect : paths) {
            if (!effects.contains(effect.id) || effect.name.ends_with("手")) continue;  // 起手, 出手: what he strikes with
            auto data = stock.skeleton(effect.path);
            for (auto& piece : data->pieces)
                for (auto sign : signs) EXPECT_NE(piece.picture, effectSketch(sign)) << effect.name << " " << sign;
        }
    };
    expectNone(struck.friends, {"slash", "thrust", "arrow", "claw", "sword", "burst_blue", "heart", "chain", "ghost", "ice", "blood"});
    expectNone(struck.foes, {"heal", "shield"});
}

// Besides its opening and the blows: the flames that run through a row, the cup that flies up over his own side.
TEST(Show, WhatASkillSendsOutIsSeen) {
    struct Own : qoCombatView {
        std::set<int> effects;
        void instantEffect(const qoHero& on, int id, Time) override {
            if (on.forceType == ForceType::Left) effects.insert(id);
        }
        void bombEffect(const qoHero&, ForceType side, Point, int id) override {
            if (side == ForceType::Left && paths.find(id)) effects.insert(id);
        }
    };
    constexpr int Zhouyu = 3008, Zuoci = 4003;
    for (auto [unit, slot] : {std::pair(Zhouyu, 0), {Zuoci, 1}}) {
        Own own;
        Field field({{.unit = unit, .skills = {1, 1, 0, 0, 0}}}, {{.hp = 9e6}});
        field.battle.view = &own;
        field.turn(0, slot);
        EXPECT_EQ(own.effects.size(), 2) << unit;
    }
}

// A blow that is placed on the caster's own side, of an area or a row, rolls from there towards his enemies.
TEST(Show, WhatSetsOutFromOnesOwnSideReachesForTheOther) {
    struct Own : qoCombatView {
        std::set<int> effects;
        void bombEffect(const qoHero& caster, ForceType side, Point at, int id) override {
            if (side == caster.forceType && at.x < Stage::Width / 2) effects.insert(id);
        }
        void instantEffect(const qoHero& on, int id, Time) override {
            if (on.forceType == ForceType::Left && paths[id].name.ends_with("横扫")) effects.insert(id);
        }
    } own;
    constexpr int Caocao = 1001, Lvmeng = 3005, AirPanda = 901, FirePanda = 902;  // the pandas send a wave, and then a storm
    for (auto [unit, slot] : {std::pair(Caocao, 4), {Lvmeng, 0}, {AirPanda, 2}, {FirePanda, 2}}) {
        Field field({{.unit = unit}}, {{.hp = 9e6}});
        field.battle.view = &own;
        if (field.left().energy.visible) field.left().energy.count = field.left().energy.maxCount;
        field.turn(0, slot);
    }
    EXPECT_EQ(own.effects.size(), 6);
    for (int id : own.effects) {
        Pose pose(stock.skeleton(paths[id].path));
        pose.play("animation");
        float farthest = 0;
        for (float t = 0; t < pose.data->lengthOf("animation"); t += 0.03f) {
            pose.seek(t);
            for (auto& piece : pose.data->pieces)
                if (pose.placeOf(piece).alpha > 0.5f) farthest = std::min(farthest, pose.placeOf(piece).x);
        }
        EXPECT_LT(farthest, -200) << paths[id].name;  // drawn as they look to the left
    }
}
