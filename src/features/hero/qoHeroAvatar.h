// A hero who stands in a window, about 210 high whatever his build, and shows what he can do when asked.
//
//   <avatar name="avatar" at="300,200" mirror="yes"/>              he stands on that point; to have him larger, scale a node around him
//   avatar->refresh(1001, info["AvatarId"].num());
//   avatar->playRandomAnimation();
#pragma once
#include "client/ui/qoUIAnimation.h"
#include <optional>

class qoHeroAvatar : public Node {
public:
    qoHeroAvatar();
    // avatar: of a fashion, or 0; without one, as he is dressed. Who is shown already goes on with what he does.
    void refresh(int hero, std::optional<int> avatar = {});
    void playIdleAnimation() { loop("idle"); }
    void playMoveAnimation() { loop("move"); }
    void playWinAnimation() { playAnimationOnce("win", "idle"); }
    void playAnimationOnce(std::string_view first, std::string_view next);
    void playRandomAnimation();  // with its cry; one who walks goes on until told otherwise

    const Ref<qoUIAnimation> anim = make<qoUIAnimation>();
private:
    void loop(std::string_view motion);

    int heroTemplateId = -1;
    Ref<Node> nodeSound = make<Node>();  // waits for the moment of a cry
};
