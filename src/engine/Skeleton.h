// Shows a skeleton and plays its motions, at the pace of the node's own time. It stands where the node's place is.
//
//   auto lvbu = make<Skeleton>("animation/hero/lvbu/lvbu");
//   lvbu->play("phyattack");
//   lvbu->then("idle", true);
//   lvbu->stretchX = -1;                             // looks the other way
//   spear->put(lvbu->bone("fxdummy_hand").x, ...);
//
// What it shows is read once and shared by all, so a new one costs nothing worth saving.
#pragma once
#include "Node.h"
#include "Pose.h"
#include <optional>

class Skeleton : public Node {
public:
    explicit Skeleton(std::string_view path = {});
    bool show(std::string_view path);                                        // false, and it plays on, when it shows that one already
    bool play(std::string_view motion, bool loop = false, float speed = 1);  // at once; false, and nothing changes, when there is none
    bool then(std::string_view motion, bool loop = false);                   // after those before
    void halt() { pose->stop(); }                                            // and stay as it is
    void seek(float seconds) { pose->seek(seconds); }
    float spent() const { return pose->spent(); }     // of the motion that plays
    void mix(float seconds) { pose->mix = seconds; }  // in which the next motion takes over
    bool complete() const { return pose->complete(); }
    std::string playing() const { return pose->playing() ? pose->playing()->name : ""; }
    float lengthOf(std::string_view motion) const { return pose->data ? pose->data->lengthOf(motion) : 0; }
    Point bone(std::string_view name) const;  // in its own space; toWorld() leads further
    Pose::Place place(std::string_view bone) const { return (*pose)[bone]; }
    Function<void()> ended;  // a motion, or a round of a loop, has come to its end

    void draw(Painter& painter, const Matrix& at, const Paint& paint) const override;
    void tick(float dt) override;
    std::string path;
private:
    mutable std::optional<Pose> pose;  // works out where its bones are when somebody asks
    mutable bool whole = false;        // nobody sees it before all that it shows at first has been drawn
};
