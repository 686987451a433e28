// Motions as callers play them, on a skeleton read from text: an arm of 10 on a body that can turn.
#include "base/files.h"
#include "base/log.h"
#include "engine/Pose.h"
#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <gtest/gtest.h>
#include <unistd.h>

// A bone's place counts from its parent, so the hand rests at 5 + 0 + 10 = 15 across and 0 + 10 +
// 0 = 10 up. "idle" moves nothing and states its length; "wave" states none and takes 2 from its
// last keys.
static constexpr std::string_view body = R"({
    "bones": [{"name": "root", "x": 5}, {"name": "arm", "parent": "root", "y": 10, "alpha": 0.5}, {"name": "hand", "parent": "arm", "x": 10}],
    "motions": [
        {"name": "idle", "length": 1},
        {"name": "wave", "tracks": [{"bone": "arm", "channel": "angle", "keys": [[0, 0], [1, 90], [2, 90]]},
                                    {"bone": "root", "channel": "scaleX", "keys": [[0, 1], [2, -1]]},
                                    {"bone": "root", "channel": "alpha", "keys": [[0, 1], [2, 0]]}]}]})";

// A fault fails the test without ending it, and the data is handed on either way.
static Ref<SkeletonData> read(std::string_view json) {
    std::string fault;
    auto data = SkeletonData::read(json, fault);
    EXPECT_EQ(fault, "");
    return data;
}

static void expectAt(Pose& pose, float x, float y) {
    EXPECT_NEAR(pose["hand"].x, x, 1e-3);
    EXPECT_NEAR(pose["hand"].y, y, 1e-3);
}

TEST(Pose, BonesFollowTheirParents) {
    Pose pose(read(body));
    expectAt(pose, 15, 10);  // at rest
    ASSERT_TRUE(pose.play("wave"));
    pose.advance(1);  // the arm points up, the body is seen from the side
    // Half way the root's scaleX is 0, so the reach across is lost and the root's own 5 is left;
    // the hand stands 10 above the arm, which is 10 above the root. Alpha multiplies down the
    // chain: 0.5 * 0.5 * 1 = 0.25.
    expectAt(pose, 5, 20);
    EXPECT_NEAR(pose["hand"].alpha, 0.25, 1e-4);
    pose.seek(2);  // and mirrored
    EXPECT_NEAR(pose["hand"].xx, 0, 1e-4);
    EXPECT_NEAR(pose["hand"].yx, 1, 1e-4);
    EXPECT_EQ(pose["no such bone"].x, 0);
    EXPECT_EQ(pose.data->lengthOf("wave"), 2);  // of its last key
    EXPECT_EQ(pose.data->lengthOf("fly"), 0);
}

TEST(Pose, MotionsFollowEachOther) {
    Pose pose(read(body));
    EXPECT_FALSE(pose.complete());
    pose.play("wave");
    pose.then("idle", true);
    EXPECT_FALSE(pose.play("fly"));  // what it lacks changes nothing
    EXPECT_FALSE(pose.then("fly"));
    pose.speed = 2;
    // At double speed 0.9 s make 1.8 of the wave's 2, and 0.2 s more reach 2.2. The 0.2 too much
    // are 0.1 s of real time, which "idle" gets at speed 1, as the change of motion sets the speed
    // back.
    EXPECT_FALSE(pose.advance(0.9f));
    EXPECT_TRUE(pose.advance(0.2f));
    EXPECT_EQ(pose.playing()->name, "idle");
    EXPECT_EQ(pose.speed, 1);
    EXPECT_FALSE(pose.complete());
    EXPECT_FALSE(pose.advance(0.85f));  // the 0.1 s left over already went to the next one
    EXPECT_TRUE(pose.advance(0.1f));    // a round of the loop
    EXPECT_FALSE(pose.advance(0.9f));
    // Once a loop has had its first round it counts as complete, though the next round is still
    // under way.
    EXPECT_TRUE(pose.complete());

    pose.play("wave");
    EXPECT_TRUE(pose.advance(5));
    EXPECT_FALSE(pose.advance(5));  // it ends once, and holds its last moment
    EXPECT_TRUE(pose.complete());
    EXPECT_NEAR(pose["root"].xx, -1, 1e-4);
    pose.stop();
    EXPECT_FALSE(pose.complete());
    EXPECT_NEAR(pose["root"].xx, -1, 1e-4);
}

TEST(Pose, TheNextMotionTakesOverSmoothly) {
    auto data = read(body);
    data->mix = 0.2f;
    Pose pose(data);
    pose.play("wave");
    pose.advance(2);
    expectAt(pose, 5, 20);
    pose.play("idle", true);
    // The blend starts from what is shown, so nothing jumps at the change. Within the mix of 0.2 s
    // the arm turns from 90 back to 0; at half time it stands at 45, and the sine of that is
    // sqrt(0.5).
    expectAt(pose, 5, 20);
    pose.advance(0.1f);  // half way
    EXPECT_NEAR(pose["arm"].xy, std::sqrt(0.5), 1e-3);
    pose.advance(0.1f);
    expectAt(pose, 15, 10);
}

TEST(Pose, AFileThatCantBeUsedSaysWhy) {
    // Bone b does exist, but after a: a parent must stand before its children. Two keys at the
    // same time 1 are refused as well, so times have to rise from key to key.
    for (auto [json, why] :
         {std::pair{R"(nonsense)", "no bones"},
          {R"({"bones": [{"name": "a", "parent": "b"}, {"name": "b"}]})", "no bone above a is called b"},
          {R"({"bones": [{"name": "a"}], "motions": [{"name": "m", "tracks": [{"bone": "a", "channel": "colour", "keys": [[0, 1]]}]}]})",
           "m moves a colour"},
          {R"({"bones": [{"name": "a"}], "motions": [{"name": "m", "tracks": [{"bone": "a", "channel": "x", "keys": [[1, 1], [1, 2]]}]}]})",
           "m has keys out of order"}}) {
        std::string fault;
        EXPECT_FALSE(SkeletonData::read(json, fault));
        EXPECT_EQ(fault, why);
    }
}

TEST(Pose, ARealFileWinsAndABrokenOneIsDrawn) {
    namespace fs = std::filesystem;
    // The process id keeps test runs that go on side by side out of each other's folder.
    fs::path top = fs::temp_directory_path() / ("skeletons-" + std::to_string(::getpid())), folder = top / "effect/vorl/doudong";
    fs::create_directories(folder);
    setenv("GAME_RES", top.c_str(), 1);
    auto bones = [&](std::string_view json) {
        EXPECT_TRUE(writeFile((folder / "doudong.json").string(), json));
        // Skeletons are kept by path, so without this the second call would get the bones of the
        // first file.
        SkeletonData::forget();
        return SkeletonData::load("effect/vorl/doudong/doudong")->bones.size();
    };
    int errors = errorsLogged();
    EXPECT_EQ(bones(R"({"bones": [{"name": "a"}, {"name": "b"}, {"name": "c"}]})"), 3u);
    EXPECT_EQ(errorsLogged(), errors);
    // The broken file costs one logged error and gives two bones instead, fewer than the three of
    // the file before.
    EXPECT_EQ(bones("{"), 2u);
    EXPECT_EQ(errorsLogged(), errors + 1);
    unsetenv("GAME_RES");
    fs::remove_all(top);
    SkeletonData::forget();
}
