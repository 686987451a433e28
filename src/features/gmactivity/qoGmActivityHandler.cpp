/*
 * Answers from the snapshot's ActivityGm which activities have a tab and which of them deserve a
 * red point. gmRecords brings the records of a kind into list form, shown filters them by time,
 * and tabs strings them together in the order of kinds. hasGift then judges a tab by whether it is
 * new, by its tiers or by its row in giftRules. The records are read anew on each call; only the
 * set of unseen tabs is remembered, which tabs() fills and markSeen empties, so new tabs are known
 * only after tabs() has run.
 */
#include "qoGmActivityHandler.h"
#include "base/Store.h"
#include "client/player/qoSelf.h"
#include "client/player/qoSetHandler.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/Scene.h"
#include "features/bag/qoBagItemHandler.h"
#include "features/kingroad/qoKingRoadHandler.h"
#include "features/shop/qoShopHandler.h"
#include "features/tavern/tavern.h"
#include "rules/common/constants.h"
#include "rules/common/texts.h"
#include "rules/gmactivity/tiers.h"
#include <algorithm>
#include <fmt/core.h>

// In the order of their tabs
static constexpr std::string_view kinds[] = {
    "Fund",          "FundWelfare",     "Notice",         "SigniaCard",       "DoubleDrop",          "DailyActive",    "ItemExchange",
    "LimitTimeHero", "LimitTimeShop",   "RechargeDaily",  "RechargeDailySum", "RechargeDailySingle", "RechargeSingle", "RechargeSum",
    "ConsumSum",     "ConsumDailySum",  "HeroReset",      "DiscountShop",     "RobTreasure",         "DiscountBar",    "KingRoad",
    "LoginDailySum", "CipherBox",       "BarDrawGift",    "CollectHeroGift",  "ChatHornGift",        "LimitTimeForce", "ScratchCard",
    "JiZiYouLi",     "LimitTimeAnswer", "MutualExchange", "LimitTimeGift"};

// The funds come as one record and are wrapped into a list of one, or an empty list if the record
// is missing or empty. Other kinds that aren't a list give an empty list, so callers can loop
// without a check.
Value gmRecords(std::string_view kind) {
    Value all = g_GameData["ActivityGm"][kind];
    if (kind.starts_with("Fund")) return all.isRecord() && all.size() ? Value::list({all}) : Value::list();
    return all.isList() ? all : Value::list();
}

Value gmBaseInfo(const Value& act) { return act["GmBaseInfo"] ? act["GmBaseInfo"] : act; }

// LimitNum 5 with ExchangeNum 2 leaves 3, with ExchangeNum 7 it leaves 0. The clamp is done on
// doubles, before the conversion to int, so a huge limit can't overflow.
int timesLeft(const Value& offer) {
    return offer["LimitNum"].flag() ? int(std::clamp<double>(offer["LimitNum"].real() - offer["ExchangeNum"].real(), 0, Unlimited))
                                    : Unlimited;
}

std::string GmTab::key() const {
    if (kind == "Notice") return act.json();  // it has no number, and nothing in it changes
    return fmt::format("{} {} {}", kind, act["ActId"].whole(), gmBaseInfo(act)["Title"].text());
}

// ---- Which there are

bool qoGmActivityHandler::isShowTime(double start, double end) const {
    double now = kTimeHandler->getServerTime();
    // Both ends are included. Only two zeros mean always: a start with an end of 0 is over from
    // the beginning.
    return (start == 0 && end == 0) || (start <= now && now <= end);
}

bool qoGmActivityHandler::isRunning(const Value& act) const {
    return act && isShowTime(gmBaseInfo(act)["ActStartTm"].real(), gmBaseInfo(act)["ActEndTm"].real());
}

std::vector<Value> qoGmActivityHandler::shown(std::string_view kind) const {
    std::vector<Value> all;
    for (Value act : gmRecords(kind)) {
        // The treasure raid is listed from one level below its limit: with VipLimit 5, level 4
        // sees it and level 3 doesn't.
        bool tooGrand = kind == "RobTreasure" && g_Self->getVipLevel() + 1.0 < act["VipLimit"].real();
        if (!tooGrand && isShowTime(gmBaseInfo(act)["ShowStartTm"].real(), gmBaseInfo(act)["ShowEndTm"].real())) all.push_back(act);
    }
    return all;
}

