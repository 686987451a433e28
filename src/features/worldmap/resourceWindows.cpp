// The windows of resource nodes: one that somebody else holds, one that the player holds, and what has been gathered.
#include "base/number.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/fit.h"
#include "client/ui/named.h"
#include "client/ui/qoIconHelper.h"
#include "features/items/awardCells.h"
#include "features/items/needs.h"
#include "features/lineup/embattle.h"
#include "features/rank/standings.h"
#include "features/tips/tips.h"
#include "msg_World.h"
#include "qoWorldHandler.h"
#include "rules/common/constants.h"
#include "rules/common/texts.h"
#include "rules/worldmap/qoWorldTables.h"
#include "site.h"
#include "worldmap.h"
#include <algorithm>
#include <fmt/core.h>
#include <optional>
#include <utility>

namespace {

// The picture is that of the node's hourly yield, not of the node itself, so two nodes that yield
// the same award share it.
std::string iconOf(const qoWorldNodeRecord& node) { return qoIconHelper::getAwardIconPath(node.hourly().type, node.hourly().id).icon; }

// A RefreshTm ahead of the server's clock is cut back to now, so the wait is never longer than one
// refreshCD. With a refreshCD of 600 and the clock at 1000, a RefreshTm of 700 gives 1300, which
// leaves 300 seconds; one of 1200 gives 1600, which leaves 600.
double changeTimeOf(const Value& holder) {  // from when another opponent may be asked for
    return std::min(holder["RefreshTm"].real(), kTimeHandler->getServerTime()) + worldSettings("res")["refreshCD"].real();
}

// ---- Paying not to wait for another opponent

struct qoCDClearWnd : qoBaseWnd {
    void init() override {
        ui.emplace(load("xkbi/cd_clear.xkbi"));
        ui->onTap("btnConfirm", [this] {
            if (hasDiamonds(price())) WS_WorldRes_ClearCD_Req(nodeId);
        });
        showPrice();
    }
    // The window closes itself once the wait is over, whether it was paid for or simply ran out;
    // until then the tap on "btnConfirm" leaves it open.
    void refresh() override {
        Value holder = kWorldHandler->getWorldNodeResInfoById(EWorldNodeOccupyType::E_LOSE, nodeId);
        if (changeTimeOf(holder) <= kTimeHandler->getServerTime()) return hide();
        showPrice();
    }
    void showPrice() { showMoney(*ui->digits("price"), {ECommonAwardType::Diamond, 0, price()}); }
    static int price() { return worldSettings("res")["clearCDCost"].num(); }
    // Set by showCDClearWnd() only after show(). That is early enough, as the price doesn't depend
    // on the node.
    int nodeId = 1;
    std::optional<Layout> ui;
};

Window<qoCDClearWnd> clearWindow("CDClear", Dark);

// ---- Who holds it

class qoWorldResInfoWnd : public qoBaseWnd {
public:
    void init() override;
    void present(int node);
    void refresh() override;
    void onSecond() override { showCooldown(SprintfMMSS); }
private:
    // Looked up at each call instead of being kept, so a new opponent in the handler shows at the
    // next refresh. A false value means that nobody is recorded there.
    Value holder() const { return kWorldHandler->getWorldNodeResInfoById(EWorldNodeOccupyType::E_LOSE, nodeId); }
    void showHolder();
    void greet();
    void showCooldown(std::string (*write)(double seconds));
    void onFight();

