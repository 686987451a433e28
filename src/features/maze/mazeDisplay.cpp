// Parts that several of the maze's windows have.
#include "mazeDisplay.h"
#include "base/number.h"
#include "client/ui/bubble.h"
#include "client/ui/offer.h"
#include "engine/ZoomMap.h"
#include "features/items/qoItem.h"
#include "qoMazeHandler.h"
#include <cmath>
#include <fmt/core.h>

Ref<ZoomMap> bindMazeMap(const Layout& ui, float zoom) {
    auto map = ui.get<ZoomMap>("map");
    // zoomBy takes a difference, so this one leads from the present zoom to the wanted one: from
    // 1.0 to 0.8 it is -0.2.
    map->zoomBy(zoom - map->zoom());
    map->apart = 15;
    map->step = 0.005f;
    for (auto [button, step] : {std::pair("btnAdd", 0.05f), {"btnDec", -0.05f}})
        if (ui.has(button)) ui.onTap(button, [map = map.get(), step = step] { map->zoomBy(step); });
    return map;
}

bool canHaveMazeCombat() { return kMazeHandler->base("CombatNum") > 0 || kMazeHandler->left("BuyCombat") > 0; }

// Returns false even when a purchase is offered, so the caller stops here and the player starts
// again once he has paid.
bool hasMazeCombat() {
    if (kMazeHandler->base("CombatNum") > 0) return true;
    showBubble("挑战次数已用完");
    if (canHaveMazeCombat()) askBuyMazeCombat();
    return false;
}

void askBuyMazeCombat() {
    if (kMazeHandler->left("BuyCombat") <= 0) return showBubble("购买次数已用完");
    // Handed over as a function, so the count and the price are read whenever the question is put
    // together.
    auto question = [] {
        return fmt::format(
            "今日还可购买{}次。确定花{}钻石购买一次挑战次数吗？", kMazeHandler->left("BuyCombat"), kMazeHandler->base("BuyCombatCost"));
    };
    askToPay(question, WS_Maze_BuyCombatNum_Req);
}

void showMazeDefence(const Layout& ui) {
    Value info = kMazeHandler->mazeSelfMapInfo;
    // Attacks that didn't get through count as held. Of 3 attacks with 1 passed, 2 were held: 2 /
    // 3 * 10000 rounds to 6667, which gives 66.67%. Without attacks the rate is 0, which avoids
    // dividing by zero.
    double attacked = info["BeCombatCount"].num(), held = attacked - info["BePassCount"].num();
    ui.label("lbAttacked")->show(textOf(attacked) + "次");
    ui.label("lbHeld")->show(textOf(held) + "次");
    ui.label("lbRate")->show(textOf(attacked == 0 ? 0 : std::round(held / attacked * 10000) / 100) + "%");
}

void showMazeAwards(Rows& rows, const Value& awardList) {
    rows.fill(awardList, [](const Layout& row, const Value& award) { row.get<qoItem>("award")->refreshAward(award); });
}
