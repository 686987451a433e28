// All god weapons on a ring, to choose from; and one of them with its skills.
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "engine/Carousel.h"
#include "godParts.h"
#include "gods.h"
#include "msg_God.h"
#include "qoGodHandler.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/gods/qoGodTables.h"
#include <algorithm>
#include <optional>

static int godInUse() { return g_GameData["GodInfo"]["GodId"].num(); }

class qoGodListWnd : public qoBaseWnd {
public:
    void init() override;
    void doShow();
    void refresh() override;
private:
    void refreCurItem();
    // The ring's position is an index into godTemplateIds; with an empty list there is nothing to
    // index, and 0 stands for no weapon.
    int centred() const { return godTemplateIds.empty() ? 0 : godTemplateIds[size_t(ring->centre())]; }
    std::optional<Layout> ui;
    Ref<Carousel> ring;
    std::vector<int> godTemplateIds;  // in the order in which they open
    std::vector<Layout> cells;
};
static Window<qoGodListWnd> list("GodList", FullScreen, showGodListWnd);
void showGodListWnd() { list.show().doShow(); }

void qoGodListWnd::init() {
    ui.emplace(load("xkbi/godequip_change.xkbi"));
    for (auto& god : qoGodBaseTable) godTemplateIds.push_back(god.id);

    std::vector<Ref<Node>> nodes;
    // godTemplateIds, cells and the ring's nodes are filled in the same order, so one index serves
    // all three. Reordering one of them alone would put locks and names on the wrong weapon.
    for (int god : godTemplateIds) {
        cells.emplace_back("xkbi/tb_godequipitem.xkbi").image("icon")->show(qoGodBaseTable[god].iconPath);
        nodes.push_back(cells.back().root());
    }
    ring = ui->get<Carousel>("gods");
    ring->fill(nodes);
    // Turning the ring changes only what is said of the weapon in the middle; the locks depend on
    // the record and are left to refresh.
    ring->turned = [this] { refreCurItem(); };
    ring->tapped = [this] { showGodDetailWnd(centred()); };
    ui->onTap("btnArrowleft", [this] { ring->turnTo(ring->centre() - 1); });
    ui->onTap("btnArrowright", [this] { ring->turnTo(ring->centre() + 1); });
    // No check is needed here for a closed weapon or the one in use: refreCurItem hides the button
    // for both.
    ui->onTap("btnSure", [this] {
        hide();
        WS_God_Change_Req(centred());
    });
}

void qoGodListWnd::doShow() {
    for (size_t i = 0; i < cells.size(); i++)
        if (godTemplateIds[i] == godInUse()) ring->turnTo(int(i), 0);
    refresh();
}

void qoGodListWnd::refresh() {
    for (size_t i = 0; i < cells.size(); i++) cells[i].node("lock")->visible = !kGodHandler->isGodOpen(godTemplateIds[i]);
    refreCurItem();
}

void qoGodListWnd::refreCurItem() {
    int god = centred();
    bool open = kGodHandler->isGodOpen(god);
    auto* chapter = qoForceTable.find(qoGodBaseTable[god].open);
    godParts::showGod(*ui, god);
    // One of three states shows: the button for an open weapon that he doesn't use, the mark for
    // the one in use, and the chapter that brings it for a closed one. Without a chapter in the
    // table that text stays empty.
    ui->node("btnSure")->visible = open && god != godInUse();
    ui->node("spuse")->visible = open && god == godInUse();
    ui->label("godGetWay")->show(!open && chapter ? "通过" + chapter->name + "章节获得" : "");
}

class qoGodDetailWnd : public qoBaseWnd {
public:
    void init() override { ui.emplace(load("xkbi/goddetail.xkbi")); }
    void present(int shown);
    void refresh() override;
private:
    std::optional<Layout> ui;
    // Kept from present, so that a later refresh shows the same weapon again and not the one in
    // use.
    int god = 0;
};
// Opened without a choice, the window shows the weapon in use.
static Window<qoGodDetailWnd> detail("GodDetail", Dark | Outside, [] { showGodDetailWnd(godInUse()); });
void showGodDetailWnd(int god) { detail.show().present(god); }
void hideGodDetailWnd() { detail.hide(); }

void qoGodDetailWnd::present(int shown) {
    god = shown;
    refresh();
    // Only a fresh opening goes back to the top; a plain refresh leaves the list where the player
    // has scrolled it.
    ui->rows("skills")->scrollTo({});
}

void qoGodDetailWnd::refresh() {
    auto& skills = qoGodBaseTable[god].skills;
    godParts::showGod(*ui, god);
    ui->image("icon")->show(qoGodBaseTable[god].iconPath);
    ui->node("notInUse")->visible = god != godInUse();
    ui->rows("skills")->fill(int(skills.size()), [&](const Layout& row, int index) {
        // A skill that isn't in the player's record has level 0, and its text then gives the base
        // values, with the power factor multiplied by 1.1 to the power of 0, which is 1.
        int skill = skills[size_t(index)], level = kGodHandler->getSkillLevel(skill);
        godParts::showSkill(row, skill, level);
        row.label("name")->show(qoGodSkillTable[skill].name);
        row.label("kind")->show(index == 0 ? "主动" : "被动");
        row.label("text")->show(kGodHandler->getGodSkillDesc(skill, level));
    });
}
