/*
 * Holds the tables of heroes, avatars, skills, effects and gods against one another: ids in one
 * record must be found in the table they point to. The other tests pin what the lookups answer for
 * stars, slots and ids outside the tables, and how a skill made by hand is worded. The tables are
 * read as globals, so no test here needs a fixture.
 */
#include "battle/tables/qoEffectTable.h"
#include "god/qoGodTables.h"
#include "hero/qoAvatarTable.h"
#include "hero/qoHeroSkillTable.h"
#include "hero/qoHeroTable.h"
#include <gtest/gtest.h>
#include <set>

// Every hero that a table names is there with all that a battle and a window ask of him.
TEST(HeroTables, EveryHeroIsWhole) {
    int heroes = 0;
    for (auto& hero : qoHeroTable) {
        SCOPED_TRACE(hero.id);
        heroes += hero.heroBookShow;
        EXPECT_TRUE(qoAvatarTable.find(hero.avatarId));
        EXPECT_TRUE(hero.heroType >= 1 && hero.heroType <= 3 && hero.rarity >= 1 && hero.rarity <= 3 && hero.country >= 1 && hero.country <= 4);
        // A 0 in one of the four makes the whole product 0, so one comparison finds a value that
        // was left out.
        EXPECT_GT(hero.forceGrowth * hero.intelligenceGrowth * hero.tiliGrowth * hero.hpBase, 0);
        EXPECT_FALSE(hero.skillSequence.empty());
        // skillSequence holds indexes into skillId, not ids. A slot that it names may not hold 0,
        // while the loop below lets other slots be empty.
        for (int slot : hero.skillSequence) EXPECT_TRUE(hero.skillId.at(slot));
        for (int skill : hero.skillId)
            if (skill) EXPECT_TRUE(qoHeroSkillTable.find(skill)) << skill;
        // An id without a record may be answered with another's, as 77 is below with 1011, so the
        // templateId is compared.
        for (int fashion : hero.fashionList) EXPECT_EQ(qoAvatarTable[fashion].templateId, fashion);
    }
    EXPECT_EQ(heroes, 102);
}

TEST(HeroTables, AnswerForStarsAndSlotsThatAreNotThere) {
    auto& hero = qoHeroTable[1001];
    EXPECT_EQ(hero.name, "曹操");
    EXPECT_EQ(qoHeroTable.getHeroStarRate(1001, 3), hero.starNeedFrag[0] + hero.starNeedFrag[1] + hero.starNeedFrag[2]);
    EXPECT_EQ(qoHeroTable.getHeroStarRate(1001, 0), 0);
    // Star 9 lies past the end: the growth stays at attrStar[7], but no fragments are asked for.
    EXPECT_EQ(qoHeroTable.getHeroStarAttrGrow(1001, 9), hero.attrStar[7]);
    EXPECT_EQ(qoHeroTable.getHeroStarUpNeedFrag(1001, 9), 0);
    EXPECT_EQ(qoHeroTable.getHeroSkillId(1001, 1), 10010);
    EXPECT_EQ(qoHeroTable.getHeroSkillId(1001, 6), 0);
    EXPECT_EQ(qoHeroTable.getHeroType(77), -1);
    EXPECT_TRUE(qoHeroTable.getNeedShowList().count(1001));
    EXPECT_FALSE(qoHeroTable.getNeedShowList().count(1));           // a soldier
}

TEST(HeroTables, LendALookButNoVoice) {
    EXPECT_EQ(qoAvatarTable[504].hudOffset.y, 142);
    EXPECT_EQ(qoAvatarTable[504].focusOffset.y, 71);
    EXPECT_EQ(qoAvatarTable.getRecord(77)->templateId, 1011);
    EXPECT_EQ(qoAvatarTable.getAvatarSoundPath(77, ESoundType::E_DIE), "");
    EXPECT_NE(qoAvatarTable.getAvatarSoundPath(4001, ESoundType::E_DIE), "");
    EXPECT_EQ(qoAvatarTable.getRecord(0), nullptr);
    auto ids = qoAvatarTable.getRandomHeadIds();
    EXPECT_EQ(std::set(ids.begin(), ids.end()).size(), ids.size());
    EXPECT_NE(ids, qoAvatarTable.getRandomHeadIds());
}

TEST(HeroTables, TellASkillAtALevel) {
    qoHeroSkillRecord skill;
    skill.skillBase = 100, skill.skillGrowth = 20;
    // Fits base plus growth times level, then times 1.5 at level 6 and 2 at level 11: (100 + 6 *
    // 20) * 1.5 = 330.
    for (auto [level, value] : {std::pair(1, 120), {5, 200}, {6, 330}, {11, 640}}) EXPECT_EQ(skill.value(level), value) << level;
    skill.descBase = "打(更痛)人", skill.descLevel = "加[%d]点";
    auto label = qoHeroSkillTable.getSkillLabel(0, skill);
    EXPECT_EQ(label.base, "[color=0xFFFFFF]打[/color][color=0x61E23E](更痛)[/color][color=0xFFFFFF]人[/color]");
    // Level 0 is told with the 120 of level 1; level 5 announces the 330 of level 6.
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
