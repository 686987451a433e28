// Ten figures in the middle of their motions, a new moment of each every round.
#include "engine/Pose.h"
#include <benchmark/benchmark.h>

// Times how poses move on and place their pieces. figure() builds 14 bones with a piece each, and
// a motion with two tracks of five keys for every bone. tenFigures() plays it in ten copies of one
// pose, so a round is 140 places.
static Ref<SkeletonData> figure() {
    auto data = make<SkeletonData>();
    SkeletonData::Motion motion{"run", 1, {}};
    for (int bone = 0; bone < 14; bone++) {
        // Gives -1 for bones 0 and 1, 0 for 2 and 3, 5 for 13: always below the bone's own number.
        data->bones.push_back({"part", bone / 2 - 1, {1, 2, 3, 1, 1, 1}});
        data->pieces.push_back({bone, {}, 1, 1});
        for (auto channel : {SkeletonData::Angle, SkeletonData::Y})
            motion.tracks.push_back({bone, channel, {{0, 0}, {0.2f, 10}, {0.4f, -20}, {0.6f, 5}, {1, 0}}});
    }
    data->motions.push_back(std::move(motion));
    data->mix = 0.1f;
    return data;
}

static void tenFigures(benchmark::State& state) {
    std::vector<Pose> poses(10, Pose(figure()));
    for (auto& pose : poses) pose.play("run", true);
    for (auto _ : state)
        for (auto& pose : poses) {
            pose.advance(0.016f);
            for (auto& piece : pose.data->pieces) benchmark::DoNotOptimize(pose.placeOf(piece));
        }
}
BENCHMARK(tenFigures)->Unit(benchmark::kMicrosecond);
BENCHMARK_MAIN();
