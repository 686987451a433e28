// A hero, or an effect, that moves in a window. It can be pointed at another one at any time.
//
//   auto hero = make<qoUIAnimation>();
//   hero->refreshHeroTemplateId(1001);
//   hero->playAnimationOnce("phyattack", "idle");
//
// In a layout it is <figure name="hero" hero="1001" at="300,200"/>, which stands on that point, or path="effect/..." motion="animation".
#pragma once
#include "engine/Skeleton.h"

class qoUIAnimation : public Skeleton {
public:
    using Skeleton::Skeleton;
    bool refreshHeroTemplateId(int hero, int fashion = 0);  // a template's look, or the look of that id; a fashion comes first
    bool refreshAvatarId(int avatar, int instead = 0);
    bool refreshBone(std::string_view path);                                // false, and it plays on, when that is shown already
    void playAnimationOnce(std::string_view first, std::string_view next);  // then the next one for ever; "idle" for those it lacks
    void setRandomStartTime();                                              // so that several don't move as one
    int getAvatarId() const { return avatarId; }
    void unsize() { sized = 1; }  // its window has given it a size anew
private:
    Ref<Node> idleFx(const std::string& path, int z);
    int avatarId = 0;
    float sized = 1;  // by that avatar, beyond the size that its window has given it
    Ref<Node> attachIdleRoot, attachIdleParticle;
};