Value qoGmActivityHandler::getInfoByActId(std::string_view kind, Uid actId) const {
    for (Value act : gmRecords(kind))
        if (act["ActId"].whole() == actId) return act;
    return {};
}

// Only those that are there when their kind first comes are new.
void qoGmActivityHandler::noteNew(std::string_view kind) {
    // The list is tested first, so a kind is not marked as counted before its records have come.
    // An empty list does count, and what is added later is not new. counted keeps views, so kind
    // must outlive it, as the literals in tabs() do.
    if (!g_GameData["ActivityGm"][kind].isList() || !counted.insert(kind).second) return;
    for (Value act : shown(kind)) unseen.insert(GmTab{kind, act}.key());
}

std::vector<GmTab> qoGmActivityHandler::tabs() {
    std::vector<GmTab> all;
    if (!g_GameData["ActivityGm"].isRecord()) return all;
    for (auto* kind : {"Notice", "SigniaCard", "LimitTimeGift"}) noteNew(kind);
    for (auto kind : kinds) {
        // This tab has no record behind it, so its act is empty and hasGift answers false for it.
        if (kind == "KingRoad" && kKingRoadHandler->isKingRoadOpen()) all.push_back({kind, {}});
        for (Value act : shown(kind)) all.push_back({kind, act});
    }
    return all;
}

// Counts from 1, so that 0 can stand for not found: a match at index 2 gives 3.
static int firstOf(const std::vector<GmTab>& tabs, std::string_view kind) {
    auto found = std::ranges::find(tabs, kind, &GmTab::kind);
    return found == tabs.end() ? 0 : int(found - tabs.begin()) + 1;
}

int qoGmActivityHandler::firstTabOf(std::string_view kind) { return firstOf(tabs(), kind); }

// ---- Red points

template <class Test> static bool any(const Value& list, Test test) {
    for (Value entry : list)
        if (test(entry)) return true;
    return false;
}

static bool anyIn(const Value& list, int state) {
    return any(list, [state](const Value& entry) { return entry["State"].num() == state; });
}
static int held(const Value& item) { return kBagItemHandler->getFreshCount(item.num()); }

static bool hasFundGift(const Value& fund) {
    // A step waits when it is unclaimed and its level has been reached, but only once the fund is
    // bought.
    return fund["BuyState"].num() == 1 &&
           any(fund["IncomeList"], [](const Value& step) { return !step["State"].flag() && step["Level"].num() <= g_Self->getLevel(); });
}

static bool hasExchangeGift(const Value& act) {
    return anyIn(act["ThemeInfo"]["BoxList"], 0) || any(act["ExchangeList"], [&](const Value& offer) {
               return timesLeft(offer) > 0 && g_GameData["Wealth"]["Diamond"].num() >= offer["CostDiamond"].num() &&
                      held(act["TemplateId"]) > offer["CostNum"].num();
           });
}

static bool hasTimeHeroGift(const Value& act) {
    if (act["FreeTm"] && act["FreeTm"].real() <= kTimeHandler->getServerTime()) return true;
    return any(act["ScoreList"], [&](const Value& offer) {
        return timesLeft(offer) > 0 && offer["Score"].num() <= act["LeftScore"].num();
    });
}

static bool hasScratchCardGift(const Value& act) {
    return kBagItemHandler->getItemCount(EItemType::Material, EMaterialType::ScratchTicket) > 0 ||
           anyIn(act["ScratchPrize"], ETierState::Waits);
}

static bool hasJiZiYouLiGift(const Value& act) {
    // A set counts if its reminder is on and no word in it is missing; the inner any looks for a
    // word of which the player holds none.
    return any(act["ExchangeList"], [&](const Value& set) {
        return kGmActivityHandler->isReminded(act["ActId"].whole(), set) &&
               !any(set["TemplateList"], [](const Value& word) { return held(word) < 1; });
    });
}

