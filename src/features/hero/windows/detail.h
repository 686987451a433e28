// The parts of the window that shows and grows one hero. The window knows only that each can show a hero.
#pragma once
#include "heroDisplay.h"

class HeroPanel : public Node {
public:
    void refresh(const OwnHero& shown) {
        if (!shown) return;
        hero = shown;
        fill();
    }
protected:
    explicit HeroPanel(const char* layout) : ui(layout) { add(ui.root()); }
    virtual void fill() = 0;
    void onTap(std::string_view name, Function<void()> act) {  // once a hero is shown
        ui.onTap(name, [this, act] {
            if (hero) act();
        });
    }
    Layout ui;
    OwnHero hero;
};

// Always there
struct LevelPanel : HeroPanel {
    using HeroPanel::HeroPanel;
    void showLevel(int level, int exp, int need) {
        ui.digits("bmLevel")->show(level);
        showExp(*ui.bar("progressExp"), exp, need);
    }
};
Ref<HeroPanel> createHeroDetailAvatarPanel();
Ref<LevelPanel> createHeroDetailBasePanel();

// A tab each
Ref<HeroPanel> createHeroDetailDetailPanel();
Ref<HeroPanel> createHeroDetailSkillPanel();
Ref<HeroPanel> createHeroDetailJuexingPanel();
Ref<HeroPanel> createHeroDetailWnd_StarupPanel();
Ref<HeroPanel> createHeroFateDetailPanel();
Ref<HeroPanel> createHeroDetailXiliangPanel();
Ref<HeroPanel> createHeroDetailWnd_KnowledgePanel();
Ref<HeroPanel> createHeroPartnerDetailPanel();

void previewHeroLevel(int level, int exp, int need);  // until he is shown again

// What a hero wears in a slot: its marks, and the card that opens beside it
struct EquipMarks {
    bool better = false, forge = false, level = false;
};
EquipMarks equipMarks(const OwnHero& hero, int slot);
void showHeroEquipSlot(const Layout& ui, const OwnHero& hero, int slot);
void showHeroEquipSlotTips(const OwnHero& hero, int slot, Point beside);
void hideHeroEquipSlotTips();

// A skill and what it does; a tap takes it away
struct SkillLabel;
void showSkillCard(int skill, int slot, int level, const SkillLabel& texts);
