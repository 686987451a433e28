/*
 * Builds the god weapon, the shape and the two held summaries that line-up windows share. The
 * first two are registered as layout elements and draw themselves from the player's data when
 * refresh is called, hiding when there is nothing to show. The summaries are children of their
 * buttons: holding a button fills the rows, sizes the panel to them and shifts it onto the screen.
 * Opening one hides the other.
 */
#include "lineupControls.h"
#include "base/number.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/fit.h"
#include "client/ui/heldCard.h"
#include "client/ui/qoTimeLabel.h"
#include "engine/Layout.h"
#include "features/gods/gods.h"
#include "features/legion/qoLegionHandler.h"
#include "features/tech/qoTechHandler.h"
#include "lineup.h"
#include "qoFormation.h"
#include "qoFormationHelper.h"
#include "rules/bag/qoItemTable.h"
#include "rules/gods/qoGodTables.h"
#include <algorithm>

// Returns the digits so that the owner can change them later; the plate itself belongs to the
// button. Constructors call this from their initializer lists, which works because the Button base
// is already built by then.
static Ref<Digits> levelOf(Button& sign) {  // on its lower edge
    auto plate = make<Image>("image/common/slip.png", 52.f, 26.f);
    auto level = make<Digits>("font/rank_num_yellow.png");
    level->scale = 0.45f;
    plate->put(42, 8);
    level->put(26, 13);
    plate->add(level);
    sign.add(plate, 1);
    return level;
}

// ---- The god weapon

GodFrame::GodFrame() : Button("image/frame/frame_5.png", 84, 84), icon(make<Image>("", 70.f, 70.f)), level(levelOf(*this)) {
    icon->put(42, 42);
    add(icon);
}

void GodFrame::refresh() {
    Value info = g_GameData["GodInfo"];
    auto* god = qoGodBaseTable.find(info["GodId"].num());
    // Without a god the sign only hides; icon and level keep their old contents until there is one
    // again.
    visible = god;
    if (!god) return;
    icon->show(god->iconPath);
    level->show(info["Level"].num());
}

// ---- The shape

ShapeSign::ShapeSign() : Button("", 84, 84), icon(make<Image>("", 66.f, 66.f)), level(levelOf(*this)) {
    icon->put(42, 54);  // above the level, which would hide one of its cells
    add(icon);
    down = [] {
        // A tech of 0 means that no shape is chosen, and then there is no tip to show.
        if (int tech = kFormation->getTechId()) showFormationTip(tech);
    };
    up = hideFormationTip;
}

void ShapeSign::refresh() {
    // A shape that is chosen but not yet studied has no entry here, and the sign hides as it does
    // without a shape.
    Value studied = kTechHandler->getStudyedTech(kFormation->getTechId());
    visible = bool(studied);
    if (!visible) return;
    icon->show(qoFormationHelper::iconOf(studied["TechId"].num()));
    level->show(studied["Level"].num());
}

// ---- What partners and the legion give

constexpr float RowHeight = 34;
// The number of rows made in advance, and so the limit for both summaries: showPartners needs
// EParterAttrType::HP to be no greater.
constexpr int Blessings = 5;

namespace {
class Summary : public Image {  // over the button that shows it
public:
    Summary();
    void showPartners();
    void showBlessings();
private:
    void fit(int count);
    struct Row {
        Ref<Label> text;
        Ref<qoTimeLabel> left;
    };
    std::vector<Row> rows;
};
}

Summary::Summary() {
    visible = false;
    anchor = {0.5f, 0};
    for (int i = 0; i < Blessings; i++) {
        Row row{make<Label>(TextStyle{.size = 22, .color = rgb(0xF7F0E0)}), make<qoTimeLabel>()};
        row.left->restyle({.size = 20, .color = rgb(0xD9A441)});
        row.text->anchor = {0, 0.5f};
        row.left->anchor = {1, 0.5f};
        add(row.text);
        add(row.left);
        rows.push_back(row);
    }
}

