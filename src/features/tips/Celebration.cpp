/*
 * Gives celebrating pop-ups their common course and the effects they share. A window calls arrange
 * once to load its layout, then fills it and calls appear on each showing, which reveals the
 * controls in turn and remembers the last one. Until that one is visible, onBack swallows every
 * attempt to leave; after it, the window hides and left runs. The free functions fill and animate
 * parts of a layout and keep no state.
 */
#include "Celebration.h"
#include "client/core/qoAudioSystem.h"
#include "client/ui/qoIconHelper.h"
#include "rules/hero/qoAvatarTable.h"
#include "rules/hero/qoHeroSkillTable.h"
#include "rules/hero/qoHeroTable.h"

const Layout& Celebration::arrange(const char* file) {
    ui = load(file);
    if ((traits & DarkAll) == DarkAll) darken();  // once more: it, or at least its title, stands on no panel
    if (ui->has("finish")) ui->onTap("finish", [this] { onBack(); });
    return *ui;
}

void Celebration::appear(std::initializer_list<const char*> names, float start, float step) {
    std::vector<std::pair<Ref<Node>, float>> controls;
    for (const char* control : names) controls.emplace_back(ui->node(control), step);
    // The names must not be empty, as the last of them decides when the window can be left.
    last = controls.back().first;
    reveal(start, controls);
}

bool Celebration::onBack() {
    // True means that the tap is dealt with, though nothing closes yet. With last null there is no
    // waiting.
    if (last && !last->visible) return true;
    hide();
    // Runs after hide, so what it opens doesn't meet this window still on show.
    left();
    return true;
}

void shine(Node& light) {
    // Ends an earlier turn first, or each new showing would add another and the light would spin
    // faster.
    light.stop();
    light.run().turnBy(90, 1).repeat();
}

void fillHeroCard(const Layout& ui, int hero) {
    auto& record = qoHeroTable[hero];
    ui.image("card")->show(qoIconHelper::getHeroCardIconPath(hero));
    ui.label("name")->show(record.name);
    ui.image("rarity")->show("image/herodetail/herodetail_rarity" + std::to_string(record.rarity) + ".png");
    ui.label("place")->show(record.description0);
    ui.label("story")->show(record.description);
    // The great skill is the second in the hero's list, so each hero shown here needs at least
    // two.
    int greatSkill = record.skillId[1];
    ui.image("skillIcon")->show(qoIconHelper::getSkillIconPath(greatSkill));
    auto& skill = qoHeroSkillTable[greatSkill];
    ui.label("skillName")->show(skill.name);
    ui.label("skillText")->show(skill.descBase);
}

void bounceHeroCard(Image& card, int hero) {
    // Drops a bounce still under way, so that its voice line and sizes don't mix with the new one.
    card.stop();
    card.run()
        .scaleTo(1.3f, 0.15f)
        .scaleTo(0.8f, 0.15f)
        .then([hero] {
            if (int avatar = qoHeroTable[hero].avatarId) g_Audio.playVoice(avatar, ESoundType::E_PROVOKE);
        })
        .scaleTo(1.2f, 0.3f)
        .scaleTo(0.9f, 0.2f)
        .wait(1);
}
