// What a shape that the player has studied gives, beside the finger that rests on it.
#include "base/number.h"
#include "client/ui/Window.h"
#include "client/ui/fit.h"
#include "engine/Stage.h"
#include "features/tech/qoTechHandler.h"
#include "lineup.h"
#include "qoFormationHelper.h"
#include "rules/bag/qoItemTable.h"
#include "rules/tech/qoTechTable.h"
#include <algorithm>
#include <optional>

// Opened and closed through the two functions below; present() must come before refresh(), which
// reads the record it sets.
class qoFormationTipWnd : public qoBaseWnd {
public:
    void init() override { ui = load("xkbi/formation_tip.xkbi"); }
    void present(const qoTechRecord& tech);
    void refresh() override;
private:
    // Points into qoTechTable and owns nothing.
    const qoTechRecord* shown = nullptr;
    std::optional<Layout> ui;
};
static Window<qoFormationTipWnd> window("FormationTip", Passing | OnTop);

void showFormationTip(int tech) {
    // An id without a record opens nothing.
    if (auto* record = qoTechTable.find(tech)) window.show().present(*record);
}
void hideFormationTip() { window.hide(); }

void qoFormationTipWnd::present(const qoTechRecord& tech) {
    shown = &tech;
    refresh();
    Node& card = *ui->node("card");
    Point finger = g_Stage->touched;
    // Above is the card's upper edge if it stands 70 over the finger. With a card 200 high and the
    // finger at 300 that is 570: if it fits the stage, the middle goes to 470, else below the
    // finger, to 130.
    float above = finger.y + 70 + card.height;
    card.put(onScreen(card, finger, 24).x, above < Stage::Height ? above - card.height / 2 : finger.y - 70 - card.height / 2);
}

void qoFormationTipWnd::refresh() {
    const qoTechRecord& tech = *shown;
    int level = kTechHandler->getStudyedTechLevel(tech.id), line = 0;
    ui->image("icon")->show(qoFormationHelper::iconOf(tech.id));
    ui->label("name")->show(tech.name);
    ui->label("level")->show("LV." + std::to_string(level));
    for (auto& attr : {tech.attr1, tech.attr2}) {
        // The count goes up before it is used, so the labels are bonus1 and bonus2.
        auto label = ui->label("bonus" + std::to_string(++line));
        label->visible = attr.type > 0;
        label->show("全员" + std::string(getItemPropStr(attr.type)) + "+" + textOf(attr.at(level)));
    }
}
