// Two small windows of the game: what has just been completed, and the wait for a purchase in the app store.
#include "client/core/qoAudioSystem.h"
#include "client/online/qoGlobalUtil.h"
#include "client/ui/Window.h"
#include "tips.h"
#include <optional>

namespace {

class qoTipEventCompleteWnd : public qoBaseWnd {
public:
    void init() override {
        ui = load("xkbi/tip_eventcomplete.xkbi");
        banner = ui->node("banner");
    }
    void popup(std::string_view text) {
        ui->reset();
        ui->label("text")->show(text);
        ui->play("show");
        // Drops the hiding that an earlier popup has set going. With popups at 0 and 2 seconds the
        // window closes at 5, not at 3.
        stop();
        run().wait(3).then([this] { hide(); });
        g_Audio.playSound(UI_BUILDING_UPGRADE_FINISH);
    }
private:
    std::optional<Layout> ui;
    Ref<Node> banner;
};
Window<qoTipEventCompleteWnd> event("TipEventComplete", Passing | OnTop);

class qoWaitMomentWnd : public qoBaseWnd {
public:
    void init() override {
        Ref<Label> dots = load("xkbi/waitMoment.xkbi").label("dots");
        Run& run = dots->run();
        // One to five dots, 0.3 seconds each, so a round takes 1.5 seconds. The plain pointer is
        // meant: a Ref kept in the label's own run would hold the label alive.
        for (int i = 1; i <= 5; i++) run.then([dots = dots.get(), i] { dots->show(std::string(i, '.')); }).wait(0.3f);
        run.repeat();
    }
    void onFrameUpdate(double) override {
        // Looked up each frame, so the window closes whichever way the order ends.
        if (!qoGlobalUtil::orderPending) hide();
    }
    // Takes the back key without hiding, since the wait should last as long as the order.
    bool onBack() override { return true; }
};
Window<qoWaitMomentWnd> waitMoment("WaitMoment", Dark | EveryFrame, showWaitMomentWnd);

}

void popupEventComplete(std::string_view text) { event.show().popup(text); }
void showWaitMomentWnd() { waitMoment.show(); }
