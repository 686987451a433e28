// What opens from the village: its card, its tribute, the ranks by population and the goods that population unlocks.
#include "client/ui/MessageBox.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/qoIconHelper.h"
#include "features/bag/price.h"
#include "features/items/needs.h"
#include "features/items/qoItem.h"
#include "features/rank/standings.h"
#include "mazeDisplay.h"
#include "qoMazeHandler.h"
#include "rules/common/colors.h"
#include "rules/maze/qoMazeTables.h"
#include <algorithm>
#include <fmt/core.h>
#include <optional>

namespace {

// ---- The card

class qoMazeDetailWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
private:
    std::optional<Layout> ui;
};
Window<qoMazeDetailWnd> detail("MazeDetail", Dark | Outside);

void qoMazeDetailWnd::init() {
    ui = load("xkbi/mazedetail.xkbi");
    ui->onTap("btnBuy", askBuyMazeCombat);
}

void qoMazeDetailWnd::refresh() {
    showPlayerCard(*ui, ownPlayerCard());
    ui->digits("score")->show(kMazeHandler->base("Score"));
    ui->digits("bestScore")->show(kMazeHandler->base("BestScore"));
    // The first number is what he can still buy, so it falls towards 0 while the limit stays.
    ui->label("lbBuy")->show(fmt::format("今日可购买次数:{}/{}", kMazeHandler->left("BuyCombat"), kMazeHandler->base("BuyCombatLimit")));
    ui->button("btnBuy")->grey = kMazeHandler->left("BuyCombat") > 0 ? AsAbove : Yes;
    showMazeDefence(*ui);
}

// ---- The tribute

class qoMazeGongPinWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
private:
    std::optional<Layout> ui;
};
Window<qoMazeGongPinWnd> tribute("MazeGongPin", Dark);

void qoMazeGongPinWnd::init() {
    ui = load("xkbi/mazegongpin.xkbi");
    ui->onTap("btnGet", WS_Maze_GetGongPinAward_Req);
}

void qoMazeGongPinWnd::refresh() {
    // A negative score is raised to 0 before it picks a row and goes into the sums below.
    int score = std::max(kMazeHandler->base("Score"), 0);
    // At the highest level after gives back the same row. That is why the addresses are compared
    // further down to tell that no level follows.
    auto &now = qoMazeGongPinTable.getRecord(score), &next = qoMazeGongPinTable.after(now);
    // The income is the count of the row's first award part; a row without awards counts as 0
    // instead of being indexed.
    auto income = [](const qoMazeGongPinRecord& row) { return row.awardNormal.empty() ? 0 : row.awardNormal[0].count; };
    ui->digits("level")->show(now.level);
    ui->digits("nextLevel")->show(next.level);
    ui->label("lbIncome")->show(fmt::format("本级收益：{}古币", income(now)));
    ui->label("lbNextIncome")->show(fmt::format("下级收益：{}古币", income(next)));
    // What is missing is the next row's threshold less the score: 200 less 120 leaves 80.
    ui->label("lbNeed")->show(&next == &now ? "已达到最高等级" : fmt::format("还需{}人口即可升级至{}级", next.score - score, next.level));
    // The inner max avoids dividing by a threshold of 0. The cap keeps the bar short of full: 150
    // of 200 gives 0.75, while 900 against 800 at the top level gives 0.99.
    ui->bar("progress")->show(std::min(double(score) / std::max(next.score, 1), 0.99));
    bool taken = kMazeHandler->base("GongPinState") == 1;
    ui->node("taken")->visible = taken;
    ui->node("btnGet")->visible = !taken;
}

// ---- The ranks

struct qoMazeRankWnd : qoBaseWnd {
    // Has no refresh of its own: the rows are filled by showMazeRankWnd from the list that came
    // with the answer.
    void init() override { ranks = load("xkbi/mazeRank.xkbi").rows("ranks"); }
    Ref<Rows> ranks;
};
Window<qoMazeRankWnd> rank("MazeRank", Dark);

void showRank(const Layout& row, const Value& entry) {
    showStanding(row, entry);
    // An entry without a player record keeps its standing and score, but its card is hidden.
    row.node("player")->visible = entry["PlayerBaseInfo"].isRecord();
    showPlayerCard(row, entry["PlayerBaseInfo"]);
    row.label("lbScore")->show(fmt::format("拥有人口数量:{}", entry["Score"].num()));
}

// ---- The goods

class qoMazeShopWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
private:
    void showGoods(const Layout& cell, const qoMazeAchievementShopRecord& row);
    Ref<Rows> goods;
};
Window<qoMazeShopWnd> shop("MazeShop", Dark | Outside);

void qoMazeShopWnd::init() { goods = load("xkbi/mazeshop.xkbi").rows("goods"); }

void qoMazeShopWnd::refresh() {
    // The table is walked by pointer, so that a cell's index is also the row's index from the
    // start of the table.
    auto* rows = qoMazeAchievementShopTable.begin();
    goods->fill(int(qoMazeAchievementShopTable.end() - rows), [&](const Layout& cell, int index) { showGoods(cell, rows[index]); });
}

void qoMazeShopWnd::showGoods(const Layout& cell, const qoMazeAchievementShopRecord& row) {
    // Goods unlock by the best population, so a loss of people since then doesn't enter into it.
    // Whether something is bought goes by the row's index field, not by its position in the list.
    bool unlocked = row.isUnlocked(kMazeHandler->base("BestScore")), bought = kMazeHandler->isBought(row.index);
    // The price as an award of money, the form that both showMoney and canPay take. The tap
    // handler copies it, as this one ends with the call.
    Award price{row.moneyType, 0, row.price};
    cell.get<qoItem>("award")->refreshAward(row.goods);
    cell.label("lbName")->show(qoIconHelper::getAwardIconPath(row.goods.type, row.goods.id).name);
    cell.image("money")->show(qoIconHelper::getCurrencyIconPath(row.moneyType).icon);
    showMoney(*cell.digits("price"), price);
    cell.label("lbLimit")->show(fmt::format("人口x{}可购买", row.score));
    if (!unlocked) cell.label("lbLimit")->color(rgb(0xC8402C));
    auto buy = cell.button("btnBuy");
    if (bought) buy->titled("已购买");
    // Grey for three reasons, but only two of them leave the button without a tap. If just the
    // money is short, the tap stays bound and names the currency that he lacks.
    buy->grey = bought || !unlocked || !canPay({price}) ? Yes : AsAbove;
    if (!bought && unlocked)
        buy->tap = [this, &row, price] {
            // His money may have changed since the cell was drawn, so it is checked again before
            // the question is asked.
            if (!canPay({price})) return showBubble(qoIconHelper::getCurrencyIconPath(price.type).name + "数量不足");
            // Keeps a reference to the table's row, which outlasts the window's cells; the request
            // needs only its index.
            g_MessageBox.showYesNo("确认购买吗？", {this, [&row] { WS_Maze_BuyAchievementItem_Req(row.index); }});
        };
}

}

void showMazeDetailWnd() { detail.show().refresh(); }
void showMazeGongPinWnd() { tribute.show().refresh(); }
void showMazeRankWnd(const Value& rankList) { rank.show().ranks->fill(rankList, showRank); }
void showMazeShopWnd() { shop.show().refresh(); }
