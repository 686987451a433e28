#include "rules/battle/qoEffectTable.h"
#include "rules/gods/qoGodTables.h"
#include "rules/hero/attributes.h"
#include "rules/hero/bonds.h"
#include "rules/hero/fashion.h"
#include "rules/hero/growth.h"
#include "rules/hero/qoAvatarTable.h"
#include "rules/hero/qoHeroSkillTable.h"
#include "rules/hero/qoHeroTable.h"
#include "rules/hero/souls.h"
#include <gtest/gtest.h>
#include <set>
#include <utility>

// Every hero that a table names is there with all that a battle and a window ask of him.
TEST(HeroTables, EveryHeroIsWhole) {
    int heroes = 0;
    for (auto& hero : qoHeroTable) {
        SCOPED_TRACE(hero.id);
        heroes += hero.heroBookShow;
        EXPECT_TRUE(qoAvatarTable.find(hero.avatarId));
        EXPECT_TRUE(
            hero.heroType >= 1 && hero.heroType <= 3 && hero.rarity >= 1 && hero.rarity <= 3 && hero.country >= 1 && hero.country <= 4);
        EXPECT_GT(hero.forceGrowth * hero.intelligenceGrowth * hero.tiliGrowth * hero.hpBase, 0);
        EXPECT_FALSE(hero.skillSequence.empty());
        for (int slot : hero.skillSequence) EXPECT_TRUE(hero.skillId.at(slot));
        for (int skill : hero.skillId)
            if (skill) EXPECT_TRUE(qoHeroSkillTable.find(skill)) << skill;
        for (int fashion : hero.fashionList) EXPECT_EQ(qoAvatarTable[fashion].templateId, fashion);
    }
    EXPECT_EQ(heroes, 102);
}

TEST(HeroTables, AnswerForStarsAndSlotsThatAreNotThere) {
    auto& hero = qoHeroTable[1001];
    EXPECT_EQ(hero.name, "曹操");
    EXPECT_EQ(qoHeroTable.getHeroStarRate(1001, 3), hero.starNeedFrag[0] + hero.starNeedFrag[1] + hero.starNeedFrag[2]);
    EXPECT_EQ(qoHeroTable.getHeroStarRate(1001, 0), 0);
    EXPECT_EQ(qoHeroTable.getHeroStarAttrGrow(1001, 9), hero.attrStar[7]);
    EXPECT_EQ(qoHeroTable.getHeroStarUpNeedFrag(1001, 9), 0);
    EXPECT_EQ(qoHeroTable.getHeroSkillId(1001, 1), 10010);
    EXPECT_EQ(qoHeroTable.getHeroSkillId(1001, 6), 0);
    EXPECT_EQ(qoHeroTable.getHeroType(77), -1);
    EXPECT_TRUE(qoHeroTable.getNeedShowList().count(1001));
    EXPECT_FALSE(qoHeroTable.getNeedShowList().count(1));  // a soldier
}

TEST(HeroTables, LendALookButNoVoice) {
    EXPECT_EQ(qoAvatarTable[504].hudOffset.y, 142);
    EXPECT_EQ(qoAvatarTable[504].focusOffset.y, 71);
    EXPECT_EQ(qoAvatarTable.getRecord(77)->templateId, 1011);
    EXPECT_EQ(qoAvatarTable.getAvatarSoundPath(77, ESoundType::E_DIE, EChannelType::qo), "");
    EXPECT_NE(qoAvatarTable.getAvatarSoundPath(4001, ESoundType::E_DIE, EChannelType::qo), "");
    EXPECT_EQ(qoAvatarTable.getAvatarSoundPath(4001, ESoundType::E_DIE, 12345), "");
    EXPECT_EQ(qoAvatarTable.getRecord(0), nullptr);
    auto ids = qoAvatarTable.getRandomHeadIds();
    EXPECT_EQ(std::set(ids.begin(), ids.end()).size(), ids.size());
    EXPECT_NE(ids, qoAvatarTable.getRandomHeadIds());
}

