// An opponent with his line-up, and the way into a fight against him.
#include "arena.h"
#include "client/ui/Window.h"
#include "features/items/ItemStrip.h"
#include "features/lineup/embattle.h"
#include "features/rank/qoRankHandler.h"
#include "features/rank/standings.h"
#include "msg_Arena.h"
#include "qoArenaHandler.h"
#include <optional>

// Keeps the opponent's PlayerFormationInfo from present until the fight is chosen. The button's
// grey depends on the challenges left and not on the opponent, so refresh can run by itself.
class qoArenaPlayerWnd : public qoBaseWnd {
public:
    void init() override;
    void present(const Value& entry);
    void refresh() override { ui->node("btnFight")->grey = kArenaHandler->hasArenaCanFight() ? AsAbove : Yes; }
private:
    void onFight();
    std::optional<Layout> ui;
    Value opponent;
};

static Window<qoArenaPlayerWnd> window("ArenaPlayer", Dark | Outside);
void showArenaPlayerWnd(const Value& opponent) { window.show().present(opponent); }

void qoArenaPlayerWnd::init() {
    ui.emplace(load("xkbi/arena_player.xkbi"));
    ui->onTap("btnFight", [this] { onFight(); });
}

void qoArenaPlayerWnd::present(const Value& entry) {
    opponent = entry["PlayerFormationInfo"];
    // An entry without a line-up record fills nothing, and onFight checks the same condition
    // before it goes on.
    if (!opponent.isRecord()) return;
    Value info = opponent["PlayerTipsInfo"];
    bool hidden = !kOsRankHandler->canShowArenaInfo();
    showPlayerCard(*ui, info, hidden);
    ui->digits("rank")->show(info["Rank"].num());
    ui->label("legion")->show(info["LegionName"] ? info["LegionName"].text() : "无");
    auto heroes = ui->get<ItemStrip>("heroes");
    heroes->showHeroes(opponent["HeroList"], hidden);
    for (auto& cell : heroes->filled()) cell->setNeedTip(false);
    refresh();
}

// Hands the fight over to the line-up screen: fight sends the request to the server, leave brings
// the player back to the arena.
void showEmbattleArena(const Value& opponent) {
    Embattle fight = against(opponent);
    fight.scene = ArenaScene;
    fight.knowledge = true;
    // The id is read out now, so the request names this opponent whatever the window holds by
    // then.
    fight.fight = [id = opponent["PlayerTipsInfo"]["PlayerId"].whole()] { WS_Arena_FightStart_Req(id); };
    fight.leave = showArenaWnd;
    embattle(fight);
}

void qoArenaPlayerWnd::onFight() {
    // canChanllenge comes first because it tells the player itself why he can't fight.
    if (!kArenaHandler->canChanllenge() || !opponent.isRecord()) return;
    // The arena and this window both go before the line-up screen opens.
    hideArenaWnd();
    hide();
    showEmbattleArena(opponent);
}