static bool hasMutualExchangeGift(const Value& act) {
    return any(act["MutualExchangeDetail"], [](const Value& trade) {
        return timesLeft(trade) > 0 && kGmActivityHandler->getMutualExchangeTimes(awardsOf(trade["TemplateList"])) > 0;
    });
}

namespace {
// Running makes hasGift check the activity's own times as well. Shown adds no check there and
// relies on the caller having taken the tab from shown() or tabs().
enum When { Shown, Running };
struct GiftRule {
    std::string_view kind;
    When when;
    bool (*waits)(const Value& act);
};
}
static const GiftRule giftRules[] = {
    {"Fund", Shown, hasFundGift},
    {"SigniaCard", Running,
     [](const Value& act) { return act["State"].num() == 1 && g_GameData["ActivityAct"]["SigniaCard"]["State"].num() == 1; }},
    {"DailyActive", Running,
     [](const Value& act) { return g_GameData["DailyTask"]["ActiveCount"].num() >= FullActiveness && !act["State"].flag(); }},
    {"ItemExchange", Running, hasExchangeGift},
    {"LimitTimeHero", Running, hasTimeHeroGift},
    {"LimitTimeShop", Shown,
     [](const Value& act) { return kSetHandler->getGmFirstRedType(EGmActivityType::LimitTimeShop, act["ActId"].whole()); }},
    {"CipherBox", Shown, [](const Value& act) { return act["DayCount"].num() < act["Count"].num(); }},
    {"ChatHornGift", Shown, [](const Value& act) { return act["TotalCount"].num() > act["AwardCount"].num(); }},
    {"LimitTimeForce", Running, [](const Value& act) { return act["LeftCount"].num() > 0 || act["LeftHpPercent"].real() <= 0; }},
    {"ScratchCard", Running, hasScratchCardGift},
    {"JiZiYouLi", Running, hasJiZiYouLiGift},
    {"LimitTimeAnswer", Running, [](const Value&) { return true; }},
    {"MutualExchange", Shown, hasMutualExchangeGift},
};

// A new tab shines first, whatever its kind, as long as it runs and isn't sold out. A kind with
// tiers is then decided by these alone and never reaches giftRules; a kind with neither tiers nor
// a rule has no other red point.
bool qoGmActivityHandler::hasGift(const GmTab& tab) const {
    auto& [kind, act] = tab;
    if (!act) return false;
    bool soldOut = act["MaxNum"].flag() && act["BuyNum"].num() >= act["MaxNum"].num();
    // The test for empty spares building the key, which for a notice is its whole JSON.
    if (!unseen.empty() && unseen.contains(tab.key()) && isRunning(act) && !soldOut) return true;
    if (auto* tiers = tierKindOf(kind))
        return anyIn(act[tiers->list], ETierState::Waits) ||
               (tiers->type && kSetHandler->getGmFirstRedType(tiers->type, act["ActId"].whole()));
    auto rule = std::ranges::find(giftRules, kind, &GiftRule::kind);
    return rule != std::end(giftRules) && (rule->when == Shown || isRunning(act)) && rule->waits(act);
}

bool qoGmActivityHandler::anyGift(std::string_view kind) const {
    return std::ranges::any_of(shown(kind), [&](const Value& act) { return hasGift({kind, act}); });
}

// Also refreshes GMTAB_COUNT and GMTAB_CHATHORNGIFT from the same list, so calling it has an
// effect beyond the answer. LimitTimeAnswer is left out because its rule is true all the while it
// runs and would keep the city's button lit.
bool qoGmActivityHandler::hasGmActivityGift() {
    auto all = tabs();
    GMTAB_COUNT = int(all.size());
    GMTAB_CHATHORNGIFT = firstOf(all, "ChatHornGift");
    return std::ranges::any_of(all, [this](const GmTab& tab) { return tab.kind != "LimitTimeAnswer" && hasGift(tab); });
}

// The wheel isn't among kinds and gets no tab, so its red point is asked for separately.
bool qoGmActivityHandler::hasCrossTurntableGift() const {
    Value act = gmRecords("CrossTurntable")[0];
    return isRunning(act) && g_Self->getVipLevel() >= act["VipLimit"].num() && anyIn(act["BoxsState"], ETierState::Waits);
}

