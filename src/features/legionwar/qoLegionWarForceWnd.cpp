// The war's map, which fingers drag and pinch. A tap on a point opens its card, a tap on the land puts the overview away or brings it back.
#include "base/Store.h"
#include "base/clock.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/MessageBox.h"
#include "client/ui/named.h"
#include "engine/ZoomMap.h"
#include "features/friends/profile.h"
#include "features/legion/qoLegionWnd.h"
#include "msg_LegionWar.h"
#include "qoLegionWarForceLevelPanel.h"
#include "qoLegionWarForceMain.h"
#include "qoLegionWarHandler.h"
#include "qoLegionWarStageWnd.h"
#include "rules/common/texts.h"
#include "rules/legionwar/qoWarTables.h"
#include "warDisplay.h"
#include <algorithm>
#include <fmt/core.h>
#include <utility>

class qoLegionWarForceWnd : public qoLegionWnd {
public:
    void init() override;
    void gotoForce(bool takesPart);
    void refresh() override;
    void onFrameUpdate(double) override;
    void onSecond() override;
    void onHide() override {
        card->visible = false;
        if (std::exchange(tellsDefeat, false)) hideWindow("MessageBox");  // the war has ended meanwhile
    }
    bool onBack() override {
        hide();
        backToLegion();
        return true;
    }
    bool putAway() override { return std::exchange(card->visible, false); }
private:
    void tellDefeat();
    void offerGuide();
    void showGuideTime();
    void onSelfPosition();
    int ownPoint() const { return takesPart ? kLegionWarHandler->selfInfo()["ToPoint"].num() : 0; }
    Point ownPlace() const { return pnlForce->placeOf(ownPoint()); }
    void lookAtSelf(float seconds = 0);
    void followHome();
    const Ref<qoLegionWarForceLevelPanel> pnlForce = make<qoLegionWarForceLevelPanel>();
    const Ref<qoLegionWarForceMain> overview = make<qoLegionWarForceMain>();
    const Ref<qoLegionWarStageWnd> card = make<qoLegionWarStageWnd>();
    Ref<ZoomMap> map;
    int64_t lastHeartReqTime = 0;
    int guideTime = 0;  // seconds until the guide can be put away
    int standing = 0;   // the point at which he was last seen
    bool takesPart = false, canHideDetail = false, tellsDefeat = false;
};

static Window<qoLegionWarForceWnd> window("LegionWarForce", FullScreen | EveryFrame | Heavy);
void showLegionWarForceWnd(bool takesPart) { window.show().gotoForce(takesPart); }
void hideLegionWarForceWnd() {
    if (auto* map = window.shown()) closeWithAllOverIt(*map);
}

static bool hasRested() {  // in a war that goes on, and not yet been told of his new strength
    Value end = kLegionWarHandler->selfInfo()["BackCityTm"];
    return end.flag() && !kLegionWarHandler->isResting() && warTimeLeft() > 0;
}

void qoLegionWarForceWnd::init() {
    arrange("xkbi/legionwarforce.xkbi");
    askAnew(hasRested, [] {
        if (hasRested()) WS_LegionWar_GetDetail_Req();
    });
    map = ui->get<ZoomMap>("map");
    map->step = 0.02f;
    map->content->add(pnlForce);
    map->look({}, map->range.least);
    ui->node("panels")->add(overview);
    ui->node("panels")->add(card);

    map->pressed = [this](Point) { canHideDetail = !std::exchange(card->visible, false); };
    map->tapped = [this](Point) {
        if (canHideDetail) overview->visible = !overview->visible;
    };
    pnlForce->touched = [this](int point) {
        if (takesPart) card->open(point, pnlForce->toWorld(pnlForce->placeOf(point)));
    };
    overview->findSelf = [this] { onSelfPosition(); };
    ui->onTap("known", [this] {
        ui->node("guide")->visible = false;
        onSelfPosition();
    });
}

void qoLegionWarForceWnd::gotoForce(bool takingPart) {
    takesPart = takingPart;
    standing = ownPoint();
    lastHeartReqTime = millisecondNow() / 1000;
    overview->visible = true;
    offerGuide();
    refresh();
    lookAtSelf();
}

void qoLegionWarForceWnd::refresh() {
    overview->refreshDetail(takesPart);
    pnlForce->refreshStages(takesPart);
    followHome();
    if (card->visible) card->refresh();
    tellDefeat();
}

// Nobody marches to a camp: he is there in a moment, mostly out of sight.
void qoLegionWarForceWnd::followHome() {
    int before = std::exchange(standing, ownPoint());
    if (standing == before || !isCamp(standing)) return;
    card->visible = false;  // the points move away under it
    lookAtSelf(0.5f);
}

// Until he has gone home, whatever became of his answer. The bubble that has led him here from the field would lie over the words.
void qoLegionWarForceWnd::tellDefeat() {
    if (!takesPart || !kLegionWarHandler->isBeaten() || warState() != ELegionWarState::Fighting) return;
    if (shownWindow("MessageBox") || shownWindow("Bubble")) return;
    tellsDefeat = true;
    Call home{this, [this] {
                  tellsDefeat = false;
                  backToCamp();
              }};
    g_MessageBox.showYesNo(
        "你被 " + profile::nameInMarkup(kLegionWarHandler->LegionWarDetail["BeBackInfo"]["RoleName"]) + " 击败，强制回城", home, home);
}

// Once for each day of war on this device.
void qoLegionWarForceWnd::offerGuide() {
    constexpr const char* key = "legionWarGuide";
    std::string date = SprintfYYYYMMDD(warBaseInfo()["FightStartTm"].whole());
    if (!warBaseInfo() || qoGameCore::getConfigValue(key) == date) return;
    qoGameCore::setConfigValue(key, date);
    ui->node("guide")->visible = true;
    guideTime = 5;
    showGuideTime();
}

void qoLegionWarForceWnd::showGuideTime() {
    ui->button("known")->enabled = guideTime == 0;
    ui->button("known")->titled(guideTime ? fmt::format("我知道了({})", guideTime) : "我知道了");
}

void qoLegionWarForceWnd::lookAtSelf(float seconds) {
    float lower = ownPoint() == RedForce ? 50 : 0;  // at the map's edge, where his figures would cover the sign over his head
    map->look(ownPlace(), map->zoom(), seconds, {map->width / 2, map->height / 2 - lower});
}

void qoLegionWarForceWnd::onSelfPosition() {
    if (!takesPart) return;
    card->visible = false;  // the points move away under it
    lookAtSelf();
    overview->spotlight(pnlForce->toWorld(ownPlace()));
}

void qoLegionWarForceWnd::onFrameUpdate(double) {
    pnlForce->update();
    overview->update();
    if (card->visible) card->update();
}

void qoLegionWarForceWnd::onSecond() {
    constexpr int SecondsBetweenPolls = 10;
    if (closesForResult(*this, WarAsker::Map)) return;
    showGuideTime();
    guideTime = std::max(guideTime - 1, 0);
    if (millisecondNow() / 1000 - lastHeartReqTime <= SecondsBetweenPolls) return;
    lastHeartReqTime = millisecondNow() / 1000;
    WS_LegionWar_MapInfo_Req();
}
