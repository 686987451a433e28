// The soul hall: its halls side by side, one hall with its heroes, and what the souls of one of them give.
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/effects.h"
#include "client/ui/qoIconHelper.h"
#include "features/city/qoLinkHelper.h"
#include "features/hero/hero.h"
#include "features/hero/msg_Hero.h"
#include "features/hero/qoHeroHandler.h"
#include "features/hero/qoHeroSoulHallHandler.h"
#include "features/items/ItemStrip.h"
#include "features/rank/msg_Rank.h"
#include "features/rank/qoRankHandler.h"
#include "features/task/claimed.h"
#include "features/task/msg_TargetTask.h"
#include "features/tips/tips.h"
#include "heroDisplay.h"
#include "rules/bag/qoItemTable.h"
#include "rules/common/constants.h"
#include "rules/hero/souls.h"
#include "rules/task/qoTargetTaskTable.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>
#include <span>

namespace {

using Hall = qoHeroSoulHallRecord;

// Four levels lead from all halls to one hall, and from its positions to the details of a lit one
// or the list of souls for an unlit one. What is lit and what it gives is read from
// kHeroSoulHallHandler at each drawing, while the tables say which hero belongs to a position. A
// hall's single award is a target task, found by its hall id. Windows keep only the ids of the
// hall and position, so refresh() can redraw them at any time after present().
bool isLit(int hall, int position) { return bool(kHeroSoulHallHandler->getPositionData(hall, position)); }
// Counts the entries of HeroSoulList, so no separate counter has to be kept in step with it.
int litIn(int hall) { return kHeroSoulHallHandler->getHallData(hall)["HeroSoulList"].size(); }
Value bonusesOf(int hall) { return kHeroSoulHallHandler->getHallData(hall)["HeroAddAttrList"]; }

// A hall pays once, when all its positions are lit.
const qoTargetTaskRecord* targetOf(int hall) {
    auto found = std::ranges::find_if(qoTargetTaskTable, [&](auto& task) {
        return task.type == ETargetTaskType::HeroSoulHall && task.param2 == hall;
    });
    // A hall may have no award, so callers have to test for null.
    return found == qoTargetTaskTable.end() ? nullptr : &*found;
}

bool awardWaits(int hall) {
    auto* target = targetOf(hall);
    // The null test comes first, as the rest reads the target. With param3 at 5, four lit
    // positions aren't enough; five are, until the award is claimed.
    return target && litIn(hall) >= target->param3 && !isTargetClaimed(target->type, target->id);
}

// Either a soul that can be used or an unclaimed award counts. The same test gives a hall its dot
// and decides where the list opens.
bool waits(const Hall& hall) { return kHeroSoulHallHandler->hasHeroSoul(hall.id) || awardWaits(hall.id); }

// ---- One hall

class qoHeroSoulViewWnd : public qoBaseWnd {
public:
    void init() override;
    void present(int id);
    void refresh() override;
    // Used by an unlit slot and by the detail window's button, so both ways into the list make
    // this window give way.
    void openList(int position) {
        showHeroSoulList(hall, position);
        giveWay();
    }
private:
    void showSlot(const Layout& slot, int position);
    void showAward();
    std::optional<Layout> ui;
    int hall = 0;
};

Window<qoHeroSoulViewWnd> view("HeroSoulView", FullScreen | Heavy);

// ---- A lit position

class qoHeroSoulDetailWnd : public qoBaseWnd {
public:
    void init() override;
    void present(int id, int place);
    void refresh() override;
private:
    std::optional<Layout> ui;
    int hall = 0, position = 0;
};

Window<qoHeroSoulDetailWnd> detail("HeroSoulDetail", Dark | Heavy);

void qoHeroSoulDetailWnd::init() {
    ui = load("xkbi/heroSoulDetail.xkbi");
    ui->onTap("btnUse", [this] {
        hide();
        // The detail window passes only the position and leaves the hall to the view beneath. If
        // that has closed in the meantime, the tap just hides the details.
        if (auto* shown = view.shown()) shown->openList(position);
    });
}

void qoHeroSoulDetailWnd::present(int id, int place) {
    hall = id;
    position = place;
    refresh();
}

void qoHeroSoulDetailWnd::refresh() {
    auto& record = qoHeroTable[qoHeroSoulHallTable.getHeroID(hall, position)];
    // The position can be lit while the hero himself isn't owned. The wrapper is then empty, and
    // the line about his stars stays blank.
    OwnHero hero(kHeroHandler->getHeroByTemplateId(record.id));
    // Looked up by position, because the place of an entry in the list needn't match it. Without
    // an entry the bonus is left blank.
    Value bonus = bonusesOf(hall).find("Position", position);
    ui->image("card")->show(qoIconHelper::getHeroCardIconPath(record.id));
    ui->label("name")->show(record.name);
    ui->label("bonus")->show(bonus ? fmt::format("{}:+{}", getItemPropStr(bonus["AttrType"].num()), bonus["AttrValue"].num()) : "");
    // Rounded, not cut: a share of 0.29 times 100 can come out just under 29, which cutting would
    // turn into 28.
    ui->label("stars")->show(
        hero ? fmt::format("{}达到{}星，属性额外提升{}%", record.name, hero.star, std::lround(soulStarShare(hero.star) * 100)) : "");
}

void qoHeroSoulViewWnd::init() {
    ui = load("xkbi/heroSoulview.xkbi");
    ui->rows("bonuses")->empty = ui->node("none");
    // Steps by id, so neighbouring halls need consecutive ids. present() ignores a number that has
    // no hall.
    ui->onTap("btnLeft", [this] { present(hall - 1); });
    ui->onTap("btnRight", [this] { present(hall + 1); });
    sway(*ui->node("btnLeft"), -4);
    sway(*ui->node("btnRight"), 4);
    ui->onTap("btnAward", [this] {
        // targetOf() can be dereferenced here because awardWaits() is true only when there is a
        // target.
        if (awardWaits(hall)) WS_TargetTask_Award_Req(targetOf(hall)->id);
        else showBubble("所有武将全点亮可领取");
    });
}

void qoHeroSoulViewWnd::present(int id) {
    // An unknown id leaves the present hall on view.
    if (!qoHeroSoulHallTable.find(id)) return;
    hall = id;
    refresh();
}

void qoHeroSoulViewWnd::refresh() {
    ui->label("name")->show(qoHeroSoulHallTable[hall].name);
    ui->node("btnLeft")->visible = hall > qoHeroSoulHallTable.getMinForceId();
    ui->node("btnRight")->visible = hall < qoHeroSoulHallTable.getMaxForceId();
    std::vector<int> positions;
    // Gathers the positions that have a hero, so that gaps leave no empty slots. If 1, 3 and 4 are
    // filled, row 1 of the strip stands for position 3, which is why showSlot() is given the
    // position and not the row.
    for (int position = 1; position <= SoulPositions; position++)
        if (qoHeroSoulHallTable.getHeroID(hall, position)) positions.push_back(position);
    Rows& slots = *ui->rows("slots");
    // Keeps a shorter row centred by moving it half a step for each missing position; two missing
    // make one whole step.
    slots.x = width / 2 + slots.step * float(SoulPositions - int(positions.size())) / 2;
    slots.fill(int(positions.size()), [&](const Layout& slot, int i) { showSlot(slot, positions[i]); });
    Value bonuses = bonusesOf(hall);
    ui->rows("bonuses")->fill(std::min(bonuses.size(), SoulPositions), [&](const Layout& line, int i) {
        line.label("name")->show(getItemPropStr(bonuses[i]["AttrType"].num()));
        line.digits("value")->show(fmt::format("+{}", bonuses[i]["AttrValue"].num()));
    });
    showAward();
}

void qoHeroSoulViewWnd::showAward() {
    auto* target = targetOf(hall);
    ui->node("award")->visible = target;
    // The rest reads the target, so a hall without one stops once the award is hidden.
    if (!target) return;
    bool claimed = isTargetClaimed(target->type, target->id);
    ui->get<ItemStrip>("awards")->showAwards(target->award);
    ui->node("claimed")->visible = claimed;
    ui->node("btnAward")->visible = !claimed;
    // The button is visible until the claim but grey until all is lit. The handler in init()
    // answers an early tap with a bubble.
    ui->node("btnAward")->grey = awardWaits(hall) ? AsAbove : Yes;
    ui->get<Dot>("awardWaits")->show(awardWaits(hall));
}

void qoHeroSoulViewWnd::showSlot(const Layout& slot, int position) {
    int hero = qoHeroSoulHallTable.getHeroID(hall, position);
    bool lit = isLit(hall, position);
    slot.image("card")->show(qoIconHelper::getHeroCardIconPath(hero));
    slot.image("card")->tint = rgb(lit ? 0xFFFFFF : 0x484850);
    slot.label("name")->show(qoHeroTable[hero].name);
    slot.label("attr")->show(getItemPropStr(soulAttrOf(position)));
    slot.node("unlit")->visible = !lit;
    // Tells apart a hero who is owned but not lit from one who has to be obtained first.
    slot.label("unlit")->show(kHeroHandler->hasHeroByTemplateId(hero) ? "未点亮" : "需要拥有该武将");
    slot.node("flame")->visible = slot.node("halo")->visible = lit;
    slot.get<Dot>("notify")->show(kHeroSoulHallHandler->hasHeroSoul(hall, position));
    // The state is that of this drawing, so a position lit since then leads to its details only
    // after a refresh.
    slot.onTap("btnTouch", [this, lit, position] {
        if (lit) showHeroSoulDetail(hall, position);
        else openList(position);
    });
}

// ---- All halls

class qoHeroSoulHallWnd : public qoBaseWnd {
public:
    void init() override;
    void present();
    void refresh() override;
private:
    void showHall(const Layout& cell, const Hall& hall);
    Ref<Rows> halls;
};

Window<qoHeroSoulHallWnd> window("HeroSoulHall", FullScreen, showHeroSoulHall);

void qoHeroSoulHallWnd::init() {
    Layout ui = load("xkbi/heroSoulHall.xkbi");
    halls = ui.rows("halls");
    ui.onTap("btnRule", [] { showRuleWnd(RuleType_HeroSoul); });
    ui.onTap("btnRank", [] {
        // A ranking already received opens at once. Otherwise this tap only asks for it.
        if (kRankHandler->HeroSoulRankData["RankList"].size()) showHeroSoulRank();
        else WS_Rank_Comm_Req(ERankType::HeroSoul);
    });
}

void qoHeroSoulHallWnd::present() {
    // The rows have to exist before one of them can be scrolled to.
    refresh();
    std::span all(qoHeroSoulHallTable);
    // Opens at the first hall, in table order, where something waits.
    halls->showRow(int(std::ranges::find_if(all, waits) - all.begin()));
}

void qoHeroSoulHallWnd::refresh() {
    std::span all(qoHeroSoulHallTable);
    halls->fill(int(all.size()), [&](const Layout& cell, int i) { showHall(cell, all[i]); });
}

void qoHeroSoulHallWnd::showHall(const Layout& cell, const Hall& hall) {
    // An empty text means open, and the rest of the cell tests just that. A hall for level 30 is
    // locked to a player of 29 and open at 30. The text also serves as label and as bubble.
    std::string lock = hall.openLevel > g_Self->getLevel() ? fmt::format("({}级开启)", hall.openLevel) : "";
    std::vector<Ref<Node>> flames;
    for (int position = 1; position <= SoulPositions; position++) {
        auto flame = cell.image(fmt::format("flame{}", position));
        // Positions start at 1 and the array at 0. A flame is hidden when its position has no
        // hero, and all are while the hall is locked.
        flame->visible = hall.heroId[position - 1] && lock.empty();
        flame->show(isLit(hall.id, position) ? "image/herosoulhall/herosoul_lamp1.png" : "image/herosoulhall/herosoul_lamp0.png");
        flames.push_back(flame);
    }
    layRow(flames, cell.root()->width * 0.4f, -2);
    cell.image("niche")->show(fmt::format("ui/image/herosoulhall/herosoul_bg{}.png", hall.id));
    // The first position may be empty, in which case the second one's hero stands for the hall.
    cell.image("first")->show(hallPicture("likeness", hall.heroId[0] ? hall.heroId[0] : hall.heroId[1]));
    cell.label("name")->show(hall.name);
    cell.label("lock")->show(lock);
    cell.root()->grey = lock.empty() ? AsAbove : Yes;
    cell.digits("lit")->show(lock.empty() ? fmt::format("{}/{}", litIn(hall.id), hall.num) : "");
    cell.get<Dot>("notify")->show(waits(hall));
    // Copies the text and the id, so the tap acts on what this cell showed when it was drawn.
    cell.onTap("btnTouch", [this, lock, id = hall.id] {
        if (!lock.empty()) return showBubble(lock);
        showHeroSoulView(id);
        giveWay();
    });
}

}

void showHeroSoulView(int hall) { view.show().present(hall); }

void showHeroSoulHall() {
    // The request goes out first, but the window is drawn from the data at hand without waiting
    // for the answer.
    WS_HeroSoul_GetInfo_Req();
    window.show().present();
}

static void openLitHall() {
    // The first hall in table order that has an entry in the player's list is opened. If there is
    // none, all halls are shown with a hint to light a soul first.
    for (auto& hall : qoHeroSoulHallTable)
        if (g_GameData["HeroSoulHallInfo"]["HeroSoulHallList"].find("HallId", hall.id)) return showHeroSoulView(hall.id);
    showHeroSoulHall();
    showBubble("请先点亮一个将魂");
}

static Link links[] = {
    {"herosoul_levelup", openLitHall, EFuncType::HeroSoul},
    {"yaollingge", showHeroSoulHall, EFuncType::HeroSoul},
};

void showHeroSoulDetail(int hall, int position) { detail.show().present(hall, position); }