    std::optional<Layout> ui;
    int nodeId = 0;
    std::string greeted;  // the holder who has greeted him
};

void qoWorldResInfoWnd::init() {
    ui.emplace(load("xkbi/world_resinfo.xkbi"));
    ui->onTap("btnFight", [this] { onFight(); });
    ui->onTap("btnChange", [this] { WS_WorldRes_Refresh_Req(nodeId); });
    ui->onTap("btnClear", [this] { showCDClearWnd(nodeId); });
    ui->onTap("btnRule", [] { showRuleWnd(RuleType_WorldRes); });
}

// Forgetting who greeted makes the same holder speak again each time the window is opened. Without
// a record nothing is drawn yet; the next refresh() either draws it or closes the window.
void qoWorldResInfoWnd::present(int node) {
    nodeId = node;
    greeted.clear();
    if (holder()) showHolder();
}

void qoWorldResInfoWnd::refresh() {
    if (holder()) showHolder();
    else hide();
}

void qoWorldResInfoWnd::showHolder() {
    // The local variable hides the method of the same name, hence the "this->".
    Value holder = this->holder();
    int level = holder["NpcLevel"].num();
    auto& row = qoWorldNodeTable[nodeId];
    showSite(*ui, nodeId);
    ui->image("yield")->show(iconOf(row));
    ui->label("output")->show(fmt::format("{}/时", row.hourly().count));
    showMoney(*ui->digits("food"), {ECommonAwardType::Food, 0, row.fightneedFood});

    showPlayerCard(*ui, {{"HeadId", holder["HeadId"]}, {"HeadBorderId", holder["HeadBorderId"]}, {"Level", level}});
    ui->label("holder")->show(holder["PlayerName"].text());
    fitWidth(*ui->label("holder"), 190);  // he speaks beside it
    // A LegionId of 0 stands for no legion, whatever LegionName says.
    ui->label("legion")->show("军团:" + (holder["LegionId"].num() ? holder["LegionName"].text() : "无"));

    auto& guards = qoWorldNodeTable.getWorldNpcList(nodeId);
    ui->label("guards")->show(fmt::format("守护阵列等级:{}级", level));
    fillCells(*ui, "hero", int(guards.size()), [&](qoItem& cell, int i) {
        cell.refreshNpc(guards[i].templateId, guards[i].quality, level);
        cell.setNeedTip(false);
    });

    // The whole record is compared, not only the name, so any change in it counts as a new
    // greeting. std::exchange stores the new text and returns the old one; a refresh that brings
    // the same record leaves the bubble alone.
    if (std::string now = holder.json(); std::exchange(greeted, now) != now) greet();
}

void qoWorldResInfoWnd::greet() {
    std::string taunt = holder()["Taunt"].text();
    ui->label("taunt")->show(taunt);
    auto bubble = ui->node("bubble");
    // Stops the countdown of an earlier greeting. Otherwise, if the opponent changed after 2
    // seconds, the old wait of 3 would hide the new bubble after 1.
    bubble->stop();
    bubble->visible = !taunt.empty();
    bubble->run().wait(3).hide();
    // Sets the clock and the buttons at once instead of leaving the former opponent's until the
    // next onSecond().
    showCooldown(SprintfHHMMSSNo24);
}

// Just one of "btnChange" and "cooling" is visible. Whole seconds decide: 2.0 left still cools,
// while 1.9 is floored to 1 and already offers the change. A time that has passed counts as 0.
void qoWorldResInfoWnd::showCooldown(std::string (*write)(double)) {
    double left = std::floor(std::max(changeTimeOf(holder()) - kTimeHandler->getServerTime(), 0.0));
    ui->node("btnChange")->visible = left <= 1;
    ui->node("cooling")->visible = left > 1;
    ui->label("cooldown")->show(write(left));
}

void qoWorldResInfoWnd::onFight() {
    auto* row = qoWorldNodeTable.find(nodeId);
    if (!row || !hasFood(row->fightneedFood)) return;
    hide();
    // Must be set before showEmbattleWorldRes(), which reads the scene from the handler. The fight
    // itself is requested only from the line-up.
    kWorldHandler->combatSeceneId = row->sceneId;
    showEmbattleWorldRes(nodeId);
}

// ---- What it yields

class qoWorldResWnd : public qoBaseWnd {
public:
    void init() override {
        ui.emplace(load("xkbi/world_res.xkbi"));
        ui->onTap("btnRule", [] { showRuleWnd(RuleType_WorldRes); });
    }

    void present(int node) {
        nodeId = node;
        refresh();
    }
    // Output comes from the record of the held node, unlike the window of a foreign one, which
    // shows the table's hourly count. The result of showStore() is ignored here; a full store
    // closes the window in the next onFrameUpdate().
    void refresh() override {
        showSite(*ui, nodeId);
        for (auto* icon : {"yield", "storeIcon"}) ui->image(icon)->show(iconOf(qoWorldNodeTable[nodeId]));
        ui->label("output")->show(
            textOf(kWorldHandler->getWorldNodeResInfoById(EWorldNodeOccupyType::E_HOLD, nodeId)["Output"].real()) + "/时");
        showStore();
    }

