/*
 * Shows up to four currencies with their amounts and opens the place where more can be had.
 * setMoneyTypeList gives each slot its type; the table of resources then tells where the amount is
 * read and what a tap opens. The events heard in the constructor lead to onWealthChanged, which
 * reads the amounts anew and lets count play the gains. A slot's amount is the last one read,
 * which may be ahead of the digits on the screen while they count up.
 */
#include "qoMoneyPanel.h"
#include "base/number.h"
#include "client/player/qoSelf.h"
#include "client/player/qoWealthHandler.h"
#include "client/ui/bubble.h"
#include "client/ui/qoIconHelper.h"
#include "engine/Layout.h"
#include "engine/Skeleton.h"
#include "features/bag/bag.h"
#include "features/bag/qoBagItemHandler.h"
#include "features/gmactivity/qoGmActivityHandler.h"
#include "features/maze/qoMazeHandler.h"
#include "features/shop/shop.h"
#include "features/tips/tips.h"
#include "rules/player/currencies.h"
#include "rules/shop/qoVipTable.h"
#include <algorithm>
#include <stdexcept>

using Type = EMoneyPanelResType;

// Where a currency's amount stands, and what is opened to get more of it.
struct Resource {
    int type;
    int material = 0;  // an EMaterialType in the bag; 0: a currency of the purse
    int exchange = 0;  // an EExchangeType
    int batch = 0;     // an EBatchType
};
static constexpr Resource resources[] = {
    {Type::Gold, 0, EExchangeType::Gold},
    {Type::Diamond},
    {Type::Food, 0, EExchangeType::Food},
    {Type::Tili, 0, EExchangeType::Tili},
    {Type::BarMoney, 0, 0, EBatchType::E_BARMONEY},
    {Type::DollsMoney, 0, EExchangeType::DollsMoney},
    {Type::SkillBook, EMaterialType::HeroSkillBook, EExchangeType::SkillBook},
    {Type::Reset, EMaterialType::HeroReset},
    {Type::GemOpen, EMaterialType::GemOpenHole, EExchangeType::GemOpenHole},
    {Type::Sweep, EMaterialType::Sweep, EExchangeType::Sweep},
    {Type::VoteTicket, 0, 0, EBatchType::E_VOTETICKET},
    {Type::MazeSteps, 0, 0, EBatchType::E_MAZEGO},
    {Type::WishTicket, 0, 0, EBatchType::E_WISHTICKET},
};

// A type without a row is taken as a currency of the purse with nothing to open, so its slot has
// no plus button.
static Resource resourceOf(int type) {
    for (const Resource& resource : resources)
        if (resource.type == type) return resource;
    return {type};
}

// Diamond has neither an exchange nor a batch and must be named here; open sends it to the
// recharge window.
static bool canBeHad(const Resource& resource) { return resource.type == Type::Diamond || resource.exchange || resource.batch; }

static bool isLed() { return g_GameData["BaseInfo"]["Level"].num() < 5; }  // by the tutorial's first steps
static bool isOnSale(int type) { return type == Type::BarMoney && kGmActivityHandler->isDiscountBar(); }

// The bag is asked first, then the maze, and the purse last. A currency that has no field in the
// purse counts as 0.
static double amountOf(int type) {
    if (int material = resourceOf(type).material) return kBagItemHandler->getItemCount(EItemType::Material, material);
    if (type == Type::MazeSteps) return kMazeHandler->mazeSelfBaseInfo["StepNum"].num();
    int currency = awardTypeOf(type);
    const char* field = wealthFieldOf(currency);
    // What unseen reports is held back from the total, but never below zero: 100 with 30 unseen
    // reads as 70.
    return field ? std::max(g_GameData["Wealth"][field].real() - unseen(currency), 0.0) : 0;
}

static std::string written(int type, double amount) {
    if (type == Type::Tili) return textOf(amount) + "/" + g_GameData["CapacityInfo"]["Tili"].text();
    // 9999999 is still written in full; 12345678 becomes "1234<", rounded down so that it never
    // claims more than there is.
    return amount > 9999999 ? textOf(std::floor(amount / 10000)) + "<" : textOf(amount);
}

// ---- The bar

constexpr float SlotWidth = 184;

