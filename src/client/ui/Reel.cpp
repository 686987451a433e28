/*
 * Places all faces from one number, position, counted in faces.
 */
#include "Reel.h"
#include "engine/Layout.h"
#include <cmath>

static Kind<Reel> kind("reel", nullptr);

void Reel::setFaces(std::vector<Ref<Node>> all, float distance) {
    clear();
    faces = std::move(all);
    step = distance;
    for (auto& face : faces) add(face);
    rest(0);
}

void Reel::turnTo(float face) {
    position = face;
    // The remainder takes the shorter way round: of 5 faces at position 4, face 0 lies one step
    // above the middle.
    for (size_t i = 0; i < faces.size(); i++)
        faces[i]->put(width / 2, height / 2 + step * std::remainder(float(i) - position, float(faces.size())));
}

Run& Reel::spin(int face, int laps, float seconds) {
    auto along = [this, from = position, to = float(face + laps * int(faces.size()))](float part) { turnTo(from + (to - from) * part); };
    stop();
    // Drops the laps from position, as shows() compares it exactly.
    return run().glide(along, seconds).ease(Out, 2.4f).then([this, face] { turnTo(float(face)); });
}
