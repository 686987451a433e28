// All about a piece that somebody owns, on a card as high as what there is to say.
#include "client/ui/Window.h"
#include "equip.h"
#include "pieces.h"
#include <optional>

class qoEquipTipsWnd : public qoBaseWnd {
public:
    void init() override { ui = load("xkbi/equipTip.xkbi"); }
    void present(const Value& equip, int hero) {
        describeOnCard(*ui, equip, hero);
        ui->get<Scroll>("sheetView")->scrollTo({});
    }
private:
    std::optional<Layout> ui;
};
static Window<qoEquipTipsWnd> window("EquipTips", Outside);
void showEquipTipsWnd(const Value& equip, int hero, EEquipType) {
    if (equip) window.show().present(equip, hero);
}
