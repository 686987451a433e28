// A hero of the player in the row at the foot of a battle: his health, his rage, what he gathers. He glows when his great skill
// is ready, and a tap lets it loose.
#pragma once
#include "HpBar.h"
#include "client/ui/effects.h"
#include "engine/Layout.h"
#include "engine/Skeleton.h"

struct qoHero;
class qoCombat;

class qoCombatHeroUI : public Node {
public:
    qoCombatHeroUI();
    void refresh(qoHero* hero);  // none: the card hides
    void update();               // once a frame, while the battle is there
    bool canTouch() const;
    bool hinted = false;  // a finger points at him when he is ready
private:
    void refreshEnergy();
    void updateEnergy();
    void flash(Node& halo);
    void onTouch();

    qoHero* hero = nullptr;
    Ref<Button> frame;
    Ref<HpBar> hp;
    Ref<Bar> mp;
    Ref<Node> warning, mpFull, one, row, finger, half;
    Ref<Image> oneIcon, oneHalo;
    Ref<Label> count;
    std::vector<Ref<Image>> pips, halos;
    Ref<Skeleton> ready, release;
    int lastMp = -1, lastEnergy = -1;
};
