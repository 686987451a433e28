// What the player has just gained: up to five things rise and fade by themselves, more stay in a list until it is closed.
#include "client/core/qoAudioSystem.h"
#include "client/player/Gains.h"
#include "client/player/qoDataChange.h"
#include "client/ui/Scene.h"
#include "client/ui/Window.h"
#include "client/ui/named.h"
#include "features/tips/Celebration.h"
#include "items.h"
#include "qoItem.h"
#include "rules/common/constants.h"
#include <algorithm>
#include <utility>

class qoAwardWnd : public qoBaseWnd {
public:
    void init() override;
    void present(const std::vector<Award>& gained);
    void onFrameUpdate(double) override;
private:
    void rise(const std::vector<Award>& awards);
    void fill(const std::vector<Award>& awards);
    std::vector<Award> untold;
    Ref<Node> place, banner, ground;
    std::vector<Ref<Node>> cells;
    float home = 0, aside = 0;  // aside: the height to which it has given way
    bool waited = false;        // for a celebration, behind which a pop-up may have stood
    float patience = 0;         // seconds left for the success that they came with: its words cover the middle
};
static Window<qoAwardWnd> banner("Award", Passing | OnTop | EveryFrame);
void showAwardWnd(const std::vector<Award>& awards) {
    if (!awards.empty()) banner.show().present(awards);
}

void qoAwardWnd::init() {
    Layout ui = load("xkbi/awardshow.xkbi");
    place = ui.node("place");
    banner = ui.node("banner");
    ground = ui.node("ground");
    home = banner->y;
    for (const char* name : {"award1", "award2", "award3", "award4", "award5"}) {
        ui.get<qoItem>(name)->setNeedTip(false);
        cells.push_back(ui.node(name));
    }
}

// Whoever smelts again before he has seen what he got is shown all of it together.
void qoAwardWnd::present(const std::vector<Award>& gained) {
    for (const Award& award : gained) addGain(untold, award);
    place->stop();
    place->put(0, 0);
    place->scale = 1;
    aside = 0;
    waited = false;
    patience = 2 - float(g_AwardShowDelayTime);
    banner->stop();
    banner->alpha = 0;
    banner->y = home;
    banner->run().wait(float(g_AwardShowDelayTime)).then([this, awards = untold] { rise(awards); });
}

void qoAwardWnd::rise(const std::vector<Award>& awards) {
    constexpr float Pause = 0.2f;
    bool celebrates = dynamic_cast<Celebration*>(frontWindow());
    if (celebrates || (patience > 0 && shownWindow("EffectUIPlay"))) {  // that is seen first
        waited |= celebrates;
        patience -= Pause;
        banner->run().wait(Pause).then([this, awards] { rise(awards); });
        return;
    }
    untold.clear();
    if (awards.size() > cells.size()) {
        showAwardMuchWnd(awards);
        return hide();
    }
    fill(awards);
    banner->run().wait(0.9f).fadeTo(0, 1.5f).along().moveBy(0, 60, 1.5f).then([this] { hide(); });
}

// A question needs the middle, and so does whatever opens meanwhile: then it is small, at the foot of the screen, or at its head while
// somebody speaks there.
void qoAwardWnd::onFrameUpdate(double) {
    constexpr float Foot = -57, Head = 504;
    qoBaseWnd* front = frontWindow();
    if (banner->alpha == 0 || !front) return;
    bool asks = front->name == "MessageBox" || front->name == "MessageNewBox";
    if (!asks && !front->isFading() && !(waited && front->traits & Dark)) return;
    float free = front->name == "GuideTalk" ? Head : Foot;
    if (std::exchange(aside, free) == free) return;
    place->stop();
    place->run().moveTo(296, free, 0.15f).ease(Out).along().scaleTo(0.6f, 0.15f).ease(Out);
}

void qoAwardWnd::fill(const std::vector<Award>& awards) {
    for (size_t i = 0; i < cells.size(); i++) {
        auto& cell = static_cast<qoItem&>(*cells[i]);
        cell.visible = i < awards.size();
        if (!cell.visible) continue;
        cell.refreshAward(awards[i], {.name = true});
        cell.down = cell.up = cell.tap = {};  // fingers reach what lies beneath
    }
    layRow(cells, banner->width / 2, 30);
    ground->width = 140 * float(std::min(awards.size(), cells.size())) + 140;
    banner->alpha = 1;
    g_Audio.playSound(UI_AWARD);
}

class qoAwardMuchWnd : public qoBaseWnd {
public:
    void init() override { list = load("xkbi/awardmuchshow.xkbi").rows("awards"); }
    void present(const std::vector<Award>& awards);
private:
    Ref<Rows> list;
};
static Window<qoAwardMuchWnd> window("AwardMuch", Dark | Outside | OnTop);
void showAwardMuchWnd(const std::vector<Award>& awards) { window.show().present(awards); }

void qoAwardMuchWnd::present(const std::vector<Award>& awards) {
    list->fill(int(awards.size()), [&](const Layout& row, int i) { row.get<qoItem>("award")->refreshAward(awards[i]); });
    list->scrollTo({});
    g_Audio.playSound(UI_AWARD);
}

static Hooked gainsShown(presentGains, showAwardWnd);
