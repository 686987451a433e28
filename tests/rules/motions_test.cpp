#include "rules/battle/qoEffectTable.h"
#include "rules/common/motions.h"
#include "rules/hero/qoAvatarTable.h"
#include "rules/hero/qoHeroTable.h"
#include "support/battle_fixture.h"

#include <cmath>

TEST(Motions, WhoIsMeant) {
    for (auto [text, unit] :
         {std::pair{"animation/hero/character_dianwei/character_dianwei", 1002},
          {"animation/hero/character_dianwei_1/character_dianwei_1.json", 1002},
          {"animation/hero/character_zhaoyunsp/character_zhaoyunsp", 2103},
          {"animation/hero/character_lvbu_2/character_lvbu_2", 40012},
          {"animation/hero/character_lvbu_1/character_lvbu_1", 4001},
          {"image/icon/hero/10021.jpg", 1002},
          {"41011", 4101},
          {"10001", 10001},
          {"qoGongSunZan_0", 4013},
          {"zhaoyun_sp_skill3_2", 2103},
          {"xiongmaoguai_1", 902},
          {"nobody", 0},
          {"", 0}})
        EXPECT_EQ(unitOf(text), unit) << text;
    for (auto& avatar : qoAvatarTable) {  // every hero that the tables know moves in his own way
        int unit = unitOf(avatar.bone);
        EXPECT_EQ(unit, avatar.parentAvatarId) << avatar.name;
        EXPECT_EQ(unitOf(wordOf(unit)), unit) << avatar.name;
    }
}

TEST(Motions, EveryHitHasTimeToLand) {
    EXPECT_NEAR(getAnimDuration(1001, "idle"), 1, 1e-9);
    EXPECT_NEAR(getAnimDuration(1001, "phyattack"), 28 / 30.0, 1e-9);
    EXPECT_EQ(beatOf(1002, "skill1")->strikes, (std::vector{37, 47, 62}));
    EXPECT_EQ(getAnimDuration(1002, "skill4_2"), 0);
    EXPECT_NEAR(getAnimDuration(3016, "skill4_2"), 1.2, 1e-9);
    EXPECT_GT(getAnimDuration(77777, "phyattack"), 0);  // a stranger fights like anybody
    for (auto& avatar : qoAvatarTable)
        for (auto& beat : beatsOf(avatar.parentAvatarId)) {
            EXPECT_GT(beat.frames, 0) << avatar.name << beat.motion;
            if (!beat.strikes.empty()) EXPECT_GE(beat.frames - beat.strikes.back(), 12) << avatar.name << beat.motion;
        }
}

// Of one hero: blows without a gesture of his, and those that come long after their picture.
struct Watcher : qoCombatView {
    const qoHero* hero = nullptr;
    std::string motion, amiss;
    double from = 0, speed = 1;
    Time began = 0, strikes = 0;  // strikes: when the effect on his targets does

    double since(Time when) const { return double(hero->battle.now - when) * hero->battle.speed / 100 / Second; }
    void animate(const qoHero& who, std::string_view what, bool loop, Time start, double pace) override {
        if (&who != hero) return;
        motion = loop ? "" : what;
        from = double(start) / 1_f;
        speed = pace;
        began = who.battle.now;
    }
    void show(int id, Time delay) {
        if (!id || !hero || !hero->curSkill || id != hero->curSkill->skillRecord.targetEffectId || strikes) return;
        double blow = std::max(qoEffectTable[id].durationTime - 1.5, 0.0);  // see stock/shows/skills.cpp
        strikes = hero->battle.now + Time((blow * Second + delay) * 100 / hero->battle.speed);
    }
    void instantEffect(const qoHero& on, int id, Time delay) override {
        if (hero && on.forceType != hero->forceType) show(id, delay);
    }
    void bombEffect(const qoHero&, ForceType, Point, int id) override { show(id, 0); }
    void behit(const qoHero& target, int) override {
        if (!hero || target.forceType == hero->forceType || motion.empty() || hero->battle.effects.flying()) return;
        double frame = from + speed * since(began) * 30;
        const Beat* beat = beatOf(hero->avatar, motion);
        bool seen = beat && std::ranges::any_of(beat->strikes, [=](int strike) { return std::abs(frame - strike) <= 5; });
        if (!seen) amiss += " " + motion + " hits in frame " + std::to_string(int(frame));
        if (strikes > 0 && std::abs(since(strikes)) > 0.45)
            amiss += " " + motion + " is seen " + std::to_string(since(strikes)) + " s before";
        strikes = -1;  // only the first blow counts
    }
};

TEST(Motions, StrikeWhenTheirHeroesHit) {
    for (auto& row : qoHeroTable)
        for (int slot = 0; slot <= 2; slot++) {
            Field field({{.unit = row.id}, {.unit = 2024, .cell = 2}}, {{1}, {1, 2}, {1, 4}});
            if (!field.left().skill(slot)) continue;
            Watcher watcher;
            field.battle.view = &watcher;
            watcher.hero = &field.left();
            field.turn(0, slot);
            EXPECT_EQ(watcher.amiss, "") << row.name << " " << row.id << "_" << slot;
            watcher.hero = nullptr;
        }
}

TEST(Motions, TheWaveOfSunquansAnswerComesWithItsBlow) {
    constexpr int Sunquan = 3001;
    Field field({{.unit = Sunquan}}, {{1}});
    qoHero& hero = field.left();
    Watcher watcher;
    field.battle.view = &watcher;
    watcher.hero = &hero;
    hero.curSkill = hero.skill(4);
    hero.curSkill->playFor(*hero.curSkill);
    field.settle();
    EXPECT_EQ(watcher.amiss, "");
    watcher.hero = nullptr;
}

// After the first normal attack, which is another skill, and with sparks that the big one spends.
TEST(Motions, TheFiresOfTheFireSpiritComeWithTheirBlows) {
    constexpr int ZhouyuSP = 3102;
    for (int slot : {0, 1}) {
        Field field({{.unit = ZhouyuSP}}, {{1}});
        field.turn(0, 0);
        field.left().energy.addCount();
        Watcher watcher;
        field.battle.view = &watcher;
        watcher.hero = &field.left();
        field.turn(0, slot);
        EXPECT_EQ(watcher.amiss, "") << slot;
        watcher.hero = nullptr;
    }
}
