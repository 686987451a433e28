// What others see of a legion: picking a badge for a new one, changing it later, and writing the announcement.
#include "client/ui/qoIconHelper.h"
#include "engine/EditBox.h"
#include "features/items/needs.h"
#include "qoLegionWnd.h"
#include "rules/common/filter.h"
#include "rules/common/trimmed.h"

// Offers the badges from the settings except the one numbered without. The choice is kept in the
// handler's selIconId, which both badge windows share, and picked runs after it is set.
static void showBadges(Rows& grid, int without, bool marked, const Function<void()>& picked) {
    Value offered = Value::list();
    for (Value badge : legionSettings()["legionhead"])
        if (badge.num() != without) offered.add(badge);
    grid.fill(offered, [&](const Layout& cell, const Value& badge) {
        cell.image("badge")->show(qoIconHelper::getLegionIconPath(badge.num()));
        cell.button("pick")->selected = cell.node("chosen")->visible = marked && badge.num() == kLegionHandler->selIconId;
        // The tap outlives this call, so the number and picked are captured by value, unlike the
        // references used for drawing.
        cell.onTap("pick", [id = badge.num(), picked] {
            kLegionHandler->selIconId = id;
            picked();
        });
    });
}

class qoLegionIconSelWnd : public qoLegionWnd {
public:
    void init() override {
        arrange("xkbi/iconselwnd.xkbi");
        // Nothing is marked, as one tap chooses and closes. The event tells listeners to read
        // selIconId, so it must follow the choice.
        showBadges(*ui->rows("badges"), 0, false, [this] {
            sendEvent(Event_LegionIconSelBack);
            hide();
        });
    }
};
static Window<qoLegionIconSelWnd> choice("LegionIconSel", Dark | Outside, showLegionIconSelWnd);
void showLegionIconSelWnd() { choice.show(); }

// ---- Another badge

class qoLegionChangeIcon : public qoLegionWnd {
public:
    void init() override;
    void refresh() override {
        present();
        qoLegionWnd::refresh();
    }
    // Drawn again after each pick to move the mark. If the legion's badge has meanwhile become the
    // chosen one, it is no longer on offer, so the choice goes back to -1, meaning none, and the
    // button turns grey.
    void present() {
        int own = kLegionHandler->baseInfo()["IconId"].num();
        if (kLegionHandler->selIconId == own) kLegionHandler->selIconId = -1;  // another officer was quicker
        showBadges(*ui->rows("badges"), own, true, [this] { present(); });
        ui->node("sure")->grey = kLegionHandler->selIconId == -1 ? Yes : AsAbove;
        showMoney(*ui->digits("cost"), {ECommonAwardType::Diamond, 0, legionSettings()["iconChange"]["costDiamond"].num()});
    }
};
static Window<qoLegionChangeIcon> change("LegionChangeIcon", Dark | Outside, showChangeLegionIconWnd);
void showChangeLegionIconWnd() {
    // Clears a choice left from an earlier opening or from the other badge window before the first
    // drawing.
    kLegionHandler->selIconId = -1;
    change.show().present();
}

void qoLegionChangeIcon::init() {
    arrange("xkbi/legionicon_change.xkbi");
    forOfficers();
    ui->onTap("sure", [this] {
        if (kLegionHandler->selIconId == -1) return showBubble("请选择徽章");
        hide();
        WS_Legion_IconChange_Req(kLegionHandler->selIconId);
    });
}

// ---- The announcement

class qoChangeLegionSignWnd : public qoLegionWnd {
public:
    void init() override;
    void present();
private:
    void onConfirm();
    Ref<EditBox> edit;
};
static Window<qoChangeLegionSignWnd> editor("ChangeLegionSign", Dark | Outside, showChangeLegionSignWnd);
void showChangeLegionSignWnd() { editor.show().present(); }

void qoChangeLegionSignWnd::init() {
    arrange("xkbi/legionsignchange.xkbi");
    forOfficers();
    edit = ui->get<EditBox>("edit");
    // Set before present, which calls it directly to fill the label.
    edit->changed = [this] { ui->label("whole")->show(edit->text); };
    ui->onTap(
        "sure", edit->done = [this] { onConfirm(); });
}

// Starts from the current announcement, dropping what was typed and not sent the last time.
void qoChangeLegionSignWnd::present() {
    edit->show(kLegionHandler->baseInfo()["Signature"].text());
    edit->changed();
}

// The checks and the request use the trimmed text, so spaces alone count as empty. A refused text
// leaves the window open for correction.
void qoChangeLegionSignWnd::onConfirm() {
    std::string text = trimmed(edit->text);
    if (text.empty()) return showBubble("军团公告不能为空");
    if (!isValidText(text)) return showBubble("含有非法字符");
    WS_LegionManage_Signature_Req(text);
    hide();
}
