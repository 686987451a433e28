// All chapters side by side, in one of the three modes.
#include "campaign.h"
#include "client/core/qoAudioSystem.h"
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/effects.h"
#include "features/city/city.h"
#include "features/city/qoLinkHelper.h"
#include "features/gmactivity/qoGmActivityHandler.h"
#include "features/items/qoMoneyPanel.h"
#include "qoExpBonus.h"
#include "qoTreaSureHandler.h"
#include "qoWarPathHandler.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/common/constants.h"
#include "rules/player/qoFunctionUnlockTable.h"
#include <algorithm>
#include <fmt/core.h>

// Shows the row of chapters for one mode, with tabs to change mode and arrows for what lies out of
// sight. Opening goes through present, which clears the current mode and hands over to setMode;
// that settles locked modes, fills the row and scrolls to the furthest open chapter. A later
// refresh redraws in place without scrolling. levelType is shared by all of this: each cell reads
// it for its look, and a tap leads through enter to the chapter's own map.
class qoWarPathWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
    void present(ELevelType mode, int from);
private:
    struct Mode {
        Ref<Button> button;
        Ref<Node> twice, lock;
        Ref<Dot> notify;
    };
    void refreshAround();
    void setMode(ELevelType mode);
    void goToForces();
    void showForces();
    void showForce(const Layout& cell, int force);
    void enter(int force);
    void showArrows();

    ELevelType levelType = 0;  // 0 while it opens
    Mode modes[4];
    Ref<qoExpBonus> bonus;
    Ref<Rows> forces;
    Ref<Node> left, right;
    Ref<Button> earlier, later;  // where a chapter waits beyond those in sight
};

static Window<qoWarPathWnd> window("WarPath", FullScreen, [] { showWarPath(ELevelType::Normal); });
// The window is shown first, because present works on the nodes that init looks up.
void showWarPath(ELevelType level, int from) { window.show().present(level, from); }

static Link links[] = {
    {"normalLevel", [] { showWarPath(ELevelType::Normal); }},
    {"eliteLevel", [] { showWarPath(ELevelType::Elite); }, EFuncType::EliteLevel},
    {"nightmareLevel", [] { showWarPath(ELevelType::Nightmare); }, EFuncType::NightmareLevel},
};

static constexpr const char* modePictures[] = {"", "normal", "elite", "nightmare"};
// Indexed by mode like modePictures; modes count from 1, so entry 0 only fills the gap. Normal has
// no function to unlock, and isModeLocked answers for it before reading this table.
static constexpr EFuncType modeFuncs[] = {0, 0, EFuncType::EliteLevel, EFuncType::NightmareLevel};

// A harder mode opens with a boss beaten in the mode before it; the unlock table says in which
// chapter.
static bool isModeLocked(ELevelType mode) {
    return mode != ELevelType::Normal && !kWarPathHandler->isBossLevelPass(mode - 1, qoFunctionUnlockTable[modeFuncs[mode]].requireForce);
}

// Used for the dot on a chapter's cell as well as for those on the mode tabs, so both agree.
// Treasure counts in Normal only.
static bool waits(ELevelType mode, int force) {
    return kWarPathHandler->hasAvailableForceAward(mode, force) || (mode == ELevelType::Normal && kTreaSureHandler->hasRedPoint(force)) ||
           kRedPointHandler->hasTargetTaskRed(int(mode), 0, force);
}

void qoWarPathWnd::init() {
    Layout ui = load("xkbi/warpath.xkbi");
    using Money = EMoneyPanelResType;
    if (g_IOSTSCheck) ui.get<qoMoneyPanel>("money")->setMoneyTypeList({Money::Diamond, Money::Gold, Money::Tili});
    bonus = ui.get<qoExpBonus>("bonus");
    forces = ui.rows("forces");
    // The side arrows and their dots depend on the scroll position, so they follow each movement
    // of the list.
    forces->scrolled = [this] { showArrows(); };
    left = ui.node("left");
    right = ui.node("right");
    earlier = ui.button("earlier");
    later = ui.button("later");
    breathe(*left);
    breathe(*right);
    for (int mode = ELevelType::Normal; mode <= ELevelType::Nightmare; mode++) {
        Ref<Button> button = ui.button("mode" + std::to_string(mode));
        // mode is captured by value, as each button must keep its own number after the loop has
        // moved on.
        button->tap = [this, mode] { setMode(mode); };
        // A tab may come without a lock node, which is why refreshAround tests that one before
        // using it.
        modes[mode] = {button, findNode(button, "double"), findNode(button, "lock"), static_cast<Dot*>(findNode(button, "notify").get())};
    }
}

