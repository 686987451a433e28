// What a sweep has brought, run by run, and the ways to go on: once more, ten times more, or by itself until there is enough of
// something.
#include "campaign.h"
#include "client/online/Mishap.h"
#include "client/player/qoSelf.h"
#include "client/ui/Scene.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "features/bag/bag.h"
#include "features/bag/price.h"
#include "features/city/newFunctions.h"
#include "features/friends/qoFriendHandler.h"
#include "features/items/qoItem.h"
#include "features/shop/shop.h"
#include "features/tips/tips.h"
#include "levelRules.h"
#include "msg_GameLevel.h"
#include "qoLevelSweepAward.h"
#include "qoWarPathHandler.h"
#include <fmt/core.h>
#include <utility>

static constexpr float Step = 0.05f;
static constexpr int AutoVip = 7;

// Returns all five cells in order, hidden ones too, so an index here matches the index in the
// award list. The layout has to make them qoItem, as showSweepAwards casts them.
static std::vector<Ref<Node>> cellsOf(const Layout& line) {
    std::vector<Ref<Node>> cells;
    for (int i = 1; i <= 5; i++) cells.push_back(line.node("award" + std::to_string(i)));
    return cells;
}

void showSweepAwards(const Layout& line, std::string_view title, const Value& awards) {
    line.label("title")->show(title);
    line.node("nothing")->visible = awards.size() == 0;
    auto cells = cellsOf(line);
    for (int i = 0; i < int(cells.size()); i++) {
        auto& cell = static_cast<qoItem&>(*cells[i]);
        // Hidden cells are the mark for empty places: popSweepAwards skips them and showAtOnce
        // leaves them hidden.
        cell.visible = i < awards.size();
        cell.tapTip = true;
        if (cell.visible) cell.refreshAward(awards[i]);
    }
}

static void pop(Node& node, float after) {
    node.visible = false;
    node.run()
        .wait(after)
        .then([&node] {
            node.visible = true;
            node.scale = 0.6f;
        })
        .scaleTo(1.1f, Step / 2)
        .scaleTo(1, Step / 2);
}

// The title starts at 0 and each visible cell one Step later than the part before. Three awards
// start at 0.05, 0.1 and 0.15, and 0.2 is returned, when the last has come to rest.
float popSweepAwards(const Layout& line) {
    line.root()->visible = true;
    pop(*line.label("title"), 0);
    float at = Step;
    for (auto& cell : cellsOf(line))
        if (cell->visible) {
            pop(*cell, at);
            at += Step;
        }
    return at;
}

// Shows one line and calls itself for the next when that one is done; past the last line it calls
// finish. The waiting run is on lines itself, so lines.stop() breaks the chain. finish is captured
// by value because the wait outlasts the caller's reference.
static void revealFrom(int line, Rows& lines, const Function<void()>& finish) {
    if (line == lines.count()) return finish();
    lines.showRow(line, Step);
    lines.run().wait(popSweepAwards(lines[line]) + Step).then([line, &lines, finish] { revealFrom(line + 1, lines, finish); });
}

static void showAtOnce(const Layout& line) {
    line.root()->visible = true;
    auto parts = cellsOf(line);
    parts.push_back(line.node("title"));
    for (auto& part : parts) {
        // Parts at rest are either shown already, or empty cells that have to stay hidden, or
        // belong to a line whose turn hasn't come. The last kind only needs its root visible, as
        // no pop has hidden them yet.
        if (!part->running()) continue;
        part->stop();
        part->visible = true;
        part->scale = 1;
    }
}

// Both ways to the end, the chain running out and a tap, pass through the same closing step, which
// frees the scrolling and takes the pad away before finish is called. Rows have to be filled
// beforehand, since visible cells decide the timing.
void revealSweep(Rows& lines, Pad& beside, const Function<void()>& finish) {
    for (int i = 0; i < lines.count(); i++) lines[i].root()->visible = false;
    lines.scrollTo({});
    // Ends a chain left from an earlier result, which would otherwise go on through the new rows
    // and call its own finish.
    lines.stop();
    lines.movable = false;
    beside.visible = true;
    Function<void()> end = [&lines, &beside, finish] {
        lines.movable = true;
        beside.visible = false;
        finish();
    };
    beside.tapped = [&lines, end] {
        // The chain has to stop first; if it ran on, it would animate lines already shown and call
        // finish a second time.
        lines.stop();
        for (int i = 0; i < lines.count(); i++) showAtOnce(lines[i]);
        lines.showRow(lines.count() - 1);
        end();
    };
    revealFrom(0, lines, end);
}

