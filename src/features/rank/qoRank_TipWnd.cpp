// A glance at another player: who he is, and his line-up.
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "features/items/ItemStrip.h"
#include "msg_Player.h"
#include "rank.h"
#include "standings.h"
#include <optional>

// Opens a popup and spreads one formation record over its layout: PlayerBaseInfo goes through
// showPlayerCard, which fills just the controls this layout has, and HeroList goes to the strip of
// heroes. init loads the layout that present then uses.
class qoRank_TipWnd : public qoBaseWnd {
public:
    void init() override { ui.emplace(load("xkbi/rank_tip.xkbi")); }
    void present(const Value& formation);
private:
    std::optional<Layout> ui;
};

static Window<qoRank_TipWnd> window("RankTip", Dark | Outside);
void showRankTipWnd(const Value& formation) { window.show().present(formation); }

void qoRank_TipWnd::present(const Value& formation) {
    if (!formation) return;
    if (formation["PlayerBaseInfo"]) showPlayerCard(*ui, formation["PlayerBaseInfo"]);
    ui->get<ItemStrip>("heroes")->showHeroes(formation["HeroList"]);
}
