// A jointed thing: bones, the pictures that hang on them, and motions by name. It comes from a file or is made by code, and is
// shared by all who show it. Lengths of motions are game data: they time the hits of a battle.
#pragma once
#include "Picture.h"
#include "Ref.h"
#include <string>
#include <vector>

struct SkeletonData : Counted {
    enum Channel { X, Y, Angle, ScaleX, ScaleY, Alpha, Channels };  // of a bone, relative to its parent; degrees, y up
    struct Bone { std::string name; int parent = -1; float rest[Channels] = {0, 0, 0, 1, 1, 1}; };      // parents first
    struct Piece { int bone = 0; Picture picture; float x = 0, y = 0, angle = 0, scale = 1; };          // its centre, seen from its bone; drawn in order
    struct Key { float time, value; };                              // added to the rest, or multiplied with a scale or alpha; smooth between keys
    struct Track { int bone; Channel channel; std::vector<Key> keys; };
    struct Motion { std::string name; float length = 0; std::vector<Track> tracks; };

    const Motion* find(std::string_view name) const {
        for (auto& motion : motions) if (motion.name == name) return &motion;
        return nullptr;
    }
    std::vector<Bone> bones;
    std::vector<Piece> pieces;
    std::vector<Motion> motions;
};
