// The new player, just named, appears as out of a drawn card; then his story begins.
#include "client/core/qoAudioSystem.h"
#include "client/online/online.h"
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/qoIconHelper.h"
#include "engine/Skeleton.h"
#include "features/city/city.h"
#include "features/guide/guide.h"
#include "features/guide/qoGuide.h"
#include "rules/hero/qoAvatarTable.h"
#include "tips.h"

namespace {

// init builds the figure once from two skeletons with the card between them; present restarts all
// three for the avatar given. The card's run sets the pace: its end shows the notice and opens the
// way out through onBack.
class qoShowNewRoleWnd : public qoBaseWnd {
public:
    void init() override;
    void present(int avatar);
    bool onBack() override;
private:
    Ref<Skeleton> behind, before;
    Ref<Image> card;
    Ref<Label> name;
    Ref<Node> notice;
};
Window<qoShowNewRoleWnd> window("ShowNewRole", Dark | Outside);

}

void showNewRoleWnd(int avatar) { window.show().present(avatar); }

void qoShowNewRoleWnd::init() {
    Layout ui = load("xkbi/role_show.xkbi");
    ui.root()->solid = false;  // a tap anywhere goes on
    auto stand = ui.node("figure");
    name = ui.label("name");
    notice = ui.node("notice");
    behind = make<Skeleton>("effect/vorl/ui_chouka/chouka_06_1/chouka_06_1");
    before = make<Skeleton>("effect/vorl/ui_chouka/chouka_06_2/chouka_06_2");
    card = make<Image>("", 240.f, 340.f);
    // The order matters: the card goes in between, so that one effect lies behind it and the other
    // before it.
    for (const Ref<Node>& part : std::initializer_list<Ref<Node>>{behind, card, before}) stand->add(part);
}

void qoShowNewRoleWnd::present(int avatar) {
    name->show(g_Self->getName());
    g_Audio.playSound(UI_NEWHERO);
    behind->play("animation_05");
    behind->then("animation_06", true);
    before->play("animation_01");
    before->then("animation_02", true);
    card->show(qoIconHelper::getHeroCardIconPath(avatar));
    // Without this an earlier run could go on and show the notice too soon.
    card->stop();
    notice->visible = false;
    // The card settles at its normal size and rests before the notice and the voice come. The rest
    // is part of the run, so onBack stays closed during it as well.
    card->run().scaleTo(1.4f, 0.15f).scaleTo(0.9f, 0.15f).scaleTo(1.3f, 0.3f).scaleTo(1, 0.2f).wait(1).then([this, avatar] {
        notice->visible = true;
        g_Audio.playVoice(avatar, ESoundType::E_GET);
    });
}

// A touch during the entrance does nothing.
bool qoShowNewRoleWnd::onBack() {
    if (card->running()) return true;
    hide(false);
    // The window in which the role was made is closed only now, after the entrance, and then the
    // guide's story or the main view takes over.
    hideRoleCreateWnd();
    if (g_Guide->isGuiding()) showGuideXianziWnd();
    else showMain();
    return true;
}
