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

bool hasDrills(int count) { return kBagItemHandler->getItemCount(EItemType::Material, EMaterialType::GemOpenHole) >= count; }

static bool hasDrillsOrTip(int count) {
    if (!hasDrills(count)) showBubble("金刚钻不足");
    return hasDrills(count);
}

// Returns whether a request was sent, which the window uses to decide if it may close. The drills
// are counted here again because their number can change while a question is open, and because the
// warning about equal shapes comes here directly.
bool rollHoles(const Value& equip, int hero) {
    if (!hasDrillsOrTip(XilianCost)) return false;
    WS_Equip_RefreshHole_Req(equipSlot(hero, equip["EquipId"]), equip);
    return true;
}

static bool openHole(const GemHole& hole) {
    if (!hasDrillsOrTip(qoEquipHoleTable[hole.index].cost)) return false;
    WS_Equip_OpenHole_Req(hole.slot());
    return true;
}

// One window serves both questions. present() gives it the texts, the price and the deed for
// "yes", so nothing from the question before may be relied on.
class qoEquipDetail_XilianYesWnd : public qoBaseWnd {
public:
    void init() override;
    void present(std::string_view title, const std::string& question, bool optional, int drills, Function<bool()> deed);
    void refresh() override { ui->node("yes")->grey = hasDrills(cost) ? AsAbove : Yes; }
private:
    // The tick means that the question is switched off, hence the negation.
    void showNotice() const { ui->node("tick")->visible = !kSetHandler->getXilianNotifyState(); }
    std::optional<Layout> ui;
    int cost = 0;
};
static Window<qoEquipDetail_XilianYesWnd> window("EquipXilian", Dark);

void showXilianYesWnd(const Value& equip, int hero) {
    // The lambda copies the piece and the hero, since it runs on a later tap, when this function's
    // arguments are gone.
    window.show().present("洗练确认", fmt::format("灵槽洗练需要花费{}个金刚钻，是否进行洗练？", XilianCost), true, XilianCost, [=] {
        return rollHoles(equip, hero);
    });
}

void showOpenHoleYesWnd(const GemHole& hole) {
    int cost = qoEquipHoleTable[hole.index].cost;
    window.show().present("开孔确认", fmt::format("灵槽开孔需要花费{}个金刚钻，是否进行开孔？", cost), false, cost, [=] {
        return openHole(hole);
    });
}

void qoEquipDetail_XilianYesWnd::init() {
    ui = load("xkbi/equip_xilian.xkbi");
    ui->onTap("notice", [this] {
        // The setting changes with the tap itself, even if the player then closes the window
        // without agreeing.
        kSetHandler->setXilianNotifyState(!kSetHandler->getXilianNotifyState());
        showNotice();
    });
}

void qoEquipDetail_XilianYesWnd::present(std::string_view title, const std::string& question, bool optional, int drills,
                                         Function<bool()> deed) {
    // The price must be stored before refresh(), which greys the "yes" button by it.
    cost = drills;
    ui->label("title")->show(title);
    ui->label("question")->show(question);
    ui->node("notice")->visible = optional;
    showNotice();
    refresh();
    ui->onTap("yes", [this, deed] {
        // If the deed is refused for lack of drills, the window stays open under the bubble.
        if (deed()) hide();
    });
}
