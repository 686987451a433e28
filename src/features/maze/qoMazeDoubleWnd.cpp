// The take of a raid whose exit fight is over: the player may double parts of it by chance, or sweep the village once more.
#include "client/core/qoAudioSystem.h"
#include "client/player/qoSelf.h"
#include "client/ui/MessageBox.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/qoTimeLabel.h"
#include "client/ui/ui.h"
#include "engine/Skeleton.h"
#include "features/bag/bag.h"
#include "features/battle/view/settlement.h"
#include "features/items/needs.h"
#include "mazeDisplay.h"
#include "qoMazeHandler.h"
#include <algorithm>
#include <fmt/core.h>
#include <optional>

// A double and a sweep are answered in the same way: refresh() rebuilds the page from the
// handler's result, then an animation plays on the new rows. While it plays, busy holds back
// further requests for either.
class qoMazeDoubleWnd : public qoBaseWnd {
public:
    void init() override;
    bool onBack() override;
    void refresh() override;
    bool isPerforming() const override { return busy; }
private:
    void playDoubling();
    void playSweep();
    void onDouble();
    void onSweep();
    std::optional<Layout> ui;
    Ref<Rows> list;
    Ref<Node> clock = make<Node>();
    bool busy = false;
};

static Window<qoMazeDoubleWnd> window("MazeDouble", FullScreen, showMazeDoubleWnd);
void showMazeDoubleWnd() { window.show().refresh(); }
void hideMazeDoubleWnd() { window.hide(); }

// A rate belongs to an award by its position, so the rows have to keep the order of MazeAwardList.
static int rateOf(const Value& result, int index) { return result["MazeAwardRateList"].find("Index", index)["IndexRate"].num(); }
static void chime() { g_Audio.playSound("audio/sound/ui_xingji.mp3"); }

void qoMazeDoubleWnd::init() {
    add(clock);
    ui = load("xkbi/mazedouble.xkbi");
    list = ui->rows("list");
    list->empty = ui->node("nothing");
    ui->get<qoTimeLabel>("countdown")->over = closeMazeRaid;
    ui->onTap("btnDouble", [this] { onDouble(); });
    ui->onTap("btnSweep", [this] { onSweep(); });
    ui->onTap("btnBuy", askBuyMazeCombat);
    for (auto [event, play] :
         {std::pair(Event_EventMazeDouble_Ack, &qoMazeDoubleWnd::playDoubling), {Event_EventMazeSweep_Ack, &qoMazeDoubleWnd::playSweep}})
        on(event, [this, play = play] {
            // Stopping comes first, since steps still waiting on the clock hold cells of the old
            // rows. It may also drop the step that clears busy, but both play functions set busy
            // and queue that step anew. They need the rows that refresh() has just filled.
            clock->stop();
            refresh();
            (this->*play)();
        });
}

void qoMazeDoubleWnd::refresh() {
    Value result = kMazeHandler->MazeResultInfo;
    if (!kMazeHandler->mazeChallengeInfo || !result) return hide();
    // The first run counts too: a SweepCount of 2 shows x3, and 0 shows no factor. Widening comes
    // before the addition, so that even the largest int doesn't overflow.
    int64_t runs = int64_t(result["SweepCount"].num()) + 1;
    ui->label("lbScore")->show(fmt::format("获得人口:{}{}", result["Score"].num(), runs == 1 ? "" : fmt::format("x{}", runs)));
    ui->label("lbCombat")->show(fmt::format("剩余挑战次数:{}", kMazeHandler->base("CombatNum")));
    ui->label("lbDoubles")->show(fmt::format("({})", kMazeHandler->left("RandDouble")));
    ui->button("btnDouble")->grey = kMazeHandler->left("RandDouble") > 0 ? AsAbove : Yes;
    ui->button("btnSweep")->grey = canHaveMazeCombat() ? AsAbove : Yes;
    ui->button("btnBuy")->grey = kMazeHandler->left("BuyCombat") > 0 ? AsAbove : Yes;
    // A cost of 10 shows as -10. Subtracting from 0 keeps a cost of zero a plain 0, where negating
    // a floating zero gives -0.
    ui->digits("sweepCost")->show(0 - result["SweepCost"].real());
    ui->digits("stars")->show(kMazeHandler->base("StarNum"));
    showMoney(*ui->digits("doubleCost"), {ECommonAwardType::Diamond, 0, kMazeHandler->base("RandDoubleCost")});
    ui->get<qoTimeLabel>("countdown")->start(kMazeHandler->challengeTimeLeft());
    showMazeAwards(*list, result["MazeAwardList"]);
    // The rows must have been filled by now. A rate of 0 leaves the label of its row untouched.
    for (int i = 0; i < list->count(); i++)
        if (int rate = rateOf(result, i)) (*list)[i].label("lbRate")->show(fmt::format("x{}", rate));
    sendEvent(Event_Update_Wealth);
}

