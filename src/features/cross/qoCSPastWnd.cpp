// The three best of each season that is over.
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "cross.h"
#include "entries.h"
#include "features/rank/standings.h"
#include "msg_CrossServer.h"
#include "qoCrossServerHandler.h"
#include "rules/common/texts.h"
#include <algorithm>
#include <fmt/core.h>
#include <optional>

// Shows the best three of one past season and lets the player turn to the one before or after. The
// window does not remember which season that is: shownSeason works it out from the ranking the
// handler holds. Turning therefore only sends a request, and the page changes when refresh finds
// the new ranking there.
static Value seasons() { return kCrossServerHandler->crossServerRankInfo["HistoryIdList"]; }

// Searches from the newest down. With three seasons and the second one held, it steps from 3 to 2
// and stops. With none held it gives 4, which present cuts to 3 and from which one step back is
// also 3. An id that is not in the list gives 0.
static int shownSeason() {  // from 1, the oldest; beyond the newest until one is known
    Value all = seasons(), shown = kCrossServerHandler->historyRankInfo;
    int season = all.size();
    while (shown && season > 0 && all[season - 1] != shown["HistoryId"]) season--;
    return shown ? season : season + 1;
}

class qoCSPastWnd : public qoBaseWnd {
public:
    void init() override;
    void present();
    void refresh() override;
private:
    std::optional<Layout> ui;
    std::vector<Layout> places;
};

static Window<qoCSPastWnd> window("CSPast", FullScreen, showCSPastWnd);
void showCSPastWnd() { window.show().present(); }

static void turnTo(int season, const char* hint) {
    // Seasons count from 1 and the list from 0. Beyond either end only the hint appears and
    // nothing is sent.
    if (season >= 1 && season <= seasons().size()) WS_CrossServer_HistoryRankInfo_Req(seasons()[season - 1]);
    else showBubble(hint);
}

void qoCSPastWnd::init() {
    ui.emplace(load("xkbi/cs_past.xkbi"));
    for (int rank = 1; rank <= 3; rank++) {
        auto stand = ui->node(fmt::format("stand{}", rank));
        auto& place = places.emplace_back("xkbi/tb_cs_past.xkbi");
        place.root()->put(0, place.root()->height / 2);
        showStanding(place, {{"Rank", rank}});
        stand->add(place.root());
    }
    ui->onTap("btnPast", [] { turnTo(shownSeason() - 1, "当前已经是第一届排行榜"); });
    ui->onTap("btnNext", [] { turnTo(shownSeason() + 1, "当前已经是最新一届排行榜"); });
    askAnew(seasons, [this] {
        // Once a ranking is held the list may change without moving the player away from the
        // season he has turned to.
        if (!kCrossServerHandler->historyRankInfo) present();
    });
}

void qoCSPastWnd::present() {
    refresh();
    int season = std::min(shownSeason(), seasons().size());
    // With no past season at all nothing is requested.
    if (season > 0) WS_CrossServer_HistoryRankInfo_Req(seasons()[season - 1]);
}

void qoCSPastWnd::refresh() {
    int season = shownSeason();
    ui->node("btnPast")->grey = season <= 1 ? Yes : AsAbove;
    ui->node("btnNext")->grey = season >= seasons().size() ? Yes : AsAbove;
    ui->label("title")->show(kCrossServerHandler->historyRankInfo ? "第" + getNumberBig(season) + "届" : "");
    for (int i = 0; auto& place : places) {
        Value entry = kCrossServerHandler->historyRankInfo["HistoryRankList"][i++];
        // A season with fewer than three entries leaves the remaining places hidden.
        place.root()->visible = entry["PlayerBaseInfo"].isRecord();
        if (place.root()->visible) showEntry(place, entry);
    }
}
