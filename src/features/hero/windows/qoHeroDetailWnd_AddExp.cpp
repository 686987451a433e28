// Pills for a hero. A tap feeds one; a finger that stays counts ever faster, shows where that leads, and feeds them all when it leaves.
#include "HeroWnd.h"
#include "client/player/qoSelf.h"
#include "client/ui/MessageBox.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/qoPopTip.h"
#include "detail.h"
#include "features/bag/qoBagItemHandler.h"
#include "features/hero/hero.h"
#include "features/hero/msg_Hero.h"
#include "features/items/qoItem.h"
#include "rules/bag/qoItemTable.h"
#include "rules/hero/growth.h"
#include "rules/player/qoPlayerUpgradeTable.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>

namespace {

constexpr const char* UsedUp = "此经验药已用完";

int stockOf(const qoItemRecord* pill) { return kBagItemHandler->getItemCountByTemplateId(pill->id); }

// A press runs through onDown, count and onUp. The first checks stock and level and starts hold,
// the second moves the counted pills and the shown level on, and the third sends the whole count
// for one kind of pill in a single request. Until that release nothing is sent, so all that count
// shows is a forecast made from hold, while hero keeps its real level and exp.
class qoHeroDetailWnd_AddExp : public HeroWnd {
public:
    void init() override;
    void present(const OwnHero& shown);
private:
    void fill() override;
    void showPill(const Layout& row, int index);
    void showLevel(int level, int exp, int need);
    std::string obstacle() const;  // to his rise; "" when there is none
    bool canRise() const;
    void onDown(int index);
    void count(int index);
    void onUp(int index);
    void onFast();

