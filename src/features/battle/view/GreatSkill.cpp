/*
 * Plays a short banner over the field, built anew for each call. Stroke, bust and name hang on one
 * node with timelines of their own, and removing that node clears them all. One sign, way, mirrors
 * the scene for the right side.
 */
#include "GreatSkill.h"
#include "client/core/qoAudioSystem.h"
#include "engine/Controls.h"
#include "engine/Skeleton.h"
#include "rules/battle/qoBaseSkill.h"

constexpr Color Light = rgb(0xFFE9B8), Foot = rgb(0xD9A441), Edge = rgb(0x5A1610);

static Ref<Node> nameOf(std::string_view name, std::string_view hero) {
    auto both = make<Node>();
    auto title = make<Label>(TextStyle{.face = Face::Print, .size = 104, .color = Light, .foot = Foot, .outline = 6, .edge = Edge}, name);
    both->add(title);
    auto seal = make<Image>("image/combat/seal_" + std::string(hero) + ".png", 78, 78);
    seal->put(title->width / 2 + 62, 6);
    seal->angle = 4;
    both->add(seal);
    return both;
}

void showGreatSkill(Node& field, const qoHero& hero) {
    bool left = hero.forceType == ForceType::Left;
    float way = left ? 1 : -1;
    auto banner = make<Node>();
    banner->put(740, 552);
    field.add(banner, 2);
    auto stroke = make<Skeleton>("effect/vorl/ui_jusedazhao2/ui_jusedazhao2");
    stroke->stretchX = way;
    banner->add(stroke);

    auto bust = make<Image>("image/combat/bust/" + std::to_string(hero.avatarId) + ".png", 300, 300);
    bust->anchor = {0.5f, 0};
    bust->stretchX = -way;  // he looks at the enemy
    bust->put(way * -900, -78);
    // Ends after 0.08 + 0.17 + 0.78 + 0.2 = 1.23 seconds, and the name after 1.12. The banner goes
    // at 1.25, so a longer step here needs a later removal there.
    bust->run()
        .wait(0.08f)
        .moveTo(way * -470, -78, 0.17f)
        .ease(Out)
        .moveTo(way * -440, -78, 0.78f)
        .moveTo(way * 900, -78, 0.2f)
        .ease(In)
        .along()
        .fadeTo(0, 0.14f);
    banner->add(bust);

    // A hero without a great skill gets an empty title beside his seal.
    auto name = nameOf(hero.bigSkill ? hero.bigSkill->skillRecord.name : "", hero.name);
    name->put(way * 60, 6);
    name->alpha = 0;
    name->scale = 1.9f;
    name->run().wait(0.2f).fadeTo(1, 0.06f).along().scaleTo(0.94f, 0.14f).ease(In).scaleTo(1, 0.07f).scaleTo(1.04f, 0.55f).fadeTo(0, 0.16f);
    banner->add(name);
    stroke->play("animation");
    banner->run().wait(1.25f).remove();
    g_Audio.playSound("audio/sound/legend_jinguangxuanmu.mp3");
}
