// Asks before drills are spent: on a new hole, or on new shapes for all. The second question can be switched off.
#include "client/player/qoSetHandler.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "features/bag/qoBagItemHandler.h"
#include "forge.h"
#include "msg_Equip.h"
#include "pieces.h"
#include "rules/equip/qoEquipTables.h"
#include <fmt/core.h>
#include <optional>

static bool hasDrills(int count) {  // or tells the player that he hasn't
    if (kBagItemHandler->getItemCount(EItemType::Material, EMaterialType::GemOpenHole) >= count) return true;
    showBubble("金刚钻不足");
    return false;
}

bool rollHoles(const Value& equip, int hero) {
    if (!hasDrills(XilianCost)) return false;
    WS_Equip_RefreshHole_Req(equipSlot(hero, equip["EquipId"]), equip);
    return true;
}

static bool openHole(const GemHole& hole) {
    if (!hasDrills(qoEquipHoleTable[hole.index].cost)) return false;
    WS_Equip_OpenHole_Req(hole.slot());
    return true;
}

class qoEquipDetail_XilianYesWnd : public qoBaseWnd {
public:
    void init() override;
    void present(std::string_view title, const std::string& question, bool optional, Function<bool()> deed);
private:
    void showNotice() const { ui->node("tick")->visible = !kSetHandler->getXilianNotifyState(); }
    std::optional<Layout> ui;
};
static Window<qoEquipDetail_XilianYesWnd> window("EquipXilian", Dark);

void showXilianYesWnd(const Value& equip, int hero) {
    window.show().present("洗练确认", fmt::format("灵槽洗练需要花费{}个金刚钻，是否进行洗练？", XilianCost), true, [=] {
        return rollHoles(equip, hero);
    });
}

void showOpenHoleYesWnd(const GemHole& hole) {
    int cost = qoEquipHoleTable[hole.index].cost;
    window.show().present("开孔确认", fmt::format("灵槽开孔需要花费{}个金刚钻，是否进行开孔？", cost), false, [=] {
        return openHole(hole);
    });
}

void qoEquipDetail_XilianYesWnd::init() {
    ui = load("xkbi/equip_xilian.xkbi");
    ui->onTap("notice", [this] {
        kSetHandler->setXilianNotifyState(!kSetHandler->getXilianNotifyState());
        showNotice();
    });
}

void qoEquipDetail_XilianYesWnd::present(std::string_view title, const std::string& question, bool optional, Function<bool()> deed) {
    ui->label("title")->show(title);
    ui->label("question")->show(question);
    ui->node("notice")->visible = optional;
    showNotice();
    ui->onTap("yes", [this, deed] {
        if (deed()) hide();
    });
}
