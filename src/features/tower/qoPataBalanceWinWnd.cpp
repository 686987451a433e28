// After a fight in the tower that was won: the stars, the score that they make, and the awards.
#include "base/number.h"
#include "client/ui/Window.h"
#include "features/battle/battle.h"
#include "features/battle/qoCombatSystem.h"
#include "features/battle/view/combatWindow.h"
#include "features/battle/view/settlement.h"
#include "features/items/ItemStrip.h"
#include "qoPataHandler.h"
#include "rules/tower/qoPataTables.h"
#include "tower.h"
#include <algorithm>
#include <fmt/core.h>
#include <optional>

// Opened by showPataBalanceWin(), which draws the outcome from g_CombatSystem on each showing. The
// layout is optional because it is loaded only in init().
class qoPataBalanceWinWnd : public qoBaseWnd {
public:
    void init() override;
    void refreshResultData();
    bool onBack() override;
private:
    // Carries the timing of the reveal, and is added to the window in init() for that.
    const Ref<Node> clock = make<Node>();
    std::optional<Layout> ui;
};

static Window<qoPataBalanceWinWnd> window("PataBalanceWin", Dark);
void showPataBalanceWin() { window.show().refreshResultData(); }
void doShowPataBalance() {
    // Results from Win1 upwards count as won, whatever their stars.
    if (g_CombatSystem.result >= EBattleResult::Win1) showPataBalanceWin();
    else showBalanceLose();
}

void qoPataBalanceWinWnd::init() {
    add(clock);
    ui.emplace(load("xkbi/patabalance_win.xkbi"));
    ui->onTap("btnDamageStat", [] { showBalanceData({}, COMBAT_TYPE_PATA); });
    ui->onTap("btnReturn", [this] { onBack(); });
}

void qoPataBalanceWinWnd::refreshResultData() {
    hideCombatUI();
    hideCombatHeros();
    // Held to 1 to 3, the range of the star nodes. A result of 2 shows star1 and star2, hides
    // star3 and picks balance_star2.png.
    int stars = std::clamp(g_CombatSystem.result, 1, 3);
    // A layer without a row in the table has no base score, so the whole block of scores is
    // hidden. The layer comes from the snapshot, which must still name the one that was fought on.
    auto* match = qoPataMatchBossTable.find(kPataHandler->getLayer());
    ui->node("scores")->visible = match;
    if (match) {
        ui->digits("base")->show(match->baseScore);
        ui->digits("rate")->show(textOf(pataScoreRate(stars)));
        ui->digits("total")->show(textOf(match->baseScore * pataScoreRate(stars)));
    }
    ui->image("result")->show(fmt::format("image/balance/balance_star{}.png", stars));
    for (int i = 1; i <= 3; i++) ui->node(fmt::format("star{}", i))->visible = i <= stars;

    auto awards = ui->get<ItemStrip>("awards");
    awards->showAwards(awardsOf(g_CombatSystem.awardList));
    ui->node("btnReturn")->visible = true;
    Reveal reveal{*clock};
    // Only the filled cells take a turn in the reveal, and the return button follows the last of
    // them.
    for (auto& cell : awards->filled()) reveal.next(*cell);
    reveal.next(*ui->node("btnReturn"));
}

// The return button and the back action share this path, so the settlement is closed before the
// return to the mode either way.
bool qoPataBalanceWinWnd::onBack() {
    closeSettlement(*this);
    returnToMode(true);
    return true;
}
