// The seven days: a tab for each ladder, with its steps beside a poster. The logins have their hero there; the packs at half price
// are shown one at a time.
#include "base/log.h"
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/qoIconHelper.h"
#include "client/ui/qoTabWnd.h"
#include "client/ui/qoUIAnimation.h"
#include "features/bag/price.h"
#include "features/hero/hero.h"
#include "features/hero/qoHeroHandler.h"
#include "features/items/needs.h"
#include "features/items/rareAwards.h"
#include "msg_Seven.h"
#include "qoSevenHandler.h"
#include "rules/common/colors.h"
#include "rules/common/texts.h"
#include "rules/hero/qoHeroTable.h"
#include "rules/task/sevenLadders.h"
#include "rules/task/taskState.h"
#include "task.h"
#include <algorithm>
#include <fmt/core.h>
#include <optional>
#include <utility>

namespace {

// A ladder without a figure for the player leaves the last two out. The goal is a format string
// whose one slot takes the number of the step.
struct Page {  // field: of OsBaseInfo, where the player stands
    const char *title, *motto, *goal, *standing = "", *field = "";
};
// Read as pages[ladder - 1], so the order must follow the enum: tab 2 takes pages[1]. The packs
// have an empty goal because refresh never calls showSteps for them.
constexpr Page pages[] = {
    // by ESevenType
    {"连续登录", "", "登录第{}天"},
    {"累计充值", "千金散尽还复来", "充值{}钻石", "已充值", "Recharge"},
    {"半价礼包", "每日一礼，半价相送", ""},
    {"战力之王", "力拔山兮气盖世", "战力{}", "最高战力", "FV"},
    {"竞技之王", "问天下谁是英雄", "竞技场前{}名", "最高排名", "ArenaRank"},
    {"冲级送礼", "扶摇直上九万里", "达到{}级"},
    {"定军山", "一览众山小", "到达第{}层"},
    {"星星奖励", "星汉灿烂，若出其里", "累计{}星"},
};

class qoSevenWnd : public qoTabWnd {
public:
    void init() override;
    void onFrameUpdate(double) override;
private:
    void doSelectTab() override;
    void refresh() override;
    void showSteps();
    void showPoster();
    void showHero();
    void showPack();
    void onBuy();
    // Looks the pack up by its Day, not by its place in the list. While day is 0, or when the list
    // has no such day, showPack hides the offer.
    Value pack() const { return kSevenHandler->getSteps(ESevenType::Half).find("Day", day); }

