/*
 * Shows an animated hero, scaled to a common height, with a cry timed to his motion. refresh picks
 * the look and starts him idling; the play methods change the motion. nodeSound holds the cry that
 * is still to come, and both loop and playAnimationOnce stop it, so a pending cry is dropped when
 * another motion is asked for.
 */
#include "qoHeroAvatar.h"
#include "base/Random.h"
#include "base/log.h"
#include "client/core/qoAudioSystem.h"
#include "engine/Layout.h"
#include "rules/hero/qoAvatarSoundTable.h"
#include "rules/hero/qoAvatarTable.h"
#include "rules/hero/qoHeroTable.h"
#include <algorithm>

qoHeroAvatar::qoHeroAvatar() {
    add(anim);
    add(nodeSound);
}

void qoHeroAvatar::refresh(int hero, std::optional<int> avatar) {
    int look = avatar.value_or(0) > 0 ? *avatar : qoHeroTable[hero].avatarId;
    if (hero == heroTemplateId && (!avatar || look == anim->getAvatarId())) return;
    heroTemplateId = hero;
    anim->refreshHeroTemplateId(hero, avatar.value_or(0));
    playIdleAnimation();
    if (!qoHeroTable.find(hero)) return echoInfo("warning: hero templateId not exist" + std::to_string(hero));
    // A hudOffset.y of 300 gives a scale of 0.7; one of 150 would give 1.4 and is held at 1.3.
    if (auto* look = qoAvatarTable.getRecord(anim->getAvatarId())) scale = float(std::min(210 / look->hudOffset.y, 1.3));
}

void qoHeroAvatar::loop(std::string_view motion) {
    nodeSound->stop();
    anim->play(motion, true);
}

void qoHeroAvatar::playAnimationOnce(std::string_view first, std::string_view next) {
    nodeSound->stop();
    anim->playAnimationOnce(first, next);
}

void qoHeroAvatar::playRandomAnimation() {
    auto* hero = qoHeroTable.find(heroTemplateId);
    std::vector<std::string_view> showy{"move", "phyattack", "skill1", "skill2"};
    std::erase_if(showy, [this](auto motion) { return anim->lengthOf(motion) <= 0.5f; });
    if (!hero || showy.empty()) return;
    auto motion = showy[randomInt(0, int(showy.size()) - 1)];
    if (motion == "move") playMoveAnimation();
    else playAnimationOnce(motion, "idle");
    auto cry = qoAvatarSoundTable.getSound(hero->avatarId, motion);
    // Queued after the motion has started, because starting a motion stops nodeSound and would
    // drop the cry.
    nodeSound->run().wait(float(cry.second)).then([path = cry.first] { g_Audio.playSound(path); });
}

static Kind<qoHeroAvatar> kind("avatar", nullptr);