void qoWarPathWnd::refresh() {
    refreshAround();
    showForces();
    showArrows();
}

void qoWarPathWnd::present(ELevelType mode, int from) {
    // Without this, setMode would return at once when the window reopens in the mode it last
    // showed, and neither refill nor scroll the list. It also tells setMode that there is no mode
    // to fall back on.
    levelType = 0;
    refreshAround();
    setMode(mode ? mode : ELevelType::Normal);
    // Comes last, since setMode has just scrolled to the furthest open chapter. Chapters count
    // from 1, rows from 0.
    forces->showRow(from - 1);
}

void qoWarPathWnd::refreshAround() {
    constexpr EActDoubleDropType drops[] = {
        0, EActDoubleDropType::ForceNormal, EActDoubleDropType::ForceElite, EActDoubleDropType::ForceNightmare};
    for (int i = ELevelType::Normal; i <= ELevelType::Nightmare; i++) {
        modes[i].button->grey = isModeLocked(i) ? Yes : AsAbove;
        if (modes[i].lock) modes[i].lock->visible = isModeLocked(i);
        modes[i].twice->visible = kGmActivityHandler->getGmActivityDoubleDrop(drops[i]);
    }
    bonus->refresh();
    // After the bonus has refreshed itself, this can only hide it, not bring it back.
    bonus->visible = bonus->visible && !g_IOSTSCheck;
}

void qoWarPathWnd::setMode(ELevelType mode) {
    if (mode == levelType) return;
    if (isModeLocked(mode)) {
        showLockTipWnd(modeFuncs[mode]);
        // Locked Elite falls back to Normal, locked Nightmare to the mode in view, or to Normal
        // while opening. Tapping locked Nightmare from Elite therefore shows the tip and changes
        // nothing more, while opening with it shows the tip above Normal.
        mode = mode == ELevelType::Elite || !levelType ? ELevelType::Normal : levelType;
        if (mode == levelType) return;
    }
    // Set before the cells are filled, because showForce reads it; the list is filled before
    // goToForces scrolls it.
    levelType = mode;
    for (int i = ELevelType::Normal; i <= ELevelType::Nightmare; i++)
        modes[i].button->show(fmt::format("image/tab/tab_level_{}{}.png", modePictures[i], i == mode ? 1 : 2));
    showForces();
    goToForces();
}

// The furthest that is open is the fourth in view.
void qoWarPathWnd::goToForces() {
    // Counts up to the first chapter that isn't open and stops there, even if a later one were.
    int open = 0;
    while (open < qoForceTable.getMaxForceId() && kWarPathHandler->isVisibleForce(levelType, open + 1)) open++;
    // With 7 open the list moves 3 steps, leaving chapters 4, 5 and 6 before the seventh; up to 4
    // it stays at the start.
    forces->scrollTo({forces->step * float(std::max(open - 4, 0)), 0});
    showArrows();
}

// The next two chapters can be seen already.
void qoWarPathWnd::showForces() {
    // Normal progress sets the length in all modes, so each mode lists the same chapters. Chapter
    // 3 gives 6 rows and chapter 10 gives 12, unless the table ends earlier.
    int now = kWarPathHandler->levelModes[ELevelType::Normal].curForceId;
    int count = std::min(now < 4 ? 6 : now + 2, qoForceTable.getMaxForceId());
    forces->fill(count, [this](const Layout& cell, int i) { showForce(cell, i + 1); });

    // Nightmare's dot needs Elite to be unlocked as well, so a tab that can't be entered doesn't
    // call for attention.
    bool elite = !isModeLocked(ELevelType::Elite), nightmare = elite && !isModeLocked(ELevelType::Nightmare);
    for (int mode = ELevelType::Normal; mode <= ELevelType::Nightmare; mode++) {
        bool found = false;
        for (int force = 1; force <= count && !found; force++) found = waits(mode, force);
        modes[mode].notify->show(found && !g_IOSTSCheck && (mode == ELevelType::Normal || (mode == ELevelType::Elite ? elite : nightmare)));
    }
}

