// The gate to the four modes of all servers, and the way from anywhere into their war.
#include "client/player/qoSelf.h"
#include "client/player/qoSetHandler.h"
#include "client/ui/Window.h"
#include "client/ui/effects.h"
#include "cross.h"
#include "entries.h"
#include "features/city/city.h"
#include "features/city/qoFunHelper.h"
#include "features/city/qoLinkHelper.h"
#include "features/legionwar/qoLegionDisputeHandler.h"
#include "features/maze/qoMazeHandler.h"
#include "msg_CrossServer.h"
#include "qoCrossServerHandler.h"
#include "rules/player/qoFunctionUnlockTable.h"
#include <optional>

// Offers four modes through one table of gates, each tied to a button, a link, a lock and a test
// for its dot, and gives the war its own link, "kuafuzhan". A tapped gate hides the window and
// follows its link; for the war that marks the mode as visited and then comes here. This entry
// chooses between the hall, a request and the ladder by season, by whether the player's detail has
// arrived, and by phase.
void enterCrossServer() {
    if (!isSeasonOpen()) {
        showCSWarHallWnd();
        // Up to the start only the hall opens: with 30 seconds left nothing is asked, at 0 or
        // later the data is requested as well.
        if (wholeSecondsUntil(g_GameData["CrossServerBaseInfo"]["BaseStateInfo"]["StartTm"]) <= 0) WS_CrossServer_GetData_Req();
        return;
    }
    // The phase is read out of this detail, so without it the call ends with a request and opens
    // no window.
    if (!kCrossServerHandler->crossServerSelfDetail) return WS_CrossServer_GetData_Req();
    if (kCrossServerHandler->phase() != ECrossServerFightType::LadderRace) return WS_CrossServer_GetSelfDetail_Req();
    WS_CrossServer_GetData_Req();
    showCSLadderWnd();
}

static Link way(
    "kuafuzhan",
    [] {
        seenToday(ECSType::Crossserver);
        enterCrossServer();
    },
    EFuncType::CrossServer);

void seenToday(ECSType mode) {
    // The mark is set before the refresh, so that the red state is worked out from the new mark.
    kSetHandler->setCSFirstRedType(mode);
    refreshCSRedState();
}

static bool unseenToday(ECSType mode, EFuncType func) { return kSetHandler->getCSFirstRedType(mode) && !qoFunHelper::isLockNoTip(func); }

// The dot needs all of it at once: an open throne, attacks left (3 of 5 will do, 5 of 5 won't), an
// unlocked function and the legion handler's consent.
static bool throneWaits() {
    return isForKingOpen() && forKingBaseInfo()["AttackNum"].num() < forKingBaseInfo()["AttackNumMax"].num() &&
           !qoFunHelper::isLockNoTip(EFuncType::ForKing) && kLegionDisputeHandler->canCrossServerForKing();
}

// The tests capture nothing, so they convert to plain function pointers and the table can be
// constexpr.
static constexpr struct {
    const char *button, *link;
    int func;
    const char* note;  // once it is open
    bool (*waits)();
} gates[] = {
    {"war", "kuafuzhan", EFuncType::CrossServer, "与天下主公争锋",
     [] { return unseenToday(ECSType::Crossserver, EFuncType::CrossServer); }},
    {"mines", "minecross", EFuncType::MineWar, "占地屯田，远征他服", [] { return unseenToday(ECSType::Minecross, EFuncType::MineWar); }},
    {"throne", "forking", EFuncType::ForKing, "军团逐鹿，问鼎王座", throneWaits},
    {"maze", "maze", EFuncType::Maze, "布下机关，探寻秘宝",
     [] { return kMazeHandler->getMazeRed() || unseenToday(ECSType::Maze, EFuncType::Maze); }},
};

class qoCrossServerListWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
private:
    // Empty until init loads the layout; refresh dereferences it and so must come later.
    std::optional<Layout> ui;
};

static Window<qoCrossServerListWnd> window("CrossServerList", Dark | Outside, showCrossServerList);
void showCrossServerList() { window.show().refresh(); }

void qoCrossServerListWnd::init() {
    ui.emplace(load("xkbi/crossserver_list.xkbi"));
    // Each handler keeps its own copy of the link pointer, which points to a string literal and so
    // outlasts the loop.
    for (auto& gate : gates)
        ui->onTap(gate.button, [this, link = gate.link] {
            hide();
            execLink(link);
        });
}

void qoCrossServerListWnd::refresh() {
    for (auto& gate : gates) {
        ui->node(gate.button)->grey = isLinkClosed(gate.link) ? Yes : AsAbove;
        // The names of dot and note are built from the button's: "war" needs "warDot" and
        // "warNote" in the layout, so a new gate needs all three controls.
        ui->get<Dot>(std::string(gate.button) + "Dot")->show(gate.waits());
        ui->label(std::string(gate.button) + "Note")
            ->show(qoFunHelper::isLockNoTip(gate.func) ? qoFunctionUnlockTable[gate.func].unlockDesc : gate.note);
    }
}
