// What follows a fight that has raised the player: his place counts up to the new one, or, when he has never stood so high, a
// pop-up tells what that is worth.
#include "arena.h"
#include "base/number.h"
#include "client/core/qoAudioSystem.h"
#include "client/ui/Window.h"
#include "features/items/ItemStrip.h"
#include "qoArenaHandler.h"
#include "rules/arena/qoArenaTables.h"
#include <algorithm>
#include <cmath>
#include <optional>

// Runs in three stages: present slides the group in, onFrameUpdate counts the place up, and a
// second slide takes the group out and hides the window. step links them: the end of the first
// slide sets it, and the end of the count clears it.
class qoArenaRankUpWnd : public qoBaseWnd {
public:
    void init() override;
    void present(int from, int to);
    void onFrameUpdate(double) override;
private:
    Run& slide(Run& run, std::initializer_list<std::pair<float, float>> heightsAndSeconds);
    Ref<Node> group;
    Ref<Digits> rank;
    float rest = 0;
    int shown = 0, target = 0, step = 0;  // step: places a frame; 0 while it doesn't count
};

static Window<qoArenaRankUpWnd> rankUp("ArenaRankUp", EveryFrame);

void showArenaRankUp() {
    int before = kArenaHandler->oldRank, now = kArenaHandler->ArenaBaseInfo["Rank"].num();
    // A place below 1 isn't a real one and is left out. An oldRank of 0 never passes, since now
    // would have to be at least 1 and below 0.
    if (now >= 1 && now < before) rankUp.show().present(before, now);
}

void qoArenaRankUpWnd::init() {
    Layout ui = load("xkbi/arena_rankup.xkbi");
    group = ui.node("group");
    rank = ui.digits("rank");
    // The height from the layout is the base of every move, so a repeated showing starts from the
    // same spot wherever the last one left the group.
    rest = group->y;
}

// Appends the moves to the given run in their order. The heights are relative to rest and x
// doesn't change.
Run& qoArenaRankUpWnd::slide(Run& run, std::initializer_list<std::pair<float, float>> heightsAndSeconds) {
    for (auto [above, seconds] : heightsAndSeconds) run.moveTo(group->x, rest + above, seconds);
    return run;
}

void qoArenaRankUpWnd::present(int from, int to) {
    shown = from;
    target = to;
    step = 0;
    rank->show(shown);
    // A run still going from an earlier showing is stopped before the group is set to its starting
    // height.
    group->stop();
    group->y = rest + 120;
    slide(group->run(), {{90, 0.15f}, {70, 0.12f}, {40, 0.1f}, {-40, 0.08f}, {-20, 0.1f}}).wait(0.2f).then([this] {
        // Spreads the count over about forty frames: from 250 to 90 is 160 places, thus 4 a frame,
        // while 10 places take 1 a frame. Rounding up keeps the step from being 0, which would
        // mean not counting.
        step = int(std::ceil((shown - target) / 40.0));
    });
}

void qoArenaRankUpWnd::onFrameUpdate(double) {
    if (!step) return;
    // The last step is cut off at the target: from 130 to 39 the step is 3, and after 40 comes 39,
    // not 37.
    if (shown > target) return rank->show(shown = std::max(shown - step, target));
    // Cleared before the slide out begins; otherwise each further frame would start another one.
    step = 0;
    slide(group->run().wait(0.6f), {{-50, 0.15f}, {-10, 0.12f}, {40, 0.1f}, {100, 0.05f}}).then([this] { hide(); });
}

// ---- Higher than ever

class qoArenaHistoryBestWnd : public qoBaseWnd {
public:
    void init() override;
    void present();
    void refresh() override;
private:
    void showPlace(const std::string& when, double place);
    std::optional<Layout> ui;
};

static Window<qoArenaHistoryBestWnd> historyBest("ArenaHistoryBest", Dark, showArenaHistoryBestWnd);
void showArenaHistoryBestWnd() { historyBest.show().present(); }

void qoArenaHistoryBestWnd::init() {
    ui.emplace(load("xkbi/arena_historybest.xkbi"));
    for (auto* arrow : {"arrow1", "arrow2", "arrow3"}) sway(*ui->node(arrow), 3, 1.1f);
}

// when is the prefix of the control names, "old" or "new". A place without a row in the award
// table shows zeros.
void qoArenaHistoryBestWnd::showPlace(const std::string& when, double place) {
    auto* daily = qoArenaDailyAwardTable.getRecord(toInt(place));
    ui->digits(when + "Rank")->show(place);
    ui->digits(when + "Diamond")->show(daily ? daily->diamond : 0);
    ui->digits(when + "Money")->show(daily ? daily->rankMoney : 0);
}

void qoArenaHistoryBestWnd::refresh() {
    double best = kArenaHandler->ArenaBaseInfo["BestRank"].real();
    // IsBestRank holds the places gained, so the earlier best is the sum: a best of 80 after a
    // gain of 20 gives 100.
    showPlace("old", best + kArenaHandler->IsBestRank);
    showPlace("new", best);
    ui->get<ItemStrip>("awards")->showAwards(awardsOf(kArenaHandler->AwardList));
}

void qoArenaHistoryBestWnd::present() {
    if (!kArenaHandler->ArenaBaseInfo) return;
    g_Audio.playSound("audio/sound/ui_herostar.mp3");
    // The numbers are filled in before the three parts are revealed.
    refresh();
    reveal(0, {{ui->node("ranks"), 0.25f}, {ui->node("earned"), 0.25f}, {ui->node("daily"), 0}});
}