TEST(HeroTables, TellASkillAtALevel) {
    qoHeroSkillRecord skill;
    skill.skillBase = 100;
    skill.skillGrowth = 20;
    for (auto [level, value] : {std::pair(1, 120), {5, 200}, {6, 330}, {11, 640}}) EXPECT_EQ(skill.value(level), value) << level;
    skill.descBase = "打(更痛)人";
    skill.descLevel = "加[%d]点";
    auto label = qoHeroSkillTable.getSkillLabel(0, skill);
    EXPECT_EQ(label.base, "[color=0xFFFFFF]打[/color][color=0x61E23E](更痛)[/color][color=0xFFFFFF]人[/color]");
    EXPECT_EQ(label.now, "[color=0xFFFFFF]加[/color][color=0x61E23E][120][/color][color=0xFFFFFF]点[/color]");
    EXPECT_EQ(label.next, "");
    EXPECT_NE(qoHeroSkillTable.getSkillLabel(5, skill).next.find("[330]"), std::string::npos);
    skill.descBase = "打人";
    EXPECT_EQ(qoHeroSkillTable.getSkillLabel(1, skill).base, "打人");
}

TEST(HeroTables, SkillsNameEffectsThatExist) {
    for (auto& skill : qoHeroSkillTable)
        for (int effect : {skill.riseEffectId, skill.riseAttackEffectId, skill.flyEffectId, skill.hitEffectId, skill.targetEffectId})
            if (effect) EXPECT_TRUE(qoEffectTable.find(effect)) << skill.id << " " << effect;
    for (auto& god : qoGodBaseTable)
        for (int skill : god.skills) EXPECT_TRUE(qoGodSkillTable.find(skill)) << skill;
}

// The end of an effect's name says how it is drawn; 起手 stays with the caster.
TEST(HeroTables, WhatASkillThrowsIsDrawnFlying) {
    for (auto& skill : qoHeroSkillTable)
        if (skill.flyEffectId) EXPECT_FALSE(qoEffectTable[skill.flyEffectId].name.ends_with("起手")) << skill.name;
}

TEST(HeroGrowth, LevelsRiseAndStopAtTheCap) {
    auto after = [](int level, int held, int added, int cap) {
        auto p = qoHeroUpgradeTable.getLevelExpAfterAddExp(level, held, added, cap);
        return std::array{p.level, p.exp, p.need};
    };
    EXPECT_EQ(after(1, 5, 3, 110), (std::array{1, 8, 10}));
    EXPECT_EQ(after(1, 5, 5, 110), (std::array{2, 0, 10}));
    EXPECT_EQ(after(1, 5, 20, 110), (std::array{3, 5, 20}));
    EXPECT_EQ(after(1, 5, 20, 2), (std::array{2, 10, 10}));
    EXPECT_EQ(after(110, 0, 999, 110), (std::array{110, 4201300, 4201300}));
    EXPECT_EQ(after(9, 0, 0, 5)[0], 5);
    EXPECT_EQ(after(109, 0, 2000000000, 110)[0], 110);
}

TEST(HeroGrowth, QualitiesHaveTenStepsAColour) {
    for (auto [level, color, step] : {std::tuple(1, 4, 0), {20, 5, 9}, {41, 8, 0}, {0, 3, 0}, {51, 3, 0}}) {
        auto grade = qoHeroQualityTable.exchangeHeroQuality(level);
        EXPECT_TRUE(grade.color == color && grade.step == step) << level;
    }
    EXPECT_EQ(qoHeroQualityUpgradeTable.at(1001, 19).gold, 308000);
    EXPECT_EQ(qoHeroQualityUpgradeTable.find(1001, 51), nullptr);
    EXPECT_EQ(qoHeroQualityUpgradeTable.find(77, 1), nullptr);
    EXPECT_EQ(qoHeroAwakeUpgradeTable.at(1001, 8).item[1].count, 50);
}

