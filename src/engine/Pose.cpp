/*
 * Plays motions on a skeleton and works out where each bone lies. play() and then() choose the
 * motions, advance() moves the clock and goes on to the next in the queue. Both clock and start
 * only mark the pose as stale; refresh() works it out when it is asked for, from rest values,
 * tracks, the blend from the earlier pose and last the parents.
 */
#include "Pose.h"
#include <algorithm>
#include <cmath>
#include <numbers>

using Key = SkeletonData::Key;

// The slope with which a curve passes a key: flat where the values turn back, so that it never swings beyond them.
static float slope(float before, float after) { return before * after <= 0 ? 0 : 2 * before * after / (before + after); }

// Keys must be sorted by time. Before the first and after the last the value stands still.
static float valueAt(const std::vector<Key>& keys, float time) {
    if (keys.empty()) return 0;
    if (time <= keys.front().time) return keys.front().value;
    if (time >= keys.back().time) return keys.back().value;
    size_t last = keys.size() - 1,
           i = std::lower_bound(keys.begin() + 1, keys.end(), time, [](const Key&key, float t) { return key.time < t; }) - keys.begin();
    // The floor keeps two keys at one time from dividing by 0.
    auto rise = [&](size_t k) { return (keys[k].value - keys[k - 1].value) / std::max(keys[k].time - keys[k - 1].time, 1e-6f); };
    const Key &a = keys[i - 1], &b = keys[i];
    float span = b.time - a.time, t = (time - a.time) / span, middle = rise(i);
    if (last == 1 || middle == 0) return a.value + (b.value - a.value) * t;
    bool round = keys.front().value == keys.back().value;  // it can go round without a jerk
    // The first key has no section before it. If the first and last values agree, the last section
    // stands in, so that a loop passes its seam smoothly.
    float in = i > 1 ? slope(rise(i - 1), middle) : round ? slope(rise(last), middle) : 0;
    float out = i < last ? slope(middle, rise(i + 1)) : round ? slope(middle, rise(1)) : 0;
    float left = 1 - t;
    // A cubic through both keys with these slopes. From 0 to 10 with flat ends, a quarter of the
    // way gives 1.56 where a straight line has 2.5.
    return left * left * ((1 + 2 * t) * a.value + t * span * in) + t * t * ((3 - 2 * t) * b.value - left * span * out);
}

// Applies c first, then p: a child's place seen through its parent's. Alpha multiplies down as
// well.
static Pose::Place within(const Pose::Place& p, const Pose::Place& c) {
    return {p.xx * c.xx + p.yx * c.xy,     p.xy * c.xx + p.yy * c.xy,     p.xx * c.yx + p.yx * c.yy, p.xy * c.yx + p.yy * c.yy,
            p.xx * c.x + p.yx * c.y + p.x, p.xy * c.x + p.yy * c.y + p.y, p.alpha * c.alpha};
}

static Pose::Place placed(float x, float y, float angle, float scaleX, float scaleY, float alpha) {
    float turn = angle * (std::numbers::pi_v<float> / 180), cos = std::cos(turn), sin = std::sin(turn);
    return {cos * scaleX, sin * scaleX, -sin * scaleY, cos * scaleY, x, y, alpha};
}

bool Pose::play(std::string_view name, bool loop) {
    auto* motion = data ? data->find(name) : nullptr;
    if (!motion) return false;
    // Asking again for the loop that is running doesn't start it anew, so this may be called every
    // frame.
    if (loop && now.loop && now.motion == motion && queue.empty()) return true;
    queue.clear();
    start({motion, loop});
    return true;
}

bool Pose::then(std::string_view name, bool loop) {
    if (!now.motion) return play(name, loop);
    auto* motion = data->find(name);
    if (motion) queue.push_back({motion, loop});
    return motion;
}

void Pose::stop() {
    // Brings the values up to date while the motion is still known; without one, refresh() leaves
    // them as they are.
    refresh();
    now = {};
    queue.clear();
}

void Pose::start(Entry entry) {
    // Before the first refresh() there is no pose to blend from, and the motion starts at once.
    if (!values.empty() && mix > 0) {  // from where it is, whatever it did
        refresh();
        before = values;
    }
    now = entry;
    time = mixed = 0;
    // Goes back to 1 with every motion, so a speed has to be set after play().
    speed = 1;
    ended = false;
    stale = true;
}

bool Pose::advance(float seconds) {
    if (!now.motion || seconds <= 0) return false;
    // The blend runs in real seconds, whatever the speed.
    mixed += seconds;
    time += seconds * speed;
    stale = true;
    float length = now.motion->length;
    // A motion that ended with nothing to follow reports its end only once.
    if (time < length || (ended && !now.loop && queue.empty())) return false;
    // The time left over goes to the next motion, which runs at speed 1: 0.2 too far at speed 2 is
    // 0.1 seconds.
    float over = time - length, passed = over / std::max(speed, 0.001f);
    ended = true;
    if (!queue.empty()) {
        Entry entry = queue.front();
        queue.erase(queue.begin());
        start(entry);
        advance(passed);
    } else if (now.loop) {
        // At a length of 2, a time of 2.2 goes on at 0.2.
        time = length > 0 ? std::fmod(over, length) : 0;
    }
    return true;
}

void Pose::seek(float seconds) {
    time = std::max(seconds, 0.f);
    stale = true;
}

void Pose::refresh() {
    if (!stale || !data) return;
    stale = false;
    size_t count = data->bones.size();
    world.resize(count);
    // Tracks change the rest values, so each pass starts from these; otherwise the changes would
    // pile up.
    if (now.motion || values.empty()) {
        values.resize(count);
        for (size_t i = 0; i < count; i++) std::copy_n(data->bones[i].rest, SkeletonData::Channels, values[i].begin());
    }
    if (now.motion)
        for (auto& track : now.motion->tracks) {
            float& value = values[track.bone][track.channel];
            float change = valueAt(track.keys, time);
            // Position and angle are added to the rest value, scale multiplies it, alpha replaces
            // it.
            value = track.channel < SkeletonData::ScaleX ? value + change : track.channel == SkeletonData::Alpha ? change : value * change;
        }
    if (!before.empty() && mixed < mix) {
        float t = mixed / mix, share = t * t * (3 - 2 * t);
        for (size_t i = 0; i < count; i++)
            for (int c = 0; c < SkeletonData::Channels; c++) {
                float way = values[i][c] - before[i][c];
                // From 350 to 10 degrees is -340, which becomes 20.
                if (c == SkeletonData::Angle) way = std::remainder(way, 360.f);  // the short way round
                values[i][c] = before[i][c] + way * share;
            }
    }
    for (size_t i = 0; i < count; i++) {
        auto& [x, y, angle, scaleX, scaleY, alpha] = values[i];
        Place own = placed(x, y, angle, scaleX, scaleY, alpha);
        int parent = data->bones[i].parent;
        // Reads the parent's finished place, so parents must come before their children in the
        // list of bones.
        world[i] = parent < 0 ? own : within(world[parent], own);
    }
}

const std::vector<Pose::Place>& Pose::places() {
    refresh();
    return world;
}

Pose::Place Pose::operator[](std::string_view bone) {
    // Without a skeleton, or for an unknown name, the answer is a default Place.
    int i = data ? data->boneOf(bone) : -1;
    return i < 0 ? Place{} : places()[i];
}

Pose::Place Pose::placeOf(const SkeletonData::Piece& p) { return within(places()[p.bone], placed(p.x, p.y, p.angle, p.scale, p.scale, 1)); }
