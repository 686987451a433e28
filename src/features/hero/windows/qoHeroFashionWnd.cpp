// A hero's wardrobe: his own look and his fashions, to be worn, activated or found. And the scene in which he changes.
#include "HeroWnd.h"
#include "base/lists.h"
#include "client/core/qoAudioSystem.h"
#include "client/ui/Window.h"
#include "client/ui/qoIconHelper.h"
#include "features/bag/bag.h"
#include "features/bag/msg_Bag.h"
#include "features/bag/price.h"
#include "features/hero/hero.h"
#include "features/hero/msg_Hero.h"
#include "features/hero/qoHeroAvatar.h"
#include "features/hero/qoHeroHandler.h"
#include "features/items/qoItem.h"
#include "heroDisplay.h"
#include "outfits.h"
#include "rules/common/colors.h"
#include "rules/hero/fashion.h"
#include "rules/hero/qoAvatarTable.h"
#include <algorithm>

namespace {

// Runs two windows: a wardrobe in which a look is picked, worn, activated or sought, and a scene
// that plays the change from one look to another. In the wardrobe choose() settles which look is
// selected, fill() builds the list and its cells, and refreshSelect() marks one and shows the
// matching button. When a look has been put on, the event opens the scene and then draws the
// wardrobe from the renewed hero. Throughout, 0 stands for the hero's own look.
void showColored(Label& label, const std::string& text, int quality) {
    label.show(text);
    label.color(qoColor::getItemColor(quality));
}

class qoHeroFashionWnd : public HeroWnd {
public:
    void init() override;
    void present(int templateId, int fashion);
private:
    void choose();
    void fill() override;
    void refreshSelect(int fashion);
    void showCell(const Layout& cell, int index);
    void showBonus();
    int worn() const { return hero.info["FashionId"].num(); }
    bool owns(int fashion) const;