TEST(HeroGrowth, PointsStagesAndKnowledge) {
    EXPECT_EQ(qoHeroSkillUpgradeTable.getHeroSkillNeedPoint(1001, 13, 16), 1 + 1 + 2);
    EXPECT_EQ(qoHeroSkillUpgradeTable.getHeroSkillNeedPoint(1001, 5, 5), 0);
    EXPECT_EQ(qoHeroSkillUpgradeTable.getHeroSkillLevelUpNeed(1001, 111), 999999);
    EXPECT_EQ(qoHeroSkillUpgradeTable.getMaxLevel(1001), 110);
    EXPECT_EQ(qoHeroSkillUpgradeTable.getMaxLevel(0), 99);
    EXPECT_EQ(qoHeroMainAttrUpgradeTable.getRecord(1, 0)->lvl, 1);
    EXPECT_EQ(qoHeroMainAttrUpgradeTable.getMaxlvlCurrLevel(1, 23), 24);
    EXPECT_EQ(qoHeroMainAttrUpgradeTable.getMaxlvlCurrLevel(1, 0), 1);
    EXPECT_EQ(qoHeroMainAttrUpgradeTable.getMaxlvlCurrLevel(1, 110), 100);
    EXPECT_EQ(qoHeroMainAttrUpgradeTable.getMaxlvlCurrLevel(77, 1), 100);
    EXPECT_EQ(qoHeroKnowledgeTable.getAttrById(1001, 0, 5), 100);
    EXPECT_EQ(qoHeroKnowledgeTable.getAttrById(1001, qoHeroKnowledgeTable.getMaxLvById(1001), 5), 0);
    EXPECT_EQ(qoHeroKnowledgeTable.getMaxExpById(77), 1);
    EXPECT_EQ(qoHeroKnowledgeTable.at(1001, 0).item[1].id, 2030805);
}

// Fighters of a kind should need some ten blows for each other, from the first level to the last.
TEST(HeroGrowth, PowerKeepsItsProportions) {
    for (int level : {1, 30, 70, 110})
        for (auto& hero : qoHeroTable) {
            auto power = attributesOf(hero, {.level = level, .quality = 1 + level * 49 / 110, .star = 1 + level / 16});
            bool magic = hero.attackType == 2;
            double attack = power[magic ? 7 : 5], blows = power[4] / (attack * 0.38);
            EXPECT_TRUE(blows > 8 && blows < 30) << hero.id << " at " << level << ": " << blows;
        }
}

TEST(HeroBonds, FatesOpenInOrderAndNameTheirHeroes) {
    auto fates = qoFateTable.getHeroFateRecord(1001, 7);
    ASSERT_GE(fates.size(), 3u);
    EXPECT_EQ(fates.back()->id, 1001);  // of one level the highest id first
    EXPECT_EQ(qoFateTable.getRecord(1005)->fateCondition, std::vector{1031037});
    EXPECT_EQ(qoFateTable.getFateName(1031037), "曹操");
    EXPECT_EQ(qoFateTable.getFateName(77), "无");
    EXPECT_EQ(qoHeroServantTable[1001].slots[1].attrType, 3);
    for (auto& hero : qoHeroTable)
        if (hero.heroBookShow) EXPECT_GE(qoFateTable.getHeroFateRecord(hero.id, 7).size(), 2u) << hero.id;
}

TEST(HeroBonds, EveryHeroHasHisPlaceInTheSoulHall) {
    std::set<int> seen;
    for (auto& hall : qoHeroSoulHallTable)
        for (int position = 1; position <= 5; position++)
            if (int hero = qoHeroSoulHallTable.getHeroID(hall.id, position))
                EXPECT_TRUE(qoHeroTable.find(hero) && seen.insert(hero).second) << hero;
    EXPECT_EQ(seen.size(), 102u);
    EXPECT_EQ(qoHeroSoulTable.getRecord(1)[1]->price.type, 2);
    EXPECT_EQ(qoHeroSoulTable.getAddition(qoHeroSoulTable[13], 5), 4500);
    EXPECT_EQ(qoHeroFragTable.getHunyunNum(3), 60);
    for (auto& series : qoHeroFationHallTable)
        for (int fashion : series.fationList) EXPECT_TRUE(qoFashionTable.find(fashion)) << fashion;
}
