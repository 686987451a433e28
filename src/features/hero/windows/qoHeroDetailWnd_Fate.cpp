// A hero's fates: those of equipment that he has chosen, then those that other heroes fulfil. A tap leads to what a fate asks for.
#include "client/player/qoSelf.h"
#include "detail.h"
#include "engine/Rich.h"
#include "features/bag/bag.h"
#include "features/bag/qoGetWayHandler.h"
#include "features/hero/hero.h"
#include "features/hero/qoHeroHandler.h"
#include "features/items/qoItem.h"
#include "rules/bag/qoItemTable.h"
#include "rules/common/colors.h"
#include "rules/common/texts.h"
#include "rules/hero/bonds.h"
#include <algorithm>
#include <map>

namespace {

struct Condition {  // the names that a fate asks for, each green or red
    std::string text;
    void add(const std::string& name, bool held) {
        text += (text.empty() ? "" : ",") + getRichColorString(name, held ? "0x079300" : HEX_FONT_COLOR_RED);
    }
};

// Both kinds of fate end here. Their callers decide whether the fate holds and what colour each
// name has, and these two need not agree: a fate can wait although one of its names is green.
void showFate(const Layout& row, const qoFateRecord& fate, bool holds, const char* verb, const Condition& condition) {
    row.label("name")->show(fate.fateName);
    row.label("name")->color(holds ? FONT_COLOR_GREEN : FONT_COLOR_RED);
    row.label("amount")->show(fateAmount(fate));
    row.label("verb")->show(verb);
    row.get<Rich>("condition")->show(condition.text);
    row.node("holds")->visible = holds;
    row.node("waits")->visible = !holds;
}

// Successive taps lead to one of them after the other.
void refreshHero(const Layout& row, const qoFateRecord& fate, size_t& taps) {
    auto others = fate.fateCondition;
    // Ids without a record go first, since the lines below look up each name in the table and a
    // hero who does not exist there could never be owned.
    std::erase_if(others, [](int other) { return !qoHeroTable.find(other); });
    auto owned = [](int other) { return kHeroHandler->hasHeroByTemplateId(other); };
    Condition condition;
    for (int other : others) condition.add(qoHeroTable[other].name, owned(other));
    // Every hero asked for must be owned. With none left in the list this is true as well, and the
    // row then keeps its cell and its button as they were.
    showFate(row, fate, std::ranges::all_of(others, owned), "拥有", condition);
    if (others.empty()) return;
    row.get<qoItem>("cell")->refreshAward({ECommonAwardType::Hero, others.back()});
    // The list is copied because a tap comes long after this call. The counter is a reference to
    // the panel's own, so the turn goes on after a refresh: with three heroes the taps lead to the
    // first, second, third and then the first again.
    row.onTap("btnGoto", [others, &taps] { showHeroGetWay(others[taps++ % others.size()]); });
}

void refreshEquip(const Layout& row, const qoFateRecord& fate, const OwnHero& hero) {
    auto worn = [&](int piece) {
        return std::ranges::any_of(kHeroHandler->getHeroEquips(hero.id), [&](auto& slot) {
            return slot["Equip"]["TemplateId"].num() == piece;
        });
    };
    Condition condition;
    for (int piece : fate.fateCondition) {
        if (!qoItemTable.find(piece)) continue;
        // A piece in the bag turns its name green, but only a worn one makes the fate hold, as the
        // test below shows.
        condition.add(qoItemTable[piece].name, worn(piece) || g_GameData["BagEquipList"].find("TemplateId", piece));
        // Each known piece sets the same cell again, so in the end it shows the last of them.
        row.get<qoItem>("cell")->refreshAward({ECommonAwardType::Item, piece});
        row.onTap("btnGoto", [piece] { kGetWayHandler->openGetWay(piece); });
    }
    bool oldEnough = hero.level >= fate.unlockLvl;  // not when he has passed on his levels since he chose it
    // One worn piece of those named is enough here, while a fate of heroes needs all of them.
    showFate(row, fate, oldEnough && std::ranges::any_of(fate.fateCondition, worn), "穿戴", condition);
}

// fill gathers the equipment fates from the hero's entry and the hero fates from the table into
// one list, and the type of each decides which refresh function draws its row. showChoices then
// adds the buttons that open the list of fates for a slot.
class qoHeroDetailWnd_Fate : public HeroPanel {
public:
    qoHeroDetailWnd_Fate() : HeroPanel("xkbi/heroDetail_Fate.xkbi") {}
private:
    void fill() override;
    void showChoices();
    // A map fits because its elements stay in place when others are added: the tap handlers keep
    // references to these counters. A fate seen for the first time starts at 0.
    std::map<int, size_t> taps;  // by fate
};

void qoHeroDetailWnd_Fate::fill() {
    std::vector<const qoFateRecord*> fates;
    // An entry whose FateId has no record is passed over; its slot can still get a button from
    // showChoices.
    for (Value chosen : hero.entry["FateEquipList"])
        if (auto* fate = qoFateTable.getRecord(chosen["FateId"].num())) fates.push_back(fate);
    for (auto* fate : qoFateTable.getHeroFateRecord(hero.id, EFateType::Hero)) fates.push_back(fate);
    ui.rows("fates")->fill(int(fates.size()), [&](const Layout& row, int i) {
        if (fates[i]->fateType == EFateType::Hero) refreshHero(row, *fates[i], taps[fates[i]->id]);
        else refreshEquip(row, *fates[i], hero);
    });
    // The hint needs both to be empty. A hero with slots to choose for but no fate yet sees the
    // buttons instead.
    ui.node("hint")->visible = fates.empty() && !hero.entry["FateEquipList"].size();
    showChoices();
}

// A button for each slot that has fates to choose from.
void qoHeroDetailWnd_Fate::showChoices() {
    static constexpr const char* names[] = {"武器", "坐骑", "铠甲", "披风", "兵书", "法器"};
    std::vector<int> slots;
    for (int slot = EEquipType::Weapon; slot <= EEquipType::Magic; slot++)
        if (hero.entry["FateEquipList"].find("EquipType", slot)) slots.push_back(slot);
    ui.node("choose")->visible = !slots.empty();
    ui.rows("slots")->fill(int(slots.size()), [&](const Layout& row, int i) {
        row.button("btnChoose")->titled(names[slots[i] - 1]);
        // The slot is copied, as the list of slots ends with this call, while the hero is read
        // when the tap comes.
        row.onTap("btnChoose", [this, slot = slots[i]] { showEquipFateListWnd(hero.entry, slot); });
    });
}

}

Ref<HeroPanel> createHeroFateDetailPanel() { return make<qoHeroDetailWnd_Fate>(); }
