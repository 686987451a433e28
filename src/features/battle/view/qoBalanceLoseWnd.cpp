// After a fight that was lost: how to get stronger.
#include "client/core/qoMemoryManager.h"
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/effects.h"
#include "combatWindow.h"
#include "features/battle/battle.h"
#include "features/battle/qoCombatSystem.h"
#include "features/campaign/campaign.h"
#include "features/city/qoFunHelper.h"
#include "features/city/qoLinkHelper.h"
#include "features/hero/hero.h"
#include "features/lineup/lineup.h"
#include "features/tech/tech.h"
#include "settlement.h"

class qoBalanceLoseWnd : public qoBaseWnd {
public:
    void init() override;
    bool onBack() override {
        // Back does what the return button does. The press counts as handled even if onReturn
        // ignores it because the button isn't out yet.
        onReturn();
        return true;
    }
    void refreshResultData();
private:
    const Ref<Node> clock = make<Node>();
    void link(void (*open)());
    void onRetry();
    void onReturn();
    Ref<Node> award;
    Ref<Digits> lbAward;
    std::vector<Ref<Node>> ways;
    Ref<Button> btnDamageStat, btnRetry, btnReturn;
};

static Window<qoBalanceLoseWnd> window("BalanceLose", Dark);
void showBalanceLose() { window.show().refreshResultData(); }

void qoBalanceLoseWnd::init() {
    add(clock);
    Layout ui = load("xkbi/balance_lose.xkbi");
    ui.node("title")->grey = Yes;
    award = ui.node("award");
    lbAward = ui.digits("lbAward");
    btnDamageStat = ui.button("btnDamageStat");
    btnRetry = ui.button("btnRetry");
    btnReturn = ui.button("btnReturn");
    // btnTech must stay first: refreshResultData greys ways.front() while the tech building is
    // locked.
    for (const char* name : {"btnTech", "btnParter", "btnSkill", "btnEquip"}) ways.push_back(ui.node(name));
    ui.onTap("btnTech", [this] {
        // While the building is locked the player gets a tip and this window stays. Only an open
        // building leads on through link.
        if (!qoFunHelper::isBuildingLockAndTip(EBuildingType::Tech)) link([] { showTechWnd({}); });
    });
    ui.onTap("btnParter", [this] { link(showHeroListWnd); });
    ui.onTap("btnSkill", [this] { link(showHeroListWnd); });
    // link takes a plain function pointer, so the lambdas passed to it can't capture anything.
    ui.onTap("btnEquip", [this] { link([] { execLink("equip"); }); });
    btnDamageStat->tap = [] { showBalanceData(g_GameData["balanceData"], g_CombatSystem.mode->type); };
    btnRetry->tap = [this] { onRetry(); };
    btnReturn->tap = [this] { onReturn(); };
}

void qoBalanceLoseWnd::refreshResultData() {
    hideCombatUI();
    hideCombatHeros();
    g_MemMgr.testFreeUnusedMem();
    CombatType type = g_CombatSystem.mode->type;
    award->visible = g_CombatSystem.awardRank > 0;
    lbAward->show("+" + std::to_string(g_CombatSystem.awardRank));
    // Only a campaign level can be tried again, as onRetry reopens its dialog from the level's
    // type, force and id.
    btnRetry->visible = type == COMBAT_TYPE_LEVEL;
    btnDamageStat->visible = type != COMBAT_TYPE_MAZENPC && type != COMBAT_TYPE_MAZEPLAY;
    btnReturn->visible = true;
    // Laid out after visibility is settled, since which buttons are shown depends on the type of
    // fight.
    layRow({btnDamageStat, btnRetry, btnReturn}, width / 2, 20);
    ways.front()->grey = qoFunHelper::isBuildingLockNoTip(EBuildingType::Tech) ? Yes : AsAbove;
    Reveal reveal{*clock};
    // The order of these calls is the order of appearance: the award, the ways to grow stronger,
    // and last the buttons.
    reveal.next(*award);
    for (auto& way : ways) {
        way->visible = true;
        reveal.next(*way);
    }
    for (auto& button : {btnDamageStat, btnRetry, btnReturn}) reveal.next(*button);
}

// Once he has grown stronger he finds himself where the fight was chosen.
void qoBalanceLoseWnd::link(void (*open)()) {
    // The settlement closes and the mode returns before open runs, so the new window comes up over
    // the mode and not over a finished battle.
    closeSettlement(*this);
    returnToMode(false);
    open();
}

void qoBalanceLoseWnd::onRetry() {
    // Held in a local before anything closes, so that the dialog opened at the end doesn't hang on
    // what closing leaves in g_CombatSystem.
    Value ack = g_CombatSystem.ack;
    closeSettlement(*this);
    gotoPrevWnd();
    showLevelDialog(ack["LevelType"].num(), ack["ForceId"].num(), ack["LevelId"].num());
}

void qoBalanceLoseWnd::onReturn() {
    // The back key also leads here, and may be pressed before the button has appeared; until then
    // there is no leaving.
    if (!btnReturn->visible) return;
    closeSettlement(*this);
    returnToMode(false);
}
