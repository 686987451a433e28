// The tavern's rates, worked out from the weights by which the server draws.
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "features/tips/tips.h"
#include "rules/hero/qoHeroTable.h"
#include "rules/tavern/qoBarRewardTable.h"
#include <fmt/core.h>

// The place in this list is the number that classOf returns, and also the row in the window; all
// three must change together.
static constexpr const char* classes[] = {"S级武将", "A级武将", "B级武将", "武将碎片", "装备与道具"};

static int classOf(const qoBarRewardRecord& row) {
    // The rarest class gives 0, the next two below it 1 and 2, provided that the rarities are
    // consecutive numbers.
    if (row.awardType == ECommonAwardType::Hero) return ERarityType::S - qoHeroTable[row.templateId].rarity;
    return row.awardType == ECommonAwardType::HeroFrag ? 3 : 4;
}

// Adds up the weights of one class against those of the whole pool: 5 out of 400 becomes 1.25%.
// The pool depends on the player's VIP level, so the rates may too. A class without weight gets a
// dash, which also avoids dividing by zero for an empty pool.
static std::string rateOf(int wanted, EBarAwardPoolType pool) {
    int part = 0, whole = 0;
    for (auto* row : qoBarRewardTable.getPool(pool, g_Self->getVipLevel())) {
        whole += row->weight;
        if (classOf(*row) == wanted) part += row->weight;
    }
    return part ? fmt::format("{:.2f}%", 100.0 * part / whole) : "—";
}

class qoRulePubWnd : public qoBaseWnd {
public:
    void init() override { rates = load("xkbi/rule_pub.xkbi").rows("rates"); }
    void refresh() override {
        using Pool = EBarAwardPoolType;
        rates->fill(int(std::size(classes)), [](const Layout& row, int i) {
            row.label("name")->show(classes[i]);
            for (auto [column, pool] :
                 {std::pair("normal", Pool::Normal), {"normalTen", Pool::NormalTen}, {"high", Pool::High}, {"highTen", Pool::HighTen}})
                row.label(column)->show(rateOf(i, pool));
        });
    }
private:
    Ref<Rows> rates;
};

static Window<qoRulePubWnd> window("RulePub", Dark | Outside, showRulePubWnd);
void showRulePubWnd() { window.show().refresh(); }
