// The hero on his pedestal: who he is and how strong. What an upgrade has changed floats up beside him.
#include "base/Random.h"
#include "base/number.h"
#include "client/ui/Scene.h"
#include "client/ui/effects.h"
#include "detail.h"
#include "features/hero/qoHeroAvatar.h"
#include "rules/bag/qoItemTable.h"
#include "rules/common/colors.h"
#include <cmath>
#include <fmt/core.h>

namespace {

struct Change {
    std::string text;
    Color color;
};

// Differences of 5 or less are dropped, and so is the kind of attack that this hero does not use.
// HP going from 1200 to 1260 gives a green line with +60; going to 1204 gives none. Only the plus
// is added by hand, as a negative number brings its own sign.
std::vector<Change> changesOf(const OwnHero& hero, const HeroAttributes& before, const HeroAttributes& now) {
    int unused = hero.record().attackType == EAttackType::Magic ? EAttrType::PhysicAttack : EAttrType::MagicAttack;
    std::vector<Change> changes;
    for (int type = EAttrType::HP; type <= EAttrType::MaxNum; type++) {
        double more = now[type] - before[type];
        if (type == unused || std::abs(more) <= 5) continue;
        changes.push_back(
            {getItemPropStr(type) + std::string(more > 0 ? " +" : "") + textOf(more), more > 0 ? FONT_COLOR_GREEN : FONT_COLOR_RED});
    }
    return changes;
}

// Each fill first compares the hero's attributes with those remembered from the last comparison,
// then redraws him. lastHeroTemplateId and lastHeroData belong together: the numbers mean
// something only for the hero with that id, so compare replaces both in one go.
class qoHeroDetailWnd_Avatar : public HeroPanel {
public:
    qoHeroDetailWnd_Avatar() : HeroPanel("xkbi/heroDetail_Avatar.xkbi") {
        onTap("btnAvatar", [this] { onTouch(); });
    }
private:
    void fill() override;
    void compare();
    void floatUp(const std::vector<Change>& changes);
    void onTouch();

    Ref<qoHeroAvatar> avatar = ui.get<qoHeroAvatar>("avatar");
    int lastHeroTemplateId = 0;
    HeroAttributes lastHeroData{};
};

void qoHeroDetailWnd_Avatar::fill() {
    compare();
    showTags(ui, hero.record(), hero.aptitude());
    ui.image("moon")->show(hallPicture("moon", hero.record().country));
    setHeroName(*ui.label("name"), hero.info);
    ui.get<Stars>("stars")->show(hero.star, 5, hero.awake);
    ui.digits("power")->show(hero.info["FV"].num());
    layRow({ui.node("powerTitle"), ui.node("power")}, ui.node("powerGround")->width / 2, 12);
    avatar->refresh(hero.id, hero.info["AvatarId"].num());
    showAura(ui, hero.awake ? hero.id : 0);
}

// While another window lies over him, nobody could read it: then it floats up afterwards.
void qoHeroDetailWnd_Avatar::compare() {
    // Leaving here keeps the old numbers, so the next comparison covers all that changed in the
    // meantime. A different hero is not held back, since the remembered numbers are not his.
    if (lastHeroTemplateId == hero.id && frontWindow() && frontWindow()->name != "HeroDetail") return;
    // The new attributes are stored before the id is tested, so a hero just switched to has his
    // own numbers to be compared with next time.
    auto before = std::exchange(lastHeroData, getHeroAttributeTable(hero.entry));
    // For another hero the empty list only stops and hides labels still floating for the one
    // before. When the same hero has no changes, floatUp is not called and running labels finish
    // undisturbed.
    if (std::exchange(lastHeroTemplateId, hero.id) != hero.id) return floatUp({});
    if (auto changes = changesOf(hero, before, lastHeroData); !changes.empty()) floatUp(changes);
}

// Three labels take turns, each a little slower than the one below it, so that none runs into another.
void qoHeroDetailWnd_Avatar::floatUp(const std::vector<Change>& changes) {
    for (size_t lane = 1; lane <= 3; lane++) {
        Label* label = ui.label(fmt::format("change{}", lane)).get();
        label->stop();
        label->alpha = 0;
        Run& run = label->run();
        // The changes are dealt out in turn: of five, label 1 shows the first and fourth, label 2
        // the second and fifth, label 3 the third. Those of one label queue up in its single run.
        for (size_t i = lane - 1; i < changes.size(); i += 3) {
            // The change is copied because this step runs after the caller's list is gone. It also
            // puts the label back to its start, from which the previous change had moved it.
            run.wait(0.15f * float(lane)).then([label, change = changes[i]] {
                label->y = 0;
                label->color(change.color);
                label->show(change.text);
            });
            // The climb takes 1.2 seconds on label 1 and 1.6 on label 3.
            run.fadeTo(1, 0.125f).moveBy(0, float(randomInt(60, 80)), 1 + 0.2f * float(lane)).ease(In, 0.8f).fadeTo(0, 0.05f);
        }
    }
}

void qoHeroDetailWnd_Avatar::onTouch() {
    if (avatar->running()) return;
    playClickVoice(hero.record());
    avatar->playRandomAnimation();
    // This wait has no step after it. It keeps the avatar's run busy for 1.5 seconds, during which
    // the check above ignores further taps.
    avatar->run().wait(1.5f);
}

}

Ref<HeroPanel> createHeroDetailAvatarPanel() { return make<qoHeroDetailWnd_Avatar>(); }
