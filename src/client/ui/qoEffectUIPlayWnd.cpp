// A success that the server has confirmed: its seal springs up over everything and goes by itself.
#include "Scene.h"
#include "client/core/qoAudioSystem.h"
#include "engine/Stage.h"
#include "qoUIAnimation.h"
#include "rules/common/constants.h"
#include "ui.h"

class qoEffectUIPlayWnd : public qoBaseWnd {
public:
    void init() override;
    void playEffect(const char* name);
    void onFrameUpdate(double dt) override;
private:
    Ref<Skeleton> effect = make<Skeleton>("effect/vorl/ui_chenggong/ui_chenggong");
    double seen = 0;
    bool covers = false;  // a window that has opened meanwhile
};
static Window<qoEffectUIPlayWnd> window("EffectUIPlay", Passing | OnTop | EveryFrame);
void showEffectUIPlayWnd(const char* name) {
    if (name && *name) window.show().playEffect(name);
}

void qoEffectUIPlayWnd::init() {
    effect->put(Stage::Width / 2, Stage::Height / 2);
    add(effect);
}

void qoEffectUIPlayWnd::playEffect(const char* name) {
    g_Audio.playSound(UI_EQUIP_UPGRADE);
    effect->play(name);
    seen = 0;
    covers = false;
    alpha = 1;
    stop();
    run().wait(2.5f).then([this] { hide(); });
}

// Who goes on quickly needs no more than a glance at it.
void qoEffectUIPlayWnd::onFrameUpdate(double dt) {
    seen += dt;
    qoBaseWnd* front = frontWindow();
    covers |= front && front->isFading();
    if (!covers || seen < 0.9) return;
    covers = false;
    stop();
    run().fadeTo(0, 0.15f).then([this] { hide(); });
}
