#include "rules/common/motions.h"
#include "rules/hero/qoAvatarTable.h"
#include <gtest/gtest.h>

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