void qoMazeDoubleWnd::playDoubling() {
    busy = true;
    Run& pops = clock->run();
    for (int i = 0; i < list->count(); i++) {
        // Only awards whose rate has risen since the last result pop. The steps follow one another
        // on one run: if two rows rose, they pop at 0.3 and 0.6 seconds, and busy ends at 1.1.
        if (rateOf(kMazeHandler->MazeResultInfo, i) <= rateOf(kMazeHandler->lastMazeResultInfo, i)) continue;
        pops.wait(0.3f).then([cell = (*list)[i].root()] {
            auto pop = make<Skeleton>("effect/vorl/ui_wupinhuoqu1/ui_wupinhuoqu1");
            pop->put(cell->width / 2, cell->height / 2);
            pop->play("animation");
            pop->run().wait(pop->lengthOf("animation")).remove();
            cell->add(pop);
            chime();
        });
    }
    pops.wait(0.5f).then([this] { busy = false; });
}

void qoMazeDoubleWnd::playSweep() {
    busy = true;
    Reveal reveal{*clock};
    for (int i = 0; i < list->count(); i++) reveal.next(*(*list)[i].node("award"), 0.1f, chime);
    // The wait is taken from reveal.at only after the loop, when all awards are queued, so that
    // busy covers the whole row of them.
    clock->run().wait(reveal.at).then([this] { busy = false; });
}

void qoMazeDoubleWnd::onDouble() {
    if (busy) return;
    if (kMazeHandler->left("RandDouble") <= 0) return showBubble("翻倍次数已用完");
    WS_Maze_RandDouble_Req();
}

void qoMazeDoubleWnd::onSweep() {
    if (busy || !hasMazeCombat()) return;
    // Supplies equal to the cost are enough. With fewer, no request is sent and an item window
    // opens instead.
    if (kMazeHandler->base("StepNum") >= kMazeHandler->MazeResultInfo["SweepCost"].num())
        return g_MessageBox.showYesNo("确认扫荡吗？", WS_Maze_Sweep_Req);
    showBubble("辎重不足");
    showItemBatchWnd(EBatchType::E_MAZEGO);
}

bool qoMazeDoubleWnd::onBack() {
    int doubles = kMazeHandler->left("RandDouble"), sweeps = kMazeHandler->base("CombatNum");
    // With nothing left to use, the raid is reset without asking. Otherwise doubles are named
    // before sweeps: 0 doubles and 3 sweeps speak of 3 sweeps, 2 and 3 of 2 doubles. Leaving for
    // good is confirmed once more before the reset; leaving for now only hides the window.
    if (doubles <= 0 && sweeps <= 0) {
        WS_Maze_ChallengeReset_Req();
        return true;
    }
    auto text = fmt::format(
        "主公还有{}次{}次数,如果点击[不再继续]将回到南华村.", doubles > 0 ? doubles : sweeps, doubles > 0 ? "随即翻倍" : "扫荡");
    auto askLeave = [] {
        g_MessageBox.showYesNo("翻倍可以使部分奖励翻倍，扫荡可以刷新并获得新的奖励，确定退出吗？", WS_Maze_ChallengeReset_Req);
    };
    showMessageNewBoxWnd(text, "是否继续", askLeave, "不再继续", hideMazeDoubleWnd, "暂时离开");
    return true;
}