// Shows one result after the other in the same window. In a series the circle is: present reveals
// the lines, finish sets due, onFrameUpdate waits until nothing is in front, and sweepByItself
// sends the next run, whose answer calls present again. autoSweep says that the series is wanted,
// due that its next step may be taken; a sent run clears due, so only one is on its way.
class qoLevelSweepWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
    void present(const Value& result, const Award& wanted);
    void onFrameUpdate(double) override;
    void onHide() override;
    void goOnSeeking() { due = isSeeking() && autoSweep; }
private:
    void finish();
    void updateButtons();
    void showAuto();
    void goOn(int count);
    void sweep(int count) { WS_GameLevel_SaoDang_Req(at.force, at.level, at.mode, count, sought); }
    void sweepByItself();
    void onAutoSweep();
    void onChange();
    bool isSeeking() const { return sought.id > 0 && at.mode == ELevelType::Normal; }
    // Levels of normal mode have no limit of entries, so they never count as used up.
    bool usedUp() const { return at.mode != ELevelType::Normal && kWarPathHandler->fightsLeft(at.mode, at.force, at.level) <= 0; }

    LevelAt at;
    Award sought;     // what the player looks for,
    int needNum = 0;  // and how much of it he wants to have
    int runs = 0;
    bool autoSweep = false;  // a series is under way,
    bool due = false;        // and goes on once nothing lies before it
    EExchangeType offered;   // what it lacks, and he has been offered
    bool checkedLevelUp = false;
    Ref<Rows> lines;
    Ref<Pad> beside;
    Ref<Node> gain, automatic;
    Ref<Label> exp, owned;
    Ref<qoItem> cell;
    Ref<Button> close, btnOne, btnTen, btnReset, btnAuto, btnChange;
};

static Window<qoLevelSweepWnd> window("LevelSweep", Dark | EveryFrame);
void showLevelSweep(const Value& result, const Award& wanted) { window.show().present(result, wanted); }
static Mishap interrupted([](Mishap::Kind kind) {
    // A run that was sent has cleared due, and without its answer finish wouldn't set it again.
    // This does so, provided that the window exists and a series is on.
    if (auto* shown = window.shown(); shown && kind == Mishap::NewLine) shown->goOnSeeking();
});

void qoLevelSweepWnd::init() {
    Layout ui = load("xkbi/level_sweep.xkbi");
    lines = ui.rows("lines");
    beside = ui.get<Pad>("beside");
    gain = ui.node("gain");
    automatic = ui.node("auto");
    exp = ui.label("exp");
    owned = ui.label("owned");
    cell = ui.get<qoItem>("sought");
    close = ui.button("close");
    btnOne = ui.button("btnOne");
    btnTen = ui.button("btnTen");
    btnReset = ui.button("btnReset");
    btnAuto = ui.button("btnAuto");
    btnChange = ui.button("btnChange");
    btnOne->tap = [this] { goOn(1); };
    btnTen->tap = [this] { goOn(10); };
    btnReset->tap = [this] { askReset(at, "重置关卡次数需要花费{}钻石，是否继续？（今日已重置{}次)"); };
    btnAuto->tap = [this] { onAutoSweep(); };
    btnChange->tap = [this] { onChange(); };
}

void qoLevelSweepWnd::refresh() {
    showAuto();
    // The close button is hidden while lines appear, and so doubles as the mark that the reveal is
    // over. Updating earlier would bring the buttons up too soon.
    if (close->visible) updateButtons();  // all lines have appeared
}

void qoLevelSweepWnd::present(const Value& result, const Award& wanted) {
    at = {result["LevelType"].num(), result["ForceId"].num(), result["LevelId"].num()};
    sought = wanted;
    Value all = result["LevelAwardList"], extra = result["ExtraAwardList"];
    runs = all.size();
    // One row more than there were runs, for the extra awards: ten runs fill rows 0 to 9, titled 1
    // to 10, and row 10 holds the extras.
    lines->fill(runs + 1, [&](const Layout& line, int i) {
        if (i == runs) showSweepAwards(line, "额外奖励", extra);
        else showSweepAwards(line, runs == 1 ? "本次扫荡" : fmt::format("第{}次扫荡", i + 1), all[i]);
    });
    gain->visible = bool(result["RoleExp"]);
    exp->show(result["RoleExp"].num() > 0 ? "+" + result["RoleExp"].text() : "");
    // Every result may raise the player's level, so each gets its own check in onFrameUpdate.
    checkedLevelUp = false;
    // Taken over only once per opening. Later results of a series come with the same sought award,
    // and must not undo the amount chosen in onChange.
    if (isSeeking() && needNum <= 0) needNum = sought.count;
    showAuto();

    for (auto& button : {close, btnOne, btnTen, btnReset}) button->visible = false;
    // In a series this button stays during the reveal, so that the player can stop it at any time.
    btnAuto->visible = autoSweep;
    revealSweep(*lines, *beside, [this] { finish(); });
}