    struct Hold {
        // A selItemCount of zero means that a release has nothing to send. While ticks is zero no
        // counting step has run yet, and level and exp are still the hero's own.
        int selItemCount = 0, ticks = 0, level = 0, exp = 0;
    } hold;  // what a finger has counted, and where it leads
    ItemRecords pills = qoItemTable.getHeroLevelUpItems();
    std::optional<Layout> ui;
    Ref<Rows> cells;
};

Window<qoHeroDetailWnd_AddExp> window("HeroAddExp", Dark | Outside);

void qoHeroDetailWnd_AddExp::init() {
    ui = load("xkbi/herolvup.xkbi");
    cells = ui->rows("pills");
    // The width decides how many pills appear, since fill divides it by step to get the number of
    // rows. Three pills make it three steps wide; eight make it five, and the last three get no
    // row.
    cells->width = cells->step * float(std::min<size_t>(pills.size(), 5));
    ui->onTap("btnFast", [this] { onFast(); });
}

void qoHeroDetailWnd_AddExp::present(const OwnHero& shown) {
    HeroWnd::present(shown);
    g_PopTip->show(EPopTip::Hero_Up, *ui->root(), {cells->bounds().x + cells->width - 70, cells->y + 116});
}

void qoHeroDetailWnd_AddExp::fill() {
    bool top = hero.level >= qoPlayerUpgradeTable.maxLevel();
    int need = qoHeroUpgradeTable.getHeroUpgradeNeedExp(hero.level);
    cells->fill(int(cells->width / cells->step), [this](const Layout& row, int i) { showPill(row, i); });
    showLevel(hero.level, hero.exp, need);
    ui->label("exp")->show(fmt::format("{}/{}", hero.exp, need));
    // stockOf serves as the test here, so a single pill kind with a count other than zero is
    // enough to keep the button lit.
    ui->node("btnFast")->grey = obstacle().empty() && std::ranges::any_of(pills, stockOf) ? AsAbove : Yes;
    // Below the highest level the general rule stands here even when the hero is still under the
    // player's level; whether he is blocked right now is for obstacle to say.
    ui->label("hint")->show(top ? "该武将已达最大等级" : "等级不能高于玩家等级");
    ui->node("arrow")->visible = ui->node("after")->visible = ui->node("bar")->visible = !top;
    layRow({ui->node("before"), ui->node("arrow"), ui->node("after")}, ui->root()->width / 2, 24);
}

void qoHeroDetailWnd_AddExp::showPill(const Layout& row, int index) {
    auto cell = row.get<qoItem>("btnFrame");
    showFood(row, *pills[index], std::to_string(pills[index]->virtualValue));
    // The handlers below are tied to a greyed cell as well, and onDown asks for the obstacle again
    // before it counts.
    if (!obstacle().empty()) cell->grey = Yes;
    cell->counts = true;
    // An index is enough to find the pill later, because pills is filled once with the window and
    // its order is not changed afterwards.
    cell->down = [this, index] { onDown(index); };
    cell->up = [this, index] { onUp(index); };
}

void qoHeroDetailWnd_AddExp::showLevel(int level, int exp, int need) {
    ui->digits("level")->show(level);
    ui->digits("nextLevel")->show(level + 1);
    showExp(*ui->bar("bar"), exp, need);
}

// The highest level is tested first, so a hero who has reached both limits is told of that one.
// Being level with the player already blocks him: at player level 50, a hero of 49 can rise and
// one of 50 cannot.
std::string qoHeroDetailWnd_AddExp::obstacle() const {
    if (hero.level >= qoPlayerUpgradeTable.maxLevel()) return "角色等级已经达到最大等级";
    return hero.level >= g_Self->getLevel() ? "角色等级不能超过玩家等级" : "";
}

// Asking has a visible effect, as the reason goes up in a bubble. That is why fill and showPill
// call obstacle instead. A hero that tests false is refused without a word.
bool qoHeroDetailWnd_AddExp::canRise() const {
    if (std::string reason = obstacle(); !reason.empty()) {
        showBubble(reason);
        return false;
    }
    return bool(hero);
}

void qoHeroDetailWnd_AddExp::onDown(int index) {
    stop();
    // Cleared before the checks, so that after an early return the release finds a count of zero
    // and sends nothing.
    hold = {};
    if (stockOf(pills[index]) <= 0) return showBubble(UsedUp);
    if (!canRise()) return;
    // One pill is counted at once, so a finger that leaves before the first step of count still
    // feeds exactly one.
    hold = {.selItemCount = 1, .level = hero.level, .exp = hero.exp};
    // The longer first wait separates a tap from a hold: counting starts about 0.3 seconds after
    // the press and then goes on every 0.02 seconds.
    run().wait(0.28f).then([this, index] { run().wait(0.02f).then([this, index] { count(index); }).repeat(); });
}

void qoHeroDetailWnd_AddExp::count(int index) {
    // The forecast level is compared, not the hero's own. Only the counting ends here; hold keeps
    // its count, so the release still sends what was reached.
    if (hold.level >= g_Self->getLevel()) {
        stop();
        showBubble("角色等级不能超过玩家等级");
        return;
    }
    // On the first step the pill from onDown has not yet gone into the forecast, so it counts as
    // none and this step takes it in. Otherwise a hold would send one pill more than it had shown.
    int counted = hold.ticks ? hold.selItemCount : 0, left = stockOf(pills[index]) - counted;
    if (left <= 0) {
        stop();
        showBubble(UsedUp);
        return;
    }
    // The step grows by the tick: 1 at tick 1 (1.01 cut down), 3 at tick 50, 27 at tick 100, and
    // 500 from tick 161 on. The limit is applied before the cast, which keeps a very long hold
    // within the range of int.
    int step = int(std::min(std::pow(1.05, ++hold.ticks) * 0.2 + 0.8, 500.0));
    // Near the end it goes on singly: with 10 left and a step of 27 it takes 1, then 1 again, so
    // the count never passes the stock.
    if (step > left) step = 1;
    // The exp is added to the last forecast, not to the hero, so only this step's pills go in.
    // With a pill worth 100 and a step of 3, that is 300.
    auto reached = qoHeroUpgradeTable.getLevelExpAfterAddExp(hold.level, hold.exp, pills[index]->virtualValue * step, g_Self->getLevel());
    hold.selItemCount = counted + step;
    hold.level = reached.level;
    hold.exp = reached.exp;
    (*cells)[index].get<qoItem>("btnFrame")->setItemNumber(std::to_string(left - step));
    showLevel(reached.level, reached.exp, reached.need);
    previewHeroLevel(reached.level, reached.exp, reached.need);
}

void qoHeroDetailWnd_AddExp::onUp(int index) {
    stop();
    // The exchange empties hold while reading it, so a second release without a new press sends
    // nothing.
    if (int counted = std::exchange(hold, {}).selItemCount) WS_Hero_Upgrade_Req(hero.id, pills[index]->id, counted);
}

void qoHeroDetailWnd_AddExp::onFast() {
    if (!canRise()) return;
    if (std::ranges::none_of(pills, stockOf)) return showBubble("经验药已用完");
    // The id is copied when the question is put, so the answer applies to the hero it was asked
    // about even if the window shows another by then.
    g_MessageBox.showYesNo("是否对武将一键升级?", {this, [id = hero.id] { WS_Hero_FastUpgrade_Req(id); }});
}

}

void showHeroDetailAddExpWnd(const Value& hero) { window.show().present(OwnHero(hero)); }
