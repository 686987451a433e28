/*
 * Fills the controls that several god weapon windows share: each function takes a layout, finds
 * the nodes by fixed names and writes into them, so a layout must hold the names its function
 * uses. Nothing is kept here between calls. A price is shown by showPrice, and leadToWhatLacks
 * sends the player to where he can get what it still needs.
 */
#include "godParts.h"
#include "client/player/qoSelf.h"
#include "client/ui/qoIconHelper.h"
#include "features/bag/price.h"
#include "features/bag/qoGetWayHandler.h"
#include "features/items/needs.h"
#include "features/items/qoItem.h"
#include "features/shop/shop.h"
#include "rules/common/constants.h"
#include "rules/gods/qoGodTables.h"
#include <fmt/core.h>

namespace godParts {

Value godInfo() { return g_GameData["GodInfo"]; }

void showGod(const Layout& ui, int god) {
    auto* record = qoGodBaseTable.find(god);
    if (!record) return;
    ui.label("name")->show(record->name);
    ui.label("description")->show(record->desc);
    ui.image("type")->show(fmt::format("image/godequip/godequip_type{}.png", record->type + 1));
}

void showStar(Image& badge, int star) {
    // A star outside 1 to GOD_MAX_STAR has no picture, so the badge is left as it was; hiding it
    // is up to the caller.
    if (star >= 1 && star <= GOD_MAX_STAR) badge.show(fmt::format("image/godequip/godequip_class{}.png", star));
}

void showSkill(const Layout& ui, int skill, int level) {
    ui.image("skill")->show(qoIconHelper::getGodSkillIconPath(skill));
    ui.node("skill")->grey = level > 0 ? Node::AsAbove : Node::Yes;
    ui.node("levelBadge")->visible = level > 0;
    ui.digits("level")->show(level);
}

void showPrice(const Layout& ui, const godRules::Price& price) {
    ui.get<qoItem>("stones")->refreshAward(price.stones, {.count = false});
    ui.get<qoItem>("gold")->refreshAward(price.gold, {.count = false});
    showNeed(*ui.digits("stonesOwned"), price.stones);
    showNeed(*ui.digits("goldNeeded"), price.gold);
}

bool leadToWhatLacks(qoBaseWnd& from, const godRules::Price& price) {
    // Stones come first: if both are short, only the way to the stones opens. The calling window
    // gives way only when something was opened.
    if (!canPay({price.stones})) kGetWayHandler->openGetWay(price.stones.id, price.stones);
    else if (!canPay({price.gold})) showGoldenTouch(EExchangeType::Gold);
    else return false;
    from.giveWay();
    return true;
}

}
