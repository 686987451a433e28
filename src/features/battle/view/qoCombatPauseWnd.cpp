// Stops the battle: the player goes on, leaves it, or switches music, sounds and the shaking of the field.
#include "client/core/qoAudioSystem.h"
#include "client/ui/Window.h"
#include "combatWindow.h"
#include "features/battle/battle.h"
#include "features/battle/qoCombatSystem.h"
#include "qoCombatScene.h"
#include "settlement.h"

class qoCombatPauseWnd : public qoBaseWnd {
public:
    void init() override;
    void present();
    void onHide() override { g_CombatSystem.pause(false); }
private:
    void onExit();
    struct Switch {
        const char *name, *title;
        bool (*isOn)();
        void (*set)(bool on);
    };
    static const Switch switches[];
    std::vector<Ref<Button>> buttons;
    std::vector<Ref<Label>> labels;
    Ref<Node> price;  // of leaving
};

static Window<qoCombatPauseWnd> window("CombatPause", Dark);
void showCombatPause() { window.show().present(); }

const qoCombatPauseWnd::Switch qoCombatPauseWnd::switches[] = {
    {"Music", "音乐", [] { return !g_Audio.isMusicMute(); }, [](bool on) { g_Audio.setMusicMute(!on); }},
    {"Sound", "音效", [] { return !g_Audio.isSoundMute(); }, [](bool on) { g_Audio.setSoundMute(!on); }},
    {"Shake", "抖动", qoCombatScene::isShakeEnabled, qoCombatScene::setShakeEnabled},
};

// Their attempts are counted when they begin, and nobody hears what came of one that is left.
static bool costsAnAttempt(CombatType type) {
    switch (type) {
    case COMBAT_TYPE_YUANZHENG:
    case COMBAT_TYPE_LEGIONBOSS:
    case COMBAT_TYPE_LEGIONWARBOSS:
    case COMBAT_TYPE_GMTIMEFORCE: return true;
    default: return false;
    }
}

void qoCombatPauseWnd::init() {
    Layout ui = load("xkbi/combat_pause.xkbi");
    price = ui.node("price");
    for (auto& own : switches) {
        buttons.push_back(ui.button(std::string("btn") + own.name));
        labels.push_back(ui.label(std::string("lb") + own.name));
        buttons.back()->tap = [this, &own] {
            own.set(!own.isOn());
            present();
        };
    }
    ui.onTap("btnResume", [this] { hide(); });
    ui.onTap("btnExit", [this] { onExit(); });
}

void qoCombatPauseWnd::present() {
    g_CombatSystem.pause(true);
    price->visible = g_CombatSystem.mode && costsAnAttempt(g_CombatSystem.mode->type);
    for (size_t i = 0; i < std::size(switches); i++) {
        bool on = switches[i].isOn();
        std::string name = switches[i].name;
        name[0] = char(std::tolower(name[0]));
        buttons[i]->show("image/combat/battleui/pausewnd/" + name + (on ? "_on.png" : "_off.png"));
        labels[i]->show(std::string(switches[i].title) + (on ? ":开" : ":关"));
    }
}

// Once the server has said what the fight has brought, its settlement leads away.
void qoCombatPauseWnd::onExit() {
    hide();
    if (!g_CombatSystem.balanceAckData) abandonCombat();
}
