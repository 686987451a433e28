// A star chest of a chapter: what is in it, and taking it.
#include "campaign.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "features/items/qoItem.h"
#include "msg_GameLevel.h"
#include "qoWarPathHandler.h"
#include "rules/campaign/qoForceTables.h"
#include <fmt/core.h>

// Holds one chest at a time, named by mode, chapter and star count. present stores these three,
// and refresh and the button work from them, so present has to come before either. Taking the
// chest only sends a request; the window closes when a refresh finds the chest marked as taken.
class qoForceAwardWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
    void present(ELevelType mode, int force, int stars);
private:
    void onGetAwardReq();
    ELevelType levelType = 0;
    int forceId = 0, starCount = 0;
    Ref<Label> title;
    Ref<Button> btnGet;
    std::vector<Ref<Node>> awards;
};

static Window<qoForceAwardWnd> window("ForceAward", Dark | Outside);
// The window is shown first and filled afterwards, since its nodes come from init.
void showForceAward(ELevelType level, int force, int stars) { window.show().present(level, force, stars); }

void qoForceAwardWnd::init() {
    Layout ui = load("xkbi/forceaward.xkbi");
    title = ui.label("title");
    btnGet = ui.button("btnGet");
    // The layout has to hold award1 to award3 as qoItem nodes, because present casts them without
    // a check.
    for (int i = 1; i <= 3; i++) awards.push_back(ui.node("award" + std::to_string(i)));
    btnGet->tap = [this] { onGetAwardReq(); };
}

void qoForceAwardWnd::refresh() {
    // A chest that is still to be had is presented again, so the button loses its grey once there
    // are enough stars.
    if (kWarPathHandler->isGetForceAward(levelType, forceId, starCount)) hide();
    else present(levelType, forceId, starCount);
}

void qoForceAwardWnd::present(ELevelType mode, int force, int stars) {
    levelType = mode;
    forceId = force;
    starCount = stars;
    // Having exactly the stars needed is enough. The grey is only the look; onGetAwardReq compares
    // the stars itself.
    btnGet->grey = kWarPathHandler->getForceStarCount(mode, force) >= stars ? AsAbove : Yes;
    auto* chest = qoForceStarAwardTable.getRecord(mode, force, stars);
    if (!chest) return;
    title->show(fmt::format("{}星奖励", stars));
    for (size_t i = 0; i < awards.size(); i++) {
        // A chest of two awards fills the first two cells and hides the third; the table's awards
        // beyond the third have no cell.
        awards[i]->visible = i < chest->size();
        if (awards[i]->visible) static_cast<qoItem&>(*awards[i]).refreshAward((*chest)[i]);
    }
    layRow(awards, 280, 26);
}

void qoForceAwardWnd::onGetAwardReq() {
    // Counts anew at the tap, so too few stars lead to a hint instead of a request to the server.
    if (kWarPathHandler->getForceStarCount(levelType, forceId) < starCount)
        return showBubble(fmt::format("努力达成{}星获得奖励", starCount));
    WS_GameLevel_StarAward_Req(forceId, levelType, starCount);
}
