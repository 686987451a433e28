// The three best of each season that is over.
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "cross.h"
#include "entries.h"
#include "features/rank/standings.h"
#include "msg_CrossServer.h"
#include "qoCrossServerHandler.h"
#include "rules/common/texts.h"
#include <fmt/core.h>
#include <optional>

static Value seasons() { return kCrossServerHandler->crossServerRankInfo["HistoryIdList"]; }

class qoCSPastWnd : public qoBaseWnd {
public:
    void init() override;
    void present();
private:
    void onHistoryRankInfoAck();
    std::optional<Layout> ui;
    std::vector<Layout> places;
    int tableIndex = 0;  // from 1, the oldest; 0 until one is known
};

static Window<qoCSPastWnd> window("CSPast", FullScreen, showCSPastWnd);
void showCSPastWnd() { window.show().present(); }

void qoCSPastWnd::init() {
    ui.emplace(load("xkbi/cs_past.xkbi"));
    for (int rank = 1; rank <= 3; rank++) {
        auto stand = ui->node(fmt::format("stand{}", rank));
        auto& place = places.emplace_back("xkbi/tb_cs_past.xkbi");
        place.root()->put(0, place.root()->height / 2);
        place.root()->visible = false;
        showStanding(place, {{"Rank", rank}});
        stand->add(place.root());
    }
    ui->onTap("btnPast", [this] {
        if (tableIndex > 1) {
            tableIndex--;
            present();
        } else {
            showBubble("当前已经是第一届排行榜");
        }
    });
    ui->onTap("btnNext", [this] {
        if (tableIndex < seasons().size()) {
            tableIndex++;
            present();
        } else {
            showBubble("当前已经是最新一届排行榜");
        }
    });
    on(Event_CSHistoryRankInfo_Ack, [this] { onHistoryRankInfoAck(); });
    on(Event_CrossServerRankInfo, [this] {
        if (isShow() && !tableIndex) present();
    });
}

void qoCSPastWnd::present() {
    if (!tableIndex) tableIndex = seasons().size();
    if (tableIndex) WS_CrossServer_HistoryRankInfo_Req(seasons()[tableIndex - 1]);
}

void qoCSPastWnd::onHistoryRankInfoAck() {
    ui->node("btnPast")->grey = tableIndex <= 1 ? Yes : AsAbove;
    ui->node("btnNext")->grey = tableIndex >= seasons().size() ? Yes : AsAbove;
    ui->label("title")->show("第" + getNumberBig(tableIndex) + "届");
    for (int i = 0; auto& place : places) {
        Value entry = kCrossServerHandler->historyRankInfo["HistoryRankList"][i++];
        place.root()->visible = entry["PlayerBaseInfo"].isRecord();
        if (place.root()->visible) showEntry(place, entry);
    }
}
