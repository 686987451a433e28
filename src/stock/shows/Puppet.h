// Puts a small skeleton together: pictures, each on a bone of its own, and motions made of a few acts.
//
//   Puppet p;
//   int light = p.hang(effectSketch("rays"), 0, 40, 220), seal = p.hang(stamped("成"), 0, 40, 90);
//   p.motion("animation", 1.6f).spin(light, 40).fade(light, 0.1f, 1.4f).land(seal, 0.1f).fade(seal, 0, 1.4f);
//   return p.data;
#pragma once
#include "engine/SkeletonData.h"
#include "stock/brush/paint.h"

template <class Paint> Ref<Texture> sketch(int width, int height, Paint paint) {  // painted when it is first seen
    return Texture::of(width, height, [=] { return painted(width, height, paint); });
}

class Puppet {
public:
    using Key = SkeletonData::Key;
    Puppet() { bone("root"); }
    int bone(std::string name, float x = 0, float y = 0, int on = 0);
    int hang(Ref<Texture> picture, float x, float y, float width, int on = 0);  // unseen but in motions that show it

    Puppet& motion(std::string name, float length);  // the acts that follow belong to it
    Puppet& move(int bone, SkeletonData::Channel channel, std::vector<Key> keys);
    // shown from then to then; to the end
    Puppet& fade(int bone, float from = 0, float to = -1, float in = 0.12f, float out = 0.25f, float alpha = 1);
    Puppet& steady(int bone, float alpha = 1);      // shown all the time
    Puppet& size(int bone, std::vector<Key> keys);  // of both sides alike
    Puppet& pop(int bone, float at) { return size(bone, {{at, 0.2f}, {at + 0.12f, 1.18f}, {at + 0.2f, 0.94f}, {at + 0.27f, 1}}); }
    // falls onto the paper
    Puppet& land(int bone, float at) { return size(bone, {{at, 2.6f}, {at + 0.13f, 0.94f}, {at + 0.18f, 1.05f}, {at + 0.24f, 1}}); }
    Puppet& spin(int bone, float degrees);                                                               // evenly, so far until the end
    Puppet& sway(int bone, SkeletonData::Channel channel, float reach, int times = 1, float phase = 0);  // to and fro, without a seam
    Puppet& pulse(int bone, float low, float high, int times = 1);                                       // its light

    Ref<SkeletonData> data = make<SkeletonData>();
private:
    SkeletonData::Motion& now() { return data->motions.back(); }
};
