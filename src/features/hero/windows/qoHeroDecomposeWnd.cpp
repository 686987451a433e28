// The furnace in which fragments of heroes become soul jade, and where they are chosen.
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "features/city/qoLinkHelper.h"
#include "features/equip/smelter.h"
#include "features/hero/hero.h"
#include "features/hero/qoHeroFragHandler.h"
#include "features/items/qoItem.h"
#include "features/lineup/qoFormation.h"
#include "rules/common/constants.h"
#include "rules/hero/qoHeroTable.h"
#include "rules/hero/souls.h"
#include <algorithm>
#include <fmt/core.h>
#include <utility>

namespace {

// Fragments are listed under the template of the hero they belong to, so this leads from an entry
// to his record.
const qoHeroRecord& heroOf(const DecomposeEntry& entry) { return qoHeroTable[entry.equip["TemplateId"].num()]; }
int jadeFor(const DecomposeEntry& entry) { return qoHeroFragTable.getHunyunNum(heroOf(entry).rarity); }  // each fragment

// Offers the fragments of one rarity at a time, the one of the current tab, beginning with B.
class qoHeroDecomposeHeroSelectWnd : public MaterialSelectWnd {
public:
    qoHeroDecomposeHeroSelectWnd() : MaterialSelectWnd("xkbi/hero_decompose_mat.xkbi", ERarityType::B) {}
private:
    Materials offered() const override;
    void describe(const Layout& card, const DecomposeEntry& entry) const override;
};

Window<qoHeroDecomposeHeroSelectWnd> choice("HeroDecomposeHeroSelect", DarkAll, [] { choice.show().setSelectdList({}, {}); });

// Who has all his stars needs no more, and the fighters need theirs most.
int needOf(const DecomposeEntry& entry) {
    int hero = heroOf(entry).id;
    // The first test wins: a fighter with all his stars gives 0, an idle hero who lacks some gives
    // 1 and a fighter who lacks some gives 2.
    return kHeroFragHandler->hasAllStars(hero) ? 0 : kFormation->isWorking(hero) ? 2 : 1;
}

Materials qoHeroDecomposeHeroSelectWnd::offered() const {
    Materials all;
    for (Value owned : g_GameData["HeroFragList"]) all.push_back({owned, DecomposeEntry::HeroFragment, owned["Count"].num()});
    std::erase_if(all, [this](auto& entry) { return heroOf(entry).rarity != currTab || entry.count < 1; });
    // Quality counts before need, so quality 2 with need 2 still precedes quality 3 with need 0.
    // Equal entries keep the order of the player's list.
    std::ranges::stable_sort(all, {}, [](auto& entry) { return std::pair(heroOf(entry).quality, needOf(entry)); });
    return all;
}

void qoHeroDecomposeHeroSelectWnd::describe(const Layout& card, const DecomposeEntry& entry) const {
    // The cell shows the progress towards his stars; the number of fragments stands beside the
    // name instead.
    card.get<qoItem>("cell")->setItemNumber(kHeroFragHandler->getProgress(heroOf(entry).id));
    card.label("name")->show(fmt::format("{} X{}", heroOf(entry).name, entry.count));
    card.label("jade")->show(fmt::format("玉魂:{}", jadeFor(entry)));
    card.image("duty")->show(dutyBadgeOf(heroOf(entry).id));
}

class qoHeroDecomposeWnd : public FurnaceWnd {
public:
    void init() override;
private:
    void onAdd() override {
        // The present choice is handed over to start from, and the new one comes back through the
        // callback.
        choice.show().setSelectdList(selectedList, {this, [this](const Materials& list) { refreshCanExchangeItemList(list); }});
    }
    void showChoice() override;
    void onSmelt() const;
};

Window<qoHeroDecomposeWnd> window("HeroDecompose", FullScreen | Heavy, showHeroDecompose);

void qoHeroDecomposeWnd::init() {
    // Comes first, as the lines below need the layout.
    build("xkbi/hero_decompose.xkbi", RuleType_HeroDecompose);
    byHandOnly();
    ui->get<qoItem>("jade")->refreshAward({ECommonAwardType::Soul}, {.name = true});
    onMelt("smelt", [this] { onSmelt(); });
    // The furnace melts only when the server reports success, not at the tap.
    on(Event_HeroDecomposeSuccess, [this] { melt(); });
}

void qoHeroDecomposeWnd::showChoice() {
    double jade = 0;
    // 30 fragments worth 2 each and 10 worth 5 each give 110. The product is taken as a double, so
    // large counts can't overflow an int.
    for (auto& entry : selectedList) jade += double(entry.count) * jadeFor(entry);
    ui->digits("gain")->show(jade);
    // Counts the chosen entries, each of which takes one slot, however many fragments it holds.
    ui->digits("chosen")->show(fmt::format("{}/{}", selectedList.size(), FurnaceSlots));
    ui->node("smelt")->grey = selectedList.empty() ? Yes : AsAbove;
}

// Sends the hero's id and the count for each entry; the jade shown is not sent.
void qoHeroDecomposeWnd::onSmelt() const {
    if (selectedList.empty()) return showBubble("请选择熔炼碎片");
    std::vector<HeroFrags> fragments;
    for (auto& entry : selectedList) fragments.push_back({heroOf(entry).id, entry.count});
    WS_HeroFrag_Decompose_Req(fragments);
}

}

void showHeroDecompose() { window.show(); }

static Link way("heroDecompose", showHeroDecompose, EFuncType::Smelt);
