// A jointed thing: bones, the pictures that hang on them, and motions by name. It comes from a file or is made by code, and is
// shared by all who show it. Lengths of motions are game data: they time the hits of a battle.
//
//   Ref<SkeletonData> seal = SkeletonData::load("effect/vorl/ui_chenggong/ui_chenggong");
//
// Its file is the path with ".json"; what a bone, a piece or a track leaves out is at rest:
//   {"mix": 0.1,
//    "bones": [{"name": "root"}, {"name": "arm", "parent": "root", "x": 12, "y": 40, "angle": -20}],
//    "pieces": [{"bone": "arm", "picture": "image/figure/arm.png", "y": -10}],
//    "motions": [{"name": "idle", "length": 1, "tracks": [{"bone": "arm", "channel": "angle", "keys": [[0, 0], [0.5, 8], [1, 0]]}]}]}
#pragma once
#include "Texture.h"
#include <string>
#include <vector>

struct SkeletonData : Counted {
    enum Channel { X, Y, Angle, ScaleX, ScaleY, Alpha, Channels };  // of a bone, relative to its parent; y up, degrees against the clock
    // parents first
    struct Bone {
        std::string name;
        int parent = -1;
        float rest[Channels] = {0, 0, 0, 1, 1, 1};
    };
    // its centre, seen from its bone; drawn in order
    struct Piece {
        int bone = 0;
        Ref<Texture> picture;
        float x = 0, y = 0, angle = 0, scale = 1;
    };
    struct Key {  // added to the rest, multiplied with a scale, in place of an alpha
        float time, value;
    };
    struct Track {  // smooth; two keys make a straight line
        int bone;
        Channel channel;
        std::vector<Key> keys;
    };
    struct Motion {
        std::string name;
        float length = 0;
        std::vector<Track> tracks;
    };

    static Ref<SkeletonData> load(const std::string& path);                    // the file's, else the drawn one, else none
    static void forget();                                                      // those that nobody shows
    static Ref<SkeletonData> read(std::string_view json, std::string& fault);  // none, and why

    const Motion* find(std::string_view name) const {
        for (auto& motion : motions)
            if (motion.name == name) return &motion;
        return nullptr;
    }
    float lengthOf(std::string_view motion) const {
        auto* found = find(motion);
        return found ? found->length : 0;
    }
    int boneOf(std::string_view name) const {  // -1: none
        for (size_t i = 0; i < bones.size(); i++)
            if (bones[i].name == name) return int(i);
        return -1;
    }
    std::vector<Bone> bones;
    std::vector<Piece> pieces;
    std::vector<Motion> motions;
    float mix = 0;  // seconds in which a motion takes over from the one before
};
