// Activities that are a ladder of tiers: recharge, spend, log in, draw or collect so much, and claim what stands beside it. The fund is one too.
#include "GmPage.h"
#include "client/player/qoSelf.h"
#include "client/player/qoWealthHandler.h"
#include "client/ui/bubble.h"
#include "client/ui/fit.h"
#include "features/bag/price.h"
#include "features/items/rareAwards.h"
#include "features/tavern/qoPubHandler.h"
#include "msg_ActivityGm.h"
#include "rules/common/texts.h"
#include <algorithm>
#include <fmt/core.h>
#include <utility>

namespace {

// One row per kind of TierPage, found by its kind. Both tier and total are patterns for fmt,
// filled at run time; where total has no place for a number, as with RechargeSingle, fmt ignores
// the argument and the sentence stands as written.
struct Wording {
    std::string_view kind;
    const char *tier, *total;  // with a place for the number each
    const char *mood, *thing;  // of its banner
    int hero;
};
// A kind that is added to tierPages needs a row here and a ladder from tierKindOf as well: the
// constructor dereferences both lookups without asking whether they found anything.
constexpr Wording wordings[] = {
    {"FundWelfare", "购买人数达到{}人", "已有{}位主公购买基金", "day", "coinbag", 2001},
    {"RechargeDaily", "累计第{}天", "累计充值第{}天", "dusk", "redenvelope", 3015},
    {"RechargeDailySum", "累计充值{}钻", "今日累计充值：{}", "day", "diamond", 3009},
    {"RechargeDailySingle", "单笔充值{}钻", "每档每日可领取一次", "mist", "ruyi", 1013},
    {"RechargeSingle", "单笔充值{}钻", "每档在活动期间可领取一次", "dusk", "gold", 2019},
    {"RechargeSum", "累计充值{}钻", "累计充值：{}", "fire", "chest", 3001},
    {"ConsumSum", "累计消耗{}钻", "累计消耗：{}", "dusk", "tripod", 1001},
    {"ConsumDailySum", "累计消耗{}钻", "今日累计消耗：{}", "night", "lantern", 4009},
    {"LoginDailySum", "累计第{}天", "累计登录天数：{}天", "day", "peach", 1016},
    {"BarDrawGift", "{}次", "次数：{}", "night", "wine", 2004},
    {"CollectHeroGift", "收集武将{}次", "已收集武将：{}", "snow", "flag", 2009},
};

// have: below 0 where nothing adds up
struct Tier {
    std::string text;
    double have, need;
    std::vector<Award> awards;
    int state;
    Function<void()> claim;
};

// Where first is given, the list goes to the first tier that waits, whenever that is another one than it was.
void showTiers(const Layout& ui, const std::vector<Tier>& tiers, int* first) {
    constexpr float Room = 172;  // before the awards
    auto rows = ui.rows("tiers");
    rows->fill(int(tiers.size()), [&](const Layout& row, int i) {
        const Tier& tier = tiers[i];
        double have = std::max(tier.have, 0.0);
        auto text = row.label("text");
        text->show(tier.text);
        fitWidth(*text, Room);
        // A tier that is claimed or waits gets a full bar whatever have says. Only an unreached
        // one shows its share, 30 of 100 giving 0.3, and a need of 0 counts as full so that
        // nothing is divided by it.
        row.bar("part")->show(tier.state != ETierState::NotReached || tier.need <= 0 ? 1 : have / tier.need);
        // Tests the raw tier.have, not the local one that was raised to 0: below 0 there is
        // nothing to count and the label is emptied.
        row.label("count")->show(tier.have < 0 ? "" : fmt::format("{:.0f}/{:.0f}", have, tier.need));
        showShining(row, tier.awards);
        showClaim(row, tier.state, tier.claim);
    });
    // When no tier waits, this is tiers.size(), one past the last index.
    int waiting = int(std::ranges::find(tiers, ETierState::Waits, &Tier::state) - tiers.begin());
    // The exchange stores the new index and compares the old one in one step. A refresh that finds
    // the same tier waiting therefore leaves the list where the player has scrolled it, while
    // claiming tier 2 with tier 3 waiting moves it on.
    if (first && std::exchange(*first, waiting) != waiting) rows->showRow(waiting);
}

class TierPage : public GmPage {
public:
    // The base class is built first, so kind is already set when it picks the ladder and the
    // wording. Both are held as references, so what they point to has to outlive the page;
    // wordings does, being static.
    explicit TierPage(const GmTab& tab)
        : GmPage("xkbi/gmactivity_tiers.xkbi", tab), ladder(*tierKindOf(kind)), words(*std::ranges::find(wordings, kind, &Wording::kind)) {}
private:
    void show() override;
    void showTotal();
    // Both the tier texts and the total line begin with this, whatever the kind, so a name
    // returned for a kind that has no bar would appear there too.
    std::string barName() const { return nameOfBar(act["BarType"].num()); }
    std::string textOf(int need) const;

