// What the tower pays once: for passing a layer for the first time, and for the score of all climbs together.
#include "tower.h"
#include "msg_Pata.h"
#include "qoPataHandler.h"
#include "qoPataTables.h"
#include "rank/parts.h"
#include "task/claimed.h"
#include "task/msg_TargetTask.h"
#include "task/qoTargetTaskTable.h"
#include "ui/ItemStrip.h"
#include "ui/Window.h"
#include "ui/bubble.h"
#include <algorithm>
#include <fmt/core.h>
#include <optional>

// The most rows the first window lists, and the size of a page in the second.
static constexpr int PageCount = 10;

class qoPataFirstAwardWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh();
private:
    Ref<Rows> targets;
};

static Window<qoPataFirstAwardWnd> firstAwards{"PataFirstAward", Dark, showPataFirstAwardWnd};
void showPataFirstAwardWnd() { firstAwards.show().refresh(); }

void qoPataFirstAwardWnd::init() {
    Layout ui = load("xkbi/pataFirstAward.xkbi");
    targets = ui.rows("targets");
    targets->empty = ui.node("none");
    on(Event_TargetTask_Award, [this] { refresh(); });
}

// Lists the unclaimed targets of the tower by rising layer, the first ten at most: with 14 open,
// four wait until others are claimed. The event registered in init brings it back here, so a
// claimed row gives way to the next.
void qoPataFirstAwardWnd::refresh() {
    std::vector<const qoTargetTaskRecord*> open;
    for (auto& target : qoTargetTaskTable)
        if (target.type == ETargetTaskType::Pata && !isTargetClaimed(target.type, target.id)) open.push_back(&target);
    std::ranges::stable_sort(open, {}, &qoTargetTaskRecord::param2);
    targets->fill(std::min(int(open.size()), PageCount), [&](const Layout& row, int i) {
        bool passed = kPataHandler->hasPassed(open[i]->param2);
        row.label("title")->show(fmt::format("首次通过{}层获得：", open[i]->param2));
        row.get<ItemStrip>("awards")->showAwards(open[i]->award);
        row.button("btnClaim")->grey = passed ? AsAbove : Yes;
        // The id is copied because open is gone by the time of the tap. The button answers even
        // when grey, with a hint instead of a request.
        row.onTap("btnClaim", [passed, id = open[i]->id] { passed ? WS_TargetTask_Award_Req(id) : showBubble("首次通过可获得奖励"); });
    });
}

// ---- The score

class qoPataScoreAwardWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh();
private:
    void showPage(int number, int cell = 0);
    // Empty until init loads the layout; refresh and showPage rely on it being there.
    std::optional<Layout> ui;
    int page = 0;
};

static Window<qoPataScoreAwardWnd> scoreAwards{"PataScoreAward", Dark, showPataScoreAwardWnd};
void showPataScoreAwardWnd() { scoreAwards.show().refresh(); }

void qoPataScoreAwardWnd::init() {
    ui.emplace(load("xkbi/pata_scoreaward.xkbi"));
    ui->onTap("btnLeft", [this] { showPage(page - 1); });
    ui->onTap("btnRight", [this] { showPage(page + 1); });
    // A hidden window needs no update, as showPataScoreAwardWnd refreshes it anyway.
    on(Event_PataRefreshAck, [this] { if (isShow()) refresh(); });
}

// Adds up the awards of all claimed scores, one entry for each pair of type and id: 100 and 50 of
// the same thing become a single 150. The entries keep the order in which they first occur.
static std::vector<Award> claimedSum() {
    std::vector<Award> sum;
    for (auto& row : qoPataScoreAwardTable) {
        if (!kPataHandler->isScoreClaimed(row.score)) continue;
        for (auto& award : row.awardList) {
            auto same = std::ranges::find_if(sum, [&](auto& other) { return other.type == award.type && other.id == award.id; });
            if (same == sum.end()) sum.push_back(award);
            else same->count += award.count;
        }
    }
    return sum;
}

void qoPataScoreAwardWnd::refresh() {
    auto sum = claimedSum();
    showPlayerCard(*ui, ownPlayerCard());
    ui->digits("total")->show(kPataHandler->part("BaseInfo")["TotalScore"].num());
    ui->node("claimedTitle")->visible = !sum.empty();
    ui->get<ItemStrip>("claimed")->showAwards(sum);
    // An index of 23 opens page 2 at its cell 3.
    showPage(kPataHandler->getJiFenIndex() / PageCount, kPataHandler->getJiFenIndex() % PageCount);
}

// A cell is in one of three states: taken, claimable or still far. Without ScoreAwardInfo nothing
// is claimable, even if the total score is high enough.
static void showScoreAward(const Layout& cell, const qoPataScoreAwardRecord& row) {
    bool claimed = kPataHandler->isScoreClaimed(row.score);
    bool claimable = !claimed && kPataHandler->part("ScoreAwardInfo") && row.score <= kPataHandler->part("BaseInfo")["TotalScore"].num();
    cell.digits("score")->show(row.score);
    cell.get<ItemStrip>("awards")->showAwards(row.awardList);
    cell.button("touch")->grey = claimed ? Node::Yes : Node::AsAbove;
    cell.button("touch")->selected = cell.node("claimable")->visible = claimable;
    cell.node("taken")->visible = claimed;
    cell.node("far")->visible = !claimed && !claimable;
    if (claimable) cell.onTap("touch", [score = row.score] { WS_Pata_GetScoreAward_Req(score); });
}

// Numbers outside the table are ignored and the page stays, so the arrows need no limits of their
// own. With 23 rows, page 2 has 3 left, while page 3 has -7 and is refused.
void qoPataScoreAwardWnd::showPage(int number, int cell) {
    auto& table = qoPataScoreAwardTable;
    int first = number * PageCount, left = int(table.end() - table.begin()) - first;
    if (number < 0 || left <= 0) return;
    page = number;
    ui->label("page")->show(fmt::format("{}-{}", first + 1, first + PageCount));
    Rows& cells = *ui->rows("cells");
    cells.fill(std::min(left, PageCount), [&](const Layout& layout, int i) { showScoreAward(layout, table.begin()[first + i]); });
    // The first four cells leave the row at its start; a later one scrolls by its full distance,
    // so cell 6 by six steps. The arrows pass no cell and so begin at the start.
    cells.scrollTo({cell < 4 ? 0 : cells.step * float(cell), 0});
}
