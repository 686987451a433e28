// Has the pictures of a battle's skills ready before they strike: one after the other, while the heroes run in, so that no
// frame waits for them.
//
//   preload->start(battle);                          // a node on the field, which nobody sees
#pragma once
#include "engine/Node.h"
#include "engine/SkeletonData.h"
#include "engine/Texture.h"
#include <deque>

class qoCombat;

class qoCombatPreLoad : public Node {
public:
    qoCombatPreLoad() { ticks = true; }
    void start(const qoCombat& battle);
    int left() const { return int(tasks.size()); }
    void tick(float dt) override;
    void draw(Painter& painter, const Matrix& at, const Paint& paint) const override;
private:
    struct Task {  // a picture, or a skeleton
        std::string path;
        int width, height;
    };
    std::deque<Task> tasks;
    mutable std::deque<Ref<Texture>> fresh;  // still to be handed to the graphics card
};
