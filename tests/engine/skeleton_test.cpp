/*
 * Plays skeletons on nodes, with one made in code instead of those from the stock. The fixture
 * puts box() in as the source of skeletons and empties the store before and after, so that neither
 * side meets the other's data. One test follows a motion through the node's speed, mirroring and
 * place to the pixel; the other asks a window's figure what it plays when a motion or a whole
 * skeleton is missing.
 */
#include "client/ui/qoUIAnimation.h"
#include "engine/Screen.h"
#include "engine/Skeleton.h"
#include "engine/Stage.h"
#include "engine/stock.h"
#include <gtest/gtest.h>

// A red box of 20 x 10 that "walk" takes 100 to the right within a second.
static Ref<SkeletonData> box(std::string_view path) {
    if (path == "none") return {};
    auto data = make<SkeletonData>();
    data->bones = {{"root"}, {"hand", 0, {10, 0, 0, 1, 1, 1}}};
    Picture red(20, 10);
    for (int y = 0; y < 10; y++) std::fill_n(red.row(y), 20, 0xFFFF0000);
    data->pieces.push_back({0, Texture::of(red)});
    data->motions = {{"idle", 1, {}}, {"walk", 1, {{0, SkeletonData::X, {{0, 0}, {1, 100}}}}}};
    return data;
}

struct Boxes {  // stand in for every skeleton
    Boxes() {
        SkeletonData::forget();
        stock.skeleton = box;
    }
    ~Boxes() {
        stock.skeleton = before;
        SkeletonData::forget();
    }
    // Set before the constructor's body runs, though it is declared last, so it holds the source
    // from before the change.
    decltype(stock.skeleton) before = stock.skeleton;
};

struct SkeletonTest : testing::Test {
    Boxes boxes;  // outlives the stage: a skeleton that a node still holds isn't forgotten, and later tests would get a box for a hero
    Stage stage;
};

TEST_F(SkeletonTest, PlaysInItsNodesTimeAndPlace) {
    auto walker = make<Skeleton>("box");
    stage.root->add(walker);
    walker->put(300, 200);
    walker->stretchX = -1;
    walker->speed = 0.5f;
    std::string told;
    // A raw pointer, as a Ref in the node's own callback would keep the node alive for good.
    walker->ended = [&, raw = walker.get()] { told += raw->playing(); };
    ASSERT_TRUE(walker->play("walk"));
    EXPECT_FALSE(walker->play("fly"));
    walker->then("idle", true);
    stage.update(1);
    // One second at half speed is half of "walk": the root is at 50 and the hand at 60. Mirrored
    // about 300 that is 240, and the box around the root is seen at 250.
    EXPECT_FLOAT_EQ(walker->bone("hand").x, 60);
    EXPECT_FLOAT_EQ(walker->toWorld(walker->bone("hand")).x, 240);
    Screen screen({.hidden = true});
    Picture seen = screen.shot(stage);
    EXPECT_EQ(seen.row(720 - 200)[250], 0xFFFF0000);
    EXPECT_EQ(seen.row(720 - 200)[300], 0xFF000000);
    EXPECT_EQ(told, "");
    stage.update(1.1f);
    // The callback comes when the next motion has already taken over, so it names "idle" and not
    // "walk".
    EXPECT_EQ(told, "idle");
    EXPECT_EQ(walker->bone("hand").x, 10);
}

TEST_F(SkeletonTest, AWindowsFigureFallsBackOnIdle) {
    auto figure = make<qoUIAnimation>();
    EXPECT_TRUE(figure->refreshBone("box"));
    // "fly" is lacking, so "idle" plays in its place, and "walk" still follows after its 1 s.
    figure->playAnimationOnce("fly", "walk");
    EXPECT_EQ(figure->playing(), "idle");
    EXPECT_FALSE(figure->refreshBone("box"));  // it plays on
    EXPECT_EQ(figure->playing(), "idle");
    figure->tick(1.5f);
    EXPECT_EQ(figure->playing(), "walk");
    EXPECT_TRUE(figure->refreshBone("none"));  // an empty one
    EXPECT_FALSE(figure->play("idle"));
    EXPECT_FALSE(figure->complete());
    // The same avatar id answers true again, while a hero's id does so only the first time.
    for (bool again : {true, true}) EXPECT_EQ(figure->refreshAvatarId(40012), again);
    EXPECT_TRUE(figure->refreshHeroTemplateId(1001));
    EXPECT_FALSE(figure->refreshHeroTemplateId(1001));
}
