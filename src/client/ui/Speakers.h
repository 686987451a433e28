// Two sides of a talk, of which the one who speaks is shown: left, leftCard, leftName and leftText of a layout, and the same for right.
//
//   speakers = Speakers(ui);
//   if (!speakers.show(lines[next++])) hide();       // {avatarId, name, desc, dir}; 0, "玩家" and "主角" stand for the player
#pragma once
#include "engine/Layout.h"

class Speakers {
public:
    Speakers() = default;
    explicit Speakers(const Layout& ui);
    bool show(const Value& line);  // false for none
private:
    struct Speaker {
        Ref<Node> side;
        Ref<Image> card;
        Ref<Label> name, text;
    };
    Speaker left, right;
};