qoMoneyPanel::qoMoneyPanel() : Node(4 * SlotWidth, 56) {
    for (int i = 0; i < 4; i++) addSlot(float(i) * SlotWidth);
    // Bag items and the activity's answer are heard as well, because amountOf and isOnSale read
    // more than the purse.
    for (Event event : {Event_Update_BaseInfo, Event_Update_Wealth, Event_Update_CapacityInfo, Event_Update_BagItem, Event_GmActivity_Ack})
        ears.emplace_back(event, [this] { onWealthChanged(); });
}

void qoMoneyPanel::addSlot(float x) {
    Slot slot;
    slot.ground = make<Button>("image/common/slip.png", SlotWidth - 14, 40.f);
    slot.ground->put(x + SlotWidth / 2, 28);
    slot.ground->zoom = 1;
    slot.ground->name = "money" + std::to_string(slots.size() + 1);
    slot.icon = make<Image>("", 44.f, 44.f);
    slot.icon->put(16, 20);
    auto shine = make<Skeleton>("effect/vorl/ui_huobiguangxiao/ui_huobiguangxiao");
    shine->put(28, 30);
    shine->play("animation", true);
    slot.icon->add(shine);
    slot.digits = make<Digits>();
    slot.digits->scale = 0.47f;
    slot.digits->put(84, 20);
    slot.plus = make<Button>("image/common/btn_plus.png", 36.f, 36.f);
    slot.plus->put(SlotWidth - 32, 20);
    slot.discount = make<Image>("image/pub/pub_discount.png", 32.f, 32.f);
    slot.discount->name = "discount";
    slot.discount->put(18, -10);
    slot.plus->add(slot.discount);
    for (const Ref<Node>& part : std::initializer_list<Ref<Node>>{slot.icon, slot.digits, slot.plus}) slot.ground->add(part);
    add(slot.ground);
    // The handlers keep an index, not a reference: push_back may move the slots when the vector
    // grows. They look the type up at the touch, so a later setMoneyTypeList needs no new
    // handlers.
    size_t i = slots.size();
    slots.push_back(slot);
    slot.ground->tap = slot.plus->tap = [this, i] { open(slots[i].type); };
    slot.ground->hold = [this, i] { showTips(slots[i]); };
    slot.ground->up = hideCommonTip;
}

void qoMoneyPanel::setMoneyTypeList(const std::vector<int>& types) {
    for (size_t i = 0; i < slots.size(); i++) {
        Slot& slot = slots[i];  // the list ends at the right
        // With two types first is 4 - 2 = 2, so slots 2 and 3 take them and slots 0 and 1 get type
        // 0, which hides them. With more than four types first is 0 and the rest of the list is
        // left out.
        size_t first = slots.size() - std::min(types.size(), slots.size());
        slot.type = i >= first ? types[i - first] : 0;
        slot.ground->visible = slot.type;
        if (!slot.type) continue;
        slot.icon->show(qoIconHelper::getMoneyPanelIconPath(slot.type).icon);
        slot.plus->visible = canBeHad(resourceOf(slot.type));
        slot.plus->grey = isLed() ? Yes : AsAbove;
        // A count still running would go on writing the old currency's digits over the new ones.
        slot.digits->stop();
        // The amount is set directly, so changing the list does not look like a gain.
        slot.amount = amountOf(slot.type);
        slot.digits->show(written(slot.type, slot.amount));
        slot.discount->visible = isOnSale(slot.type);
    }
}

void qoMoneyPanel::onWealthChanged() {
    for (Slot& slot : slots) {
        if (slot.type) count(slot, amountOf(slot.type));
        slot.discount->visible = isOnSale(slot.type);
        slot.plus->grey = isLed() ? Yes : AsAbove;
    }
}

// A gain is counted up before the player's eyes.
void qoMoneyPanel::count(Slot& slot, double amount) {
    // The new amount is stored before the digits have reached it. News that comes during the count
    // is thus measured from the true amount, not from what is on the screen.
    double from = std::exchange(slot.amount, amount), gained = amount - from;
    Digits* digits = slot.digits.get();
    int type = slot.type;
    if (gained == 0 && digits->running()) return;  // news of something else leaves the count alone
    digits->stop();
    // Losses, stamina with its "have/most" form and a panel out of sight are written at once,
    // without counting.
    if (gained <= 0 || type == Type::Tili || !shown()) return digits->show(written(type, amount));
    // A gain of 3 takes 3 steps of 1. A gain of 57 takes 10 steps of 5, which reach 50.
    int steps = int(std::min(gained, 10.0));
    double each = std::max(1.0, std::floor(gained / 10));
    Run& run = digits->run();
    run.wait(0.2f);
    for (int i = 1; i <= steps; i++) run.then([=] { digits->show(written(type, from + each * i)); }).wait(0.1f);
    // The last step writes the exact amount, which makes up for the rounding: the 7 left over from
    // 57, or a gain below 1 that had no steps at all.
    run.then([=] { digits->show(written(type, amount)); });
}

