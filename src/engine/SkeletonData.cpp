/*
 * Turns a JSON text into bones, pieces and motions, and shares each loaded skeleton by its path.
 * load() asks the map first, then the file, which read() parses, and last the stock hook. What
 * either of them yields is kept; a failure isn't, so the next call for that path tries again.
 * read() takes the bones before all else, because pieces and tracks refer to them by index.
 */
#include "SkeletonData.h"
#include "base/Value.h"
#include "base/files.h"
#include "base/log.h"
#include "stock.h"
#include <algorithm>
#include <map>

static std::map<std::string, Ref<SkeletonData>, std::less<>>& loaded() {
    static std::map<std::string, Ref<SkeletonData>, std::less<>> all;
    return all;
}

// A file that is missing or doesn't load falls through to the stock hook. Without a hook the
// result is empty, which read() turns into a fault.
static Picture pictureAt(const std::string& path) {
    std::string file = findAsset(path);
    Picture picture = file.empty() ? Picture() : Picture::load(file);
    return picture || !stock.picture ? picture : stock.picture(path, 0, 0);
}

static float numberOr(const Value& value, float otherwise) { return value ? float(value.real()) : otherwise; }

// The first fault ends it: the reason goes into fault, and the caller gets an empty Ref instead of
// a half-built skeleton.
Ref<SkeletonData> SkeletonData::read(std::string_view json, std::string& fault) {
    static constexpr std::string_view channels[Channels] = {"x", "y", "angle", "scaleX", "scaleY", "alpha"};
    auto data = make<SkeletonData>();
    auto wrong = [&](std::string what) {
        fault = std::move(what);
        return Ref<SkeletonData>();
    };
    Value file = Value::parse(json);
    if (!file["bones"].size()) return wrong("no bones");
    data->mix = std::max(numberOr(file["mix"], 0), 0.f);

    for (Value from : file["bones"]) {
        Bone bone{from["name"].text()};
        // The search covers only bones already pushed, so a parent must be listed earlier and a
        // bone can't be its own parent. With root at 0 and arm at 1, arm gets parent 0; each
        // parent's index is smaller than its child's.
        if (from["parent"] && (bone.parent = data->boneOf(from["parent"].text())) < 0)
            return wrong("no bone above " + bone.name + " is called " + from["parent"].text());
        // A channel that is left out keeps the value the struct gave it: 1 for the scales and
        // alpha, 0 for the others.
        for (int c = 0; c < Channels; c++) bone.rest[c] = numberOr(from[channels[c]], bone.rest[c]);
        data->bones.push_back(std::move(bone));
    }
    for (Value from : file["pieces"]) {
        Picture picture = pictureAt(from["picture"].text());
        Piece piece{data->boneOf(from["bone"].text()), Texture::of(picture)};
        if (piece.bone < 0) return wrong("a picture hangs on the missing bone " + from["bone"].text());
        if (!picture) return wrong("no picture " + from["picture"].text());
        piece.x = numberOr(from["x"], 0);
        piece.y = numberOr(from["y"], 0);
        piece.angle = numberOr(from["angle"], 0);
        piece.scale = numberOr(from["scale"], 1);
        data->pieces.push_back(std::move(piece));
    }
    for (Value from : file["motions"]) {
        Motion motion{from["name"].text(), numberOr(from["length"], 0), {}};
        for (Value line : from["tracks"]) {
            // The names stand in the order of the enum, so the distance is the channel: "angle"
            // gives 2. An unknown name gives Channels, which is refused below.
            auto channel = std::find(channels, channels + Channels, line["channel"].text());
            Track track{data->boneOf(line["bone"].text()), Channel(channel - channels), {}};
            if (track.bone < 0 || track.channel == Channels)
                return wrong(motion.name + " moves " + line["bone"].text() + " " + line["channel"].text());
            for (Value key : line["keys"]) {
                track.keys.push_back({numberOr(key[0], 0), numberOr(key[1], 0)});
                // Times must rise strictly: 0, 0.5, 0.5 is refused, so no two neighbouring keys
                // lie zero seconds apart.
                if (track.keys.size() > 1 && track.keys.back().time <= track.keys.end()[-2].time)
                    return wrong(motion.name + " has keys out of order");
            }
            if (track.keys.empty()) continue;
            // Without a length the motion lasts until the latest key of all its tracks: ends at
            // 0.5 and 1 give 1. A length that is given stands, even if keys lie beyond it.
            if (!from["length"]) motion.length = std::max(motion.length, track.keys.back().time);
            motion.tracks.push_back(std::move(track));
        }
        data->motions.push_back(std::move(motion));
    }
    return data;
}

Ref<SkeletonData> SkeletonData::load(const std::string& path) {
    auto& all = loaded();
    if (auto known = all.find(path); known != all.end()) return known->second;
    std::string file = findAsset(path + ".json"), json, fault;
    Ref<SkeletonData> data;
    if (!file.empty()) {
        if (!readFile(file, json)) fault = "can't be read";
        else data = read(json, fault);
        // Only a file that exists and fails is reported. The hook below still gets its turn then.
        if (!data) echoError("skeleton " + file + ": " + fault);
    }
    if (!data && stock.skeleton) data = stock.skeleton(path);
    if (data) all.emplace(path, data);
    return data;
}

void SkeletonData::forget() {
    // One holder means the map's own Ref is the last.
    std::erase_if(loaded(), [](auto& entry) { return entry.second->holders() == 1; });
}
