/*
 * Shows a hero, an avatar or a plain path as a skeleton, with up to two idle effects as its
 * children. A hero's id leads to an avatar's id, that to its record and size, and the record to
 * the path that is loaded. When another one is shown, the effects of the last are removed before
 * new ones are added.
 */
#include "qoUIAnimation.h"
#include "base/Random.h"
#include "base/log.h"
#include "engine/Layout.h"
#include "rules/hero/qoAvatarTable.h"
#include "rules/hero/qoHeroTable.h"
#include <utility>

bool qoUIAnimation::refreshHeroTemplateId(int hero, int fashion) {
    auto* record = qoHeroTable.find(hero);
    return refreshAvatarId(record ? record->avatarId : hero, fashion);
}

static float sizeOf(int avatar) { return avatar == 40013 ? 0.9f : 1; }

bool qoUIAnimation::refreshAvatarId(int avatar, int instead) {
    avatarId = instead > 0 ? instead : avatar;
    float size = sizeOf(avatarId);
    // Exchanges the avatar's share of the scale and keeps the window's: at a window's 0.5, avatar
    // 40013 gets 0.45, and the next one 0.45 * 1 / 0.9, which is 0.5 again.
    scale *= size / std::exchange(sized, size);
    if (auto* record = qoAvatarTable.getRecord(avatarId)) return refreshBone(record->bone);
    echo("warning: can not find avatarId: " + std::to_string(avatarId));
    return false;
}

bool qoUIAnimation::refreshBone(std::string_view bone) {
    bool toldAnew = avatarId == 40012 || avatarId == 40013;  // each time, though he and his effects go on
    if (!show(bone)) return toldAnew;
    for (auto* effect : {&attachIdleRoot, &attachIdleParticle})
        if (*effect) std::exchange(*effect, nullptr)->remove();
    // An avatarId of 0 means that a path alone was given, so there is no record to take effects
    // from.
    if (!avatarId) return true;
    auto& avatar = *qoAvatarTable.getRecord(avatarId);
    attachIdleRoot = idleFx(avatar.idleFxRoot, -1);
    attachIdleParticle = idleFx(avatar.idleFxParticle, 1);
    return true;
}

Ref<Node> qoUIAnimation::idleFx(const std::string& path, int z) {
    if (path.empty()) return {};
    auto effect = make<Skeleton>(path);
    effect->play("animation", true);
    add(effect, z);
    return effect;
}

void qoUIAnimation::playAnimationOnce(std::string_view first, std::string_view next) {
    if (!play(first)) {
        play("idle");
        echo("setAnimation failed: " + std::string(first));
    }
    if (!then(next, true)) {
        then("idle", true);
        echo("addAnimation failed: " + std::string(next));
    }
}

void qoUIAnimation::setRandomStartTime() {
    if (!spent()) seek(float(randomInt(0, 1000)) / 1000);
}

static Kind<qoUIAnimation> kind("figure", [](qoUIAnimation& f, const Element& e) {
    // The scale no longer holds the last avatar's share here; without this, the next exchange
    // would divide by it once more.
    f.unsize();
    if (e.has("hero")) f.refreshHeroTemplateId(int(e.number("hero")));
    else if (e.has("path")) f.refreshBone(e["path"]);
    else return;  // whom code has told it to show, he goes on in a row that is filled again
    f.play(e.has("motion") ? e["motion"] : "idle", true);
});
