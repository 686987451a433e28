// Stops the battle until the player has chosen whom his heroes aim at.
#include "client/ui/Window.h"
#include "combatWindow.h"
#include "engine/Skeleton.h"
#include "features/battle/battle.h"
#include "features/battle/qoCombatSystem.h"
#include "rules/hero/qoAvatarTable.h"

// Puts a glowing button over each living enemy and makes the touched one the battle's focus.
// present pauses the fight and mark places the buttons, again on every tick. A button knows only
// its index, which must mean the same hero in mark and in onTouch, so both read the list of the
// right side. A tap beside the buttons closes the window without a choice, and hiding it resumes
// the fight.
class qoCombatFocusWnd : public qoBaseWnd {
public:
    void init() override;
    void present();
    void tick(float) override { mark(); }  // who runs takes one more step before all stand still
    void onHide() override { g_CombatSystem.pause(false); }
private:
    void mark();
    void onTouch(int position);
    std::vector<Ref<Button>> btnTouchs;  // by the enemy's position
};

static Window<qoCombatFocusWnd> window("CombatFocus", 0);
void showCombatFocus() { window.show().present(); }

void qoCombatFocusWnd::init() {
    ticks = true;
    Layout ui = load("xkbi/combat_focus.xkbi");
    ui.get<Pad>("beside")->tapped = [this] { hide(); };
    for (int i = 0; i < 5; i++) {
        auto button = btnTouchs.emplace_back(ui.button("btn" + std::to_string(i + 1)));
        auto ring = make<Skeleton>("effect/vorl/ui_jihuoguangquan/ui_jihuoguangquan");
        ring->put(button->width / 2, button->height / 2);
        ring->play("animation", true);
        ring->scale = 0.72f;
        button->add(ring);
        button->tap = [this, i] { onTouch(i); };
    }
}

void qoCombatFocusWnd::present() {
    g_CombatSystem.pause(true);
    mark();
}

void qoCombatFocusWnd::mark() {
    // All are hidden first, so the dead, empty places and a missing battle leave no button behind.
    for (auto& button : btnTouchs) button->visible = false;
    if (!g_CombatSystem.battle) return;
    Targets heros = g_CombatSystem.battle->getHeros(ForceType::Right);
    // Bounded by both sizes: further heroes get no button.
    for (size_t i = 0; i < heros.size() && i < btnTouchs.size(); i++) {
        if (heros[i]->isDie()) continue;
        auto middle = qoAvatarTable.getRecord(heros[i]->avatarId)->focusOffset;
        Point at = seenAt(*heros[i]);
        btnTouchs[i]->put(at.x + float(middle.x), at.y + float(middle.y));
        btnTouchs[i]->visible = true;
    }
}

void qoCombatFocusWnd::onTouch(int position) {
    if (auto* battle = g_CombatSystem.battle.get()) {
        Targets heros = battle->getHeros(ForceType::Right);
        // The list is fetched anew, so the index is checked again before use.
        if (position < int(heros.size())) battle->focus.setTarget(heros[position]);
    }
    hide();
}