    std::optional<Layout> ui;
    std::vector<int> looks;
    // A selfId of 0 means that no particular look was asked for.
    int selfId = 0, currFashionId = 0;  // the look that it was opened for, and the selected one
};

Window<qoHeroFashionWnd> wardrobe("HeroFashion", Dark);

void qoHeroFashionWnd::init() {
    ui = load("xkbi/heroFashion.xkbi");
    // The buttons are bound once and read currFashionId at the tap, so they follow the selection.
    ui->onTap("btnWear", [this] { WS_Hero_FashionSelect_Req(hero.id, currFashionId); });
    // Activating goes by the item that carries the look, whereas wearing goes by the id of the
    // fashion.
    ui->onTap("btnActivity", [this] { WS_Bag_FashionActivate_Req(Outfit(hero.id, currFashionId).item); });
    ui->onTap("btnGet", [this] { showGetWayWnd(Outfit(hero.id, currFashionId).item); });
    on(Event_Update_HeroFashionWear, [this] {
        // This has to come before the hero is renewed: his old data still names the look he wore
        // before, which the scene needs as its start.
        showHeroFashionChangeWnd(hero.info, worn(), currFashionId, false);
        hero = hero.again();
        choose();
    });
}

void qoHeroFashionWnd::present(int templateId, int fashion) {
    hero = OwnHero(kHeroHandler->getHeroByTemplateId(templateId));
    selfId = fashion;
    choose();
}

void qoHeroFashionWnd::choose() {
    // The look that the window was opened for wins over the one he wears, also when the event
    // brings the code back here.
    currFashionId = selfId ? selfId : worn();
    // Without such a hero nothing is drawn.
    if (hero) fill();
}

void qoHeroFashionWnd::fill() {
    constexpr size_t Cells = 5;
    // His own look comes first and takes one of the five cells, so at most four fashions follow.
    // Ids that the table does not know are passed over and use up no cell.
    looks = {0};
    for (int fashion : hero.record().fashionList)
        if (qoFashionTable.find(fashion) && looks.size() < Cells) looks.push_back(fashion);
    // All five cells are drawn, and those beyond the looks show as empty.
    ui->rows("looks")->fill(Cells, [this](const Layout& cell, int index) { showCell(cell, index); });
    // A look that is not in the list falls back to his own. The rows must be filled by now, since
    // refreshSelect() marks the chosen one in them.
    refreshSelect(std::ranges::count(looks, currFashionId) ? currFashionId : 0);
    showBonus();
}

// His own look needs no entry in the FashionList.
bool qoHeroFashionWnd::owns(int fashion) const { return !fashion || holds(hero.entry["FashionList"], fashion); }

void qoHeroFashionWnd::showCell(const Layout& cell, int index) {
    bool empty = index >= int(looks.size());
    cell.node("empty")->visible = empty;
    cell.node("content")->visible = !empty;
    // Returns before looks is read, as the index lies beyond its end.
    if (empty) return cell.image("card")->show(qoIconHelper::getHeroCardIconPath(hero.id));
    Outfit look(hero.id, looks[index]);
    look.dress(cell);
    cell.image("ground")->show(hallPicture("card", look.quality));
    cell.image("moon")->show(hallPicture("moon", hero.record().country));
    cell.node("inUse")->visible = look.id == worn();
    showColored(*cell.label("name"), look.name, look.quality);
    showColored(*cell.label("bonus"), look.bonus(), look.quality);
    // Only the id is kept, because the Outfit ends with this call.
    cell.onTap("btnTouch", [this, id = look.id] { refreshSelect(id); });
}

void qoHeroFashionWnd::refreshSelect(int fashion) {
    currFashionId = fashion;
    for (int i = 0; i < int(looks.size()); i++) (*ui->rows("looks"))[i].node("chosen")->visible = looks[i] == fashion;
    Outfit look(hero.id, fashion);
    auto head = ui->get<qoItem>("head");
    head->refreshOther(qoIconHelper::getHeroIconPath(hero.id, look.avatar));
    head->icon->mask("image/frame/mask_frame.jpg");
    head->show(qoColor::getEquipFrameTex(look.quality));
    ui->label("lookName")->show(look.name);
    ui->label("description")->show(look.description);
    bool inBag = ownedOf(ECommonAwardType::Item, look.item) > 0;
    // The first match decides: worn, then owned, then its item in the bag, and else the way to get
    // it. A look whose item is in the bag but which is not yet in the FashionList can thus be
    // activated.
    std::string_view action = fashion == worn() ? "worn" : owns(fashion) ? "btnWear" : inBag ? "btnActivity" : "btnGet";
    // action is a string_view, so the names are compared by their text and exactly one control
    // stays visible.
    for (const char* control : {"worn", "btnWear", "btnActivity", "btnGet"}) ui->node(control)->visible = control == action;
}

void qoHeroFashionWnd::showBonus() {  // of the best that he owns, whichever he wears
    Outfit best(hero.id, 0);
    // The comparison is strict, so of two equal rates the earlier one stays, and his own look
    // stays unless a fashion beats it.
    for (Value fashion : hero.entry["FashionList"])
        if (Outfit look(hero.id, fashion.num()); look.rate > best.rate) best = look;
    // His own look is written in white, whatever its quality.
    showColored(*ui->label("total"), best.bonus(), best.id ? best.quality : EItemQuality::White);
}

// ---- The change

class qoHeroFashionChangeWnd : public qoBaseWnd {
public:
    void init() override { ui = load("xkbi/heroFashion_change.xkbi"); }
    void present(int hero, int oldFashion, int newFashion, bool reopen);
private:
    void showLook(const Outfit& look);
    std::optional<Layout> ui;
};

Window<qoHeroFashionChangeWnd> change("HeroFashionChange", DarkAll);

void qoHeroFashionChangeWnd::showLook(const Outfit& look) {
    look.dress(*ui);
    ui->label("name")->show(look.name);
    ui->label("description")->show(look.description);
    showColored(*ui->label("bonus"), look.bonus(), look.quality);
}

void qoHeroFashionChangeWnd::present(int hero, int oldFashion, int newFashion, bool reopen) {
    // The scene opens with the old look, and the new one replaces it under the smoke.
    showLook({hero, oldFashion});
    ui->image("moon")->show(hallPicture("moon", qoHeroTable[hero].country));
    // The close button stays hidden until the last step of the run below.
    ui->node("btnClose")->visible = ui->node("smoke")->visible = false;
    // Bound anew for each showing, because hero, look and reopen differ. With reopen, closing
    // leads to the wardrobe with the new look selected.
    ui->onTap("btnClose", [this, hero, newFashion, reopen] {
        hide();
        if (reopen) showHeroFashionWnd(hero, newFashion);
    });
    auto avatar = ui->get<qoHeroAvatar>("avatar");
    // The window is used again and again, so a run left from an earlier change is ended before the
    // avatar is made transparent.
    avatar->stop();
    avatar->alpha = 0;
    // The old look fades in for a third of a second, then the smoke starts, and 31/30 of a second
    // later the look is swapped, about 1.37 seconds after the start.
    avatar->run()
        .fadeTo(1, 1 / 3.f)
        .then([this] {
            ui->node("smoke")->visible = true;
            ui->get<qoUIAnimation>("smoke")->play("animation", false);
            g_Audio.playSound("audio/sound/rise_normal.mp3");
        })
        .wait(31 / 30.f)
        .then([this, hero, newFashion] {
            // The new look is put on before the win animation starts, so that the avatar plays it
            // in the new dress.
            showLook({hero, newFashion});
            ui->get<qoHeroAvatar>("avatar")->playWinAnimation();
            ui->node("btnClose")->visible = true;
            g_Audio.playVoice(qoHeroTable[hero].avatarId, ESoundType::E_GET);
        });
}

}

void showHeroFashionWnd(int hero, int fashion) { wardrobe.show().present(hero, fashion); }
void showHeroFashionChangeWnd(const Value& info, int oldFashion, int newFashion, bool reopen) {
    change.show().present(info["TemplateId"].num(), oldFashion, newFashion, reopen);
}