void qoWarPathWnd::showArrows() {
    // Offsets up to 1 count as being at the end, so a rounding remainder doesn't leave an arrow
    // standing.
    left->visible = forces->offset().x > 1;
    right->visible = forces->more(Scroll::Side) > 1;
    // Reads the dots inside the cells, so the cells must have been filled before this runs.
    pointToDot(*forces, "notify", *earlier, End::First);
    pointToDot(*forces, "notify", *later, End::Last);
}

// Looks at the Normal line-up whatever mode is shown, and returns 0 when no hero is marked as
// boss; showForce then leaves the cell's picture alone.
static int lordOf(int force) {  // who is fought last
    for (auto& hero : qoForceSetTable.getLevelHeroList(qoForceSetTable.getLastLevelId(force), ELevelType::Normal))
        if (hero.boss) return hero.templateId;
    return 0;
}

void qoWarPathWnd::showForce(const Layout& cell, int force) {
    constexpr int frames[] = {0xFFFFFF, 0xFFFFFF, 0xA055FF, 0xFF3755};
    auto& row = qoForceTable[force];
    bool open = kWarPathHandler->isVisibleForce(levelType, force);
    Ref<Button> button = cell.button("open");
    button->grey = open ? AsAbove : Yes;
    // Closed chapters can be tapped too, so that enter can tell what is missing.
    button->tap = [this, force] { enter(force); };
    cell.image("frame")->tint = rgb(open ? frames[levelType] : 0xFFFFFF);
    cell.image("picture")->show(fmt::format("image/warpath/forcelist/fl_forcetag_{}.jpg", force));
    if (int lord = lordOf(force)) cell.image("lord")->show(fmt::format("image/combat/bust/{}.png", lord));
    // Without a separator find gives npos, and min turns it into the length: the whole name goes
    // to the first label and the second substr is empty. With one, the separator goes along with
    // the second part.
    size_t dot = std::min(row.name.find("·"), row.name.size());
    cell.label("name")->show(row.name.substr(0, dot));
    cell.label("part")->show(fmt::format("第{}章{}", force, row.name.substr(dot)));  // what opens with a chapter names its number
    cell.node("lock")->visible = !open;
    cell.label("level")->show(g_Self->getLevel() < row.loginLevel ? fmt::format("({}级开启）", row.loginLevel) : "");
    cell.get<Dot>("notify")->show(waits(levelType, force));

    int won = kWarPathHandler->getForceStarCount(levelType, force), most = kWarPathHandler->getForceStarMax(levelType, force);
    auto stars = cell.get<Stars>("stars");
    stars->visible = open;
    // Whole-number division rounds down, so three stars mean that everything is won: 11 of 12
    // gives 33 / 12 = 2. A chapter without generals in this mode has most = 0 and must not be
    // divided by.
    stars->show(most ? won * 3 / most : 0, 3);
    cell.node("full")->visible = open && won >= most;
}

// The mode before is checked first, so its message names the boss still to be beaten. The window
// hides only after both checks, so a refused tap leaves the list open.
void qoWarPathWnd::enter(int force) {
    if (levelType != ELevelType::Normal && !kWarPathHandler->isBossLevelPass(levelType - 1, force))
        return showBubble(levelType == ELevelType::Elite ? "请先通关该章节普通模式" : "请先通关该章节精英模式");
    if (!mayEnterForce(levelType, force)) return;
    if (auto& sound = qoForceTable[force].sound; !sound.empty()) g_Audio.playSound(sound);
    hide();
    showWarForce(levelType, force);
}
