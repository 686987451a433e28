// The handbook: a scroll for each kingdom, on which the heroes whom the player hasn't got are shadows, and the chests that collecting opens.
#include "client/player/qoRedPointHandler.h"
#include "client/ui/Window.h"
#include "client/ui/effects.h"
#include "client/ui/qoIconHelper.h"
#include "client/ui/qoTabWnd.h"
#include "features/city/qoFunHelper.h"
#include "features/hero/hero.h"
#include "features/hero/qoHeroHandler.h"
#include "features/task/claimed.h"
#include "features/task/msg_TargetTask.h"
#include "heroDisplay.h"
#include "rules/task/qoTargetTaskTable.h"
#include <algorithm>
#include <fmt/core.h>

namespace {

// Each kingdom is a tab: selecting one sets its pictures, and refresh() then gathers its heroes
// and its collecting targets from the tables. Heroes are drawn by showPortrait(), while
// showProgress() places up to three chests along a bar by their thresholds and showAward() gives
// each its state. Claiming only sends a request, so the chest changes at a later refresh. The
// small chooser window leads here or to the fashions, and its dot gathers the red points of all
// the kingdoms.
void showPortrait(const Layout& row, const qoHeroRecord& hero) {
    bool owned = kHeroHandler->hasHeroByTemplateId(hero.id);
    row.image("portrait")->show(hallPicture("likeness", hero.avatarId));
    row.node("portrait")->tint = rgb(owned ? 0xFFFFFF : 0x191919);
    row.node("portrait")->alpha = owned ? 1 : 0.55f;
    row.label("name")->show(hero.name);
    row.node("plate")->grey = owned ? Node::AsAbove : Node::Yes;
    row.node("plate")->alpha = owned ? 1 : 0.75f;
}

void showAward(const Layout& place, const qoTargetTaskRecord& target, int owned) {
    // Whether it is claimed is asked only once the threshold is reached. With param2 at 10, nine
    // heroes leave both values false and ten make the first true.
    bool reached = owned >= target.param2, claimed = reached && isTargetClaimed(target.type, target.id);
    // A chest shows just the first award of its target. An empty list gives a default Award,
    // because front() mustn't be called on it.
    Award award = target.award.empty() ? Award() : target.award.front();
    place.image("icon")->show(qoIconHelper::getAwardIconPath(award.type, award.id).icon);
    place.label("count")->show(fmt::format("X{}", award.count));
    place.digits("threshold")->show(target.param2);
    place.node("claimed")->visible = claimed;
    // Three states come of this: nothing before the threshold, glow and button while the award
    // waits, and the claimed mark afterwards.
    place.node("glow")->visible = place.node("btnAward")->visible = reached && !claimed;
    // Copies the id, so the tap doesn't depend on the record or on the place's number.
    place.onTap("btnAward", [id = target.id] { WS_TargetTask_Award_Req(id); });
}

class qoHeroHandbookWnd : public qoTabWnd {
public:
    void init() override;
    void refresh() override;
private:
    void doSelectTab() override;
    void showProgress();

