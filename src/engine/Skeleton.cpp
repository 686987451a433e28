/*
 * Shows a skeleton's pieces as its pose places them. show swaps the pose for another file's, tick
 * moves it on and draw paints it, but not before the pictures of all visible pieces are ready.
 */
#include "Skeleton.h"
#include "Painter.h"
#include <algorithm>

// The pose has to exist beforehand: with an empty path show() returns at once and makes none.
Skeleton::Skeleton(std::string_view path) : pose(std::in_place) {
    ticks = true;
    show(path);
}

bool Skeleton::show(std::string_view shown) {
    if (path == shown) return false;
    path = shown;
    pose.emplace(path.empty() ? nullptr : SkeletonData::load(path));
    // Other pictures have to be waited for again.
    whole = false;
    return true;
}

bool Skeleton::play(std::string_view motion, bool loop, float speed) {
    // A motion that can't be played leaves the speed as it was.
    if (!pose->play(motion, loop)) return false;
    pose->speed = speed;
    return true;
}

bool Skeleton::then(std::string_view motion, bool loop) { return pose->then(motion, loop); }

Point Skeleton::bone(std::string_view name) const {
    Pose::Place place = (*pose)[name];
    return {place.x, place.y};
}

void Skeleton::tick(float dt) {
    if (!pose->advance(dt) || !ended) return;
    Ref<Node> self = this;  // whoever hears it may drop this one
    ended();
}

void Skeleton::draw(Painter& painter, const Matrix& at, const Paint& paint) const {
    if (!pose->data) return;
    auto& pieces = pose->data->pieces;
    // Once true it stays so until show() brings another file, so a piece that appears later
    // doesn't hide the rest.
    whole =
        whole || std::ranges::all_of(pieces, [&](auto& piece) { return pose->placeOf(piece).alpha <= 0 || painter.ready(*piece.picture); });
    if (!whole) return;
    for (auto& piece : pieces) {
        Pose::Place p = pose->placeOf(piece);
        if (p.alpha <= 0) continue;
        const Texture& texture = *piece.picture;
        float width = texture.width(), height = texture.height();
        Paint faded = paint;
        faded.tint.a *= p.alpha;
        // The pose gives a piece's middle: one of 40 x 20 begins at -20, -10.
        painter.picture(texture, at * Matrix{p.xx, p.xy, p.yx, p.yy, p.x, p.y}, {-width / 2, -height / 2, width, height}, faded);
    }
}
