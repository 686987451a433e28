// A card that a finger on a button opens. It goes with the finger, but never before it could be read: most people only tap.
#pragma once
#include "engine/Controls.h"

inline void openWhileHeld(Button& button, const Ref<Node>& card, Function<void()> open) {
    constexpr float LongEnoughToRead = 1.5f;
    button.down = [card = card.get(), open = std::move(open)] {
        card->stop();
        open();
    };
    button.up = [card = card.get()] { card->run().wait(LongEnoughToRead).hide(); };
}