// The order of the tests matters: maze steps have a batch too and must be caught before the
// general case. A type with nothing to open does nothing.
void qoMoneyPanel::open(int type) {
    if (isLed()) return showBubble("当前正在引导中");
    Resource resource = resourceOf(type);
    if (type == Type::Diamond) showVipBuyWnd();
    else if (resource.exchange) showGoldenTouch(resource.exchange);
    else if (type == Type::MazeSteps) {
        // Without a cost above zero no steps are offered, and the tap stays without effect.
        if (kMazeHandler->base("BuyStepCost") > 0) showItemBatchWnd(EBatchType::E_MAZEGO);
    } else if (resource.batch) showItemBatchWnd(resource.batch, 1);
}

void qoMoneyPanel::showTips(const Slot& slot) {
    if (slot.type == Type::Bgz) return;
    auto [icon, name, text] = qoIconHelper::getMoneyPanelIconPath(slot.type);
    // The line on exchanges appears only where there is a maximum to count against.
    if (auto [used, most] = exchangesToday(resourceOf(slot.type).exchange); most) text += "\n兑换次数:" + textOf(used) + "/" + textOf(most);
    if (slot.type == Type::Tili) text += "\n最大体力值:" + textOf(qoVipTable[g_Self->getVipLevel()].tiliMax);
    // The tip gives the whole amount that the bar may have shortened; stamina keeps its
    // "have/most" form.
    showPictureTip(icon, name, "已拥有:" + (slot.type == Type::Tili ? written(slot.type, slot.amount) : textOf(slot.amount)), text);
}

static int typeNamed(std::string_view name) {
    static constexpr std::pair<std::string_view, int> names[] = {
        // clang-format off
        {"Gold", Type::Gold}, {"Diamond", Type::Diamond}, {"Food", Type::Food}, {"Tili", Type::Tili},
        {"BarCard", Type::BarCard}, {"Soul", Type::Soul}, {"EquipSoul", Type::EquipSoul}, {"Arena", Type::Arena},
        {"Bgz", Type::Bgz}, {"Legion", Type::Legion}, {"Horn", Type::Horn}, {"BarMoney", Type::BarMoney},
        {"DollsMoney", Type::DollsMoney}, {"SkillBook", Type::SkillBook}, {"Reset", Type::Reset}, {"Buckle", Type::Buckle},
        {"GemOpen", Type::GemOpen}, {"MazeMoney", Type::MazeMoney}, {"Sweep", Type::Sweep}, {"VoteTicket", Type::VoteTicket},
        {"MazeSteps", Type::MazeSteps}, {"PurpleDiamond", Type::PurpleDiamond}, {"WishTicket", Type::WishTicket},
        // clang-format on
    };
    for (auto [known, type] : names)
        if (known == name) return type;
    // A misspelt name in a layout stops here with the name in the message, rather than leaving a
    // slot empty.
    throw std::runtime_error("a money panel has no \"" + std::string(name) + "\"");
}

static Kind<qoMoneyPanel> money("money", [](qoMoneyPanel& panel, const Element& e) {
    panel.resize(4 * SlotWidth, 56);
    std::vector<int> types;
    std::string_view list = e["types"];
    while (!list.empty()) {
        types.push_back(typeNamed(list.substr(0, list.find(','))));
        // From "Diamond,Gold" the first round takes off 7 + 1 characters. "Gold" has no comma, so
        // the limit of size - 1 takes off exactly the rest and ends the loop. Spaces are not
        // trimmed, so " Gold" would be an unknown name.
        list.remove_prefix(std::min(list.find(','), list.size() - 1) + 1);
    }
    panel.setMoneyTypeList(types);
});
