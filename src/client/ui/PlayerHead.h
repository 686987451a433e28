// A player's round portrait in its border, from the HeadId and HeadBorderId of his record.
#pragma once
#include "base/Value.h"
#include "engine/Controls.h"

class PlayerHead : public Node {
public:
    PlayerHead() {
        add(face);
        add(border);
    }
    virtual void lay();  // for its size
    virtual void show(const Value& player);
private:
    const Ref<Image> face = make<Image>(), border = make<Image>();
};
