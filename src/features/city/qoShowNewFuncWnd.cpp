/*
 * Keeps a queue of features that have opened for the player and announces them one at a time.
 * onSecond() finds those that have just opened and queues them, checkNewFunction() picks one when
 * the screen allows it, and the window's refreshFunRecord() takes it off the queue again. A flag
 * in the local configuration changes along with the queue, so an announcement still owed survives
 * a restart. onEnterGame() has to come first: while levelTold is 0, onSecond() queues nothing.
 */
#include "base/Store.h"
#include "city.h"
#include "client/core/qoAudioSystem.h"
#include "client/online/qoLogin.h"
#include "client/player/qoSelf.h"
#include "client/ui/Scene.h"
#include "client/ui/named.h"
#include "features/battle/qoCombatSystem.h"
#include "features/guide/qoGuide.h"
#include "features/tips/Celebration.h"
#include "features/tips/tips.h"
#include "newFunctions.h"
#include "qoFunHelper.h"
#include "qoLinkHelper.h"
#include <algorithm>
#include <utility>

// ---- What he has been told

Handler<NewFunctions> kNewFunctions;

// Account and server are part of the key, so that characters on one device do not share their
// flags: account "ab" on server 3 keeps function 12 under "ab_3_newfun_12".
static std::string keyOf(const std::string& what) { return g_Login.account + "_" + std::to_string(g_Login.lastServerId) + "_" + what; }
static std::string keyOf(int func) { return keyOf("newfun_" + std::to_string(func)); }  // "1" waits, "0" has been told, none is closed

int NewFunctions::level() { return g_Self->getLevel(); }

// The keys are built from g_Login at this moment, so account and server have to be set before the
// handler is made. The list holds addresses of table rows, which must stay where they are.
NewFunctions::NewFunctions() {
    for (auto& func : qoFunctionUnlockTable)
        if (qoGameCore::getConfigValue(keyOf(func.id)) == "1") waitShowNewFunList.push_back(&func);
}

// The empty flag is what makes a feature new: once it is queued or told, its flag is set and it no
// longer passes here.
static bool hasJustOpened(const qoFunctionUnlockRecord& func) {
    bool comesByRising = func.requireLevel > 0 || func.requireForce > 0;
    return comesByRising && func.showTime != EFunShowTime::NoTip && !qoFunHelper::isLockNoTip(func.id) &&
           qoGameCore::getConfigValue(keyOf(func.id)).empty();
}

// Told at 20 and now at 25, he passes the first test, and onSecond() queues what has opened in
// between. Told at 20 and now at 31, he is beyond 20 + 10, so whatever is open is marked as told
// without a word. The same happens when levelTold is 0 or above his present level.
void NewFunctions::onEnterGame() {
    constexpr int Most = 10;  // levels that may have gone untold: whoever has risen further has played on another device
    levelTold = numberOf(qoGameCore::getConfigValue(keyOf("level")));
    if (levelTold > 0 && levelTold <= level() && level() <= levelTold + Most) return;
    for (auto& func : qoFunctionUnlockTable) {
        if (qoFunHelper::isLockNoTip(func.id))
            qoGameCore::setConfigValue(keyOf(func.id), "");  // of one who has begun anew under his old name
        else setNewFunLocalFlag(func, false);
    }
    // The constructor may have queued features which the loop has just marked as told or closed.
    waitShowNewFunList.clear();
    tellLevel();
}

void NewFunctions::onSecond() {
    if (levelTold == 0) return;  // he is still on his way into the game
    for (auto& func : qoFunctionUnlockTable)
        if (hasJustOpened(func)) pushHomeFunShow(func);
}

// Returns the level told before, while the stored and the remembered one both move to the present
// level.
int NewFunctions::tellLevel() {
    qoGameCore::setConfigValue(keyOf("level"), level());
    return std::exchange(levelTold, level());
}

void NewFunctions::setNewFunLocalFlag(const qoFunctionUnlockRecord& func, bool waits) { qoGameCore::setConfigValue(keyOf(func.id), waits); }

// The early return keeps a feature from standing in the queue twice. Comparing addresses is
// enough, as the entries are rows of one table.
void NewFunctions::pushHomeFunShow(const qoFunctionUnlockRecord& func) {
    if (std::ranges::find(waitShowNewFunList, &func) != waitShowNewFunList.end()) return;
    waitShowNewFunList.push_back(&func);
    setNewFunLocalFlag(func, true);
}

void NewFunctions::popHomeFunShow(const qoFunctionUnlockRecord& func) {
    setNewFunLocalFlag(func, false);
    std::erase(waitShowNewFunList, &func);
}

