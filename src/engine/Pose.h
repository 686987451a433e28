// Plays the motions of a skeleton and tells where its bones are. It draws nothing.
//
//   Pose pose(SkeletonData::load("animation/hero/lvbu/lvbu"));
//   pose.play("phyattack");
//   pose.then("idle", true);
//   if (pose.advance(dt)) ...                       // a motion has just come to its end
//   pose["fxdummy_behit"].x
#pragma once
#include "SkeletonData.h"
#include <array>

class Pose {
public:
    struct Place {  // a bone's own point (px, py) is at (xx px + yx py + x, xy px + yy py + y)
        float xx = 1, xy = 0, yx = 0, yy = 1, x = 0, y = 0, alpha = 1;
    };
    explicit Pose(Ref<SkeletonData> data = nullptr) : mix(data ? data->mix : 0), data(std::move(data)) {}

    bool play(std::string_view motion, bool loop = false);  // now, from its start, unless it loops already; false when there is none
    bool then(std::string_view motion, bool loop = false);  // after those before; a loop gives way at the end of its round
    void stop();                                            // and stay as it is
    bool advance(float seconds);                            // true when a motion, or a round of a loop, has ended
    void seek(float seconds);                               // to that time of the motion that plays
    float speed = 1;                                        // of that motion; the next one starts at 1 again
    float mix;                                              // seconds in which the next motion takes over

    const SkeletonData::Motion* playing() const { return now.motion; }
    float spent() const { return time; }                   // of that motion
    bool complete() const { return now.motion && ended; }  // it has come to its end at least once
    const std::vector<Place>& places();                    // of all bones
    Place operator[](std::string_view bone);               // at (0, 0) when there is none
    Place placeOf(const SkeletonData::Piece& piece);       // of its picture's centre

    const Ref<SkeletonData> data;
private:
    struct Entry {
        const SkeletonData::Motion* motion = nullptr;
        bool loop = false;
    };
    using Values = std::array<float, SkeletonData::Channels>;
    void start(Entry entry);
    void refresh();

    Entry now;
    std::vector<Entry> queue;
    float time = 0, mixed = 0;  // in the motion; since it took over
    bool ended = false, stale = true;
    std::vector<Values> values, before;  // of each bone: now, and when the motion took over
    std::vector<Place> world;
};
