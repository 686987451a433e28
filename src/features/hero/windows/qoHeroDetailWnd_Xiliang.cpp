// Training: strength, intelligence and stamina fill up to the caps of a stage; when all are full, the hero breaks through to the next.
#include "client/player/qoWealthHandler.h"
#include "client/ui/bubble.h"
#include "client/ui/offer.h"
#include "client/ui/qoIconHelper.h"
#include "detail.h"
#include "features/bag/qoBagItemHandler.h"
#include "features/bag/qoGetWayHandler.h"
#include "features/hero/msg_Hero.h"
#include "features/hero/qoHeroHandler.h"
#include "features/items/needs.h"
#include "features/items/qoItem.h"
#include "rules/bag/qoItemTable.h"
#include "rules/hero/growth.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>

namespace {

// Trains three attributes towards the caps of a stage with pills or diamonds, and offers the
// breakthrough once no points are lacking. fill() works out needCount and picks the layer:
// refreshXilian() while something is lacking, refreshTupo() otherwise. showAttr() and calConsume()
// rely on needCount, so fill() has to run before them. selectTag switches the shown costs between
// one go and the whole way, and onUpgrade() sends the same choice along. The values of Means also
// name the two cost labels.
enum Means { Pills = 1, Diamonds = 2 };
enum Times { Once = 1, ToTheCaps = 10 };

// Diamonds are counted in the wealth, pills by their material type in the bag.
int stockOf(Means means) {
    if (means == Diamonds) return kWealthHandler->getWealthMoneyByType(ECommonAwardType::Diamond);
    return kBagItemHandler->getItemCount(EItemType::Material, EMaterialType::HeroXilian);
}

class qoHeroDetailWnd_Xiliang : public HeroPanel {
public:
    qoHeroDetailWnd_Xiliang();
private:
    void fill() override;
    void refreshXilian();
    void showAttr(const Layout& row, int type);
    void refreshTupo();
    int calConsume(Means means) const;
    void onUpgrade(Means means);
    void onTupo();

    // The stage is held at 1 or more, so a hero at stage 0 is measured by the record of stage 1.
    const qoHeroMainAttrUpgradeRecord& stage(int ahead = 0) const {
        return qoHeroMainAttrUpgradeTable.at(hero.aptitude(), std::max(hero.stage + ahead, 1));
    }
    // The attribute of the hero's own heroType has twice the cap: with a max of 100 and heroType
    // 2, attribute 2 goes to 200 and the others to 100.
    int capOf(int type, int ahead = 0) const { return stage(ahead).max * (type == hero.record().heroType ? 2 : 1); }
    int priceOf(Means means) const { return means == Pills ? stage().itemCost : stage().diamondCost; }
    Award stones() const { return {ECommonAwardType::Item, qoItemTable.getHeroTupoItems()->id, stage().cost}; }

