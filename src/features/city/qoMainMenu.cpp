/*
 * Ties the buttons of the main layout to the windows they open, by one table of entries. The
 * constructor puts a tap on each button, which asks for the feature's lock first and then calls
 * the entry's function. refresh goes through the same table for the red dots and the grey of
 * locked buttons, so it has to be called again when either may have changed.
 */
#include "qoMainMenu.h"
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoSelf.h"
#include "client/ui/effects.h"
#include "features/bag/bag.h"
#include "features/campaign/campaign.h"
#include "features/friends/qoFriendHandler.h"
#include "features/hero/hero.h"
#include "features/lineup/lineup.h"
#include "features/task/task.h"
#include "qoFunHelper.h"

static void openCampaign() { showWarPath(ELevelType::Normal); }
static void openTasks() { showTaskWnd(qoFunHelper::isLockNoTip(EFuncType::DailyTask) ? ETaskType::Success : ETaskType::Daily); }

namespace {
struct MenuEntry {
    const char *button, *dot;
    // 0 means that no red point belongs to the entry; refresh then leaves its dot to a rule of its
    // own.
    int red;
    void (*open)();
    int lock = 0;  // the feature that must be open
};
}
static const MenuEntry entries[] = {
    {"menuFormation", "notifyFormation", ERedPointType::Formation, [] { showFormationWnd(); }},
    {"menuHero", "notifyHero", ERedPointType::Hero, showHeroListWnd},
    {"menuBag", "notifyBag", ERedPointType::Bag, showBagWnd},
    {"menuFriend", "notifyFriend", ERedPointType::Friend, [] { kFriendHandler->openFriend(); }, EFuncType::Friends},
    {"menuTask", "notifyTask", ERedPointType::Task, openTasks, EFuncType::MainTask},
    {"menuFight", "notifyFight", ERedPointType::GameLevel, openCampaign},
    {"menuPreshow", "notifyPreshow", 0, showHandBoolListWnd},
};

qoMainMenu::qoMainMenu(const Layout& main) : ui(main) {
    for (auto& entry : entries)
        ui.onTap(entry.button, [&entry] {
            // Without a lock the second question isn't asked. With one, the asking itself tells
            // the player what is missing.
            if (!entry.lock || !qoFunHelper::isLockAndTip(entry.lock)) entry.open();
        });
    ui.onTap("btnHitMe", openCampaign);
    hint = ui.node("spriteHitMe");
    bob(*hint, 5, 2);
}

void qoMainMenu::refresh() {
    ui.get<Dot>("notifyPreshow")->show(hasHandbookAward());
    for (auto& entry : entries) {
        if (entry.red) ui.get<Dot>(entry.dot)->show(kRedPointHandler->hasRedPoint(entry.red));
        ui.node(entry.button)->grey = entry.lock && qoFunHelper::isLockNoTip(entry.lock) ? Node::Yes : Node::AsAbove;
    }
    hint->visible = g_Self->getLevel() >= 5 && g_Self->getLevel() <= 20;
}
