// Feeding the god weapon: a finger that rests on a stone counts them out, faster and faster, and all are sent when it lets go.
#include "client/player/qoSelf.h"
#include "client/ui/MessageBox.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/qoPopTip.h"
#include "features/bag/price.h"
#include "features/bag/qoGetWayHandler.h"
#include "features/items/qoItem.h"
#include "godParts.h"
#include "gods.h"
#include "msg_God.h"
#include "qoGodHandler.h"
#include "rules/bag/qoItemTable.h"
#include "rules/gods/godRules.h"
#include "rules/gods/qoGodTables.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>
#include <optional>
#include <utility>

using namespace godRules;

constexpr size_t StoneSlots = 4;
// Each tick takes 0.01 off the step, so a hold goes from 0.2 to 0.02 seconds in 18 ticks and stays
// there.
constexpr double SlowestStep = 0.2, FastestStep = 0.02, Quickening = 0.01;  // seconds from stone to stone

class qoGodLevelUpWnd : public qoBaseWnd {
public:
    void init() override;
    void onFrameUpdate(double seconds) override;
    void doShow();
    void refresh() override;
private:
    void showProgress();
    void onTouchDown(size_t slot);
    void onAddExp();
    void onTouchEnd();
    void onAuto();
    bool hasStones() const {
        return std::ranges::any_of(costItem, [](auto* stone) { return ownedOf(ECommonAwardType::Item, stone->id) > 0; });
    }
    Ref<qoItem> cell(size_t slot) const { return ui->get<qoItem>(fmt::format("stone{}", slot + 1)); }
    int owned(size_t slot) const { return ownedOf(ECommonAwardType::Item, costItem[slot]->id); }

    std::optional<Layout> ui;
    // Slots and stones share an index: slot i shows costItem[i]. Loops stop at the smaller of the
    // list and StoneSlots, so a short list leaves slots unused and a long one is cut.
    ItemRecords costItem = qoItemTable.getGodLevelUpItems();
    int curlevel = 1;   // with the stones counted out so far,
    double curExp = 0;  // and the experience from the first level on
    bool touchdown = false;
    size_t touchIndex = 0;
    // Stones of touchIndex counted out but not yet sent. The bag still holds them, so what is
    // shown is the owned number less this.
    int selCount = 0;
    double consumeStep = SlowestStep, sinceTick = 0;
};
static Window<qoGodLevelUpWnd> window("GodLevelUp", Dark | EveryFrame, showGodLevelUpWnd);
void showGodLevelUpWnd() { window.show().doShow(); }

void qoGodLevelUpWnd::init() {
    ui.emplace(load("xkbi/godlvup.xkbi"));
    for (size_t i = 0; i < std::min(costItem.size(), StoneSlots); i++) {
        auto frame = ui->button(fmt::format("btnFrame{}", i + 1));
        frame->counts = true;
        frame->down = [this, i] { onTouchDown(i); };
        frame->up = [this] { onTouchEnd(); };
        ui->label(fmt::format("gives{}", i + 1))->show(fmt::format("经验值+{}", costItem[i]->virtualValue));
    }
    ui->onTap("btnAuto", [this] { onAuto(); });
}

void qoGodLevelUpWnd::doShow() {
    refresh();
    g_PopTip->show(EPopTip::God_Up, *ui->node("growing"), {cell(0)->x, cell(0)->y + 123});
}

