// The furnace for gems: five of a level make one of the next, in a shape that one of them had.
#include "client/player/qoSelf.h"
#include "client/player/qoSetHandler.h"
#include "client/ui/MessageBox.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "equip.h"
#include "features/bag/qoBagItemHandler.h"
#include "features/items/qoItem.h"
#include "pieces.h"
#include "rules/bag/qoItemTable.h"
#include "rules/common/constants.h"
#include "rules/equip/qoEquipTables.h"
#include "smelter.h"
#include <algorithm>
#include <fmt/core.h>
#include <set>

constexpr int FastVip = 7;
constexpr const char* TooFew = "合成宝石数量不足";

// FurnaceWnd keeps the chosen gems and lays them in the slots; this class supplies the choice, by
// hand or automatic, the two ways to compose and the preview. Each change of the list ends in
// showChoice, and the melting starts with the success event, not with the tap.
class qoGemsDecomposeWnd : public FurnaceWnd {
public:
    void init() override;
    void onHide() override { ui->node("result")->visible = false; }
private:
    void onAdd() override {
        showGemsDecomposeSelect(selectedList, {this, [this](const Materials& list) { refreshCanExchangeItemList(list); }});
    }
    std::string whyNotAutoAdd() const override;
    void onAutoAdd() override;
    void onSettings() override { showGemsDecomposeSet(); }
    void showChoice() override;
    void showMayGet() const;
    void onCompose() const;
    void onFast();
    void onSuccess();
};
static Window<qoGemsDecomposeWnd> window("GemsDecompose", FullScreen | Heavy, showGemsDecompose);
void showGemsDecompose() { window.show(); }

void qoGemsDecomposeWnd::init() {
    // build comes first, because it fills ui, which the lines below use.
    build("xkbi/gems_decompose.xkbi", RuleType_GemsDecompose);
    onMelt("compose", [this] { onCompose(); });
    ui->onTap("fast", [this] { onFast(); });
    on(Event_GemsDecomposeSuccess, [this] { onSuccess(); });
}

static int topFastLevel() { return std::min<int>(kSetHandler->getGemLevel(), EGemType::Level4); }  // 0: he hasn't set it
// The five must be of one level: four of level 1 and four of level 2 are not enough. A top below
// Level1 finds nothing.
static bool hasFiveUpTo(int top) {
    for (int level = EGemType::Level1; level <= top; level++)
        if (kBagItemHandler->getGemsCountByLevel(level) >= int(FurnaceSlots)) return true;
    return false;
}

void qoGemsDecomposeWnd::showChoice() {
    bool vip = g_Self->getVipLevel() >= FastVip, full = selectedList.size() == FurnaceSlots;
    ui->button("fast")->enabled = vip && selectedList.empty();
    // Without a level set the button is not grey, for a tap then leads to the settings.
    ui->button("fast")->grey = topFastLevel() < EGemType::Level1 || hasFiveUpTo(topFastLevel()) ? AsAbove : Yes;
    ui->node("vipHint")->visible = !vip;
    // The last result stays until something new is put in; the empty list after a melt leaves it
    // alone.
    if (!selectedList.empty()) ui->node("result")->visible = false;
    ui->node("mayGet")->visible = full;
    ui->node("unknown")->visible = !full;
    ui->node("compose")->grey = full ? AsAbove : Yes;
    if (full) showMayGet();
}