// A rise in level gets past the first test even with an empty queue, since the level window is
// opened from here too. If that window opens, the features stay queued for a later call.
void NewFunctions::checkNewFunction() {
    if ((waitShowNewFunList.empty() && !hasRisen()) || g_Guide->isGuiding() || shownWindow("ShowNewFunc")) return;
    if (isOnTheWay()) return;  // but one that closes is followed at once: else the city would flash up
    bool home = isOnlyMainVisible();
    if (home && checkShowLevelUpWnd()) return;
    // At once means: after the fight that has opened it, and after he has been told of his rise.
    bool atOnce = !(g_CombatSystem.isFighting() || hasRisen() || dynamic_cast<Celebration*>(frontWindow()));
    // On the main screen the first in the queue is due, whatever its showTime. Elsewhere those
    // that are not Imm are passed over, so an Imm further back may come before them.
    auto isDue = [home, atOnce](auto* func) { return home || (atOnce && func->showTime == EFunShowTime::Imm); };
    auto due = std::ranges::find_if(waitShowNewFunList, isDue);
    if (due != waitShowNewFunList.end()) checkShowNewFuncWndImmRecord((*due)->id);
}

// ---- The announcement

class qoShowNewFuncWnd : public Celebration {
public:
    void init() override;
    void refreshFunRecord(const qoFunctionUnlockRecord& record);
private:
    void onGoto();
    const qoFunctionUnlockRecord* funRecord = nullptr;
    Ref<Node> title, effect, emblem, goTip, finish, close, light;
    Ref<Label> name;
    Ref<Image> picture;
};

static Window<qoShowNewFuncWnd> window("ShowNewFunc", DarkAll, [] { checkShowNewFuncWndImmRecord(EFuncType::Arena); });

// Returns false and opens nothing for an unknown function or one marked NoTip. Neither the lock
// nor the queue is asked here.
bool checkShowNewFuncWndImmRecord(EFuncType func) {
    auto* record = qoFunctionUnlockTable.find(func);
    if (!record || record->showTime == EFunShowTime::NoTip) return false;
    window.show().refreshFunRecord(*record);
    return true;
}

void qoShowNewFuncWnd::init() {
    ui = load("xkbi/show_newfunc.xkbi");
    title = ui->node("title");
    effect = ui->node("effect");
    goTip = ui->node("goTip");
    finish = ui->node("finish");
    last = close = ui->node("close");
    light = ui->node("light");
    name = ui->label("name");
    picture = ui->image("picture");
    emblem = ui->node("emblem");
    ui->onTap("finish", [this] { onBack(); });
    ui->onTap("btnGo", [this] { onGoto(); });
}

// A feature without a tutorial gives 0, which is still handed to execGuide().
static int stepOf(int func) {  // of the tutorial that explains it
    switch (func) {
    case EFuncType::DailyTask: return GUIDE_STEP_DAILYTASK;
    case EFuncType::Trial: return GUIDE_STEP_HEROTRAIL;
    case EFuncType::Tech: return GUIDE_STEP_TECH;
    case EFuncType::HeroRefresh: return GUIDE_STEP_HEROXIULIAN;
    case EFuncType::World: return GUIDE_STEP_WORLD;
    case EFuncType::Arena: return GUIDE_STEP_ARENA;
    case EFuncType::Pata: return GUIDE_STEP_PATA;
    case EFuncType::Bgz: return GUIDE_STEP_TUANSHU;
    }
    return 0;
}

// The feature counts as told as soon as it is shown, not when the window closes, so leaving the
// game in the middle does not bring it back. The address of the record is kept for onGoto(), so it
// must be a row of the table and no temporary.
void qoShowNewFuncWnd::refreshFunRecord(const qoFunctionUnlockRecord& record) {
    funRecord = &record;
    kNewFunctions->popHomeFunShow(record);
    name->show(record.name);
    picture->show(record.linkIcon);
    // The turning has no end of its own, so the old one is stopped before another begins when the
    // window is filled again.
    light->stop();
    light->run().turnBy(90, 1).repeat();
    g_Audio.playSound(UI_NEWHERO);
    reveal(0.5f, {{title, 0.125f}, {name, 0.125f}, {effect, 0.125f}, {emblem, 0.125f}, {goTip, 0.125f}, {finish, 0.125f}, {close, 0.125f}});
    g_Guide->execGuide(stepOf(record.id));
}

void qoShowNewFuncWnd::onGoto() {
    // close stands last in the list given to reveal(), and while it is invisible a tap on btnGo
    // does nothing.
    if (!close->visible) return;
    hide();
    execLink(funRecord->linkUrl);
}