    std::optional<Layout> ui;
    // Made once in init() and matched to the targets by index, so the first target found uses the
    // first chest.
    std::vector<Layout> awards;
};

Window<qoHeroHandbookWnd> window("HeroHandbook", FullScreen | Heavy, showHeroHandbookWnd);

void qoHeroHandbookWnd::init() {
    ui = load("xkbi/herohandbook.xkbi");
    for (const char* name : {"award1", "award2", "award3"}) {
        // The reference is meant for this turn of the loop only, since the next emplace_back may
        // move the layouts.
        auto& place = awards.emplace_back("xkbi/tb_handbookaward.xkbi").root();
        place->name = name;
        ui->node("bar")->add(place);
    }
    ui->onTap("btnPreview", [this] { showHeroPreview(currTab); });
    ui->onTap("btnSoul", [this] {
        // When the feature is locked nothing more happens here, and the handbook stays open.
        if (!qoFunHelper::isLockAndTip(EFuncType::HeroSoul)) {
            showHeroSoulHall();
            giveWay();
        }
    });
    initTab(*ui);
}

void qoHeroHandbookWnd::doSelectTab() {
    auto pictures = qoIconHelper::getHeroCountryBgAndText(currTab);
    ui->image("ground")->show(pictures.background);
    ui->image("title")->show(pictures.title);
    ui->image("scroll")->show(hallPicture("scroll", currTab));
    refresh();
    // Scrolling back belongs to choosing a tab and follows the new rows. refresh() alone doesn't
    // ask for it.
    ui->rows("heroes")->scrollTo({});
}

void qoHeroHandbookWnd::refresh() {
    std::vector<const qoHeroRecord*> heroes;
    for (auto& hero : qoHeroTable)
        if (hero.heroBookShow && hero.country == currTab) heroes.push_back(&hero);
    // Highest rarity first. The sort is stable, so heroes of equal rarity keep the order of the
    // table.
    std::ranges::stable_sort(heroes, std::greater(), &qoHeroRecord::rarity);
    ui->rows("heroes")->fill(int(heroes.size()), [&](const Layout& row, int i) { showPortrait(row, *heroes[i]); });
    showProgress();
    ui->node("btnSoul")->grey = qoFunHelper::isLockNoTip(EFuncType::HeroSoul) ? Yes : AsAbove;
}

void qoHeroHandbookWnd::showProgress() {
    // Goes through every kingdom and not just the open one, as an award may wait behind another
    // tab. The loop needs the values from Wei to Qun to be consecutive.
    for (int country = ECountryType::Wei; country <= ECountryType::Qun; country++)
        ui->get<Dot>(fmt::format("dot{}", country))->show(kRedPointHandler->hasTargetTaskRed(ETargetTaskType::HeroHandBook, country));
    std::vector<const qoTargetTaskRecord*> targets;
    // In these targets param1 is the kingdom, param2 the number of heroes needed and param3 the
    // full length of the bar.
    for (auto& target : qoTargetTaskTable)
        if (target.type == ETargetTaskType::HeroHandBook && target.param1 == currTab) targets.push_back(&target);
    Bar& bar = *ui->bar("bar");
    bar.visible = !targets.empty();
    // Without targets the bar is hidden, and the return keeps front() below from being called on
    // an empty list.
    if (targets.empty()) return;
    // The first target sets the length for all. At least 1 keeps placeOf() from dividing by zero,
    // and the cap on owned keeps the marker from passing the bar's end.
    int all = std::max(targets.front()->param3, 1), owned = std::min(kHeroHandler->getHasCountryNum(currTab), all);
    // On a bar 600 wide with all at 30, a count of 10 lies at 600 * 10 / 30 = 200.
    auto placeOf = [&](int count) { return bar.width * float(count) / float(all); };
    showExp(bar, owned, all);
    ui->digits("owned")->show(owned);
    ui->node("marker")->x = placeOf(owned);
    // Two targets hide the third chest, and targets beyond the third are not drawn.
    for (size_t i = 0; i < awards.size(); i++) {
        awards[i].root()->visible = i < targets.size();
        if (i >= targets.size()) continue;
        awards[i].root()->x = placeOf(targets[i]->param2);
        showAward(awards[i], *targets[i], owned);
    }
}

// The two collections to choose from.
class qoHandBookListWnd : public qoBaseWnd {
public:
    void init() override {
        Layout ui = load("xkbi/handbook_list.xkbi");
        // The dot is all that later refreshes need, so it is kept and the layout stays local.
        dot = ui.get<Dot>("dot");
        ui.onTap("btnFasion", [this] {
            hide();
            showHeroFasionHallWnd();
        });
        ui.onTap("btnHero", [this] {
            hide();
            showHeroHandbookWnd();
        });
    }
    void refresh() override { dot->show(hasHandbookAward()); }
private:
    Ref<Dot> dot;
};

Window<qoHandBookListWnd> chooser("HandBookList", Dark | Outside, showHandBoolListWnd);

}

// Stops at the first kingdom with a red point, since one is enough for the dot.
bool hasHandbookAward() {
    for (int country = ECountryType::Wei; country <= ECountryType::Qun; country++)
        if (kRedPointHandler->hasTargetTaskRed(ETargetTaskType::HeroHandBook, country)) return true;
    return false;
}

// Starts from Wei at each opening, whichever kingdom was looked at last.
void showHeroHandbookWnd() { window.show().selectTab(ECountryType::Wei); }
void showHandBoolListWnd() { chooser.show().refresh(); }