    Times selectTag = Once;
    std::array<int, 3> needCount{};  // points that each attribute lacks
};

qoHeroDetailWnd_Xiliang::qoHeroDetailWnd_Xiliang() : HeroPanel("xkbi/heroDetail_Xilian.xkbi") {
    onTap("btnXiulian1", [this] { onUpgrade(Pills); });
    onTap("btnXiulian2", [this] { onUpgrade(Diamonds); });
    onTap("btnTupo", [this] { onTupo(); });
    onTap("btnSelect", [this] {
        // The whole panel is filled again, as the tick and both costs depend on the choice.
        selectTag = selectTag == Once ? ToTheCaps : Once;
        fill();
    });
}

void qoHeroDetailWnd_Xiliang::fill() {
    // Cleared first, so that nothing is carried over from an earlier fill.
    needCount = {};
    // attr[0] is the type and attr[2] the trained points. Types outside 1 to 3 are skipped, which
    // keeps the index inside the array. A cap of 200 with 150 points leaves 50 lacking.
    for (Value attr : hero.entry["WashInfo"]["MAttr"])
        if (int type = attr[0].num(); type >= 1 && type <= 3) needCount[type - 1] = capOf(type) - bounded(attr[2], capOf(type));
    bool full = needCount == std::array<int, 3>{};
    ui.node("layerXilian")->visible = !full;
    ui.node("layerTupo")->visible = full;
    if (full) refreshTupo();
    else refreshXilian();
}

void qoHeroDetailWnd_Xiliang::refreshXilian() {
    int pill = qoItemTable.getHeroXilianItems()->id;
    ui.digits("stage")->show(hero.stage);
    ui.label("cap")->show(fmt::format("(属性点修炼上限:{})", stage().max));
    // Two limits apply, what the hero's level allows and the tupo of his record, and the lower one
    // is shown.
    int highest = std::min(qoHeroMainAttrUpgradeTable.getMaxlvlCurrLevel(hero.aptitude(), hero.level), hero.record().tupo);
    ui.label("highest")->show(fmt::format("(最高可升至{}级)", highest));
    ui.rows("trained")->fill(3, [this](const Layout& row, int i) { showAttr(row, i + 1); });
    ui.get<qoItem>("pill")->refreshAward({ECommonAwardType::Item, pill});
    ui.image("pillIcon")->show(qoIconHelper::getItemIconPath(pill));
    ui.digits("stock")->show(stockOf(Pills));
    Award pills{ECommonAwardType::Item, pill}, diamonds{ECommonAwardType::Diamond};
    // The number of the means picks the label, cost1 for pills and cost2 for diamonds, and the
    // price is that of one go or of the whole way.
    for (auto [means, price] : {std::pair(Pills, pills), {Diamonds, diamonds}}) {
        price.count = selectTag == Once ? priceOf(means) : calConsume(means);
        showMoney(*ui.digits(fmt::format("cost{}", int(means))), price);
    }
    ui.node("tick")->visible = selectTag == ToTheCaps;
}

void qoHeroDetailWnd_Xiliang::showAttr(const Layout& row, int type) {
    int cap = capOf(type), points = cap - needCount[type - 1];
    row.image("type")->show(qoIconHelper::getHeroTypeIconPath(type));
    row.label("name")->show(getItemPropStr(type));
    row.digits("value")->show(getHeroAttributeTable(hero.entry)[type]);
    row.label("points")->show(fmt::format("{}/{}", points, cap));
    // The share is rounded up to a whole percent and held at 99: 1 of 200 points shows 1%, and a
    // full attribute shows 99%. The cap counts as at least 1 to avoid a division by zero.
    row.bar("bar")->show(std::min(std::ceil(100.0 * points / std::max(cap, 1)), 99.0) / 100);
}

void qoHeroDetailWnd_Xiliang::refreshTupo() {
    bool last = hero.stage >= hero.record().tupo, young = hero.level < stage().unlockLvl;
    auto caps = [this](int ahead) { return Triple{double(capOf(1, ahead)), double(capOf(2, ahead)), double(capOf(3, ahead))}; };
    ui.digits("nowStage")->show(hero.stage);
    ui.digits("nextStage")->show(hero.stage + 1);
    ui.node("arrow")->visible = ui.node("after")->visible = !last;
    layRow({ui.node("before"), ui.node("arrow"), ui.node("after")}, ui.root()->width / 2, 24);
    // The caps of the next stage are looked up only if there is one.
    showRise(*ui.rows("caps"), "上限", caps(0), last ? std::optional<Triple>() : caps(1));
    ui.get<Costs>("costs")->show(last ? std::vector<Award>() : std::vector{stones()});
    // The last stage outranks the level: a hero who has reached it is not told of a level he
    // lacks.
    ui.label("needLevel")->show(last ? "该武将修炼已达最大阶段" : young ? fmt::format("需要武将{}级", stage().unlockLvl) : "");
    ui.node("btnTupo")->visible = !last && !young;
    ui.node("summit")->visible = last;
}

// What it costs at most to reach the caps.
int qoHeroDetailWnd_Xiliang::calConsume(Means means) const {
    auto& range = means == Pills ? stage().itemRange : stage().diamondRange;
    // The first number of the range is taken as the gain of one go, and as 1 if the range is empty
    // or starts lower. Counting with it gives the upper bound.
    int step = range.empty() ? 1 : std::max(range.front(), 1), times = 0;
    // Each attribute is rounded up by itself. Lacking 5, 3 and 0 with a step of 2 makes 3 + 2 + 0
    // = 5 goes, and at a price of 10 the result is 50.
    for (int lacking : needCount) times += (lacking + step - 1) / step;
    return times * priceOf(means);
}

void qoHeroDetailWnd_Xiliang::onUpgrade(Means means) {
    // The price is at least 1, because the question below divides by it.
    int stock = stockOf(means), price = std::max(priceOf(means), 1), total = calConsume(means);
    // Less than one go's worth ends here: missing pills open the ways to get them, missing
    // diamonds only a bubble.
    if (stock < price) {
        if (means == Pills) kGetWayHandler->openGetWay(qoItemTable.getHeroXilianItems()->id);
        else showBubble("钻石不足");
        return;
    }
    // Hero, means and times are copied at the tap, so a later change of selectTag does not alter
    // what is being agreed to.
    Call train{this, [id = hero.id, means, times = selectTag] { WS_Hero_Xilian_Req(id, means, times); }};
    // A single go needs no question, nor do pills that cover the whole way. Diamonds for the whole
    // way are asked about even when there are enough.
    if (selectTag == Once || (means == Pills && stock >= total)) return train();
    auto question = [this, means, price] {
        // Stock and total are taken anew whenever the text is made, so they can differ from those
        // at the tap.
        int stock = stockOf(means), total = calConsume(means);
        if (stock >= total) return fmt::format("是否花费{}钻石进行一键修炼！", total);
        const char* what = means == Pills ? "固元丹" : "钻石";
        // Only whole goes are offered: a stock of 95 at a price of 10 is quoted as 90. The
        // argument numbers let the name appear twice.
        return fmt::format("{0}数量不足{1}个，是否花费{2}个{0}进行一键修炼！", what, total, stock / price * price);
    };
    askToPay(question, train);
}

void qoHeroDetailWnd_Xiliang::onTupo() {
    // The level is tested before the stones, so a hero who is too young hears of that first.
    if (hero.level < stage().unlockLvl) return showBubble("角色等级不足");
    if (affords({stones()})) WS_Hero_Tupo_Req(hero.id);
}

}

Ref<HeroPanel> createHeroDetailXiliangPanel() { return make<qoHeroDetailWnd_Xiliang>(); }