void qoGemsDecomposeWnd::showMayGet() const {
    std::set<int> shapes;
    for (auto& gem : selectedList) shapes.insert(itemOf(gem.equip).gemShape);
    std::vector<int> results;
    // erase succeeds once for a shape, so a second row of the same shape adds nothing. With shapes
    // 1 and 3 chosen, rows of 1, 2 and 3 give the results for 1 and 3. There are thus never more
    // results than slots.
    for (auto* row : qoGemsComposeTable.getRecordBylevel(std::min(itemOf(selectedList.front().equip).subType, EGemType::MaxNum - 1)))
        if (shapes.erase(qoItemTable[row->templateId].gemShape)) results.push_back(row->templateId);
    std::vector<Ref<Node>> cells;
    for (size_t i = 0; i < FurnaceSlots; i++) {
        auto cell = ui->get<qoItem>("may" + std::to_string(i + 1));
        cell->visible = i < results.size();
        cell->setNeedTip(false);
        if (cell->visible) cell->refreshAward({ECommonAwardType::Item, results[i]});
        cells.push_back(cell);
    }
    layRow(cells, ui->node("mayGet")->width / 2, 4);
}

// Fills the list up with gems of a level, as far as the bag has them.
static Materials completed(Materials list, int level) {
    // gemsLeft is asked once for a kind, before any of it is added, so left counts down by itself:
    // of four in the bag with two in the list, two more go in.
    for (Value& owned : kBagItemHandler->getComposeGems()) {
        if (itemOf(owned).subType != level) continue;
        for (int left = gemsLeft(owned, list); left > 0 && list.size() < FurnaceSlots; left--) list.push_back({owned, DecomposeEntry::Gem});
    }
    return list;
}

// More of the first gem's kind, else of its level; without one, of the lowest level that has five.
static Materials autoChoice(Materials list) {
    if (list.empty()) {
        // Each level starts from nothing, so that levels are not mixed. If none has five, the last
        // try comes back short, which whyNotAutoAdd takes for a no.
        for (int level = EGemType::Level1; level <= EGemType::MaxNum && list.size() < FurnaceSlots; level++) list = completed({}, level);
        return list;
    }
    DecomposeEntry first = list.front();
    if (kBagItemHandler->getItemCountByTemplateId(first.equip["TemplateId"].num()) < int(FurnaceSlots))
        return completed(list, itemOf(first.equip).subType);
    // What is already chosen stays: A B becomes A B A A A. Five of A are enough for that, however
    // many of them are in the list already.
    list.resize(FurnaceSlots, first);
    return list;
}

std::string qoGemsDecomposeWnd::whyNotAutoAdd() const {
    if (selectedList.size() == FurnaceSlots) return "熔炼位已满";
    if (kBagItemHandler->getComposeGems().empty()) return "没有宝石,不能自动添加";
    return autoChoice(selectedList).size() < FurnaceSlots ? "没有宝石可自动添加" : "";
}

void qoGemsDecomposeWnd::onAutoAdd() { refreshCanExchangeItemList(autoChoice(selectedList)); }

void qoGemsDecomposeWnd::onCompose() const {
    if (selectedList.size() < FurnaceSlots) return showBubble(TooFew);
    std::vector<int> gems;
    for (auto& gem : selectedList) gems.push_back(gem.equip["TemplateId"].num());
    WS_Bag_GemCompose_Req(gems);
}

void qoGemsDecomposeWnd::onFast() {
    int top = topFastLevel();
    if (top < EGemType::Level1) {
        showBubble("先进行合成设置吧～");
        return showGemsDecomposeSet();
    }
    if (!hasFiveUpTo(top)) return showBubble(TooFew);
    std::string question = top == EGemType::Level1 ? "是否一键合成1级宝石？ " : fmt::format("是否一键合成1～{}级宝石? ", top);
    // The level goes along with the question, so the request names the one that he agreed to.
    g_MessageBox.showYesNo(question, {this, [top] { WS_Bag_FastGemCompose_Req(top); }});
}

void qoGemsDecomposeWnd::onSuccess() {
    // The awards are taken now, since the fire burns for a while before they are shown. melt
    // clears the slots before it calls this, so the result is not hidden again.
    melt([this, gains = g_Self->kDataChange.awardList] {
        if (gains.empty()) return;
        ui->get<qoItem>("result")->refreshAward(gains.front(), {.name = true});
        ui->node("result")->visible = true;
    });
}