    std::optional<Layout> ui;
    int day = 0;  // of the pack that is shown; 0 until there are any
    int due = 0;  // the step to which the list has moved
};
Window<qoSevenWnd> window("Seven", FullScreen | EveryFrame, showSevenWnd);

Value loginAward() { return g_GameData["ActivityOs"]["LoginAward"]; }

void qoSevenWnd::init() {
    ui = load("xkbi/seven.xkbi");
    ui->onTap("btnBuy", [this] { onBuy(); });
    // The clamp holds day within 1 to 7 even if the arrow is tapped at the end: from day 1, max(0,
    // 1) stays 1.
    ui->onTap("left", [this] {
        day = std::max(day - 1, 1);
        showPack();
    });
    ui->onTap("right", [this] {
        day = std::min(day + 1, 7);
        showPack();
    });
    ui->onTap("btnPreview", [this] {
        if (auto* hero = qoHeroTable.find(loginAward()["HeroTid"].num())) {
            showHeroPreview(hero->country, hero->id);
            giveWay();
        }
    });
    ui->node("light")->run().turnBy(15, 1).repeat();
    initTab(*ui);
}

// due goes back to 0 before refresh. If the last ladder had moved to step 5 and this one also
// starts at step 5, showSteps would otherwise see no change and leave the list at its top.
void qoSevenWnd::doSelectTab() {
    ui->rows("steps")->scrollTo({});
    due = 0;
    refresh();
}

// The dots are set for all tabs, the rest for the current one. The hero's stage and the poster
// exclude each other: the login tab falls back to the poster while the snapshot has no LoginAward.
// The packs take the place of the list of steps.
void qoSevenWnd::refresh() {
    for (int ladder = 1; ladder <= tabCount(); ladder++)
        ui->get<Dot>(fmt::format("notify{}", ladder))->show(kSevenHandler->hasGift(ladder));
    bool sign = currTab == ESevenType::Sign && loginAward(), half = currTab == ESevenType::Half;
    ui->node("stage")->visible = sign;
    ui->node("poster")->visible = !sign;
    ui->node("pack")->visible = half && kSevenHandler->getSteps(ESevenType::Half).size() > 0;
    ui->node("steps")->visible = !half;
    if (sign) showHero();
    else showPoster();
    if (half) showPack();
    else showSteps();
}

// The argument is not used, so showPoster can call this with 0 to fill in the time at once. The
// text for the end and its red colour need a rest of exactly 0.
void qoSevenWnd::onFrameUpdate(double) {
    double left = kSevenHandler->getSevenLessTime();
    auto time = ui->label("time");
    time->show(left == 0 ? "活动已结束" : spanText(left));
    time->color(left == 0 ? FONT_COLOR_RED : FONT_COLOR_GREEN);
}

// Fills one row. Which field of the step holds its goal depends on the ladder, so the key comes
// from sevenLadder; the state then decides between the button and the stamp.
void showStep(const Layout& row, ESevenType ladder, const Value& step) {
    static constexpr const char* medals[] = {"image/common/1st.png", "image/common/2nd.png", "image/common/3rd.png"};
    int goal = step[sevenLadder(ladder).key].num(), state = stateOf(step);
    // Only the first three places in the arena get a medal: goal 2 takes medals[1], while goal 10
    // is written out by the page's format. The range check also keeps the index within the array.
    bool medal = ladder == ESevenType::Arena && goal >= 1 && goal <= 3;
    row.label("goal")->show(medal ? "竞技场" : fmt::format(fmt::runtime(pages[ladder - 1].goal), goal));
    row.image("medal")->show(medal ? medals[goal - 1] : "");
    showShining(row, awardsOf(step["AwardList"]));
    row.node("btnGet")->visible = state == Task_Waiting;
    row.image("stamp")->show(
        state == Task_Waiting ? ""
        : state == Task_Going ? "image/activity/activity_wdc.png"
                              : "image/activity/activity_ylq.png");
    if (state == Task_Waiting) row.image("ground")->show("ui/image/common/cell_sel.png");
    // Ladder and step are captured by value, since the tap comes long after showSteps and its
    // locals are gone.
    row.onTap("btnGet", [ladder, step] { WS_ActivityOs_Award_Req(ladder, step); });
}

void qoSevenWnd::showSteps() {
    constexpr int MostSteps = 60, RowsInView = 3;
    Value steps = kSevenHandler->getSteps(currTab);
    auto list = ui->rows("steps");
    list->fill(std::min(steps.size(), MostSteps), [&](const Layout& row, int i) { showStep(row, currTab, steps[i]); });
    // Looks for the first step with an award to collect, among the rows that were filled and not
    // the whole list.
    int next = 0;
    while (next < list->count() && stateOf(steps[next]) != Task_Waiting) next++;
    // The logins go by the count instead: on the fifth login the target is row 4. With no login it
    // is -1, which the test below turns away.
    if (currTab == ESevenType::Sign) next = loginAward()["LoginCount"].num() - 1;
    // Moves only when the target has changed, so that a refresh doesn't pull the list from where
    // the player has scrolled it. With due 0 and next 4 it moves; the next refresh finds 4 in both
    // and leaves it. Rows 0 to 2 are in view from the top and need no move.
    if (std::exchange(due, next) != next && next >= RowsInView) list->showRow(next);
}

void qoSevenWnd::showPoster() {
    auto& page = pages[currTab - 1];
    Value standing = g_GameData["ActivityOs"]["OsBaseInfo"][page.field];
    ui->image("emblem")->show(fmt::format("image/market/emblem_{}.png", currTab));
    ui->label("heading")->show(page.title);
    ui->label("motto")->show(page.motto);
    ui->node("standing")->visible = bool(standing);
    ui->label("standingName")->show(page.standing);
    // A rank of 0 means that he has none; on the other ladders 0 is shown as a number.
    ui->label("standingValue")->show(currTab == ESevenType::Arena && !standing.num() ? "未上榜" : std::to_string(standing.num()));
    onFrameUpdate(0);
}

void qoSevenWnd::showHero() {
    Value login = loginAward();
    auto* hero = qoHeroTable.find(login["HeroTid"].num());
    // Set again after refresh, and before the return below, so that an unknown hero leaves no
    // empty stage standing.
    ui->node("stage")->visible = hero;
    if (!hero) {
        if (login) echo("error hero template id: " + login["HeroTid"].text());
        return;
    }
    auto name = heroName({{"TemplateId", hero->id}, {"Quality", hero->quality}});
    ui->label("heroName")->show(name.text);
    ui->label("heroName")->color(qoColor::getItemColor(name.color));
    ui->label("heroDay")->show(login["HeroDay"] ? fmt::format("登录第{}天送名将", login["HeroDay"].num()) : "登录送名将");
    ui->image("heroType")->show(qoIconHelper::getHeroTypeIconPath(hero->heroType));
    ui->image("rarity")->show(fmt::format("image/herodetail/herodetail_rarity{}.png", hero->rarity));
    ui->get<Stars>("stars")->show(hero->star);
    if (auto avatar = ui->get<qoUIAnimation>("avatar"); avatar->refreshHeroTemplateId(hero->id)) avatar->play("idle", true);
}

int getToDay(const Value& packs) {  // the last one that has come; the first when all have, or none
    // The packs must be in order of their days. As days count from 1, the index of the first pack
    // still to come is also the day of the one before it: with index 3 the days 1 to 3 have come,
    // and 3 is returned. Index 0 is raised to 1.
    for (int i = 0; i < std::min(packs.size(), 8); i++)
        if (stateOf(packs[i]) == Task_Going) return std::max(i, 1);
    return 1;
}

void qoSevenWnd::showPack() {
    // The day is chosen only while it is 0 and there are packs; later refreshes keep the one that
    // the player has turned to.
    if (Value packs = kSevenHandler->getSteps(ESevenType::Half); !day && packs.size()) day = getToDay(packs);
    Value shown = pack();
    ui->node("offer")->visible = bool(shown);
    ui->node("left")->grey = day > 1 ? AsAbove : Yes;
    ui->node("right")->grey = day < 7 ? AsAbove : Yes;
    ui->label("day")->show(fmt::format("第{}天礼包", day));
    ui->digits("price")->show(shown["ShowDiamond"].num());
    showMoney(*ui->digits("salePrice"), {ECommonAwardType::Diamond, 0, shown["SaleDiamond"].num()}, "yellow");
    ui->label("vip")->show(fmt::format("(Vip{}以上)", shown["Vip"].num()));
    // Both the state and the VIP level must allow it. The button is only greyed here; onBuy tests
    // again and names the reason.
    bool forSale = stateOf(shown) == Task_Waiting && g_Self->getVipLevel() >= shown["Vip"].num();
    ui->node("btnBuy")->grey = forSale ? AsAbove : Yes;
    ui->button("btnBuy")->titled(stateOf(shown) == Task_Taken ? "已购买" : "购买");
    layRow(showShining(*ui, awardsOf(shown["AwardList"]), {.name = true}), ui->node("offer")->width / 2, 44);
}

// The tests run from the VIP level over the state to the diamonds, and the first that fails gives
// the bubble. Only a pack that passes them all is asked for.
void qoSevenWnd::onBuy() {
    Value shown = pack();
    if (g_Self->getVipLevel() < shown["Vip"].num()) showBubble(fmt::format("(Vip{}可以购买)", shown["Vip"].num()));
    else if (stateOf(shown) == Task_Taken) showBubble("已购买");
    else if (stateOf(shown) == Task_Going) showBubble("未到活动时间日");
    else if (!canPay({{ECommonAwardType::Diamond, 0, shown["SaleDiamond"].num()}})) showBubble("钻石不足");
    else WS_ActivityOs_Award_Req(ESevenType::Half, shown);
}

}

// The window is shown before the request goes out, so it opens on what the snapshot already holds.
void showSevenWnd() {
    window.show().selectTab(ESevenType::Sign);
    WS_ActivityOs_GetData_Req();
}
