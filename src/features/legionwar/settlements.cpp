// How a fight of the war ends, against a player and against a boss. Both lead back to the point.
#include "client/core/qoMemoryManager.h"
#include "client/ui/Window.h"
#include "features/battle/battle.h"
#include "features/battle/qoCombatSystem.h"
#include "features/battle/view/combatWindow.h"
#include "features/battle/view/qoBalanceHero.h"
#include "features/battle/view/settlement.h"
#include "features/items/rareAwards.h"
#include "features/rank/standings.h"
#include "legionwar.h"
#include "qoLegionWarHandler.h"
#include "rules/common/constants.h"
#include "warDisplay.h"
#include <optional>

namespace {

// The windows for both endings build on this. arrange has to run in init before anything else,
// because ui stays empty until the layout is loaded and the refreshResultData methods use it
// unchecked. clock joins the window as a node of its own, and the reveals are run on it.
class Settlement : public qoBaseWnd {
public:
    // The return button and the back action both come through here, so either way out closes the
    // settlement first and then asks for the point the fight was about.
    bool onBack() override {
        closeSettlement(*this);
        askLegionWarPoint();
        return true;
    }
protected:
    void arrange(const char* file) {
        add(clock);
        ui = load(file);
        ui->onTap("btnReturn", [this] { onBack(); });
    }
    std::optional<Layout> ui;
    const Ref<Node> clock = make<Node>();
};

class qoLegionWarBalanceWnd : public Settlement {
public:
    void init() override {
        arrange("xkbi/legionwarbalance.xkbi");
        ui->onTap("btnDamageStat", [] { showBalanceData({}, COMBAT_TYPE_LEGIONBATTLE); });
        // The cards are made once, as many as a side has cells, and used again for each fight. The
        // vector and the node "heros" both hold them, so later code can reach them by index.
        for (int i = 0; i < MAX_FIGHT_CELL; i++) ui->node("heros")->add(cards.emplace_back(make<qoBalanceHero>()));
    }

    void refreshResultData() {
        // A result above Fail counts as a victory; Fail itself and whatever ranks below it get the
        // picture and text of a defeat.
        bool won = g_CombatSystem.result > EBattleResult::Fail;
        hideCombatUI();
        hideCombatHeros();
        g_MemMgr.testFreeUnusedMem();
        showPlayerCard(*ui, ownPlayerCard());
        ui->image("title")->show(won ? "image/balance/balance_胜利.png" : "image/balance/balance_lose_惜败.png");
        ui->label("outcome")->show(won ? "成功击败对手，将对手送回本营" : "成功消耗对手1点行动力");
        showHeroes();
        Reveal reveal{*clock};
        // The cards follow each other at steps of 0.125. The callback keeps a bare pointer, which
        // holds good because cards never shrinks while the window lives.
        for (auto& card : cards)
            reveal.next(*card, 0.125f, [card = card.get()] {
                card->animHeroExpUp();
                card->animSkillExpUp();
            });
        ui->node("btnDamageStat")->visible = true;
        reveal.next(*ui->node("btnDamageStat"));
    }
private:
    void showHeroes() {  // the first stands on the right, as in the fight
        // All are hidden first, so that nobody from an earlier fight remains, even where there is
        // no battle to read from.
        for (auto& card : cards) card->visible = false;
        if (!g_CombatSystem.battle) return;
        auto& own = g_CombatSystem.battle->result.heros[0];
        size_t count = std::min(own.size(), cards.size());
        // The order is turned round: of three heroes, own[0] goes to cards[2] and own[2] to
        // cards[0]. count keeps the index inside both lists if one is longer than the other.
        for (size_t i = 0; i < count; i++) cards[count - 1 - i]->refresh(own[i].templateId, own[i].mvp, false);
        layRow({cards.begin(), cards.end()}, 0, 12);
    }
    std::vector<Ref<qoBalanceHero>> cards;
};

class qoLegionWarBossBalanceWnd : public Settlement {
public:
    void init() override { arrange("xkbi/legionwar_balance.xkbi"); }

    // The damage comes from the war's handler and the awards from the combat system, so both have
    // to be filled in before this window is shown.
    void refreshResultData() {
        hideCombatUI();
        hideCombatHeros();
        ui->digits("damage")->show(kLegionWarHandler->HurtHp);
        showShining(*ui, awardsOf(g_CombatSystem.awardList), {.name = true});
        ui->node("btnReturn")->visible = true;
        Reveal(*clock).next(*ui->node("btnReturn"));
    }
};

}

static Window<qoLegionWarBalanceWnd> balance("LegionWarBalance", Dark);
void showLegionWarBalance() { balance.show().refreshResultData(); }

static Window<qoLegionWarBossBalanceWnd> bossBalance("LegionWarBossBalance", Dark);
void showLegionWarBossBalance() { bossBalance.show().refreshResultData(); }
