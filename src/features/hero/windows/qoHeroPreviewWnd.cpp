// The heroes of a kingdom whom the tavern offers: each as he comes, with his skills.
#include "client/core/qoAudioSystem.h"
#include "client/ui/Window.h"
#include "client/ui/qoIconHelper.h"
#include "features/hero/hero.h"
#include "features/hero/qoHeroAvatar.h"
#include "features/items/qoItem.h"
#include "heroDisplay.h"
#include "rules/common/colors.h"
#include "rules/hero/qoHeroSkillTable.h"
#include "rules/tavern/qoBarRewardTable.h"
#include <fmt/core.h>

namespace {

// Opening the preview fills a strip with the heroes offered for a kingdom and selects either the
// one asked for or the first. Each selection passes through onHeroSelected(), which has
// refreshHero() show his record, marks him in the strip and plays the card's animation.
// refreshHero() in turn selects a skill, so the skill panel belongs to the hero on view. The
// current hero's id is shared by the comments button and the skill buttons, and it must be set
// before a skill is looked up.
class qoHeroPreviewWnd : public qoBaseWnd {
public:
    void init() override;
    void present(ECountryType country, int hero);
private:
    void showCountry(ECountryType country);
    void onHeroSelected(int hero);
    void refreshHero(const qoHeroRecord& hero);
    void onSkill(int slot);

    // A heroId of 0 means that nobody has been shown yet, and the comments button then does
    // nothing. lastSoundId keeps the voice to be stopped when the next hero speaks.
    int heroId = 0, lastSoundId = -1;
    // Row i of the strip is offered[i]. Both are renewed together in present(), and
    // onHeroSelected() relies on their agreeing.
    std::vector<const qoHeroRecord*> offered;
    std::optional<Layout> ui;
};

Window<qoHeroPreviewWnd> window("HeroPreview", FullScreen | Heavy, [] { showHeroPreview(ECountryType::Shu); });

void qoHeroPreviewWnd::init() {
    ui = load("xkbi/heropreview.xkbi");
    ui->onTap("btnComment", [this] {
        if (heroId) openComments(heroId);
    });
    for (int slot = 1; slot <= 5; slot++) ui->onTap(fmt::format("skill{}", slot), [this, slot] { onSkill(slot); });
}

void qoHeroPreviewWnd::present(ECountryType country, int hero) {
    // Needed even though refreshHero() does it again: with nobody offered and no hero given,
    // nothing else would set the kingdom's pictures.
    showCountry(country);
    offered = qoBarRewardTable.getHeroPreViewByCountry(country);
    ui->rows("heroes")->fill(int(offered.size()), [this](const Layout& row, int i) {
        auto cell = row.get<qoItem>("cell");
        cell->refreshAward({ECommonAwardType::Hero, offered[i]->id}, {.rarity = true});
        cell->setNeedTip(false);
        cell->tap = [this, id = offered[i]->id] { onHeroSelected(id); };
    });
    // A hero who was asked for comes before the first of the list. With neither, the selection is
    // skipped and front() isn't touched.
    if (hero || !offered.empty()) onHeroSelected(hero ? hero : offered.front()->id);
}

void qoHeroPreviewWnd::showCountry(ECountryType country) {
    ui->image("ground")->show(hallPicture("terrace", country));
    ui->image("moon")->show(hallPicture("moon", country));
    ui->image("title")->show(qoIconHelper::getHeroCountryBgAndText(country).title);
}

void qoHeroPreviewWnd::onHeroSelected(int hero) {
    // An id missing from the table leaves the details as they were.
    if (auto* record = qoHeroTable.find(hero)) refreshHero(*record);
    Rows& strip = *ui->rows("heroes");
    for (int i = 0; i < strip.count(); i++) {
        // A hero asked for from outside the offer matches no row, so he is shown without a mark in
        // the strip.
        strip[i].node("mark")->visible = offered[i]->id == hero;
        if (offered[i]->id == hero) strip.showRow(i, 0.2f);
    }
    Node& card = *ui->node("card");
    // Ends a run still going from an earlier tap, so that two don't pull at the scale together.
    // The new one starts at 0.1, swings around full size and ends at exactly 1.
    card.stop();
    card.scale = 0.1f;
    card.run().scaleTo(1.2f, 0.3f).scaleTo(0.8f, 0.1f).scaleTo(1.1f, 0.3f).scaleTo(1, 0.1f);
}

void qoHeroPreviewWnd::refreshHero(const qoHeroRecord& hero) {
    // Comes first because onSkill() at the end finds the skill through this id.
    heroId = hero.id;
    g_Audio.stopSound(lastSoundId);
    lastSoundId = playClickVoice(hero);
    // The hero's own kingdom decides, which may differ from the one that was asked for.
    showCountry(hero.country);
    showTags(*ui, hero, hero.rarity);
    ui->label("name")->show(hero.name);
    ui->label("name")->color(qoColor::getHeroNameColor(hero.quality));
    ui->label("role")->show(hero.description0);
    ui->image("card")->show(qoIconHelper::getHeroCardIconPath(hero.id));
    ui->image("quality")->show(fmt::format("image/hero/quality_{}.png", hero.qualityUpId));
    ui->get<Stars>("stars")->show(hero.star);
    ui->get<qoHeroAvatar>("avatar")->refresh(hero.id);
    // Slots are numbered from 1 in the layout. The increment stands in the last use, so the node
    // and the icon of one skill get the same number. A skill of 0 hides its slot.
    for (int slot = 1; int skill : hero.skillId) {
        ui->node(fmt::format("skill{}", slot))->visible = skill;
        ui->image(fmt::format("icon{}", slot++))->show(qoIconHelper::getSkillIconPath(skill));
    }
    // skillId counts from 0, so [1] is slot 2. If that is empty, slot 1 is chosen.
    onSkill(hero.skillId[1] ? 2 : 1);  // his great skill says most of him
}

void qoHeroPreviewWnd::onSkill(int slot) {
    auto& skill = qoHeroSkillTable[qoHeroTable.getHeroSkillId(heroId, slot)];
    ui->node("chosen")->x = ui->node(fmt::format("skill{}", slot))->x;
    ui->label("skillName")->show(skill.name);
    ui->label("skillKind")->show(skillKind(slot));
    ui->label("skillText")->show(skill.descBase);
}

}

void showHeroPreview(ECountryType country, int hero) { window.show().present(country, hero); }