    void onFrameUpdate(double) override {
        if (!showStore()) hide();
    }
private:
    // The bar and the limit count seconds, the label counts goods. With 3600 of 14400 seconds
    // held, 10800 remain; an amount of 12.1 is rounded up to 13. A full of 0 would divide by zero,
    // so the bar is then set to 0.
    bool showStore() {  // whether there is still room in it
        auto [held, full, amount] = kWorldHandler->getHoldAndFullSecondsByNodeId(nodeId);
        ui->label("store")->show(fmt::format("{}/{}", int(std::ceil(amount)), qoWorldNodeTable[nodeId].maxOut));
        ui->label("limit")->show(SprintfHHMMSSNo24(full - held));
        ui->bar("filling")->show(full > 0 ? held / full : 0);
        return held < full;
    }

    std::optional<Layout> ui;
    int nodeId = 0;
};

// ---- What has been gathered, or was left where he has been driven out

struct HarvestWnd : qoBaseWnd {
    void init() override { ui.emplace(load("xkbi/world_harvest.xkbi")); }

    void present(const Value& awards, const char* title, const char* note, void (*collect)()) {
        ui->label("title")->show(title);
        ui->label("note")->show(note);
        // Bound at each present(), because what the button does depends on the caller. Without a
        // collect function it only closes the window.
        ui->onTap("btnGet", [this, collect] {
            hide();
            if (collect) collect();
        });
        showHarvest(awards);
    }
    void showHarvest(const Value& awards) { layRow(showAwards(*ui, "award", awardsOf(awards), {.name = true}), ui->root()->width / 2, 28); }
    std::optional<Layout> ui;
};

// These goods still wait on the server, so the window follows SettleList and closes when that is
// empty. The plain HarvestWnd keeps showing the awards it was given.
struct LeftHarvestWnd : HarvestWnd {
    void refresh() override {
        Value left = kWorldHandler->worldInfo["SettleList"];
        if (left.size()) showHarvest(left);
        else hide();
    }
};

Window<qoWorldResInfoWnd> infoWindow("WorldResInfo", Dark);
Window<qoWorldResWnd> heldWindow("WorldRes", Dark | Outside | EveryFrame);
Window<LeftHarvestWnd> leftWindow("WorldLeftRes", Dark);
Window<HarvestWnd> gatheredWindow("WorldFastGetRes", Dark | Outside);

}

// The order matters in all of these: init() creates the layout that present() writes to, so the
// window has to be shown first.
void showWorldResInfoWnd(int node) { infoWindow.show().present(node); }
void showWorldResWnd(int node) { heldWindow.show().present(node); }
void showWorldLeftResWnd(const Value& settleList) {
    leftWindow.show().present(settleList, "剩余资源", "资源点失守，将士们抢运回了这些物资", WS_WorldRes_Settle_Req);
}
void showWorldFastGetResWnd(const Value& awardList) {
    constexpr int Cells = 3;
    // With 3 awards or fewer the "Award" window is closed; from 4 on it stays.
    if (awardList.size() <= Cells) hideWindow("Award");  // which would lie over this one and tell the same
    gatheredWindow.show().present(awardList, "一键收获", "各处资源点的产出已运抵府库", nullptr);
}

void showCDClearWnd(int node) { clearWindow.show().nodeId = node; }

// Callers set combatSeceneId beforehand, as onFight() does. The face of the enemy is that of the
// first guard. The guards are captured by value, since the troop is built only after this function
// has returned.
void showEmbattleWorldRes(int node) {
    Value guards = kWorldHandler->getWorldNpcList(node);
    embattle({.enemy = "守军",
              .face = qoIconHelper::getHeroIconPath(guards[0]["TemplateId"].num()),
              .enemies = [guards] { return troopOf(guards); },
              .scene = kWorldHandler->combatSeceneId,
              .fight = [node] { WS_WorldRes_FightStart_Req(node); },
              .leave = showWorld});
}
