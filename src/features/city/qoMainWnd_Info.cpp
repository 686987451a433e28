/*
 * Shows the player's own data in the corner of his home. The constructor ties the taps to their
 * windows once; refresh() then reads g_GameData and g_Self anew each time and writes the whole
 * corner, ending with showExp() and showOffice(). Nothing read is kept between two calls, so a
 * change shows at the next refresh(). hasOffice() decides both how the office button looks and
 * what a tap on it does.
 */
#include "qoMainWnd_Info.h"
#include "base/number.h"
#include "city.h"
#include "client/player/qoSelf.h"
#include "client/ui/bubble.h"
#include "client/ui/effects.h"
#include "client/ui/qoIconHelper.h"
#include "features/mail/mail.h"
#include "features/mail/qoMailHandler.h"
#include "features/office/office.h"
#include "features/profile/player.h"
#include "features/shop/qoVipHandler.h"
#include "features/shop/shop.h"
#include "rules/common/colors.h"
#include "rules/common/constants.h"
#include "rules/office/qoOfficeTable.h"
#include "rules/player/qoFunctionUnlockTable.h"
#include "rules/player/qoHeadBorderTable.h"
#include "rules/player/qoPlayerUpgradeTable.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>

static int officeLevel() { return qoFunctionUnlockTable[EFuncType::CrossServer].requireLevel; }
// Both are needed: an office id other than 0 and the level that unlocks offices.
static bool hasOffice() { return g_GameData["OfficeBaseInfo"]["OfficeId"].num() && g_Self->getLevel() >= officeLevel(); }

// A required level of 0 leaves the tap without an answer.
static void openOffice() {
    if (hasOffice()) showOfficeWnd();
    else if (int level = officeLevel()) showBubble(fmt::format("玩家{}级开启【官职】", level));
}

qoMainWnd_Info::qoMainWnd_Info(const Layout& main) : ui(main) {
    ui.onTap("btnHead", [] {
        if (!g_IOSTSCheck) showSettingWnd();
    });
    ui.onTap("btnHeadExpTip", showMainExpTipWnd);
    ui.onTap("btnVip", showVipTequan);
    ui.onTap("btnOffice", openOffice);
    ui.onTap("btnMail", showMailWnd);
    // Set once; afterwards refresh() shows or hides btnMail itself.
    ui.get<Dot>("notifyMail")->show(true);
}

static bool hasVipGift() {  // one that he can still buy
    // At VIP level 0 the loop doesn't run and the answer is false; the upper bound keeps the
    // lookup within MAX_VIPLEVEL.
    for (int level = 1; level <= std::min(g_Self->getVipLevel(), MAX_VIPLEVEL); level++)
        if (kVipHandler->getVipGiftDetailByLevel(level)["State"].num() == 1) return true;
    return false;
}

void qoMainWnd_Info::refresh() {
    Value info = g_GameData["BaseInfo"];
    ui.image("spriteIcon")->show(qoIconHelper::getPlayerHeadIconPath(info["HeadId"].num()));
    ui.image("spriteBorder")->show(qoHeadBorderTable.getHeadBorderPath(info["HeadBorderId"].num()).image);
    ui.label("lbName")->show(g_Self->getName());
    ui.digits("lbLv")->show(g_Self->getLevel());
    ui.digits("lbVip")->show(g_Self->getVipLevel());
    ui.digits("lbFight")->show(g_Self->getFightValue());
    ui.button("btnMail")->visible = kMailHandler->hasAward();
    ui.image("vipgiftpop")->visible = hasVipGift();
    showExp();
    showOffice();
}

void qoMainWnd_Info::showExp() {
    auto bar = ui.bar("spriteProgress");
    auto text = ui.label("lbProgress");
    bool top = g_Self->getLevel() >= MAX_ROLE_LEVEL;
    double exp = g_GameData["BaseInfo"]["Exp"].real(), need = qoPlayerUpgradeTable.getExpNeed(g_Self->getLevel());
    text->show(top ? "已达最大等级" : textOf(exp) + "/" + textOf(need));
    text->color(top ? FONT_COLOR_RED : FONT_COLOR_WHITE);
    // Rounded up to whole hundredths, so the first bit of experience already shows: 1 of 300 gives
    // 0.33, then 1, then 0.01. A need of 0 leaves the bar empty instead of dividing by it.
    bar->show(top ? 0.99 : need > 0 ? std::ceil(100 * exp / need) / 100 : 0);
}

void qoMainWnd_Info::showOffice() {
    Value office = g_GameData["OfficeBaseInfo"];
    auto button = ui.button("btnOffice");
    bool active = hasOffice();
    button->visible = !g_IOSTSCheck;
    button->grey = active ? Node::AsAbove : Node::Yes;
    // AwardState 0 counts only together with an office, or a player without one could get the dot.
    ui.get<Dot>("notifyOffice")->show(active && office["AwardState"].num() == 0);
    // Without an office the badge falls back to quality 1, and the label below to the commoner's
    // name in white.
    ui.image("officeBadge")->show(fmt::format("image/office/office_{}.png", active ? office["OfficeQuality"].num() : 1));
    ui.label("lbOffice")->show(active ? qoOfficeTable.getNameAndColor(office["OfficeId"].num()).name : "庶民");
    ui.label("lbOffice")->color(active ? qoColor::getItemColor(office["OfficeQuality"].num()) : FONT_COLOR_WHITE);
}
