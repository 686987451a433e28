// The small windows of the mine war: its altars, its log, its ranking, the player's store, and the last question before a raid.
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/qoIconHelper.h"
#include "engine/Rich.h"
#include "features/rank/msg_Rank.h"
#include "features/rank/standings.h"
#include "minewar.h"
#include "msg_MineCross.h"
#include "qoMineCrossHandler.h"
#include "rules/common/texts.h"
#include <fmt/core.h>
#include <optional>

// ---- Altars

class qoMineCrossBuffListWnd : public qoBaseWnd {
public:
    void init() override { buffs = load("xkbi/minecross_bufflist.xkbi").rows("buffs"); }
    void refresh() override {
        // The entry itself is read only for its id and its state; the name comes from
        // qoMinebuffTable by that id.
        buffs->fill(altars(), [](const Layout& row, const Value& buff) {
            bool active = buff["BuffState"].flag();
            row.label("name")->show(qoMinebuffTable[buff["BuffId"].num()].name);
            row.label("state")->show(active ? "解封" : "封印");
            // Both values are written, so an altar unsealed since the last fill loses its grey
            // again.
            row.root()->grey = active ? AsAbove : Yes;
        });
    }
private:
    // Read afresh on each call, so a refresh follows whichever map the handler is showing at that
    // moment.
    static Value altars() { return kMineCrossHandler->shownMap()["BuffList"]; }
    Ref<Rows> buffs;
};

static Window<qoMineCrossBuffListWnd> buffList("MineCrossBuffList", DarkAll, showMineCrossBuffWnd);
void showMineCrossBuffWnd() { buffList.show().refresh(); }

// ---- The log

class qoMineCrossLogWnd : public qoBaseWnd {
public:
    void init() override {
        Layout ui = load("xkbi/cs_log.xkbi");
        lines = ui.rows("lines");
        lines->empty = ui.node("nothing");
        // Both arguments are functions and nothing is asked on this line: the first reads
        // MineWarMapInfo when it is called, the second is the log request itself.
        askAnew([] { return kMineCrossHandler->mineWarData["MineWarMapInfo"]; }, WS_MineWar_GetLogData_Req);
    }
    void refresh() override {
        lines->fill(kMineCrossHandler->mineWarLogList["LogList"], [](const Layout& row, const Value& line) {
            // The age is worked out when the row is filled, so it stands still until the next
            // refresh.
            row.label("time")->show(getPassTime(secondsSince(line["LogTm"])));
            row.get<Rich>("text")->show(line["Log"].text());
        });
    }
private:
    Ref<Rows> lines;
};

static Window<qoMineCrossLogWnd> logWindow("MineCrossLog", Dark, showMineCrossLogWnd);

// Shows the lines already held before asking for new ones, so the window has its old contents
// while the answer is on its way.
void showMineCrossLogWnd() {
    logWindow.show().refresh();
    WS_MineWar_GetLogData_Req();
}

// ---- The ranking

class qoMineCrossRankWnd : public qoBaseWnd {
public:
    void init() override { ranks = load("xkbi/minecross_rank.xkbi").rows("ranks"); }
    // The list is handed in and not kept here, and the class has no refresh of its own: a newer
    // ranking has to come through another call of present.
    void present(const Value& rankList) {
        ranks->fill(rankList, [](const Layout& row, const Value& entry) {
            showStanding(row, entry["RankInfo"]);
            showPlayerCard(row, entry["PlayerBaseInfo"]);
            row.label("score")->show("积分:" + entry["RankInfo"]["RankValue"].text());
        });
        // The list starts at its top again, wherever an earlier showing had left it.
        ranks->scrollTo({});
    }
private:
    Ref<Rows> ranks;
};

static Window<qoMineCrossRankWnd> ranking("MineCrossRank", Dark);
void showMineCrossRankWnd(const Value& rankList) { ranking.show().present(rankList); }

// ---- What the player's point yields

class qoMineCrossResOutWnd : public qoBaseWnd {
public:
    // present() dereferences ui without asking whether it is filled, so the layout must be loaded
    // here first.
    void init() override { ui.emplace(load("xkbi/minecross_output.xkbi")); }
    void present();
    // An id of 0 means that the player holds no point, and then there is no yield to show.
    void refresh() override {
        if (kMineCrossHandler->getMyMineCrossNode()) present();
        else hide();  // he has lost it
    }
private:
    std::optional<Layout> ui;
};

static Window<qoMineCrossResOutWnd> output("MineCrossResOut", Dark, showMineCrossResOutWnd);
void showMineCrossResOutWnd() { output.show().present(); }

void qoMineCrossResOutWnd::present() {
    // A point id without a record leaves the contents as they were.
    auto* point = qoMinenodeTable.find(kMineCrossHandler->getMyMineCrossNode());
    if (!point) return;
    // Seconds until the store is full; zero or less means that it is full already. It is read
    // once, so the test and the time shown below use the same value.
    double stored = kMineCrossHandler->stored(), untilFull = secondsTo(kMineCrossHandler->baseInfo()["ResFullTm"]);
    ui->label("title")->show(point->name);
    ui->image("icon")->show(point->icon);
    ui->get<Rich>("desc")->show(point->desc);
    // The point yields one kind of goods, so both pictures get the same icon.
    for (auto* goods : {"goods1", "goods2"}) ui->image(goods)->show(qoIconHelper::getAwardIconPath(point->resOut.type).icon);
    ui->label("output")->show(fmt::format("{}/小时", point->resOut.count));
    ui->label("stored")->show(fmt::format("{:.2f}/{}", stored, point->maxOut));
    // The share is a fraction of the point's limit: 150 stored of 600 fills the bar to 0.25. As
    // stored is a double, nothing is cut off in the division.
    ui->bar("store")->show(stored / point->maxOut);
    ui->label("time")->show(untilFull > 0 ? "达到资源上限: " + SprintfHHMMSS(untilFull) : "已达到资源产量上限");
}

// ---- Before a raid

class MineCrossFightNotifyWnd : public qoBaseWnd {
public:
    void init() override {
        Layout ui = load("xkbi/minefight_notify.xkbi");
        ui.onTap("btnOpenly", [this] { onSelect(1); });
        ui.onTap("btnSecretly", [this] { onSelect(0); });
    }
    // The raid may become impossible while the question stands. Then barFrom gives a reason other
    // than None, the window closes and a bubble names that reason. At home there is no foreign
    // server to check, so the question stays.
    void refresh() override {  // he may take his time to choose
        if (kMineCrossHandler->isAtHome()) return;
        Value server = kMineCrossHandler->getMineWarServerInfoById(kMineCrossHandler->curServerId);
        RaidBar bar = kMineCrossHandler->barFrom(server);
        if (bar == RaidBar::None) return;
        hide();
        showBubble(qoMineCrossHandler::textOf(bar));
    }
private:
    // The request names only the point, so the answer, 1 for openly and 0 for secretly, is put
    // into the handler's IsNtf before it is sent.
    void onSelect(int openly) {
        hide();
        kMineCrossHandler->IsNtf = openly;
        WS_MineWar_CrossServerFightStart_Req(kMineCrossHandler->pointId);
    }
};

static Window<MineCrossFightNotifyWnd> notice("MineCrossFightNotify", Dark, showMineCrossFightNotifyWnd);
void showMineCrossFightNotifyWnd() { notice.show(); }
