// The fates among which a hero chooses for one slot, for gold.
#include "HeroWnd.h"
#include "client/ui/MessageBox.h"
#include "client/ui/Window.h"
#include "client/ui/qoIconHelper.h"
#include "client/ui/quality.h"
#include "features/hero/hero.h"
#include "features/hero/msg_Hero.h"
#include "features/items/needs.h"
#include "features/items/qoItem.h"
#include "rules/bag/qoItemTable.h"
#include "rules/hero/bonds.h"
#include <algorithm>
#include <fmt/core.h>

namespace {

// The window serves one slot of one hero at a time. fill lists the fates for that pair and
// showFate sets each as locked, in use or open to change; only the last offers the button that
// leads to onChange. Which fate is in use is not stored here but looked up in the hero's entry
// each time.
class qoHeroDetailWnd_EquipFate : public HeroWnd {
public:
    void init() override;
    void present(const OwnHero& shown, int slot) {
        // Set before the base presents the hero, because fill picks the fates by this slot.
        fateType = slot;
        HeroWnd::present(shown);
    }
private:
    void fill() override;
    void showFate(const Layout& row, const qoFateRecord& fate);
    void onChange(const qoFateRecord& fate);
    int inUse() const { return hero.entry["FateEquipList"].find("EquipType", fateType)["FateId"].num(); }

    int fateType = 0;
    Ref<Image> portrait;
    Ref<Rows> items;
};

Window<qoHeroDetailWnd_EquipFate> window("EquipFateList", Dark | Outside);

void qoHeroDetailWnd_EquipFate::init() {
    Layout ui = load("xkbi/equipFate_list.xkbi");
    portrait = ui.image("portrait");
    items = ui.rows("items");
}

void qoHeroDetailWnd_EquipFate::fill() {
    auto fates = qoFateTable.getHeroFateRecord(hero.id, fateType);
    portrait->show(qoIconHelper::getHeroCardIconPath(hero.id, hero.info["AvatarId"].num()));
    items->width = items->step * float(std::min<size_t>(fates.size(), 2));  // one alone stands in the middle
    items->fill(int(fates.size()), [&](const Layout& row, int i) { showFate(row, *fates[i]); });
}

void qoHeroDetailWnd_EquipFate::showFate(const Layout& row, const qoFateRecord& fate) {
    // Only the first piece that a fate asks for is shown; one that asks for none falls back to
    // entry 0 of the item table.
    auto& piece = qoItemTable[fate.fateCondition.empty() ? 0 : fate.fateCondition.front()];
    // A fate in use counts as such only while the hero has the level for it. If it unlocks at 60
    // and he is at 40, the row is grey with the level it needs, and neither the mark nor the
    // button appears.
    bool open = fate.unlockLvl <= hero.level, used = open && fate.id == inUse();
    row.get<qoItem>("cell")->refreshAward({ECommonAwardType::Item, piece.id});
    row.label("name")->show(piece.name);
    colorByQuality(*row.label("name"), piece.quality);
    row.label("amount")->show(fateAmount(fate));
    showMoney(*row.digits("cost"), {ECommonAwardType::Gold, 0, fate.changeGold});
    row.label("limit")->show(open ? "" : fmt::format("角色达到{}级解锁", fate.unlockLvl));
    row.node("ground")->grey = open ? AsAbove : Yes;
    row.node("used")->visible = used;
    row.node("change")->visible = open && !used;
    // The reference is to the record that the list pointed to, not to an element of the list,
    // which is gone when fill returns.
    row.onTap("btnChange", [this, &fate] { onChange(fate); });
}

void qoHeroDetailWnd_EquipFate::onChange(const qoFateRecord& fate) {
    // Gold is checked before the question, so nobody is asked to confirm a price that he cannot
    // pay.
    if (!affords({{ECommonAwardType::Gold, 0, fate.changeGold}})) return;
    // The fate to be replaced is looked up when the player agrees, not when he is asked, so the
    // request names the one in use at that moment.
    Call change{this, [this, &fate] { WS_Hero_ExchangeFate_Req(hero.id, inUse(), fate.id); }};
    g_MessageBox.showYesNo(fmt::format("确认花费{}替换当前羁绊吗", fate.changeGold), change);
}

}

void showEquipFateListWnd(const Value& hero, EFateType fate) { window.show().present(OwnHero(hero), fate); }
