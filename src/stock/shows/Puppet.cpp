/*
 * Builds a SkeletonData step by step: bones and pictures are appended, and the indices returned
 * are what the later acts take. Acts append tracks to the motion begun last, so a call of motion
 * has to come before them. The richer acts work out keys and hand them to move.
 */
#include "Puppet.h"
#include <algorithm>
#include <cmath>
#include <numbers>

int Puppet::bone(std::string name, float x, float y, int on) {
    // The first bone gets -1, no parent. The constructor makes it, so an on of 0 means that root.
    SkeletonData::Bone bone{std::move(name), data->bones.empty() ? -1 : on};
    bone.rest[SkeletonData::X] = x;
    bone.rest[SkeletonData::Y] = y;
    data->bones.push_back(std::move(bone));
    return int(data->bones.size()) - 1;
}

int Puppet::hang(Ref<Texture> picture, float x, float y, float width, int on) {
    int at = bone("p" + std::to_string(data->pieces.size()), x, y, on);
    data->bones[at].rest[SkeletonData::Alpha] = 0;
    // The scale brings the picture to the wanted width: one of 440 pixels hung at 220 gets 0.5.
    data->pieces.push_back({at, picture, 0, 0, 0, width / picture->width()});
    return at;
}

Puppet& Puppet::motion(std::string name, float length) {
    data->motions.push_back({std::move(name), length, {}});
    return *this;
}

Puppet& Puppet::move(int bone, SkeletonData::Channel channel, std::vector<Key> keys) {
    now().tracks.push_back({bone, channel, std::move(keys)});
    return *this;
}

Puppet& Puppet::fade(int bone, float from, float to, float in, float out, float alpha) {
    if (to < 0) to = now().length;
    std::vector<Key> keys{{from, in > 0 ? 0 : alpha}};
    if (in > 0) keys.push_back({from + in, alpha});
    // From here a key is added only if it is later than the last, so times rise. With the
    // defaults, 0 to 1.4 gives keys at 0, 0.12, 1.15 and 1.4.
    if (to - out > keys.back().time) keys.push_back({to - out, alpha});
    if (to > keys.back().time) keys.push_back({to, out > 0 ? 0 : alpha});
    return move(bone, SkeletonData::Alpha, std::move(keys));
}

Puppet& Puppet::steady(int bone, float alpha) { return move(bone, SkeletonData::Alpha, {{0, alpha}}); }

Puppet& Puppet::size(int bone, std::vector<Key> keys) {
    return move(bone, SkeletonData::ScaleX, keys).move(bone, SkeletonData::ScaleY, keys);
}

Puppet& Puppet::spin(int bone, float degrees) { return move(bone, SkeletonData::Angle, {{0, 0}, {now().length, degrees}}); }

Puppet& Puppet::sway(int bone, SkeletonData::Channel channel, float reach, int times, float phase) {
    std::vector<Key> keys;
    // Scales swing around 1, the rest around 0. Whole swings end where they began; times divides
    // below, so it must not be 0.
    bool scale = channel >= SkeletonData::ScaleX;
    for (int i = 0; i <= times * 8; i++)
        keys.push_back({now().length * float(i) / float(times * 8),
                        (scale ? 1 : 0) + reach * std::sin((float(i) / 8 + phase) * 2 * std::numbers::pi_v<float>)});
    return move(bone, channel, std::move(keys));
}

Puppet& Puppet::pulse(int bone, float low, float high, int times) {
    std::vector<Key> keys;
    for (int i = 0; i <= times * 2; i++) keys.push_back({now().length * float(i) / float(times * 2), i % 2 ? high : low});
    return move(bone, SkeletonData::Alpha, std::move(keys));
}
