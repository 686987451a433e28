// Health as a bar that follows blows a moment later. Where players fight each other it holds two halves, one over the other:
// the upper one is the first half of the health.
//
//   bar->show(hero.getHpPercent(), battle.isPvP());
#pragma once
#include "engine/Node.h"
#include "engine/Texture.h"
#include <string>

class HpBar : public Node {
public:
    HpBar(std::string_view path, float width, float height, float seconds);  // "hp.png"; "hp_2.png" is the lower half
    void show(double percent, bool halves = false);
    bool fromRight = false;
    void draw(Painter& painter, const Matrix& at, const Paint& paint) const override;
    void tick(float dt) override;
private:
    struct Layer {
        float shown = 0, wanted = 0, speed = 0;
    };
    void glide(Layer& layer, double percent);
    void set(Layer& layer, double percent) { layer = {float(percent / 100), float(percent / 100), 0}; }
    const Ref<Texture> ground, upper, lower;
    const float seconds;
    Layer first, second;
    float lost = 0;  // where the bar stood before the last blows
};