void qoGmActivityHandler::markSeen(const GmTab& tab) {
    unseen.erase(tab.key());
    auto* tiers = tierKindOf(tab.kind);
    // The type must be the one that hasGift or the LimitTimeShop rule passes to getGmFirstRedType,
    // or the red point would stay; 0 means there is nothing to store.
    int type = tab.kind == "LimitTimeShop" ? EGmActivityType::LimitTimeShop : tiers ? tiers->type : 0;
    if (type) kSetHandler->setGmFirstRedType(type, tab.act["ActId"].whole());
}

static std::string reminderOf(Uid actId, const Value& words) { return fmt::format("{}_JiZi_{}", actId, words["Index"].num()); }
bool qoGmActivityHandler::isReminded(Uid actId, const Value& words) const {
    // Whatever isn't "0" counts as on, so a set is reminded until the player turns it off.
    return qoGameCore::getConfigValue(reminderOf(actId, words)) != "0";
}
void qoGmActivityHandler::setReminded(Uid actId, const Value& words, bool reminded) {
    qoGameCore::setConfigValue(reminderOf(actId, words), reminded ? "1" : "0");
}

// The scarcest cost decides: owning 7 and 4 at costs of 2 and 3 allows 3 and 1 times, so 1. No
// costs give 0 instead of Unlimited, and a count below 1 is taken as 1 to avoid dividing by zero.
int qoGmActivityHandler::getMutualExchangeTimes(const std::vector<Award>& costs) const {
    int times = costs.empty() ? 0 : Unlimited;
    for (auto& cost : costs) {
        bool isItem = cost.type == ECommonAwardType::Item;
        int owned = isItem ? kBagItemHandler->getFreshCount(cost.id) : kShopHandler->gethaveShopItem(cost.type, cost.id);
        times = std::min(times, owned / std::max(cost.count, 1));
    }
    return times;
}

// ---- What other features ask

bool qoGmActivityHandler::getGmActivityDoubleDrop(EActDoubleDropType type) const {
    return any(gmRecords("DoubleDrop"), [&](const Value& act) { return isRunning(act) && act["Type"].num() == type; });
}

// An empty result means that none runs, which differs from a running one with a price of 0.
std::optional<int> qoGmActivityHandler::getGmActivityHeroReset() const {
    for (Value act : gmRecords("HeroReset"))
        if (isRunning(act)) return act["Diamond"].num();
    return {};
}

bool qoGmActivityHandler::isDiscountBar() const { return isRunning(gmRecords("DiscountBar")[0]); }

bool qoGmActivityHandler::isCrossTurntableRankTime() const {
    Value info = gmRecords("CrossTurntable")[0]["GmBaseInfo"];
    // There is no upper bound: it stays true after the end for as long as the record is there.
    return info && info["ActEndTm"].real() - TurntableRankTime <= kTimeHandler->getServerTime();
}

std::string qoGmActivityHandler::getCrossTurntableRankTime() const {
    // Takes month and day from the first ten characters of ActEnd. Month 06 with day 18 gives
    // "06月21日22时", with day 9 "06月07日22时"; a text without three parts gives an empty string.
    auto date = Split(gmRecords("CrossTurntable")[0]["GmBaseInfo"]["ActEnd"].text().substr(0, 10), "-");
    return date.size() < 3 ? "" : fmt::format("{}月{}日22时", date[1], Value(date[2]).num() > 15 ? "21" : "07");
}

// Opens the card of the first hero from index first on and returns; its callback resumes one
// further. With heroes at 1 and 3, the card of 3 follows that of 1, and the search from 4 ends the
// chain. The callback holds its own drawn, since it runs after this call has returned.
static void introduceFrom(const Value& drawn, int first) {
    for (int i = first; i < drawn.size(); i++)
        if (Value won = drawn[i]["Item"]; won["Type"].num() == ECommonAwardType::Hero)
            return showPubGetHeroWnd(
                {{"Id", won["Id"]}, {"bHave", drawn[i]["bHave"]}}, {g_Scene.get(), [drawn, i] { introduceFrom(drawn, i + 1); }});
}
void introduceHeroes(const Value& drawn) { introduceFrom(drawn, 0); }