    const TierKind& ladder;
    const Wording& words;
    // No index equals -1, so the first showing always moves the list.
    int firstWaiting = -1;
};
PageKind<TierPage> tierPages{"FundWelfare", "RechargeDaily",  "RechargeDailySum", "RechargeDailySingle", "RechargeSingle", "RechargeSum",
                             "ConsumSum",   "ConsumDailySum", "LoginDailySum",    "BarDrawGift",         "CollectHeroGift"};

std::string TierPage::textOf(int need) const {
    if (kind == "BarDrawGift" && barName().empty()) return "";
    // The pattern is only known at run time, hence fmt::runtime. The comparison goes through
    // string_view to compare the characters of ladder.need and not its address.
    return barName() +
           fmt::format(fmt::runtime(words.tier), ladder.need == std::string_view("Day") ? getNumberBig(need) : std::to_string(need));
}

void TierPage::showTotal() {
    int total = act[ladder.total].num();
    ui.label("total")->show(
        barName() + fmt::format(fmt::runtime(words.total), kind == "RechargeDaily" ? getNumberBig(total) : std::to_string(total)));
    if (kind == "RechargeDaily") {
        int today = act["Diamond"].num(), need = act["NeedDiamond"].num();
        // The same text goes to one of two labels and the other is emptied. Both must be written
        // each time, as the page is shown again when the numbers change: 60/100 stands in lack,
        // and at 100/100 it moves to note.
        ui.label(today >= need ? "note" : "lack")->show(fmt::format("今日充值 {}/{}", today, need));
        ui.label(today >= need ? "lack" : "note")->show("");
    }
    if (kind != "CollectHeroGift") return;
    ui.image("rarity")->show(fmt::format("image/herodetail/herodetail_rarity{}.png", act["Rarity"].num()));
    ui.label("rarityNote")->show(act["Rarity"].num() == ERarityType::S ? "" : "资质更高的武将也计算在内");
}

void TierPage::show() {
    showBanner(festiveScene(words.mood, words.thing, words.hero));
    showTotal();
    std::vector<Tier> tiers;
    for (Value tier : act[ladder.list]) {
        // A ladder whose total is an empty name has no sum to read, and -1 tells showTiers to
        // leave the count out.
        double need = tier[ladder.need].real(), have = *ladder.total ? act[ladder.total].real() : -1;
        // What he has is capped at the need, so 350 towards 200 reads 200/200; only FundWelfare
        // shows the full 350/200. The tap comes long after this loop, which is why the lambda
        // keeps its own tier instead of a reference.
        tiers.push_back({textOf(tier[ladder.need].num()), kind == "FundWelfare" ? have : std::min(have, need), need,
                         awardsOf(tier["AwardList"]), tier["State"].num(), [this, tier] { claimTier(ladder, actId(), tier); }});
    }
    // Without firstWaiting the list of ConsumDailySum is never moved by showTiers.
    showTiers(ui, tiers, kind == "ConsumDailySum" ? nullptr : &firstWaiting);
}

// ---- The fund: bought once, it pays as the player rises

class FundPage : public GmPage {
public:
    explicit FundPage(const GmTab& tab) : GmPage("xkbi/gmactivity_tiers.xkbi", tab) {
        ui.onTap("buy", [this] { onBuy(); });
    }
private:
    void show() override;
    void onBuy();
    bool isVip() const { return g_Self->getVipLevel() >= act["NeedVip"].num(); }
    int firstWaiting = -1;
};
PageKind<FundPage> fundPage{"Fund"};

void FundPage::show() {
    bool bought = act["BuyState"].num() == 1;
    Page::showBanner({festiveScene("dusk", "gold", 3013), title(), "", content()});
    ui.label("total")->show(fmt::format("当前VIP等级：{}", g_Self->getVipLevel()));
    // Before buying, either a VIP level that is too low or too few diamonds puts the condition
    // into the lack label; once bought, neither matters.
    bool lacks = !bought && !(isVip() && canPay({{ECommonAwardType::Diamond, 0, act["DiamondCost"].num()}}));
    ui.label(lacks ? "lack" : "note")
        ->show(bought ? "已购买" : fmt::format("VIP{}及以上  {}钻石", act["NeedVip"].num(), act["DiamondCost"].num()));
    ui.label(lacks ? "note" : "lack")->show("");
    ui.node("buy")->visible = !bought;
    // Grey follows the VIP level only, and the button is not disabled here: a tap still reaches
    // onBuy, which says what is missing.
    ui.node("buy")->grey = isVip() ? AsAbove : Yes;
    std::vector<Tier> tiers;
    for (Value step : act["IncomeList"]) {
        int level = step["Level"].num();
        // The state is worked out here from three things. At level 40 a step for level 30 waits if
        // the fund is bought and is not reached if it isn't; a step already claimed stays so in
        // either case.
        int state =
            step["State"].flag() ? ETierState::Claimed
            : bought && g_Self->getLevel() >= level
                ? ETierState::Waits
                : ETierState::NotReached;
        tiers.push_back(
            {fmt::format("主公等级{}级", level),
             double(std::min(g_Self->getLevel(), level)),
             double(level),
             {{ECommonAwardType::Diamond, 0, step["Diamond"].num()}},
             state,
             [level] { WS_ActivityGm_FundAward_Req(level); }});
    }
    showTiers(ui, tiers, &firstWaiting);
    // Has to follow showTiers, which fills the rows and writes the same count labels that are
    // replaced here.
    for (int i = 0; i < int(tiers.size()) && !bought; i++) {  // a full bar beside "not reached" would explain nothing
        const Layout& row = (*ui.rows("tiers"))[i];
        row.node("part")->visible = false;
        row.label("count")->show("需先购买基金");
    }
}

// The VIP level is checked before the diamonds, so someone who lacks both hears about the level
// first. The request goes out only when both suffice.
void FundPage::onBuy() {
    if (!isVip()) return showBubble(fmt::format("VIP{}及以上可以购买！", act["NeedVip"].num()));
    if (!kWealthHandler->hasEnoughMoney(ECommonAwardType::Diamond, act["DiamondCost"].num())) return showBubble("钻石不足");
    WS_ActivityGm_FundBuy_Req();
}

}
