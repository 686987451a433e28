/*
 * Decides where a player gets to when he opens the war, when its windows must give way to the
 * result, and which questions still hold, and it draws the small things the windows share. Opening
 * chooses between result, applications and map by the state of the war. It also notes in the
 * handler whether he came from the legion's grounds, which backToLegion reads when he leaves.
 * State and time are read afresh from the war's base info at each call, so nothing here keeps a
 * copy that could grow old.
 */
#include "warDisplay.h"
#include "client/player/qoSelf.h"
#include "client/ui/bubble.h"
#include "client/ui/named.h"
#include "client/ui/offer.h"
#include "client/ui/qoIconHelper.h"
#include "features/battle/qoCombatSystem.h"
#include "features/city/city.h"
#include "features/city/qoLinkHelper.h"
#include "features/legion/legion.h"
#include "features/legion/qoLegionHandler.h"
#include "legionwar.h"
#include "msg_LegionWar.h"
#include "qoLegionWarHandler.h"
#include "rules/common/colors.h"
#include "rules/common/texts.h"
#include "rules/legionwar/qoWarTables.h"
#include <algorithm>
#include <fmt/core.h>

void openLegionWar() {
    if (!g_Self->hasLegion()) return showBubble("未加入军团");
    if (!warBaseInfo().isRecord()) return;
    kLegionWarHandler->fromGrounds = shownWindow("LegionScene");
    // The state held here may still say Fighting when the time is already up. The base data is
    // then asked for anew before the result, and the map isn't opened.
    bool hasRunOut = warState() == ELegionWarState::Fighting && warTimeLeft() <= 0;  // he has yet to hear what came of it
    if (hasRunOut) refreshLegionWar();
    if (hasRunOut || isWarOver()) return WS_LegionWar_ResultInfo_Req();
    if (warState() != ELegionWarState::Fighting) return WS_LegionWar_ApplyList_Req();
    askLegionWarMap();
}

static Link way(
    "legion_battle",
    [] {
        // The window he came from is closed only if openLegionWar will get past its first two
        // checks; otherwise it stays under the bubble.
        if (g_Self->hasLegion() && warBaseInfo().isRecord()) hideBeStrongWnd();
        openLegionWar();
    },
    0, [] { return !g_Self->hasLegion(); });

void backToLegion() {
    if (kLegionWarHandler->fromGrounds && g_Self->hasLegion()) showLegionSceneWnd();
}

bool isAway(const qoBaseWnd& window) { return window.covered || g_CombatSystem.isFighting(); }

// A side that reaches the winning score ends the war before its time.
bool closesForResult(qoBaseWnd& window, int asker) {
    // Time or state alone is enough: with 300 seconds left the window stays as long as the state
    // is Fighting and closes once it is another. Without base info nothing is decided, and a
    // covered window or a running fight puts it off to a later call.
    if (isAway(window) || !warBaseInfo() || (warTimeLeft() > 0 && warState() == ELegionWarState::Fighting)) return false;
    closeWithAllOverIt(window);
    WS_LegionWar_GetBaseInfo_Req(asker);
    WS_LegionWar_ResultInfo_Req();
    return true;
}

static bool mayFight() { return warState() == ELegionWarState::Fighting && g_Self->hasLegion(); }

void askAtWar(const char* question, const Call& yes) {
    // The rest is remembered as it was when the question was put. The text turns empty as soon as
    // that has changed, the war has stopped or he has left his legion. question is kept as a bare
    // pointer, so pass a literal or a text that outlives the question.
    bool rests = kLegionWarHandler->isResting();
    askToPay([question, rests] { return std::string(mayFight() && kLegionWarHandler->isResting() == rests ? question : ""); }, yes);
}

void backToCamp() {
    if (mayFight()) WS_LegionWar_BackCity_Req();  // he may have been told of his defeat before the war ended
}

bool isNewcomer() {
    // Without a time of joining he counts as no newcomer, so missing data doesn't shut him out.
    Value joined = legionInfo()["JoinTm"];
    return joined && secondsSince(joined) < NewcomerSeconds;
}

bool isNewcomerAndTip() {
    if (isNewcomer()) showBubble("新加入的成员48小时才可参加战斗");
    return isNewcomer();
}

Color forceColor(int force) { return force == RedForce ? FONT_COLOR_RED : force == BlueForce ? FONT_COLOR_BLUE : FONT_COLOR_WHITE; }

// There is no seal for nobody: whatever isn't red gets the blue one, unlike forceColor, which has
// white for it.
const char* forceSeal(int force) { return force == RedForce ? "image/common/seal_red_红.png" : "image/common/seal_blue_蓝.png"; }

std::string strongpointPicture(int point, int holder) {
    // A camp is always painted in the colour of its own force, whatever holder the caller gives.
    if (isCamp(point)) holder = point;
    return fmt::format(
        "image/legionwar/{}_{}.png", qoWarMapPointTable[point].icon,
        holder == RedForce    ? "red"
        : holder == BlueForce ? "blue"
                              : "neutral");
}

std::string yieldPicture(int point) {
    auto& yields = qoWarMapPointTable[point].resAwardList;
    return yields.empty() ? "" : qoIconHelper::getAwardIconPath(yields[0].type).icon;
}

// The forces are taken by position, red first and blue second. most caps each bar by itself: with
// 0.99, a share of 1 is drawn as 0.99 and one of 0.4 stays.
void showHolds(const Layout& ui, const Value& forces, double most) {
    ui.bar("redHold")->show(std::min(forces[0]["OccupyPercent"].real(), most));
    ui.bar("blueHold")->show(std::min(forces[1]["OccupyPercent"].real(), most));
}

std::string serverLabel(const Value& server) {
    // Only the last four digits of the id are shown: 10012 becomes "S12", and the dash appears
    // only together with a name.
    std::string name = server["ServerName"].text();
    return fmt::format("S{}{}{}", server["ServerId"].num() % 10000, name.empty() ? "" : "-", name);
}
