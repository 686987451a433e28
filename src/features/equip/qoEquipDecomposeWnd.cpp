// The furnace for equipment and its fragments, and the last question before anything is broken up.
#include "client/player/qoSelf.h"
#include "client/player/qoSetHandler.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/ui.h"
#include "equip.h"
#include "features/bag/msg_Bag.h"
#include "features/bag/qoBagItemHandler.h"
#include "features/city/qoLinkHelper.h"
#include "features/items/qoItem.h"
#include "pieces.h"
#include "qoBagEquipHandler.h"
#include "rules/common/constants.h"
#include "rules/equip/qoEquipTables.h"
#include "rules/hero/bonds.h"
#include "rules/hero/heroEntry.h"
#include "rules/hero/qoHeroTable.h"
#include "smelter.h"
#include <algorithm>
#include <fmt/core.h>
#include <tuple>

// Runs the furnace for equipment and, where wanted, asks once more before melting. The furnace
// window gets its list by hand or from onAutoAdd; onSmelt checks it, and smelt either sends the
// request or opens the question, which sends it on consent. showReturns serves both windows: it
// adds up the gold and soul of the list, fragments by id and count, pieces by themselves.
// whoAwaits and whatIsLost feed the warning text as well as the order in which pieces are added
// automatically.
static void showReturns(const Layout& ui, const Materials& list) {
    int gold = 0, soul = 0;
    for (auto& entry : list) {
        Melted melted =
            entry.kind == DecomposeEntry::Fragment ? meltFragments(itemOf(entry.equip).id, entry.count) : meltPiece(entry.equip);
        gold += melted.gold;
        soul += melted.soul;
    }
    for (auto [name, type, count] : {std::tuple("gold", ECommonAwardType::Gold, gold), {"soul", ECommonAwardType::EquipSoul, soul}}) {
        ui.get<qoItem>(name)->refreshAward({type, 0, count}, {.name = true});
        ui.get<qoItem>(name)->setItemNumber(std::to_string(count));  // also when it is 0
    }
}

// Named pieces come as blue as what drops everywhere. One of his heroes may be waiting for this one: 0, if none is.
static int whoAwaits(const Value& equip) {
    auto& item = itemOf(equip);
    // The first hero in list order for whom this is a fate item, and who wears something else in
    // its slot, is returned; one who already wears the same item doesn't count as waiting.
    for (Value hero : g_GameData["HeroList"])
        if (qoFateTable.isFateItem(heroIdOf(hero), item.id))
            if (hero["EquipList"].find("EEquipType", item.subType)["Equip"]["TemplateId"].num() != item.id) return heroIdOf(hero);
    return 0;
}

// Stops at the first awaited entry, so the sentence names one piece and one hero however many
// there are.
static std::string whoseFate(const Materials& list) {
    for (auto& entry : list)
        if (int hero = whoAwaits(entry.equip)) return itemOf(entry.equip).name + "是" + qoHeroTable[hero].name + "的缘分装备。";
    return "";
}

// What was put into pieces and doesn't come back: "" when there is nothing.
static std::string whatIsLost(const Materials& list) {
    // Level and experience are added so that work just begun counts too: CLevel 0 with CExp 5 is a
    // loss. Quality is measured against the item's own record, so a piece at 5 whose record says 4
    // has been raised.
    static constexpr struct {
        const char* name;
        bool (*isDone)(const Value& equip);
    } works[] = {{"淬炼", [](const Value& equip) { return equip["CLevel"].num() + equip["CExp"].num() > 0; }},
                 {"升星", [](const Value& equip) { return equip["Star"].num() + equip["SLucky"].num() > 0; }},
                 {"进阶", [](const Value& equip) { return equip["Quality"].num() > itemOf(equip).quality; }},
                 {"开孔", [](const Value& equip) { return equip["GemList"].size() > 0; }}};
    std::string named;
    // Goes by work, not by piece, so a name appears once however many pieces had it. With the
    // first two the text begins 淬炼、升星.
    for (auto& work : works)
        if (std::ranges::any_of(list, [&](auto& entry) { return work.isDone(entry.equip); }))
            named += (named.empty() ? "" : "、") + std::string(work.name);
    return named.empty() ? "" : named + "所用的材料不会返还。";
}

class qoEquipDecomposeWnd : public FurnaceWnd {
public:
    void init() override;
private:
    void onAdd() override {
        showEquipDecomposeSelect(selectedList, {this, [this](const Materials& list) { refreshCanExchangeItemList(list); }});
    }
    std::string whyNotAutoAdd() const override;
    void onAutoAdd() override;
    void onSettings() override { showEquipDecomposeSet(); }
    void showChoice() override {
        // The tick means that no question is wanted, hence the negation.
        ui->node("tick")->visible = !kSetHandler->getDecomposeNotifyState();
        showReturns(*ui, selectedList);
        ui->digits("chosen")->show(fmt::format("{}/{}", selectedList.size(), FurnaceSlots));
        ui->node("smelt")->grey = selectedList.empty() ? Yes : AsAbove;
    }
    void onSmelt();
    void smelt() const {
        if (kSetHandler->getDecomposeNotifyState()) showEquipResolveWnd(selectedList);
        else WS_Equip_Decompose_Req(selectedList);
    }
};
static Window<qoEquipDecomposeWnd> window("EquipDecompose", FullScreen | Heavy, showEquipDecompose);
void showEquipDecompose() { window.show(); }

