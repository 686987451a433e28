// A success that the server has confirmed: its seal springs up over everything and goes by itself.
#include "Window.h"
#include "client/core/qoAudioSystem.h"
#include "engine/Stage.h"
#include "qoUIAnimation.h"
#include "rules/common/constants.h"
#include "ui.h"

class qoEffectUIPlayWnd : public qoBaseWnd {
public:
    void init() override;
    void playEffect(const char* name);
private:
    Ref<Skeleton> effect = make<Skeleton>("effect/vorl/ui_chenggong/ui_chenggong");
};
static Window<qoEffectUIPlayWnd> window("EffectUIPlay", Passing | OnTop);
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
    stop();
    run().wait(2.5f).then([this] { hide(); });
}
