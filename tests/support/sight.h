// What the player reads and sees of the window in front. The fixtures of whole games have it.
//
//   EXPECT_EQ(text("lbCount"), "3/5");               // of a label, or of digits
//   EXPECT_TRUE(see<Button>("rivals/2/fight").enabled);
//   EXPECT_EQ(said(), "钻石不足");                    // by the bubble
#pragma once
#include "client/ui/Scene.h"
#include "engine/Controls.h"
#include "engine/Layout.h"
#include <stdexcept>
#include <string>

struct Sight {
    template <class T> T& see(std::string_view path) const {
        auto node = findNode(frontWindow(), path);
        if (!node) throw std::runtime_error("nothing to see: " + std::string(path));
        return dynamic_cast<T&>(*node);
    }
    std::string text(std::string_view path) const {
        auto* digits = dynamic_cast<Digits*>(&see<Node>(path));
        return digits ? digits->text : see<Label>(path).text;
    }
    std::string said() const {
        for (auto* window : overlay().shown())
            if (window->name == "Bubble") return dynamic_cast<Label&>(*findNode(window, "text")).text;
        return "";
    }
};