void qoGodLevelUpWnd::refresh() {
    // A refresh in the middle of a hold drops the count: the numbers come from the record again,
    // and the release that follows finds selCount at 0 and sends nothing.
    touchdown = false;
    selCount = 0;
    curlevel = godParts::godInfo()["Level"].num();
    // A running total makes it easy to cross levels. If the levels before this one took 300 and
    // Exp is 40, curExp is 340, and showProgress takes the 300 off again.
    curExp = getCurLevelAllExp(curlevel) + godParts::godInfo()["Exp"].real();
    bool grows = curlevel < kGodHandler->getGodMaxLevel();
    ui->node("growing")->visible = ui->button("btnAuto")->enabled = grows;
    // Without stones the button turns grey but stays enabled, so a tap still reaches onAuto, which
    // says why nothing happens.
    ui->node("btnAuto")->grey = grows && hasStones() ? AsAbove : Yes;
    ui->node("grown")->visible = !grows;
    ui->image("icon")->show(qoGodBaseTable[godParts::godInfo()["GodId"].num()].iconPath);
    for (auto* level : {"level", "topLevel"}) ui->digits(level)->show(curlevel);
    for (auto* power : {"power", "topPower"}) ui->digits(power)->show(std::ceil(godParts::godInfo()["Power"].real()));
    for (size_t i = 0; i < std::min(costItem.size(), StoneSlots); i++) {
        cell(i)->refreshAward({ECommonAwardType::Item, costItem[i]->id}, {.name = true});
        cell(i)->setItemNumber(std::to_string(owned(i)));
        cell(i)->grey = owned(i) > 0 ? AsAbove : Yes;
    }
    showProgress();
}

void qoGodLevelUpWnd::showProgress() {
    int most = kGodHandler->getGodMaxLevel(), next = curlevel < most ? curlevel + 1 : most, full = getCurLevelMaxExp(curlevel);
    // Capped at the level's full amount, so that experience beyond the highest level can't push
    // the bar past its end.
    double leftExp = std::min(curExp - getCurLevelAllExp(curlevel), double(full));
    ui->digits("level")->show(curlevel);
    ui->digits("nextLevel")->show(next);
    ui->digits("nextPower")
        ->show(std::ceil(getGodPower(curlevel > godParts::godInfo()["Level"].num() ? curlevel : next, godParts::godInfo()["Star"].num())));
    ui->label("exp")->show(fmt::format("{:.0f}/{}", leftExp, full));
    // A level that asks for no experience would divide by zero, so its bar stays empty.
    ui->bar("progress")->show(full > 0 ? leftExp / full : 0);
}

void qoGodLevelUpWnd::onTouchDown(size_t slot) {
    // This looks at the level in the record, whereas onAddExp looks at the level counted up to,
    // which may reach the top during the hold.
    if (godParts::godInfo()["Level"].num() >= kGodHandler->getGodMaxLevel()) return showBubble("已达最大等级");
    if (owned(slot) == 0) {
        kGetWayHandler->openGetWay(costItem[slot]->id);
        giveWay();
        return;
    }
    touchdown = true;
    touchIndex = slot;
    consumeStep = SlowestStep;
    sinceTick = 0;
    onAddExp();  // so that a tap is always one stone
}

void qoGodLevelUpWnd::onFrameUpdate(double seconds) {
    if (!touchdown || (sinceTick += seconds) < consumeStep) return;
    consumeStep = std::max(consumeStep - Quickening, FastestStep);
    // The time left over isn't carried on, so one frame counts at most one stone, even after a
    // long stall.
    sinceTick = 0;
    onAddExp();
}

void qoGodLevelUpWnd::onAddExp() {
    int most = kGodHandler->getGodMaxLevel();
    // Running out of stones or reaching the top ends the counting, but selCount stays, for
    // onTouchEnd still has to send it.
    touchdown = selCount < owned(touchIndex) && curlevel < most;
    if (curlevel >= most) showBubble("已达最大等级");
    if (!touchdown) return;
    // Counted before it is shown: of 5 stones the first leaves 4 on the cell and selCount at 1.
    cell(touchIndex)->setItemNumber(std::to_string(owned(touchIndex) - ++selCount));
    curExp += costItem[touchIndex]->virtualValue;
    // Experience may cross several levels with one stone. The max keeps the shown level from
    // falling below the one already reached.
    curlevel = std::max(getLevelByexp(curExp, most), curlevel);
    showProgress();
}

void qoGodLevelUpWnd::onTouchEnd() {
    touchdown = false;
    // The whole hold goes out as one request. Taking the count and clearing it in one go means
    // that a second release sends nothing.
    if (int count = std::exchange(selCount, 0)) WS_God_Upgrade_Req(costItem[touchIndex]->id, count);
}

void qoGodLevelUpWnd::onAuto() {
    if (!hasStones()) return showBubble("神兵石已用完");
    g_MessageBox.showYesNo("是否对神兵一键升级?", WS_God_FastUpgrade_Req);
}
