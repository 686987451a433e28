/*
 * Draws a mode's score awards from the state function it was given, and hands a tapped award's
 * score to the given claim function. Opening and redrawing both go through refresh, which then
 * either turns to the page of the first unclaimed award or refills the current one. The state is
 * asked for again at each step, not kept here.
 */
#include "ScoreAwardWnd.h"
#include "features/items/ItemStrip.h"
#include "standings.h"
#include <algorithm>
#include <fmt/core.h>
#include <utility>

static constexpr int PageCount = 10;

void ScoreAwardWnd::init() {
    ui = load("xkbi/scoreaward.xkbi");
    ui->onTap("btnLeft", [this] { showPage(page - 1); });
    ui->onTap("btnRight", [this] { showPage(page + 1); });
}

void ScoreAwardWnd::present() {
    claimed = -1;
    refresh();
}

void ScoreAwardWnd::refresh() {
    ScoreAwards awards = state();
    auto sum = awards.totalAward();
    showPlayerCard(*ui, ownPlayerCard());
    ui->digits("total")->show(awards.total);
    ui->node("claimedTitle")->visible = !sum.empty();
    ui->get<ItemStrip>("claimed")->showAwards(sum);
    int next = awards.firstUnclaimed();
    if (std::exchange(claimed, awards.claimed.size()) != awards.claimed.size()) showPage(next / PageCount, next % PageCount);
    else fillPage();
}

// Numbers outside the table are ignored, so the arrows need no check of their own. The first four
// cells leave the list at its start: award index 23 is page 2, cell 3, and doesn't scroll, while
// 27 is cell 7 and scrolls seven steps.
void ScoreAwardWnd::showPage(int number, int cell) {
    if (number < 0 || number * PageCount >= state().table.end() - state().table.begin()) return;
    page = number;
    fillPage();
    Rows& cells = *ui->rows("cells");
    cells.scrollTo({cell < 4 ? 0 : cells.step * float(cell), 0});
}

// With 25 awards, page 2 has first = 20 and left = 5, so five cells are filled and the right arrow
// is grey.
void ScoreAwardWnd::fillPage() {
    auto& table = state().table;
    int first = page * PageCount, left = int(table.end() - table.begin()) - first;
    ui->label("page")->show(fmt::format("{}-{}", first + 1, first + PageCount));
    ui->rows("cells")->fill(std::min(left, PageCount), [&](const Layout& layout, int i) { showAward(layout, table.begin()[first + i]); });
    ui->node("btnLeft")->grey = page > 0 ? AsAbove : Yes;
    ui->node("btnRight")->grey = left > PageCount ? AsAbove : Yes;
}

void ScoreAwardWnd::showAward(const Layout& cell, const ScoreAward& row) const {
    bool claimed = state().isClaimed(row), claimable = state().isClaimable(row);
    cell.digits("score")->show(row.score);
    cell.get<ItemStrip>("awards")->showAwards(row.awardList);
    cell.button("touch")->grey = claimed ? Yes : AsAbove;
    cell.button("touch")->selected = cell.node("claimable")->visible = claimable;
    cell.node("taken")->visible = claimed;
    cell.node("far")->visible = !claimed && !claimable;
    if (claimable) cell.onTap("touch", [this, score = row.score] { claim(score); });
}
