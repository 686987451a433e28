// People drawn by code, as the engine asks for them.
#include "base/log.h"
#include "engine/Pose.h"
#include "engine/stock.h"
#include "rules/common/motions.h"
#include "rules/hero/qoAvatarTable.h"
#include "stock/people/hero.h"
#include <gtest/gtest.h>

TEST(Figure, EverybodyKnowsHowToDress) {
    // Only the difference counts, since tests that ran before may have logged errors of their own.
    int before = errorsLogged();
    // The looks themselves are dropped here; what matters is that none of the bones makes lookOf
    // log an error.
    for (auto& avatar : qoAvatarTable) lookOf(avatar.bone);
    EXPECT_EQ(errorsLogged(), before);
    EXPECT_EQ(lookOf("2002").beard, Beard::Long);
    // A hero's number and the path of his portrait must lead to the same man.
    EXPECT_EQ(lookOf("image/icon/hero/2002.jpg").beard, Beard::Long);
    EXPECT_EQ(lookOf("10021").beard, lookOf("1002").beard);  // other clothes, the same man
    EXPECT_FALSE(lookOf("10021").cloth == lookOf("1002").cloth);
    for (auto [fashion, rider] : {std::pair{"20141", "2014"}, {"40131", "4013"}})  // both are known for their white horses
        EXPECT_TRUE(lookOf(fashion).coat == lookOf(rider).coat) << fashion;
}

TEST(Figure, AFashionIsKnownByItsHatInPicturesAndOnTheField) {
    for (auto& avatar : qoAvatarTable) {
        if (avatar.templateId < 10010) continue;  // everyday clothes, and the lord's
        // Dropping the last digit leads from the fashion to its hero: 10021 / 10 is 1002. The hat
        // must differ from his everyday one.
        EXPECT_NE(lookOf(avatar.headIcon).hat, lookOf(std::to_string(avatar.templateId / 10)).hat) << avatar.name;
        EXPECT_EQ(lookOf(avatar.bone).hat, lookOf(avatar.headIcon).hat) << avatar.name;
    }
}

TEST(Figure, BarsOfHealthHangRightOverTheHeads) {
    for (auto& avatar : qoAvatarTable) {
        Pose pose(stock.skeleton(avatar.bone));
        pose.play("idle");
        // The distance from the head joint to the bar, taken at the start of the idle motion.
        double above = avatar.hudOffset.y - pose["head"].y;  // the neck
        EXPECT_TRUE(above > 70 && above < 120) << avatar.name << " " << above;
    }
}

TEST(Figure, HasAllJointsAndMotionsOfItsUnit) {
    for (int unit : {1002, 2014, 3016, 15, 20, 902}) {  // on foot, mounted, with motions of his own, with a machine, an elephant, a beast
        auto body = stock.skeleton(qoAvatarTable[unit].bone);
        ASSERT_TRUE(body);
        // Motions are measured in seconds and beats in frames, 30 to the second, so 45 frames must
        // last 1.5 seconds.
        for (auto& beat : beatsOf(unit)) EXPECT_NEAR(body->lengthOf(beat.motion), beat.frames / 30.0, 1e-4) << unit << beat.motion;
        // A negative index would mean that the skeleton has no such bone.
        for (auto bone : {"root", "fxdummy_behit", "bone1", "bone19", "bone40"}) EXPECT_GE(body->boneOf(bone), 0) << bone;
    }
}

TEST(Figure, BlowsLandInTheirFrames) {
    for (auto [unit, motion] :
         {std::pair{2002, "phyattack"}, {1007, "skill1"}, {2004, "phyattack"}, {4001, "skill2"}, {2102, "skill1_2"}}) {
        Pose pose(stock.skeleton(qoAvatarTable[unit].bone));
        pose.play(motion);
        // Moves the shared pose to a frame and reads where the weapon is; a smaller x is nearer to
        // the enemies.
        auto reach = [&](double frame) {  // enemies are to the left
            pose.seek(float(frame / 30));
            return pose["weapon"].x;
        };
        // The first strike decides if there are several; the motion needs at least one, as front()
        // of an empty list is undefined.
        int hit = beatOf(unit, motion)->strikes.front();
        EXPECT_LT(reach(hit), reach(0) - 20) << unit;
        // Four frames before the blow the weapon must still be more than 20 short of it, so that
        // it doesn't arrive early and wait.
        EXPECT_GT(reach(hit - 4), reach(hit) + 20) << unit << " is early";
        // At the end the weapon is back where it began, so the next motion starts without a jump.
        EXPECT_NEAR(reach(beatOf(unit, motion)->frames), reach(0), 1);
    }
}