void qoLevelSweepWnd::finish() {
    close->visible = btnAuto->visible = true;
    updateButtons();
    goOnSeeking();
    // A run has come through, so if the same thing runs out again later it may be offered again.
    offered = 0;
}

void qoLevelSweepWnd::updateButtons() {
    // After a single normal run this offers one more, after ten btnTen offers ten more. In the
    // other modes it comes back after any number of runs while entries are left, and otherwise
    // gives way to btnReset.
    btnOne->visible = (runs <= 1 || at.mode != ELevelType::Normal) && !autoSweep && !usedUp();
    btnTen->visible = runs >= 10 && !autoSweep && at.mode == ELevelType::Normal;
    btnReset->visible = usedUp();
    // Only exactly 0 greys the button; a result below 0 means no limit.
    btnReset->grey = resetsLeft(at) == 0 ? Yes : AsAbove;
}

void qoLevelSweepWnd::onFrameUpdate(double) {
    if (!close->visible) return;
    // A risen level is dealt with before the series goes on. The flag is set only once hasRisen is
    // true, and the next sweep then waits for a later frame, when another window may be in front
    // and hold it back.
    if (kNewFunctions->hasRisen() && !std::exchange(checkedLevelUp, true)) checkShowLevelUpWnd();
    else if (due && frontWindow() == this) sweepByItself();
}

void qoLevelSweepWnd::onHide() {
    kFriendHandler->haveNewBoss();
    // 0 lets the next opening take the amount from its own sought award.
    needNum = 0;
    autoSweep = due = false;
}

void qoLevelSweepWnd::goOn(int count) {
    if (kFriendHandler->haveNewBoss()) return hide();
    // The checks stop at the first failure, so at most one offer or hint appears, and nothing is
    // sent unless all three pass.
    if (canPayLevel(at, count) && hasSweepTickets(count) && hasEntries(at)) sweep(count);
}

// ---- By itself, until there is enough

void qoLevelSweepWnd::showAuto() {
    // The panel can be seen from VIP 5, but its button stays grey until AutoVip, 7.
    automatic->visible = isSeeking() && g_Self->getVipLevel() > 4;
    if (!automatic->visible) return;
    cell->refreshAward({sought.type, sought.id, 0});
    owned->show(fmt::format("{}/{}", ownedOf(sought.type, sought.id), needNum));
    btnAuto->titled(autoSweep ? "停止扫荡" : "自动扫荡");
    btnAuto->grey = g_Self->getVipLevel() < AutoVip ? Yes : AsAbove;
}

// What is missing is offered once. When he has got it, the series goes on.
void qoLevelSweepWnd::sweepByItself() {
    // Enough is owned: the series ends here, and the buttons for single sweeps, hidden while it
    // ran, come back.
    if (ownedOf(sought.type, sought.id) >= needNum) {
        autoSweep = due = false;
        showAuto();
        return updateButtons();
    }
    EExchangeType lacked = lackedBySweep(at);
    // While something is lacking, due stays set and this is tried again each frame, so the series
    // goes on by itself once he has bought it. When nothing is lacking, due is cleared and finish
    // sets it after the next result.
    due = lacked;
    // Remembers what was offered last, so the frames that follow don't open the same offer again.
    // If Tili has been bought and tickets are missing next, that is a new lack and is offered too.
    if (!lacked) sweep(1);
    else if (std::exchange(offered, lacked) != lacked) showGoldenTouch(lacked);
}

void qoLevelSweepWnd::onAutoSweep() {
    if (g_Self->getVipLevel() < AutoVip) return showBubble(fmt::format("Vip{}开启自动扫荡功能", AutoVip));
    if (autoSweep) {
        // A run already sent still brings its result; with autoSweep off, finish then leaves due
        // unset and the series rests.
        autoSweep = due = false;
        if (close->visible) updateButtons();
    } else if (canPayLevel(at) && hasSweepTickets(1)) {
        autoSweep = true;
        // The first run is sent directly, after checks that may open an offer; the later ones come
        // from sweepByItself. Entries needn't be checked, as the panel with this button belongs to
        // normal mode.
        sweep(1);
    }
    showAuto();
}

void qoLevelSweepWnd::onChange() {
    showCountSelcetWnd(needNum, {this, [this](int count) {
                                     // Only the goal changes here. A running series compares with
                                     // it before its next run, so a lower number can end it and a
                                     // higher one prolongs it.
                                     needNum = count;
                                     showAuto();
                                 }});
}
