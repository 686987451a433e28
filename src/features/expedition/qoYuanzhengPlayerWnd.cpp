// Who guards the hole that was picked, and what beating him pays.
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "expedition.h"
#include "features/city/rest.h"
#include "features/items/ItemStrip.h"
#include "features/lineup/embattle.h"
#include "features/lineup/lineup.h"
#include "features/rank/standings.h"
#include "msg_Bgz.h"
#include "qoYuanzhengHandler.h"
#include "rules/expedition/qoBgzTables.h"
#include <optional>
#include <tuple>

namespace {

// Shows the guard that lies in the handler's formationInfo and passes the same record on to the
// line-up screen when the fight is chosen.
class qoYuanzhengPlayerWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
private:
    void onFight();
    std::optional<Layout> ui;
};

Window<qoYuanzhengPlayerWnd> window("YuanzhengPlayer", Dark | Outside);

void qoYuanzhengPlayerWnd::init() {
    ui = load("xkbi/yuanzheng_player.xkbi");
    ui->onTap("btnFight", [this] { onFight(); });
    // The hole is read when the request goes out, so currBtnIndex has to be set before that.
    askAnew(gameDay, [] { WS_Bgz_GetBossInfo_Req(kYuanzhengHandler->currBtnIndex); });  // each day has other guards
}

void qoYuanzhengPlayerWnd::refresh() {
    Value guard = kYuanzhengHandler->formationInfo;
    // Without a guard the controls stay as they are.
    if (!guard) return;
    showPlayerCard(*ui, guard["PlayerTipsInfo"]);
    Value legion = guard["PlayerTipsInfo"]["LegionName"];
    // A guard without a legion gets an empty label, or the name from the guard shown before would
    // remain.
    ui->label("legion")->show(legion.isText() ? legion.text() : "");
    ui->get<ItemStrip>("heroes")->showHeroes(guard["HeroList"]);
    ui->get<ItemStrip>("awards")->showAwards(bgzLevelAward(kYuanzhengHandler->getLayer()));
    ui->node("btnFight")->grey = kYuanzhengHandler->getFightsLeft() ? AsAbove : Yes;
}

static void showEmbattleYuanzheng(const Value& guard, int index) {
    constexpr int Scene = 19;
    Embattle fight = against(guard);
    fight.scene = Scene;
    fight.refusal = [] { return whyItRests(EFuncType::Bgz); };
    auto hole = [index] {
        // Holes count from 1 and LayerList from 0, so hole 3 is entry 2.
        return std::tuple(gameDay(), kYuanzhengHandler->getLayer(), g_GameData["BgzInfo"]["LayerList"][index - 1]["State"].num());
    };
    // drawnUpFor is worked out once, when the line-up opens, and hole() again at the start of the
    // fight. A line-up opened on layer 2 is therefore not sent once the record says layer 3, nor
    // after the game day or the hole's State has changed.
    fight.fight = [index, hole, drawnUpFor = hole()] {
        if (hole() == drawnUpFor) return WS_Bgz_FightStart_Req(index);
        hideEmbattle();  // over night the tomb has closed over, or on a detour he has explored it: others guard its holes
        showYuanZhengWnd();
    };
    fight.leave = showYuanZhengWnd;
    embattle(fight);
}

void qoYuanzhengPlayerWnd::onFight() {
    // The grey set in refresh doesn't stand in for this test, which also tells the player the
    // reason.
    if (!kYuanzhengHandler->getFightsLeft()) return showBubble("本轮挑战次数已用完");
    hide();
    showEmbattleYuanzheng(kYuanzhengHandler->formationInfo, kYuanzhengHandler->currBtnIndex);
}

}

void showYuanzhengPlayerWnd() { window.show().refresh(); }