static Link links[] = {
    {"bagualu", showEquipDecompose, EFuncType::Smelt},
    {"equipDecompose", showEquipDecompose, EFuncType::Smelt},
};

void qoEquipDecomposeWnd::init() {
    build("xkbi/equip_decompose.xkbi", RuleType_EquipDecompose);
    onMelt("smelt", [this] { onSmelt(); });
    ui->onTap("notice", [this] {
        kSetHandler->setDecomposeNotifyState(!kSetHandler->getDecomposeNotifyState());
        refresh();
    });
    // melt waits for the news of success; the tap on the button just asks or sends.
    on(Event_EquipDecomposeSuccess, [this] { melt(); });
}

// Tells an empty bag from one whose pieces are all held back by the settings. An empty string
// means there is something to add.
std::string qoEquipDecomposeWnd::whyNotAutoAdd() const {
    if (!g_GameData["BagEquipList"].size()) return "目前没有可熔炼装备";
    return kBagItemHandler->getEquipDecomposeList().empty() ? "背包中的装备已被设置熔炼保护,请在熔炼设置中处理" : "";
}

// Of one quality what nobody will miss goes first.
void qoEquipDecomposeWnd::onAutoAdd() {
    // Tuples compare from left to right and false comes before true: quality first, then whether a
    // hero waits, then whether work is lost, then FV. Of two equal in quality, an unawaited piece
    // with FV 900 goes before an awaited one with FV 100.
    std::vector<std::pair<std::tuple<int, bool, bool, int>, Value>> offered;
    for (Value& equip : kBagItemHandler->getEquipDecomposeList())
        offered.push_back({{equip["Quality"].num(), whoAwaits(equip) > 0, !whatIsLost({{equip}}).empty(), equip["FV"].num()}, equip});
    std::ranges::stable_sort(offered, {}, [](auto& entry) { return entry.first; });
    Materials list;
    for (auto& [loss, equip] : offered)
        if (list.size() < FurnaceSlots) list.push_back({equip});
    refreshCanExchangeItemList(list);
}

void qoEquipDecomposeWnd::onSmelt() {
    if (selectedList.empty()) return showBubble("请选择熔炼材料");
    // One piece that passes the test is enough for the extra question. It comes before smelt, so
    // with the notice on the player may be asked twice.
    if (std::ranges::none_of(selectedList, [](auto& entry) { return kBagEquipHandler->isEquipGemShapeSame(entry.equip); })) return smelt();
    showMessageNewBoxWnd(
        "您要熔炼的是有【五孔相同】的装备。请您确认是否继续熔炼。", "装备熔炼", {this, [this] { smelt(); }}, "继续熔炼", {}, "取消熔炼");
}

// ---- The last question: of one piece of the bag, or of all in the furnace

class qoEquipResolveWnd : public qoBaseWnd {
public:
    void init() override { ui = load("xkbi/equipResolve_yesno.xkbi"); }
    void refresh() override {
        // The request holds its own copy of what was asked about, so once something of it is spent
        // the question closes rather than go on with a shorter list.
        if (takeOutSpent(materials)) hide();
        else tell();
    }
    void present(const std::string& heading, const Materials& list, bool described, Function<void()> request);
private:
    void tell() const {
        showReturns(*ui, materials);
        std::string fate = whoseFate(materials), lost = whatIsLost(materials);
        ui->label("lost")->show(fate + (fate.empty() || lost.empty() ? "" : "\n") + lost);
    }
    std::optional<Layout> ui;
    Materials materials;
};
static Window<qoEquipResolveWnd> question("EquipResolve", Dark);

void showEquipResolveWnd(const Value& equip) {
    // The id is read now and kept alone, so the request doesn't need equip later.
    question.show().present("拆解[" + itemOf(equip).name + "]将返还:", {{equip}}, true, [id = equip["EquipId"].whole()] {
        WS_Equip_ConfirmResolve_Req(id);
    });
}
void showEquipResolveWnd(const Materials& list) {
    question.show().present("炼化将返还:", list, false, [list] { WS_Equip_Decompose_Req(list); });
}

void qoEquipResolveWnd::present(const std::string& heading, const Materials& list, bool described, Function<void()> request) {
    ui->label("lbEquipName")->show(heading);
    materials = list;
    tell();
    ui->node("lbDescResolve")->visible = described;
    // Set anew for each question, because the handler carries this question's request.
    ui->onTap("btnUse", [this, request] {
        hide();
        request();
    });
}
