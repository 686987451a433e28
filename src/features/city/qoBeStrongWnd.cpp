// Advice: where to get what the player lacks, and how to grow stronger. Each way leads to its feature.
#include "city.h"
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/effects.h"
#include "client/ui/qoIconHelper.h"
#include "client/ui/qoTabWnd.h"
#include "qoLinkHelper.h"
#include "rules/city/qoBeStrongTables.h"

// Shows advice on two tabs, each with its own table; only the one for strength shows the player's
// power as well. doSelectTab() sets the title and the room for the ways, then refresh() fills the
// types, and showTypes() ends in doSelectSub(), which fills the ways of the chosen type. A tap on
// a type goes straight to doSelectSub() and leaves the rows of types standing.
class qoBeStrongWnd : public qoTabWnd {
public:
    void init() override;
    void refresh() override;
    void doSelectTab() override;
private:
    enum Tab { Resource = 1, Strong };
    const AdviceTable& table() const { return currTab == Strong ? qoBeStrongTable : qoBeResourceTable; }
    void showTypes();
    void doSelectSub(int type);
    void showPower();

    Ref<Image> title, head;
    Ref<Rows> types, ways;
    Ref<Label> name;
    Ref<Digits> level, vip, power, recommended;
    // Indexed by Tab, which starts at 1, so the first entry only fills the place of 0.
    int chosen[3] = {0, 1, 1};  // the type of each tab, kept when the window closes
};

static Window<qoBeStrongWnd> window("BeStrong", FullScreen, showBeStrongWnd);
void showBeStrongWnd() { window.show().selectTab(1); }
void hideBeStrongWnd() { window.hide(); }

void qoBeStrongWnd::init() {
    Layout ui = load("xkbi/beStrong.xkbi");
    title = ui.image("title");
    head = ui.image("head");
    types = ui.rows("types");
    ways = ui.rows("ways");
    name = ui.label("name");
    level = ui.digits("level");
    vip = ui.digits("vip");
    power = ui.digits("power");
    recommended = ui.digits("recommended");
    initTab(ui);
}

void qoBeStrongWnd::doSelectTab() {
    title->show(currTab == Strong ? "ui/image/title/title_我要变强.png" : "ui/image/title/title_我要资源.png");
    ways->resize(ways->width, currTab == Strong ? 456 : 590);  // below the player's power
    // Keeps one edge at 24 whatever the height: 456 puts the middle at 252, 590 at 319.
    ways->y = 24 + ways->height / 2;
    refresh();
    // Types count from 1 and rows from 0. The rows must have been filled by refresh() before one
    // can be scrolled to.
    types->showRow(chosen[currTab] - 1);
}

void qoBeStrongWnd::refresh() {
    if (currTab == Strong) showPower();
    showTypes();
}

void qoBeStrongWnd::showPower() {
    int own = g_Self->getLevel();
    head->show(qoIconHelper::getPlayerHeadIconPath(g_GameData["BaseInfo"]["HeadId"].num()));
    name->show(g_Self->getName());
    level->show(own);
    vip->show(g_Self->getVipLevel());
    power->show(g_Self->getFightValue());
    recommended->show(qoBeRecommendTable.getRemFightByLevel(own));
}

void qoBeStrongWnd::showTypes() {
    auto all = typesOf(table());
    types->fill(int(all.size()), [&](const Layout& row, int i) {
        auto button = row.button("type");
        button->titled(all[i]->typeName);
        button->selected = all[i]->type == chosen[currTab];
        button->tap = [this, type = all[i]->type] { doSelectSub(type); };
    });
    doSelectSub(chosen[currTab]);
}

void qoBeStrongWnd::doSelectSub(int type) {
    chosen[currTab] = type;
    // Compares by position, so the types of a table must be numbered 1, 2, 3 in the order of their
    // rows.
    for (int i = 0; i < types->count(); i++) (*types)[i].button("type")->selected = i + 1 == type;
    auto all = waysOf(table(), type);
    ways->fill(int(all.size()), [&](const Layout& row, int i) {
        row.label("name")->show(all[i]->name);
        row.label("desc")->show(all[i]->functionDesc);
        auto stars = row.get<Stars>("stars");
        stars->visible = currTab == Resource;
        if (stars->visible) stars->show(all[i]->star, all[i]->star);
        // A grey button can still be tapped: execLink() then tells the player what is locked.
        row.node("go")->grey = isLinkClosed(all[i]->inkUrl) ? Yes : AsAbove;
        // Points into the table's record, not into `all`, which is gone when the button is tapped.
        row.onTap("go", [link = &all[i]->inkUrl] { execLink(*link); });
    });
}