// Shows the first count rows and lays them out from the top. Two rows make a height of 2 * 34 + 36
// = 104, with centres at 69 and 35. The width is that of the longest text, with 130 more where a
// time stands beside it, plus 28 on either side.
void Summary::fit(int count) {
    float wide = 0;
    for (int i = 0; i < Blessings; i++) {
        rows[i].text->visible = rows[i].left->visible = i < count;
        if (i < count) wide = std::max(wide, rows[i].text->width + (rows[i].left->text.empty() ? 0 : 130));
    }
    resize(wide + 56, float(count) * RowHeight + 36);
    show("image/common/panel_dark.png");
    for (int i = 0; i < count; i++) {
        float y = height - 18 - RowHeight * (float(i) + 0.5f);
        rows[i].text->put(28, y);
        rows[i].left->put(width - 28, y);
    }
    // The button's middle goes to world coordinates, is moved as far as the screen's edge demands,
    // and comes back as the button's own; only x is taken. The summary must therefore already hang
    // on its button.
    Point middle = parent()->toWorld({parent()->width / 2, 0});
    x = parent()->toOwn(onScreen(*this, middle, 12)).x;
    visible = true;
}

void Summary::showPartners() {
    // The types count from 1 without gaps, the rows from 0; the last type is thus also the number
    // of rows.
    for (int position = EParterAttrType::Attack; position <= EParterAttrType::HP; position++) {
        rows[position - 1].text->show(kFormation->getPartPropertyAdd(position));
        rows[position - 1].left->clear();
    }
    fit(EParterAttrType::HP);
}

void Summary::showBlessings() {
    bool member = g_Self->hasLegion();
    // Without a legion the list is empty rather than unknown, so the panel says that there are
    // none instead of staying closed.
    Value list = member ? kLegionHandler->legionDetail["LegionBless"] : Value::list();
    if (!list.isList()) return;  // nobody has asked for them yet
    int count = 0;
    for (Value blessing : list) {
        // With an end at 5000 and the server at 4400, 600 are left. Blessings that have run out,
        // stand at level 0 or come after the fifth shown are passed over.
        double left = blessing["EndTm"].real() - kTimeHandler->getServerTime();
        if (blessing["Level"].num() == 0 || left <= 0 || count == Blessings) continue;
        rows[count].text->show(std::string(getItemPropStr(blessing["AttrType"].num())) + "+" + textOf(blessing["Addition"].real()) + "%");
        rows[count++].left->start(left);
    }
    if (!count) {
        rows[count].left->clear();
        rows[count++].text->show("无");
    }
    fit(count);
}

void tellSummaries(const Layout& ui) {
    Ref<Summary> partners = make<Summary>(), blessings = make<Summary>();
    // The handler holds plain pointers to both summaries, which their buttons keep alive.
    auto tell = [&ui](const char* name, const Ref<Summary>& summary, void (Summary::*show)(), const Ref<Summary>& other) {
        Ref<Button> button = ui.button(name);
        summary->put(button->width / 2, button->height + 10);
        button->add(summary, 1);
        button->zoom = 1;
        openWhileHeld(*button, summary, [summary = summary.get(), show, other = other.get()] {
            (summary->*show)();
            other->visible = false;  // they would lie over each other
        });
    };
    tell("partners", partners, &Summary::showPartners, blessings);
    tell("blessings", blessings, &Summary::showBlessings, partners);
}

// Not filled here, unlike the shape below: the window that holds it has to call refresh.
static Kind<GodFrame> godFrame("godframe", [](GodFrame& frame, const Element&) {
    frame.resize(84, 84);
    frame.tap = showGodListWnd;
});
static Kind<ShapeSign> shape("shape", [](ShapeSign& sign, const Element&) {
    sign.resize(84, 84);
    sign.refresh();
});
